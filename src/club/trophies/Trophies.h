#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"

namespace Korvane {

enum class TrophiesType { LEAGUE, CHALLENGE, POKER_MASTERS };
ENUM_NAMES(TrophiesType, LEAGUE, CHALLENGE, POKER_MASTERS)
inline constexpr TrophiesType TROPHIES_TYPES[] = {TrophiesType::LEAGUE, TrophiesType::CHALLENGE,
                                                  TrophiesType::POKER_MASTERS};

enum class Medal { Gold, Silver, Bronze, None };

// What a club has reached in a week.
struct ClubTrophySimpleInfo {
    TrophiesType type = TrophiesType::LEAGUE;
    int tier = 0;
    // Its place in the league from 0, the days on which it has finished the challenge, or its place at poker from 1.
    int64_t rank = -1;
    int season = 0;

    // Of a ClubTrophyInfo or a VuzerOzuzeviClubTrophy. Without one it has no medal.
    static ClubTrophySimpleInfo Of(TrophiesType type, Blackboard* record);
    Medal GetMedal() const;
};

// Whether the server has trophies of that kind.
bool IsTrophyAvailable(TrophiesType type);
// As elements are named for it: "Vuzer Ozuzevi".
std::string_view GetTrophyElementName(TrophiesType type);
// Of such a record's week, or else of when it was received. None where it tells neither.
std::optional<int> GetTrophyYear(Blackboard* record);

}
