#include <map>

#include "club/chat/screen/ChattingController.h"
#include "engine/app/Input.h"
#include "engine/device/NativeSide.h"
#include "engine/text/Trim.h"
#include "engine/ui/control/InputField.h"

namespace Korvane::Chat {

// The line that the player types. Return or the button beside it sends it; return without a line closes the screen.
class ChatInputField : public ChatWidget {
    OBJECT(ChatInputField)

    // What he has typed waits in its own channel.
    void OnChannelChanged(ChannelType) override {
        if (const std::string shown = Owner().GetCurrentChannelID(); shown != channel) {
            drafts[std::exchange(channel, shown)] = field->GetText();
            field->SetText(drafts[shown]);
        }
        Focus();
    }

    // Return leads back to it from wherever he has tapped meanwhile.
    void OnUpdate() override {
        if (Input::WentDown(Key::Enter) && !field->IsEditing()) Focus();
    }

protected:
    void SetUp() override {
        field = Find("InputField").Get<InputField>();
        const auto offer = [this] { Find("Button Send").SetBool(!Trim(field->GetText()).empty()); };
        field->onChanged.listeners.Add(Act<std::string>(offer));
        offer();
        field->onSubmit.listeners.Add(Act<std::string>([this] { Submit(true); }));
        field->onSelected.listeners.Add(Act<>([this] {
            if (IsTouchScreen() && Owner().GetCurrentChannelType() != ChannelType::VIP_DM)
                Owner().SetTouchKeyboarding();
        }));
        // The field has the keys from the start, so the back key reaches it first.
        field->onDeselected.listeners.Add(Act<>([this] {
            if (field->WasCancelled() && !IsTouchScreen()) Owner().Close();
        }));
        OnClick("Button Send", [this] { Submit(false); });
        OnMetaEvent("OnPostChatMessage", &ChatInputField::Focus);  // the button of a ready-made line has taken it
    }

private:
    // There the keyboard covers most of the screen.
    static bool IsTouchScreen() { return NativeSide::Current() != nullptr; }

    void Focus() {
        if (!IsTouchScreen() && field->IsInteractable()) field->Select();
    }

    // What can't be sent stays, and blanks alone are dropped.
    Routine Submit(bool byKey) {
        const bool closes = byKey && field->GetText().empty() && !IsTouchScreen();
        const std::string message(Trim(field->GetText()));
        if (!message.empty() && !Owner().SendChatMessage(message)) co_return;
        field->SetText("");
        co_await NextFrame();  // the key that has ended the typing is over by then
        if (closes) Owner().Close();
        else if (!message.empty() && Owner().GetCurrentChannelType() == ChannelType::VIP_DM) field->Select();
        else Focus();
    }

    Ref<InputField> field;
    std::string channel;
    std::map<std::string, std::string> drafts;  // by their channels
};
DESCRIBE(ChatInputField, ChatWidget)

}
