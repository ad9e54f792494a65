// The player asks his club for a piece of the collecting game.

#include "app/requests/AskAsMember.h"
#include "app/requests/ClubRequests.h"
#include "club/ClubRowList.h"
#include "club/feed/NewsExtras.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/metagames/CollectingGame.h"
#include "views/PopupView.h"
#include "wire/enums/Event.h"
#include "wire/messages/Club.h"

namespace Korvane {

using BlackboardQueryUtils::ReadValue;

// One piece that can be asked for. The row draws itself from three values that the list's
// InitSlotItem writes on it: the piece's own record, the type of the event and the name of the
// bundle.
class ClubRequestShareItem : public ClubRow {
    OBJECT(ClubRequestShareItem)

    void UpdateCellData() override {
        // The type comes with the server's answer. For any type but COLLECTING_GAME, UNKNOWN
        // included, null is passed in place of the piece's record.
        const bool isOn =
            Read<ClientModels::EventInfoType>("eventInfoType") == ClientModels::EventInfoType::COLLECTING_GAME;
        ShowPieceToAskFor(Root(), isOn ? GetRecord("shareItemInfo") : nullptr, Read<std::string>("mgBundleName"));
        ShowBackground();
    }

protected:
    void SetUp() override {
        OnClick("Button Request", [this] {
            // The piece is read at the tap and not during SetUp, so it is the one that the row
            // holds by then. The popup's "OnRequest" handler takes its number from the event's
            // value.
            EventSender::SendCalleeCallback(sceneObject, {"OnRequest", 0, Read<int>("shareItemInfo/pieceId")});
        });
    }
};
DESCRIBE(ClubRequestShareItem, ClubRow)

// The pieces in its owner's "response".
class Recycling_ClubRequestShare : public ClubRowList {
    OBJECT(Recycling_ClubRequestShare)

    void SetOwner(Ref<SceneObject> owner) {
        caller = owner;
        Refresh();
    }
    // Until SetOwner has set the caller there is no board to read from, so the list is filled with
    // no rows.
    void Refresh() { Fill(caller ? GetSource("response/clubShareInfo/pieceList") : BlackboardList()); }
    void RemoveItemFromID(int pieceId) { RemoveRowWith("pieceId", pieceId); }

protected:
    void InitSlotItem(Blackboard* record, Blackboard* row) const override {
        using BlackboardUtils::SetOrCreateValue;
        SetOrCreateValue(row, "shareItemInfo", record);
        // The type and the bundle name belong to the popup's board and not to a piece. They are
        // copied to the row so that UpdateCellData finds them beside the record.
        SetOrCreateValue(row, "eventInfoType",
                         ReadValue(Agent(), "response/clubShareInfo/type", ClientModels::EventInfoType::UNKNOWN));
        SetOrCreateValue(row, "mgBundleName", ReadValue<std::string>(Agent(), "mgBundleName"));
    }
};
DESCRIBE(Recycling_ClubRequestShare, ClubRowList, OPERATIONS(SetOwner, Refresh, RemoveItemFromID))

// Needs "clubID", "mgEventID" and "mgBundleName". Closes with true when the news feed has changed.
class PopupClubRequestShareController : public PopupView {
    OBJECT(PopupClubRequestShareController)

protected:
    void SetUp() override {
        OnEvent("OnRequest", [this](const EventData& event) { RequestPiece(event.value.To<int>()); });
        Load();
    }

private:
    Routine Load() {
        const auto answer = co_await Ask(KorvaneClientAPI::RequestClubShareItemList,
                                         {.clubId = Read<int64_t>("clubID"), .metaGameEventId = Read<int>("mgEventID")},
                                         {.refusals = ClubRequests::SHARING});
        // Without the list there is nothing to choose from, so the popup closes. The error decides
        // whether it closes with true.
        if (!answer) co_return CloseWith(ClubRequests::TellIfSharingIsOver(answer.error.errorCode));
        // The answer must be on the board before SetOwner is called, because that fills the list
        // from "response" at once.
        ClientAPI2Blackboard::ReplaceChild(&Board(), "response", *answer);
        Find("List").Get<Recycling_ClubRequestShare>()->SetOwner(sceneObject);
    }

    Routine RequestPiece(int pieceId) {
        const auto rest = [](const ClientModels::ClubShareRequestResponse& answer) {
            BlackboardQueryUtils::SetCollectingGameRequestResetTimestamp(answer.metaGameRequestResetTimestamp);
        };
        const auto answer = co_await AskAsMember(KorvaneClientAPI::RequestClubShareItem,
                                                 {.clubId = Read<int64_t>("clubID"),
                                                  .metaGameEventId = Read<int>("mgEventID"),
                                                  .pieceId = pieceId,
                                                  .requestType = "newsfeed"},
                                                 {.refusals = ClubRequests::ASKING, .apply = rest});
        // The popup closes whether or not the request went through. An accepted one gives true and
        // stops the evaluation there, so TellIfSharingIsOver runs only after a failure and its
        // result is then what the opener gets.
        CloseWith(answer || ClubRequests::TellIfSharingIsOver(answer.error.errorCode));
    }
};
DESCRIBE(PopupClubRequestShareController, PopupView)

}
