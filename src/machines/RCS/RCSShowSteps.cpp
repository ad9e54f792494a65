/*
 * Shows the cats, the frame around the next reel and the waits between levels, without changing a
 * symbol or a prize. Add holds up the stop of the reels, since BeforeStop awaits it. The two frame
 * steps share one coroutine and differ in the row they ask for. In each level UI may set off a
 * cat, and Wait then holds the bonus until an animator has come far enough.
 */
#include "engine/base/Random.h"
#include "engine/ui/graphic/Image.h"
#include "machines/RCS/RCSCheshire.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"

// The steps that are only for show.
namespace ZaruDovido::Slot::RCS {

namespace {

// Cats pop up all over the spinning reels.
class RCSCheshireAddController : public RCSCheshireStep {
    OBJECT(RCSCheshireAddController)

    float delay = 0.2f;         // from one to the next
    Ref<Animator> addAnimator;  // of the great grin behind them
    Ref<ObjectPool> objectPool;
    Color pink, gold;

    RCSCheshireAddController() : RCSCheshireStep("Add", "Add") {}

protected:
    Routine OnPlayCoroutine() override {
        constexpr int POP_UPS = 30;
        GSManager::Play("Cheshire Add Feature");
        flow().title->SetText(MachineText("CHESHIRE"));
        addAnimator->sceneObject->SetActive(true);
        std::vector<Ref<PooledObject>> pooledList;
        // A press makes the pause return true, which also keeps the loop from going on, so the
        // cats still to come are skipped.
        bool isHurried = co_await PauseUnlessPressed(this, 0.5f);
        // Without a press 30 cats pop up, at the default delay over about 6 seconds.
        for (int column = Random::Range(0, COLUMNS); !isHurried && pooledList.size() < POP_UPS;) {
            pooledList.push_back(PopUp(column));
            // A move of 1 to 4 columns out of 5 never lands on the same column twice running: from
            // 3, a move of 4 gives 7 % 5 = 2.
            column = (column + Random::Range(1, COLUMNS)) % COLUMNS;
            isHurried = co_await PauseUnlessPressed(this, delay);
        }
        // Each object taken goes back to the pool, whether the show was hurried or not.
        for (const auto& popUp : pooledList) popUp->ReturnToPool();
        addAnimator->SetTrigger("Disappear");
        // The grin has a second to disappear, but after a press it is switched off at once.
        if (!isHurried) co_await PauseUnlessPressed(this, 1);
        addAnimator->sceneObject->SetActive(false);
        GSManager::Stop("Cheshire Add Feature");
    }

private:
    Ref<PooledObject> PopUp(int column) const {
        constexpr int FIRST_GOLD_COLUMN = 2;
        // Columns 0 and 1 get pink cats only, and from column 2 on about half are gold.
        const bool isGold = column >= FIRST_GOLD_COLUMN && Random::Range(0, 2) == 1;
        const BaseReel& reel = flow().reels().machine().GetReel(column);
        // Only the height of this place is used below, along the y axis of the reel; the rest
        // comes from the reel's own position.
        const Vector3 place = reel.CalcSymbolPosition(column, 0, column, Random::Range(0, MAIN_ROWS));
        const Ref<PooledObject> popUp = objectPool->GetObject(true);
        popUp->sceneObject->SetWorldPosition(reel.sceneObject->WorldPosition() +
                                             reel.sceneObject->WorldMatrix().y * place.y);
        popUp->Get<Image>()->color = isGold ? gold : pink;
        GSManager::Play(isGold ? "Gold Cheshire Add" : "Cheshire Add");
        return popUp;
    }
};
DESCRIBE(RCSCheshireAddController, RCSCheshireStep, FIELDS(delay, addAnimator, objectPool, pink, gold))

// Both move the frame onto the reel of "reelIndex": a whole one, or the cell of the level.
class RCSCheshireFrameStep : public RCSCheshireStep {
    OBJECT(RCSCheshireFrameStep)

protected:
    explicit RCSCheshireFrameStep(std::string_view controller) : RCSCheshireStep(controller, "Expectation") {}
    virtual int GetRow() const = 0;

    Routine OnPlayCoroutine() override {
        constexpr Vector2 GLOW{30, 30};
        // Despite its name the note holds a column, as OnNextColumn sets it.
        const BaseReel& reel = flow().reels().ReelAt({*Noted<int>("reelIndex"), GetRow()});
        SceneObject& frame = *feature().expectation;
        // The size is scaled with the window before the fixed glow is added: a reel of 200 by 800
        // at scale 0.5 gives a frame of 130 by 430. The x scale serves both directions.
        frame.Get<Rectangle>()->SetSize(reel.rectTransform->GetSize() * flow().reels().sceneObject->transform.scale.x +
                                        GLOW);
        frame.SetWorldPosition(reel.sceneObject->WorldPosition());
        co_return;
    }
};
DESCRIBE(RCSCheshireFrameStep, RCSCheshireStep)

class RCSCheshireExpectationController : public RCSCheshireFrameStep {
    OBJECT(RCSCheshireExpectationController)

    RCSCheshireExpectationController() : RCSCheshireFrameStep("Expectation") {}

protected:
    // A whole reel fills its column, so row 0 is enough to find it.
    int GetRow() const override { return 0; }
};
DESCRIBE(RCSCheshireExpectationController, RCSCheshireFrameStep)

class RCSCheshireSplitExpectationController : public RCSCheshireFrameStep {
    OBJECT(RCSCheshireSplitExpectationController)

    RCSCheshireSplitExpectationController() : RCSCheshireFrameStep("SplitExpectation") {}

protected:
    // Row 3 at level 1 and row 0 at level 4, the same row that Spin sets going.
    int GetRow() const override { return MOST_LEVEL - feature().level; }
};
DESCRIBE(RCSCheshireSplitExpectationController, RCSCheshireFrameStep)

// The cats cheer for each level that leads on, and for a last row that brings something.
class RCSCheshireUIController : public RCSCheshireStep {
    OBJECT(RCSCheshireUIController)

    float delay = 2;
    Ref<Animator> walkCheshire, normalCheshire;

    RCSCheshireUIController() : RCSCheshireStep("UI", "UI") {}

protected:
    Routine OnPlayCoroutine() override {
        const int level = feature().level;
        const bool leadsOn = level < feature().GetFinalLevel();
        const List<int> row = feature().GetRow(level);
        // With final level 2 there is a cheer at level 1 and none at level 2. A last level is
        // cheered only if it is level 4 and its row in the table has a wild or a coin.
        if (!leadsOn && (level < MOST_LEVEL || (row.IndexOf(WILD) < 0 && row.IndexOf(PRIZE) < 0))) co_return;
        if (level == 2) normalCheshire->SetTrigger("Win");
        else walkCheshire->SetTrigger(Random::Range(0, 2) == 0 ? "Jump" : "Win");
        // The last row adds no delay of its own, and the Wait step follows either way.
        if (leadsOn) co_await PauseUnlessPressed(this, delay);
    }
};
DESCRIBE(RCSCheshireUIController, RCSCheshireStep, FIELDS(delay, walkCheshire, normalCheshire))

class RCSCheshireWaitController : public RCSCheshireStep {
    OBJECT(RCSCheshireWaitController)

    Ref<Animator> animator;

    RCSCheshireWaitController() : RCSCheshireStep("Wait", "Wait") {}

protected:
    Routine OnPlayCoroutine() override {
        // At least one frame passes before the time is read, so that a trigger set by the UI step
        // can take effect. A press doesn't shorten this wait.
        do co_await NextFrame();
        while (animator->GetState().time <= 0.8);
    }
};
DESCRIBE(RCSCheshireWaitController, RCSCheshireStep, FIELDS(animator))

// For the events of the cats' clips.
class RCSCheshireUISoundPlayer : public Component {
    OBJECT(RCSCheshireUISoundPlayer)

    void PlayGameSound(const std::string& id) { GSManager::Play(id); }
    void StopGameSound(const std::string& id) { GSManager::Stop(id); }
};
DESCRIBE(RCSCheshireUISoundPlayer, Component, OPERATIONS(PlayGameSound, StopGameSound))

}

}
