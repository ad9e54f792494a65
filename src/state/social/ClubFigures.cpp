/*
 * Turns the records of a club into the texts and numbers that its info screens show.
 * ClubFigures::Of fills the general figures first, then lets helpers add growth and league boosts,
 * and last what depends on the player's own membership. The other methods answer single questions
 * from the same sort of records: notice, members, rank, gifts and requests to join. Nothing is
 * stored here, so a changed record needs a new call.
 */
#include "state/social/ClubFigures.h"

#include "core/text/StringTableUtils.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/social/Club.h"
#include "wire/messages/Club.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;
using StringTableUtils::GetGlobalText;

namespace {

// The number picks the row's label. A boost that is off shows a hyphen even if its record holds a
// percent, and so does one that is on with 0. The two differ in isEnabled, which the cover text
// for purchases relies on.
LeagueBoost ReadBoost(Blackboard* boost, int number, const char* switchKey, const char* percentKey) {
    const bool isEnabled = ReadValue<bool>(boost, switchKey);
    const int hundredths = isEnabled ? ReadValue<int>(boost, percentKey) : 0;
    return {isEnabled, hundredths != 0,
            GetGlobalText(fmt::format("CLUB_INFO_LEAGUE_POINT_BALLOON_CHART_{}_TEXT", number)),
            hundredths != 0 ? GetGlobalText("CLUB_INFO_LEAGUE_POINT_BALLOON_CHART_PERCENT", {hundredths / 100.0})
                            : GetGlobalText("CLUB_INFO_LEAGUE_POINT_BALLOON_CHART_HYPHEN")};
}

void DescribeGrowth(Blackboard* club, ClubFigures& figures) {
    const int level = ReadValue<int>(club, "level");
    // At the top level the bar is full and the method leaves at once, so nothing below asks for
    // the experience or the seats of a level beyond it.
    if (level >= ClubUtils::GetMaxLevel()) {
        figures.expRate = 1;
        figures.donationBalloon = GetGlobalText("CLUB_INFO_DONATION_BALLOON_MAX");
        return;
    }
    const int64_t needed = ClubUtils::GetClubNextExp(level);
    // The club's experience is a running total, so what lies before this level is taken off. With
    // 1500 in all, a base of 1000 and 800 needed, 500 are gained and the text says that 300 are
    // left.
    const int64_t gained = ReadValue<int64_t>(club, "exp") - ReadValue<int64_t>(club, "baseExp");
    // What the next level adds, not its full number of seats: going from 20 to 25 tells 5.
    const int newSeats = ClubUtils::GetClubMaxMemberCount(level + 1) - ClubUtils::GetClubMaxMemberCount(level);
    figures.expRate = NumberUtils::GetShare(gained, needed);
    figures.donationBalloon = GetGlobalText("CLUB_INFO_DONATION_BALLOON", {needed - gained, newSeats});
}

void DescribeBoosts(Blackboard* boost, ClubFigures& figures) {
    figures.leaguePointBalloon = GetGlobalText("CLUB_INFO_LEAGUE_POINT_BALLOON_TEXT");
    figures.leaguePointBalloon1 = GetGlobalText("CLUB_INFO_LEAGUE_POINT_BALLOON_TEXT_1");
    figures.leaguePointBalloon2 = GetGlobalText("CLUB_INFO_LEAGUE_POINT_BALLOON_TEXT_2");
    // The total is read from the record, not summed from the three rows, so the two agree just as
    // far as the record does.
    figures.boostRatio = ReadValue<int>(boost, "totalPercent") / 100.0;
    figures.boosts = {ReadBoost(boost, 1, "isGlobalEnabled", "eventPercent"),
                      ReadBoost(boost, 2, "isTierBoostEnabled", "tierBoostPercent"),
                      ReadBoost(boost, 3, "isPurchaseBoostEnabled", "purchasePercent")};
    figures.areBoostsDisabled = std::ranges::none_of(figures.boosts, &LeagueBoost::isEnabled);
    // Index 2 is the purchase boost, by the order of the list above. When it is on but gives
    // nothing yet, the cover tells how much it can give at most.
    if (figures.boosts[2].isEnabled && !figures.boosts[2].isApplicable)
        figures.purchaseBoostCover = GetGlobalText("CLUB_INFO_LEAGUE_POINT_BALLOON_CHART_PURCHASE_DISABLED",
                                                   {ReadValue<int>(boost, "purchasePercentMax") / 100.0});
}

}

// Without a club the figures stay at their defaults, with an unknown authority. Missing boosts
// just leave their part out, while the tier record is read for the league points in any case.
ClubFigures ClubFigures::Of(const Records& records) {
    ClubFigures figures{.authority = ClubAuthority::UNKNOWN};
    Blackboard* const club = records.club;
    if (!club) return figures;
    const int level = ReadValue<int>(club, "level");
    figures.id = ReadValue<int64_t>(club, "id");
    figures.maxMemberCount = ClubUtils::GetClubMaxMemberCount(level);
    figures.name = GetGlobalText("CLUB_INFO_CLUB_NAME", {ReadLetters(club, "name")});
    figures.notice = GetClubNotice(club);
    figures.donation = GetGlobalText("CLUB_INFO_DONATION_POINT", {ReadValue<int64_t>(club, "exp")});
    figures.contribution =
        GetGlobalText("CLUB_INFO_CONTRIBUTION_POINT", {ReadValue<int64_t>(club, "totalContribution")});
    figures.leaguePoint = GetGlobalText("CLUB_INFO_LEAGUE_POINT", {ReadValue<int64_t>(records.tier, "leaguePoint")});
    figures.contributionBalloon = GetGlobalText("CLUB_INFO_CONTRIBUTION_BALLOON");
    figures.giftsSentBalloon = GetGlobalText("CLUB_INFO_GIFTS_SENT_BALLOON");
    DescribeGrowth(club, figures);
    if (records.boost) DescribeBoosts(records.boost, figures);

    figures.isMine = bool(records.mine);
    // Either sign is enough for the wording "your club": a membership record that came along, or
    // the id of the player's club in the state.
    figures.level = GetGlobalText(
        figures.isMine || figures.id == GetMyClubId() ? "CLUB_INFO_YOUR_CLUB_LEVEL" : "CLUB_INFO_CLUB_LEVEL", {level});
    figures.authority = ReadValue(records.mine, "authority", ClubAuthority::UNKNOWN);
    // A league result may be that of another club, so it counts just when its club is the one in
    // the membership record.
    figures.isLeagueResult =
        records.mine && records.leagueResult &&
        ReadValue<int64_t>(records.leagueResult, "clubId") == ReadValue<int64_t>(records.mine, "clubId");
    return figures;
}

std::string GetClubNotice(Blackboard* club) {
    // Checked after the text is made ready to show, so a notice of which nothing is left gets the
    // default as well.
    const std::string notice = ReadLetters(club, "notice");
    return notice.empty() ? GetGlobalText("CLUB_INFO_NOTICE_DEFAULT") : GetGlobalText("CLUB_INFO_NOTICE", {notice});
}

// Online members and co-leaders are counted from the list passed in, so it has to be the full one.
// The limits come from the club's level, and the rest from the club record.
std::string DescribeClubMembers(Blackboard* club, const BlackboardList& members) {
    int online = 0, coLeaders = 0;
    for (Blackboard* const member : members) {
        online += ReadValue<bool>(member, "isOnline");
        coLeaders += ReadValue(member, "authority", ClubAuthority::UNKNOWN) == ClubAuthority::COLEADER;
    }
    const int level = ReadValue<int>(club, "level");
    return GetGlobalText("CLUB_INFO_INFORMATION_BALLOON",
                         {static_cast<int>(members.size()), ClubUtils::GetClubMaxMemberCount(level), online,
                          ReadValue<int>(club, "watcher"), ReadValue<int>(club, "minPlayerLevel"), coLeaders,
                          ClubUtils::GetClubMaxCoCaptainCount(level)});
}

std::string GetClubRankText(Blackboard* clubInfoResponse, StringTableType table) {
    const int tier = ReadValue<int>(clubInfoResponse, "tierInfo/leagueTier");
    const TierChangeType change = ReadValue(clubInfoResponse, "leagueInfo/tierChange", TierChangeType::REMAIN);
    // Without a tier change in the response, the text for staying is used.
    const char* const key = change == TierChangeType::DEMOTE    ? "CLUB_INFO_LEAGUE_RANK_DEMOTE_TEXT"
                            : change == TierChangeType::PROMOTE ? "CLUB_INFO_LEAGUE_RANK_PROMOTE_TEXT"
                                                                : "CLUB_INFO_LEAGUE_RANK_REMAIN_TEXT";
    return StringTableUtils::GetString(
        table, key,
        {std::string(GetTierGroupSpriteName(tier)), std::string(GetTierGroupName(tier)),
         ReadValue<int>(clubInfoResponse, "leagueInfo/rank"), ReadValue<int>(clubInfoResponse, "leagueInfo/unitNum")});
}

// Adds up what the listed members have given; an empty list gives 0.
int64_t CountClubGifts(const BlackboardList& members) {
    int64_t given = 0;
    for (Blackboard* const member : members) given += ReadValue<int64_t>(member, "clubGiving");
    return given;
}

ClubJoinRequests ClubJoinRequests::Of(Blackboard* clubInfoResponse) {
    const bool isMine = IsMyClubMember(ReadValue<int64_t>(clubInfoResponse, "myClubInfo/clubId"));
    // In a club that isn't the player's own he counts as a plain member, whatever authority the
    // response names.
    const ClubAuthority authority =
        isMine ? ReadValue<ClubAuthority>(clubInfoResponse, "myClubInfo/authority") : ClubAuthority::MEMBER;
    // Compares by the order of the enum's values, so moving those would change who may answer. Who
    // may not answer gets 0 requests, even if some are waiting.
    const bool canAnswer = authority >= ClubAuthority::COLEADER;
    return {authority, canAnswer, canAnswer ? ReadValue<int>(clubInfoResponse, "numClubRequest") : 0};
}

}
