#pragma once

#include "engine/motion/animator/Animator.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "graph/Blackboard.h"

namespace ZaruDovido::Slot::LTE {  // lotus

constexpr int FIRST_TRAIN = 13, TRAIN_COUNT = 3, BLANK = 16;  // symbols; the trains are green, red and blue

enum class CarriageType { Jackpot, Coins, FreeSpins };

// One carriage of the train, which carries one prize after the other.
class LTECarriageBehaviour : public Component {
    OBJECT(LTECarriageBehaviour)

    Ref<Animator> animator;  // with "Move", "Win" and "ResetWin"
    Ref<Image> body;
    Ref<Label> coinText, descriptionText;

    bool IsLast = false;
    CarriageType Type() const { return carriageType; }
    int64_t Credit() const { return coinsAmount; }

    // Throws std::out_of_range for an entry that no carriage can show.
    static void Check(const Blackboard& entry);
    void SetCarriage(const Blackboard& entry, float x);
    void OnWin();
    void DispatchWinEvent() const;
    void SetJackpotCredit(int64_t credit) { coinsAmount = credit; }
    void OnReset() const { animator->SetTrigger("ResetWin"); }
    void SetMovement(bool isMoving) const { animator->SetBool("Move", isMoving); }

private:
    CarriageType carriageType = CarriageType::Coins;
    int64_t coinsAmount = 0;
    int freeSpinCount = 0;
};

}
