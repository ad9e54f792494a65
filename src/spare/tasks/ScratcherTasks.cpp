/*
 * Prepares, steers and sums up a run of scratch cards. The setup writes the card's reward, the
 * lists and the flags of the run to the popup's blackboard; the actions that update the remaining
 * count and finish a card read the same keys from their own board. The win of a card picks its
 * trigger and sound and may stop automatic play. The finish then presses the button that leads on
 * or collects, and the last action lists the prizes and adds them up.
 */
#include "spare/tasks/ScratcherTasks.h"

#include "engine/text/Utf8.h"
#include "engine/ui/control/ScrollView.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/PrizeLists.h"
#include "state/metagames/Scratchers.h"
#include "views/effects/MetaIncreaseNumber.h"
#include "views/rewards/popups/TotalResult.h"
#include "wire/messages/Reward.h"

// The popup in which scratch cards are played. Its own view plays them; graphs fill it, and take it to its end.
namespace Korvane::Scratcher::Tasks::Actions {

namespace {

constexpr const char* REWARD = "_scratcherRewardResult";

ScratcherBigWinType GetBigWin(Blackboard* card) { return ReadValue(card, "bigWinType", ScratcherBigWinType::DEFAULT); }

ACTION(GetScratcherSceneName, "Get Scratcher Scene Name", Board scratcherRewardResult, Out<Text> sceneName) {
    const bool isKnown = IsKnownScratcher(ReadValue(scratcherRewardResult, "scratcherName", ScratcherName::UNKNOWN));
    // An unknown name also empties sceneName, so that the graph is not left with the scene of an
    // earlier card when the action fails.
    sceneName = isKnown ? SCRATCHER_SCENE : "";
    return isKnown;
};

// With a card that has been played, the run goes on after it.
ACTION(SetPopupScratcherInformation, "Set Popup Scratcher Information", ObjectRef scratcher,
       Board scratcherRewardResult, Board playedScratcherRewardResult, int scratcherId, bool isAuto, bool isReward,
       Out<int> remainingCount, Out<List<Text>> scratcherNameList, Out<List<int64_t>> prizeList,
       Out<List<int>> winTypeList) {
    Blackboard* const popup = Blackboard::Of(*scratcher);
    // Without a new card, the reward that the popup already holds stays in place.
    if (scratcherRewardResult)
        BlackboardUtils::CopyBlackboard(scratcherRewardResult, BlackboardUtils::GetOrCreateBlackboard(popup, REWARD));
    // The popup and the graph share the lists.
    const auto share = [popup](auto& out, const char* key) {
        auto list = out.Get();
        // A list that the graph has not made yet is created here and given to both sides. One that
        // exists is passed on as it is, which keeps the results of earlier cards.
        if (list.IsNone()) out = list = decltype(list)::Empty();
        BlackboardUtils::SetOrCreateValue(popup, key, list);
    };
    share(scratcherNameList, "_scratcherNameList");
    share(prizeList, "_prizeList");
    share(winTypeList, "_winTypeList");
    if (playedScratcherRewardResult) {
        SetScratcherPrizeInfoFromRewardResult(popup, playedScratcherRewardResult);
        // A card that came as a reward does not use up the count: with 5 remaining, a played card
        // leaves 4, but with isReward set it leaves 5. This has to happen before _remainingCount
        // is written below, or the popup would hold the old number.
        if (!isReward) remainingCount = remainingCount.Get() - 1;
    }
    BlackboardUtils::SetOrCreateValue(popup, "_isAuto", isAuto);
    BlackboardUtils::SetOrCreateValue(popup, "_isReward", isReward);
    BlackboardUtils::SetOrCreateValue(popup, "_remainingCount", remainingCount.Get());
    BlackboardUtils::SetOrCreateValue(popup, "_scratcherId", scratcherId);
};

// How the card's win will show.
ACTION(InitPopupScratcherGame, "Init Popup Scratcher Game Scene", Board scratcherRewardResult,
       [[maybe_unused]] int scratcherId, Out<Text> booleanTrigger, Out<bool> isLoaded, Out<ObjectRef> fullCoverButton,
       Out<ElementRef> scratcherElement, Out<Text> winSound, Out<bool> playCoinSound) {
    const Element card = RootOf(self).Find("Scratcher");
    scratcherElement = ElementRef(card);
    fullCoverButton = ObjectRef(card.Find("Full Cover Button").GetObject());
    isLoaded = true;
    const auto win = GetBigWin(scratcherRewardResult);
    // The super kinds end like their plain ones: SUPER_MEGA gives the trigger MegaWin and
    // SUPER_BIG gives BigWin. What fits none of the three, such as DEFAULT, gets the trigger End,
    // no sound and no coins.
    const bool isEpic = win == ScratcherBigWinType::EPIC,
               isMega = win == ScratcherBigWinType::MEGA || win == ScratcherBigWinType::SUPER_MEGA,
               isBig = win == ScratcherBigWinType::BIG || win == ScratcherBigWinType::SUPER_BIG;
    playCoinSound = isEpic || isMega || isBig;
    booleanTrigger = isEpic ? "EpicWin" : isMega ? "MegaWin" : isBig ? "BigWin" : "End";
    // The names of the sounds do not follow those of the triggers: an epic win plays the Mega
    // sound, a mega win the Major one and a big win the Mini one.
    winSound = isEpic   ? "Collecting_Game_Scratcher_Mega_Win"
               : isMega ? "Collecting_Game_Scratcher_Major_Win"
               : isBig  ? "Collecting_Game_Scratcher_Mini_Win"
                        : "";
};

// The greatest wins end automatic play, once.
ACTION(UpdatePopupScratcherGameRemaining, "Update Collecting Game Remaining", int remainingCount, Out<bool> isAuto,
       bool isResult) {
    constexpr const char* MAY_STOP = "forceSetAutoDisable";
    const auto win = GetBigWin(ReadValue<Board>(self.board, REWARD));
    const bool isGreat = win == ScratcherBigWinType::SUPER_MEGA || win == ScratcherBigWinType::EPIC;
    // A missing key counts as true, so the first great win stops automatic play and then writes
    // false. If the player turns it on again, a later great win lets it run, until something sets
    // the key back.
    if (isResult && isGreat && ReadValue(self.board, MAY_STOP, true)) {
        isAuto = false;
        BlackboardUtils::SetOrCreateValue(self.board, MAY_STOP, false);
    }
    // Read after the possible stop above, so that the buttons and _isAuto, by which
    // FinishScrathcerGame decides, agree with it.
    const bool plays = isAuto.Get();
    BlackboardUtils::SetOrCreateValue(self.board, "_isAuto", plays);
    const Element root = RootOf(self), board = root.Find("Collect Board"), area = root.Find("Remaining Area");
    if (isResult) {
        board.Find("Collect").SetActive(!plays);
        // Continue needs a card to go on to: with automatic play off and 0 remaining, Collect
        // stands alone.
        board.Find("Continue").SetActive(!plays && remainingCount > 0);
    }
    area.Find("Text Remaining").SetGlobalText("SCRATCHER_REMAINING", remainingCount);
    area.Find("Button Auto Scratch/Auto").SetActive(plays);
};

// Goes on to the next card, or ends the run, as the player does by the buttons of the result.
ACTION(FinishScrathcerGame, "Finish Scratcher Game")->Routine {
    constexpr float PAUSE = 0.1f;
    co_await Seconds(PAUSE);
    // Read after the pause, so that a change made meanwhile still counts. Automatic play goes on
    // while cards remain; otherwise _clickContinue decides, whatever the count is.
    const bool goesOn = ReadValue<bool>(self.board, "_isAuto") ? ReadValue<int>(self.board, "_remainingCount") > 0
                                                               : ReadValue<bool>(self.board, "_clickContinue");
    MetaIncreaseNumber::EndAll(*RootOf(self).GetObject());  // a press would do only that
    RootOf(self).Find(goesOn ? "Collect Board/Continue" : "Collect Board/Collect").Click();
};

// What the cards of a run have won, one below the other.
ACTION(InitPopupScratcherTotalResult, "Init Popup Scratcher Total Result Scene", List<int64_t> prizeList,
       List<int> scratcherIdList, List<int> winTypeList, float waitTime, Out<bool> isBetterLuck,
       StringTableType tableType)
    ->Routine {
    const Element root = RootOf(self), button = root.Find("Button Yellow");
    const auto write = [tableType](const Element& text, const Text& key, std::vector<Value> arguments = {}) {
        text.SetText(GetString(tableType, key, std::move(arguments)));
    };
    write(root.Find("Title Area Full/Text"), "COLLECTING_GAME_TOTAL_RESULT_TITLE");
    write(root.Find("Text Result"), "COLLECTING_GAME_TOTAL_RESULT_INFO", {static_cast<int>(prizeList.size())});
    // The call is captured as a copy, because the button may be pressed after this routine has
    // ended.
    button.OnClick([call = self] { call.SendEvent("OnClickButton"); });
    int64_t sum = 0;
    // The three lists run side by side: entry i of each belongs to the same card. The prizes set
    // the number of rows, so the other two have to be filled in the same order.
    for (int i = 0; i < std::ssize(prizeList); ++i) {
        const auto name =
            ReadValue(GetScratcher(ItemAt(scratcherIdList, i)), "reward/scratcherName", ScratcherName::UNKNOWN);
        AddPlayResult(root, PlayResult::OfScratcher(ToUpper(GetScratcherName(name)), prizeList[i],
                                                    ItemAt(winTypeList, i), tableType));
        sum += prizeList[i];
    }
    // Prizes of 500, 0 and 1500 make 2000, which gives false here and the collect text on the
    // button. A run that won nothing, or an empty list, gives true and the okay text.
    isBetterLuck = sum == 0;
    ShowTotalPrize(root, sum, tableType);
    write(root.Find("Total Result/Text"), "COLLECTING_GAME_TOTAL_RESULT_TOTAL");
    write(button.Find("Text"), sum > 0 ? "COLLECTING_GAME_COLLECT_BUTTON_TEXT" : "COLLECTING_GAME_OKAY_BUTTON_TEXT");
    // The rows, the total and the button are in place before the wait; it holds back the enabling
    // of the scroll view alone.
    co_await Seconds(waitTime);
    root.Find("Scroll Rect").Get<ScrollView>()->SetEnabled(true);
};

}

}
