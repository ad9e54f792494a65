#pragma once

#include "club/trophies/Trophies.h"
#include "views/View.h"

// What the pages of trophies are put together from.
namespace Korvane {

// One trophy: a cup of its kind in the colour of its medal, on a plate that names the tier.
class ClubTrophiesBaseController : public View {
    OBJECT(ClubTrophiesBaseController)

    std::vector<Ref<Picture>> cups;  // by TrophiesType
    std::vector<Color> medalColors;  // by Medal
    // On the cups of the higher tiers: a picture for each group of them after the first.
    std::vector<Ref<Picture>> ornaments;
    bool showsEmptyPlate = true;

    // Without a medal there is a grey cup, to be won still, or with isEmptyTrophy none.
    void UpdateTrophies(const ClubTrophySimpleInfo& info, bool isEmptyTrophy);
    // Dims one whose reward waits.
    void UpdateInactive(bool isInactive) const { SetActive("Trophy Inactive", isInactive); }

private:
    void ShowOrnament(const Element& ornament, int tier, bool isWon) const;
};

// A badge for each day of a week's challenge, Sunday first.
class ClubTrophiesDailyBadges : public View {
    OBJECT(ClubTrophiesDailyBadges)

    // Today's fills up with the progress; -1 in a week that is over.
    void UpdateBadges(const List<int>& completedDays, int today = -1, float progress = 0) const;
};

// A trophy of the past, with its season and year.
class PopupClubAllTrophiesCellItem : public View {
    OBJECT(PopupClubAllTrophiesCellItem)

    // Hidden without a record.
    void UpdateCell(TrophiesType type, Blackboard* record) const;
};

// The season and the year of a ClubTrophyInfo, in the two texts for them below an element.
void ShowTrophyWeek(const Element& root, Blackboard* record);

}
