#pragma once

#include <optional>

#include "slot/engine/symbols/Symbol.h"
#include "slot/engine/symbols/SymbolBehaviour.h"
#include "slot/machine/symbols/SymbolLook.h"

// In content a flag that may be left out.
template <>
struct Engine::Kind<std::optional<bool>> {
    static std::string Name() { return "OptionalFlag"; }
    static void Read(std::optional<bool>& to, const Json& json, Content& content) {
        TypeOf<bool>().Read(&to.emplace(), json, content);
    }
};

namespace ZaruDovido::Slot {

struct SymbolKind;

// What a symbol does in one state, in this order.
struct SymbolState {
    RECORD(SymbolState)

    std::string name;
    bool hidesEffects = false;
    std::optional<bool> picture;  // whether the usual one shows
    int sprite = -1;
    bool anySprite = false;
    std::optional<bool> dimmed;
    std::string play;  // a state of its animator
    int effect = -1;   // the cached object that shows anew
    std::optional<bool> border;
    std::string sound;
};

// A symbol whose states are a table, which content or a subclass fills. A subclass overrides the hooks that need more.
class TableSymbolBehaviour : public SymbolBehaviour {
    OBJECT(TableSymbolBehaviour)

    std::vector<SymbolState> states;
    int borderPool = 0;  // among the pools of the symbol assets

    void StopBehaviour() override;
    // At the bet as it is now, where it is worth something.
    virtual void ShowWorth() {}

protected:
    void OnEntry() override { Enter("Entry"); }
    void OnSkip() override { Enter("Skip"); }
    void OnStopEffect() override { Enter("Stop Effect"); }
    void OnPrepareStop() override { Enter("PrepareStop"); }
    void OnWin() override { Enter("Win"); }
    bool PlayOtherState(const std::string& name) override;

    // Nothing where the table has no such row.
    void Enter(std::string_view name);
    void Do(const SymbolState& state);

    SymbolLook& look() const { return *Ref(symbol().Get<SymbolLook>()); }
    void ShowPicture(bool isShown) const { animator().sceneObject->SetActive(isShown); }
    void SetSprite(int spriteId) const;
    SceneObject& ShowEffect(int prefabId) const;
    void ShowBorder(bool isShown);
    // What the server has said of it; null where nothing.
    const Value* FindCustomData(std::string_view key) const { return symbol().symbolInfo->customData.Find(key); }
    int CustomNumber(std::string_view key, int otherwise = 0) const;

private:
    const SymbolKind& Kind() const;
    const SymbolState* Find(std::string_view name) const;

    Ref<SceneObject> winborder;
};

}
