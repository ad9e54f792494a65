#pragma once

#include <algorithm>

#include "core/Namespaces.h"

namespace RedoDoror::Zerad {

// Cells of a machine: x counts the columns from the left, y the rows from the top. Each max is the first one that
// doesn't belong to it. The setters never leave it empty.
struct GridArea {
    int xMin = 0, xMax = 1;
    int yMin = 0, yMax = 1;

    int columnCount() const { return xMax - xMin; }
    int rowCount() const { return yMax - yMin; }
    int volume() const { return columnCount() * rowCount(); }
    bool HasSymbol(int x, int y) const { return x >= xMin && x < xMax && y >= yMin && y < yMax; }

    void SetXMin(int value) { xMin = value, SetXMax(xMax); }
    void SetYMin(int value) { yMin = value, SetYMax(yMax); }
    void SetXMax(int value) { xMax = std::max(value, xMin + 1); }
    void SetYMax(int value) { yMax = std::max(value, yMin + 1); }
    void SetColumnCount(int count) { SetXMax(xMin + count); }
    void SetRowCount(int count) { SetYMax(yMin + count); }
};

// The same in several layers, z, each over those before it.
struct LayeredGridArea : GridArea {
    int zMin = 0, zMax = 1;

    int layerCount() const { return zMax - zMin; }

    void SetZMin(int value) { zMin = value, SetZMax(zMax); }
    void SetZMax(int value) { zMax = std::max(value, zMin + 1); }
    void SetLayerCount(int count) { SetZMax(zMin + count); }
};

}
