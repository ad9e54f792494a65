/*
 * Binds a recycling list to rows whose controllers are known only by what they can do. Items go in
 * through SetData, and the list calls Draw back for each row it shows, which finds its item in the
 * shared data by index. A row is filled through an operation with Tell or through its blackboard
 * with Give.
 */
#include "views/list/ItemList.h"

#include "blackboard/BlackboardTree.h"
#include "core/graph/FieldAs.h"
#include "core/scenes/SceneManager.h"
#include "graph/BlackboardHolder.h"
#include "graph/GraphOwner.h"

namespace Korvane {

// The first component with the operation wins.
Component& ItemList::FindController(const SceneObject& row, std::string_view operation) {
    for (const auto& component : row.GetComponents())
        if (component->GetClass().FindOperation(operation)) return *component;
    throw std::runtime_error(fmt::format("nothing on {} has the operation {}", row.Path(), operation));
}

void ItemList::Tell(const SceneObject& row, std::string_view operation, std::initializer_list<Value> arguments) {
    Call(FindController(row, operation), operation, arguments);
}

void ItemList::Give(SceneObject& row, std::initializer_list<std::pair<const char*, Value>> variables) {
    Blackboard& board = row.GetOrAdd<BlackboardHolder>()->GetBlackboard();
    for (const auto& [name, value] : variables) board.SetValue(name, value);
}

DESCRIBE(ItemList, Component, OPERATIONS(MoveToIndex))

// Records whose rows are drawn by their own graphs.
class Recycling_Simple : public ItemList {
    OBJECT(Recycling_Simple)

    Ref<SceneInfoObject> scene;  // a row, where the list beside it has no template
    BlackboardList records;
    std::string fieldName;  // of the variable in which a row finds its record

    void OnFirstFrame() override {
        // A template must be there before SetData, as the list looks one up for the length of each
        // item.
        if (scene && Rows().templates.empty()) {
            SceneInfo row = scene->GetSceneInfo();
            row.activate = false;
            Rows().templates.push_back(SceneManager::LoadScene(sceneObject, row));
        }
        SetData(records);
    }

protected:
    void Draw(SceneObject& row, int index) const override {
        Give(row, {{fieldName.c_str(), data[index]}});
        // The record is written first, so that the graph finds it as it starts.
        Ref(row.Get<GraphOwner>())->StartBehaviour();
    }
};
DESCRIBE(Recycling_Simple, ItemList, FIELD_AS(records, data, scene, fieldName))

}
