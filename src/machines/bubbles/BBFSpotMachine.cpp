/*
 * Spins a one-cell machine by sending a single label down through its window again and again, with
 * a new text each time, until the final one rests in the middle.
 */
#include "machines/bubbles/BBFSpotMachine.h"

#include "engine/object/World.h"
#include "engine/ui/layout/Rectangle.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot::BBF {  // bubbles

Routine BBFSpotMachine::SpinTo(std::string text, std::vector<std::string> passing) {
    constexpr int TURNS = 14, HASTE = 5;
    Rectangle& place = *Ref(prize->Get<Rectangle>());
    const float height = Ref(prize->sceneObject->GetParent()->Get<Rectangle>())->GetSize().y;
    GSManager::Play("Spin_Start");
    const Patience patience;
    int turn = -1;
    for (float part = 0; part < 1;) {
        co_await NextFrame();
        part = std::min(1.0f, part + World::Current().clock.delta / seconds * (patience.IsOver() ? HASTE : 1));
        // Eases in and out and ends at 13.5: turn 13 shows the final text, and (0.5 - 13.5 + 13) *
        // height puts it at 0, the middle.
        const float way = part * part * (3 - 2 * part) * (TURNS - 0.5f);
        if (const int now = static_cast<int>(way); now != turn) {
            turn = now;
            // The list needs at least one text because of the modulo.
            prize->SetText(turn == TURNS - 1 ? text : passing.at(turn % passing.size()));
            GSManager::Play("Wheel_Tick");
        }
        place.SetAnchoredPosition({0, (0.5f - way + static_cast<float>(turn)) * height});
    }
    GSManager::Play("Chime");
}

DESCRIBE(BBFSpotMachine, Component, FIELDS(prize, seconds))

}
