/*
 * Decides, as a symbol lands, whether its kind has now come on enough reels to glow. OnStopEffect
 * counts the reels up to its own that bring the symbol, and plays "Glow" on those that qualify.
 * GlowSoon holds the glow until no reel of the machine spins. A stop, a skip or a win ends that
 * routine first, so that it can't change the symbol's look afterwards.
 */
#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot {

namespace {

// A symbol that glows while reels turn that may bring more of it, by its state "Expectation". That begins with the reel
// of this number that brings it, and lights those before it too.
class ExpectingSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(ExpectingSymbolBehaviour)

    int first = 2;
    bool isOnlyFirst = false;      // the reels after that bring none that glow
    bool needsWholeReels = false;  // others don't count
    float delay = 0.35f;
    std::string landSound;  // once for each reel that counts

    void StopBehaviour() override {
        glowing.Stop();
        TableSymbolBehaviour::StopBehaviour();
    }
    void Glow() { glowing = GlowSoon(); }

protected:
    void OnStopEffect() override {
        TableSymbolBehaviour::OnStopEffect();
        std::vector<Ref<BaseReel>> reels;
        for (const auto& reel : symbol().slotMachine->reels)
            if (reel->reelIndex <= symbol().reel->reelIndex && Counts(*reel)) reels.push_back(reel);
        const auto count = static_cast<int>(reels.size());
        // With needsWholeReels its own reel may fall short, and then this landing neither sounds
        // nor lights anything.
        if (count == 0 || reels.back() != symbol().reel) return;
        if (!landSound.empty()) GSManager::Play(landSound);
        // With first = 2 and the symbol on reels 0, 2 and 3, reel 2 makes the count 2 and lights 0
        // and 2; reel 3 makes it 3 and lights just itself, or nothing if isOnlyFirst is set.
        if (count < first || (isOnlyFirst && count > first)) return;
        for (const auto& reel : reels)
            if (count == first || reel == symbol().reel)
                reel->VisitVisible([&](BaseSymbol& other) {
                    if (other.symbolIndex() == symbol().symbolIndex()) other.Play("Glow");
                });
    }
    void OnSkip() override {
        glowing.Stop();
        TableSymbolBehaviour::OnSkip();
    }
    void OnWin() override {
        glowing.Stop();
        TableSymbolBehaviour::OnWin();
    }

private:
    bool Counts(const BaseReel& reel) const {
        int all = 0, found = 0;
        reel.VisitVisible([&](const BaseSymbol& other) {
            ++all;
            found += other.symbolIndex() == symbol().symbolIndex();
        });
        return needsWholeReels ? found == all : found > 0;
    }

    bool MayMoreCome() const {
        return std::ranges::any_of(symbol().slotMachine->reels,
                                   [](const auto& reel) { return reel->movement->IsSpinning(); });
    }

    Routine GlowSoon() {
        co_await Seconds(delay);
        if (!MayMoreCome()) co_return;
        if (!animator().GetState().Is("Expect")) Enter("Expectation");
        while (MayMoreCome()) co_await NextFrame();
        // This calls the base's version, since the override here would stop glowing, which is this
        // very routine.
        TableSymbolBehaviour::OnSkip();
    }

    SoleRoutine glowing;
};
DESCRIBE(ExpectingSymbolBehaviour, TableSymbolBehaviour, FIELDS(first, isOnlyFirst, needsWholeReels, delay, landSound),
         OPERATIONS(Glow))

}

}
