/*
 * Shows on a daily spin button the event that multiplies the wheel, and clears the button when
 * none is active. The shop's setting chooses between a short tag with a multiplier and a long one
 * with an added percentage, so at most one of them shows.
 */
#include "lobby/bonus/DailySpinEvent.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/motion/animator/Animator.h"
#include "state/PassiveEventManager.h"
#include "state/shop/Shops.h"
#include "views/timers/EventTagController.h"
#include "views/timers/EventTags.h"
#include "wire/enums/Event.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Common.h"

namespace Korvane {

void ShowDailySpinEvent(SceneObject& button, StringTableType table, float changeDelay, float changeSpeed) {
    using StringTableUtils::GetString;
    const Element area = Element::Of(&button).Find("Event Tag Area");
    // Made on the first call and found again on later ones. It has to exist before it's looked up
    // below.
    if (!area.Optional("Event Tag Long")) MetaObjectUtils::MakePrefab("Event Tag Long", area.GetObject());
    const EventRef event = PassiveEventManager::GetActiveEventInfo(ClientModels::EventInfoType::DAILY_WHEEL_MULTIPLY);
    const bool inPercent = BlackboardQueryUtils::IsShopEventPercentText(ClientModels::ShopType::DAILY_BONUS);
    const Element tag = area.Find("Event Tag"), longTag = area.Find("Event Tag Long");
    // The animator and both tags are set before the early return, so an event that has ended
    // leaves nothing behind.
    Ref(button.Get<Animator>())->SetBool("IsEvent", bool(event));
    tag.SetActive(event && !inPercent);
    longTag.SetActive(event && inPercent);
    if (!event) return;

    if (!inPercent)
        return ShowEventTag(tag, event->endTimestamp,
                            {GetString(table, "TEXT_DAILY_WHEEL_MULTIPLIER",
                                       {PassiveEventManager::GetEventInfoViewMultiplier(event)})});
    const std::string percent = GetString(table, "TEXT_COMMON_PASSIVE_EVENT_ADDITIONAL_PERCENT",
                                          {PassiveEventManager::GetEventInfoViewAddPercent(event)});
    // Only the long tag uses the delay and speed; for the short one they have no effect.
    longTag.Get<EventTagController>()->Initialize({.timer = CountdownTo(event->endTimestamp),
                                                   .textList = {percent},
                                                   .changeDelay = changeDelay,
                                                   .changeSpd = changeSpeed});
}

}
