#pragma once

#include "engine/describe/Describe.h"
#include "state/StateValue.h"
#include "wire/enums/Play.h"
#include "wire/messages/Forward.h"

namespace Korvane {

enum class SceneState {
    LOGIN,
    LOBBY,
    EARLY_ACCESS,
    DAILY_BONUS,
    BINGO,
    NOTICE,
    DAILY_SPIN,
    INBOX,
    FRIENDS,
    WALL_OF_EPIC,
    CLUB,
    EPIC_ALBUM,
    LEADERBOARD,
    FRIEND,
    INGAME,
    PAYTABLE,
    EVENT_META_GAME,
    LOADING,
    MAX
};
ENUM_NAMES(SceneState, LOGIN, LOBBY, EARLY_ACCESS, DAILY_BONUS, BINGO, NOTICE, DAILY_SPIN, INBOX, FRIENDS, WALL_OF_EPIC,
           CLUB, EPIC_ALBUM, LEADERBOARD, FRIEND, INGAME, PAYTABLE, EVENT_META_GAME, LOADING, MAX)

namespace MetaSceneUtils {

// The player goes to another screen. Crash reports tell of the two before it.
void SetSceneState(SceneState state);
bool CheckSceneState(SceneState state);

}

// Where the player is, and how the device is held there.
namespace BlackboardQueryUtils {

inline constexpr StateValue<SceneState> CurrentSceneState{"/currentSceneState"};
inline constexpr StateValue<SceneState> PrevSceneState{"/prevSceneState"};
// When a meta-game opens and closes its scene. Crash reports tell of it, and of its name.
void SetMetaGameSceneState(SceneState sceneState);
void MetaGameCrashReport(std::string_view name);

inline constexpr StateValue<bool> IsIngame{"/inGame"};
inline constexpr StateValue<bool> IsSpin{"/isSpin"};
inline bool IsAutoSpin() { return IsIngame() && StateValue<bool>{"./autoSpin"}(); }
// Whether a machine plays a turn, or the next one comes by itself. Offers wait for its end; what else nobody has asked
// for opens between two turns.
inline bool IsPlaying() { return IsIngame() && (IsSpin() || IsAutoSpin()); }
inline constexpr StateValue<int> GetIngameID{"./game/gameId"};

inline constexpr StateValue<ClientModels::Orientation> GetOrientation{"/currentOrientation",
                                                                      ClientModels::Orientation::LANDSCAPE};
inline void SetOrientation(ClientModels::Orientation target) { GetOrientation.Set(target); }
void SetOrientationBB(Blackboard* targetBB, std::string_view key, ClientModels::Orientation setOrientation);

// The server's time when a spin last earned something for another game. It never goes back.
inline constexpr StateValue<int64_t> OtherGamesLastServerTimestamp{"/otherGamesLastServerTimestamp"};
void UpdateOtherGamesLastServerTimestamp(int64_t serverTimestamp);

// The pattern by which the device shakes, by its key.
Blackboard* GetVibrationData(const std::string& key);
bool IsVibrationDataValid();

}

}
