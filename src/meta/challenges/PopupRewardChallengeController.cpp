/*
 * Fills the popup from the claim's response on the blackboard, and on collecting goes through the
 * same rewards again to open the card packs one after the other. Going back clicks the collect
 * button, so both ways out run the one routine that opens the packs, refreshes the credit and then
 * closes.
 */
#include "core/text/StringTableUtils.h"
#include "state/Lists.h"
#include "state/challenges/ChallengeTexts.h"
#include "state/rules/NumberUtils.h"
#include "views/PopupView.h"
#include "views/icons/MetaIconUtils.h"
#include "views/rewards/RewardPopups.h"
#include "wire/messages/Event.h"
#include "wire/messages/Reward.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::ChallengeType;
using ClientModels::RewardType;

// What a claimed challenge has paid. The player has it already; packs of cards are opened when he goes on.
class PopupRewardChallengeController : public PopupView {
    OBJECT(PopupRewardChallengeController)

protected:
    void SetUp() override {
        const auto type = Read<ChallengeType>("challengeType");
        const auto rewards = Read<BlackboardList>("claimResponse/rewardResultList", {});
        MetaIconUtils::MakeChallengeImageIcon(type, {sceneObject, "Anchor/Picture/Image Area"});
        SetGlobalText("Title Area/Text", "POPUP_CHALLENGE_REWARD_TITLE_" + Value(type).Text());
        SetGlobalText("Text Reward", "POPUP_CHALLENGE_REWARD_TEXT",
                      GetChallengeInfoRewardResultText(rewards, NumberUtils::GetGlobalDenominator(), false));
        const auto multiplier = Read<double>("claimResponse/multiplier", 1);
        // A response without a multiplier counts as 1 and hides the tag. With 1.5 the tag shows,
        // except for the type EVENT, which goes without it whatever the multiplier.
        const bool isMultiplied = type != ChallengeType::EVENT && multiplier > 1;
        SetActive("Event Tag", isMultiplied);
        if (isMultiplied) SetGlobalText("Event Tag/Text", "TEXT_COMMON_PASSIVE_EVENT_MULTIPLIER", multiplier);
        OnClick("Button Collect", &PopupRewardChallengeController::Collect);
    }
    void OnBack() override { Find("Button Collect").Click(); }

private:
    Routine Collect() {
        Find("Button Collect").SetBool(false);
        for (Blackboard* const reward : Read<BlackboardList>("claimResponse/rewardResultList", {})) {
            const auto type = ReadValue(reward, "rewardType", RewardType::UNKNOWN);
            const bool isPack = type == RewardType::MERGE_CARD_ALBUM_NORMAL_CARD_PACK ||
                                type == RewardType::MERGE_CARD_ALBUM_SELECT_CARD_PACK;
            // Of a credit reward, a pack in the inbox and a pack that isn't there, the loop opens
            // just the last.
            if (!isPack || ReadValue<bool>(reward, "isSentToInbox")) continue;
            // The call below is handed the type but not the reward, so the reward is put on the
            // board first, over that of the turn before.
            Write("response", Ref(reward));
            co_await MetaCommonRewardUtils::RewardResultProcessCoroutine(sceneObject, type, false);
        }
        EventSender::SendGlobalEvent("OnCreditEvent", {"UpdateNaviCredit"});
        Close();
    }
};
DESCRIBE(PopupRewardChallengeController, PopupView)

}
