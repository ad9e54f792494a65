#pragma once

// The engine's words are plain words for everything above it, and the slot framework's for the app and the machines.
namespace Engine {}
namespace RedoDoror {
using namespace Engine;
}
namespace Korvane {
using namespace Engine;
using namespace RedoDoror;
}
namespace ZaruDovido {
using namespace Engine;
using namespace RedoDoror;
}
