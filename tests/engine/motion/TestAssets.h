/*
 * Keeps assets that a test builds from text and hands them out by name and kind, as the source
 * that their own loading is given too.
 */
#pragma once

#include <map>

#include "engine/content/Asset.h"

namespace Test {

// Assets written down in a test.
class TestAssets : public Engine::AssetSource {
public:
    template <class T>
    T& Add(const std::string& name, std::string_view text) {
        auto asset = std::make_unique<T>();
        asset->name = name;
        Engine::Content content(name, this);
        asset->Load(text, content);
        T& added = *asset;
        // Stored only now, so lookups made during its own loading find just what was added before.
        assets[name] = std::move(asset);
        return added;
    }
    Engine::Asset* Load(const Engine::Class& kind, std::string_view name) override {
        const auto found = assets.find(std::string(name));
        return found != assets.end() && found->second->GetClass().IsA(kind) ? found->second.get() : nullptr;
    }

private:
    std::map<std::string, std::unique_ptr<Engine::Asset>> assets;
};

}
