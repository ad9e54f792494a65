/*
 * An asset that is nothing but a list of object references.
 */
#pragma once

#include "core/Namespaces.h"
#include "engine/content/Asset.h"

namespace RedoDoror {

class ObjectListAsset : public Asset {
    OBJECT(ObjectListAsset)
    std::vector<Ref<Object>> value;
};

}
