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

// Whole reels of the scatter win a spot on the room's board: they gather on the left, open, and take it.
class TreasurePrize : public MachineFeature {
    OBJECT(TreasurePrize)

    Ref<SpotsLeft> spotsLeft;
    Ref<SceneObject> stage;              // hides the reels
    std::vector<Ref<Rectangle>> stacks;  // one over each reel

    Routine OnEnter() override {
        for (const auto& stack : stacks) homes.push_back(stack->GetAnchoredPosition());
        co_return;
    }

    Routine PlayBonus() override {
        const auto columns = BonusValue<List<int>>("scatterStackColumns");
        const auto multiplier = BonusValue<int>("collectMultiplier");
        const auto credit = BonusValue<int64_t>("collectAmount");
        const int column = BonusValue<int>("boardColumn"), row = BonusValue<int>("boardRow");
        CommunitySpots spots = spotsLeft->GetStanding();
        spots.At(column, row) = {};
        const int place = row * CommunitySpots::COLUMNS + column;

        co_await Gather(columns);
        GSManager::Play("Scatter Open");
        for (const auto& stack : stacks)
            if (stack->IsActive()) Ref(stack->sceneObject->GetBelow<Animator>())->SetTrigger("Open");
        co_await PauseUnlessPressed(this, 0.7f);
        co_await flow().popups->Announce(
            FormatUtility::CommaNumberFormat(credit), MachineText("SPOT_WON", {place + 1}),
            MachineText("SPOT_WON_DETAIL", {BlackboardUtils::FindValue<int64_t>("./betCredit"), multiplier}));
        co_await flow().Collect(stacks.at(0)->sceneObject, credit);
        stage->SetActive(false);

        CommunityBoard& board = *spotsLeft->board;
        board.Open(spots, MachineText("ROOM_BOARD"), MachineText("ROOM_BOARD_DETAIL"));
        co_await PauseUnlessPressed(this, 1);
        spots.At(column, row) = {Korvane::BlackboardQueryUtils::GetMyUserId(), credit};
        board.ShowSpot(place, spots.spots[place]);
        board.CheerAt(place);
        spotsLeft->Show(spots);
        GSManager::Play("Spot Add");
        co_await PauseUnlessPressed(this, 2.5f);
        board.Close();
    }

    void OnTurnEnd() override { stage->SetActive(false); }

private:
    // Each to the next place from the left.
    Routine Gather(List<int> columns) {
        stage->SetActive(true);
        for (size_t i = 0; i < stacks.size(); ++i) {
            stacks[i]->SetAnchoredPosition(homes[i]);
            stacks[i]->sceneObject->SetActive(columns.Contains(static_cast<int>(i)));
        }
        co_await PauseUnlessPressed(this, 0.8f);
        for (size_t place = 0; place < columns.size(); ++place) {
            const Ref<Rectangle> stack = stacks.at(columns[place]);
            const Vector2 from = stack->GetAnchoredPosition(), to = homes.at(place);
            if (from == to) continue;
            GSManager::Play("Scatter Move");
            co_await Glide(this, 0.4f, [=](float part) { stack->SetAnchoredPosition(from + (to - from) * part); });
        }
        co_await PauseUnlessPressed(this, 0.5f);
    }

    std::vector<Vector2> homes;
};
DESCRIBE(TreasurePrize, MachineFeature, FIELDS(spotsLeft, stage, stacks))

}

}
