/*
 * Paints SVG into a texture with librsvg and cairo. Paint reads the size, picks the density, lets
 * cairo draw straight into the texture's memory and then puts the channels into our order; ToPng
 * does the same with a painting of its own and encodes the result. Failures come out as
 * std::runtime_error.
 */
#include "engine/draw/Drawing.h"

#include <librsvg/rsvg.h>

#include <sstream>
#include <stdexcept>

#include "engine/draw/ImageFile.h"
#include "engine/draw/Painting.h"

namespace Engine {

namespace {

// Both are for the longer side. A drawing of 640 x 480 is painted at 1280 x 960, one of 641 x 480
// at its own size.
constexpr double LARGEST_DRAWING = 4096, LARGEST_DOUBLED = 640;

// Takes over the error: the message is copied before the error is freed. A null one gets a general
// message.
[[noreturn]] void ThrowDrawingError(GError* error) {
    const std::string why = error ? error->message : "the drawing can't be painted";
    g_clear_error(&error);
    throw std::runtime_error(why);
}

}

// One byte is enough to tell them apart, as neither PNG nor JPEG starts with it. A blank before
// the first tag makes this false.
bool Drawing::Is(std::string_view data) { return data.starts_with('<'); }

void Drawing::Paint(std::string_view text, Painting& to) {
    GError* error = nullptr;
    const std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> handle(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error), g_object_unref);
    if (!handle) ThrowDrawingError(error);
    double width = 0, height = 0;
    if (!rsvg_handle_get_intrinsic_size_in_pixels(handle.get(), &width, &height) || std::min(width, height) < 1 ||
        std::max(width, height) > LARGEST_DRAWING)
        throw std::runtime_error("a drawing needs a width and a height, of at most 4096");
    to.density = std::max(width, height) <= LARGEST_DOUBLED ? 2 : 1;
    Texture& texture = to.texture;
    texture.Resize(static_cast<int>(width * to.density), static_cast<int>(height * to.density));

    const std::span<Pixel> pixels = texture.EditPixels();
    // Cairo gets no memory of its own, so the texture must keep its size until the surface is
    // destroyed. The row length counts on pixels of 4 bytes without gaps.
    cairo_surface_t* const surface =
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(pixels.data()), CAIRO_FORMAT_ARGB32,
                                            texture.GetWidth(), texture.GetHeight(), texture.GetWidth() * 4);
    cairo_t* const pen = cairo_create(surface);
    cairo_scale(pen, to.density, to.density);
    const RsvgRectangle all{0, 0, width, height};
    const bool isPainted = rsvg_handle_render_document(handle.get(), pen, &all, &error);
    // Released before the result is looked at, so that a throw leaks neither, and cairo is done
    // with the pixels before they are changed.
    cairo_destroy(pen);
    cairo_surface_destroy(surface);
    if (!isPainted) ThrowDrawingError(error);
    // The library has blue where we have red.
    for (Pixel& pixel : pixels) pixel = (pixel & 0xFF00FF00) | (pixel >> 16 & 0xFF) | (pixel & 0xFF) << 16;

    constexpr std::string_view BORDER = "data-border=\"";
    // data-border="8 4 8 4" gives 8 left, 4 bottom, 8 right and 4 top, and the closing quote ends
    // the numbers. They aren't multiplied by the density. Without the attribute the border stays
    // as it was.
    if (const size_t at = text.find(BORDER); at != text.npos)
        std::istringstream(std::string(text.substr(at + BORDER.size(), 64))) >> to.border.x >> to.border.y >>
            to.border.z >> to.border.w;
}

std::string Drawing::ToPng(std::string_view text) {
    Painting painting;
    Paint(text, painting);
    return EncodePng(painting.texture);
}

}
