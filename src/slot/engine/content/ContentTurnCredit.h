#pragma once

#include "core/events/MessageDelegates.h"
#include "slot/engine/content/CountUp.h"

namespace RedoDoror {

// The win of the turn, which counts up on the screen. Tells with "UpdatedTurnCredit" when it has arrived.
class ContentTurnCredit : public CountUp {
    OBJECT(ContentTurnCredit)

    float extraTimeY = 1;  // more time for wins from ten bets up

    void SetCredit(ContextElement* creditText, int64_t targetCredit) { Set(creditText, targetCredit); }
    void UpdateCredit(ContextElement* creditText, int64_t unitCredit, int64_t targetCredit) {
        Update(creditText, unitCredit, targetCredit);
    }
    void SetText(int64_t credit) { Show(credit); }

protected:
    std::string Format(int64_t number) const override;
    float GetExtraTime(float units) const override { return units >= 10 ? extraTimeY : 0; }
    void OnArrived() override;
};

// For a listener to "OnCreditEvent": acts once all that the turn has won is shown, counted up or at once.
MessageDelegates::Map WhenTurnCreditShows(std::function<void()> act);

}
