/*
 * Builds a shader program from two sources and throws std::runtime_error with the driver's message
 * if compiling or linking fails. A context must be current from the constructor to the destructor.
 */
#include "engine/draw/gl/GlProgram.h"

#include <epoxy/gl.h>

#include <stdexcept>

namespace Engine {

namespace {

[[noreturn]] void Refuse(const char* why) {
    throw std::runtime_error(std::string("the graphics card refuses a program: ") + why);
}

}

GlProgram::GlProgram(const char* vertices, const char* pixels) : name(glCreateProgram()) {
    Add(GL_VERTEX_SHADER, vertices);
    Add(GL_FRAGMENT_SHADER, pixels);
    glLinkProgram(name);
    GLint isLinked = 0;
    glGetProgramiv(name, GL_LINK_STATUS, &isLinked);
    if (isLinked) return;
    char why[1000] = "";
    // A longer message is cut to fit, with its closing zero.
    glGetProgramInfoLog(name, sizeof why, nullptr, why);
    Refuse(why);
}

GlProgram::~GlProgram() { glDeleteProgram(name); }

void GlProgram::Add(unsigned kind, const char* code) const {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &code, nullptr);
    glCompileShader(shader);
    GLint isCompiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isCompiled);
    if (!isCompiled) {
        char why[1000] = "";
        glGetShaderInfoLog(shader, sizeof why, nullptr, why);
        Refuse(why);
    }
    glAttachShader(name, shader);
    // The shader is only marked here; it lives on as long as it is attached to the program.
    glDeleteShader(shader);
}

void GlProgram::Use() const { glUseProgram(name); }

// Gives -1 for a uniform that the linked program does not use, and glUniform calls silently ignore
// that place.
int GlProgram::Find(const char* uniform) const { return glGetUniformLocation(name, uniform); }

}
