/*
 * Writes files into the content folder and hands them to the AssetBundleManager as an opened
 * bundle.
 */
#pragma once

#include <fstream>

#include "core/bundles/AssetBundleManager.h"
#include "engine/content/BundleOpening.h"
#include "engine/files/Files.h"

// A bundle of these files, which the app has loaded.
inline void AddBundle(const std::string& bundle, std::initializer_list<std::pair<const char*, const char*>> files) {
    const auto folder = Engine::Files::GetFolders().content / bundle;
    std::filesystem::create_directories(folder);
    // Each stream closes at the end of its statement, so the text is on disk before OpenBundle
    // runs.
    for (const auto& [file, text] : files) std::ofstream(folder / file) << text;
    RedoDoror::AssetBundleManager::SetLoadedAssetBundle(bundle, Engine::OpenBundle(bundle));
}
