#include "core/text/StringTableUtils.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/MetaGameUtils.h"
#include "views/metagames/BetLevelGauge.h"
#include "views/metagames/MetaGameButton.h"

namespace Korvane {

// Beside a machine it tells what a new bet brings.
class CollectingGameInGameButtonController : public MetaGameButton {
    OBJECT(CollectingGameInGameButtonController)

protected:
    void SetUp() override {
        MetaGameButton::SetUp();
        OnEvent("OnCreditEvent", "UpdatedTotalBetCredit", &CollectingGameInGameButtonController::ShowBetLevel);
        OnMetaEvent("OnOpenMetaEventGroup", [this] { Gauge().Hide(); });
    }

private:
    BetLevelGauge& Gauge() const { return *Find("Bet Level Gauge").Get<BetLevelGauge>(); }
    void ShowBetLevel() const {
        if (isItemEarning || MetaGameUtils::IsMetaGameLevelLocked()) return;
        const float level = BlackboardQueryUtils::GetCurrentGaugeLevelAsFloat();
        Gauge().Show(level, StringTableUtils::GetGlobalText(level < 1 ? "COLLECTING_GAME_IN_GAME_INACTIVE_TEXT"
                                                                      : "COLLECTING_GAME_IN_GAME_ACTIVE_TEXT"));
    }
};
DESCRIBE(CollectingGameInGameButtonController, MetaGameButton)

}
