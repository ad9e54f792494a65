/*
 * Loads the real content of the checkout, folder by folder, to find files that the engine can't
 * read. The test sets up the folders, layers and built-in assets first, then LoadAll opens each
 * folder as a bundle and goes through its files.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <set>

#include "TestFolders.h"
#include "engine/content/BundleOpening.h"
#include "engine/content/SceneFile.h"
#include "engine/draw/SortingLayer.h"
#include "engine/object/ObjectLayer.h"
#include "engine/object/World.h"

using namespace Engine;

namespace {

// Faults fail the test by themselves. Scenes are built as templates are, so that nothing in them begins to run.
void LoadAll(const std::filesystem::path& folder) {
    const auto bundle = OpenBundle(folder);
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        // Assets are loaded by their path within the bundle: pictures/a.png, not the path on disk.
        const std::string path = entry.path().lexically_relative(folder);
        if (path.ends_with(".scene.json")) {
            Content content(entry.path(), &bundle->GetReferences());
            BuildSceneApart(Json::Parse(Files::Read(entry.path())), content);
        } else if (entry.is_regular_file()) {
            EXPECT_TRUE(bundle->Load<Asset>(path)) << entry.path();
        }
    }
}

TEST(ContentTest, EveryFileOfEveryBundleLoadsWithoutAFault) {
    const TestFolders folders;
    // Only the content is the project's own; data and cache go to folders that vanish with the
    // test.
    Files::SetFolders({InProject("content"), folders.root / "data", folders.root / "cache"});
    World world;
    SortingLayer::SetAll(Json::Parse(Files::Read("layers.json")));
    ObjectLayer::SetAll(Json::Parse(Files::Read("object-layers.json")));
    OpenBuiltIn();
    // These folders are not bundles themselves but hold one in each subfolder.
    const std::set<std::string> ofBundles{"machines"};
    for (const auto& top : std::filesystem::directory_iterator(InProject("content"))) {
        if (ofBundles.contains(top.path().filename())) {
            for (const auto& each : std::filesystem::directory_iterator(top))
                if (each.is_directory()) LoadAll(each);
        } else if (top.is_directory()) {
            LoadAll(top);
        }
    }
    // This is static and would outlast the test.
    AssetSource::builtIn = nullptr;
}

}
