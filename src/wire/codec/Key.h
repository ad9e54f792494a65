#pragma once

#include <cstdint>

namespace Korvane::ClientModels {

// How the bytes behind a key are to be passed by one who doesn't know the field.
enum class Wire : int32_t { Varint = 0, Fixed64 = 1, LengthDelimited = 2, Fixed32 = 5 };

struct Key {
    uint32_t Field = 0;
    Wire WireType = Wire::Varint;

    bool operator==(const Key&) const = default;
};

}
