/*
 * Draws single trophies, the week's badges and the texts for season and year. UpdateTrophies does
 * the drawing for the other views: it takes the medal from the info and derives colour,
 * visibility, ornament and rank text from it. PopupClubAllTrophiesCellItem goes from a record to
 * that call. Both record views take the year from GetTrophyYear and hide its text if there is
 * none.
 */
#include "club/trophies/TrophyViews.h"

#include "engine/ui/graphic/Image.h"
#include "state/Lists.h"
#include "state/social/Club.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

void ClubTrophiesBaseController::UpdateTrophies(const ClubTrophySimpleInfo& info, bool isEmptyTrophy) {
    const Medal medal = info.GetMedal();
    const bool isWon = medal != Medal::None, isPoker = info.type == TrophiesType::POKER_MASTERS;
    // None is looked up as well, so medalColors needs four entries; at() throws if one is missing.
    const Color color = medalColors.at(static_cast<int>(medal));

    const Element plate = Find("Club Tier Area"), tierName = plate.Find("Text Club Tier");
    plate.SetActive(isWon || showsEmptyPlate);
    plate.SetColor(color);
    tierName.SetActive(isWon || !isPoker);
    tierName.SetGlobalText("TEXT_CLUB_TIER_NAME", info.tier);

    // Below a certain tier the league has only its bronze.
    const bool isLeague = info.type == TrophiesType::LEAGUE;
    const bool isTooLow = isLeague && medal != Medal::Bronze && info.tier < GetClubTrophiesMinTier();
    const Element cup = Find("Trophy Area");
    // A cup not won shows only if isEmptyTrophy is false, and never for poker. A league cup below
    // the minimum tier is hidden unless it is bronze.
    cup.SetActive((isWon || !(isEmptyTrophy || isPoker)) && !isTooLow);
    cup.SetSprite(cups.at(static_cast<int>(info.type)));
    cup.SetColor(color);
    ShowOrnament(cup.Find("Ornament"), isPoker || (isLeague && medal != Medal::Bronze) ? info.tier : -1, isWon);
    // isLeague adds 1 to league ranks, which count from 0: rank 3 reads "4" on a bronze cup. The
    // challenge shows its number of days, and poker its place unchanged.
    cup.Find("Text Rank").SetText(isWon ? std::to_string(info.rank + isLeague) : "");
}

void ClubTrophiesBaseController::ShowOrnament(const Element& ornament, int tier, bool isWon) const {
    static constexpr std::string_view GROUPS[] = {"Mega", "Grand", "Epic"};
    // The position in GROUPS is also the index into ornaments: "Grand" takes picture 1. A group
    // that is not listed gets no ornament.
    const auto group = std::ranges::find(GROUPS, GetTierGroupName(tier));
    const bool isShown = isWon && group != std::end(GROUPS);
    ornament.SetActive(isShown);
    if (isShown) ornament.SetSprite(ornaments.at(group - GROUPS));
}

DESCRIBE(ClubTrophiesBaseController, View, FIELDS(cups, medalColors, ornaments, showsEmptyPlate))

void ClubTrophiesDailyBadges::UpdateBadges(const List<int>& completedDays, int today, float progress) const {
    for (int day = 0; const Element& badge : Root().GetChildren()) {
        badge.Find("Icon Active").SetActive(completedDays.Contains(day));
        const Element marker = badge.Find("Icon Today Challenge");
        // day moves on only after this comparison, so both icons of a badge are judged by the same
        // day. With today at -1 no marker shows.
        marker.SetActive(day++ == today);
        marker.Find("Cover").Get<Image>()->fillAmount = Clamp01(progress);
    }
}

DESCRIBE(ClubTrophiesDailyBadges, View)

void PopupClubAllTrophiesCellItem::UpdateCell(TrophiesType type, Blackboard* record) const {
    // Set both ways, because a shelf's cells are updated again for other trophies and a hidden one
    // must come back.
    Root().SetActive(record != nullptr);
    if (!record) return;
    const auto info = ClubTrophySimpleInfo::Of(type, record);
    Find("Trophy Base").Get<ClubTrophiesBaseController>()->UpdateTrophies(info, true);
    const auto year = GetTrophyYear(record);
    SetActive("Text Trophy History", year.has_value());
    if (year) SetGlobalText("Text Trophy History", "POPUP_CLUB_TROPHIES_HISTORY_CELL", info.season, *year);
}

DESCRIBE(PopupClubAllTrophiesCellItem, View)

void ShowTrophyWeek(const Element& root, Blackboard* record) {
    root.Find("Text Week History").SetGlobalText("CLUB_TROPHIES_WEEK_HISTORY", ReadValue<int>(record, "season"));
    const auto year = GetTrophyYear(record);
    root.Find("Text Week Year").SetActive(year.has_value());
    if (year) root.Find("Text Week Year").SetGlobalText("CLUB_TROPHIES_WEEK_YEAR", *year);
}

}
