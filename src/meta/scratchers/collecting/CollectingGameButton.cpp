#include "core/text/StringTableUtils.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/MetaGameUtils.h"
#include "views/metagames/MetaGameButton.h"

namespace Korvane {

// Beside a machine it tells what a new bet brings.
class CollectingGameInGameButtonController : public MetaGameButton {
    OBJECT(CollectingGameInGameButtonController)

protected:
    std::optional<BetWorth> GetBetWorth() const override {
        if (MetaGameUtils::IsMetaGameLevelLocked()) return {};
        const float level = BlackboardQueryUtils::GetCurrentGaugeLevelAsFloat();
        return BetWorth{level, StringTableUtils::GetGlobalText(level < 1 ? "COLLECTING_GAME_IN_GAME_INACTIVE_TEXT"
                                                                         : "COLLECTING_GAME_IN_GAME_ACTIVE_TEXT")};
    }
};
DESCRIBE(CollectingGameInGameButtonController, MetaGameButton)

}
