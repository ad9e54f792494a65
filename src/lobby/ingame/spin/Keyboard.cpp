#include "core/events/ChannelBehaviour.h"
#include "engine/app/Input.h"
#include "engine/ui/pointer/InputRouter.h"
#include "events/EventSender.h"
#include "state/Screens.h"
#include "ui/popup/PopupManager.h"

// The keys of a room: space spins, and return opens the chat. Neither does while the player types.
namespace Korvane {

namespace {

class InGameKeyboardController : public ChannelBehaviour {
    OBJECT(InGameKeyboardController)

    InGameKeyboardController()
        : ChannelBehaviour("OnMetaUIEvent",
                           {{"OnChatToggle", [this](const EventData& e) { activateChatting = e.value.To<bool>(); }}}) {}

    void OnUpdate() override {
        if (Input::GetEvents().empty() || activateChatting || Input::IsTextWanted() || !IsRoomInFront()) return;
        InputRouter::Select(nullptr);  // or these keys would also press the button that he has last tapped
        if (Input::WentDown(Key::Space)) MessageDispatcher::Dispatch("OnSpinButtonEvent", {"OnSpinButtonEvent"});
        if (Input::WentDown(Key::Enter)) EventSender::SendGlobalEvent({"OnClickChat"});
    }

private:
    static bool IsRoomInFront() {
        return !PopupManager::IsAnyOpen() && BlackboardQueryUtils::CurrentSceneState() == SceneState::INGAME;
    }

    bool activateChatting = false;
};
DESCRIBE(InGameKeyboardController, ChannelBehaviour)

}

}
