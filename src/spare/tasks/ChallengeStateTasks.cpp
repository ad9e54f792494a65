/*
 * Turns the list at "/challengeInfoList" into badge counts, progress, coins and waiting times. The
 * actions that need challenges build fresh Challenge snapshots through GetChallenges, then let the
 * shared helpers pick the one to show, the largest reward or the news. GetChallengeFirstBB also
 * keeps an id in Preferences between runs. ToggleChallengeEventTag stands apart and reads just a
 * lock flag.
 */
#include <limits>
#include "core/bundles/AssetBundleManager.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/draw/Picture.h"
#include "engine/files/Preferences.h"
#include "state/challenges/ChallengeSummaries.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "tasks/MetaTask.h"
#include "ui/context/ContextElement.h"
#include "ui/context/ContextProperties.h"

// What the lobby's button and the gauge at a machine show of the player's own challenges.
namespace Korvane::MetaTasks {

namespace {

// A snapshot of one challenge's blackboard. The values are read once at construction and don't
// follow later changes, while board stays at hand for keys that few callers need.
struct Challenge {
    explicit Challenge(Blackboard* board) : board(board) {}

    // A challenge that hasn't started counts as complete, so that ShowChallenge passes over it in
    // favour of one that can be played. Callers that mean really finished must test isStarted too,
    // as WaitsForClaim does.
    bool IsComplete() const { return !isStarted || isDone || progress >= needed; }
    bool WaitsForClaim() const { return isStarted && IsComplete() && !isClaimed; }
    // The coins of its first reward that has any, with the event that multiplies claims.
    std::optional<int64_t> GetCoins() const {
        const EventRef event = PassiveEventManager::GetActiveEventInfo(EventInfoType::CHALLENGE_CLAIM_MULTIPLY);
        for (Blackboard* const reward : ReadValue<BlackboardList>(board, "rewardList"))
            if (const auto credit = BlackboardUtils::FindVariable<int64_t>(reward, "credit"))
                return NumberUtils::GetMultiplierNumeratorValue(
                    *credit, PassiveEventManager::GetEventInfoMultiplierNumerator(event));
        // No value means that no reward has coins, which callers can tell from 0:
        // LobbyChallengeCoinsBB then leaves its output alone.
        return {};
    }

    // The order of these members matters, because they are initialized in it: the others read
    // through board, needed comes from type, and isStarted from start. The board must not be null.
    Board board;
    ChallengeType type = board->GetValue<ChallengeType>("challengeType");
    int progress = board->GetValue<int>("challengeProgress"), needed = GetChallengeMinCount(type);
    bool isDone = board->GetValue<bool>("done"), isClaimed = board->GetValue<bool>("claimed");
    // Shifted by the time zone before it is compared with GetTimeStamp; the end time in
    // IsNewToPlayer is treated alike.
    int64_t start = TimeUtils::ApplyTimeZoneOffset(board->GetValue<int64_t>("startTimestamp"));
    bool isStarted = TimeUtils::GetTimeStamp() >= start;
};

std::vector<Challenge> GetChallenges() {
    const BlackboardList boards = *BlackboardUtils::FindVariable<BlackboardList>("/challengeInfoList");
    std::vector<Challenge> challenges;
    // Built anew for each call, so isStarted is judged at the moment the action runs.
    for (Blackboard* const board : boards) challenges.emplace_back(board);
    return challenges;
}

// The first that isn't complete, or else the last. Its picture goes to the elements, where there are any.
const Challenge* ShowChallenge(const std::vector<Challenge>& challenges,
                               std::initializer_list<ContextElement*> elements) {
    // An empty list has to leave here, since end() - 1 below needs at least one element.
    if (challenges.empty()) return nullptr;
    // The search stops short of the last element, so a failed search yields the last one and not
    // end(). With complete, open, open it finds the second; with three complete ones, the third.
    const Challenge& shown =
        *std::find_if_not(challenges.begin(), challenges.end() - 1, std::mem_fn(&Challenge::IsComplete));
    // Other types have no picture, and the elements then keep the sprite they had.
    const char* const picture = shown.type == ChallengeType::DAILY    ? "In Game Challenge Gauge Daily"
                                : shown.type == ChallengeType::EXPERT ? "In Game Challenge Gauge Expert"
                                : shown.type == ChallengeType::MASTER ? "In Game Challenge Gauge Master"
                                                                      : nullptr;
    for (ContextElement* const element : elements)
        if (auto* const image = element && picture ? element->Cast<IContextImage>() : nullptr)
            image->SetSprite(AssetBundleManager::LoadAsset<Picture>(
                ApplicationSettings::MakeApplicationBundleName("lobby"), picture));
    // Points into the caller's vector, which must outlive the result and stay unchanged.
    return &shown;
}

// The largest single reward, not the sum: 30 and 50 give 50. It goes by progress, so a challenge
// marked done with too little progress is left out here, though WaitsForClaim accepts it.
int64_t GetLargestUnclaimedCoins(const std::vector<Challenge>& challenges) {
    int64_t largest = 0;
    for (const Challenge& challenge : challenges)
        if (challenge.isStarted && !challenge.isClaimed && challenge.progress >= challenge.needed)
            largest = std::max(largest, challenge.GetCoins().value_or(0));
    return largest;
}

// Whether it has begun or ended since the player last looked.
bool IsNewToPlayer(const Challenge& challenge) {
    const int64_t looked =
        ChallengeUtils::GetChallengeCheckTime(ChallengeUtils::PersonalChallengeTypeToMetaChallengeType(challenge.type));
    // True for a moment from the last look up to now, both ends included. With a look at 100 and
    // now at 200, 150 is new, 50 was seen already and 250 is still to come.
    const auto isSince = [&](int64_t moment) { return TimeUtils::GetTimeStamp() >= moment && moment >= looked; };
    return isSince(challenge.start) ||
           isSince(TimeUtils::ApplyTimeZoneOffset(challenge.board->GetValue<int64_t>("endTimestamp")));
}

}

ACTION(IngameChallengeProgressBB, "Get Ingame Challenge BB", Ref<ContextElement> challengeTypeSpriteElement,
       Ref<ContextElement> challengeTypeCoverSpriteElement, Out<Text> saveProgressText, Out<float> saveProgress,
       Out<ChallengeType> saveChallengeType, Out<int> saveBadgeCount, Out<bool> isNewChallenge,
       Out<Text> newChallengeText) {
    const std::vector<Challenge> challenges = GetChallenges();
    const Challenge* const shown =
        ShowChallenge(challenges, {challengeTypeSpriteElement, challengeTypeCoverSpriteElement});
    // Progress is capped, so 7 of 5 shows as 5 of 5. A challenge that hasn't started shows as
    // full, and no challenge at all gives 0 of 0.
    const int needed = shown ? shown->needed : 0,
              count = shown && shown->isStarted ? std::min(shown->progress, needed) : needed;
    saveChallengeType = shown ? shown->type : ChallengeType::UNKNOWN;
    saveProgress = NumberUtils::GetShare(count, needed);
    saveProgressText = shown ? GetGlobalText("A_PER_B", {count, needed}) : "0/0";
    saveBadgeCount = static_cast<int>(std::ranges::count_if(challenges, &Challenge::WaitsForClaim));
    // The text is written only when something is new; otherwise it keeps its earlier value, so
    // readers should go by isNewChallenge.
    if ((isNewChallenge = std::ranges::any_of(challenges, IsNewToPlayer))) newChallengeText = "N";
};

// The badge counts what waits to be claimed, and the missions that are left of a challenge before all those.
ACTION(LobbyChallengeBB, "Get Lobby Challenge Button State BB", Ref<ContextElement> challengeTypeSpriteElement,
       Ref<ContextElement> challengeTypeCoverSpriteElement, Out<ChallengeType> saveChallengeType,
       Out<int> saveBadgeCount, Out<Text> saveNewID, Out<int64_t> saveRewardCoins) {
    const std::vector<Challenge> challenges = GetChallenges();
    const Challenge* const shown =
        ShowChallenge(challenges, {challengeTypeSpriteElement, challengeTypeCoverSpriteElement});
    saveChallengeType = shown ? shown->type : ChallengeType::UNKNOWN;
    saveNewID = Preferences::Current().GetText("NEW_CHALLENGE_ID");
    saveRewardCoins = GetLargestUnclaimedCoins(challenges);
    int badge = 0;
    for (const Challenge& challenge : challenges) {
        // Missing missions count only while the badge is still 0. A challenge at 3 of 5 gives 2,
        // and a full unclaimed one after it makes 3. In the reverse order the full one gives 1,
        // and the 2 missing missions are not added.
        if (challenge.isStarted && badge == 0) badge = std::max(0, challenge.needed - challenge.progress);
        badge += challenge.WaitsForClaim();
    }
    saveBadgeCount = badge;
};

ACTION(LobbyChallengeCoinsBB, "Get Lobby Challenge Coin BB", Out<int64_t> saveNewCoins, Out<int64_t> saveRewardCoins) {
    const std::vector<Challenge> challenges = GetChallenges();
    saveRewardCoins = GetLargestUnclaimedCoins(challenges);
    // Looks for a daily challenge that has started but has no progress yet. If there are several,
    // the last with coins wins; if there is none, saveNewCoins is not written.
    for (const Challenge& each : challenges)
        if (each.isStarted && each.type == ChallengeType::DAILY && each.progress == 0 && !each.isDone &&
            !each.isClaimed)
            if (const auto coins = each.GetCoins()) saveNewCoins = *coins;
};

ACTION(IngameChallengeLeftTimeBB, "Get Ingame Challenge Left Time BB", Out<bool> useWait, Out<float> waitTimeSec) {
    constexpr float NEVER = std::numeric_limits<float>::max();
    float seconds = NEVER;
    // Looks at challenges that are done but unclaimed and takes the nearest start. The difference
    // is taken before the cast, since a float can't hold a full millisecond timestamp exactly:
    // 4500 ms ahead gives 4.5. A start already past gives a negative wait.
    for (const Challenge& challenge : GetChallenges())
        if (challenge.isDone && !challenge.isClaimed)
            seconds = std::min(seconds, static_cast<float>(challenge.start - TimeUtils::GetTimeStamp()) / 1000);
    // The sentinel is unchanged when no challenge qualified, which makes the exact comparison
    // sound. waitTimeSec is then the largest float and means nothing without useWait.
    useWait = seconds != NEVER;
    waitTimeSec = seconds;
};

// True once for each new daily challenge.
ACTION(GetChallengeFirstBB, "Get Challenge First BB", Out<bool> saveAsFirst) {
    const std::vector<Challenge> challenges = GetChallenges();
    const auto daily = std::ranges::find(challenges, ChallengeType::DAILY, &Challenge::type);
    const bool isOpen = daily != challenges.end() && daily->isStarted && !daily->isDone && !daily->isClaimed;
    const Text id = isOpen ? daily->board->GetValue<Text>("challengeId") : "";
    // The comparison must come before the id is stored, or it would find its own id and the answer
    // would always be false.
    saveAsFirst = !id.empty() && Preferences::Current().GetText("PREV_CHALLENGE_ID") != id;
    // An empty id isn't stored, so the remembered one outlasts a time without an open daily
    // challenge and doesn't count as new again.
    if (!id.empty()) Preferences::Current().SetText("PREV_CHALLENGE_ID", id);
};

ACTION(ToggleChallengeEventTag, "EventTagElement activate when not isLocked") {
    const auto root = self.board->GetValue<Ref<ContextElement>>("rootElement");
    // The flag is read from the blackboard of the root element's scene object, not from the task's
    // own.
    const bool isLocked = ReadValue<bool>(Blackboard::Of(*root->sceneObject), "_isLocked");
    self.board->GetValue<Ref<ContextElement>>("eventObject")->sceneObject->SetActive(!isLocked);
};

}
