#include <fmt/core.h>

#include "engine/files/Preferences.h"
#include "social/inbox/InboxEntry.h"
#include "tasks/MetaTasksFixture.h"

using namespace Korvane;
using namespace Korvane::ClientModels;

namespace {

struct InboxAndMessageTasksTest : ::Test::MetaTasksFixture {
    ~InboxAndMessageTasksTest() override { Preferences::Current().Clear(); }
};

}

TEST_F(InboxAndMessageTasksTest, AnEntryOfTheInboxTellsWhatItHolds) {
    using Icon = InboxCellData::IconType;
    Set("/me/name", std::string("Ada"));
    Set("/values/misc/GLOBAL_DENOMINATOR", int64_t{100});
    AddTexts({{"INBOX_ITEM_TEXT_MESSAGE", "{1}"},
              {"INBOX_ITEM_TEXT_COIN", "{1} {2}"},
              {"INBOX_ITEM_TEXT_PURCHASE_COIN", "{2} back"},
              {"INBOX_ITEM_TEXT_TOURNAMENT_WIN", "{0} in round {1}"},
              {"GAME_TITLE_7", "Golden"}});
    for (const char* const button : {"ACCEPT", "CLAIM", "PLAY", "OK", "SHOW_ME"})
        AddTexts({{fmt::format("INBOX_ITEM_BUTTON_{}", button), button}});

    const auto expect = [&](Variables entry, Variables reward, const char* words, Icon icon) {
        Blackboard* const item = Append(&board, "entries", entry);
        Child(item, "reward", reward);
        const InboxEntry shown = InboxEntry::Describe(*item, StringTableType::Global);
        EXPECT_EQ(shown.message + "|" + shown.buttonText, words);
        EXPECT_EQ(shown.icon, icon) << words;
    };
    expect({{"type", InboxTypes::REWARD}, {"message", "{name}, {unknown}:"}},
           {{"type", RewardType::CREDIT}, {"credit", int64_t{5}}}, "Ada, {unknown}: 5|ACCEPT", Icon::CREDIT);
    expect({{"type", InboxTypes::REWARD}, {"rewardCauseType", RewardCauseType::PURCHASE_RECOVER}},
           {{"type", RewardType::CREDIT}, {"credit", int64_t{5}}}, "5 back|CLAIM", Icon::PURCHASE_RECOVER_CREDIT);
    expect({{"type", InboxTypes::REWARD}, {"message", "{spin_count} at {bet} in {game_name}"}, {"imageUrl", "x"}},
           {{"type", RewardType::GAME_SPIN}, {"spinCount", 3}, {"bet", int64_t{2000}}, {"gameId", 7}},
           "3 at <style=coin>2,000</style> in Golden|PLAY", Icon::WEB_IMAGE);
    expect({{"type", InboxTypes::REWARD}}, {{"type", RewardType::CLUB_CREDIT}}, "|OK", Icon::EMPTY);
    expect({{"type", InboxTypes::TOURNAMENT_WIN}, {"rank", 11}}, {}, "11th in round 1|ACCEPT", Icon::TOURNAMENT_WIN);
    expect({{"inboxBannerType", InboxBannerTypes::SALES}, {"message", "{game_name}"}, {"gameId", 7}}, {},
           "Golden|SHOW_ME", Icon::GAME_THUMBNAIL);
    expect({{"inboxBannerType", InboxBannerTypes::SALES_META}, {"gameId", 7}}, {}, "|", Icon::EMPTY);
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
    put("INHOUSE_ADS_FOR_SHOP");
    EXPECT_EQ(take(), "");
    put("INHOUSE_ADS_FOR_CLUB_ARENA");
    EXPECT_EQ(take(), "kept club_arena");
    EXPECT_EQ(take(), "");
}
