#pragma once

#include "core/Namespaces.h"
#include "engine/draw/sprite/LineRenderer.h"

namespace RedoDoror {

// The pay lines of a machine, drawn over its reels. Each has an animator.
class PayLines : public Component {
    OBJECT(PayLines)

    static constexpr std::string_view ON_CHANGE_PAYLINE = "ChangePayLine";  // of machines with several sets of lines
    static constexpr const char* PAYLINE_SHOW_ANIAMTION = "Show";
    static constexpr const char* PAYLINE_BLINK_ANIMATION = "Blink";

    std::vector<Ref<LineRenderer>> lines;

    // By its number from 0. The name is that of a trigger of its animator.
    void Play(int lineIndex, const std::string& animationName);
    // Hides them all.
    void Stop();
};

// A component that shows pay lines. A machine may have several sets of them.
class PayLinesOwner {
public:
    std::vector<Ref<PayLines>> payLinesList;

protected:
    virtual ~PayLinesOwner() = default;
};

}
