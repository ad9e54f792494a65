#pragma once

#include "local/Feature.h"

// The player's coins, gems and reward points. The coins are always the first ones, less totalBetCredit, plus
// totalWinCredit and metaEarnCredit. A balance stops at the largest number: what comes beyond that is lost.
namespace Korvane::Local {

// These refuse who hasn't enough.
void PayBet(Call& call, int64_t coins);
void Spend(Call& call, int64_t coins);
void SpendGems(Call& call, int64_t gems);

// At a machine, and anywhere else.
void Win(Call& call, int64_t coins);
void Earn(Call& call, int64_t coins);
void EarnGems(Call& call, int64_t gems);
// They raise the tier.
void EarnPoints(Call& call, int64_t points);
int GetReachedTier(const Call& call);

// So many hundredths of an amount, and what the player's tier makes of one. Exact wherever the result fits.
int64_t Hundredths(int64_t amount, int64_t numerator);
int64_t WithTier(const Call& call, int64_t coins);

UserSyncInfo GetBalances(const Call& call);

}
