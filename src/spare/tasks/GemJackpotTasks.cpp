/*
 * Lets graphs play the gem jackpot. The requests enter, spin, collect the reward and claim a free
 * spin, and pass their answers to GemJackpotUtils, which keeps the state of the game. The
 * conditions and the other actions send nothing: they read that state, the reel strips or the
 * slot's deck to tell a graph what to show. The progress before and after the last spin drives the
 * gauge.
 */
#include "meta/mini_slot/MiniSlot.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engines2/meta/MetaSlotMachine.h"
#include "slot/engines2/meta/MetaSlots.h"
#include "state/metagames/GemJackpot.h"
#include "tasks/ViewTask.h"
#include "tasks/server/Serve.h"
#include "wire/messages/Game.h"
#include "wire/messages/Session.h"

// The gold tower, for graphs that play it.
namespace Korvane::GemJackpot {

using namespace Tasks::Actions::ClientAPI;
using MetaTasks::ElementRef;

namespace {

// Steps 0 to 2 belong to floor 0, steps 3 to 5 to floor 1, and so on.
constexpr int FLOOR = 3;  // steps

bool IsJackpot(int symbol) { return symbol == static_cast<int>(GemJackpotSlotSymbolType::JACKPOT); }

// Gives 0 when no event is open, which callers check before they ask the server.
int GetOpenEvent() { return IdOf(GetGemJackpotEventInfo(false)); }

namespace Requests {
constexpr std::string_view TASK_NAMESPACE = "Korvane.GemJackpot";

// One that the server refuses because the tower is closed isn't told.
const Otherwise QUIETLY = TellAndFail.With({{Error::INVALID_GEM_JACKPOT_REQUEST_ERROR, "", false}});

ACTION(RequestGemJackpotEnter, "Request Gem Jackpot Enter", Out<bool> saveAsSuccess) {
    saveAsSuccess = false;
    // Spares a request that would be in vain. The tower can still close before the server gets to
    // it, and QUIETLY covers that case.
    if (GetOpenEvent() == 0) return EndNow(false);
    return Serve(self, KorvaneClientAPI::RequestGemJackpotEnter, {.eventId = GetOpenEvent()},
                 {GemJackpotUtils::Enter, Assign(saveAsSuccess, true)}, QUIETLY);
};

ACTION(RequestGemJackpotSpin, "Request Gem Jackpot Spin", Out<bool> saveAsSuccess) {
    saveAsSuccess = false;
    // Runs after TakeSpin, which takes the answer in first. If there are no stops, the board keeps
    // its former outputList; otherwise it gets a copy, so that later changes to the list in
    // GemJackpotUtils don't reach the board.
    const auto showStops = [] {
        if (const auto stops = GemJackpotUtils::SlotReelSetResultIndexList(); !stops.IsNone())
            SetOrCreateValue(GetGemJackpotEnterInfo(), "outputList", stops.Copy());
    };
    // Uses TellAndFail and not QUIETLY, so the refusal that the other requests keep quiet gets no
    // such exception for a spin.
    return Serve(self, KorvaneClientAPI::RequestGemJackpotSpin,
                 {.slotEnterContextId = GemJackpotUtils::slotEnterContextID},
                 {GemJackpotUtils::TakeSpin, showStops, Assign(saveAsSuccess, true)}, TellAndFail);
};

// Doesn't look for an open event, unlike entering and the video claim. The server decides, and its
// refusal for a closed tower stays quiet.
ACTION(RequestGemJackpotCollectReward, "Request Gem Jackpot Collect Reward", Out<bool> saveAsSuccess) {
    saveAsSuccess = false;
    return Serve(self, KorvaneClientAPI::RequestGemJackpotCollectReward, {},
                 {GemJackpotUtils::TakeReward, Assign(saveAsSuccess, true)}, QUIETLY);
};

ACTION(RequestGemJackpotVideoAdsClaim, "Request Gem Jackpot Video Ads Claim", Out<bool> saveAsSuccess) {
    saveAsSuccess = false;
    if (GetOpenEvent() == 0) return EndNow(false);
    return Serve(self, KorvaneClientAPI::RequestGemJackpotVideoAdsClaim, {.eventId = GetOpenEvent()},
                 {GemJackpotUtils::TakeFreeSpin, Assign(saveAsSuccess, true)}, QUIETLY);
};
}

CONDITION(CheckGemJackpotBonus, "Check GemJackpot Bonus") { return GemJackpotUtils::CheckGemJackpotBonus(); };
CONDITION(CheckGemJackpotNodealClose, "Check GemJackpot NodealClose") { return CheckGemJackPotNoDealClose(); };
CONDITION(CheckGemJackpotNodealOpen, "Check GemJackpot NodealOpen") { return CheckGemJackPotNoDealOpen(); };
CONDITION(CheckGemJackpotNodealReward, "Check GemJackpot NodealReward") { return CheckGemJackPotNoDealReward(); };
// True if the last spin has moved the gauge at all.
CONDITION(CheckGemJackpotProgress, "Check GemJackpot Progress") {
    return GemJackpotUtils::PrevProgress() != GemJackpotUtils::NextProgress();
};
CONDITION(CheckGemJackpotTrySpin, "Check Try Spin(gem & freeSpin)") {
    return GemJackpotUtils::CheckGemJackpotTrySpin();
};

// All five reels stop on it.
CONDITION(CheckGemJackpotBonusSymbol, "Check GemJackpot Bonus Symbol") {
    const auto stops = GemJackpotUtils::SlotReelSetResultIndexList();
    const auto& strips = MetaSlotMachineGlobalReelStrips::Instance();
    // Fewer than five stops would be read past their end below, and without strips a stop can't be
    // turned into a symbol. Either way there is no bonus.
    if (stops.size() < 5 || !strips) return false;
    // A stop is only a position on its reel's strip, so each one is looked up there. The first
    // symbol that isn't the jackpot settles the answer.
    for (int reel = 0; reel < 5; ++reel)
        if (const Ref strip = strips->GetReelStrips()->GetReelStrip(reel);
            !IsJackpot(MetaGameUtils::GetSymbol(0, reel, *strip, stops[reel])->symbol))
            return false;
    return true;
};

ACTION(GetGemJackpotBlackboard, "Get GemJackpot BB", Out<Board> saveAs) { saveAs = GetGemJackpotEnterInfo(); };
ACTION(GetGemJackpotForSpin, "Get GemJackpot Gem For Spin", Out<int64_t> saveAs) {
    saveAs = GemJackpotUtils::GemForSpinSale();
};
// Counted from 0, where the server counts from 1.
ACTION(GetGemJackpotInitSlotReelSetIndexList, "Get GemJackpot InitReelSlotIndex", Out<List<int>> saveAs) {
    // A new list is built, so [1, 5, 12] gives [0, 4, 11] while the stored indices stay as they
    // came. Subtracting in place would shift them again on each run.
    auto stops = List<int>::Empty();
    for (const int stop : ReadValue<List<int>>(GetGemJackpotEnterInfo(), "initialSlotReelSetIndexList"))
        stops.push_back(stop - 1);
    saveAs = stops;
};
ACTION(InitGemJackpot, "Init GemJackpot") { MiniSlot::PublishReelSets(GemJackpotUtils::GetReelSets()); };

// The coins in the row that counts, and the towers if all reels show one.
ACTION(CalcGemJackpotWin, "", int slotIndex, List<int> symbolIndices, Out<List<SymbolWin>> saveAs) {
    SymbolWin coins{.symbolIndex = static_cast<int>(GemJackpotSlotSymbolType::COIN)},
        towers{.symbolIndex = static_cast<int>(GemJackpotSlotSymbolType::JACKPOT)};
    const Ref slot = MetaSlots::GetSlotData(slotIndex);
    // The list of indices only tells how many columns there are; the symbols themselves are read
    // from row 0 of the deck.
    for (int column = 0; column < std::ssize(symbolIndices); ++column)
        for (SymbolWin* const win : {&coins, &towers})
            if (slot->deck->GetSymbol(column, 0)->symbol == win->symbolIndex) win->cells.push_back({column, 0});
    auto wins = List<SymbolWin>::Empty();
    for (SymbolWin* const win : {&coins, &towers}) {
        win->hitCount = static_cast<int>(win->cells.size());
        // One coin is enough for a win, but towers need all five columns. Three coins and two
        // towers give a single win with a hitCount of 3; five towers give a single win of towers.
        if (win == &coins ? win->hitCount > 0 : win->hitCount == 5) wins.push_back(*win);
    }
    saveAs = wins;
};

// Lights the steps that the last spin has brought, one after the other, with the prize of the floor that they are on.
ACTION(SetActiveGauge, "Set GemJackpot Active Gauge({2})", List<ElementRef> goldElementList,
       List<ElementRef> rewardControllerList, float delayTime)
    ->Routine {
    const int steps = static_cast<int>(goldElementList.size());
    const auto showPrize = [prizes = rewardControllerList](int floor, bool isShown) {
        Element(ElementRef(ItemAt(prizes, floor)).Get()).SetActive(isShown);
    };
    // Starts at the first step of the floor on which the old progress lies, so that this floor's
    // prize is shown again. From 4 to 7 it visits steps 3 to 6: step 3 shows prize 1 and hides
    // prize 0, step 6 shows prize 2 and hides prize 1. The end is capped at the number of gauge
    // elements.
    for (int step = GemJackpotUtils::PrevProgress() / FLOOR * FLOOR;
         step < std::min(GemJackpotUtils::NextProgress(), steps); ++step) {
        // Steps that are already lit make no sound, though the wait below applies to them too.
        if (const Element gold(ElementRef(goldElementList[step]).Get()); !gold.IsActive()) {
            gold.SetActive(true);
            GSManager::Play("Meta_Gemjackpot_Gageup");
        }
        if (step % FLOOR == 0) {
            showPrize(step / FLOOR, true);
            // Floor 0 has no floor below it whose prize could be hidden.
            if (step >= FLOOR) showPrize(step / FLOOR - 1, false);
        }
        co_await Seconds(delayTime);
    }
    // Progress beyond the last step means that the top floor is done, so its prize is hidden as
    // well. With 15 steps that happens from 16 on, not at 15.
    if (GemJackpotUtils::NextProgress() > steps) showPrize(static_cast<int>(rewardControllerList.size()) - 1, false);
};

}

}
