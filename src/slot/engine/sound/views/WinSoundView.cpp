/*
 * Adds up the credits of a spin's wins, grades the sum against the bet and plays the sound of that
 * grade from the set of the current bonus or the base game. What was played is noted in
 * lastWinSoundInfo. End swaps it for the end sound when the turn credit shows, and Hush stops it
 * without one at a celebration. Both take the note away, so whichever comes first leaves nothing
 * for the other.
 */
#include "slot/engine/sound/views/WinSoundView.h"

#include <numeric>

#include "slot/engine/content/ContentTurnCredit.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/SoundSets.h"

namespace RedoDoror {

CommonWinSoundView::CommonWinSoundView() : ChannelBehaviour("OnCreditEvent", WhenTurnCreditShows([this] { End(); })) {
    Listen("OnCreditEvent", {{"CelebrateTurnCredit", [this](const EventData&) { Hush(); }}});
}

void CommonWinSoundView::OnEnable() {
    ChannelBehaviour::OnEnable();
    MessageDispatcher::Register(ON_WIN_EVENT, Bind(this, &CommonWinSoundView::OnWinEvent));
}

void CommonWinSoundView::OnDisable() {
    ChannelBehaviour::OnDisable();
    MessageDispatcher::UnRegister(ON_WIN_EVENT, Bind(this, &CommonWinSoundView::OnWinEvent));
}

void CommonWinSoundView::OnWinEvent(const EventData& eventData) {
    if (eventData.name == ON_TOTAL_WIN_EVENT || eventData.name == ON_TOTAL_WIN_LINE_EVENT)
        OnTotalWin(eventData.value.To<List<SymbolWin>>());
}

void CommonWinSoundView::OnTotalWin(const List<SymbolWin>& wins) {
    // The int64_t start value makes accumulate add in 64 bits; a plain 0 would make it an int.
    PlayFor(std::accumulate(wins.begin(), wins.end(), int64_t{0},
                            [](int64_t sum, const SymbolWin& each) { return sum + each.earnCredit; }));
}

void CommonWinSoundView::PlayFor(int64_t win) {
    const CoinSoundViewPlayerInfo& set = sounds.at(CurrentSoundSet(bonusIds));
    const auto bet = BlackboardUtils::FindValue<int64_t>("./turn/totalBetCredit");
    // The greatest wins have other sounds than these.
    const auto grade = std::find_if(set.grades.begin(), set.grades.end(), [&](int bets) { return win < bet * bets; });
    // With grades 1, 5 and 20 and a bet of 100, a win of 450 gets index 1, while one of 2000 or
    // more leaves here without a new note.
    if (grade == set.grades.end()) return;
    const auto i = grade - set.grades.begin();
    GSManager::Play(set.winSounds.at(i));
    // Holds copies of the ids, so End stops the sound that was played even if the bonus has
    // changed since.
    lastWinSoundInfo = {static_cast<int>(i), set.winSounds.at(i), set.winEndSounds.at(i),
                        !set.ignoreWinEnd.empty() && set.ignoreWinEnd.at(i)};
}

void CommonWinSoundView::End() {
    const WinSoundInfo ended = std::exchange(lastWinSoundInfo, {});
    // A sound that ends by itself is left running, though its note is gone by now.
    if (ended.grade < 0 || ended.ignoreWinEnd) return;
    GSManager::Stop(ended.winSound);
    GSManager::Play(ended.winEndSound);
}

void CommonWinSoundView::Hush() {
    if (const WinSoundInfo hushed = std::exchange(lastWinSoundInfo, {}); hushed.grade >= 0)
        GSManager::Stop(hushed.winSound);
}

void CombinedWinSoundView::OnWinEvent(const EventData& eventData) {
    // Named with its class to reach the base version; without that the method would call itself.
    if (useCommonEvent) CommonWinSoundView::OnWinEvent(eventData);
    else if (eventData.name == ON_COMBINED_WIN_SOUND_EVENT) OnTotalWin(eventData.value.To<List<SymbolWin>>());
}

DESCRIBE_RECORD(CoinSoundViewPlayerInfo, FIELDS(grades, winSounds, winEndSounds, ignoreWinEnd))
DESCRIBE(CommonWinSoundView, ChannelBehaviour, FIELDS(bonusIds, sounds))
DESCRIBE(CombinedWinSoundView, CommonWinSoundView, FIELDS(useCommonEvent))

}
