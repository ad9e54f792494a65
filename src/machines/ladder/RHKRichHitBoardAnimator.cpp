/*
 * Counts rich hits by events and has the animator of the matching jackpot board play its win,
 * while the others are reset; an init event must come before each new count.
 */
#include "slot/engine/features/FeatureModule.h"

namespace ZaruDovido::Slot::RHK {  // ladder

namespace {

// Lights the jackpot that the rich hits of a spin have reached so far.
class RHKRichHitBoardAnimator : public FeatureModule {
    OBJECT(RHKRichHitBoardAnimator)

    std::vector<Ref<Animator>> richHitBoardList;
    int firstRichHitBoardCollectCount = 5;

    void OnCreate() override {
        RegisterEvent("InitRichHitCollectCount", [this](const EventData&) {
            collectedCount = 0;
            Light(-1);
        });
        // With the default of 5, the fifth hit gives index 0 and lights the first board. Before
        // that the index is negative, so no board matches.
        RegisterEvent("AddRichHitCollectCount",
                      [this](const EventData&) { Light(++collectedCount - firstRichHitBoardCollectCount); });
    }

private:
    void Light(int board) const {
        for (int i = 0; i < std::ssize(richHitBoardList); ++i) richHitBoardList[i]->Play(i == board ? "Win" : "Reset");
    }

    int collectedCount = 0;
};
DESCRIBE(RHKRichHitBoardAnimator, FeatureModule, FIELDS(richHitBoardList, firstRichHitBoardCollectCount))

}

}
