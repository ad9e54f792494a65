#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "state/rules/TierUtils.h"
#include "views/View.h"
#include "views/effects/Suspense.h"

namespace Korvane {

enum class Unasked;

// Tells of a new level at the end of the turn that has brought it, then of the tier and the gift that came with it.
// What finds no moment beside the machine is told in the next lobby, also after another login of the same player.
class LevelUpController : public WeakComponentSingleton<LevelUpController, View> {
    OBJECT(LevelUpController)

    // Lets the lobby's greeting tell it, and ends with that.
    Routine TellRest();

    Routine MetaFeatureUnlockCoroutine();
    Routine ShowHiddenObjectsFeatureUnlockCoroutine();
    void TestHiddenObjectsFeatureUnlock() { ShowHiddenObjectsFeatureUnlockCoroutine(); }
    Ref<Blackboard> GetMysteryGiftInfo() const;
    void ClearMysteryGiftInfo();

protected:
    void SetUp() override;

private:
    void CheckLevel();
    void Forget();
    void TakeMysteryGift();
    BlackboardList GetGifts() const;
    void HoldBackGifts();

    bool HasNewTier() const { return isNewTier || TierUtils::IsTierNew(); }
    bool HasNews() const { return newLevels > 0 || HasNewTier() || !GetGifts().empty(); }
    void Tell();
    Unasked GetKindOfNews() const;
    Routine TellAll();
    Routine TellNext();
    Routine TellLevels();
    Routine TellTier();
    Routine TellGift();

    Untold untold;  // in boxes that are still closed
    SoleRoutine telling;
    int newLevels = 0;       // that are untold
    bool isNewTier = false;  // which no popup has told to its end
    std::string owner;       // of what a login has found untold
    bool isGreeted = false;  // by the lobby, which leaves it room from there on
};

}
