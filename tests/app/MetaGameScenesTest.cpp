/*
 * Checks that a crash report names the meta game scenes that were open and the one being loaded or
 * left.
 */
#include <gtest/gtest.h>

#include <csignal>

#include "TestFolders.h"
#include "app/session/MetaGameSceneManager.h"
#include "engine/device/CrashReport.h"
#include "engine/object/World.h"

namespace Korvane {

TEST(MetaGameScenes, ACrashReportTellsWhichWereOpen) {
    using namespace MetaGameSceneManager;
    using enum MetaGameType;
    const TestFolders folders;
    const auto file = folders.root / "data/crash.txt";
    // Runs in the child process of EXPECT_EXIT, so its world and scene stack die with it; the file
    // on disk is what the parent can read.
    const auto crash = [&] {
        World world;
        CrashReport::Install(file);
        for (const MetaGameType type : {WORLD_TOUR, NONE, CLUB_KENO, JOKERS_TABLE}) OnEnterScene(type);
        // Leaving takes the scene out from the middle of the stack, and leaving it a second time
        // changes nothing. NONE never shows in the report.
        for (int i = 0; i < 2; ++i) OnLeaveScene(CLUB_KENO);
        OnLoadingScene(JOKERS_TABLE, false, 1, 3);
        std::abort();
    };
    EXPECT_EXIT(crash(), testing::KilledBySignal(SIGABRT), "");
    const std::string report = Files::Read(file);
    for (const char* const line :
         {"Meta.sceneStack: WORLD_TOUR/JOKERS_TABLE\n", "Meta.currentScene: UNLOADING_JOKERS_TABLE (1/3)\n"})
        EXPECT_NE(report.find(line), report.npos) << report;
}

}
