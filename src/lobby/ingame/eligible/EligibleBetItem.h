#pragma once

#include "views/View.h"

namespace Korvane {

// A note on a feature that only pays from some bet on. It wants to be shown when the player has just reached that bet,
// and whenever he chooses a lower one.
class EligibleBetItem : public View {
    OBJECT(EligibleBetItem)

    // False for one that this room has no use for.
    virtual bool Init() { return true; }
    // Returns whether it wants to be shown after that change of the total bet.
    virtual bool UpdateBet(int64_t total);
    void Appear();
    void Disappear();

protected:
    // Whether the feature is on for the player.
    virtual bool IsAvailableInternal() const = 0;
    // -1 for none.
    virtual int64_t GetThreshold() const = 0;
    virtual void UpdateAll() = 0;
    void SetTexts(const std::string& title, const std::string& info) const;

    bool isBetEnough = false;
};

}
