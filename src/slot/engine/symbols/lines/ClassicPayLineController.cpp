/*
 * Lights the pieces of winning pay lines in answer to win events. From OnCreate to OnDestroy it
 * listens under one event, and the name inside the data tells a skip, a single win and a list of
 * wins apart. Wins add to what is already lit; only a skip switches the pieces off.
 */
#include "blackboard/BlackboardUtils.h"
#include "core/events/MessageDispatcher.h"
#include "engine/motion/animator/Animator.h"
#include "slot/engine/records/SymbolWin.h"

namespace RedoDoror {

// Lights the pieces of the pay lines that win, on a board of them: a column for each place between two reels, and for
// the outer ends.
class ClassicPayLineController : public Component {
    OBJECT(ClassicPayLineController)

    static constexpr std::string_view ON_WIN_EVENT = "OnWinEvent", ON_TOTAL_WIN_EVENT = "TotalWin",
                                      ON_SINGLE_WIN_EVENT = "SingleWin", ON_SKIP_WIN_EVENT = "SkipWin";

    std::vector<Ref<Animator>> payLines;  // column by column
    std::vector<int> anchorPolicies;      // by column: the reel at whose row the line crosses it

    void OnCreate() override {
        MessageDispatcher::Register(ON_WIN_EVENT, Bind(this, &ClassicPayLineController::OnWinEvent));
    }
    void OnDestroy() override {
        MessageDispatcher::UnRegister(ON_WIN_EVENT, Bind(this, &ClassicPayLineController::OnWinEvent));
    }

private:
    void OnWinEvent(const EventData& eventData) {
        // The name also settles what value must hold: one SymbolWin for a single win, a list of
        // them for the total.
        const auto& [name, id, value] = eventData;
        if (name == ON_SKIP_WIN_EVENT) OnSkipWin();
        else if (name == ON_SINGLE_WIN_EVENT) OnWin(value.To<SymbolWin>());
        else if (name == ON_TOTAL_WIN_EVENT) OnTotalWin(value.To<List<SymbolWin>>());
    }
    void OnSkipWin() {
        for (const auto& piece : payLines) piece->SetBool("enable", false);
    }
    void OnTotalWin(const List<SymbolWin>& winList) {
        for (const SymbolWin& win : winList) OnWin(win);
    }
    void OnWin(const SymbolWin& win) {
        if (!win.IsOnLine()) return;
        const auto columns = BlackboardUtils::FindValue<int>("./customData/slotDataList/0/column");
        const auto rows = BlackboardUtils::FindValue<int>("./customData/slotDataList/0/row");
        const auto line = BlackboardUtils::FindValue<List<int>>("./game/payLines/0/value/" +
                                                                std::to_string(*win.lineIndex - 1) + "/value");
        // Runs once more than there are columns, for both outer ends: 5 columns give anchors 0 to
        // 5. With 3 rows, if anchor 2 has policy 1 and the line is at row 2 on reel 1, piece 2 + 2
        // * 3 = 8 lights up.
        for (int anchor = 0; anchor <= columns; ++anchor)
            payLines.at(line.at(anchorPolicies.at(anchor)) + anchor * rows)->SetBool("enable", true);
    }
};

DESCRIBE(ClassicPayLineController, Component, FIELDS(payLines, anchorPolicies))

}
