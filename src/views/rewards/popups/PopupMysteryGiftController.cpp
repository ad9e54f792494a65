/*
 * Plays the breaking of a gift box and then puts the common reward popup in its place. SetUp picks
 * the texts by the kind of gift. The button, the back key or a timer starts OpenCoroutine, which
 * waits for the motion to send "OnEndBreak", opens the next popup for the same caller, copies the
 * list of rewards to it and closes the box.
 */
#include "app/objects/MetaObjectUtils.h"
#include "blackboard/BlackboardTree.h"
#include "core/spin/AutoSpinPatience.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "events/Trigger.h"
#include "slot/engine/sound/GSManager.h"
#include "views/PopupView.h"
#include "views/rewards/MysteryGiftType.h"

namespace Korvane {

// A closed box, whose rewards have been granted already. The popup that shows them answers its caller in its place.
class PopupMysteryGiftController : public PopupView {
    OBJECT(PopupMysteryGiftController)

    static constexpr float AUTO_DISPLAY_TIME = AutoSpinPatience::READ;

    // By the motion of the box.
    void OnEndBreak() { Root().Send({"OnEndBreak"}); }

protected:
    void SetUp() override {
        OnClick("Button Open", &PopupMysteryGiftController::OpenCoroutine);
        // Where the blackboard has no "giftType", the initial LEVEL_UP stays.
        if (const Variable* const told = Board().GetVariable("giftType"))
            giftType = told->GetValue().To<MysteryGiftType>();
        switch (giftType) {
        case MysteryGiftType::LEVEL_UP: InitLevelUpGift(); break;
        case MysteryGiftType::LEADER_PUSH: InitLeaderPushReward(); break;
        default:
            Log::Warning("PopupMysteryGiftController initializing failure. {} is undefined gift type.",
                         Value(giftType).Text());
            return Close();
        }
    }
    void OnBack() override { OpenCoroutine(); }

private:
    void InitLevelUpGift() {
        SetGlobalText("Title Area/Text", "POPUP_MYSTERY_GIFT_TITLE");
        SetGlobalText("Text", "POPUP_MYSTERY_GIFT_TEXT", Read<int>("_mysteryGiftInfo/level"));
        // Read for this kind of gift alone, so a leader push waits for the player.
        autoClose = Read<bool>("./autoSpin", false);
        if (autoClose) AutoCloseCoroutine();
    }
    void InitLeaderPushReward() {
        SetGlobalText("Title Area/Text", "POPUP_LEADER_PUSH_REWARD_TITLE");
        SetGlobalText("Text", "POPUP_LEADER_PUSH_REWARD_TEXT");
    }

    Routine AutoCloseCoroutine() {
        co_await Seconds(AUTO_DISPLAY_TIME);
        OpenCoroutine();
    }

    Routine OpenCoroutine() {
        // The timer may run out after the player has pressed the button, or the back key may
        // follow it. Only the first call opens the box.
        if (std::exchange(isOpening, true)) co_return;
        Find("Button Open").SetBool(false);
        // Made before the motion is started, so that its "OnEndBreak" can't come before anything
        // listens.
        EventTrigger broken(this, "OnEndBreak");
        GetAnimator()->SetBool("Collect", true);
        GSManager::Play("UI_Gift_Open");
        co_await WaitUntilTrigger(&broken);

        const char* const titleKey = giftType == MysteryGiftType::LEADER_PUSH
                                         ? "POPUP_COMMON_REWARD_RESULT_LEADER_PUSH_TITLE"
                                         : "POPUP_MYSTERY_GIFT_TITLE";
        SceneObject* const rewards =
            MetaPopupUtils::OpenPopup("Popup Common Reward Scene", GetCaller(),
                                      {{"title", StringTableUtils::GetGlobalText(titleKey)}, {"autoClose", autoClose}});
        if (rewards) {
            // A copy, as who has opened the box may drop the gift once the box is gone.
            if (const Variable* const list = Board().GetVariable("_mysteryGiftList"))
                BlackboardUtils::CopyVariable(*list, Blackboard::Of(*rewards), "rewardList");
            // Done only when the second popup exists. Otherwise the box keeps its caller, and
            // closing it is the answer. It must come before Close.
            MetaObjectUtils::SetCalleeCaller(*sceneObject, nullptr);
        }
        Close();
    }

    MysteryGiftType giftType = MysteryGiftType::LEVEL_UP;
    // Handed on to the reward popup too, even if the player has opened the box himself before the
    // timer did.
    bool autoClose = false;
    bool isOpening = false;
};
DESCRIBE(PopupMysteryGiftController, PopupView, OPERATIONS(OnEndBreak))

}
