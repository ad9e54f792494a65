#pragma once

#include <deque>

#include "core/pools/ObjectPool.h"
#include "slot/engines2/keno/Ticket.h"

namespace RedoDoror::Keno {

enum class DrawState { Drawn, Drawing };
ENUM_NAMES(DrawState, Drawn, Drawing)

struct BallInfo {
    RECORD(BallInfo)

    int index = 0;
    int number = 0;
    int64_t multiplier = 1;
    SymbolAttribute mask{};
    DrawState drawState = DrawState::Drawn;
    CatchState catchState = CatchState::Idle;
};

// Falls, as the body beside it, until it is close to its place. It tells each change of its states.
class BallInstance : public Component {
    OBJECT(BallInstance)

    BallInfo ballInfo;
    Vector3 target;  // in its parent
    float gravityScale = 1;
    Vector3 initialSpeed;
    float drawnThreshold = 0;
    Ref<KenoMediator> mediator;
    std::vector<CustomEvent> customEvents;
    BallEvent onDrawn, onDrawing, onCatch, onRelease;

    bool IsDrawn() const { return ballInfo.drawState == DrawState::Drawn; }

    void Initialize(const BallInfo& info);
    void Draw() { SetDrawState(DrawState::Drawing); }
    // Ends its fall. What content has bound to "Skip" puts it in its place.
    void Skip();
    void Catch() { SetCatchState(CatchState::Catch); }
    // Back into its pool.
    void Reset();
    void SendEvent(std::string eventName) { RaiseCustomEvent(customEvents, eventName, *this); }

    void OnFixedStep() override;

private:
    void SetDrawState(DrawState state);
    void SetCatchState(CatchState state);
};

// Shows a draw: one ball after the other falls into a grid, which fills from its lowest row up.
class BallGeneratorInstance : public Component {
    OBJECT(BallGeneratorInstance)

    struct Layout {
        RECORD(Layout)

        int rowCount = 1, colCount = 1;
        float ballStartPosY = 0;
        Vector2 ballSize, offset, spacing;  // the grid is centred, and moved by half of the offset
    };

    int drawCount = 0;
    float intervalTime = 0;
    Ref<ObjectPool> ballPool;
    Ref<SceneObject> ballsTransform;
    Layout layout;
    std::vector<Ref<BallInstance>> balls;  // in the order of their draw
    std::vector<BallInfo> deck;            // one for each ball of a draw; all that a snapshot has

    void Initialize() { deck.resize(drawCount); }
    // Queues a draw. Throws std::invalid_argument for too few numbers.
    void ChargeNumbers(const List<int>& numbers);
    void Draw();
    // Puts all the balls of the queue in their places at once.
    void Stop();
    void Clear();

    int drawnCount() const { return static_cast<int>(std::ranges::count_if(balls, &BallInstance::IsDrawn)); }
    bool IsDrawnAll() const { return drawnCount() >= drawCount; }
    // Of the ball with that place in the draw.
    Vector3 CalcBallPosition(int index) const;

    // On a new scene object, which is the caller's.
    BallGeneratorInstance& Save() const;
    void Load(const BallGeneratorInstance& snapshot);

private:
    Routine DrawSequence();
    BallInstance& DrawNext();

    std::deque<BallInfo> queueData;
};

}
