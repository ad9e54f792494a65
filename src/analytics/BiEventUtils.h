#pragma once

#include "analytics/AEUtils.h"
#include "state/games/Bets.h"
#include "state/rules/FreebieLevelUtils.h"

// The columns that the reports of the client have in common, and the reports that several features send.
namespace Korvane::BiEventUtils {

using AEUtils::SendAE;

// A context id ties the events of one screen or action together.
std::string GenerateContextID();
// Makes one where that is empty.
const std::string& FillContextID(std::string& contextId);
// Of the visit to the open game; null outside of one.
Value GetSlotEnterContextID();
std::string GetPopupContextId(SceneObject& popup);

// What every event begins with: who, when, and on what device. False, with nothing added, before the login.
bool AppendCommonEventData(const std::string& eventName, Columns& dict);
int GetDayNumber();  // yyyyMMdd
std::string GetTrackerName();

std::string AddZeroPadding(int digits, int64_t number);
std::string GetSpinTypeName(SpinType type);

// By how much the player's level multiplies a kind of reward, such as "coin".
void AppendLevelMultiplierEventData(Columns& dict, std::string_view levelMultiplierType);
void AppendFreebieLevelMultiplierEventData(Columns& dict, FreebieLevelUtils::FreebieType type);
// Sends an event with that as its last column.
void SendWithLevelMultiplier(const std::string& eventName, Columns dict, std::string_view levelMultiplierType);
// The part of an amount that a benefit of the VIP lounge has added; null once the benefits have ended.
Value GetVipLoungeExtraReward(int64_t credit, std::string_view benefitKey);

// What the last lobby has offered.
void SetLobbyStatusData(const ClientModels::LobbyResponseV8& response);
void AppendLobbyStatusData(Columns& dict);

// Products and purchases.

// The in-app message that has led to a purchase, if one has.
struct IAMData {
    int id = 0;
    std::string triggerType;
    bool isAction = false;  // it was opened by an action, not by a trigger
};
IAMData GetIAMData(Blackboard* agent);

int GetCents(double price);
std::string GetStringFromItemType(ClientModels::ItemType type);
// The reward by whose multiplier a product grows with the player's level; empty for a product without items.
std::string GetLevelMultiplierFromItemType(Blackboard* product);
void AppendCommonProductEventData(Columns& dict, Blackboard* product);
void AppendCommonPurchaseEventData(Columns& dict, Blackboard* response, Blackboard* product, const IAMData& iam,
                                   bool isMultiplierEventPersonal = false, bool isSaleEventPersonal = false);

// Without a type for the multiplier, that of the product counts.
void ItemClick(Blackboard* product, std::string contextId, bool shopEventFlag,
               const std::string& levelMultiplierType = "");
void IAPTransaction(Blackboard* product, const std::string& contextId, bool isSuccess, bool shopEventFlag,
                    const std::string& error, const std::string& levelMultiplierType = "");
void GemTransaction(Blackboard* product, const std::string& contextId, bool isSuccess, bool shopEventFlag);
void ItemAcquired(Blackboard* product, const std::string& contextId, bool shopEventFlag,
                  const std::string& levelMultiplierType = "");

// Rewards.

// The kind and amount of one that has been given, and of one that is promised.
void AppendCommonRewardEventData(Columns& dict, Blackboard* reward);
void BIAppendRewardEventData(Columns& dict, Blackboard* reward, bool checksReward);
// Of a gift, which is collected or sent to the inbox. Returns the name of its event; empty for a kind that has none.
std::string CommonAppendRewardEventData(Columns& dict, const std::string& cause, Blackboard* response);
// That event for each of them, with more columns behind its own.
void SendGifts(const List<Ref<Blackboard>>& responses, const std::string& cause, const Columns& more = {});
std::string GetRewardCauseTypeString(ClientModels::RewardCauseType cause);
std::string GetRewardJsonString(ClientModels::RewardType type, int64_t amount);

// What the server has answered to accepting an item of the inbox.
Blackboard* GetInboxResponse(Blackboard* item);
// A coupon is told as the server has paid it, or as the coins that the item promises.
enum class CouponAmount { Paid, Promised };
void BiEventInboxAccept(Blackboard* item, ClientModels::RewardCauseType cause,
                        CouponAmount coupon = CouponAmount::Paid);
void SendCompensation(Blackboard* item);
void CouponCollect(Blackboard* item, Blackboard* response);

struct ChallengeClaim {
    List<Ref<Blackboard>> rewards;
    ClientModels::ChallengeType type;
    int progress;
    std::string id;
    double multiplier;
};
void SendBiChallengeClaim(const ChallengeClaim& claim);
void SendBiChallengeClaim(Blackboard* claimResponse, Blackboard* challengeInfo);
void SendDailyBoost(bool growsWithLevel);
void SendVipBonus(int64_t earnCredit);
void SendBiClientVideoAd(const std::string& action, const std::string& adType, const std::string& placement,
                         const std::string& contextId, Blackboard* reward, bool checksReward);

// Notices and banners. Nothing is added without an action.

void AppendCommonActionData(Columns& dict, Blackboard* action, const char* typeColumn, const char* targetColumn);
inline void AppendNoticeActionData(Columns& dict, Blackboard* action) {
    AppendCommonActionData(dict, action, "notice_action_type", "notice_action_target");
}
inline void AppendSLBActionData(Columns& dict, Blackboard* action) {
    AppendCommonActionData(dict, action, "slb_action_type", "slb_action_target");
}
// Both return the end that they have told: the given one, unless the notice has constraints without a timer for the
// player. With such a timer, its "startTimestamp" is moved to where that began.
int64_t SendBiClientNotice(Blackboard* owner, bool isClick, std::string_view noticePath, int64_t endTimestamp,
                           std::string& contextId);
int64_t SendBiClientSLB(Blackboard* owner, std::string_view bannerPath, int64_t endTimestamp, std::string& contextId);
void SendClientRankingIAMStatus(Blackboard* message, Blackboard* messageInfo);

// Screens and meta-games.

void SendBiEventEnter(const std::string& enterType, const std::string& eventType, const std::string& contextId);
void SendBiClientClickButton(const std::string& buttonName, const std::string& contextId);
void SendClientInstall(const std::string& referrer);

void AppendCollectingGameEventData(Columns& dict);
void AppendCollectingGameIds(Columns& dict);
struct MetaGamePassiveEventData {
    std::string metaType;
    int eventId = 0;
};
MetaGamePassiveEventData GetMetaGamePassiveEventData(ClientModels::EventInfoType type, bool allowInactive);
void SendClientEnterMeta(const std::string& metaType, const std::string& enterType, const std::string& metaSessionId,
                         int64_t passiveEventId, const std::string& metaDbId);
void SendClientClickMetaIcon(const std::string& metaType, const std::string& placement, int64_t passiveEventId,
                             const std::string& metaDbId);
void SendClientClickButtonInMeta(const std::string& metaType, const std::string& buttonName,
                                 const std::string& metaSessionId, int64_t passiveEventId, const std::string& pageName,
                                 const std::string& metaDbId);

// The chat.

struct ChatRoom {
    std::string chatType, language, channelId;
};
void ClickChatButton(const std::string& place);
// Made by the last click on a chat's button.
const std::string& GetChatEnterContextID();
void ChatEnter(const ChatRoom& room);
void SendChat(const ChatRoom& room, const ClientModels::ChatPoll& poll, const std::string& contextId,
              bool isSpeakerUsed, bool isSuccess);
// Without a text, the data of the poll is told.
void SendSystemChat(const ChatRoom& room, const ClientModels::ChatPoll& poll, const std::string& contextId,
                    const std::string& name, const std::string& text);
void ClickReportInformation();

}
