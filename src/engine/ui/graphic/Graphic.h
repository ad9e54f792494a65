#pragma once

#include "engine/draw/Drawn.h"
#include "engine/draw/Material.h"
#include "engine/object/Callback.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

// Something to see in a rectangle of a canvas.
class Graphic : public UiComponent {
    OBJECT(Graphic)

    Color color;
    Color tint;                 // over its colour: what controls and effects do to it for a while
    Ref<Material> material;     // may be shared with others; none draws plainly
    bool pointerTarget = true;  // catches pointers

    // What it wants of the layout may have changed.
    Callbacks<> onLayoutChanged;

    // The matrix leads from its rectangle to the world. The shade is to be multiplied with all colours.
    virtual void Draw(const View& view, const Matrix& toWorld, Color shade) = 0;
    // Whether it hides all behind its rectangle.
    virtual bool IsOpaque(Color /*shade*/) const { return false; }
    // Whether a place in its rectangle belongs to it.
    virtual bool IsHit(Vector2 /*place*/) const { return true; }

    void OnEnable() override { ChangeLayout(); }
    void OnDisable() override { ChangeLayout(); }
    void OnFieldsWritten() override { ChangeLayout(); }

protected:
    Graphic() = default;
    void ChangeLayout();
};

}
