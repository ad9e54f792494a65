/*
 * Checks what the social state answers about friends, blocked and muted users, clubs, chat and
 * seats. The tests put server data on the shared blackboards, directly or through the state's own
 * functions, then make a change and compare the answers, with user lists turned into strings in
 * which a space follows each id. The steps of a test build on one another, so an expectation often
 * holds only because of what was blocked, joined or removed before it.
 */
#include <gtest/gtest.h>

#include "copiers/ClientAPI2Blackboard.h"
#include "core/HeardEvents.h"
#include "engine/files/Preferences.h"
#include "state/ServerValues.h"
#include "state/social/Chat.h"
#include "state/social/Club.h"
#include "state/social/Friends.h"
#include "state/social/IgnoredUsers.h"
#include "state/social/Seats.h"
#include "state/social/SuggestedUsers.h"
#include "wire/messages/Play.h"
#include "wire/messages/Social.h"

using namespace Korvane;
using namespace Korvane::BlackboardQueryUtils;
using namespace Korvane::ClientModels;

namespace {

struct SocialTest : testing::Test, Test::ServerValues {
    // Blocked users and seats are emptied here so that a test starts with none of either.
    SocialTest() {
        Set("/me/userId", std::string("me"));
        ClearBlockedUserList();
        UpdateSeat({});
    }

    struct Friend {
        const char* id;
        bool isAccepted = true;
        int gifts = 0;
        int64_t clubId = 0;
    };
    // Goes through AddFriend, whereas SetUsers writes its list straight to the blackboard with
    // nothing but ids in it.
    static void SetFriends(const List<Friend>& friends) {
        for (const Friend& each : friends) {
            FriendInfo info;
            info.userId = each.id;
            info.name = std::string("name of ") + each.id;
            info.accepted = each.isAccepted;
            info.receivedGiftCount = each.gifts;
            info.clubId = each.clubId;
            AddFriend(info);
        }
    }
    void SetUsers(const char* key, const List<std::string>& ids) {
        BlackboardUtils::SetOrCreateList(&main, key, ids,
                                         [](Blackboard& user, const std::string& id) { user.SetValue("userId", id); });
    }
    static std::string GetIds(const BlackboardList& users) {
        std::string ids;
        for (Blackboard* const user : users) ids += user->GetValue<std::string>("userId") + " ";
        return ids;
    }
    // Comes into a room, or stays there.
    void Meet(const char* roomId, const List<std::string>& players) {
        Room room;
        room.roomId = roomId;
        for (const std::string& id : players) {
            UserInfoRoom player;
            player.userId = id;
            // Only "a" is in club 7, so IsRoomInClubMember changes its answer when "a" leaves the
            // room.
            player.clubId = id == "a" ? 7 : 0;
            room.players.push_back(player);
        }
        ClientAPI2Blackboard::Serialize(BlackboardUtils::GetOrCreateBlackboard(&content, "room"), room);
        UpdateSeat(room);
    }

    ::Test::HeardEvents told{"OnMetaUIEvent"};
};

}

TEST_F(SocialTest, WhoIsBlockedIsNowhereToBeSeen) {
    SetFriends({{"a"}, {"b"}});
    SetUsers("friendRecommendationList", {"c", "d"});
    AppendBlockedUserID("a");
    AppendBlockedUserID("c");
    // The player cannot block himself: this call leaves "me" unblocked.
    AppendBlockedUserID("me");
    EXPECT_EQ(GetIds(GetFriendList()), "b ");
    EXPECT_EQ(GetFriendNameById("a"), "");
    EXPECT_EQ(GetIds(GetRecommendationList()), "d ");
    EXPECT_FALSE(IsBlockedUserId("me"));
    // Drops the events of the blocking above, so that the next Take shows only what the unblocking
    // sends.
    told.Take();

    AppendMuteUserList("a");
    RemoveBlockedUserID("a");
    // The second removal finds nothing to remove and sends no event, hence a single
    // OnBlockedUserChanged.
    RemoveBlockedUserID("a");
    EXPECT_EQ(told.Take(), "OnBlockedUserChanged;");
    // Muted and ignored are separate answers: "a" stays muted after the unblocking and yet is not
    // ignored.
    EXPECT_TRUE(IsMuteUserId("a"));
    EXPECT_FALSE(IsIgnoreUserID("a"));

    UpdateMuteUserList({"b"});
    // The new list replaces the muted users, so "b" is no longer muted, but an id once ignored is
    // not released by being left out.
    UpdateMuteUserList({"c"});
    EXPECT_FALSE(IsMuteUserId("b"));
    EXPECT_TRUE(IsIgnoreUserID("b")) << "until the next login";
    AppendBlockedUserID("c");
    // Removing the mute releases "b" even though it had already gone from the muted list, while
    // "c" stays ignored for as long as it is blocked.
    for (const char* const user : {"b", "c"}) RemoveMuteUserID(user);
    EXPECT_FALSE(IsIgnoreUserID("b"));
    EXPECT_TRUE(IsIgnoreUserID("c")) << "he is blocked too";
    ClearBlockedUserList();
    EXPECT_FALSE(IsIgnoreUserID("c"));
}

TEST_F(SocialTest, AProfileIsHiddenByTheListOrByReports) {
    // Ids are separated by colons and compared whole: "u2" is not found inside "u22", and an empty
    // id matches nothing.
    Preferences::Current().SetText("ignore_list", "u1:u22:u3");
    for (const auto& [id, isIgnored] : {std::pair("u22", true), {"u3", true}, {"u2", false}, {"", false}})
        EXPECT_EQ(IsIgnoredUser(id, 5), isIgnored) << id;
    // Until this threshold is set, five reports hide nobody. With it, 5 reports are enough and 4
    // are not.
    Set("/values/misc/HIDE_PROFILE_REPORT_THRESHOLD", 5);
    EXPECT_TRUE(IsIgnoredUser("u2", 5));
    EXPECT_FALSE(IsIgnoredUser("u2", 4));
}

TEST_F(SocialTest, FriendsComeAndGo) {
    SetFriends({{"a", true, 2}, {"b", true, -1}, {"c", true, 3}, {"d", false, 1}, {"e", false}});
    EXPECT_EQ(GetFriendCollect(), 5);
    EXPECT_EQ(GetFriendCoinRequest(), 1);
    // The friends "a" and "d" and the player himself are mixed in, to show which list drops whom.
    SetUsers("friendRecommendationList", {"a", "d", "me", "x"});
    SetUsers("challengeFriendRecommendationList", {"me", "x", "a"});
    SetUsers("celebrityList", {"me", "a", "star"});
    EXPECT_FALSE(UpdateFriendItemAsAccepted("a")) << "is one already";
    EXPECT_TRUE(UpdateFriendItemAsAccepted("d"));
    EXPECT_TRUE(IsMyFriend("d"));
    EXPECT_EQ(GetIds(GetRecommendationList()), "me x ");
    // Takes "me" out of all three lists. A friend may stay among the celebrities, so "a" is still
    // there.
    UpdateCelebInfo();
    EXPECT_EQ(GetIds(GetRecommendationList()), "x ");
    EXPECT_EQ(GetIds(GetChallengeFriendRecommendationList()), "x ");
    EXPECT_EQ(GetIds(GetCelebrityList()), "a star ");

    // Only "e" is still a request, since "d" was accepted above, and removing an unknown id
    // changes nothing.
    RejectAllRequests();
    RemoveFriend("b");
    RemoveFriend("nobody");
    EXPECT_EQ(GetIds(GetFriendList()), "a c d ");
}

TEST_F(SocialTest, WhoIsOnlineShowsOnce) {
    SetFriends({{"a", true, 0, 7}, {"b"}, {"c"}});
    SetUsers("celebrityList", {"b", "star", "member"});
    SetUsers("clubOnlineList", {"member"});
    Set("/onlineFriendUserIdList", List<std::string>{"a", "b"});
    EXPECT_EQ(GetIds(GetMyOnlineFriendList()), "a b ");
    // "a" is in club 7 as well, so from here on the friend list leaves "a" to the club.
    Set("/clubId", int64_t{7});
    EXPECT_EQ(GetIds(GetMyOnlineFriendList()), "b ") << "the club has a list of its own";
    // Drops from the celebrities those already shown elsewhere: "b" is an online friend and
    // "member" is in the club's online list.
    UpdateOnlineClubIDList();
    EXPECT_EQ(GetIds(GetCelebrityList()), "star ");
    RemoveOnlineFriendUserID("b");
    EXPECT_EQ(GetIds(GetMyOnlineFriendList()), "");
}

TEST_F(SocialTest, AClubHasNewsUntilTheyAreSeen) {
    Set("/clubId", int64_t{7});
    Set("/clubBadgeInfo/latestFeedRecordId", int64_t{30});
    Set("/clubBadgeInfo/latestRewardFeedRecordId", int64_t{20});
    EXPECT_TRUE(IsExistNewFeed());
    // Marks what club 7 has seen: feed 30 equals the latest and is no news, reward feed 19 is
    // behind the latest, 20.
    UpdateClubBadgeLastFeed(7, 30, 19);
    EXPECT_FALSE(IsExistNewFeed());
    EXPECT_TRUE(IsExistNewRewardFeed());
    Set("/clubId", int64_t{8});
    EXPECT_TRUE(IsExistNewFeed()) << "of another club";
    ClearClubBadgeInfo();
    EXPECT_FALSE(IsExistNewFeed());
    // This flag alone counts as news, even after the record ids have been cleared.
    Set("/clubBadgeInfo/newStuffExists", true);
    EXPECT_TRUE(IsExistNewFeed());

    // A tier beyond the table on either side, such as 14 or -1, falls back to the names of tier 0.
    const struct {
        int tier;
        const char *group, *sprite;
    } tiers[] = {{0, "Mini", "Mini"},    {1, "Minor", "Minor"}, {4, "Major", "Major03"},
                 {13, "Epic", "Epic03"}, {14, "Mini", "Mini"},  {-1, "Mini", "Mini"}};
    for (const auto& [tier, group, sprite] : tiers) {
        EXPECT_EQ(GetTierGroupName(tier), group);
        EXPECT_EQ(GetTierGroupSpriteName(tier), sprite);
    }
    EXPECT_FALSE(IsMyClubMember(0));
}

TEST_F(SocialTest, TheVipHostComesAndGoes) {
    // The result is 1 when a host appears, -1 when he goes and 0 when the id stays the same. An
    // event is sent only with a change.
    for (const auto& [id, change, event] :
         {std::tuple(0, 0, ""), {5, 1, "OnActiveVipDMChat;"}, {5, 0, ""}, {0, -1, "OnInactiveVipDMChat;"}}) {
        EXPECT_EQ(UpdateVipDMChatId(id), change);
        EXPECT_EQ(told.Take(), event);
    }
    EXPECT_TRUE(GetChatRequestHeaders().IsNone());
    Set("/chatToken", std::string("t1"));
    const auto headers = GetChatRequestHeaders();
    Set("/chatToken", std::string("t2"));
    // The call puts the new token into the same dictionary, so headers fetched with "t1" now read
    // "t2".
    EXPECT_EQ(GetChatRequestHeaders(), headers);
    EXPECT_EQ(headers["Authorization"], "Bearer t2");
}

TEST_F(SocialTest, PlayersKeepTheirSeats) {
    const auto getSeats = [] {
        std::string seats;
        for (const char* const id : {"a", "b", "c", "d", "e", "f", "me"})
            if (const int seat = GetSeatIndex(id); seat >= 0) seats += id + std::to_string(seat) + " ";
        return seats;
    };
    // The player himself gets no seat, so "b" has seat 1 although he is third in the room.
    Meet("r1", {"a", "me", "b"});
    EXPECT_EQ(getSeats(), "a0 b1 ");
    Set("/clubId", int64_t{7});
    EXPECT_TRUE(IsRoomInClubMember());
    // In the same room "b" keeps seat 1, "c" takes seat 0 that "a" has left, and "d" gets the next
    // one, 2.
    Meet("r1", {"b", "c", "d"});
    EXPECT_EQ(getSeats(), "b1 c0 d2 ");
    EXPECT_FALSE(IsRoomInClubMember());
    // Another room seats everyone afresh in the order of the list. There are four seats, so "f"
    // and "a" get none.
    Meet("r2", {"d", "b", "c", "e", "f", "a"});
    EXPECT_EQ(getSeats(), "b1 c2 d0 e3 ");
    EXPECT_EQ(ReadValue<std::string>(GetSeatBlackboard(2), "userId"), "c");
    for (const int index : {-1, 4}) EXPECT_FALSE(GetSeatBlackboard(index));
    UpdateSeat({});
    EXPECT_EQ(getSeats(), "");
}
