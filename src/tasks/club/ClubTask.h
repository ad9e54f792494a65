#pragma once

#include "state/PlayerRecord.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/Club.h"
#include "tasks/ViewTask.h"

// What the tasks that fill the club's views share.
namespace Korvane::MetaTasks {

using Backgrounds = List<ObjectRef>;
constexpr int OWN_BACKGROUND = 2;  // behind the two that take turns

inline void ShowBackground(const Backgrounds& backgrounds, int shown) {
    for (int place = 0; const ObjectRef& background : backgrounds) background->SetActive(place++ == shown);
}

}
