/*
 * Sets up and flips the player's announcement switches in a popup. A setting type picks one table
 * row, which ties a state value to a cell, an event and a title. InitAnnouncementSetting fills the
 * cell and hooks its buttons; a click that asks for a change sends the row's event to the graph on
 * the agent and leaves the option alone. ToggleAnnouncementSetting makes the change: it flips the
 * switch and the state and sends the options to the server.
 */
#include "engine/motion/animator/Animator.h"
#include "graph/GraphOwner.h"
#include "graph/tasks/ActionTask.h"
#include "net/KorvaneClientAPI.h"
#include "state/StateValue.h"
#include "state/Switches.h"
#include "ui/context/ContextProperties.h"
#include "ui/context/ContextUtils.h"
#include "wire/messages/Account.h"
#include "wire/messages/Common.h"

// The settings by which the player hears of others: a cell each, with a switch.
namespace Korvane::Tasks::Actions::ClientAPI {

using BlackboardQueryUtils::StateValue;

namespace {

// The order must match SETTINGS, since Get uses the value as an index.
enum class SettingType { GLOBAL_CHAT, KUDO_JACKPOT, KUDO_TORNAMENT, KUDO_NEW_USER_WELCOME, PIP_MODE };
ENUM_NAMES(SettingType, GLOBAL_CHAT, KUDO_JACKPOT, KUDO_TORNAMENT, KUDO_NEW_USER_WELCOME, PIP_MODE)

struct Setting {
    StateValue<bool> option;
    const char* cell = "";  // none for what has its switch elsewhere
    const char* event = "";
    const char* title = "";
};
// The last row, for PIP_MODE, has an option but no cell, so Find returns null for it and toggling
// changes the option without a switch to show it.
constexpr Setting SETTINGS[] = {
    {{"/userOptions/globalChat"}, "Global Chat Cell", "OnSettingGlobalChat", "POPUP_ANNOUNCEMENT_TEXT_GLOBAL_CHAT"},
    {{"/userOptions/kudoJackpot"}, "Jackpot Winner Cell", "OnSettingJackpot", "POPUP_ANNOUNCEMENT_TEXT_KUDO_JACKPOT"},
    {{"/userOptions/kudoTournament"},
     "Tournament Winner Cell",
     "OnSettingTournament",
     "POPUP_ANNOUNCEMENT_TEXT_KUDO_TOURNAMENT"},
    {{"/userOptions/kudoNewUserWelcome"},
     "New User Alarm Cell",
     "OnSettingNewUser",
     "POPUP_ANNOUNCEMENT_TEXT_KUDO_NEW_USER_WELCOME"},
    {{"/userOptions/enablePipMode"}},
};

// The root of the popup is the agent, and the cells are below it.
class SettingTask : public ActionOn<ContextElement> {
protected:
    static const Setting& Get(SettingType type) { return SETTINGS[static_cast<int>(type)]; }

    // The path is added to the cell's name: "/Text" for the jackpot row looks for "Jackpot Winner
    // Cell/Text".
    ContextElement* Find(const Setting& setting, const char* path) const {
        if (!*setting.cell) return nullptr;
        return ContextUtils::FindElement(agent, std::string(setting.cell) + path, ContextSearchingType::FullNameSearch);
    }
    // The property holds the state that ToggleAnnouncementSetting reads back, and the animator
    // shows it. An element may lack either.
    static void Show(ContextElement* element, bool state) {
        if (!element) return;
        if (auto* const property = element->Cast<IContextBooleanProperty>()) property->SetBooleanProperty(state);
        if (auto* const animator = element->Get<Animator>()) animator->SetBool("Active", state);
    }
    static constexpr const char* SWITCH = "/Base/On Off/Tab Settings On Off";
};

class InitAnnouncementSetting : public SettingTask {
    OBJECT(InitAnnouncementSetting)

    Parameter<SettingType> typeInfo;

    std::string info() const override { return "Init " + typeInfo.Text(); }

protected:
    void OnExecute() override {
        const Setting& setting = Get(typeInfo);
        agent->UpdateContext(false);
        if (ContextElement* const cell = Find(setting, "")) cell->sceneObject->SetActive(true);
        const bool state = setting.option();
        setting.option.Set(state);
        ContextUtils::SetGlobalText(Find(setting, "/Text"), setting.title);
        Show(Find(setting, SWITCH), state);
        AddButton(Find(setting, "/Base/On Off/Tab Settings On Off/Button On"), "BUTTON_ON");
        AddButton(Find(setting, "/Base/On Off/Tab Settings On Off/Button Off"), "BUTTON_OFF");
        // The base gets no text. Its name is neither that of the on button nor of the off button,
        // so a click on it asks for a change in both states.
        AddButton(Find(setting, "/Base"), nullptr);
        EndAction();
    }

private:
    void AddButton(ContextElement* element, const char* textKey) {
        auto* const button = element ? element->Cast<IContextClickable>() : nullptr;
        if (!button) return;
        if (textKey) ContextUtils::SetGlobalText(element->Find("Text", false), textKey);
        // Drops earlier listeners, so that running the task again doesn't make one click send its
        // event twice.
        button->RemoveAllListener();
        button->AddListenerOnClick(Bind(this, &InitAnnouncementSetting::OnClick));
    }
    void OnClick(ContextElement& button) {
        // Read at the click rather than kept from the set-up, as the option may have been toggled
        // since. With the option on, "Button On" does nothing and "Button Off" sends the event.
        const bool state = Get(typeInfo).option();
        if (button.sceneObject->name == (state ? "Button On" : "Button Off")) return;  // it is so already
        if (auto* const owner = GetAgent() ? GetAgent()->sceneObject->Get<GraphOwner>() : nullptr)
            owner->SendEvent({Get(typeInfo).event, 0, Ref(&button)});
    }
};
DESCRIBE(InitAnnouncementSetting, ActionTask, FIELDS(typeInfo))

// Switches one, and tells the server of all.
class ToggleAnnouncementSetting : public SettingTask {
    OBJECT(ToggleAnnouncementSetting)

    Parameter<SettingType> typeInfo;

    std::string info() const override { return "Toggle " + typeInfo.Text(); }

protected:
    void OnExecute() override {
        const Setting& setting = Get(typeInfo);
        ContextElement* const toggle = Find(setting, SWITCH);
        const auto* const property = toggle ? toggle->Cast<IContextBooleanProperty>() : nullptr;
        Show(toggle, !(property && property->GetBooleanProperty()));
        setting.option.Set(!setting.option());
        // The options are described after the new value is set, so that the message carries it.
        KorvaneClientAPI::SystemOptionsUpdateRequest(BlackboardQueryUtils::DescribeUserOptions());
        EndAction();
    }
};
DESCRIBE(ToggleAnnouncementSetting, ActionTask, FIELDS(typeInfo))

}

}
