#include "spare/tasks/ScratcherTasks.h"

#include "state/metagames/CollectingGame.h"
#include "state/metagames/PrizeLists.h"
#include "state/metagames/Scratchers.h"
#include "wire/messages/Reward.h"

// The popup in which scratch cards are played. Its own view plays them; graphs fill it, and take it to its end.
namespace Korvane::Scratcher::Tasks::Actions {

namespace {

constexpr const char* REWARD = "_scratcherRewardResult";

ScratcherBigWinType GetBigWin(Blackboard* card) { return ReadValue(card, "bigWinType", ScratcherBigWinType::DEFAULT); }

ACTION(GetScratcherSceneName, "Get Scratcher Scene Name", Board scratcherRewardResult, Out<Text> sceneName) {
    const bool isKnown = IsKnownScratcher(ReadValue(scratcherRewardResult, "scratcherName", ScratcherName::UNKNOWN));
    sceneName = isKnown ? SCRATCHER_SCENE : "";
    return isKnown;
};

// With a card that has been played, the run goes on after it.
ACTION(SetPopupScratcherInformation, "Set Popup Scratcher Information", ObjectRef scratcher,
       Board scratcherRewardResult, Board playedScratcherRewardResult, int scratcherId, bool isAuto, bool isReward,
       Out<int> remainingCount, Out<List<Text>> scratcherNameList, Out<List<int64_t>> prizeList,
       Out<List<int>> winTypeList) {
    Blackboard* const popup = Blackboard::Of(*scratcher);
    if (scratcherRewardResult)
        BlackboardUtils::CopyBlackboard(scratcherRewardResult, BlackboardUtils::GetOrCreateBlackboard(popup, REWARD));
    const auto addPlayed = [&](auto& out, const char* key, auto&& played) {
        auto list = out.Get();
        if (list.IsNone()) list = decltype(list)::Empty();
        if (playedScratcherRewardResult) list.push_back(played());
        out = list;
        BlackboardUtils::SetOrCreateValue(popup, key, list);
    };
    Blackboard* const card = playedScratcherRewardResult;
    addPlayed(scratcherNameList, "_scratcherNameList",
              [=] { return GetScratcherName(ReadValue(card, "scratcherName", ScratcherName::UNKNOWN)); });
    addPlayed(prizeList, "_prizeList", [=] { return ReadValue<int64_t>(card, "credit"); });
    addPlayed(winTypeList, "_winTypeList", [=] { return static_cast<int>(GetBigWin(card)); });
    if (card && !isReward) remainingCount = remainingCount.Get() - 1;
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
    const bool isEpic = win == ScratcherBigWinType::EPIC,
               isMega = win == ScratcherBigWinType::MEGA || win == ScratcherBigWinType::SUPER_MEGA,
               isBig = win == ScratcherBigWinType::BIG || win == ScratcherBigWinType::SUPER_BIG;
    playCoinSound = isEpic || isMega || isBig;
    booleanTrigger = isEpic ? "EpicWin" : isMega ? "MegaWin" : isBig ? "BigWin" : "End";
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
    if (isResult && isGreat && ReadValue(self.board, MAY_STOP, true)) {
        isAuto = false;
        BlackboardUtils::SetOrCreateValue(self.board, MAY_STOP, false);
    }
    const bool plays = isAuto.Get();
    const Element root = RootOf(self), board = root.Find("Collect Board"), area = root.Find("Remaining Area");
    root.Find("Scratcher").SetValue("_isAuto", plays);
    if (isResult) {
        board.Find("Collect").SetActive(!plays);
        board.Find("Continue").SetActive(!plays && remainingCount > 0);
    }
    area.Find("Text Remaining").SetNumber(remainingCount);
    area.Find("Button Auto Scratch/Auto").SetActive(plays);
};

// Goes on to the next card, or ends the run, as the player does by the buttons of the result.
ACTION(FinishScrathcerGame, "Finish Scratcher Game")->Routine {
    constexpr float PAUSE = 0.1f;
    co_await Seconds(PAUSE);
    const bool goesOn = ReadValue<bool>(self.board, "_isAuto") ? ReadValue<int>(self.board, "_remainingCount") > 0
                                                               : ReadValue<bool>(self.board, "_clickContinue");
    RootOf(self).Find(goesOn ? "Collect Board/Continue" : "Collect Board/Collect").Click();
};

// What the cards of a run have won, one below the other.
ACTION(InitPopupScratcherTotalResult, "Init Popup Scratcher Total Result Scene", List<int64_t> prizeList,
       List<int> scratcherIdList, List<int> winTypeList, float waitTime, Out<bool> isBetterLuck,
       StringTableType tableType)
    ->Routine {
    const Element root = RootOf(self), rows = root.Find("Scroll Rect/Contents"), total = root.Find("Total Result");
    const auto write = [tableType](const Element& text, const Text& key, std::vector<Value> arguments = {}) {
        text.SetText(GetString(tableType, key, std::move(arguments)));
    };
    write(root.Find("Title Area Full/Text"), "COLLECTING_GAME_TOTAL_RESULT_TITLE");
    write(root.Find("Text Result"), "COLLECTING_GAME_TOTAL_RESULT_INFO", {static_cast<int>(prizeList.size())});
    root.Find("Button Yellow").OnClick([call = self] { call.SendEvent("OnClickButton"); });
    int64_t sum = 0;
    for (int i = 0; i < std::ssize(prizeList); ++i) {
        const Element row =
            Element::Of(MetaObjectUtils::MakePrefab("Popup Contents Total Result Cell", rows.GetObject()));
        const auto name =
            ReadValue(GetScratcher(ItemAt(scratcherIdList, i)), "reward/scratcherName", ScratcherName::UNKNOWN);
        write(row.Find("Text Name"), "COLLECTING_GAME_TOTAL_RESULT_NAME", {GetScratcherName(name)});
        if (prizeList[i] > 0) write(row.Find("Text Result"), "COMMA_STYLE_COIN", {prizeList[i]});
        else write(row.Find("Text Result"), "COLLECTING_GAME_LOSE_TEXT");
        if (const int win = ItemAt(winTypeList, i); win > 1)
            write(row.Find("Text Win"),
                  fmt::format("COLLECTING_GAME_RESULT_{}_WIN", NameOf(static_cast<ScratcherBigWinType>(win))));
        sum += prizeList[i];
    }
    write(root.Find("Button Yellow/Text"),
          sum > 0 ? "COLLECTING_GAME_COLLECT_BUTTON_TEXT" : "COLLECTING_GAME_OKAY_BUTTON_TEXT");
    isBetterLuck = sum == 0;
    for (const char* const name : {"Text", "Text Coin"}) total.Find(name).SetActive(sum > 0);
    total.Find("Text Better Luck").SetActive(sum == 0);
    write(total.Find("Text Coin"), "COMMA_STYLE_COIN", {sum});
    co_await Seconds(waitTime);
};

}

}
