/*
 * Shows one event on a button by choosing its wording, swapping the texts of the faces and
 * starting one of two tags. An empty event puts the plain look back, so the same call serves for
 * beginning, changing and ending one.
 */
#include "lobby/ingame/bonus/BonusEventTags.h"

#include "core/text/StringTableUtils.h"
#include "state/games/Games.h"
#include "views/timers/EventTags.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"

namespace Korvane {

namespace {

// Reads the event without a check, so it must be set. The two sale types have their own wording;
// for all others a setting chooses between an added percentage and a factor.
std::string GetBonusEventText(const EventRef& event) {
    using ClientModels::EventInfoType;
    using StringTableUtils::GetGlobalText;
    const int64_t numerator = PassiveEventManager::GetEventInfoMultiplierNumerator(event);
    if (event->type == EventInfoType::BONUS_SALE) return GetGlobalText("INGAME_BONUS_BUTTON_SALE_TEXT", {numerator});
    if (event->type == EventInfoType::COIN_BONUS_SALE)
        return GetGlobalText("INGAME_BONUS_BUTTON_SALE_COIN_TEXT", {numerator});
    if (BlackboardQueryUtils::IsBuyABonusEventPercentText())
        return GetGlobalText("INGAME_BONUS_BUTTON_ADD_PERCENT_TEXT",
                             {PassiveEventManager::GetEventInfoViewAddPercent(event)});
    return GetGlobalText("INGAME_BONUS_BUTTON_MULTIPLY_TEXT", {PassiveEventManager::GetEventInfoViewMultiplier(event)});
}

}

void ShowBonusEvent(const Element& button, const EventRef& event, std::initializer_list<std::string_view> faces) {
    using ClientModels::EventInfoType;
    const bool isOn = static_cast<bool>(event);
    for (const std::string_view face : faces) {
        button.Find(face).Find("Text").SetActive(!isOn);
        button.Find(face).Find("Text Event").SetActive(isOn);
    }
    // isOn is tested first, as an empty event has no type to read.
    const bool isSale =
        isOn && (event->type == EventInfoType::BONUS_SALE || event->type == EventInfoType::COIN_BONUS_SALE);
    const Element saleTag = button.Find("Sale Tag"), multiplyTag = button.Find("Multiply Tag");
    // Both tags are set on every call, so one left from an earlier event goes off and at most one
    // is on.
    saleTag.SetActive(isSale);
    multiplyTag.SetActive(isOn && !isSale);
    if (isOn) ShowEventTag(isSale ? saleTag : multiplyTag, event->endTimestamp, {GetBonusEventText(event)});
}

}
