/*
 * Gives the symbols of this machine their looks, sounds and named operations. The behaviours don't
 * get values passed to them: they read notes such as "medusaLevel", "nowPowerUpTypeIndex" and
 * "respinWheelBonus", which must be set before the operation is called. Medusas and power-ups
 * report their landing with a "SymbolLanding" event, while the scatter may shake the screen
 * instead.
 */
#include "core/text/FormatUtility.h"
#include "machines/MDU/MDUBoard.h"
#include "slot/engine/content/ContentEvent.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::MDU {

namespace {

// Used by the medusa and the power-up alike. The wheel's bonus must have been noted by then, as it
// is read without a check.
std::string WheelCreditText() {
    return FormatUtility::SimpleNumberFormat(
        (*Noted<Ref<Blackboard>>("respinWheelBonus"))->GetValue<int64_t>("earnCredit"));
}

class MDUMedusaSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(MDUMedusaSymbolBehaviour)

    void ChangeLevel() {
        SetSprite(GetLevelSprite());
        Do({.hidesEffects = true, .picture = true, .play = "Land"});
    }
    void AppearMedusa() { OnStopEffect(); }
    void ShowWheelResult() { look().text->SetText(WheelCreditText()); }

    // One plate covers the run that ends with it.
    void MergeMedusa() {
        constexpr float GAP = 6;
        const auto count = static_cast<float>(CustomNumber("symbolMergeCount", 1));
        // Divides by the anchor's scale because the plate is sized in the anchor's own units: a
        // cell 200 wide under a scale of 2 is 100 wide here.
        const Vector2 cell = symbol().reel->cellSize() * (1 / symbol().anchor().transform.scale.x);
        SceneObject& merged = ShowEffect(MERGED);
        // Moves the centre from this cell to the middle of the run. With 3 cells of height 100
        // that is 100, one whole cell; with 1 it is 0.
        merged.transform.position.y = cell.y * (count - 1) / 2;
        merged.Find("Plate")->Get<SpriteRenderer>()->size = {cell.x - GAP, cell.y * count - GAP};
        // The figure grows with the run until it is limited by the cell's width. In cells of 200
        // by 100, a run of 3 gives 2 and not 3.
        const float scale = std::min(count, cell.x / cell.y);
        merged.Find("Figure")->transform.scale = {scale, scale, 1};
    }

protected:
    void OnEntry() override { SetSprite(GetLevelSprite()); }
    void OnSkip() override { Do({.picture = true, .play = "Idle", .border = false}); }
    void OnStopEffect() override {
        Do({.play = "Land", .sound = "Medusa Symbol Land"});
        MachineEvents::SendContentUIDetailEvent("SymbolLanding");
    }
    // A merged medusa gets no border, since one around a single cell would not fit the plate over
    // the whole run.
    void OnWin() override { Do({.play = "Win", .border = !IsCached(MERGED)}); }

private:
    static constexpr int MERGED = 0;

    // Levels beyond the last sprite keep that sprite: with 4 sprites, level 6 gives index 3.
    int GetLevelSprite() const {
        return std::min(*Noted<int>("medusaLevel"), symbol().symbolAssets()->GetSpriteCount(MEDUSA) - 1);
    }
};
DESCRIBE(MDUMedusaSymbolBehaviour, TableSymbolBehaviour,
         OPERATIONS(ChangeLevel, AppearMedusa, ShowWheelResult, MergeMedusa))

// Its sprites after the first are those of the kinds.
class MDUPowerUpSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(MDUPowerUpSymbolBehaviour)

    Routine ChangePowerUp() {
        constexpr int KINDS = 4, TURNS = 3;
        GSManager::Play("Symbol Change");
        const int kind = *Noted<int>("nowPowerUpTypeIndex");
        // Runs three full rounds and then on to the noted kind, so the last sprite is the right
        // one. For kind 2, i goes from 0 to 14, and 14 % 4 is 2, which shows sprite 3. The pauses
        // grow from 0.04 to about 0.19 seconds, so the wheel slows down.
        for (int i = 0; i <= TURNS * KINDS + kind && !isActive; ++i) {
            Do({.hidesEffects = true, .picture = true, .sprite = 1 + i % KINDS, .sound = "Wheel_Tick"});
            co_await Seconds(0.04f + 0.011f * static_cast<float>(i));
        }
    }
    void ActivePowerUp() {
        // Ends a ChangePowerUp that is still turning, which would otherwise draw its next sprite
        // over this one.
        isActive = true;
        Do({.picture = false, .sprite = 1 + *Noted<int>("nowPowerUpTypeIndex"), .effect = 1, .sound = "Chime"});
    }
    void ShowWheelEarnCredit() {
        look().text->SetText(WheelCreditText());
        Do({.hidesEffects = true, .picture = true, .play = "Land"});
    }

protected:
    // Lets the symbol turn again when it is used anew; without this ChangePowerUp would end before
    // its first sprite.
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
        states = {{.name = "Skip", .play = "Idle"},
                  {.name = "Level1Animation", .play = "Land"},
                  {.name = "Level2Animation", .play = "Win"},
                  {.name = "Level3Animation", .play = "Win", .sound = "Chime"},
                  {.name = "AppearScatterBackground", .play = "Win"}};
    }

    // Shows the "spin" number that the symbol has at the time of the call, so the upgrade only has
    // to play the same again after that number has changed.
    void ShowBeforeSpinCount() {
        look().text->SetText(MachineText("SPINS", {CustomNumber("spin")}));
        Do({.play = "Land"});
    }
    void UpgradeSpinCount() { ShowBeforeSpinCount(); }

protected:
    void OnEntry() override {
        constexpr float LARGER = 1.8f;
        isPlayedStopEffect = false;
        ShowPicture(symbol().isPivot());
        plate->SetActive(symbol().isPivot());
        symbol().anchor().transform.scale = symbol().anchor().transform.scale * LARGER;
        look().text->sceneObject->transform.scale = {1, 1, 1};
    }
    void OnStopEffect() override {
        // Lands once for each entry, however often the stop is reported. The other cells of the
        // tall symbol return before the flag is touched.
        if (!symbol().isPivot() || std::exchange(isPlayedStopEffect, true)) return;
        const auto levels = SpinValue<List<int>>("scatterLevelList");
        // A column for which the server sent no level counts as level 0. Levels 0 and 1 share the
        // first sound, and from level 1 on the screen shakes too.
        const int level = symbol().column < std::ssize(levels) ? levels[symbol().column] : 0;
        Do({.play = "Land", .sound = level < 2 ? "Scatter Land 1" : "Scatter Land 2"});
        if (level > 0) ContentEvent::SendEvent("Shake");
    }

private:
    bool isPlayedStopEffect = false;
};
DESCRIBE(MDUScatterSymbolBehaviour, TableSymbolBehaviour, FIELDS(plate),
         OPERATIONS(ShowBeforeSpinCount, UpgradeSpinCount))

class MDUWildSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(MDUWildSymbolBehaviour)

    MDUWildSymbolBehaviour() { states = EffectStates(true); }
};
DESCRIBE(MDUWildSymbolBehaviour, TableSymbolBehaviour)

class MDURoyalSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(MDURoyalSymbolBehaviour)

    MDURoyalSymbolBehaviour() { states = MovingStates(); }
};
DESCRIBE(MDURoyalSymbolBehaviour, TableSymbolBehaviour)

}

}
