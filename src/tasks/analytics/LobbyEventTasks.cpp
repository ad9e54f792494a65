// The lobby, the way into a machine, and the coins that are free.

#include "analytics/GameEvents.h"
#include "analytics/ShopEvents.h"
#include "state/games/Games.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/text/TextDecoUtils.h"
#include "tasks/analytics/EventTask.h"

namespace Korvane::MetaTasks::BI {

namespace {

using FreebieLevelUtils::FreebieType;

ACTION(BI_lobby, "") {
    SendAE("client_lobby");
    Track("lobby");
};

ACTION(BI_client_lobby_status, "") {
    Columns dict;
    AppendLobbyStatusData(dict);
    Append(dict, {{"favorite_slot_ui_index", STATE.Long("/favoriteSlotUiIndex")},
                  {"lobby_background_image_url", STATE.Text("/lobbyBackgroundImageUrl")}});
    SendAE("client_lobby_status", dict);
};

// Under this key BI_slot_asset leaves a point in time on the device, and BI_slot_enter takes the
// span from it. The stored value itself is no duration, although the event column of the same name
// is one.
constexpr std::string_view ASSET_DOWNLOAD_TIME = "asset_download_time";

// Where the lobby shows the game that is being entered.
Columns GetTileColumns(ColumnSource entry) {
    // Both lookups below take isFavorite along with the game's id, so the same game may have
    // another tag and index when it is entered as a favourite.
    const int gameId = entry.Int("gameId");
    const bool isFavorite = entry.Flag("isFavorite");
    const SlotFlagTagType tag = GetSlotDisplayFlagTagType(gameId, isFavorite);
    return {{"slot_tag", TextDecoUtils::ConvertSlotTagTypeToString(tag)},
            {"slot_tag_number", static_cast<int>(tag)},
            {"slot_index", GetSlotDisplayIndex(gameId, isFavorite)},
            {"is_favorite", isFavorite}};
}

ACTION(BI_slot_asset, "") {
    const ColumnSource entry = STATE.Child("/enterGameInfo");
    // Each run overwrites the earlier time, so the span that BI_slot_enter reports is counted from
    // the latest run of this task. The graph has to run it for every entry, since reading the time
    // doesn't remove it.
    PlayerPrefsUtils::SetInt64(ASSET_DOWNLOAD_TIME, TimeUtils::GetTimeStamp());
    Columns dict{{"bet_zone_id", "free"}, {"game_id", entry.Int("gameId")}};
    Append(dict, GetTileColumns(entry));
    AppendUnlessEmpty(dict, "context_id", entry.TextOrEmpty("contextID"));
    SendAE("client_slot_asset", dict);
};

ACTION(BI_slot_enter, "") {
    const ColumnSource entry = STATE.Child("/enterGameInfo");
    // The time is taken once because it serves twice: as the end of the span and as the default
    // for its start. With 100 stored and 107 now the span is 7; with nothing stored it is now
    // minus now, so 0 and not a huge number.
    const int64_t now = TimeUtils::GetTimeStamp();
    Columns dict = GetTileColumns(entry);
    Append(dict, {{"bet_zone_id", "free"},
                  {"enter_type", entry.Text("fromType")},
                  {"game_id", entry.Int("gameId")},
                  {"asset_download_time", now - PlayerPrefsUtils::GetInt64(ASSET_DOWNLOAD_TIME, now)}});
    // An entry that has no notice behind it, with an id of 0 or less, gets no such column at all.
    if (entry.Int("noticeId") > 0) dict["notice_id"] = entry.Int("noticeId");
    AppendUnlessEmpty(dict, "slb_id", entry.TextOrEmpty("slbId"));
    // This id comes from a helper, while BI_slot_asset reads contextID from the entry itself.
    AppendUnlessEmpty(dict, "context_id", GetSlotEnterContextID().To<Text>());
    SendAE("client_slot_enter", dict);
    Track("slot_enter");
};

ACTION(BI_client_slot_unlock_popup, "BI Client Slot Unlcok {0}", int gameID) {
    SendAE("client_slot_unlock_popup", {{"game_id", gameID}});
};
ACTION(BI_click_max_bet, "", int64_t bet) {
    SendAE("client_click_max_bet", {{"game_id", STATE.Int("./game/gameId")}, {"bet", bet}});
};
ACTION(BI_all_in, "", Out<Text> contextID) {
    // Filled is reached only when there is a game. Without one nothing is sent, and the graph's
    // variable doesn't get an id for an event that never was.
    if (STATE.Child("./game")) SendAllIn(Filled(contextID));
};
ACTION(BI_bad_beat_bonus, "") {
    if (const ColumnSource bonus = STATE.Child("/bbbRewardInfo"))
        SendWithLevelMultiplier(
            "client_bbb", {{"type", "default"}, {"earn_coin", bonus.Long("credit")}, {"bbb_id", bonus.Int("bbbId")}},
            "bbb");
};

ACTION(BI_tournament_play, "BI Tournament Play ({0}, {1})", Text idValue, Text roundValue) {
    const ColumnSource agent(self.board);
    // The parameters are names of variables on the task's board and not the values themselves: an
    // idValue of "cupId" sends whatever the variable cupId holds. Any takes it whatever its type
    // is. BI_tournament_break reads its five values in the same way.
    SendAE("client_tournament",
           {{"type", "play"}, {"tournament_id", agent.Any(idValue)}, {"round", agent.Any(roundValue)}});
};
ACTION(BI_tournament_break, "", Text idValue, Text roundValue, Text rankValue, Text rewardValue,
       Text prizeMultiplierValue) {
    const ColumnSource agent(self.board);
    SendAE("client_tournament", {{"type", "break"},
                                 {"tournament_id", agent.Any(idValue)},
                                 {"round", agent.Any(roundValue)},
                                 {"rank", agent.Any(rankValue)},
                                 {"earn_coin", agent.Any(rewardValue)},
                                 {"prize_multiplier", agent.Any(prizeMultiplierValue)}});
};

Columns GetVideoAdColumns(const Text& action, const Text& rewardType, int64_t rewardAmount, const Text& placement,
                          const Out<Text>& typeOfAd) {
    // This writes to the graph's variable and not just to the event: whatever isn't "inhouse", an
    // empty text included, is replaced there by the default. Later tasks that use the variable see
    // the replaced name.
    if (typeOfAd.Get() != "inhouse") typeOfAd = "ironsource";
    return {{"action", action},
            {"type_of_reward", rewardType},
            {"amount_of_reward", rewardAmount},
            {"placement", placement},
            {"type_of_ad", typeOfAd.Get()}};
}
ACTION(BI_videoad, "", Text action, Text rewardType, int64_t rewardAmount, Text placement, Out<Text> typeOfAd) {
    SendAE("client_video_ad", GetVideoAdColumns(action, rewardType, rewardAmount, placement, typeOfAd));
};
ACTION(BI_videoadWithContextID, "BI video ad with contextID", Text action, Text rewardType, int64_t rewardAmount,
       Text placement, Out<Text> typeOfAd, Text biContextID) {
    const Columns dict = GetVideoAdColumns(action, rewardType, rewardAmount, placement, typeOfAd);
    dict["context_id"] = biContextID;
    SendAE("client_video_ad", dict);
};

ACTION(BI_daily_bonus, "", bool isJackpot) {
    const ColumnSource result = STATE.Child("/dailyBonusResult");
    int64_t wheelCoin = result.Long("wheelBonus/baseCredit");
    // For a jackpot the base credit is reported as it stands. Otherwise the tier's fraction is
    // worked out first, and its result goes into the level multiplier. Only this column is
    // recalculated; earn_coin below remains what the result says.
    if (!isJackpot)
        wheelCoin = FreebieLevelUtils::GetLevelMultiplierNumeratorValue(
            TierUtils::GetTierFractionCoin(wheelCoin, TierUtils::GetMeTier()), FreebieType::DAILY_BONUS_SPIN);
    SendWithLevelMultiplier("client_daily_bonus",
                            {{"earn_coin", result.Long("earnCredit")},
                             {"wheel_coin", wheelCoin},
                             {"friend_coin", result.Long("extraBonus/friendBonusCredit")},
                             {"consecutive_coin", result.Long("extraBonus/consecutiveCredit")}},
                            "dailySpin");
};
// The answer is read from the variable "response" on the task's board and not from the state, so
// the graph has to store it there first. BI_daily_boost beside it reads the state instead.
ACTION(BI_daily_spin, "") { SendDailySpin(ColumnSource(self.board).Child("response")); };
ACTION(BI_daily_boost, "") { SendDailyBoost(STATE.Flag("/dailyBoost/applyLevelMultiplier")); };

ACTION(BI_time_bonus, "") {
    const int64_t credit = ColumnSource(self.board).Long("timeBonusCredit");
    // The multiplier column is fixed at 1; what the player's level adds is appended separately
    // below. The lounge's extra reward is worked out from the same credit that is sent as
    // earn_coin.
    Columns dict{{"earn_coin", credit},
                 {"multiplier", 1},
                 {"vip_lounge_extra_reward", GetVipLoungeExtraReward(credit, "LOBBY_BONUS")}};
    AppendFreebieLevelMultiplierEventData(dict, FreebieType::TIME_BONUS);
    SendAE("client_time_bonus", dict);
};
ACTION(BI_vip_bonus, "BI VIP Bonus") { SendVipBonus(ColumnSource(self.board).Long("earnCredit")); };
ACTION(BI_welcome_back_bonus, "") {
    const ColumnSource bonus = STATE.Child("/welcomeBackRewardInfo");
    if (!bonus) return;
    // The distance is the difference of the two logins in the reward info, 5000 and 2000 giving
    // 3000, and not the ready-made value that BI_login reads from the state.
    Columns dict{{"earn_coin", bonus.Long("totalEarnCredit")},
                 {"distance_from_last_login", bonus.Long("currentLoginTimestamp") - bonus.Long("prevLoginTimestamp")}};
    AppendFreebieLevelMultiplierEventData(dict, FreebieType::WELCOME_BACK_BONUS);
    SendAE("client_welcome_back_bonus", dict);
};

ACTION(BI_free_bonus_popup, "") { SendFreeBonuses(); };

ACTION(BI_rate_us_collect, "", int rating) {
    // The rating is a parameter of the task, but the coins come from earnCredit on its board,
    // which has to be set before this runs.
    SendAE("client_rate_us_collect", {{"earn_coin", ColumnSource(self.board).Long("earnCredit")}, {"rating", rating}});
};

}

}
