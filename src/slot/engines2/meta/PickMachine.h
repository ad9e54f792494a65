#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

class BasePickMachine;

struct PickSymbolInfo {
    int index = 0;       // its kind
    bool isWin = false;  // whether that is the kind which will be completed
};

// One closed place of a pick machine.
class BasePickSymbol : public Component {
    OBJECT(BasePickSymbol)

    bool IsReady() const { return isReady; }
    // None while it is closed.
    const std::optional<PickSymbolInfo>& GetSymbolInfo() const { return symbolInfo; }
    int GetValueIndex() const { return symbolInfo ? symbolInfo->index : -1; }

    void Initialize(BasePickMachine& machine);
    // From then on it can be picked, unless it is open.
    void Ready();
    // For its button.
    void Pick();
    // It shows a kind: because it was picked, from the start, or as one that was left over.
    void Open(PickSymbolInfo value) { Show(value), OnOpen(); }
    void Opened(PickSymbolInfo value) { Show(value), OnOpened(); }
    void Disable(PickSymbolInfo value) { Show(value), OnLeftOver(); }
    void Win() { OnWin(); }

protected:
    virtual void OnReady() {}
    virtual void OnPick() {}
    virtual void OnOpen() {}
    virtual void OnOpened() {}
    virtual void OnWin() {}
    virtual void OnLeftOver() {}

private:
    void Show(PickSymbolInfo value);

    Ref<BasePickMachine> pickMachine;
    std::optional<PickSymbolInfo> symbolInfo;
    bool isReady = false;
};

// A board from which the player picks until one kind is complete. Which one that will be is given beforehand: whatever
// he taps shows the next value of a sequence that ends with it.
//
// A game is Initialize, InitDeck, OpenWithoutSymbols and BeginPick; after the last pick, Win and OpenRemainSymbols.
class BasePickMachine : public Component {
    OBJECT(BasePickMachine)

    struct PickCountWeight {
        RECORD(PickCountWeight)

        int pickCount = 0;
        int weight = 0;
    };

    int kind = 0;         // how many there are
    int countOfKind = 0;  // on the board, which is also what completes one
    std::vector<PickCountWeight> pickCountWeightList;

    // Closes the symbols below it.
    virtual void Initialize();
    // Kinds below withoutMinKind are open from the start. No pick is possible after one that doesn't fit the board.
    virtual void InitDeck(int targetIndex, int withoutMinKind);
    virtual void OpenWithoutSymbols();
    virtual void BeginPick();
    virtual void Pick(BasePickSymbol& symbol);
    virtual void EndPick() { OnEndPick(); }
    virtual void Win();
    virtual void OpenRemainSymbols();
    virtual void Clear();

    bool IsEnablePick() const { return remainPickCount > 0; }

protected:
    virtual void OnPick(BasePickSymbol&) {}
    virtual void OnWin() {}
    virtual void OnEndPick() {}

private:
    int DrawPickCount(int kindsInPlay) const;
    void BuildBoard(int withoutKindIndex, int picks);
    PickSymbolInfo ValueAt(size_t place) const;

    List<Ref<BasePickSymbol>> symbols;
    List<Ref<BasePickSymbol>> remainSymbols;  // those that are closed, in any order
    std::vector<Ref<BasePickSymbol>> pickSymbols;
    int resultIndex = -1;
    std::vector<int> viewDeckList;  // the kinds as they come to light: those open from the start, the picks, the rest
    size_t pivotPickIndex = 0;      // where the picks begin in it
    int remainPickCount = 0;
};

}
