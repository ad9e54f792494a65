#include "blackboard/ContentBlackboardUtils.h"
#include "blackboard/tasks/TaskFunction.h"
#include "core/host/MetaSystem.h"
#include "engine/base/Log.h"
#include "slot/engine/content/GameTree.h"

// Graphs build the game's tree by these.
namespace Korvane::Tasks::Actions::Contents {

inline constexpr std::string_view TASK_NAMESPACE = "Korvane.Tasks.Actions.Contents";

namespace {

using GameTree::BonusKind;

ACTION(BeginGame, "") { GameTree::BeginGame(); };
ACTION(EndGame, "") { GameTree::EndGame(); };
ACTION(BeginTurn, "", int historyLimit) { GameTree::BeginTurn(historyLimit); };
ACTION(ApplyTurnCredit, "") { GameTree::ApplyTurnCredit(); };
ACTION(EndTurn, "") { GameTree::EndTurn(); };
ACTION(BeginSpin, "") { GameTree::BeginSpin(); };
ACTION(EndSpin, "") { GameTree::EndSpin(); };
ACTION(EndBonus, "") { GameTree::EndBonus(); };
ACTION(BeginGamble, "", int64_t gambleCredit) { GameTree::BeginGamble(gambleCredit); };
ACTION(EndGamble, "") { GameTree::EndGamble(); };

// On the result of the spin with that id.
void BeginById(int bonusId, BonusKind kind) {
    Blackboard* const result = ContentBlackboardUtils::GetBonusResponse(GameTree::OpenNode("spin"), bonusId);
    GameTree::BeginBonus(bonusId, result, kind);
}
ACTION(BeginBonus, "Begin Bonus {0}", int bonusId) { BeginById(bonusId, BonusKind::Plain); };
ACTION(BeginSpinBonus, "Begin SpinBonus {0}", int bonusId) { BeginById(bonusId, BonusKind::WithSpins); };

// On a result that the graph has at hand.
void BeginOn(const Ref<Blackboard>& result, BonusKind kind) {
    GameTree::BeginBonus(result->GetValue<int>("bonusId"), result, kind);
}
ACTION(BeginBonus1, "Begin Bonus with {0}", Ref<Blackboard> bonusResult) { BeginOn(bonusResult, BonusKind::Plain); };
ACTION(BeginSpinBonus1, "Begin SpinBonus with {0}", Ref<Blackboard> bonusResult) {
    BeginOn(bonusResult, BonusKind::WithSpins);
};

// Lets a spin inside a bonus read the bonus's result as its own response.
ACTION(UpdateSpin, "UpdateResponse", std::string targetBB = "./spin") {
    const auto spin = BlackboardUtils::FindVariable<Ref<Blackboard>>(targetBB);
    Blackboard* const response = GameTree::OpenNode("response", GameTree::OpenNode("parent", *spin));
    BlackboardUtils::GetOrCreateBlackboardList(response, "bonusResult");
    BlackboardUtils::SetOrCreateValue(*spin, "response", response);
};

// Credits a win, found by its path, to the open bonus or gamble and all around it.
void AddCredit(const TaskCall& self, const std::string& path, std::string_view node, std::string_view task) {
    if (const auto credit = BlackboardUtils::FindVariable<int64_t>(self.board, path))
        ContentBlackboardUtils::AddEarnCredit(GameTree::OpenNode(node), *credit);
    else Log::Error("[{}] Cannot find {}", task, path);
}
ACTION(AddBonusEarnCredit, "Add {0} to bonusBB", std::string earnCredit) {
    AddCredit(self, earnCredit, "bonus", "AddBonusCredit");
};
ACTION(AddGambleEarnCredit, "Add {0} to gambleBB", std::string earnCredit) {
    AddCredit(self, earnCredit, "gamble", "AddGambleEarnCredit");
};

ACTION(AddUserCredit, "Add User Credit", int64_t credit) { MetaSystem::AddUserCredit(credit); };
ACTION(GetUserCredit, "Get User Credit", Out<int64_t> saveAs) { saveAs = MetaSystem::GetUserCredit(); };

// Splits a total bet into the base bet and the extra bet that belongs to it.
ACTION(GetCalcBetCredit, "{1} = Get Auto Calc Bet", int64_t bet, Out<int64_t> saveAsCalcBet,
       Out<int64_t> saveAsExtraBet) {
    const Blackboard* const ratio = GameTree::OpenNode("game")->GetValue<BlackboardList>("extraBetRatioList").at(0);
    const int numerator = ratio->GetValue<int>("numerator"), denominator = ratio->GetValue<int>("denominator");
    if (numerator < 1) {
        saveAsExtraBet = 0;
        return;
    }
    const int64_t base = bet * denominator / (numerator + denominator);
    saveAsCalcBet = base;
    saveAsExtraBet = bet - base;
};

}

}
