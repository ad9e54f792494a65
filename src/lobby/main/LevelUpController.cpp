/*
 * Collects news of new levels, a new tier and mystery gifts, and tells it in popups one after the
 * other. The ends of turns and gambles bring levels and gifts in through CheckLevel, and Tell
 * starts a single routine that waits for a fitting moment. An item is dropped only once its popup
 * has been seen out, so what was cut short is told again. News outlasts a system reset, but is
 * forgotten if a different user logs in afterwards.
 */
#include "lobby/main/LevelUpController.h"

#include "analytics/BICustomEvents.h"
#include "analytics/BiEventUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/MetaInterruptionManager.h"
#include "engine/object/World.h"
#include "state/Features.h"
#include "state/NewLevels.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/MysteryGift.h"
#include "state/rewards/Rewards.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/TierUtils.h"
#include "views/PopupView.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

static constexpr const char* GIFTS = "mysteryGifts";

void LevelUpController::SetUp() {
    // The level at the start of a game is the base for CheckLevel, so levels gained before it
    // aren't counted as reached here.
    OnEvent("OnContentEvent", "InitGame", [this] {
        Write("_currentLevel", GetMyLevel());
        isGreeted = false;
    });
    FollowChanges(&LevelUpController::Tell);  // a like may bring a tier
    OnEvent("OnContentEvent", "EndTurn", &LevelUpController::CheckLevel);
    OnEvent("OnContentEvent", "EndGamble", &LevelUpController::CheckLevel);
    OnEvent("OnSystemEvent", "SystemReset", [this] {
        telling.Stop();
        // Keeps the news of a tier in a member of its own, whatever the reset does to the state's
        // flag.
        isNewTier |= TierUtils::IsTierNew();
        isGreeted = false;
        // Without a user the earlier owner is kept, so the login that follows can still tell
        // whether it is the same player.
        if (const std::string me = GetMyUserId(); !me.empty()) owner = me;
    });
    OnEvent("OnSystemEvent", "FinishedLogin", [this] {
        // Has to come before Tell, or the news of the previous user would be told to the new one.
        // For the same user, Tell resumes what the reset has stopped.
        if (owner != GetMyUserId()) Forget();
        Tell();
    });
}

void LevelUpController::Tell() {
    // A running routine looks for news again after each popup, so a second one is never needed and
    // would put popups side by side.
    if (HasNews() && !telling.IsRunning()) telling = TellAll();
}

void LevelUpController::CheckLevel() {
    SettleLevel();
    TakeMysteryGift();  // which comes a turn later, if a gamble has brought the level
    // Without a noted level the present one is taken, which counts as no rise.
    const int level = GetMyLevel(), before = Read<int>("_currentLevel", level);
    // Even without a new level there may be a gift, taken just above, or a tier to tell.
    if (level <= before) return Tell();
    constexpr int MOST_REPORTED = 100;
    // Goes through each level reached: from 3 to 5 it handles 4 and 5. At most 100 are reported,
    // so a rise from 0 to 250 begins with 151. newLevels below still grows by the full 250.
    for (int reached = std::max(before, level - MOST_REPORTED); reached < level;) {
        // Written at each step and not once at the end, because MetaFeatureUnlockCoroutine
        // compares this value with the level of a feature.
        Write("_currentLevel", ++reached);
        BICustomEvents::SendLevelUp(reached);
        MetaFeatureUnlockCoroutine();
    }
    newLevels += level - before;
    Tell();
    LevelBefore.Set(before);
    EventSender::SendGlobalMetaEvent({"OnLevelUp"});
}

void LevelUpController::Forget() {
    newLevels = 0;
    isNewTier = false;
    BlackboardUtils::DestroyBlackboardList(&Board(), GIFTS);
    // With the list gone this sets the held back amounts to 0.
    HoldBackGifts();
}

// Out of the state, where the next spin would replace it.
void LevelUpController::TakeMysteryGift() {
    if (!GetMysteryGiftInfo()) return;
    Blackboard* const gift = BlackboardUtils::CreateBlackboard("mysteryGift");
    // The copy has to be made before ClearMysteryGiftInfo empties the source.
    BlackboardUtils::CopyBlackboard(GetMysteryGiftInfo(), gift);
    BlackboardUtils::AddToBlackboardList(&Board(), GIFTS, gift);
    ClearMysteryGiftInfo();
    HoldBackGifts();
    BiEventUtils::SendGifts(gift->GetValue<BlackboardList>("rewardResultList"), "mystery_gift");
}

BlackboardList LevelUpController::GetGifts() const { return Read<BlackboardList>(GIFTS, {}); }

// Adds up all gifts in the list afresh, so it must be called after every change to that list.
// Gifts of 100 coins and of 50 coins with 2 gems give 150 and 2.
void LevelUpController::HoldBackGifts() {
    int64_t coins = 0, gems = 0;
    for (Blackboard* const gift : GetGifts()) {
        const auto rewards = gift->GetValue<BlackboardList>("rewardResultList");
        coins += GetRewardCoin(rewards);
        gems += GetRewardGem(rewards);
    }
    untold.Set(coins, gems);
}

// Products that have grown with the level cover the reels. And where the turn that is played brings another level, both
// are told at its end.
Unasked LevelUpController::GetKindOfNews() const {
    // With 2 new levels at level 12 the sections are compared with those of level 10. Tiers and
    // gifts never come as a banner.
    const bool isBanner = newLevels > 0 && GetMyLevel() == Read<int>("_currentLevel") &&
                          !LevelUtils::HasNewSectionSince(GetMyLevel() - newLevels);
    return isBanner ? Unasked::Banner : Unasked::Popup;
}

Routine LevelUpController::TellAll() {
    while (HasNews()) {
        // Outside a game, news waits until TellRest has set isGreeted. The kind is worked out
        // again each frame, as another level may turn a banner into a popup.
        if ((IsIngame() || isGreeted) && MetaInterruptionManager::MayCome(GetKindOfNews())) co_await TellNext();
        else co_await NextFrame();
    }
}

Routine LevelUpController::TellRest() {
    // Lets the news come outside a game as well. The caller then waits until all is told or a
    // scene is loading.
    isGreeted = true;
    while (telling.IsRunning() && !MetaSceneUtils::CheckSceneState(SceneState::LOADING)) co_await NextFrame();
}

// Levels come first, then the tier, then the gifts. TellGift takes the first entry without a
// check, so it relies on HasNews having found one.
Routine LevelUpController::TellNext() { return newLevels > 0 ? TellLevels() : HasNewTier() ? TellTier() : TellGift(); }

// Those that came while it waited are told as one.
Routine LevelUpController::TellLevels() {
    const MetaInterruption interruption("Level");
    // With 2 new levels at level 12, the popup starts from 10. The count is taken out while the
    // popup is being made.
    const int told = std::exchange(newLevels, 0), before = GetMyLevel() - told;
    const Ref popup = MetaPopupUtils::LoadPopup("Popup Level Up Full Scene");
    if (popup) {
        Element::Of(popup).SetValue("beforeLevel", before);
        popup->SetActive(true);
        Ref(popup->Get<View>())->InitProperty();  // one that covers the game does so before the next turn begins
    }
    newLevels += told;  // again, now that it stands there: what fails before isn't tried at each turn
    // Subtracts what was told instead of setting 0. If one more level came while the popup stood,
    // 2 + 1 - 2 leaves 1 for the next round.
    if (co_await PopupView::IsSeenOut(popup)) newLevels -= told;
    while (popup) co_await NextFrame();
}

Routine LevelUpController::TellTier() {
    // Set before the state's flag is cleared, so the news isn't lost if the popup is cut short.
    // Only a popup that was seen out ends it.
    isNewTier = true;
    TierUtils::IsTierNew.Set(false);  // it is told here
    if (co_await PopupView::IsSeenOutUnasked(OpenPopup("Popup Tier Up Scene", {{"autoClose", IsIngame()}})))
        isNewTier = false;
}

Routine LevelUpController::TellGift() {
    const Ref gift = GetGifts()[0];
    const auto rewards = gift->GetValue<BlackboardList>("rewardResultList");
    const PopupValues values{{"_mysteryGiftInfo", gift}, {"_mysteryGiftList", rewards}};
    // A gift whose popup wasn't seen out stays in the list and is shown again.
    if (!co_await PopupView::IsSeenOutUnasked(OpenPopup("Popup Mystery Gift Scene", values))) co_return;
    BlackboardUtils::RemoveAtBlackboardList(&Board(), GIFTS, 0);
    // Releases the coins and gems of the gift that has just been told.
    HoldBackGifts();
}

// The namespace is needed in both methods: the bare name would find the member itself, which would
// then call itself without end.
Ref<Blackboard> LevelUpController::GetMysteryGiftInfo() const { return BlackboardQueryUtils::GetMysteryGiftInfo(); }
void LevelUpController::ClearMysteryGiftInfo() { BlackboardQueryUtils::ClearMysteryGiftInfo(); }

Routine LevelUpController::MetaFeatureUnlockCoroutine() {
    if (IsHiddenObjectsActive() &&
        Read<int>("_currentLevel") == GetFeatureMinLevel(ClientModels::LockedFeatureType::HIDDEN_UNIVERSE))
        co_await ShowHiddenObjectsFeatureUnlockCoroutine();
}

Routine LevelUpController::ShowHiddenObjectsFeatureUnlockCoroutine() {
    const SceneObject* const room = World::Current().Find("In Game");
    // The notice hangs on a button of the game's bottom bar. If the game, that place or the prefab
    // isn't there, it is left out quietly.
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

DESCRIBE(LevelUpController, View,
         OPERATIONS(MetaFeatureUnlockCoroutine, ShowHiddenObjectsFeatureUnlockCoroutine, TestHiddenObjectsFeatureUnlock,
                    GetMysteryGiftInfo, ClearMysteryGiftInfo))

}
