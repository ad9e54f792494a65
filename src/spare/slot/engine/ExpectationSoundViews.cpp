/*
 * Plays a sound under a mixer snapshot while reels are waited for, and counts their ends to know
 * when to stop it. Begin and end events of the slot channel drive it: the first begin asks
 * CountReels how many ends to expect, later ones only play the sound again, and the last end stops
 * it. The discrete view counts just one unbroken run of reels and drops ends that had no begin, so
 * it goes through the cycle once for each run.
 */
#include "core/events/ChannelBehaviour.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/sound/GSManager.h"

namespace RedoDoror {

// Plays a sound, louder than the rest, while the player waits with suspense for reels to stop.
class ExpectationSoundView : public SlotChannelBehaviour {
    OBJECT(ExpectationSoundView)

    static constexpr std::string_view ON_SLOT_DETAIL_EVENT = "OnSlotDetailEvent";
    static constexpr const char *ON_BEGIN_EXPECTATION = "BeginExpectation", *ON_END_EXPECTATION = "EndExpectation";

    std::string expectationSound;
    std::string expectationSnapshot = "Content_Expectation";
    float transitionTimeToReach = 1;
    int expectationCount = -1;  // reels that are still to stop; -1 when none is waited for

    ExpectationSoundView()
        : SlotChannelBehaviour(
              ON_SLOT_DETAIL_EVENT,
              {{ON_BEGIN_EXPECTATION, [this](const EventData& event) { BeginExpectation(event.value.To<int>()); }},
               {ON_END_EXPECTATION, [this](const EventData&) { EndExpectation(); }}}) {}

protected:
    // How many reels the sound is for, the first of which begins now.
    virtual int CountReels(const Expectation& expectation, int /*startReelIndex*/) const {
        return expectation.expectationCount();
    }
    virtual void BeginExpectation(int reelIndex) {
        // A begin for a further reel keeps the count and doesn't repeat the transition.
        if (expectationCount < 0) {
            expectationCount = CountReels(ContentCustomData::GetSlotData(slotIndex)->expectation, reelIndex);
            GSManager::TransitionTo(expectationSnapshot, transitionTimeToReach);
        }
        GSManager::Play(expectationSound);
    }
    virtual void EndExpectation() {
        // From a count of 2, the first end leaves 1 and returns, the second leaves 0 and stops the
        // sound.
        if (--expectationCount > 0) return;
        GSManager::Stop(expectationSound);
        expectationCount = -1;
    }
};
DESCRIBE(ExpectationSoundView, SlotChannelBehaviour,
         FIELDS(expectationSound, expectationSnapshot, transitionTimeToReach))

// Pauses for reels in between that nobody waits for.
class ExpectationSoundView_Discrete : public ExpectationSoundView {
    OBJECT(ExpectationSoundView_Discrete)

    bool needEndExpectation = false;

    static int GetConsecutiveExpectationCount(const Expectation& expectation, int startReelIndex) {
        const auto& reels = expectation.expectations;
        // An index past the last reel is held at the end, which gives a count of 0.
        const auto start = reels.begin() + std::clamp(startReelIndex, 0, static_cast<int>(reels.size()));
        // For the flags true, true, false, true the count is 2 from reel 0 and 1 from reel 3.
        return static_cast<int>(std::find(start, reels.end(), false) - start);
    }

protected:
    int CountReels(const Expectation& expectation, int startReelIndex) const override {
        return GetConsecutiveExpectationCount(expectation, startReelIndex);
    }
    void BeginExpectation(int reelIndex) override {
        ExpectationSoundView::BeginExpectation(reelIndex);
        needEndExpectation = true;
    }
    void EndExpectation() override {
        // Only the first end after a begin counts. Others come from reels outside the run and
        // would use up its count too early.
        if (std::exchange(needEndExpectation, false)) ExpectationSoundView::EndExpectation();
    }
};
DESCRIBE(ExpectationSoundView_Discrete, ExpectationSoundView)

}
