/*
 * Sends the player to the game and room that an invitation names. PlayFriendInvite chooses the
 * way: outside of a game it opens the popup, whose button enters at once, and within one it shows
 * the toast and leaves the entering to GoAfterTurn. Both build the same request with WayOf.
 */
#include "app/requests/GameEntry.h"
#include "social/kudos/KudoData.h"
#include "state/Screens.h"
#include "state/games/EarlyAccess.h"
#include "views/PopupView.h"
#include "views/icons/MetaIconUtils.h"
#include "views/icons/ProfilePicture.h"

// A friend asks the player to his machine: by a toast at another machine, and by a popup in the lobby.
namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

EnterGame WayOf(Blackboard* invitation) {
    const int gameId = ReadValue<int>(invitation, "gameId");
    return {.gameId = gameId,
            .enterType = "EnterGame",
            .fromType = "invite",
            .targetRoomId = ReadValue<std::string>(invitation, "roomId"),
            .isEarlyAccess = GetEarlyAccessSlotInfo(gameId) != nullptr};
}

// What he has staked is played out first, while other toasts go on.
Routine GoAfterTurn(Ref<KudoData>, EnterGame way) {
    while (IsSpin()) co_await NextFrame();
    // He may have left the game during the wait, and then isn't taken along.
    if (IsIngame()) GoIntoGame(way);
}

}

Routine PlayFriendInvite(Ref<KudoData> kudo) {
    KudoController& toast = kudo->Toast();
    const Ref feed = kudo->GetFeeds()[0];
    const int gameId = ReadValue<int>(feed, "gameId");
    // Reported ahead of the checks below, and so also for an invitation that is then dropped.
    kudo->SendBiKudo("trigger", feed);
    if (!IsGameOpen(gameId)) co_return;
    if (!IsIngame()) {
        co_await toast.ShowPopup("Popup Invited at lobby Scene", {{"inviteInfo", feed}});
        co_return kudo->SendBiKudo("click", feed);
    }
    // He is in that room already.
    if (ReadValue<std::string>(feed, "roomId") == StateValue<std::string>{"./room/roomId"}()) co_return;

    toast.SetProfile(0, feed);
    toast.MakeSlotThumbnailIcon(gameId);
    toast.SetFlexibleText("FEED_INVITE_TEXT", NameInFeed(*feed), gameId);
    toast.SetButtonText("BUTTON_ACCEPT");
    toast.ActiveAnimator();
    const bool follows = co_await toast.WaitForAnswer() == KudoController::Answer::Accept;
    if (follows) kudo->SendBiKudo("click", feed);
    co_await toast.DisappearCoroutine();
    // Not awaited: the turn of this toast ends here, while the routine may still wait for a spin
    // to end.
    if (follows) kudo->following = GoAfterTurn(kudo, WayOf(feed));
}

// Gets the invitation as "inviteInfo", the key under which PlayFriendInvite hands it to ShowPopup.
class PopupInvitedAtLobbyController : public PopupView {
    OBJECT(PopupInvitedAtLobbyController)

protected:
    void SetUp() override {
        const auto invitation = Read<Ref<Blackboard>>("inviteInfo");
        const int gameId = Read<int>("inviteInfo/gameId");
        Find("Profile").Get<ProfilePicture>()->Show(invitation);
        MetaIconUtils::MakeSlotThumbnailIconObject(gameId, Find("Thumbnail Area").GetObject());
        SetGlobalText("Text", "FEED_INVITE_TEXT", NameInFeed(*invitation), gameId);
        OnClick("Button Join", [this, invitation] {
            // A second press while it closes must not enter twice.
            if (IsClosed()) return;
            GoIntoGame(WayOf(invitation));
            Close();
        });
    }
};
DESCRIBE(PopupInvitedAtLobbyController, PopupView)

}
