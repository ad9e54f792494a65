/*
 * Offers up to three buttons on another player's profile and sends the request behind each. Update
 * alone decides which buttons show, from the popup's board, the social lists and two flags kept
 * here. It runs when the view is enabled, when followed state changes and after requests, so the
 * handlers record what happened and leave the buttons to it.
 */
#include "app/requests/ClubRequests.h"
#include "app/requests/FriendRequests.h"
#include "core/text/StringTableUtils.h"
#include "net/KorvaneClientAPI.h"
#include "state/social/Club.h"
#include "state/social/Friends.h"
#include "state/social/IgnoredUsers.h"
#include "state/social/InvitedUsers.h"
#include "state/social/Seats.h"
#include "views/PopupView.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::Error;
using ClientModels::UserState;

// What the player can ask of the other one whose profile it stands in: to be his friend, to join his club, to come and
// play.
class ProfileContacts : public View {
    OBJECT(ProfileContacts)

    void OnEnable() override {
        View::OnEnable();
        InitProperty();
        Update();
    }

protected:
    void SetUp() override {
        FollowChanges(&ProfileContacts::Update);
        OnClick("Button Add Friend", &ProfileContacts::AskToBeFriend);
        OnClick("Button Invite Club", &ProfileContacts::InviteToClub);
        OnClick("Button Nudge", &ProfileContacts::Nudge);
    }

private:
    // The player's data belongs to the popup around this view, so the view has to stand somewhere
    // below a PopupView.
    Blackboard& Popup() const { return sceneObject->GetAbove<PopupView>()->Board(); }
    std::string GetUserId() const { return ReadValue<std::string>(&Popup(), "_userId"); }
    Blackboard* GetInfo() const { return ReadValue<Ref<Blackboard>>(&Popup(), "_userInfo"); }

    void Update() const {
        const std::string id = GetUserId();
        const bool isOpen = !ReadValue<bool>(&Popup(), "isMe") && !IsBlockedUserId(id), isFriend = IsMyFriend(id);
        const auto state = ReadValue(&Popup(), "userInfoResponse/userState", UserState::OFFLINE);
        // A seat counts as presence even if the server's answer says OFFLINE. With OFFLINE and
        // seat index 2 he is here, and the nudge button stays hidden.
        const bool isHere = state != UserState::OFFLINE || GetSeatIndex(id) >= 0;
        SetActive("Button Add Friend", isOpen && !isFriend && !isAsked);
        // Needs a club of one's own, which is an id above 0, and a player who isn't in it yet.
        SetActive("Button Invite Club", isOpen && GetMyClubId() > 0 &&
                                            !IsMyClubMember(ReadValue<int64_t>(GetInfo(), "clubId")) && !isInvited);
        SetActive("Button Nudge",
                  isOpen && !isHere && CanBeNudged(GetInfo(), isFriend) && !GetNudgedUsers().contains(id));
    }

    Routine AskToBeFriend() {
        // Set before the wait, so that an Update in the meantime already hides the button and the
        // player can't ask twice.
        isAsked = true;
        co_await FriendRequests::AskToBeFriend(GetUserId());
        Update();
    }

    Routine InviteToClub() {
        const auto answer =
            co_await Ask(KorvaneClientAPI::ClubMemberInvite, {.clubId = GetMyClubId(), .targetUserId = GetUserId()},
                         {.refusals = ClubRequests::INVITING});
        // A player who is in a club already needs no further invitation, so this refusal hides the
        // button like a success, but without the alert at the end. After other errors the button
        // stays for another try.
        if (!answer && answer.error.errorCode != Error::ALREADY_IN_CLUB_ERROR) co_return;
        isInvited = true;
        Update();
        if (answer) GlobalErrorHandler::OpenAlertPopup(ClubRequests::INVITED);
    }

    Routine Nudge() {
        // Checked before the request, so a nudge at night costs no call and isn't remembered.
        if (IsNightAt(GetInfo())) co_return GlobalErrorHandler::OpenAlertPopup("PROFILE_NUDGE_NIGHT");
        const auto answer = co_await Ask(KorvaneClientAPI::Nudge, {.targetUserId = GetUserId()},
                                         {.refusals = {{Error::TARGET_NOT_FRIEND_ERROR, "PROFILE_NUDGE_STRANGER"},
                                                       {Error::COOLTIME_NOT_YET_ERROR, "PROFILE_NUDGE_AGAIN"}},
                                          .apply = [id = GetUserId()](const auto&) { KeepNudgedUser(id); }});
        // Looks at the nudged users again, where KeepNudgedUser has put the id, and so hides the
        // button. It comes before the return, so the buttons are also brought up to date after a
        // refusal.
        Update();
        if (!answer) co_return;
        SendAE("client_nudge", {{"target_user_id", GetUserId()}});
        GlobalErrorHandler::OpenAlertPopup("PROFILE_NUDGE_SENT");
    }

    bool isAsked = false, isInvited = false;  // since it was opened
};
DESCRIBE(ProfileContacts, View)

}
