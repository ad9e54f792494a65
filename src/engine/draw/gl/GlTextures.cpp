/*
 * Sends textures to the graphics card when they are bound, and then only what changed since the
 * last time. The texture owns its copy through `onCard`, while `copies` merely watches it, so a
 * copy can end wherever its texture does. Its OpenGL name can't be deleted there and goes onto a
 * list that copies and `GlTextures` share; `EndFrame` deletes what is on it.
 */
#include "engine/draw/gl/GlTextures.h"

#include <epoxy/gl.h>

#include <mutex>

#include "engine/draw/Texture.h"

namespace Engine {

// Textures end on any thread, what the card has of them only on that of the frames.
struct GlTextures::Abandoned {
    std::mutex mutex;
    std::vector<GLuint> names;
};

class GlTexture {
public:
    explicit GlTexture(std::shared_ptr<GlTextures::Abandoned> abandoned) : abandoned(std::move(abandoned)) {}
    ~GlTexture() { Abandon(); }

    // The exchange leaves 0 behind, so a second call, such as the destructor's, adds nothing, and
    // the next `Bind` makes the copy anew.
    void Abandon() {
        if (name == 0) return;
        const std::lock_guard lock(abandoned->mutex);
        abandoned->names.push_back(std::exchange(name, 0));
    }

    void Bind(const Texture& texture, int largest) {
        if (name == 0 || size != texture.GetSize()) Make(texture, largest);
        glBindTexture(GL_TEXTURE_2D, name);
        // A new revision is sent whole, which covers the parts completed so far; within one
        // revision only the parts added since then follow.
        if (revision != texture.GetRevision()) {
            revision = texture.GetRevision();
            Fill(texture, {0, 0, texture.GetWidth(), texture.GetHeight()});
            completed = texture.GetCompleted().size();
        }
        while (completed < texture.GetCompleted().size()) Fill(texture, texture.GetCompleted()[completed++]);
    }

    const std::shared_ptr<GlTextures::Abandoned> abandoned;
    int lastFrame = 0;

private:
    void Make(const Texture& texture, int largest) {
        Abandon();
        size = texture.GetSize();
        revision = 0;
        // Halves the size until the card can hold it: 10000 pixels with a limit of 4096 give 5000,
        // then 2500, so `firstLevel` is 2. From there 12 levels lead down to a single pixel.
        firstLevel = 0;
        while (std::max(texture.GetWidth(), texture.GetHeight()) >> firstLevel > largest) ++firstLevel;
        levels = 1;
        while (std::max(texture.GetWidth(), texture.GetHeight()) >> (firstLevel + levels) > 0) ++levels;
        glGenTextures(1, &name);
        glBindTexture(GL_TEXTURE_2D, name);
        const Texture::Level& level = texture.GetLevel(firstLevel);
        glTexStorage2D(GL_TEXTURE_2D, levels, GL_RGBA8, level.width, level.height);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    }

    // In all sizes, which are ours: so small pictures look as the processor paints them.
    void Fill(const Texture& texture, PixelArea part) const {
        for (int number = 0; number < firstLevel + levels; ++number, part = part.Halved()) {
            const Texture::Level& level = texture.GetLevel(number);
            part = part.Within({0, 0, level.width, level.height});
            if (number < firstLevel || part.IsEmpty()) continue;
            // The part is cut out of a wider level, so OpenGL must know how far apart the rows
            // lie.
            glPixelStorei(GL_UNPACK_ROW_LENGTH, level.width);
            glTexSubImage2D(GL_TEXTURE_2D, number - firstLevel, part.left, part.top, part.right - part.left,
                            part.bottom - part.top, GL_RGBA, GL_UNSIGNED_BYTE,
                            &level.pixels[static_cast<size_t>(part.top) * level.width + part.left]);
        }
    }

    GLuint name = 0;
    Vector2 size;
    int firstLevel = 0;  // larger ones the card can't hold
    int levels = 0;
    uint64_t revision = 0;
    size_t completed = 0;  // as many parts as the texture had then
};

GlTextures::GlTextures() : abandoned(std::make_shared<Abandoned>()) { glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largest); }

GlTextures::~GlTextures() {
    for (const std::weak_ptr<GlTexture>& copy : copies)
        if (const auto kept = copy.lock()) kept->Abandon();
    // 0 is a multiple of 60, so `EndFrame` deletes the names now.
    frame = 0;
    EndFrame();
}

void GlTextures::Bind(const Texture& texture) {
    std::shared_ptr<GlTexture>& copy = texture.onCard;
    // A copy made by another `GlTextures` is known by its list, and replaced.
    if (!copy || copy->abandoned != abandoned) copies.push_back(copy = std::make_shared<GlTexture>(abandoned));
    copy->Bind(texture, largest);
    copy->lastFrame = frame;
}

void GlTextures::EndFrame() {
    constexpr int BETWEEN_LOOKS = 60, LONG = 600;
    if (frame++ % BETWEEN_LOOKS != 0) return;
    std::erase_if(copies, [&](const std::weak_ptr<GlTexture>& copy) {
        const auto kept = copy.lock();
        if (kept && kept->lastFrame + LONG < frame) kept->Abandon();
        return !kept;
    });
    // Locked only now, as `Abandon` above takes the same mutex, which one thread can't lock twice.
    // Names given up in this look are thus deleted at once.
    const std::lock_guard lock(abandoned->mutex);
    glDeleteTextures(static_cast<GLsizei>(abandoned->names.size()), abandoned->names.data());
    abandoned->names.clear();
}

}
