#pragma once

#include "slot/engines2/cards/Cards.h"
#include "views/View.h"
#include "wire/messages/Game.h"

namespace Korvane {

// A card on the poker table. Its look comes from the table's card assets.
class TableCard : public View {
    OBJECT(TableCard)

    // How it stands after the deal, or between two.
    enum class Mark { None, Held, Win, GreatWin, Dim };

    struct Face {
        ClientModels::PokerCard card;
        std::string bonus;      // on a bonus card: "MINI"
        bool hasBadge = false;  // of those that bring reflips
    };

    // Turns it face up, or changes its face. The last one that matters takes its time.
    Routine Turn(Face face, bool isSlow);
    void Close();
    void SetMark(Mark mark) const;
    // Hides its badge. False when it has none.
    bool TakeBadge() const;

    static constexpr float SLOW_SECONDS = 0.8f;

private:
    void Draw(const Face& face) const;
};

}
