#pragma once

#include "graph/Blackboard.h"
#include "views/list/RecyclingList.h"

namespace Korvane {

// Keeps the items of the recycling list beside it, and hands each to its row. It knows a row's controller only by an
// operation, so content decides what a row is. A subclass says where the items come from, and where the list opens.
class ItemList : public Component {
    OBJECT(ItemList)

    void MoveToIndex(int index) const { Rows().MoveToIndex(index); }
    RecyclingList& Rows() const { return *Ref(Get<RecyclingList>()); }

protected:
    // As RecyclingList::SetItems does. The items are copied, what they refer to is shared.
    void SetData(const auto& items) {
        data.assign(items.begin(), items.end());
        Rows().SetItems(data.size(), Bind(this, &ItemList::Draw), Bind(this, &ItemList::GetKind));
    }
    int GetCount() const { return static_cast<int>(data.size()); }

    virtual void Draw(SceneObject& row, int index) const = 0;
    virtual int GetKind(int) const { return 0; }

    // The component of the row that has this operation. Throws std::runtime_error where none has.
    static Component& FindController(const SceneObject& row, std::string_view operation);
    static void Tell(const SceneObject& row, std::string_view operation, std::initializer_list<Value> arguments = {});
    // Writes into the row's blackboard.
    static void Give(SceneObject& row, std::initializer_list<std::pair<const char*, Value>> variables);

    std::vector<Value> data;
};

}
