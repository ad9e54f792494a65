/*
 * Runs the starting quests on shared state: the stage says which quest is open, and the count
 * holds the spins of the first. RequestTutorialUpdate moves the stage on when a goal is reached
 * and reports it, and rewards are applied when the answer comes. UpdateInGameTutorial draws the
 * open quest from the same state and sets its timer once per stage. The other tasks decide whether
 * tutorial and welcome are due, list the tutorials and place the arrow.
 */
#include "copiers/ClientAPI2Blackboard.h"
#include "engine/files/Preferences.h"
#include "engine/motion/animator/Animator.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engines2/meta/MetaGameAppearTransforms.h"
#include "state/Features.h"
#include "state/PlayerRecord.h"
#include "state/Tutorials.h"
#include "state/rewards/Rewards.h"
#include "state/rules/TimeUtils.h"
#include "tasks/MetaTask.h"
#include "tasks/ViewTask.h"
#include "wire/messages/Account.h"
#include "wire/messages/Common.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Reward.h"

// A new player's three quests.
namespace Korvane::MetaTasks {

namespace {

constexpr StateValue<bool> IsTutorialEnabled{"/values/misc/TUTORIAL_ENABLED"};
// The -1 lies outside the quests, so both quest actions return early on it.
constexpr StateValue<int> TUTORIAL_STAGE{"/tutorialInfo/stage", -1};
constexpr StateValue<int64_t> TUTORIAL_COUNT{"/tutorialInfo/count"};

// One for each stage. The first counts spins, the others the player's level.
constexpr struct {
    // The progress bar runs from one to the other, so the third quest starts empty at level 4 and
    // is full at 6.
    int from, to;
    const char *text, *timer;
} QUESTS[] = {
    {0, 7, "TUTORIAL_PLAY_QUEST_TEXT_1", "/values/misc/TUTORIAL_TIMER_SEC/SPIN_SEVEN_TIMES"},
    {0, 4, "TUTORIAL_PLAY_QUEST_TEXT_2", "/values/misc/TUTORIAL_TIMER_SEC/REACH_LEVEL_FOUR"},
    {4, 6, "TUTORIAL_PLAY_QUEST_TEXT_3", "/values/misc/TUTORIAL_TIMER_SEC/TWO_MORE_LEVEL"},
};
// Must equal the number of entries in QUESTS, because IsQuest guards the index into it.
constexpr int FINISHED_STAGE = 3;

bool IsQuest(int stage) { return stage >= 0 && stage < FINISHED_STAGE; }

int64_t GetQuestCount(int stage) {
    return stage == 0 ? TUTORIAL_COUNT() : StateValue<int>{"/userSyncInfo/level", GetMyLevel()}();
}

}

CONDITION(CheckTutorialPlay, "Trigger Tutorial Play") { return IsActiveTutorial(); };

CONDITION(CheckTutorialWelcome, "Check Tutorial Welcome") {
    return IsTutorialEnabled() && GetMyLevel() == 1 && GetCurrentExp() == 0 &&
           Preferences::Current().GetInt("tutorial_welcome_triggered") == 0;
};

ACTION(ListTutorials, "List Tutorials") {
    if (Blackboard* const steps = ReadValue<Ref<Blackboard>>(self.board, "tutorials"))
        BlackboardQueryUtils::ListTutorials(*steps);
};

ACTION(InitTutorialArrow, "Initialize Tutorial Arrow Position", ObjectRef pivot) {
    if (const SceneObject* const target =
            MetaGameAppearTransformManager::Instance()->GetTransform("LobbyTimeBonusButton", -1))
        pivot->SetWorldPosition(target->WorldPosition());
};

// Tells the server of each spin of the first quest and of the end of each, and doesn't wait for it.
ACTION(RequestTutorialUpdate, "Request Tutorial Update ", Out<bool> isReward, Out<bool> isQuestEnd) {
    const int stage = TUTORIAL_STAGE();
    if (!IsQuest(stage)) return;
    // The stage moves on before the request is built, so the server gets the new one: 7 spins in
    // stage 0 send stage 1 with count 0, while 3 spins send stage 0 with count 3.
    if (GetQuestCount(stage) >= QUESTS[stage].to) {
        TUTORIAL_STAGE.Set(stage + 1);
        if (stage == 0) TUTORIAL_COUNT.Set(0);
        if (stage + 1 == FINISHED_STAGE) isQuestEnd = true;
    } else if (stage > 0) {
        // Later quests go by level, so nothing is reported between their start and their end.
        return;
    }
    const auto onAnswer = [isReward, board = self.board](const TutorialUpdateResponse& response) {
        if (response.rewardResultList.empty()) return;
        // The rewards are the player's, though he may have left the machine meanwhile.
        Blackboard* const answer = ClientAPI2Blackboard::SerializeChild(board ? board.Get() : MainBlackboard::Get(),
                                                                        "tutorialUpdateResponse", response);
        // Works on the serialized list, so the answer has to be on a blackboard first.
        ApplyRewardResult(answer->GetValue<BlackboardList>("rewardResultList"));
        isReward = true;
    };
    KorvaneClientAPI::RequestTutorialUpdate({.stage = TUTORIAL_STAGE(), .count = TUTORIAL_COUNT()}, onAnswer, {});
};

ACTION(UpdateInGameTutorial, "Update In Game Tutorial", StringTableType tableType, Out<int64_t> timeStamp,
       Out<int> isTimeStage) {
    const int stage = TUTORIAL_STAGE();
    if (stage < 0 || stage > FINISHED_STAGE) return;
    // Stage 3 is let through to show the last quest as done, and the index is held at 2 to stay
    // inside the table.
    const auto& quest = QUESTS[std::min(stage, FINISHED_STAGE - 1)];
    // In stage 2 at level 5 this gives 1 of 2, half the bar. Levels past the goal are cut to it.
    const int64_t done = std::min<int64_t>(GetQuestCount(stage), quest.to) - quest.from, needed = quest.to - quest.from;
    const Element panel = RootOf(self);
    panel.Find("Progress Bar").SetFloat(IsQuest(stage) ? static_cast<float>(done) / static_cast<float>(needed) : 1);
    panel.Find("Progress Text").SetText(GetString(tableType, "A_PER_B", {done, needed}));
    if (!IsQuest(stage)) return;
    panel.Find("Text").SetText(GetString(tableType, quest.text));

    const int64_t now = TimeUtils::GetTimeStamp();
    // Remembers the stage that the timer was set for, so repeated updates don't restart it. One is
    // added so that stage 0 differs from 0.
    if (isTimeStage.Get() != stage + 1) {
        isTimeStage = stage + 1;
        const int seconds = StateValue<int>{quest.timer}();
        // Seconds become milliseconds in 64 bits. 0 stands for a quest without a time limit, and
        // IsTimer below is then false.
        timeStamp = seconds == 0 ? 0 : now + seconds * int64_t{1000};
        if (seconds != 0)
            MetaContextElementUtils::SetCommonRemainingTimer(
                panel.Find("Timer Anchor/Event Tag Without Text/Remaining Timer"),
                {.targetTimestamp = timeStamp.Get(),
                 .textFormatKey = "TIME_FORMAT_MMSS",
                 .expireText = GetGlobalText("META_GAME_ENDED"),
                 .useCommonTimer = true,
                 .caller = self.sceneObject});
    }
    self.Need<Animator>().SetBool("IsTimer", timeStamp.Get() >= now);
};

}
