/*
 * Turns the type of a challenge mission into its title and into the unit its progress is counted
 * in. One table for personal missions and one for club missions give a MissionKind with both, so a
 * type added in one place has the two together. The title is only the end of a key, which
 * GetMissionTitle completes and looks up in the string table. Club missions that match personal
 * ones borrow their kind from the personal table.
 */
#include "state/challenges/MissionTitles.h"

#include "core/text/StringTableUtils.h"
#include "core/text/StringUtility.h"
#include "engine/text/Utf8.h"
#include "state/Lists.h"
#include "wire/enums/Club.h"
#include "wire/enums/Event.h"

namespace Korvane::ChallengeUtils {

using BlackboardQueryUtils::ReadValue;

namespace {

using Personal = ClientModels::ChallengeMissionType;
using OfClub = ClientModels::ClubChallengeMissionType;

struct MissionKind {
    // Null marks a type without a title, which GetMissionTitle shows as UNKNOWN_MISSION.
    const char* title = nullptr;  // the end of its key; {0} is the kind of win
    MissionProgressType progress = MissionProgressType::NONE;
};

MissionKind GetKind(Personal type) {
    using enum Personal;
    using enum MissionProgressType;
    // clang-format off
    switch (type) {
    case WIN_ANY: case WIN_TARGETED: return {"WIN_COUNT", COUNT};
    case SPIN_ANY: case SPIN_TARGETED: return {"SPIN_COUNT", COUNT};
    case WIN_BIG_WIN_ANY: case WIN_BIG_WIN_TARGETED: return {"{0}_WIN", COUNT};
    case ENTER_FREE_SPIN_ANY: case ENTER_FREE_SPIN_TARGETED: return {"TRIGGER_FREE_GAME", COUNT};
    case WIN_CREDIT_MORE_THAN_ANY: case WIN_CREDIT_MORE_THAN_TARGETED: return {"SPIN_WIN", COIN};
    case ACHIEVE_TOTAL_WIN_CREDIT_ANY: case ACHIEVE_TOTAL_WIN_CREDIT_TARGETED: return {"TOTAL_WIN", COIN};
    case ACHIEVE_TOTAL_WIN_CREDIT_BY_BIG_WIN_ANY:
    case ACHIEVE_TOTAL_WIN_CREDIT_BY_BIG_WIN_TARGETED: return {"TOTAL_{0}_WIN", COIN};
    case ACHIEVE_TOTAL_WIN_CREDIT_BY_FREE_SPIN_ANY:
    case ACHIEVE_TOTAL_WIN_CREDIT_BY_FREE_SPIN_TARGETED: return {"TOTAL_FREE_GAME_WIN", COIN};
    case ACHIEVE_TOTAL_WAGER_CREDIT_ANY: return {"WAGER", COIN};
    case COLLECT_TIMEBONUS: return {"COLLECT_TIME_BONUS", COUNT};
    case COLLECT_LUCKY_SPINS: return {"LUCKY_SPIN", COUNT};
    case PURCHASE_ANY: return {"PURCHASE_COUNT", COUNT};
    case PURCHASE_PRICE_MORE_THAN: return {"PURCHASE_PAY", CURRENCY};
    case ACHIEVE_TOTAL_PURCHASE_PRICE: return {"PURCHASE_TOTAL_PAY", CURRENCY};
    case WATCH_VIDEO_ADS: return {"WATCH_VIDEO_ADS", COUNT};
    case CONNECT_FACEBOOK: return {"CONNECT_FACEBOOK", COUNT};
    case ADD_FRIENDS: return {"ADD_FRIENDS", COUNT};
    case JOIN_CLUB: return {"JOIN_CLUB", COUNT};
    case CONNECT_EMAIL: return {"CONNECT_EMAIL", COUNT};
    case VIP_CLUB: return {"CONNECT_VIP", COUNT};
    // Kinds that name no unit, like this one, keep MissionProgressType::NONE from the default of
    // the struct.
    case USE_GEM_MORE_THAN: return {"USE_GEM_MORE_THAN"};
    case ACHIEVE_TOTAL_WIN_CREDIT_ANY_WITH_BET_LIMIT: return {"LIMIT_WIN", COIN};
    case ACHIEVE_TOTAL_WAGER_CREDIT_ANY_WITH_BET_LIMIT: return {"LIMIT_WAGER", COIN};
    case SPIN_WITH_BET_LIMIT: return {"LIMIT_SPIN", COUNT};
    case LUCKY_FIVE_COLLECT_CARDS: return {"GET_CARDS"};
    case LUCKY_FIVE_COLLECT_WILD_CARDS: return {"GET_WILD_CARDS"};
    case COLLECTING_GAME_COLLECT_CHESTS: return {"GET_CHEST"};
    case COLLECTING_GAME_SCRATCH_SCRATCHER: return {"SCRATCH"};
    case HIDDEN_UNIVERSE_COLLECT_FINDERS: return {"GET_FINDERS"};
    case GEM_JACKPOT_SPIN: return {"SPIN_GOLD_TOWER"};
    default: return {};
    }
    // clang-format on
}

MissionKind GetKind(OfClub type) {
    using enum OfClub;
    using enum MissionProgressType;
    switch (type) {
    // Club totals in LP use the same COIN unit as totals of credits.
    case ACHIEVE_TOTAL_LP_ANY: return {"TOTAL_LP_ANY", COIN};
    case ACHIEVE_TOTAL_LP_TARGETED: return {"TOTAL_LP_TARGETED", COIN};
    case ACHIEVE_TOTAL_LP_BY_BIG_WIN_ANY:
    case ACHIEVE_TOTAL_LP_BY_BIG_WIN_TARGETED: return {"TOTAL_LP_{0}_WIN", COIN};
    case ACHIEVE_TOTAL_LP_BY_FREE_SPIN_ANY: return {"TOTAL_LP_FREE_GAMES", COIN};
    // Named here although they give the same as an unknown type: this keeps them from reaching the
    // default, which could lend them the title of a personal mission.
    case WIN_CREDIT_MORE_THAN_ANY:
    case WIN_CREDIT_MORE_THAN_TARGETED: return {};
    // The first eight, also where they are for one game, have the numbers of the personal ones.
    default: return static_cast<int>(type) % 10000 <= 8 ? GetKind(static_cast<Personal>(type)) : MissionKind();
    }
}

std::string GetMissionTitle(MissionKind kind, Blackboard* mission) {
    if (!kind.title) return std::string(UNKNOWN_MISSION);
    std::string key = std::string("POPUP_CHALLENGE_MISSION_") + kind.title;
    const auto winType = ReadValue<std::string>(mission, "winType");
    // This {0} is part of the key and has to be filled before the lookup, unlike the placeholders
    // of the text itself. With the winType "big", "TOTAL_{0}_WIN" leads to
    // POPUP_CHALLENGE_MISSION_TOTAL_BIG_WIN. Keys without {0} stay as they are.
    StringUtility::ReplaceAll(key, "{0}", winType.empty() ? "UNKNOWN" : ToUpper(winType));
    // Both numbers are passed for every kind, and the text takes what it needs.
    return StringTableUtils::GetGlobalText(
        key, {ReadValue<int64_t>(mission, "completeCount"), ReadValue<int64_t>(mission, "betLimit")});
}

}

std::string GetChallengeMissionTitle(Blackboard* mission) {
    return GetMissionTitle(GetKind(ReadValue(mission, "missionType", Personal::UNKNOWN)), mission);
}

std::string ClubChallengeMissionTypeToText(Blackboard* mission) {
    const OfClub type = ReadValue(mission, "missionType", OfClub::UNKNOWN);
    // Missions about a bonus game are titled with the bonus's own name from the mission and skip
    // the string table. Only their title is special: their progress type still comes from GetKind.
    if (type == OfClub::WIN_BONUS_GAME_TARGETED || type == OfClub::ACHIEVE_TOTAL_WIN_CREDIT_BY_BONUS_TARGETED)
        return ReadValue(mission, "bonusName", std::string(UNKNOWN_MISSION));
    return GetMissionTitle(GetKind(type), mission);
}

// The overloads choose the table by the enum's type, so a club mission's number must not be passed
// as a personal one.
MissionProgressType ChallengeMissionTypeToProgressType(Personal type) { return GetKind(type).progress; }
MissionProgressType ChallengeMissionTypeToProgressType(OfClub type) { return GetKind(type).progress; }

}
