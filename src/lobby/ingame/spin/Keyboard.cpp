#include "core/events/ChannelBehaviour.h"
#include "engine/app/Input.h"
#include "engine/text/Trim.h"
#include "engine/ui/control/InputField.h"
#include "events/EventSender.h"
#include "state/Screens.h"
#include "ui/popup/PopupManager.h"

// The keys of a room: space spins, and return opens the chat, sends what was typed there, and closes it.
namespace Korvane {

namespace {

bool WentDown(Key key) {
    return std::ranges::any_of(Input::GetEvents(), [key](const InputEvent& event) {
        return event.kind == InputEvent::Kind::KeyDown && event.key == key;
    });
}

class InGameKeyboardController : public ChannelBehaviour {
    OBJECT(InGameKeyboardController)

    InGameKeyboardController()
        : ChannelBehaviour("OnMetaUIEvent",
                           {{"OnChatToggle", [this](const EventData& e) { activateChatting = e.value.To<bool>(); }}}) {}

    void OnUpdate() override {
        if (activateChatting) return;
        if (WentDown(Key::Space) && CanSpin()) MessageDispatcher::Dispatch("OnSpinButtonEvent", {"OnSpinButtonEvent"});
        if (WentDown(Key::Enter)) EventSender::SendGlobalEvent({"OnClickChat"});
    }

private:
    static bool CanSpin() {
        const auto& popups = PopupManager::Instance();
        return (!popups || popups->popupCount() == 0) &&
               BlackboardQueryUtils::GetCurrentSceneState() == SceneState::INGAME;
    }

    bool activateChatting = false;
};
DESCRIBE(InGameKeyboardController, ChannelBehaviour)

class ChattingInputField : public ChannelBehaviour {
    OBJECT(ChattingInputField)

    Ref<InputField> inputField;

    ChattingInputField()
        : ChannelBehaviour("OnMetaUIEvent",
                           {{"OnChatToggle", [this](const EventData& e) { Toggle(e.value.To<bool>()); }}}) {}

    void OnUpdate() override {
        if (WentDown(Key::Enter)) SendInputMessage();
    }

    void SendInputMessage() {
        if (!activateChatting || inputField->WasCancelled()) return;
        const std::string typed = inputField->GetText(), message(Trim(typed));
        inputField->SetText("");
        if (message.empty()) inputField->Deselect();
        else inputField->Select();
        if (typed.empty()) EventSender::SendGlobalEvent({"OnClickChat"});
        else if (!message.empty()) MessageDispatcher::Dispatch("OnMetaUIEvent", {"OnChatSend", 0, message});
    }
    void OnEndEdit() {}

private:
    void Toggle(bool isOn) {
        activateChatting = isOn;
        if (isOn) inputField->Select();
        else inputField->Deselect();
    }

    bool activateChatting = false;
};
DESCRIBE(ChattingInputField, ChannelBehaviour, FIELDS(inputField), OPERATIONS(SendInputMessage, OnEndEdit))

}

}
