#pragma once

#include "core/events/ChannelBehaviour.h"
#include "slot/engine/records/SymbolWin.h"

namespace RedoDoror {

// Sounds for wins of different sizes. All lists have an entry for each grade.
struct CoinSoundViewPlayerInfo {
    RECORD(CoinSoundViewPlayerInfo)

    std::vector<int> grades;  // a grade is for wins below that many bets; the lowest comes first
    std::vector<std::string> winSounds;
    std::vector<std::string> winEndSounds;
    std::vector<bool> ignoreWinEnd;  // may be empty
};

// Plays a sound for the win of a spin while the credits count up, and another one when they have.
class CommonWinSoundView : public ChannelBehaviour {
    OBJECT(CommonWinSoundView)

    static constexpr std::string_view ON_WIN_EVENT = "OnWinEvent";
    static constexpr std::string_view ON_TOTAL_WIN_EVENT = "TotalWin";
    static constexpr std::string_view ON_TOTAL_WIN_LINE_EVENT = "TotalWinLine";

    struct WinSoundInfo {
        int grade = -1;  // none is to be ended
        std::string winSound;
        std::string winEndSound;
        bool ignoreWinEnd = false;  // the sound ends by itself
    };
    WinSoundInfo lastWinSoundInfo;
    std::vector<int> bonusIds;
    std::vector<CoinSoundViewPlayerInfo> sounds;  // the base game's, then one for each of the bonuses

    CommonWinSoundView();
    void OnEnable() override;
    void OnDisable() override;
    virtual void OnWinEvent(const EventData& eventData);
    void End();
    void Hush();  // for the fanfare of a great win

    void OnTotalWin(const List<SymbolWin>& wins);
    void PlayFor(int64_t win);
};

// The same for machines that tell by an event of their own which wins sound together.
class CombinedWinSoundView : public CommonWinSoundView {
    OBJECT(CombinedWinSoundView)

    static constexpr std::string_view ON_COMBINED_WIN_SOUND_EVENT = "CombinedWinSound";

    bool useCommonEvent = false;

    void OnWinEvent(const EventData& eventData) override;
};

}
