#pragma once

#include <stdexcept>

namespace Korvane::ClientModels {

// What a body can be refused for, and what a message can't be written for. A failed decode yields no message.
struct WireError : std::runtime_error {
    using runtime_error::runtime_error;
};
struct EndOfStreamError : WireError {
    EndOfStreamError() : WireError("the body ends too early") {}
};
struct FormatError : WireError {
    using WireError::WireError;
};

}
