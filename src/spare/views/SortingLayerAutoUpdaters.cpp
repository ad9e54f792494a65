#include "engine/object/SceneObject.h"
#include "ui/sorting/OverrideSortingLayer.h"

namespace Korvane {

// What is sorted relative to the canvas above it knows that canvas only once it is in its place: sorts it once more, a
// frame after it is first enabled.
class MetaOverrideRelativeSortingLayerAutoUpdaterBase : public Component {
    OBJECT(MetaOverrideRelativeSortingLayerAutoUpdaterBase)

    void OnEnable() override {
        if (isUpdate) SortLayer();
    }
    void OnDisable() override { StopRoutines(); }

    void UpdateSortingLayer() {
        if (auto* const sorted = Get<OverrideSortingLayer>()) sorted->UpdateSortingLayer();
    }

private:
    Routine SortLayer() {
        co_await NextFrame();
        UpdateSortingLayer();
        isUpdate = false;
    }

    bool isUpdate = true;
};
DESCRIBE(MetaOverrideRelativeSortingLayerAutoUpdaterBase, Component, OPERATIONS(UpdateSortingLayer))

class MetaOverrideRelativeCanvasSortingLayerAutoUpdater : public MetaOverrideRelativeSortingLayerAutoUpdaterBase {
    OBJECT(MetaOverrideRelativeCanvasSortingLayerAutoUpdater)
};
DESCRIBE(MetaOverrideRelativeCanvasSortingLayerAutoUpdater, MetaOverrideRelativeSortingLayerAutoUpdaterBase)

class MetaOverrideRelativeParticleSortingLayerAutoUpdater : public MetaOverrideRelativeSortingLayerAutoUpdaterBase {
    OBJECT(MetaOverrideRelativeParticleSortingLayerAutoUpdater)
};
DESCRIBE(MetaOverrideRelativeParticleSortingLayerAutoUpdater, MetaOverrideRelativeSortingLayerAutoUpdaterBase)

}
