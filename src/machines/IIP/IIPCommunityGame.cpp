/*
 * Plays the flights of wilds to and from a moon, and the shared game that the moon opens. The game
 * only replays results: for each standing it places the ice of the players, counts up the total,
 * walks the penguins home and then shows the new progress. These steps are awaited one after
 * another, while the flights or walks within one step overlap. The first user in the results is
 * taken to be the player at this machine, and his data alone gives the worth of the ice and the
 * ways of the penguins.
 */
#include "core/text/FormatUtility.h"
#include "machines/IIP/IIPBoard.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "state/PlayerRecord.h"

namespace ZaruDovido::Slot::IIP {

using namespace BlackboardUtils;

namespace {

// Wilds fly to the moon, which opens the game once enough have come. In a spin that does it, it sends some back first.
class IIPWildCollect : public MachineFeature {
    OBJECT(IIPWildCollect)

    int gameId = 0;
    Ref<SceneObject> moon;
    Ref<FlightPool> flights;

    Routine BeforeStop() override {
        // Without a waiting answer for the game, the spin stops with no show.
        if (!BonusUtils::GetNextUnusedBonusResponse(gameId)) co_return;
        GSManager::Play("Wild Expectation");
        const auto& reels = flow().reels().machine().reels;
        std::vector<Routine> arrivals;
        // Two rounds over the reels: with five reels, flights 0 to 4 go to each reel once, and 5
        // to 9 once more.
        for (int i = 0; i < 2 * std::ssize(reels); ++i) {
            arrivals.push_back(flights->Fly(moon, reels[i % reels.size()]->sceneObject, {}));
            // A press sends no further wilds, but those already under way are still awaited below.
            if (co_await PauseUnlessPressed(this, 0.1f)) break;
        }
        co_await AwaitAll(this, arrivals);
    }

    Routine BeforeWins() override {
        std::vector<Routine> arrivals;
        for (const auto& wild : flow().reels().FindShown(SymbolAttribute::Wild))
            arrivals.push_back(flights->Fly(wild->sceneObject, moon, {}));
        // The sound needs at least one wild; with none, the wait below has nothing to wait for.
        if (!arrivals.empty()) GSManager::Play("Wild Appear");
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
        const int goal = BonusValue<int>("goal");
        // The player's own id goes first, to match index 0 of the results, and the loop adds the
        // others from index 1. Open needs exactly five ids in the end.
        std::vector<std::string> userIds{Korvane::BlackboardQueryUtils::GetMyUserId()};
        for (size_t i = 1; i < users.size(); ++i) userIds.push_back(users[i]->GetValue<std::string>("userId"));
        const int64_t piece = users.at(0)->GetValue<int64_t>("betMultiplier");

        co_await flow().popups->Announce(std::to_string(BonusValue<int>("initialSpinCount")), MachineText("PENGUINS"),
                                         MachineText("PENGUINS_DETAIL"));
        MachineEvents::SendSoundEvent("StartBonusBGM");
        // Open before Lay, which writes to the tiles that Open makes.
        board->Open(userIds);
        board->Lay(BonusValue<BlackboardList>("initialGameBoard"));
        board->ShowStanding(0, goal, 1);
        // The count starts from one piece, so the first CountTotal runs up from there and not from
        // zero.
        int64_t total = piece;
        board->totalText->SetText(FormatUtility::CommaNumberFormat(total));
        int left = BonusValue<int>("initialSpinCount");
        co_await PauseUnlessPressed(this, 1);

        for (size_t spin = 0; spin < standings.size(); ++spin) {
            const Blackboard& standing = *standings[spin];
            flow().title->SetText(MachineText(--left == 1 ? "SPIN_LEFT" : "SPINS_LEFT", {left}));
            board->SpinPlayers();
            co_await PauseUnlessPressed(this, 0.7f);
            co_await PlaceIce(users, spin, piece);
            total = co_await CountTotal(total, standing.GetValue<int64_t>("total"));
            co_await FreePenguins(*ResultOf(*users.at(0), spin));
            // Shown only after the walks have ended, so the gauge doesn't run ahead of the
            // penguins.
            board->ShowStanding(standing.GetValue<int>("saved"), goal, standing.GetValue<int64_t>("multiplier"));
            // The number in the standing replaces the local one, so spins won in this round are
            // part of what the next round counts down.
            left = standing.GetValue<int>("spinsLeft");
            if (const int added = standing.GetValue<int>("addedSpins"); added > 0)
                co_await LevelUp(added, standing.GetValue<int64_t>("multiplier"));
            const int level = standing.GetValue<int>("level");
            // The second board is laid once, when the level first reaches 2. With levels 1, 2, 3:
            // level 1 fails the first test and leaves phaseLevel at 0, level 2 finds the old 0 and
            // lays the board, level 3 finds 2 and doesn't. Laying it again would wipe out the ice
            // placed since.
            if (level >= SECOND_PHASE && std::exchange(phaseLevel, level) < SECOND_PHASE)
                board->Lay(BonusValue<BlackboardList>("secondTileBoard"));
        }

        // A game without any standing has no last one to ask, so it counts as multiplied by 1.
        const int64_t multiplier = standings.empty() ? 1 : standings.back()->GetValue<int64_t>("multiplier");
        BonusUtils::AddRestOfBonusCredit();
        co_await flow().popups->Announce(FormatUtility::CommaNumberFormat(BonusValue<int64_t>("earnCredit")),
                                         MachineText("TOTAL_WIN"), MachineText("PENGUINS_WIN", {total, multiplier}));
        MachineEvents::SendSoundEvent("StopBgm");
        OnTurnEnd();
    }

    void OnTurnEnd() override {
        // Must go back to 0, or the next game would never lay its second board.
        phaseLevel = 0;
        board->Close();
    }

private:
    static constexpr int SECOND_PHASE = 2;  // the level with which the whole sea opens

    // Each user needs a result for each standing, since the same spin index is used for all of
    // them.
    static Ref<Blackboard> ResultOf(const Blackboard& user, size_t spin) {
        return user.GetValue<BlackboardList>("spinResultList").at(spin);
    }
    static Place PlaceOf(const Blackboard& cell) { return {cell.GetValue<int>("x"), cell.GetValue<int>("y")}; }

    Routine PlaceIce(BlackboardList users, size_t spin, int64_t piece) {
        std::vector<Routine> flights;
        for (size_t player = 0; player < users.size(); ++player) {
            const Ref<Blackboard> result = ResultOf(*users[player], spin);
            const auto cell = FindVariable<Ref<Blackboard>>(result, "placeIceData/cell");
            // No cell means that this player got no ice in this spin; he is passed over without a
            // pause.
            if (!cell) continue;
            const int treasure = FindVariable<int>(result, "treasureData/multiplier").Or(0);
            // A treasure multiplies the piece: a piece of 200 with a treasure of 3 flies as 600,
            // and without one as 200. The ice of the other players flies without a text.
            const std::string worth =
                player == 0 ? FormatUtility::SimpleNumberFormat(piece * std::max(1, treasure)) : std::string();
            if (treasure > 0) GSManager::Play("Treasure");
            flights.push_back(board->Freeze(static_cast<int>(player), PlaceOf(**cell), worth));
            co_await PauseUnlessPressed(this, 0.15f);
        }
        co_await AwaitAll(this, flights);
    }

    Task<int64_t> CountTotal(int64_t before, int64_t now) {
        // An unchanged total skips the count, and with it the half second that it would take.
        if (now != before) co_await CountCredit(board->totalText, now, 0.5f, before);
        co_return now;
    }

    // Each link is the way of one penguin. The walks begin 0.4 seconds apart and may overlap; the
    // routine ends when the last one is home.
    Routine FreePenguins(const Blackboard& result) {
        std::vector<Routine> walks;
        for (const Ref<Blackboard>& link : result.GetValue<BlackboardList>("penguinLinkData")) {
            std::vector<Place> way;
            for (const Ref<Blackboard>& cell : link->GetValue<BlackboardList>("value")) way.push_back(PlaceOf(*cell));
            walks.push_back(board->Walk(std::move(way)));
            co_await PauseUnlessPressed(this, 0.4f);
        }
        co_await AwaitAll(this, walks);
    }

    // Awaits the popup, so the next spin doesn't begin behind it.
    Routine LevelUp(int added, int64_t multiplier) {
        GSManager::Play("Multiplier Up");
        co_await flow().popups->Announce(MachineText("TIMES", {multiplier}), MachineText("MORE_SPINS", {added}));
    }

    int phaseLevel = 0;
};
DESCRIBE(IIPCommunityGame, MachineFeature, FIELDS(board))

}

}
