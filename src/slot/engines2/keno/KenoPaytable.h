#pragma once

#include "slot/engines2/keno/Ticket.h"

namespace RedoDoror::Keno {

// What a ticket of one count of picks pays, in bets: for one hit, for two, and so on.
struct KenoPay {
    RECORD(KenoPay)

    std::vector<int64_t> pay;
};

struct KenoWin {
    RECORD(KenoWin)

    int64_t earnCredit = 0;
    int64_t multiplier = 1;
    std::vector<Ref<SpotInstance>> spots;  // that are hit
};

class KenoPaytable : public Asset {
    OBJECT(KenoPaytable)

    std::vector<KenoPay> paytable;  // for one pick, for two, and so on

    // 0 for what the table doesn't have.
    int64_t GetPay(int picks, int hits) const;
    // Of the ticket as it stands. Without a hit it allocates nothing.
    KenoWin FindWin(const KenoMediator& game, int64_t betCredit, int64_t multiplier) const;
};

}
