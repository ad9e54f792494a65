/*
 * Tasks that change the sprite, colour or size of an image element. ImageTask finds the element
 * and hands it to Change, which a task overrides with its one effect. The effects that are needed
 * for differently found elements are templates laid over that frame, so SetColor and SetSize work
 * with an agent, an element at hand or a searched name, depending on the Form they are given.
 */
#include <fmt/format.h>

#include "core/bundles/AssetBundleManager.h"
#include "core/images/ScreenUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "core/text/FormatUtility.h"
#include "engine/base/Log.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/layout/Rectangle.h"
#include "ui/tasks/ContextTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// Changes an element that is an image.
template <class Form>
class ImageTask : public Form {
protected:
    virtual void Change(IContextImage& image) = 0;
    bool Run() override {
        // Expect writes the log line when the element is missing or is no image, so the failure
        // needs no further report here.
        auto* const image = this->template Expect<IContextImage>();
        if (image) Change(*image);
        return image;
    }
};

// The log calls its element by the name that was searched.
class NamedImageTask : public ImageTask<NamedElementTask> {
protected:
    // The base would switch to the context name of the element once it is found. This keeps to the
    // searched name in both cases.
    std::string ElementName() const override { return elementName; }
    bool Run() override {
        // Tells two failures apart in the log: no element of that name gets the line below, while
        // an element that is no image is reported by Expect inside ImageTask::Run.
        if (FindElement()) return ImageTask::Run();
        Log::Error("[Context] {} is not found", ElementName());
        return false;
    }
};

// Shows a picture of a bundle; none when it isn't there.
class SetContextImage : public ImageTask<AgentElementTask> {
    OBJECT(SetContextImage)

    Parameter<std::string> bundleName;
    Parameter<std::string> assetName;
    Parameter<bool> combineApplicationType;  // the bundle is that of this variant of the app

    std::string info() const override { return fmt::format("{0}.sprite = {1}", AgentText(), assetName.Text()); }

protected:
    void Change(IContextImage& image) override {
        const auto bundle = ApplicationSettings::MakeApplicationBundleName(bundleName.Get(), combineApplicationType);
        image.SetSprite(AssetBundleManager::LoadAsset<Picture>(bundle, assetName.Get()));
    }
};
DESCRIBE(SetContextImage, AgentElementTask, FIELDS(bundleName, assetName, combineApplicationType))

class SetContextTextureImage : public SetContextImage {
    OBJECT(SetContextTextureImage)
};
DESCRIBE(SetContextTextureImage, SetContextImage)

class SimpleSetContextImage : public NamedImageTask {
    OBJECT(SimpleSetContextImage)

    Parameter<Ref<Picture>> sprite;

    std::string info() const override { return fmt::format("{0}.sprite = {1}", ElementText(), sprite.Text()); }

protected:
    void Change(IContextImage& image) override { image.SetSprite(sprite); }
};
DESCRIBE(SimpleSetContextImage, NamedElementTask, FIELDS(sprite))

// Gives the image the colour that stands as "RRGGBB" at a path.
template <class Form>
class SetColor : public Form {
public:
    Parameter<std::string> valueA;

    std::string info() const override { return fmt::format("{0}.color = {1}", this->ElementText(), valueA.Text()); }

protected:
    bool Run() override {
        // The colour is looked up before the image, so a path without a value ends the task as
        // failed and leaves the image alone. The value is kept in a member because Change receives
        // nothing but the image.
        text = this->FindArgument(valueA);
        return !text.IsNone() && Form::Run();
    }
    void Change(IContextImage& image) override { image.SetColor(FormatUtility::GetColor(text.Text())); }

private:
    Value text;
};

class SetContextImageHexColor : public SetColor<ImageTask<ElementTask>> {
    OBJECT(SetContextImageHexColor)
};
// ElementTask stands as the base, not the templates between, which have no description of their
// own. That is why valueA has to be listed here and again for the other colour task.
DESCRIBE(SetContextImageHexColor, ElementTask, FIELDS(valueA))

class SimpleSetContextImageHexColor : public SetColor<NamedImageTask> {
    OBJECT(SimpleSetContextImageHexColor)
};
DESCRIBE(SimpleSetContextImageHexColor, NamedElementTask, FIELDS(valueA))

// Gives the image a size that keeps the aspect of the texture that it shows.
template <class Form>
class SetSize : public Form {
public:
    ScaleType scaleType = ScaleType::RelativeScale;
    Parameter<float> scaleFactor;

    std::string info() const override { return this->ElementText() + " Change Image Scale"; }

protected:
    void Change(IContextImage&) override {
        // The size belongs to the Rectangle on the element's object, not to IContextImage, so the
        // element is looked up again. Run calls Change after it has found the element, hence no
        // null check.
        const SceneObject& object = *this->FindElement()->sceneObject;
        const auto* const image = object.Get<Image>();
        const Picture* const picture = image ? image->GetPicture() : nullptr;
        // An image without a picture or texture has no aspect to keep. Its size stays as it is,
        // and the task still succeeds.
        if (picture && picture->texture)
            object.Get<Rectangle>()->SetSizeDelta(
                ScreenUtils::GetScaleSize(picture->texture->GetSize(), scaleType, scaleFactor));
    }
};

class SetContextImageScaler : public SetSize<ImageTask<AgentElementTask>> {
    OBJECT(SetContextImageScaler)
};
DESCRIBE(SetContextImageScaler, AgentElementTask, FIELDS(scaleType, scaleFactor))

class SimpleSetContextImageScaler : public SetSize<NamedImageTask> {
    OBJECT(SimpleSetContextImageScaler)
};
DESCRIBE(SimpleSetContextImageScaler, NamedElementTask, FIELDS(scaleType, scaleFactor))

}

}
