// A club as a whole: the head of its member page, and its button in the lobby.

#include "engine/ui/control/InputField.h"
#include "state/social/Club.h"
#include "tasks/club/ClubTask.h"
#include "views/timers/EventTagController.h"

namespace Korvane::MetaTasks {

namespace {

// One of the three boosts of league points.
struct BoostChart {
    void Reset() const {
        isEnabled = isApplicable = false;
        text = percent = "";
    }

    void Fill(Blackboard* boost, int number, const char* switchKey, const char* percentKey) const {
        const bool isOn = isEnabled = ReadValue<bool>(boost, switchKey);
        const int hundredths = isOn ? ReadValue<int>(boost, percentKey) : 0;
        isApplicable = hundredths != 0;
        text = GetGlobalText(fmt::format("CLUB_INFO_LEAGUE_POINT_BALLOON_CHART_{}_TEXT", number));
        percent = hundredths != 0 ? GetGlobalText("CLUB_INFO_LEAGUE_POINT_BALLOON_CHART_PERCENT", {hundredths / 100.0})
                                  : GetGlobalText("CLUB_INFO_LEAGUE_POINT_BALLOON_CHART_HYPHEN");
    }

    Out<bool> isEnabled, isApplicable;
    Out<Text> text, percent;
};

void DescribeClubGrowth(Blackboard* club, const Out<float>& gauge, const Out<Text>& balloon) {
    const int level = ReadValue<int>(club, "level");
    if (level >= ClubUtils::GetMaxLevel()) {
        gauge = 1;
        balloon = GetGlobalText("CLUB_INFO_DONATION_BALLOON_MAX");
        return;
    }
    const int64_t needed = ClubUtils::GetClubNextExp(level);
    const int64_t gained = ReadValue<int64_t>(club, "exp") - ReadValue<int64_t>(club, "baseExp");
    const int newSeats = ClubUtils::GetClubMaxMemberCount(level + 1) - ClubUtils::GetClubMaxMemberCount(level);
    gauge = GetShare(gained, needed);
    balloon = GetGlobalText("CLUB_INFO_DONATION_BALLOON", {needed - gained, newSeats});
}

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
    const BoostChart byEvent{leaguePointBalloonChart1Enabled, leaguePointBalloonChart1Applicabled,
                             leaguePointBalloonChart1Text, leaguePointBalloonChart1Percent},
        byTier{leaguePointBalloonChart2Enabled, leaguePointBalloonChart2Applicabled, leaguePointBalloonChart2Text,
               leaguePointBalloonChart2Percent},
        byPurchase{leaguePointBalloonChart3Enabled, leaguePointBalloonChart3Applicabled, leaguePointBalloonChart3Text,
                   leaguePointBalloonChart3Percent};
    for (const BoostChart& chart : {byEvent, byTier, byPurchase}) chart.Reset();
    isMyClub = isLeagueResult = useJoinButton = leaguePointAllDisabled = false;
    authority = ClubAuthority::UNKNOWN;
    donationBalloonText = contributionBalloonText = leaguePointBalloonText = "";
    leaguePointBalloonText1 = leaguePointBalloonText2 = leaguePointBalloonChart3CoverDisabledText = "";

    const Board club = clubInfoValue.Or({});
    if (!club) return;
    const int level = ReadValue<int>(club, "level");
    const int64_t id = clubID = ReadValue<int64_t>(club, "id");
    maxMemberCount = ClubUtils::GetClubMaxMemberCount(level);
    nameText = GetGlobalText("CLUB_INFO_CLUB_NAME", {ReadLetters(club, "name")});
    noticeText = GetClubNoticeText(club);
    donationText = GetGlobalText("CLUB_INFO_DONATION_POINT", {ReadValue<int64_t>(club, "exp")});
    contributionText = GetGlobalText("CLUB_INFO_CONTRIBUTION_POINT", {ReadValue<int64_t>(club, "totalContribution")});
    leaguePointText =
        GetGlobalText("CLUB_INFO_LEAGUE_POINT", {ReadValue<int64_t>(clubTierValue.Or({}), "leaguePoint")});
    contributionBalloonText = GetGlobalText("CLUB_INFO_CONTRIBUTION_BALLOON");
    giftsSendBalloonText = GetGlobalText("CLUB_INFO_GIFTS_SENT_BALLOON");
    DescribeClubGrowth(club, expGaugeRate, donationBalloonText);

    if (const Board boost = clubLpBoostValue.Or({})) {
        leaguePointBalloonText = GetGlobalText("CLUB_INFO_LEAGUE_POINT_BALLOON_TEXT");
        leaguePointBalloonText1 = GetGlobalText("CLUB_INFO_LEAGUE_POINT_BALLOON_TEXT_1");
        leaguePointBalloonText2 = GetGlobalText("CLUB_INFO_LEAGUE_POINT_BALLOON_TEXT_2");
        MetaContextElementUtils::SetBlackboardValue(RootOf(self).Optional("Member/Text League Point"), "_totalRatio",
                                                    ReadValue<int>(boost, "totalPercent") / 100.0);
        byEvent.Fill(boost, 1, "isGlobalEnabled", "eventPercent");
        byTier.Fill(boost, 2, "isTierBoostEnabled", "tierBoostPercent");
        byPurchase.Fill(boost, 3, "isPurchaseBoostEnabled", "purchasePercent");
        leaguePointAllDisabled = !byEvent.isEnabled.Get() && !byTier.isEnabled.Get() && !byPurchase.isEnabled.Get();
        if (byPurchase.isEnabled.Get() && !byPurchase.isApplicable.Get())
            leaguePointBalloonChart3CoverDisabledText =
                GetGlobalText("CLUB_INFO_LEAGUE_POINT_BALLOON_CHART_PURCHASE_DISABLED",
                              {ReadValue<int>(boost, "purchasePercentMax") / 100.0});
    }

    const Board mine = myClubInfoValue.Or({}), result = leagueResultInfoValue.Or({});
    levelText =
        GetGlobalText(mine || id == GetMyClubId() ? "CLUB_INFO_YOUR_CLUB_LEVEL" : "CLUB_INFO_CLUB_LEVEL", {level});
    if (!mine) return;
    isMyClub = true;
    authority = ReadValue(mine, "authority", ClubAuthority::UNKNOWN);
    isLeagueResult = result && ReadValue<int64_t>(result, "clubId") == ReadValue<int64_t>(mine, "clubId");
};

ACTION(GetClubInfoBBPop, "Get Club Info BB Pop", At<Board> clubInfoValue, At<BlackboardList> memberListValue,
       Out<Text> informationBalloonText, Out<int> maxMemberCount) {
    if (const Board club = clubInfoValue.Or({})) {
        const BlackboardList members = memberListValue.Or({});
        int online = 0, coLeaders = 0;
        for (Blackboard* const member : members) {
            online += ReadValue<bool>(member, "isOnline");
            coLeaders += ReadValue(member, "authority", ClubAuthority::UNKNOWN) == ClubAuthority::COLEADER;
        }
        const int level = ReadValue<int>(club, "level");
        const int seats = maxMemberCount = ClubUtils::GetClubMaxMemberCount(level);
        informationBalloonText = GetGlobalText(
            "CLUB_INFO_INFORMATION_BALLOON",
            {static_cast<int>(members.size()), seats, online, ReadValue<int>(club, "watcher"),
             ReadValue<int>(club, "minPlayerLevel"), coLeaders, ClubUtils::GetClubMaxCoCaptainCount(level)});
    }
    RootOf(self)
        .Optional("Member/Club Information Area/Club Information Speech Bubble/Text")
        .SetText(informationBalloonText.Get());
};

void ShowBoostChart(Element chart, bool isEnabled, bool isApplicable, const Text& text, const Text& percent) {
    chart.Optional("Text 01").SetText(text);
    chart.Optional("Text 02").SetText(percent);
    chart.Optional("Cover 01").SetActive(!isEnabled);
    chart.Optional("Check Box").SetActive(isEnabled);
    chart.Optional("Check Box/Active").SetActive(isApplicable);
    chart.Optional("Check Box/InActive").SetActive(!isApplicable);
}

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
    const Element page = RootOf(self).Optional("Member");
    const Element table = page.Optional("League Point Table Area/Club Speech Balloon League Points");
    const std::pair<const char*, const Text&> texts[] = {
        {"Text Donation", donationText},
        {"Text Contribution", contributionText},
        {"Text League Point", leaguePointText},
        {"Club Information Area/Club Information Speech Bubble/Text", informationBalloonText},
        {"Donation Area/Donation Speech Bubble/Text", donationBalloonText},
        {"Contribution Area/Contribution Speech Bubble/Text", contributionBalloonText},
        {"League Point Area/League Points Speech Bubble/Text", leaguePointBalloonText},
        {"Gifts Sent/Gifts Sent Area/Gifts Sent Speech Bubble/Text", giftsSentBalloonText}};
    for (const auto& [path, text] : texts) page.Optional(path).SetText(text);
    page.Optional("Gifts Sent").SetActive(enableShare);
    RootOf(self).Optional("News Feed/Text News Feed Club Notice").SetText(noticeText);

    table.Optional("Text 1").SetText(leaguePointBalloonText1);
    table.Optional("Text 2").SetText(leaguePointBalloonText2);
    ShowBoostChart(table.Optional("Event Chart 1"), leaguePointBalloonChart1Enabled,
                   leaguePointBalloonChart1Applicabled, leaguePointBalloonChart1Text, leaguePointBalloonChart1Percent);
    ShowBoostChart(table.Optional("Event Chart 2"), leaguePointBalloonChart2Enabled,
                   leaguePointBalloonChart2Applicabled, leaguePointBalloonChart2Text, leaguePointBalloonChart2Percent);
    ShowBoostChart(table.Optional("Event Chart 3"), leaguePointBalloonChart3Enabled,
                   leaguePointBalloonChart3Applicabled, leaguePointBalloonChart3Text, leaguePointBalloonChart3Percent);
    const Element cover = table.Optional("Event Chart 3/Cover Disabled");
    cover.SetActive(leaguePointBalloonChart3Enabled && !leaguePointBalloonChart3Applicabled);
    cover.Optional("Text").SetText(leaguePointBalloonChart3CoverDisabledText);
};

ACTION(GetClubMemberRank, "Get Club Member Rank", StringTableType tableType) {
    const auto response = ReadValue<Board>(self.board, "clubInfoResponse");
    const int tier = ReadValue<int>(response, "tierInfo/leagueTier");
    const TierChangeType change = ReadValue(response, "leagueInfo/tierChange", TierChangeType::REMAIN);
    const char* const key = change == TierChangeType::DEMOTE    ? "CLUB_INFO_LEAGUE_RANK_DEMOTE_TEXT"
                            : change == TierChangeType::PROMOTE ? "CLUB_INFO_LEAGUE_RANK_PROMOTE_TEXT"
                                                                : "CLUB_INFO_LEAGUE_RANK_REMAIN_TEXT";
    RootOf(self)
        .Optional("Member/Text Rank")
        .SetText(
            GetString(tableType, key,
                      {Text(GetTierGroupSpriteName(tier)), Text(GetTierGroupName(tier)),
                       ReadValue<int>(response, "leagueInfo/rank"), ReadValue<int>(response, "leagueInfo/unitNum")}));
};

ACTION(UpdateClubGivingCount, "Update Club Giving Count", At<BlackboardList> memberListValue) {
    int64_t given = 0;
    for (Blackboard* const member : memberListValue.Or({})) given += ReadValue<int64_t>(member, "clubGiving");
    RootOf(self).Find("Member/Gifts Sent/Text Gifts Sent").SetGlobalText("CLUB_INFO_GIVING_COUNT", given);
};

ACTION(GetClubRequestButtonInfoBB, "Get Club Request Button Info BB", At<Board> clubInfoResponseValue,
       Out<bool> enableRequestButton, Out<int> requestCount, Out<int> biAuthorityNumber) {
    const Board response = clubInfoResponseValue.Or({});
    const bool isMine = IsMyClubMember(ReadValue<int64_t>(response, "myClubInfo/clubId"));
    const ClubAuthority authority =
        isMine ? ReadValue<ClubAuthority>(response, "myClubInfo/authority") : ClubAuthority::MEMBER;
    const bool decides = enableRequestButton = authority >= ClubAuthority::COLEADER;
    biAuthorityNumber = static_cast<int>(authority);
    requestCount = decides ? ReadValue<int>(response, "numClubRequest") : 0;
};

using FoundElement = Out<ElementRef>;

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
    for (const auto& [element, path] : paths) element = ElementRef(screen.Optional(path));
    for (const char* const page : {"Member", "News Feed", "Challenge", "Post Input", "Trophies", "Club Trophies"})
        screen.Optional(page).SetActive(false);
    screen.Optional("League").SetActive(true);

    MetaContextElementUtils::SetInputFieldAttrribute(screen.Optional("Post Input/Input Field Enter"),
                                                     StateValue<int>{"/values/club/FEED_MESSAGE_MAX_LENGTH"}(),
                                                     ContentType::Standard);
    screen.Optional("News Feed/Text News Feed Title").SetText(GetString(tableType, "CLUB_NEWS_FEED_SUB_TITLE_TEXT"));
};

ACTION(UpdateClubLevel, "Update Club Level", At<Board> clubInfo) {
    if (const Board club = clubInfo.Or({}))
        ClubUtils::SetClubPlayerPrefs("CLUB_LEVEL", ReadValue<int64_t>(club, "id"), ReadValue<int>(club, "level"));
};

// The league's countdown shows on its last day.
ACTION(UpdateClubLobby, "Update Club Lobby Badge") {
    const Element button = RootOf(self), timerArea = button.Optional("League Timer Area");
    const bool hasNews = IsExistNewFeed();
    MetaObjectUtils::UpdateBadge(button.Find("Badge Area"), hasNews);
    button.Find("Effect Coin Collect Icon").SetActive(hasNews);

    const int64_t end = GetClubLeagueEndTimestamp(), left = end - TimeUtils::GetTimeStamp();
    timerArea.SetActive(left > 0 && left <= TimeUtils::ONE_DAY_MS);
    if (!timerArea.IsActive()) return;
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
