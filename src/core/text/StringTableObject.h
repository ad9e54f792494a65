#pragma once

#include "core/text/StringSources.h"

namespace RedoDoror {

// The texts that a bundle brings for a string table. Of several with one key the first one counts.
class StringTableObject : public StringSources {
    OBJECT(StringTableObject)

    std::vector<StringStringPairVariable> stringTable;

    std::vector<StringStringPairVariable>& Get() override { return stringTable; }
    std::vector<std::string> GetNames() const override;
    bool ExistsSource(std::string_view name) const override { return GetString(name) != nullptr; }
    // An empty text, behind one of the same name that is empty already.
    void AddSource(std::string_view name) override;
    void RemoveSource(std::string_view name) override;
    const std::string* GetString(std::string_view name) const override;
    void SetString(std::string_view name, std::string_view value) override;
};

}
