#pragma once

#include "core/Namespaces.h"
#include "engine/time/Routine.h"
#include "graph/Blackboard.h"

// The bonuses of a turn, for code: the server's results, and the nodes of the content tree that are opened on them.
namespace ZaruDovido::Slot::BonusUtils {

// Of the open spin; none where it has no such result.
Blackboard* GetBonusResponse(int bonusId);
Blackboard* GetNextUnusedBonusResponse(int bonusId);
inline bool CheckBonus(int bonusId) { return GetBonusResponse(bonusId); }

// These mark the result as used.
void BeginBonus(int bonusId);
void BeginBonus1(Blackboard* bonusResult);
void EndBonus();

// Credits the open bonus, and has the bar count up.
void AddBonusEarnCredit(int64_t credit);
// The same for what the server pays for it and isn't credited yet. The bar shows that at once: a banner has counted it,
// or a total is about to.
void AddRestOfBonusCredit();

// What a total tells: the win of the turn so far. A bonus that a spin of another one has won tells its own, as the
// other one goes on and has its total later.
bool IsInsideAnother();
int64_t GetTotal();

// Nobody has to await a claim: the turn doesn't end before it is answered. The answer is none when it has failed.
// A claim for another bonus than the open one is dropped. The decision is the index that the player has selected, or a
// list where the bonus asks for one.
Task<Ref<Blackboard>> ClaimBonus(int bonusId, const Value& decision = 0);
Task<Ref<Blackboard>> ClaimBonusV1(const std::string& uid, const Value& decision = 0);
bool IsClaimed(const Blackboard& bonusResult);
bool AreClaimsAnswered();

// These tell analytics of a bonus that was played, and of a jackpot.
void Report(int bonusId, int64_t earnCredit);
void ReportJackpot(int jackpotIndex, int64_t credit);

}
