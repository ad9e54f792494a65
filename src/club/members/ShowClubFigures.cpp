/*
 * Writes a prepared set of club figures into the elements of the club screen and works out next to
 * nothing itself. Most texts go through one table of paths and strings; the league boosts go into
 * numbered charts. It keeps no state, so it can be called again whenever the figures change.
 */
#include "club/members/ShowClubFigures.h"

#include "core/text/StringTableUtils.h"

namespace Korvane {

namespace {

// An enabled boost shows its check box, with one of two marks by whether it applies. One that is
// not enabled shows the cover instead.
void ShowBoost(const Element& chart, const LeagueBoost& boost) {
    chart.Optional("Text 01").SetText(boost.text);
    chart.Optional("Text 02").SetText(boost.percent);
    chart.Optional("Cover 01").SetActive(!boost.isEnabled);
    chart.Optional("Check Box").SetActive(boost.isEnabled);
    chart.Optional("Check Box/Active").SetActive(boost.isApplicable);
    chart.Optional("Check Box/InActive").SetActive(!boost.isApplicable);
}

}

// With what all boosts add to those that the player earns.
static std::string DescribeLeaguePoints(const ClubFigures& figures) {
    // Without a boost the points stand alone. With points "120" and a ratio of 50 the result is
    // "120", a space and the percent text made with 50.
    if (figures.boostRatio <= 0) return figures.leaguePoint;
    return figures.leaguePoint + " " +
           StringTableUtils::GetGlobalText("CLUB_INFO_LEAGUE_POINT_BALLOON_CHART_PERCENT", {figures.boostRatio});
}

void ShowClubFigures(const Element& screen, const ClubFigures& figures, const std::string& information,
                     bool sharesItems) {
    const Element page = screen.Optional("Member");
    const std::string leaguePoints = DescribeLeaguePoints(figures);
    // The pairs hold references, not copies, so leaguePoints has to be a named local that lives
    // until the loop is done.
    const std::pair<const char*, const std::string&> texts[] = {
        {"Text Donation", figures.donation},
        {"Text Contribution", figures.contribution},
        {"Text League Point", leaguePoints},
        {"Club Information Area/Club Information Speech Bubble/Text", information},
        {"Donation Area/Donation Speech Bubble/Text", figures.donationBalloon},
        {"Contribution Area/Contribution Speech Bubble/Text", figures.contributionBalloon},
        {"League Point Area/League Points Speech Bubble/Text", figures.leaguePointBalloon},
        {"Gifts Sent/Gifts Sent Area/Gifts Sent Speech Bubble/Text", figures.giftsSentBalloon}};
    for (const auto& [path, text] : texts) page.Optional(path).SetText(text);
    page.Optional("Gifts Sent").SetActive(sharesItems);
    screen.Optional("News Feed/Text News Feed Club Notice").SetText(figures.notice);

    const Element table = page.Optional("League Point Table Area/Club Speech Balloon League Points");
    table.Optional("Text 1").SetText(figures.leaguePointBalloon1);
    table.Optional("Text 2").SetText(figures.leaguePointBalloon2);
    // The number is raised before use, so boosts[0] goes to "Event Chart 1" and boosts[2] to
    // "Event Chart 3".
    for (int number = 0; const LeagueBoost& boost : figures.boosts)
        ShowBoost(table.Optional(fmt::format("Event Chart {}", ++number)), boost);
    const Element cover = table.Optional("Event Chart 3/Cover Disabled");
    // This needs at least three boosts. It never shows together with "Cover 01" of the same chart,
    // which is for a boost that is not enabled.
    cover.SetActive(figures.boosts[2].isEnabled && !figures.boosts[2].isApplicable);
    cover.Optional("Text").SetText(figures.purchaseBoostCover);
}

}
