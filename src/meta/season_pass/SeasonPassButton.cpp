#include "core/text/StringTableUtils.h"
#include "meta/season_pass/SeasonPass.h"
#include "meta/season_pass/SeasonPassStep.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Screens.h"
#include "state/games/Bets.h"
#include "state/metagames/MetaGameUtils.h"
#include "views/effects/ProgressEffect.h"
#include "views/metagames/MetaGameButton.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using StringTableUtils::GetGlobalText;

// The button of a season pass. By turns it shows its own emoji and what the next level brings. Beside a machine it
// fills its gauge with what a spin has earned, level by level, and tells what a new bet is worth.
class SeasonPassButton : public MetaGameButton {
    OBJECT(SeasonPassButton)

    float iconWaitTime = 3, iconRewardWaitTime = 7;  // for which its emoji, and each reward, stays
    float levelUpEffectTime = 0.6f;                  // for which the gauge stays full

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
        if (IsIngame()) OnEvent("OnCreditEvent", "UpdatedTotalBetCredit", &SeasonPassButton::TellWorthOfBet);
    }

    void OnArriveEarningMetaGameItem() override { ShowGain(); }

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

    Routine ShowGain() {
        const SeasonPassInfo pass = GetPass().GetInfo();
        const int64_t earned = Read<int64_t>("earningItemInfo/earnPoint", 0);
        if (earned > 0 && pass.before.number < pass.maxLevel) {
            GSManager::Play("VivoDizuAlways_GetPoint");
            SetActive("Get Point Text", true);
            SetGlobalText("Get Point Text", "EPIC_PASS_GET_POINT_TEXT", earned);
            const float from = pass.GetFill(pass.before), to = pass.GetFill(pass.now);
            const int fills = pass.CountFills();
            co_await MetaContextElementUtils::IncreaseProgressEffect(
                Ref<ContextElement>(Find("Gauge")),
                {.fromDelta = from,
                 .toDelta = to,
                 .overflow = fills,
                 .increaseEffectTime = GetIncreaseEffectTime(to - from + static_cast<float>(fills)),
                 .resetDelay = levelUpEffectTime,
                 .resetCallback = [](int) { GSManager::Play("VivoDizuAlways_LevelUp"); }});
            SetActive("Get Point Text", false);
            SeasonPassUtils::BackUpInfo(GetPass().getBoard());
        }
        FinishItemEarning();
    }
    // Half a second for half a level, and up to four for more.
    static float GetIncreaseEffectTime(float levels) {
        return 0.5f + 3.5f * std::clamp((levels - 0.5f) / 2, 0.0f, 1.0f);
    }

    void TellWorthOfBet() {
        if (!sceneObject->IsActiveInScene()) return;  // the change has closed the group
        if (GetMinEligibleBet(game) < 1 || GetPass().GetInfo().IsMaxLevel()) return;
        if (MetaGameUtils::IsMetaGameLevelLocked()) return;
        balloon.Stop();
        balloon = ShowBalloon(DescribeBet());
    }

    std::string DescribeBet() const {
        const auto tiers = ReadValue<BlackboardList>(GetPass().getBoard(), GetPass().betListKey);
        Blackboard* const tier = SeasonPassUtils::GetBetTier(tiers, GetTotalBet());
        if (!tier) return GetGlobalText("EPIC_PASS_ALWAYS_IN_GAME_INACTIVE_TEXT", {GetMinEligibleBet(game)});
        int64_t ofBigWin = 0;
        for (Blackboard* const win : ReadValue<BlackboardList>(tier, "bigWinPointInfo"))
            ofBigWin = std::max(ofBigWin, ReadValue<int64_t>(win, "point"));
        return IsCommonMetaGame(game)
                   ? GetGlobalText("EPIC_PASS_SPEECH_BALLOON_POINT_TEXT", {ReadValue<int64_t>(tier, "point"), ofBigWin})
                   : GetGlobalText("EPIC_PASS_ALWAYS_IN_GAME_ACTIVE_TEXT",
                                   {ReadValue<int>(tier, "gaugeLevel"), ReadValue<int>(tiers.back(), "gaugeLevel")});
    }

    Routine balloon;
};
DESCRIBE(SeasonPassButton, MetaGameButton, FIELDS(iconWaitTime, iconRewardWaitTime, levelUpEffectTime))

}
