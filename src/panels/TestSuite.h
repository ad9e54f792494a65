#pragma once

#include <optional>

#include "app/session/ServerAccess.h"
#include "core/singleton/WeakComponentSingleton.h"

// The developers' panels. All that they show is in a bundle of its own, which players don't get, and only the program's
// option leads there. What they need to know of the world outside stands in "developer.json" in the player's folder:
//
//     {"servers": {"Team": {"url": "https://...", "appCodeName": "..."}, "QA": {}},
//      "tracker": {"url": "https://.../api/1.0", "token": "...", "workspace": 1, "projects": {"Client": 2},
//                  "types": {"Bug": {"a custom field's id": "its value"}}}}
namespace Korvane {

inline constexpr const char* TEST_SUITE = "testsuite";

// Once, before the first frame. `own` is the server that the program was started for.
void OpenTestSuite(const ServerAccess& own);

// Null where there is no such file.
Json ReadDeveloperSettings();
// One of those that the settings name: no other address gets signed requests.
std::optional<ServerAccess> FindServer(const std::string& url);
// The one that a developer has chosen, or else the program's own.
void InstallChosenServer();

// The errors that have been logged since the start, the oldest first.
std::vector<std::string> GetLoggedErrors();

// The button over the game that leads to the panels. It lasts as long as the program.
class TestSuiteManager : public WeakComponentSingleton<TestSuiteManager> {
    OBJECT(TestSuiteManager)

    Ref<SceneObject> panel;  // below which its screens come

    // Null when the bundle has no such template.
    Ref<SceneObject> LoadSceneObject(const std::string& assetName, Ref<SceneObject> target) const;
    void OpenConsole() const;
};

}
