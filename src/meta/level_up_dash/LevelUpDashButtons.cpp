/*
 * Shows the dash outside its own popup: as a button, as a tag whose texts take turns, and as a
 * note that goes by itself. The button and the tag send the same global event to open the dash and
 * count down to the same end. The tag runs a routine that asks before each text whether it
 * applies, while level-ups refresh its number in between.
 */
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
        // The type is written first, so that it is in place when the base class sets up.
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
            // Asked at the click and not at setup, because the dash can end while the tag is still
            // there.
            if (IsActiveLevelUpDash()) EventSender::SendGlobalMetaEvent({"OpenLevelUpDash"});
        });
        flipping = Flip();
    }

private:
    static constexpr float FLIP_INTERVAL = 4;

    static bool IsStageNear() {
        return IsLevelRemainingLessThan(LevelUpDash::MAX_REMAINING_LEVEL_FOR_DISPLAYING_LEFT_LEVEL + 1);
    }
    // While a stage is near, the number is rewritten. Once none is, a number still on show would
    // be stale, so the first face takes its place.
    void CountLevels() const {
        if (IsStageNear())
            SetGlobalText("Text Left Level", "LEVEL_UP_DASH_EVENT_TAG_LEFT",
                          GetTargetMissionLevel(-1) - BlackboardQueryUtils::GetMyLevel());
        else if (Find("Text Left Level").IsActive()) ShowFace("Text Level Up Dash");
    }

    void ShowFace(std::string_view shown) const {
        // Exactly the face of that name stays on; a name that isn't in the list would hide them
        // all.
        for (const auto& [face, isWorthTelling] : FACES) SetActive(face, face == shown);
    }
    Routine Flip() {
        // The number is written before its face can have its turn.
        CountLevels();
        MetaContextElementUtils::SetCommonRemainingTimer(Find("Remaining Timer"), CountdownTo(EndTimestamp()));
        for (const auto& [face, isWorthTelling] : FACES) {
            // The conditions are asked when the turn comes, so a boost that ended in the meantime
            // is passed over. Two faces that apply take 8 seconds, and the last one shown stays
            // after the round.
            if (!isWorthTelling()) continue;
            ShowFace(face);
            co_await Seconds(FLIP_INTERVAL);
        }
    }

    // The order here is the order of the turns. The names are those of child elements, and
    // CountLevels uses two of them as well, so they must change together.
    static constexpr std::pair<std::string_view, bool (*)()> FACES[] = {{"Text Level Up Dash", IsActiveLevelUpDash},
                                                                        {"Text Left Level", IsStageNear},
                                                                        {"Remaining Timer", IsActiveLevelUpDash},
                                                                        {"Text Dash Boost", IsActivePurchaseBooster}};
    SoleRoutine flipping;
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
        // Leaves the animator a second to play the way out before the object is destroyed; with 3
        // seconds on show it is gone after about 4.
        co_await Seconds(1);
        Destroy(*sceneObject);
    }
};
DESCRIBE(LevelUpDashExpiredTooltipController, View, FIELDS(remaining))

}
