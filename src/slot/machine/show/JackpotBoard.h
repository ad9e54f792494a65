#pragma once

#include "core/events/ChannelBehaviour.h"
#include "engine/motion/animator/Animator.h"
#include "slot/engine/content/ContentJackpotCredit.h"

namespace ZaruDovido::Slot {

// One jackpot of a board. It grows while the player watches, and stands while a turn plays that may win it. Bets that
// don't win what has been added see it locked, and without that.
class JackpotUpdater : public ContentJackpotCredit {
    OBJECT(JackpotUpdater)

    Ref<ContextElement> creditText;
    Ref<Animator> animator;  // with "Lock" and "Won"
    std::string jackpotLockSound = "Jackpot Lock", jackpotUnlockSound = "Jackpot Unlock";

    void UpdateCredit(const Blackboard& info, double multiplier, bool isBetChanged);
    void SetLockStatus(bool isLocked);

protected:
    double GetPayable(double credit) const override;

private:
    std::optional<bool> lockStatus;
    double first = 0;  // what it begins with
};

// Shows "./jackpotList" at the bet that is set.
class JackpotBoard : public ChannelBehaviour {
    OBJECT(JackpotBoard)

    std::vector<Ref<JackpotUpdater>> jackpotUpdaters;  // from the smallest
    std::string bet = "./betCredit";                   // that they grow with
    // After a change of the bet: how many are open, and the total bet that opens the next one, or the last.
    SceneEvent<int, int64_t> onEligibilityChanged;

    JackpotBoard();

    void OnFirstFrame() override;
    void UpdateAllJackpotCredits(bool isBetChanged);
    void UpdateSingleJackpotCredit(int jackpotIndex) { Update(jackpotIndex, false); }

private:
    double GetJackpotMultiplier() const;
    void Update(size_t index, bool isBetChanged);
    void LockByBet();
};

}
