/*
 * Spins one label like a reel: passing texts run through it from top to bottom until the wanted
 * one stops in the middle.
 */
#include "machines/BBF/BBFSpotMachine.h"

#include "engine/ui/layout/Rectangle.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot::BBF {  // bubbles

Routine BBFSpotMachine::SpinTo(std::string text, std::vector<std::string> passing) {
    constexpr int TURNS = 14;
    Rectangle& place = *Ref(prize->Get<Rectangle>());
    const float height = Ref(prize->sceneObject->GetParent()->Get<Rectangle>())->GetSize().y;
    GSManager::Play("Spin_Start");
    int turn = -1;
    co_await Glide(this, seconds, [&](float part) {
        // Ends at 13.5, halfway through the last turn, where the offset is 0.5 - 13.5 + 13 = 0.
        // There must be at least one passing text, as the turn is taken modulo their number.
        const float way = part * (TURNS - 0.5f);
        if (const int now = static_cast<int>(way); now != turn) {
            turn = now;
            prize->SetText(turn == TURNS - 1 ? text : passing.at(turn % passing.size()));
            GSManager::Play("Wheel_Tick");
        }
        place.SetAnchoredPosition({0, (0.5f - way + static_cast<float>(turn)) * height});
    });
    GSManager::Play("Reel_Stop_1");
}

DESCRIBE(BBFSpotMachine, Component, FIELDS(prize, seconds))

}
