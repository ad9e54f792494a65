/*
 * Keeps which screen the player is on and which he came from, and passes both to the crash
 * reports. Meta-games go through SetMetaGameSceneState, which leaves a repeated state alone. The
 * rest are small guarded reads and writes of shared variables.
 */
#include "state/Screens.h"

#include "engine/device/CrashReport.h"
#include "state/Lists.h"

namespace Korvane {

using BlackboardQueryUtils::CurrentSceneState;
using BlackboardQueryUtils::PrevSceneState;

void MetaSceneUtils::SetSceneState(SceneState state) {
    // Read before anything is set, as it becomes the previous screen. Going from LOBBY to INGAME
    // to PAYTABLE, the last step notes LOBBY and INGAME.
    const SceneState current = CurrentSceneState();
    CrashReport::Note("Meta.prevSceneState", Value(PrevSceneState()).Text());
    CrashReport::Note("Meta.currentSceneState", Value(current).Text());
    PrevSceneState.Set(current);
    CurrentSceneState.Set(state);
}

bool MetaSceneUtils::CheckSceneState(SceneState state) { return CurrentSceneState() == state; }

}

namespace Korvane::BlackboardQueryUtils {

using ClientModels::Orientation;

static constexpr StateValue<BlackboardList> VIBRATIONS{"/vibrationList"};

void SetMetaGameSceneState(SceneState sceneState) {
    // Setting the same state again would make the previous screen equal to the current one.
    if (!MetaSceneUtils::CheckSceneState(sceneState)) MetaSceneUtils::SetSceneState(sceneState);
}

void MetaGameCrashReport(std::string_view name) { CrashReport::Note("Meta.metaGameName", name); }

void SetOrientationBB(Blackboard* targetBB, std::string_view key, Orientation setOrientation) {
    // An empty key means that there is nothing to write.
    if (!key.empty()) BlackboardUtils::SetOrCreateValue(targetBB, key, setOrientation);
}

void UpdateOtherGamesLastServerTimestamp(int64_t serverTimestamp) {
    if (serverTimestamp > OtherGamesLastServerTimestamp()) OtherGamesLastServerTimestamp.Set(serverTimestamp);
}

Blackboard* GetVibrationData(const std::string& key) { return FindElement(VIBRATIONS(), "key", key); }
bool IsVibrationDataValid() { return !VIBRATIONS().empty(); }

}
