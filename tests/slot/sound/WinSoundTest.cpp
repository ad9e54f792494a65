/*
 * Sends win, credit and reel events to the components that turn them into sounds, and checks which
 * ids are heard after each. The fixture adds looping sounds and sets a total bet of 100, so a
 * grade of 5 in the JSON means 500 credits. Each test builds its view, dispatches events by
 * channel and name, and reads the answer through Heard. Views answer the dispatcher as long as
 * they are active, so a test that builds several must destroy or deactivate the earlier ones.
 */
#include <fmt/format.h>

#include "SoundSystem.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "engine/object/SceneEvent.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/symbols/BaseSymbol.h"

using namespace Test;

namespace {

struct WinSoundTest : SoundSystem {
    WinSoundTest() {
        // Looped, so that a sound ends only when something stops it, not because its clip ran out.
        for (const char* id : {"A", "B", "C", "End", "Bonus"}) Add(id).loop = true;
        game.Add<ContentBlackboard>([&](auto& content) { content.blackboard = &game.Add<BlackboardHolder>(); });
        Blackboard* const turn = BlackboardUtils::CreateBlackboard("turn");
        BlackboardUtils::SetOrCreateValue(turn, "totalBetCredit", int64_t{100});
        BlackboardUtils::SetOrCreateValue(ContentBlackboard::Get(), "turn", turn);
    }
    // What sounds after an event, all silenced before it.
    std::string Heard(const char* channel, const char* name, const Value& value = {}, int id = 0) {
        // Sounds that play already stay in the answer, because only Silence clears them and Win
        // calls it first. Tests rely on this to see whether an event stops a sound or leaves it.
        MessageDispatcher::Dispatch(channel, {name, id, value});
        return SoundSystem::Heard();
    }
    std::string Win(std::vector<SymbolWin> wins, const char* name = "TotalWin", int id = 0) {
        Silence();
        return Heard("OnWinEvent", name, Value(List(std::move(wins))), id);
    }
    // The credit is split over two wins, so the grade comes out right only if they are summed: 500
    // arrives as 499 and 1, and either alone would fall into the lowest grade.
    std::string Win(int64_t credit) { return Win({{.earnCredit = credit - 1}, {.earnCredit = 1}}); }
    void Silence() {
        for (const char* id : {"A", "B", "C", "End", "Bonus"}) GSManager::Find(id).Clear();
    }

    SceneObject& game = SceneObject::Create("Game");
};

}

TEST_F(WinSoundTest, TheSizeOfTheWinPicksTheSoundUntilTheCreditsHaveCountedUp) {
    Build(R"({"name": "View", "components": [{"type": "RedoDoror.CommonWinSoundView", "bonusIds": [7], "sounds": [
        {"grades": [5, 10, 20], "winSounds": ["A", "B", "C"], "winEndSounds": ["End", "End", "End"],
         "ignoreWinEnd": [false, true, false]},
        {"grades": [5], "winSounds": ["Bonus"], "winEndSounds": ["End"]}]}]})");
    // A grade is the first rate that the win stays below, with the limit itself belonging to the
    // next one. At a bet of 100, grades 5, 10 and 20 end at 500, 1000 and 2000, so 500 is B, 1999
    // is C and 2000 has no sound.
    const std::pair<int64_t, const char*> cases[] = {{0, "A"}, {499, "A"}, {500, "B"}, {1999, "C"}, {2000, ""}};
    for (const auto& [win, heard] : cases) EXPECT_EQ(Win(win), heard) << win;

    Win(499);
    // False leaves the win sound playing, while true ends it and starts the end sound in its
    // place.
    EXPECT_EQ(Heard("OnCreditEvent", "UpdateTurnCredit", Value(false)), "A");
    EXPECT_EQ(Heard("OnCreditEvent", "UpdateTurnCredit", Value(true)), "End");
    Silence();
    EXPECT_EQ(Heard("OnCreditEvent", "UpdatedTurnCredit"), "") << "it has ended already";
    // B has ignoreWinEnd set, so the end of the counting neither stops it nor plays "End".
    Win(500);
    EXPECT_EQ(Heard("OnCreditEvent", "UpdatedTurnCredit"), "B") << "ends by itself";

    Blackboard* const bonus = BlackboardUtils::CreateBlackboard("bonus");
    BlackboardUtils::SetOrCreateValue(ContentBlackboard::Get(), "bonus", bonus);
    // Bonus 7 is at index 0 of bonusIds and takes the second entry of sounds. Bonus 8 is not
    // listed and falls back to the first entry.
    BlackboardUtils::SetOrCreateValue(bonus, "bonusId", 7);
    EXPECT_EQ(Win(499), "Bonus");
    BlackboardUtils::SetOrCreateValue(bonus, "bonusId", 8);
    EXPECT_EQ(Win(499), "A");
}

TEST_F(WinSoundTest, MachinesTellWhichWinsSoundTogether) {
    SceneObject& view = Build(R"({"name": "View", "components": [{"type": "RedoDoror.CombinedWinSoundView", "sounds": [
        {"grades": [5], "winSounds": ["A"], "winEndSounds": ["End"]}]}]})");
    // An ordinary total win does not reach this view, which waits for an event of its own.
    EXPECT_EQ(Win(1), "");
    EXPECT_EQ(Win({{.earnCredit = 1}}, "CombinedWinSound"), "A");
    view.SetActive(false);
    EXPECT_EQ(Win({{.earnCredit = 1}}, "CombinedWinSound"), "");
}

TEST_F(WinSoundTest, TheCreditOfASpinHasItsOwnSound) {
    SceneObject& view = Build(R"({"name": "View", "components": [{"type": "RedoDoror.SingleCreditSoundController",
        "creditSounds": [{"creditSound": "A", "creditEndSound": "End", "maximumCreditRate": 5},
                         {"creditSound": "B", "maximumCreditRate": 10}]}]})");
    Blackboard* const current = BlackboardUtils::CreateBlackboard("current");
    BlackboardUtils::SetOrCreateValue(ContentBlackboard::Get(), "current", current);
    // The rates are limits that are not reached themselves: 499 is below 5 * 100 and gives A, 500
    // gives B, and 1000 gives nothing. B has no end sound, so it simply goes on after the credits
    // are counted.
    const std::tuple<int64_t, const char*, const char*> cases[] = {{499, "A", "End"}, {500, "B", "B"}, {1000, "", ""}};
    for (const auto& [credit, heard, end] : cases) {
        Silence();
        BlackboardUtils::SetOrCreateValue(current, "singleCredit", credit);
        Send(view, "Play");
        // Sent twice on purpose: a sound that plays already must not be added again, or "A A"
        // would be heard.
        Send(view, "Play");
        EXPECT_EQ(SoundSystem::Heard(), heard);
        EXPECT_EQ(Heard("OnCreditEvent", "UpdatedTurnCredit"), end);
    }
}

TEST_F(WinSoundTest, SymbolsSoundWhileTheirWinsAreShown) {
    const auto show = [&](int symbol, int slot = 0) {
        return Heard("OnWinEvent", "SingleWin", Value(SymbolWin{.symbolIndex = symbol}), slot);
    };
    SceneObject& view = Build(R"({"name": "View", "components": [{"type": "RedoDoror.PerSymbolWinSoundView",
        "totalWinSound": "C", "symbolWinSounds": ["A", "", "B"]}]})");
    EXPECT_EQ(Win(1), "C");
    // Symbol 1 has an empty id, so only the sound of the total win goes on. Symbol 0 then adds its
    // own to it.
    EXPECT_EQ(show(1), "C");
    EXPECT_EQ(show(0), "A C");
    // With LoopCount at 1 the wins are being shown again, so symbol 2 does not add its B.
    BlackboardUtils::SetOrCreateValue(ContentBlackboard::Get(), "LoopCount", 1);
    EXPECT_EQ(show(2), "A C") << "only in the first round";
    EXPECT_EQ(Heard("OnWinEvent", "SkipWin"), "");
    Destroy(view);
    // The destroyed view must be gone before the next one is built, or both would answer the same
    // events.
    world.Frame(0.01);

    Build(R"({"name": "View", "components": [{"type": "RedoDoror.PerSymbolWinSoundView", "playOncePerSymbol": true,
        "symbolWinSounds": ["A", "", "B"], "playedOncePerSymbolList": [false, false, false]}]})");
    // The same symbol is shown twice in slot 1 but sounds once, so A is listed once below.
    show(0, 1);
    show(0, 1);
    EXPECT_EQ(show(2, 2), "A B");
    // Skipping the wins of slot 2 stops only the sound that was started there. A belongs to slot 1
    // and goes on.
    EXPECT_EQ(Heard("OnWinEvent", "SkipWin", {}, 2), "A");
}

TEST_F(WinSoundTest, TheBestSymbolSoundsForAllWins) {
    Build(R"({"name": "View", "components": [{"type": "RedoDoror.HighestSymbolWinSoundView", "slotIndex": 1,
        "totalWinSoundList": ["A", "B"], "minimumHitCountList": [5, 3, 1]}]})");
    // Symbol 0 needs 5 hits and has 4, so it does not count. Symbol 1 has just the 3 it needs.
    // Symbol 2 has enough hits, but the list of sounds ends before it.
    const SymbolWin few{.symbolIndex = 0, .hitCount = 4}, enough{.symbolIndex = 1, .hitCount = 3},
        silent{.symbolIndex = 2, .hitCount = 3};
    EXPECT_EQ(Win({few, silent, enough}, "TotalWin", 1), "B");
    // The view is set to slot 1, so a win in slot 0 leaves it silent.
    EXPECT_EQ(Win({few, enough}, "TotalWin", 0), "");
    EXPECT_EQ(Win({few, silent}, "TotalWin", 1), "");
}

TEST_F(WinSoundTest, ReelsSoundWhenTheyStop) {
    SceneObject& view = Build(R"({"name": "View", "components": [{"type": "RedoDoror.StopReelSoundView",
        "reelStopSoundsList": [{"reelStopSounds": ["A", "B", "C"], "ignoreReels": [false, true, false]}]}]})");
    const auto stop = [&](int reel, int slot = 0) {
        Silence();
        return Heard("OnSlotDetailEvent", "PrepareStoppedReel", Value(reel), slot);
    };
    const auto reels = [&] { return stop(0) + "," + stop(1) + "," + stop(2) + "," + stop(3); };
    // Reel 1 is ignored, and reel 3, past the end of the list, takes its last sound.
    EXPECT_EQ(reels(), "A,,C,C");
    // The list has an entry for slot 0 only.
    EXPECT_EQ(stop(0, 1), "");
    Content content("test");
    // Only the named field changes, so the sounds and ignored reels from above still hold. Now
    // just reel 2 sounds, the last one in the list.
    ReadFields(*view.GetComponents()[0], Json::Parse(R"({"isLastOnly": true})"), content);
    EXPECT_EQ(reels(), ",,C,");

    // Each stop takes a frame of 0.001 seconds, so the later reels fall within 0.1 seconds of the
    // first and stay silent. After a pause of 0.2 seconds a reel sounds again.
    ReadFields(*view.GetComponents()[0], Json::Parse(R"({"isLastOnly": false, "silence": 0.1})"), content);
    EXPECT_EQ(reels(), "A,,,") << "they stop together";
    world.Frame(0.2);
    EXPECT_EQ(stop(3), "C");
}

TEST_F(WinSoundTest, SymbolsSoundWhenTheyLand) {
    const auto land = [&](const char* view, std::vector<int> columns, SymbolAttribute mask = SymbolAttribute::Scatter1,
                          const char* more = "") {
        SceneObject& object = Build(fmt::format(R"({{"name": "View", "components": [{{"type": "RedoDoror.{}",
            "mask": "Scatter1", "symbolStopSounds": ["A", "B", "C"]{}}}]}})",
                                                view, more)
                                        .c_str());
        // A new spin starts the counting of landed symbols afresh.
        MessageDispatcher::Dispatch("OnSlotEvent", {"SpinSlotMachine"});
        std::string heard;
        for (const int column : columns) {
            BaseSymbol& symbol = object.Add<BaseSymbol>();
            symbol.column = column;
            symbol.symbolInfo->mask = mask;
            Silence();
            heard += Heard("OnSlotDetailEvent", "PrepareStoppedSpecialSymbol", Value(Ref(&symbol)));
        }
        // Without this the view would also answer the events of the next call and add its sounds
        // to that result.
        Destroy(object);
        world.Frame(0.01);
        return heard;
    };
    // Counts symbols, so two in column 1 give A and B, and the fourth repeats the last sound.
    EXPECT_EQ(land("StopSymbolSoundView", {1, 1, 3, 4}), "ABCC");
    // Counts columns instead: both symbols in column 1 give A, and the next two columns give B and
    // C.
    EXPECT_EQ(land("StopSymbolPerReelSoundView", {1, 1, 3, 4}), "AABC");
    EXPECT_EQ(land("StopSymbolPerReelSoundView", {1, 3, 4}, SymbolAttribute::Scatter1, R"(, "silence": 0.1)"), "A")
        << "they land together";
    constexpr const char* IN_A_ROW = R"(, "inARow": true)";
    // The count grows only while the columns follow on each other. Columns 0, 1, 1 and 2 give A,
    // B, B and C, while the gaps in 0, 2 and 4 start it again at A each time.
    EXPECT_EQ(land("StopSymbolPerReelSoundView", {0, 1, 1, 2}, SymbolAttribute::Scatter1, IN_A_ROW), "ABBC");
    EXPECT_EQ(land("StopSymbolPerReelSoundView", {0, 2, 4}, SymbolAttribute::Scatter1, IN_A_ROW), "AAA");
    // The column itself is the index into the sounds, so columns 3 and 4 both take the last one.
    EXPECT_EQ(land("StopSymbolAtReelSoundView", {0, 1, 3, 4}), "ABCC");
    // The Reject flag silences a symbol even though the flag the view looks for is set as well.
    EXPECT_EQ(land("StopSymbolSoundView", {1}, SymbolAttribute::Scatter1 | SymbolAttribute::Reject), "");

    Build(R"({"name": "View", "components": [{"type": "RedoDoror.CascadeStopSymbolSoundView",
        "symbolStopSounds": ["A", "B"]}]})");
    BaseSymbol& symbol = game.Add<BaseSymbol>();
    symbol.column = 2;
    // Column 2 is past the end of the two sounds and takes the last. No mask is set here, and the
    // event is the one for ordinary symbols.
    EXPECT_EQ(Heard("OnSlotDetailEvent", "PrepareStoppedSymbol", Value(Ref(&symbol))), "B");
}
