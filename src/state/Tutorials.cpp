/*
 * Picks the tutorials that are due and publishes their keys in "/tutorial". RememberTutorial marks
 * one as seen in the device's preferences, which the next ListTutorials reads; the list already
 * published stays as it is.
 */
#include "state/Tutorials.h"

#include "blackboard/MainBlackboard.h"
#include "engine/files/Preferences.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"

namespace Korvane::BlackboardQueryUtils {

namespace {

// The user's id is part of the key, so players who share a device each see them. Before the login
// that id is empty.
std::string GetShownKey(const std::string& tutorial) { return "tutorial_shown_" + tutorial + "_" + GetMyUserId(); }

bool IsDue(const std::string& key, Blackboard* step) {
    const auto unless = ReadValue<std::string>(step, "unless");
    return GetMyLevel() >= ReadValue<int>(step, "level") && Preferences::Current().GetInt(GetShownKey(key)) == 0 &&
           (unless.empty() || ReadValue<int64_t>(MainBlackboard::Get(), unless) == 0);
}

}

void ListTutorials(const Blackboard& steps) {
    std::vector<std::string> keys;
    if (StateValue<bool>{"/values/misc/TUTORIAL_ENABLED"}())
        for (const auto& [key, step] : steps.GetVariables())
            if (IsDue(key.Text(), step->Get<Ref<Blackboard>>())) keys.push_back(key.Text());
    // Runs with the switch off too, then with no keys.
    BlackboardUtils::SetOrCreateList(MainBlackboard::Get(), Name("tutorial"), "Tutorial", keys.size(),
                                     [&](Blackboard& entry, size_t i) { entry.SetValue("key", keys[i]); });
}

void RememberTutorial(const std::string& key) { Preferences::Current().SetInt(GetShownKey(key), 1); }

}
