#include "core/text/StringTableUtils.h"
#include "meta/season_pass/SeasonPass.h"
#include "meta/season_pass/SeasonPassStep.h"
#include "state/Screens.h"
#include "state/games/Bets.h"
#include "state/metagames/MetaGameUtils.h"
#include "views/metagames/MetaGameButton.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using StringTableUtils::GetGlobalText;

// The button of a season pass. By turns it shows its own emoji and what the next level brings. Beside a machine it
// fills its gauge with what a spin has earned, level by level, and tells what a new bet is worth.
class SeasonPassButton : public MetaGameButton {
    OBJECT(SeasonPassButton)

    float iconWaitTime = 3, iconRewardWaitTime = 7;  // for which its emoji, and each reward, stays

    void OnEnable() override {
        MetaGameButton::OnEnable();
        TakeTurns();
    }

protected:
    void SetUp() override {
        MetaGameButton::SetUp();
        OnMetaEvent("OnVivoDizuPointRefresh", &SeasonPassButton::UpdateMetaItemInfo);
        Find("Emoji").SetWebImage(ReadValue<std::string>(
            GetPass().getBoard(), IsCommonMetaGame(game) ? "pointIconImageUrl" : "tabIconImageUrl"));
        if (IsIngame() && IsCommonMetaGame(game))
            OnEvent("OnCreditEvent", "UpdatedTotalBetCredit", &SeasonPassButton::TellWorthOfBet);
    }

    void OnArriveEarningMetaGameItem() override {
        const auto earned = Read<int64_t>("earningItemInfo/earnPoint", 0);
        SetActive("Get Point Text", earned > 0);
        SetGlobalText("Get Point Text", "EPIC_PASS_GET_POINT_TEXT", earned);
        MetaGameButton::OnArriveEarningMetaGameItem();
    }
    void FinishItemEarning() override {
        SetActive("Get Point Text", false);
        SeasonPassUtils::BackUpInfo(GetPass().getBoard());
        MetaGameButton::FinishItemEarning();
    }

    // The other pass names its points in a balloon.
    std::optional<BetWorth> GetBetWorth() const override {
        if (IsCommonMetaGame(game) || !IsWorthTelling()) return {};
        Blackboard* const tier = GetTier();
        return BetWorth{tier ? static_cast<float>(ReadValue<int>(tier, "gaugeLevel")) : 0, DescribeBet()};
    }

private:
    const SeasonPass& GetPass() const { return SeasonPass::Of(game); }

    Routine TakeTurns() {
        co_await NextFrame();                                // until it is set up
        if (IsIngame()) SetActive("Get Point Text", false);  // of a gain that was broken off
        for (int turn = 0;; ++turn) {
            const BlackboardList rewards = GetPass().GetInfo().nextRewards;
            const int shown = turn % (static_cast<int>(rewards.size()) + 1) - 1;
            SetActive("Emoji", shown < 0);
            SetActive("Reward", shown >= 0);
            if (shown >= 0) ShowSeasonPassReward(Find("Reward"), rewards[shown]);
            co_await Seconds(shown < 0 ? iconWaitTime : iconRewardWaitTime);
        }
    }

    bool IsWorthTelling() const {
        return GetMinEligibleBet(game) > 0 && !GetPass().GetInfo().IsMaxLevel() &&
               !MetaGameUtils::IsMetaGameLevelLocked();
    }
    BlackboardList GetTiers() const { return ReadValue<BlackboardList>(GetPass().getBoard(), GetPass().betListKey); }
    Blackboard* GetTier() const { return SeasonPassUtils::GetBetTier(GetTiers(), GetTotalBet()); }

    void TellWorthOfBet() {
        if (!sceneObject->IsActiveInScene() || !IsWorthTelling()) return;  // the change may have closed the group
        balloon.Stop();
        balloon = ShowBalloon(DescribeBet());
    }

    std::string DescribeBet() const {
        Blackboard* const tier = GetTier();
        if (!tier) return GetGlobalText("EPIC_PASS_ALWAYS_IN_GAME_INACTIVE_TEXT", {GetMinEligibleBet(game)});
        int64_t ofBigWin = 0;
        for (Blackboard* const win : ReadValue<BlackboardList>(tier, "bigWinPointInfo"))
            ofBigWin = std::max(ofBigWin, ReadValue<int64_t>(win, "point"));
        return IsCommonMetaGame(game)
                   ? GetGlobalText("EPIC_PASS_SPEECH_BALLOON_POINT_TEXT", {ReadValue<int64_t>(tier, "point"), ofBigWin})
                   : GetGlobalText(
                         "EPIC_PASS_ALWAYS_IN_GAME_ACTIVE_TEXT",
                         {ReadValue<int>(tier, "gaugeLevel"), ReadValue<int>(GetTiers().back(), "gaugeLevel")});
    }

    Routine balloon;
};
DESCRIBE(SeasonPassButton, MetaGameButton, FIELDS(iconWaitTime, iconRewardWaitTime))

}
