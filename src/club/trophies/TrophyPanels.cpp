/*
 * Fills the parts of a member's trophy page: the running week, a past week and the best trophy of
 * a kind. Each reads its values from the given record or info and hands them to the shared trophy
 * and badge views. The table WEEKLY_TROPHIES ties the two weekly kinds to their area, reward field
 * and click event, so that set-up and update of a past week run over the same entries.
 */
#include "club/trophies/TrophyPanels.h"

#include "club/trophies/TrophyViews.h"
#include "state/Lists.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

struct WeeklyTrophy {
    TrophiesType type;
    const char *area, *reward, *event;
};
constexpr WeeklyTrophy WEEKLY_TROPHIES[] = {
    {TrophiesType::LEAGUE, "League Area", "leagueReward", "OnClickLeagueTrophiesReward"},
    {TrophiesType::CHALLENGE, "Challenge Area", "challengeReward", "OnClickChallengeTrophiesReward"}};

Ref<ClubTrophiesBaseController> TrophyIn(const Element& area) {
    return area.Find("Trophy Anchor").Get<ClubTrophiesBaseController>();
}

}

void ClubTrophiesThisWeekTopItemController::UpdateTrophies(int tier, int todayDay, Blackboard* thisWeekInfo) const {
    const auto days = ReadValue<List<int>>(thisWeekInfo, "completedDayList");
    const auto done = static_cast<float>(ReadValue<int>(thisWeekInfo, "dailyMissionProgress"));
    const auto all = static_cast<float>(ReadValue<int>(thisWeekInfo, "dailyMissionMaxProgress"));
    // The counts were made floats above so that 3 of 4 gives 0.75 and not 0. A maximum below 1
    // counts as no progress, which avoids a division by zero.
    Find("This Week Balloon").Get<ClubTrophiesDailyBadges>()->UpdateBadges(days, todayDay, all < 1 ? 0 : done / all);
    const auto place = ReadValue<int64_t>(thisWeekInfo, "leagueRank");
    TrophyIn(Find("League Area"))->UpdateTrophies({TrophiesType::LEAGUE, tier, place}, false);
    // The number of finished days serves as the challenge's rank, so six entries in the list
    // already show silver.
    TrophyIn(Find("Challenge Area"))->UpdateTrophies({TrophiesType::CHALLENGE, tier, std::ssize(days)}, false);
    ShowTrophyWeek(Root(), thisWeekInfo);
}

DESCRIBE(ClubTrophiesThisWeekTopItemController, View)

void ClubTrophiesWeekHistoryCellController::SetUp() {
    for (const WeeklyTrophy& kind : WEEKLY_TROPHIES)
        Find(kind.area).Find("Button Reward Area").OnClick([event = kind.event] {
            EventSender::SendGlobalEvent({event});
        });
}

void ClubTrophiesWeekHistoryCellController::UpdateVariables(Blackboard* week) const {
    for (const WeeklyTrophy& kind : WEEKLY_TROPHIES) {
        const auto reward = ReadValue<Ref<Blackboard>>(week, kind.reward);
        const auto gems = ReadValue<int64_t>(reward, "gem");
        // A reward that does not say whether it is claimed counts as claimed, so it gets no
        // button.
        const bool isClaimable = gems > 0 && !ReadValue<bool>(reward, "isClaimed", true);
        const Element area = Find(kind.area), button = area.Find("Button Reward Area");
        TrophyIn(area)->UpdateTrophies(ClubTrophySimpleInfo::Of(kind.type, week), true);
        TrophyIn(area)->UpdateInactive(isClaimable);
        button.SetActive(isClaimable);
        button.Find("Text").SetGlobalText("COMMA_GEM", gems);
    }
    const auto days = ReadValue<List<int>>(week, "completedDayList");
    // The list is trusted only if its length matches the count. With completedDays at 5 and an
    // empty or shorter list, no badge lights up, instead of some that contradict the trophy.
    const bool areKnown = std::ssize(days) == ReadValue<int>(week, "completedDays");
    Find("Daily Challenge Balloon").Get<ClubTrophiesDailyBadges>()->UpdateBadges(areKnown ? days : List<int>());
    ShowTrophyWeek(Root(), week);
}

DESCRIBE(ClubTrophiesWeekHistoryCellController, View)

void ClubTrophiesBestTrophyController::UpdateTrophies(const ClubTrophySimpleInfo& info) const {
    const bool isComingSoon =
        !IsTrophyAvailable(info.type) || (info.type == TrophiesType::POKER_MASTERS && info.season < 1);
    const bool isLit = !isComingSoon && info.GetMedal() != Medal::None;
    TrophyIn(Root())->UpdateTrophies(info, true);
    SetActive("Trophy Anchor", !isComingSoon);
    SetActive("Image Coming Soon", isComingSoon);
    SetActive("Text None", !isComingSoon && !isLit);
    SetActive("Trophy Blub", isLit);
    SetActive("Button See All", isLit);
}

DESCRIBE(ClubTrophiesBestTrophyController, View)

}
