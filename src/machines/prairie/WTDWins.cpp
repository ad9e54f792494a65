/*
 * Shows line wins on the symbols and the multiplier of the free games on its panel. The event
 * forwarder writes the line and the credit of a win into the controller of each winning symbol,
 * then plays an operation by name; the symbol's behaviour answers with its effect and border. The
 * forwarder also sends the event that makes the panel blink. The behaviours share one timer that
 * takes a symbol back to its idle picture, and entering, winning or skipping cancels it.
 */
#include "blackboard/BlackboardTree.h"
#include "core/objects/ColorTableObject.h"
#include "core/text/FormatUtility.h"
#include "slot/engine/features/FeatureModule.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/tasks/events/LineEventForwarders.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::WTD {  // prairie

namespace {

// Keeps the panel that shows the multiplier of the free games.
class WTDCustomEventHandler : public FeatureModule {
    OBJECT(WTDCustomEventHandler)

    Ref<Meter> freeGameMultiplier;
    int freeSpinBonusId = 25200, insBonusId = 25250;
    // Indexed by the combination of the free games: 0 gives ×2 and 4 gives ×5.
    std::vector<int> freeSpinMultipliers = {2, 3, 3, 3, 5};

    void OnCreate() override {
        RegisterEvent("BeginBonus", [this](const EventData& event) {
            // An event whose value isn't a blackboard is passed over.
            if (const auto bonus = event.value.To<Ref<Blackboard>>()) OnBeginBonus(*bonus);
        });
        RegisterEvent("WTDBlinkMultiplierPanel", [this](const EventData&) { freeGameMultiplier->Win(); });
    }

private:
    void OnBeginBonus(Blackboard& bonus) const {
        if (const int id = bonus.GetValue<int>("bonusId"); id != freeSpinBonusId && id != insBonusId) return;
        // A missing index counts as the first combination. A negative one becomes a huge number
        // here, so it fails the size check below and leaves the panel blank, just as an index past
        // the end does.
        const size_t combination = BlackboardUtils::FindVariable<int>(&bonus, "response/combinationIndex").Or(0);
        freeGameMultiplier->Show(
            combination < freeSpinMultipliers.size() ? fmt::format("×{}", freeSpinMultipliers[combination]) : "");
    }
};
DESCRIBE(WTDCustomEventHandler, FeatureModule,
         FIELDS(freeGameMultiplier, freeSpinBonusId, insBonusId, freeSpinMultipliers))

// The border of a symbol in the colour of the line that it wins on, and what that line pays.
class WTDSymbolController : public Component {
    OBJECT(WTDSymbolController)

    Ref<SpriteRenderer> winBorderRenderer;
    Ref<SceneText> winBorderText;
    Ref<ColorTableObject> lineColorTable;
    int lineWinIndex = 0;
    int64_t lineWinCredit = 0;

    void ShowWinBorder() const {
        winBorderRenderer->color = lineColorTable->GetColor(lineWinIndex);
        winBorderRenderer->sceneObject->SetActive(true);
        // Clears the amount of an earlier win, since a symbol may now get the border without a
        // text.
        winBorderText->SetText({});
    }
    void ShowWinBorderText() const {
        Ref(winBorderText->Get<Animator>())->SetTrigger("ShowText");
        winBorderText->SetText(FormatUtility::SimpleNumberFormat(lineWinCredit));
    }
    void HideWinBorder() const { winBorderRenderer->sceneObject->SetActive(false); }
};
DESCRIBE(WTDSymbolController, Component, FIELDS(winBorderRenderer, winBorderText, lineColorTable))

class WTDSlotMachineEventForwarder : public SlotMachineEventForwarder_Line {
    OBJECT(WTDSlotMachineEventForwarder)

protected:
    void OnTotalWinLine(const List<SymbolWin>& wins) override {
        ContentEvent::SendEvent("WTDBlinkMultiplierPanel");
        SlotMachineEventForwarder_Line::OnTotalWinLine(wins);
    }

    void OnWin(const SymbolWin& win) override {
        ContentEvent::SendEvent("WTDBlinkMultiplierPanel");
        const int line = win.lineIndex.value_or(0) - 1;
        for (const Cell& cell : win.cells) {
            BaseSymbol& symbol = *machine().GetPivotSymbol(cell.column, cell.row);
            const Ref<WTDSymbolController> controller = symbol.Get<WTDSymbolController>();
            // These go in before Play, because the border and its text read them as they are
            // shown. A symbol that is part of several wins keeps the values of the last.
            controller->lineWinIndex = std::max(line, 0);
            controller->lineWinCredit = win.earnCredit;
            // The first cell alone shows the amount, so it appears once for each win.
            symbol.Play(cell == win.cells.front() ? "OnWinWithBorderText" : "OnWinWithBorder");
        }
        if (line >= 0) ShowLine(line, win);
    }
};
DESCRIBE(WTDSlotMachineEventForwarder, SlotMachineEventForwarder_Line)

// Its table tells what shows when it lands and wins. An effect may end by itself.
class WTDSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(WTDSymbolBehaviour)

    float stopEffectDuration = 1, winEffectDuration = 2;

    void OnWinWithBorder() {
        OnWin();
        controller().ShowWinBorder();
    }
    void OnWinWithBorderText() {
        OnWinWithBorder();
        controller().ShowWinBorderText();
    }

    // A later call moves the time.
    void SkipAfter(float duration) {
        // The old timer stops even if no new one may start.
        CancelSkipAfter();
        if (isSkipAfterAvailable && IsActive()) skipping = SkipLater(duration);
    }
    void CancelSkipAfter() { skipping.Stop(); }
    // Bars new timers; one that already runs goes on until CancelSkipAfter. The next OnEntry lifts
    // the bar.
    void PreventSkipAfter() { isSkipAfterAvailable = false; }
    void AllowSkipAfter() { isSkipAfterAvailable = true; }

protected:
    void OnEntry() override {
        AllowSkipAfter();
        OnSkip();
    }
    // Back to rest: no effects, the plain picture in "Idle" and no border.
    void OnSkip() override {
        CancelSkipAfter();
        Do({.hidesEffects = true, .picture = true, .play = "Idle"});
        controller().HideWinBorder();
    }
    void OnWin() override {
        // Otherwise a timer from before could end the win early.
        CancelSkipAfter();
        // The subclasses describe this state in their constructors.
        Enter("Win");
    }

private:
    WTDSymbolController& controller() const { return *Ref(symbol().Get<WTDSymbolController>()); }

    Routine SkipLater(float duration) {
        co_await Seconds(duration);
        OnSkip();
    }

    SoleRoutine skipping;
    bool isSkipAfterAvailable = true;
};
DESCRIBE(WTDSymbolBehaviour, TableSymbolBehaviour, FIELDS(stopEffectDuration, winEffectDuration),
         OPERATIONS(OnWinWithBorder, OnWinWithBorderText, SkipAfter, CancelSkipAfter, PreventSkipAfter, AllowSkipAfter))

// High, medium and low symbols win alike.
class WTDHSymbolBehaviour : public WTDSymbolBehaviour {
    OBJECT(WTDHSymbolBehaviour)

    WTDHSymbolBehaviour() { states = {{.name = "Win", .picture = false, .effect = 0}}; }
};
DESCRIBE(WTDHSymbolBehaviour, WTDSymbolBehaviour)

class WTDWildSymbolBehaviour : public WTDSymbolBehaviour {
    OBJECT(WTDWildSymbolBehaviour)

    void Expectation() {
        // So that a pending skip doesn't put "Idle" in place of "Expect".
        CancelSkipAfter();
        Do({.hidesEffects = true, .picture = true, .play = "Expect"});
    }

    WTDWildSymbolBehaviour() { states = {{.name = "Win", .hidesEffects = true, .picture = false, .effect = 1}}; }

protected:
    // When the win effect stops, effect 0 stands in for the picture for stopEffectDuration, and
    // then the symbol goes back to idle, unless skipping is prevented.
    void OnStopEffect() override {
        Do({.picture = false, .effect = 0});
        SkipAfter(stopEffectDuration);
    }
};
DESCRIBE(WTDWildSymbolBehaviour, WTDSymbolBehaviour, OPERATIONS(Expectation))

class WTDScatterSymbolBehaviour : public WTDWildSymbolBehaviour {
    OBJECT(WTDScatterSymbolBehaviour)

protected:
    void OnWin() override {
        WTDWildSymbolBehaviour::OnWin();
        // Must follow the base call, which cancels the timer. If the effect stops sooner,
        // OnStopEffect replaces this wait with its own.
        SkipAfter(winEffectDuration);
    }
};
DESCRIBE(WTDScatterSymbolBehaviour, WTDWildSymbolBehaviour)

}

}
