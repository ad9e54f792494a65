// What greets a member in his club. The device remembers what he has seen, so each shows once for its cause.

#include "app/messages/IAMRouter.h"
#include "club/screen/ClubContentsController.h"
#include "core/files/PlayerPrefsUtils.h"
#include "engine/files/Preferences.h"
#include "events/Trigger.h"
#include "state/Lists.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/TimeUtils.h"
#include "views/PopupView.h"

namespace Korvane {

namespace {

using BlackboardQueryUtils::ReadValue;
using ClubUtils::ResultPopupMetaGameName;

constexpr const char* LEAGUE_SEEN = "LAST_CLUB_CHECKED";

// The event's id is part of the key, so a later event starts unseen with no flag to clear.
std::string GetFinalRewardKey(Blackboard* reward) {
    return fmt::format("POKER_MASTERS_IS_CHECKED_FINAL_REWARD_{}", ReadValue<int>(reward, "eventId"));
}

// Not at the very first visit.
bool IsLeaguePopupDue() {
    // A missing value is created as the present time, so no time has passed yet and the first call
    // says no. Seen at 10:00, the popup is due again after 06:00 the next day.
    return TimeUtils::HasPassed(20 * TimeUtils::ONE_HOUR_MS,
                                PlayerPrefsUtils::GetOrCreateInt64(LEAGUE_SEEN, TimeUtils::GetTimeStamp()));
}

// The first that the device hears of is old news.
bool TakeResultNotice(ResultPopupMetaGameName game, Blackboard* result) {
    if (!result) return false;
    const int eventId = ReadValue<int>(result, "eventId");
    // Has to be read before it is written. The read also gets eventId, to stand in for a missing
    // value. With 7 stored, event 8 gives true and stores 8; the next call finds 8 and gives
    // false.
    const int seen = ClubUtils::GetClubMetaGamePlayerPrefs(game, eventId);
    ClubUtils::SetClubMetaGamePlayerPrefs(game, eventId);
    return seen != eventId;
}

bool TriggerClubMessage(ClientModels::InAppMessageTriggerType moment, SceneObject* caller) {
    return IAMRouter::Instance() && IAMRouter::Instance()->TriggerIAM(moment, {.caller = caller});
}

}

// Each step waits for its popup, so the next one opens after the last has been answered. Only the
// closing message is sent off without a wait.
Routine ClubContentsController::OpenClubEntryPopupsCoroutine() {
    if (IsPopup() || !IsMyClub()) co_return;
    if (const auto reward = GetInfo("vuzerOzuzeviRewardPopup");
        reward && Preferences::Current().GetInt(GetFinalRewardKey(reward), 0) != 1) {
        const std::string key = GetFinalRewardKey(reward);
        const Ref popup = OpenPopup("Vuzer Ozuzevi Final Reward Popup Scene", {{"vuzerOzuzeviResultInfo", reward}});
        // Marked as seen only if the popup did open, and before the wait, so it isn't shown again
        // if the routine ends while the popup is up.
        if (popup) Preferences::Current().SetInt(key, 1);
        co_await PopupView::AnswerOf(popup);
    }
    if (figures.isLeagueResult) {
        co_await ShowPopup("Popup Club League Result Scene", {{"leagueResultInfo", GetInfo("leagueRewardPopup")}});
        // The figures outlive this routine; without the reset a second run on the same figures
        // would show the result again.
        figures.isLeagueResult = false;
    }
    if (IsLeaguePopupDue()) {
        PlayerPrefsUtils::SetInt64(LEAGUE_SEEN, TimeUtils::GetTimeStamp());
        co_await ShowPopup("Popup Club League Scene", {{"clubID", GetClubId()}, {"clubInfoResponse", GetInfo()}});
    }
    if (TakeLevelUp()) co_await ShowPopup("Popup Club Level Up New Scene", {{"clubInfo", GetInfo("clubInfo")}});
    co_await ShowLeaderPushUnlocked();
    co_await ShowResultNotices();
    TriggerClubMessage(IAMRouter::Trigger::ENTER_CLUB_FROM_LOBBY, sceneObject);
}

bool ClubContentsController::TakeLevelUp() {
    const int seen = ClubUtils::GetClubPlayerPrefs("CLUB_LEVEL", GetClubId());
    const int level = Read<int>("clubInfo/level");
    ClubUtils::SetClubPlayerPrefs("CLUB_LEVEL", GetClubId(), level);
    // A stored level of 0 or less means that none was seen yet, which is no rise. From 4 to 5 is
    // true once, as 5 is then stored. A drop is stored as well, so climbing back counts again.
    return seen > 0 && seen < level;
}

// After his own donation. A level that brings no new seats has nothing to count up.
Routine ClubContentsController::ThankForLevelUp() {
    if (!TakeLevelUp()) co_return;
    const int level = Read<int>("clubInfo/level");
    const bool hasNewSeats = ClubUtils::GetClubMaxMemberCount(level) > ClubUtils::GetClubMaxMemberCount(level - 1);
    co_await ShowPopup(hasNewSeats ? "Popup Club Level Up New Scene" : "Popup Club Level Up Scene",
                       {{"clubInfo", GetInfo("clubInfo")}});
}

Routine ClubContentsController::ShowLeaderPushUnlocked() {
    constexpr std::string_view SHOWN = "IS_UNLOCK_LEADER_PUSH_POPUP_SHOWN";
    if (!LeaderPushAvailable() || ClubUtils::GetClubPlayerPrefs(SHOWN, GetClubId()) != 0) co_return;
    const bool wasShown =
        co_await IAMRouter::ShowMessages(this, IAMRouter::Trigger::ENTER_CLUB_FROM_LOBBY_WITH_LEADER_PUSH_UNLOCKED);
    // The flag is kept per club and set only when a message was really shown; otherwise the next
    // entry tries again.
    if (wasShown) ClubUtils::SetClubPlayerPrefs(SHOWN, GetClubId(), 1);
}

Routine ClubContentsController::ShowResultNotices() {
    struct Notice {
        ResultPopupMetaGameName game;
        const char *record, *scene;
    };
    static constexpr Notice NOTICES[] = {
        {ResultPopupMetaGameName::BOSS_RAIDERS, "didaRuvevozRewardPopup", "Popup Boss Raiders End Notice My Scene"},
        {ResultPopupMetaGameName::CLUB_ARENA, "clubArenaRewardPopup", "Popup Club Arena End Notice My Scene"}};
    // TakeResultNotice stores the event before its popup opens, so each result gets one attempt.
    // Both may show in one visit, in the table's order.
    for (const Notice& notice : NOTICES)
        if (const auto result = GetInfo(notice.record); TakeResultNotice(notice.game, result))
            co_await ShowPopup(
                notice.scene,
                {{"rewardInfo", result}, {"clubInfo", GetInfo("clubInfo")}, {"metaGameType", notice.game}});
}

}
