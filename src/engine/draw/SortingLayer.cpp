/*
 * Holds one list of layers for the whole program, in which the position is the drawing order and
 * the id is what a SortingLayer stores. Places are looked up anew from the id, so stored values
 * stay good when the list is reordered. Names are resolved when read, so the list has to be set
 * before that.
 */
#include "engine/draw/SortingLayer.h"

#include <algorithm>

#include "engine/content/Content.h"

namespace Engine {

namespace {

struct Layer {
    std::string name;
    int id;
};

std::vector<Layer>& Layers() {
    static std::vector<Layer> layers{{"Default", 0}};
    return layers;
}

// The same name has the same id wherever the game runs.
int IdFrom(std::string_view name) {
    uint32_t hash = 2166136261;
    // The cast keeps the hash the same whether char is signed or not.
    for (const char letter : name) hash = (hash ^ static_cast<uint8_t>(letter)) * 16777619;
    return static_cast<int>(hash);
}

}

SortingLayer SortingLayer::Named(std::string_view name) {
    for (const Layer& layer : Layers())
        if (layer.name == name) return {layer.id};
    return {};
}

SortingLayer SortingLayer::At(int place) {
    const auto& layers = Layers();
    return place >= 0 && place < static_cast<int>(layers.size()) ? SortingLayer{layers[place].id} : SortingLayer();
}

const std::string& SortingLayer::GetName() const { return Layers()[GetPlace()].name; }

int SortingLayer::GetPlace() const {
    const auto& layers = Layers();
    const auto found = std::find_if(layers.begin(), layers.end(), [&](const Layer& layer) { return layer.id == id; });
    // An unknown id takes place 0, which exists because the list always keeps a layer with the id
    // 0.
    return found == layers.end() ? 0 : static_cast<int>(found - layers.begin());
}

SortingLayer SortingLayer::Add(std::string name, int id) {
    if (id == 0) id = IdFrom(name);
    // A name added again moves to the top, but the layer with the id 0 stays where it is.
    std::erase_if(Layers(), [&](const Layer& layer) { return layer.name == name && layer.id != 0; });
    Layers().push_back({std::move(name), id});
    return {id};
}

void SortingLayer::SetAll(const Json& list) {
    auto& layers = Layers();
    layers.clear();
    for (const Json& layer : list.Items()) {
        const Json::List& parts = layer.Items();
        const std::string& name = parts.empty() ? layer.Text() : parts[0].Text();
        // ["Popups", 7] gets 7, a plain "Default" gets 0, and other names get their hash.
        const int id = parts.size() > 1 ? static_cast<int>(parts[1].Number()) : name == "Default" ? 0 : IdFrom(name);
        if (!name.empty()) layers.push_back({name, id});
    }
    if (std::none_of(layers.begin(), layers.end(), [](const Layer& layer) { return layer.id == 0; }))
        layers.insert(layers.begin(), {"Default", 0});
}

void Kind<SortingLayer>::Read(SortingLayer& to, const Json& json, Content& content) {
    if (const int64_t* id = json.As<int64_t>()) {
        to.id = static_cast<int>(*id);
        return;
    }
    to = SortingLayer::Named(json.Text());
    // Default itself has the id 0 too, so only the name tells it from a failed lookup.
    if (to.id == 0 && json.Text() != "Default") content.Fault("there is no sorting layer \"" + json.Text() + '"');
}

}
