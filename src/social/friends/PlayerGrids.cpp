/*
 * Chooses who stands in each grid of players. Every class here reads the state in GetSections and
 * returns sections in the order they are to appear, while PlayerGrid makes rows of them and leaves
 * out the empty ones. That is why sections may be built freely and filled only in part. Blocked
 * players are kept out of the suggestions and of the online lists.
 */
#include "core/text/StringTableUtils.h"
#include "social/friends/PlayerGrid.h"
#include "state/rules/AccountUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/Club.h"
#include "state/social/FriendGifts.h"
#include "state/social/Friends.h"
#include "state/social/IgnoredUsers.h"
#include "state/social/SuggestedUsers.h"

// Who stands in each grid of players.
namespace Korvane {

using namespace BlackboardQueryUtils;
using StringTableUtils::GetGlobalText;

// The friends, by when they were last online, and ways to more of them. In its other mode, those who ask to be one.
class Recycling_FriendItems : public PlayerGrid {
    OBJECT(Recycling_FriendItems)

    int tabMode = 0;  // 1 for the requests

protected:
    std::vector<Section> GetSections() const override {
        if (tabMode == 1) return {GetRequests()};
        std::vector<Section> sections = GetFriendSections();
        Section suggested = GetSuggestions();
        const std::vector<PlayerCellInfo> addable = CreateAddableItemList();
        // The ways to more friends go in front of the first section that has anybody. If nobody is
        // online but two friends were here today, they stand before these two under that heading.
        // Without friends they follow the suggestions.
        const auto first = std::ranges::find_if(sections, [](const Section& each) { return !each.cells.empty(); });
        if (first != sections.end()) first->cells.insert(first->cells.begin(), addable.begin(), addable.end());
        else suggested.cells.insert(suggested.cells.end(), addable.begin(), addable.end());
        // Inserting moves the sections and makes first invalid, so it has to wait until first is
        // no longer needed.
        sections.insert(sections.begin(), suggested);
        return sections;
    }

private:
    using Type = PlayerCellInfo::Type;

    static Section GetRequests() {
        Section requests;
        for (Blackboard* const other : GetFriendList(false))
            requests.cells.push_back(PlayerCellInfo::OfFriend(other, Type::Request));
        return requests;
    }

    // One row of them, for who has few friends.
    Section GetSuggestions() const {
        constexpr size_t ENOUGH_FRIENDS = 7;
        Section suggested;
        // With 6 friends there are still suggestions, with 7 none.
        if (GetFriendList(true).size() >= ENOUGH_FRIENDS) return suggested;
        // A blocked player uses up no place, since only those added count towards the row.
        for (Blackboard* const other : GetRecommendationList())
            if (suggested.cells.size() < GetColumnCount() && !IsBlockedUserId(ReadValue<std::string>(other, "userId")))
                suggested.cells.push_back({other, Type::Suggest});
        // The heading is set only for real suggestions, so the ways to more friends stand without
        // one when they are alone in this section.
        if (!suggested.cells.empty()) suggested.heading = GetGlobalText("FRIENDS_TAG_SUGGEST");
        return suggested;
    }

    // Who has stayed away for long can be removed.
    static std::vector<Section> GetFriendSections() {
        // The tags below and these bounds belong together: one section for who is online, one for
        // today, and one for each bound. A new bound needs a new tag at the same place.
        static constexpr int DAYS_AWAY[] = {1, 3, 5, 10};
        std::vector<Section> sections;
        for (const char* const tag : {"ONLINE", "TODAY", "YESTERDAY", "THREE_DAYS", "FIVE_DAYS", "TEN_DAYS"})
            sections.push_back({GetGlobalText(std::string("FRIENDS_TAG_") + tag)});
        const auto online = ONLINE_FRIENDS();
        for (Blackboard* const other : GetFriendList(true)) {
            const int days = TimeUtils::GetLastLoginDayCount(ReadValue<int64_t>(other, "lastOnlineTimestamp"));
            const bool isOnline = online.Contains(ReadValue<std::string>(other, "userId"));
            // The first bound above the days gives the section. 0 days gives 1 + 0, today; 2 days
            // give 1 + 1, yesterday; 4 days give 1 + 2, and 10 or more give 1 + 4, the last. Who
            // is online goes to the first, whatever the days say.
            Section& section = sections[isOnline ? 0 : 1 + (std::ranges::upper_bound(DAYS_AWAY, days) - DAYS_AWAY)];
            // Only the last section, from 10 days on, makes friends removable. It is told by its
            // address, so the vector mustn't grow within this loop.
            section.cells.push_back(
                PlayerCellInfo::OfFriend(other, &section == &sections.back() ? Type::Unfriendable : Type::Normal));
        }
        return sections;
    }

    // The friend code is added without a condition, so the friends' mode has at least one cell
    // even for a player with no friends.
    static std::vector<PlayerCellInfo> CreateAddableItemList() {
        std::vector<PlayerCellInfo> cells;
        const auto add = [&](Type type) { cells.push_back({nullptr, type, PlayerCellInfo::Badge::Plus}); };
        if (StateValue<bool>{"/values/misc/ENABLE_INVITE_INSTALL"}()) add(Type::InviteLink);
        add(Type::FriendCode);
        if (AccountUtils::IsFacebookConnected()) add(Type::Invite);
        return cells;
    }
};
DESCRIBE(Recycling_FriendItems, PlayerGrid, FIELDS(tabMode))

// The friends whose gifts wait, or to whom one can be sent, each with what it is worth.
class Recycling_FriendCollectSendItems : public PlayerGrid {
    OBJECT(Recycling_FriendCollectSendItems)

    int UIMode = 0;  // 1 to send

protected:
    std::vector<Section> GetSections() const override {
        Section all;
        for (Blackboard* const other : UIMode == 1 ? GetGiftReceivers() : GetGiftGivers()) {
            all.cells.push_back(PlayerCellInfo::OfFriend(other));
            // Each friend is priced alone, as a list of one, by the same functions that give the
            // page's button its sum.
            all.cells.back().note = GetGlobalText(
                "FRIENDS_CELL_GIFT", {UIMode == 1 ? GetSendableCredits({other}) : GetCollectableCredits({other})});
        }
        return {all};
    }
};
DESCRIBE(Recycling_FriendCollectSendItems, PlayerGrid, FIELDS(UIMode))

// Who is online: friends, then the club, then the celebrities.
class DynamicScrollOnlinePlayersCreator : public PlayerGrid {
    OBJECT(DynamicScrollOnlinePlayersCreator)

    void UpdateList() { Refresh(); }

protected:
    std::vector<Section> GetSections() const override {
        using Badge = PlayerCellInfo::Badge;
        Section all;
        // All three sources pass through here, so a blocked player is missing whether he is a
        // friend, in the club or a celebrity.
        const auto add = [&](Blackboard* other, Badge badge) {
            if (!IsBlockedUserId(ReadValue<std::string>(other, "userId")))
                all.cells.push_back({other, PlayerCellInfo::Type::Normal, badge});
        };
        for (Blackboard* const other : GetMyOnlineFriendList())
            add(other, IsFacebookFriend(ReadValue<std::string>(other, "userId")) ? Badge::Facebook : Badge::Friend);
        for (Blackboard* const other : GetOnlineClubMemberList()) add(other, Badge::Club);
        for (Blackboard* const other : GetCelebrityList()) add(other, Badge::None);
        return {all};
    }
};
DESCRIBE(DynamicScrollOnlinePlayersCreator, PlayerGrid, OPERATIONS(UpdateList))

// The same as a strip that begins on the right, with a banner there for who has no account.
class DynamicScrollCelebCreator : public DynamicScrollOnlinePlayersCreator {
    OBJECT(DynamicScrollCelebCreator)

    Ref<SceneObject> banner;

    void Refresh() override {
        // The rows have to be rebuilt first, as the banner depends on their new count and stays
        // hidden beside an empty strip. OnEnable calls Refresh too, so the banner is right from
        // the first showing.
        PlayerGrid::Refresh();
        banner->SetActive(GetItemCount() > 0 && AccountUtils::CanLinkMore());
    }
};
DESCRIBE(DynamicScrollCelebCreator, DynamicScrollOnlinePlayersCreator, FIELDS(banner))

}
