/*
 * Decides from which level features, machines and higher bets are open to a player. Two things are
 * kept with him: whether he is exempt from the doors of machines and features, settled once at a
 * login, and the coins he came with, which lift doors of bets. GetDoor is the one source for
 * levels, and what is told at login and after a spin goes through it. MayBet builds on
 * GetBetDoors, so a bet is judged by the same doors that are told.
 */
#include "local/features/Doors.h"

#include "local/features/metagames/VipLounge.h"

namespace Korvane::Local {

namespace {

constexpr int FIRST_LEVEL = 1;
constexpr int64_t COINS_FOR_A_BET = 400;

int64_t& CoinsAtDoor(const Call& call) { return call.player.Number("doors/coins"); }
int64_t& KeepsAll(Call& call) { return call.player.Number("doors/keepsAll"); }

const Json& GetFeatureLevels(const Call& call) {
    return call.catalogue.GetAnswer("LoginResponse")["values"]["featureUnlockLevel"];
}

void TellDoors(Call& call, LoginResponse& login) {
    // The count is 0 just once, so the exemption is decided at the first login that comes through
    // here and stays. A loginCount above 1 at that moment means that he had played before.
    if (call.player.Number("doors/areKnown")++ == 0) KeepsAll(call) = call.player.me.loginCount > 1;
    for (auto& [feature, level] : Made(login.values).featureUnlockLevel) {
        const auto type = static_cast<LockedFeatureType>(feature);
        level = GetDoor(call, type);
        if (!IsOpen(call, type)) login.lockedFeatureList.push_back(type);
    }
}

void TellOpened(Call& call, SlotSpinResponseV3& spin) {
    for (const auto& [feature, _] : GetFeatureLevels(call).Members()) {
        const auto type = static_cast<LockedFeatureType>(std::stoi(feature));
        // Names what this turn has opened: from level 9 to 12, doors at 10 and 12 are told, one at
        // 9 is not. The keys have to be numbers, as std::stoi throws for others.
        if (call.turn.levelBefore < GetDoor(call, type) && IsOpen(call, type)) spin.featureUnlockList.push_back(type);
    }
}

const Feature DOORS{{TellDoors}, {TellOpened}};

}

int GetDoor(Call& call, LockedFeatureType feature) {
    const Json& level = GetFeatureLevels(call)[std::to_string(static_cast<int>(feature))];
    return KeepsAll(call) ? FIRST_LEVEL : static_cast<int>(Whole(level));
}

int GetDoor(Call& call, const Json& machine) {
    if (KeepsAll(call)) return FIRST_LEVEL;
    const Json& title = machine["game"]["gameTitle"];
    int level = FIRST_LEVEL;
    // The place of a row is its level: a title in the third row opens at level 3, and an empty row
    // still counts. A machine in none of the rows goes by its own "minLevel".
    for (const Json& row : call.catalogue["doors"]["machines"].Items()) {
        if (std::ranges::count(row.Items(), title) > 0) return level;
        ++level;
    }
    return static_cast<int>(Whole(machine["game"]["minLevel"]));
}

std::vector<const Json*> GetMachinesInOrder(const Call& call) {
    std::vector<const Json*> machines;
    for (const Json& row : call.catalogue["doors"]["machines"].Items())
        for (const Json& title : row.Items()) machines.push_back(&call.catalogue["machines/" + title.Text()]);
    // Machines without a row come last. They are compared by address, which works because the list
    // holds pointers into the catalogue, not copies.
    for (const auto& [_, machine] : call.catalogue.GetMachines())
        if (std::ranges::count(machines, machine) == 0) machines.push_back(machine);
    return machines;
}

MessageList<GamePlayRestriction> GetBetDoors(const Call& call, const Json& machine) {
    const Json& own = machine["restrictions"];
    MessageList<GamePlayRestriction> doors;
    // A machine's own restrictions replace the general ones entirely. With 40,000 coins at the
    // door, 40,000 / 400 = 100, so doors with a minBet up to 100 fall away. Coins won since then
    // don't count.
    for (const Json& each : (own.Items().empty() ? call.catalogue["bets"]["restrictions"] : own).Items())
        if (const auto door = FromJson<GamePlayRestriction>(each); door.minBet > CoinsAtDoor(call) / COINS_FOR_A_BET)
            doors.push_back(door);
    return doors;
}

void NoteCoinsAtDoor(Call& call) { CoinsAtDoor(call) = call.player.me.credit; }

bool MayBet(Call& call, const Json& machine, int64_t bet) {
    // The lowest bet behind a door that his level doesn't open. Without such a door it stays at
    // the maximum, which no usual bet reaches.
    int64_t open = std::numeric_limits<int64_t>::max();
    for (const GamePlayRestriction& door : GetBetDoors(call, machine))
        if (call.player.me.level < door.minLevel) open = std::min(open, door.minBet);
    // Counts the closed bets up to the wished one. With bets of 100, 200, 500 and 1000 and a door
    // at 200, a bet of 500 needs two bets from the lounge.
    const auto above = std::ranges::count_if(
        machine["bets"].Items(), [&](const Json& each) { return Whole(each) >= open && Whole(each) <= bet; });
    return above <= GetLoungeBets(call);
}

}
