/*
 * Shows the daily bingo card and plays the stamping of what the login has won. Fill makes a part
 * for each cell and each prize, hands it the popup's values along with its own, and lets it draw
 * itself on "OnFill". Collect marks the same parts as claimed, sends "OnFill" again, and compares
 * the stamps before and after to find out what is new. The coins then fly from those parts.
 */
#include "analytics/AEUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "blackboard/BlackboardTree.h"
#include "slot/engine/sound/GSManager.h"
#include "state/rewards/Rewards.h"
#include "views/PopupView.h"
#include "views/effects/CoinShower.h"

namespace Korvane {

namespace {

// The card of which each day's login stamps a cell, and which can be looked at later too. Each cell and each prize
// fills itself by its graph.
class DailyBingoPopup : public PopupView {
    OBJECT(DailyBingoPopup)

    static constexpr int SIDE = 5;

    // Once the card's colours are in its blackboard.
    void Fill() {
        AEUtils::SendAE("client_bingo_of_the_month_enter");
        // These two go into the popup's own blackboard before any part is made, because Add copies
        // that blackboard into each part.
        Write("today", Read<int>("/dailyBingoInfo/board/lastCollectIndex"));
        Write("tier", Read<int>("/me/tier"));
        SetGlobalText("Text Days Left", "DAILY_BINGO_DAYS_LEFT_TEXT", Read<std::string>("leftDayColor"),
                      Read<int>("/dailyBingoInfo/board/daysLeft"));
        SetGlobalText("Text Total", "DAILY_BINGO_TOTAL_TEXT", Read<std::string>("totalWinColor"),
                      Read<int64_t>("/dailyBingoInfo/board/totalWorth"));
        auto freeDays = List<int>::Empty();
        int day = 0;
        for (Blackboard* const cell : Read<BlackboardList>("/dailyBingoInfo/board/cells")) {
            // The offset is the number of free cells before this one. If only cell 12 is free,
            // cells 0 to 12 get 0 and cell 13 gets 1.
            Add("Daily Bingo Cell", "Cells",
                {{"cell", Ref(cell)}, {"day", day}, {"dayOffset", static_cast<int>(freeDays.size())}});
            if (cell->GetValue<bool>("free")) freeDays.push_back(day);
            ++day;
        }
        // One for each row.
        day = -1;
        // Each prize gets the index of its row's last cell: from -1 in steps of 5, that is 4, 9,
        // 14, 19, 24. `freeDays` is complete by now.
        for (Blackboard* const reward : Read<BlackboardList>("/dailyBingoInfo/board/bingoRewardList"))
            Add("Daily Bingo Prize", "Prizes", {{"reward", Ref(reward)}, {"day", day += SIDE}, {"freeDays", freeDays}});
        // With nothing to collect the button only closes the card, as Collect does in that case.
        if (Read<BlackboardList>("/dailyBingoInfo/rewardList").empty())
            SetGlobalText("Button Collect/Text", "BUTTON_OK");
    }

protected:
    void SetUp() override { OnClick("Button Collect", &DailyBingoPopup::Collect); }
    void OnBack() override { Collect(); }

private:
    void Add(const char* asset, const char* area, const PopupValues& values) {
        const Ref part = parts.emplace_back(MetaObjectUtils::MakePrefab(asset, Find(area).GetObject()));
        for (const auto& [key, variable] : Board().GetVariables())
            Blackboard::Of(*part)->SetValue(key.Text(), variable->GetValue());
        // After the popup's values, so that a part's own value wins where both have the same key.
        for (const auto& [key, value] : values) Blackboard::Of(*part)->SetValue(key, value);
        EventSender::SendEventOnCompletion(part, {"OnFill"});
    }

    // The login has paid already.
    Routine Collect() {
        const auto rewards = Read<BlackboardList>("/dailyBingoInfo/rewardList");
        if (rewards.empty()) co_return Close();
        const int64_t coins = BlackboardQueryUtils::GetRewardCoin(rewards);
        // The coins have to be summed before this. A further call, such as by the back button
        // during the wait, finds no rewards and closes at once.
        rewards->clear();
        Find("Button Collect").SetBool(false);
        // Has to be taken before the parts learn that they are claimed, or nothing would count as
        // new.
        const auto stampedBefore = GetStamped();
        for (SceneObject* const part : parts) {
            Blackboard::Of(*part)->SetValue("isClaimed", true);
            EventSender::SendEvent(part, {"OnFill"});
        }
        co_await NextFrame();  // they have filled themselves by then
        auto stamped = GetStamped();
        std::erase_if(stamped, [&](const auto& part) { return std::ranges::count(stampedBefore, part) > 0; });
        // A new cell alone gives 1, the short wait and the plain sound; a cell with its prize
        // gives 2, and the longer ones.
        const bool isRowFull = stamped.size() > 1;  // the day's cell, and its row's prize
        GSManager::Play(isRowFull ? "UI_Challenge_Reward" : "UI_Coin_Add");
        if (coins > 0) CoinShower::Start(stamped, CoinShower::Direction::Collect);
        co_await Seconds(isRowFull ? 2.4f : 1.4f);
        Close();
    }
    std::vector<Ref<SceneObject>> GetStamped() const {
        auto stamped = parts;
        // Works on a copy, so `parts` keeps all of them. A part counts as stamped while its
        // "Stamp" child is active.
        std::erase_if(stamped, [](SceneObject* part) { return !Element::Of(part).Find("Stamp").IsActive(); });
        return stamped;
    }

    std::vector<Ref<SceneObject>> parts;
};
DESCRIBE(DailyBingoPopup, PopupView, OPERATIONS(Fill))

}

}
