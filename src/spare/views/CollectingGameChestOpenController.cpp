/*
 * Adds a waiting chest to the view: OnAddShadow takes a shadow from the pool, shows the chest on
 * it, puts it under the anchor and, 0.13 seconds later, sets the "Add" trigger.
 */
#include "core/pools/PooledObject.h"
#include "meta/scratchers/collecting/CollectingPieces.h"
#include "views/View.h"

namespace Korvane::Scratcher {

// The chests that wait behind the one that is being opened.
class CollectingGameChestOpenController : public View {
    OBJECT(CollectingGameChestOpenController)

    void OnInit() { InitProperty(); }
    Routine OnAddShadow(int chestId) {
        SceneObject& shadow = *Find("Anchor/Base Add Shadow Pool").Get<ObjectPool>()->GetObject(true)->sceneObject;
        // The pooled object must have a child, since the chest is shown on the first one.
        ShowChest(Element::Of(&shadow).GetChildren().at(0), chestId);
        shadow.SetParent(Find("Anchor/Base Add Shadow Anchor").GetObject(), false);
        co_await Seconds(0.13f);
        GetAnimator()->SetTrigger("Add");
    }
};
DESCRIBE(CollectingGameChestOpenController, View, OPERATIONS(OnInit, OnAddShadow))

}
