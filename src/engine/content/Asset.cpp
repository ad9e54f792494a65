/*
 * Gives assets that consist of described fields their loading: nothing to decode, and a JSON
 * object whose members become the fields.
 */
#include "engine/content/Asset.h"

namespace Engine {

void Asset::Decode(std::string_view) {}

void Asset::Load(std::string_view data, Content& content) {
    const Json json = Json::Parse(data);
    if (json.Is<Json::Object>()) ReadFields(*this, json, content);
    else content.Fault("expected an object");
}

Asset* Asset::FindPart(std::string_view partName) const {
    for (const auto& part : parts)
        if (part->name == partName) return part.get();
    return nullptr;
}

bool Asset::IsUsed() const {
    // The parts are owned by the whole and would go with it, so a reference to one keeps all.
    return IsReferred() || std::any_of(parts.begin(), parts.end(), [](const auto& part) { return part->IsUsed(); });
}

DESCRIBE(Asset, Object)

}
