#include "local/features/games/EarlyAccess.h"

#include "local/features/Doors.h"
#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/games/Slots.h"
#include "local/features/shop/Purchases.h"
#include "wire/messages/Lobby.h"

// Members play the machines that open next before their level does it, and each day some spins there for nothing. Those
// that they haven't played on their day wait in the inbox.
namespace Korvane::Local {

namespace {

const Json& MemberRules(const Call& call) { return call.catalogue["early_access"]; }
int64_t& MemberUntil(Call& call) { return call.player.Number("earlyAccess/until"); }
int64_t& MemberGrade(Call& call) { return call.player.Number("earlyAccess/grade"); }
int64_t GetLastMemberDay(Call& call) { return (std::max<int64_t>(MemberUntil(call), 1) - 1) / DAY; }
// The last day whose spins he has had.
int64_t& DayOfSpins(Call& call) {
    int64_t& day = call.player.Number("earlyAccess/day");
    return day = std::clamp<int64_t>(day, 0, GetLastMemberDay(call));
}
// By game, at which bet they are.
Json& BetsOfDay(Call& call) {
    Json& bets = call.player.Document("earlyAccess/bets");
    return bets.IsNull() ? bets = Json::Object() : bets;
}
int64_t GetSpinsOfADay(Call& call) {
    const Json& grades = call.catalogue.GetAnswer("LoginResponse")["values"]["earlyAccess"];
    return Whole(grades.Items().at(MemberGrade(call))["bonusSpinCount"]);
}

std::vector<const Json*> GetNextMachines(Call& call) {
    std::vector<const Json*> next;
    if (!IsOpen(call, LockedFeatureType::EARLY_ACCESS)) return next;
    for (const Json* const machine : GetMachinesInOrder(call))
        if (!IsOpenForGood(call, *machine) && std::ssize(next) < Whole(MemberRules(call)["machines"]))
            next.push_back(machine);
    return next;
}

int GetId(const Json& machine) { return static_cast<int>(Whole(machine["game"]["gameId"])); }

// Where a member has spins: at the next machines, and once there are too few, at those that open last.
std::vector<const Json*> GetMembersMachines(Call& call) {
    std::vector<const Json*> machines = GetNextMachines(call);
    const std::vector<const Json*> all = GetMachinesInOrder(call);
    for (auto each = all.rbegin(); each != all.rend(); ++each)
        if (std::ssize(machines) < Whole(MemberRules(call)["machines"]) && std::ranges::count(machines, *each) == 0)
            machines.push_back(*each);
    return machines;
}

// What is left of the last day, and all of those on which he hasn't come.
void SendUnplayedSpins(Call& call) {
    int64_t& last = DayOfSpins(call);
    if (last == 0 || Today(call) <= last) return;
    const int64_t yesterday = std::min(Today(call) - 1, GetLastMemberDay(call));
    const int64_t missed = std::max<int64_t>(yesterday - last, 0) * GetSpinsOfADay(call);
    const Json& letter = MemberRules(call)["letter"];
    const Json bets = std::exchange(BetsOfDay(call), Json::Object());
    for (const auto& [id, bet] : bets.Members()) {
        const int gameId = std::stoi(id);
        const auto spins =
            static_cast<int>(std::exchange(FreeSpinsLeft(call, FreeSpin::Bonus, gameId, Whole(bet)), 0) + missed);
        if (spins < 1) continue;
        LendGame(call, gameId);
        AddToInbox(call,
                   {.type = RewardType::GAME_SPIN,
                    .value = RewardInfoValueGameSpin{.gameId = gameId, .spinCount = spins, .bet = Whole(bet)}},
                   RewardCauseType::PURCHASE_BONUS_REWARD, letter["title"].Text(), letter["message"].Text());
    }
    last = std::max(last, yesterday);
}

// A machine that a new level brings nearer gets its spins at once.
void GiveDailySpins(Call& call) {
    if (Today(call) < DayOfSpins(call)) return;  // he has had them already, under a later date
    DayOfSpins(call) = Today(call);
    const int64_t count = GetSpinsOfADay(call);
    Json& bets = BetsOfDay(call);
    for (const Json* const machine : GetMembersMachines(call)) {
        const int gameId = GetId(*machine);
        if (bets.Find(std::to_string(gameId))) continue;
        const int64_t bet = FitBet(call, gameId, AtStakes(call, Whole(MemberRules(call)["bet"])));
        bets.Set(std::to_string(gameId), bet);
        FreeSpinsLeft(call, FreeSpin::Bonus, gameId, bet) += count;
    }
}

ItemResultEarlyAccess SellMembership(Call& call, Purchase&, const ItemDetailInfoEarlyAccess& item) {
    SendUnplayedSpins(call);
    MemberUntil(call) = std::max(MemberUntil(call), call.now) + Whole(MemberRules(call)["days"]) * DAY;
    MemberGrade(call) = item.grade;
    DayOfSpins(call) = Today(call);
    BetsOfDay(call) = Json::Object();
    GiveDailySpins(call);
    return {.grade = item.grade};
}

void TellMembership(Call& call, LoginResponse& login) {
    if (IsEarlyMember(call))
        login.earlyAccess = EarlyAccess{.isAvailable = true, .grade = static_cast<int>(MemberGrade(call))};
}

void TellNextMachines(Call& call, LobbyResponseV8& lobby) {
    SendUnplayedSpins(call);
    lobby.inboxList = GetInbox(call);
    std::vector<const Json*> machines = GetNextMachines(call);
    for (const Json* const machine : machines)
        for (Slot& slot : lobby.slotList)
            if (slot.gameId == GetId(*machine)) Made(slot.flags).status = SlotFlagStatusType::EARLY_ACCESS;
    if (IsEarlyMember(call)) {
        GiveDailySpins(call);
        // His level may have opened one of them meanwhile.
        for (const auto& [id, bet] : BetsOfDay(call).Members()) {
            const int gameId = std::stoi(id);
            if (const int64_t spins = FreeSpinsLeft(call, FreeSpin::Bonus, gameId, Whole(bet)))
                lobby.bonusSpinList.push_back({.gameId = gameId, .spinCount = static_cast<int>(spins)});
            const Json* const machine = call.catalogue.GetMachines().at(gameId);
            if (std::ranges::count(machines, machine) == 0) machines.push_back(machine);
        }
    }
    for (const Json* const machine : machines) lobby.vipSlotList.push_back(DescribeSlot(*machine));
}

const ItemKinds MEMBERSHIPS{{ItemType::EARLY_ACCESS, SellMembership}};
const Feature EARLY_ACCESS{{TellMembership}, {TellNextMachines}};

}

bool IsInEarlyAccess(Call& call, const Json& machine) {
    return std::ranges::count(GetNextMachines(call), &machine) > 0;
}

// To the end of his last day: the client learns of it as the next one begins.
bool IsEarlyMember(Call& call) { return Today(call) <= GetLastMemberDay(call); }

}
