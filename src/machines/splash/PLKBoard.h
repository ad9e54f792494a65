#pragma once

#include <deque>

#include "core/pools/PooledObject.h"
#include "engine/motion/animator/Animator.h"
#include "engine/ui/graphic/Label.h"
#include "graph/Blackboard.h"
#include "slot/machine/show/Flights.h"

namespace ZaruDovido::Slot::PLK {  // splash

// Where a ball was at one fixed step. tools/RecordBalls.cpp records them.
struct BallPos {
    RECORD(BallPos)

    float x = 0, y = 0;
};

struct BallSimData {
    RECORD(BallSimData)

    std::vector<BallPos> ballSimData;
};

// All recorded drops that end in one goal.
class CaseData : public Asset {
    OBJECT(CaseData)

    std::vector<BallSimData> caseData;
};

class PLKGoal : public Component {
    OBJECT(PLKGoal)

    Ref<Label> multiplierText;
    Ref<Animator> animator;
    int64_t multiplier = 0;  // as the server tells

    void ShowMultiplier() const;
    // What a ball has made of it, for a moment.
    void ShowProduct(int64_t product);
};

// A ball that slows down here may still miss the wheel.
class PLKExpectation : public Component {
    OBJECT(PLKExpectation)

    int side = 0;  // -1 zooms to the left
    Vector2 size;

    bool Holds(Vector2 place) const;
};

// The wins of a spin, a chip for each. A full row reuses the oldest.
class PLKHistoryController : public Component {
    OBJECT(PLKHistoryController)

    std::vector<Ref<SceneObject>> historyList;
    bool needRest = true;  // the next chip clears the row

    void AddHistory(int64_t ballMultiplier, bool isWheelBall, int64_t earnCredit);
    void ResetAllHistory();
};

constexpr int BALLS_OF_A_BET = 5;  // a fever begins with as many
constexpr int BALLS_OF_A_RETRIGGER = 3;

struct BallFall {
    int goal = 0;
    int64_t multiplier = 1;
    bool isRetrigger = false;
    int progress = 0;  // of the pot, once it has landed
    int order = 0;     // among those of the answer
};

// Moves along a recorded path, a point each fixed step.
class PLKBall : public Component {
    OBJECT(PLKBall)

    static constexpr int SLOW_MOTION_COUNT = 3;

    BallFall fall;
    bool play = false, isStop = false, isSlowMotion = false, isTriggerExpectation = false;
    int lastPeg = -1;

    void StartPlayback(const std::vector<BallPos>& path, BallFall ballFall);
    // Whether it has come to the end.
    bool Step();
    Vector2 place() const { return sceneObject->transform.position; }

private:
    Vector2 PointAt(size_t point) const { return {positions->at(point).x, positions->at(point).y}; }
    void MoveTo(Vector2 place) { sceneObject->transform.position = place; }

    const std::vector<BallPos>* positions = nullptr;
    size_t index = 0;
    int slowMotionIndex = 0;
};

// Lets balls fall to the goals that the server has decided, and pays what they bring.
class PLKBallGenerator : public Component {
    OBJECT(PLKBallGenerator)

    Ref<ObjectPool> ballPool;
    Ref<GainPool> gains;
    Ref<Animator> peg;  // the template
    std::vector<Ref<PLKGoal>> goalList;
    std::vector<Ref<CaseData>> ballDataList;  // by goal
    std::vector<Ref<PLKExpectation>> expectations;
    Ref<Animator> mainAnimator;
    Ref<PLKHistoryController> historyController;

    static constexpr int LEFT_WHEEL_INDEX = 1, FEVER_INDEX = 5, RIGHT_WHEEL_INDEX = 9;
    static bool IsWheel(int goal) { return goal == LEFT_WHEEL_INDEX || goal == RIGHT_WHEEL_INDEX; }

    // Throws std::out_of_range where the server tells of other goals.
    void Build(const List<int64_t>& multipliers);
    void BeginSpin();
    void BallGenerate(BallFall fall);
    // Takes all balls away.
    void Clear();
    // Falls without slow motion, and faster.
    void Hurry(bool isInHaste = true) { isHurried = isInHaste; }

    bool IsSlowMotion() const { return isSlowMotion; }
    bool IsEmpty() const { return activeBallList.empty(); }
    // Those that have earned a turn of the wheel, and wait for it.
    std::deque<BallFall> wheelBalls;
    SceneEvent<int> onFeverBall;  // how far it has filled the pot
    SceneEvent<> onRetrigger, onWin;

    void OnEnable() override { SetCalled(Moment::FixedStep, !IsEmpty()); }
    void OnFixedStep() override;

private:
    static bool HeatsPot(const BallFall& fall) { return fall.goal == FEVER_INDEX && fall.multiplier == 1; }
    static const char* SoundOf(const BallFall& fall, int64_t product);
    void Move(PLKBall& ball);
    void Touch(PLKBall& ball);
    void Land(PLKBall& ball);
    size_t DrawPath(size_t count);
    Routine SlowMotion();

    std::vector<Ref<Animator>> pegs;
    std::vector<Ref<PLKBall>> activeBallList;
    std::deque<int> potCounts;            // to be shown as those that heat the pot arrive
    std::vector<size_t> randomIndexList;  // of the paths that this spin has used
    std::deque<std::pair<Ref<PLKBall>, int>> slowMotionList;
    bool isSlowMotion = false, isHurried = false;
};

}
