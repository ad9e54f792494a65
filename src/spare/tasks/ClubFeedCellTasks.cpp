// What the entries of a club's news feed say, and what their buttons promise.

#include "club/feed/NewsExtras.h"
#include "state/social/ClubFigures.h"
#include "state/social/ClubNews.h"
#include "tasks/club/ClubTask.h"
#include "views/icons/MetaIconUtils.h"
#include "views/icons/ProfilePicture.h"
#include "wire/enums/Club.h"

namespace Korvane::MetaTasks {

namespace {

// What every cell does. Returns the entry, without which nothing is done.
Board BeginFeedCell(const At<Board>& path, int cellIndex, const Backgrounds& backgrounds, const Out<Text>& age) {
    // A path without a value gives a null board. Callers must check the result, as neither age nor
    // background is set then.
    const Board entry = path.Or({});
    if (!entry) return nullptr;
    age = GetAgeOfNews(entry);
    // Backgrounds alternate by row: cells 0 and 2 take index 0, cells 1 and 3 index 1.
    ShowBackground(backgrounds, cellIndex % 2);
    return entry;
}

// The parameters of all cells, and of those with a text and a like button.
#define FEED_CELL int cellIndex, Backgrounds bgList, At<Board> clubFeedInfoValue, Out<Text> leftTimeAgoText
// Declares exactly the names that LIKABLE passes on, so a parameter renamed here must be renamed
// there.
#define LIKABLE_FEED_CELL FEED_CELL, Out<Text> messageText, Out<Text> likeButtonText
// Follows the order of ShowNews's parameters after describe. The three texts are of one type, so
// swapping two would still compile and put them in the wrong place.
#define LIKABLE cellIndex, bgList, clubFeedInfoValue, leftTimeAgoText, messageText, likeButtonText

// Returns the entry too.
Board ShowNews(const std::function<ClubNews(Blackboard*)>& describe, int cellIndex, const Backgrounds& backgrounds,
               const At<Board>& path, const Out<Text>& age, const Out<Text>& message, const Out<Text>& likeButton) {
    const Board entry = BeginFeedCell(path, cellIndex, backgrounds, age);
    // Leaves before describe runs, so the describing functions don't get a null entry from here.
    if (!entry) return nullptr;
    const ClubNews news = describe(entry);
    message = news.message;
    likeButton = news.likeButton;
    return entry;
}

// Sets no message, just the age and the background.
ACTION(GetClubFeedMessageInfoBB, "Get Club Feed Message Info BB", FEED_CELL) {
    BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
};

ACTION(GetClubFeedWinBonusInfoBB, "Get Club Feed Win Bonus Info BB", LIKABLE_FEED_CELL) {
    ShowNews(ClubNews::OfWin, LIKABLE);
};

ACTION(GetClubFeedReceiveOfferInfoBB, "Get Club Feed Receive Offer Info BB", LIKABLE_FEED_CELL) {
    ShowNews(ClubNews::OfOffer, LIKABLE);
};

ACTION(GetClubFeedMissionCompleteInfoBB, "Get Club Feed Mission Complete Info BB", LIKABLE_FEED_CELL,
       Out<bool> useSlotThumbnail, Out<ObjectRef> missionIconObject, Out<int> gameID) {
    // Defaults come first because of the early returns below, which would otherwise leave the
    // values of an earlier run.
    gameID = -1;
    useSlotThumbnail = false;
    const Board entry = ShowNews(ClubNews::OfMission, LIKABLE);
    if (!entry) return;
    // Comes after the check of the entry but before that of the mission. So an entry without a
    // mission loses the old icon, while a run without an entry leaves it in place.
    Discard(missionIconObject);
    const auto mission = ReadValue<Board>(entry, "mission");
    if (!mission) return;
    const int game = gameID = GetGameOfMission(mission);
    const ObjectRef icon = missionIconObject = ObjectRef(MetaIconUtils::MakeClubChallengeMissionIconObject(
        mission, game, {self.sceneObject, "Anchor/Contents/Club Symbol Area"}));
    // The thumbnail stands in when no icon could be made. With no mission at all the flag stays
    // false, as set above.
    useSlotThumbnail = !icon;
};

ACTION(GetClubFeedChallengeCompleteInfoBB, "Get Club Feed Challenge Complete or TimeOver Info BB", LIKABLE_FEED_CELL) {
    ShowNews(ClubNews::OfChallenge, LIKABLE);
};

ACTION(GetClubFeedLeagueRewardInfoBB, "Get Club Feed League Reward Info BB", LIKABLE_FEED_CELL) {
    ShowNews(ClubNews::OfLeagueReward, LIKABLE);
};

ACTION(GetClubFeedLeagueTierInfoBB, "Get Club Feed League Tier Info BB", LIKABLE_FEED_CELL) {
    ShowNews(ClubNews::OfLeagueTier, LIKABLE);
};

// Takes the plain cell parameters because a log entry has no like button; only the message of the
// news is used.
ACTION(GetClubFeedLogInfoBB, "Get Club Feed Log Info BB", FEED_CELL, Out<Text> message) {
    if (const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText))
        message = ClubNews::OfLog(entry).message;
};

ACTION(GetClubFeedDidaRuvevozResultInfoBB, "Get Club Feed DidaRuvevoz Result Info BB", LIKABLE_FEED_CELL) {
    // The boss is drawn only for an entry that was found.
    if (const Board entry = ShowNews(ClubNews::OfBossRaid, LIKABLE)) ShowRaidBoss(RootOf(self), entry);
};

ACTION(GetClubFeedClubArenaResultInfoBB, "", LIKABLE_FEED_CELL) { ShowNews(ClubNews::OfArenaResult, LIKABLE); };

ACTION(GetClubFeedClubArenaHelpInfoBB, "", LIKABLE_FEED_CELL, StringTableType tableType) {
    // ShowNews calls describe with the entry alone, so the table type is bound here, by value.
    const auto describe = [=](Blackboard* entry) { return ClubNews::OfArenaHelp(entry, tableType); };
    const Board entry = ShowNews(describe, LIKABLE);
    if (!entry) return;
    const Element cell = RootOf(self);
    // This cell also writes straight to its child elements, besides filling the outputs as the
    // other cells do.
    ShowArenaHelp(cell, entry);
    cell.Find("Text Name").SetText(ReadLetters(entry, "name"));
    // Reads back what ShowNews has just written, so it must stay after that call; the same goes
    // for the time below.
    cell.Find("Text Context").SetText(messageText.Get());
    cell.Find("Text Time").SetText(leftTimeAgoText.Get());
    // The area may be absent, and the cell then goes without a picture.
    if (const Element area = cell.Optional("Profile Picture Area")) {
        SceneObject* picture = area.GetObject()->Find("Profile Picture");
        // Made only when the area has none. The new object is given the name searched for above,
        // so a later run finds it and just shows another entry in it.
        if (!picture)
            picture = MetaObjectUtils::MakePrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(), "Profile Picture Small",
                                                  area.GetObject(), {}, "Profile Picture");
        Ref(picture->Get<ProfilePicture>())->Show(entry);
    }
};

ACTION(ClubFeedClubArenaHelpEnterMetaGame, "", At<Board> clubFeedInfoValue, Out<bool> isSuccess) {
    // With nothing at the path, a null board is handed on, and the answer is whatever
    // ChooseOpponentOf makes of it.
    isSuccess = ChooseOpponentOf(clubFeedInfoValue.Or({}));
};

ACTION(GetClubFeedNoticeInfoBB, "Get Club Feed Notice Info BB", At<Board> clubInfoValue,
       At<ClubAuthority> myAuthorityValue, Out<Text> saveAsNoticeText) {
    // An unset authority falls back to UNKNOWN, which hides the button just as for any member who
    // isn't the leader.
    RootOf(self)
        .Find("Button Edit Area")
        .SetActive(myAuthorityValue.Or(ClubAuthority::UNKNOWN) == ClubAuthority::LEADER);
    saveAsNoticeText = GetClubNotice(clubInfoValue.Or({}));
};

#undef LIKABLE
#undef LIKABLE_FEED_CELL
#undef FEED_CELL

}

}
