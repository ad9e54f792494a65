/*
 * Links the server's bonus results with the nodes of the content tree. A bonus begins on its
 * response, earns credit on its own node, and may be claimed from the host while it is open. Each
 * claim leaves a flag under the turn's "askedClaims": false once it is asked, true once the host
 * has called back. The awaited answer, IsClaimed and AreClaimsAnswered read that flag, so they
 * need the turn to be open.
 */
#include "slot/machine/BonusUtils.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboardUtils.h"
#include "core/host/Analytics.h"
#include "core/host/MetaSystem.h"
#include "slot/engine/content/GameTree.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot::BonusUtils {

using namespace BlackboardUtils;

namespace {

// By uid, whether it is answered.
Blackboard* AskedClaims() { return GetOrCreateBlackboard(GameTree::OpenNode("turn"), "askedClaims"); }

void Begin(int bonusId, Blackboard* result) {
    SetOrCreateValue(result, "used", true);
    GameTree::BeginBonus(bonusId, result, GameTree::BonusKind::WithSpins);
}

// How they go on after the turn, in place of what the spin's own answer has told.
void KeepJackpots(Blackboard* claimed) {
    // This is the outermost spin's response, from which GameFlow::EndTurn shows the jackpots once
    // the claims are answered.
    Blackboard* const response = GameTree::GetNode(GameTree::GetNode(ContentBlackboard::Turn(), "spin"), "response");
    if (const auto told = FindVariable<BlackboardList>(claimed, "jackpotList"); told && response)
        SetOrCreateValue(response, "jackpotList", *told);
}

// The bonus that a spin has won, with all that is played inside it.
const Blackboard* WonBySpin(const Blackboard* bonus) {
    // Climbs until the parent is a spin, and returns the node just below it. For a pick inside a
    // wheel that a spin has won, it steps from the pick to the wheel and returns the wheel.
    for (const Blackboard* around = GameTree::GetNode(bonus, "parent"); around;
         around = GameTree::GetNode(around, "parent")) {
        if (around->GetValue<ContentNodeType>("type") == ContentNodeType::Spin) return bonus;
        bonus = around;
    }
    return bonus;
}

Blackboard* FindAnswer(const std::string& uid) {
    return GameTree::GetNode(GameTree::GetNode(ContentBlackboard::Turn(), "claims"), uid);
}

// Takes its arguments by value, as a coroutine outlives the call. Without a node of claims it
// doesn't wait.
Task<Ref<Blackboard>> AnswerTo(Ref<Blackboard> asked, std::string uid) {
    while (asked && !asked->GetValue<bool>(uid)) co_await NextFrame();
    co_return FindAnswer(uid);
}

}

Blackboard* GetBonusResponse(int bonusId) {
    Blackboard* const spin = ContentBlackboard::Spin();
    return spin ? ContentBlackboardUtils::GetBonusResponse(spin, bonusId) : nullptr;
}

Blackboard* GetNextUnusedBonusResponse(int bonusId) {
    Blackboard* const spin = ContentBlackboard::Spin();
    return spin ? ContentBlackboardUtils::GetNextUnusedBonusResponse(spin, bonusId) : nullptr;
}

void BeginBonus(int bonusId) { Begin(bonusId, GetBonusResponse(bonusId)); }
void BeginBonus1(Blackboard* bonusResult) { Begin(Ref(bonusResult)->GetValue<int>("bonusId"), bonusResult); }
void EndBonus() { GameTree::EndBonus(); }

void AddBonusEarnCredit(int64_t credit) {
    ContentBlackboardUtils::AddEarnCredit(ContentBlackboard::Bonus(), credit);
    MachineEvents::UpdateTurnCredit(false);
}

void AddRestOfBonusCredit() {
    const int64_t rest = FindValue<int64_t>("./bonus/response/earnCredit") - FindValue<int64_t>("./bonus/earnCredit");
    // With 500 in the response and 300 credited, 200 are added. A second call finds nothing left.
    if (rest <= 0) return;
    ContentBlackboardUtils::AddEarnCredit(ContentBlackboard::Bonus(), rest);
    MachineEvents::UpdateTurnCredit(true);
}

bool IsInsideAnother() {
    const Blackboard* const spin = GameTree::GetNode(WonBySpin(ContentBlackboard::Bonus()), "parent");
    // A spin right under the turn is its main one; any other parent is a bonus that plays this
    // spin.
    return spin && GameTree::GetNode(spin, "parent") != ContentBlackboard::Turn();
}

int64_t GetTotal() {
    return IsInsideAnother() ? WonBySpin(ContentBlackboard::Bonus())->GetValue<int64_t>("earnCredit")
                             : FindValue<int64_t>("./turn/earnCredit");
}

Task<Ref<Blackboard>> ClaimBonus(int bonusId, const Value& decision) {
    const Blackboard* const bonus = ContentBlackboard::Bonus();
    if (!bonus || bonus->GetValue<int>("bonusId") != bonusId) return AnswerTo(nullptr, {});
    return ClaimBonusV1(GameTree::OpenNode("response", bonus)->GetValue<std::string>("uid"), decision);
}

Task<Ref<Blackboard>> ClaimBonusV1(const std::string& uid, const Value& decision) {
    const Ref<Blackboard> asked = AskedClaims();
    // Set before the request, so that a host that calls back at once isn't overwritten with false.
    SetOrCreateValue(asked, uid, false);
    const auto answered = [asked, uid] {
        KeepJackpots(FindAnswer(uid));
        SetOrCreateValue(asked.Get(), uid, true);
    };
    // Success and failure share the callback, so a failed claim ends the wait too. As this
    // function is no coroutine, the request goes out even if nobody awaits the result.
    MetaSystem::SlotClaimBonus(uid, decision, answered, answered);
    return AnswerTo(asked, uid);
}

bool IsClaimed(const Blackboard& bonusResult) {
    // Asks whether the flag exists, not what it holds: a claim counts from the moment it is asked.
    return AskedClaims()->GetVariable(bonusResult.GetValue<std::string>("uid"));
}

bool AreClaimsAnswered() {
    for (const auto& [uid, isAnswered] : AskedClaims()->GetVariables())
        if (!isAnswered->Get<bool>()) return false;
    // Also true when nothing was claimed.
    return true;
}

void Report(int bonusId, int64_t earnCredit) {
    Analytics::bonus(FindValue<int>("./game/gameId"), FindValue<int64_t>("./turn/totalBetCredit"), bonusId, earnCredit);
}

void ReportJackpot(int jackpotIndex, int64_t credit) {
    // The credit goes before the index here, the other way round than in this function's
    // parameters.
    Analytics::jackpot(FindValue<int>("./game/gameId"), FindValue<int64_t>("./turn/totalBetCredit"), credit,
                       jackpotIndex);
}

}
