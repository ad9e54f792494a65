#pragma once

#include "views/metagames/MetaGameButton.h"

namespace Korvane {

// A row of objects in their places. In a move the first one leaves, the others follow by a place, and the first comes
// back as the last. What that means to the objects is for the subclass to say.
class LuckyFiveMoveContainerController : public MetaGameButton {
    OBJECT(LuckyFiveMoveContainerController)

    std::vector<Ref<SceneObject>> targetList, objectList;  // the places and what stands there, below the same parent
    float appearTime = 1, disappearTime = 1, moveTime = 1, waitOpenTime = 1;

    void OnEnable() override;
    void InitPosition() const;
    // Nothing while one is under way.
    Routine MoveCoroutine();

protected:
    virtual void RemoveFirstContainer(SceneObject& /*leaving*/) {}
    virtual void AddLastContainer(SceneObject& /*last*/) {}
    virtual void MoveComplete(SceneObject& /*arrived*/) {}
    virtual void OpenComplete() {}

    bool isProcess = false;  // a move is under way

private:
    Routine MoveProcess();
};

}
