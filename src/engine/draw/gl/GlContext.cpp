#include "engine/draw/gl/GlContext.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <stdexcept>
#include <string>

namespace Engine {

void GlContext::Request() {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_RESET_NOTIFICATION, SDL_GL_CONTEXT_RESET_LOSE_CONTEXT);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
}

GlContext::GlContext(SDL_Window* window) : context(SDL_GL_CreateContext(window)) {
    if (!context) throw std::runtime_error(SDL_GetError());
    if (epoxy_gl_version() < 30) {
        SDL_GL_DeleteContext(context);
        throw std::runtime_error("the driver has only an older OpenGL ES");
    }
    tellsOfLoss = epoxy_has_gl_extension("GL_KHR_robustness");
}

GlContext::~GlContext() { SDL_GL_DeleteContext(context); }

bool GlContext::IsSoftware() const {
    const std::string name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    for (const char* const software : {"llvmpipe", "softpipe", "SwiftShader", "Software", "swrast"})
        if (name.find(software) != name.npos) return true;
    return false;
}

bool GlContext::IsLost() const { return tellsOfLoss && glGetGraphicsResetStatusKHR() != GL_NO_ERROR; }

}
