#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/describe/Value.h"

namespace Engine {

// The part of the game that is written in a phone's own language: classes with static methods, called by their names.
// What takes them longer they answer with one text for an operation of a scene object.
class NativeSide {
public:
    virtual ~NativeSide() = default;

    // Null on a device without one.
    static NativeSide* Current();
    // Puts one in place, which must outlive its use.
    static void Use(NativeSide* side);

    // Arguments are ints, longs, bools, doubles, texts and lists of them; the result is none, a bool, a long or a text.
    virtual Value Call(std::string_view type, std::string_view method, std::span<const Value> arguments) = 0;

    // Called by the native side, on any thread. In the next frame every component of the active scene object of that
    // name that has the operation gets the text.
    static void Answer(std::string object, std::string operation, std::string text);
};

}
