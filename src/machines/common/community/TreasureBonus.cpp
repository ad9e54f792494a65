/*
 * Plays the bonus of a full board: it reads all rounds from the answer, opens the board, plays
 * them in order and then shows the top winner and the total. Stops, multipliers and credits come
 * from the answer; chance picks only the length and direction of a roll and the side on which a
 * row's frame stands. The frames stopped on are remembered from round to round, so that later
 * rolls skip them. At the end the display returns to the standing that SpotsLeft finds.
 */
#include "core/text/PlayerText.h"
#include "engine/base/Random.h"
#include "machines/common/community/SpotsLeft.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/MachinePopups.h"
#include "state/PlayerRecord.h"

namespace ZaruDovido::Slot {

namespace {

// A full board plays six rounds. In each, frames roll around it; the players below those that stop win their credit
// again, multiplied. The last round has two sets of frames.
class TreasureBonus : public MachineFeature {
    OBJECT(TreasureBonus)

    Ref<SpotsLeft> spotsLeft;
    Ref<MachinePopup> popup;                     // of the top winner,
    Ref<Korvane::ProfilePicture> face, ownFace;  // who is shown there, and the player beside his total
    int steps = 9;                               // that a frame rolls, and some more,
    float stepSeconds = 0.2f, slowing = 1.08f;

    Routine PlayBonus() override {
        // The answer is read in full first, so one that lacks a round throws before anything is
        // shown.
        const std::vector<Round> rounds = ReadRounds();
        const CommunitySpots spots(BonusValue<BlackboardList>("bonusGameData/collectData"));
        const auto top = BonusValue<Ref<Blackboard>>("topWinnerData");
        const auto topWinner = top->GetValue<std::string>("userId");
        const auto topCredit = top->GetValue<int64_t>("earnCredit");

        const std::vector<std::string> multipliers = ReadMultipliers();
        spotsLeft->Show(spots);
        co_await flow().popups->Announce(multipliers.front() + " – " + multipliers.back(), MachineText("TREASURE"),
                                         MachineText("TREASURE_DETAIL"));
        MachineEvents::SendSoundEvent("StartBonusBGM");
        CommunityBoard& board = *spotsLeft->board;
        board.Open(spots, MachineText("TREASURE"));
        board.ShowRounds(multipliers);
        co_await PauseUnlessPressed(this, 1.5f);

        // Needs its full size before the first round, as FindWay and Roll index it by frame.
        visited.assign(CommunityBoard::FRAMES, false);
        // With fewer than two spots of his own, the player gets rolls of about half the length.
        isBrief = spots.CountMine() < 2;
        int64_t total = 0;
        for (size_t i = 0; i < rounds.size(); ++i) {
            // The total so far goes along as the number from which the round's credit counts up.
            co_await PlayRound(rounds[i], i, total);
            total += rounds[i].credit;
        }

        co_await ShowTopWinner(topWinner, topCredit);
        BonusUtils::AddRestOfBonusCredit();
        // The popup is called for first and awaited last, so the player's picture is set in
        // between.
        const Routine shown = flow().popups->ShowTotal();
        board.profiles->Show({{ownFace, Korvane::BlackboardQueryUtils::GetMyUserId()}});
        co_await shown;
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

    // One press hurries all that is left of it.
    Routine PlayRound(Round round, size_t index, int64_t total) {
        CommunityBoard& board = *spotsLeft->board;
        const bool isLast = index + 1 == ROUNDS;
        const Patience patience;
        board.SetTitle(isLast ? MachineText("FINAL_ROUND") : MachineText("ROUND", {index + 1}));
        // The last round may have two multipliers, so it shows a word instead. A round without
        // stops shows an empty sign.
        board.PopUp(isLast ? MachineText("FINAL") : round.stops.empty() ? "" : round.stops[0].multiplier);
        LightLamps(index, true);
        GSManager::Play(isLast ? "Final Round Popup" : fmt::format("Round {} Popup", index + 1));
        co_await patience.Pause(this, 1.1f, 0.4f);
        // Keeps the rolls of the last round off the side frames, unless one of these is itself the
        // stop.
        if (isLast) PassOverRows();
        co_await Roll(round.stops, patience);
        GSManager::Play("Multiplier Complete");
        board.Cheer();
        if (round.credit > 0) {
            board.PopUp(MachineText("ROUND_PRIZE", {round.credit}));
            // Counts on from the earlier rounds: a total of 500 and a credit of 200 run from 500
            // to 700.
            co_await CountCredit(board.total, total + round.credit, 1.2f, total, [=] { return patience.IsOver(); });
            // The number is capped at 5, so the last round shares its sound with the fifth.
            GSManager::Play(fmt::format("Vox Round Prize {}", std::min<size_t>(index + 1, ROUNDS - 1)));
        }
        co_await patience.Pause(this, 0.9f, 0.5f);
        // Hidden only now, because Cheer finds its spots by the frames still shown.
        for (const Stop& stop : round.stops) board.HideFrame(stop.frame);
        LightLamps(index, false);
    }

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
        // Runs once more than there are rounds: sets 5 and 6 both go into the last round. Their
        // credits add up, while each stop keeps the multiplier of its own set.
        for (size_t i = 0; i <= ROUNDS; ++i) {
            Round& round = rounds[std::min(i, ROUNDS - 1)];
            const Ref<Blackboard> set = frames.at(i);
            for (const int column : set->GetValue<List<int>>("verticalFrameIndex"))
                round.stops.push_back({CommunityBoard::FrameOfColumn(column), multipliers[i]});
            // Both ends of a row cover the same spots, so chance may pick either: row 1 stands at
            // frame 1 or 12.
            for (const int row : set->GetValue<List<int>>("horizontalFrameIndex"))
                round.stops.push_back({CommunityBoard::FrameOfRow(row, Random::Range(0, 2) == 0), multipliers[i]});
            round.credit += credits.at(i);
        }
        // Checked before play starts, since Roll indexes visited by these numbers without a check.
        for (const Round& round : rounds)
            for (const Stop& stop : round.stops)
                if (stop.frame < 0 || stop.frame >= CommunityBoard::FRAMES) throw std::out_of_range("no such frame");
        return rounds;
    }

    // The last round lights two lamps, 5 and 6, one for each of its sets.
    void LightLamps(size_t round, bool isLit) const {
        spotsLeft->board->Light(round, isLit);
        if (round + 1 == ROUNDS) spotsLeft->board->Light(ROUNDS, isLit);
    }

    Routine ShowTopWinner(std::string userId, int64_t credit) {
        RoomProfiles& profiles = *spotsLeft->board->profiles;
        popup->caption->SetText(MachineText("TOP_WINNER"));
        // The name comes from the profiles requested when the board opened, and is empty if they
        // have not arrived.
        popup->detail->SetText(Korvane::AsLetters(profiles.GetNameOf(userId)));
        popup->CountTo(credit, 1.2f);
        GSManager::Play("Top Winner Popup");
        const Routine shown = flow().popups->Show(popup);
        profiles.Show({{face, userId}});
        co_await shown;
    }

    void PassOverRows() {
        for (int row = 0; row < CommunitySpots::ROWS; ++row)
            for (const bool isLeft : {false, true}) visited[CommunityBoard::FrameOfRow(row, isLeft)] = true;
    }

    Routine Roll(std::vector<Stop> stops, Patience patience) {
        // The upper bound is left out, so 9 steps give 9 to 12 frames, and a brief roll, with 4,
        // gives 4 to 7. All frames of a round share the count.
        const int most = isBrief ? steps / 2 : steps, count = Random::Range(most, most + 4);
        std::vector<Routine> rolls;
        for (const Stop& stop : stops) rolls.push_back(RollTo(stop, count, patience));
        co_await AwaitAll(this, rolls);
        for (const Stop& stop : stops) {
            spotsLeft->board->ShowFrame(stop.frame, stop.multiplier);  // another may have passed it at last
            visited[stop.frame] = true;
            // A stop at one end of a row marks the other end too, as both cover the same spots:
            // frame 1 also marks frame 12.
            for (int row = 0; row < CommunitySpots::ROWS; ++row) {
                const int left = CommunityBoard::FrameOfRow(row, true), right = CommunityBoard::FrameOfRow(row, false);
                if (stop.frame == left || stop.frame == right) visited[left] = visited[right] = true;
            }
        }
    }

    Routine RollTo(Stop stop, int count, Patience patience) {
        CommunityBoard& board = *spotsLeft->board;
        float delay = stepSeconds;
        // Before the first step there is no earlier frame to hide, which -1 stands for.
        for (int before = -1; const int frame : FindWay(stop.frame, count)) {
            if (before >= 0) board.HideFrame(before);
            board.ShowFrame(before = frame, stop.multiplier);
            // Once hurried, the rest of the way is walked without sound or wait, and still ends on
            // the target.
            if (patience.IsOver()) continue;
            GSManager::Play("Multiplier Move");
            co_await patience.Pause(this, delay);
            // Each wait is longer than the last: with the defaults 0.2, 0.216, then about 0.233
            // seconds.
            delay *= slowing;
        }
    }

    // To that frame, over none on which an earlier one has stopped.
    std::vector<int> FindWay(int target, int count) const {
        const int direction = Random::Range(0, 2) == 0 ? -1 : 1;
        std::vector<int> way;
        // The way is built backwards from the target and then reversed, so it has exactly count
        // frames and ends where it must, even if the target was visited before.
        for (int frame = target; std::ssize(way) < count;) {
            way.push_back(frame);
            // At most one full circle is tried. If every frame has been visited, the search comes
            // back to the same one and repeats it instead of running forever.
            for (int tried = 0; tried < CommunityBoard::FRAMES; ++tried) {
                // Adding FRAMES keeps the result from going negative: from frame 0 backwards, (0 -
                // 1 + 14) % 14 gives 13.
                frame = (frame + direction + CommunityBoard::FRAMES) % CommunityBoard::FRAMES;
                if (!visited[frame]) break;
            }
        }
        std::ranges::reverse(way);
        return way;
    }

    std::vector<bool> visited;
    bool isBrief = false;  // for who has little to win
};
DESCRIBE(TreasureBonus, MachineFeature, FIELDS(spotsLeft, popup, face, ownFace, steps, stepSeconds, slowing))

}

}
