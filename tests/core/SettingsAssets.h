/*
 * Puts itself in the place of the built-in asset source and restores the former one at its end, so
 * nested instances must end in reverse order.
 */
#pragma once

#include <memory>

#include "engine/content/Asset.h"

namespace Test {

// Stands for the settings that the app ships with, while it lives.
//
//     SettingsAssets assets;
//     assets.Add<ApplicationSettings>().applicationType = 3;
class SettingsAssets : public Engine::AssetSource {
public:
    SettingsAssets() : before(std::exchange(builtIn, this)) {}
    ~SettingsAssets() override { builtIn = before; }

    template <class T>
    T& Add() {
        // Held by pointer, so references given out earlier stay valid as the list grows.
        auto& added = assets.emplace_back(std::make_unique<T>());
        return static_cast<T&>(*added);
    }

    Engine::Asset* Load(const Engine::Class& kind, std::string_view name) override {
        // The first asset of the class wins.
        for (const auto& asset : assets)
            if (asset->GetClass().IsA(kind) && kind.name.ends_with(name)) return asset.get();
        return nullptr;
    }

private:
    Engine::AssetSource* before;
    std::vector<std::unique_ptr<Engine::Asset>> assets;
};

}
