/*
 * Turns graph parameters and blackboard values into calls to MetaSystem for slots, keno, video
 * poker and gambling. A task gathers its arguments in OnExecute, passes a callback for the answer
 * and then stays running until that callback ends it. OnAnswer supplies the callback, except in
 * Spin, which builds its own. Tasks that pass no callback for an answer end themselves in
 * OnExecute.
 */
#include <fmt/format.h>

#include "blackboard/BlackboardUtils.h"
#include "core/host/MetaSystem.h"
#include "engine/base/Log.h"
#include "graph/AnyParameter.h"
#include "graph/tasks/ActionTask.h"
#include "slot/engine/content/GameTree.h"

namespace Korvane::Tasks::Actions::ClientAPI {

using GameTree::GetNode, GameTree::OpenNode;

namespace {

// Asks the host for the next step of a game. When it ends, the answer is in the content blackboard. The host tells the
// player of a failure, and the task goes on until its graph stops it.
class RequestTask : public ActionTask {
    OBJECT(RequestTask)

protected:
    // The callback takes no arguments, so it only signals that the answer is there; its data has
    // to be read from the blackboard afterwards.
    IMetaSystem::Done OnAnswer() { return Bind(this, &RequestTask::Succeed); }
    static constexpr std::nullptr_t NO_ERROR_CALLBACK = nullptr;

private:
    void Succeed() { EndAction(); }
};
DESCRIBE(RequestTask, ActionTask)

class Spin : public RequestTask {
    OBJECT(Spin)

    Parameter<int64_t> betCredit, extraBetCredit;
    FreeParameter customData;

    std::string info() const override { return "Request SlotSpin"; }

protected:
    void OnExecute() override {
        // An answer that comes when nobody runs the graph any more is for nobody.
        const IMetaSystem::Done answered = [self = Ref(this), runner = Ref(GetAgent())] {
            // Both are tested when the answer arrives, not when the request is sent, since either
            // may be gone by then.
            if (self && runner) self->EndAction();
        };
        MetaSystem::SlotSpin(betCredit.Get(), extraBetCredit.Get(), customData.Get(), answered, NO_ERROR_CALLBACK);
    }
};
DESCRIBE(Spin, RequestTask, FIELDS(betCredit, extraBetCredit, customData))

// Claims the bonus that the content tree has open, with what the player selected.
template <const auto& REQUEST, bool LOGS_UID = false>
class ClaimOpenBonus : public RequestTask {
public:
    Parameter<int> bonusId, selectedIndex;

protected:
    void OnExecute() override {
        // A missing bonus stops the claim, but a missing response does not. The error returns send
        // no request, so no answer can come and the task does not end by itself there.
        const Blackboard* const bonus = GetNode(ContentBlackboard::Get(), "bonus");
        if (!bonus) return Log::Error("ERROR: Null bonus found in ClaimBonus({0})", bonusId.Get());
        const Blackboard* const response = GetNode(bonus, "response");
        const std::string uid = response ? response->GetValue<std::string>("uid") : "";
        if (LOGS_UID) Log::Info("uid : {}", uid);
        const int open = bonus->GetValue<int>("bonusId");
        // Keeps the graph from claiming another bonus than the one it expects: with bonus 7 open
        // and a bonusId of 8, nothing is sent.
        if (open != bonusId)
            return Log::Error("ERROR: bonusId({0}) is not mached in ClaimBonus({1})", bonusId.Get(), open);
        REQUEST(uid, Value(selectedIndex.Get()), OnAnswer(), NO_ERROR_CALLBACK);
    }
};

// Shares its checks with ClaimKenoBonus through the template. The two differ in the host call, the
// info text and whether the uid is logged.
class ClaimBonus : public ClaimOpenBonus<MetaSystem::SlotClaimBonus> {
    OBJECT(ClaimBonus)
    std::string info() const override {
        return fmt::format("Claim Bonus {0} with {1}", bonusId.Text(), selectedIndex.Text());
    }
};
DESCRIBE(ClaimBonus, RequestTask, FIELDS(bonusId, selectedIndex))

class ClaimKenoBonus : public ClaimOpenBonus<MetaSystem::KenoClaimBonus, true> {
    OBJECT(ClaimKenoBonus)
    std::string info() const override {
        return fmt::format("Claim Keno Bonus {0} with {1}", bonusId.Text(), selectedIndex.Text());
    }
};
DESCRIBE(ClaimKenoBonus, RequestTask, FIELDS(bonusId, selectedIndex))

class ClaimBonusV1 : public RequestTask {
    OBJECT(ClaimBonusV1)

    Parameter<std::string> uid;
    Parameter<int> selectedIndex;

    std::string info() const override {
        return fmt::format("Claim Bonus {0} with {1}", uid.Text(), selectedIndex.Text());
    }

protected:
    void OnExecute() override {
        // Unlike ClaimBonus, this takes the uid from the graph and compares nothing with the open
        // bonus, so the graph has to supply the right uid.
        MetaSystem::SlotClaimBonus(uid.Get(), Value(selectedIndex.Get()), OnAnswer(), NO_ERROR_CALLBACK);
    }
};
DESCRIBE(ClaimBonusV1, RequestTask, FIELDS(uid, selectedIndex))

class VideoPokerClaimBonus : public RequestTask {
    OBJECT(VideoPokerClaimBonus)

    Parameter<std::string> uid;
    Parameter<int> selectedIndex;

    std::string info() const override {
        return fmt::format("VideoPokerClaimBonus {0} with {1}", uid.Text(), selectedIndex.Text());
    }

protected:
    void OnExecute() override {
        MetaSystem::VideoPokerClaimBonus(uid.Get(), Value(selectedIndex.Get()), OnAnswer(), NO_ERROR_CALLBACK);
    }
};
DESCRIBE(VideoPokerClaimBonus, RequestTask, FIELDS(uid, selectedIndex))

// One ticket for each list of picked numbers.
class RequestKenoPlay : public TaskOn<RequestTask, Blackboard> {
    OBJECT(RequestKenoPlay)

    Parameter<int64_t> betPerTicket, extraBetPerTicket;
    Parameter<List<std::string>> pickInfoList;  // their paths
    FreeParameter customData;

    std::string info() const override { return "Request Keno Play"; }

protected:
    void OnExecute() override {
        List<List<int>> picks = List<List<int>>::Empty();
        // Each path is looked up from the agent's blackboard and must lead to an existing
        // List<int>. The number of tickets is taken from picks, so the two can't disagree: three
        // paths give three lists and a count of 3. The bets go out per ticket, not multiplied by
        // that count.
        for (const std::string& path : pickInfoList.Get())
            picks.push_back(*BlackboardUtils::FindVariable<List<int>>(agent, path));
        MetaSystem::KenoPlay(betPerTicket.Get(), extraBetPerTicket.Get(), static_cast<int>(picks.size()), picks,
                             customData.Get(), OnAnswer(), NO_ERROR_CALLBACK);
    }
};
DESCRIBE(RequestKenoPlay, RequestTask, FIELDS(betPerTicket, extraBetPerTicket, pickInfoList, customData))

class VideoPokerDeal : public RequestTask {
    OBJECT(VideoPokerDeal)

    Parameter<int64_t> betPerHand;
    Parameter<int> handCount;
    FreeParameter customData;

    std::string info() const override { return "Request Deal"; }

protected:
    void OnExecute() override {
        // The bet is sent per hand, next to the number of hands: 50 credits on 10 hands go out as
        // 50 and 10, not as 500.
        MetaSystem::VideoPokerDeal(betPerHand.Get(), handCount.Get(), customData.Get(), OnAnswer(), NO_ERROR_CALLBACK);
    }
};
DESCRIBE(VideoPokerDeal, RequestTask, FIELDS(betPerHand, handCount, customData))

class VideoPokerDraw : public RequestTask {
    OBJECT(VideoPokerDraw)

    Parameter<List<bool>> helds;
    FreeParameter customData;

    std::string info() const override { return "Request Draw"; }

protected:
    void OnExecute() override {
        MetaSystem::VideoPokerDraw(helds.Get(), customData.Get(), OnAnswer(), NO_ERROR_CALLBACK);
    }
};
DESCRIBE(VideoPokerDraw, RequestTask, FIELDS(helds, customData))

class VideoPokerEndDeal : public RequestTask {
    OBJECT(VideoPokerEndDeal)

protected:
    void OnExecute() override {
        // This call takes no callback, so there is no answer to wait for and the task ends itself.
        MetaSystem::VideoPokerEndDeal();
        EndAction();
    }
};
DESCRIBE(VideoPokerEndDeal, RequestTask)

class GambleStart : public RequestTask {
    OBJECT(GambleStart)

protected:
    void OnExecute() override {
        // The ticket comes from the node "gamble", which must hold its ticketId before the start.
        // GambleDeal and GambleTake send no ticket.
        MetaSystem::GambleStart(OpenNode("gamble")->GetValue<std::string>("ticketId"), OnAnswer(), NO_ERROR_CALLBACK);
    }
};
DESCRIBE(GambleStart, RequestTask)

class GambleDeal : public RequestTask {
    OBJECT(GambleDeal)

    Parameter<int> selectedIndex;

    std::string info() const override { return fmt::format("GambleDeal {0}", selectedIndex.Text()); }

protected:
    void OnExecute() override { MetaSystem::GambleDeal(Value(selectedIndex.Get()), OnAnswer(), NO_ERROR_CALLBACK); }
};
DESCRIBE(GambleDeal, RequestTask, FIELDS(selectedIndex))

class GambleTake : public RequestTask {
    OBJECT(GambleTake)

protected:
    void OnExecute() override { MetaSystem::GambleTake(OnAnswer(), NO_ERROR_CALLBACK); }
};
DESCRIBE(GambleTake, RequestTask)

class RequestTicketedBonusClaim : public TaskOn<RequestTask, Blackboard> {
    OBJECT(RequestTicketedBonusClaim)

    Parameter<std::string> ticketIDValue;
    Parameter<std::string> targetBBPath = std::string("./ticketClaim");  // where the answer goes in any case

    std::string info() const override { return "Request Ticketed Bonus Claim"; }

protected:
    void OnExecute() override {
        // ticketIDValue is the path of a variable, not the ticket itself. That variable must exist
        // and hold an int, since no default stands in for it.
        const auto ticket = BlackboardUtils::FindVariable<int>(agent, ticketIDValue.Get());
        MetaSystem::ClaimTicketedBonus(*ticket, OnAnswer(), NO_ERROR_CALLBACK);
    }
};
DESCRIBE(RequestTicketedBonusClaim, RequestTask, FIELDS(ticketIDValue, targetBBPath))

// Doesn't wait for the server.
class RequestEndTurn : public RequestTask {
    OBJECT(RequestEndTurn)

protected:
    void OnExecute() override {
        // With null callbacks nothing would end the task later, so EndAction has to follow here.
        MetaSystem::SlotEndTurn(nullptr, nullptr);
        EndAction();
    }
};
DESCRIBE(RequestEndTurn, RequestTask)

class BoastBigWin : public RequestTask {
    OBJECT(BoastBigWin)

    Parameter<int64_t> betCredit;
    Parameter<std::string> earnCredit = std::string("./spin/earnCredit");

protected:
    void OnExecute() override {
        // The path is resolved from the content blackboard and not from the agent, so this task,
        // unlike RequestTicketedBonusClaim, needs no Blackboard as its agent. The variable must
        // exist by now, as there is no default for it.
        const auto earned = BlackboardUtils::FindVariable<int64_t>(ContentBlackboard::Get(), earnCredit.Get());
        MetaSystem::BoastBigWin(betCredit.Get(), *earned, OnAnswer(), NO_ERROR_CALLBACK);
    }
};
DESCRIBE(BoastBigWin, RequestTask, FIELDS(betCredit, earnCredit))

class ExitGameRoom : public RequestTask {
    OBJECT(ExitGameRoom)

    std::string info() const override { return "ExitGameRoom"; }

protected:
    void OnExecute() override { EndAction(); }
};
DESCRIBE(ExitGameRoom, RequestTask)

}

}
