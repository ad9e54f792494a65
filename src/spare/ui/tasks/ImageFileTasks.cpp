#include <fmt/format.h>

#include "core/files/FileUtils.h"
#include "core/images/FileImageLoader.h"
#include "core/images/WebImageDownloader.h"
#include "spare/ui/tasks/ImageTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// Shows an image file, and hands on its bytes if that is wanted. Without the file all stays as it is.
template <class Form>
class FileImageTask : public Form {
public:
    Parameter<std::string> path;
    Parameter<bool> useSaveBytes;
    Parameter<std::string> saveBytes;

    std::string info() const override { return fmt::format("{0}.sprite = LoadFile", this->AgentText()); }

protected:
    void Change(IContextImage& image) override {
        const std::string file = path, bytes = file.empty() ? "" : FileUtils::Read(file);
        if (bytes.empty()) return;
        image.SetSprite(FileImageLoader::Instance()->MakeSprite(bytes));
        if (useSaveBytes) saveBytes = bytes;
    }
};

class SetContextFileImage : public FileImageTask<ImageTask<AgentElementTask>> {
    OBJECT(SetContextFileImage)
};
DESCRIBE(SetContextFileImage, AgentElementTask, FIELDS(path, useSaveBytes, saveBytes))

class SimpleSetContextFileImage : public FileImageTask<NamedImageTask> {
    OBJECT(SimpleSetContextFileImage)
};
DESCRIBE(SimpleSetContextFileImage, NamedElementTask, FIELDS(path, useSaveBytes, saveBytes))

// Shows the image whose file the bytes are. It never fails.
class SimpleSetContextByteImage : public ImageTask<NamedElementTask> {
    OBJECT(SimpleSetContextByteImage)

    Parameter<std::string> imageBytes;
    // Without a meaning for bytes that are here already, but content has them.
    Parameter<CacheType> cachingType;
    Parameter<bool> priority, isLoaded;

    std::string info() const override {
        const bool isAgent = searchingType == ContextSearchingType::SelfContext;
        return fmt::format("{0}.sprite = {1}", isAgent ? AgentText() : ElementText(), imageBytes.Text());
    }

protected:
    virtual void Cut(Picture&) const {}
    void Change(IContextImage& image) override {
        Picture* const picture = FileImageLoader::Instance()->MakeSprite(imageBytes.Get());
        if (!picture) return;
        Cut(*picture);
        image.SetSprite(picture);
    }
    bool Run() override { return ImageTask::Run(), true; }
};
DESCRIBE(SimpleSetContextByteImage, NamedElementTask, FIELDS(imageBytes, cachingType, priority, isLoaded))

// Only the lower left square of it, which is what a profile shows.
class SimpleSetContextProfileImage : public SimpleSetContextByteImage {
    OBJECT(SimpleSetContextProfileImage)

protected:
    void Cut(Picture& picture) const override {
        constexpr float SIDE = 304;
        const Vector2 whole = picture.GetSize(), size{std::min(whole.x, SIDE), std::min(whole.y, SIDE)};
        picture.area = {0, whole.y - size.y, size.x, size.y};
    }
};
DESCRIBE(SimpleSetContextProfileImage, SimpleSetContextByteImage)

}

}
