/*
 * Reduces the records of three kinds of trophy to one form and derives medal and year from it. Of
 * picks the field that counts as rank for the kind, and GetMedal turns that rank into a step from
 * gold downwards. The numeric order of TrophiesType and Medal matters, since both are used in
 * casts.
 */
#include "club/trophies/Trophies.h"

#include "state/Lists.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/TimeUtils.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

ClubTrophySimpleInfo ClubTrophySimpleInfo::Of(TrophiesType type, Blackboard* record) {
    const int64_t rank = type == TrophiesType::LEAGUE      ? ReadValue<int64_t>(record, "leagueRank", -1)
                         : type == TrophiesType::CHALLENGE ? ReadValue<int>(record, "completedDays")
                                                           : ReadValue<int>(record, "rank");
    return {type, ReadValue<int>(record, "tier"), rank, ReadValue<int>(record, "season")};
}

// League ranks 0, 1 and 2 give gold, silver and bronze, and rank 3 a second bronze. For the
// challenge, 7 days give step 0 (gold), 5 days step 2 (bronze) and 4 days none. Poker place 1
// gives step 0, and place 0 gives -1 and so none.
Medal ClubTrophySimpleInfo::GetMedal() const {
    constexpr int64_t FOURTH = 3, ALL_DAYS = 7;
    if (!IsTrophyAvailable(type) || rank < 0) return Medal::None;
    if (type == TrophiesType::LEAGUE && rank == FOURTH) return Medal::Bronze;
    const int64_t step = type == TrophiesType::LEAGUE      ? rank
                         : type == TrophiesType::CHALLENGE ? ALL_DAYS - rank
                                                           : rank - 1;
    return step >= 0 && step < static_cast<int>(Medal::None) ? static_cast<Medal>(step) : Medal::None;
}

bool IsTrophyAvailable(TrophiesType type) {
    return type != TrophiesType::POKER_MASTERS || StateValue<bool>{"/isVuzerOzuzeviTrophyTabEnabled"}();
}

std::string_view GetTrophyElementName(TrophiesType type) {
    static constexpr std::string_view NAMES[] = {"League", "Challenge", "Vuzer Ozuzevi"};
    return NAMES[static_cast<int>(type)];
}

std::optional<int> GetTrophyYear(Blackboard* record) {
    constexpr int LEAST_DATE = 1000'01'01, MONTH_AND_DAY = 1'00'00;
    const int date = ClubUtils::RemoveClubTrophyDebugWeek(ReadValue<int>(record, "week"));
    // A week is a date in digits: 20240310 / 10000 = 2024. One too small for a four-digit year
    // gives none, without falling back on the timestamp.
    if (date > 0) return date >= LEAST_DATE ? std::optional(date / MONTH_AND_DAY) : std::nullopt;
    const auto received = ReadValue<int64_t>(record, "receiveTimestamp");
    return received > 0 ? std::optional(TimeUtils::ParseTimestampToDateTime(received).year) : std::nullopt;
}

}
