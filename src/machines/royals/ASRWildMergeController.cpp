/*
 * Before the wins are shown, finds the reels that are full of wilds and has one symbol on each
 * play the merged look. Only reels from the left up to the highest hit count are looked at, so a
 * spin without wins leaves at once.
 */
#include "blackboard/BlackboardUtils.h"
#include "slot/engine/records/SymbolMask.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::ASR {  // royals

namespace {

// Wilds that fill a reel become a single tall one, as far as the longest win reaches.
class ASRWildMergeController : public MachineFeature {
    OBJECT(ASRWildMergeController)

    float wildMergeAnimationTime = 0.8f;

    Routine BeforeWins() override {
        int reach = 0;
        for (const SymbolWin& win : BlackboardUtils::FindValue<List<SymbolWin>>("./spin/winList"))
            reach = std::max(reach, win.hitCount);
        bool merges = false;
        // |= calls Merge for each of these columns, where || would skip those after the first that
        // merges.
        for (int column = 0; column < reach; ++column) merges |= Merge(column);
        if (!merges) co_return;
        GSManager::Play("Wild Merge");
        co_await PauseUnlessPressed(this, wildMergeAnimationTime);
    }

private:
    // The one in the middle shows it.
    bool Merge(int column) const {
        std::vector<Ref<BaseSymbol>> wilds;
        flow().reels().machine().GetReel(column).VisitVisible([&](BaseSymbol& symbol) {
            if (SymbolMask::HasWild(*symbol.symbolInfo)) wilds.emplace_back(&symbol);
        });
        if (std::ssize(wilds) < flow().reels().data().row) return false;
        // Of 3 wilds this takes index 1, of 4 index 2.
        wilds[wilds.size() / 2]->Play("WildMerge");
        return true;
    }
};
DESCRIBE(ASRWildMergeController, MachineFeature, FIELDS(wildMergeAnimationTime))

}

}
