#include "views/metagames/MetaGameButton.h"

#include "analytics/AEUtils.h"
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

namespace Korvane {

void MetaGameButton::SetUp() {
    door = MetaGameDoor::Find(game);
    if (!door) throw std::logic_error("no MetaGameDoor for " + Value(game).Text());
    Write("metaGameType", game);
    MetaGameEventButtonController::SetUp();
    OnButtonClick(&MetaGameButton::Open);
    for (const char* const news : {"OnRefreshMetaGame", "OnLeaveMetaGame", "OnLevelUp", "FeatureUnlocked",
                                   "OnUpdateMissionDeal", "OnUpdateVipLoungeInfo"})
        OnMetaEvent(news, &MetaGameButton::UpdateMetaItemInfo);
    OnEvent("OnPassiveEvent", ANY_EVENT_NAME, &MetaGameButton::UpdateMetaItemInfo);
    if (BlackboardQueryUtils::IsIngame())
        OnEvent("OnCreditEvent", "UpdatedTotalBetCredit", &MetaGameButton::UpdateMetaItemInfo);
    UpdateMetaItemInfo();
    if (GetCaller()) EventSender::SendCalleeCallback(sceneObject, {"OnMakeEventButton", 0, Ref(sceneObject)});
}

void MetaGameButton::OnEnable() {
    MetaGameEventButtonController::OnEnable();
    if (door) UpdateMetaItemInfo();
}

void MetaGameButton::UpdateMetaItemInfo() {
    const MetaGameSign sign = door->describe();
    const bool isBetTooLow = BlackboardQueryUtils::IsIngame() &&
                             BlackboardQueryUtils::GetTotalBet() < BlackboardQueryUtils::GetMinEligibleBet(game);
    const bool isClosed = sign.lockedLevel > 0 || !sign.lockText.empty();
    SetActive("Timer Area", sign.end > 0);
    if (sign.end > 0) ShowRemainingTime(sign.end);
    ShowBadge(isClosed ? 0 : sign.badge);
    ShowLock(isClosed || isBetTooLow, sign.lockedLevel);
    SetActive("Gauge", sign.gauge >= 0 && !isClosed);
    if (sign.gauge >= 0) Find("Gauge").SetFloat(std::min(sign.gauge, 1.0f));
    SetText("Gauge/Text", sign.caption);
    if (const Element offer = Optional("Offer")) {
        offer.SetActive(!sign.offer.empty() && !isClosed);
        offer.Find("Text").SetText(sign.offer);
    }
}

void MetaGameButton::Open() {
    const MetaGameSign sign = door->describe();
    if (!sign.lockText.empty() || sign.lockedLevel > 0) {
        ShowBalloon(sign.lockedLevel > 0
                        ? StringTableUtils::GetGlobalText("META_GAME_LEVEL_UNLOCKED_SPEECH_TEXT", {sign.lockedLevel})
                        : sign.lockText);
        return;
    }
    const bool isIngame = BlackboardQueryUtils::IsIngame();
    AEUtils::SendAE("client_click_meta_icon",
                    {{"meta_type", TextDecoUtils::EnumTypeToText(game, TextDecoUtils::TextFormat::LOWER)},
                     {"placement", isIngame ? "in_game" : "lobby_event_button"}});
    door->Open(sceneObject, {{"enterType", isIngame ? "in_game" : "lobby_event_button"},
                             {"metaGroupContextId", Read<std::string>("metaGroupContextId", "")}});
}

void MetaGameButton::PlayMetaGameItemEarningEffect() {
    if (!flightSound.empty()) GSManager::Play(flightSound);
    FlyIn(MetaStringDefine::LOBBY_BUNDLE_NAME(), "Meta Flight");
    if (earnEffectObj)
        Element::Of(earnEffectObj)
            .Find("Emoji")
            .SetSprite(earned ? earned.Get() : Find("Emoji").Get<Image>()->GetPicture());
}

void MetaGameButton::OnArriveEarningMetaGameItem() {
    if (!arrivalSound.empty()) GSManager::Play(arrivalSound);
    MetaGameEventButtonController::OnArriveEarningMetaGameItem();
}

DESCRIBE(MetaGameButton, MetaGameEventButtonController, FIELDS(game, earned, flightSound, arrivalSound))

// The place of the common meta-game's button, which stands in that game's own bundle.
class CommonMetaGameButton : public View {
    OBJECT(CommonMetaGameButton)

    bool isInGame = false;

protected:
    void SetUp() override {
        if (isInGame)  // its group there waits for the button
            OnEvent("OnMakeEventButton",
                    [this](const EventData& made) { EventSender::SendCalleeCallback(sceneObject, made); });
        Make();
    }

private:
    Routine Make() {
        using namespace BlackboardQueryUtils;
        const MetaGamePassiveEvent game = GetMetaGamePassiveEvent(isInGame, false, false);
        // A server may run one that this client doesn't have.
        if (!MetaGameDoor::Find(EventInfoTypeToMetaGameType(game.eventType))) co_return;
        if (!co_await MetaBundleUtils::LoadContentBundleCoroutine({.bundles = game.bundles})) co_return;
        if (SceneObject* const made = MetaObjectUtils::MakePrefab(game.bundleName, game.iconAssetName, sceneObject))
            MetaObjectUtils::SetCalleeCaller(*made, sceneObject);
    }
};
DESCRIBE(CommonMetaGameButton, View, FIELDS(isInGame))

}
