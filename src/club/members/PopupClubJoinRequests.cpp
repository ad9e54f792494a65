// The players who ask to join, as a leader answers them.

#include "club/ClubRowList.h"
#include "core/text/PlayerText.h"
#include "state/StateValue.h"
#include "views/Performing.h"
#include "views/PopupView.h"
#include "views/Profiles.h"

namespace Korvane {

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
        OnClick("", [this] { OpenProfile(Read<std::string>("requestInfo/userId"), sceneObject, "club"); });
        OnClick("Button Accept", [this] { Answer("RequestClubJoinAccept"); });
        OnClick("Button Decline", [this] { Answer("RequestClubJoinDecline"); });
    }

private:
    Routine Answer(std::string task) {
        co_await Request(this, task, {{"requestUserInfoBB", GetRecord("requestInfo")}});
        if (Read<bool>("isSuccess"))
            EventSender::SendGlobalMetaEvent({"OnRemoveClubJoinRequest", 0, Read<std::string>("saveTargetUserID")});
    }
};
DESCRIBE(ClubRequestCellController, ClubRow)

class DynamicScrollClubRequestListCreator : public ClubRowList {
    OBJECT(DynamicScrollClubRequestListCreator)

    std::vector<Element> allButtons;  // that answer all at once

    void RefreshList() { Fill(GetSource("clubJoinRequestsResponse/clubRequests")); }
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
        BlackboardUtils::SetOrCreateValue(
            row, "clubID", BlackboardUtils::FindValue<int64_t>(Agent(), "clubJoinRequestsResponse/clubId"));
    }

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
        OnClick("Button Accept All", [this] { AnswerAll("RequestClubJoinAcceptAll"); });
        OnClick("Button Decline All", [this] { AnswerAll("RequestClubJoinDeclineAll"); });
        Load();
    }

private:
    Routine Load() {
        co_await Request(this, "RequestClubJoinRequests");
        const auto list = Find("List").Get<DynamicScrollClubRequestListCreator>();
        list->caller = sceneObject;
        list->allButtons = {Find("Button Accept All"), Find("Button Decline All")};
        list->RefreshList();
    }

    Routine AnswerAll(std::string task) {
        co_await Request(this, task);
        if (Read<bool>("isSuccess")) EventSender::SendGlobalMetaEvent({"OnRemoveAllRequest"});
    }
};
DESCRIBE(PopupClubJoinRequestsController, PopupView)

}
