#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "engine/object/Callback.h"

namespace Korvane {

// What a run without a tester does when the game waits for him: for a category of events one of its solvers, by chance
// and their weights.
class TestSuiteEventSolver : public WeakComponentSingleton<TestSuiteEventSolver> {
    OBJECT(TestSuiteEventSolver)

    using Solver = Callback<void()>;

    void Register(const std::string& categoryName, Solver solver, int weight);
    void UnRegister(const std::string& categoryName, const Solver& solver);
    bool HasSolver(const std::string& categoryName) const { return activeSolvers.contains(categoryName); }
    // Nothing for a category without any.
    void Solve(const std::string& categoryName) const;

private:
    struct Weighted {
        Solver solver;
        int weight;
    };
    std::map<std::string, std::vector<Weighted>> activeSolvers;  // those that have any
};

}
