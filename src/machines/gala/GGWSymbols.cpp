/*
 * Gives scatters and wilds their looks for landing, winning and skipping. Scatters take their
 * landing from the expectation data of the game. Wilds remember whether their multiplier was
 * shown, and choose animation, picture and text by it until they enter anew.
 */
#include "blackboard/BlackboardUtils.h"
#include "slot/engine/symbols/SymbolEventHandler.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/symbols/SymbolTable.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::GGW {  // gala

namespace {

class GGWSymbolEventHandler : public DefaultSymbolEventHandler {
    OBJECT(GGWSymbolEventHandler)

    Ref<SpriteRenderer> spriteRenderer;
    Ref<SceneText> counter;

    void SetSprite(int index) const {
        // The index picks one of the pictures of the same symbol; OnSkip of the wild uses 0 and 1.
        spriteRenderer->sprite = symbol->symbolAssets()->GetSprite(symbol->symbolIndex(), index);
    }
    void SetText(std::string text) const { counter->SetText(std::move(text)); }
};
DESCRIBE(GGWSymbolEventHandler, DefaultSymbolEventHandler, FIELDS(spriteRenderer, counter))

// Names the text of an effect.
class GGWTextReferenceBehaviour : public Component {
    OBJECT(GGWTextReferenceBehaviour)

    Ref<SceneText> label;
};
DESCRIBE(GGWTextReferenceBehaviour, Component, FIELDS(label))

class GGWScatterSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(GGWScatterSymbolBehaviour)

    std::vector<std::string> scatterSoundList = {"Scatter Land 1", "Scatter Land 1", "Scatter Land 2"};  // by reel

    GGWScatterSymbolBehaviour() {
        states = {{.name = "Skip", .hidesEffects = true, .picture = true, .play = "Idle"},
                  {.name = "Win", .hidesEffects = true, .picture = false, .effect = 1}};
    }

protected:
    void OnStopEffect() override {
        const size_t column = symbol().column;
        const auto counts = BlackboardUtils::FindValue<List<int>>("./game/expectationInfo");
        // A reel beyond the list or with a negative count gets neither the landing effect nor its
        // sound.
        if (column >= counts.size() || counts[column] < 0) return;
        // Reels past the end share the last sound: with three entries, column 4 takes index 2. The
        // list must not be empty, since size() - 1 would then wrap around and at() would throw.
        Do({.picture = false,
            .effect = 0,
            .sound = scatterSoundList.at(std::min(column, scatterSoundList.size() - 1))});
    }
};
DESCRIBE(GGWScatterSymbolBehaviour, TableSymbolBehaviour, FIELDS(scatterSoundList))

// Once it has shown its multiplier, it keeps that and its second picture.
class GGWWildSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(GGWWildSymbolBehaviour)

    void ShowMultiplier() {
        Do({.hidesEffects = true, .picture = false});
        SceneObject& effect = ShowEffect(MULTIPLIER);
        // The first call with a multiplier leads to ShowMultiplier, a later one to WinMultiplier,
        // where it stays. Without the data the state is kept, so a plain wild wins with state None
        // and no text is set.
        if (FindCustomData("multiplier"))
            state = state == MultiplierState::None ? MultiplierState::ShowMultiplier : MultiplierState::WinMultiplier;
        if (state != MultiplierState::None)
            Ref(effect.Get<GGWTextReferenceBehaviour>())->label->SetText(MultiplierText());
        Ref(effect.Get<Animator>())->SetInt("State", static_cast<int>(state));
    }

protected:
    // Without this a reused symbol would still show the multiplier of its former place.
    void OnEntry() override { state = MultiplierState::None; }
    void OnStopEffect() override { Do({.picture = false, .effect = LANDING}); }
    void OnWin() override { ShowMultiplier(); }
    void OnSkip() override {
        const Ref<GGWSymbolEventHandler> handler = eventHandler->Cast<GGWSymbolEventHandler>();
        // The comparison serves as the index: false is picture 0, true is picture 1. The handler
        // has to be a GGWSymbolEventHandler for the cast to be of use.
        handler->SetSprite(state != MultiplierState::None);
        if (state != MultiplierState::None) handler->SetText(MultiplierText());
        Do({.hidesEffects = true, .picture = true});
    }

private:
    enum Effect { MULTIPLIER, LANDING };
    // The numbers go to the animator as its State, so a new order here would need one there too.
    enum class MultiplierState { None, ShowMultiplier, WinMultiplier };

    // Call it only when the state isn't None: the state leaves None just where the multiplier was
    // found, and the data must remain as long as it does.
    std::string MultiplierText() const { return MachineText("WILD_MULTIPLIER", {*FindCustomData("multiplier")}); }

    MultiplierState state = MultiplierState::None;
};
DESCRIBE(GGWWildSymbolBehaviour, TableSymbolBehaviour, OPERATIONS(ShowMultiplier))

}

}
