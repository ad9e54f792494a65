// The games around the machines, and the timed events.

#include "analytics/ChallengeEvents.h"
#include "state/games/EpicAlbum.h"
#include "state/metagames/GemJackpot.h"
#include "state/metagames/MetaGames.h"
#include "state/metagames/SeasonPass.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/TimeUtils.h"
#include "tasks/analytics/EventTask.h"
#include "wire/messages/Event.h"

namespace Korvane::MetaTasks::BI {

namespace {

ACTION(BI_client_boss_raiders_enter, "", Text contextID, Text type, int64_t energy) {
    const EventRef event = GetMetaGameEventInfo(true);
    if (!event) return;
    const auto* const raid = event->constraints.As<EventDataDidaRuvevoz>();
    SendAE("client_boss_raiders_enter", {{"context_id", contextID},
                                         {"type", type},
                                         {"energy", energy},
                                         {"theme_id", raid ? raid->themeId : 0},
                                         {"boss_raiders_type", "default"}});
};

void SendOfSeasonPass(const Text& eventName, const Columns& more) {
    const EventRef event = GetMetaGameEventInfo(EventInfoType::SEASON_PASS, false);
    const auto* const pass = event ? event->constraints.As<EventDataSeasonPass>() : nullptr;
    if (!pass) return;
    Columns dict{{"passive_event_id", event->id},
                 {"season_pass_setting_id", pass->seasonPassSettingId},
                 {"season_pass_setting_name", pass->seasonPassSettingName}};
    Append(dict, more);
    SendAE(eventName, dict);
}
ACTION(BI_client_click_season_pass_free_point, "BI Free Point ({0})", Text actionType) {
    SendOfSeasonPass("client_click_season_pass_free_point", {{"type", actionType}});
};
ACTION(BI_client_click_season_pass_upgrade, "", Text contextID) {
    const SeasonPassInfo::Level level = SeasonPassInfo(VivoDizuUtils::VivoDizuInfo()).now;
    SendOfSeasonPass("client_click_season_pass_upgrade", {{"context_id", contextID},
                                                          {"pass_level", level.number},
                                                          {"required_pass_point", level.requiredPoint},
                                                          {"own_pass_point", level.point}});
};

ACTION(BI_client_click_gem_jackpot_close, "BI click gemjackpot close") {
    SendAE("client_click_gem_jackpot_close", {{"slot_enter_context_id", GemJackpotUtils::slotEnterContextID},
                                              {"type", GemJackpotUtils::IsClickedNoDealButton() ? "NoDeal" : "X"},
                                              {"remain_freespin_count", GemJackpotUtils::FreeSpinCount()},
                                              {"amount_of_reward", GemJackpotUtils::GetRewardCredit()}});
};
ACTION(BI_client_click_gem_jackpot_icon, "BI click gemjackpot icon ({0})", int selectIndex, Text biContextID) {
    SendAE("client_click_gem_jackpot_icon", {{"is_freespin", selectIndex != 0},
                                             {"context_id", biContextID},
                                             {"slot_enter_context_id", GemJackpotUtils::slotEnterContextID}});
};

ACTION(BI_client_vip_lounge_enter, "", Text contextID, [[maybe_unused]] Text enterType) {
    namespace Lounge = VipLounge::Utils;
    const int badges = Lounge::BadgeCount();
    const int64_t end = Lounge::BenefitEndTimestamp(), jackpot = Lounge::LoungeJackpotActiveTimestamp();
    SendAE("client_vip_lounge_enter",
           {{"vip_badge", badges},
            {"vip_lounge_point", Lounge::LoungePoint()},
            {"extra_vip_lounge_point", Lounge::ExcessLoungePoint()},
            {"vip_badge_expire_ts", NullUnless(badges > 0, badges == 1 ? end : end - Lounge::LoungeOpenTimeMillisec())},
            {"vip_lounge_expire_ts", NullUnless(badges > 0, end)},
            {"is_benefit_active", badges > 0},
            {"lounge_jackpot_status", jackpot < 1                           ? "INACTIVE"
                                      : TimeUtils::GetTimeStamp() < jackpot ? "ACTIVE"
                                                                            : "READY"},
            {"lounge_jackpot_ready_ts", NullUnless(jackpot > 0, jackpot)},
            {"context_id", contextID},
            {"is_event_active", IsVIPLoungeEventActive()}});
};
ACTION(BI_client_vip_lounge_information, "", Text contextID, int index) {
    SendAE("client_vip_lounge_information", {{"vip_lounge_point", VipLounge::Utils::GetCurrentLoungePoint()},
                                             {"vip_badge", VipLounge::Utils::BadgeCount()},
                                             {"benefit_end_timestamp", VipLounge::Utils::BenefitEndTimestamp()},
                                             {"page", index},
                                             {"context_id", contextID}});
};

ACTION(BI_challenge_claim, "", Text rewardResultList, Text newChallengeInfo, Text challengeProgressCount,
       Text challengeEventMultiplier, Text prevChallengeID) {
    const ColumnSource agent(self.board);
    SendBiChallengeClaim({agent.Children(rewardResultList),
                          agent.Child(newChallengeInfo).Enum<ChallengeType>("challengeType"),
                          agent.Int(challengeProgressCount), prevChallengeID, agent.Double(challengeEventMultiplier)});
};

ACTION(BI_challenge_mission_complete, "", Text rewardResult, Text mission, Text challenge) {
    const ColumnSource agent(self.board);
    SendMissionComplete(agent.Child(mission).Get(), agent.Child(challenge).Get(), agent.Child(rewardResult).Get());
};

ACTION(BI_client_challenge_start, "") { SendChallengeStart(); };

ACTION(BI_daily_bingo_enter, "") { SendAE("client_bingo_of_the_month_enter"); };
ACTION(BI_daily_bingo_trigger, "", BlackboardList rewardList, int currentClaimCount, bool isAuto) {
    SendGifts(rewardList, "bingo_of_the_month", {{"current_claim_count", currentClaimCount}, {"is_auto", isAuto}});
};

ACTION(AE_client_click_collecting_game_pack_open, "", int packID, int totalPackAmount) {
    SendAE("client_click_collecting_game_pack_open",
           {{"pack_id", int64_t{packID}}, {"total_pack_amount", totalPackAmount}});
};

ACTION(AE_client_click_epic_album_detail_page, "", Text type, Text contextID, int categoryID, int gameID) {
    SendAE("client_click_epic_album_detail_page",
           {{"type", type}, {"category_id", categoryID}, {"game_id", gameID}, {"context_id", contextID}});
};
ACTION(BI_client_click_epic_album_page, "", Text type, Text categoryBadgeStatus, int categoryId, int gameId) {
    Columns dict{{"type", type}};
    if (type == "category_click" || type == "click_arrow") dict["category_id"] = categoryId;
    if (type == "category_click") dict["badge_type"] = categoryBadgeStatus;
    if (type == "click_album")
        Append(dict, {{"game_id", gameId}, {"is_empty", !GetWOEInfo(CategoryType(categoryId), gameId)}});
    SendAE("client_click_epic_album_page", dict);
};
ACTION(BI_client_click_epic_album_reward, "", int categoryId, int currentRewardCount,
       BlackboardList rewardResultBBList) {
    Columns dict{{"category_id", categoryId},
                 {"nth_reward", currentRewardCount},
                 {"max_reward_count", GetEpicAlbumEntryLimit()}};
    AppendCommonRewardEventData(dict, ItemAt(rewardResultBBList, 0));
    SendAE("client_click_epic_album_reward", dict);
};

ACTION(BI_woe_enter, "") { SendAE("client_woe_enter"); };
ACTION(BI_woe_upload_option, "", bool state) {
    SendAE("client_woe_upload_option", {{"action", state ? "on" : "off"}});
};
ACTION(BI_client_celebrity_enter, "BI Celebrity {0}", Text enterType) {
    SendAE("client_celebrity_enter", {{"action", enterType}});
};

}

}
