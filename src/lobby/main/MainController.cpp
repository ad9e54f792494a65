/*
 * Binds the events that open the shop, the VIP deal and the hidden objects, and offers the
 * routines that show pending popups one at a time. These wait for an event or for a popup's answer
 * before they end, so a caller can line them up. State that others read, such as /isInMetaGame,
 * lies on the blackboard, while isShopOpened is shared by the shop's routine and the events that
 * close it. A trigger is made before the step that may fire it, so that a quick answer isn't
 * missed.
 */
#include "lobby/main/MainController.h"

#include "app/messages/DealOffers.h"
#include "app/popup/ShopScene.h"
#include "app/requests/GameEntry.h"
#include "core/text/StringTableUtils.h"
#include "engine/files/Preferences.h"
#include "events/Trigger.h"
#include "state/Features.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/MergeCards.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/EventOffers.h"
#include "state/shop/Shops.h"
#include "state/shop/VipDeal.h"
#include "views/PopupView.h"
#include "views/Profiles.h"
#include "views/metagames/MetaGameDoor.h"
#include "wire/enums/Inbox.h"

namespace Korvane {

using BlackboardQueryUtils::StateValue;

namespace {

constexpr const char* HIDDEN_OBJECTS_BUNDLE = "mghiddenobjectscommon";
constexpr StateValue<bool> IS_IN_META_GAME{"/isInMetaGame"};

// Reads and clears in one go, so what the flag stands for is told once. It is cleared before the
// popup opens, not after it is answered.
bool TakeFlag(StateValue<bool> flag) {
    const bool wasSet = flag();
    if (wasSet) flag.Set(false);
    return wasSet;
}

// The same as TakeFlag, for a mark that has its own getter and setter instead of a StateValue.
bool TakeOpenCardPack() {
    const bool wasOpen = MergeCardUtils::SaveCardPackOpen();
    if (wasOpen) MergeCardUtils::SetSaveCardPackOpen(false);
    return wasOpen;
}

// What the player has been given without seeing it, as the game had ended before.
struct Compensation {
    // Returns whether this one is owed and clears its mark. A plain function pointer, so the
    // lambdas in the table must not capture anything.
    bool (*take)();
    const char *titleKey, *textKey;
};
// The order here is the order of the popups: with the first and the third mark set, the first is
// answered before the third opens.
constexpr Compensation COMPENSATIONS[] = {
    {[] { return TakeFlag({"/metaGameCompensation/hogDeal"}); }, "POPUP_HOG_DEAL_COMPENSATION_TITLE",
     "POPUP_HOG_DEAL_COMPENSATION_CONTENT"},
    {[] { return TakeFlag({"/loungeJackpotCompensation"}); }, "POPUP_COMPENSATION_TITLE",
     "POPUP_COMPENSATION_LOUNGE_JACKPOT_TEXT"},
    {[] { return TakeFlag(VipDealV2::Utils::GetVipFreeDealCompensationState); }, "VIP_DEAL_V2_COMPENSATION_POPUP_TITLE",
     "VIP_DEAL_V2_COMPENSATION_POPUP_CONTENT"},
    {TakeOpenCardPack, "MERGE_CARD_COMPENSATION_POPUP_TITLE", "MERGE_CARD_COMPENSATION_POPUP_CONTENT"},
};

// The first form has a single scene, so isPayDeal matters for V2 alone.
const char* GetVipDealScene(bool isV2, bool isPayDeal) {
    return !isV2 ? "Loading VIP Deal Scene" : isPayDeal ? "Loading VIP Pay Deal Scene" : "Loading VIP Free Deal Scene";
}

}

void MainController::SetUp() {
    static constexpr StateValue<bool> HIDE_UI{"/hideUI"};
    OnEvent("OnContentUIEvent", "ShowUI", [] { HIDE_UI.Set(false); });
    OnEvent("OnContentUIEvent", "HideUI", [] { HIDE_UI.Set(true); });
    OnMetaEvent("OnEnterMetaGame", [] { IS_IN_META_GAME.Set(true); });
    OnMetaEvent("OnLeaveMetaGame", [] { IS_IN_META_GAME.Set(false); });
    OnMetaEvent("OpenMainShop", &MainController::OpenShopPopup);
    OnEvent("OpenShop", [this] { OpenShopPopup({"OpenMainShop", 0, 0}); });
    // The last number picks the shop in OpenShopPopup: 0 is coins, 1 is gems.
    OnEvent("OpenGemShop", [this] { OpenShopPopup({"OpenMainShop", 0, 1}); });
    OnMetaEvent(VipDealV2::Events::ON_ENTER_VIP_DEAL, &MainController::MakeVipDealEnterLoadingSceneCoroutine);
    OnEvent("TriggerDeal", [this] {
        if (!MetaPopupUtils::OpenDealIam(sceneObject, ClientModels::InAppMessageTriggerType::UNKNOWN, true))
            OpenShopPopup({"OpenMainShop", 0, 0});
    });
    OnMetaEvent("OnHiddenObjectsPromised", &MainController::LoadFtueHiddenUniverse);
    // Ends the wait in OpenShopPopup and lets the next request through.
    OnMetaEvent("CloseShop", [this] { isShopOpened = false; });
    OnEvent("OnOpenProfile", [](const EventData& event) { OpenProfile(event.value.To<std::string>()); });
    OnEvent("OnSystemEvent", "SystemReset", [this] { isShopOpened = false; });
}

Routine MainController::OpenShopPopup(EventData event) {
    // Tests and sets at once, so a second request ends here while the first is still loading or
    // open. If the flag stayed set after the shop has gone, later requests would be turned away
    // too.
    if (std::exchange(isShopOpened, true)) co_return;
    const Ref loading = MetaPopupUtils::OpenLoadingPopup();
    // A request without a value means the coin shop, as does 0; another number means gems.
    const bool isCoinShop = event.value.IsNone() || event.value.To<int>() == 0;
    const auto shop =
        co_await MetaPopupUtils::MakeShopSceneCoroutine({.caller = sceneObject, .isCoinShop = isCoinShop});
    // Set before the shop opens, so that it finds them from the start.
    if (shop)
        for (const char* const flag : {"IsEnableCloseIAM", "_isAvailableBucks"})
            BlackboardUtils::SetOrCreateValue(Blackboard::Of(*shop), flag, true);
    MetaPopupUtils::OpenPopup(shop);
    // Closed after the shop is opened, so that the lobby doesn't show in between.
    MetaPopupUtils::ClosePopup(loading);
    while (shop && isShopOpened) co_await NextFrame();
    if (!shop) isShopOpened = false;  // it has gone without a word, or never came
}

Routine MainController::MetaGameCompensation() {
    for (const Compensation& each : COMPENSATIONS)
        if (each.take()) co_await OpenCommonCompensationPopupCoroutine(each.titleKey, each.textKey);
}

Routine MainController::OpenCommonCompensationPopupCoroutine(std::string titleKey, std::string textKey) {
    // PopupCompensationController reads its texts by these two keys, so they must change together.
    const PopupValues values{{"_title", StringTableUtils::GetGlobalText(titleKey)},
                             {"_content", StringTableUtils::GetGlobalText(textKey)}};
    co_await PopupView::AnswerOfUnasked(OpenPopup("Popup Compensation Scene", values));
}

Routine MainController::MetaGameRewardPopup() {
    if (StateValue<Ref<Blackboard>>{"/rivodFinalReward"}())
        co_await PopupView::AnswerOfUnasked(OpenPopup("Popup Dorod Ovuzuz Season End Scene"));
}

// By themselves they come once a day.
Routine MainController::OpenEventOfferPopupCoroutine() {
    constexpr const char* LAST_DAY = "EVENT_OFFERS_DAY";
    constexpr int REST = 7;
    const int today = TimeUtils::TimestampToDays(TimeUtils::GetTimeStamp());
    const int last = Preferences::Current().GetInt(LAST_DAY);
    // Rests for seven days, the day of showing included: with last = 100, days 100 to 106 are
    // passed over and 107 shows it again. A stored day that lies after today doesn't hold it back.
    if (!EventOffers::Utils::IsEnabled() || EventOffers::Utils::IsFirstOpened() ||
        (last <= today && today < last + REST))
        co_return;
    // Stored before the offers open, so the rest begins even if the game ends while they are
    // shown.
    Preferences::Current().SetInt(LAST_DAY, today);
    EventTrigger closed(this, "OnMetaUIEvent", "OnCloseEventOffers");
    EventSender::SendGlobalMetaEvent({"OpenEventOffers"});
    co_await WaitUntilTrigger(&closed);
}

Routine MainController::MakeVipDealEnterLoadingSceneCoroutine() {
    using VipDealV2::Utils::GetIsViewed;
    // The second form counts when the first has no active deal. If neither has one, the caller
    // hears OnEnterVipDealFailed and no scene opens.
    const bool isV2 = !BlackboardQueryUtils::GetActiveVipDealInfo();
    if (isV2 && !VipDealV2::Utils::GetActiveInfo())
        co_return EventSender::SendEventOnCompletion(sceneObject, {"OnEnterVipDealFailed"});
    // In V2 the free deal comes first, the pay deal once the free one has been viewed, and the
    // shop once both have. The first form goes to its shop as soon as it has been viewed.
    const bool isPayDeal = isV2 && GetIsViewed(VipDealKind::FREE);
    const bool isShop = isV2 ? isPayDeal && GetIsViewed(VipDealKind::PAID) : GetIsViewed(VipDealKind::FIRST_FORM);
    co_await OpenVipDealLoadingScene(
        GetVipDealScene(isV2, isPayDeal),
        {{"isEnter", true}, {"isVipDealShop", isShop}, {"isVipDealV2", isV2}, {"isPayDeal", isPayDeal}});
}

Routine MainController::MakeVipDealLeaveLoadingSceneCoroutine() {
    using VipDealV2::Utils::GetIsViewed, VipDealV2::Utils::HasLeftFreeDeal;
    const bool isV2 = !StateValue<bool>{"/values/misc/ENABLE_VIP_DEAL"}();
    if (isV2 && !VipDealV2::Utils::IsEnabled()) co_return;
    // With the free deal viewed and the paid one not, HasLeftFreeDeal decides: if it is set, the
    // free deal's scene is shown and the flag cleared, so the next leaving takes the pay deal's
    // scene.
    const bool isPayDeal =
        isV2 && (GetIsViewed(VipDealKind::PAID) || (GetIsViewed(VipDealKind::FREE) && !HasLeftFreeDeal()));
    if (isV2 && !isPayDeal) HasLeftFreeDeal.Set(false);
    co_await OpenVipDealLoadingScene(
        GetVipDealScene(isV2, isPayDeal),
        {{"isEnter", false}, {"isVipDealShop", false}, {"isVipDealV2", isV2}, {"isPayDeal", isPayDeal}});
}

Routine MainController::OpenVipDealLoadingScene(std::string scene, PopupValues values) {
    EventTrigger covers(this, "StartLoadScene");
    // Without a popup nobody would send StartLoadScene, and the wait below might not end.
    if (!OpenPopup(scene, values)) co_return;
    StateValue<bool>{"/isSimpleMenuButtons"}.Set(true);
    co_await WaitUntilTrigger(&covers);
    // Sent after StartLoadScene, so the scene before goes away behind the loading screen.
    EventSender::SendGlobalEvent({"OnLeavePrevScene"});
    co_await Seconds(0.1f);
}

List<std::string> MainController::GetLoadAssetBundleList() const {
    return AddMetaDLCBundleList({"lobby0", "lobbysnd0", "slotthumb1"});
}

List<std::string> MainController::AddMetaDLCBundleList(List<std::string> bundles) const {
    // No list gives an empty one, without the hidden objects' bundle.
    if (bundles.IsNone()) return List<std::string>::Empty();
    if (const std::string first = GetHiddenUniverseFtue(); !first.empty()) bundles.push_back(first);
    return bundles;
}

std::string MainController::GetHiddenUniverseFtue() const {
    return BlackboardQueryUtils::HiddenUniverseUaFtueEnabled() ? HIDDEN_OBJECTS_BUNDLE : "";
}

Routine MainController::CheckEntryMetaGameEnterCoroutine() {
    co_await LoadFtueHiddenUniverse();
    // The server may lead a player right into a machine, once.
    constexpr BlackboardQueryUtils::StateValue<int> FIRST_GAME{"/enterGameId"};
    if (const int gameId = FIRST_GAME(); gameId > 0) {
        // Cleared before the check, so a machine that isn't open now isn't tried again on the next
        // entry.
        FIRST_GAME.Set(0);
        if (IsGameOpen(gameId)) GoIntoGame({.gameId = gameId, .fromType = "direct_first_launch"});
    }
    // Sent at the end in either case, whether or not there was a machine to go to.
    EventSender::SendEvent(sceneObject, {"OnPassMetaGame"});
}

Routine MainController::LoadFtueHiddenUniverse() {
    using BlackboardQueryUtils::HiddenUniverseUaFtueEnabled;
    if (!HiddenUniverseUaFtueEnabled()) co_return;
    const MetaGameDoor& door = *MetaGameDoor::Find(MetaGameType::HIDDEN_OBJECTS);
    // Asked before the door is opened, since a closed door is still opened below but its callback
    // isn't waited for.
    const bool mayEnter = door.WhyClosed().empty();
    EventTrigger loaded(this, std::string(EventSender::ON_CALLEE_CALLBACK)),
        left(this, "OnMetaUIEvent", "OnLeaveMetaGame");
    door.Open(sceneObject, {{"enterType", "lobby_event_button"}});
    if (mayEnter) co_await WaitUntilTrigger(&loaded);
    for (int frame = 0; frame < 2; ++frame) co_await NextFrame();  // the screen says that it is there
    // The flag is set by the OnEnterMetaGame event bound in SetUp. If the player never got in,
    // there is no leaving to wait for.
    if (IS_IN_META_GAME()) co_await WaitUntilTrigger(&left);
    HiddenUniverseUaFtueEnabled.Set(false);  // he was led there once, also if it was closed
}

DESCRIBE(MainController, View,
         OPERATIONS(MetaGameCompensation, OpenCommonCompensationPopupCoroutine, MetaGameRewardPopup,
                    OpenEventOfferPopupCoroutine, MakeVipDealEnterLoadingSceneCoroutine,
                    MakeVipDealLeaveLoadingSceneCoroutine, GetLoadAssetBundleList, AddMetaDLCBundleList,
                    GetHiddenUniverseFtue, CheckEntryMetaGameEnterCoroutine, LoadFtueHiddenUniverse))

}
