#pragma once

#include <string>

// A body as the server writes it, byte by byte.
inline std::string Bytes(std::initializer_list<int> bytes) { return {bytes.begin(), bytes.end()}; }
