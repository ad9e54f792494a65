/*
 * Decides how the ladder machine's symbols look and sound as they enter, land, win or are dimmed.
 * The collected kinds share one base: a landing starts an effect, SkipStopEffect ends it after a
 * delay, and a win or a dimming may cut in between. Whether they draw a tail and which landing
 * sound they play depends on two notes that must be set before the reels move and stop.
 */
#include "blackboard/ContentBlackboard.h"
#include "core/random/RandomUtils.h"
#include "core/text/FormatUtility.h"
#include "machines/ladder/RHKPrize.h"
#include "slot/engine/content/ContentEvent.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::RHK {  // ladder

namespace {

// In a bonus it is a blank, but for that of a ticket.
class RHKDefaultBehaviour : public TableSymbolBehaviour {
    OBJECT(RHKDefaultBehaviour)

protected:
    void OnEntry() override {
        constexpr int TICKET_BONUS_ID = 22850, BLANK_SPRITE = 1;
        const Blackboard* const bonus = ContentBlackboard::Bonus();
        // Outside a bonus, and in the ticket's, the symbol keeps the look it already has.
        if (bonus && bonus->GetValue<int>("bonusId") != TICKET_BONUS_ID) SetSprite(BLANK_SPRITE);
    }
};
DESCRIBE(RHKDefaultBehaviour, TableSymbolBehaviour)

// What the ladder collects: it draws a tail while it spins there, and stays lit from its landing until all reels rest.
class RHKCollectedBehaviour : public TableSymbolBehaviour {
    OBJECT(RHKCollectedBehaviour)

    void SkipStopEffect() {
        // The flag is cleared as it is read, so a landing is ended once however often this is
        // called, and a symbol that didn't land is left alone.
        if (std::exchange(hadStopEffect, false)) ending = EndStopEffect();
    }
    void Dim() { Show({.picture = false, .effect = DIM}); }

protected:
    enum Effect { LANDING, WIN, TAIL, DIM };

    void OnEntry() override {
        hadStopEffect = false;
        // A symbol that enters on a reel at rest gets no tail, since no stop would follow to end
        // it.
        if (*Noted<bool>("turnTailOnSymbol") && !symbol().reel->movement->IsStopped()) ShowEffect(TAIL);
    }
    void OnPrepareStop() override {
        if (IsCached(TAIL)) Ref(GetCachedObject(TAIL)->Get<Animator>())->SetTrigger("Spin End");
    }
    void OnStopEffect() override {
        hadStopEffect = true;
        Do({.picture = false, .effect = LANDING});
        if (!ContentBlackboard::Bonus()) return;
        GSManager::Play(*Noted<bool>("isBonusSpinSkipped") ? "Bonus Symbol Land At Skip"
                                                           : fmt::format("Bonus Symbol Land {}", symbol().column));
    }
    void OnSkip() override { Show({.picture = true}); }
    void OnWin() override { Show({.picture = false, .effect = WIN}); }

    void Show(SymbolState state) {
        // Without this, a delayed EndStopEffect could still put the plain picture over a win or a
        // dimmed symbol.
        ending.Stop();
        state.hidesEffects = true;
        Do(state);
    }

private:
    Routine EndStopEffect() {
        co_await Seconds(0.5f);
        Do({.hidesEffects = true, .picture = true});
    }

    bool hadStopEffect = false;
    SoleRoutine ending;
};
DESCRIBE(RHKCollectedBehaviour, TableSymbolBehaviour, OPERATIONS(SkipStopEffect, Dim))

class RHKRichHitBehaviour : public RHKCollectedBehaviour {
    OBJECT(RHKRichHitBehaviour)

protected:
    void OnStopEffect() override {
        RHKCollectedBehaviour::OnStopEffect();
        // The base method returns early outside a bonus, but only from itself, so the hit is still
        // counted here.
        if (!ContentBlackboard::Bonus()) ContentEvent::SendEvent("AddRichHitCollectCount");
    }
};
DESCRIBE(RHKRichHitBehaviour, RHKCollectedBehaviour)

class RHKValueBehaviour : public RHKCollectedBehaviour {
    OBJECT(RHKValueBehaviour)

protected:
    void OnEntry() override {
        RHKCollectedBehaviour::OnEntry();
        const Value* const tenths = FindCustomData("index");
        // A symbol without an index shows a drawn prize. PrizeOf is also what the ladder adds, so
        // for one that has an index the label and the added credit agree at the same bet.
        look().text->SetText(FormatUtility::SimpleNumberFormat(PrizeOf(tenths ? tenths->To<int>() : DrawTenths())));
    }

private:
    // From half a bet to six, for one that only passes by.
    static int DrawTenths() {
        static const List<int> sums =
            RandomUtils::GetAccumulatedWeightList(std::array{12, 11, 10, 9, 8, 7, 6, 5, 4, 3, 2, 1});
        // The draw gives 0 to 11, hence 5 to 60 tenths in steps of 5. The weights sum to 78, so
        // half a bet comes up 12 times in 78 and six bets once.
        return 5 * (1 + RandomUtils::WeightRandom(*sums));
    }
};
DESCRIBE(RHKValueBehaviour, RHKCollectedBehaviour)

}

}
