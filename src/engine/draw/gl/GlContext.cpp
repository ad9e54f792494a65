/*
 * Opens an OpenGL ES context for an SDL window and tells what draws behind it. Request has to run
 * before the window is made, and the questions are put to the context that is current.
 */
#include "engine/draw/gl/GlContext.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <stdexcept>

namespace Engine {

namespace {

std::string Ask(GLenum name) {
    const GLubyte* const text = glGetString(name);
    return text ? reinterpret_cast<const char*>(text) : "";
}

}

void GlContext::Request() {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_RESET_NOTIFICATION, SDL_GL_CONTEXT_RESET_LOSE_CONTEXT);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
}

GlContext::GlContext(SDL_Window* window) : context(SDL_GL_CreateContext(window)) {
    if (!context) throw std::runtime_error(SDL_GetError());
    // The version is ten times the major number plus the minor, so 3.0 is 30.
    if (epoxy_gl_version() < 30) {
        // The destructor does not run after a throw in the constructor.
        SDL_GL_DeleteContext(context);
        throw std::runtime_error("the driver has only an older OpenGL ES");
    }
    tellsOfLoss = epoxy_has_gl_extension("GL_KHR_robustness");
}

GlContext::~GlContext() { SDL_GL_DeleteContext(context); }

GlContext::Card GlContext::GetCard() {
    return SDL_GL_GetCurrentContext() ? Card{Ask(GL_VENDOR), Ask(GL_VERSION)} : Card{};
}

bool GlContext::IsSoftware() const {
    const std::string name = Ask(GL_RENDERER);
    // Part of the name is enough, but capitals must match.
    for (const char* const software : {"llvmpipe", "softpipe", "SwiftShader", "Software", "swrast"})
        if (name.find(software) != name.npos) return true;
    return false;
}

// The status call belongs to the extension, so it is made only where that exists.
bool GlContext::IsLost() const { return tellsOfLoss && glGetGraphicsResetStatusKHR() != GL_NO_ERROR; }

}
