#pragma once

#include "local/rounds/Rounds.h"
#include "slot/machine/MachineFlow.h"
#include "tours/Tour.h"

namespace ZaruDovido::Slot {

// A tour of one machine. Each turn is held against the server: the bar shows what that has paid, to the coin.
//
//     struct GoldenTour : MachineTour {
//         GoldenTour() : MachineTour("golden") {}
//     };
//     TEST_F(GoldenTour, PlaysFreeSpins) { TourFeature(R"({"feature": 0})"); }
//
// A wish is the JSON that docs/content.md describes for the next round.
class MachineTour : public Korvane::Tour {
protected:
    static constexpr int64_t BET = 1000, CREDIT = 1'000'000;

    explicit MachineTour(std::string title) : title(std::move(title)) {}

    // Starts the program and enters the machine; comes back to it from the lobby.
    void Sit(int64_t credit = CREDIT);
    void Return();
    void SetBet(int64_t bet);

    // Replaces members of the machine's file on the server.
    void Rewrite(std::string_view json);
    // On the segment of a wheel that is nearest to its pointer.
    std::string TextUnderPointer(const std::string& wheel, const std::string& segments = "Disc") const;

    // A turn up to its result, and from there to its end; all of it. These return the win. Meanwhile is called in each
    // frame.
    void Begin(std::string_view wish);
    int64_t Finish(const std::function<void()>& meanwhile = {});
    int64_t Play(std::string_view wish) { return Begin(wish), Finish(); }

    // A spin that loses, one that wins, and the pay table.
    void TourBaseGame(std::string_view loss = R"({"wins": false})", std::string_view win = R"({"wins": true})");
    // Watched with a picture every few seconds, hurried, under auto spin, and left in the middle. The lead-up plays
    // what has to come before it each time.
    void TourFeature(std::string_view wish, double secondsBetweenPictures = 3, std::string_view leadUp = {});
    // What the room sells for money, without its booster. Returns the win.
    int64_t PlayBoughtBonus();
    // Every authored round of the feature with that index.
    void PlayEachRound(int feature);
    // The turn ends with the server's credit, and the next one works, also where the server refuses a claim.
    void ExpectToSurvive(std::string_view wish);
    // From 90 to 100 coins of a hundred, and a bonus in thirty to sixty spins, none of them for nothing. Where the
    // bonus is sold, it pays back 85 to 97 of a hundred.
    void ExpectFairRounds(int enoughToJudge = 100'000);

    // What bonuses pay that wait for a claim, while the rounds are judged.
    virtual int64_t Collect(const Korvane::Local::Rounds::Table& table, const Json::List& bonuses);
    // What a player does in each frame of a turn whose features wait for him.
    virtual void PlayAlong() {}
    // What an impatient player does in each frame.
    void Hurry();
    GameFlow& game() const { return *Ref(Find("Game Canvas")->GetBelow<GameFlow>()); }
    MachineFlow& flow() const { return *Ref(Find("Game Canvas")->GetBelow<MachineFlow>()); }
    int64_t Paid();

    const std::string title;
    int lineBonus = 0;  // the id of one that only changes what the lines pay

private:
    void AwaitRest(std::string_view what);

    int64_t paidBefore = 0;
    int turnsBefore = 0;
};

}
