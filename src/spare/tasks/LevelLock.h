#pragma once

#include "state/Features.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MetaGameUtils.h"
#include "tasks/ViewTask.h"
#include "wire/enums/Play.h"

// How the icon of a meta-game shows that the player's level hasn't opened it yet. Its balloon may be missing.
namespace Korvane::MetaTasks {

inline void TellUnlockLevel(const Element& icon, const Element& balloon) {
    const int level = MetaGameUtils::GetMetaUnlockedLevel();
    icon.Find("Text").SetText(std::to_string(level));
    balloon.Find("Text").SetGlobalText("META_GAME_LEVEL_UNLOCKED_SPEECH_TEXT", level);
}

// The first ones show once it is open, the others until then.
inline void ShowLevelLock(std::initializer_list<ElementRef> open, std::initializer_list<ElementRef> locked) {
    if (!GetMetaGameEnterInfo() ||
        (IsLockedFeature(LockedFeatureType::META_GAME) && !MetaGameUtils::IsMetaEventLevelLock()))
        return;
    const bool isLocked = MetaGameUtils::IsMetaGameLevelLocked();
    for (const ElementRef& element : open) MetaContextElementUtils::SetActive(element, !isLocked);
    for (const ElementRef& element : locked) MetaContextElementUtils::SetActive(element, isLocked);
}

}
