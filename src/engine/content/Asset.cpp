#include "engine/content/Asset.h"

namespace Engine {

void Asset::Load(std::string_view data, Content& content) {
    Json json = Json::Parse(data);
    if (!json.Is<Json::Object>()) return content.Fault("expected an object");
    std::erase_if(*json.As<Json::Object>(), [](const auto& member) { return member.first == "type"; });
    ReadFields(*this, json, content);
}

DESCRIBE(Asset, Object)

}
