/*
 * Draws one place of a grid and carries out what its buttons ask. Show keeps the type, id and name
 * of what it was given, and the button handlers work from these, so it has to run before a press
 * can mean anything. Requests are started with the list above the cell and with copies of the id,
 * since the cell may show somebody else by the time the server answers.
 */
#include "social/friends/PlayerCell.h"

#include "app/popup/CommonPopups.h"
#include "app/requests/FriendRequests.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "net/KorvaneClientAPI.h"
#include "social/friends/FacebookInvite.h"
#include "state/social/Club.h"
#include "state/social/Friends.h"
#include "state/social/SuggestedUsers.h"
#include "views/PopupView.h"
#include "views/Profiles.h"
#include "views/icons/ProfilePicture.h"
#include "views/list/RecyclingList.h"
#include "wire/messages/Session.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

using CellType = PlayerCellInfo::Type;

// The icon is the name of an element within the cell, and the caption is a text key that takes the
// place of a name.
struct AddableCell {
    CellType type;
    const char *icon, *caption;
};
constexpr AddableCell ADDABLE_CELLS[] = {{CellType::InviteLink, "Icon Link", "FRIENDS_CELL_INVITE_LINK"},
                                         {CellType::FriendCode, "Icon Code", "FRIENDS_CELL_FRIEND_CODE"},
                                         {CellType::Invite, "Icon Facebook", "FRIENDS_CELL_FACEBOOK"}};

// None has no row here, so a cell without a badge hides all four.
constexpr std::pair<PlayerCellInfo::Badge, const char*> CELL_BADGES[] = {
    {PlayerCellInfo::Badge::Plus, "Badge Plus"},
    {PlayerCellInfo::Badge::Facebook, "Badge Facebook"},
    {PlayerCellInfo::Badge::Club, "Badge Club"},
    {PlayerCellInfo::Badge::Friend, "Badge Friend"}};

}

// The list asks the server: a cell may be given another player at any time, and then its own routines end.
using AskingList = Ref<RecyclingList>;

// From a friend, or from who asks to be one.
static Routine Part(AskingList, auto endpoint, std::string id) {
    using ClientModels::Error;
    const auto forget = [id](const auto&) { FriendRequests::Forget(id); };
    const auto answer =
        co_await Ask(endpoint, {.targetUserId = id}, {.refusals = {{Error::TARGET_NOT_FRIEND_ERROR}}, .apply = forget});
    // The server no longer counts this player as a friend, so the state is brought in line just as
    // after a success. Other failures leave the player where he is.
    if (answer.error.errorCode == Error::TARGET_NOT_FRIEND_ERROR) FriendRequests::Forget(id);
}

// The name is a copy too: the question may stay open while the cell is redrawn for another player.
// Anything but a yes ends here with nothing sent.
static Routine Remove(AskingList list, std::string id, std::string name) {
    const std::string question = StringTableUtils::GetGlobalText("FRIENDS_REMOVE_QUESTION", {name});
    if ((co_await PopupView::AnswerOf(MetaPopupUtils::OpenYesNo(question, nullptr))).To<bool>())
        co_await Part(list, KorvaneClientAPI::FriendRemove, id);
}

static Routine Accept(AskingList, std::string id) {
    const auto accept = [id](const auto&) { FriendRequests::Accept(id); };
    const auto answer = co_await Ask(KorvaneClientAPI::FriendAccept, {.targetUserId = id},
                                     {.refusals = FriendRequests::ACCEPTING, .apply = accept});
    // The request is gone on the server, so it goes here too. After other refusals, such as a full
    // list, it stays and can be tried again.
    if (answer.error.errorCode == ClientModels::Error::NO_FRIEND_REQUEST_INFO_ERROR) FriendRequests::Forget(id);
}

// Wrapped only so that this request, like the others, belongs to the list and not to the cell.
static Routine Add(AskingList, std::string id) { co_await FriendRequests::AskToBeFriend(id); }

PlayerCellInfo PlayerCellInfo::OfFriend(Blackboard* info, Type type) {
    // A Facebook friend who is also in the player's club gets Facebook's badge, as the club is
    // looked at only after this.
    if (ReadValue<ClientModels::FriendType>(info, "type") == ClientModels::FriendType::FACEBOOK)
        return {info, type, Badge::Facebook};
    return {info, type, IsMyClubMember(ReadValue<int64_t>(info, "clubId")) ? Badge::Club : Badge::None};
}

void PlayerCell::SetUp() {
    OnClick("Button Player", &PlayerCell::OnPress);
    OnClick("Button Bottom", &PlayerCell::OnBottomButton);
    OnClick("Button X", &PlayerCell::OnXButton);
}

// The same cell is filled again and again while the list scrolls, so each element is set both on
// and off. One left untouched would still show the player before.
void PlayerCell::Show(const PlayerCellInfo& info) {
    InitProperty();
    cellType = info.cellType;
    userId = ReadValue<std::string>(info.cellInfo, "userId");
    name = AsLetters(ReadValue<std::string>(info.cellInfo, "name"));

    const Element player = Find("Button Player"), note = player.Find("Text Note");
    player.Find("Profile").Get<ProfilePicture>()->Show(info.cellInfo);
    player.Find("Text Name").SetText(name);
    if (info.note.empty()) note.SetGlobalText("FRIENDS_CELL_LEVEL", ReadValue<int>(info.cellInfo, "level"));
    else note.SetText(info.note);
    for (const auto& [badge, element] : CELL_BADGES) player.Find(element).SetActive(badge == info.cellBadgeType);
    // This must follow the setting of the name, which it overwrites with the caption. For a player
    // no type matches, and all three icons are hidden.
    for (const auto& [type, icon, caption] : ADDABLE_CELLS) {
        player.Find(icon).SetActive(type == cellType);
        if (type == cellType) player.Find("Text Name").SetGlobalText(caption);
    }

    // A suggestion or a request gets both buttons, to agree or to turn it away. A friend long
    // absent gets only the X, and the remaining types get neither. The note is hidden for those
    // who ask and for cells without a player.
    const bool asks = cellType == CellType::Suggest || cellType == CellType::Request;
    note.SetActive(info.cellInfo && !asks);
    SetActive("Button X", asks || cellType == CellType::Unfriendable);
    SetActive("Button Bottom", asks);
    if (asks) SetGlobalText("Button Bottom/Text", cellType == CellType::Suggest ? "FRIENDS_ADD" : "BUTTON_ACCEPT");
}

void PlayerCell::OnPress() {
    switch (cellType) {
    case CellType::Invite: return InviteFacebookFriends();
    case CellType::FriendCode: OpenPopup("Popup Add Friend Code Scene"); break;
    case CellType::InviteLink:
        SetFriendInviteLinkVersion();
        OpenPopup("Popup Invite Link Scene");
        break;
    // Whoever is a player, friend or not, opens his profile.
    default: OpenProfile(userId, sceneObject, "friends");
    }
}

void PlayerCell::OnBottomButton() {
    const Ref list = sceneObject->GetAbove<RecyclingList>();
    // The button shows only for requests and suggestions, so what isn't a request is a suggestion.
    if (cellType == CellType::Request) Accept(list, userId);
    else Add(list, userId);
}

// The X turns down a request, removes a friend after a question, or drops a suggestion from the
// state without asking the server.
void PlayerCell::OnXButton() {
    const Ref list = sceneObject->GetAbove<RecyclingList>();
    if (cellType == CellType::Request) {
        Part(list, KorvaneClientAPI::FriendReject, userId);
    } else if (cellType == CellType::Unfriendable) {
        Remove(list, userId, name);
    } else {
        RemoveSuggest(userId);
    }
}

DESCRIBE(PlayerCell, View)

}
