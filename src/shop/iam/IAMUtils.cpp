#include "shop/iam/IAMUtils.h"

#include <fmt/core.h>

#include "app/objects/MetaObjectUtils.h"
#include "engine/base/Log.h"
#include "engine/ui/layout/Rectangle.h"
#include "events/EventSender.h"
#include "graph/BlackboardHolder.h"
#include "state/LayoutImages.h"
#include "state/games/Games.h"
#include "state/text/InterpolatedTextUtils.h"
#include "views/icons/MetaIconUtils.h"
#include "views/timers/EventTags.h"

namespace Korvane::IAMUtils {

using namespace BlackboardQueryUtils;
using ClientModels::InAppMessageComponentType;

namespace {

class LayoutBuilder {
public:
    explicit LayoutBuilder(const ComponentViewer& viewer) : viewer(viewer) {}

    void AddImages(const std::vector<Blackboard*>& images);
    void Add(Blackboard* part);

    std::vector<Ref<SceneObject>> made;

private:
    Element Make(const std::string& asset);
    Element Place(const std::string& asset);
    std::string GetText(std::string_view key) const;
    void AddText(std::string_view key);
    void AddButton(const char* asset);
    void AddTag();
    void Listen(Element button) const;

    const ComponentViewer& viewer;
    Blackboard* component = nullptr;  // that is being built
};

void LayoutBuilder::AddImages(const std::vector<Blackboard*>& images) {
    const auto urlOf = [](Blackboard* image) { return ReadValue<std::string>(image, "imageUrl"); };
    const auto missing = std::make_shared<ptrdiff_t>(
        std::ranges::count_if(images, [&](Blackboard* image) { return !urlOf(image).empty(); }));
    if (*missing == 0) return viewer.onLoaded();

    const Ref loading =
        viewer.loadingArea ? MetaObjectUtils::MakePrefab("IAM Loading Full", viewer.loadingArea) : nullptr;
    const auto done = [missing, loading, onLoaded = viewer.onLoaded] {
        if (--*missing > 0) return;
        Destroy(loading);
        onLoaded();
    };
    for (Blackboard* const image : images) {
        if (urlOf(image).empty()) continue;
        BlackboardUtils::SetOrCreateValue(Blackboard::Of(*viewer.owner), "_biBackgroundURL", urlOf(image));
        const Element shown =
            Make(viewer.type == ComponentViewerType::NOTICE ? "Notice Background Image" : "IAM Background Image");
        shown.SetWebImage(
            urlOf(image),
            [shown, done] {
                shown.SetColor({1, 1, 1, 1}), done();
            },
            done);
    }
}

void LayoutBuilder::Add(Blackboard* part) {
    using enum InAppMessageComponentType;
    component = part;
    const bool showsMultiplier = IsLevelMultiplierShown();
    switch (const auto type = ReadValue(component, "type", UNKNOWN)) {
    case WEB_IMAGE:
    case WEB_IMAGE_LM_ON: return;
    case TEXT: return AddText("text");
    case LEVEL_MULTIPLIER_TEXT:
        return AddText(showsMultiplier ? "showLevelMultiplierOnText" : "showLevelMultiplierOffText");
    case LEVEL_MULTIPLIER_TEXT_ON:
    case LEVEL_MULTIPLIER_TEXT_OFF:
        if (showsMultiplier == (type == LEVEL_MULTIPLIER_TEXT_ON)) AddText("text");
        return;
    case TIMER:
        if (viewer.isPreview || viewer.endTimestamp > 0) ShowEventTag(Place("IAM Timer"), viewer.endTimestamp);
        return;
    case SLOT_THUMBNAIL:
        if (const int gameId = GetGameId(component); gameId != 0)
            MetaIconUtils::MakeSlotThumbnailIconObject(gameId, Place("IAM Thumbnail").GetObject());
        return;
    case CLICK_ACTION: return Listen(Place("IAM Button"));
    case BUTTON:
        return AddButton(ReadValue<bool>(component, "useAnimation") ? "IAM Button Green Animation"
                                                                    : "IAM Button Green");
    case PRIMARY_BUTTON: return AddButton("IAM Button Primary");
    case RED_RIBBON_TAG: return AddTag();
    default:
        Log::Error("IAMUtils.MakeComponents failure. {} is undefined <InAppMessageComponentType>.", Value(type).Text());
    }
}

Element LayoutBuilder::Make(const std::string& asset) {
    return Element::Of(made.emplace_back(MetaObjectUtils::MakePrefab(asset, viewer.componentAnchor)));
}

Element LayoutBuilder::Place(const std::string& asset) {
    const Element element = Make(asset);
    const auto rectangle = element.Get<Rectangle>();
    if (!rectangle) return element;
    const auto read = [this](std::string_view key) { return static_cast<float>(ReadValue<int>(component, key)); };
    rectangle->SetAnchors({0, 1}, {0, 1});
    rectangle->SetAnchoredPosition({read("posX"), -read("posY")});
    if (read("width") > 0 && read("height") > 0) rectangle->SetSize({read("width"), read("height")});
    element.GetObject()->transform.rotation = Quaternion::Angles({0, 0, read("rotation")});
    return element;
}

std::string LayoutBuilder::GetText(std::string_view key) const {
    return InterpolatedTextUtils::ParseCommonText(ReadValue<std::string>(component, key));
}

void LayoutBuilder::AddText(std::string_view key) {
    Place(fmt::format("{} Central {}Text", viewer.type == ComponentViewerType::SLB ? "Slot Banner" : "IAM",
                      ReadValue<bool>(component, "showOutline") ? "Outline " : ""))
        .SetText(GetText(key));
}

void LayoutBuilder::AddButton(const char* asset) {
    const Element button = Place(asset);
    Listen(button);
    button.Find("Text").SetText(GetText("text"));
    button.Find("Tag").SetActive(ReadValue<bool>(component, "isTagged"));
    button.Find("Tag/Text").SetText(GetText("tag"));
}

void LayoutBuilder::AddTag() {
    using enum ClientModels::RedRibbonTagSize;
    const auto size = ReadValue(component, "tagSize", UNKNOWN);
    if (size != BIG && size != MEDIUM && size != SMALL) return;
    Place(size == BIG      ? "IAM Tag Label Big"
          : size == MEDIUM ? "IAM Tag Label Normal"
                           : "IAM Tag Label Small")
        .Find("Text")
        .SetText(GetText("text"));
}

void LayoutBuilder::Listen(Element button) const {
    if (viewer.isPreview || !button) return;
    BlackboardUtils::SetOrCreateValue(&button.GetObject()->GetOrAdd<BlackboardHolder>()->GetBlackboard(), "componentBB",
                                      component);
    button.OnClick([owner = viewer.owner, button] {
        EventSender::SendEvent(owner, {"OnClickButton", 0, Ref<ContextElement>(button)});
    });
}

}

std::vector<Ref<SceneObject>> MakeComponents(const ComponentViewer& viewer, const BlackboardList& components) {
    if (components.empty() || !viewer.owner) return {};
    LayoutBuilder builder(viewer);
    builder.AddImages(GetVisibleImages(components));
    for (Blackboard* const component : components) builder.Add(component);
    return builder.made;
}

}
