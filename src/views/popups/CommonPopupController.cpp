#include "engine/text/Utf8.h"
#include "views/MetaContextElementUtils.h"
#include "views/PopupView.h"

namespace Korvane {

// A message or a question, as a CommonPopup has written it into its blackboard. It answers true for the first button.
class CommonPopupController : public PopupView {
    OBJECT(CommonPopupController)

protected:
    void SetUp() override {
        // A title alone is the message.
        const std::string title = Read<std::string>("title", ""), text = Read<std::string>("text", "");
        SetText("Title Area/Text", title);
        SetActive("Title Area", !title.empty() && !text.empty());
        SetText("Text Message", text.empty() ? title : text);
        SetUpButton("Button Yes", "buttonYesText", [this] { Press("eventButtonYes", "autoCloseYes", true); });
        SetUpButton("Button No", "buttonNoText", [this] { Press("eventButtonNo", "autoCloseNo", false); });
        SetActive("Button Close", Read<bool>("useCloseButton", false));
        OnClick("Button Close", [this] { Press("eventButtonX", "autoCloseX", false); });
    }

    // Where there is only one answer, that is it.
    void OnBack() override {
        if (Read<bool>("useBackButton", true)) Press("eventButtonBack", "autoCloseX", false);
        else if (!Find("Button No").IsActive()) Find("Button Yes").Click();
    }

private:
    void SetUpButton(std::string_view name, std::string_view labelKey, auto action) {
        const Element button = Find(name);
        const std::string label = Read<std::string>(labelKey, "");
        button.SetActive(!label.empty());
        button.Find("Text").SetText(ToUpper(label));
        MetaContextElementUtils::SetClickable(button, Act<>(action), false);  // who has opened it may listen too
    }

    void Press(std::string_view eventKey, std::string_view closesKey, bool answer) {
        if (IsClosed()) return;
        if (Read<bool>(closesKey, true)) CloseWith(answer);
        const std::string event = Read<std::string>(eventKey, "");
        if (!event.empty()) EventSender::SendEvent(Read<Ref<SceneObject>>("owner", GetCaller()), {event});
    }
};

DESCRIBE(CommonPopupController, PopupView)

}
