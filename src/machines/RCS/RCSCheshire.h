#pragma once

#include "machines/RCS/RCSSymbols.h"
#include "slot/machine/FeatureStep.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/bonus/JackpotBonus.h"

namespace ZaruDovido::Slot::RCS {

constexpr int COLUMNS = 5, MAIN_ROWS = 4, MOST_LEVEL = 4;

// The cat adds coins to a spin, and then rows above it, one a level. The coins pay from the left, as far as each column
// has a coin or a wild. The steps stand beside it.
class RCSCheshireFeature : public MachineFeature {
    OBJECT(RCSCheshireFeature)

    Ref<ReelWindow> board;   // with all rows that may come; the row of a level is MOST_LEVEL less that level
    Ref<ReelWindow> merged;  // whole reels again, as tall as the board has grown
    Ref<SceneObject> expectation;
    Ref<JackpotBonus> jackpot;
    SceneEvent<bool> onChanged;  // whether it is under way

    int level = 0;
    SymbolList nextSymbols;  // of the board's reels

    // A coin of the server, whose row counts from the top of those in play in the end.
    struct Prize {
        Cell cell;
        int type;
    };
    // These read the result, also before it is open, and throw std::out_of_range for one that doesn't fit.
    int GetFinalLevel() const;
    std::vector<Prize> GetPrizes() const;
    List<int> GetRow(int ofLevel) const;

    // Of the whole reels, from the left: so many have a coin or a wild.
    int CountLinkedColumns() const;

    Routine OnResult() override;
    Routine BeforeStop() override;
    Routine AfterStop() override;
    Routine PlayBonus() override;
    void OnTurnEnd() override;
    void OnNextColumn(int column);

private:
    Blackboard& result() const;
    Routine Step(std::string_view controller, std::string_view action);
    Routine PlayLevel();
    void StirNewRow() const;
    Routine Pay();
    void SetPlaying(bool isPlaying);

    bool isExpected = false;  // the reels that stop bring its coins
};

class RCSCheshireStep : public FeatureStep {
    OBJECT(RCSCheshireStep)

    // Of its two events, without their last word.
    static std::string NameOf(std::string_view controller, std::string_view action) {
        return fmt::format("Cheshire{}Controller_{}", controller, action);
    }

protected:
    RCSCheshireStep(std::string_view controller, std::string_view action) : FeatureStep(NameOf(controller, action)) {}

    RCSCheshireFeature& feature() const { return *Ref(Get<RCSCheshireFeature>()); }
    // Column by column.
    std::vector<Ref<BaseSymbol>> FindCoins() const { return flow().reels().FindShown(SymbolAttribute::Scatter2); }
};

}
