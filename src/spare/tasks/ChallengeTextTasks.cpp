/*
 * Fills the outputs of mission lists and completion popups, for a player's own challenges and for
 * those of a club. An action takes a mission, poll or claim blackboard, reads the boards nested in
 * it and writes texts, gauge shares and flags. Mission icons go through ShowMissionIcon, which
 * replaces the icon of the run before. It can only raise useSlotThumbnail, so an action must first
 * set that flag from the title and then ask for the icon.
 */
#include "state/challenges/ChallengeResponses.h"
#include "state/challenges/ChallengeSummaries.h"
#include "state/challenges/ChallengeTexts.h"
#include "state/challenges/MissionTitles.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "tasks/MetaTask.h"
#include "tasks/ViewTask.h"
#include "views/icons/MetaIconUtils.h"
#include "wire/enums/Reward.h"

// The texts and icons of missions: in their list, and when one or a whole challenge is complete.
namespace Korvane::MetaTasks {

namespace {

constexpr const char* COMPLETE_ICON_AREA = "Anchor/Base Anchor/Mission/Image Area";

// In place of the one before, behind all else there. Without an icon the game's thumbnail serves.
void ShowMissionIcon(SceneObject* icon, const Out<ObjectRef>& shown, const Out<bool>& useSlotThumbnail) {
    // Has to precede the assignment, while the output still refers to the earlier icon; afterwards
    // nothing here would lead to the old object.
    Discard(shown);
    shown = icon;
    if (icon) icon->SetIndex(0);
    else useSlotThumbnail = true;
}

// The first started challenge of this type in the shared list decides, and later ones of the type
// aren't looked at. Its done and claimed flags count, not those of the polled challenge. Without a
// started one nothing can be claimed.
bool CanClaim(ChallengeType type) {
    for (Blackboard* const challenge : StateValue<BlackboardList>{"/challengeInfoList"}())
        if (challenge->GetValue<ChallengeType>("challengeType") == type &&
            TimeUtils::ApplyTimeZoneOffset(challenge->GetValue<int64_t>("startTimestamp")) < TimeUtils::GetTimeStamp())
            return challenge->GetValue<bool>("done") && !challenge->GetValue<bool>("claimed");
    return false;
}

// Adds the points of the holder behind a plus sign. With 0 or fewer points the text comes back
// unchanged, so no " + 0" can appear.
Text WithLeaguePoints(const Text& text, Blackboard* holder, const char* key) {
    const auto points = ReadValue<int64_t>(holder, "leaguePoint");
    return points > 0 ? text + " + " + GetGlobalText(key, {points}) : text;
}

// Decides by the numeric values of the enum, so renumbering it would change the answer. 6 and 11
// are inside the first range, 5 and 12 outside. The one type named here is left out of the second
// range.
bool CountsCoins(ClubChallengeMissionType type) {
    const int number = static_cast<int>(type);
    return (number >= 6 && number <= 11) ||
           (number >= 10006 && number <= 10012 && type != ClubChallengeMissionType::WIN_BONUS_GAME_TARGETED);
}

}

ACTION(GetChallengeMissionCompleteBB, "Get Challenge Mission Complete Info BB", Board completePollData, Out<Text> title,
       Out<ObjectRef> missionIconObject, Out<bool> useSlotThumbnail, Out<Text> iconText, Out<float> missionProgress,
       Out<Text> missionProgressText, Out<RewardType> rewardType, Out<Text> rewardText, Out<Text> challengeProgressText,
       Out<bool> isClaimEnabled, Out<int> challengeTypeIndex, Out<int> gameID) {
    // The mission and the challenge must be there, as they are read without a check. The reward
    // may be missing, which leaves its text empty.
    const auto mission = completePollData->GetValue<Board>("mission"),
               challenge = completePollData->GetValue<Board>("challenge"),
               reward = completePollData->GetValue<Board>("rewardResult");
    iconText = "";
    // Sets the title and the flag in one step. The flag must have its value before
    // ShowMissionIcon, which may still turn it on for want of an icon.
    useSlotThumbnail = (title = ChallengeUtils::GetChallengeMissionTitle(&*mission)) == ChallengeUtils::UNKNOWN_MISSION;
    gameID = ReadValue(mission, "gameId", -1);
    ShowMissionIcon(
        MetaIconUtils::MakeChallengeMissionIconObject(mission, gameID.Get(), {self.sceneObject, COMPLETE_ICON_AREA}),
        missionIconObject, useSlotThumbnail);
    float share = 0;
    bool isComplete = false;
    // The call needs somewhere to put its share and completion, but neither is used here: the
    // gauge is worked out from the counts below.
    missionProgressText = GetChallengeProgressText(mission, share, isComplete);
    missionProgress =
        NumberUtils::GetShare(mission->GetValue<int64_t>("progress"), mission->GetValue<int64_t>("completeCount"));
    rewardType = ReadValue(reward, "rewardType", RewardType::UNKNOWN);
    rewardText = reward ? GetChallengeMissionRewardResultText(reward) : "";

    const auto type = challenge->GetValue<ChallengeType>("challengeType");
    const int needed = GetChallengeMinCount(type);
    // Capped like the lobby's gauge: 6 with 5 needed reads as 5 of 5.
    challengeProgressText =
        GetGlobalText("A_PER_B", {std::min(needed, challenge->GetValue<int>("challengeProgress")), needed});
    // Daily and all other types share index 0.
    challengeTypeIndex = type == ChallengeType::EXPERT ? 1 : type == ChallengeType::MASTER ? 2 : 0;
    isClaimEnabled = CanClaim(type);
};

ACTION(GetChallengeMissionInfoBB, "Get Mission Info BB", Board missionInfo, Out<Text> title,
       Out<ObjectRef> missionIconObject, Out<bool> useSlotThumbnail, Out<Text> iconText, Out<Text> rewardText,
       Out<Text> progressText, Out<float> progress, Out<bool> isComplete, Out<int> gameID, Out<bool> usePlayButton) {
    // Without a mission the outputs keep their earlier values.
    if (!missionInfo) return;
    iconText = "";
    const Text named = title = ChallengeUtils::GetChallengeMissionTitle(missionInfo);
    // An empty title counts as unknown too.
    const bool isUnknown = useSlotThumbnail = named.empty() || named == "UNKNOWN";
    // An unknown mission gets -1 even if it carries a gameId. That also keeps the play button off
    // below.
    const int game = gameID = isUnknown ? -1 : ReadValue(missionInfo, "gameId", -1);
    float share = 0;
    bool isDone = false;
    progressText = GetChallengeProgressText(missionInfo, share, isDone);
    progress = share;
    isComplete = isDone;
    // 0 is a valid game here; only negative numbers mean none. A finished mission offers no button
    // either.
    usePlayButton = game >= 0 && !isDone;
    ShowMissionIcon(MetaIconUtils::MakeChallengeMissionIconObject(missionInfo, game,
                                                                  {self.sceneObject, "Anchor/Mission/Image Area"}),
                    missionIconObject, useSlotThumbnail);
    rewardText = missionInfo->GetValue<Board>("reward") ? GetChallengeMissionRewardText(missionInfo) : "";
};

ACTION(GetChallengeClaimBB, "Get Challenge Claim BB", Board completeChallengeBB, Board claimResponseBB,
       Text imageIconParentName, Out<Text> titleText, Out<Text> rewardText, Out<Text> multiplierText,
       Out<bool> isEvent) {
    const auto type = completeChallengeBB->GetValue<ChallengeType>("challengeType");
    MetaIconUtils::MakeChallengeImageIcon(type, {self.sceneObject, imageIconParentName});
    const auto multiplier = claimResponseBB->GetValue<double>("multiplier");
    multiplierText = GetGlobalText("TEXT_COMMON_PASSIVE_EVENT_MULTIPLIER", {multiplier});
    // A multiplier of exactly 1 is no event; 1.5 is one.
    isEvent = multiplier > 1;
    titleText = GetGlobalText("POPUP_CHALLENGE_REWARD_TITLE", {NameOf(type)});
    // The denominator stands where GetChallengeCompleteBB passes an event's numerator, which makes
    // the factor 1. The multiplier is shown through its own text instead.
    rewardText =
        GetGlobalText("POPUP_CHALLENGE_REWARD_TEXT",
                      {GetChallengeInfoRewardResultText(claimResponseBB->GetValue<BlackboardList>("rewardResultList"),
                                                        NumberUtils::GetGlobalDenominator(), false)});
};

ACTION(GetChallengeCompleteBB, "Get Challenge Complete BB", Board completePollData, Out<Text> titleText,
       Out<Text> rewardText) {
    const auto challenge = completePollData->GetValue<Board>("challenge");
    const auto type = challenge->GetValue<ChallengeType>("challengeType");
    titleText = GetGlobalText("CHALLENGE_COMPLETE_TITLE", {NameOf(type)});
    // Event challenges get an empty reference, so a running claim multiplier isn't looked up for
    // them.
    const EventRef event = type == ChallengeType::EVENT
                               ? EventRef()
                               : PassiveEventManager::GetActiveEventInfo(EventInfoType::CHALLENGE_CLAIM_MULTIPLY);
    rewardText = GetChallengeInfoRewardResultText(challenge->GetValue<BlackboardList>("rewardList"),
                                                  PassiveEventManager::GetEventInfoMultiplierNumerator(event), true);
};

ACTION(GetClubChallengeCompleteBB, "Get Club Challenge Complete BB", Board completePollData, Out<Text> rewardText) {
    const auto challenge = completePollData->GetValue<Board>("challenge");
    // The league points come from the challenge itself, while the mission popup below takes them
    // from the mission.
    rewardText = WithLeaguePoints(GetChallengeInfoRewardResultText(challenge->GetValue<BlackboardList>("rewardList"),
                                                                   NumberUtils::GetGlobalDenominator(), true),
                                  challenge, "COMMA_LP");
};

ACTION(GetClubChallengeMissionCompleteBB, "Get Club Challenge Mission Complete Info BB", Board completePollData,
       Out<Text> titleText, Out<ObjectRef> missionIconObject, Out<bool> useSlotThumbnail, Out<float> missionProgress,
       Out<Text> missionProgressText, Out<Text> rewardText, Out<Text> bigRewardText,
       [[maybe_unused]] Out<Text> firstRewardText, Out<Text> challengeProgressText, Out<bool> isCompleteChallenge,
       Out<bool> showNextStage, Out<Text> nextStageText, Out<int> gameID) {
    const auto mission = completePollData->GetValue<Board>("mission"),
               challenge = completePollData->GetValue<Board>("challenge"),
               reward = completePollData->GetValue<Board>("rewardResult");
    const int done = challenge->GetValue<int>("challengeProgress"),
              all = challenge->GetValue<int>("maxChallengeProgress"), stage = challenge->GetValue<int>("stage");
    // Stages count from 0. With all missions done and 3 stages, stage 0 goes on because 1 < 3,
    // while stage 2 doesn't because 3 < 3 fails. A negative stage can't go on.
    const bool goesOn = showNextStage = done == all && stage >= 0 && stage + 1 < GetClubChallengeMaxStage(challenge);
    // Excludes showNextStage: a full challenge either moves to its next stage or is complete.
    isCompleteChallenge = done == all && !goesOn;
    // The text counts from 1, so after stage 0 it announces stage 2. When nothing follows, the
    // output isn't written.
    if (goesOn) nextStageText = GetGlobalText("FEED_CLUB_CHALLENGE_MISSION_NEXT_STAGE_TEXT", {stage + 2});
    challengeProgressText = GetGlobalText("A_PER_B", {done, all});

    useSlotThumbnail =
        (titleText = ChallengeUtils::ClubChallengeMissionTypeToText(&*mission)) == ChallengeUtils::UNKNOWN_MISSION;
    gameID = ReadValue(mission, "gameId", -1);
    ShowMissionIcon(MetaIconUtils::MakeClubChallengeMissionIconObject(mission, gameID.Get(),
                                                                      {self.sceneObject, COMPLETE_ICON_AREA}),
                    missionIconObject, useSlotThumbnail);
    // Capped before both the gauge and the text, so 120 of 100 shows as 100 of 100 in each.
    const auto needed = mission->GetValue<int64_t>("completeCount"),
               progress = std::min(mission->GetValue<int64_t>("progress"), needed);
    missionProgress = NumberUtils::GetShare(progress, needed);
    missionProgressText = GetGlobalText(CountsCoins(mission->GetValue<ClubChallengeMissionType>("missionType"))
                                            ? "POPUP_CHALLENGE_MISSION_PROGRESS_COIN"
                                            : "POPUP_CHALLENGE_MISSION_PROGRESS_DEFAULT",
                                        {progress, needed});

    // A copy is kept in won, because the big text below wraps the same words.
    const Text won = rewardText =
        reward ? WithLeaguePoints(GetChallengeMissionRewardResultText(reward), mission, "SIMPLE_LP") : "";
    // Depends on goesOn from above: the wording that includes the stage is for a challenge that
    // continues.
    bigRewardText = !reward ? ""
                            : GetGlobalText(goesOn ? "FEED_CLUB_CHALLENGE_MISSION_AND_STAGE_COMPLTE_TEXT"
                                                   : "FEED_CLUB_CHALLENGE_MISSION_COMPLTE_TEXT",
                                            {won});
};

}
