#pragma once

#include "core/Namespaces.h"
#include "engine/content/Asset.h"

namespace RedoDoror {

class ColorTableObject : public Asset {
    OBJECT(ColorTableObject)

    std::vector<Color> colors;

    // Begins again after the last one. Throws std::out_of_range for a negative index and an empty table.
    Color GetColor(int index) const;
};

}
