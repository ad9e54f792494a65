/*
 * Keeps weighted callbacks by category and runs one of them, drawn by chance, when Solve is
 * called.
 */
#include "panels/TestSuiteEventSolver.h"

#include "engine/base/Random.h"

namespace Korvane {

void TestSuiteEventSolver::Register(const std::string& categoryName, Solver solver, int weight) {
    // A negative weight counts as 0, or it would spoil the total.
    activeSolvers[categoryName].push_back({std::move(solver), std::max(weight, 0)});
}

void TestSuiteEventSolver::UnRegister(const std::string& categoryName, const Solver& solver) {
    const auto category = activeSolvers.find(categoryName);
    if (category == activeSolvers.end()) return;
    auto& solvers = category->second;
    if (const auto found = std::ranges::find(solvers, solver, &Weighted::solver); found != solvers.end())
        solvers.erase(found);
    // No category stays without solvers: HasSolver and the call of back() in Solve rely on it.
    if (solvers.empty()) activeSolvers.erase(category);
}

void TestSuiteEventSolver::Solve(const std::string& categoryName) const {
    const auto category = activeSolvers.find(categoryName);
    if (category == activeSolvers.end()) return;
    const auto& solvers = category->second;
    int total = 0;
    for (const Weighted& each : solvers) total += each.weight;
    int drawn = total > 0 ? Random::Range(0, total) : 0;
    // With weights 2 and 3, a draw of 3 leaves 1, then -2, so the second runs. The copy lets a
    // solver unregister itself while running.
    for (const Weighted& each : solvers)
        if ((drawn -= each.weight) < 0) return Solver(each.solver)();
    Solver(solvers.back().solver)();  // none has a weight
}

DESCRIBE(TestSuiteEventSolver, Component)

}
