/*
 * Turns what the player does into steps of missions. Deeds, turns among them, go through Tell to
 * the registered rules, in the order in which they were registered. GetStep says how far a deed
 * brings a mission, by the terms that MissionTerms has read from messages: a turn is judged by its
 * machine, bet and wins, anything else by the table of errands. RaiseTargets fits the amounts of a
 * mission to the player's level.
 */
#include "local/features/Missions.h"

#include "local/features/Levels.h"
#include "local/features/Turns.h"
#include "local/features/league/League.h"
#include "local/rounds/Rounds.h"

namespace Korvane::Local {

namespace {

std::vector<void (*)(Call&, const Deed&)>& AllDeedRules() {
    // A static inside the function exists from the first call on, so DeedRules that are static
    // objects in other files can register at start-up, in whatever order the files are
    // initialized.
    static std::vector<void (*)(Call&, const Deed&)> rules;
    return rules;
}

void TellTurn(Call& call) { Tell(call, {Deed::TURN}); }

const TurnRule TURNS_PLAYED{nullptr, TellTurn};

bool IsBigWin(const Call::Turn& turn, std::string_view winType) {
    // Kept in a local because bets points into it.
    const Json multipliers = Rounds::GetWinMultipliers();
    const Json* const bets = multipliers.Find(winType);
    // Whole division: if 10 bets are asked for, 950 won at a bet of 100 count as 9 and fall short.
    // An unknown winType is no big win.
    return bets && turn.win > 0 && turn.win / turn.bet >= Whole(*bets);
}

// Of the coins that a turn has won, those that a mission counts.
int64_t GetCountedWin(const Call::Turn& turn, std::string_view type, const MissionTerms& mission) {
    if (type.ends_with("_BY_BIG_WIN")) return IsBigWin(turn, mission.winType) ? turn.win : 0;
    if (type.ends_with("_BY_FREE_SPIN")) return turn.freeSpinWin;
    if (type.ends_with("_BY_BONUS")) return turn.bonusWin;
    return turn.win;
}

int64_t GetTurnStep(const Call& call, const MissionTerms& mission) {
    const Call::Turn& turn = call.turn;
    // A gameId of 0 stands for any machine. The bet limit holds for each type, whether its name
    // speaks of one or not.
    if ((mission.gameId != 0 && mission.gameId != turn.gameId) || turn.bet < mission.betLimit) return 0;
    std::string_view type = mission.type;
    // Each ending is cut at most once, in this order: SPIN_ANY_WITH_BET_LIMIT becomes SPIN, but
    // SPIN_WITH_BET_LIMIT_ANY would keep its limit and match nothing below.
    for (const std::string_view end : {"_WITH_BET_LIMIT", "_ANY", "_TARGETED"})
        if (type.ends_with(end)) type.remove_suffix(end.size());
    if (type == "SPIN") return 1;
    if (type == "WIN") return turn.win > 0;
    if (type == "WIN_BIG_WIN") return IsBigWin(turn, mission.winType);
    if (type == "WIN_CREDIT_MORE_THAN") return turn.win >= mission.least;
    if (type == "WIN_BONUS_GAME") return turn.bonusWin > 0;
    if (type == "ENTER_FREE_SPIN") return turn.freeSpinSeries;
    if (type == "ACHIEVE_TOTAL_WAGER_CREDIT") return turn.bet;
    // Only the beginning is compared, as GetCountedWin still needs an ending such as _BY_BONUS.
    if (type.starts_with("ACHIEVE_TOTAL_WIN_CREDIT")) return GetCountedWin(turn, type, mission);
    if (type.starts_with("ACHIEVE_TOTAL_LP")) return GetLeaguePoints(call, GetCountedWin(turn, type, mission));
    return 0;
}

struct Errand {
    std::string_view type;
    Deed::Kind kind;
    bool countsAmount = false;
};

// One deed can serve several types: a purchase is one step for PURCHASE_ANY, but its whole amount
// for USD_SPEND. A type that isn't listed gets steps from turns at most.
constexpr Errand ERRANDS[] = {
    {"COLLECT_TIMEBONUS", Deed::TIME_BONUS},
    {"COLLECT_LUCKY_SPINS", Deed::LUCKY_SPIN},
    {"PURCHASE_ANY", Deed::PURCHASE},
    {"PURCHASE_PRICE_MORE_THAN", Deed::PURCHASE},
    {"ACHIEVE_TOTAL_PURCHASE_PRICE", Deed::PURCHASE, true},
    {"USD_SPEND", Deed::PURCHASE, true},
    {"USE_GEM_MORE_THAN", Deed::GEMS_SPENT, true},
    {"GEM_SPEND", Deed::GEMS_SPENT, true},
    {"WATCH_VIDEO_ADS", Deed::AD},
    {"WATCH_AD", Deed::AD},
    {"ADD_FRIENDS", Deed::FRIEND, true},
    {"JOIN_CLUB", Deed::CLUB},
    {"CONNECT_EMAIL", Deed::EMAIL},
    {"CONNECT_FACEBOOK", Deed::FACEBOOK},
    {"LEVEL_UP_TARGET", Deed::LEVEL, true},
    {"LOGIN_DAYS", Deed::LOGIN_DAY},
    {"GEM_JACKPOT_SPIN", Deed::TOWER_SPIN},
    {"LUCKY_FIVE_COLLECT_CARDS", Deed::LUCKY_FIVE_CARD},
    {"COLLECTING_GAME_COLLECT_CHESTS", Deed::CHEST},
    {"COLLECTING_GAME_SCRATCH_SCRATCHER", Deed::SCRATCH_CARD},
    {"HIDDEN_UNIVERSE_COLLECT_FINDERS", Deed::FINDERS, true},
};

}

DeedRule::DeedRule(void (*onDeed)(Call&, const Deed&)) { AllDeedRules().push_back(onDeed); }

void Tell(Call& call, const Deed& deed) {
    for (const auto onDeed : AllDeedRules()) onDeed(call, deed);
}

// What a message lacks stays as it was, so the terms can be gathered from several messages. If
// both targets are there, targetPrice wins.
void MissionTerms::Read(const AnyMessage& info) {
    if (const auto* const id = FindField<int32_t>(info, "gameId")) gameId = *id;
    if (const auto* const name = FindField<std::string>(info, "winType")) winType = *name;
    if (const auto* const limit = FindField<int64_t>(info, "betLimit")) betLimit = *limit;
    for (const char* const target : {"targetCredit", "targetPrice"})
        if (const auto* const amount = FindField<int64_t>(info, target)) least = *amount;
}

// To be applied only once to a mission, as the result looks like any other: at a growth of 150,
// 1000 become 1500, and a second time 2250. League points and prices keep their targets.
Json RaiseTargets(const Call& call, Json mission) {
    if (mission["missionType"].Text().starts_with("ACHIEVE_TOTAL_W"))  // of what is won or wagered
        mission.Set("completeCount", AtStakes(call, Whole(mission["completeCount"])));
    for (const char* const terms : {"info", "progressExtraData"})
        for (const char* const least : {"targetCredit", "betLimit"}) {
            // A copy is changed and put back. It is taken anew for each amount, so that raising
            // betLimit keeps the targetCredit raised before it.
            Json info = mission[terms];
            const Json* const amount = info.Find(least);
            if (!amount) continue;
            info.Set(least, AtStakes(call, Whole(*amount)));
            mission.Set(terms, std::move(info));
        }
    return mission;
}

int64_t GetStep(const Call& call, const Deed& deed, const MissionTerms& mission) {
    if (deed.kind == Deed::TURN) return GetTurnStep(call, mission);
    const auto errand = std::ranges::find(ERRANDS, mission.type, &Errand::type);
    // An amount equal to the least is enough: if that is 500, a purchase of 499 gives 0, and one
    // of 500 gives 1, or 500 where the amount counts.
    if (errand == std::end(ERRANDS) || errand->kind != deed.kind || deed.amount < mission.least) return 0;
    return errand->countsAmount ? deed.amount : 1;
}

}
