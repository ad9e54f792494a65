/*
 * Decides which tag a tile gets and builds it from one table, which is searched by the server's
 * flag first and by the tag's type afterwards. A tag for a bonus can also carry an offer, such as
 * a sale or a multiplier. That offer needs a message of the type named in the tag's row, and its
 * details come from the message itself or from the running event of the message's game. An offer
 * with an end gets a timer.
 */
#include "lobby/slots/SlotTags.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/text/StringTableUtils.h"
#include "state/PassiveEventManager.h"
#include "state/games/Games.h"
#include "state/rules/NumberUtils.h"
#include "views/Element.h"
#include "views/timers/EventTags.h"
#include "wire/enums/Event.h"
#include "wire/enums/Inbox.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Common.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;
using StringTableUtils::GetGlobalText;

namespace {

struct SlotTag {
    LobbySlotTagType type;
    // UNKNOWN in the row of early access means that no flag leads there; GetLobbyTagType picks
    // that row by status.
    SlotFlagTagType flag;
    const char *asset, *text;
    InAppMessageType message = InAppMessageType::UNKNOWN;  // that sells this bonus
};
// clang-format off
constexpr SlotTag SLOT_TAGS[] = {
    {LobbySlotTagType::EARLY_ACCESS, SlotFlagTagType::UNKNOWN, "Slot Tag Green", "SLOT_BADGE_EARLY_ACCESS"},
    {LobbySlotTagType::NEW, SlotFlagTagType::NEW, "Slot Tag Yellow", "SLOT_BADGE_NEW"},
    {LobbySlotTagType::FEATURED, SlotFlagTagType::FEATURED, "Slot Tag Blue", "SLOT_BADGE_FEATURED"},
    {LobbySlotTagType::POPULAR, SlotFlagTagType::POPULAR, "Slot Tag Blue", "SLOT_BADGE_POPULAR"},
    {LobbySlotTagType::INSTANT_BONUS, SlotFlagTagType::INSTANT_BONUS, "Slot Tag Instant Bonus", "SLOT_BADGE_INSTANT_BONUS",
        InAppMessageType::INSTANT_BONUS_PURCHASE_POPUP},
    {LobbySlotTagType::BUY_A_BONUS, SlotFlagTagType::BUY_A_BONUS, "Slot Tag Buy A Bonus", "SLOT_BADGE_BUY_A_BONUS",
        InAppMessageType::BUY_A_BONUS_PURCHASE_POPUP},
    {LobbySlotTagType::SUPER_BONUS, SlotFlagTagType::SUPER_BONUS, "Slot Tag Super Bonus", "SLOT_BADGE_SUPER_BONUS",
        InAppMessageType::SUPER_BONUS_PURCHASE_POPUP},
    {LobbySlotTagType::COIN_BONUS, SlotFlagTagType::COIN_BONUS, "Slot Tag Coin Bonus", "SLOT_BADGE_COIN_BONUS",
        InAppMessageType::COIN_BONUS_POPUP},
};
// clang-format on

// Without a text there is none.
struct BonusOffer {
    std::string text;
    int64_t end = 0;
};

std::string TellSale(double percent) { return GetGlobalText("SLOT_EVENT_TAG_SALE", {percent}); }
std::string TellMultiplier(int64_t numerator) {
    return GetGlobalText("SLOT_EVENT_TAG_MULTIPLY", {NumberUtils::GetMultiplierFromNumerator(numerator)});
}

// A sale goes before a multiplier. Without a sale, the first component with a numerator above 100
// decides: 150 makes an offer, 100 doesn't.
BonusOffer GetInstantOffer(Blackboard* message) {
    const auto end = ReadValue<int64_t>(message, "endTimestamp");
    if (ReadValue<bool>(message, "isSale"))
        return {TellSale(BlackboardUtils::FindValue(message, "salePercentage").To<double>()), end};
    for (Blackboard* const component : ReadValue<BlackboardList>(message, "componentList"))
        if (const auto numerator = ReadValue<int64_t>(component, "action/product/eventMultiplierNumerator");
            numerator > 100)
            return {TellMultiplier(numerator), end};
    return {};
}

BonusOffer GetEventOffer(const EventRef& event) {
    if (!event) return {};
    const int64_t numerator = PassiveEventManager::GetEventInfoMultiplierNumerator(event);
    // For the two kinds of sale the event's numerator is itself the percentage, so 20 is told as a
    // sale of 20 and not turned into a multiplier.
    if (event->type == EventInfoType::BONUS_SALE || event->type == EventInfoType::COIN_BONUS_SALE)
        return {TellSale(static_cast<double>(numerator)), event->endTimestamp};
    if (!IsBuyABonusEventPercentText()) return {TellMultiplier(numerator), event->endTimestamp};
    return {GetGlobalText("SLOT_EVENT_TAG_ADD_BET_PERCENT", {NumberUtils::GetAdditionalPercent(numerator)}),
            event->endTimestamp};
}

BonusOffer GetOffer(const SlotTag& tag, Blackboard* message) {
    // The first test is needed because a missing message also reads as UNKNOWN, which would match
    // the tags that sell nothing, such as NEW.
    if (tag.message == InAppMessageType::UNKNOWN ||
        ReadValue(message, "type", InAppMessageType::UNKNOWN) != tag.message)
        return {};
    // An instant bonus has its offer in the message. For the others the message gives just the
    // game, and the event supplies the numbers and the end.
    if (tag.type == LobbySlotTagType::INSTANT_BONUS) return GetInstantOffer(message);
    const int gameId = ReadValue<int>(message, "gameId");
    return GetEventOffer(tag.type == LobbySlotTagType::COIN_BONUS ? PassiveEventManager::GetCoinBonusEventInfo(gameId)
                                                                  : PassiveEventManager::GetBonusEventInfo(gameId));
}

}

LobbySlotTagType GetLobbyTagType(SlotFlagStatusType status, SlotFlagTagType tag) {
    // Early access wins over whatever flag the slot has.
    if (status == SlotFlagStatusType::EARLY_ACCESS) return LobbySlotTagType::EARLY_ACCESS;
    const auto found = std::ranges::find(SLOT_TAGS, tag, &SlotTag::flag);
    // UNKNOWN is ruled out separately, since the search for it would find the row of early access.
    // A flag without a row gives NONE too.
    return tag == SlotFlagTagType::UNKNOWN || found == std::end(SLOT_TAGS) ? LobbySlotTagType::NONE : found->type;
}

// The caller has to destroy the result, as LobbySlotController::ShowTag does before it asks for
// another.
SceneObject* MakeSlotTag(LobbySlotTagType type, Blackboard* bonusMessage, SceneObject* parent) {
    const auto tag = std::ranges::find(SLOT_TAGS, type, &SlotTag::type);
    // NONE and ON_SALE have no row and end here.
    if (tag == std::end(SLOT_TAGS)) return nullptr;
    const Element made = Element::Of(MetaObjectUtils::MakePrefab(tag->asset, parent));
    made.Find("Text Event Tag").SetGlobalText(tag->text);
    if (const auto [text, end] = GetOffer(*tag, bonusMessage); !text.empty()) {
        // An end of 0 means that the offer has no time limit, so it gets the prefab without a
        // timer and a plain text.
        const Element event = Element::Of(MetaObjectUtils::MakePrefab(
            end == 0 ? "Event Tag Without Timer" : "Event Tag", made.Find("Event Tag Area").GetObject()));
        if (end == 0) event.Find("Text").SetText(text);
        else ShowEventTag(event, end, {text});
    }
    return made.GetObject();
}

}
