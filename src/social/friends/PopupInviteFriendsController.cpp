/*
 * Lets the player pick friends or club members and invite them to his machine. The popup makes one
 * request, keeps the answer on its own board and hands one half of it to the list, depending on
 * the tab. The list turns the users into entries with a restriction and a toggle, and tells the
 * popup through onSelectionChanged whenever the choice may have changed, so that the popup can
 * switch its buttons. Pressing the invite button reads the chosen ids back from the list, sends
 * them and closes the popup.
 */
#include "analytics/SocialEvents.h"
#include "app/requests/FriendRequests.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/PlayerText.h"
#include "net/KorvaneClientAPI.h"
#include "state/Screens.h"
#include "state/games/Games.h"
#include "state/social/IgnoredUsers.h"
#include "state/social/InvitedUsers.h"
#include "views/PopupView.h"
#include "views/icons/ProfilePicture.h"
#include "views/list/RecyclingList.h"
#include "wire/messages/Common.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// Whom the player may ask to his machine: first those who can come, and of each sort first those who are online.
class DynamicScrollInviteFriendCreator : public RecyclingList {
    OBJECT(DynamicScrollInviteFriendCreator)

    Ref<SceneObject> empty;
    // SetUpData, SelectAll and the rows' toggles call this without a check, so the popup sets it
    // before it loads anything.
    Callback<void()> onSelectionChanged;

    // Builds the entries anew, without the blocked users. Toggles start as false, so changing the
    // tab drops the selection made on the other one.
    void SetUpData(const BlackboardList& userList, const List<std::string>& onlineUserList) {
        const std::set<std::string> invited = GetInvitedUsers();
        inviteInfoList.clear();
        for (Blackboard* const user : userList)
            if (const auto id = ReadValue<std::string>(user, "userId"); !IsBlockedUserId(id))
                inviteInfoList.push_back({user, onlineUserList.Contains(id), GetRestriction(user, invited)});
        // False sorts before true, so the order is: can come and online (false, false), can come
        // but offline (false, true), restricted and online (true, false), restricted and offline
        // (true, true). The stable sort keeps the given order within each of the four.
        std::ranges::stable_sort(inviteInfoList, {},
                                 [](const InviteInfo& each) { return std::pair(!each.IsInvitable(), !each.isOnline); });
        empty->SetActive(inviteInfoList.empty());
        SetItems(inviteInfoList.size(), Bind(this, &DynamicScrollInviteFriendCreator::InitCellItem));
        onSelectionChanged();
    }

    bool IsInvitable() const { return std::ranges::any_of(inviteInfoList, &InviteInfo::IsInvitable); }

    void SelectAll() {
        // Sets the toggles of the restricted entries to false, so that their ids can't get into
        // GetSelectedUserIdList.
        for (InviteInfo& each : inviteInfoList) each.toggleValue = each.IsInvitable();
        Redraw();
        onSelectionChanged();
    }

    List<std::string> GetSelectedUserIdList() const {
        auto ids = List<std::string>::Empty();
        for (const InviteInfo& each : inviteInfoList)
            if (each.toggleValue) ids.push_back(ReadValue<std::string>(each.userInfo, "userId"));
        return ids;
    }

private:
    struct InviteInfo {
        // A null key means that nothing keeps the user from coming.
        bool IsInvitable() const { return !stringFormat; }

        Ref<Blackboard> userInfo;
        bool isOnline;
        const char* stringFormat;  // the key of why he can't come
        bool toggleValue = false;
    };

    // The first reason that holds is the one shown: being in the room, then the level, then an
    // earlier invitation. A user below the level who was also invited already gets the level text.
    static const char* GetRestriction(Blackboard* user, const std::set<std::string>& invited) {
        const auto id = ReadValue<std::string>(user, "userId");
        if (FindElement(StateValue<BlackboardList>{"./room/players"}(), "userId", id))
            return "POPUP_INVITE_FRIENDS_INROOM_RESTRICTION";
        if (ReadValue<int>(user, "level") < GetGameMinLevelRestriction(GetIngameID()))
            return "POPUP_INVITE_FRIENDS_LEVEL_RESTRICTION";
        return invited.contains(id) ? "POPUP_INVITE_FRIENDS_ALREADY_INVITE_RESTRICTION" : nullptr;
    }

    // Fills a row for the entry at this index. Rows are reused for other entries, so everything
    // that depends on the entry is set again, and the choice itself lives in inviteInfoList.
    void InitCellItem(SceneObject& object, int index) {
        const InviteInfo& info = inviteInfoList[index];
        const Element row = Element::Of(&object), toggle = row.Find("Toggle");
        row.Find("Profile").Get<ProfilePicture>()->Show(info.userInfo);
        row.Find("Text Name").SetText(AsLetters(ReadValue<std::string>(info.userInfo, "name")));
        row.Find("Text State")
            .SetGlobalText(info.stringFormat ? info.stringFormat
                           : info.isOnline   ? "POPUP_INVITE_FRIENDS_ONLINE"
                                             : "POPUP_INVITE_FRIENDS_OFFLINE");
        // The handler of the row's former entry goes first. Otherwise SetBool below could run it
        // and write this entry's value under the old index.
        toggle.OnClick({});
        toggle.SetActive(info.IsInvitable());
        toggle.SetBool(info.toggleValue);
        toggle.OnClick([list = Ref(this), toggle, index] {
            list->inviteInfoList[index].toggleValue = toggle.GetBool();
            list->onSelectionChanged();
        });
    }

    std::vector<InviteInfo> inviteInfoList;
};
DESCRIBE(DynamicScrollInviteFriendCreator, RecyclingList, FIELDS(empty), OPERATIONS(SelectAll, GetSelectedUserIdList))

// Invites friends, or members of the club, to the machine that the player is at.
class PopupInviteFriendsController : public PopupView {
    OBJECT(PopupInviteFriendsController)

    Ref<DynamicScrollInviteFriendCreator> list;

protected:
    void SetUp() override {
        // Has to be set before Load, whose Show ends in a call of it from SetUpData.
        list->onSelectionChanged = Act<>([this] {
            // Selecting all needs at least one entry that can come, and inviting needs at least
            // one that is chosen.
            Find("Button Select All").SetBool(list->IsInvitable());
            Find("Button Invite").SetBool(!list->GetSelectedUserIdList().empty());
        });
        OnClick("Tabs/Tab Friends", [this] { Show(FRIENDS); });
        OnClick("Tabs/Tab Club", [this] { Show(CLUB_MEMBERS); });
        OnClick("Button Select All", [this] { list->SelectAll(); });
        OnClick("Button Invite", &PopupInviteFriendsController::Invite);
        Load();
    }

private:
    static constexpr int FRIENDS = 0, CLUB_MEMBERS = 1;

    // Without an answer the popup closes. With one, both lists are kept on the popup's board, so
    // changing tabs needs no further request.
    Routine Load() {
        const auto answer = co_await Ask(KorvaneClientAPI::InvitableUserList, {}, {.unlisted = Unlisted::Tell});
        if (!answer) co_return Close();
        ClientAPI2Blackboard::SerializeChild(&Board(), "invitableResponse", *answer);
        Show(type);
    }

    void Show(int whom) {
        // Remembered for Load and Invite. If a tab is clicked before the answer is there, Load
        // shows that tab once it arrives.
        type = whom;
        // The null default is for a tab clicked before Load has stored the answer.
        const auto response = Read<Ref<Blackboard>>("invitableResponse", nullptr);
        list->SetUpData(
            ReadValue<BlackboardList>(response, type == FRIENDS ? "friendList" : "clubMemberList"),
            ReadValue<List<std::string>>(response, type == FRIENDS ? "friendOnlineList" : "clubOnlineList"));
    }

    void Invite() {
        // A further click on a popup that is already closed must not send the invitations again.
        if (IsClosed()) return;
        const List<std::string> selected = list->GetSelectedUserIdList();
        // With nobody chosen, nothing is recorded or sent, and the popup just closes.
        if (!selected.empty()) {
            using ClientModels::InviteType;
            BiEventUtils::SendInvite(selected, type);
            FriendRequests::InviteToMachine(selected, type == FRIENDS ? InviteType::FRIEND : InviteType::CLUB);
        }
        Close();
    }

    int type = FRIENDS;
};
DESCRIBE(PopupInviteFriendsController, PopupView, FIELDS(list))

}
