#pragma once

#include "core/Namespaces.h"
#include "engine/ui/layout/LayoutGroup.h"

// How many cells of a grid there is room for: one at least, and without an end when they take none.
namespace RedoDoror::LayoutUtils {

int CalcGridLayoutGroupMaxColumn(const Rectangle& referenceRect, const GridLayout& gridLayoutGroup);
int CalcGridLayoutGroupMaxRow(const Rectangle& referenceRect, const GridLayout& gridLayoutGroup);

}
