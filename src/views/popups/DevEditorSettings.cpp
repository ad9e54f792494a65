/*
 * Builds a grid of buttons from the rows that a derived panel returns and remembers which label
 * each is at. SetUp keeps the named buttons with their elements, Press moves a button's stored
 * index on, and UpdateText turns the index back into a label. The index lives in the preferences
 * alone, so both read it through GetLabelIndex.
 */
#include "views/popups/DevEditorSettings.h"

#include <fmt/core.h>

#include "app/objects/MetaObjectUtils.h"
#include "engine/files/Preferences.h"

namespace Korvane {

namespace {

// One that an older panel has left may be beyond the labels.
size_t GetLabelIndex(const DevEditorSettings::Button& button) {
    // A negative number becomes a huge one in this cast, so the one comparison below catches it
    // too. Without labels the result is 0, which is no valid index: callers check for labels
    // first.
    const auto stored = static_cast<size_t>(Preferences::Current().GetInt(button.playerPrefsKey));
    return stored < button.labels.size() ? stored : 0;
}

}

void DevEditorSettings::SetUp() {
    for (const Row& row : SetButtons()) {
        const Ref group =
            MetaObjectUtils::MakeScene("testsuite", "Dev Editor Button Group Scene", Find("Contents").GetObject());
        for (size_t column = 0; column < WIDTH; ++column) {
            const Button& button = row[column];
            const Ref object = group->Find(fmt::format("Button Layout/Button {}", column));
            // Comes before the object is named or activated, so a column without a name stays as
            // the scene has it.
            if (button.name.empty()) continue;
            const Element element = Element::Of(object);
            object->name = button.name;
            object->SetActive(true);
            // Takes a copy of the button, because the rows that SetButtons returned are gone once
            // the loop ends.
            element.OnClick(Act<>([this, button, element] { Press(button, element); }));
            buttons.emplace_back(button, element);
        }
    }
    UpdateText();
}

void DevEditorSettings::Press(const Button& button, Element element) {
    if (button.labels.size() > 1) {
        // With three labels, a stored 2 gives (2 + 1) % 3 = 0, the first again.
        const size_t next = (GetLabelIndex(button) + 1) % button.labels.size();
        Preferences::Current().SetInt(button.playerPrefsKey, static_cast<int>(next));
        UpdateText();
    }
    if (!button.clickEvent.empty()) Root().Send({button.clickEvent, 0, Ref<ContextElement>(element)});
    // Runs after the new index is stored, so a handler that reads the preference gets the new one.
    button.onClick();
}

void DevEditorSettings::UpdateText() {
    for (const auto& [button, element] : buttons)
        if (!button.labels.empty()) element.Find("Text").SetText(button.labels[GetLabelIndex(button)]);
}

void DevEditorSettings::ClearPlayerPrefs() const { Preferences::Current().Clear(); }
void DevEditorSettings::SendResetEvent() const { EventSender::SendGlobalEvent("OnSystemEvent", {"SystemReset"}); }

DESCRIBE(DevEditorSettings, PopupView, OPERATIONS(ClearPlayerPrefs, SendResetEvent))

}
