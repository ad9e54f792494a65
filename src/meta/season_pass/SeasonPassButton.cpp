/*
 * Presents a season pass as a button that alternates between its emoji and the next level's
 * rewards, and beside a machine tells what the current total bet is worth. The data is read from
 * the SeasonPass of the button's game, which is asked to learn it when it is still unknown. A
 * change of the total bet starts a routine that looks up the bet's tier and opens either the
 * points balloon or a text naming the least bet that counts. The start of a turn, or the opening
 * of the event group, stops that routine and hides the points. Gains pass through the hooks of
 * MetaGameButton, to which this adds the points text and a backup of the pass info.
 */
#include "core/text/StringTableUtils.h"
#include "meta/season_pass/SeasonPass.h"
#include "meta/season_pass/SeasonPassStep.h"
#include "state/Screens.h"
#include "state/games/Bets.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MetaGameUtils.h"
#include "views/metagames/MetaGameButton.h"
#include "wire/messages/Season.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using StringTableUtils::GetGlobalText;

// Beside a machine: what each kind of win brings at a new bet. Kinds that bring nothing are left out.
class VivoDizuInfoSpeechBalloonController : public View {
    OBJECT(VivoDizuInfoSpeechBalloonController)

    float displayTime = 3;

    void Show(Blackboard* tier) {
        InitProperty();
        const std::vector<Element> rows = Find("Info Base Area").GetChildren();  // the spin itself, then from BIG on
        ShowPoints(rows.at(0), ReadValue<int64_t>(tier, "point"));
        // Win rows are switched off first, so a kind missing from this tier does not keep the
        // points of an earlier bet.
        for (size_t row = 1; row < rows.size(); ++row) rows[row].SetActive(false);
        // The win type is itself the row index, so the order of the rows must follow the enum. A
        // type with no row is skipped.
        for (Blackboard* const win : ReadValue<BlackboardList>(tier, "bigWinPointInfo"))
            if (const auto size = static_cast<size_t>(ReadValue(win, "winType", WinType::BIG)); size < rows.size())
                ShowPoints(rows[size], ReadValue<int64_t>(win, "point"));
        displaying = Display();
    }
    // Stops the timed routine too, so its pending switch-off cannot fall into a later display.
    void Hide() {
        displaying.Stop();
        Root().SetBool(false);
    }

private:
    using WinType = ClientModels::WinType;

    static void ShowPoints(const Element& row, int64_t points) {
        // A kind listed with 0 points is hidden just like one that is not listed.
        row.SetActive(points > 0);
        row.Find("Text").SetGlobalText("EPIC_PASS_SPEECH_BALLOON_POINT_TEXT", points);
    }
    Routine Display() {
        Root().SetBool(true);
        co_await Seconds(displayTime);
        Root().SetBool(false);
    }

    SoleRoutine displaying;
};
DESCRIBE(VivoDizuInfoSpeechBalloonController, View, FIELDS(displayTime))

// The button of a season pass. By turns it shows its own emoji and what the next level brings. Beside a machine it
// fills its gauge with what a spin has earned, level by level, and tells what a new bet is worth.
class SeasonPassButton : public MetaGameButton {
    OBJECT(SeasonPassButton)

    float iconWaitTime = 3, iconRewardWaitTime = 7;  // for which its emoji, and each reward, stays

    void OnEnable() override {
        MetaGameButton::OnEnable();
        TakeTurns();
    }
    void UpdateMetaItemInfo() override {
        MetaGameButton::UpdateMetaItemInfo();
        // No second request starts while one runs. If learning fails, the next update tries again.
        if (!GetPass().IsKnown() && !learning.IsRunning()) learning = Learn();
    }

protected:
    void SetUp() override {
        MetaGameButton::SetUp();
        OnMetaEvent("OnVivoDizuPointRefresh", &SeasonPassButton::UpdateMetaItemInfo);
        Find("Emoji").SetWebImage(ReadValue<std::string>(
            GetPass().getBoard(), IsCommonMetaGame(game) ? "pointIconImageUrl" : "tabIconImageUrl"));
        if (!IsIngame() || !IsCommonMetaGame(game)) return;
        OnEvent("OnCreditEvent", "UpdatedTotalBetCredit", [this] { telling = TellPointsOfBet(); });
        // The routine is stopped before the balloon is hidden, or one still waiting to be seen
        // could open it during the turn.
        const auto hide = [this] {
            telling.Stop();
            GetPointsBalloon()->Hide();
        };
        OnMetaEvent("OnOpenMetaEventGroup", hide);
        OnEvent("OnContentEvent", "BeginTurn", hide);
    }

    void OnArriveEarningMetaGameItem() override {
        const auto earned = Read<int64_t>("earningItemInfo/earnPoint", 0);
        SetActive("Get Point Text", earned > 0);
        SetGlobalText("Get Point Text", "EPIC_PASS_GET_POINT_TEXT", earned);
        MetaGameButton::OnArriveEarningMetaGameItem();
    }
    void Celebrate(const MetaGameSign& from, int laps) override {
        SetActive("Get Point Text", false);  // the level is told in its place
        MetaGameButton::Celebrate(from, laps);
    }
    void FinishItemEarning() override {
        SetActive("Get Point Text", false);
        SeasonPassUtils::BackUpInfo(GetPass().getBoard());
        MetaGameButton::FinishItemEarning();
    }

    // The other pass names its points in a balloon of its own.
    std::optional<BetWorth> GetBetWorth() const override {
        // Empty means nothing to tell, while a worth of 0 means the bet reaches no tier. Otherwise
        // the worth is the tier's level: level 2 where the last tier has 5 gives 2, and a text
        // made from 2 and 5.
        if (!IsWorthTelling()) return {};
        Blackboard* const tier = GetTier();
        if (!tier) return BetWorth{0, DescribeMissingBet()};
        const int level = ReadValue<int>(tier, "gaugeLevel");
        return BetWorth{static_cast<float>(level),
                        GetGlobalText("EPIC_PASS_ALWAYS_IN_GAME_ACTIVE_TEXT",
                                      {level, ReadValue<int>(GetTiers().back(), "gaugeLevel")})};
    }

private:
    const SeasonPass& GetPass() const { return SeasonPass::Of(game); }

    Routine Learn() {
        co_await GetPass().Learn();
        if (GetPass().IsKnown()) Announce();
    }

    Routine TakeTurns() {
        co_await NextFrame();                                // until it is set up
        if (IsIngame()) SetActive("Get Point Text", false);  // of a gain that was broken off
        for (int turn = 0;; ++turn) {
            const BlackboardList rewards = GetPass().GetInfo().nextRewards;
            // The emoji takes one place in the cycle before the rewards. With two rewards, turns
            // 0, 1, 2, 3 give -1, 0, 1, -1; with none it stays at -1, the emoji. The list is read
            // anew each turn, and the remainder keeps the index within it.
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

    Ref<VivoDizuInfoSpeechBalloonController> GetPointsBalloon() const {
        return Find("Vivo Dizu Info Speech Balloon").Get<VivoDizuInfoSpeechBalloonController>();
    }
    Routine TellPointsOfBet() {
        HideBalloon();
        if (!sceneObject->IsActiveInScene()) co_return;  // the change may have closed the group
        co_await WaitUntilSeen();
        // Checked after the wait, as the level or the bet may have changed meanwhile; the tier is
        // looked up here for the same reason.
        if (!IsWorthTelling()) co_return;
        if (Blackboard* const tier = GetTier()) co_return GetPointsBalloon()->Show(tier);
        // Points of an earlier bet may still be showing, and must not stand beside the text.
        GetPointsBalloon()->Hide();
        ShowBalloon(DescribeMissingBet());
    }
    std::string DescribeMissingBet() const {
        return GetGlobalText("EPIC_PASS_ALWAYS_IN_GAME_INACTIVE_TEXT", {GetMinEligibleBet(game)});
    }

    SoleRoutine learning, telling;
};
DESCRIBE(SeasonPassButton, MetaGameButton, FIELDS(iconWaitTime, iconRewardWaitTime))

}
