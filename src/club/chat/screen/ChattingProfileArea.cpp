/*
 * Lists the people of one channel. UpdateProfilesAsync asks the server for club members or for
 * channel subscribers, ShowMembers or ShowSubscribers turns the answer into entries of
 * userProfiles and orders them, and RefreshUserProfiles tells the recycling list how many of them
 * to show. Both Show methods append, so Clear has to come before each new request or the people of
 * two channels mix. The counter turn ties an answer to its request, so one that comes after the
 * next Clear or request is dropped.
 */
#include "club/chat/screen/ChattingProfileArea.h"

#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "net/KorvaneClientAPI.h"
#include "state/rules/CountryUtils.h"
#include "state/social/Club.h"
#include "state/social/Friends.h"
#include "state/social/IgnoredUsers.h"
#include "views/MetaContextElementUtils.h"
#include "views/Profiles.h"
#include "views/icons/ProfilePicture.h"
#include "views/list/RecyclingList.h"
#include "wire/messages/Club.h"

namespace Korvane::Chat {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

class ChatUserProfileCell : public ChatWidget {
    OBJECT(ChatUserProfileCell)

    void Refresh(const ChatUserProfileInfo& person) {
        const UserProfile& profile = person.profile;
        // The list reuses its cells, so the click handler, set once in SetUp, reads this field
        // when it is clicked. It has to follow each person the cell is given, or the click opens
        // the profile of an earlier one.
        userId = profile.userId;
        ShowProfilePicture(Find("Profile"), profile);
        SetGlobalText("User Name Text", "CHAT_PROFILE_LIST_NAME_TEXT", AsLetters(profile.name));
        // Comparing the optional with true and with false leaves both icons off when it is empty,
        // which is the case for subscribers. Testing it by itself would only say whether it has a
        // value.
        SetActive("Icon Online", person.isOnline == true);
        SetActive("Icon Offline", person.isOnline == false);

        // One icon at most. An empty name matches none of the three, which also switches off what
        // the cell showed for its previous person.
        const std::string_view relation = GetRelationIcon(profile);
        for (const char* const icon : {"Icon Club", "Icon Facebook", "Icon Friend"}) SetActive(icon, icon == relation);
        const bool hasFlag = CountryUtils::ExistCountryCode(profile.countrySelected);
        SetActive("Icon Country", hasFlag);
        if (hasFlag) MetaContextElementUtils::SetContextCountryImage(Find("Icon Country"), profile.countrySelected);
    }

protected:
    void SetUp() override {
        OnClick("", [this] { OpenProfile(userId, Owner().sceneObject, "chat"); });
    }

private:
    // The first match wins: a club mate who is also a friend gets the club icon, and the player
    // himself gets none.
    static std::string_view GetRelationIcon(const UserProfile& profile) {
        if (profile.userId == GetMyUserId()) return "";
        if (IsMyClubMember(profile.clubId)) return "Icon Club";
        if (IsFacebookFriend(profile.userId)) return "Icon Facebook";
        return IsMyFriend(profile.userId) ? "Icon Friend" : "";
    }

    std::string userId;
};
DESCRIBE(ChatUserProfileCell, ChatWidget)

void ChattingProfileArea::SetUp() {
    // The list holds only a count and reads userProfiles by index, so a change to the vector has
    // to be followed by RefreshUserProfiles.
    Find("List").Get<RecyclingList>()->SetItems<ChatUserProfileCell>(
        0, [this](ChatUserProfileCell& cell, int index) { cell.Refresh(userProfiles[index]); });
}

void ChattingProfileArea::Clear() {
    // Makes any answer still under way stale, so it can't fill the list again after it was
    // emptied.
    ++turn;
    userProfiles.clear();
    RefreshUserProfiles();
}

void ChattingProfileArea::UpdateProfilesAsync(ChannelType channelType, const std::string& channelID) {
    // The handlers keep this number and compare it with turn when the answer comes. If 3 was asked
    // and the channel then changed, turn is at least 4 and the answer is ignored.
    const int asked = ++turn;
    if (channelType == ChannelType::Club) {
        const auto show = [this, asked](const ClubInfoResponse& club) {
            if (turn == asked) ShowMembers(club);
        };
        Ask(KorvaneClientAPI::SilenceClubInfoRequest, {.clubId = GetMyClubId(), .isPopup = true},
            {.unlisted = Unlisted::GoOn, .showsLoading = false, .apply = Act<const ClubInfoResponse&>(show)})
            .Start();
    } else {
        const auto show = [this, asked, channelType](const ChatSubscriberListResponse& subscribers) {
            // Only a game channel keeps the order in which the server lists its people.
            if (turn == asked) ShowSubscribers(subscribers, channelType != ChannelType::Game);
        };
        Ask(KorvaneClientAPI::GetChatSubsribers, {.channelId = channelID},
            {.unlisted = Unlisted::GoOn, .showsLoading = false, .apply = Act<const ChatSubscriberListResponse&>(show)})
            .Start();
    }
}

void ChattingProfileArea::ShowMembers(const ClubInfoResponse& club) {
    // The player may have left or changed clubs while the request ran, so an answer about another
    // club is dropped.
    if (!club.clubInfo || !IsMyClubMember(club.clubInfo->id)) return;
    // The player's own state still names this club, but the answer has no membership for him: he
    // is told so and his club id is cleared.
    if (!club.myClubInfo) {
        GlobalErrorHandler::OpenErrorOKPopup(StringTableUtils::GetGlobalText("POPUP_CLUB_REMOVED_ALERT"),
                                             StringTableUtils::GetGlobalText("BUTTON_OK"), nullptr);
        return SetMyClubId(0);
    }
    for (const ClubMemberListInfo& member : club.clubMemberList)
        userProfiles.push_back({{.userId = member.userId,
                                 .name = member.name,
                                 .profileUrl = member.profileUrl,
                                 .tier = member.tier,
                                 .reportCount = member.reportCount,
                                 .countrySelected = member.countrySelected},
                                member.isOnline});
    // Those online come first, each group in the server's order. The optional is read unchecked,
    // which relies on the list holding only entries from the loop above; a leftover subscriber
    // would have no value there.
    std::ranges::stable_partition(userProfiles, [](const ChatUserProfileInfo& each) { return *each.isOnline; });
    RefreshUserProfiles();
}

void ChattingProfileArea::ShowSubscribers(const ChatSubscriberListResponse& subscribers, bool sortsByUserId) {
    for (const UserProfile& profile : subscribers.profileList) userProfiles.push_back({profile});
    const auto idOf = [](const ChatUserProfileInfo& each) -> const std::string& { return each.profile.userId; };
    if (sortsByUserId) std::ranges::sort(userProfiles, {}, idOf);
    // Has to follow the sort, which would undo it. With ids 3, 1, 2 and the player being 2, the
    // sort gives 1, 2, 3 and this step 2, 1, 3. The ids are strings, so "10" sorts before "9".
    std::ranges::stable_partition(userProfiles, [me = GetMyUserId()](const std::string& id) { return id == me; }, idOf);
    RefreshUserProfiles();
}

void ChattingProfileArea::RefreshUserProfiles() {
    // Whom the player ignores waits behind the others.
    const auto ignored = std::ranges::stable_partition(
        userProfiles, [](const ChatUserProfileInfo& each) { return !IsIgnoreUserID(each.profile.userId); });
    // The partition returns the tail with the ignored ones. Of 5 people with 2 ignored, the list
    // gets 3 and reads indices 0 to 2. The other two stay in the vector, so a later call can show
    // them again without asking the server.
    Find("List").Get<RecyclingList>()->ResetItems(userProfiles.size() - ignored.size());
}

DESCRIBE(ChattingProfileArea, ChatWidget)

void ShowProfilePicture(const Element& picture, const UserProfile& profile) {
    const Ref<ProfilePicture> view = picture.Get<ProfilePicture>();
    Blackboard& record = view->Board();
    BlackboardUtils::SetOrCreateValue(&record, "userId", profile.userId);
    BlackboardUtils::SetOrCreateValue(&record, "profileUrl", profile.profileUrl);
    BlackboardUtils::SetOrCreateValue(&record, "tier", profile.tier);
    BlackboardUtils::SetOrCreateValue(&record, "reportCount", profile.reportCount);
    view->Show(&record);
}

}
