#include "state/metagames/LuckySpin.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "state/rules/FreebieLevelUtils.h"
#include "wire/messages/Forward.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;

void CreateLuckySpinReelStripsBB() {
    Blackboard* const sequence = CreateBlackboard("reelSequenceList");
    const auto addStrip = [sequence](const char* name, const List<int>& strip) {
        Blackboard* const reel = CreateBlackboard(name);
        SetOrCreateValue(reel, LIST_WRAPPER_KEY, strip);
        AddToBlackboardList(sequence, "reelSequenceList", reel);
    };
    addStrip("gameIdReel", StateValue<List<int>>{"/gameSpinReel/gameIdReel"}());
    addStrip("spinCountReel", StateValue<List<int>>{"/gameSpinReel/spinCountReel"}());
    addStrip("betScaleReel",
             CalculateFreebieLuckySpinMultiplierBet(StateValue<List<int>>{"/gameSpinReel/betScaleReel"}()));

    Blackboard* const game = GetOrCreateBlackboard(ContentBlackboard::Get(), "game");
    SetOrCreateValue(game, "gameType", ClientModels::GameType::SLOT_MACHINE);
    AddToBlackboardList(game, "reelSetList", sequence);
}

List<int> CalculateFreebieLuckySpinMultiplierBet(const List<int>& baseBetList) {
    auto bets = List<int>::Empty();
    for (const int bet : baseBetList)
        bets.push_back(static_cast<int>(
            FreebieLevelUtils::GetLevelMultiplierNumeratorValue(bet, FreebieLevelUtils::FreebieType::LUCKY_SPIN)));
    return bets;
}

}
