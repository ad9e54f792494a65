#pragma once

#include <string>
#include <string_view>

#include "engine/describe/Describe.h"

namespace Engine {

// A named layer of what is drawn. All of a layer is drawn over all of those before it, whatever the orders inside.
struct SortingLayer {
    int id = 0;

    // Unknown names have the id 0, which is the layer "Default".
    static SortingLayer Named(std::string_view name);
    // By its place in the drawing order.
    static SortingLayer At(int place);
    const std::string& GetName() const;
    int GetPlace() const;  // in the drawing order

    // Puts a layer over all others. Without an id it gets one from its name.
    static SortingLayer Add(std::string name, int id = 0);
    // Takes all layers from a list of names and ids, the lowest first: ["Background", "Default", ["Popups", 7]].
    static void SetAll(const Json& list);

    bool operator==(const SortingLayer&) const = default;
};

// Content writes its name, or its id.
template <>
struct Kind<SortingLayer> {
    static std::string Name() { return "SortingLayer"; }
    static std::string Text(SortingLayer value) { return value.GetName(); }
    static void Read(SortingLayer& to, const Json& json, Content& content);
    static Json Write(SortingLayer value) { return value.GetName(); }
};

}
