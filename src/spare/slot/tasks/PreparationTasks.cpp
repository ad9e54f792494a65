#include <fmt/format.h>

#include "core/text/StringTableUtils.h"
#include "engine/app/Screen.h"
#include "engine/motion/animator/Animator.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/content/GameTree.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/symbols/SymbolAssets.h"
#include "spare/slot/engine/SymbolController.h"

// Tasks that make ready what a machine shows.
namespace Korvane::Tasks::Actions::Contents {

using namespace BlackboardUtils;

namespace {

// From the texts of the game, up to the first one that is missing.
class SetSymbolNames : public InstantTask {
    OBJECT(SetSymbolNames)

protected:
    void Perform() override {
        const int count = ContentCustomData::Instance()->symbolCount;
        List<std::string> names = List<std::string>::Empty();
        bool isMissing = false;
        for (int i = 0; i < count && !isMissing; ++i) {
            const std::string key = fmt::format("SYMBOL_NAME_{0}", i);
            names.push_back(StringTableUtils::GetString(StringTableType::Content, key, &isMissing));
        }
        SetOrCreateValue(GetOrCreateBlackboard(GameTree::Root(), "customData"), "symbolNames", names);
    }
};
DESCRIBE(SetSymbolNames, InstantTask)

// Copies the graphs of all symbols for those that wait in a pool, so that no spin has to do it.
class InstantiatePooledSymbolsGraph : public InstantTask {
    OBJECT(InstantiatePooledSymbolsGraph)

    Parameter<Ref<ObjectPool>> symbolPool;
    Parameter<Ref<SceneObject>> localSymbolAssets;  // need not be there

    std::string info() const override {
        return "Instantiate Pooled Symbols Graph with " +
               (localSymbolAssets.IsBound() ? fmt::format("SymbolAssets {0}", localSymbolAssets.Text())
                                            : "GlobalSymbolAssets");
    }

protected:
    void Perform() override {
        const SceneObject* const object = localSymbolAssets.Get();
        const SymbolAssets* const local = object ? object->Get<SymbolAssets>() : nullptr;
        const SymbolAssets& assets = local ? *local : *GlobalSymbolAssets::Instance();
        for (SymbolController* const symbol : symbolPool.Get()->sceneObject->GetAllBelow<SymbolController>(true))
            for (int i = 0; i < assets.Count(); ++i) symbol->TryInstantiateGraph(assets.GetGraph(i));
    }
};
DESCRIBE(InstantiatePooledSymbolsGraph, InstantTask, FIELDS(symbolPool, localSymbolAssets))

// Picks one of a row of animators.
class ToggleAnimatorListTrigger : public InstantTask {
    OBJECT(ToggleAnimatorListTrigger)

    Parameter<int> index;
    Parameter<List<Ref<Animator>>> animatorList;
    Parameter<std::string> active, inactive;  // the triggers of that one and of the others

    std::string info() const override {
        return fmt::format("if {0} == index than SetTrigger {1}, otherwise {2}", index.Text(), active.Text(),
                           inactive.Text());
    }

protected:
    void Perform() override {
        int place = 0;
        for (const auto& animator : animatorList.Get())
            animator->SetTrigger(place++ == index ? active.Get() : inactive.Get());
    }
};
DESCRIBE(ToggleAnimatorListTrigger, InstantTask, FIELDS(index, animatorList, active, inactive))

class GetScreenAspectRatio : public InstantTask {
    OBJECT(GetScreenAspectRatio)

    Parameter<float> saveAs;

protected:
    void Perform() override {
        const Vector2 size = Screen::Current().GetSize();
        saveAs = size.x / size.y;
    }
};
DESCRIBE(GetScreenAspectRatio, InstantTask, FIELDS(saveAs))

}

}
