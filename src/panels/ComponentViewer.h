#pragma once

#include "engine/time/Routine.h"

namespace Korvane {

// The messages, banners and notices that the server has, for who designs them. One that is open shows each change.
Engine::Routine ShowComponents();

// An MP4 from the web.
void ShowVideo(const std::string& url);

}
