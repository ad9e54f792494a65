/*
 * Presents the wins of a spin, counts them on the bar and celebrates a big one. Show announces all
 * windows at once, waits for CountUp and then starts Cycle, which calls out the single wins until
 * Hush stops it. `shown` outlives Hush, so that CallAgain can resume after a celebration, while
 * Clear empties it. `counted` and `onBar` tell Celebrate what the player has already seen counted,
 * so that it neither repeats a sum nor starts too low.
 */
#include "slot/machine/show/WinShow.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "blackboard/ContentBlackboardUtils.h"
#include "core/host/Analytics.h"
#include "core/host/MetaSystem.h"
#include "core/text/FormatUtility.h"
#include "engine/object/World.h"
#include "slot/engine/records/BigWin.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/LoopedSound.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/GameFlow.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/symbols/SymbolTable.h"
#include "ui/popup/PopupManager.h"

namespace ZaruDovido::Slot {

using namespace BlackboardUtils;
using namespace MachineEvents;

Routine CountCredit(Ref<Label> text, int64_t credit, float seconds, int64_t from, std::function<bool()> isHurried) {
    const EventWatch press(SPIN_BUTTON, SPIN_BUTTON);
    const LoopedSound counting("Coin_Count");
    // A given `isHurried` replaces the press altogether.
    const auto goesOn = [&] { return isHurried ? !isHurried() : !press.heard; };
    for (float time = 0; time < seconds && goesOn(); time += World::Current().clock.delta) {
        text->SetText(FormatUtility::CommaNumberFormat(from + static_cast<double>(credit - from) * time / seconds));
        co_await NextFrame();
    }
    // Whether the time ran out or was cut short, the exact credit stands at the end; with 0
    // seconds it is there at once.
    text->SetText(FormatUtility::CommaNumberFormat(credit));
    GSManager::Play("Coin_Count_End");
    if (auto* const motion = text->Get<Animator>(); motion && motion->HasParameter("Counted"))
        motion->SetTrigger("Counted");
}

Routine WinShow::Show(std::vector<WindowWins> windows) {
    // Kept even if nothing has won, as SkipWins goes by these windows.
    shownSlots.clear();
    List<SymbolWin> all = List<SymbolWin>::Empty();
    for (const auto& [slotIndex, wins] : windows) {
        shownSlots.push_back(slotIndex);
        for (const SymbolWin& win : wins) all.push_back(win);
    }
    if (all.empty()) co_return;
    for (const auto& [slotIndex, wins] : windows)
        if (wins.empty()) SendWinEvent("OtherWin", {}, slotIndex);
        else SendWinEvent("TotalWin", wins, slotIndex);
    SendWinEvent("CombinedWinSound", all);
    shown = std::move(windows);
    co_await CountUp();
    cycle = Cycle();
}

Routine WinShow::CountUp() {
    constexpr double LONGEST_COUNT = 4.5;  // of the bar, and some more
    // Watches from before the update is sent, so that an early answer isn't missed.
    const EventWatch counted(SendCreditEvent.name, "UpdatedTurnCredit");
    const Patience patience;
    const double bets = 1.0 * FindValue<int64_t>("./spin/earnCredit") / FindValue<int64_t>("./turn/totalBetCredit");
    // A win of 2 bets takes 0.7 + 2 * 0.15 = 1 second; from about 7.3 bets on it stays at 1.8.
    const auto seconds = static_cast<float>(std::min(0.7 + bets * 0.15, 1.8));
    // The bar isn't told here, and `onBar` stays as it was, so the celebration counts this win.
    if (IsCelebratedNext()) {
        co_await patience.Pause(this, seconds);
        co_return;
    }
    UpdateTurnCredit(false);
    onBar = FindValue<int64_t>("./turn/earnCredit");
    const Clock& clock = World::Current().clock;
    const double begin = clock.time;
    co_await patience.Pause(this, seconds);
    while (bets > 0 && !counted.heard && !patience.IsOver() && clock.time < begin + LONGEST_COUNT) co_await NextFrame();
    // A press also ends the counting on the bar.
    if (patience.IsOver()) UpdateTurnCredit(true);
}

bool WinShow::IsCelebratedNext() const {
    // The turn is over when no bonus is running and the spin has brought none that is still
    // unused.
    const bool isTurnOver =
        !ContentBlackboard::Bonus() && !ContentBlackboardUtils::GetNextUnusedBonusResponse(ContentBlackboard::Spin());
    return (isLast || isTurnOver) && FindBigWin() >= 0;
}

Routine WinShow::Cycle() {
    co_await Seconds(1.5f);
    std::vector<std::pair<int, SymbolWin>> calls;
    for (const auto& [slotIndex, wins] : shown)
        for (const SymbolWin& win : wins) calls.emplace_back(slotIndex, win);
    // Wins that pay the same keep the order in which they came.
    std::ranges::stable_sort(calls, std::greater(), [](const auto& call) { return call.second.earnCredit; });
    // Goes on until it is stopped from outside. It needs at least one call, as it gives way to
    // other code only inside the inner loop; Show fills `shown` only when something has won.
    for (int round = 0;; ++round) {
        SetOrCreateValue(ContentBlackboard::Get(), "LoopCount", round);
        for (const auto& [slotIndex, win] : calls) {
            while (PopupManager::IsAnyOpen()) co_await NextFrame();  // nobody sees it
            // Takes back the win called before, or the common show ahead of the first one.
            SkipWins();
            SendWinEvent("SingleWin", win, slotIndex);
            for (const int other : shownSlots)
                if (other != slotIndex) SendWinEvent("OtherWin", {}, other);
            // Only in the first round, but CallAgain starts with a first round again.
            if (round == 0) GSManager::Play(SymbolTable::Current().Of(win.symbolIndex).winSound);
            SetSign(MachineText(win.IsOnLine() ? "LINE_PAYS" : "WAYS_PAY",
                                {win.earnCredit, win.lineIndex.value_or(0), win.wayCount.value_or(1)}));
            co_await Seconds(1.5f);
        }
    }
}

void WinShow::SkipWins() const {
    for (const int slotIndex : shownSlots) SkipWin(slotIndex);
}

void WinShow::Clear() {
    Hush();
    SkipWins();
    shown.clear();
}

void WinShow::Hush() {
    cycle.Stop();
    SetSign({});
}

void WinShow::CallAgain() {
    if (!shown.empty()) cycle = Cycle();
}

int WinShow::FindBigWin() { return FindBigWin(FindValue<int64_t>("./turn/earnCredit")); }

int WinShow::FindBigWin(int64_t win) {
    const auto bet = FindValue<int64_t>("./turn/totalBetCredit");
    if (win == 0) return -1;
    return GetBigWinType(win, bet, FindValue<Dictionary<std::string, int>>("./game/winTypeMultiplierInfo"));
}

Routine WinShow::Celebrate() {
    // Both notes, and that of NoteLast, hold for one call and are used up even when the win isn't
    // big.
    const int64_t lastCounted = std::exchange(counted, 0), lastOnBar = std::exchange(onBar, 0);
    isLast = false;
    const int type = FindBigWin();
    if (type < 0) co_return;
    const auto bet = FindValue<int64_t>("./turn/totalBetCredit"), win = FindValue<int64_t>("./turn/earnCredit");
    // Stops the single calls but keeps `shown` for CallAgain below.
    Hush();
    Analytics::big_win(FindValue<int>("./game/gameId"), bet, win, type, false);
    MetaSystem::BoastBigWin(bet, win, nullptr, nullptr);
    // Of a win of 1000 with 990 counted, 10 are left; if those are no big win by themselves, the
    // sum stands at 1000 from the start. Otherwise counting begins at what the bar had, such as
    // 400, or at 0 if the bar already had it all.
    const bool isCounted = lastCounted > 0 && FindBigWin(win - lastCounted) < 0;  // but for some small change
    // What the bar alone has counted still has its great moment.
    const int64_t begin = isCounted ? win : lastOnBar < win ? lastOnBar : 0;
    SendCreditEvent("CelebrateTurnCredit", isCounted);  // nothing else counts it now, or has a sound for it
    co_await celebration->Show(type, MachineText(fmt::format("BIG_WIN_{}", type)), win, begin);
    UpdateTurnCredit(true);
    CallAgain();
}

void WinShow::Notify(const std::string& text) {
    // Before the new text, as clearing empties the sign.
    Clear();
    SetSign(text);
    GSManager::Play("UI_Refused");
}

void WinShow::SetSign(const std::string& text) const {
    sign->SetText(text);
    // The parent is switched, so an empty sign vanishes together with what surrounds it.
    sign->sceneObject->GetParent()->SetActive(!text.empty());
}

DESCRIBE(WinShow, Component, FIELDS(sign, celebration))

}
