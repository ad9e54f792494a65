#pragma once

#include "engine/base/Log.h"

// What a line says, without the name of its fault.
inline std::string TextOf(const Engine::LogLine& line) {
    return line.text.substr(line.text.starts_with(Engine::FAULT_MARK) ? line.text.find("] ") + 2 : 0);
}
