/*
 * Takes the player through what follows a claimed reward: a sound, a popup, a game or the lounge,
 * and then a possible tier-up. RewardResultProcessCoroutine picks the step from RewardKind, waits
 * for its end if the step asks for that, and checks the tier last. On the popup path the scene is
 * chosen first, its bundle is loaded if it needs one, the values are gathered and the popup opens.
 * The caller's Blackboard links the steps: it must hold the "response" they read, and some of them
 * write their results back to it.
 */
#include "views/rewards/RewardPopups.h"

#include "app/loading/MetaBundleUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/requests/GameEntry.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "events/Trigger.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Lists.h"
#include "state/metagames/Scratchers.h"
#include "state/metagames/VipLounge.h"
#include "state/rewards/RewardKinds.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "views/PopupView.h"

namespace Korvane::MetaCommonRewardUtils {

using BlackboardQueryUtils::ReadValue;
using ClientModels::RewardType;
using StringTableUtils::GetGlobalText;

namespace {

// Also what IsRewardTypeCommonRewarPopup compares with, so the scene name has to come from this
// one constant.
constexpr const char* COMMON_REWARD_SCENE = "Popup Common Reward Scene";
constexpr const char* MERGE_CARD_BUNDLE = "mgmergecardalbumcommon";

// The FOR_INBOX variants are left out on purpose of the switch below: their rows say GoOn, so they
// open no pack.
bool IsOpenedCardPack(RewardType type) {
    return type == RewardType::MERGE_CARD_ALBUM_NORMAL_CARD_PACK ||
           type == RewardType::MERGE_CARD_ALBUM_SELECT_CARD_PACK;
}

Ref<Blackboard> GetResponse(const SceneObject& caller) {
    return ReadValue<Ref<Blackboard>>(Blackboard::Of(caller), "response");
}

// What the popup of a kind has to know. The caller keeps some of it too.
PopupValues GetRewardResultPopupInfo(SceneObject& caller, RewardType type) {
    using enum RewardType;
    // Expects the claim's answer under "response" on the caller's board; both the values for the
    // popup and the copies kept on the caller come from it.
    const Ref response = GetResponse(caller);
    const ShownReward shown{response};
    // Null when the caller is not an inbox cell. Card packs only report that as a flag, while
    // RANDOM cannot fill its list without the cell.
    const auto* const inboxCell = caller.Get<IRewardInboxCell>();
    // Wraps a single reward in a list of one and hands the same list to the caller's board and to
    // the popup, so both work from the same entries.
    const auto listed = [&](Blackboard* reward, const char* titleKey) -> PopupValues {
        const BlackboardList rewardList{reward};
        BlackboardUtils::SetOrCreateValue(Blackboard::Of(caller), "rewardList", rewardList);
        return {{"rewardList", rewardList}, {"title", GetGlobalText(titleKey)}};
    };
    switch (type) {
    case DAILY_BONUS_WHEEL_SPIN:
    case DAILY_BOOST:
    case MEGA_WHEEL_SPIN: return {{"response", response}};
    case EXP_MULTIPLY:
    case EXP_MULTIPLY_EXTENDABLE: return listed(response, "POPUP_INBOX_EXP_BOOST_REWARD_TITLE");
    case HIDDEN_UNIVERSE_FINDER: return listed(response, "POPUP_INBOX_FINDER_REWARD_TITLE");
    case HIDDEN_UNIVERSE_BOOSTER: return listed(response, "POPUP_INBOX_HOG_BOOSTER_REWARD_TITLE");
    case DAILY_DELIVERY: return {{"_dailyDeliveryBB", shown.Get<Ref<Blackboard>>("dailyDeliveryInfo")}};
    case RANDOM: {
        // Without a cell the popup still opens, but gets no list and no title.
        if (!inboxCell) return {};
        PopupValues values = listed(inboxCell->GetResponseInfo(), "POPUP_MYSTERY_REWARD_TITLE");
        // OpenRewardResultPopupCoroutine later inserts its own "applyEarnValues" at the front, so
        // the popup receives the key twice, with this false as the later entry. Appending the
        // other one instead would swap that order.
        values.emplace_back("applyEarnValues", false);
        return values;
    }
    case SCRATCHER:
        // The result is kept on the caller as well as passed on, under the same key.
        BlackboardUtils::SetOrCreateValue(Blackboard::Of(caller), "_scratcherRewardResult", response);
        return {{"_scratcherRewardResult", response},
                {"_isAuto", false},
                {"_isReward", true},
                {"_remainingCount", 0},
                {"_scratcherNameList", List<std::string>::Empty()},
                {"_prizeList", List<int64_t>::Empty()},
                {"_winTypeList", List<int>::Empty()}};
    case MERGE_CARD_ALBUM_NORMAL_CARD_PACK:
    case MERGE_CARD_ALBUM_SELECT_CARD_PACK: {
        PopupValues values{{"rewardType", type},
                           {"rewardInfo", shown.Get<Ref<Blackboard>>("rewardInfo")},
                           {"rewardIndex", 0},
                           {"isInboxCell", inboxCell != nullptr},
                           {"metaSessionId", ReadValue<std::string>(Blackboard::Of(caller), "metaSessionId")}};
        // The two kinds of pack differ in one value: a normal pack passes the cards earned, a
        // select pack the ids to choose from.
        if (type == MERGE_CARD_ALBUM_NORMAL_CARD_PACK)
            values.emplace_back("earnCardList", shown.Get<BlackboardList>("earnCardList"));
        else values.emplace_back("selectCardPackIdList", shown.Get<List<int>>("selectCardPackIdList"));
        return values;
    }
    // The kinds whose row says Popup have a case above. A kind newly given that result needs one
    // too, or its popup opens with "applyEarnValues" alone.
    default: return {};
    }
}

// Lets the player find out which kind of reward a parcel holds.
Routine PickFromParcel(RewardType held) {
    constexpr const char* BUNDLE = "mgmysterypicks";
    {
        // The inner block ends the cover's life before the picking popup opens. If the bundle
        // fails to load, the picking is skipped and the caller goes on to the reward's own popup.
        const MetaPopupUtils::LoadingCover cover;
        if (!co_await MetaBundleUtils::LoadContentBundleCoroutine({.bundles = {BUNDLE}})) co_return;
    }
    // Waits for the answer, so that the result popup does not open on top of the picking.
    co_await PopupView::AnswerOf(
        MetaPopupUtils::OpenPopup(PopupScene(BUNDLE, "Mystery Picks Scene"), nullptr, {{"rewardType", held}}));
}

bool EnterWonGame(SceneObject& caller, std::string fromType) {
    // An argument wins; an empty one is replaced by "_fromType" from the caller's board.
    if (fromType.empty()) fromType = ReadValue<std::string>(Blackboard::Of(caller), "_fromType");
    // Either id falls back to -1 when the response lacks it. The answer of GoToPlay becomes the
    // decision whether to wait.
    const ShownReward won{GetResponse(caller)};
    return GoToPlay({.gameId = won.Get<int>("gameId", -1),
                     .enterType = "EnterGame",
                     .fromType = fromType,
                     .ticketId = won.Get<int>("ticketId", -1)});
}

// False where the lounge has nothing to tell.
bool CheckVipLounge(SceneObject& caller) {
    // Returning false keeps RewardResultProcessCoroutine from waiting for a lounge check that was
    // never sent out.
    if (!BlackboardQueryUtils::IsVipLoungeEnabled() || VipLounge::Utils::PrevBadgeCount() > 1) return false;
    EventSender::SendGlobalMetaEvent({"CheckVipLoungeOpen", 0, Ref(&caller)});
    return true;
}

}

// One visible entry is enough, and an empty list gives false. Entries need their kind under
// "rewardType"; one without it counts as UNKNOWN.
bool IsVisibleRewardList(const BlackboardList& rewardList) {
    return std::ranges::any_of(rewardList, [](Blackboard* reward) {
        return RewardKind::Of(ReadValue(reward, "rewardType", RewardType::UNKNOWN)).IsAmongRewards();
    });
}

SceneObject* OpenCommonRewardResultPopup(SceneObject* caller, const BlackboardList& rewardList, bool applyEarnValues,
                                         bool useTitleTag, RewardCheckScene checkScene) {
    // An empty list is a normal case and ends quietly, whereas a filled list with nothing to show
    // is logged. Both return null, so callers must check the popup.
    if (rewardList.empty()) return nullptr;
    if (!IsVisibleRewardList(rewardList)) {
        Log::Error("OpenCommonRewardResultPopup failure. rewardList is invalid.");
        return nullptr;
    }
    const char* const titleKey =
        useTitleTag ? "LEVEL_UP_DASH_MAIN_SCENE_REWARD_CONGRATULATIONS" : "POPUP_PURCHASE_REWARD_TITLE";
    // useTitleTag switches the scene and the title together.
    return MetaPopupUtils::OpenPopup(useTitleTag ? "Popup Common Reward Title Tag Scene" : COMMON_REWARD_SCENE, caller,
                                     {{"rewardList", rewardList},
                                      {"title", GetGlobalText(titleKey)},
                                      {"applyEarnValues", applyEarnValues},
                                      {"rewardCheckScene", checkScene}});
}

// The caller is taken as a Ref by value, because the coroutine goes on using it after suspensions,
// when a plain reference to an argument might be gone.
Routine RewardResultProcessCoroutine(Ref<SceneObject> caller, RewardType rewardType, bool applyEarnValues,
                                     std::string fromType) {
    // Both triggers are set up before the switch. Created later, they could miss an event sent
    // while the popup or game is being opened.
    EventsTrigger over(caller, {"OnCalleeCallback", ON_FINISH_REWARD, "OnCloseWelcomePopup"});
    EventTrigger finished(caller, "OnMetaUIEvent", ON_FINISH_REWARD);
    // Stays false for GoOn and Sound, which go straight on to the tier check.
    bool waits = false;
    switch (RewardKind::Of(rewardType).result) {
    case RewardKind::Result::GoOn: break;
    case RewardKind::Result::Sound: GSManager::Play("UI_Coin_Add"); break;
    case RewardKind::Result::Popup:
        waits = co_await OpenRewardResultPopupCoroutine(caller, rewardType, applyEarnValues);
        break;
    case RewardKind::Result::EnterGame: waits = EnterWonGame(*caller, fromType); break;
    case RewardKind::Result::VipLounge: waits = CheckVipLounge(*caller); break;
    }
    // A popup that failed to open sends no closing event, so waiting without regard to this flag
    // could hang.
    if (waits) co_await WaitUntilTrigger(&over, &finished);
    // Runs for every result, and after the wait, so the tier popup follows the reward instead of
    // covering it.
    co_await CheckTierUpCoroutine(caller);
}

// The returned bool tells RewardResultProcessCoroutine whether to wait. It is false when there is
// no scene, the card bundle does not load or the popup does not open.
Task<bool> OpenRewardResultPopupCoroutine(Ref<SceneObject> caller, RewardType rewardType, bool applyEarnValues) {
    const Ref response = GetResponse(*caller);
    Blackboard* const delivery = ReadValue<Ref<Blackboard>>(response, "dailyDeliveryInfo");
    if (rewardType == RewardType::DAILY_DELIVERY && delivery && !CheckShowDailyDeliveryPopup(delivery)) co_return true;

    PopupScene scene = GetRewardPopupAssetName(rewardType, response);
    // Happens for a scratcher whose name is not known.
    if (scene.name.empty()) co_return false;
    // The scene lies in this bundle, so loading has to finish before OpenPopup. The orientation is
    // stored with the scene, matching the one GetRewardPopupAssetName built into its name.
    if (IsOpenedCardPack(rewardType)) {
        scene.bundle = MERGE_CARD_BUNDLE;
        scene.isVertical = MetaPopupUtils::IsActiveVerticalMode();
        const MetaPopupUtils::LoadingCover cover;
        if (!co_await MetaBundleUtils::LoadContentBundleCoroutine({.bundles = {MERGE_CARD_BUNDLE}})) co_return false;
    }
    // The kind inside the parcel is read from the response, since rewardType itself is just RANDOM
    // here.
    if (rewardType == RewardType::RANDOM)
        co_await PickFromParcel(ReadValue(response, "rewardType", RewardType::UNKNOWN));
    // Besides collecting values this may write to the caller's board, so it is more than a read.
    PopupValues values = GetRewardResultPopupInfo(*caller, rewardType);
    values.insert(values.begin(), {"applyEarnValues", applyEarnValues});
    const Ref popup = MetaPopupUtils::OpenPopup(scene, caller, values);
    if (!popup) co_return false;
    // Sent only once the popup exists, as the event carries it along.
    EventSender::SendGlobalMetaEvent({"OnMakeResultPopup", 0, popup});
    // Kinds with a scene of their own, such as DAILY_BOOST, skip this second event.
    if (IsRewardTypeCommonRewarPopup(rewardType)) EventSender::SendGlobalEvent({"OnOpenCommonRewardPopup"});
    co_return true;
}

Routine CheckTierUpCoroutine(Ref<SceneObject> caller) {
    // Either condition is enough. If the points in "/me/accRp" amount to tier 4 while GetMeTier
    // still says 3, the popup shows; at 3 and 3 it takes IsTierNew.
    if (TierUtils::IsTierNew() ||
        TierUtils::GetTier(BlackboardUtils::FindValue<int64_t>("/me/accRp")) > TierUtils::GetMeTier())
        co_await ShowTierUp(caller);
}

Routine ShowTierUp(Ref<SceneObject> caller) {
    // Listens before the popup opens, so an early "RefreshTier" is not lost. The loop below looks
    // once per frame and does not wait at all when no popup was opened.
    EventTrigger refreshed(caller, "RefreshTier");
    const Ref popup = MetaPopupUtils::OpenPopup("Popup Tier Up Scene", caller);
    while (popup && !refreshed.IsTrigger()) co_await NextFrame();
}

// The response is read for SCRATCHER only; for other kinds it may be null. An empty name means
// that no popup can be shown.
std::string GetRewardPopupAssetName(RewardType rewardType, Blackboard* response) {
    if (IsOpenedCardPack(rewardType))
        return fmt::format("Popup Merge Card Album Card Pack Open {} Scene",
                           MetaPopupUtils::IsActiveVerticalMode() ? "Vertical" : "Horizontal");
    switch (rewardType) {
    case RewardType::DAILY_BONUS_WHEEL_SPIN: return "Popup Reward Daily Spin Scene";
    case RewardType::DAILY_BOOST: return "Popup Reward Daily Boost Scene";
    case RewardType::MEGA_WHEEL_SPIN: return "Popup Reward Mega Spin Scene";
    case RewardType::RANDOM: return "Popup Mystery Reward Scene";
    case RewardType::SCRATCHER:
        return IsKnownScratcher(ShownReward{response}.Get<ClientModels::ScratcherName>("scratcherName"))
                   ? SCRATCHER_SCENE
                   : "";
    // Also covers kinds that open no popup when claimed, such as CREDIT, so a scene name is no
    // sign that one will open.
    default: return COMMON_REWARD_SCENE;
    }
}

bool IsRewardTypeCommonRewarPopup(RewardType rewardType) {
    // SCRATCHER is ruled out first because the lookup would read the response, which is null here.
    return rewardType != RewardType::SCRATCHER && GetRewardPopupAssetName(rewardType, nullptr) == COMMON_REWARD_SCENE;
}

// True only while a further delivery is still ahead: with index 2, not the last reward and a claim
// time in the future it holds, but with index 1 it does not.
bool CheckShowDailyDeliveryPopup(Blackboard* dailyDeliveryInfo) {
    const ShownReward delivery{dailyDeliveryInfo};
    return delivery.Get("nextClaimRewardIdx") > 1 && !delivery.Get<bool>("isLastReward") &&
           TimeUtils::GetCurrentLocalTime() < delivery.Get("nextClaimTimestamp");
}

// Finishes when the popup has been answered, so whoever awaits this continues only after the
// player is done with it.
Routine OpenDailyDeliveryPopupCoroutine(Ref<SceneObject> caller, Ref<Blackboard> deliveryInfoBB) {
    co_await PopupView::AnswerOf(
        MetaPopupUtils::OpenPopup("Popup Daily Delivery New Scene", caller, {{"dailyDeliveryBB", deliveryInfoBB}}));
}

}
