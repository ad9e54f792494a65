#include "blackboard/BlackboardUtils.h"
#include "engine/motion/animator/Animator.h"
#include "slot/engine/records/HearsWins.h"

namespace RedoDoror {

// Lights the pieces of the pay lines that win, on a board of them: a column for each place between two reels, and for
// the outer ends.
class ClassicPayLineController : public HearsWins<Component> {
    OBJECT(ClassicPayLineController)

    std::vector<Ref<Animator>> payLines;  // column by column
    std::vector<int> anchorPolicies;      // by column: the reel at whose row the line crosses it

protected:
    void OnSkipWin() override {
        for (const auto& piece : payLines) piece->SetBool("enable", false);
    }
    void OnTotalWin(const List<SymbolWin>& winList) override {
        for (const SymbolWin& win : winList) OnWin(win);
    }
    void OnWin(const SymbolWin& win) override {
        if (!win.IsOnLine()) return;
        const auto columns = BlackboardUtils::FindValue<int>("./customData/slotDataList/0/column");
        const auto rows = BlackboardUtils::FindValue<int>("./customData/slotDataList/0/row");
        const auto line = BlackboardUtils::FindValue<List<int>>("./game/payLines/0/value/" +
                                                                std::to_string(*win.lineIndex - 1) + "/value");
        for (int anchor = 0; anchor <= columns; ++anchor)
            payLines.at(line.at(anchorPolicies.at(anchor)) + anchor * rows)->SetBool("enable", true);
    }
};

DESCRIBE(ClassicPayLineController, Component, FIELDS(payLines, anchorPolicies))

}
