#include "core/Namespaces.h"
#include "engine/ui/layout/Layout.h"

namespace RedoDoror {

namespace {

// Says what the layout gives its rectangle. What is below 0 isn't said, but the least size is then that of the target.
class OverridenLayoutElement : public UiComponent {
    OBJECT(OverridenLayoutElement)

    Ref<Rectangle> target;  // its own rectangle when empty
    float _minWidth = -1, _minHeight = -1;
    float _preferredWidth = -1, _preferredHeight = -1;
    float _flexibleWidth = -1, _flexibleHeight = -1;

    Lengths GetLengths(Axis axis) const override {
        const bool isWidth = axis == Axis::Horizontal;
        const float least = isWidth ? _minWidth : _minHeight;
        const Rectangle& measured = target ? *target : GetRectangle();
        return {least < 0 ? Along(measured.GetSize(), axis) : least, isWidth ? _preferredWidth : _preferredHeight,
                isWidth ? _flexibleWidth : _flexibleHeight};
    }
    int GetLayoutPriority() const override { return 1; }

    void OnEnable() override { Layout::Mark(*sceneObject); }
    void OnDisable() override { Layout::Mark(*sceneObject); }
    void OnParentChanged() override { Layout::Mark(*sceneObject); }
    void OnFieldsWritten() override { Layout::Mark(*sceneObject); }
};
DESCRIBE(OverridenLayoutElement, UiComponent,
         FIELDS(target, _minWidth, _minHeight, _preferredWidth, _preferredHeight, _flexibleWidth, _flexibleHeight))

}

}
