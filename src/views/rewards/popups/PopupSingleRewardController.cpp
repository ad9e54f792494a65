#include "slot/engine/sound/GSManager.h"
#include "state/rewards/Rewards.h"
#include "views/PopupView.h"
#include "views/rewards/RewardCell.h"

namespace Korvane {

// The one reward of its "response", for the kinds that want a word of how they are used.
class PopupSingleRewardController : public PopupView {
    OBJECT(PopupSingleRewardController)

    std::string spinsKey;  // for a wheel: the text with the spins that were added

protected:
    void SetUp() override {
        const ShownReward shown{Read<Ref<Blackboard>>("response")};
        if (spinsKey.empty())
            MetaCommonRewardUtils::CommonRewardResultSetter({Find("Item/Image Area"), Find("Item/Text"), true}, shown);
        else SetGlobalText("Item/Text", spinsKey, shown.Get("addedSpinCount"));
        OnClick("Button Collect", &PopupView::Close);
        GSManager::Play("UI_Gift_Item");
    }
    void OnBack() override { Close(); }
    void OnClose() override {
        if (Read<bool>("applyEarnValues", false))
            BlackboardQueryUtils::ApplyRewardResult(Read<Ref<Blackboard>>("response"));
    }
};
DESCRIBE(PopupSingleRewardController, PopupView, FIELDS(spinsKey))

}
