#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Picture.h"
#include "engine/ui/graphic/Graphic.h"
#include "machines/pusher/CDZTable.h"

namespace ZaruDovido::Slot::CDZ {  // pusher

// A part of the table as it is seen: its top, and the side towards the player.
struct TableSurface {
    RECORD(TableSurface)

    Ref<Collider> part;
    Color color;
    Ref<Picture> top, front;  // may be missing
};

// Shows the table on the canvas as a tilted camera sees it, and tells where on it the player taps.
class CDZTableView : public Graphic {
    OBJECT(CDZTableView)

    Ref<Camera> eye;  // which is never active itself
    Ref<SceneObject> table;
    Ref<CDZCoinSpawner> spawner;
    std::vector<TableSurface> surfaces;  // those behind others first
    std::vector<Ref<Picture>> pictures;  // by item type; a coin's is its face
    Ref<Picture> shadow;
    float back = 0;  // what lies farther back is out of sight

    Ref<ObjectPool> clickEffectPool;

    std::function<bool(float)> onTap;  // with the place from side to side; whether it has an effect

    // Where something shows that falls over the table's edge there, from side to side.
    Vector2 GetPlaceAtEdge(float at) const;

    void Draw(const View& view, const Matrix& toWorld, Color shade) override;
    void OnPress(PointerEvent& event) override;

private:
    Matrix FromWorld() const;
};

}
