#pragma once

#include "views/metagames/MetaGameDoor.h"
#include "views/metagames/MetaGameEventButtonController.h"

namespace Korvane {

// What a bet at a machine earns for a feature.
struct BetWorth {
    float level = 0;  // as a BetLevelGauge shows it
    std::string hint;
};

// The button of a feature that has a MetaGameDoor: it shows that door's sign, and opens it. Its template derives from
// "Meta Button", or "Lobby Meta Button" for the lobby's column; only a feature that shows more needs a subclass.
//
// What a turn has earned flies into it as itself, and then its gauge runs there and celebrates each time that it is
// full. With a "Bet Level Gauge" it tells what a new bet earns.
class MetaGameButton : public MetaGameEventButtonController, public IMetaIconGroupInGameButtonController {
    OBJECT(MetaGameButton)

    MetaGameType game = MetaGameType::NONE;

    Ref<Picture> earned;       // flies into it in place of its own emoji
    std::string flightOrigin;  // the place that it comes from, if that isn't the spin button
    float effectMovementTime = FLIGHT_TIME;
    std::string flightSound, arrivalSound;

    // The gauge takes the least time for half of itself, and the most for two and a half more.
    float increaseEffectTimeMin = 0.5f, increaseEffectTimeMax = 4;
    float levelUpEffectTime = 0.6f;  // for which it stays full
    std::string fullText;            // the key of what is told then, with how often it has been full
    std::string fullSound;

    void OnEnable() override;
    void OnDisable() override;
    void UpdateMetaItemInfo() override;
    void OnLateUpdateFromChangeBet() override { ShowBetWorth(); }

protected:
    void SetUp() override;
    void PlayMetaGameItemEarningEffect() override;
    void OnArriveEarningMetaGameItem() override;
    void OnCompleteItemEarning() override;
    // Its gauge has become full: for so many times since it showed that.
    virtual void Celebrate(const MetaGameSign& from, int laps);
    // What the last spin has earned hasn't arrived: until then badge and gauge stay as they were.
    virtual bool IsEarningUntold() const;
    virtual void Open();
    // By what stands in "earningItemInfo".
    virtual Picture* GetEarned() const;
    // None while there is nothing to tell.
    virtual std::optional<BetWorth> GetBetWorth() const { return {}; }
    void ShowBetWorth() { tellingWorth = TellBetWorth(); }
    // Until the player sees what it says of a bet: the loading view has gone, and nothing flies into it.
    Routine WaitUntilSeen();
    // Shows how its feature stands, and lets the group beside a machine find its place: when it is made, and when data
    // that it has asked for has come.
    void Announce();

private:
    Routine TellBetWorth();
    Routine RunGauge();
    void ShowFill(const MetaGameSign& sign, float fill) const;
    void ListenToBets();

    bool isHeard = false;
    double nextHeard = 0;  // what each spin earns would ring all the time
    const MetaGameDoor* door = nullptr;
    MetaGameSign shown;  // of which the gauge is meant
    bool isShown = false;
    std::string shownImage;
    SoleRoutine tellingWorth;
};

}
