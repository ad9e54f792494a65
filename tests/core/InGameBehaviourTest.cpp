#include <gtest/gtest.h>

#include "BuildScene.h"
#include "blackboard/Boards.h"
#include "core/events/MessageDispatcher.h"
#include "engine/ui/canvas/CanvasGroup.h"

using namespace RedoDoror;

namespace Test {

class Bound : public Component {
    OBJECT(Bound)

    void Note() { notes += "called;"; }
    void NoteNumber(int64_t number) { notes += std::to_string(number) + ";"; }
    std::string Notes() { return std::exchange(notes, ""); }

private:
    std::string notes;
};
DESCRIBE(Bound, Component, OPERATIONS(Note, NoteNumber))

struct InGameTest : testing::Test {
    Boards boards;
};

}

using namespace Test;

TEST_F(InGameTest, EventsReachWhatContentBindsToThem) {
    SceneObject& object = Build(R"({"name": "Hud", "components": [{"type": "Test.Bound"},
        {"type": "RedoDoror.InGameBehaviour", "enableContentEvent": false,
         "onEnterGame": [{"target": ".", "call": "Note"}], "onSpinButton": [{"target": ".", "call": "Note"}]},
        {"type": "RedoDoror.InGameCreditBehaviour", "onUpdateBetCredit": [{"target": ".", "call": "NoteNumber"}]},
        {"type": "RedoDoror.SlotBehaviour", "onStopSlotMachine": [{"target": ".", "call": "Note"}]},
        {"type": "RedoDoror.VideoPokerInGameBehaviour",
         "onUpdateHandsCount": [{"target": ".", "call": "NoteNumber"}]}]})");
    Bound& bound = *object.Get<Bound>();
    const auto after = [&](const char* channel, EventData event) {
        MessageDispatcher::Dispatch(channel, event);
        return bound.Notes();
    };
    EXPECT_EQ(after("OnContentEvent", {"BeginGame"}), "") << "switched off";
    EXPECT_EQ(after("OnSpinButtonEvent", {"whatever"}), "called;");
    EXPECT_EQ(after("OnCreditEvent", {"UpdateBetCredit", 0, int64_t{1} << 40}), "1099511627776;");
    EXPECT_EQ(after("OnCreditEvent", {"BetMax"}), "");
    EXPECT_EQ(after("OnSlotEvent", {"StopSlotMachine"}), "called;");
    EXPECT_EQ(after("OnContentEvent", {"UpdateHandsCount", 0, 5}), "5;");
    object.SetActive(false);
    EXPECT_EQ(after("OnSlotEvent", {"StopSlotMachine"}), "");
    object.SetActive(true);
    EXPECT_EQ(after("OnSlotEvent", {"StopSlotMachine"}), "called;");
}

TEST_F(InGameTest, MetaUIReactsBetweenSpins) {
    const auto autoSpin = BlackboardUtils::GetOrCreateVariable<bool>("./autoSpin");
    SceneObject& object = Build(R"({"name": "Icon", "components": [{"type": "CanvasGroup"},
        {"type": "RedoDoror.InGameBehaviour"}, {"type": "RedoDoror.InGameMetaUIInteractable"}]})");
    const auto after = [&](const char* event) {
        MessageDispatcher::Dispatch(std::string_view(event) == "press" ? "OnSpinButtonEvent" : "OnContentEvent",
                                    {event});
        return object.Get<CanvasGroup>()->IsInteractable();
    };
    EXPECT_FALSE(after("BeginGame"));
    EXPECT_TRUE(after("ReadyGame"));
    EXPECT_FALSE(after("press"));
    EXPECT_TRUE(after("EndTurn"));
    autoSpin.Set(true);
    EXPECT_FALSE(after("press"));
    EXPECT_FALSE(after("EndTurn"));
    autoSpin.Set(false);
    EXPECT_TRUE(object.Get<CanvasGroup>()->IsInteractable()) << "no further turn follows";
    autoSpin.Set(true);
    EXPECT_TRUE(after("FailSpin"));
    EXPECT_FALSE(after("BeginTurn")) << "no press begins the turns of auto spin";
    EXPECT_FALSE(after("EndGame"));
    EXPECT_FALSE(after("ReadyGame")) << "the game is over";
    Call(*object.GetComponents().back(), "AwakeMetaUI");
    EXPECT_TRUE(object.Get<CanvasGroup>()->IsInteractable());
}
