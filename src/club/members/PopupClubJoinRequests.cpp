// The players who ask to join, as a leader answers them.

#include "app/requests/ClubRequests.h"
#include "club/ClubRowList.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/PlayerText.h"
#include "net/KorvaneClientAPI.h"
#include "state/StateValue.h"
#include "views/PopupView.h"
#include "views/Profiles.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"

namespace Korvane {

// One player's request. A button only asks the server; the row goes when the list hears
// "OnRemoveClubJoinRequest", so the row never removes itself.
class ClubRequestCellController : public ClubRow {
    OBJECT(ClubRequestCellController)

    void UpdateCellData() override {
        ShowBackground();
        ShowPicture("requestInfo");
        SetText("Text Name", AsLetters(Read<std::string>("requestInfo/name")));
        SetGlobalText("Text Level", "CLUB_REQUEST_LEVEL", Read<int>("requestInfo/level"));
    }

protected:
    void SetUp() override {
        // The empty path makes the row itself the button, beside its two inner ones.
        OnClick("", [this] { OpenProfile(Read<std::string>("requestInfo/userId"), sceneObject, "club"); });
        OnClick("Button Accept", [this] { Answer(KorvaneClientAPI::ClubJoinRequestAccept, ClubRequests::ACCEPTING); });
        OnClick("Button Decline",
                [this] { Answer(KorvaneClientAPI::ClubJoinRequestDecline, ClubRequests::DECLINING); });
    }

private:
    void Answer(auto endpoint, ClubRequests::Refusals refusals) {
        // Copied before the wait, so that the event names the player who was answered even if the
        // row shows another one by then.
        const auto userId = Read<std::string>("requestInfo/userId");
        Settle(GetList(), userId,
               Ask(endpoint, {.clubId = Read<int64_t>("clubID"), .targetUserId = userId}, {.refusals = refusals}));
    }
    // Static, so it touches nothing of the row after the wait. The list is not read, but as a
    // parameter it is held in the coroutine until that ends.
    static Routine Settle([[maybe_unused]] Ref<View> list, std::string userId, auto asking) {
        const auto answer = co_await asking;
        // A refusal that settles the request removes the row just as a success does. After any
        // other failure the row stays and can be answered again.
        if (answer || ClubRequests::IsSettledBy(answer.error.errorCode))
            EventSender::SendGlobalMetaEvent({"OnRemoveClubJoinRequest", 0, userId});
    }
};
DESCRIBE(ClubRequestCellController, ClubRow)

class DynamicScrollClubRequestListCreator : public ClubRowList {
    OBJECT(DynamicScrollClubRequestListCreator)

    std::vector<Element> allButtons;  // that answer all at once

    void RefreshList() { Fill(GetSource("clubJoinRequestsResponse/clubRequests")); }
    // Takes away the row only. Unlike the member list, this one does not trim the response, so the
    // returned index is not needed.
    void RemoveClubJoinRequest(std::string userId) { RemoveRowWith("userId", userId); }
    void RemoveAllRequest() { RemoveAll(); }

protected:
    void SetUp() override {
        OnMetaEvent("OnRemoveClubJoinRequest",
                    [this](const EventData& event) { RemoveClubJoinRequest(event.value.To<std::string>()); });
        OnMetaEvent("OnRemoveAllRequest", &DynamicScrollClubRequestListCreator::RemoveAllRequest);
    }

    void InitSlotItem(Blackboard* record, Blackboard* row) const override {
        BlackboardUtils::SetOrCreateValue(row, "requestInfo", record);
        // The rows need the club's id because Answer sends it along with the user's.
        BlackboardUtils::SetOrCreateValue(
            row, "clubID", BlackboardUtils::FindValue<int64_t>(Agent(), "clubJoinRequestsResponse/clubId"));
    }

    // The buttons for all follow whether any row is left. When the last one goes, the flag for new
    // things on the club badge is cleared too.
    void OnCountChanged() override {
        for (const Element& button : allButtons) button.SetBool(!records.empty());
        if (records.empty()) BlackboardQueryUtils::StateValue<bool>{"/clubBadgeInfo/newStuffExists"}.Set(false);
    }
};
DESCRIBE(DynamicScrollClubRequestListCreator, ClubRowList,
         OPERATIONS(RefreshList, RemoveClubJoinRequest, RemoveAllRequest))

class PopupClubJoinRequestsController : public PopupView {
    OBJECT(PopupClubJoinRequestsController)

protected:
    void SetUp() override {
        OnClick("Button Accept All", &PopupClubJoinRequestsController::AcceptAll);
        OnClick("Button Decline All", &PopupClubJoinRequestsController::DeclineAll);
        Load();
    }

private:
    Routine Load() {
        const auto answer = co_await Ask(KorvaneClientAPI::ClubJoinRequestList, {.clubId = Read<int64_t>("clubID")},
                                         {.refusals = ClubRequests::READING_REQUESTS});
        // Written under the name that RefreshList and InitSlotItem read. After a refusal nothing
        // is written, yet the list is still set up and filled from what the board holds.
        if (answer) ClientAPI2Blackboard::SerializeChild(&Board(), "clubJoinRequestsResponse", *answer);
        const auto list = Find("List").Get<DynamicScrollClubRequestListCreator>();
        list->caller = sceneObject;
        // Set before RefreshList, because OnCountChanged goes through these buttons and would find
        // none.
        list->allButtons = {Find("Button Accept All"), Find("Button Decline All")};
        list->RefreshList();
    }

    Routine AcceptAll() {
        const auto answer =
            co_await Ask(KorvaneClientAPI::ClubJoinRequestAcceptAll, {.clubId = Read<int64_t>("clubID")},
                         {.refusals = ClubRequests::ACCEPTING, .apply = ClubRequests::TellVacancies});
        // An answer alone is not enough here: it must also report success, or the rows stay.
        // DeclineAll takes any answer as done. Without an answer, both go by whether the error
        // settles the matter.
        RemoveAllIf(answer ? answer->success : ClubRequests::IsSettledBy(answer.error.errorCode));
    }
    Routine DeclineAll() {
        const auto answer = co_await Ask(KorvaneClientAPI::ClubJoinRequestDeclineAll,
                                         {.clubId = Read<int64_t>("clubID")}, {.refusals = ClubRequests::DECLINING});
        RemoveAllIf(answer || ClubRequests::IsSettledBy(answer.error.errorCode));
    }
    // The list empties itself on this event, as it does for single rows, so the popup keeps no
    // pointer to it.
    static void RemoveAllIf(bool isSettled) {
        if (isSettled) EventSender::SendGlobalMetaEvent({"OnRemoveAllRequest"});
    }
};
DESCRIBE(PopupClubJoinRequestsController, PopupView)

}
