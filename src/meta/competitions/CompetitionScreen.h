#pragma once

#include "analytics/Columns.h"
#include "app/ads/AdsUtils.h"
#include "app/requests/AskAsMember.h"
#include "state/metagames/Competitions.h"
#include "views/effects/Busy.h"
#include "views/metagames/MetaGameScreen.h"

namespace Korvane {

// What tells the arena and the boss raid apart, beside what happens on their stages.
struct CompetitionLook {
    static const CompetitionLook ARENA, RAID;

    std::string Text(std::string_view key) const { return texts + ("_" + std::string(key)); }
    std::string Sound(std::string_view name) const { return sounds + std::string(name); }
    // Where the player's club stands, and among which part of the clubs as long as that is no more than half of them.
    std::string TellClubRank() const;
    void Report(const std::string& event, Columns columns) const;
    // That the player is told, in this visit, that he was put out of his club.
    void ReportRemoval(const std::string& visit, const char* answer) const;

    const Competition& state;
    const char* texts;                          // what the keys of its texts begin with,
    const char* sounds;                         // the ids of its sounds,
    const char* betSound;                       // which that of a new bet ends with,
    const char* reports;                        // and the middle of its reports' names
    const char *removalReport, *removalAnswer;  // the types of what tells that the player was put out of his club
    const char* betReport;
    bool reportsNumerators;  // there, instead of whole multiples
    const char* bundle;
    const char* adsPlacement;
    ClientModels::InAppMessageTriggerType adsTrigger;
};

// How something flies over its stage.
struct StageFlight {
    float scale = 1;
    float arc = 0;  // how high it rises, as a share of the way
};

// The screen of a competition between clubs: a wheel that costs energy, a stage where its results are played, and how
// the clubs and the own one's members stand. What a spin has won is the player's when the answer comes.
class CompetitionScreen : public MetaGameScreen {
    OBJECT(CompetitionScreen)

    float effectMovementTime = 0.75f;  // of what flies over the stage
    float wheelResulWaitTime = 0.4f;   // between two automatic spins

protected:
    void SetUp() override;

    virtual const CompetitionLook& GetLook() const = 0;
    const Competition& State() const { return GetLook().state; }

    // The fields of the wheel, at the bet that is chosen.
    virtual std::vector<std::string> DescribeWheel() const = 0;
    // Before the first spin.
    virtual Routine Greet() { co_return; }
    // The field on which the wheel stops. None without an answer.
    virtual Task<std::optional<int>> AskForSpin(bool isAuto) = 0;
    virtual Routine PlayResult(bool isAuto) = 0;
    // By the last spin. It shows when its result has been played.
    virtual int64_t GetWonEnergy() const = 0;
    // Asks for what the others have done meanwhile, where the server tells that.
    virtual Routine UpdateStandings() { co_return; }
    virtual Task<bool> AskForFreeEnergy() = 0;

    // As a member of a club, while it lasts: the screen closes with the one or the other.
    template <class Request, class Response>
    Task<ServerAnswer<Response>> AskHere(Endpoint<Request, Response> endpoint, std::type_identity_t<Request> request,
                                         Callback<void(const Response&)> apply, const char* removalAnswer = nullptr) {
        using ClientModels::Error;
        const auto answer =
            co_await AskAsMember(endpoint, request,
                                 {.refusals = {{Error::INVALID_META_GAME_ERROR},
                                               {Error::NOT_ENOUGH_ENERGY_ERROR, "COMPETITION_NO_ENERGY"},
                                               {Error::INVALID_MULTIPLIER_ERROR, "COMPETITION_NO_ENERGY"},
                                               {Error::CLUB_ARENA_INVALID_ATTACK_ERROR},
                                               {Error::INVALID_CLUB_ARENA_VALUE_ERROR, "CLUB_ARENA_NOT_POSSIBLE"}},
                                  .showsLoading = false,
                                  .apply = apply});
        const Error error = answer.error.errorCode;
        if (error == Error::NOT_IN_CLUB_ERROR)
            GetLook().ReportRemoval(GetContextId(), removalAnswer ? removalAnswer : GetLook().removalAnswer);
        if (error == Error::NOT_IN_CLUB_ERROR) Close();
        if (error == Error::INVALID_META_GAME_ERROR) EndEvent();
        co_return answer;
    }

    // The rules, page by page.
    Routine Explain();
    void ShowStandings() const;
    // Carries a template of its bundle from one element to another.
    Routine Fly(std::string item, Element from, Element to, StageFlight flight = {});
    // In which third of the bets that are open the chosen one lies, from 0.
    int GetBetThird() const;
    // That a popup opens. Returns its context.
    std::string ReportPopup(Columns columns);
    // Opens one of its bundle, and reports it. What the player has answered there is reported by the second.
    Task<Value> ShowOwnPopup(std::string scene, const char* type, PopupValues values = {}, Columns columns = {});
    void ReportAnswer(std::string type) const;
    const std::string& GetPopupContextId() const { return popupContextId; }
    void PlaySound(std::string_view name) const;
    // While nothing else is under way, such as a spin.
    Routine DoAlone(std::function<Routine()> step);
    // As soon as nothing else is. Automatic play ends for it.
    Routine DoNext(std::function<Routine()> step);
    void EndEvent();
    bool IsCalm() const override { return !busy && !standings.IsRunning(); }

private:
    // What is won but still to be shown is held back.
    void ShowEnergy(int64_t heldBack = 0) const;
    Routine ShowEnergyComing(int64_t energy);
    void ShowWheel() const;
    void ShowBet() const;
    void ShowFreeEnergy() const;
    void ShowButtons() const;
    void ChooseNextBet();
    // Names the bet for a moment, where there are others.
    void TellBet();
    Routine TellAboveBet(std::string text);
    void OpenStandings(std::string scene, const char* type);
    Routine ShowStandingsPopup(std::string scene, const char* type);
    void Report(const std::string& event, Columns columns) const;
    Routine Begin();
    Routine Play();
    Task<bool> PlayOnce();
    Task<std::optional<int>> TurnWheel(bool isAuto);
    Routine OfferEnergy();
    AdsUtils::Offer GetAd() const;
    Routine ClaimFreeEnergy();
    Routine Leave();

    Busy busy{true}, turning;    // the wheel, which a tap stops
    bool isPlaying = false;      // what a spin has brought, which the state knows already
    std::string popupContextId;  // of the last one that it has opened
    SoleRoutine leaving, telling, standings;
};

}
