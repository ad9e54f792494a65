/*
 * Holds the default rule for when a note wants to be shown, and switches its animator.
 */
#include "lobby/ingame/eligible/EligibleBetItem.h"

#include "state/games/Bets.h"

namespace Korvane {

bool EligibleBetItem::UpdateBet(int64_t total) {
    if (!IsAvailableInternal() || GetThreshold() == -1) return false;
    const bool wasEnough = std::exchange(isBetEnough, total >= GetThreshold());
    // Reaching the bet is reported even during a spin, falling short of it only outside one.
    return isBetEnough ? !wasEnough : !BlackboardQueryUtils::IsGameSpin();
}

void EligibleBetItem::Appear() {
    GetAnimator()->SetBool("IsActive", true);
    // Filled in at each showing, from what UpdateBet stored before.
    UpdateAll();
}

void EligibleBetItem::Disappear() { GetAnimator()->SetBool("IsActive", false); }

void EligibleBetItem::SetTexts(const std::string& title, const std::string& info) const {
    SetText("Text Title", title);
    SetText("Text Info", info);
}

DESCRIBE(EligibleBetItem, View)

}
