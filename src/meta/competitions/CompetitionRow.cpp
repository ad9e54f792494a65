/*
 * Draws one row of a standing, for a club or for a member, and opens the one it shows when
 * clicked. Show keeps a copy of the place, which the click handler and ShowName read later, so a
 * row that is reused for another place needs nothing but a new Show.
 */
#include "meta/competitions/CompetitionRow.h"

#include "club/Club.h"
#include "core/text/FormatUtility.h"
#include "core/text/PlayerText.h"
#include "state/PlayerRecord.h"
#include "views/Profiles.h"
#include "views/icons/MetaIconUtils.h"
#include "views/icons/ProfilePicture.h"

namespace Korvane {

void CompetitionRow::SetUp() {
    OnClick("", [this] {
        // The club goes first when a place has both ids; with neither, a click does nothing.
        if (place.clubId > 0) OpenClub(place.clubId, sceneObject);
        else if (!place.userId.empty()) OpenProfile(place.userId, sceneObject, "metaGame");
    });
    FollowChanges(&CompetitionRow::ShowName);
}

void CompetitionRow::Show(const Competition::Place& newPlace, Blackboard* profile) {
    InitProperty();
    place = newPlace;
    SetActive("Mine", place.isMine);
    for (int rank = 1; rank <= 3; ++rank) SetActive(fmt::format("Medals/Medal {}", rank), place.rank == rank);
    // Ranks 1 to 3 have a medal and an empty text, 4 and up a number, and anything below 1 a dash.
    if (place.rank > 3) SetGlobalText("Text Rank", "CLUB_ARENA_CLUB_RANK_TEXT", place.rank);
    else SetText("Text Rank", place.rank < 1 ? "-" : "");
    ShowName();
    SetText("Text Point", FormatUtility::SimpleNumberFormat(place.score) + " " + place.unit);
    SetActive("Profile", profile);
    if (profile) Find("Profile").Get<ProfilePicture>()->Show(profile);
    // The icon is rebuilt only when the symbol differs from the last one shown. Steps that every
    // Show needs must stand above this return.
    if (std::exchange(shownSymbol, place.symbol) == place.symbol) return;
    Destroy(symbol);
    symbol = place.symbol.empty()
                 ? nullptr
                 : MetaIconUtils::MakeClubSymbolIconObject(place.symbol, Find("Club Symbol Area").GetObject());
}

// He may have changed his own since the standings came.
void CompetitionRow::ShowName() const {
    const bool isMe = !place.userId.empty() && place.userId == BlackboardQueryUtils::GetMyUserId();
    const std::string name = isMe ? Read<std::string>("/me/name", place.name) : place.name;
    SetText("Text Name", name.empty() ? "-" : AsLetters(name));
}

void CompetitionRow::UpdateVariables(Ref<Blackboard> member, int index, Ref<SceneObject>) {
    Show((isRaid ? Competition::RAID : Competition::ARENA).DescribeMember(member, index), member);
}

DESCRIBE(CompetitionRow, View, FIELDS(isRaid), OPERATIONS(UpdateVariables))

}
