#pragma once

// What the actions behind links and messages have in common.
namespace Korvane::MetaActionUtils {

// Forgets the advertisement that has brought the player here.
void RemoveAdjustFTUEKeys();

}
