/*
 * Builds the objects of a message, a notice or a banner from the list of components that describes
 * it. MakeComponents first starts the web images, whose callbacks tell the viewer when all are
 * done, and then has a LayoutBuilder add the other components one after another. The builder keeps
 * the current component in a field, from which its helpers read position, size and texts.
 * ParseComponentText fills the placeholders in those texts, and sold-out offers get no button.
 */
#include "shop/iam/IAMUtils.h"

#include <fmt/core.h>

#include "app/objects/MetaObjectUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "engine/ui/layout/Rectangle.h"
#include "shop/iam/components/ComponentView.h"
#include "state/LayoutImages.h"
#include "state/games/Games.h"
#include "state/metagames/LevelUpDash.h"
#include "state/rules/NumberUtils.h"
#include "state/shop/BonusOffers.h"
#include "state/shop/ProductUtils.h"
#include "state/text/InterpolatedTextUtils.h"
#include "views/icons/MetaIconUtils.h"
#include "views/timers/EventTags.h"
#include "wire/enums/Inbox.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Event.h"

namespace Korvane::IAMUtils {

using namespace BlackboardQueryUtils;
using ClientModels::InAppMessageComponentType;
using ClientModels::InAppMessageType;

namespace {

// Notices and banners have types of their own.
InAppMessageType GetMessageType(Blackboard* viewerInfo) {
    // Reading "type" straight as an InAppMessageType could take another enum's value for one of
    // these, so the stored type is checked first. Without a viewerInfo the answer is UNKNOWN.
    const Variable* const type = viewerInfo ? viewerInfo->GetVariable("type") : nullptr;
    return type && type->Is<InAppMessageType>() ? type->Get<InAppMessageType>() : InAppMessageType::UNKNOWN;
}

struct PurchasesLeft {
    // A limit of 0 means that there is none, so nothing left counts as sold out only beside a real
    // limit.
    bool IsSoldOut() const { return limit > 0 && left == 0; }
    int left, limit;
};

// Only a plain offer of coins has limits.
PurchasesLeft GetPurchasesLeft(Blackboard* product, Blackboard* viewerInfo) {
    // The empty result has limit 0 and therefore never counts as sold out.
    if (GetMessageType(viewerInfo) != InAppMessageType::COIN_PURCHASE_POPUP) return {};
    const auto info =
        ReadValue<Ref<Blackboard>>(viewerInfo, fmt::format("productInfoDict/{}", ReadValue<int>(product, "id")));
    const int limit = ReadValue<int>(info, "purchaseLimit");
    // With a limit of 3 and 1 bought, 2 are left. With 5 bought the difference would be -2, and
    // the maximum keeps it at 0, which IsSoldOut relies on.
    return {std::max(limit - ReadValue<int>(info, "purchasedCount"), 0), limit};
}

// Lives only during one MakeComponents call and holds the viewer by reference. Callbacks that run
// later therefore have to copy what they need from the viewer instead of capturing the builder.
class LayoutBuilder {
public:
    explicit LayoutBuilder(const ComponentViewer& viewer) : viewer(viewer) {}

    void AddImages(const std::vector<Blackboard*>& images);
    void Add(Blackboard* part);

    // Each object that Make creates, in order. The loading object isn't among them, since
    // AddImages removes it itself.
    std::vector<Ref<SceneObject>> made;

private:
    Element Make(const std::string& asset, SceneObject* parent = nullptr);
    Element Place(const std::string& asset, SceneObject* parent = nullptr);
    std::string GetText(std::string_view key) const;
    void AddText(std::string_view key);
    void AddButton(const char* asset);
    void AddTag();
    void AddTimer(int64_t endTimestamp);
    void AddScrollText();
    void AddBuyButton();
    void AddView(const char* asset);
    void AddEventBadge(const EventRef& event, const char* saleAsset);
    void ShowTag(Element button) const;
    void Listen(Element button) const { IAMUtils::Listen(viewer, button, button, component); }

    const ComponentViewer& viewer;
    Blackboard* component = nullptr;  // that is being built
};

// Uses Make and not Place, because no component is set yet from which a position could be read.
void LayoutBuilder::AddImages(const std::vector<Blackboard*>& images) {
    const auto urlOf = [](Blackboard* image) { return ReadValue<std::string>(image, "imageUrl"); };
    // Counts the images with a url before any is requested, so one that arrives at once can't
    // bring the count to 0 too early. The callbacks share the count and outlive this method, hence
    // the shared pointer. Of three images, one without a url, 2 are waited for.
    const auto missing = std::make_shared<ptrdiff_t>(
        std::ranges::count_if(images, [&](Blackboard* image) { return !urlOf(image).empty(); }));
    // With nothing to wait for, the viewer is told straight away, and no loading object is made.
    if (*missing == 0) return viewer.onLoaded();

    const Ref loading =
        viewer.loadingArea ? MetaObjectUtils::MakePrefab("IAM Loading Full", viewer.loadingArea) : nullptr;
    const auto done = [missing, loading, onLoaded = viewer.onLoaded] {
        // Only the last image to finish gets past this line. It removes the loading object and
        // reports that everything is loaded.
        if (--*missing > 0) return;
        Destroy(loading);
        onLoaded();
    };
    for (Blackboard* const image : images) {
        if (urlOf(image).empty()) continue;
        // Each image overwrites the value, so with several the last url stays for the reports.
        BlackboardUtils::SetOrCreateValue(Blackboard::Of(*viewer.owner), "_biBackgroundURL", urlOf(image));
        const Element shown =
            Make(viewer.type == ComponentViewerType::NOTICE ? "Notice Background Image" : "IAM Background Image");
        shown.SetWebImage(
            urlOf(image), [shown, done] { shown.SetColor({1, 1, 1, 1}), done(); },
            [done, onFailed = viewer.onFailed] { onFailed(), done(); });
    }
}

void LayoutBuilder::Add(Blackboard* part) {
    using enum InAppMessageComponentType;
    // Set before anything else, as Place, GetText, Listen and the other helpers read from it.
    component = part;
    const bool showsMultiplier = IsLevelMultiplierShown();
    switch (const auto type = ReadValue(component, "type", UNKNOWN)) {
    case WEB_IMAGE:
    // The images have already been made by AddImages.
    case WEB_IMAGE_LM_ON: return;
    case TEXT: return AddText("text");
    case LEVEL_MULTIPLIER_TEXT:
        // One component carries both texts, and the key picks which is shown. The ON and OFF types
        // below are separate components instead, of which the one that doesn't fit is left out.
        return AddText(showsMultiplier ? "showLevelMultiplierOnText" : "showLevelMultiplierOffText");
    case LEVEL_MULTIPLIER_TEXT_ON:
    case LEVEL_MULTIPLIER_TEXT_OFF:
        // With the multiplier shown, the ON type compares true with true and is added, while OFF
        // compares true with false and is skipped.
        if (showsMultiplier == (type == LEVEL_MULTIPLIER_TEXT_ON)) AddText("text");
        return;
    case SCROLL_TEXT_BOX: return AddScrollText();
    case TIMER: return AddTimer(viewer.endTimestamp);
    case LEVEL_UP_DASH_MISSION_LEFT_TIME: return AddTimer(LevelUpDash::Utils::EndTimestamp());
    case SLOT_THUMBNAIL:
        // The thumbnail's game comes from the component itself, whereas the event badges below
        // take theirs from the viewerInfo.
        if (const int gameId = GetGameId(component); gameId != 0)
            MetaIconUtils::MakeSlotThumbnailIconObject(gameId, Place("IAM Thumbnail").GetObject());
        return;
    case CLICK_ACTION:
        // Only a survey's click area uses the pressable button.
        return Listen(Place(GetMessageType(viewer.viewerInfo) == InAppMessageType::SURVEY_POPUP ? "IAM Pressable Button"
                                                                                                : "IAM Button"));
    case BUY_BUTTON: return AddBuyButton();
    case BUTTON:
        return AddButton(ReadValue<bool>(component, "useAnimation") ? "IAM Button Green Animation"
                                                                    : "IAM Button Green");
    case PRIMARY_BUTTON: return AddButton("IAM Button Primary");
    case RED_RIBBON_TAG: return AddTag();
    case TIER_ICON: Place("IAM Tier Icon"); return;
    case PROFILE_WITH_WIN_CREDIT: return AddView("IAM Rank Cell Base");

    case SINGLE_BONUS_BUY_BUTTON:
        // The bonus product is made from the action before the view is built. Without an action
        // there is no view.
        if (Blackboard* const action = ReadValue<Ref<Blackboard>>(component, "action")) {
            ProductUtils::MakeBonusProduct(action, "super_bonus");
            AddView("IAM Bonus");
        }
        return;
    case RANGE_BONUS_BUY_BUTTON: return AddView("IAM Bonus Range Gem");
    case RANGE_COIN_BONUS_BUY_BUTTON: return AddView("IAM Bonus Range Coin");
    case SINGLE_RANGE_BONUS_BUY_BUTTON: return AddView("IAM Bonus Auto Balance");
    case BONUS_EVENT_BADGE:
        return AddEventBadge(PassiveEventManager::GetBonusEventInfo(GetGameId(viewer.viewerInfo)),
                             "IAM Badge Sale Gem");
    case COIN_BONUS_EVENT_BADGE:
        return AddEventBadge(PassiveEventManager::GetCoinBonusEventInfo(GetGameId(viewer.viewerInfo)),
                             "IAM Badge Sale Coin");
    default:
        // A type that isn't handled leaves a gap in the layout and a line in the log, but the
        // remaining components are still built.
        Log::Error("IAMUtils.MakeComponents failure. {} is undefined <InAppMessageComponentType>.", Value(type).Text());
    }
}

Element LayoutBuilder::Make(const std::string& asset, SceneObject* parent) {
    // Without a parent of its own, the object goes under the viewer's componentAnchor. It is
    // recorded in made so that the caller gets it back.
    return Element::Of(
        made.emplace_back(MetaObjectUtils::MakePrefab(asset, parent ? parent : viewer.componentAnchor.Get())));
}

Element LayoutBuilder::Place(const std::string& asset, SceneObject* parent) {
    const Element element = Make(asset, parent);
    const auto rectangle = element.Get<Rectangle>();
    // Without a Rectangle the object can't be positioned and stays as its prefab has it.
    if (!rectangle) return element;
    const auto read = [this](std::string_view key) { return static_cast<float>(ReadValue<int>(component, key)); };
    rectangle->SetAnchors({0, 1}, {0, 1});
    // Positions count from the upper left corner with y growing downwards, while the anchored
    // position grows upwards, hence the minus. A posX of 40 and a posY of 100 become (40, -100).
    rectangle->SetAnchoredPosition({read("posX"), -read("posY")});
    // The prefab's own size stays unless both measures are given.
    if (read("width") > 0 && read("height") > 0) rectangle->SetSize({read("width"), read("height")});
    element.GetObject()->transform.rotation = Quaternion::Angles({0, 0, read("rotation")});
    return element;
}

std::string LayoutBuilder::GetText(std::string_view key) const {
    // The component's own product comes first, and the one inside its action is the fallback. The
    // texts' placeholders are filled from it.
    const auto product = ReadValue(component, "product", ReadValue<Ref<Blackboard>>(component, "action/product"));
    return ParseComponentText(ReadValue<std::string>(component, key), product, viewer.viewerInfo);
}

void LayoutBuilder::AddText(std::string_view key) {
    // The asset's name is put together from the kind of viewer and the outline. A banner with an
    // outline asks for "Slot Banner Central Outline Text", a message without one for "IAM Central
    // Text". These names have to match the prefabs.
    Place(fmt::format("{} Central {}Text", viewer.type == ComponentViewerType::SLB ? "Slot Banner" : "IAM",
                      ReadValue<bool>(component, "showOutline") ? "Outline " : ""))
        .SetText(GetText(key));
}

void LayoutBuilder::AddButton(const char* asset) {
    const Element button = Place(asset);
    Listen(button);
    button.Find("Text").SetText(GetText("text"));
    ShowTag(button);
}

void LayoutBuilder::ShowTag(Element button) const {
    button.Find("Tag").SetActive(ReadValue<bool>(component, "isTagged"));
    button.Find("Tag/Text").SetText(GetText("tag"));
}

void LayoutBuilder::AddTag() {
    using enum ClientModels::RedRibbonTagSize;
    const auto size = ReadValue(component, "tagSize", UNKNOWN);
    // Any other size makes no tag. This check also lets the last branch below stand for SMALL
    // alone.
    if (size != BIG && size != MEDIUM && size != SMALL) return;
    Place(size == BIG      ? "IAM Tag Label Big"
          : size == MEDIUM ? "IAM Tag Label Normal"
                           : "IAM Tag Label Small")
        .Find("Text")
        .SetText(GetText("text"));
}

void LayoutBuilder::AddTimer(int64_t endTimestamp) {
    // A preview shows the timer even without an end, so that its place in the layout can be seen.
    // Otherwise an end of 0 means no timer.
    if (viewer.isPreview || endTimestamp > 0) ShowEventTag(Place("IAM Timer"), endTimestamp);
}

void LayoutBuilder::AddScrollText() {
    if (!viewer.scrollViewAnchor) return;
    // Made in the scroll view and not placed, so the component's position and size have no effect
    // here. The text is set as it stands, without filling placeholders.
    const Element box = Make("IAM Scroll View Text", viewer.scrollViewAnchor);
    box.Find("Text").SetText(ReadValue<std::string>(component, "text"));
}

void LayoutBuilder::AddBuyButton() {
    const auto product = ReadValue<Ref<Blackboard>>(component, "product");
    // A sold-out offer loses its whole button, except in a preview, which shows the layout
    // regardless of purchases.
    if (!viewer.isPreview && GetPurchasesLeft(product, viewer.viewerInfo).IsSoldOut()) return;
    const Element button = Place("IAM Buy Button");
    Listen(button);
    const auto gems = ReadValue<int64_t>(product, "gemPrice");
    // A price in gems takes precedence; the money price is shown only when there is none.
    if (gems > 0) button.Find("Text").SetGlobalText("IAM_BONUS_GEM_TEXT", gems);
    else button.Find("Text").SetGlobalText("IAM_BUY_BUTTON", ReadValue<double>(product, "price"));
    ShowTag(button);
}

void LayoutBuilder::AddView(const char* asset) {
    // The prefab is placed either way, but only one that carries a ComponentView is handed the
    // component to fill itself from.
    if (const Ref view = Place(asset).Get<ComponentView>()) view->Init(viewer, component);
}

void LayoutBuilder::AddEventBadge(const EventRef& event, const char* saleAsset) {
    if (!event) return;
    const int64_t numerator = PassiveEventManager::GetEventInfoMultiplierNumerator(event);
    // On a sale the badge shows the numerator as it is, while the multiplying badge below converts
    // it into a factor first.
    if (IsBonusSale(event)) return Place(saleAsset).Find("Text").SetGlobalText("IAM_BADGE_SALE_TEXT", numerator);
    Place("IAM Badge Multiply")
        .Find("Text")
        .SetGlobalText("IAM_BADGE_MULTIPLY_TEXT", NumberUtils::GetMultiplierFromNumerator(numerator));
}

}

std::vector<Ref<SceneObject>> MakeComponents(const ComponentViewer& viewer, const BlackboardList& components) {
    // Without components or an owner nothing is built, and the viewer's callbacks aren't called
    // either. The owner is needed because AddImages writes to its blackboard.
    if (components.empty() || !viewer.owner) return {};
    LayoutBuilder builder(viewer);
    builder.AddImages(GetVisibleImages(components));
    for (Blackboard* const component : components) builder.Add(component);
    return builder.made;
}

std::string ParseComponentText(const std::string& text, Blackboard* product, Blackboard* viewerInfo) {
    using namespace InterpolatedTextUtils;
    constexpr std::string_view COUNTER = "{quantity_counter}";
    std::string parsed = ParseCommonText(text);
    // Without a product or a viewerInfo only the common placeholders are filled, and a quantity
    // counter stays in the text as written.
    if (!product || !viewerInfo) return parsed;
    parsed = ParseTextOfProduct(parsed, product);
    const PurchasesLeft purchases = GetPurchasesLeft(product, viewerInfo);
    // What can be bought as often as he likes has nothing to count.
    const std::string counter =
        purchases.limit > 0 ? StringTableUtils::GetGlobalText("IAM_QUANTITY_COUNTER", {purchases.left, purchases.limit})
                            : "";
    // Replaces every occurrence. The search starts anew from the front each time, so the counter's
    // text must not contain the placeholder itself, or the loop would not end.
    for (size_t at; (at = parsed.find(COUNTER)) != parsed.npos;) parsed.replace(at, COUNTER.size(), counter);
    return ParseCustomText(ParseEconomyMultiplier(parsed));
}

}
