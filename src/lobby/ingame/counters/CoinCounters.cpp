/*
 * Rolls the coins shown in a text towards a target, frame by frame. Init first stores what the
 * text's key depends on, then calls Begin to show the starting value and SetTarget to switch the
 * updates on. OnUpdate moves the value by one step of RollUp, redraws it and switches itself off
 * when there is nothing left to do. One subclass sends an event on arrival; the other changes to a
 * short format and coarser units for large numbers in portrait.
 */
#include "lobby/ingame/counters/CoinCounters.h"

#include <cmath>

#include "core/text/StringTableUtils.h"
#include "engine/object/World.h"
#include "graph/GraphOwner.h"
#include "state/Screens.h"
#include "ui/context/ContextUtils.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

void CoinCounter::Begin(ContextElement* text, int64_t current, const RollUp::Pace& newPace) {
    textElement = text;
    currentCoins = targetCoins = current;
    pace = newPace;
    Show();
}

void CoinCounter::SetTarget(int64_t target, bool force) {
    targetCoins = target;
    SetCalled(Moment::Update, true);
    // A forced jump leaves both values equal, so the next OnUpdate only switches itself off and
    // OnArrived isn't called.
    if (!force) return;
    currentCoins = target;
    Show();
}

void CoinCounter::OnUpdate() {
    if (currentCoins == targetCoins) return SetCalled(Moment::Update, false);
    currentCoins = rollUp.Step(GetPace(), currentCoins, targetCoins, World::Current().clock.delta);
    // Arrival is set to 1 directly, which also keeps a target of 0 from dividing 0 by 0.
    progress = currentCoins == targetCoins ? 1 : static_cast<float>(currentCoins) / static_cast<float>(targetCoins);
    Show();
    if (currentCoins == targetCoins) OnArrived();
}

void CoinCounter::Show() const {
    if (textElement)
        ContextUtils::SetText(textElement, StringTableUtils::GetString(tableType, GetKey(), {currentCoins}));
}

DESCRIBE(CoinCounter, Component, FIELDS(tableType, progress), OPERATIONS(SetTarget))

void UpdateCoins::Init(ContextElement* text, int64_t unitCoins, int64_t current, int64_t target, float minTime,
                       float maxTime, float limitX, float limitY, std::string newKey, StringTableType table,
                       std::string eventName) {
    // Key and table have to be there before Begin, which already draws the text with them.
    key = std::move(newKey);
    tableType = table;
    completeEventName = std::move(eventName);
    Begin(text, current, {unitCoins, minTime, maxTime, {limitX, limitY}});
    SetTarget(target, false);
}

void UpdateCoins::OnArrived() {
    if (!completeEventName.empty()) GraphOwner::SendGlobalEvent({completeEventName});
}

DESCRIBE(UpdateCoins, CoinCounter, OPERATIONS(Init))

void UpdateNaviUserCoins::Init(ContextElement* text, int64_t unitCoins, int64_t current, int64_t target, float minTime,
                               float maxTime, float limitX, float limitY, std::string defaultKey,
                               std::string simpleKey) {
    defaultFormatKey = std::move(defaultKey);
    simpleFormatKey = std::move(simpleKey);
    const int powNumber = StateValue<int>{"/values/misc/PORTRAIT_POW_NUMBER"}();
    // A powNumber of 8 puts the limit at 10^9. The exponent stops at 18, as 10^19 no longer fits
    // into an int64_t.
    simplePowCoin = powNumber > 0 ? std::llround(std::pow(10, std::min(powNumber + 1, 18))) : 0;
    Begin(text, current, {unitCoins, minTime, maxTime, {limitX, limitY}});
    // Goes to the base class directly, so the first target is taken even while
    // "/isPossibleUpdateNavi" is off.
    CoinCounter::SetTarget(target, false);
}

void UpdateNaviUserCoins::SetTarget(int64_t target, bool force) {
    if (StateValue<bool>{"/isPossibleUpdateNavi"}()) CoinCounter::SetTarget(target, force);
}

bool UpdateNaviUserCoins::UseSimpleFormat() const {
    using ClientModels::Orientation;
    return simplePowCoin > 0 && currentCoins >= simplePowCoin && IsIngame() &&
           StateValue<Orientation>{"/enterGameInfo/orientation", Orientation::UNKNOWN}() == Orientation::PORTRAIT;
}

RollUp::Pace UpdateNaviUserCoins::GetPace() const {
    RollUp::Pace shown = CoinCounter::GetPace();
    // With a limit of 10^9 the unit is at least 10^8. RollUp looks at the pace only when it sets a
    // speed, so a change of format in the middle of a roll doesn't alter it.
    if (UseSimpleFormat()) shown.unit = std::max(shown.unit, simplePowCoin / 10);
    return shown;
}

void UpdateNaviUserCoins::OnEnable() {
    isInGame = BlackboardUtils::FindVariable<bool>(IsIngame.path).Get();
    // The format depends on this variable, so its change has to redraw the text even when no coins
    // are rolling.
    if (isInGame) isInGame->Listen(Bind(this, &UpdateNaviUserCoins::OnInGameChanged));
}

void UpdateNaviUserCoins::OnDisable() {
    if (isInGame) isInGame->Unlisten(Bind(this, &UpdateNaviUserCoins::OnInGameChanged));
}

DESCRIBE(UpdateNaviUserCoins, CoinCounter, OPERATIONS(Init, UseSimpleFormat))

}
