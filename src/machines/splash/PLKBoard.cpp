/*
 * Replays recorded paths, so that each ball ends in the goal chosen for it before it starts.
 * BallGenerate picks a path and starts the ball, OnFixedStep moves it point by point, and Land
 * pays for it, raises the events and gives it back to the pool. Build comes first and once, as it
 * gives the goals their multipliers and adds the pegs; BeginSpin then clears what the last spin
 * left. Slow motion moves nothing itself: it sets flags on the balls of activeBallList, which the
 * fixed steps obey.
 */
#include "machines/splash/PLKBoard.h"

#include <cmath>

#include "blackboard/ContentBlackboard.h"
#include "blackboard/ContentBlackboardUtils.h"
#include "core/objects/RedoDororSceneObject.h"
#include "core/text/FormatUtility.h"
#include "engine/base/Random.h"
#include "machines/splash/BoardLayout.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/GameFlow.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot::PLK {  // splash

using namespace BlackboardUtils;

namespace {

constexpr float LINGER_SECONDS = 1;  // of a ball that is worth more, in its goal

}

void PLKGoal::ShowMultiplier() const { multiplierText->SetText(MachineText("TIMES", {multiplier})); }
void PLKGoal::ShowProduct(int64_t product) {
    multiplierText->SetText(MachineText("TIMES", {product}));
    // A ball of 2 in a goal of 5 shows 10 for a second, then the goal's own 5 is back.
    CallLater("ShowMultiplier", LINGER_SECONDS);
}

bool PLKExpectation::Holds(Vector2 place) const {
    const Vector2 middle = sceneObject->transform.position;
    // The size spans the whole zone, edges included: at a width of 100, a ball 50 to the side of
    // the middle is still held.
    return std::abs(place.x - middle.x) <= size.x / 2 && std::abs(place.y - middle.y) <= size.y / 2;
}

void PLKHistoryController::AddHistory(int64_t ballMultiplier, bool isWheelBall, int64_t earnCredit) {
    // Leaves needRest as it is, so the row of the last spin stays until the first ball that earns
    // something.
    if (earnCredit == 0) return;
    if (std::exchange(needRest, false)) ResetAllHistory();
    const auto unused = std::ranges::find_if(historyList, [](const auto& chip) { return !chip->IsActive(); });
    // A copy, as the erase below invalidates the iterator. The chip then goes to the end of the
    // list, which keeps the one used longest ago in front, to be taken when none is free.
    const Ref<SceneObject> chip = unused != historyList.end() ? *unused : historyList.at(0);
    std::erase(historyList, chip);
    historyList.push_back(chip);
    chip->SetIndex(static_cast<int>(std::ssize(chip->GetParent()->GetChildren())) - 1);
    chip->SetActive(true);
    chip->GetBelow<Label>(true)->SetText(FormatUtility::SimpleNumberFormat(earnCredit));
    chip->Get<Animator>()->SetInt("value", isWheelBall ? 2 : ballMultiplier > 1 ? 1 : 0);
}

void PLKHistoryController::ResetAllHistory() {
    for (const auto& chip : historyList) chip->SetActive(false);
}

void PLKBall::StartPlayback(const std::vector<BallPos>& path, BallFall ballFall) {
    // Only the address is kept, so the path must outlive the fall. BallGenerate passes one that
    // belongs to ballDataList.
    positions = &path;
    fall = ballFall;
    // Point 0 is shown at once and Step goes on with point 1, so a path needs at least two points,
    // or the first Step throws.
    index = 1;
    // Past the last slice, so that a ball that turns slow first finishes its plain step. From then
    // on a point takes four steps: a third of the way, two thirds, the whole, and one that only
    // moves the index on.
    slowMotionIndex = SLOW_MOTION_COUNT + 1;
    lastPeg = -1;
    isStop = isSlowMotion = isTriggerExpectation = false;
    MoveTo(PointAt(0));
    sceneObject->SetActive(true);
    Get<Animator>()->SetInt("Level", static_cast<int>(fall.multiplier));
    play = true;
}

bool PLKBall::Step() {
    if (isSlowMotion && slowMotionIndex <= SLOW_MOTION_COUNT) {
        const Vector2 from = PointAt(index - 1), to = PointAt(index);
        MoveTo(from + (to - from) * (static_cast<float>(slowMotionIndex++) / SLOW_MOTION_COUNT));
        return false;
    }
    if (isSlowMotion) slowMotionIndex = 1;
    MoveTo(PointAt(index));
    return ++index >= positions->size();
}

void PLKBallGenerator::Build(const List<int64_t>& multipliers) {
    // Checked before any goal is touched, so a wrong answer leaves the board as it was.
    if (std::ssize(multipliers) != std::ssize(goalList)) throw std::out_of_range("the board has other goals");
    for (size_t goal = 0; goal < goalList.size(); ++goal) {
        goalList[goal]->multiplier = multipliers[goal];
        goalList[goal]->ShowMultiplier();
    }
    for (const Vector2 place : BoardLayout::Pegs()) {
        SceneObject& made = RedoDororSceneObject::ShowCopy(*peg->sceneObject);
        made.transform.position = place;
        pegs.emplace_back(made.Get<Animator>());
    }
}

void PLKBallGenerator::BeginSpin() {
    Clear();
    // Forgotten only here, not in Clear, so paths count as used for the whole spin.
    randomIndexList.clear();
    historyController->needRest = true;
}

void PLKBallGenerator::Clear() {
    // Before the balls go back to the pool, as SlowMotion would otherwise go on steering one of
    // them.
    StopRoutines();
    for (const auto& ball : std::exchange(activeBallList, {})) {
        ball->play = false;
        ball->Get<PooledObject>()->ReturnToPool();
    }
    wheelBalls.clear();
    potCounts.clear();
    slowMotionList.clear();
    // A stopped SlowMotion can't reset its flag. Left set, it would keep Move from ever starting
    // another.
    isSlowMotion = isHurried = false;
    for (const char* const side : {"Left", "Right"}) mainAnimator->SetBool(side, false);
}

// One that no other ball of the spin has taken, as long as there is one.
size_t PLKBallGenerator::DrawPath(size_t count) {
    // With 4 paths and 0 and 2 drawn, 1 and 3 are free. The numbers are noted without their goal,
    // so one drawn for a goal is passed over for the others too.
    std::vector<size_t> free;
    for (size_t path = 0; path < count; ++path)
        if (std::ranges::count(randomIndexList, path) == 0) free.push_back(path);
    const size_t drawn = free.empty() ? Random::Range(0, static_cast<int>(count))
                                      : free[Random::Range(0, static_cast<int>(free.size()))];
    randomIndexList.push_back(drawn);
    return drawn;
}

void PLKBallGenerator::BallGenerate(BallFall fall) {
    const auto& paths = ballDataList.at(fall.goal)->caseData;
    PLKBall& ball = *Ref(ballPool->GetObject(false)->Get<PLKBall>());
    activeBallList.emplace_back(&ball);
    // Queued at release and taken at landing, so the pot rises in order even if balls overtake: of
    // 40 and 41, the first to land shows 40.
    if (HeatsPot(fall)) potCounts.push_back(fall.progress);
    SetCalled(Moment::FixedStep, true);
    ball.StartPlayback(paths.at(DrawPath(paths.size())).ballSimData, fall);
}

void PLKBallGenerator::OnFixedStep() {
    constexpr int HURRIED_STEPS = 4;
    // In a hurry a ball takes four points a step instead of one longer leap, so pegs and landings
    // on the way still count.
    for (int i = 0; i < (isHurried ? HURRIED_STEPS : 1); ++i) {
        // A copy, because Land erases from activeBallList while the loop runs.
        const auto balls = activeBallList;
        for (const auto& ball : balls)
            if (ball->play && !ball->isStop) Move(*ball);
    }
    SetCalled(Moment::FixedStep, !IsEmpty());
}

void PLKBallGenerator::Move(PLKBall& ball) {
    if (ball.Step()) return Land(ball);
    Touch(ball);
    if (isHurried || ball.isTriggerExpectation) return;
    for (const auto& zone : expectations) {
        if (!zone->Holds(ball.place())) continue;
        // Marked for the rest of the fall, or each step inside the zone would queue the ball
        // again.
        ball.isTriggerExpectation = true;
        slowMotionList.emplace_back(&ball, zone->side);
        if (!isSlowMotion) SlowMotion();
    }
}

void PLKBallGenerator::Touch(PLKBall& ball) {
    // 13 + 7 + 2 = 22 between the middles, compared as squares (484) to spare the root.
    constexpr float REACH = BoardLayout::BALL_RADIUS + BoardLayout::PEG_RADIUS + 2;
    const auto touched = std::ranges::find_if(pegs, [&](const auto& each) {
        const Vector2 way = Vector2(each->sceneObject->transform.position) - ball.place();
        return way.x * way.x + way.y * way.y < REACH * REACH;
    });
    const int peg = touched == pegs.end() ? -1 : static_cast<int>(touched - pegs.begin());
    // A ball that stays at a peg for several steps rings it once. Away from all pegs lastPeg
    // becomes -1, so the same peg can ring again.
    if (std::exchange(ball.lastPeg, peg) == peg || peg < 0) return;
    GSManager::Play("Pearl Land");
    pegs[peg]->SetTrigger("Hit");
}

// One ball after the other goes on slowly, while all others stand still.
Routine PLKBallGenerator::SlowMotion() {
    isSlowMotion = true;
    while (!slowMotionList.empty()) {
        const auto [ball, side] = slowMotionList.front();
        slowMotionList.pop_front();
        // Only balls already falling are stopped. One released now would move on, so the flow asks
        // IsSlowMotion before it drops the next.
        for (const auto& each : activeBallList) each->isStop = true;
        GSManager::Play("Zoom In");
        mainAnimator->SetBool(side == -1 ? "Left" : "Right", true);
        co_await Seconds(0.5f);
        ball->isSlowMotion = true;
        ball->isStop = false;
        while (ball->play) co_await NextFrame();
        for (const char* const each : {"Left", "Right"}) mainAnimator->SetBool(each, false);
        co_await Seconds(0.8f);
    }
    for (const auto& each : activeBallList) each->isStop = each->isSlowMotion = false;
    isSlowMotion = false;
}

// The greatest of all that its landing brings.
const char* PLKBallGenerator::SoundOf(const BallFall& fall, int64_t product) {
    if (fall.isRetrigger) return "Retrigger";
    if (IsWheel(fall.goal)) return "Wheel Collect";
    if (product == 0) return "Splash";
    if (fall.multiplier > 1) return "Fever Collect";
    return product > 1 ? "Multiplier Popup" : "Multiplier Collect";
}

void PLKBallGenerator::Land(PLKBall& ball) {
    ball.play = false;
    // Off the list before any event is raised, so IsEmpty no longer counts it. With play off, a
    // waiting SlowMotion goes on too.
    std::erase(activeBallList, Ref(&ball));
    const auto [index, multiplier, isRetrigger, ofPot, order] = ball.fall;
    PLKGoal& goal = *goalList.at(index);
    const int64_t product = multiplier * goal.multiplier;
    if (product > 1) {
        goal.animator->SetTrigger("Goal Multiplier");
        goal.ShowProduct(product);
        mainAnimator->SetTrigger("Shake");
    } else {
        goal.animator->SetTrigger(IsWheel(index) ? "Wheel" : index == FEVER_INDEX ? "Fever" : "Goal");
    }
    GSManager::Play(SoundOf(ball.fall, product));
    // Whole credits for each ball, divided before the product: a bet of 500 and a product of 3
    // give 500 / 5 * 3 = 300.
    const int64_t earned = FindValue<int64_t>("./totalBetCredit") / BALLS_OF_A_BET * product;
    const auto node = FindValue<Ref<Blackboard>>("./current");
    ContentBlackboardUtils::AddEarnCredit(node, earned);
    SetOrCreateValue(node, "singleCredit", earned);
    MachineEvents::UpdateTurnCredit(false);
    if (earned > 0) onWin();
    historyController->AddHistory(multiplier, false, earned);
    if (IsWheel(index)) wheelBalls.push_back(ball.fall);
    if (HeatsPot(ball.fall)) {  // whichever arrives first
        onFeverBall(potCounts.front());
        potCounts.pop_front();
    }
    if (isRetrigger) {
        gains->Rise(goal.sceneObject, MachineText("MORE_BALLS", {BALLS_OF_A_RETRIGGER}));
        onRetrigger();
    }
    ball.Get<PooledObject>()->WaitAndReturnToPool(multiplier > 1 ? LINGER_SECONDS : 0);
}

DESCRIBE_RECORD(BallPos, FIELDS(x, y))
DESCRIBE_RECORD(BallSimData, FIELDS(ballSimData))
DESCRIBE(CaseData, Asset, FIELDS(caseData))
DESCRIBE(PLKGoal, Component, FIELDS(multiplierText, animator), OPERATIONS(ShowMultiplier))
DESCRIBE(PLKExpectation, Component, FIELDS(side, size))
DESCRIBE(PLKHistoryController, Component, FIELDS(historyList))
DESCRIBE(PLKBall, Component)
DESCRIBE(PLKBallGenerator, Component,
         FIELDS(ballPool, gains, peg, goalList, ballDataList, expectations, mainAnimator, historyController,
                onFeverBall, onRetrigger, onWin))

}
