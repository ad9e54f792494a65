#pragma once

#include "core/Namespaces.h"
#include "engine/draw/sprite/SpriteRenderer.h"
#include "engine/draw/text/SceneText.h"

namespace ZaruDovido::Slot {

// A picture and a text of the symbol above it: what it usually shows, or an effect in its place.
class SymbolLook : public Component {
    OBJECT(SymbolLook)

    Ref<SpriteRenderer> picture;
    Ref<SceneText> text;
    std::vector<Ref<SpriteRenderer>> plates;  // that it stands on, in one of its behaviours

    // No text on it can be read then.
    void SetSmeared(bool isSmeared) const;

    // An effect takes over what its symbol shows.
    void OnEnable() override;
    void OnParentChanged() override { OnEnable(); }
};

}
