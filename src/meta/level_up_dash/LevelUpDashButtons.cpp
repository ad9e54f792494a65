#include "core/text/StringTableUtils.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/metagames/LevelUpDash.h"
#include "views/metagames/MetaGameEventButtonController.h"
#include "views/timers/EventTags.h"

namespace Korvane {

using namespace LevelUpDash::Utils;

// In the lobby and beside a machine.
class LevelUpDashButtonController : public MetaGameEventButtonController {
    OBJECT(LevelUpDashButtonController)

    void UpdateMetaItemInfo() override { ShowRemainingTime(EndTimestamp()); }

protected:
    void SetUp() override {
        Write("metaGameType", MetaGameType::LEVEL_UP_DASH);
        MetaGameEventButtonController::SetUp();
        SetActive("Timer Area", true);
        OnButtonClick([] { EventSender::SendGlobalMetaEvent({"OpenLevelUpDash"}); });
        OnMetaEvent("OnUpdateLevelUpDash", &LevelUpDashButtonController::UpdateMetaItemInfo);
        UpdateMetaItemInfo();
        if (GetCaller()) EventSender::SendCalleeCallback(sceneObject, {"OnMakeEventButton", 0, Ref(sceneObject)});
    }
};
DESCRIBE(LevelUpDashButtonController, MetaGameEventButtonController)

// Beside the player's picture: its texts take turns, once each time that it appears.
class LevelUpDashEventTagController : public View {
    OBJECT(LevelUpDashEventTagController)

protected:
    void SetUp() override {
        OnEvent("UpdateTag", [this] { flipping = Flip(); });
        OnMetaEvent("OnLevelUp", &LevelUpDashEventTagController::CountLevels);
        OnClick("", [] {
            if (IsActiveLevelUpDash()) EventSender::SendGlobalMetaEvent({"OpenLevelUpDash"});
        });
        flipping = Flip();
    }

private:
    static constexpr float FLIP_INTERVAL = 4;

    void CountLevels() const {
        SetGlobalText("Text Left Level", "LEVEL_UP_DASH_EVENT_TAG_LEFT",
                      std::max(GetTargetMissionLevel(-1) - BlackboardQueryUtils::GetMyLevel(), 0));
    }

    Routine Flip() {
        std::vector<std::string> faces;
        if (IsActiveLevelUpDash()) {
            faces.push_back("Text Level Up Dash");
            if (IsLevelRemainingLessThan(LevelUpDash::MAX_REMAINING_LEVEL_FOR_DISPLAYING_LEFT_LEVEL + 1))
                faces.push_back("Text Left Level");
            faces.push_back("Remaining Timer");
        }
        if (IsActivePurchaseBooster()) faces.push_back("Text Dash Boost");
        CountLevels();
        MetaContextElementUtils::SetCommonRemainingTimer(Find("Remaining Timer"), CountdownTo(EndTimestamp()));
        for (const std::string& face : faces) {
            for (const char* const each :
                 {"Text Level Up Dash", "Text Left Level", "Remaining Timer", "Text Dash Boost"})
                SetActive(each, face == each);
            co_await Seconds(FLIP_INTERVAL);
        }
    }

    Routine flipping;
};
DESCRIBE(LevelUpDashEventTagController, View)

// Tells that the dash is over, and goes.
class LevelUpDashExpiredTooltipController : public View {
    OBJECT(LevelUpDashExpiredTooltipController)

    float remaining = 3;

protected:
    void SetUp() override { Close(); }

private:
    Routine Close() {
        GetAnimator()->SetBool("Active", true);
        co_await Seconds(remaining);
        GetAnimator()->SetBool("Active", false);
        co_await Seconds(1);
        Destroy(*sceneObject);
    }
};
DESCRIBE(LevelUpDashExpiredTooltipController, View, FIELDS(remaining))

}
