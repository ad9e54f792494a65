/*
 * Builds the columns that events share and the small values that go into them.
 * AppendCommonEventData fills in who, when and on what device from the state, the clock and the
 * device; other helpers add a level multiplier or the offer of the lobby. The lobby is remembered
 * in one file-wide record, so SetLobbyStatusData has to run before AppendLobbyStatusData has
 * anything to list.
 */
#include "analytics/BiEventUtils.h"

#include <fmt/format.h>

#include "core/random/RandomUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "device/NativeHelper.h"
#include "net/MessageText.h"
#include "state/PlayerRecord.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "ui/popup/Popup.h"
#include "wire/messages/Lobby.h"

namespace Korvane::BiEventUtils {

using namespace ClientModels;

namespace {

// Filled by position in SetLobbyStatusData, so the order of these fields has to match the order of
// the values there.
struct LobbyStatus {
    MessageList<Slot> slots;
    MessageList<SlotBannerGroup> banners;
    List<int> favorites;
} lobby;

// Joins the texts with commas inside brackets: the ids 3 and 8 give "[3,8]", and an empty list
// gives "[]".
std::string GetListText(const auto& list, auto getText) {
    std::string text;
    for (const auto& each : list) text += (text.empty() ? "" : ",") + getText(each);
    return "[" + text + "]";
}

}

std::string GenerateContextID() { return RandomUtils::MakeUid(); }

// The new id is written into the caller's own string, so a second call with the same string
// returns the same id.
const std::string& FillContextID(std::string& contextId) {
    if (contextId.empty()) contextId = GenerateContextID();
    return contextId;
}

Value GetSlotEnterContextID() { return NullIfEmpty(STATE.TextOrEmpty("./slotEnterContextId")); }

std::string GetPopupContextId(SceneObject& popup) { return popup.GetOrAdd<Popup>()->GetGuid(); }

bool AppendCommonEventData(const std::string& eventName, Columns& dict) {
    // Comes first, so that a refusal returns before any of the columns below are added.
    if (!BlackboardQueryUtils::AppendBackUpMeInfo(dict)) return false;
    // This id is made anew at each call and names the single event. It is not the context id that
    // ties several events together.
    Append(dict, {{"id", GenerateContextID()},
                  {"event_id", eventName},
                  {"ts", TimeUtils::GetTimeStamp()},
                  {"day", GetDayNumber()},
                  {"device_id", NativeHelper::GetDeviceID()},
                  {"os", ApplicationSettings::GetClientOs()},
                  {"spt", TimeUtils::GetSessionPlayTime()},
                  {"total_spt", TimeUtils::GetTotalSessionPlayTime()},
                  {"client_number_version", ApplicationSettings::GetClientVersionNumber()},
                  {"user_club_id", STATE.Long("/me/clubId")},
                  {"adid", NativeHelper::GetAdjustID()},
                  {"tracker_name", GetTrackerName()}});
    return true;
}

// The day is that of Pacific time, not of the device. The date 5 March 2024 becomes the number
// 20240305.
int GetDayNumber() { return std::stoi(TimeUtils::GetPSTDateString(TimeUtils::GetTimeStamp(), "yyyyMMdd")); }

// What this run has reported goes before what the login knew.
std::string GetTrackerName() {
    return STATE.TextOrEmpty(STATE.Has("/trackerName") ? "/trackerName" : "/deviceAdjustData/trackerName");
}

// The inner braces take the width from digits, so 2 and 7 give "07". A longer number is not cut: 2
// and 123 give "123".
std::string AddZeroPadding(int digits, int64_t number) { return fmt::format("{:0{}}", number, digits); }

std::string GetSpinTypeName(SpinType type) {
    switch (type) {
    case SpinType::GameSpin: return "game_spin";
    case SpinType::BonusSpin: return "bonus_spin";
    case SpinType::BuyABonus: return "buy_bonus";
    default: return "default";
    }
}

void AppendLevelMultiplierEventData(Columns& dict, std::string_view levelMultiplierType) {
    dict["level_multiplier"] =
        NumberUtils::GetMultiplierFromNumerator(LevelUtils::GetLevelMultiplierNumerator(levelMultiplierType));
}

void AppendFreebieLevelMultiplierEventData(Columns& dict, FreebieLevelUtils::FreebieType type) {
    dict["level_multiplier"] =
        NumberUtils::GetMultiplierFromNumerator(FreebieLevelUtils::GetLevelMultiplierNumerator(type));
}

// dict is taken by value, so the added column does not show up in the caller's columns.
void SendWithLevelMultiplier(const std::string& eventName, Columns dict, std::string_view levelMultiplierType) {
    AppendLevelMultiplierEventData(dict, levelMultiplierType);
    SendAE(eventName, dict);
}

Value GetVipLoungeExtraReward(int64_t credit, std::string_view benefitKey) {
    if (VipLounge::Utils::IsEnded()) return {};
    const int64_t numerator = BlackboardQueryUtils::GetVIPLoungeVelmoraRewardActiveNumerator(benefitKey);
    // The division gives the amount without the benefit, and the rest is what the benefit added.
    // If 120 was paid and the division gives 100, the extra is 20.
    return credit - NumberUtils::GetDevideNumeratorValue(credit, numerator);
}

void SetLobbyStatusData(const LobbyResponseV8& response) {
    // Replaces all three lists at once, so nothing of an earlier lobby remains.
    lobby = {response.slotList, response.slotBannerGroupList, response.favoriteSlotIdList};
}

void AppendLobbyStatusData(Columns& dict) {
    const auto getMessageText = [](const auto& message) { return GetText(message); };
    dict["slot_list"] = GetListText(lobby.slots, getMessageText);
    dict["slb_group_list"] = GetListText(lobby.banners, getMessageText);
    dict["favorite_slot_id_list"] = GetListText(lobby.favorites, [](int id) { return std::to_string(id); });
}

}
