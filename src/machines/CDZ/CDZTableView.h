#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Picture.h"
#include "engine/ui/graphic/Graphic.h"
#include "machines/CDZ/CDZTable.h"

namespace ZaruDovido::Slot::CDZ {

// Shows the table on the canvas as a tilted camera sees it, and tells where on it the player taps.
class CDZTableView : public Graphic {
    OBJECT(CDZTableView)

    Ref<Camera> eye;  // which is never active itself
    Ref<SceneObject> table;
    Ref<CDZCoinSpawner> spawner;
    Ref<CDZPushBar> bar;
    std::vector<Ref<Picture>> pictures;  // by item type
    Color felt, wood, metal;

    std::function<void(float)> onTap;  // with the place from side to side

    // Where something of the table shows on it.
    Vector2 GetPlace(const SceneObject& object) const;

    void Draw(const View& view, const Matrix& toWorld, Color shade) override;
    void OnPress(PointerEvent& event) override;

private:
    Matrix FromWorld() const;
};

}
