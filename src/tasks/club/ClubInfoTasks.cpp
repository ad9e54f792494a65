// A club as a whole: the head of its member page, and its button in the lobby.

#include "club/members/ShowClubFigures.h"
#include "engine/ui/control/InputField.h"
#include "tasks/club/ClubTask.h"
#include "views/timers/EventTagController.h"

namespace Korvane::MetaTasks {

namespace {

// ClubFigures::Of works out every figure in one go; the task then copies them into the outputs in
// two groups. Boosts, most balloon texts, isMyClub, isLeagueResult and authority are written on
// each run. The id, name, level, notice and the plain figures are written only when there is a
// club info board. A new output belongs in the first group only if it makes sense without a club.
ACTION(GetClubInfoBB, "Get Club Info BB", At<Board> clubInfoValue, At<Board> clubTierValue, Text memberListValue,
       At<Board> myClubInfoValue, At<Board> leagueResultInfoValue, At<Board> clubLpBoostValue, Out<int64_t> clubID,
       Out<Text> nameText, Out<Text> levelText, Out<Text> donationText, Out<Text> contributionText,
       Out<Text> leaguePointText, Out<Text> noticeText, Out<float> expGaugeRate, Out<Text> donationBalloonText,
       Out<Text> contributionBalloonText, Out<Text> leaguePointBalloonText, Out<Text> giftsSendBalloonText,
       Out<Text> leaguePointBalloonText1, Out<Text> leaguePointBalloonText2, Out<bool> leaguePointBalloonChart1Enabled,
       Out<bool> leaguePointBalloonChart1Applicabled, Out<Text> leaguePointBalloonChart1Text,
       Out<Text> leaguePointBalloonChart1Percent, Out<bool> leaguePointBalloonChart2Enabled,
       Out<bool> leaguePointBalloonChart2Applicabled, Out<Text> leaguePointBalloonChart2Text,
       Out<Text> leaguePointBalloonChart2Percent, Out<bool> leaguePointBalloonChart3Enabled,
       Out<bool> leaguePointBalloonChart3Applicabled, Out<Text> leaguePointBalloonChart3Text,
       Out<Text> leaguePointBalloonChart3Percent, Out<Text> leaguePointBalloonChart3CoverDisabledText,
       Out<bool> leaguePointAllDisabled, Out<int> maxMemberCount, Out<bool> isMyClub, Out<ClubAuthority> authority,
       Out<bool> isLeagueResult, Out<bool> useJoinButton) {
    (void)memberListValue;
    // Each absent value is replaced by an empty board, and this runs before the check on
    // clubInfoValue further down. Of must therefore be able to work from empty boards, all five at
    // once included.
    const ClubFigures club = ClubFigures::Of({clubInfoValue.Or({}), clubTierValue.Or({}), myClubInfoValue.Or({}),
                                              leagueResultInfoValue.Or({}), clubLpBoostValue.Or({})});
    // The binding goes by position: event, tier, purchase. These become charts 1, 2 and 3, and
    // UpdateClubMemberInfoMain packs the charts into boosts again in that same order, so a change
    // of order has to be made in both places.
    const auto& [byEvent, byTier, byPurchase] = club.boosts;
    leaguePointBalloonChart1Enabled = byEvent.isEnabled;
    leaguePointBalloonChart1Applicabled = byEvent.isApplicable;
    leaguePointBalloonChart1Text = byEvent.text;
    leaguePointBalloonChart1Percent = byEvent.percent;
    leaguePointBalloonChart2Enabled = byTier.isEnabled;
    leaguePointBalloonChart2Applicabled = byTier.isApplicable;
    leaguePointBalloonChart2Text = byTier.text;
    leaguePointBalloonChart2Percent = byTier.percent;
    leaguePointBalloonChart3Enabled = byPurchase.isEnabled;
    leaguePointBalloonChart3Applicabled = byPurchase.isApplicable;
    leaguePointBalloonChart3Text = byPurchase.text;
    leaguePointBalloonChart3Percent = byPurchase.percent;
    // Only the purchase boost has a cover text, which is why it sits beside the boosts in
    // ClubFigures and not inside each of them.
    leaguePointBalloonChart3CoverDisabledText = club.purchaseBoostCover;
    leaguePointBalloonText = club.leaguePointBalloon;
    leaguePointBalloonText1 = club.leaguePointBalloon1;
    leaguePointBalloonText2 = club.leaguePointBalloon2;
    leaguePointAllDisabled = club.areBoostsDisabled;
    donationBalloonText = club.donationBalloon;
    contributionBalloonText = club.contributionBalloon;
    isMyClub = club.isMine;
    isLeagueResult = club.isLeagueResult;
    authority = club.authority;
    // Cleared before the early return, so the flag is false after each run, with or without a
    // club.
    useJoinButton = false;
    // Without a club board the outputs below are not touched and keep what an earlier run left in
    // them, while those above have already been replaced.
    if (!clubInfoValue.Or({})) return;
    clubID = club.id;
    maxMemberCount = club.maxMemberCount;
    nameText = club.name;
    levelText = club.level;
    noticeText = club.notice;
    donationText = club.donation;
    contributionText = club.contribution;
    leaguePointText = club.leaguePoint;
    giftsSendBalloonText = club.giftsSentBalloon;
    expGaugeRate = club.expRate;
    // The ratio has no output of its own. It travels through the blackboard of the league point
    // text under "_totalRatio", where UpdateClubMemberInfoMain picks it up, so this task has to
    // run first. With no boost board, or no club, nothing is written and an earlier ratio stays in
    // place.
    if (clubLpBoostValue.Or({}))
        MetaContextElementUtils::SetBlackboardValue(RootOf(self).Optional("Member/Text League Point"), "_totalRatio",
                                                    club.boostRatio);
};

// Fills the member limit and the information balloon from the club and its member list, then puts
// the balloon text on screen itself instead of leaving that to a later task.
ACTION(GetClubInfoBBPop, "Get Club Info BB Pop", At<Board> clubInfoValue, At<BlackboardList> memberListValue,
       Out<Text> informationBalloonText, Out<int> maxMemberCount) {
    if (const Board club = clubInfoValue.Or({})) {
        // The limit is not read from the board but derived from the club's level, so it follows
        // the level with no field of its own.
        maxMemberCount = ClubUtils::GetClubMaxMemberCount(ReadValue<int>(club, "level"));
        // An absent member list is passed on as an empty one, so the text is still made from the
        // club alone.
        informationBalloonText = DescribeClubMembers(club, memberListValue.Or({}));
    }
    // This stands outside the check on purpose of order: the text is read back from the output
    // after it may have been replaced. With no club the balloon shows whatever the output already
    // held.
    RootOf(self)
        .Optional("Member/Club Information Area/Club Information Speech Bubble/Text")
        .SetText(informationBalloonText.Get());
};

// The counterpart of GetClubInfoBB: it takes the separate values, packs them into one set of
// figures again and leaves the drawing to ShowClubFigures. Figures not named in the list, such as
// the name, level and experience rate, get their default values, so ShowClubFigures can't count on
// them here. The named fields must stay in the order in which the struct declares them, or the
// code won't compile.
ACTION(UpdateClubMemberInfoMain, "Update Club Member Info Main", Text donationText, Text contributionText,
       Text leaguePointText, Text noticeText, Text informationBalloonText, Text donationBalloonText,
       Text contributionBalloonText, Text leaguePointBalloonText, Text giftsSentBalloonText,
       Text leaguePointBalloonText1, Text leaguePointBalloonText2, bool leaguePointBalloonChart1Enabled,
       bool leaguePointBalloonChart1Applicabled, Text leaguePointBalloonChart1Text,
       Text leaguePointBalloonChart1Percent, bool leaguePointBalloonChart2Enabled,
       bool leaguePointBalloonChart2Applicabled, Text leaguePointBalloonChart2Text,
       Text leaguePointBalloonChart2Percent, bool leaguePointBalloonChart3Enabled,
       bool leaguePointBalloonChart3Applicabled, Text leaguePointBalloonChart3Text,
       Text leaguePointBalloonChart3Percent, Text leaguePointBalloonChart3CoverDisabledText, bool enableShare) {
    // The text may be missing from a layout, so the pointer is tested before it is dereferenced
    // for its blackboard. GetClubInfoBB writes "_totalRatio" on this same path; if one path
    // changes, the other must too.
    SceneObject* const points = RootOf(self).Optional("Member/Text League Point").GetObject();
    ShowClubFigures(RootOf(self),
                    {.notice = noticeText,
                     .donation = donationText,
                     .contribution = contributionText,
                     .leaguePoint = leaguePointText,
                     .donationBalloon = donationBalloonText,
                     .contributionBalloon = contributionBalloonText,
                     .giftsSentBalloon = giftsSentBalloonText,
                     .leaguePointBalloon = leaguePointBalloonText,
                     .leaguePointBalloon1 = leaguePointBalloonText1,
                     .leaguePointBalloon2 = leaguePointBalloonText2,
                     .purchaseBoostCover = leaguePointBalloonChart3CoverDisabledText,
                     .boosts = {{{leaguePointBalloonChart1Enabled, leaguePointBalloonChart1Applicabled,
                                  leaguePointBalloonChart1Text, leaguePointBalloonChart1Percent},
                                 {leaguePointBalloonChart2Enabled, leaguePointBalloonChart2Applicabled,
                                  leaguePointBalloonChart2Text, leaguePointBalloonChart2Percent},
                                 {leaguePointBalloonChart3Enabled, leaguePointBalloonChart3Applicabled,
                                  leaguePointBalloonChart3Text, leaguePointBalloonChart3Percent}}},
                     .boostRatio = ReadValue<double>(points ? Blackboard::Of(*points) : nullptr, "_totalRatio")},
                    informationBalloonText, enableShare);
};

// The club comes from the task's own board under "clubInfoResponse", not from a parameter, so the
// response must be stored there before this runs. The table passed in decides where the rank's
// wording comes from.
ACTION(GetClubMemberRank, "Get Club Member Rank", StringTableType tableType) {
    RootOf(self)
        .Optional("Member/Text Rank")
        .SetText(GetClubRankText(ReadValue<Board>(self.board, "clubInfoResponse"), tableType));
};

// The number is counted afresh from the member list on each run and passed as the argument of a
// global string. An absent list is counted as an empty one.
ACTION(UpdateClubGivingCount, "Update Club Giving Count", At<BlackboardList> memberListValue) {
    RootOf(self)
        .Find("Member/Gifts Sent/Text Gifts Sent")
        .SetGlobalText("CLUB_INFO_GIVING_COUNT", CountClubGifts(memberListValue.Or({})));
};

// All three outputs come from one ClubJoinRequests, so the button's state, the count and the
// authority describe the same response. They are written without a response too, from an empty
// board.
ACTION(GetClubRequestButtonInfoBB, "Get Club Request Button Info BB", At<Board> clubInfoResponseValue,
       Out<bool> enableRequestButton, Out<int> requestCount, Out<int> biAuthorityNumber) {
    const ClubJoinRequests requests = ClubJoinRequests::Of(clubInfoResponseValue.Or({}));
    enableRequestButton = requests.canAnswer;
    // Stored as the plain number of the enum value, so renumbering ClubAuthority would change what
    // readers of this output get.
    biAuthorityNumber = static_cast<int>(requests.authority);
    requestCount = requests.count;
};

using FoundElement = Out<ElementRef>;

// Prepares the club screen in two steps: first it looks up the parts that other tasks need and
// stores them in the outputs, then it puts the screen in its starting state, with League as the
// open page. Running it again brings the screen back to that page.
ACTION(UpdateClubContentsMain, "Update Club Contents Main", StringTableType tableType, FoundElement memberElement,
       FoundElement newsFeedElement, FoundElement challengeElement, FoundElement leagueElement,
       FoundElement feedInputElement, FoundElement trophiesElement, FoundElement clubTrophiesElement,
       FoundElement fullTextElement, FoundElement joinButtonElement, FoundElement clubButtonAreaElement,
       FoundElement clubContentElement, FoundElement donateButtonElement, FoundElement informationBalloonElement,
       FoundElement donationBalloonElement, FoundElement contributionBalloonElement,
       FoundElement leaguePointTableBalloonElement, FoundElement leaguePointBalloonElement,
       FoundElement giftsSentBalloonElement, FoundElement badgeElement, FoundElement noticeTextElement,
       FoundElement collectAllBalloonElement, FoundElement collectAllBaseGray, FoundElement clubDealElement) {
    const Element screen = RootOf(self);
    // Each row holds a reference to an output, not a copy, so the loop below writes straight into
    // the task's outputs. A new output needs a parameter and a row here; without the row it would
    // never be filled.
    const std::pair<const FoundElement&, const char*> paths[] = {
        {memberElement, "Member"},
        {newsFeedElement, "News Feed"},
        {challengeElement, "Challenge"},
        {leagueElement, "League"},
        {feedInputElement, "Post Input"},
        {trophiesElement, "Trophies"},
        {clubTrophiesElement, "Club Trophies"},
        {fullTextElement, "Button Area/Text Full"},
        {joinButtonElement, "Button Area/Button Join"},
        {clubButtonAreaElement, "Button Area"},
        {clubContentElement, "Bottom Tab"},
        {donateButtonElement, "Bottom Tab/Button Donate"},
        {informationBalloonElement, "Member/Club Information Area/Club Information Speech Bubble"},
        {donationBalloonElement, "Member/Donation Area/Donation Speech Bubble"},
        {contributionBalloonElement, "Member/Contribution Area/Contribution Speech Bubble"},
        {leaguePointTableBalloonElement, "Member/League Point Table Area/Club Speech Balloon League Points"},
        {leaguePointBalloonElement, "Member/League Point Area/League Points Speech Bubble"},
        {giftsSentBalloonElement, "Member/Gifts Sent/Gifts Sent Area/Gifts Sent Speech Bubble"},
        {badgeElement, "Bottom Tab/Tab News Feed/Badge"},
        {noticeTextElement, "News Feed/Text News Feed Club Notice"},
        {collectAllBalloonElement, "News Feed/Button Area/Button Collect All/Information"},
        {collectAllBaseGray, "News Feed/Button Area/Button Collect All/Base Gray"},
        {clubDealElement, "Bottom Tab/Button Club Deal"}};
    // Each path is followed from the top of the screen, so the rows don't depend on each other and
    // their order is free. "Bottom Tab/Button Donate", for one, doesn't use the element found for
    // "Bottom Tab".
    for (const auto& [element, path] : paths) element = ElementRef(screen.Optional(path));
    // League is left out of this list because it is switched on right after. The button area and
    // the bottom tab aren't pages, so their state is not changed here. A new page has to be added
    // to the list, or it would stay as the layout has it and could show together with League.
    for (const char* const page : {"Member", "News Feed", "Challenge", "Post Input", "Trophies", "Club Trophies"})
        screen.Optional(page).SetActive(false);
    screen.Optional("League").SetActive(true);

    // The length limit is read from the state at this moment and not followed afterwards, so the
    // club values must be loaded before this task runs.
    MetaContextElementUtils::SetInputFieldAttrribute(screen.Optional("Post Input/Input Field Enter"),
                                                     StateValue<int>{"/values/club/FEED_MESSAGE_MAX_LENGTH"}(),
                                                     ContentType::Standard);
    screen.Optional("News Feed/Text News Feed Title").SetText(GetString(tableType, "CLUB_NEWS_FEED_SUB_TITLE_TEXT"));
};

// The level is stored together with the club's id, so what is kept belongs to that club and not
// just to the player. Without a club nothing is stored.
ACTION(UpdateClubLevel, "Update Club Level", At<Board> clubInfo) {
    if (const Board club = clubInfo.Or({}))
        ClubUtils::SetClubPlayerPrefs("CLUB_LEVEL", ReadValue<int64_t>(club, "id"), ReadValue<int>(club, "level"));
};

// The league's countdown shows on its last day.
ACTION(UpdateClubLobby, "Update Club Lobby Badge") {
    const Element button = RootOf(self), timerArea = button.Optional("League Timer Area");
    // One answer drives both the badge and the coin effect, so the two can't disagree within a
    // run.
    const bool hasNews = IsExistNewFeed();
    MetaObjectUtils::UpdateBadge(button.Find("Badge Area"), hasNews);
    button.Find("Effect Coin Collect Icon").SetActive(hasNews);

    // The time left is in milliseconds. With 80,000,000 left, about 22 hours, the area shows,
    // since a day is 86,400,000; with 90,000,000 it stays hidden. Exactly one day left still
    // shows, and zero or less hides it. This is decided only when the task runs, so the area needs
    // another run to appear once the last day begins.
    const int64_t end = GetClubLeagueEndTimestamp(), left = end - TimeUtils::GetTimeStamp();
    timerArea.SetActive(left > 0 && left <= TimeUtils::ONE_DAY_MS);
    // Asks the area itself instead of repeating the condition, so it must come after SetActive.
    // When the area is not active, the tag inside it is not looked up at all.
    if (!timerArea.IsActive()) return;
    // The timer gets the moment of the end, not the time left, so it doesn't matter how long the
    // tag takes to start.
    timerArea.Find("Event Tag Purple")
        .Get<EventTagController>()
        ->Initialize({.timer = {.targetTimestamp = end,
                                .textFormatKey = "TIME_FORMAT_HHMMSS_TOTALHOUR",
                                .outputFormatKey = "CLUB_LEAGUE_END_TIMER_TITLE_OUTPUT_FORMAT",
                                .expireText = GetGlobalText("CLUB_LEAGUE_END_TIMER_EXPIRE_TEXT"),
                                .useCommonTimer = true},
                      .defaultText = GetGlobalText("CLUB_LEAGUE_END_TIMER_TEXT")});
};

}

}
