#include "engine/base/Random.h"
#include "engine/ui/graphic/Label.h"
#include "meta/mini_slot/MiniSlot.h"
#include "slot/engine/records/SlotData.h"
#include "slot/engines2/meta/MetaSlots.h"
#include "slot/engines2/meta/PickMachine.h"
#include "slot/machine/Awaiting.h"

// The scene "minigames" plays the small machines by themselves, with chance in place of a server, and for nothing.
namespace Korvane {

using ZaruDovido::Slot::NextEvent;

// Spins the machine beside it. A middle row of one kind wins.
class MiniSlotShowcase : public Component {
    OBJECT(MiniSlotShowcase)

    List<List<int>> strips;
    Ref<Label> sign;
    std::string winText, lossText;
    SceneEvent<> onWon;

    void OnFirstFrame() override { Play(); }

private:
    Routine Play() {
        MiniSlot& slot = *Ref(Get<MiniSlot>());
        MiniSlot::PublishReelSets({strips});
        co_await slot.Build(DrawStops());
        for (;;) {
            co_await NextEvent(this, "OnMetaSlotSpinButtonEvent", "Spin");
            sign->SetText("");
            slot.Spin();
            co_await slot.StopAt(DrawStops());
            ShowWin(slot);
        }
    }

    List<int> DrawStops() const {
        List<int> stops;
        for (const List<int>& strip : strips) stops.push_back(Random::Range(0, static_cast<int>(strip.size())));
        return stops;
    }

    void ShowWin(const MiniSlot& slot) const {
        const SlotData& data = *MetaSlots::GetSlotData(0);
        const int row = data.row / 2, symbol = data.deck->GetSymbol(0, row)->symbol;
        bool isWon = true;
        for (int column = 0; column < data.column; ++column)
            isWon = isWon && data.deck->GetSymbol(column, row)->symbol == symbol;
        sign->SetText(isWon ? winText : lossText);
        if (!isWon) return;
        slot.ShowWin(symbol, row);
        onWon();
    }
};
DESCRIBE(MiniSlotShowcase, Component, FIELDS(strips, sign, winText, lossText, onWon))

// Deals the pick machine beside it one game after the other.
class PickShowcase : public Component {
    OBJECT(PickShowcase)

    SceneEvent<> onDealt, onWon;

    void OnFirstFrame() override { Deal(); }

    Routine Conclude() {
        co_await Seconds(0.5f);
        machine().Win();
        machine().OpenRemainSymbols();
        onWon();
        co_await Seconds(3);
        Deal();
    }

private:
    // Every other game is without the lowest kind.
    void Deal() {
        const int lowest = games++ % 2;
        machine().Initialize();
        machine().InitDeck(Random::Range(lowest, machine().kind), lowest);
        machine().OpenWithoutSymbols();
        machine().BeginPick();
        onDealt();
    }
    BasePickMachine& machine() const { return *Ref(Get<BasePickMachine>()); }

    int games = 0;
};
DESCRIBE(PickShowcase, Component, FIELDS(onDealt, onWon), OPERATIONS(Conclude))

}
