#include "analytics/BiEventUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "core/singleton/WeakComponentSingleton.h"
#include "engine/object/World.h"
#include "state/Features.h"
#include "state/PlayerRecord.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/MysteryGift.h"
#include "views/PopupView.h"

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
    }

private:
    void CheckLevel() {
        BlackboardQueryUtils::SettleLevel();
        const int level = BlackboardQueryUtils::GetMyLevel(), before = Read<int>("_currentLevel", level);
        if (level <= before) return;
        for (int reached = before + 1; reached <= level; ++reached) {
            Write("_currentLevel", reached);
            MetaFeatureUnlockCoroutine();
        }
        Celebrate(before, TakeMysteryGift(), BlackboardQueryUtils::GetMyTier() > tierBeforeTurn);
        EventSender::SendGlobalMetaEvent({"OnLevelUp"});
    }

    // Out of the state, where the next spin would replace it.
    Ref<Blackboard> TakeMysteryGift() {
        if (!GetMysteryGiftInfo()) return nullptr;
        Blackboard* const gift = BlackboardUtils::GetOrCreateBlackboard(&Board(), "mysteryGift");
        BlackboardUtils::CopyBlackboard(GetMysteryGiftInfo(), gift);
        ClearMysteryGiftInfo();
        return gift;
    }

    Routine Celebrate(int beforeLevel, Ref<Blackboard> gift, bool isNewTier) {
        MetaPopupUtils::ClosePopup(levelPopup);
        const Ref shown = levelPopup = MetaPopupUtils::LoadPopup("Popup Level Up Full Scene");
        if (!shown) co_return;
        Element::Of(shown).SetValue("beforeLevel", beforeLevel);
        shown->SetActive(true);
        while (shown) co_await NextFrame();

        const PopupValues passing{{"autoClose", true}};
        if (isNewTier && BlackboardQueryUtils::IsIngame())
            co_await PopupView::AnswerOfUnasked(OpenPopup("Popup Tier Up Scene", passing));
        if (!gift || !BlackboardQueryUtils::IsIngame()) co_return;
        const auto rewards = gift->GetValue<BlackboardList>("rewardResultList");
        BiEventUtils::SendGifts(rewards, "mystery_gift");
        OpenPopup("Popup Mystery Gift Scene", {{"_mysteryGiftInfo", gift}, {"_mysteryGiftList", rewards}});
    }

    Ref<SceneObject> levelPopup;
    int tierBeforeTurn = 0;
};

DESCRIBE(LevelUpController, View,
         OPERATIONS(MetaFeatureUnlockCoroutine, ShowHiddenObjectsFeatureUnlockCoroutine, TestHiddenObjectsFeatureUnlock,
                    GetMysteryGiftInfo, ClearMysteryGiftInfo))

}
