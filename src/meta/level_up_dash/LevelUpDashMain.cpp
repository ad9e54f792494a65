/*
 * Shows up to three stages of the dash and plays out what was earned since the popup was last
 * open. SetUp fills the cells from the blackboard, connects the shop and the boost, and starts the
 * routines for the music and for Run. Run shows the waiting rewards first, then lets the gauge of
 * the current stage grow, and after auto spin closes the popup by itself unless the player has
 * stepped in. The cells are drawn from the claimed flags, which are read again after the rewards
 * are settled.
 */
#include "analytics/BiEventUtils.h"
#include "app/loading/MetaBundleUtils.h"
#include "app/messages/DealOffers.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/ShopScene.h"
#include "events/AsyncActionUtils.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/SoundScene.h"
#include "state/PlayerRecord.h"
#include "state/metagames/LevelUpDash.h"
#include "state/rules/NumberUtils.h"
#include "views/PopupView.h"
#include "views/icons/ProfilePicture.h"
#include "views/rewards/RewardCell.h"
#include "views/rewards/RewardPopups.h"
#include "views/timers/EventTags.h"
#include "wire/messages/Inbox.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace LevelUpDash::Utils;

// The stages of the dash with their rewards, and how far the player has run. He has the rewards when the server tells
// of them; here they are shown. Closes with whether auto spin may go on.
class LevelUpDashMainController : public PopupView {
    OBJECT(LevelUpDashMainController)

protected:
    void SetUp() override {
        StateValue<bool>{"/levelUpDashInfo/isNewOpen"}.Set(false);
        BiEventUtils::SendBiEventEnter(Read<std::string>("enterType"), "level_up_dash", GetContextId());
        for (int i = 0; i < MAX_CELL_COUNT; ++i) cells[i] = Find(fmt::format("Level Up Dash Gauge Cell {}", i + 1));
        for (int i = 0; i < MAX_CELL_COUNT; ++i) FillCell(i);
        MetaContextElementUtils::SetCommonRemainingTimer(Find("Timer Room/Remaining Timer"),
                                                         CountdownTo(EndTimestamp()));
        OnClick("Level Up Exp Area/Button Boost", &LevelUpDashMainController::OpenShop);
        OnMetaEvent("OnUpdateLevelUpDash", &LevelUpDashMainController::UpdatePurchaseBoostState);
        // A change of the dash and the end of the boost's countdown lead to the same method. It
        // reads the state afresh, so it may run any number of times.
        OnEvent("OnEndPurchaseBooster", &LevelUpDashMainController::UpdatePurchaseBoostState);
        UpdatePurchaseBoostState();
        // This isn't waited for, so the popup works while the music loads, and a failed load only
        // leaves it silent.
        PlayMusic();
        Run();
    }
    // Leaving by hand answers false; true comes only from the timed close in Run.
    void OnBack() override { CloseWith(false); }

private:
    static constexpr int MAX_CELL_COUNT = 3;
    static constexpr float DASH_AUTO_CLOSE_TIME_SEC = 7, LEVEL_CELL_UPDATE_TIME = 0.5f, STAGE_TIME = 1;

    // The callers take null as a stage that doesn't exist, as when there are fewer stages than
    // cells.
    Blackboard* GetStage(int i) const { return ItemAt(StageList(), i); }
    int GetTarget(int i) const { return ReadValue<int>(GetStage(i), "targetLevel"); }

    void FillCell(int i) {
        Blackboard* const stage = GetStage(i);
        cells[i].SetActive(stage);
        if (!stage) return;
        cells[i].Find("Text Reach Level").SetGlobalText("LEVEL_UP_DASH_REACH_LEVEL_FORMAT", GetTarget(i));
        for (Blackboard* const reward : ReadValue<BlackboardList>(stage, "rewardBundle")) {
            const ShownReward shown{.reward = reward, .isInbox = true, .checkScene = RewardCheckScene::LEVEL_UP_DASH};
            // Skipped before the cell is made, so that a reward without an image leaves no empty
            // cell behind.
            if (MetaCommonRewardUtils::GetRewardImageAssetName(shown).empty()) continue;
            const Element cell = Element::Of(MetaObjectUtils::MakePrefab(
                "Level Up Dash Reward Cell", cells[i].Find("Reward Cell Area").GetObject()));
            MetaCommonRewardUtils::CommonRewardResultSetter(
                {.imageArea = cell.Find("Image Area"), .text = cell.Find("Text Count")}, shown);
        }
        // The player's picture goes into each filled cell, and ShowStage decides which one is
        // seen.
        cells[i].Find("Gauge/Runner").Get<ProfilePicture>()->Show(Read<Ref<Blackboard>>("/me"));
        ShowStage(i, ReadValue<bool>(stage, "isClaimedReward"));
    }
    void ShowStage(int i, bool isReached) {
        cells[i].Find("Check").SetActive(isReached);
        // Locked means neither reached nor next in line: the stage before it is still unclaimed.
        // The first has none before it and is never locked, and the check of the index must come
        // before that stage is read.
        cells[i].Find("Lock").SetActive(!isReached && i > 0 && !ReadValue<bool>(GetStage(i - 1), "isClaimedReward"));
        // A stage that isn't reached starts at 0, and Run lets the current one grow from there.
        ShowGauge(i, isReached ? 1 : 0);
        cells[i].Find("Gauge/Runner").SetActive(i == GetCurrentStageIndex());
    }
    void ShowGauge(int i, float progress) const {
        const Element gauge = cells[i].Find("Gauge");
        gauge.SetFloat(progress);
        gauge.Find("Text").SetText(fmt::format("{}%", std::lrint(100 * progress)));
    }

    // The lobby has none but its own, so this comes when it has loaded.
    Routine PlayMusic() {
        constexpr const char* BUNDLE = "mgleveldash";
        if (co_await MetaBundleUtils::LoadContentBundleCoroutine({.bundles = {BUNDLE}}))
            MetaObjectUtils::MakePrefab(BUNDLE, "Dash Music", sceneObject);
    }

    // Of the experience that a stage takes, from the one before it.
    float GetLevelCellProgress(int i) const {
        // The level is capped at the target, so a player who is beyond it doesn't count for more
        // than the stage takes.
        const int from = i == 0 ? GetMissionStartLevel() : GetTarget(i - 1),
                  level = std::min(GetMyLevel(), GetTarget(i));
        const int64_t total = GetRequiredExp(from, GetTarget(i));
        // The experience within the present level is added only while that level lies inside the
        // stage; at the target it already belongs to what follows. From level 10 to 20 with 1000
        // in all, 150 for reaching level 12 and 30 since then make 180 of 1000.
        const int64_t gained =
            GetRequiredExp(from, level) + (level >= from && level < GetTarget(i) ? GetCurrentExp() : 0);
        return std::clamp(NumberUtils::GetShare(gained, total), 0.0f, 1.0f);
    }

    Routine Run() {
        co_await ShowRewards();
        // Asked after ShowRewards, so that the gauge belongs to the stage that is current once the
        // rewards are settled. The index may lie outside the cells, and then no gauge moves.
        if (const int current = GetCurrentStageIndex(); current >= 0 && current < MAX_CELL_COUNT) {
            const float progress = GetLevelCellProgress(current);
            if (progress > 0.01f) GSManager::Play(LevelUpDash::SOUND_GAUGE_INCREASE);
            // The part scales the goal: halfway to 0.6 the gauge reads 30%.
            co_await AsyncActionUtils::ProgressiveAction(
                this, LEVEL_CELL_UPDATE_TIME, {}, [=, this](float part) { ShowGauge(current, part * progress); }, {});
        }
        if (!Read<bool>("prevAutoSpinState", false)) co_return;
        co_await Seconds(DASH_AUTO_CLOSE_TIME_SEC);
        // Asked after the wait and not before, because the player may open the shop during those
        // seconds.
        if (!isTouched) CloseWith(true);
    }

    // All that was earned since the last time, once.
    Routine ShowRewards() {
        const BlackboardList rewards = GetCurrentMissionRewardResultList();
        if (rewards.empty()) co_return;
        const int count = static_cast<int>(StageList().size());
        // Measured by the last of all stages, even if it has no cell here. The count is checked
        // first, since without stages the index would be -1.
        const bool isFinal = count > 0 && GetMyLevel() >= GetTarget(count - 1);
        // Held in an optional so that it can end right after the reward popup, before the stages
        // are animated, and not with the routine.
        std::optional<SoundScene> scene("Content_Popup");
        GSManager::Play(isFinal ? LevelUpDash::SOUND_COLLECT_FINAL_REWARD : LevelUpDash::SOUND_COLLECT_REWARD);
        const Ref popup = MetaCommonRewardUtils::OpenCommonRewardResultPopup(sceneObject, rewards, false, isFinal,
                                                                             RewardCheckScene::LEVEL_UP_DASH);
        if (popup && Read<bool>("prevAutoSpinState", false))
            BlackboardUtils::SetOrCreateValue(Blackboard::Of(*popup), "autoClose", true);
        // Any answer but true counts as the player's own doing and keeps the main popup from
        // closing by itself.
        if (co_await AnswerOf(popup) != Value(true)) isTouched = true;
        scene.reset();
        std::vector<int> reached;
        // Collected before the rewards are settled, while the flags still tell what is new. With
        // targets 10, 20 and 30, level 21 and the first stage claimed, only index 1 is taken.
        for (int i = 0; i < std::min(count, MAX_CELL_COUNT); ++i)
            if (!ReadValue<bool>(GetStage(i), "isClaimedReward") && GetMyLevel() >= GetTarget(i)) reached.push_back(i);
        SettleMissionRewards();
        // One after another, so the animations of two stages don't overlap.
        for (const int stage : reached) co_await Finish(stage);
    }

    // Its chest is collected, and then the next stage opens.
    Routine Finish(int stage) {
        // The flag is read at the moment of the change and not handed in, so the cell shows what
        // holds after settling.
        const auto change = [this](int i, const char* sound) {
            GSManager::Play(sound);
            ShowStage(i, ReadValue<bool>(GetStage(i), "isClaimedReward"));
            cells[i].Get<Animator>()->SetTrigger("Change");
        };
        change(stage, LevelUpDash::SOUND_CHECK_REWARD_BOX);
        co_await Seconds(STAGE_TIME);
        // The last cell, or the last stage there is, has none behind it to open.
        if (stage + 1 >= MAX_CELL_COUNT || !GetStage(stage + 1)) co_return;
        change(stage + 1, LevelUpDash::SOUND_UNLOCK);
        co_await Seconds(STAGE_TIME);
    }

    void UpdatePurchaseBoostState() {
        const bool isRunning = IsActivePurchaseBooster();
        SetActive("Level Up Exp Area", IsEnabledPurchaseBooster());
        SetActive("Level Up Exp Area/Boost Timer", isRunning);
        SetActive("Level Up Exp Area/Text Offer", !isRunning);
        SetGlobalText("Level Up Exp Area/Button Boost/Text", "LEVEL_UP_DASH_BOOST",
                      NumberUtils::GetMultiplierFromNumerator(PurchaseBoosterMultiplierNumerator()));
        if (!isRunning) return;
        auto timer = CountdownTo(PurchaseBoosterEndTimestamp());
        // The countdown reports its end to this object, where SetUp has bound the event to this
        // method again, so the offer returns when the boost runs out.
        timer.caller = sceneObject;
        timer.endEvent = "OnEndPurchaseBooster";
        MetaContextElementUtils::SetCommonRemainingTimer(Find("Level Up Exp Area/Boost Timer"), timer);
    }

    // Any purchase brings the boost: that of a message, if there is one for this, or else of the shop.
    Routine OpenShop() {
        // Set before anything opens, so that the timed close in Run can't take the popup away
        // behind the shop.
        isTouched = true;
        using ClientModels::InAppMessageTriggerType;
        if (!MetaPopupUtils::OpenDealIam(sceneObject, InAppMessageTriggerType::ANY_PURCHASE_CLICK_GET_BUTTON, false))
            co_await MetaPopupUtils::OpenYieldingShopSceneCoroutine({.caller = sceneObject, .isCoinShop = false});
    }

    std::array<Element, MAX_CELL_COUNT> cells;
    bool isTouched = false;
};
DESCRIBE(LevelUpDashMainController, PopupView)

}
