/*
 * Gives access to single properties of components through one common interface, so that a caller
 * needs just a strategy and a component. A strategy overrides the getter and setter for its type
 * of value. Those for a certain kind of component find it through PropertyStrategyOf on each call,
 * while position and scale go straight to the scene object. Nothing but settings is kept in a
 * strategy, so one asset can serve many components.
 */
#include "slot/engines2/tweens/PropertyStrategy.h"

#include "engine/draw/sprite/SpriteRenderer.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "ui/effects/splines/SplineWalker.h"

namespace RedoDoror {

DESCRIBE(PropertyStrategy, Asset)

template <class T>
class PropertyStrategyOf : public PropertyStrategy {
protected:
    // Content names a scene object, so the T may stand beside the component. Throws MissingObject where there is none.
    static T& Get(Component& comp) {
        // The given component is preferred if it is a T itself, which matters where an object has
        // more than one.
        T* const own = comp.Cast<T>();
        return *Ref<T>(own ? own : comp.Get<T>());
    }
};

template <class T>
class ColorPropertyStrategy : public PropertyStrategyOf<T> {
public:
    // Needs this->, because the base depends on T and a plain Get wouldn't be looked up in it.
    Color GetColor(Component& comp) const override { return this->Get(comp).color; }
    void SetColor(Component& comp, Color value) const override { this->Get(comp).color = value; }
};

// Only settles the T; it is a class of its own so that it can be described and chosen by name.
class ImageColorPropertyStrategy : public ColorPropertyStrategy<Image> {
    OBJECT(ImageColorPropertyStrategy)
};
DESCRIBE(ImageColorPropertyStrategy, PropertyStrategy)

class SpriteColorPropertyStrategy : public ColorPropertyStrategy<SpriteRenderer> {
    OBJECT(SpriteColorPropertyStrategy)
};
DESCRIBE(SpriteColorPropertyStrategy, PropertyStrategy)

class CanvasGroupAlphaPropertyStrategy : public PropertyStrategyOf<CanvasGroup> {
    OBJECT(CanvasGroupAlphaPropertyStrategy)

    float GetSingle(Component& comp) const override { return Get(comp).alpha; }
    // Passed on as it is, without a limit to 0 and 1 here.
    void SetSingle(Component& comp, float value) const override { Get(comp).alpha = value; }
};
DESCRIBE(CanvasGroupAlphaPropertyStrategy, PropertyStrategy)

// Beyond an end of the path it goes on from the other one.
class SplinePercentPropertyStrategy : public PropertyStrategyOf<SplineWalker> {
    OBJECT(SplinePercentPropertyStrategy)

    float GetSingle(Component& comp) const override { return Get(comp).position; }
    void SetSingle(Component& comp, float value) const override {
        // Keeps the fraction: 1.25 becomes 0.25 and -0.25 becomes 0.75. Exactly 1 is left alone,
        // since it would turn into 0 and a move to the end would jump back to the start.
        Get(comp).position = value == 1 ? value : value - std::floor(value);
    }
};
DESCRIBE(SplinePercentPropertyStrategy, PropertyStrategy)

class UITextPropertyStrategy : public PropertyStrategyOf<Label> {
    OBJECT(UITextPropertyStrategy)

    std::string GetString(Component& comp) const override { return Get(comp).GetText(); }
    void SetString(Component& comp, std::string value) const override { Get(comp).SetText(std::move(value)); }
};
DESCRIBE(UITextPropertyStrategy, PropertyStrategy)

// Whether a label reads tags is up to its style.
class RichTextPropertyStrategy : public UITextPropertyStrategy {
    // Reads and writes just as its base does, and differs only in its type.
    OBJECT(RichTextPropertyStrategy)
};
DESCRIBE(RichTextPropertyStrategy, UITextPropertyStrategy)

// Which of a row of equal pages, the children of the rectangle, stands at its anchor: 0 for the first.
class PagePositionPropertyStrategy : public PropertyStrategyOf<Rectangle> {
    OBJECT(PagePositionPropertyStrategy)

    Axis axis = Axis::Horizontal;

    // Only the coordinate along the axis is turned into a page; the other one remains an anchored
    // position. The setter mirrors this, so writing back what was read leaves the place as it was.
    Vector3 GetVector3(Component& comp) const override {
        const Rectangle& pages = Get(comp);
        return Convert(pages, pages.GetAnchoredPosition(), ConvertToPagePosition);
    }
    void SetVector3(Component& comp, Vector3 value) const override {
        Rectangle& pages = Get(comp);
        pages.SetAnchoredPosition(Convert(pages, value, ConvertToAnchoredPosition));
    }

    // The inverse of ConvertToAnchoredPosition. With 3 pages over a size of 3000, position 1000 is
    // page 0, 0 is page 1 and -1000 is page 2. A size of 0 would divide by zero, so it answers
    // with the middle, here 1.
    static float ConvertToPagePosition(float position, float size, float pageCount) {
        return (pageCount - 1) / 2 - (size == 0 ? 0 : position * pageCount / size);
    }
    static float ConvertToAnchoredPosition(float pagePosition, float size, float pageCount) {
        // The page count must not be 0, which Convert sees to. With an even count the middle lies
        // between two pages: 1.5 for 4 of them.
        return size / pageCount * ((pageCount - 1) / 2 - pagePosition);
    }

private:
    Vector2 Convert(const Rectangle& pages, Vector2 place, float (*convert)(float, float, float)) const {
        const auto count = static_cast<float>(pages.sceneObject->GetChildren().size());
        // Along gives access to the coordinate itself, so place is changed directly. Without
        // children there are no pages, and it is returned as it came.
        if (count > 0) Along(place, axis) = convert(Along(place, axis), Along(pages.GetSizeDelta(), axis), count);
        return place;
    }
};
DESCRIBE(PagePositionPropertyStrategy, PropertyStrategy, FIELDS(axis))

enum class TransformSpace { Local, World };
ENUM_NAMES(TransformSpace, Local, World)

// These two are of the scene object, whichever of its components they are given.
class PositionPropertyStrategy : public PropertyStrategy {
    OBJECT(PositionPropertyStrategy)

    TransformSpace positionSpace = TransformSpace::Local;

    Vector3 GetVector3(Component& comp) const override {
        const SceneObject& object = *comp.sceneObject;
        return positionSpace == TransformSpace::World ? object.WorldPosition() : object.transform.position;
    }
    void SetVector3(Component& comp, Vector3 value) const override {
        // The transform is relative to the parent, so a world position can't be written into it
        // directly. Under a plain parent at x = 10, world x = 12 is local x = 2.
        if (positionSpace == TransformSpace::World) comp.sceneObject->SetWorldPosition(value);
        else comp.sceneObject->transform.position = value;
    }
};
DESCRIBE(PositionPropertyStrategy, PropertyStrategy, FIELDS(positionSpace))

class ScalePropertyStrategy : public PropertyStrategy {
    OBJECT(ScalePropertyStrategy)

    Vector3 GetVector3(Component& comp) const override { return comp.sceneObject->transform.scale; }
    // The local scale, to which that of the parents is added by multiplication; there is no choice
    // of space as for the position.
    void SetVector3(Component& comp, Vector3 value) const override { comp.sceneObject->transform.scale = value; }
};
DESCRIBE(ScalePropertyStrategy, PropertyStrategy)

}
