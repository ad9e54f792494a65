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

int64_t& DailySpinsAt(Call& call, int gameId) {
    const int64_t bet = FitBet(call, gameId, AtStakes(call, Whole(MemberRules(call)["bet"])));
    return FreeSpinsLeft(call, FreeSpin::Bonus, gameId, bet);
}

void GiveDailySpins(Call& call) {
    const Json& grades = call.catalogue.GetAnswer("LoginResponse")["values"]["earlyAccess"];
    const int64_t count = Whole(grades.Items().at(MemberGrade(call))["bonusSpinCount"]);
    for (const Json* const machine : GetNextMachines(call)) DailySpinsAt(call, GetId(*machine)) = count;
    DayOfSpins(call) = Today(call);
}

ItemResultEarlyAccess SellMembership(Call& call, Purchase&, const ItemDetailInfoEarlyAccess& item) {
    MemberUntil(call) = std::max(MemberUntil(call), call.now) + Whole(MemberRules(call)["days"]) * DAY;
    MemberGrade(call) = item.grade;
    GiveDailySpins(call);
    return {.grade = item.grade};
}

void TellMembership(Call& call, LoginResponse& login) {
    if (IsEarlyMember(call))
        login.earlyAccess = EarlyAccess{.isAvailable = true, .grade = static_cast<int>(MemberGrade(call))};
}

void TellNextMachines(Call& call, LobbyResponseV8& lobby) {
    if (IsEarlyMember(call) && BeginsAnew(DayOfSpins(call), Today(call))) GiveDailySpins(call);
    for (const Json* const machine : GetNextMachines(call)) {
        lobby.vipSlotList.push_back(DescribeSlot(*machine));
        if (const int64_t spins = IsEarlyMember(call) ? DailySpinsAt(call, GetId(*machine)) : 0)
            lobby.bonusSpinList.push_back({.gameId = GetId(*machine), .spinCount = static_cast<int>(spins)});
    }
    for (Slot& slot : lobby.slotList)
        if (std::ranges::count(lobby.vipSlotList, slot.gameId, &Slot::gameId) > 0)
            Made(slot.flags).status = SlotFlagStatusType::EARLY_ACCESS;
}

const ItemKinds MEMBERSHIPS{{ItemType::EARLY_ACCESS, SellMembership}};
const Feature EARLY_ACCESS{{TellMembership}, {TellNextMachines}};

}

bool IsInEarlyAccess(Call& call, const Json& machine) {
    return std::ranges::count(GetNextMachines(call), &machine) > 0;
}

bool IsEarlyMember(Call& call) { return call.now < MemberUntil(call); }

}
