/*
 * Checks how slot events travel between the message channels, the symbols, the pay lines and the
 * reel movement. The fixture writes both the animations that symbols play and the names of events
 * heard on two channels into one string, so a single comparison covers what happened and in which
 * order. Tests add the component under test by its class name, send it an event or call it, then
 * read that string with Seen and the visible lines with LinesShown.
 */
#include <fmt/format.h>

#include "engine/motion/animator/Animator.h"
#include "slot/TestMachine.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/symbols/Symbol.h"
#include "slot/engine/symbols/lines/PayLines.h"
#include "slot/engine/tasks/events/SlotMachineEventForwarder.h"

using namespace RedoDoror;

namespace {

struct SlotEventsTest : TestMachine {
    SlotEventsTest() {
        for (int reel = 0; reel < 3; ++reel) FillStrip(reel, "0123456789");
        CreateReels();
        machine.Visit([&](BaseSymbol& symbol) {
            static_cast<Symbol&>(symbol).onPlay.listeners.Add([&](Ref<Symbol> shown, const std::string& animation) {
                seen += fmt::format("{}{} {}, ", shown->column, shown->row, animation);
            });
        });
        for (const char* const channel : {"OnSlotEvent", "OnSlotDetailEvent"})
            MessageDispatcher::Register(channel, listener);
    }
    // The listener captures this, so it has to leave both channels before the fixture is gone; a
    // later dispatch would otherwise write into a dead object.
    ~SlotEventsTest() override {
        for (const char* const channel : {"OnSlotEvent", "OnSlotDetailEvent"})
            MessageDispatcher::UnRegister(channel, listener);
    }
    // Builds a component by class name with its fields from JSON. A class with a payLinesList also
    // gets the sets a and b. That field is reached through reflection and an unchecked cast, so it
    // must be exactly a vector of Ref<PayLines>.
    Component& Add(const char* type, const char* fields = "{}") {
        return machine.sceneObject->Add(*Class::Find(type), [&](Component& component) {
            Content content("test");
            ReadFields(component, Json::Parse(fields), content);
            if (const Field* const lines = component.GetClass().FindField("payLinesList"))
                *static_cast<std::vector<Ref<PayLines>>*>(lines->at(static_cast<Object*>(&component))) = {
                    MakeLines("a"), MakeLines("b")};
        });
    }
    PayLines* MakeLines(const char* name) {
        SceneObject& object = SceneObject::Create(name, &game);
        return &object.Add<PayLines>([&](PayLines& set) {
            for (int i = 0; i < 3; ++i) {
                SceneObject& line = SceneObject::Create(std::to_string(i), &object);
                line.Add<Animator>();
                set.lines.push_back(&line.Add<LineRenderer>());
            }
            set.Stop();
        });
    }
    // Looks both sets up without a null check, so a component with a payLinesList must have been
    // added first. A line is named by its set and its number, as in "a0".
    std::string LinesShown() {
        std::string shown;
        for (const char* const set : {"a", "b"})
            for (const auto& line : game.Find(set)->GetChildren())
                if (line->IsActive()) shown += set + line->name + " ";
        return shown;
    }
    // Empties the record as it hands it over, so the next check sees just what came after this
    // one.
    std::string Seen() { return std::exchange(seen, ""); }
    static void Send(const char* name, Value value = {}, int slot = 0) {
        MessageDispatcher::Dispatch("OnWinEvent", {name, slot, std::move(value)});
    }

    std::string seen;
    const MessageDispatcher::EventDelegate listener = [this](const EventData& event) { seen += event.name + ", "; };
    // Line indices count from 1: these wins light the lines named 0 and 2, and the third has cells
    // but no line. The first two share the cell 0,0, which shows whether a handler merges cells or
    // goes win by win.
    const List<SymbolWin> wins{SymbolWin{.lineIndex = 1, .cells = {{0, 0}, {1, 1}}},
                               SymbolWin{.lineIndex = 3, .cells = {{0, 0}, {1, 2}}},
                               SymbolWin{.lineIndex = std::nullopt, .cells = {{2, 2}}}};
};

}

TEST_F(SlotEventsTest, WinsShowOnSymbolsAndLines) {
    Add("RedoDoror.SlotMachineEventForwarder_Line");
    Send("TotalWin", wins, 1);
    EXPECT_EQ(Seen() + LinesShown(), "") << "of another slot";
    Send("TotalWin", wins);
    EXPECT_EQ(Seen(), "00 Win, 11 Win, 12 Win, 22 Win, ") << "each cell once";
    EXPECT_EQ(LinesShown(), "a0 a2 ");
    Send("SkipWin");
    EXPECT_EQ(LinesShown(), "");
    // The value 1 picks the second set, b. The fixture's listener hears this event too, so the
    // next line throws its name away.
    MessageDispatcher::Dispatch("OnSlotDetailEvent", {"ChangePayLine", 0, 1});
    Seen();
    Send("SingleWin", wins[1]);
    EXPECT_EQ(Seen(), "00 Win, 12 Win, ");
    EXPECT_EQ(LinesShown(), "b2 ");
    Send("TotalWinLine", wins);
    EXPECT_EQ(Seen() + LinesShown(), "b0 b2 ");
}

TEST_F(SlotEventsTest, HandlersTakeTheDisplayApart) {
    Component& forwarder = Add("RedoDoror.SlotWinEventForwarder");
    Add("RedoDoror.PayLinesHandler");
    Add("RedoDoror.SpotDirectWinHandler");
    // Connects an event of the forwarder to an operation given by name. The target is the
    // machine's object, because the handlers sit there beside the forwarder.
    const auto bind = [&](const char* event, const char* call) {
        const Field& field = *forwarder.GetClass().FindField(event);
        static_cast<SceneEvent<List<SymbolWin>>*>(field.at(static_cast<Object*>(&forwarder)))
            ->calls.push_back({machine.sceneObject, call, {}});
    };
    bind("onTotalWinLine", "RedoDoror.PayLinesHandler.TotalWinLine");
    bind("onTotalWin", "RedoDoror.SpotDirectWinHandler.TotalWin");
    Send("TotalWinLine", wins);
    EXPECT_EQ(Seen() + LinesShown(), "a0 a2 ");
    Send("TotalWin", wins);
    // Cell 0,0 plays twice here, once for each win that holds it, unlike in the test above.
    EXPECT_EQ(Seen(), "00 Direct Win, 11 Direct Win, 00 Direct Win, 12 Direct Win, 22 Direct Win, ");
}

TEST_F(SlotEventsTest, StopsAreToldWithTheSymbolsThatPlayersWatch) {
    auto& forwarder = static_cast<SlotMachineEventForwarder&>(Add("RedoDoror.SlotMachineEventForwarder"));
    // The outer list goes by reel: just reel 1 has watched cells, in rows 0 and 2, so reel 0
    // reports its stop and nothing more.
    slot.expectation.expectationSpots = {{}, {{1, 0}, {1, 2}}, {}};
    forwarder.OnPrepareStoppedReel(0);
    EXPECT_EQ(Seen(), "PrepareStoppedReel, ");
    forwarder.OnPrepareStoppedReel(1);
    EXPECT_EQ(Seen(),
              "PrepareStoppedReel, 10 Stop Effect, PrepareStoppedSpecialSymbol, 12 Stop Effect, "
              "PrepareStoppedSpecialSymbol, ");
    forwarder.OnPrepareStoppedCacadeReel(1);
    forwarder.OnStoppedSlotMachine();
    EXPECT_EQ(Seen(), "PrepareStoppedReel, StoppedSlotMachine, ");
}

TEST_F(SlotEventsTest, TheMovementFollowsTheEventsOfItsSlot) {
    // The state carries over from row to row. The first event is for slot 1 and must leave this
    // movement stopped; the others address slot 0.
    for (const auto& [name, id, state] :
         {std::tuple("SpinSlotMachine", 1, SpinState::Stopped), std::tuple("SpinSlotMachine", 0, SpinState::Spinning),
          std::tuple("StopSlotMachine", 0, SpinState::Stopping),
          std::tuple("ReSpinSlotMachine", 0, SpinState::Spinning)}) {
        MessageDispatcher::Dispatch("OnSlotEvent", {name, id, {}});
        EXPECT_EQ(movement.spinState, state) << name;
    }
}
