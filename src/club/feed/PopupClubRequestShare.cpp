// The player asks his club for a piece of the collecting game.

#include "club/ClubRowList.h"
#include "state/Lists.h"
#include "views/Performing.h"
#include "views/PopupView.h"

namespace Korvane {

using BlackboardQueryUtils::ReadValue;

class ClubRequestShareItem : public ClubRow {
    OBJECT(ClubRequestShareItem)

    void UpdateCellData() override {
        Perform(*this, "UpdateClubShareItem",
                {{"itemInfoBB", GetRecord("shareItemInfo")},
                 {"eventType", Read<ClientModels::EventInfoType>("eventInfoType")}});
    }

protected:
    void SetUp() override {
        OnEvent("OnRequest", [this] {
            EventSender::SendCalleeCallback(sceneObject, {"OnRequest", 0, Read<int>("saveAsRequestItemID")});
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
    void Refresh() { Fill(caller ? GetSource("response/clubShareInfo/pieceList") : BlackboardList()); }
    void RemoveItemFromID(int pieceId) { RemoveRowWith("pieceId", pieceId); }

protected:
    void InitSlotItem(Blackboard* record, Blackboard* row) const override {
        using BlackboardUtils::SetOrCreateValue;
        SetOrCreateValue(row, "shareItemInfo", record);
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
        co_await Request(this, "RequestClubShareItemList");
        if (!Read<bool>("saveAsIsSuccess")) co_return CloseWith(Read<bool>("saveAsIsRefreshFeed"));
        Find("List").Get<Recycling_ClubRequestShare>()->SetOwner(sceneObject);
    }

    Routine RequestPiece(int pieceId) {
        Find("List").Get<Recycling_ClubRequestShare>()->RemoveAll();  // the answer takes the place of its records
        co_await Request(this, "RequestClubShareItemRequest",
                         {{"requestItemID", pieceId}, {"requestType", "newsfeed"}});
        CloseWith(Read<bool>("saveAsSuccess"));
    }
};
DESCRIBE(PopupClubRequestShareController, PopupView)

}
