#pragma once

#include "ui/clipping/SpritePanel.h"

namespace RedoDoror {

// Sets values of the panel's material beside it, when they or the material have changed.
class SpriteMaterialProperty : public Component {
    OBJECT(SpriteMaterialProperty)

    void Apply() const;

    void OnEnable() override { Apply(); }
    void OnFieldsWritten() override { Apply(); }

protected:
    SpriteMaterialProperty() = default;
    virtual void Write(Material& material) const = 0;
};

}
