/*
 * Changes what an image element shows, its colour or its size. The Run of the base finds the image
 * and passes it to Change, where each kind of task does its work. Most behaviour sits in templates
 * over that base, so that the same change can be had for the agent's element and for one searched
 * by name. A missing image makes the task fail, but a missing picture doesn't.
 */
#include <fmt/format.h>

#include "core/bundles/AssetBundleManager.h"
#include "core/images/ScreenUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "core/text/FormatUtility.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/layout/Rectangle.h"
#include "spare/ui/tasks/ImageTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// Shows a picture of a bundle; none when it isn't there.
class SetContextImage : public ImageTask<AgentElementTask> {
    OBJECT(SetContextImage)

    Parameter<std::string> bundleName;
    Parameter<std::string> assetName;
    Parameter<bool> combineApplicationType;  // the bundle is that of this variant of the app

    std::string info() const override { return fmt::format("{0}.sprite = {1}", AgentText(), assetName.Text()); }

protected:
    void Change(IContextImage& image) override {
        // The bundle's name is worked out anew at each run, so changed parameters count from the
        // next run on.
        const auto bundle = ApplicationSettings::MakeApplicationBundleName(bundleName.Get(), combineApplicationType);
        image.SetSprite(AssetBundleManager::LoadAsset<Picture>(bundle, assetName.Get()));
    }
};
DESCRIBE(SetContextImage, AgentElementTask, FIELDS(bundleName, assetName, combineApplicationType))

class SetContextTextureImage : public SetContextImage {
    // Does just what its base does, under a class name of its own.
    OBJECT(SetContextTextureImage)
};
DESCRIBE(SetContextTextureImage, SetContextImage)

class SimpleSetContextImage : public NamedImageTask {
    OBJECT(SimpleSetContextImage)

    Parameter<Ref<Picture>> sprite;

    std::string info() const override { return fmt::format("{0}.sprite = {1}", ElementText(), sprite.Text()); }

protected:
    // An empty sprite is passed on as well and isn't treated as a failure.
    void Change(IContextImage& image) override { image.SetSprite(sprite); }
};
DESCRIBE(SimpleSetContextImage, NamedElementTask, FIELDS(sprite))

// Gives the image the colour that stands as "RRGGBB" at a path.
template <class Form>
class SetColor : public Form {
public:
    // Holds the path and not the colour; Run looks up the value behind it.
    Parameter<std::string> valueA;

    std::string info() const override { return fmt::format("{0}.color = {1}", this->ElementText(), valueA.Text()); }

protected:
    bool Run() override {
        // The value has to be found before Form::Run, because that leads to Change, which reads
        // it. If there is none the task fails here and the image keeps its colour.
        text = this->FindArgument(valueA);
        return !text.IsNone() && Form::Run();
    }
    void Change(IContextImage& image) override { image.SetColor(FormatUtility::GetColor(text.Text())); }

private:
    // Carries the value from Run to Change, whose only argument is the image. Each run overwrites
    // it.
    Value text;
};

class SetContextImageHexColor : public SetColor<ImageTask<ElementTask>> {
    OBJECT(SetContextImageHexColor)
};
DESCRIBE(SetContextImageHexColor, ElementTask, FIELDS(valueA))

class SimpleSetContextImageHexColor : public SetColor<NamedImageTask> {
    OBJECT(SimpleSetContextImageHexColor)
};
DESCRIBE(SimpleSetContextImageHexColor, NamedElementTask, FIELDS(valueA))

// Gives the image a size that keeps the aspect of the texture that it shows.
template <class Form>
class SizeTask : public Form {
protected:
    // Gets the size of the whole texture in its own units and returns the size that the rectangle
    // is to have.
    virtual Vector2 GetSize(Vector2 original) const = 0;
    // The image passed in isn't used, since the size belongs to the Rectangle on the same scene
    // object. The element is there by now: the base calls this only after it has found the image.
    void Change(IContextImage&) override {
        const SceneObject& object = *this->FindElement()->sceneObject;
        const auto* const image = object.Get<Image>();
        const Picture* const picture = image ? image->GetPicture() : nullptr;
        // The texture is measured, not the picture, so a picture that is only a part of a larger
        // texture is sized by the whole of it. Without a picture or a texture the size stays and
        // the task still succeeds.
        if (picture && picture->texture) object.Get<Rectangle>()->SetSizeDelta(GetSize(picture->texture->GetSize()));
    }
};

// Leaves the sizing to a scale type and one factor; Form decides which element it is done to.
template <class Form>
class SetSize : public SizeTask<Form> {
public:
    ScaleType scaleType = ScaleType::RelativeScale;
    Parameter<float> scaleFactor;

    std::string info() const override { return this->ElementText() + " Change Image Scale"; }

protected:
    Vector2 GetSize(Vector2 original) const override {
        return ScreenUtils::GetScaleSize(original, scaleType, scaleFactor);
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

// As small as it can be and still cover that width and height.
class SetContextImageOrientationScaler : public SizeTask<ImageTask<AgentElementTask>> {
    OBJECT(SetContextImageOrientationScaler)

    Parameter<float> scaleFactorWidth, scaleFactorHeight;

    std::string info() const override {
        return fmt::format("{0} Change Image Scale({1}x{2})", AgentText(), scaleFactorWidth.Text(),
                           scaleFactorHeight.Text());
    }

protected:
    Vector2 GetSize(Vector2 original) const override {
        // Width and height go in together as one vector, which selects another overload than the
        // single factor with a scale type does.
        return ScreenUtils::GetScaleSize(original, Vector2{scaleFactorWidth, scaleFactorHeight});
    }
};
DESCRIBE(SetContextImageOrientationScaler, AgentElementTask, FIELDS(scaleFactorWidth, scaleFactorHeight))

}

}
