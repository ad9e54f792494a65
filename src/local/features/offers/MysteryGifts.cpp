/*
 * Tells the client at which level the next gift falls, in the lobby and room-entry answers and
 * after a slot spin, and grants the gift once a spin brings the player to that level. No gift is
 * recorded as given: what is due follows from the level before the spin and the level now.
 */
#include "local/features/Growth.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

// A gift every few levels, drawn from the catalogue's, and granted with the play that reaches the level.
namespace Korvane::Local {

namespace {

// 0 where there is none.
int GetNextGiftLevel(const Call& call, int level) {
    const int every = static_cast<int>(Whole(call.catalogue["mystery_gifts"]["everyLevels"]));
    // The next multiple above the level: with a gift every 5 levels, 4 gives 5 and 5 gives 10.
    const int next = every > 0 ? (level / every + 1) * every : 0;
    return next <= GetLastLevel(call) ? next : 0;
}

MessageList<RewardResult> GrantMysteryGift(Call& call) {
    const Json::List& gifts = call.catalogue["mystery_gifts"]["gifts"].Items();
    return Grant(call, Grow(call, gifts.at(call.chance() % gifts.size()), Growth::STAKES));
}

template <class Answer>
void TellNextGift(Call& call, Answer& answer) {
    answer.nextMysteryGiftLevel = GetNextGiftLevel(call, call.player.me.level);
}

template <class Play>
void GiveLevelGift(Call& call, Play& play) {
    TellNextGift(call, play);
    // Reckoned from the old level, so it is the gift level that this spin may have reached. From 4
    // to 6, with a gift every 5, level 5 is due.
    const int due = GetNextGiftLevel(call, call.turn.levelBefore);
    if (call.turn.levelBefore > 0 && due > 0 && due <= call.player.me.level)
        play.mysteryGiftInfo = MysteryGiftInfo{.level = due, .rewardResultList = GrantMysteryGift(call)};
}

const Feature MYSTERY_GIFTS{
    {TellNextGift<LobbyResponseV8>},
    {TellNextGift<RoomEnterResponseV4>},
    {GiveLevelGift<SlotSpinResponseV3>},
};

}

}
