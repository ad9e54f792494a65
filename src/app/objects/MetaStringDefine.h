#pragma once

#include <string>

// Fixed names of everything around the games.
namespace Korvane::MetaStringDefine {

// With the application's type at their end, as it was when they were first asked for: "lobby0".
const std::string& LOBBY_BUNDLE_NAME();
const std::string& LOBBY_SOUND_BUNDLE_NAME();
inline constexpr const char* TEST_SUITE = "testsuite";

inline constexpr int CLUB_CHALLENGE_STAGE_MAX = 1;
inline constexpr const char* TIME_FORMAT_HHMMSS_TOTALHOUR = "TIME_FORMAT_HHMMSS_TOTALHOUR";

inline constexpr const char* SNAPSHOT_LOBBY_MAIN = "Lobby_Main";
inline constexpr const char* SNAPSHOT_LOBBY_POPUP = "Lobby_Popup";
inline constexpr const char* SNAPSHOT_CONTENT_MUTE = "Content_Mute";
inline constexpr const char* SNAPSHOT_CONTENT_MAIN = "Content_Main";
inline constexpr const char* SNAPSHOT_CONTENT_POPUP = "Content_Popup";
inline constexpr const char* SNAPSHOT_LOADING = "Loading";

inline constexpr const char* PLATFORM_ANDROID = "ANDROID";
inline constexpr const char* PLATFORM_IOS = "IOS";
inline constexpr const char* PLATFORM_CANVAS = "Canvas";
inline constexpr const char* PLATFORM_WSA = "WINDOWS";
inline constexpr const char* PLATFORM_StandaloneWindows = "GAMEROOM";
inline constexpr const char* PLATFORM_StandaloneOSX = "OSX_STANDALONE";

}
