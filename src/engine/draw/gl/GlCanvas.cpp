/*
 * Keeps a texture together with the framebuffer that paints into it. Resize makes both and the
 * destructor frees them, so the context has to be current for either.
 */
#include "engine/draw/gl/GlCanvas.h"

#include <epoxy/gl.h>

namespace Engine {

GlCanvas::~GlCanvas() { Delete(); }

void GlCanvas::Delete() {
    glDeleteFramebuffers(1, &framebuffer);
    glDeleteTextures(1, &texture);
}

void GlCanvas::Resize(int newWidth, int newHeight) {
    if (width == newWidth && height == newHeight) return;
    // The storage of glTexStorage2D cannot change its size, so new names are needed. The zeros of
    // a fresh canvas are ignored here.
    Delete();
    width = newWidth;
    height = newHeight;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
}

void GlCanvas::Use() const {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glViewport(0, 0, width, height);
}

void GlCanvas::CopyTo(unsigned to, int toWidth, int toHeight, bool turned) const {
    // A scissor would cut the copy too. It stays off afterwards.
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
    // When turned, row 0 lands at toHeight.
    glBlitFramebuffer(0, 0, width, height, 0, turned ? toHeight : 0, toWidth, turned ? 0 : toHeight,
                      GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

}
