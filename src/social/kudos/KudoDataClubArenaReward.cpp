/*
 * Shows the reward of one arena spin in two steps that may lie far apart. KeepArenaReward runs
 * when the feed comes, and writes what the arena's state says of the spin into the feed before the
 * event manager puts a copy of it in the list. PlayArenaReward runs at the toast's turn and reads
 * the feed alone, so the state may have changed by then. Both have to use the same four keys.
 */
#include "engine/object/World.h"
#include "slot/engine/sound/GSManager.h"
#include "social/kudos/KudoData.h"
#include "state/metagames/Competitions.h"
#include "state/rules/NumberUtils.h"
#include "wire/enums/Club.h"

// What the arena's wheel has brought. At a raised bet it is counted up from what it would have been without.
namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

struct WheelReward {
    std::string formatString;  // none for a bonus, which has a show of its own
    int64_t baseValue = 0, resultValue = 0;
};

WheelReward GetWheelReward(Blackboard* arena, double multiplier) {
    using enum ClientModels::ClubArenaSpinResultType;
    const auto type = ReadValue(arena, "result/type", UNKNOWN);
    const auto read = [&](std::string_view path) { return ReadValue<int64_t>(arena, path); };
    switch (type) {
    case POINT_10:
    case POINT_50: {
        // The segment of the same type on the wheel holds the points of a plain bet; the result
        // holds those that were won.
        Blackboard* const segment = FindElement(ReadValue<BlackboardList>(arena, "wheelCandidateList"), "type", type);
        return {"CLUB_ARENA_KUDO_REWARD_GET_POINT_TEXT", ReadValue<int64_t>(segment, "point"), read("result/point")};
    }
    // A shield counts as one at a plain bet, and a multiplier of 3 makes it run from 1 to 3.
    case SHIELD: return {"CLUB_ARENA_KUDO_REWARD_GET_SHIELD_TEXT", 1, static_cast<int64_t>(multiplier)};
    case ATTACK_10:
    case ATTACK_20:
    case ATTACK_50:
    case ATTACK_100:
        return {"CLUB_ARENA_KUDO_REWARD_GET_ATTACK_TEXT", read("opponentState/basePoint"), read("addedPoint")};
    case STEAL: return {"CLUB_ARENA_KUDO_REWARD_GET_STEAL_TEXT", read("opponentState/basePoint"), read("addedPoint")};
    default: return {};
    }
}

Routine CountUpReward(Ref<KudoController> toast, WheelReward reward, double multiplier) {
    constexpr float COUNTING_TIME = 0.75f;
    co_await Seconds(0.2f);
    toast->SetJackpotText("CLUB_ARENA_KUDO_REWARD_MULTI_BET_TEXT", multiplier);
    GSManager::Play("Meta_ClubArena_BetMulti_Kudo");
    co_await Seconds(0.5f);
    // The value follows the time passed: from 10 to 50 it is at 30 after half of the 0.75 seconds.
    // The loop ends short of the last value, which PlayArenaReward sets afterwards.
    for (float passed = 0; passed < COUNTING_TIME; passed += World::Current().clock.delta) {
        const double value = std::lerp(reward.baseValue, reward.resultValue, passed / COUNTING_TIME);
        toast->SetFlexibleText(reward.formatString, static_cast<int64_t>(value));
        co_await NextFrame();
    }
}

}

// The next spin may be over before this one's toast has its turn.
void KeepArenaReward(Blackboard& feed) {
    Blackboard* const arena = ClubArenaUtils::ClubArenaInfo();
    const int64_t plain = NumberUtils::GetGlobalDenominator();
    const int64_t numerator = ReadValue(arena, "currentBetMultiplyNumerator", plain);
    // Where neither numerator is there, both read as the same plain value and the bet is not
    // raised.
    const bool isMulti = numerator != ReadValue(arena, "baseBetMultiplyNumerator", plain);
    const double multiplier = NumberUtils::GetMultiplierFromNumerator(numerator);
    const WheelReward reward = GetWheelReward(arena, multiplier);
    feed.SetValue("formatString", reward.formatString);
    feed.SetValue("baseValue", reward.baseValue);
    feed.SetValue("resultValue", reward.resultValue);
    // Zero stands for a bet that wasn't raised, and PlayArenaReward then skips the counting.
    feed.SetValue("multiplier", isMulti ? multiplier : 0.0);
}

Routine PlayArenaReward(Ref<KudoData> kudo) {
    KudoController& toast = kudo->Toast();
    const Ref feed = kudo->GetFeeds()[0];
    const WheelReward reward{ReadValue<std::string>(feed, "formatString"), ReadValue<int64_t>(feed, "baseValue"),
                             ReadValue<int64_t>(feed, "resultValue")};
    if (!reward.formatString.empty()) {
        toast.SetFlexibleText(reward.formatString, reward.baseValue);
        toast.SetActive("Button Close", false);
        toast.ActiveAnimator();
        if (const auto multiplier = ReadValue<double>(feed, "multiplier"); multiplier > 0)
            co_await CountUpReward(&toast, reward, multiplier);
        toast.SetFlexibleText(reward.formatString, reward.resultValue);
        co_await Seconds(1);
    }
    // Sent for a bonus too, which skips the text, and before the toast begins to leave.
    EventSender::SendGlobalEvent({"OnClubArenaKudoRewardClose", 0, Ref(toast.Find("Flexible Kudo Text").GetObject())});
    co_await toast.DisappearCoroutine();
}

}
