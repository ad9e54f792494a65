/*
 * Draws the medusas, the power-ups and the tall scatters, and gives them the states that the
 * features play by name. What a state shows isn't passed along: it comes from noted values, such
 * as medusaLevel and nowPowerUpTypeIndex, or from the symbol's custom data, so these have to be
 * set before the state is played. Medusas and scatters share Stretch, which fits a plate to
 * several rows of a reel.
 */
#include "core/text/FormatUtility.h"
#include "machines/medusa/MDUBoard.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/symbols/SymbolAssets.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::MDU {  // medusa

namespace {

// The wheel notes its answer under this name before it opens, so the text can't be asked for
// earlier.
std::string WheelCreditText() {
    return FormatUtility::SimpleNumberFormat(
        (*Noted<Ref<Blackboard>>("respinWheelBonus"))->GetValue<int64_t>("earnCredit"));
}

// The size of so many rows of a symbol's reel, in the units of what stands on the symbol. Those differ in x and y where
// a WindowZoom flattens the rows.
Vector2 SizeOfRows(const Symbol& symbol, float rows) {
    // Gaps count between the rows but not after the last: rows of 100 with gaps of 10 make 320 for
    // three. A symbol scaled to 0.5 needs 640 of its own units for that.
    const Vector2 scale = symbol.anchor().transform.scale, cell = symbol.reel->cellSize();
    const float gap = symbol.reel->spacing().y;
    return {cell.x / scale.x, ((cell.y + gap) * rows - gap) / scale.y};
}

// Makes an effect that is a plate with a figure cover several rows of its symbol's reel. Its middle is so many rows
// above that of the symbol.
void Stretch(SceneObject& effect, const Symbol& symbol, float rows, float rowsUp) {
    constexpr float MARGIN = 6, FIGURE_SIZE = 140;
    const Vector2 size = SizeOfRows(symbol, rows) - Vector2{MARGIN, MARGIN};
    // The shorter side decides, and x and y get the same scale, so the figure fits the plate
    // without being distorted.
    const float scale = std::min(size.x, size.y) / FIGURE_SIZE;
    // The difference of two rows and one is a cell with its gap, the way from row to row. Half
    // rows are fine too.
    effect.transform.position.y = (SizeOfRows(symbol, 2).y - SizeOfRows(symbol, 1).y) * rowsUp;
    effect.Find("Plate")->Get<SpriteRenderer>()->size = size;
    effect.Find("Figure")->transform.scale = {scale, scale, 1};
}

class MDUMedusaSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(MDUMedusaSymbolBehaviour)

    void ChangeLevel() {
        SetSprite(GetLevelSprite());
        Do({.hidesEffects = true, .picture = true, .play = "Land"});
    }
    void AppearMedusa() { OnStopEffect(); }
    void ShowWheelResult() { look().text->SetText(WheelCreditText()); }

    void MergeMedusa() {
        if (const int count = CustomNumber("symbolMergeCount", 1); count > 1) Merge(count);
    }
    // With all above it. The picture leaves its reel, which on a board would cut it down to one cell.
    void MergeInitMedusa() { Merge(symbol().row + 1).SetParent(symbol().reel->slotMachine->sceneObject, true); }
    // The old picture goes first, then a new one is made for the level now noted.
    void ChangeMergeLevel() {
        DisappearMergeCache();
        MergeInitMedusa();
    }
    // Needed for a picture from MergeInitMedusa: it hangs on the machine and not on the reel, so
    // it doesn't leave with the symbol.
    void DisappearMergeCache() { ClearCachedObjects(); }

protected:
    void OnEntry() override { SetSprite(GetLevelSprite()); }
    void OnSkip() override { Do({.picture = true, .play = "Idle", .border = false}); }
    void OnStopEffect() override {
        Do({.play = "Land", .sound = "Medusa Symbol Land"});
        MachineEvents::SendContentUIDetailEvent("SymbolLanding");
    }
    // No border while a merged picture is there, since that covers more than this one cell.
    void OnWin() override { Do({.play = "Win", .border = !IsCached(MERGED) && !IsCached(MERGED_FLAT)}); }

private:
    static constexpr int MERGED = 0, MERGED_FLAT = 1;

    // One picture covers the run that ends with it.
    SceneObject& Merge(int count) const {
        const auto rows = static_cast<float>(count);
        const Vector2 size = SizeOfRows(symbol(), rows);
        SceneObject& merged = ShowEffect(size.y > size.x ? MERGED : MERGED_FLAT);
        // The symbol is the lowest of the run, so the middle lies above it: by 1 row for three, by
        // half a row for two.
        Stretch(merged, symbol(), rows, (rows - 1) / 2);
        return merged;
    }

    int GetLevelSprite() const {
        // Levels beyond the last sprite keep that one: with 4 sprites, level 5 shows sprite 3.
        return std::min(*Noted<int>("medusaLevel"), symbol().symbolAssets()->GetSpriteCount(MEDUSA) - 1);
    }
};
DESCRIBE(MDUMedusaSymbolBehaviour, TableSymbolBehaviour,
         OPERATIONS(ChangeLevel, AppearMedusa, ShowWheelResult, MergeMedusa, MergeInitMedusa, ChangeMergeLevel,
                    DisappearMergeCache))

// Its sprites after the first are those of the kinds.
class MDUPowerUpSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(MDUPowerUpSymbolBehaviour)

    Routine ChangePowerUp() {
        constexpr int KINDS = 4, TURNS = 3;
        GSManager::Play("Symbol Change");
        const int kind = *Noted<int>("nowPowerUpTypeIndex");
        // Three full turns and then on to the kind, each step slower than the one before. Kind 2
        // ends at i = 14, where 14 % 4 is 2 and the sprite is 3, the same that ActivePowerUp
        // shows. The kind has to be below KINDS for that. ActivePowerUp ends the turning early
        // through isActive.
        for (int i = 0; i <= TURNS * KINDS + kind && !isActive; ++i) {
            Do({.hidesEffects = true, .picture = true, .sprite = 1 + i % KINDS, .sound = "Wheel_Tick"});
            co_await Seconds(0.04f + 0.011f * static_cast<float>(i));
        }
    }
    void ActivePowerUp() {
        isActive = true;
        Do({.picture = false, .sprite = 1 + *Noted<int>("nowPowerUpTypeIndex"), .effect = 1, .sound = "Chime"});
    }
    void ShowWheelEarnCredit() {
        look().text->SetText(WheelCreditText());
        Do({.hidesEffects = true, .picture = true, .play = "Land"});
    }

protected:
    // Without this a symbol that was active once would stop ChangePowerUp at its first step.
    void OnEntry() override { isActive = false; }
    void OnSkip() override { Do({.hidesEffects = true, .picture = true}); }
    void OnStopEffect() override {
        Do({.picture = false, .effect = 0, .sound = "Green Random Ball Land"});
        MachineEvents::SendContentUIDetailEvent("SymbolLanding");
    }

private:
    bool isActive = false;
};
DESCRIBE(MDUPowerUpSymbolBehaviour, TableSymbolBehaviour, OPERATIONS(ChangePowerUp, ActivePowerUp, ShowWheelEarnCredit))

// Three rows tall, and drawn by its pivot alone.
class MDUScatterSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(MDUScatterSymbolBehaviour)

    Ref<SceneObject> plate;

    MDUScatterSymbolBehaviour() {
        // The level states are named by MDUFreeSpins::AfterStop, which puts the number into the
        // name. Levels 2 and 3 move alike and differ in the sound.
        states = {{.name = "Expectation", .play = "Expect"},
                  {.name = "Level1Animation", .play = "Land"},
                  {.name = "Level2Animation", .play = "Win"},
                  {.name = "Level3Animation", .play = "Win", .sound = "Chime"}};
    }

    // It covers the rows that are in view, so that all of it can be read where the scatter is cut off.
    void AppearScatterBackground() {
        // The pivot is the bottom row. In row 1 the scatter begins at row -1, so one row is cut
        // off above: the plate gets two rows, and its middle moves half a row down.
        const int top = symbol().row - SCATTER_ROWS + 1;
        const int above = std::max(0, -top), below = std::max(0, symbol().row + 1 - symbol().reel->endRow);
        ShowPicture(false);
        Stretch(ShowEffect(BACKGROUND), symbol(), static_cast<float>(SCATTER_ROWS - above - below),
                static_cast<float>(below - above) / 2);
    }
    void ShowBeforeSpinCount() {
        Ref(ShowEffect(BACKGROUND).GetBelow<SceneText>())->SetText(MachineText("SPINS", {CustomNumber("spin")}));
    }
    void UpgradeSpinCount() { ShowBeforeSpinCount(); }

protected:
    void OnEntry() override {
        constexpr float LARGER = 1.8f;
        isPlayedStopEffect = false;
        ShowPicture(symbol().isPivot());
        plate->SetActive(symbol().isPivot());
        // SizeOfRows divides by this scale, so the plate still matches the rows of the reel
        // although the scatter is larger.
        symbol().anchor().transform.scale = symbol().anchor().transform.scale * LARGER;
        look().text->sceneObject->transform.scale = {1, 1, 1};
    }
    void OnSkip() override { Do({.hidesEffects = true, .picture = symbol().isPivot(), .play = "Idle"}); }
    void OnStopEffect() override {
        // Further calls do nothing until OnEntry, so one landing sounds once. Rows other than the
        // pivot leave the flag alone.
        if (!symbol().isPivot() || std::exchange(isPlayedStopEffect, true)) return;
        const auto levels = SpinValue<List<int>>("scatterLevelList");
        // A column beyond the list counts as level 0. The reels shake from level 1 on, the second
        // sound starts at level 2.
        const int level = symbol().column < std::ssize(levels) ? levels[symbol().column] : 0;
        Do({.play = "Land", .sound = level < 2 ? "Scatter Land 1" : "Scatter Land 2"});
        if (level > 0) Ref(symbol().reel->slotMachine->Get<ReelWindow>())->Shake();
    }

private:
    static constexpr int BACKGROUND = 0;

    bool isPlayedStopEffect = false;
};
DESCRIBE(MDUScatterSymbolBehaviour, TableSymbolBehaviour, FIELDS(plate),
         OPERATIONS(AppearScatterBackground, ShowBeforeSpinCount, UpgradeSpinCount))

}

}
