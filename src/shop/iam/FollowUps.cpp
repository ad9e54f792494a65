/*
 * Opens the popup, shop or scene to which a button leads. OpenPopupCoroutine is the centre: it
 * reads the context id from the owner's blackboard, checks through CanOpen that the app has the
 * scene, and passes on the values which that popup needs. ChangeScene opens nothing itself but
 * sends events. The promotion functions find the event that is on and lead to the daily wheel, the
 * pot of gold or the shop, the last two by way of OpenPopupCoroutine.
 */
#include "shop/iam/FollowUps.h"

#include "analytics/BiEventUtils.h"
#include "analytics/VipClubFunnel.h"
#include "app/errors/GlobalErrorHandler.h"
#include "app/messages/DealOffers.h"
#include "app/messages/IAMRouter.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/MetaPopupUtils.h"
#include "app/popup/ShopScene.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "meta/challenges/Challenges.h"
#include "state/PassiveEventManager.h"
#include "state/PlayerRecord.h"
#include "state/rules/ChallengeUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/shop/Shops.h"
#include "wire/enums/Inbox.h"
#include "wire/enums/Notice.h"
#include "wire/enums/Shop.h"

namespace Korvane::IAMUtils {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

// The scene's prefab is looked for in the lobby's bundle. If it is missing, the player is told
// here, so callers just stop when they get false.
bool CanOpen(const std::string& scene) {
    if (MetaObjectUtils::ExistPrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(), scene)) return true;
    GlobalErrorHandler::OpenAlertPopup("LOBBY_FEATURE_MISSING");
    return false;
}

Routine OpenShop(MetaPopupUtils::ShopScene shop, bool takesBucks) {
    if (!CanOpen("Shop Scene")) co_return;
    co_await MetaPopupUtils::OpenYieldingShopSceneCoroutine(
        shop,
        [takesBucks](SceneObject& scene) {
            // Set on the scene's own blackboard from within the callback, which is handed the
            // scene. When bucks aren't taken, the variable isn't written at all.
            if (takesBucks) BlackboardUtils::SetOrCreateValue(Blackboard::Of(scene), "_isAvailableBucks", true);
        },
        true, "");
}

// How full the pot is, and at which of its stages.
PopupValues DescribePotOfGold(const std::string& contextId) {
    const int tier = GetMyTier();
    const auto sale = PassiveEventManager::GetActiveEventInfo(EventInfoType::PIGGY_BANK_SALE);
    // While a sale is on, its index picks the product. Otherwise it is the one at index 0.
    Blackboard* const pot = GetItemFromProduct(
        GetPotOfGoldProduct(sale ? PassiveEventManager::GetEventInfoIndex(sale) : 0), ItemType::PIGGY_BANK);
    const auto least = ReadValue<int64_t>(pot, "minCredit"), most = ReadValue<int64_t>(pot, "maxCredit");
    // Counted from the pot's minimum, not from zero. With minCredit 1000, maxCredit 5000 and 3000
    // for the player's tier, credit is 2000, measured against a span of 4000.
    const int64_t credit = TierUtils::GetTierFractionCoin(StateValue<int64_t>{"/me/piggyCredit"}(), tier) - least;
    const double proportion =
        NumberUtils::GetMultiplierFromNumerator(NumberUtils::GetDevideNumeratorValue(credit, most - least));
    // The level is the number of thresholds reached, and one that is met exactly counts. With
    // sections 0.2, 0.5 and 0.8 and a proportion of 0.5 the level is 2.
    const auto level =
        std::ranges::count_if(StateValue<List<double>>{"/values/misc/PIGGY_BANK_INFO_APPEAR_SECTION_LIST"}(),
                              [&](double section) { return section <= proportion; });
    return {{"_biContextID", contextId},
            {"_piggyCredit", credit},
            {"_proportion", proportion},
            {"_tier", tier},
            {"_multiplier", TierUtils::GetTierMultiplier(tier)},
            {"_level", static_cast<int>(level)}};
}

}

// The owner is needed for its context id and as the caller of what opens, so without one this ends
// at once and silently. A type that has no case also opens nothing. Only the shop is awaited here;
// the other popups are opened by plain calls.
Routine OpenPopupCoroutine(Ref<SceneObject> owner, ActionOpenPopupType type) {
    using enum ActionOpenPopupType;
    if (!owner) co_return;
    const Ref board = Blackboard::Of(*owner);
    const auto contextId = ReadValue<std::string>(board, "_biContextID");
    // The one way to a plain popup. A scene that the app lacks ends in CanOpen's alert instead of
    // a failed opening.
    const auto open = [&](const PopupScene& scene, const PopupValues& values = {}) {
        if (CanOpen(scene.name)) MetaPopupUtils::OpenPopup(scene, owner, values);
    };
    const auto openChallenge = [&](Korvane::MetaChallengeType tab) {
        if (CanOpen("Popup Challenge Scene")) OpenChallengePopup(owner, tab);
    };
    switch (type) {
    case SHOP:
    case GEM_SHOP:
        // Coin shop and gem shop are one scene, told apart by isCoinShop. Both take bucks when
        // opened from here.
        co_await OpenShop({.caller = owner, .isCoinShop = type == SHOP, .contextId = contextId}, true);
        break;
    case DEAL_IAM_OR_SHOP:
        BiEventUtils::SendBiClientClickButton("level_up_dash_get_iam", contextId);
        // A deal comes first. If OpenDealIam has none to open, the gem shop follows, this time
        // without bucks.
        if (!MetaPopupUtils::OpenDealIam(GetIamCaller(), InAppMessageTriggerType::ANY_PURCHASE_CLICK_GET_BUTTON, false))
            co_await OpenShop({.caller = owner, .isCoinShop = false, .contextId = contextId}, false);
        break;
    case VIP_CLUB:
        // The stored VALIDATE_EMAIL decides how far the player has come. While it is empty he
        // starts at the join popup, and only that way is noted in the funnel. Once it is filled,
        // he goes on to the popup for the code.
        if (Preferences::Current().GetText("VALIDATE_EMAIL").empty()) {
            BiEventUtils::SetVIPClubFunnelType(BiEventUtils::BIVIPClubFunnelType::OPEN_POPUP);
            open("Popup Account Join Scene");
        } else {
            open("Popup Account Email Join Code Scene");
        }
        break;
    case VIP_EMAIL_CONNECT:
        BiEventUtils::SetVIPClubFunnelType(BiEventUtils::BIVIPClubFunnelType::JOIN_VIP_VIA_ACTION_POPUP);
        open("Popup Account Email Join Scene");
        break;
    case VIP_REWARDS:
        // Stored before the scene opens, so that the id of the current deal is already in the
        // preferences when the scene is built.
        Preferences::Current().SetInt("VIP_DEAL_INFO_ID", ReadValue<int>(GetActiveVipDealInfo(), "vipDealInfoId"));
        open("VIP Rewards Scene");
        break;
    case PIGGY_BANK:
        open(PopupScene("Popup Pot Of Gold Scene").OrVertical("Popup Pot Of Gold Vertical Scene"),
             DescribePotOfGold(contextId));
        break;
    case STATUS_MATCH: open("Popup Status Match Application Form Scene"); break;
    case CHALLENGE: openChallenge(Korvane::MetaChallengeType::NONE); break;
    case CLUB_CHALLENGE: openChallenge(Korvane::MetaChallengeType::CLUB); break;
    case PERSONAL_EVENT_CHALLENGE: openChallenge(Korvane::MetaChallengeType::EVENT_PERSONAL); break;
    case CLUB_EVENT_CHALLENGE: openChallenge(Korvane::MetaChallengeType::EVENT_CLUB); break;
    case SETTINGS: open("Popup Settings Scene"); break;
    case INVITE_INSTALL: open("Popup Invite Link Need More Coin Scene", {{"_biContextID", contextId}}); break;
    case LEADER_PUSH: open("Popup Captain's Call Push Scene", {{"fromIam", true}}); break;
    case RANKING_IAM_TOP_WINNERS: {
        const auto message = ReadValue<Ref<Blackboard>>(board, "_iamInfo");
        open("Popup IAM Ranking Scene", {{"_iamInfo", message}});
        // The status is reported only with a message at hand, since the report is made from it.
        if (message) BiEventUtils::SendClientRankingIAMStatus(board, message);
        break;
    }
    case EVENT_COLLECTION: EventSender::SendGlobalMetaEvent({"OpenEventOffers"}); break;
    default: break;
    }
}

void ChangeScene(ActionChangeSceneType type, const std::string& fromType) {
    using enum ActionChangeSceneType;
    // An unknown type stops before any event is sent. Past this line OnChangeScene has already
    // gone out, and then the scene's own event follows.
    if (type == UNKNOWN) return Log::Warning("IAMUtils.ChangeSceneCoroutine failure. changeSceneType is unknown.");
    EventSender::SendGlobalMetaEvent({"OnChangeScene"});
    switch (type) {
    case LOBBY_TO_DAILY_BINGO: return EventSender::SendGlobalEvent({"OnEnterDailyBingo"});
    case LOBBY_TO_DAILY_WHEEL: return EventSender::SendGlobalEvent({"OnEnterDailySpin"});
    case LOBBY_TO_INBOX: return EventSender::SendGlobalEvent({"OnEnterInbox"});
    case LOBBY_TO_EPIC_ALBUM: return EventSender::SendGlobalEvent({"OnEnterEpicAlbum"});
    // The only one of these events that carries fromType along.
    case LOBBY_NOTICE_TO_EARLY_ACCESS: return EventSender::SendGlobalEvent({"OnEnterEarlyAccess", 0, fromType});
    // The club can't be reached this way, so the type is logged as an error.
    case LOBBY_TO_CLUB: return Log::Error("IAMUtils.ChangeSceneCoroutine failure. type is LOBBY_TO_CLUB");
    default: return;
    }
}

EventInfoType GetPreemptivePromotionType(const List<EventInfoType>& types) {
    // The order of the list is the ranking: if the second and the third event are both on, the
    // second is returned.
    for (const EventInfoType type : types)
        if (PassiveEventManager::GetActiveEventInfo(type)) return type;
    return EventInfoType::UNKNOWN;
}

Routine OpenPromotionShopCoroutine(Ref<SceneObject> owner, EventInfoType targetEventInfoType, std::string fromType) {
    if (!owner) co_return Log::Error("IAMUtils.OpenPromotionShopCoroutine failure. owner is null.");
    // The wheel is a scene and not a popup, so it leaves before the code that is meant for the pot
    // and the shop.
    if (targetEventInfoType == EventInfoType::DAILY_WHEEL_MULTIPLY)
        co_return ChangeScene(ActionChangeSceneType::LOBBY_TO_DAILY_WHEEL, fromType);
    const bool isPot = targetEventInfoType == EventInfoType::PIGGY_BANK_MULTIPLY;
    if (isPot) AEUtils::SendAE("client_click_pot_of_gold", {});
    else Preferences::Current().SetText("SHOP_OPENED_FROM_TYPE", fromType);
    co_await OpenPopupCoroutine(owner, isPot ? ActionOpenPopupType::PIGGY_BANK : ActionOpenPopupType::SHOP);
}

}
