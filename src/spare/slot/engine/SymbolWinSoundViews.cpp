#include "blackboard/BlackboardUtils.h"
#include "core/events/ChannelBehaviour.h"
#include "engine/base/Log.h"
#include "slot/engine/records/HearsWins.h"
#include "slot/engine/sound/GSManager.h"

namespace RedoDoror {

// Plays the sound of each symbol while its win is shown.
class PerSymbolWinSoundView : public HearsWins<Component> {
    OBJECT(PerSymbolWinSoundView)

    std::string totalWinSound;                 // may be empty
    std::vector<std::string> symbolWinSounds;  // by symbol, as the lists below; an empty one is silent
    bool playOncePerSymbol = false;            // else during the first round of the wins
    std::vector<bool> playedOncePerSymbolList;
    std::vector<int> playedSlotIndexList;  // which slot has played it

    void OnCreate() override {
        if (playOncePerSymbol) playedSlotIndexList.assign(playedOncePerSymbolList.size(), 0);
        HearsWins::OnCreate();
    }

protected:
    void OnWinEvent(const EventData& eventData) override {
        slotIndex = eventData.id;
        HearsWins::OnWinEvent(eventData);
    }

    void OnTotalWin(const List<SymbolWin>&) override {
        if (!totalWinSound.empty()) GSManager::Play(totalWinSound);
    }

    void OnWin(const SymbolWin& win) override {
        const std::string& sound = symbolWinSounds.at(win.symbolIndex);
        if (!playOncePerSymbol) {
            if (!sound.empty() && BlackboardUtils::FindValue<int>("./LoopCount") == 0) GSManager::Play(sound);
            return;
        }
        if (playedOncePerSymbolList.empty()) return Log::Error("playedOncePerSymbolList should be set");
        if (sound.empty() || playedOncePerSymbolList.at(win.symbolIndex)) return;
        playedOncePerSymbolList[win.symbolIndex] = true;
        playedSlotIndexList.at(win.symbolIndex) = slotIndex;
        GSManager::Play(sound);
    }

    void OnSkipWin() override {
        for (size_t symbol = 0; symbol < symbolWinSounds.size(); ++symbol)
            if (!symbolWinSounds[symbol].empty() && (!playOncePerSymbol || playedSlotIndexList.at(symbol) == slotIndex))
                GSManager::Stop(symbolWinSounds[symbol]);
        if (!totalWinSound.empty()) GSManager::Stop(totalWinSound);
    }

private:
    int slotIndex = 0;  // of the event that is being heard
};

// Plays one sound for all wins of a spin: that of the best symbol, which is the one with the lowest index.
class HighestSymbolWinSoundView : public SlotChannelBehaviour {
    OBJECT(HighestSymbolWinSoundView)

    static constexpr std::string_view WIN_EVENT = "OnWinEvent";
    static constexpr const char* ON_TOTAL_WIN_EVENT = "TotalWin";

    std::vector<std::string> totalWinSoundList;  // by symbol
    std::vector<int> minimumHitCountList;        // that make the symbol count

    HighestSymbolWinSoundView()
        : SlotChannelBehaviour(WIN_EVENT,
                               {{ON_TOTAL_WIN_EVENT, [this](const EventData& event) { PlayWinSound(event); }}}) {}

    void PlayWinSound(const EventData& eventData) {
        size_t best = totalWinSoundList.size();
        for (const SymbolWin& win : eventData.value.To<List<SymbolWin>>()) {
            const auto symbol = static_cast<size_t>(win.symbolIndex);
            if (symbol < minimumHitCountList.size() && win.hitCount >= minimumHitCountList[symbol])
                best = std::min(best, symbol);
        }
        if (best < totalWinSoundList.size()) GSManager::Play(totalWinSoundList[best]);
    }
};

DESCRIBE(PerSymbolWinSoundView, Component,
         FIELDS(totalWinSound, symbolWinSounds, playOncePerSymbol, playedOncePerSymbolList))
DESCRIBE(HighestSymbolWinSoundView, SlotChannelBehaviour, FIELDS(totalWinSoundList, minimumHitCountList))

}
