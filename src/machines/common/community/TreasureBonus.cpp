#include "core/text/PlayerText.h"
#include "engine/base/Random.h"
#include "machines/common/community/SpotsLeft.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "state/PlayerRecord.h"

namespace ZaruDovido::Slot {

namespace {

// A full board plays six rounds. In each, frames roll around it; the players below those that stop win their credit
// again, multiplied. The last round has two sets of frames.
class TreasureBonus : public MachineFeature {
    OBJECT(TreasureBonus)

    Ref<SpotsLeft> spotsLeft;
    Ref<MachinePopup> popup;            // tells what a player has won,
    Ref<Korvane::ProfilePicture> face;  // who is shown there

    Routine PlayBonus() override {
        const std::vector<Round> rounds = ReadRounds();
        const CommunitySpots spots(BonusValue<BlackboardList>("bonusGameData/collectData"));
        const auto top = BonusValue<Ref<Blackboard>>("topWinnerData");
        const auto topWinner = top->GetValue<std::string>("userId");
        const auto topCredit = top->GetValue<int64_t>("earnCredit");

        spotsLeft->Show(spots);
        co_await flow().popups->Announce("", MachineText("TREASURE"), MachineText("TREASURE_DETAIL"));
        MachineEvents::SendSoundEvent("StartBonusBGM");
        CommunityBoard& board = *spotsLeft->board;
        board.Open(spots, MachineText("TREASURE"));
        board.ShowRounds(ReadMultipliers());
        co_await PauseUnlessPressed(this, 1.5f);

        visited.assign(CommunityBoard::FRAMES, false);
        int64_t total = 0;
        for (size_t i = 0; i < rounds.size(); ++i) {
            const bool isLast = i + 1 == rounds.size();
            const std::string name = isLast ? MachineText("FINAL_ROUND") : MachineText("ROUND", {i + 1});
            board.SetTitle(name);
            board.PopUp(name);
            LightLamps(i, true);
            GSManager::Play("Round");
            co_await PauseUnlessPressed(this, 1.2f);
            if (isLast) PassOverRows();
            co_await Roll(rounds[i].stops);
            GSManager::Play("Multiplier Complete");
            board.Cheer();
            if (rounds[i].credit > 0) {
                board.PopUp(MachineText("ROUND_PRIZE", {rounds[i].credit}));
                co_await CountCredit(board.total, total + rounds[i].credit, 1.2f, total);
                total += rounds[i].credit;
            }
            co_await PauseUnlessPressed(this, 1);
            for (const Stop& stop : rounds[i].stops) board.HideFrame(stop.frame);
            LightLamps(i, false);
        }

        co_await ShowWinner(topWinner, topCredit, MachineText("TOP_WINNER"));
        BonusUtils::AddRestOfBonusCredit();
        co_await ShowWinner(Korvane::BlackboardQueryUtils::GetMyUserId(), BonusValue<int64_t>("earnCredit"),
                            MachineText("TOTAL_WIN"));
        MachineEvents::SendSoundEvent("StopBgm");
        board.Close();
        spotsLeft->Show(spotsLeft->GetStanding());
    }

private:
    static constexpr size_t ROUNDS = 6;

    struct Stop {
        int frame;
        std::string multiplier;
    };
    struct Round {
        std::vector<Stop> stops;
        int64_t credit = 0;
    };

    // The last round has two.
    static std::vector<std::string> ReadMultipliers() {
        std::vector<std::string> multipliers;
        for (const auto& frames : BonusValue<BlackboardList>("frameMovementData"))
            multipliers.push_back(fmt::format("×{}", frames->GetValue<int>("multiplier")));
        return multipliers;
    }

    // Throws std::out_of_range for an answer that lacks a round.
    static std::vector<Round> ReadRounds() {
        const auto frames = BonusValue<BlackboardList>("frameMovementData");
        const auto credits = BonusValue<List<int64_t>>("earnCreditPerRound");
        const std::vector<std::string> multipliers = ReadMultipliers();
        std::vector<Round> rounds(ROUNDS);
        for (size_t i = 0; i <= ROUNDS; ++i) {
            Round& round = rounds[std::min(i, ROUNDS - 1)];
            const Ref<Blackboard> set = frames.at(i);
            for (const int column : set->GetValue<List<int>>("verticalFrameIndex"))
                round.stops.push_back({CommunityBoard::FrameOfColumn(column), multipliers[i]});
            for (const int row : set->GetValue<List<int>>("horizontalFrameIndex"))
                round.stops.push_back({CommunityBoard::FrameOfRow(row, Random::Range(0, 2) == 0), multipliers[i]});
            round.credit += credits.at(i);
        }
        for (const Round& round : rounds)
            for (const Stop& stop : round.stops)
                if (stop.frame < 0 || stop.frame >= CommunityBoard::FRAMES) throw std::out_of_range("no such frame");
        return rounds;
    }

    void LightLamps(size_t round, bool isLit) const {
        spotsLeft->board->Light(round, isLit);
        if (round + 1 == ROUNDS) spotsLeft->board->Light(ROUNDS, isLit);
    }

    Routine ShowWinner(std::string userId, int64_t credit, std::string caption) {
        RoomProfiles& profiles = *spotsLeft->board->profiles;
        popup->caption->SetText(std::move(caption));
        popup->detail->SetText(Korvane::AsLetters(profiles.GetNameOf(userId)));
        const Routine shown = flow().popups->Show(popup);
        profiles.Show({{face, userId}});
        CountCredit(popup->number, credit, 1.2f);
        co_await shown;
    }

    void PassOverRows() {
        for (int row = 0; row < CommunitySpots::ROWS; ++row)
            for (const bool isLeft : {false, true}) visited[CommunityBoard::FrameOfRow(row, isLeft)] = true;
    }

    Routine Roll(std::vector<Stop> stops) {
        const int steps = Random::Range(9, 13);
        std::vector<Routine> rolls;
        for (const Stop& stop : stops) rolls.push_back(RollTo(stop, steps));
        co_await AwaitAll(this, rolls);
        for (const Stop& stop : stops) {
            spotsLeft->board->ShowFrame(stop.frame, stop.multiplier);  // another may have passed it at last
            visited[stop.frame] = true;
            for (int row = 0; row < CommunitySpots::ROWS; ++row) {
                const int left = CommunityBoard::FrameOfRow(row, true), right = CommunityBoard::FrameOfRow(row, false);
                if (stop.frame == left || stop.frame == right) visited[left] = visited[right] = true;
            }
        }
    }

    Routine RollTo(Stop stop, int steps) {
        CommunityBoard& board = *spotsLeft->board;
        float delay = 0.3f;
        for (int before = -1; const int frame : FindWay(stop.frame, steps)) {
            if (before >= 0) board.HideFrame(before);
            board.ShowFrame(before = frame, stop.multiplier);
            if (delay == 0) continue;
            GSManager::Play("Multiplier Move");
            delay = co_await PauseUnlessPressed(this, delay) ? 0 : delay * 1.06f;
        }
    }

    // To that frame, over none on which an earlier one has stopped.
    std::vector<int> FindWay(int target, int steps) const {
        const int direction = Random::Range(0, 2) == 0 ? -1 : 1;
        std::vector<int> way;
        for (int frame = target; std::ssize(way) < steps;) {
            way.push_back(frame);
            for (int tried = 0; tried < CommunityBoard::FRAMES; ++tried) {
                frame = (frame + direction + CommunityBoard::FRAMES) % CommunityBoard::FRAMES;
                if (!visited[frame]) break;
            }
        }
        std::ranges::reverse(way);
        return way;
    }

    std::vector<bool> visited;
};
DESCRIBE(TreasureBonus, MachineFeature, FIELDS(spotsLeft, popup, face))

}

}
