#pragma once

#include <array>
#include <optional>
#include <variant>

#include "engine/draw/Painter.h"
#include "engine/draw/Texture.h"

namespace Engine {

// Values by the number of their name: those of a material, or what a renderer has in place of them.
class MaterialValues {
public:
    // The same for all materials; never 0.
    static int IdOf(std::string_view name);
    // Those of a property that each of the nested clipping windows has: "_ClipMatrix0" and so on, or "_ClipRange",
    // "_ClipRange1" and so on, the innermost first.
    static std::array<int, 4> IdsOf(const std::string& name, bool plainFirst);

    void SetFloat(int id, float value) { Put(id, value); }
    void SetVector(int id, Vector4 value) { Put(id, value); }
    void SetColor(int id, Color value) { Put(id, Vector4{value.r, value.g, value.b, value.a}); }
    void SetMatrix(int id, const Matrix& value) { Put(id, value); }
    void SetTexture(int id, Texture* value) { Put(id, Ref(value)); }

    bool Has(int id) const { return Find(id) != nullptr; }
    // The other value where there is none.
    float GetFloat(int id, float other = 0) const { return Get(id, other); }
    Vector4 GetVector(int id, Vector4 other = {}) const { return Get(id, other); }
    Color GetColor(int id, Color other = {}) const;
    Matrix GetMatrix(int id) const { return Get(id, Matrix()); }
    Texture* GetTexture(int id) const { return Get(id, Ref<Texture>()); }

    void CopyValues(const MaterialValues& from) { values = from.values; }
    void ClearValues() { values.clear(); }

private:
    using Value = std::variant<float, Vector4, Matrix, Ref<Texture>>;
    const Value* Find(int id) const;
    void Put(int id, Value value);
    template <class T>
    T Get(int id, T other) const {
        const Value* const value = Find(id);
        const T* const found = value ? std::get_if<T>(value) : nullptr;
        return found ? *found : other;
    }

    std::vector<std::pair<int, Value>> values;
};

// What a material does to the pictures that are drawn with it. Each tints with "_Color", cuts off what lies outside of
// its clipping windows, turns as grey as "_EffectAmount" says and dissolves as far as "_Level" says.
enum class Shader {
    Sprite,       // nothing else
    SoftClip,     // fades towards the edges of its windows
    TextureMask,  // shows where the texture of its window is solid
    HslShift,     // the colour shifts hue, saturation and lightness in place of tinting; half of each changes nothing
};
ENUM_NAMES(Shader, Sprite, SoftClip, TextureMask, HslShift)

// How a renderer draws: a shader, its values by name, and its keywords, which switch parts of it.
//
//     {"shader": "SoftClip", "blend": "Additive", "keywords": ["_CLIP_NONE"], "values": {"_Color": [1, 0, 0, 1]}}
class Material : public Asset, public MaterialValues {
    OBJECT(Material)

    Shader shader = Shader::Sprite;
    Blend blend = Blend::Normal;
    std::vector<std::string> keywords;

    void Load(std::string_view data, Content& content) override;

    bool HasKeyword(std::string_view keyword) const;
    void SetKeyword(std::string_view keyword, bool on);
    void CopyFrom(const Material& other);
    // A new material with all that this one has.
    std::unique_ptr<Material> Copy() const;

private:
    Json values;  // as content writes them
};
ENUM_NAMES(Blend, Normal, Additive, Multiply)

}
