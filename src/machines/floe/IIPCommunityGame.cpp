/*
 * Plays the community bonus of the floe machine, and the flights of wilds that lead up to it. The
 * results are read from the blackboard already decided; the code here paces them and leaves the
 * drawing to the board. A spin runs in a set order: reels, ice, total, penguins, gauge, then a
 * change of level if there is one. Totals, levels and multipliers are taken from the standings as
 * they are, so the flights of credit are show and decide nothing.
 */
#include "core/text/FormatUtility.h"
#include "machines/floe/IIPBoard.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/MachinePopups.h"
#include "state/PlayerRecord.h"

namespace ZaruDovido::Slot::IIP {  // floe

using namespace BlackboardUtils;

namespace {

// Wilds fly to the moon, which opens the game once enough have come. In a spin that does it, it sends some back first.
class IIPWildCollect : public MachineFeature {
    OBJECT(IIPWildCollect)

    int gameId = 0;
    Ref<SceneObject> moon;
    Ref<FlightPool> flights;

    Routine BeforeStop() override {
        // The response to the bonus is there before the reels stop, so finding one tells that this
        // spin opens the game. Without one the reels stop as usual.
        if (!BonusUtils::GetNextUnusedBonusResponse(gameId)) co_return;
        GSManager::Play("Wild Expectation");
        const auto& reels = flow().reels().machine().reels;
        std::vector<Routine> arrivals;
        // Two rounds over the reels: with five of them i runs from 0 to 9, and i = 7 aims at reel
        // 2. A press ends the launching early, but the flights already begun are still awaited
        // below.
        for (int i = 0; i < 2 * std::ssize(reels); ++i) {
            arrivals.push_back(flights->Fly(moon, reels[i % reels.size()]->sceneObject, {}));
            if (co_await PauseUnlessPressed(this, 0.1f)) break;
        }
        co_await AwaitAll(this, arrivals);
    }

    Routine BeforeWins() override {
        const Patience patience;
        std::vector<Routine> arrivals;
        for (const auto& wild : flow().reels().FindShown(SymbolAttribute::Wild)) {
            // The empty list marks the first wild, which has a sound of its own. Where no wild is
            // shown, nothing is launched and the wins follow at once.
            GSManager::Play(arrivals.empty() ? "Wild Appear" : "Wild Fly");
            arrivals.push_back(flights->Fly(wild->sceneObject, moon, {}));
            co_await patience.Pause(this, 0.15f);
        }
        co_await AwaitAll(this, arrivals);
    }
};
DESCRIBE(IIPWildCollect, MachineFeature, FIELDS(gameId, moon, flights))

// The results of five players in one sea: ice, treasures below it, and penguins that walk home over it. The server has
// decided all of them, and tells how the game stands after each spin.
class IIPCommunityGame : public MachineFeature {
    OBJECT(IIPCommunityGame)

    Ref<IIPBoard> board;

    Routine PlayBonus() override {
        const auto users = BonusValue<BlackboardList>("userGameResultList");
        const auto standings = BonusValue<BlackboardList>("standings");
        const std::vector<Goal> goals = ReadGoals();
        // The player must be the first of the users, and at(0) throws where the list is empty.
        // This is the worth of one ice without treasure, and the total starts with one such piece.
        const int64_t piece = users.at(0)->GetValue<int64_t>("betMultiplier");

        int left = BonusValue<int>("initialSpinCount");
        co_await flow().popups->Announce(std::to_string(left), MachineText("PENGUINS"), MachineText("PENGUINS_DETAIL"));
        MachineEvents::SendSoundEvent("StartBonusBGM");
        board->Open(ReadUserIds(users), FormatUtility::SimpleNumberFormat(piece));
        board->ShowGoals(goals);
        board->ShowTotal(piece);
        co_await board->Lay(BonusValue<BlackboardList>("initialGameBoard"));
        int64_t total = piece, multiplier = 1;
        co_await PauseUnlessPressed(this, 0.5f);

        for (size_t spin = 0, level = 0; spin < standings.size(); ++spin) {
            const Blackboard& standing = *standings[spin];
            // The spin about to run is already taken off: with 5 left, 4 is shown while it plays.
            ShowSpinsLeft(left - 1);
            // A new one for each spin, so that a press hurries the rest of this spin but not the
            // next.
            const Patience patience;
            co_await SpinPlayers(users, spin, patience);
            co_await PlaceIce(users, spin, piece, patience);
            // The total of the standing settles what the flights have shown, and is kept for the
            // multiplication after the last spin.
            board->ShowTotal(total = standing.GetValue<int64_t>("total"));
            co_await FreePenguins(ResultOf(*users.at(0), spin), patience);
            multiplier = standing.GetValue<int64_t>("multiplier");
            board->ShowStanding(standing.GetValue<int>("saved"));
            left = standing.GetValue<int>("spinsLeft");
            const auto reached = static_cast<size_t>(standing.GetValue<int>("level"));
            // By now the multiplier and the spins left are up to date, so skipping the news loses
            // neither of them.
            if (reached == level) continue;
            // Holds for the spin that crosses the second level: from 1 to 3 it does, from 2 to 3
            // it doesn't. It is asked before the last goal, so a jump that does both tells of the
            // sea.
            const bool isSeaOpened = level < SECOND_PHASE && reached >= SECOND_PHASE;
            co_await LevelUp(multiplier, standing.GetValue<int>("addedSpins"),
                             isSeaOpened               ? News{"SEA_OPENS", "Second Phase Popup"}
                             : reached == goals.size() ? News{"ALL_SAFE", "Rescued All Penguin Popup"}
                                                       : News{"MORE_TO_SAVE", "Extra Spin"});
            ShowSpinsLeft(left);
            if (isSeaOpened) co_await board->Lay(BonusValue<BlackboardList>("secondTileBoard"));
            level = reached;
        }

        if (multiplier > 1) co_await Multiply(total, multiplier);
        BonusUtils::AddRestOfBonusCredit();
        co_await flow().popups->ShowTotal();
        MachineEvents::SendSoundEvent("StopBgm");
        board->Close();
    }

    // Covers a turn that ends before PlayBonus has come to its own Close.
    void OnTurnEnd() override { board->Close(); }

private:
    static constexpr size_t SECOND_PHASE = 2;  // the level with which the whole sea opens

    static std::vector<Goal> ReadGoals() {
        std::vector<Goal> goals;
        for (const auto& goal : BonusValue<BlackboardList>("goals"))
            goals.push_back({goal->GetValue<int>("penguins"), goal->GetValue<int64_t>("multiplier")});
        return goals;
    }
    static std::vector<std::string> ReadUserIds(const BlackboardList& users) {
        // The player's own id comes from the query, hence the loop from 1. The order stays that of
        // the users, whose index is also the player number given to Freeze.
        std::vector<std::string> userIds{Korvane::BlackboardQueryUtils::GetMyUserId()};
        for (size_t i = 1; i < users.size(); ++i) userIds.push_back(users[i]->GetValue<std::string>("userId"));
        return userIds;
    }
    static Ref<Blackboard> ResultOf(const Blackboard& user, size_t spin) {
        // Throws where a user has fewer results than there are standings, since PlayBonus counts
        // its spins by the standings.
        return user.GetValue<BlackboardList>("spinResultList").at(spin);
    }
    static Place PlaceOf(const Blackboard& cell) { return {cell.GetValue<int>("x"), cell.GetValue<int>("y")}; }

    void ShowSpinsLeft(int left) const {
        flow().title->SetText(MachineText(left == 1 ? "SPIN_LEFT" : "SPINS_LEFT", {left}));
    }

    // None where it has brought water.
    static Ref<Blackboard> IceOf(Ref<Blackboard> result) {
        return FindVariable<Ref<Blackboard>>(result, "placeIceData/cell").Or(nullptr);
    }

    Routine SpinPlayers(BlackboardList users, size_t spin, Patience patience) {
        std::vector<bool> haveIce;
        // One flag for each user, with or without ice, so that the position in the list stays the
        // number of the player.
        for (const auto& user : users) haveIce.push_back(IceOf(ResultOf(*user, spin)));
        board->SpinPlayers();
        co_await patience.Pause(this, 0.7f, 0.2f);
        co_await board->StopPlayers(std::move(haveIce), patience);
        co_await patience.Pause(this, 0.4f, 0.2f);
    }

    Routine PlaceIce(BlackboardList users, size_t spin, int64_t piece, Patience patience) {
        std::vector<Routine> flights;
        for (size_t player = 0; player < users.size(); ++player) {
            const Ref<Blackboard> result = ResultOf(*users[player], spin);
            const Ref<Blackboard> cell = IceOf(result);
            if (!cell) continue;
            // 0 stands for no treasure.
            const int treasure = FindVariable<int>(result, "treasureData/multiplier").Or(0);
            // With a piece of 200 and a treasure of 3 the ice reads 600; without treasure max(1,
            // 0) leaves it at 200. The ice of the others gets an empty text.
            const std::string worth =
                player == 0 ? FormatUtility::SimpleNumberFormat(piece * std::max(1, treasure)) : std::string();
            flights.push_back(board->Freeze(static_cast<int>(player), PlaceOf(*cell), worth, treasure, patience));
            co_await patience.Pause(this, 0.15f);
        }
        co_await AwaitAll(this, flights);
        // Once the ice of all players lies, that of the player pays. The factor is the one of the
        // text above: three flights of 200 make up the 600.
        const Ref<Blackboard> own = ResultOf(*users.at(0), spin);
        if (const Ref<Blackboard> cell = IceOf(own))
            co_await board->BringWorth(PlaceOf(*cell), piece,
                                       std::max(1, FindVariable<int>(own, "treasureData/multiplier").Or(0)), patience);
    }

    // What the penguins have reached flies to the total.
    Routine Multiply(int64_t total, int64_t multiplier) {
        GSManager::Play("Multiplier Up");
        co_await flow().flights->Fly(board->multiplierText->sceneObject, board->totalText->sceneObject,
                                     MachineText("TIMES", {multiplier}));
        // A total of 500 with a multiplier of 3 ends at 1500.
        co_await CountCredit(board->totalText, total * multiplier, 1, total);
        co_await PauseUnlessPressed(this, 0.8f);
    }

    // Those with the shortest way go first.
    Routine FreePenguins(Ref<Blackboard> result, Patience patience) {
        std::vector<std::vector<Place>> ways;
        for (const Ref<Blackboard>& link : result->GetValue<BlackboardList>("penguinLinkData")) {
            ways.emplace_back();
            for (const Ref<Blackboard>& cell : link->GetValue<BlackboardList>("value"))
                ways.back().push_back(PlaceOf(*cell));
        }
        // The length is the number of tiles: ways of 5, 3 and 3 go as 3, 3, 5, and the two equal
        // ones keep the order they came in.
        std::ranges::stable_sort(ways, {}, &std::vector<Place>::size);
        std::vector<Routine> walks;
        for (const std::vector<Place>& way : ways) {
            // The next penguin doesn't wait until this one is home, so several can be on the ice
            // together. PlayBonus sets the gauge to the standing after the last has arrived.
            walks.push_back(board->Walk(way, patience));
            co_await patience.Pause(this, 0.4f, 0.1f);
        }
        co_await AwaitAll(this, walks);
    }

    struct News {
        // Pointers to literals, which stay valid while LevelUp is suspended. A text built at run
        // time would need an owner.
        const char *text, *sound;
    };
    Routine LevelUp(int64_t multiplier, int addedSpins, News news) {
        co_await PauseUnlessPressed(this, 0.8f);  // in which the gauge is seen to reach its mark
        GSManager::Play(news.sound);
        co_await flow().popups->Tell(MachineText("TIMES", {multiplier}),
                                     addedSpins > 0 ? MachineText("MORE_SPINS", {addedSpins}) : "",
                                     MachineText(news.text));
    }
};
DESCRIBE(IIPCommunityGame, MachineFeature, FIELDS(board))

}

}
