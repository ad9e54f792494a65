/*
 * Draws one inbox row from a group of entries. UpdateInboxInfoGroup clears what the last group
 * left behind, turns the first entry into a description, and passes that to the Show methods for
 * background, button, game and icon. The objects that ShowGame and ShowIcon create are collected
 * in adornments, which is both the list to destroy at the next update and the sign of whether the
 * placeholder is needed.
 */
#include "social/inbox/InboxCellController.h"

#include "app/objects/MetaObjectUtils.h"
#include "engine/text/ColorNames.h"
#include "social/inbox/cells/InboxCellKind.h"
#include "social/inbox/cells/InboxIcons.h"
#include "state/games/Games.h"
#include "state/rules/TierUtils.h"
#include "views/icons/MetaIconUtils.h"
#include "views/icons/ProfilePicture.h"

namespace Korvane {

namespace {

// The buttons that a row can show. A button type that isn't listed here leaves all four hidden.
constexpr std::pair<InboxButtonType, const char*> CELL_BUTTONS[] = {{InboxButtonType::REDEEM, "Button Redeem"},
                                                                    {InboxButtonType::ACCEPT, "Button Accept"},
                                                                    {InboxButtonType::PURPLE, "Button Purple"},
                                                                    {InboxButtonType::RED, "Button Red"}};

// A ticket's game is marked with its kind of bonus.
InboxIconType GetShownIcon(const InboxCellData& cell) {
    // A known bonus tag wins over the entry's own icon type.
    switch (cell.bonusTag) {
    case ClientModels::BonusTag::BUY_A_BONUS: return InboxIconType::BUY_A_BONUS;
    case ClientModels::BonusTag::SUPER_BONUS: return InboxIconType::SUPER_BONUS;
    case ClientModels::BonusTag::INSTANT_BONUS: return InboxIconType::INSTANT_BONUS;
    default: return cell.iconType;
    }
}

}

// The group must hold at least one entry, as its front is read without a check. Its size goes into
// the description. The method may be called again on the same row for another group.
void InboxCellController::UpdateInboxInfoGroup(const std::vector<Ref<Blackboard>>& group, Callback<void()> onAccept) {
    // The exchange empties the member at once, so that ShowGame and ShowIcon below start from an
    // empty list. Each old object is switched off before it is destroyed, and so is out of sight
    // even if the destruction takes effect later.
    for (SceneObject* const old : std::exchange(adornments, {})) {
        old->SetActive(false);
        Destroy(old);
    }
    const auto cell = DescribeInboxEntry(*group.front(), static_cast<int>(group.size()));
    // An entry that can't be described hides the row's content, and the rest of the update is
    // skipped.
    sceneObject->Find("Anchor")->SetActive(cell.has_value());
    if (!cell) return;
    SetText("Text Message", cell->text);
    SetActive("Text Date", cell->expireTimestamp > 0);
    // Holds copies of the description and the text element, because the countdown runs this after
    // the local cell is gone.
    const auto date = [text = Find("Text Date"), cell = *cell] {
        text.SetGlobalText("INBOX_ITEM_DATE", cell.GetInboxExpireText());
    };
    // Both callbacks write the text anew. The first ignores the number it is given, since
    // GetInboxExpireText works out the text itself.
    untilGone.Start(*this, cell->expireTimestamp, [date](int64_t) { date(); }, date);
    ShowBackground(*cell);
    ShowButton(*cell, std::move(onAccept));
    ShowGame(cell->gameId);
    ShowIcon(*cell);
    // Must come after ShowGame and ShowIcon, which fill adornments. The placeholder shows only if
    // neither of them made anything.
    SetActive("Placeholder", adornments.empty());
}

void InboxCellController::ShowBackground(const InboxCellData& cell) const {
    const std::string hex = cell.String("color");
    // The colour may come with or without its "#": "ff0000" and "#ff0000" are the same. If
    // ColorNamed doesn't know it, own stays empty and the row falls back on the warning or default
    // colour.
    const std::optional<Color> own = ColorNamed(hex.starts_with('#') ? hex : "#" + hex);
    const bool warns = cell.kind->useWarningColor, isWeb = !cell.backgroundUrl.empty();
    const Element base = Find("Cell Base"), gradient = Find("Cell Base/Cell Gradient");
    // A web image comes first, then the entry's own colour, then the warning colour, then the
    // default.
    base.SetColor(isWeb ? WEB_IMAGE_COLOR : own.value_or(warns ? WARNING_COLOR : DEFAULT_COLOR));
    if (defaultBackgroundImage) base.SetSprite(defaultBackgroundImage);
    gradient.SetColor(isWeb ? WEB_IMAGE_GRADIENT_COLOR : warns ? WARNING_GRADIENT_COLOR : DEFAULT_GRADIENT_COLOR);
    // An own colour is shown plain, without the gradient, unless a web image lies over it.
    gradient.SetActive(isWeb || !own);
    ShowPlayerPicture(Find("Background"), cell.backgroundUrl);
}

void InboxCellController::ShowButton(const InboxCellData& cell, Callback<void()> onAccept) const {
    for (const auto& [type, name] : CELL_BUTTONS) {
        const Element button = Find(name);
        // Set for each button, also the hidden ones, because the row may have shown another type
        // before.
        button.SetActive(type == cell.buttonType);
        if (type != cell.buttonType) continue;
        button.Find("Text").SetText(cell.buttonText);
        button.OnClick(onAccept);
    }
}

void InboxCellController::ShowIcon(const InboxCellData& cell) {
    const InboxIconType type = GetShownIcon(cell);
    // Set before the early return below, so that a row that showed a coupon earlier loses this
    // area even when no icon is made.
    SetActive("Coupon Area", type == InboxIconType::PURCHASE_COUPON);
    SceneObject* const icon = InboxUtils::MakeInboxIcon(Root(), type, cell.inboxInfo);
    if (!icon) return;
    adornments.push_back(icon);
    const Element shown = Element::Of(icon);
    if (type == InboxIconType::WEB_IMAGE) {
        if (!cell.iconUrl.empty()) ShowPlayerPicture(shown, cell.iconUrl);
    } else if (type == InboxIconType::TIER_UPGRADE) {
        // Never shows a tier below the player's own: a target of 3 for a player at tier 5 is shown
        // as 5.
        shown.SetInt(std::max(cell.Count("reward/targetTier"), TierUtils::GetMeTier()));
    } else if (!cell.iconText.empty()) {
        // The tournament icon has its text under another name than the rest.
        shown.Find(type == InboxIconType::TOURNAMENT_WIN ? "Text Rank" : "Text").SetText(cell.iconText);
    }
}

void InboxCellController::ShowGame(int gameId) {
    SceneObject* const area = Find("Icon Area").GetObject();
    // A gameId of -1 stands for no game. A thumbnail that can't be made is treated in the same
    // way, and then there is no badge either.
    SceneObject* const thumbnail = gameId == -1 ? nullptr : MetaIconUtils::MakeSlotThumbnailIconObject(gameId, area);
    if (!thumbnail) return;
    adornments.push_back(thumbnail);
    bool isEarlyAccess = false;
    // Called for isEarlyAccess, which it takes by reference; the result itself isn't needed.
    BlackboardQueryUtils::GetSlotInfoBB(gameId, isEarlyAccess);
    if (isEarlyAccess) adornments.push_back(MetaObjectUtils::MakePrefab("Badge Early Access", area));
}

DESCRIBE(InboxCellController, View,
         FIELDS(DEFAULT_COLOR, DEFAULT_GRADIENT_COLOR, WARNING_COLOR, WARNING_GRADIENT_COLOR, WEB_IMAGE_COLOR,
                WEB_IMAGE_GRADIENT_COLOR, defaultBackgroundImage),
         OPERATIONS(Disappear))

}
