// Clubs, friends and other players.

#include "analytics/SocialEvents.h"
#include "state/PlayerRecord.h"
#include "state/games/EpicAlbum.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/NumberUtils.h"
#include "tasks/analytics/EventTask.h"

namespace Korvane::MetaTasks::BI {

// Reports what the player does around clubs, friends and other players, and the screenshots that
// are shared. Simple events are put together on the spot as a name with columns and go to SendAE;
// others are handed to senders such as SendClubSearch or SendLike. Text parameters whose names end
// in "Value" name variables on the task's board and are looked up there. Most other texts are sent
// as they stand, but invitableList and, in the album, gameID are looked up too.
enum class BILikeType { INGAME, PROFILE, WALLOFEPIC };
ENUM_NAMES(BILikeType, INGAME, PROFILE, WALLOFEPIC)

namespace {

ACTION(BI_client_club_enter, "", Text contextID, Text enterType) {
    // Empty texts leave their column out altogether, unlike in the events below that list their
    // columns directly.
    Columns dict;
    AppendUnlessEmpty(dict, "context_id", contextID);
    AppendUnlessEmpty(dict, "type", enterType);
    SendAE("client_club_enter", dict);
};

ACTION(BI_client_club_search, "BI client_club_search ({1})", Text contextID, Text searchType, Text searchText,
       Text sourceContextID, Text openType, Text minClubLevelValue, Text minPlayerLevelValue, Text joinSearchTypeValue,
       Text isAvailableForMeValue, Text isFriendsInsideValue) {
    const ColumnSource agent(self.board);
    // The result count is the size of response/clubList, so this has to run after the answer to
    // the search is on the board. The searched text and the open type are sent as given, while the
    // filters are read from the board and the join type is sent as a lower-case name.
    SendClubSearch({.contextId = contextID,
                    .sourceContextId = sourceContextID,
                    .searchType = searchType,
                    .openType = openType,
                    .resultCount = static_cast<int>(agent.Children("response/clubList").size()),
                    .text = searchText,
                    .minClubLevel = agent.Int(minClubLevelValue),
                    .minPlayerLevel = agent.Int(minPlayerLevelValue),
                    .clubType = LowerName(agent.Any(joinSearchTypeValue)),
                    .isAvailableForMe = agent.Flag(isAvailableForMeValue),
                    .isFriendsInside = agent.Flag(isFriendsInsideValue)});
};

ACTION(BI_client_click_club_list, "", Text clubIDValue, Text clubNameValue, Text clubLevelValue,
       Text clubMemberCountValue, Text clubJoinTypeValue, int cellIndex, Text listType, Text contextID) {
    const ColumnSource agent(self.board);
    // The club's own data comes from the board; the place in the list, the kind of list and the
    // context id come straight from the caller.
    SendClubClick({agent.Long(clubIDValue), agent.Text(clubNameValue), agent.Int(clubLevelValue),
                   agent.Int(clubMemberCountValue), agent.Enum<ClubJoinType>(clubJoinTypeValue)},
                  cellIndex, listType, contextID);
};
ACTION(BI_client_click_club_list_tab, "BI Client Click List Tab {0}", Text listType) {
    SendAE("client_click_club_list_tab", {{"list_type", listType}});
};
ACTION(BI_client_click_club_newsfeed, "BI Client Click Newsfeed {0}", Text fromType) {
    SendAE("client_click_club_newsfeed", {{"type", fromType}});
};
ACTION(BI_client_click_club_newsfeed_filter, "BI Client Click Newsfeed Tab ({0})", ClubFeedFilterType filterType) {
    SendNewsfeedFilter(filterType);
};
ACTION(BI_client_click_club_popup, "", Text targetUserIDValue, Text clubIDValue, Text clubNameValue,
       Text clubLevelValue) {
    const ColumnSource agent(self.board);
    // The user id is sent as text but the club id as a number, so the columns keep different
    // types.
    SendAE("client_click_club_popup", {{"target_user_id", agent.Text(targetUserIDValue)},
                                       {"club_id", agent.Long(clubIDValue)},
                                       {"club_name", agent.Text(clubNameValue)},
                                       {"club_level", agent.Int(clubLevelValue)}});
};
ACTION(BI_client_click_club_join, "", Text fromType, Text contextID) {
    SendAE("client_click_club_join", {{"type", fromType}, {"context_id", contextID}});
};
ACTION(BI_client_click_club_join_request_popup, "BI Client Click Join Request Popup {0}", int biAuthorityNumber) {
    SendAE("client_click_club_join_request_popup", {{"user_authority", biAuthorityNumber}});
};
ACTION(BI_client_click_club_league_reward_detail_popup, "") {
    // The club's multiplier is kept as a numerator and has to be turned into the factor that the
    // event carries.
    const double multiplier = NumberUtils::GetMultiplierFromNumerator(ClubUtils::GetClubRewardMultiplierNumerator());
    SendAE("client_click_club_league_reward_detail_popup", {{"club_reward_multiplier", multiplier}});
};

ACTION(BI_client_click_profile_other, "client_click_profile_other({2})", Text userIDValue, Text fromType,
       Text actionType) {
    // Only clicks on other players are reported here. BI_client_click_profile_page takes the
    // opposite case, so for one user id exactly one of the two sends its event.
    if (const Text userId = ColumnSource(self.board).TextOrEmpty(userIDValue); userId != GetMyUserId())
        SendAE("client_click_profile_other",
               {{"type", fromType}, {"action_type", actionType}, {"target_user_id", userId}});
};
ACTION(BI_client_click_profile_page, "client_click_profile_me({1})", Text userIDValue, Text type) {
    // The counterpart of the action above: it sends only when the profile is the player's own, and
    // so needs no target id.
    if (ColumnSource(self.board).TextOrEmpty(userIDValue) == GetMyUserId())
        SendAE("client_click_profile_page", {{"type", type}});
};

ACTION(BI_client_kudo, "BI Kudo {0}, {1}, {2}, {3}", Text type, Text targetUserID, Text kudoType, int kudoID) {
    // The slot context is not a parameter; it is read at the moment of sending and ties the kudo
    // to the slot entered at that time.
    SendAE("client_kudo", {{"type", type},
                           {"target_user_id", targetUserID},
                           {"kudo_id", kudoID},
                           {"kudo_type", kudoType},
                           {"slot_enter_context_id", GetSlotEnterContextID()}});
};
ACTION(BI_like, "", BILikeType type, Text userId) {
    // The names are picked by the number of the enum value, so the list must keep the order of
    // BILikeType: PROFILE is 1 and gives "profile", WALLOFEPIC is 2 and gives "woe". A new value
    // in the enum needs its name at the same place here.
    SendLike(ItemAt(List<Text>{"in_game", "profile", "woe"}, static_cast<int>(type)), userId);
};
ACTION(BI_nudge, "", Text targetUserId) { SendAE("client_nudge", {{"target_user_id", targetUserId}}); };
ACTION(BI_client_invite, "", Text invitableList, int type) {
    // invitableList is the name of the variable that holds the list of texts, not the list itself.
    SendInvite(ColumnSource(self.board).Any(invitableList).To<List<Text>>(), type);
};

ACTION(BI_friend_collect, "") {
    const ColumnSource agent(self.board);
    // Both variables must be on the board; if either is missing, nothing is reported.
    if (!agent.Has("collectableCredits") || !agent.Has("receivedGiftCounts")) return;
    SendFriendCollect(agent.Long("collectableCredits"), agent.Int("receivedGiftCounts"));
};

// Shared by the two actions below, which differ only in where the earned coins come from.
void SendSuggestionCollect(int64_t earnCoin, int requestCount, int friendCount, const Text& type) {
    SendAE("client_friend_suggestion_collect", {{"earn_coin", earnCoin},
                                                {"friend_request_count", requestCount},
                                                {"friend_count", friendCount},
                                                {"type", type}});
}
ACTION(BI_friend_suggestion_collect, "", int requestCount, int beforeFriendCount, Text type) {
    // The coins are read from the stored response, so the action has to run after that response
    // has arrived and before another one replaces it.
    SendSuggestionCollect(STATE.Long("/friendAddEncourageListResponse/earnCredit"), requestCount, beforeFriendCount,
                          type);
};
ACTION(BI_friend_suggestion_collect_edit_earn_coin, "", int64_t earnCoin, int requestCount, int beforeFriendCount,
       Text type) {
    // Here the caller decides the amount, and the stored response plays no part.
    SendSuggestionCollect(earnCoin, requestCount, beforeFriendCount, type);
};

// `gameID` is the number as text or, in the album, the path of a variable with it.
ACTION(BI_fb_screenshot_share, "", Text gameID, int64_t betCoins, int64_t winCoins, bool isAuto, bool isEpicAlbum,
       bool isJackpot, int64_t jackpotIndex, Text contextId, int categoryType, int winTypeIndex) {
    // The album wins over the automatic share: with isEpicAlbum and isAuto both set, the type is
    // "epic_album".
    Columns dict{{"share_type", isEpicAlbum ? "epic_album" : isAuto ? "auto" : "manual"}};
    // Outside the album the text "42" becomes game 42, and bet and win are the parameters. In the
    // album those two parameters are ignored: the record is found by category and by the game id
    // on the board, and its credits are used. Without a record both columns are left out, and an
    // album share never has a game_id column.
    if (!isEpicAlbum) Append(dict, {{"game_id", std::atoi(gameID.c_str())}, {"bet", betCoins}, {"win", winCoins}});
    else if (const ColumnSource record = GetWOEInfo(CategoryType(categoryType), ColumnSource(self.board).Int(gameID)))
        Append(dict, {{"bet", record.Long("betCredit")}, {"win", record.Long("winCredit")}});
    // The flag is always sent, as 1 or 0, but the index has a column only when there was a
    // jackpot.
    dict["is_jackpot"] = isJackpot ? 1 : 0;
    if (isJackpot) dict["jackpot_index"] = jackpotIndex;
    dict["context_id"] = contextId;
    // 2 gives "mega" and 3 gives "supermega"; every other index, 0 and 1 included, gives "epic".
    dict["win_type"] = winTypeIndex == 2 ? "mega" : winTypeIndex == 3 ? "supermega" : "epic";
    SendAE("client_fb_screenshot_share", dict);
};

}

}
