/*
 * Provides the reels of the lucky spin and applies what it wins. GetReels supplies the strips,
 * with bets scaled to the player's level, and CreateLuckySpinReelStripsBB wraps them for the open
 * game. Afterwards Take books the cooltime and the free spins. TakeCoins may follow with the same
 * result to trade those spins for coins; it takes away what Take has added, so it must not run
 * without it.
 */
#include "state/metagames/LuckySpin.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "state/PlayerRecord.h"
#include "state/games/FreeSpins.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/FreebieLevelUtils.h"
#include "wire/messages/Play.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;

void CreateLuckySpinReelStripsBB() {
    Blackboard* const sequence = CreateBlackboard("reelSequenceList");
    const List<List<int>> strips = LuckySpin::GetReels();
    // The names are paired with the strips by position, so this order must match that of GetReels:
    // games, spins, bets.
    for (size_t i = 0; const char* const name : {"gameIdReel", "spinCountReel", "betScaleReel"}) {
        Blackboard* const reel = CreateBlackboard(name);
        SetOrCreateValue(reel, LIST_WRAPPER_KEY, strips[i++]);
        AddToBlackboardList(sequence, "reelSequenceList", reel);
    }

    Blackboard* const game = GetOrCreateBlackboard(ContentBlackboard::Get(), "game");
    SetOrCreateValue(game, "gameType", ClientModels::GameType::SLOT_MACHINE);
    AddToBlackboardList(game, "reelSetList", sequence);
}

List<int> CalculateFreebieLuckySpinMultiplierBet(const List<int>& baseBetList) {
    auto bets = List<int>::Empty();
    // Gives one bet for each base bet in the same order, so positions on the reel stay the same.
    for (const int bet : baseBetList)
        bets.push_back(static_cast<int>(
            FreebieLevelUtils::GetLevelMultiplierNumeratorValue(bet, FreebieLevelUtils::FreebieType::LUCKY_SPIN)));
    return bets;
}

}

namespace Korvane::LuckySpin {

using namespace BlackboardQueryUtils;

bool IsNext() {
    const int needed = StateValue<int>{"/values/gameSpin/consecutiveMax"}();
    // A maximum of 0 or less has to be ruled out, or a count of 0 would already satisfy the
    // comparison. With a maximum of 3, the answer is true from a count of 3 on.
    return StateValue<bool>{"/values/misc/ENABLE_LUCKY_SPIN"}() && needed > 0 &&
           StateValue<int>{"/me/timebonusConsecutive"}() >= needed;
}

List<List<int>> GetReels() {
    constexpr StateValue<List<int>> GAMES{"/gameSpinReel/gameIdReel"}, SPINS{"/gameSpinReel/spinCountReel"},
        BETS{"/gameSpinReel/betScaleReel"};
    return {GAMES(), SPINS(), CalculateFreebieLuckySpinMultiplierBet(BETS())};
}

void TakeCooltime(const ClientModels::GameSpinCollectFreeResponse& answer) {
    SetIfThere("/me/timebonusConsecutive", answer.timebonusConsecutive);
    SetIfThere("/timeBonusCooltime", answer.timeBonusCooltime);
    SetIfThere("/lastCollectTimestamp", answer.lastCollectTimestamp);
    UpdateVIPLoungeInfo(answer.vipLoungeInfo, answer.serverTime);
}

void Take(const ClientModels::GameSpinCollectFreeResponse& answer) {
    TakeCooltime(answer);
    // An answer without a result still updates the cooltime above.
    if (const auto& result = answer.gameSpinResult) AddGameSpinCount(result->gameId, result->addedSpinCount);
}

void TakeCoins(const ClientModels::GameSpinResult& result) {
    // Undoes the booking in Take: if it added 10 spins for this game, these 10 go again before the
    // coins are added.
    AddGameSpinCount(result.gameId, -result.addedSpinCount);
    AddCoins(result.collectCoinCredit);
}

}
