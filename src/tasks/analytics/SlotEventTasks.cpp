// What the flows of the machines report.

#include "analytics/GameEvents.h"
#include "blackboard/ContentBlackboardUtils.h"
#include "core/host/Analytics.h"
#include "slot/engine/content/GameTree.h"
#include "tasks/analytics/EventTask.h"

namespace Korvane::MetaTasks::BI {

namespace {

// Reports the spins, bonuses, jackpots, big wins and keno picks of the open game. Most figures are
// read from STATE when the action runs, so each action has to run while the turn, spin, bonus or
// gamble it reports is still there. The small helpers at the top supply the game id, the bet and
// the free spin flag that many of the reports share.
int OpenGameId() { return STATE.Int("./game/gameId"); }
// The slot reports use this bet; the keno ones read ./betCredit and ./extraBetCredit instead.
int64_t TurnBet() { return STATE.Long("./turn/totalBetCredit"); }
// spinType names a number on the task's board, and any value but zero counts as a free spin.
bool IsFreeSpin(const TaskCall& task, const Text& spinType) { return ColumnSource(task.board).Int(spinType) != 0; }

// With a product it remembers that; without, it reports those that it remembers, as bought for the open game.
ACTION(BI_buyin, "", Text product) {
    // The product is a path on the board with the id below it: "offer" is read as "offer/id".
    if (product.empty()) SendBuyins(OpenGameId());
    else RememberBuyin(ColumnSource(self.board).TextOrEmpty(product + "/id"));
};

ACTION(BI_spin, "", Text spinType) {
    Analytics::spin(OpenGameId(), TurnBet(), STATE.Long("./spin/response/result/earnCredit"),
                    IsFreeSpin(self, spinType), STATE.Flag("./autoSpin"));
};
ACTION(BI_spin_funnel, "") { Analytics::spin_funnel(OpenGameId()); };

void SendBonus(ColumnSource bonus) {
    // An empty source sends nothing, which covers both actions that call this.
    if (bonus) Analytics::bonus(OpenGameId(), TurnBet(), bonus.Int("bonusId"), bonus.Long("earnCredit"));
}
ACTION(BI_bonus, "BI Bonus {0}", Text bonusId) {
    // The bonus is looked up only once the spin has a result. Its id arrives as text, and atoi
    // makes 0 of text that does not start with a number.
    if (STATE.Child("./spin/response/result"))
        SendBonus(ContentBlackboardUtils::GetBonusResponse(STATE.Child("./spin").Get(), std::atoi(bonusId.c_str())));
};
ACTION(BI_bonus1, "BI Bonus {0}", Board bonusResponse) { SendBonus(bonusResponse); };

ACTION(BI_freespin_trigger, "", bool isAdd) {
    const ColumnSource parent = STATE.Child("./spin/parent");
    // Directly under a turn the free spins belong to ./bonus. Under any other parent, that parent
    // is itself the bonus, and its counts are the ones to report.
    const ColumnSource bonus =
        parent.Any("type").To<ContentNodeType>() == ContentNodeType::Turn ? STATE.Child("./bonus") : parent;
    const int total = bonus.Int("totalSpinCount");
    // The last argument is the number of spins just won: with a total of 15 and 5 added it is 5 if
    // isAdd is set, otherwise the full 15.
    Analytics::freespin_trigger(OpenGameId(), TurnBet(), bonus.Int("bonusId"), total, bonus.Int("spinCount"),
                                isAdd ? ColumnSource(self.board).Int("response/addedSpinCount") : total);
};

ACTION(BI_jackpot, "") {
    Analytics::jackpot(OpenGameId(), TurnBet(), STATE.Long("./bonus/response/earnCredit"),
                       STATE.Int("./bonus/response/jackpotIndex"));
};
ACTION(BI_big_win, "", Text spinType, int bigWinType) {
    // The win comes from the spin as a whole, not from the response's result that BI_spin reads.
    // The gamble report below takes it from ./gamble.
    Analytics::big_win(OpenGameId(), TurnBet(), STATE.Long("./spin/earnCredit"), bigWinType,
                       IsFreeSpin(self, spinType));
};
ACTION(BI_big_win_gamble, "", Text spinType, int bigWinType) {
    Analytics::big_win_gamble(OpenGameId(), TurnBet(), STATE.Long("./gamble/earnCredit"), bigWinType,
                              IsFreeSpin(self, spinType));
};

ACTION(AE_keno_pick, "AE Keno Pick [{0}]", BIPickType pickType, Text pickedNumber, Text markedCount) {
    const ColumnSource agent(self.board);
    // A quick pick has no single number, so an empty text stands in its place.
    Analytics::keno_pick(OpenGameId(), STATE.Long("./betCredit"), STATE.Long("./extraBetCredit"),
                         STATE.Int("./game/ticketCount"), static_cast<int>(pickType),
                         pickType == BIPickType::QuickPick ? "" : agent.TextOrEmpty(pickedNumber),
                         agent.Int(markedCount));
};
ACTION(AE_keno_click_auto_change, "AE Keno AuotQuickPick = {0}", Text isAutoQuickPick) {
    Analytics::keno_click_auto_change(OpenGameId(), STATE.Long("./betCredit"), STATE.Long("./extraBetCredit"),
                                      STATE.Int("./game/ticketCount"), ColumnSource(self.board).Flag(isAutoQuickPick));
};

}

}
