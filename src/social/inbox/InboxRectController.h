#pragma once

#include "state/inbox/InboxCellData.h"
#include "views/View.h"
#include "views/rewards/RewardPopups.h"

namespace Korvane {

class Recycling_InboxItems;

// Accepts the entries of the inbox, one at a time: until one is through, nothing of the inbox can be pressed. That is
// done here, as a cell may be drawn anew for another entry at any moment. Afterwards the inbox hears
// "RefreshInboxItem", and "ReloadInbox" where the server may have more for it.
class InboxRectController : public View, public IRewardInboxCell {
    OBJECT(InboxRectController)

    Ref<SceneObject> ownerInboxController;
    Ref<Recycling_InboxItems> list;
    Ref<SceneObject> cover;  // takes all input while it is active

    bool IsAcceptable() const { return !cover->IsActive(); }
    void SetRectInteraction(bool isOn);
    // The first entry of that row, and those behind it for as long as its popups send "AcceptNextInboxItem".
    Routine OnAcceptCoroutine(int acceptedRow);

    // For the steps of the entry's kind.
    const InboxCellData& CellData() const { return *cellData; }
    Blackboard* GetResponseInfo() const override { return Read<Ref<Blackboard>>("response", nullptr); }
    bool IsFirstReward() const { return isFirstReward; }
    // False only for a video that the player breaks off: where there is none to watch, he has the reward without.
    Task<bool> InboxItemCheckViewAdCoroutine(ClientModels::InAppMessageTriggerType trigger, std::string contextId);
    using View::GetContextId, View::OpenPopup, View::ShowMessage, View::ShowPopup;

protected:
    void SetUp() override;

private:
    void TakeFirstEntry();
    Routine OnAcceptInboxItemsCoroutine();
    // Whether the entry is gone.
    Task<bool> OnAcceptInboxItemCoroutine();
    Task<std::string> RequestAccept();
    Routine OnAcceptSuccessCoroutine();
    Routine OnAcceptInboxAdBannerCoroutine();
    Routine OnAcceptInboxBannerCoroutine();
    Routine RemoveEntry();
    void OnFinishAccept();
    void OnMakeResultPopup(const EventData& event);

    int row = 0;
    std::optional<InboxCellData> cellData;
    bool isFirstReward = true;
    bool isAuto = false;  // the rest of the group is accepted without a tap
    bool needsReload = false;
};

}
