#pragma once

#include <string>

namespace Engine {

// Two shaders of the graphics card: where corners go, and which colour pixels get.
class GlProgram {
public:
    // Throws std::runtime_error with what the driver says against them.
    GlProgram(const char* vertices, const char* pixels);
    ~GlProgram();
    GlProgram(const GlProgram&) = delete;
    GlProgram& operator=(const GlProgram&) = delete;

    void Use() const;
    int Find(const char* uniform) const;

private:
    void Add(unsigned kind, const char* code) const;

    unsigned name;
};

}
