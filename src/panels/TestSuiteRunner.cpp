/*
 * Puts each title given to TestMachines through its debug spins and gathers one line of outcome
 * per title for the closing popup. TestMachine sets the spins, enters the game, then waits twice
 * per spin, for its start and for its end. PlayUntil does that waiting, and at each step has a
 * solver act on the open popup or, without one, on the machine. The solvers must therefore be
 * registered before the first title.
 */
#include "panels/TestSuiteRunner.h"

#include <fmt/core.h>

#include "core/host/MetaSystem.h"
#include "engine/app/Input.h"
#include "engine/base/Random.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/control/Button.h"
#include "engine/ui/layout/Rectangle.h"
#include "machines/pusher/CoinPusherController.h"
#include "panels/DebugSpins.h"
#include "panels/PopupDevButtonScroller.h"
#include "panels/TestSuite.h"
#include "panels/TestSuiteEventSolver.h"
#include "slot/machine/GameFlow.h"
#include "slot/machine/MachineEvents.h"
#include "state/games/Games.h"
#include "ui/popup/PopupManager.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ZaruDovido::Slot::GameFlow;
using ZaruDovido::Slot::CDZ::CoinPusherController;
namespace MachineEvents = ZaruDovido::Slot::MachineEvents;

namespace {

constexpr const char *POPUP = "popup", *TURN = "turn";
constexpr float PAUSE = 0.3f;         // in the game's time, from one step to the next
constexpr double PATIENCE = 10 * 60;  // for a turn, however long its bonus is

// Press and release go out in different frames, since each round schedules one push and then waits
// a frame.
Routine Tap(Vector2 place) {
    for (const auto kind : {InputEvent::Kind::PointerDown, InputEvent::Kind::PointerUp}) {
        World::RunNextFrame([=] { Input::Push({.kind = kind, .place = place}); });
        co_await NextFrame();
    }
}

// Any of the buttons on it that can be pressed and fit.
void TapOneOf(const Component* owner, const auto& fits) {
    std::vector<Button*> buttons;
    // Without an owner the list stays empty and nothing is tapped.
    for (Button* const button : owner ? owner->sceneObject->GetAllBelow<Button>() : std::vector<Button*>())
        if (button->IsInteractable() && fits(button->sceneObject->name)) buttons.push_back(button);
    if (buttons.empty()) return;
    Button& button = *buttons[Random::Range(0, static_cast<int>(buttons.size()))];
    const Vector2 middle = Ref(button.Get<Rectangle>())->GetRect().Center();
    // The tap runs on by itself, so this returns before the press is pushed.
    Tap(Canvas::LocalToScreen(*button.sceneObject, middle)).Start();
}

void EndPopup() {
    TapOneOf(PopupManager::Instance()->Peek(), [](const std::string& name) {
        return name.ends_with("Close") || name.ends_with("OK") || name.ends_with("Collect");
    });
}

constexpr auto ANY = [](const std::string&) { return true; };

GameFlow* FindGame() {
    const auto found = World::Current().FindAll<GameFlow>();
    return found.empty() ? nullptr : found.front();
}

// A feature may let the player choose on the machine itself, or play there with his own hands.
void PlayAlong() {
    const GameFlow* const game = FindGame();
    // A ready game is left to the solver that presses spin.
    if (!game || game->IsReady()) return;
    TapOneOf(game, ANY);
    if (const Ref table = game->sceneObject->GetBelow<CoinPusherController>(); table) table->DropCoin();
}

void RegisterSolvers() {
    const auto& solver = TestSuiteEventSolver::Instance();
    // Keeps a second run from registering the same solvers again. Checking TURN is enough, since
    // POPUP is registered in the same go.
    if (solver->HasSolver(TURN)) return;
    solver->Register(TURN, [] { MachineEvents::Channel{MachineEvents::SPIN_BUTTON}(MachineEvents::SPIN_BUTTON); }, 4);
    solver->Register(TURN, PlayAlong, 1);
    solver->Register(POPUP, EndPopup, 4);
    solver->Register(POPUP, [] { TapOneOf(PopupManager::Instance()->Peek(), ANY); }, 1);
}

// Whether that has come in time.
Task<bool> PlayUntil(std::function<bool()> holds) {
    // Each call has its own 600 seconds, at one action per 0.3 about 2000 tries. A spin takes two
    // calls, so it can last twice as long.
    const double end = World::Current().clock.time + PATIENCE;
    while (!holds()) {
        if (World::Current().clock.time > end) co_return false;
        TestSuiteEventSolver::Instance()->Solve(PopupManager::Instance()->Exist() ? POPUP : TURN);
        co_await Seconds(PAUSE);
    }
    co_return true;
}

Task<std::string> TestMachine(std::string title) {
    std::vector<int> codes;
    for (const DebugSpin& spin : co_await GetMetaGameDebugSpin(title)) codes.push_back(spin.code);
    const Ref game = FindElement(GameInfoList(), "gameTitle", title);
    // The spins are sent only when there are codes and a known game. All three failures share one
    // message.
    if (codes.empty() || !game || !co_await SetMetaGameDebugSpin(title, codes)) co_return "has no debug spins";
    // Taken before the game is entered, so that errors while loading it count too.
    const size_t errorsBefore = GetLoggedErrors().size();
    MetaSystem::SelectGame(ReadValue<int>(game, "gameId"));
    MetaSystem::EnterGame();
    const auto isReady = [] { return FindGame() && FindGame()->IsReady(); };
    std::string problem;
    if (!co_await PlayUntil(isReady)) problem = "can't be entered";
    for (size_t i = 0; i < codes.size() && problem.empty(); ++i) {
        // The game is also ready before a spin, so it must first be seen busy, or the next wait
        // would end at once. A stall at i = 1 is reported as spin 2.
        const bool hasBegun = co_await PlayUntil([=] { return !isReady(); });
        if (!hasBegun || !co_await PlayUntil(isReady)) problem = fmt::format("stands still in spin {}", i + 1);
    }
    // Sent after a problem as well, because the next title starts from the lobby.
    MachineEvents::SendContentEvent("LeaveGame");
    while (World::Current().Find("Main Canvas/Area/Lobby") == nullptr) co_await NextFrame();
    // With 5 errors before and 8 now, the text says 3. An earlier problem is kept instead.
    if (const size_t errors = GetLoggedErrors().size() - errorsBefore; errors > 0 && problem.empty())
        problem = fmt::format("logs {} errors", errors);
    co_return problem.empty() ? fmt::format("{} spins, no problem", codes.size()) : problem;
}

}

Routine TestMachines(std::vector<std::string> titles) {
    RegisterSolvers();
    std::vector<PopupDevButtonScroller::Cell> results;
    for (const std::string& title : titles)
        results.push_back({fmt::format("{}: {}", title, co_await TestMachine(title))});
    PopupDevButtonScroller::Open("TESTED", std::move(results));
}

}
