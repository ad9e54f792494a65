/*
 * Hands graphs the numbers of the tournament, of an epic win on the wall and of the last win that
 * can be shared, and announces the start of a tournament. The setter and the getter of the win to
 * share meet on one blackboard below the main one, so they need not run on the same object.
 */
#include "events/EventSender.h"
#include "state/games/Tournament.h"
#include "state/rules/TimeUtils.h"
#include "tasks/MetaTask.h"
#include "wire/enums/Session.h"

// Wins that are compared or shown to others: the tournament, the wall of epic wins, and the last one that can be
// shared.
namespace Korvane::MetaTasks::TaskActions {

ACTION(GetTournamentMyRankBB, "{0} = GetTournamentMyRank", Out<int> saveAs, Out<int64_t> saveAsScore,
       At<Board> pathBB) {
    Blackboard* const mine = GetMyTournamentRank(pathBB.Or(nullptr));
    // A rank of -1 tells the graph that the player has none.
    saveAs = ReadValue<int>(mine, "rank", -1);
    saveAsScore = ReadValue<int64_t>(mine, "score");
};

ACTION(GetTournamentRoundInfoBB, "Get Round Info BB", At<Board> pathBB, Out<int> round, Out<double> roundMultiplier,
       Out<int64_t> totalPrize) {
    const Board tournament = pathBB.Or(nullptr);
    round = ReadValue<int>(tournament, "serialWinCount");
    roundMultiplier = ReadValue<double>(tournament, "serialWinBonus");
    totalPrize = GetTournamentPrizePool(tournament);
};

// As if the server had told of it. The news lasts until the next, since a graph may read it a frame later.
ACTION(StartTournamentFeed, "Start Tournament") {
    // Kept holds the board from one run to the next, and the reference lets the assignment below
    // replace it. The old news is destroyed first, so that they do not pile up.
    Board& news = self.Kept<Board>();
    if (news) Destroy(news->sceneObject);
    news = BlackboardUtils::CreateBlackboard("StartTournament");
    news->sceneObject->SetParent(self.sceneObject, false);
    BlackboardUtils::SetOrCreateValue(news, "__event__", PollType::TOURNAMENT_START);
    BlackboardUtils::SetOrCreateValue(news, "periodMin", GetTournamentPeriodMin());
    // Sent last, because whoever hears the event reads the type and the period from the board that
    // goes with it.
    EventSender::SendGlobalEvent("OnLongPollEvent", {"TOURNAMENT_START", 0, news});
};

ACTION(GetWallOfEpicInfoBB, "Get Wall Of Epic Info BB", Board infoBB, Out<int64_t> winMultiplier, Out<int> winGrade,
       Out<Text> leftTimeAgo) {
    using namespace TimeUtils;
    const int64_t ratio = winMultiplier = ReadValue<int64_t>(infoBB, "winRatio");
    // Each comparison that holds adds one: a ratio of 199 gives grade 0, 200 gives 1 and 500 gives
    // 2.
    winGrade = (ratio >= 200) + (ratio >= 500);
    const int64_t age = GetTimeStamp() - ReadValue<int64_t>(infoBB, "reportedTimestamp");
    // Counts the limits that the age has reached, which picks the text: 0 below a minute, 1 from a
    // minute, 2 from an hour, 3 from a day and 4 from ten days.
    const int form = (age >= ONE_MIN_MS) + (age >= ONE_HOUR_MS) + (age >= ONE_DAY_MS) + (age >= 10 * ONE_DAY_MS);
    const int64_t unit = form < 2 ? ONE_MIN_MS : form == 2 ? ONE_HOUR_MS : ONE_DAY_MS;
    // The division drops the rest: 90 minutes give form 2 with 1 hour, and 12 days give form 4
    // with 12. Below a minute the number is 0.
    leftTimeAgo = GetGlobalText("WALL_OF_EPIC_LEFT_TEXT_" + std::to_string(form), {age / unit});
};

static Blackboard* GetWinToShare() {
    // Created on demand, so the getter can run before a win has been set.
    return BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "winShareNudgeInfo");
}

ACTION(GetWinShareNudgeInfo, "Get Win Share Nudge Info", Out<int> saveAsWinType, Out<Text> saveAsFilePath,
       Out<int64_t> saveAsWinCoins, Out<int64_t> saveAsBetCoins, Out<int> saveAsGameID) {
    Blackboard* const win = GetWinToShare();
    saveAsWinType = ReadValue<int>(win, "winType");
    saveAsFilePath = ReadValue<Text>(win, "filePath");
    saveAsWinCoins = ReadValue<int64_t>(win, "winCoins");
    saveAsBetCoins = ReadValue<int64_t>(win, "betCoins");
    saveAsGameID = ReadValue<int>(win, "gameID");
};

// Fails, and leaves the last one, when a path leads nowhere.
ACTION(SetWinShareNudgeInfo, "Set Win Share Nudge Info", At<int> winTypeValue, At<Text> filePathValue,
       At<int64_t> winCoinsValue, At<int64_t> betCoinsValue, At<int> gameIdValue) {
    // The five paths are tested before the first write, so the stored win is not a mixture of two.
    if (!winTypeValue || !filePathValue || !winCoinsValue || !betCoinsValue || !gameIdValue) return false;
    Blackboard* const win = GetWinToShare();
    BlackboardUtils::SetOrCreateValue(win, "winType", *winTypeValue);
    BlackboardUtils::SetOrCreateValue(win, "filePath", *filePathValue);
    BlackboardUtils::SetOrCreateValue(win, "winCoins", *winCoinsValue);
    BlackboardUtils::SetOrCreateValue(win, "betCoins", *betCoinsValue);
    BlackboardUtils::SetOrCreateValue(win, "gameID", *gameIdValue);
    return true;
};

}
