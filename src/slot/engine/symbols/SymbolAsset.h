#pragma once

#include "core/Namespaces.h"
#include "engine/draw/Material.h"
#include "engine/draw/Picture.h"
#include "engine/object/SceneObject.h"
#include "graph/machines/StateMachine.h"

namespace RedoDoror {

class SymbolBehaviour;

// What one symbol is drawn and animated with. Each kind of asset offers some of it.
class BaseSymbolAsset : public Asset {
    OBJECT(BaseSymbolAsset)

    List<Ref<Picture>> sprites;
    List<Ref<Material>> materials;
    List<Ref<SceneObject>> prefabs;  // templates of decorations
    Ref<StateMachine> graph;
    Ref<SymbolBehaviour> behaviour;  // a template

protected:
    BaseSymbolAsset() = default;
};

class SymbolAsset : public BaseSymbolAsset {
    OBJECT(SymbolAsset)
};
class MeshSymbolAsset : public BaseSymbolAsset {
    OBJECT(MeshSymbolAsset)
};
class SymbolBehaviourAsset : public BaseSymbolAsset {
    OBJECT(SymbolBehaviourAsset)
};

}
