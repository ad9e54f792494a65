#pragma once

#include "core/text/PlayerText.h"
#include "state/PlayerRecord.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/TimeUtils.h"
#include "tasks/ViewTask.h"

// What the tasks that fill the club's views share.
namespace Korvane::MetaTasks {

using Backgrounds = List<ObjectRef>;
constexpr int OWN_BACKGROUND = 2;  // behind the two that take turns

inline void ShowBackground(const Backgrounds& backgrounds, int shown) {
    for (int place = 0; const ObjectRef& background : backgrounds) background->SetActive(place++ == shown);
}

// What a player has written into a record, ready to be shown.
inline Text ReadLetters(Blackboard* record, std::string_view key) { return AsLetters(ReadValue<Text>(record, key)); }
inline bool IsAboutMe(Blackboard* record) { return ReadValue<Text>(record, "userId") == GetMyUserId(); }

// 0 of nothing.
inline float GetShare(int64_t part, int64_t whole) {
    return whole > 0 ? static_cast<float>(static_cast<double>(part) / static_cast<double>(whole)) : 0;
}

inline Text GetClubNoticeText(Blackboard* club) {
    const Text notice = ReadLetters(club, "notice");
    return notice.empty() ? GetGlobalText("CLUB_INFO_NOTICE_DEFAULT") : GetGlobalText("CLUB_INFO_NOTICE", {notice});
}

}
