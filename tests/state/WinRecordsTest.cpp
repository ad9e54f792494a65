/*
 * Checks the records of large wins, the albums that show them and the jackpots of the meta games.
 * Each test puts the server's lists and values on the blackboards, sends newer records or jackpots
 * through the update functions, and reads the outcome back through queries or blackboard paths.
 * What matters is when new data replaces old: a win has to be larger than the record, and a
 * jackpot's time has to be later than the last one.
 */
#include <gtest/gtest.h>

#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/StringTableObject.h"
#include "core/text/StringTableUtils.h"
#include "engine/object/SceneObject.h"
#include "state/ServerValues.h"
#include "state/games/EpicAlbum.h"
#include "state/games/Jackpots.h"
#include "state/metagames/GemJackpot.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Play.h"
#include "wire/messages/Social.h"

using namespace Korvane;
using namespace Korvane::BlackboardQueryUtils;
using namespace Korvane::ClientModels;

namespace {

struct WinRecordsTest : testing::Test, Test::ServerValues {
    void SetSlots(const char* key, const List<int>& games) {
        BlackboardUtils::SetOrCreateList(&main, key, games,
                                         [](Blackboard& slot, int game) { slot.SetValue("gameId", game); });
    }
    // The id is ten times the game's, so the record of game 1 is the 10 that SetNewWOE is given
    // later.
    static WallOfEpicInfo MakeRecord(int gameId, int64_t winCredit) {
        WallOfEpicInfo record;
        record.id = gameId * 10;
        record.gameId = gameId;
        record.winCredit = winCredit;
        return record;
    }
};

}

TEST_F(WinRecordsTest, ALargerWinTakesThePlaceOfTheRecord) {
    Set("/values/misc/ENABLE_EPIC_ALBUM", true);
    Set("/epicAlbumGameIdList", List<int>{1, 2});
    EXPECT_FALSE(CheckIfNewEpicRecord(1, 500)) << "before the lobby has told of any";
    // Has to come before the records: a game in this list is refused by UpdateWOEInfo.
    SetSlots("vipSlotList", {2});
    UpdateWOEInfo(MakeRecord(1, 400));
    // The second record of game 1 replaces the first, so the list still has one entry, now with
    // 500.
    UpdateWOEInfo(MakeRecord(1, 500));
    EXPECT_EQ(GetWOEInfoList().size(), 1u);
    EXPECT_EQ(GetWinCreditOfGame(1), 500);
    // An equal win is not a new record, 501 is. Game 2 has no record yet, so a win of 1 is enough.
    EXPECT_FALSE(CheckIfNewEpicRecord(1, 500));
    EXPECT_TRUE(CheckIfNewEpicRecord(1, 501));
    EXPECT_TRUE(CheckIfNewEpicRecord(2, 1));
    // The refused record is only logged, and the game answers -1, which stands for no record.
    UpdateWOEInfo(MakeRecord(2, 400));
    EXPECT_TRUE(log.Has("Not Usable Game")) << "in early access";
    EXPECT_EQ(GetWinCreditOfGame(2), -1);

    // The table is given its blackboard as it is added, because the global texts set next are kept
    // there.
    SceneObject::Create("Strings").Add<StringTable>(
        [](StringTable& table) { table.globalBlackboard = &SceneObject::Create("Texts").Add<BlackboardHolder>(); });
    StringTableUtils::UpdateString(StringTableType::Global, {{"EPIC_ALBUM_NEW_WOE_KEY", "new{0}"},
                                                             {"EPIC_ALBUM_NEW_WOE_KEY_FOR_CATEGORY", "category{0}"}});
    EXPECT_FALSE(CheckIfNewExistInEpicAlbum());
    SetNewWOE(10, true);
    EXPECT_TRUE(CheckIfNewExistInEpicAlbum());
    SetNewWOE(10, false);
    EXPECT_FALSE(CheckIfNewExistInEpicAlbum());
}

TEST_F(WinRecordsTest, AnAlbumShowsWhatCanBePlayedFirst) {
    struct Game {
        int id, minLevel;
        SlotFlagStatusType status;
    };
    // The games differ in level, status and early access, the three things that decide their place
    // in the album.
    const List<Game> games{{1, 5, SlotFlagStatusType::NONE},
                           {2, 1, SlotFlagStatusType::NONE},
                           {3, 2, SlotFlagStatusType::COMING_SOON},
                           {4, 5, SlotFlagStatusType::NONE},
                           {5, 1, SlotFlagStatusType::NONE}};
    BlackboardUtils::SetOrCreateList(&main, "slotList", games, [](Blackboard& slot, const Game& game) {
        slot.SetValue("gameId", game.id);
        BlackboardUtils::GetOrCreateBlackboard(&slot, "flags")->SetValue("status", game.status);
    });
    BlackboardUtils::SetOrCreateList(&main, "gameInfoList", games, [](Blackboard& info, const Game& game) {
        info.SetValue("gameId", game.id);
        info.SetValue("minLevel", game.minLevel);
    });
    // Game 5 is in early access and so will be left out of the album.
    SetSlots("vipSlotList", {5});
    EXPECT_EQ(GetEpicAlbumEntryLimit(), 8);
    Blackboard* const enterInfo = BlackboardUtils::GetOrCreateBlackboard(&main, "epicAlbumEnterInfo");
    // The album with 10 stars is the first category and has games. The one with 6 is the second
    // and has no game list at all, which makes it empty.
    BlackboardUtils::SetOrCreateList(
        enterInfo, "epicAlbumInfoList", List<int>{10, 6}, [](Blackboard& album, int stars) {
            Blackboard* const category = BlackboardUtils::GetOrCreateBlackboard(&album, "categoryInfo");
            category->SetValue("categoryType", stars == 10 ? CategoryType::FIRST : CategoryType::SECOND);
            if (stars == 10) category->SetValue("gameIdList", List<int>{3, 4, 9, 5, 1, 2});
            album.SetValue("totalStarCount", stars);
            album.SetValue("collectedRewardStage", 2);
        });
    std::string order;
    for (const int game : GetGameIdList(CategoryType::FIRST)) order += std::to_string(game);
    // From 3, 4, 9, 5, 1, 2 the unknown game 9 and the early access game 5 are dropped. The rest
    // are sorted by level: 2 needs level 1, then 4 and 1 need level 5 and keep their order. Game 3
    // is coming soon and goes last despite its level of 2.
    EXPECT_EQ(order, "2413");
    EXPECT_TRUE(IsEmptyAlbum(GetEpicAlbumInfo(CategoryType::SECOND)));
    // Two reward stages are collected in both albums. Ten stars leave one more to collect, six
    // leave none, and a category without an album counts as 0.
    EXPECT_EQ(GetEpicAlbumRewardCount(CategoryType::FIRST), 1);
    EXPECT_EQ(GetEpicAlbumRewardCount(CategoryType::SECOND), 0);
    EXPECT_EQ(GetEpicAlbumRewardCount(CategoryType::THIRD), 0);
}

TEST_F(WinRecordsTest, MetaJackpotsFollowTheServersTime) {
    Set("/values/dailyMegaWheel/jackpotAmount", int64_t{2'000'000});
    // Makes the entry that later updates fill; its maximum comes from the server value set above.
    CreateDummyJackpotInfo(MetaJackpotType::DAILY_MEGA_WHEEL);
    const auto read = [this](const char* key) {
        return Get<int64_t>(std::string("/metaJackpotInfoDict/DAILY_MEGA_WHEEL/value/0/") + key);
    };
    EXPECT_EQ(read("max"), 2'000'000);
    Blackboard* const first = Get<BlackboardList>("/metaJackpotInfoDict/DAILY_MEGA_WHEEL/value")[0];
    // Set on the blackboard only, to show that neither an update nor a reset touches it.
    first->SetValue("progress", int64_t{30});

    const auto update = [](int64_t current, int64_t time) {
        JackpotInfo jackpot;
        jackpot.current = current;
        jackpot.min = 5;
        MessageList<JackpotInfo> jackpots;
        jackpots.push_back(jackpot);
        UpdateMetaJackpotInfo(MetaJackpotType::DAILY_MEGA_WHEEL, jackpots, time);
        // No entry was made for this type, so its updates are dropped and the query at the end
        // finds nothing.
        UpdateMetaJackpotInfo(MetaJackpotType::DAILY_BONUS, jackpots, time);
    };
    update(100, 1000);
    // The same time as before, so 200 is ignored. The update at 1001 is later and is taken.
    update(200, 1000);
    EXPECT_EQ(read("current"), 100);
    update(300, 1001);
    EXPECT_EQ(read("current"), 300);
    EXPECT_EQ(read("progress"), 30);
    // A reset puts the current amount back to the minimum, 5.
    ResetJackpotInfo(Get<BlackboardList>("/metaJackpotInfoDict/DAILY_MEGA_WHEEL/value")[0]);
    EXPECT_EQ(read("current"), 5);
    EXPECT_EQ(read("progress"), 30);
    EXPECT_FALSE(GetMetaJackpotInfo(MetaJackpotType::DAILY_BONUS));
}
