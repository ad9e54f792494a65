#include "engine/object/SceneEvent.h"
#include "graph/GraphOwner.h"
#include "graph/machines/StateMachine.h"
#include "slot/engines2/meta/PickMachine.h"

// A pick machine whose course content binds.
namespace RedoDoror {

class MetaPickMachine : public BasePickMachine {
    OBJECT(MetaPickMachine)

    SceneEvent<> onSelectPick, onEndPick;

protected:
    void OnPick(BasePickSymbol&) override { onSelectPick(); }
    void OnEndPick() override { onEndPick(); }
};
DESCRIBE(MetaPickMachine, BasePickMachine, FIELDS(onSelectPick, onEndPick))

class MetaPickSymbol : public BasePickSymbol {
    OBJECT(MetaPickSymbol)

    SceneEvent<> onReady;
    SceneEvent<int> onOpen, onOpened, onWin, onDisable;  // with its kind, -1 while it is closed

    void OnDisable() override { OnLeftOver(); }

protected:
    void OnReady() override { onReady(); }
    void OnOpen() override { onOpen(GetValueIndex()); }
    void OnOpened() override { onOpened(GetValueIndex()); }
    void OnWin() override { (GetSymbolInfo() && GetSymbolInfo()->isWin ? onWin : onDisable)(GetValueIndex()); }
    void OnLeftOver() override { onDisable(GetValueIndex()); }
};
DESCRIBE(MetaPickSymbol, BasePickSymbol, FIELDS(onReady, onOpen, onOpened, onWin, onDisable))

// Lets the events of a symbol put its state machine into a state.
class MetaPickSymbolController : public Component {
    OBJECT(MetaPickSymbolController)

    Ref<MetaPickSymbol> symbol;
    Ref<GraphOwner> owner;

    void OnCreate() override {
        if (!symbol) symbol = Get<MetaPickSymbol>();
        if (!owner) owner = Get<GraphOwner>();
    }

    // A symbol also tells when it is deactivated, and no graph can run then.
    void EnterState(const std::string& stateName) {
        if (!sceneObject->IsActiveInScene() || sceneObject->IsDestroyed()) return;
        owner->StopBehaviour();
        owner->StartBehaviour();
        Ref(Ref(owner->GetRunningGraph())->Cast<StateMachine>())->EnterState(stateName);
    }
};
DESCRIBE(MetaPickSymbolController, Component, FIELDS(symbol, owner), OPERATIONS(EnterState))

}
