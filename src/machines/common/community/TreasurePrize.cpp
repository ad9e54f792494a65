/*
 * Plays the win of a community spot in two scenes. First the winning stacks slide to the left over
 * the reels and a box opens with the credit, which is collected; then the board opens and shows
 * the spot being taken. PlayBonus runs both in order, with Gather and OpenBox as steps of the
 * first. The stacks' home positions, noted on entering, serve as both starting points and targets,
 * so OnEnter has to come before any bonus.
 */
#include "core/text/FormatUtility.h"
#include "engine/motion/animator/Animator.h"
#include "machines/common/community/SpotsLeft.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "state/PlayerRecord.h"

namespace ZaruDovido::Slot {

namespace {

// Whole reels of the scatter win a spot on the room's board: they gather on the left, and a box opens that has it.
class TreasurePrize : public MachineFeature {
    OBJECT(TreasurePrize)

    Ref<SpotsLeft> spotsLeft;
    Ref<SceneObject> stage;              // hides the reels
    std::vector<Ref<Rectangle>> stacks;  // one over each reel
    Ref<Animator> box;                   // over them, with "BoxOpen" and "Multiply"
    Ref<Label> spot, credit, multiplier;
    std::vector<Ref<SceneObject>> splendour;  // one more for each stack beyond the second

    Routine OnEnter() override {
        // Kept in the order of the stacks, so that one index serves both lists.
        for (const auto& stack : stacks) homes.push_back(stack->GetAnchoredPosition());
        co_return;
    }

    Routine PlayBonus() override {
        const auto columns = BonusValue<List<int>>("scatterStackColumns");
        const auto worth = BonusValue<int64_t>("collectAmount");
        const int column = BonusValue<int>("boardColumn"), row = BonusValue<int>("boardRow");
        CommunitySpots spots = spotsLeft->GetStanding();
        // The standing already counts the new spot, so it is blanked in this local copy. The board
        // then opens without it, and it is put back below for the player to see it arrive.
        spots.At(column, row) = {};
        // Row by row from 0: were COLUMNS 5, column 2 of row 1 would be place 7. It has to name
        // the same spot as At(column, row), since both are used below.
        const int place = row * CommunitySpots::COLUMNS + column;

        co_await Gather(columns);
        GSManager::Play("Scatter Stack");
        co_await OpenBox(place, columns.size(), worth);
        co_await flow().Collect(credit->sceneObject, worth);
        flow().winShow->NoteCounted(worth);
        stage->SetActive(false);

        CommunityBoard& board = *spotsLeft->board;
        board.Open(spots, MachineText("ROOM_BOARD"), MachineText("ROOM_BOARD_DETAIL"));
        co_await PauseUnlessPressed(this, 1);
        spots.At(column, row) = {Korvane::BlackboardQueryUtils::GetMyUserId(), worth};
        board.ShowSpot(place, spots.spots[place]);
        board.CheerAt(place);
        spotsLeft->Show(spots);
        GSManager::Play("Spot Add");
        co_await PauseUnlessPressed(this, 0.8f);
        GSManager::Play("Vox Spot End");
        co_await PauseUnlessPressed(this, 1.7f);
        board.Close();
    }

    void OnTurnEnd() override { stage->SetActive(false); }

private:
    // Each to the next place from the left.
    Routine Gather(List<int> columns) {
        box->sceneObject->SetActive(false);
        stage->SetActive(true);
        // An earlier bonus has left stacks moved, so each goes back over its own reel before the
        // winning ones are shown.
        for (size_t i = 0; i < stacks.size(); ++i) {
            stacks[i]->SetAnchoredPosition(homes[i]);
            stacks[i]->sceneObject->SetActive(columns.Contains(static_cast<int>(i)));
        }
        GSManager::Play("Scatter_Land");
        co_await PauseUnlessPressed(this, 0.8f);
        // For columns 0 and 2, stack 0 is already in place and is skipped without a sound, while
        // stack 2 glides to the home of reel 1.
        for (size_t place = 0; place < columns.size(); ++place) {
            const Ref<Rectangle> stack = stacks.at(columns[place]);
            const Vector2 from = stack->GetAnchoredPosition(), to = homes.at(place);
            if (from == to) continue;
            GSManager::Play("Scatter Move");
            co_await Glide(this, 0.4f, [=](float part) { stack->SetAnchoredPosition(from + (to - from) * part); });
        }
        co_await PauseUnlessPressed(this, 0.5f);
    }

    // The bet comes out of it, and is multiplied where more than two reels have won.
    Routine OpenBox(int place, size_t stackCount, int64_t worth) {
        const auto times = BonusValue<int>("collectMultiplier");
        const Patience patience;
        spot->SetText(MachineText("SPOT_WON", {place + 1}));
        multiplier->SetText(times > 1 ? MachineText("SPOT_TIMES", {times}) : "");
        credit->SetText("");
        // Three stacks light the first of them, four the first two; with two stacks none is lit.
        for (size_t i = 0; i < splendour.size(); ++i) splendour[i]->SetActive(stackCount > i + 2);
        box->sceneObject->SetActive(true);
        co_await patience.Pause(this, 0.7f, 0.2f);
        GSManager::Play("Scatter Open");
        box->SetTrigger("BoxOpen");
        // The worth is already multiplied. With 3000 and times 3 the box first shows 1000, and the
        // count below then runs from there to 3000. A multiplier of 0 or 1 shows the worth as it
        // is and never divides.
        credit->SetText(FormatUtility::CommaNumberFormat(times > 1 ? worth / times : worth));
        co_await patience.Pause(this, 1.2f, 0.4f);
        if (times < 2) co_return;
        GSManager::Play("Scatter Multiplier");
        box->SetTrigger("Multiply");
        co_await patience.Pause(this, 0.7f, 0.2f);
        co_await CountCredit(credit, worth, 1.2f, worth / times, [=] { return patience.IsOver(); });
        co_await patience.Pause(this, 0.7f, 0.3f);
    }

    std::vector<Vector2> homes;
};
DESCRIBE(TreasurePrize, MachineFeature, FIELDS(spotsLeft, stage, stacks, box, spot, credit, multiplier, splendour))

}

}
