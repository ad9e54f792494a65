#pragma once

#include <map>

#include "engine/device/NativeSide.h"
#include "engine/object/World.h"

// The native side of a phone, while it lives: it notes each call, and answers as the test says.
struct Phone : Engine::NativeSide {
    Phone() { Use(this); }
    ~Phone() override { Use(nullptr); }

    Engine::Value Call(std::string_view, std::string_view method, std::span<const Engine::Value> arguments) override {
        calls += method;
        for (const Engine::Value& argument : arguments) calls += " " + argument.Text();
        calls += ";";
        return results[std::string(method)];
    }
    std::string TakeCalls() { return std::exchange(calls, ""); }
    static void Tell(const std::string& operation, const std::string& text) {
        Answer("Device", operation, text);
        Engine::World::Current().Frame(0.02);
    }

    std::map<std::string, Engine::Value> results;
    std::string calls;
};
