/*
 * Checks that a message put off by a change of scene can be fetched again, but only once and only
 * for a trigger that was asked for.
 */
#include <fmt/core.h>

#include "engine/files/Preferences.h"
#include "tasks/MetaTasksFixture.h"

using namespace Korvane;
using namespace Korvane::ClientModels;

namespace {

struct InboxAndMessageTasksTest : ::Test::MetaTasksFixture {
    // Leaves no stored preferences behind for the next test.
    ~InboxAndMessageTasksTest() override { Preferences::Current().Clear(); }
};

}

TEST_F(InboxAndMessageTasksTest, WhatAChangeOfSceneHasPutOffIsHandedBackOnce) {
    constexpr const char* ARENA =
        R"("changeSceneType": "LOBBY_TO_CLUB", "checkTriggerTypes": ["INHOUSE_ADS_FOR_CLUB_ARENA"])";
    const auto put = [&](const char* trigger) {
        Run("SetIAMBackupChangeScene",
            fmt::format(R"({}, "triggerType": "{}", "saveMessage": "kept")", ARENA, trigger));
    };
    const auto take = [&] {
        return Run("GetIAMBackupChangeScene", fmt::format(R"({}, "isRemove": true)", ARENA),
                   {"saveValue", "saveMessage"});
    };
    // Only the club arena trigger is in checkTriggerTypes, so what was put for the shop is not
    // found.
    put("INHOUSE_ADS_FOR_SHOP");
    EXPECT_EQ(take(), "");
    put("INHOUSE_ADS_FOR_CLUB_ARENA");
    EXPECT_EQ(take(), "kept club_arena");
    EXPECT_EQ(take(), "");
}
