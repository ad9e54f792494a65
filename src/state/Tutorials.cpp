#include "state/Tutorials.h"

#include "blackboard/MainBlackboard.h"
#include "engine/files/Preferences.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"

namespace Korvane::BlackboardQueryUtils {

namespace {

std::string GetShownKey(const std::string& tutorial) { return "tutorial_shown_" + tutorial + "_" + GetMyUserId(); }

}

void ListTutorials(const Blackboard& steps) {
    std::vector<std::string> keys;
    if (StateValue<bool>{"/values/misc/TUTORIAL_ENABLED"}())
        for (const auto& [key, step] : steps.GetVariables())
            if (GetMyLevel() >= ReadValue<int>(step->Get<Ref<Blackboard>>(), "level") &&
                Preferences::Current().GetInt(GetShownKey(key.Text())) == 0)
                keys.push_back(key.Text());
    BlackboardUtils::SetOrCreateList(MainBlackboard::Get(), Name("tutorial"), "Tutorial", keys.size(),
                                     [&](Blackboard& entry, size_t i) { entry.SetValue("key", keys[i]); });
}

void RememberTutorials(const BlackboardList& shown) {
    for (Blackboard* const step : shown)
        Preferences::Current().SetInt(GetShownKey(ReadValue<std::string>(step, "tutorialBB/key")), 1);
}

}
