/*
 * Shows a row of reward cells, one for each day, and a larger view of a single reward above it.
 * SetUp marks the past days and shows today's reward. The first press of the button or of back
 * marks today as collected and turns the view to tomorrow, and the next one closes the popup.
 * Where there is no tomorrow, the first press closes it.
 */
#include "shop/ShopWords.h"
#include "views/rewards/RewardCell.h"

namespace Korvane::Shopping {

// The days of its "dailyDeliveryBB" in a row, and above them today's reward, then tomorrow's.
class PopupDailyDeliveryController : public PopupView {
    OBJECT(PopupDailyDeliveryController)

    // Today's is collected.
    void UpdateTodayValues() { ShowDay(nextClaimRewardIdx - 1, Day::Got); }
    void ChangeState() {
        UpdateStaticValue(nextClaimRewardIdx, "POPUP_DAILY_DELIVERY_TOMORROW");
        SetGlobalText("Button Collect/Text", "POPUP_DAILY_DELIVERY_TOMORROW_BUTTON_TEXT");
        ShowDay(nextClaimRewardIdx, Day::Shown);
    }

protected:
    void SetUp() override {
        rewardList = Read<BlackboardList>("dailyDeliveryBB/rewardList");
        nextClaimRewardIdx = Read<int>("dailyDeliveryBB/nextClaimRewardIdx");
        existTomorrow = ItemAt(rewardList, nextClaimRewardIdx);
        const auto claimed = Read<List<int>>("dailyDeliveryBB/claimedRewardIdxList", {});
        for (int day = 0; day < std::ssize(rewardList); ++day) {
            days.push_back(Element::Of(MetaIconUtils::MakeDailyListCellObject(day, Find("Daily Layout").GetObject())));
            // The index counts from 0 and points at tomorrow. With nextClaimRewardIdx 3, days 0
            // and 1 are past and become Got or Missed, day 2 is today's, and day 3 is left as its
            // cell was made.
            if (day + 1 < nextClaimRewardIdx) ShowDay(day, claimed.Contains(day) ? Day::Got : Day::Missed);
        }
        ShowDay(nextClaimRewardIdx - 1, Day::Shown);
        UpdateStaticValue(nextClaimRewardIdx - 1, "POPUP_DAILY_DELIVERY_TODAY");
        OnClick("Button Collect", &PopupDailyDeliveryController::GoOn);
    }
    void OnBack() override { GoOn(); }

private:
    enum class Day { Shown, Got, Missed };

    void GoOn() {
        // The exchange lets the step to tomorrow happen once: it hands out the old value and
        // leaves false, so the next call closes.
        if (!std::exchange(existTomorrow, false)) return Close();
        UpdateTodayValues();
        ChangeState();
    }

    void ShowDay(int day, Day state) {
        // Callers pass the index unchecked. It is -1 for today when nextClaimRewardIdx is 0, and
        // may lie past the last day.
        if (day < 0 || day >= std::ssize(days)) return;
        days[day].Find("Highlight").SetActive(state == Day::Shown);
        days[day].Find("Get").SetActive(state == Day::Got);
        days[day].Find("Miss").SetActive(state == Day::Missed);
    }

    void UpdateStaticValue(int day, const char* whenKey) {
        Blackboard* const reward = ItemAt(rewardList, day);
        SetActive("Reward", reward);
        if (!reward) return;
        SetGlobalText("Reward/Text When", whenKey);
        // The icons of the reward shown before have to go, as the same area is filled again for
        // tomorrow.
        for (const Element& image : Find("Reward/Icon Area").GetChildren()) Destroy(image.GetObject());
        MetaCommonRewardUtils::CommonRewardResultSetter({Find("Reward/Icon Area"), Find("Reward/Text")},
                                                        {.reward = reward, .isInbox = true});
        Find("Reward").Get<Animator>()->SetTrigger("Bump");
    }

    BlackboardList rewardList;
    std::vector<Element> days;
    int nextClaimRewardIdx = 0;
    bool existTomorrow = false;
};
DESCRIBE(PopupDailyDeliveryController, PopupView, OPERATIONS(UpdateTodayValues, ChangeState))

}
