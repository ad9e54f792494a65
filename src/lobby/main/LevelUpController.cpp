#include "analytics/BICustomEvents.h"
#include "analytics/BiEventUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/MetaInterruptionManager.h"
#include "core/singleton/WeakComponentSingleton.h"
#include "engine/object/World.h"
#include "state/Features.h"
#include "state/NewLevels.h"
#include "state/PlayerRecord.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/MysteryGift.h"
#include "state/rewards/Rewards.h"
#include "state/rules/LevelUtils.h"
#include "views/PopupView.h"
#include "views/effects/Suspense.h"

namespace Korvane {

// Tells of a new level at the end of the turn that has brought it, then of the tier and the gift that came with it.
class LevelUpController : public WeakComponentSingleton<LevelUpController, View> {
    OBJECT(LevelUpController)

    Routine MetaFeatureUnlockCoroutine() {
        using namespace BlackboardQueryUtils;
        if (IsHiddenObjectsActive() &&
            Read<int>("_currentLevel") == GetFeatureMinLevel(ClientModels::LockedFeatureType::HIDDEN_UNIVERSE))
            co_await ShowHiddenObjectsFeatureUnlockCoroutine();
    }
    Routine ShowHiddenObjectsFeatureUnlockCoroutine() {
        const SceneObject* const room = World::Current().Find("In Game");
        if (!room) co_return;
        const Element area = Element::Of(room).Find("In Game Bottom/Bet/Button Plus/Chatting Mini Area");
        if (!area) co_return;
        const Ref notice =
            MetaObjectUtils::MakePrefab("mghiddenobjectscommon", "Hidden Objects Chatting Unlocked", area.GetObject());
        if (!notice) co_return;
        notice->Get<Animator>()->SetTrigger("Appear");
        co_await Seconds(5.5f);
        Destroy(notice);
    }
    void TestHiddenObjectsFeatureUnlock() { ShowHiddenObjectsFeatureUnlockCoroutine(); }
    Ref<Blackboard> GetMysteryGiftInfo() const { return BlackboardQueryUtils::GetMysteryGiftInfo(); }
    void ClearMysteryGiftInfo() { BlackboardQueryUtils::ClearMysteryGiftInfo(); }

protected:
    void SetUp() override {
        OnEvent("OnContentEvent", "InitGame", [this] { Write("_currentLevel", BlackboardQueryUtils::GetMyLevel()); });
        OnEvent("OnContentEvent", "BeginTurn", [this] { tierBeforeTurn = BlackboardQueryUtils::GetMyTier(); });
        OnEvent("OnContentEvent", "EndTurn", &LevelUpController::CheckLevel);
        OnEvent("OnSystemEvent", "SystemReset", [this] { showing.Stop(); });  // the next to log in may be another
    }

private:
    void CheckLevel() {
        BlackboardQueryUtils::SettleLevel();
        const int level = BlackboardQueryUtils::GetMyLevel(), before = Read<int>("_currentLevel", level);
        if (level <= before) return;
        constexpr int MOST_REPORTED = 100;
        for (int reached = std::max(before, level - MOST_REPORTED); reached < level;) {
            Write("_currentLevel", ++reached);
            BICustomEvents::SendLevelUp(reached);
            MetaFeatureUnlockCoroutine();
        }
        isNewTier |= BlackboardQueryUtils::GetMyTier() > tierBeforeTurn;
        TakeMysteryGift();
        if (!showing.IsRunning()) showing = ShowLevels(before);
        if (!telling.IsRunning()) telling = TellWhatElseCame();
        BlackboardQueryUtils::LevelBefore.Set(before);
        EventSender::SendGlobalMetaEvent({"OnLevelUp"});
    }

    // Out of the state, where the next spin would replace it.
    void TakeMysteryGift() {
        if (!GetMysteryGiftInfo()) return;
        Blackboard* const gift = BlackboardUtils::CreateBlackboard("mysteryGift");
        BlackboardUtils::CopyBlackboard(GetMysteryGiftInfo(), gift);
        BlackboardUtils::AddToBlackboardList(&Board(), GIFTS, gift);
        ClearMysteryGiftInfo();
        HoldBackGifts();
    }
    // Their boxes are still closed.
    void HoldBackGifts() {
        int64_t coins = 0, gems = 0;
        for (Blackboard* const gift : Read<BlackboardList>(GIFTS, {})) {
            if (BlackboardQueryUtils::ReadValue<bool>(gift, IS_COUNTED)) continue;
            const auto rewards = gift->GetValue<BlackboardList>("rewardResultList");
            coins += BlackboardQueryUtils::GetRewardCoin(rewards);
            gems += BlackboardQueryUtils::GetRewardGem(rewards);
        }
        untold.Set(coins, gems);
    }

    // Those that come while it waits, or shows one, are told as one.
    Routine ShowLevels(int before) {
        while (before < BlackboardQueryUtils::GetMyLevel()) {
            co_await MetaInterruptionManager::Await(LevelUtils::HasNewSectionSince(before) ? Unasked::Popup
                                                                                           : Unasked::Banner);
            const MetaInterruption telling("Level");
            const Ref popup = MetaPopupUtils::LoadPopup("Popup Level Up Full Scene");
            if (!popup) co_return;
            Element::Of(popup).SetValue("beforeLevel", std::exchange(before, BlackboardQueryUtils::GetMyLevel()));
            popup->SetActive(true);
            Ref(popup->Get<View>())->InitProperty();  // one that covers the game does so before the next turn begins
            while (popup) co_await NextFrame();
        }
    }

    Routine TellWhatElseCame() {
        using BlackboardQueryUtils::IsIngame;
        co_await MetaInterruptionManager::Await(Unasked::Popup);
        const PopupValues passing{{"autoClose", true}};
        if (std::exchange(isNewTier, false) && IsIngame())
            co_await PopupView::AnswerOfUnasked(OpenPopup("Popup Tier Up Scene", passing));
        while (!Read<BlackboardList>(GIFTS, {}).empty()) {
            co_await MetaInterruptionManager::Await(Unasked::Popup);
            // In the lobby the boxes wait for the next level, but not what is in them.
            if (!IsIngame()) {
                for (Blackboard* const gift : Read<BlackboardList>(GIFTS))
                    BlackboardUtils::SetOrCreateValue(gift, IS_COUNTED, true);
                co_return HoldBackGifts();
            }
            const Ref gift = Read<BlackboardList>(GIFTS)[0];
            const auto rewards = gift->GetValue<BlackboardList>("rewardResultList");
            BiEventUtils::SendGifts(rewards, "mystery_gift");
            co_await PopupView::AnswerOfUnasked(
                OpenPopup("Popup Mystery Gift Scene", {{"_mysteryGiftInfo", gift}, {"_mysteryGiftList", rewards}}));
            BlackboardUtils::RemoveAtBlackboardList(&Board(), GIFTS, 0);
            HoldBackGifts();
        }
    }

    static constexpr const char *GIFTS = "mysteryGifts", *IS_COUNTED = "isCounted";
    Untold untold;
    Routine showing, telling;
    int tierBeforeTurn = 0;
    bool isNewTier = false;
};

DESCRIBE(LevelUpController, View,
         OPERATIONS(MetaFeatureUnlockCoroutine, ShowHiddenObjectsFeatureUnlockCoroutine, TestHiddenObjectsFeatureUnlock,
                    GetMysteryGiftInfo, ClearMysteryGiftInfo))

}
