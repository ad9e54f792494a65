/*
 * Declares the analytics class behind the IAnalytics interface: calls about play arrive as typed
 * arguments, while CustomEvent takes a free name and a dictionary of columns. The private
 * SendOfGame takes a game id apart from the other columns, so that methods with a gameId can share
 * one way out. The class declares no fields of its own.
 */
#pragma once

#include "core/host/Analytics.h"

namespace Korvane {

// Where all events end: each becomes a line of JSON for BiEventSender, behind the columns that all have. Those before
// the login are dropped.
class V3Analytics : public IAnalytics {
public:
    void CustomEvent(const std::string& eventName, const Dictionary<std::string, Value>& eventData) override;

    void buyin(int gameId, const std::string& productId) override;
    // Credits are 64-bit because amounts above 2,147,483,647 wouldn't fit an int; keep that width
    // in new overrides.
    void spin(int gameId, int64_t betCredit, int64_t earnCredit, bool freeSpin, bool autoSpin) override;
    void spin_funnel(int gameId) override;
    void bonus(int gameId, int64_t betCredit, int bonusId, int64_t earnCredit) override;
    void freespin_trigger(int gameId, int64_t betCredit, int bonusId, int totalSpinCount, int spinCount,
                          int addedSpinCount) override;
    void jackpot(int gameId, int64_t betCredit, int64_t earnCredit, int jackpotType) override;
    void big_win(int gameId, int64_t betCredit, int64_t earnCredit, int bigWinType, bool freeSpin) override;
    void big_win_gamble(int gameId, int64_t betCredit, int64_t earnCredit, int bigWinType, bool freeSpin) override;
    void keno_pick(int gameId, int64_t baseBet, int64_t extraBet, int ticketCount, int pickType,
                   const std::string& pickedNumber, int markedCount) override;
    void keno_click_auto_change(int gameId, int64_t baseBet, int64_t extraBet, int ticketCount,
                                bool isAutoQuickPick) override;

private:
    void SendOfGame(const std::string& eventName, int gameId, const Dictionary<std::string, Value>& more);
};

}
