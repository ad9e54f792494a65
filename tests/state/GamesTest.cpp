/*
 * Checks the lobby's game rules: bets, free spins, early access, slot order, random choice,
 * tournaments and banner notices. The fixture writes slots, game infos and bet ratios to the
 * blackboard, and the queries read them back, often as a string of game ids in list order. Several
 * tests go on from the state that their earlier lines left, so lines can't be moved freely.
 * Notices also depend on stored preferences and on a clock that the test holds.
 */
#include <gtest/gtest.h>

#include "copiers/ClientAPI2Blackboard.h"
#include "engine/base/Random.h"
#include "engine/files/Preferences.h"
#include "engine/object/SceneObject.h"
#include "engine/text/Date.h"
#include "state/ServerValues.h"
#include "state/games/Bets.h"
#include "state/games/EarlyAccess.h"
#include "state/games/FreeSpins.h"
#include "state/games/GameEntry.h"
#include "state/games/Games.h"
#include "state/games/SlotBanners.h"
#include "state/games/Tournament.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

using namespace Korvane;
using namespace Korvane::BlackboardQueryUtils;
using namespace Korvane::ClientModels;

namespace {

struct GamesTest : testing::Test, Test::ServerValues {
    // A game with its slot in the lobby.
    struct Game {
        int id, minLevel = 1;
        SlotFlagStatusType status = SlotFlagStatusType::NONE;
        bool isLong = false;
    };
    static Slot MakeSlot(const Game& game) {
        Slot slot;
        slot.gameId = game.id;
        // The flags are optional, so they have to be created before their fields are set.
        slot.flags = SlotFlags();
        slot.flags->status = game.status;
        slot.flags->isLong = game.isLong;
        return slot;
    }
    // Writes the games twice, as slots under the given name and as infos in gameInfoList, because
    // the queries join the two by gameId.
    void SetGames(const char* slotList, const List<Game>& games) {
        BlackboardUtils::SetOrCreateList(&main, slotList, games, [](Blackboard& slot, const Game& game) {
            ClientAPI2Blackboard::Serialize(&slot, MakeSlot(game));
        });
        BlackboardUtils::SetOrCreateList(&main, "gameInfoList", games, [](Blackboard& info, const Game& game) {
            info.SetValue("gameId", game.id);
            info.SetValue("minLevel", game.minLevel);
            info.SetValue("gameTitle", "game" + std::to_string(game.id));
        });
    }
    void SetRatios(std::initializer_list<std::pair<int, int>> ratios) {
        BlackboardUtils::SetOrCreateList(BlackboardUtils::GetOrCreateBlackboard(&content, "game"), "extraBetRatioList",
                                         List<std::pair<int, int>>(ratios),
                                         [](Blackboard& ratio, const std::pair<int, int>& of) {
                                             ratio.SetValue("numerator", of.first);
                                             ratio.SetValue("denominator", of.second);
                                         });
    }
    // Joins the ids in list order, so that one comparison checks the contents and the order.
    static std::string GetIds(const BlackboardList& entries) {
        std::string ids;
        for (Blackboard* const entry : entries) ids += std::to_string(entry->GetValue<int>("gameId")) + " ";
        return ids;
    }
};

}

TEST_F(GamesTest, ExtraBetsAreSharesOfTheBet) {
    const auto set = [&](const char* key, const auto& value) {
        BlackboardUtils::SetOrCreateValue(&content, key, value);
    };
    set("betList", List<int64_t>{100, 200, 500});
    set("extraBetRatioIndex", 1);
    // Ratio 1 is 1/3, so the third bet becomes 500 + 500/3 = 666, with the fraction cut off. The
    // last ratio has a denominator of 0, which must add nothing instead of being divided by.
    SetRatios({{1, 1}, {1, 3}, {1, 0}});
    EXPECT_EQ(GetTotalBet(2), 666);
    set("useForcedExtraBetRatio", true);
    set("forcedExtraBetRatioIndexList", List<int>{0, 5, 1});
    // Forced ratios are chosen by the bet's own index and replace extraBetRatioIndex. Bet 0 gets
    // ratio 0, so 100 + 100 = 200.
    EXPECT_EQ(GetTotalBet(0), 200);
    EXPECT_EQ(GetTotalBet(1), 200) << "beyond the last ratio is the last one, which adds nothing";
    // A bet index past the list gives 0 and a log entry, while GetCurrentBet below answers -1 for
    // the same index.
    EXPECT_EQ(GetTotalBet(3), 0);
    EXPECT_TRUE(log.Has("BlackboardQueryUtils.GetTotalBet failure. betList:False, betIndex:3"));
    set("betIndex", 3);
    EXPECT_EQ(GetCurrentBet(), -1);
}

TEST_F(GamesTest, FreeSpinsOfAGameAddUp) {
    // The game has no entry yet, so adding creates one.
    AddGameSpinCount(7, 4);
    EXPECT_EQ(GetGameSpinTotalCount(7), 4) << "its first entry";
    Blackboard* const second = BlackboardUtils::CreateBlackboard("GameSpinInfo");
    second->SetValue("gameId", 7);
    second->SetValue("totalSpinCountOfGame", 6);
    // A second entry for the same game makes the total a sum: 4 + 6, then 11 once 1 more is added.
    BlackboardUtils::AddToBlackboardList(&main, "totalGameSpinCountList", second);
    AddGameSpinCount(7, 1);
    EXPECT_EQ(GetGameSpinTotalCount(7), 11);
    // Sets the first entry, by now 5, to 0, which leaves the 6 of the second.
    UpdateGameSpinCount(7, 0);
    EXPECT_EQ(GetGameSpinTotalCount(7), 6) << "changes go to the first entry";
    EXPECT_EQ(GetBonusSpinTotalCount(7), 0);
}

TEST_F(GamesTest, EarlyAccessBeginsWhenItIsBought) {
    EXPECT_FALSE(IsEarlyAccessAvailable());
    UpdateEarlyAccessGrade(1);
    EXPECT_TRUE(IsEarlyAccessAvailable());
    EXPECT_EQ(GetEarlyAccessGrade(), 1);
}

TEST_F(GamesTest, EarlyAccessRefillsItsGames) {
    using enum SlotFlagStatusType;
    // The four games cover the states that early access treats differently. Game 1 is coming soon
    // and gets no spins from the refill below.
    SetGames("vipSlotList", {{1, 1, COMING_SOON}, {2, 1, EARLY_ACCESS}, {3, 1, NEED_UPDATE}, {4}});
    BlackboardUtils::SetOrCreateList(BlackboardUtils::GetOrCreateBlackboard(&main, "values"), "earlyAccess",
                                     List<int>{5, 10},
                                     [](Blackboard& grade, int count) { grade.SetValue("bonusSpinCount", count); });
    EXPECT_EQ(GetEarlyAccessGameID(), 3);
    EXPECT_EQ(GetEarlyAccessMaxCount(true), 10);
    // The grade is an index from 0 into the earlyAccess list, so 1 means the entry with 10 spins.
    // Grade 2 is past its end and refills nothing.
    EXPECT_EQ(RefillEarlyAccessBonusSpins(1), 10);
    EXPECT_EQ(GetIds(GetBonusSpinList()), "2 3 4 ");
    EXPECT_EQ(GetEarlyAccessRemainTotalSpinCount(), 20);
    EXPECT_EQ(RefillEarlyAccessBonusSpins(2), 0);
}

TEST_F(GamesTest, TheLobbyKnowsItsSlots) {
    SetGames("slotList", {{10, 1, SlotFlagStatusType::NONE, true},
                          {12, 5},
                          {40, 6},
                          {41, 7},
                          {42, 6, SlotFlagStatusType::COMING_SOON},
                          {43, 6, SlotFlagStatusType::EARLY_ACCESS}});
    Set("/favoriteSlotUiIndex", 2);
    Set("/favoriteSlotIdList", List<int>{12, 40});
    // Among the favourites, 40 is at index 1, and these start at place 2, hence 3. Outside them it
    // is at index 2 of slotList, and the two favourites shown from there push it on to 4. Slot 12
    // at index 1 comes before them and keeps its place.
    EXPECT_EQ(GetSlotDisplayIndex(40, true), 3);
    EXPECT_EQ(GetSlotDisplayIndex(12, false), 1);
    EXPECT_EQ(GetSlotDisplayIndex(40, false), 4);
    // The lower level is excluded and the upper one included: 5 and 6 count, 7 doesn't. Slot 42
    // has the right level but is coming soon. With equal bounds nothing is newly unlocked.
    EXPECT_EQ(GetIds(GetUnlockSlotInfoList(4, 6)), "12 40 43 ");
    EXPECT_EQ(GetIds(GetUnlockSlotInfoList(5, 5)), "");

    // The featured slot goes to the front as an extra entry, while 41 keeps its old place too.
    // That makes seven children, and its level restriction drops from 7 to 1.
    SetReceiveUAFeaturedSlot(MakeSlot({41}));
    EXPECT_EQ(GetIds(SlotList()), "41 10 12 40 41 42 43 ");
    EXPECT_EQ(main.sceneObject->FindChild("slotList")->GetChildren().size(), 7u);
    EXPECT_EQ(GetGameMinLevelRestriction(41), 1);
    EXPECT_FALSE(SetInsertUAFeaturedZerad(MakeSlot({10}))) << "it is featured already";

    SetEnterGameInfo({.gameId = 41, .noticeId = -1});
    // Entering the same game again must leave the same result. The title is looked up from
    // gameInfoList, a noticeId of -1 is stored as 0, and the context id has the 36 characters of a
    // UUID in text form.
    SetEnterGameInfo({.gameId = 41, .noticeId = -1});
    EXPECT_EQ(Get<std::string>("/enterGameInfo/gameTitle"), "game41");
    EXPECT_EQ(Get<int>("/enterGameInfo/noticeId"), 0);
    EXPECT_EQ(Get<std::string>("/enterGameInfo/contextID").size(), 36u);
}

TEST_F(GamesTest, ARandomGameIsOneThatThePlayerCanPlay) {
    EXPECT_EQ(GetRandomGameID(0, 99), -1);
    SetGames("slotList", {{10}, {11, 5}, {12, 6}, {13, 1, SlotFlagStatusType::COMING_SOON}, {14}});
    Random::Seed(3);
    std::map<int, int> counts;
    // 12 is above level 5, 13 is coming soon and 14 is the game passed in. That leaves 10 and 11
    // with about 150 draws each.
    for (int i = 0; i < 300; ++i) ++counts[GetRandomGameID(14, 5)];
    EXPECT_EQ(counts.size(), 2u);
    EXPECT_NEAR(counts[10], 150, 40);
    EXPECT_NEAR(counts[11], 150, 40);
}

TEST_F(GamesTest, NoOlderTournamentReplacesANewerOne) {
    // Reports whether the update was taken, read from isChanged. The flag is set back to false
    // afterwards, or the next call would see the old answer.
    const auto update = [](const char* id, double revision) {
        TournamentInfoForMetaInfo info;
        info.tournamentId = id;
        info.revision = revision;
        info.endByTimestamp = 90'000;
        UpdateTournament(info);
        const auto isChanged = BlackboardUtils::FindVariable<bool>("./tournamentInfo/isChanged");
        const bool wasTaken = *isChanged;
        isChanged.Set(false);
        return wasTaken;
    };
    // Revisions are compared within one tournament: 4 after 5 is refused, and 5 again is taken.
    // Another id is taken even with the lower revision 1.
    EXPECT_TRUE(update("a", 5));
    EXPECT_FALSE(update("a", 4));
    EXPECT_TRUE(update("a", 5));
    EXPECT_TRUE(update("b", 1));
    // 90000 ms are one and a half minutes, cut to 1.
    EXPECT_EQ(GetTournamentPeriodMin(), 1);
}

TEST_F(GamesTest, ShownNoticesRest) {
    // The times at which notices were shown are remembered in the preferences, so remains of an
    // earlier run would hide them here.
    Preferences::Current().Clear();
    SlotBannerNotice resting, timed;
    resting.id = "resting";
    resting.constraints = SlotBannerNoticeConstraints();
    resting.constraints->cooltimeSec = 60;
    timed.id = "timed";
    timed.constraints = SlotBannerNoticeConstraints();
    timed.constraints->useUserTimer = true;
    timed.constraints->userTimerMin = 30;
    SlotBanner banner;
    banner.noticeList.push_back(resting);
    banner.noticeList.push_back(timed);
    SlotBannerGroup group;
    group.slotBannerList.push_back(banner);
    MessageList<SlotBannerGroup> groups;
    groups.push_back(group);
    UpdateSlotBannerList(groups);

    const int64_t start = 1'800'000'000'000;
    HeldClock clock(start);
    // Asking for the list also counts as showing it, so a call changes what the next one returns.
    const auto getShown = [&](int64_t minutes) {
        clock.Set(start + minutes * 60'000);
        std::string ids;
        for (Blackboard* const notice : GetValidSlotBannerNoticeList(GetSlotBannerGroupList()[0]))
            ids += notice->GetValue<std::string>("id") + " ";
        return ids;
    };
    EXPECT_EQ(getShown(0), "resting timed ");
    // More time than the rest must have passed, and at the same moment none has. After exactly 60
    // seconds "resting" is therefore still hidden, while "timed", which has no rest of its own, is
    // back. At 30 minutes the rest is long over, but the user timer has just run out.
    EXPECT_EQ(getShown(0), "");
    EXPECT_EQ(getShown(1), "timed ") << "a minute must have passed";
    EXPECT_EQ(getShown(30), "resting ") << "the player's half hour is over";
}
