#include "panels/DevEditorSettings.h"

#include <fmt/core.h>

#include "app/objects/MetaObjectUtils.h"
#include "core/settings/DebugPreferences.h"
#include "net/KorvaneHTTP.h"
#include "panels/TestSuite.h"

namespace Korvane {

void DevEditorSettings::SetUp() {
    SetText("Title Area/Text", GetTitle());
    const std::vector<Button> table = SetButtons();
    Ref<SceneObject> row;
    for (size_t i = 0; i < table.size(); ++i) {
        if (i % WIDTH == 0)
            row = MetaObjectUtils::MakeScene(TEST_SUITE, "Dev Editor Button Group Scene", Find("Contents").GetObject());
        const Button& button = table[i];
        if (button.name.empty()) continue;
        const Ref object = row->Find(fmt::format("Button Layout/Button {}", i % WIDTH));
        const Element element = Element::Of(object);
        object->name = button.name;
        object->SetActive(true);
        element.OnClick(Act<>([this, click = button.onClick] {
            click();
            if (!IsClosed()) UpdateText();
        }));
        buttons.emplace_back(button, element);
    }
    UpdateText();
}

void DevEditorSettings::UpdateText() const {
    for (const auto& [button, element] : buttons) {
        const size_t state = button.getState ? static_cast<size_t>(button.getState()) : 0;
        element.Find("Text").SetText(button.labels[state < button.labels.size() ? state : 0]);
    }
}

DevEditorSettings::Button DevEditorSettings::Switch(std::string name, const std::string& playerPrefsKey,
                                                    std::vector<std::string> labels, Callback<void()> then) {
    const auto getState = [playerPrefsKey] { return DebugPreferences::GetInt(playerPrefsKey); };
    const auto goOn = [playerPrefsKey, then, count = static_cast<int>(labels.size())] {
        const int next = DebugPreferences::GetInt(playerPrefsKey) + 1;
        DebugPreferences::Get()->SetInt(playerPrefsKey, next > 0 && next < count ? next : 0);
        then();
    };
    return {std::move(name), std::move(labels), goOn, getState};
}

void DevEditorSettings::SendResetEvent() {
    KorvaneHTTP::Reset();  // no server hears of the session at another
    InstallChosenServer();
    KorvaneHTTP::Initialize();
    EventSender::SendGlobalEvent("OnSystemEvent", {"SystemReset"});
}

DESCRIBE(DevEditorSettings, PopupView)

}
