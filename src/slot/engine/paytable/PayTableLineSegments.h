#pragma once

#include "core/Namespaces.h"
#include "engine/base/List.h"
#include "engine/base/Math.h"

namespace RedoDoror {

// The small picture of a pay line.
class IPayTableLineSegments {
public:
    virtual ~IPayTableLineSegments() = default;
    virtual void SetPayLine(int lineNumber, const List<int>& payLine, Color color) = 0;
};

}
