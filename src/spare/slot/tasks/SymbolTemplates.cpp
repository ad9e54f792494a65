/*
 * Shows an object instead of the animator of a symbol and makes it only once. SymbolTemplateTask
 * does the work in Perform: it activates the object in delegator or, if there is none, clones an
 * asset and stores the clone there for later runs. Subclasses only supply the name of the asset
 * and, where they need to, the name and parent of the clone. The asset name may be given directly,
 * come from the symbol table, or be built from the size of the symbol.
 */
#include <fmt/format.h>

#include "blackboard/BlackboardUtils.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/scenes/SceneManager.h"
#include "engine/text/Format.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/symbols/BaseSymbol.h"

// Tasks that show an object in the place of a symbol. It comes out of the bundle of the game when it is first needed.
namespace Korvane::Tasks::Actions::Contents {

namespace {

class SymbolTemplateTask : public InstantTask {
    OBJECT(SymbolTemplateTask)

    Parameter<Ref<SceneObject>> parent;
    Parameter<Ref<SceneObject>> delegator;  // the object, once there is one
    Parameter<Ref<SceneObject>> animator;   // is hidden meanwhile

protected:
    SymbolTemplateTask() = default;

    virtual std::string GetAsset() const = 0;
    virtual std::string GetInstanceName() const { return GetAsset(); }
    virtual SceneObject* GetParent() const { return parent.Get(); }

    void Perform() override {
        // A filled delegator is shown without asking for the asset again. A task for another asset
        // therefore needs a variable of its own, or it would show the old object.
        if (const Ref<SceneObject> shown = delegator) {
            shown->SetActive(true);
        } else {
            const auto bundle = BlackboardUtils::FindValue<std::string>("./game/gameTitle");
            const auto* const original = AssetBundleManager::LoadAsset<SceneObject>(bundle, GetAsset());
            // Thrown before delegator and animator are touched, so after a failure the symbol
            // still looks as before and the next run tries again.
            if (!original) throw std::runtime_error(fmt::format("{} has no object {}", bundle, GetAsset()));
            delegator = &Clone(*original, GetParent(), [&](SceneObject& copy) { copy.name = GetInstanceName(); });
        }
        // Comes last and for both branches, so the animator is hidden only once there is an object
        // to take its place.
        if (const Ref<SceneObject> hidden = animator) hidden->SetActive(false);
    }
};
DESCRIBE(SymbolTemplateTask, InstantTask, FIELDS(parent, delegator, animator))

class LoadContentSymbolPrefab : public SymbolTemplateTask {
    OBJECT(LoadContentSymbolPrefab)

    Parameter<std::string> assetName;
    Parameter<std::string> parentName;  // below the parent, or anywhere without one
    Parameter<std::string> uniqueName;

    std::string info() const override {
        return fmt::format("{0} = LoadSymbolPrefab({1})", delegator.Text(), assetName.Text());
    }

protected:
    std::string GetAsset() const override { return assetName; }
    std::string GetInstanceName() const override { return uniqueName; }
    // Asked for only when a clone is made, so a later change of parentName doesn't move an object
    // that already exists.
    SceneObject* GetParent() const override { return SceneManager::FindParent(parent.Get(), parentName); }
};
DESCRIBE(LoadContentSymbolPrefab, SymbolTemplateTask, FIELDS(assetName, parentName, uniqueName))

std::string NameOf(int symbol) { return ContentCustomData::Instance()->symbolName.at(symbol); }

class SimpleLoadContentSymbolPrefab : public SymbolTemplateTask {
    OBJECT(SimpleLoadContentSymbolPrefab)

    Parameter<int> symbolIndex;

    std::string info() const override {
        return fmt::format("{0} = LoadSymbolPrefab({1})", delegator.Text(), symbolIndex.Text());
    }

protected:
    // The name in the symbol table doubles as the asset name, so a symbol renamed by
    // ChangeSymbolName needs an object of its new name in the bundle.
    std::string GetAsset() const override { return NameOf(symbolIndex); }
};
DESCRIBE(SimpleLoadContentSymbolPrefab, SymbolTemplateTask, FIELDS(symbolIndex))

// For large symbols, which have an object for each size.
class SimpleLoadContentExpandSymbolPrefab : public TaskOn<SymbolTemplateTask, BaseSymbol> {
    OBJECT(SimpleLoadContentExpandSymbolPrefab)

    Parameter<std::string> format = std::string("{0} {1}x{2}");  // the name of the symbol, its columns and its rows

    std::string info() const override {
        // The text may be wanted while the task has no agent yet, hence the empty name.
        return fmt::format("{0} = LoadSymbolExpandPrefab({1})", delegator.Text(),
                           agent ? agent->sceneObject->name : "");
    }

protected:
    std::string GetAsset() const override {
        // The size is read from the link when the object is made. With the default format, a
        // symbol named Lion of 2 columns and 3 rows asks for "Lion 2x3".
        const SymbolLink& link = *agent->symbolInfo->link;
        return FormatText(format.Get(),
                          std::array<Value, 3>{NameOf(agent->symbolIndex()), link.columnCount, link.rowCount});
    }
};
DESCRIBE(SimpleLoadContentExpandSymbolPrefab, SymbolTemplateTask, FIELDS(format))

}

}
