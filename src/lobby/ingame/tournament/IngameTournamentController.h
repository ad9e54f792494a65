#pragma once

#include <deque>

#include "app/popup/MetaInterruptionManager.h"
#include "core/text/StringTable.h"
#include "lobby/ingame/BarView.h"
#include "wire/messages/Forward.h"

namespace Korvane {

class IngameTournamentInfoController;

// The panel of the room's tournament: round, prizes, time, and the ranks around the player. It comes once the server
// has told of a tournament, and announces each change of its phase.
class IngameTournamentController : public BarView {
    OBJECT(IngameTournamentController)

    static constexpr float UPDATE_CHECK_TIME = 0.6f;

    StringTableType tableType = StringTableType::Global;

    void OnInitTournament() { InitProperty(); }
    void OnShowTournament();
    // Shows how it stands, without announcing anything.
    void OnUpdateTournamentVariables();
    void OnSetFold(bool fold);
    void OnTournamentInfoOpen() { ShowInfo(true); }
    void OnTournamentInfoClose() { ShowInfo(false); }

    void OnEnable() override;
    void OnDisable() override;

protected:
    void SetUp() override;

private:
    using Status = ClientModels::TournamentStatus;
    using Effect = Routine (IngameTournamentController::*)();

    void ShowText(const Element& text, std::string_view key, std::initializer_list<Value> arguments) const;
    void ShowInfo(bool shows);
    Routine FollowStatus();
    void ShowChanges();
    void UpdateTournamentStatus(bool isForced);
    void UpdateTimer() const;
    void OnTimerCallback() const;
    void UpdateVariables();
    void UpdateUserCell() const;

    // One plays after the other.
    void Play(Effect effect);
    Routine PlayEffects();
    Routine RoundEffectTournamentEnter();
    Routine RoundEffectTournamentStart();
    Routine RoundEffectTournamentEnd();
    Routine RoundEffectBackToBegin();
    Routine Announce(std::string face);
    Routine ShowLoss(std::string rankText, int round);
    void ResetRoundView() const;
    void ShowBreak(bool isBreak) const;

    Element panel, prizePool, roundCell;
    Ref<IngameTournamentInfoController> moreInfoController;
    bool isShow = false, isFold = false, isInTurn = false;
    // As they were at the last look.
    std::optional<Status> tournamentStatus;
    std::string tournamentID;
    int tournamentRound = -1, tournamentRank = -1;
    std::deque<Effect> effects;
    SoleRoutine following, playing;
    std::optional<MetaInterruption> reading;  // its rules, where banners would lie
};

}
