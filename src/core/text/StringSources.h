#pragma once

#include "core/Namespaces.h"
#include "engine/content/Asset.h"

namespace RedoDoror {

struct StringStringPairVariable {
    RECORD(StringStringPairVariable)

    std::string key;
    std::string value;
};

// A set of texts by name that content can exchange for another one.
class StringSources : public Asset {
    OBJECT(StringSources)

    virtual std::vector<StringStringPairVariable>& Get() = 0;
    virtual std::vector<std::string> GetNames() const = 0;
    virtual bool ExistsSource(std::string_view name) const = 0;
    virtual void AddSource(std::string_view name) = 0;
    virtual void RemoveSource(std::string_view name) = 0;
    // Null when there is none of that name.
    virtual const std::string* GetString(std::string_view name) const = 0;
    // Nothing when there is none of that name.
    virtual void SetString(std::string_view name, std::string_view value) = 0;
};

}
