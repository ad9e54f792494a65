// The games around the machines, and the timed events.

#include "analytics/ChallengeEvents.h"
#include "analytics/GameEvents.h"
#include "state/metagames/GemJackpot.h"
#include "state/metagames/MetaGames.h"
#include "tasks/analytics/EventTask.h"
#include "wire/messages/Event.h"

namespace Korvane::MetaTasks::BI {

namespace {

ACTION(BI_client_boss_raiders_enter, "", Text contextID, Text type, int64_t energy) {
    const EventRef event = GetMetaGameEventInfo(true);
    if (!event) return;
    // Null when the event's constraints are of another type. The entry is still sent, with a
    // theme_id of 0; only a missing event stops it.
    const auto* const raid = event->constraints.As<EventDataDidaRuvevoz>();
    SendAE("client_boss_raiders_enter", {{"context_id", contextID},
                                         {"type", type},
                                         {"energy", energy},
                                         {"theme_id", raid ? raid->themeId : 0},
                                         {"boss_raiders_type", "default"}});
};

ACTION(BI_client_click_season_pass_free_point, "BI Free Point ({0})", Text actionType) {
    SendSeasonPassFreePoint(GetMetaGameEventInfo(EventInfoType::SEASON_PASS, false), actionType);
};
// The context ID comes from the graph, but the pass's current state is read at the moment of the
// call.
ACTION(BI_client_click_season_pass_upgrade, "", Text contextID) {
    SendSeasonPassUpgrade(GetMetaGameEventInfo(EventInfoType::SEASON_PASS, false),
                          SeasonPassInfo(VivoDizuUtils::VivoDizuInfo()).now, contextID);
};

// Has no parameters: the columns come from the state that GemJackpotUtils shares, so it must run
// while that still describes the jackpot being closed.
ACTION(BI_client_click_gem_jackpot_close, "BI click gemjackpot close") {
    SendAE("client_click_gem_jackpot_close", {{"slot_enter_context_id", GemJackpotUtils::slotEnterContextID},
                                              {"type", GemJackpotUtils::IsClickedNoDealButton() ? "NoDeal" : "X"},
                                              {"remain_freespin_count", GemJackpotUtils::FreeSpinCount()},
                                              {"amount_of_reward", GemJackpotUtils::GetRewardCredit()}});
};
// Only whether the index is zero is passed on: 0 gives false, and 1 and 2 both give true.
ACTION(BI_client_click_gem_jackpot_icon, "BI click gemjackpot icon ({0})", int selectIndex, Text biContextID) {
    SendGemJackpotIcon(selectIndex != 0, biContextID);
};

ACTION(BI_client_vip_lounge_enter, "", Text contextID, [[maybe_unused]] Text enterType) { SendLoungeEnter(contextID); };
ACTION(BI_client_vip_lounge_information, "", Text contextID, int index) { SendLoungeInformation(contextID, index); };

// Most of these texts are names of variables on the agent's blackboard, which ColumnSource looks
// up when the action runs. prevChallengeID is the exception and is passed on as given.
ACTION(BI_challenge_claim, "", Text rewardResultList, Text newChallengeInfo, Text challengeProgressCount,
       Text challengeEventMultiplier, Text prevChallengeID) {
    const ColumnSource agent(self.board);
    SendBiChallengeClaim({agent.Children(rewardResultList),
                          agent.Child(newChallengeInfo).Enum<ChallengeType>("challengeType"),
                          agent.Int(challengeProgressCount), prevChallengeID, agent.Double(challengeEventMultiplier)});
};

// The three texts name child blackboards. The send call takes the reward last, while the action
// takes it first, so keep to the names when changing either.
ACTION(BI_challenge_mission_complete, "", Text rewardResult, Text mission, Text challenge) {
    const ColumnSource agent(self.board);
    SendMissionComplete(agent.Child(mission).Get(), agent.Child(challenge).Get(), agent.Child(rewardResult).Get());
};

ACTION(BI_client_challenge_start, "") { SendChallengeStart(); };

ACTION(BI_daily_bingo_enter, "") { SendAE("client_bingo_of_the_month_enter"); };
// The count and the automatic mark go along as extra columns beside the gifts, under the source
// name "bingo_of_the_month".
ACTION(BI_daily_bingo_trigger, "", BlackboardList rewardList, int currentClaimCount, bool isAuto) {
    SendGifts(rewardList, "bingo_of_the_month", {{"current_claim_count", currentClaimCount}, {"is_auto", isAuto}});
};

// The pack's ID is widened to 64 bits before it is sent, while the amount stays an int.
ACTION(AE_client_click_collecting_game_pack_open, "", int packID, int totalPackAmount) {
    SendAE("client_click_collecting_game_pack_open",
           {{"pack_id", int64_t{packID}}, {"total_pack_amount", totalPackAmount}});
};

ACTION(AE_client_click_epic_album_detail_page, "", Text type, Text contextID, int categoryID, int gameID) {
    SendAE("client_click_epic_album_detail_page",
           {{"type", type}, {"category_id", categoryID}, {"game_id", gameID}, {"context_id", contextID}});
};
// The badge status is second among the parameters but last in the step that is sent.
ACTION(BI_client_click_epic_album_page, "", Text type, Text categoryBadgeStatus, int categoryId, int gameId) {
    SendAlbumStep({type, categoryId, gameId, categoryBadgeStatus});
};
// Only the first entry of the reward list is reported, whatever its length; currentRewardCount is
// passed on as given and not worked out from the list.
ACTION(BI_client_click_epic_album_reward, "", int categoryId, int currentRewardCount,
       BlackboardList rewardResultBBList) {
    SendAlbumReward(categoryId, currentRewardCount, ItemAt(rewardResultBBList, 0));
};

ACTION(BI_woe_enter, "") { SendAE("client_woe_enter"); };
// The switch is sent as the words "on" and "off", not as a bool.
ACTION(BI_woe_upload_option, "", bool state) {
    SendAE("client_woe_upload_option", {{"action", state ? "on" : "off"}});
};
// The way of entering is sent in the "action" column.
ACTION(BI_client_celebrity_enter, "BI Celebrity {0}", Text enterType) {
    SendAE("client_celebrity_enter", {{"action", enterType}});
};

}

}
