#pragma once

#include "core/text/StringTable.h"
#include "views/View.h"

namespace Korvane {

// The pages beside the tournament's panel: its rules, its prizes, and the best three. It asks the server each time that
// it opens.
class IngameTournamentInfoController : public View {
    OBJECT(IngameTournamentInfoController)

    StringTableType tableType = StringTableType::Global;

    // What the player has done to the tournament's controls.
    static void ReportClick(std::string type);

    void OnInitTournament() { InitProperty(); }
    void OnSetActive(bool active);
    // Shows the best three anew, from what is known.
    void OnUpdateTournamentInfo();
    void OnSelectTab();
    void OnSpinEvent(bool isSpinning);

protected:
    void SetUp() override;

private:
    void UpdateTab(int page) const;
    void UpdateInfos() const;
    void UpdateAllPrizes() const;
    void OpenProfileOf(int rank) const;

    // The best three as a turn has found them: its answer has the win that is still to come.
    static constexpr const char* TOLD = "toldRankList";

    bool isActive = false, isInTurn = false;
    bool isReady = false;  // the answer is there
};

}
