/*
 * Fits the general button of a metagame to the collecting game beside a machine. SetUp puts the
 * chest pictures on the gauge and then lets the base class set itself up. The base class gets two
 * answers from here: the picture of the chest just earned, and what the current bet is worth.
 * Apart from these, a tag follows the passive event that raises the drop rate.
 */
#include "core/text/StringTableUtils.h"
#include "state/PassiveEventManager.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/CollectingGameAssets.h"
#include "state/metagames/MetaGameUtils.h"
#include "views/metagames/MetaGameButton.h"
#include "wire/messages/Common.h"

namespace Korvane {

// Beside a machine it tells which chests a new bet brings, and the one that a spin has brought flies into it.
class CollectingGameInGameButtonController : public MetaGameButton {
    OBJECT(CollectingGameInGameButtonController)

    Ref<CollectingGameChestAssets> chests;

protected:
    void SetUp() override {
        // The pictures go by the order of the levels, so there must be at least as many of them as
        // the gauge has levels.
        for (size_t chest = 0; const Element& level : Find("Bet Level Gauge/Levels").GetChildren())
            level.SetSprite(chests->assets.at(chest++));
        MetaGameButton::SetUp();
        for (const char* const name :
             {PassiveEventManager::START_PASSIVE_EVENT, PassiveEventManager::REFRESH_PASSIVE_EVENT})
            OnEvent(PassiveEventManager::ON_PASSIVE_EVENT, name, &CollectingGameInGameButtonController::ShowEvent);
        // An event may have begun before the button existed, and no message would come for it.
        ShowEvent();
    }
    Picture* GetEarned() const override {
        const int chest = BlackboardQueryUtils::GetChestIndex(Read<int>("earningItemInfo/packId", 0));
        // Where the index fits no picture, as it may without a chest, the base class decides what
        // is shown.
        return chest >= 0 && chest < std::ssize(chests->assets) ? chests->assets[chest].Get()
                                                                : MetaGameButton::GetEarned();
    }
    std::optional<BetWorth> GetBetWorth() const override {
        // Without a value there is no worth to tell, as long as the game is locked for the player.
        if (MetaGameUtils::IsMetaGameLevelLocked()) return {};
        // The gauge is a fraction, and chests count from a full level on: 0.9 gives the inactive
        // text, 1 the active one.
        const float level = BlackboardQueryUtils::GetCurrentGaugeLevelAsFloat();
        return BetWorth{level, StringTableUtils::GetGlobalText(level < 1 ? "COLLECTING_GAME_IN_GAME_INACTIVE_TEXT"
                                                                         : "COLLECTING_GAME_IN_GAME_ACTIVE_TEXT")};
    }

private:
    // How many chests more the bets bring for a while.
    void ShowEvent() {
        const EventRef event = PassiveEventManager::GetActiveEventInfo(
            ClientModels::EventInfoType::COLLECTING_GAME_CHEST_DROP_RATE_MULTIPLY);
        // Runs at the end of an event as well, if a refresh is sent then, and hides the tag when
        // none is active.
        SetActive("Event Tag", bool(event));
        if (event)
            SetGlobalText("Event Tag/Text", "TEXT_COMMON_PASSIVE_EVENT_ADDITIONAL_PERCENT",
                          PassiveEventManager::GetEventInfoViewAddPercent(event));
    }
};
DESCRIBE(CollectingGameInGameButtonController, MetaGameButton, FIELDS(chests))

}
