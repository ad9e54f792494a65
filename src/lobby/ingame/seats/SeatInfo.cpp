/*
 * Works out a single relation between the player and the one in the seat, and from it lights at
 * most one badge and decides whether a club's league tier is shown. The flag and tier icons are
 * kept between calls, so filling a seat again reuses them.
 */
#include "lobby/ingame/seats/SeatInfo.h"

#include "app/objects/MetaObjectUtils.h"
#include "state/rules/CountryUtils.h"
#include "state/social/Club.h"
#include "state/social/Friends.h"
#include "views/MetaContextElementUtils.h"
#include "views/icons/MetaIconUtils.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

// In the order of a seat's badges, behind that of a stranger, who has none.
enum class Relation { Stranger, FacebookFriend, Friend, Clubmate, InOtherClub };

// The order sets the priority: a clubmate who is also a friend counts as a clubmate, and a friend
// in another club as a friend, so his club's tier isn't shown.
Relation GetRelation(Blackboard& profile) {
    const auto clubId = ReadValue<int64_t>(&profile, "clubId");
    if (IsMyClubMember(clubId)) return Relation::Clubmate;
    if (Blackboard* const known = GetFriendInfo(ReadValue<std::string>(&profile, "userId"), GetFriendList(true)))
        return known->GetValue<ClientModels::FriendType>("type") == ClientModels::FriendType::FACEBOOK
                   ? Relation::FacebookFriend
                   : Relation::Friend;
    return clubId >= 1 ? Relation::InOtherClub : Relation::Stranger;
}

}

void SeatInfo::Show(const Element& seat, Blackboard& profile, SceneObject& badgeArea,
                    const std::vector<SceneObject*>& badges) {
    const Relation relation = GetRelation(profile);
    badgeArea.SetActive(true);
    // Badges start one behind the enum: Friend is 2 and lights badges[1], while Stranger is 0 and
    // lights none.
    for (int i = 0; i < std::ssize(badges); ++i) badges[i]->SetActive(i + 1 == static_cast<int>(relation));
    ShowClubTier(seat, relation == Relation::InOtherClub ? ReadValue<int>(&profile, "clubLeagueTier") : -1);

    const Element flagArea = seat.Find("Picture/Country Icon Area");
    if (!flag) flag = MetaObjectUtils::MakePrefab("Icon Image", flagArea.GetObject());
    const std::string country = BlackboardUtils::GetOrCreateVariable<std::string>(&profile, "countrySelected").Or("");
    flagArea.SetActive(CountryUtils::ExistCountryCode(country));
    if (flagArea.IsActive()) MetaContextElementUtils::SetContextCountryImage(Element::Of(flag), country);
}

void SeatInfo::ShowClubTier(const Element& seat, int leagueTier) {
    // The icon is replaced only when the tier changes. Going from 3 to 3 keeps it, and from 3 to
    // -1 removes it without making another.
    if (std::exchange(tier, leagueTier) != leagueTier && clubTier) Destroy(*std::exchange(clubTier, nullptr));
    if (const Element area = seat.Optional("Club Tier/Icon Area"); area && leagueTier >= 0 && !clubTier)
        clubTier = MetaIconUtils::MakeClubTierIconSmallObject(leagueTier, area.GetObject());
}

}
