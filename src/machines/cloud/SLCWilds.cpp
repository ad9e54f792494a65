#include "core/pools/PooledObject.h"
#include "engine/draw/sprite/SpriteRenderer.h"
#include "slot/engine/reels/machine/BaseSlotMachineOverlay.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/bonus/DeckEdits.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::SLC {  // cloud

namespace {

constexpr int WILD = 0;

bool IsFreeGame() { return *Noted<bool>("isFreeSpin"); }
// Of the free games that the player has chosen: each has a colour.
int GetChoice() { return std::max(Noted<int>("freeGameSelectType").Or(0), 0); }
// The cells that sliding wilds have once this spin has stopped.
VariableOf<List<Cell>> SkyDiveWilds() { return Noted<List<Cell>>("skyDiveWilds"); }
bool IsCovered(const BaseSymbol& symbol) {
    return IsFreeGame() && SkyDiveWilds()->Contains({symbol.column, symbol.row});
}
std::string WildText() { return MachineText("CHOICE_WILD", {*Noted<int>("wildMultiplier")}); }

// The plate of a sliding wild, in the colour of the free games that the player has chosen.
class SLCRider : public Component {
    OBJECT(SLCRider)

    Ref<SpriteRenderer> plate;
    std::vector<Color> plateColors;

    void OnEnable() override {
        plate->color = plateColors.at(std::min(static_cast<size_t>(GetChoice()), plateColors.size() - 1));
    }
};
DESCRIBE(SLCRider, Component, FIELDS(plate, plateColors))

// A wild on its way down to the next row, while the reels spin behind it.
class SLCSlideWild : public Component {
    OBJECT(SLCSlideWild)

    Ref<Animator> animator;
    Ref<SceneText> text;

    // From where that symbol is, and as large.
    Routine InitializeSlide(Ref<ReelWindow> window, Cell cellPosition) {
        const BaseSymbol& start = window->SymbolAt(cellPosition);
        sceneObject->SetParent(window->sceneObject, false);
        sceneObject->transform.scale = start.anchor().transform.scale;
        sceneObject->SetWorldPosition(start.sceneObject->WorldPosition());
        text->SetText(WildText());
        animator->SetTrigger(cellPosition.row + 1 < window->data().row ? "Fly" : "Disappear");
        return Glide(this, 0.7f,
                     [this, top = sceneObject->transform.position.y, way = window->machine().cellSize().y](float part) {
                         sceneObject->transform.position.y = top - way * part;
                     });
    }
};
DESCRIBE(SLCSlideWild, Component, FIELDS(animator, text))

// In free games each wild that has landed slides down by a row with every spin, until it leaves the reels. It is in the
// deck, and over the reels while they rest.
class SLCSlideWildAdmin : public MachineFeature {
    OBJECT(SLCSlideWildAdmin)

    Ref<ObjectPool> slideWildPool;

    Routine BeforeSpin() override {
        if (IsFreeGame()) OnBeforeSpinSlotMachine();
        co_return;
    }
    Routine BeforeStop() override {
        for (const Cell cell : *SkyDiveWilds()) DeckEdits::SetDeckSymbol(window->machine().slotIndex, cell, WILD);
        return AwaitAll(this, std::exchange(slides, {}));
    }
    Routine AfterStop() override {
        if (!IsFreeGame()) co_return;
        OnStoppedSlotMachine();
        OnRegisterWilds();
    }
    void OnTurnEnd() override {
        ReturnSlideWilds();
        slides.clear();
        wildCellList.clear();
        SkyDiveWilds().Set({});
        if (window) std::exchange(window, nullptr)->machine().overlay->Clear();
    }

private:
    void OnBeforeSpinSlotMachine() {
        window = &flow().reels();
        window->machine().overlay->Clear();
        List<Cell> next;
        for (const Cell cell : std::exchange(wildCellList, {})) {
            slideWildList.emplace_back(slideWildPool->GetObject(true)->Get<SLCSlideWild>());
            slides.push_back(slideWildList.back()->InitializeSlide(window, cell));
            if (cell.row + 1 < window->data().row) next.push_back({cell.column, cell.row + 1});
        }
        SkyDiveWilds().Set(next);
    }

    void OnStoppedSlotMachine() {
        ReturnSlideWilds();
        const Shared<SymbolInfo> wild = window->MakeSymbol(WILD);
        wild->customData = {{"SkyDive", true}};
        for (const Cell cell : *SkyDiveWilds()) {
            window->machine().overlay->AddSymbol(cell.column, cell.row, *wild);
            wildCellList.push_back(cell);
        }
    }

    void OnRegisterWilds() {
        for (const Blackboard* const landed : SpinValue<BlackboardList>("newLandedWildCellList"))
            wildCellList.push_back({landed->GetValue<int>("x"), landed->GetValue<int>("y")});
    }

    void ReturnSlideWilds() {
        for (const auto& wild : std::exchange(slideWildList, {})) Ref(wild->Get<PooledObject>())->ReturnToPool();
    }

    Ref<ReelWindow> window;
    std::vector<Cell> wildCellList;  // that slide with the next spin
    std::vector<Ref<SLCSlideWild>> slideWildList;
    std::vector<Routine> slides;
};
DESCRIBE(SLCSlideWildAdmin, MachineFeature, FIELDS(slideWildPool))

// In free games it has their colour, and tells its multiplier. One that slides has a plate, which hides the symbol
// below it, and one that has landed there gets its plate a moment later.
class SLCWildBehaviour : public TableSymbolBehaviour {
    OBJECT(SLCWildBehaviour)

protected:
    void OnEntry() override {
        dressing.Stop();
        stopEffect = false;
        if (IsFreeGame()) look().text->SetText(WildText());
        SetSprite(IsFreeGame() ? 1 + GetChoice() : 0);
        OnSkip();
    }
    void OnSkip() override {
        Do({.hidesEffects = true, .picture = !IsSkyDive(), .effect = IsSkyDive() ? SKYDIVE : -1});
    }
    void OnStopEffect() override {
        if (IsCovered(symbol())) return;
        Do({.hidesEffects = true,
            .picture = false,
            .effect = STOP,
            .sound = IsFreeGame() ? "Wild Symbol Land FG" : "Wild Symbol Land"});
        stopEffect = IsFreeGame();
        if (stopEffect) dressing = DressForSlide();
    }
    void OnWin() override {
        dressing.Stop();
        Do({.hidesEffects = true, .picture = false, .effect = IsSkyDive() ? SKYDIVE_WIN : WIN});
    }

private:
    enum Effect { STOP, WIN, SKYDIVE, SKYDIVE_WIN };

    bool IsSkyDive() const { return stopEffect || FindCustomData("SkyDive"); }
    Routine DressForSlide() {
        co_await Seconds(1);
        OnSkip();
    }

    bool stopEffect = false;  // it has landed in a free game
    SoleRoutine dressing;
};
DESCRIBE(SLCWildBehaviour, TableSymbolBehaviour)

// Below a sliding wild it is as if it weren't there.
class SLCScatterBehaviour : public TableSymbolBehaviour {
    OBJECT(SLCScatterBehaviour)

protected:
    void OnSkip() override { Do({.hidesEffects = true, .picture = true, .play = "Idle"}); }
    void OnWin() override {
        if (!IsCovered(symbol())) Do({.hidesEffects = true, .picture = false, .effect = 1});
    }
    void OnStopEffect() override {
        if (IsCovered(symbol())) return;
        Do({.picture = false, .effect = 0, .sound = fmt::format("Scatter Land {}", std::min(symbol().column, 2) + 1)});
    }
};
DESCRIBE(SLCScatterBehaviour, TableSymbolBehaviour)

}

}
