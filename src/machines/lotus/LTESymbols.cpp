/*
 * Gives the symbols of this machine their looks, sounds and sizes, and reveals what wilds and
 * lotuses hold after the reels have stopped. LTEReveal steers the reveal: it finds the shown
 * symbols by attribute and plays operations on them by the names that the DESCRIBE lines register.
 * A lotus and the reveal both read "index" from the symbol's custom data, so they agree on what is
 * hidden. The revealed symbol replaces the lotus in its cell and is then enlarged.
 */
#include "machines/lotus/LTETrain.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/symbols/SymbolAssets.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::LTE {  // lotus

namespace {

// A symbol that pays. It is small, unless it has come out of a lotus.
class LTEBaseSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(LTEBaseSymbolBehaviour)

    void OnChangeSize() {
        SetSpriteBySize(SymbolType::Big);
        Do({.play = "Land"});
    }
    void ResetSize() { SetSpriteBySize(SymbolType::Small); }

protected:
    void OnEntry() override {
        TableSymbolBehaviour::OnEntry();
        // Read before ResetSize shrinks the anchor. Both sizes are worked out from this value and
        // not from the present scale, so changing between them doesn't add up.
        fullScale = symbol().anchor().transform.scale;
        ResetSize();
    }

private:
    enum class SymbolType { Small, Big };

    void SetSpriteBySize(SymbolType type) const {
        // An anchor with a scale of 1 becomes 0.84 when small and 1.06 when big.
        symbol().anchor().transform.scale = fullScale * (type == SymbolType::Big ? 1.06f : 0.84f);
    }

    Vector3 fullScale;
};
DESCRIBE(LTEBaseSymbolBehaviour, TableSymbolBehaviour, OPERATIONS(OnChangeSize, ResetSize))

// It keeps its multiplier to itself until the reels have stopped.
class LTEWildSymbolBehaviour : public LTEBaseSymbolBehaviour {
    OBJECT(LTEWildSymbolBehaviour)

    void ShowMultiplier() {
        const int multiplier = symbol().symbolInfo->multiplier;
        // A multiplier of 1 or less leaves the wild with its ordinary look and without a chime.
        if (multiplier <= 1) return;
        look().text->SetText(MachineText("WILD_MULTIPLIER", {multiplier}));
        Do({.hidesEffects = true, .picture = false, .effect = 0, .sound = "Chime"});
    }
};
DESCRIBE(LTEWildSymbolBehaviour, LTEBaseSymbolBehaviour, OPERATIONS(ShowMultiplier))

// The lotus, which hides the symbol of its "index".
class LTEGreatSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(LTEGreatSymbolBehaviour)

    LTEGreatSymbolBehaviour() {
        states = {{.name = "Skip", .hidesEffects = true, .picture = true},
                  {.name = "Stop Effect", .picture = false, .effect = 0, .sound = "Lotus Land"},
                  {.name = "Win", .hidesEffects = true, .picture = false, .effect = 1, .sound = "Lotus Shine"}};
    }

    void OnShow() {
        // The hidden symbol's sprite has to be in place before Do turns the picture on.
        look().picture->sprite = symbol().symbolAssets()->GetSprite(CustomNumber("index"), 0);
        Do({.hidesEffects = true, .picture = true, .sound = "Lotus Disappear"});
    }
};
DESCRIBE(LTEGreatSymbolBehaviour, TableSymbolBehaviour, OPERATIONS(OnShow))

class LTETrainSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(LTETrainSymbolBehaviour)

protected:
    void OnPrepareStop() override {
        static constexpr std::array landSoundList{"Green Trian Land", "Red Train Land", "Blue Train Land"};
        if (symbol().physicalRow() != 1) return;
        // The sounds follow the order of the trains: symbol 13 takes entry 0 and symbol 15 entry
        // 2. An index outside 13 to 15 makes at() throw.
        Do({.picture = false, .effect = 0, .sound = landSoundList.at(symbol().symbolIndex() - FIRST_TRAIN)});
    }
};
DESCRIBE(LTETrainSymbolBehaviour, TableSymbolBehaviour)

// Before the wins are counted, wilds show their multipliers and the lotuses open.
class LTEReveal : public MachineFeature {
    OBJECT(LTEReveal)

    Routine AfterStop() override {
        const ReelWindow& window = flow().reels();
        for (const auto& wild : window.FindShown(SymbolAttribute::Wild)) wild->Play("ShowMultiplier");
        const auto lotuses = window.FindShown(SymbolAttribute::Scatter3);
        // Without a lotus the routine ends here, so such a spin has neither of the pauses below.
        if (lotuses.empty()) co_return;
        for (const auto& lotus : lotuses) lotus->Play("Win");
        co_await PauseUnlessPressed(this, 0.6f);
        for (const auto& lotus : lotuses) {
            const Value* const hidden = lotus->symbolInfo->customData.Find("index");
            if (!hidden) throw std::out_of_range("the answer doesn't tell what a lotus hides");
            const Shared<SymbolInfo> revealed = window.MakeSymbol(hidden->To<int>());
            // Played while the lotus still holds the cell, since OnShow takes the sprite from the
            // lotus's own data. Put then gives the cell to the revealed symbol, which is why only
            // that one is told to grow.
            lotus->Play("OnShow");
            window.Put({lotus->column, lotus->row}, revealed).Play("OnChangeSize");
        }
        co_await PauseUnlessPressed(this, 0.4f);
    }
};
DESCRIBE(LTEReveal, MachineFeature)

}

}
