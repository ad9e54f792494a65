#include "local/features/games/EarlyAccess.h"

#include "local/features/Doors.h"
#include "local/features/Levels.h"
#include "local/features/games/Slots.h"
#include "local/features/shop/Purchases.h"
#include "wire/messages/Lobby.h"

// Members play the machines that open next before their level does it, and each day some spins there for nothing.
namespace Korvane::Local {

namespace {

const Json& MemberRules(const Call& call) { return call.catalogue["early_access"]; }
int64_t& MemberUntil(Call& call) { return call.player.Number("earlyAccess/until"); }
int64_t& MemberGrade(Call& call) { return call.player.Number("earlyAccess/grade"); }
int64_t& DayOfSpins(Call& call) { return call.player.Number("earlyAccess/day"); }

std::vector<const Json*> GetNextMachines(Call& call) {
    std::vector<const Json*> next;
    if (!IsOpen(call, LockedFeatureType::EARLY_ACCESS)) return next;
    for (const Json* const machine : GetMachinesInOrder(call))
        if (!MayEnter(call, *machine) && std::ssize(next) < Whole(MemberRules(call)["machines"]))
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

// By game, at which bet the player has today's spins. Those of the day before are over.
Json& BetsOfToday(Call& call) {
    Json& bets = call.player.Document("earlyAccess/bets");
    if (!BeginsAnew(DayOfSpins(call), Today(call)) && !bets.IsNull()) return bets;
    for (const auto& [gameId, bet] : bets.Members())
        FreeSpinsLeft(call, FreeSpin::Bonus, std::stoi(gameId), Whole(bet)) = 0;
    return bets = Json::Object();
}

// A machine that a new level brings nearer gets its spins at once.
void GiveDailySpins(Call& call) {
    const Json& grades = call.catalogue.GetAnswer("LoginResponse")["values"]["earlyAccess"];
    const Json& count = grades.Items().at(MemberGrade(call))["bonusSpinCount"];
    Json& bets = BetsOfToday(call);
    for (const Json* const machine : GetMembersMachines(call)) {
        const int gameId = GetId(*machine);
        if (bets.Find(std::to_string(gameId))) continue;
        const int64_t bet = FitBet(call, gameId, AtStakes(call, Whole(MemberRules(call)["bet"])));
        bets.Set(std::to_string(gameId), bet);
        FreeSpinsLeft(call, FreeSpin::Bonus, gameId, bet) = Whole(count);
    }
}

ItemResultEarlyAccess SellMembership(Call& call, Purchase&, const ItemDetailInfoEarlyAccess& item) {
    MemberUntil(call) = std::max(MemberUntil(call), call.now) + Whole(MemberRules(call)["days"]) * DAY;
    MemberGrade(call) = item.grade;
    DayOfSpins(call) = 0;
    GiveDailySpins(call);
    return {.grade = item.grade};
}

void TellMembership(Call& call, LoginResponse& login) {
    if (IsEarlyMember(call))
        login.earlyAccess = EarlyAccess{.isAvailable = true, .grade = static_cast<int>(MemberGrade(call))};
}

void TellNextMachines(Call& call, LobbyResponseV8& lobby) {
    std::vector<const Json*> machines = GetNextMachines(call);
    for (const Json* const machine : machines)
        for (Slot& slot : lobby.slotList)
            if (slot.gameId == GetId(*machine)) Made(slot.flags).status = SlotFlagStatusType::EARLY_ACCESS;
    if (IsEarlyMember(call)) {
        GiveDailySpins(call);
        // His level may have opened one of them meanwhile.
        for (const auto& [id, bet] : BetsOfToday(call).Members()) {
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

bool IsEarlyMember(Call& call) { return call.now < MemberUntil(call); }

}
