#pragma once

#include <functional>

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"

namespace ZaruDovido::Slot {

// A popup of a machine. It waits among the machine's objects and plays among the popups while it is open.
class GamePopup : public Component {
    OBJECT(GamePopup)

    // Until it has played and is closed again.
    Routine OpenPopup(std::function<void()> initialize);
    Routine OpenPopup();
    void Open();
    void Close();

    void OnUpdate() override;

protected:
    GamePopup() = default;
    // The key that spins went down while nothing lies over it. It hears that before the routines do: so the press that
    // has ended what was there before is never taken again.
    virtual void OnPress() {}
    virtual Routine OnPlayCoroutine() = 0;

private:
    Ref<SceneObject> originalParent;
};

}
