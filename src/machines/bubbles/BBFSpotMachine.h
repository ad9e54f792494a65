#pragma once

#include "engine/time/Routine.h"
#include "engine/ui/graphic/Label.h"

namespace ZaruDovido::Slot::BBF {  // bubbles

// A slot machine of one cell, which shows one prize.
class BBFSpotMachine : public Component {
    OBJECT(BBFSpotMachine)

    Ref<Label> prize;  // passes by in a window that hides it above and below
    float seconds = 2.2f;

    Routine SpinTo(std::string text, std::vector<std::string> passing);
};

}
