/*
 * Each task takes the open spin from the content blackboard, has ContentBlackboardUtils search it
 * and stores the answer in a parameter for the tasks that follow. The base class fetches the spin
 * and turns what Find returns into success or failure, so a subclass only supplies the search. A
 * search by id succeeds whatever it finds, while the search for the next unused result fails when
 * nothing is left, so a graph can end a loop on it.
 */
#include <fmt/format.h>

#include "blackboard/ContentBlackboardUtils.h"
#include "graph/tasks/InstantTask.h"

// Tasks that look for the bonuses that the open spin has won.
namespace Korvane::Tasks::Actions::Contents {

namespace {

// Needs an open spin.
class BonusResultTask : public InstantTask {
    OBJECT(BonusResultTask)

protected:
    // Whether it succeeds.
    virtual bool Find(Blackboard* spin) = 0;
    void Perform() override {
        Blackboard* const spin = ContentBlackboard::Spin();
        // The spin is tested first, so Find doesn't get null; without an open spin the task fails.
        FailUnless(spin && Find(spin));
    }
};
DESCRIBE(BonusResultTask, InstantTask)

// None is found too.
class GetBonusResponse : public BonusResultTask {
    OBJECT(GetBonusResponse)

    Parameter<int> bonusId;
    Parameter<Ref<Blackboard>> response;

    std::string info() const override {
        return fmt::format("Get Bonus Response by {0} and save as {1}", bonusId.Text(), response.Text());
    }

protected:
    bool Find(Blackboard* spin) override {
        response = ContentBlackboardUtils::GetBonusResponse(spin, bonusId);
        return true;
    }
};
DESCRIBE(GetBonusResponse, BonusResultTask, FIELDS(bonusId, response))

class GetBonusResponseList : public BonusResultTask {
    OBJECT(GetBonusResponseList)

    Parameter<int> bonusId;
    Parameter<BlackboardList> responseList;

    std::string info() const override {
        return fmt::format("Get All Bonus Responses by {0} and save as {1}", bonusId.Text(), responseList.Text());
    }

protected:
    bool Find(Blackboard* spin) override {
        // Success says nothing of what the list holds; a graph that needs at least one result has
        // to look at the list itself.
        responseList = ContentBlackboardUtils::GetBonusResponseList(spin, bonusId);
        return true;
    }
};
DESCRIBE(GetBonusResponseList, BonusResultTask, FIELDS(bonusId, responseList))

// The first one that hasn't been played yet; fails after the last.
class GetNextUnusedBonusResponse : public BonusResultTask {
    OBJECT(GetNextUnusedBonusResponse)

    Parameter<Ref<Blackboard>> response;

    std::string info() const override {
        return fmt::format("Get Next Unsed Bonus Response save as {0}", response.Text());
    }

protected:
    // The one step that the variant with an id replaces; Find stores and tests the answer the same
    // way for both.
    virtual Blackboard* Next(Blackboard* spin) const {
        return ContentBlackboardUtils::GetNextUnusedBonusResponse(spin);
    }
    bool Find(Blackboard* spin) override {
        Blackboard* const next = Next(spin);
        // Stored before the result is tested, so after the last one the parameter is null and
        // doesn't keep the result of the round before.
        response = next;
        return next;
    }
};
DESCRIBE(GetNextUnusedBonusResponse, BonusResultTask, FIELDS(response))

class GetNextUnusedBonusResponseWithId : public GetNextUnusedBonusResponse {
    OBJECT(GetNextUnusedBonusResponseWithId)

    Parameter<int> bonusId;

    std::string info() const override {
        return fmt::format("Get Next Unsed Bonus {0} Response save as {1}", bonusId.Text(), response.Text());
    }

protected:
    Blackboard* Next(Blackboard* spin) const override {
        return ContentBlackboardUtils::GetNextUnusedBonusResponse(spin, bonusId);
    }
};
DESCRIBE(GetNextUnusedBonusResponseWithId, GetNextUnusedBonusResponse, FIELDS(bonusId))

}

}
