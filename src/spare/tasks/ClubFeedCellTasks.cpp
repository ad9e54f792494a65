// What the entries of a club's news feed say, and what their buttons promise.

#include "club/feed/NewsExtras.h"
#include "state/social/ClubFigures.h"
#include "state/social/ClubNews.h"
#include "tasks/club/ClubTask.h"
#include "views/icons/MetaIconUtils.h"

namespace Korvane::MetaTasks {

namespace {

// What every cell does. Returns the entry, without which nothing is done.
Board BeginFeedCell(const At<Board>& path, int cellIndex, const Backgrounds& backgrounds, const Out<Text>& age) {
    const Board entry = path.Or({});
    if (!entry) return nullptr;
    age = GetAgeOfNews(entry);
    ShowBackground(backgrounds, cellIndex % 2);
    return entry;
}

// The parameters of all cells, and of those with a text and a like button.
#define FEED_CELL int cellIndex, Backgrounds bgList, At<Board> clubFeedInfoValue, Out<Text> leftTimeAgoText
#define LIKABLE_FEED_CELL FEED_CELL, Out<Text> messageText, Out<Text> likeButtonText

void ShowNews(const ClubNews& news, const Out<Text>& message, const Out<Text>& likeButton) {
    message = news.message;
    likeButton = news.likeButton;
}

ACTION(GetClubFeedMessageInfoBB, "Get Club Feed Message Info BB", FEED_CELL) {
    BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
};

ACTION(GetClubFeedWinBonusInfoBB, "Get Club Feed Win Bonus Info BB", LIKABLE_FEED_CELL) {
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    ShowNews(ClubNews::OfWin(entry), messageText, likeButtonText);
};

ACTION(GetClubFeedReceiveOfferInfoBB, "Get Club Feed Receive Offer Info BB", LIKABLE_FEED_CELL) {
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    ShowNews(ClubNews::OfOffer(entry), messageText, likeButtonText);
};

ACTION(GetClubFeedMissionCompleteInfoBB, "Get Club Feed Mission Complete Info BB", LIKABLE_FEED_CELL,
       Out<bool> useSlotThumbnail, Out<ObjectRef> missionIconObject, Out<int> gameID) {
    gameID = -1;
    useSlotThumbnail = false;
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    ShowNews(ClubNews::OfMission(entry), messageText, likeButtonText);
    Discard(missionIconObject);
    const auto mission = ReadValue<Board>(entry, "mission");
    if (!mission) return;
    const int game = gameID = GetGameOfMission(mission);
    const ObjectRef icon = missionIconObject = ObjectRef(MetaIconUtils::MakeClubChallengeMissionIconObject(
        mission, game, {self.sceneObject, "Anchor/Contents/Club Symbol Area"}));
    useSlotThumbnail = !icon;
};

ACTION(GetClubFeedChallengeCompleteInfoBB, "Get Club Feed Challenge Complete or TimeOver Info BB", LIKABLE_FEED_CELL) {
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    ShowNews(ClubNews::OfChallenge(entry), messageText, likeButtonText);
};

ACTION(GetClubFeedLeagueRewardInfoBB, "Get Club Feed League Reward Info BB", LIKABLE_FEED_CELL) {
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    ShowNews(ClubNews::OfLeagueReward(entry), messageText, likeButtonText);
};

ACTION(GetClubFeedLeagueTierInfoBB, "Get Club Feed League Tier Info BB", LIKABLE_FEED_CELL) {
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    ShowNews(ClubNews::OfLeagueTier(entry), messageText, likeButtonText);
};

ACTION(GetClubFeedLogInfoBB, "Get Club Feed Log Info BB", FEED_CELL, Out<Text> message) {
    if (const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText))
        message = ClubNews::OfLog(entry).message;
};

ACTION(GetClubFeedDidaRuvevozResultInfoBB, "Get Club Feed DidaRuvevoz Result Info BB", LIKABLE_FEED_CELL) {
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    ShowNews(ClubNews::OfBossRaid(entry), messageText, likeButtonText);
    ShowRaidBoss(RootOf(self), entry);
};

ACTION(GetClubFeedClubArenaResultInfoBB, "", LIKABLE_FEED_CELL) {
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    ShowNews(ClubNews::OfArenaResult(entry), messageText, likeButtonText);
};

ACTION(GetClubFeedClubArenaHelpInfoBB, "", LIKABLE_FEED_CELL, StringTableType tableType) {
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    ShowNews(ClubNews::OfArenaHelp(entry, tableType), messageText, likeButtonText);
    ShowArenaHelp(RootOf(self), entry);
};

ACTION(ClubFeedClubArenaHelpEnterMetaGame, "", At<Board> clubFeedInfoValue, Out<bool> isSuccess) {
    isSuccess = ChooseOpponentOf(clubFeedInfoValue.Or({}));
};

ACTION(GetClubFeedNoticeInfoBB, "Get Club Feed Notice Info BB", At<Board> clubInfoValue,
       At<ClubAuthority> myAuthorityValue, Out<Text> saveAsNoticeText) {
    RootOf(self)
        .Find("Button Edit Area")
        .SetActive(myAuthorityValue.Or(ClubAuthority::UNKNOWN) == ClubAuthority::LEADER);
    saveAsNoticeText = GetClubNotice(clubInfoValue.Or({}));
};

#undef LIKABLE_FEED_CELL
#undef FEED_CELL

}

}
