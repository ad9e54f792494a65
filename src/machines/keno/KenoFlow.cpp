/*
 * Runs rounds of keno, from marking numbers to paying the hits. Picks change the ticket and clear
 * the last draw. A round sends the ticket, checks the server's numbers, lets the balls fall and
 * then pays by the paytable that Build has filled. Draw must come before Pay, which judges the
 * ticket by the numbers drawn, and the round is reported last, when its credit is booked. A flag
 * marks changes of the whole ticket, so that they are reported as one.
 */
#include "blackboard/ContentBlackboardUtils.h"
#include "core/host/Analytics.h"
#include "core/host/MetaSystem.h"
#include "engine/base/Random.h"
#include "slot/engines2/keno/KenoInstance.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/GameFlow.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot::KNO {  // keno

using namespace BlackboardUtils;
using namespace MachineEvents;
using namespace RedoDoror::Keno;

namespace {

// A turn of keno: the ticket as it is marked is sent, the balls fall, and the hits are paid.
class KenoFlow : public GameFlow {
    OBJECT(KenoFlow)

    Ref<KenoInstance> keno;
    Ref<KenoPaytable> paytable;  // filled with the server's pays
    SceneEvent<> onBuilt, onWin;

    // Another ticket of as many numbers as the last one, or a full one.
    void QuickPick() {
        const KenoMediator& game = *keno->mediator;
        // A ticket with fewer numbers than the minimum counts as not picked and is filled up. With
        // limits of 2 and 10, five numbers give five new ones, but a single one gives ten.
        PickAnew(HasPicked() ? game.pickCount() : game.maxPickCount());
        ReportPick(BIPickType::QuickPick);
    }
    void EraseAll() {
        PickAnew(0);
        ReportPick(BIPickType::Erase);
    }

    void OnPicked(Ref<SpotInstance> spot) {
        // Stands before the check, so the old draw also goes when the whole ticket is changed. The
        // report is then left to whoever called PickAnew.
        ClearDraw();
        if (isChangingAll) return;
        ReportPick(spot->IsMarked() ? BIPickType::Mark : BIPickType::Erase, std::to_string(spot->spotInfo.number));
    }

protected:
    Routine Build() override {
        // Emptied first, so that building again doesn't append the rows a second time.
        paytable->paytable.clear();
        for (const Blackboard* const row : FindValue<BlackboardList>("./game/kenoPays")) {
            const auto pay = row->GetValue<List<int64_t>>(LIST_WRAPPER_KEY);
            paytable->paytable.push_back({{pay.begin(), pay.end()}});
        }
        keno->Initialize();
        GetOrCreateVariable<bool>("./autoSpin").Get()->Listen(Bind(this, &KenoFlow::PickForAutoSpin));
        onBuilt();
        co_return;
    }

    // The ticket is checked first. The base's own obstacles matter only once enough numbers are
    // marked.
    std::string_view FindObstacle() const override { return HasPicked() ? GameFlow::FindObstacle() : "PICK_MORE"; }

    Task<bool> PlayRound() override {
        BeginSpin();
        ClearDraw();
        keno->SetState(KenoState::Wait);
        SendSlotEvent("SpinSlotMachine");
        // Lives in the coroutine until Stake is done, which the lambda needs, as it captures by
        // reference.
        const List<List<int>> tickets{keno->GetPickResult()};
        const bool isAnswered = co_await Stake([&](auto success, auto failure) {
            MetaSystem::KenoPlay(FindValue<int64_t>("./betCredit"), 0, 1, tickets, Value(), success, failure);
        });
        // Without an answer nothing is drawn, paid or reported.
        if (!isAnswered) co_return false;
        // ReadDraw runs before Draw begins, so a draw that doesn't fit throws before a ball falls.
        co_await Draw(ReadDraw());
        co_await Pay();
        // Has to follow Pay, which adds the win to this credit.
        ReportSpin(FindValue<int64_t>("./spin/earnCredit"));
        co_return true;
    }

    Routine Recover() override {
        // Stops the balls and sends the same two events as the end of a draw, so that those who
        // heard the spin begin also hear it end.
        keno->ballGenerator->Stop();
        SendSlotEvent("StopSlotMachine");
        SendSlotEvent("StoppedSlotMachine");
        co_return;
    }

    Routine CloseRound() override {
        keno->SetState(KenoState::Ready);
        co_return;
    }

private:
    bool HasPicked() const { return keno->mediator->pickCount() >= keno->mediator->minPickCount(); }
    // Who begins it without a ticket gets one.
    void PickForAutoSpin(Variable&) {
        // Also runs when auto spin is switched off, hence the first check. A ticket that is good
        // enough stays as it is.
        if (IsAutoSpin() && !HasPicked()) QuickPick();
    }
    void PickAnew(int count) {
        const KenoMediator& game = *keno->mediator;
        // Set around both the erasing and the picking, as each may call OnPicked for many spots.
        isChangingAll = true;
        keno->Erase();
        // Tries spots at random and passes over marked ones, so numbers don't repeat. The count
        // must not exceed the number of spots, or the loop would never end.
        while (game.pickCount() < count)
            if (SpotInstance& spot = *game.GetSpot(Random::Range(0, std::ssize(game.GetSpots()))); !spot.IsMarked())
                spot.Pick();
        isChangingAll = false;
    }

    // Takes away what the last draw has left, as soon as the ticket changes.
    void ClearDraw() {
        winShow->Clear();
        // Without balls there is no draw to clear, so calling this at each pick does no harm to
        // the marks.
        if (keno->ballGenerator->balls.empty()) return;
        keno->ticket->SkipWin();
        keno->ballGenerator->Clear();
        keno->Release();
    }

    void ReportPick(BIPickType type, const std::string& number = {}) const {
        Analytics::keno_pick(FindValue<int>("./game/gameId"), FindValue<int64_t>("./betCredit"), 0, 1,
                             static_cast<int>(type), number, keno->mediator->pickCount());
    }

    List<int> ReadDraw() const {
        const auto numbers = FindValue<List<int>>("./spin/response/drawResult");
        // The set drops duplicates and sorts, so its ends are the lowest and highest number. If 20
        // are to be drawn, 21 numbers with one of them twice leave 20 in the set, and just the
        // comparison with the list's size finds that out.
        const std::set<int> different(numbers.begin(), numbers.end());
        if (std::ssize(different) != keno->ballGenerator->drawCount || different.size() != numbers.size() ||
            *different.begin() < 1 || *different.rbegin() > std::ssize(keno->ticket->spots))
            throw std::runtime_error("the draw doesn't fit the ticket");
        return numbers;
    }

    Routine Draw(List<int> numbers) {
        keno->SetState(KenoState::Play);
        keno->Play(numbers);
        SendSlotEvent("StopSlotMachine");
        // Watches from here on, so the press that began the round doesn't count. A press ends the
        // wait early, and the generator is stopped either way.
        EventWatch press(SPIN_BUTTON, SPIN_BUTTON);
        while (!keno->ballGenerator->IsDrawnAll() && !press.heard) co_await NextFrame();
        keno->ballGenerator->Stop();
        SendSlotEvent("StoppedSlotMachine");
    }

    Routine Pay() {
        // The win is worked out here, from the ticket's hits and the paytable at the current bet.
        const KenoWin win = paytable->FindWin(*keno->mediator, FindValue<int64_t>("./betCredit"), 1);
        if (win.earnCredit == 0) co_return;
        // Booked before the show, so the count up finds the credit in place.
        ContentBlackboardUtils::AddEarnCredit(ContentBlackboard::Spin(), win.earnCredit);
        keno->Win(win);
        onWin();
        co_await winShow->CountUp();
    }

    bool isChangingAll = false;  // which is reported as one pick
};
DESCRIBE(KenoFlow, GameFlow, FIELDS(keno, paytable, onBuilt, onWin), OPERATIONS(QuickPick, EraseAll, OnPicked))

}

}
