#include "state/rules/CountryUtils.h"
#include "state/social/Club.h"
#include "state/social/Friends.h"
#include "state/social/Seats.h"
#include "tasks/MetaTask.h"
#include "tasks/ViewTask.h"
#include "views/icons/MetaIconUtils.h"

// The other players at a machine.
namespace Korvane::MetaTasks {

namespace {

// In the order of a seat's badges, behind that of a stranger, who has none.
enum class Relation { Stranger, FacebookFriend, Friend, Clubmate, InOtherClub };

Relation GetRelation(Blackboard& profile) {
    const auto clubId = profile.GetValue<int64_t>("clubId");
    if (IsMyClubMember(clubId)) return Relation::Clubmate;
    if (Blackboard* const known = GetFriendInfo(profile.GetValue<Text>("userId"), GetFriendList(true)))
        return known->GetValue<FriendType>("type") == FriendType::FACEBOOK ? Relation::FacebookFriend
                                                                           : Relation::Friend;
    return clubId >= 1 ? Relation::InOtherClub : Relation::Stranger;
}

struct SeatIcons {
    ObjectRef flag, clubTier;
    int tier = -1;
};

}

ACTION(GetSeatBB, "{0} = Get Seat BB({1})", Out<Board> saveAs, int seatIndex) {
    saveAs = GetSeatBlackboard(seatIndex);
};

ACTION(GetSeatIndex, "{0} = Get Seat BB({1})", Out<int> saveAs, At<Text> valueA) {
    saveAs = GetSeatIndex(valueA.Or(""));
};

ACTION(GetSeatInfoBB, "Get Seat Info BB(Update)", Board userProfileBB, ObjectRef badgeArea, List<ObjectRef> badgeList) {
    SeatIcons& icons = self.Kept<SeatIcons>();
    const Relation relation = GetRelation(*userProfileBB);
    badgeArea->SetActive(true);
    for (int i = 0; i < std::ssize(badgeList); ++i) badgeList[i]->SetActive(i + 1 == static_cast<int>(relation));

    const int tier = relation == Relation::InOtherClub ? userProfileBB->GetValue<int>("clubLeagueTier") : -1;
    if (std::exchange(icons.tier, tier) != tier && icons.clubTier) Destroy(*std::exchange(icons.clubTier, nullptr));
    if (const Element area = RootOf(self).Optional("Club Tier/Icon Area"); area && tier >= 0 && !icons.clubTier)
        icons.clubTier = MetaIconUtils::MakeClubTierIconSmallObject(tier, area.GetObject());

    const Element flagArea = RootOf(self).Find("Picture/Country Icon Area");
    if (!icons.flag) icons.flag = MetaObjectUtils::MakePrefab("Icon Image", flagArea.GetObject());
    const Text country = BlackboardUtils::GetOrCreateVariable<Text>(userProfileBB, "countrySelected").Or("");
    flagArea.SetActive(CountryUtils::ExistCountryCode(country));
    if (flagArea.IsActive()) MetaContextElementUtils::SetContextCountryImage(Element::Of(icons.flag), country);
};

}
