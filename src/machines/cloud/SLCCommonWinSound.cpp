/*
 * Plays a looping background of win sounds by volume instead of by starting them: the sounds of
 * the current set run muted, and a win turns up the one of its grade. SetPlaying or
 * PlayAllWinSound has to come first, since a win finds nothing to turn up while the list is empty.
 * The sound ends when the turn credit shows or the next win arrives, and then the end sound of its
 * grade follows. Stopping hands back to the base sound view.
 */
#include "blackboard/BlackboardUtils.h"
#include "core/events/ChannelBehaviour.h"
#include "slot/engine/content/ContentTurnCredit.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/GameSound.h"
#include "slot/engine/sound/SoundSets.h"
#include "slot/engine/sound/views/WinSoundView.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot::SLC {  // cloud

// All lists have an entry for each grade.
struct SLCCoinSoundViewPlayerInfo {
    RECORD(SLCCoinSoundViewPlayerInfo)

    std::vector<int> grades;  // a grade is for wins below that many bets
    std::vector<GameSound> winSounds;
    std::vector<std::string> winEndSounds;
    // Where it is empty, no grade is exempt from the end sound.
    std::vector<bool> ignoreWinEnd;  // may be empty
};
DESCRIBE_RECORD(SLCCoinSoundViewPlayerInfo, FIELDS(grades, winSounds, winEndSounds, ignoreWinEnd))

namespace {

// Keeps the sounds of all grades running in silence, and lets that of a win be heard while the credit counts up.
class SLCCommonWinSound : public ChannelBehaviour {
    OBJECT(SLCCommonWinSound)

    Ref<CommonWinSoundView> baseSoundView;  // rests meanwhile
    std::vector<int> bonusIds;
    std::vector<SLCCoinSoundViewPlayerInfo> sounds;  // the usual set, then one for each of the bonuses

    SLCCommonWinSound() {
        const auto onWin = [this](const EventData& event) { OnTotalWin(event.value.To<List<SymbolWin>>()); };
        // Both kinds of total win run through the same handler.
        Listen(MachineEvents::SendWinEvent.name, {{"TotalWin", onWin}, {"TotalWinLine", onWin}});
        Listen(MachineEvents::SendCreditEvent.name, WhenTurnCreditShows([this] { EndWinSound(); }));
    }

    void OnDestroy() override { StopAllWinSound(); }

    void SetPlaying(bool isPlaying) { isPlaying ? PlayAllWinSound() : StopAllWinSound(); }

    void PlayAllWinSound() {
        // Stops an earlier set first, so that calling this twice doesn't leave sounds running that
        // the list no longer holds.
        StopAllWinSound();
        baseSoundView->SetEnabled(false);
        // A copy of its own, so the playing sounds are kept apart from the configured ones.
        playingWinSounds = GetCurrentSoundSet().winSounds;
        for (GameSound& sound : playingWinSounds) {
            sound.Play();
            sound.SetVolume(0);
        }
    }
    void StopAllWinSound() {
        // Also runs from OnDestroy, when the view may already be gone.
        if (baseSoundView) baseSoundView->SetEnabled(true);
        for (const GameSound& sound : std::exchange(playingWinSounds, {})) sound.Stop();
        // The grade is an index into the list just emptied, so it must go with it.
        grade.reset();
    }

private:
    const SLCCoinSoundViewPlayerInfo& GetCurrentSoundSet() const { return sounds.at(CurrentSoundSet(bonusIds)); }

    void OnTotalWin(const List<SymbolWin>& wins) {
        // A win that is still heard is ended before the next is graded.
        EndWinSound();
        int64_t total = 0;
        for (const SymbolWin& win : wins) total += win.earnCredit;
        const auto bet = BlackboardUtils::FindValue<int64_t>("./turn/totalBetCredit");
        const std::vector<int>& grades = GetCurrentSoundSet().grades;
        // Takes the first grade whose limit lies above the win. With grades {2, 5, 10}, a bet of
        // 100 and a win of 350, 350 < 200 fails and 350 < 500 holds, so the index is 1. A win
        // equal to a limit falls into the next grade.
        const size_t found =
            std::ranges::find_if(grades, [&](int bets) { return total < bet * bets; }) - grades.begin();
        // A win beyond the last limit gets no sound, nor does one that comes while nothing is
        // playing.
        if (found >= std::min(grades.size(), playingWinSounds.size())) return;
        playingWinSounds[found].SetVolume(1);
        grade = found;
    }

    void EndWinSound() {
        // Taken out at once, so a second call for the same win does nothing.
        const std::optional<size_t> ended = std::exchange(grade, {});
        const SLCCoinSoundViewPlayerInfo& set = GetCurrentSoundSet();
        // A grade marked in ignoreWinEnd is neither muted here nor followed by an end sound.
        if (!ended || (!set.ignoreWinEnd.empty() && set.ignoreWinEnd.at(*ended))) return;
        playingWinSounds.at(*ended).SetVolume(0);
        GSManager::Play(set.winEndSounds.at(*ended));
    }

    std::vector<GameSound> playingWinSounds;
    std::optional<size_t> grade;  // that is heard
};
DESCRIBE(SLCCommonWinSound, ChannelBehaviour, FIELDS(baseSoundView, bonusIds, sounds),
         OPERATIONS(SetPlaying, PlayAllWinSound, StopAllWinSound))

}

}
