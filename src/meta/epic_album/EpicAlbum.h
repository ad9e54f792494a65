#pragma once

#include "views/Element.h"

// The popup that tells of a great win.
namespace Korvane::EpicAlbum {

// All that it says, but for the stars.
void DescribeRecord(const Element& popup, bool isNewRecord);

}
