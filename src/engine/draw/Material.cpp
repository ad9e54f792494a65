/*
 * Keeps shader values under numbers that stand for their names, and fills, switches and copies the
 * materials that hold them. IdOf gives out the numbers, Put and Find work on a short list of
 * pairs, and the typed getters fall back to another value where the number is missing or holds
 * another type.
 */
#include "engine/draw/Material.h"

namespace Engine {

int MaterialValues::IdOf(std::string_view name) {
    static OrderedMap<std::string, int> ids;
    int& id = ids[name];
    // A new entry starts as 0 and is already counted in the size, so the first name gets 1, the
    // second 2, and 0 stays free.
    if (id == 0) id = static_cast<int>(ids.size());
    return id;
}

std::array<int, 4> MaterialValues::IdsOf(const std::string& name, bool plainFirst) {
    std::array<int, 4> ids;
    for (int depth = 0; depth < 4; ++depth)
        ids[depth] = IdOf(depth == 0 && plainFirst ? name : name + std::to_string(depth));
    return ids;
}

const MaterialValues::Value* MaterialValues::Find(int id) const {
    for (const auto& [key, value] : values)
        if (key == id) return &value;
    return nullptr;
}

void MaterialValues::Put(int id, Value value) {
    // Replaces in place, so a number occurs at most once, and its type may change. The cast is
    // sound because Put itself isn't const.
    if (const Value* const found = Find(id)) const_cast<Value&>(*found) = std::move(value);
    else values.emplace_back(id, std::move(value));
}

Color MaterialValues::GetColor(int id, Color other) const {
    const Vector4 value = GetVector(id, {other.r, other.g, other.b, other.a});
    return {value.x, value.y, value.z, value.w};
}

void Material::Load(std::string_view data, Content& content) {
    Asset::Load(data, content);
    const Place place(content, "values");
    // These values are the Json field of Material, which hides the list of the same name in
    // MaterialValues. A number becomes a float, a text names a texture, and anything else is read
    // as a Vector4, which serves for colours too.
    for (const auto& [key, value] : values.Members()) {
        const Place member(content, key);
        const int id = IdOf(key);
        if (value.IsNumber()) {
            SetFloat(id, static_cast<float>(value.Number()));
        } else if (value.Is<std::string>()) {
            if (Asset* const texture = content.LoadAsset(Texture::StaticClass(), value.Text()))
                SetTexture(id, texture->Cast<Texture>());
        } else {
            Vector4 vector;
            TypeOf<Vector4>().Read(&vector, value, content);
            SetVector(id, vector);
        }
    }
}

bool Material::HasKeyword(std::string_view keyword) const {
    return std::find(keywords.begin(), keywords.end(), keyword) != keywords.end();
}

void Material::SetKeyword(std::string_view keyword, bool on) {
    // Without this, switching a keyword on twice would list it twice.
    if (on == HasKeyword(keyword)) return;
    if (on) keywords.emplace_back(keyword);
    else std::erase(keywords, keyword);
}

void Material::CopyFrom(const Material& other) {
    name = other.name;
    shader = other.shader;
    blend = other.blend;
    keywords = other.keywords;
    // Drops the values that only this one had. The Json isn't copied, as Load has already turned
    // it into these.
    CopyValues(other);
}

std::unique_ptr<Material> Material::Copy() const {
    auto copy = std::make_unique<Material>();
    copy->CopyFrom(*this);
    return copy;
}

DESCRIBE(Material, Asset, FIELDS(shader, blend, keywords, values))

}
