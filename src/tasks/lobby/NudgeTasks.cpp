/*
 * Decides at lobby entry whether a reminder is due and prepares the one about a newer client
 * version. The account reminders are rows of a table, and TakeTurn spaces them out with a
 * timestamp and an index kept in the player's preferences. The version reminder is made by one
 * task and filled in by another, which compares the version last seen with the recent one from the
 * state.
 */
#include "app/objects/MetaObjectUtils.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/files/Preferences.h"
#include "state/PlayerRecord.h"
#include "state/rules/AccountUtils.h"
#include "state/rules/TimeUtils.h"
#include "tasks/MetaTask.h"
#include "views/Element.h"

// What the lobby reminds the player of: to connect an account, and to update the game.
namespace Korvane::MetaTasks {

namespace {

constexpr StateValue<int> RECENT_VERSION{"/recentClientNumberVersion"};

struct Nudge {
    const char* account;  // the variable that it is about
    Text keyPrefix;
    const char* popup;
    int leastLevel;
    std::array<int, 3> restDays;  // after the first time, the second, and each later one
};

// Answers whether the nudge may show now and, if so, records the showing at once. Call it only
// when a true result will really lead to a popup, since it uses up the turn.
bool TakeTurn(const Nudge& nudge) {
    if (GetMyLevel() < nudge.leastLevel) return false;
    const Text timeKey = nudge.keyPrefix + "_LAST_SHOW_TIMESTAMP", indexKey = nudge.keyPrefix + "_COOLTIME_INDEX";
    // A timestamp of 0 means never shown, so the first time needs no rest and leaves the index
    // alone.
    if (const int64_t last = PlayerPrefsUtils::GetOrCreateInt64(timeKey, 0); last != 0) {
        // With rests of 3, 7 and 30 days, index 0 asks for 3 days and stores 1, then 7 days and 2,
        // then 30 days and 3. The clamp brings 3 back to 2, so later rests stay at 30.
        const int index = std::clamp(Preferences::Current().GetInt(indexKey), 0, int(nudge.restDays.size()) - 1);
        if (!TimeUtils::HasPassed(nudge.restDays[index] * TimeUtils::ONE_DAY_MS, last)) return false;
        Preferences::Current().SetInt(indexKey, index + 1);
    }
    PlayerPrefsUtils::SetInt64(timeKey, TimeUtils::GetTimeStamp());
    return true;
}

}

// Nobody is reminded of what his device can't link.
ACTION(InitLobbyNudge, "Init Lobby Nudge(Facebook, Email)", Out<Text> onShowNudgePopupName) {
    const Nudge nudges[] = {{"facebookId", "LOBBY_NUDGE_FACEBOOK", "Popup Facebook Connect Scene", 12, {3, 7, 30}},
                            {"email", "LOBBY_NUDGE_EMAIL", "Popup Email Connect Scene", 15, {30, 30, 30}}};
    // Adding the negated bool skips the first row, so Facebook has to stay first in the table.
    // Only the first unlinked account is considered: while it rests, the next one is not tried.
    const auto due = std::find_if(std::begin(nudges) + !AccountUtils::CanLinkFacebook(), std::end(nudges),
                                  [](const Nudge& nudge) { return !AccountUtils::IsLinked(nudge.account); });
    // TakeTurn stands last because it writes; a player with five logins or fewer must not use up a
    // turn.
    const bool shows = StateValue<int>{"/me/loginCount"}() > 5 && due != std::end(nudges) && TakeTurn(*due);
    onShowNudgePopupName = shows ? due->popup : "";
};

ACTION(InitLobbyRecentNudge, "Init Lobby Recent Version Nudge") {
    auto& made = self.Kept<Ref<SceneObject>>();
    // The kept reference stops a repeated run from making a second scene.
    if (!made && ApplicationSettings::GetClientVersionNumber() < RECENT_VERSION())
        made = MetaObjectUtils::MakeScene("Lobby Recent Version Update Nudge Scene", self.sceneObject);
};

// It begins folded once it was seen for this version.
ACTION(UpdateLobbyRecentNudge, "Update Lobby Recent Version Nudge", Out<Text> saveAsAppDownloadUrl,
       Out<bool> saveAsFold) {
    constexpr const char* SEEN = "LAST_RECENT_NUDGE_VERSION";
    // Compared before the new version is stored. With 120 stored and 121 recent it opens unfolded
    // and stores 121, and the next run finds it seen.
    const bool wasSeen = saveAsFold = Preferences::Current().GetInt(SEEN) >= RECENT_VERSION();
    if (!wasSeen) Preferences::Current().SetInt(SEEN, RECENT_VERSION());
    saveAsAppDownloadUrl = StateValue<Text>{"/appDownloadUrl"}();

    const Element root = Element::Of(self.sceneObject);
    root.Find("Button Blue/Text")
        .SetGlobalText("COMMA_STYLE_COIN", StateValue<int64_t>{"/values/misc/VERSION_UPDATE_REWARD_CREDIT"}());
    for (const auto& [name, event] : {std::pair{"Button Blue", "OnAppDownload"}, {"Toggle Button", "OnToggle"}}) {
        const Element button = root.Find(name);
        // Captures by value, because the click comes after this task's locals are gone.
        button.OnClick([root, button, event] { root.Send({event, 0, Ref<ContextElement>(button)}); });
    }
};

}
