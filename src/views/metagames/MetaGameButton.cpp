/*
 * Keeps a feature's button in step with the sign that its door describes. News and changed bets
 * lead to UpdateMetaItemInfo, which redraws lock, timer, badge and gauge, but holds back the badge
 * and what the gauge says while something earned is still on its way. When that arrives, RunGauge
 * moves the gauge from the sign shown last to the present one, celebrates full laps and finishes
 * the earning. CommonMetaGameButton loads the bundles of the running common game and puts that
 * game's button in its own place.
 */
#include "views/metagames/MetaGameButton.h"

#include "analytics/BiEventUtils.h"
#include "app/loading/MetaBundleUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/ui/graphic/Image.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Screens.h"
#include "state/games/Bets.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MetaGameNames.h"
#include "state/text/TextDecoUtils.h"
#include "views/effects/MetaIncreaseNumber.h"
#include "views/effects/ProgressEffect.h"
#include "views/metagames/BetLevelGauge.h"

namespace Korvane {

void MetaGameButton::SetUp() {
    door = MetaGameDoor::Find(game);
    // UpdateMetaItemInfo, Open and RunGauge use the door without a check, so a game that has none
    // stops the set-up.
    if (!door) throw std::logic_error("no MetaGameDoor for " + Value(game).Text());
    Write("metaGameType", game);
    MetaGameEventButtonController::SetUp();
    OnButtonClick(&MetaGameButton::Open);
    for (const char* const news : {"OnRefreshMetaGame", "OnLeaveMetaGame", "OnLevelUp", "FeatureUnlocked",
                                   "OnUpdateMissionDeal", "OnUpdateVipLoungeInfo", "OnMetaGameChanged"})
        OnMetaEvent(news, &MetaGameButton::UpdateMetaItemInfo);
    OnEvent("OnPassiveEvent", ANY_EVENT_NAME, &MetaGameButton::UpdateMetaItemInfo);
    FollowChanges(&MetaGameButton::UpdateMetaItemInfo);
    if (BlackboardQueryUtils::IsIngame()) ListenToBets();
    Announce();
}

void MetaGameButton::Announce() {
    UpdateMetaItemInfo();
    if (GetCaller()) EventSender::SendCalleeCallback(sceneObject, {"OnMakeEventButton", 0, Ref(sceneObject)});
}

void MetaGameButton::OnEnable() {
    MetaGameEventButtonController::OnEnable();
    // May come before SetUp has found the door.
    if (door) UpdateMetaItemInfo();
}

void MetaGameButton::OnDisable() {
    // A celebration cut short would otherwise still show when the button comes back.
    if (door) SetActive("Full", false);
    MetaGameEventButtonController::OnDisable();
}

void MetaGameButton::ListenToBets() {
    OnEvent("OnCreditEvent", "UpdatedTotalBetCredit", &MetaGameButton::UpdateMetaItemInfo);
    if (!Optional("Bet Level Gauge")) return;
    OnEvent("OnCreditEvent", "UpdatedTotalBetCredit", &MetaGameButton::ShowBetWorth);
    const auto hide = [this] {
        // Stopped first, or a telling that still waits would open the gauge after it was hidden.
        tellingWorth.Stop();
        Find("Bet Level Gauge").Get<BetLevelGauge>()->Hide();
    };
    OnMetaEvent("OnOpenMetaEventGroup", hide);
    OnEvent("OnContentEvent", "BeginTurn", hide);
}

bool MetaGameButton::IsEarningUntold() const {
    return isItemEarning || Read<Ref<Blackboard>>("earningItemInfo", nullptr) ||
           (BlackboardQueryUtils::IsIngame() && BlackboardQueryUtils::IsEarningWaiting(game));
}

Routine MetaGameButton::WaitUntilSeen() {
    while (isItemEarning || World::Current().Find("Game Loading")) co_await NextFrame();
}

Routine MetaGameButton::TellBetWorth() {
    const Element gauge = Optional("Bet Level Gauge");
    if (!gauge) co_return;
    co_await WaitUntilSeen();
    // Asked for after the wait, as the bet may have changed meanwhile.
    if (const auto worth = GetBetWorth()) gauge.Get<BetLevelGauge>()->Show(worth->level, worth->hint);
}

void MetaGameButton::UpdateMetaItemInfo() {
    const MetaGameSign sign = door->describe();
    const bool isBetTooLow = BlackboardQueryUtils::IsIngame() &&
                             BlackboardQueryUtils::GetTotalBet() < BlackboardQueryUtils::GetMinEligibleBet(game);
    const bool isClosed = sign.lockedLevel > 0 || !sign.lockText.empty();
    SetActive("Timer Area", sign.end > 0);
    if (sign.end > 0) ShowRemainingTime(sign.end);
    // A bet that is too low shows the lock as well, but doesn't close the feature: the gauge
    // stays, and Open still lets the player in.
    ShowLock(isClosed || isBetTooLow, sign.lockedLevel);
    SetActive("Gauge", sign.gauge >= 0 && !isClosed);
    // The exchange gives back the address shown before, so the picture is set only when the
    // address is a new one.
    if (!sign.imageUrl.empty() && std::exchange(shownImage, sign.imageUrl) != sign.imageUrl)
        Find("Emoji").SetWebImage(sign.imageUrl);
    // The first showing has nothing to hold back, so it draws at once even if an earning is under
    // way. A closed feature loses its badge in either case.
    const bool isNew = !IsEarningUntold() || !isShown;
    if (isClosed || isNew) ShowBadge(isClosed ? 0 : sign.badge);
    if (isNew) {
        isShown = true;
        if (!sign.countKey.empty()) SetGlobalText("Gauge/Text", sign.countKey, sign.count);
        else if (!sign.caption.empty()) SetText("Gauge/Text", sign.caption);
        // After the text above, because a fillKey puts the percentage in the same place.
        if (sign.gauge >= 0) ShowFill(sign, sign.gauge);
        shown = sign;
    }
}

void MetaGameButton::Open() {
    // Asked anew, as the sign shown may be out of date.
    const MetaGameSign sign = door->describe();
    if (!sign.lockText.empty() || sign.lockedLevel > 0) {
        ShowBalloon(sign.lockedLevel > 0
                        ? StringTableUtils::GetGlobalText("META_GAME_LEVEL_UNLOCKED_SPEECH_TEXT", {sign.lockedLevel})
                        : sign.lockText);
        return;
    }
    const std::string place = BlackboardQueryUtils::IsIngame() ? "in_game" : "lobby_event_button";
    const MetaGameReport report =
        door->identify
            ? door->identify()
            : MetaGameReport{
                  TextDecoUtils::EnumTypeToText(game, TextDecoUtils::TextFormat::LOWER),
                  PassiveEventManager::GetActiveEventID(BlackboardQueryUtils::MetaGameTypeToEventInfoType(game))};
    BiEventUtils::SendClientClickMetaIcon(report.type, place, report.eventId, report.ids);
    door->Open(sceneObject, {{"enterType", place}, {"_biContextID", GetContextId()}});
}

Picture* MetaGameButton::GetEarned() const { return earned ? earned.Get() : Find("Emoji").Get<Image>()->GetPicture(); }

void MetaGameButton::PlayMetaGameItemEarningEffect() {
    constexpr double REST = 20;
    const double now = World::Current().clock.time;
    // At most one flight in 20 seconds is heard. After one at 100 a flight at 110 is silent, also
    // on its arrival, and doesn't put off the next sound, which may come from 120 on.
    isHeard = now >= nextHeard;
    if (isHeard) {
        nextHeard = now + REST;
        GSManager::Play(flightSound);
    }
    FlyIn(MetaStringDefine::LOBBY_BUNDLE_NAME(), "Meta Flight", effectMovementTime, flightOrigin);
    if (earnEffectObj) Element::Of(earnEffectObj).Find("Emoji").SetSprite(GetEarned());
}

void MetaGameButton::OnArriveEarningMetaGameItem() {
    if (isHeard) GSManager::Play(arrivalSound);
    RunGauge();
}

void MetaGameButton::OnCompleteItemEarning() {
    ClearEarningItemInfo();
    if (sceneObject->IsActiveInScene()) MetaGameEventButtonController::OnCompleteItemEarning();  // else once it shows
}

Routine MetaGameButton::RunGauge() {
    const MetaGameSign from = shown, to = door->describe();
    // The way in laps of the gauge: from 2 fills and 0.75 to 3 fills and 0.25 it is 1 + 0.25 -
    // 0.75 = 0.5.
    const float way = static_cast<float>(to.fills - from.fills) + to.gauge - from.gauge;
    // A gauge that is hidden, went backwards or has nothing new isn't run; the earning is finished
    // all the same. A higher count alone is enough, even when the gauge stands still.
    if (Find("Gauge").IsActive() && from.gauge >= 0 && to.gauge >= 0 && way >= 0 &&
        (way > 0 || to.count > from.count)) {
        // Half a lap or less takes the least time, 2.5 laps or more the most; by the defaults 1.5
        // laps take 2.25 seconds.
        const float seconds =
            std::lerp(increaseEffectTimeMin, increaseEffectTimeMax, std::clamp((way - 0.5f) / 2, 0.0f, 1.0f));
        const Element text = Find("Gauge/Text");
        if (!to.countKey.empty()) {
            const Ref number = text.Get<MetaIncreaseNumber>();
            // It would go on from where its last run has ended, but more may have come in silence.
            number->Reset(text, {.formatText = to.countKey, .from = from.count, .to = from.count});
            number->Reset(text, {.formatText = to.countKey, .from = from.count, .to = to.count, .seconds = seconds});
        }
        // The gauge has no way to go, so this leaves the number time to count.
        if (way == 0) co_await Seconds(seconds);
        const auto show = [this, from, to, way](float passed) {
            // Takes full laps off on the way: 0.75 + 0.3 shows as 0.05. At the end the sign's own
            // gauge is taken, since fmod would turn a full one into an empty one.
            ShowFill(to, passed < way ? std::fmod(from.gauge + passed, 1.0f) : to.gauge);
        };
        co_await MetaContextElementUtils::IncreaseProgressEffect(
            {.fromDelta = from.gauge,
             .toDelta = to.gauge,
             .overflow = to.fills - from.fills,
             .increaseEffectTime = seconds,
             .resetDelay = levelUpEffectTime,
             .resetCallback = Act<int>([this, from](int laps) { Celebrate(from, laps); })},
            Act<float>(show));
        SetActive("Full", false);
    }
    FinishItemEarning();
}

void MetaGameButton::ShowFill(const MetaGameSign& sign, float fill) const {
    Find("Gauge").SetFloat(std::min(fill, 1.0f));
    // Rounded down, so 0.999 still reads 99; the text isn't capped at 100 as the bar is.
    if (!sign.fillKey.empty()) SetGlobalText("Gauge/Text", sign.fillKey, std::floor(fill * 100.0));
}

void MetaGameButton::Celebrate(const MetaGameSign& from, int laps) {
    ShowFill(from, 1);
    GSManager::Play(fullSound);
    SetActive("Full", false);  // begins anew
    SetActive("Full", true);
    // After 2 earlier fills the first lap tells 3.
    if (!fullText.empty()) SetGlobalText("Full/Text", fullText, from.fills + laps);
}

DESCRIBE(MetaGameButton, MetaGameEventButtonController,
         FIELDS(game, earned, flightOrigin, effectMovementTime, flightSound, arrivalSound, increaseEffectTimeMin,
                increaseEffectTimeMax, levelUpEffectTime, fullText, fullSound))

// The place of the common meta-game's button, which stands in that game's own bundle.
class CommonMetaGameButton : public View {
    OBJECT(CommonMetaGameButton)

    bool isInGame = false;

protected:
    void SetUp() override {
        if (isInGame)  // its group there waits for the button
            OnEvent("OnMakeEventButton",
                    [this](const EventData& made) { EventSender::SendCalleeCallback(sceneObject, made); });
        // After the listener above, so that the new button's call isn't missed.
        Make();
    }

private:
    Routine Make() {
        using namespace BlackboardQueryUtils;
        const MetaGamePassiveEvent game = GetMetaGamePassiveEvent(isInGame, false, true);
        // A server may run one that this client doesn't have.
        if (!MetaGameDoor::Find(EventInfoTypeToMetaGameType(game.eventType))) co_return;
        if (!co_await MetaBundleUtils::LoadContentBundleCoroutine({.bundles = game.bundles})) co_return;
        // With this place as its caller the button can announce itself to the listener in SetUp.
        if (SceneObject* const made = MetaObjectUtils::MakePrefab(game.bundleName, game.iconAssetName, sceneObject))
            MetaObjectUtils::SetCalleeCaller(*made, sceneObject);
    }
};
DESCRIBE(CommonMetaGameButton, View, FIELDS(isInGame))

}
