#pragma once

#include <array>

#include "state/metagames/SeasonPass.h"
#include "views/View.h"

namespace Korvane {

// Fills a "Vivo Dizu Always Reward Cell Item" with what is promised or was given. Popups have room to say how many
// tickets there are, where the track tells their bet.
void ShowSeasonPassReward(const Element& item, Blackboard* reward, bool isPopupReward = false);

// A level of the track: what it has for everybody, and for who has bought the pass.
class SeasonPassStep : public View {
    OBJECT(SeasonPassStep)

    void Show(const SeasonPassInfo& pass, int newLevel, Blackboard* rewards);
    int GetLevel() const { return level; }

    // What has just been claimed there lights up, and sounds like what it is.
    void Celebrate(bool isPaid) const;

    // The player wants the reward of a level, perhaps the paid one.
    Callback<void(int level, bool isPaid)> onClaim;

protected:
    void SetUp() override;

private:
    void ShowSide(const char* name, const SeasonPassReward& side, bool isReached, bool isLocked) const;

    int level = 0;
    std::array<BlackboardList, 2> shown;  // for everybody, and with the pass
};

}
