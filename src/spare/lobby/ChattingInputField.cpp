/*
 * Handles the return key for a chat's input field while the chat is active. "OnChatToggle"
 * switches that state and the focus; each press then sends the text, drops it if it is blank, or
 * asks for the chat to close.
 */
#include "core/events/ChannelBehaviour.h"
#include "engine/app/Input.h"
#include "engine/text/Trim.h"
#include "engine/ui/control/InputField.h"
#include "events/EventSender.h"

namespace Korvane {

namespace {

// A chat's line, which return sends by "OnChatSend". An empty one closes the chat.
class ChattingInputField : public ChannelBehaviour {
    OBJECT(ChattingInputField)

    Ref<InputField> inputField;

    ChattingInputField() : ChannelBehaviour(META_UI, {{"OnChatToggle", Bind(this, &Self::OnChatToggle)}}) {}

    void OnUpdate() override {
        if (activateChatting && Input::WentDown(Key::Enter)) SendInputMessage();
    }
    void OnEndEdit() {}

private:
    static constexpr const char* META_UI = "OnMetaUIEvent";

    void OnChatToggle(const EventData& event) {
        activateChatting = event.value.To<bool>();
        activateChatting ? inputField->Select() : inputField->Deselect();
    }
    void SendInputMessage() {
        if (inputField->WasCancelled()) return;
        const std::string typed = inputField->GetText(), message = Trim(typed);
        // Looks at the untrimmed text, so a line of mere spaces is cleared and loses the focus
        // without sending "OnClickChat".
        if (typed.empty()) EventSender::SendGlobalEvent({"OnClickChat"});
        else inputField->SetText("");
        if (message.empty()) return inputField->Deselect();
        MessageDispatcher::Dispatch(META_UI, {"OnChatSend", 0, message});
        // Takes the focus back for the next line.
        inputField->Select();
    }

    bool activateChatting = false;
};
DESCRIBE(ChattingInputField, ChannelBehaviour, FIELDS(inputField), OPERATIONS(OnEndEdit))

}

}
