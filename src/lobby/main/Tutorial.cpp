#include "app/popup/MetaInterruptionManager.h"
#include "app/tutorial/TutorialUnmask.h"
#include "engine/files/Preferences.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engines2/meta/MetaGameAppearTransforms.h"
#include "state/StateValue.h"
#include "views/PopupView.h"

namespace Korvane {

namespace {

// Greets a new player, once on this device, and shows him where the free coins are, which he can take at
// once.
class TutorialWelcomePopup : public PopupView {
    OBJECT(TutorialWelcomePopup)

    Ref<TutorialUnmask> hole;

protected:
    void SetUp() override {
        Preferences::Current().SetInt("tutorial_welcome_triggered", 1);
        if (const SceneObject* const coins =
                MetaGameAppearTransformManager::Instance()->GetTransform("LobbyTimeBonusButton", -1)) {
            hole->FitTo(coins->Get<Rectangle>());
            OnClick("Coins", [this, button = Element::Of(coins)] {
                Close();
                button.Click();
            });
        }
        OnClick("Button OK", &PopupView::Close);
    }
    void OnBack() override {}  // it comes only once
};
DESCRIBE(TutorialWelcomePopup, PopupView, FIELDS(hole))

// A new player's quest, above the reels. Its graph reports and fills it.
class InGameTutorial : public View {
    OBJECT(InGameTutorial)

    void CountSpin() const {
        constexpr BlackboardQueryUtils::StateValue<int64_t> COUNT{"/tutorialInfo/count"};
        if (Read<int>("/tutorialInfo/stage") == 0) COUNT.Set(COUNT() + 1);
    }

    Routine ShowReward() {
        const MetaInterruption telling("Quest");
        int64_t coins = 0;
        for (Blackboard* const reward : Read<BlackboardList>("tutorialUpdateResponse/rewardResultList"))
            coins += reward->GetValue<int64_t>("credit");
        SetGlobalText("Text", "TUTORIAL_PLAY_QUEST_REWARD", coins);
        Find("Progress Bar").SetFloat(1);
        SetText("Progress Text", "");  // until the next quest has its own
        GSManager::Play("UI_Coin_Add");
        Write("isReward", false);
        co_await Seconds(3);
    }
};
DESCRIBE(InGameTutorial, View, OPERATIONS(CountSpin, ShowReward))

}

}
