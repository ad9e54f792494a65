/*
 * Graph actions that fill the epic album's views: the badge for news, the stars of a game, the
 * popup for a new record and the leaderboard on the loading screen. They write straight into named
 * elements under the agent's root, so the names here have to match the views.
 */
#include "core/text/TextsFrom.h"
#include "meta/epic_album/EpicAlbum.h"
#include "state/games/EpicAlbum.h"
#include "tasks/MetaTask.h"
#include "tasks/ViewTask.h"

// The player's records in the machines, and those of others.
namespace Korvane::MetaTasks {

namespace {

int GetOpenGame() { return StateValue<int>{"./game/gameId"}(); }

}

ACTION(GetEpicAlbumNew, "Get Epic Album New", Out<bool> newExist, Out<int> newCount, Out<Text> newCountText) {
    const int rewards = EnabledEpicAlbumRewardCount();
    // With 3 rewards the count is 3 and the text shows it. Without rewards they are 1 and "N",
    // whether or not there is news, so newExist has to decide if the badge shows.
    newCount = rewards > 0 ? rewards : 1;
    newCountText = rewards > 0 ? GetGlobalText("TEXT_COMMA_NUMBER", {rewards}) : "N";
    newExist = rewards > 0 || CheckIfNewExistInEpicAlbum();
};

ACTION(UpdateMyEpicWinRecord, "Update My Epic Win Record", int gameId) {
    const Element record = RootOf(self).Find("My Epic Win Record");
    record.SetActive(CheckUsableEpicAlbum(gameId));
    // Sets all three stars each time, so a view used for another game loses its old ones: a count
    // of 2 turns the third off.
    for (int star = 1; star <= 3; ++star)
        record.Find(fmt::format("Star On {}", star)).SetActive(star <= GetStarCountOfGame(gameId));
};

ACTION(UpdatePopupNewEpicRecord, "Update Popup New Epic Record", int64_t earnCredit, StringTableType tableType) {
    // Needs a name to live until the end of the action; a temporary would be gone before the
    // record is described.
    const StringTableUtils::TextsFrom texts(tableType);
    const Element popup = RootOf(self);
    EpicAlbum::DescribeRecord(popup, BlackboardQueryUtils::CheckIfNewEpicRecord(GetOpenGame(), earnCredit));
    popup.Find("Title Area/Gauge").SetFloat(1);
};

ACTION(UpdateGameLoadingLeaderboardList, "Update Game Loading Leaderboard", int gameID) {
    Blackboard* const board = FindElement(StateValue<BlackboardList>{"/bigwinRankList"}(), "gameId", gameID);
    const auto ranks = ReadValue<BlackboardList>(board, "rankList");
    for (int i = 0; i <= 5; ++i) {
        // A view may have fewer than six cells, and the missing ones are skipped.
        const Element cell = RootOf(self).Optional(fmt::format("Leaderboard Cell {}", i));
        if (!cell) continue;
        cell.SetValue("index", i + 1);
        // A cell beyond the end of the ranking is still shown, but its rank isn't set here.
        if (Blackboard* const rank = ItemAt(ranks, i)) cell.SetValue("rank", Board(rank));
        // Set after index and rank, so both are in place by then.
        cell.SetValue("update", true);
        cell.SetActive(true);
    }
};

namespace TaskCondition {

CONDITION(CheckIfNewEpicRecord, "Check If New Epic Record", int64_t earnCredit) {
    // The album is checked first, so the record isn't looked up for a game that can't use it.
    return CheckUsableEpicAlbum(GetOpenGame()) && BlackboardQueryUtils::CheckIfNewEpicRecord(GetOpenGame(), earnCredit);
};
CONDITION(CheckUsableEpicAlbumGame, "Check Usable Epic Album Game") {
    return StateValue<bool>{"/values/misc/ENABLE_EPIC_ALBUM"}() && CheckIfGameExistInEpicAlbum(GetOpenGame());
};

}

}
