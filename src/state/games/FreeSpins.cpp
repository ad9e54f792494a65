/*
 * Counts and changes the free spins of both kinds with one set of steps, driven by a small table
 * of names for each kind. The public functions choose the kind and pass on the caller's list.
 * AddGameSpinCount also brings the counts per bet up to date for a player who is in that game, and
 * sends the events that announce the change.
 */
#include "state/games/FreeSpins.h"

#include "blackboard/MainBlackboard.h"
#include "events/EventSender.h"
#include "state/Screens.h"
#include "state/games/Bets.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;

namespace {

constexpr std::string_view GAME_ID = "gameId";

// Where the main blackboard keeps one kind of spins.
struct SpinKind {
    // The key of the list on the main blackboard, the name given to a new entry, and the field of
    // the entry that holds its number.
    std::string_view list, info, count;

    // Entries of 3 and 4 for one game make 7.
    int Sum(int gameId, const BlackboardList& spins) const {
        int sum = 0;
        for (Blackboard* const entry : spins)
            if (ReadValue<int>(entry, GAME_ID) == gameId) sum += ReadValue<int>(entry, count);
        return sum;
    }

    void Update(int gameId, int spinCount, bool reset, const BlackboardList& spins) const {
        // Only the first entry changes: adding 5 to entries of 3 and 4 leaves 8 and 4.
        if (Blackboard* const entry = FindElement(spins, GAME_ID, gameId))
            return SetOrCreateValue(entry, count, reset ? spinCount : ReadValue<int>(entry, count) + spinCount);
        Blackboard* const added = CreateBlackboard(std::string(info));
        SetOrCreateValue(added, GAME_ID, gameId);
        SetOrCreateValue(added, count, spinCount);
        // A new entry goes to the main blackboard's list, even when the caller passed a list of
        // its own to search.
        AddToBlackboardList(MainBlackboard::Get(), list, added);
    }
};
constexpr SpinKind GAME_SPINS{"totalGameSpinCountList", "GameSpinInfo", "totalSpinCountOfGame"};
constexpr SpinKind BONUS_SPINS{"bonusSpinList", "BonusSpinInfo", "spinCount"};

}

int GetGameSpinTotalCount(int gameId, const BlackboardList& gameSpinList) {
    return GAME_SPINS.Sum(gameId, gameSpinList);
}
int GetBonusSpinTotalCount(int gameId, const BlackboardList& gameSpinList) {
    return BONUS_SPINS.Sum(gameId, gameSpinList);
}

int64_t GetBonusSpinEndTimestamp(int gameId) {
    return ReadValue<int64_t>(FindElement(GetBonusSpinList(), GAME_ID, gameId), "endTimestamp");
}

void UpdateGameSpinCount(int gameId, int spinCount, bool reset, const BlackboardList& gameSpinList) {
    GAME_SPINS.Update(gameId, spinCount, reset, gameSpinList);
}
void AddGameSpinCount(int gameId, int spinCount, int64_t bet) {
    UpdateGameSpinCount(gameId, spinCount, false);
    const bool isHere = IsIngame() && GetIngameID() == gameId;
    // The pointer stays null unless the player is in this game and it has a count for the bet.
    // Otherwise only the total by game grows.
    if (const int* const left = isHere ? GameSpinsByBet().Find(bet) : nullptr) {
        UpdateBonusSpinCountPerBet(bet, *left + spinCount, GameSpinsByBet.path);
        EventSender::SendGlobalMetaEvent({ON_GAIN_SPINS_HERE});
    }
    // Sent in either case, after the counts are stored, so that whoever reads them on this event
    // gets the new ones.
    EventSender::SendGlobalMetaEvent({"UpdateLobbySlotInfo", 0, gameId});
}
void UpdateBonusSpinCount(int gameId, int spinCount, bool reset, const BlackboardList& gameSpinList) {
    BONUS_SPINS.Update(gameId, spinCount, reset, gameSpinList);
}

}
