#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"
#include "wire/enums/Club.h"
#include "wire/messages/Forward.h"

// What the club's forms offer and ask for: founding, editing, searching and donating.
namespace Korvane::ClubForms {

using BlackboardQueryUtils::StateValue;

inline constexpr StateValue<List<int>> WATCHER_DAYS{"/values/club/WATCHER_DAYS"};
inline constexpr StateValue<int> DEFAULT_WATCHER{"/values/club/WATCHER_DEFAULT_INDEX"};
inline constexpr StateValue<List<int>> MIN_PLAYER_LEVELS{"/values/club/MIN_PLAYER_LEVEL"};
inline constexpr StateValue<int> LONGEST_NAME{"/values/club/CLUB_NAME_MAX_LENGTH"};
inline constexpr StateValue<int> LONGEST_MESSAGE{"/values/club/CLUB_MOTD_MAX_LENGTH"};
inline constexpr StateValue<bool> ALLOWS_RESTRICTION{"/values/misc/ENABLE_CLUB_RESTRICTION"};
inline constexpr StateValue<int64_t> CREATION_COST{"/values/club/CREATION_COST"};

List<std::string> GetJoinTypeNames();
// The same behind "all", and the levels that a club can have.
List<std::string> GetSearchedJoinTypeNames();
List<int> GetClubLevels();
inline ClientModels::ClubJoinSearchType GetSearchedJoinType(int choice) {
    using enum ClientModels::ClubJoinSearchType;
    return choice == 1 ? PUBLIC : choice == 2 ? PRIVATE : ALL;
}

// The key of what the player reads when something lacks. Empty when all is well.
std::string FindFault(const std::string& name, const std::string& message, const std::string& symbol);
// As the server counts, in UTF-16: a letter of four bytes is two.
bool IsLongEnoughForSearch(const std::string& name);
std::string GetAnswer(int question);

// The slider counts today's donations, with those that are to come. It begins at the most that the player can pay.
int GetFirstDonation(int clubLevel, int givenToday);
// Shows it in the records of the club, of the player's membership and of the page. That may be of another club by now.
void TakeDonation(const ClientModels::ClubDonateResponse& answer, Ref<Blackboard> club, Ref<Blackboard> mine,
                  Ref<Blackboard> page);
// To what the player's row says.
void AddDonation(const BlackboardList& members, int64_t coins);

}
