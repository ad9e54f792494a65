// The two windows in which clubs are seen.

#include "analytics/BiEventUtils.h"
#include "app/messages/IAMRouter.h"
#include "app/objects/MetaObjectUtils.h"
#include "club/Club.h"
#include "net/KorvaneClientAPI.h"
#include "state/social/ClubMembership.h"
#include "views/PopupView.h"
#include "wire/enums/Social.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"

namespace Korvane {

// PopupClubMemberController hands these three values on to the club's contents, where
// ClubJoinButton compares "buttonFromType" with "FROM_INVITE".
SceneObject* OpenClub(int64_t clubId, SceneObject* caller, const ClubVisit& visit) {
    return MetaPopupUtils::OpenPopup("Popup Club Member Scene", caller,
                                     {{"clubID", clubId},
                                      {"buttonFromType", visit.fromInvite ? "FROM_INVITE" : ""},
                                      {"joinContextID", visit.contextID}});
}

// The player's own club or, while he has none, the search for one.
class ClubSceneController : public PopupView {
    OBJECT(ClubSceneController)

protected:
    void SetUp() override {
        // All four lead to one method, which reads the membership itself, so it doesn't matter
        // which event came or whether two come for one change.
        for (const char* const change :
             {"OnEnterMyClub", "OnClubRequestAccepted", "OnLeaveClubSuccess", "OnRemovedClub"})
            OnMetaEvent(change, &ClubSceneController::FollowMembership);
        OnMetaEvent("OnEnterMetaGameFromClub", &ClubSceneController::Close);
        SendAE("client_club_enter", {{"type", "lobby"}});
        Begin();
    }
    void OnClose() override {
        EventSender::SendGlobalMetaEvent({"OnRefreshClubBadge"});
        IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::CLOSE_CLUB);
    }

private:
    // A waiting request may have been decided in the meantime, so the status is asked for first.
    // Otherwise a player already accepted could be shown the search for a club.
    Routine Begin() {
        using ClientModels::UserClubState;
        if (Read<UserClubState>("/userClubStateInfo/userClubState", {}) == UserClubState::REQUESTED)
            co_await Ask(KorvaneClientAPI::UserClubStatusRequest, {},
                         {.apply = BlackboardQueryUtils::UpdateClubStatus});
        FollowMembership();
    }

    void FollowMembership() {
        const int64_t clubId = BlackboardQueryUtils::GetMyClubId();
        // The test of "shown" lets the first call through: without a club both ids are 0, and the
        // search still has to be made. Later calls with the same id leave the contents alone.
        if (shown && clubId == shownClubId) return;
        if (shown) shown->SetActive(false);  // which ends its routines at once
        Destroy(shown);
        shownClubId = clubId;
        shown = MetaObjectUtils::MakePrefab(clubId > 0 ? "Club Contents" : "Club Finder", Find("Area").GetObject());
        Element::Of(shown).SetValue("clubID", clubId);
    }

    Ref<SceneObject> shown;
    int64_t shownClubId = 0;
};
DESCRIBE(ClubSceneController, PopupView)

// The club of its "clubID", as a visitor sees it.
class PopupClubMemberController : public PopupView {
    OBJECT(PopupClubMemberController)

    void TrophiesTabInit() { InitProperty(); }

protected:
    void SetUp() override {
        // The contents have a board of their own, so what OpenClub wrote on the popup's is copied
        // over. "isPopup" makes it a visit, which for one thing keeps OpenClubEntryPopupsCoroutine
        // from greeting the player.
        const Element contents = Element::Of(MetaObjectUtils::MakePrefab("Club Contents", Find("Area").GetObject()));
        contents.SetValue("isPopup", true);
        contents.SetValue("clubID", Read<int64_t>("clubID"));
        contents.SetValue("buttonFromType", Read<std::string>("buttonFromType", ""));
        contents.SetValue("_biContextID", Read<std::string>("joinContextID", ""));
        // A change of membership ends the visit. If the club window is open, it follows the same
        // events and shows the player's own club.
        for (const char* const end : {"OnEnterMyClub", "OnClubRequestAccepted", "OnRemovedClub"})
            OnMetaEvent(end, &PopupClubMemberController::Close);
    }
};
DESCRIBE(PopupClubMemberController, PopupView, OPERATIONS(TrophiesTabInit))

}
