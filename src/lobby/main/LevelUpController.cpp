#include "app/objects/MetaObjectUtils.h"
#include "core/singleton/WeakComponentSingleton.h"
#include "engine/object/World.h"
#include "state/Features.h"
#include "state/PlayerRecord.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/MysteryGift.h"
#include "state/rules/LevelUtils.h"
#include "views/View.h"

namespace Korvane {

// Tells of a new level at the end of the turn that has brought it, without holding up the game.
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
        OnEvent("OnContentEvent", "EndTurn", &LevelUpController::CheckLevel);
    }

private:
    void CheckLevel() {
        const int level = BlackboardQueryUtils::GetMyLevel(), before = Read<int>("_currentLevel", level);
        if (level <= before) return;
        int64_t coins = 0, gems = 0;
        for (int reached = before + 1; reached <= level; ++reached) {
            coins += LevelUtils::GetLevelCreditBonus(reached - 1);
            gems += LevelUtils::GetLevelGemBonus(reached - 1);
            Write("_currentLevel", reached);
            MetaFeatureUnlockCoroutine();
        }
        ShowNotice(level, coins, gems);
        EventSender::SendGlobalMetaEvent({"OnLevelUp"});
    }

    Routine ShowNotice(int level, int64_t coins, int64_t gems) {
        Destroy(notice);
        const Ref shown = notice =
            MetaObjectUtils::MakePrefab("Level Up Notice", MetaObjectUtils::MainCanvasAreaTransform());
        Element::Of(shown).Find("Text Level").SetGlobalText("LEVEL_UP_NOTICE_LEVEL", level);
        Element::Of(shown).Find("Text Reward").SetGlobalText("LEVEL_UP_NOTICE_REWARD", coins, gems);
        const Ref animator = shown->Get<Animator>();
        co_await Seconds(3);
        if (animator) animator->SetBool("Active", false);
        co_await Seconds(0.5f);
        Destroy(shown);
    }

    Ref<SceneObject> notice;
};

DESCRIBE(LevelUpController, View,
         OPERATIONS(MetaFeatureUnlockCoroutine, ShowHiddenObjectsFeatureUnlockCoroutine, TestHiddenObjectsFeatureUnlock,
                    GetMysteryGiftInfo, ClearMysteryGiftInfo))

}
