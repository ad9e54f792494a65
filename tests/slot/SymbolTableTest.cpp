/*
 * Loads a small bundle whose content has deliberate mistakes and checks that each is logged with
 * the place where it stands. Bundles are copied and written into a test folder first, then the log
 * is captured, then the objects are loaded.
 */
#include "slot/machine/symbols/SymbolTable.h"

#include <gtest/gtest.h>

#include "AddBundle.h"
#include "LogText.h"
#include "TestFolders.h"
#include "engine/object/World.h"

using namespace Engine;

namespace {

TEST(SymbolTableTest, WhatAMachinesFaceLacksIsAFaultWithItsPlace) {
    const TestFolders folders;
    const World world;
    // Copying makes the target folder but not its parents, so this level has to be there first.
    std::filesystem::create_directory(folders.root / "content/machines");
    for (const char* const bundle : {"content/kit", "content/machines/common"})
        std::filesystem::copy(InProject(bundle), folders.root / bundle, std::filesystem::copy_options::recursive);
    AddBundle("own", {{"needs.txt", "machines/common\nkit"},
                      {"Palette.json", R"({"from": "common:Palette", "$frame": "Cheese", "$low": "Gem"})"},
                      {"Frame.object.json", R"({"from": "Reel Frame"})"},
                      {"Symbols.object.json", R"({"name": "Symbols", "SymbolTable": {"symbols": [
                          {"emoji": "🦜"}, {"sign": "Ruby", "hue": "red"}, {"sign": "Rubby"}, {"emoji": "parrot"},
                          {"emoji": "🦜", "drawing": "High Hat"}]}})"}});
    const Ref<Bundle> own = RedoDoror::AssetBundleManager::GetLoadedAssetBundle("own");
    const CapturedLog log;
    own->Load<SceneObject>("Frame");
    // The palette sets $frame to Cheese, and that word ends up in the file name of the picture.
    EXPECT_TRUE(log.Has("Frame: Image: picture: there is no Engine.RawFile \"Frame Cheese.svg\""))
        << log.lines.back().text;
    const auto& symbols = own->Load<ZaruDovido::Slot::SymbolTable>("Symbols")->symbols;
    EXPECT_TRUE(log.Has("SymbolTable: symbols[2]: there is no sign \"Rubby\""));
    EXPECT_TRUE(log.Has("SymbolTable: symbols[3]: there is no emoji \"parrot\""));
    EXPECT_TRUE(log.Has("SymbolTable: symbols[4]: there is no Engine.RawFile \"High Hat.svg\""));
    // The faulty entries do not stop the table: the first two still get sprites, and emoji and
    // sign come out equally large.
    EXPECT_EQ(symbols[0].sprites[0]->GetSize(), symbols[1].sprites[0]->GetSize());
}

}
