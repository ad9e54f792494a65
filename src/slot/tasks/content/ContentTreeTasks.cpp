#include <fmt/format.h>

#include "blackboard/ContentBlackboardUtils.h"
#include "blackboard/MainBlackboard.h"
#include "blackboard/contents/ContentsVersionManager.h"
#include "core/host/MetaSystem.h"
#include "engine/base/Log.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/content/ContentEvent.h"
#include "slot/tasks/content/ContentNode.h"

namespace Korvane::Tasks::Actions::Contents {

using namespace BlackboardUtils;

namespace {

// A task that does its work at once and always succeeds.
class ContentTask : public InstantTask {
    OBJECT(ContentTask)

protected:
    virtual void Run() = 0;
    void Perform() override { Run(); }
    static Blackboard* Game() { return OpenNode("game"); }
};
DESCRIBE(ContentTask, InstantTask)

int64_t UserCredit() { return FindVariable<int64_t>("/me/credit").Or(0); }

// A bet's part of a ratio that is given as numerator and denominator.
int64_t PartOf(int64_t bet, const Blackboard* ratio) {
    const int denominator = ratio->GetValue<int>("denominator");
    return denominator == 0 ? 0 : bet * ratio->GetValue<int>("numerator") / denominator;
}

class BeginGame : public ContentTask {
    OBJECT(BeginGame)

protected:
    void Run() override {
        SetOrCreateValue(MainBlackboard::Get(), "inGame", true);
        SetOrCreateValue(Content(), "autoSpin", false);
        const int64_t bet = Content()->GetValue<List<int64_t>>("betList").at(0);
        SetOrCreateValue(Content(), "betCredit", bet);
        const auto ratios = Game()->GetValue<BlackboardList>("extraBetRatioList");
        const Blackboard* const ratio = ratios.at(Content()->GetValue<int>("extraBetRatioIndex"));
        SetOrCreateValue(Content(), "extraBetCredit", PartOf(bet, ratio));
        SetOrCreateValue(Game(), "uid", MakeUid());
        SetOrCreateValue(Game(), "spentCredit", int64_t{0});
        SetOrCreateValue(Game(), "earnCredit", int64_t{0});
        SetOrCreateValue(Game(), "beginCredit", UserCredit());
        SetOrCreateValue(Game(), "turnCount", 0);
        SetOrCreateValue(Game(), "spinCount", 0);
        SetOrCreateValue(Game(), "gameVersion", RedoDoror::ContentsVersionManager::GetCurrentGameVersion());
        SetBeginTime(Game());
        ContentEvent::BeginGame(Game());
    }
};
DESCRIBE(BeginGame, ContentTask)

class BeginTurn : public ContentTask {
    OBJECT(BeginTurn)

    Parameter<int> historyLimit;

protected:
    void Run() override {
        MoveToHistory();
        Blackboard* const turn = GetOrCreateBlackboard(Content(), "turn");
        SetOrCreateValue(Content(), "current", turn);
        const int64_t beginCredit = UserCredit();
        ContentBlackboardUtils::AddTurnCount(turn);
        const int64_t bet = Content()->GetValue<int64_t>("totalBetCredit");
        SetOrCreateValue(turn, "totalBetCredit", bet);
        ContentBlackboardUtils::AddSpentCredit(turn, Content()->GetValue<bool>("isGameSpin") ? 0 : bet);
        Open(turn, ContentNodeType::Turn, nullptr);
        SetOrCreateValue(turn, "beginCredit", beginCredit);
        ContentEvent::BeginTurn(turn);
    }

private:
    void MoveToHistory() {
        Blackboard* const last = GetNode(Content(), "turn");
        if (!last) return;
        const BlackboardList history = AddToBlackboardList(Content(), "history", last);
        while (static_cast<int>(history.size()) > std::max(0, historyLimit.Get()))
            RemoveAtBlackboardList(Content(), "history", 0);
        Content()->RemoveVariable("turn");
    }
};
DESCRIBE(BeginTurn, ContentTask, FIELDS(historyLimit))

class BeginSpin : public ContentTask {
    OBJECT(BeginSpin)

protected:
    void Run() override {
        const auto spinCount = GetOrCreateVariable<int>(Game(), "spinCount");
        spinCount.Set(*spinCount + 1);
        Blackboard* const parent = OpenNode("current");
        const Variable* const type = parent->GetVariable("type");
        Blackboard* spin = nullptr;
        int index = 0;
        if (type && type->GetValue() == Value(ContentNodeType::Bonus)) {
            spin = CreateBlackboard("spin");
            index = static_cast<int>(AddToBlackboardList(parent, "spinList", spin).size()) - 1;
        } else if (type && type->GetValue() == Value(ContentNodeType::Turn)) {
            spin = GetOrCreateBlackboard(parent, "spin");
        } else {
            return Log::Error("[Content] BeginSpin failed. Spin always placed under Turn or Bonus.");
        }
        SetOrCreateValue(spin, "spinIndex", index);
        SetOrCreateValue(Content(), "spin", spin);
        SetOrCreateValue(Content(), "current", spin);
        SetOrCreateValue(spin, "multiplier", int64_t{1});
        Open(spin, ContentNodeType::Spin, parent);
        ContentEvent::BeginSpin(spin);
    }
};
DESCRIBE(BeginSpin, ContentTask)

// On the result of the spin with that id.
class BeginBonus : public ContentTask {
    OBJECT(BeginBonus)

    Parameter<int> bonusId;

    std::string info() const override { return fmt::format("Begin Bonus {0}", bonusId.Text()); }

protected:
    Blackboard* OpenById() const {
        return OpenBonus(bonusId, ContentBlackboardUtils::GetBonusResponse(OpenNode("spin"), bonusId));
    }
    void Run() override { ContentEvent::BeginBonus(OpenById()); }
};
DESCRIBE(BeginBonus, ContentTask, FIELDS(bonusId))

class BeginSpinBonus : public BeginBonus {
    OBJECT(BeginSpinBonus)

    std::string info() const override { return fmt::format("Begin SpinBonus {0}", bonusId.Text()); }

protected:
    void Run() override {
        Blackboard* const bonus = OpenById();
        AddSpinCounts(bonus);
        ContentEvent::BeginBonus(bonus);
    }
};
DESCRIBE(BeginSpinBonus, BeginBonus)

// On a result that the graph has at hand.
class BeginBonus1 : public ContentTask {
    OBJECT(BeginBonus1)

    Parameter<Ref<Blackboard>> bonusResult;

    std::string info() const override { return fmt::format("Begin Bonus with {0}", bonusResult.Text()); }

protected:
    Blackboard* OpenResult() const {
        const Ref<Blackboard> result = bonusResult;
        return OpenBonus(result->GetValue<int>("bonusId"), result);
    }
    void Run() override { ContentEvent::BeginBonus(OpenResult()); }
};
DESCRIBE(BeginBonus1, ContentTask, FIELDS(bonusResult))

class BeginSpinBonus1 : public BeginBonus1 {
    OBJECT(BeginSpinBonus1)

    std::string info() const override { return fmt::format("Begin SpinBonus with {0}", bonusResult.Text()); }

protected:
    void Run() override {
        Blackboard* const bonus = OpenResult();
        AddSpinCounts(bonus);
        ContentEvent::BeginBonus(bonus);
    }
};
DESCRIBE(BeginSpinBonus1, BeginBonus1)

// Stakes the win of the turn, which no longer counts as won.
class BeginGamble : public ContentTask {
    OBJECT(BeginGamble)

    Parameter<int64_t> gambleCredit;

protected:
    void Run() override {
        Blackboard* const turn = OpenNode("turn");
        Blackboard* const gamble = GetOrCreateBlackboard(turn, "gamble");
        SetOrCreateValue(Content(), "gamble", gamble);
        ContentBlackboardUtils::AddSpentCredit(turn, gambleCredit);
        SetOrCreateValue(turn, "earnCredit", int64_t{0});
        SetOrCreateValue(gamble, "ticketId", FindVariable<std::string>(turn, "gambleTicket/ticketId").Or(""));
        SetOrCreateValue(gamble, "uid", MakeUid());
        SetOrCreateValue(gamble, "betCredit", gambleCredit.Get());
        SetOrCreateValue(gamble, "earnCredit", int64_t{0});
        SetOrCreateValue(gamble, "singleCredit", int64_t{0});
        SetOrCreateValue(gamble, "multiplier", int64_t{1});
        SetOrCreateValue(gamble, "spinCount", 0);
        SetOrCreateValue(gamble, "parent", turn);
        SetBeginTime(gamble);
    }
};
DESCRIBE(BeginGamble, ContentTask, FIELDS(gambleCredit))

class EndSpin : public ContentTask {
    OBJECT(EndSpin)

protected:
    void Run() override {
        Blackboard* const spin = OpenNode("spin");
        SetEndTime(spin);
        ContentEvent::EndSpin(spin);
        SetOrCreateValue(Content(), "current", GetNode(spin, "parent"));
        Content()->RemoveVariable("spin");
    }
};
DESCRIBE(EndSpin, ContentTask)

class EndBonus : public ContentTask {
    OBJECT(EndBonus)

protected:
    void Run() override { CloseBonus(); }
};
DESCRIBE(EndBonus, ContentTask)

class EndTurn : public ContentTask {
    OBJECT(EndTurn)

protected:
    void Run() override {
        SetEndTime(OpenNode("turn"));
        ContentEvent::EndTurn(OpenNode("turn"));
        Content()->RemoveVariable("current");
    }
};
DESCRIBE(EndTurn, ContentTask)

class EndGamble : public ContentTask {
    OBJECT(EndGamble)

protected:
    void Run() override {
        SetEndTime(OpenNode("gamble"));
        Content()->RemoveVariable("gamble");
    }
};
DESCRIBE(EndGamble, ContentTask)

class EndGame : public ContentTask {
    OBJECT(EndGame)

protected:
    void Run() override {
        SetOrCreateValue(MainBlackboard::Get(), "inGame", false);
        SetOrCreateValue(Game(), "endCredit", UserCredit());
        SetEndTime(Game());
        ContentEvent::EndGame(Game());
    }
};
DESCRIBE(EndGame, ContentTask)

// Lets a spin inside a bonus read the bonus's result as its own response.
class UpdateSpin : public ContentTask {
    OBJECT(UpdateSpin)

    Parameter<std::string> targetBB = std::string("./spin");

    std::string info() const override { return "UpdateResponse"; }

protected:
    void Run() override {
        const auto spin = FindVariable<Ref<Blackboard>>(targetBB.Get());
        Blackboard* const response = OpenNode("response", OpenNode("parent", *spin));
        GetOrCreateBlackboardList(response, "bonusResult");
        SetOrCreateValue(*spin, "response", response);
    }
};
DESCRIBE(UpdateSpin, ContentTask, FIELDS(targetBB))

// Credits a win, found by its path, to the open bonus or gamble and all around it.
class AddNodeEarnCredit : public InstantOn<Blackboard> {
    OBJECT(AddNodeEarnCredit)

    Parameter<std::string> earnCredit;

protected:
    void Add(std::string_view node, std::string_view task) {
        if (const auto credit = FindVariable<int64_t>(agent, earnCredit.Get()))
            ContentBlackboardUtils::AddEarnCredit(OpenNode(node), *credit);
        else Log::Error("[{}] Cannot find {}", task, earnCredit.Get());
    }
};
DESCRIBE(AddNodeEarnCredit, InstantTask, FIELDS(earnCredit))

class AddBonusEarnCredit : public AddNodeEarnCredit {
    OBJECT(AddBonusEarnCredit)
    std::string info() const override { return fmt::format("Add {0} to bonusBB", earnCredit.Text()); }

protected:
    void Perform() override { Add("bonus", "AddBonusCredit"); }
};
DESCRIBE(AddBonusEarnCredit, AddNodeEarnCredit)

class AddGambleEarnCredit : public AddNodeEarnCredit {
    OBJECT(AddGambleEarnCredit)
    std::string info() const override { return fmt::format("Add {0} to gambleBB", earnCredit.Text()); }

protected:
    void Perform() override { Add("gamble", "AddGambleEarnCredit"); }
};
DESCRIBE(AddGambleEarnCredit, AddNodeEarnCredit)

class ApplyTurnCredit : public ContentTask {
    OBJECT(ApplyTurnCredit)

protected:
    void Run() override { MetaSystem::AddUserCredit(OpenNode("turn")->GetValue<int64_t>("earnCredit")); }
};
DESCRIBE(ApplyTurnCredit, ContentTask)

class AddUserCredit : public ContentTask {
    OBJECT(AddUserCredit)

    Parameter<int64_t> credit;

    std::string info() const override { return "Add User Credit"; }

protected:
    void Run() override { MetaSystem::AddUserCredit(credit.Get()); }
};
DESCRIBE(AddUserCredit, ContentTask, FIELDS(credit))

class GetUserCredit : public ContentTask {
    OBJECT(GetUserCredit)

    Parameter<int64_t> saveAs;

    std::string info() const override { return "Get User Credit"; }

protected:
    void Run() override { saveAs = MetaSystem::GetUserCredit(); }
};
DESCRIBE(GetUserCredit, ContentTask, FIELDS(saveAs))

// Splits a total bet into the base bet and the extra bet that belongs to it.
class GetCalcBetCredit : public ContentTask {
    OBJECT(GetCalcBetCredit)

    Parameter<int64_t> bet;
    Parameter<int64_t> saveAsCalcBet;
    Parameter<int64_t> saveAsExtraBet;

    std::string info() const override { return fmt::format("{0} = Get Auto Calc Bet", saveAsCalcBet.Text()); }

protected:
    void Run() override {
        const Blackboard* const ratio = Game()->GetValue<BlackboardList>("extraBetRatioList").at(0);
        const int numerator = ratio->GetValue<int>("numerator"), denominator = ratio->GetValue<int>("denominator");
        if (numerator < 1) {
            saveAsExtraBet = 0;
            return;
        }
        const int64_t total = bet;
        const int64_t base = total * denominator / (numerator + denominator);
        saveAsCalcBet = base;
        saveAsExtraBet = total - base;
    }
};
DESCRIBE(GetCalcBetCredit, ContentTask, FIELDS(bet, saveAsCalcBet, saveAsExtraBet))

}

}
