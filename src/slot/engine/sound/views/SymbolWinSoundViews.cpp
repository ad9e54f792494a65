/*
 * Holds two independent components that turn messages of OnWinEvent into sounds. The first plays
 * one for the total win and one for a single win by its symbol, and stops them when the wins are
 * skipped. With playOncePerSymbol it remembers which symbols were heard and for which slot, and
 * OnSkipWin uses that to choose what to stop. The second waits for the total win of one slot and
 * plays a single sound, for the lowest symbol index that has enough hits.
 */
#include "blackboard/BlackboardUtils.h"
#include "core/events/MessageDispatcher.h"
#include "engine/base/Log.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/sound/GSManager.h"

namespace RedoDoror {

// Plays the sound of each symbol while its win is shown.
class PerSymbolWinSoundView : public Component {
    OBJECT(PerSymbolWinSoundView)

    static constexpr std::string_view ON_WIN_EVENT = "OnWinEvent";
    static constexpr std::string_view ON_TOTAL_WIN_EVENT = "TotalWin";
    static constexpr std::string_view ON_SINGLE_WIN_EVENT = "SingleWin";
    static constexpr std::string_view ON_SKIP_WIN_EVENT = "SkipWin";

    std::string totalWinSound;                 // may be empty
    std::vector<std::string> symbolWinSounds;  // by symbol, as the lists below; an empty one is silent
    bool playOncePerSymbol = false;            // else during the first round of the wins
    // Must cover each symbolIndex that can win, since OnWin reads it with at.
    std::vector<bool> playedOncePerSymbolList;
    std::vector<int> playedSlotIndexList;  // which slot has played it

    void OnCreate() override {
        // Takes its length from the flags, so they must be filled in before this runs.
        if (playOncePerSymbol) playedSlotIndexList.assign(playedOncePerSymbolList.size(), 0);
        MessageDispatcher::Register(ON_WIN_EVENT, Bind(this, &PerSymbolWinSoundView::OnWinEvent));
    }
    void OnDestroy() override {
        MessageDispatcher::UnRegister(ON_WIN_EVENT, Bind(this, &PerSymbolWinSoundView::OnWinEvent));
    }

    virtual void OnTotalWin() {
        if (!totalWinSound.empty()) GSManager::Play(totalWinSound);
    }

    virtual void OnWin(int slotIndex, const SymbolWin& win) {
        const std::string& sound = symbolWinSounds.at(win.symbolIndex);
        if (!playOncePerSymbol) {
            // In this mode a symbol with two single wins in the first round is heard twice.
            if (!sound.empty() && BlackboardUtils::FindValue<int>("./LoopCount") == 0) GSManager::Play(sound);
            return;
        }
        // With an empty list the at below would throw, so this logs the error and leaves.
        if (playedOncePerSymbolList.empty()) return Log::Error("playedOncePerSymbolList should be set");
        // A symbol without a sound leaves here and is not marked as played.
        if (sound.empty() || playedOncePerSymbolList.at(win.symbolIndex)) return;
        playedOncePerSymbolList[win.symbolIndex] = true;
        // Kept for OnSkipWin, which then stops this sound only when the same slot skips.
        playedSlotIndexList.at(win.symbolIndex) = slotIndex;
        GSManager::Play(sound);
    }

    virtual void OnSkipWin(int slotIndex) {
        // Without playOncePerSymbol nothing records which slot played what, so a skip by any slot
        // stops all the symbol sounds.
        for (size_t symbol = 0; symbol < symbolWinSounds.size(); ++symbol)
            if (!symbolWinSounds[symbol].empty() && (!playOncePerSymbol || playedSlotIndexList.at(symbol) == slotIndex))
                GSManager::Stop(symbolWinSounds[symbol]);
        if (!totalWinSound.empty()) GSManager::Stop(totalWinSound);
    }

private:
    void OnWinEvent(const EventData& eventData) {
        // The slot's id is not passed on here, so the total of any slot plays the sound.
        if (eventData.name == ON_TOTAL_WIN_EVENT) OnTotalWin();
        else if (eventData.name == ON_SINGLE_WIN_EVENT) OnWin(eventData.id, eventData.value.To<SymbolWin>());
        else if (eventData.name == ON_SKIP_WIN_EVENT) OnSkipWin(eventData.id);
    }
};

// Plays one sound for all wins of a spin: that of the best symbol, which is the one with the lowest index.
class HighestSymbolWinSoundView : public Component {
    OBJECT(HighestSymbolWinSoundView)

    static constexpr std::string_view WIN_EVENT = "OnWinEvent";
    static constexpr std::string_view ON_TOTAL_WIN_EVENT = "TotalWin";

    int slotIndex = 0;
    std::vector<std::string> totalWinSoundList;  // by symbol
    std::vector<int> minimumHitCountList;        // that make the symbol count

    void OnEnable() override {
        MessageDispatcher::Register(WIN_EVENT, Bind(this, &HighestSymbolWinSoundView::PlayWinSound));
    }
    void OnDisable() override {
        MessageDispatcher::UnRegister(WIN_EVENT, Bind(this, &HighestSymbolWinSoundView::PlayWinSound));
    }

    void PlayWinSound(const EventData& eventData) {
        if (eventData.id != slotIndex || eventData.name != ON_TOTAL_WIN_EVENT) return;
        // One past the last index means that no symbol counts; the search can only lower it.
        size_t best = totalWinSoundList.size();
        for (const SymbolWin& win : eventData.value.To<List<SymbolWin>>()) {
            // The cast turns a negative index into a huge number, so the size check below drops it
            // as well.
            const auto symbol = static_cast<size_t>(win.symbolIndex);
            // With minimums 3, 2 and 3, two hits each of symbols 0 and 1 leave best at 1: symbol 0
            // falls short of its minimum.
            if (symbol < minimumHitCountList.size() && win.hitCount >= minimumHitCountList[symbol])
                best = std::min(best, symbol);
        }
        // Also stays silent for a symbol that has a minimum but no entry in the list of sounds.
        if (best < totalWinSoundList.size()) GSManager::Play(totalWinSoundList[best]);
    }
};

DESCRIBE(PerSymbolWinSoundView, Component,
         FIELDS(totalWinSound, symbolWinSounds, playOncePerSymbol, playedOncePerSymbolList))
DESCRIBE(HighestSymbolWinSoundView, Component, FIELDS(slotIndex, totalWinSoundList, minimumHitCountList))

}
