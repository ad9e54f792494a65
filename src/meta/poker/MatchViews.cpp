/*
 * Draws a poker match into a header or a cell that the caller supplies, and keeps no state of its
 * own. ShowMatch() is made of ShowClubs() and ShowLeader(), which can also be called apart, for
 * instance to give the crown by the points of one table.
 */
#include "meta/poker/MatchViews.h"

#include "app/popup/CommonPopups.h"
#include "core/text/PlayerText.h"
#include "views/icons/MetaIconUtils.h"

namespace Korvane::VuzerOzuzevi {

static void ShowClub(const Element& area, const Match::Side& club) {
    area.Find("Text Name").SetText(AsLetters(club.name));
    SceneObject* const place = area.Find("Club Symbol Area").GetObject();
    // The former symbol goes first, so that a second call doesn't put one icon on another.
    for (const auto& symbol : place->GetChildren()) Destroy(*symbol);
    MetaIconUtils::MakeClubSymbolIconObject(club.symbol, place);
}

void ShowClubs(const Element& header, const Match& match) {
    ShowClub(header.Find("My Club Area"), match.mine);
    ShowClub(header.Find("Opponent Club Area"), match.theirs);
}

void ShowLeader(const Element& header, int64_t mine, int64_t theirs) {
    // At equal scores, such as 2 to 2, neither club has the crown.
    header.Find("My Club Area/Crown").SetActive(mine > theirs);
    header.Find("Opponent Club Area/Crown").SetActive(theirs > mine);
}

void ShowMatch(const Element& header, const Match& match) {
    ShowClubs(header, match);
    ShowLeader(header, match.mine.setPoint, match.theirs.setPoint);
    header.Find("My Club Area/Text Score").SetNumber(match.mine.setPoint);
    header.Find("Opponent Club Area/Text Score").SetNumber(match.theirs.setPoint);
}

void ShowPoints(const Element& cell, const Match& match, int table) {
    cell.Find("Text My Club Point").SetNumber(match.mine.points.at(table));
    cell.Find("Text Opponent Club Point").SetNumber(match.theirs.points.at(table));
    // The share is a percentage, the slider takes a fraction: 65 becomes 0.65.
    cell.Find("Slider").SetFloat(static_cast<float>(match.GetShare(table)) / 100);
    // On a tie both frames are off.
    cell.Find("Frame Mine").SetActive(match.mine.points.at(table) > match.theirs.points.at(table));
    cell.Find("Frame Theirs").SetActive(match.mine.points.at(table) < match.theirs.points.at(table));
}

Task<Ref<SceneObject>> OpenRules(Ref<SceneObject> caller) {
    // Gives back the popup itself; a caller who wants its end awaits its answer next.
    return MetaPopupUtils::OpenCommonInformationPopupCoroutine(caller,
                                                               {.pageCount = 5,
                                                                .infoTemplateFormat = "Information Page {0:00}",
                                                                .infoTextFormat = "POKER_MASTERS_INFORMATION_TEXT_{0}",
                                                                .bundle = CONTENTS_BUNDLE_NAME});
}

}
