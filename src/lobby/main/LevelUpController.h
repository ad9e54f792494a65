#pragma once

#include "core/singleton/WeakComponentSingleton.h"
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

    bool HasNews() const { return newLevels > 0 || isNewTier || !GetGifts().empty(); }
    Unasked GetKindOfNews() const;
    Routine TellAll();
    Routine TellNext();
    Routine TellLevels();
    Routine TellTier();
    Routine TellGift();

    Untold untold;  // in boxes that are still closed
    SoleRoutine telling;
    int newLevels = 0;  // that are untold
    bool isNewTier = false;
    std::string owner;  // of what a login has found untold
    bool isGreeting = false;
};

}
