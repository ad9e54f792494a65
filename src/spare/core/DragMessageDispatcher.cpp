/*
 * Turns the beginning and the end of a drag into messages to the MessageRouter on the same scene
 * object; the moves in between are not passed on.
 */
#include "core/Namespaces.h"
#include "engine/ui/pointer/InputComponent.h"
#include "graph/MessageRouter.h"

namespace RedoDoror {

// Tells the graphs of its scene object when a drag on it begins and ends.
class DragMessageDispatcher : public InputComponent {
    OBJECT(DragMessageDispatcher)

    static constexpr std::string_view ON_BEGIN_DRAG = "OnBeginDrag", ON_END_DRAG = "OnEndDrag";

    void OnDragBegin(PointerEvent& event) override { Tell(ON_BEGIN_DRAG, event); }
    void OnDrag(PointerEvent&) override {}
    void OnDragEnd(PointerEvent& event) override { Tell(ON_END_DRAG, event); }

private:
    void Tell(std::string_view message, const PointerEvent& event) {
        // Looked up anew for each message, which is dropped when there is no router. The text is
        // both the message's key and the name in its event.
        if (MessageRouter* const router = Get<MessageRouter>())
            router->Dispatch(message, {std::string(message), 0, event});
    }
};

DESCRIBE(DragMessageDispatcher, InputComponent)

}
