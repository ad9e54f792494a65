/*
 * Checks what a symbol does over its life: the events it raises, the behaviour or graph that its
 * index selects, and the actions a delegator picks. The symbols on the reels are copies of a
 * template object, so tests change the template and the global assets first and call CreateReels
 * afterwards. Bell writes the calls it receives into a string, which is how the order of states is
 * compared.
 */
#include "graph/GraphOwner.h"
#include "slot/TestMachine.h"
#include "slot/engine/symbols/SymbolAssets.h"
#include "slot/engine/symbols/SymbolEventHandler.h"
#include "spare/slot/engine/SymbolController.h"
#include "spare/slot/engine/SymbolDelegator.h"

using namespace RedoDoror;

namespace Test {

// Writes down its states.
class Bell : public SymbolBehaviour {
    OBJECT(Bell)

    std::string heard;
    void OnDirectWin() { heard += "direct "; }
    // Writes nothing down; it asks for the first cached object, so the test can see a decoration
    // come and go.
    void Shine() { GetCachedObject(0)->SetActive(true); }

protected:
    void OnEntry() override { heard += "entry "; }
    void OnSkip() override { heard += "skip "; }
    void OnStopEffect() override { heard += "stop "; }
    void OnPrepareStop() override { heard += "prepare "; }
    void OnWin() override { heard += "win "; }
};
// Operations listed here can be reached by name, which is how Play finds OnDirectWin and Shine
// although they are no overrides.
DESCRIBE(Bell, SymbolBehaviour, OPERATIONS(OnDirectWin, Shine))

struct SymbolTest : TestMachine {
    SymbolTest() {
        for (int reel = 0; reel < 3; ++reel) FillStrip(reel, "0123456789");
        // The tests change the template.
        machine.symbolPool->ClearPool();
    }
    // That content binds to an event of the symbols.
    template <class... A>
    static void BindCall(SceneEvent<A...>& event, SceneObject& target, const char* operation) {
        event.calls.push_back({&target, operation, {}});
    }

    SceneObject& original = *game.Find("Templates/Symbol");
    Symbol& symbol = *original.Get<Symbol>();
    GlobalSymbolAssets& assets = *GlobalSymbolAssets::Instance();
};

}

using namespace Test;

TEST_F(SymbolTest, TellsOfItsLifeAndIsUsedAgain) {
    CreateReels();
    std::string life;
    auto& shown = static_cast<Symbol&>(*machine.GetSymbol(0, 2));
    shown.onClear.listeners.Add([&](Ref<Symbol> s) { life += "clear " + std::to_string(s->symbolIndex()) + " "; });
    shown.onChange.listeners.Add([&](Ref<Symbol> s) { life += "change " + std::to_string(s->symbolIndex()) + " "; });
    shown.onApply.listeners.Add([&](Ref<Symbol>) { life += "apply "; });
    shown.onRestore.listeners.Add([&](Ref<Symbol>, Ref<BaseSymbol>) { life += "restore "; });
    BaseReel& reel = machine.GetReel(0);
    // Takes rows -1 to 2 off the top. The symbol of row 2 goes last, which puts it on top of the
    // pool.
    reel.PopFrontSymbols(4);
    EXPECT_EQ(life, "clear 3 ");
    EXPECT_FALSE(shown.IsActive());
    life.clear();
    reel.PushFrontSymbol();
    EXPECT_EQ(reel.symbols[0], &shown) << "the last one that came back";
    // The reel now starts with 4, so the strip supplies the 3 before it. The same object hears of
    // its change before it is applied.
    EXPECT_EQ(life, "change 3 apply ");
    life.clear();
    shown.Initialize(reel, *machine.GetSymbol(1, 0));
    // Initialising from another symbol is a restoration: it reports no change of index, and apply
    // comes before restore.
    EXPECT_EQ(life, "apply restore ");
}

TEST_F(SymbolTest, BehavesAsItsIndexSays) {
    SceneObject& bell = SceneObject::Create("Bell", original.GetParent());
    SceneObject& star = SceneObject::Create("Star", original.GetParent());
    // An odd place and rotation, so the check against atOrigin can tell that copies are moved to
    // the origin while their scale of 2 is kept.
    bell.transform = star.transform = {.position = {5, 6, 0}, .rotation = {0, 0, 1, 0}, .scale = {2, 2, 1}};
    SymbolBehaviourAsset asset;
    asset.behaviour = &bell.Add<Bell>();
    asset.prefabs = {&star};
    // The list goes by symbol index: 0 has no behaviour, 1 has the bell, and 2 lies beyond the
    // end.
    assets.assets = {nullptr, &asset};
    original.Add<SymbolEventHandler>([&](SymbolEventHandler& handler) {
        handler.symbol = &symbol;
        handler.behavioursParent = handler.cachedObjectsParent = &original;
    });
    BindCall(symbol.onApply, original, "RedoDoror.SymbolEventHandler.Apply");
    BindCall(symbol.onPlay, original, "RedoDoror.SymbolEventHandler.Play");
    BindCall(symbol.onSkip, original, "RedoDoror.SymbolEventHandler.Skip");
    BindCall(symbol.onClear, original, "RedoDoror.SymbolEventHandler.Clear");
    CreateReels();

    // Shows symbol 2, for which the list has no entry. Playing must be harmless and must not
    // create a bell.
    BaseSymbol& plain = *machine.GetSymbol(0, 1);
    plain.Play("Win");
    EXPECT_EQ(plain.sceneObject->Find("Bell"), nullptr);

    BaseSymbol& shown = *machine.GetSymbol(0, 0);
    Bell& behaviour = *shown.sceneObject->Find("Bell")->Get<Bell>();
    // Drops what was noted while the reels were built, so the text below starts with the entry of
    // this Apply.
    behaviour.heard.clear();
    shown.Apply();
    const CapturedLog log;
    // Covers the three ways a state is resolved: known states such as Win, operations by name such
    // as OnDirectWin, and an unknown one, which is logged and does not end the sequence. Win twice
    // must be heard twice.
    for (const char* state : {"Win", "Win", "Stop Effect", "PrepareStop", "OnDirectWin", "Nothing", "Shine"})
        shown.Play(state);
    EXPECT_TRUE(log.Has("no symbol knows \"Nothing\""));
    shown.Skip();
    EXPECT_EQ(behaviour.heard, "entry win win stop prepare direct skip ");
    const Ref<SceneObject> decoration = shown.sceneObject->Find("Star");
    ASSERT_TRUE(decoration);
    const Transform atOrigin{.scale = {2, 2, 1}};
    EXPECT_TRUE(decoration->transform == atOrigin && behaviour.sceneObject->transform == atOrigin);

    // The behaviour stays with the symbol's object, its decorations don't.
    shown.Clear();
    world.Frame(0.02);
    // The Ref turns empty when its object is destroyed. The bell is still there but inactive, and
    // Clear has not made it write another state.
    EXPECT_FALSE(decoration);
    EXPECT_FALSE(behaviour.IsActive());
    EXPECT_EQ(behaviour.heard, "entry win win stop prepare direct skip ");
}

TEST_F(SymbolTest, GraphsAreCopiedOnceForEachSymbolObject) {
    StateMachine graph;
    Content content("graph.json");
    graph.Load(R"({"states": [{"type": "ActionState", "name": "Idle"}, {"type": "ActionState", "name": "Win"}]})",
               content);
    SymbolAsset asset;
    asset.graph = &graph;
    // Symbol 0 has a graph and symbol 1 has none.
    assets.assets = {&asset, nullptr};
    CreateReels();

    BaseSymbol& shown = *machine.GetSymbol(0, -1);
    SceneObject& object = *shown.sceneObject;
    auto& owner = object.Add<GraphOwner>();
    auto& controller = object.Add<SymbolController>([&](SymbolController& made) {
        made.symbol = static_cast<Symbol*>(&shown);
        made.owner = &owner;
        made.cachingObjects.resize(2);
    });
    // The first call makes the copy. The second finds it and returns false, so the graph is not
    // copied again.
    EXPECT_TRUE(controller.TryInstantiateGraph(&graph));
    EXPECT_FALSE(controller.TryInstantiateGraph(&graph));
    const auto state = [&] {
        Graph* const running = owner.GetRunningGraph();
        return running ? running->Cast<StateMachine>()->GetCurrentState()->name : "none";
    };
    controller.StartBehaviour();
    const Graph* const copy = owner.GetRunningGraph();
    EXPECT_EQ(state(), "Idle");
    // Changes the index in place, as when the object is used again for another symbol. Without a
    // graph for it, starting has to end the running one, and EnterState then has nothing to act
    // on.
    shown.symbolInfo->symbol = 1;
    controller.StartBehaviour();
    controller.EnterState("Win");
    EXPECT_EQ(state(), "none");
    shown.symbolInfo->symbol = 0;
    controller.StartBehaviour();
    controller.EnterState("Win");
    EXPECT_EQ(state(), "Win");
    // Back on symbol 0 the earlier copy runs again, not a new one.
    EXPECT_EQ(owner.GetRunningGraph(), copy);

    // Decorations go back where they came from.
    SceneObject& own = SceneObject::Create("Own", &object);
    const Ref<SceneObject> pooled = machine.CreateSymbol().sceneObject;
    controller.cachingObjects = {&own, pooled};
    controller.StopBehaviour();
    // An object made for this symbol is destroyed, while one from the machine's pool is just
    // switched off. The list keeps its two places, now empty.
    EXPECT_TRUE(own.IsDestroyed());
    EXPECT_FALSE(pooled->IsActive());
    EXPECT_EQ(controller.cachingObjects, (std::vector<Ref<SceneObject>>(2)));
}

TEST_F(SymbolTest, ADelegatorPrefersTheActionsOfTheSymbol) {
    Content content("test");
    // The waiting task keeps a player busy, so that IsPlaying shows which one was chosen; Skip has
    // no actions and ends at once. The path "../../Best" starts at the condition's own object,
    // Conditions/Win.
    SceneObject& object = BuildSceneObject(Json::Parse(R"({"name": "Actions", "components": [
        {"type": "RedoDoror.Symbol"},
        {"type": "RedoDoror.SymbolDelegator", "actionList": ["Win", "Win3", "Skip"], "conditionList": ["Conditions/Win"]}],
        "children": [
            {"name": "Win", "components": [{"type": "ActionListPlayer", "list": {"actions": [{"type": "RedoDoror.Tasks.Actions.WaitChangedDirection"}]}}]},
            {"name": "Win3", "components": [{"type": "ActionListPlayer", "list": {"actions": [{"type": "RedoDoror.Tasks.Actions.WaitChangedDirection"}]}}]},
            {"name": "Skip", "components": [{"type": "ActionListPlayer"}]},
            {"name": "Best", "components": [{"type": "ActionListPlayer", "list": {"actions": [{"type": "RedoDoror.Tasks.Actions.WaitChangedDirection"}]}}]},
            {"name": "Conditions", "children": [{"name": "Win", "components": [
                {"type": "RedoDoror.SymbolDelegatorIndexCondition", "indices": [5], "player": "../../Best"}]}]}]})"),
                                           nullptr, content);
    EXPECT_EQ(content.GetFaults(), 0);
    Symbol& shown = *object.Get<Symbol>();
    auto& delegator = *object.Get<SymbolDelegator>();
    // Lists the direct children that are playing after the call. A single name therefore also
    // proves that the player from the call before has been stopped.
    const auto playing = [&](const char* animation, int symbolIndex) {
        shown.symbolInfo->symbol = symbolIndex;
        delegator.Play(&shown, animation);
        std::string names;
        for (const auto& child : object.GetChildren())
            if (const auto* player = child->Get<ActionListPlayer>(); player && player->IsPlaying())
                names += child->name;
        return names;
    };
    // The index decides in steps: 1 has nothing of its own and takes the plain Win, 3 finds an
    // action with its number added, and 5 meets the condition, which sends it to Best.
    EXPECT_EQ(playing("Win", 1), "Win");
    EXPECT_EQ(playing("Win", 3), "Win3");
    EXPECT_EQ(playing("Win", 5), "Best");
    const CapturedLog log;
    // An unknown state is logged and leaves the current player running.
    EXPECT_EQ(playing("Dance", 5), "Best");
    EXPECT_TRUE(log.Has("[Fault: unknown symbol state]"));
    // Skip stops Best, and its own empty list has already ended, so no name is left.
    EXPECT_EQ(playing("Skip", 5), "");
}
