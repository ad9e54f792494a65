#include "core/Namespaces.h"
#include "engine/draw/Renderer.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

namespace {

// Keeps what is drawn beside it in one sorting layer and order, whoever else sets them.
class MeshRendererSorting : public Component {
    OBJECT(MeshRendererSorting)

    std::string layerName;
    int order = 0;

    void OnCreate() override {
        rend = Get<Renderer>();
        OnFieldsWritten();
    }
    void OnFieldsWritten() override {
        layer = SortingLayer::Named(layerName);
        OnUpdate();
    }
    void OnUpdate() override {
        if (!rend) return;
        rend->sortingLayer = layer;
        rend->sortingOrder = order;
    }

private:
    Ref<Renderer> rend;
    SortingLayer layer;
};
DESCRIBE(MeshRendererSorting, Component, FIELDS(layerName, order))

}

}
