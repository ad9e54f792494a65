/*
 * Shows a draw as balls that fall into a grid. Initialize sizes the deck, ChargeNumbers then fills
 * the deck and the queue, and Draw starts a routine that turns one queued entry after the other
 * into a pooled ball. From there each ball ends its own fall in its fixed steps, while Stop
 * finishes balls and queue at once. Save and Load carry only the infos of the balls, not the
 * queue.
 */
#include "slot/engines2/keno/Balls.h"

#include "core/pools/PooledObject.h"
#include "engine/motion/physics/Body.h"
#include "engine/motion/physics/Physics.h"

namespace RedoDoror::Keno {

void BallInstance::Initialize(const BallInfo& info) {
    ballInfo = info;
    // Sent after the info is stored, so that what is bound to it finds the new number.
    SendEvent("Apply");
}

void BallInstance::Skip() {
    // Comes before the change of state, so that the ball is in its place when onDrawn is told. The
    // event goes out for a drawn ball too; onDrawn doesn't.
    SendEvent("Skip");
    SetDrawState(DrawState::Drawn);
}

void BallInstance::Reset() {
    Ref(Get<PooledObject>())->ReturnToPool();
    // Tells onRelease for a caught ball only, since an idle one doesn't change.
    SetCatchState(CatchState::Idle);
}

void BallInstance::OnFixedStep() {
    // Initialize and Load write ballInfo without SetDrawState, so a drawn ball can still get a
    // step. It takes itself off them here.
    if (IsDrawn()) return SetCalled(Moment::FixedStep, false);
    Body& body = *Ref(Get<Body>());
    // A kinematic body is at the start of its fall: this step frees it and gives it its speed, and
    // the later ones add gravity.
    if (std::exchange(body.isKinematic, false)) body.SetVelocity(initialSpeed);
    else body.AddForce(Physics::GetGravity() * gravityScale, ForceMode::Acceleration);
    // A fast one can pass its place between two steps.
    const Vector3 way = target - sceneObject->transform.position;
    // While the ball is above its place, way.y is negative. With a threshold of 0.1, a ball 0.5
    // above it falls on, but one 0.05 above it, or anywhere below, is done.
    if (Length(way) > drawnThreshold && way.y < 0) return;
    body.isKinematic = true;
    Skip();
}

void BallInstance::SetDrawState(DrawState state) {
    if (std::exchange(ballInfo.drawState, state) == state) return;
    // Fixed steps are needed only during the fall.
    SetCalled(Moment::FixedStep, !IsDrawn());
    if (IsDrawn()) Tell(*this, onDrawn, &KenoMediator::onDrawn);
    else Tell(*this, onDrawing, &KenoMediator::onDrawing);
}

void BallInstance::SetCatchState(CatchState state) {
    if (std::exchange(ballInfo.catchState, state) == state) return;
    if (state == CatchState::Catch) Tell(*this, onCatch, &KenoMediator::onCatchBall);
    else Tell(*this, onRelease, &KenoMediator::onReleaseBall);
}

void BallGeneratorInstance::ChargeNumbers(const List<int>& numbers) {
    // More numbers than the deck has places are fine: a deck of 20 takes the first 20 of 25. The
    // check comes before anything is queued.
    if (numbers.size() < deck.size()) throw std::invalid_argument("a draw has too few numbers");
    for (size_t i = 0; i < deck.size(); ++i) {
        deck[i].number = numbers[i];
        BallInfo& queued = queueData.emplace_back(deck[i]);
        // Queued as drawn, so that Draw is a change of state for the new ball and starts its fall.
        // The catch state is cleared because Load may have left a caught one in the deck.
        queued.drawState = DrawState::Drawn;
        queued.catchState = CatchState::Idle;
    }
}

void BallGeneratorInstance::Draw() {
    // Must come first: DrawNext takes the number of balls as the next place, so old ones would
    // shift the new draw.
    Clear();
    DrawSequence();
}

Routine BallGeneratorInstance::DrawSequence() {
    while (!queueData.empty()) {
        DrawNext();
        co_await Seconds(intervalTime);
    }
}

BallInstance& BallGeneratorInstance::DrawNext() {
    BallInstance& ball = *Ref(ballPool->GetObject(true)->Get<BallInstance>());
    // Counted before this ball is added, so the first one gets place 0. The target has to be set
    // before Draw, as the fall is measured against it.
    ball.target = CalcBallPosition(static_cast<int>(balls.size()));
    ball.sceneObject->SetParent(ballsTransform, false);
    ball.sceneObject->transform.position = {ball.target.x, layout.ballStartPosY, 0};
    ball.Initialize(queueData.front());
    queueData.pop_front();
    balls.emplace_back(&ball);
    ball.Draw();
    return ball;
}

void BallGeneratorInstance::Stop() {
    // Otherwise the routine would go on beside the loop below. Balls still in the queue are drawn
    // and then skipped, so they tell both changes as well.
    StopRoutines();
    for (const auto& ball : balls)
        if (!ball->IsDrawn()) ball->Skip();
    while (!queueData.empty()) DrawNext().Skip();
}

void BallGeneratorInstance::Clear() {
    // The list is emptied before the resets, so a listener of onRelease finds no balls and can't
    // disturb this loop.
    for (const auto& ball : std::exchange(balls, {})) ball->Reset();
}

// With 3 columns and 2 rows, index 4 is column 1 of row 1, both counted from 0, which is (0, 0.5)
// from the middle. At least one column is assumed, so that a count of 0 doesn't divide by zero.
Vector3 BallGeneratorInstance::CalcBallPosition(int index) const {
    const int columns = std::max(layout.colCount, 1);
    const Vector2 fromMiddle(index % columns - (columns - 1) / 2.0f, index / columns - (layout.rowCount - 1) / 2.0f);
    const Vector2 place = (layout.ballSize + layout.spacing) * fromMiddle + layout.offset * 0.5f;
    return {place.x, place.y, 0};
}

BallGeneratorInstance& BallGeneratorInstance::Save() const {
    auto& snapshot = SceneObject::Create("Ball Generator").Add<BallGeneratorInstance>();
    for (const auto& ball : balls) snapshot.deck.push_back(ball->ballInfo);
    return snapshot;
}

void BallGeneratorInstance::Load(const BallGeneratorInstance& snapshot) {
    // Copies what both decks have room for; the rest of this deck stays as it was.
    std::copy_n(snapshot.deck.begin(), std::min(deck.size(), snapshot.deck.size()), deck.begin());
    for (size_t i = 0; i < std::min(balls.size(), deck.size()); ++i) {
        // Written directly, so none of the state events are told. "Restore" and "Hit" let content
        // rebuild the look instead.
        balls[i]->ballInfo = deck[i];
        balls[i]->SendEvent("Restore");
        if (deck[i].catchState == CatchState::Catch) balls[i]->SendEvent("Hit");
    }
}

using BallLayout = BallGeneratorInstance::Layout;
DESCRIBE_RECORD(BallInfo, FIELDS(index, number, multiplier, mask, drawState, catchState))
DESCRIBE_RECORD(BallLayout, FIELDS(rowCount, colCount, ballStartPosY, ballSize, offset, spacing))
DESCRIBE(BallInstance, Component,
         FIELDS(ballInfo, gravityScale, initialSpeed, drawnThreshold, mediator, customEvents, onDrawn, onDrawing,
                onCatch, onRelease),
         OPERATIONS(Draw, Skip, Catch, Reset, SendEvent))
DESCRIBE(BallGeneratorInstance, Component, FIELDS(drawCount, intervalTime, ballPool, ballsTransform, layout),
         OPERATIONS(Draw, Stop, Clear))

}
