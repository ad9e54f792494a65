/*
 * Plays a symbol's states from data. A name is looked up by Find, and Do applies the fields of the
 * state it gives, with sprites and sounds taken from the symbol's kind in SymbolTable. The win
 * border is borrowed from a pool, held in winborder while it shows, and given back when a state
 * turns it off or the behaviour stops.
 */
#include "slot/machine/symbols/TableSymbolBehaviour.h"

#include "core/pools/PooledObject.h"
#include "engine/base/Random.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot {

// One that is awaited throbs over the dark, unless its table has another look for that.
static const SymbolState AWAITED{.name = "Expectation", .hidesEffects = true, .picture = true, .play = "Expect"};

void TableSymbolBehaviour::StopBehaviour() {
    ShowBorder(false);
    SymbolBehaviour::StopBehaviour();
}

// The behaviour's own states come first, so one named "Expectation" replaces AWAITED. The pointer
// leads into states and holds only while that list is unchanged.
const SymbolState* TableSymbolBehaviour::Find(std::string_view name) const {
    const auto found = std::ranges::find(states, name, &SymbolState::name);
    if (found != states.end()) return &*found;
    return name == AWAITED.name ? &AWAITED : nullptr;
}

void TableSymbolBehaviour::Enter(std::string_view name) {
    if (const SymbolState* const state = Find(name)) Do(*state);
}

// The result speaks for the whole table: it is true if any kind knows the name, even where this
// symbol has no such state and did nothing.
bool TableSymbolBehaviour::PlayOtherState(const std::string& name) {
    Enter(name);
    return std::ranges::any_of(SymbolTable::Current().symbols, [&](const SymbolKind& kind) {
        const auto* const other = kind.behaviour->Cast<TableSymbolBehaviour>();
        return other && other->Find(name);
    });
}

void TableSymbolBehaviour::Do(const SymbolState& state) {
    // Has to come before ShowEffect, or the state would hide the effect that it has just shown.
    if (state.hidesEffects) DisableAllCachedObjects();
    // An unset picture, dimmed or border leaves things as the state before had them; false
    // actively turns them off.
    if (state.picture) ShowPicture(*state.picture);
    if (state.sprite >= 0) SetSprite(state.sprite);
    if (state.anySprite) SetSprite(Random::Range(0, static_cast<int>(Kind().sprites.size())));
    if (state.dimmed) {
        look().picture->color = *state.dimmed ? Color{0.4f, 0.4f, 0.5f, 0.6f} : Color();
        // Only the alpha changes, so the text keeps a colour that it was given elsewhere.
        look().text->color.a = *state.dimmed ? 0.5f : 1;
    }
    if (!state.play.empty() && animator().IsActive()) PlayAnimation(state.play);
    if (state.effect >= 0) ShowEffect(state.effect);
    if (state.border) ShowBorder(*state.border);
    const std::string* const own = Kind().sounds.Find(state.name);
    // The kind's entry replaces the state's sound even when it is empty, which makes that state
    // silent for this symbol.
    if (const std::string& sound = own ? *own : state.sound; !sound.empty()) GSManager::Play(sound);
}

const SymbolKind& TableSymbolBehaviour::Kind() const { return SymbolTable::Current().Of(symbol().symbolIndex()); }

int TableSymbolBehaviour::CustomNumber(std::string_view key, int otherwise) const {
    const Value* const found = FindCustomData(key);
    return found ? found->To<int>() : otherwise;
}

void TableSymbolBehaviour::SetSprite(int spriteId) const {
    look().picture->sprite = symbol().symbolAssets()->GetSprite(symbol().symbolIndex(), spriteId);
}

SceneObject& TableSymbolBehaviour::ShowEffect(int prefabId) const {
    SceneObject& effect = *GetCachedObject(prefabId);
    // Switching it off first makes an effect that is already active start anew, and a SymbolLook
    // on it copies the symbol's present look again in OnEnable.
    effect.SetActive(false);
    effect.SetActive(true);
    return effect;
}

// Repeated calls do nothing, as winborder tells whether one is out. It is cleared as the border
// goes back, so none is returned twice.
void TableSymbolBehaviour::ShowBorder(bool isShown) {
    if (isShown && !winborder) {
        winborder = symbol().symbolAssets()->GetPooledObject(borderPool);
        winborder->SetParent(&symbol().anchor(), false);
        winborder->transform.position.x = look().picture->sceneObject->transform.position.x;  // beside a value
    } else if (!isShown && winborder) {
        Ref(std::exchange(winborder, nullptr)->Get<PooledObject>())->ReturnToPool();
    }
}

DESCRIBE_RECORD(SymbolState,
                FIELDS(name, hidesEffects, picture, sprite, anySprite, dimmed, play, effect, border, sound))
DESCRIBE(TableSymbolBehaviour, SymbolBehaviour, FIELDS(states, borderPool))

}
