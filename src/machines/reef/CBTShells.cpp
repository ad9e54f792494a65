/*
 * Two features of one machine: one pays by the number of special symbols, the other sends bubbles
 * from shells onto the spinning reels. The shell feature fetches its result in OnResult, where it
 * also changes the strips, keeps it through BeforeStop and AfterStop, and drops it in OnTurnEnd.
 * If the bubbles bring the special symbol, it tells the pay feature their number before the reels
 * stop. The list of bubbles ties the steps together: Fly fills it, AfterStop pops what is in it,
 * and Clear destroys it.
 */
#include "core/text/FormatUtility.h"
#include "engine/motion/particles/Particles.h"
#include "engine/ui/graphic/Image.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot::CBT {  // reef

namespace {

// Pays as the number of special symbols says, which stands beside the reels for each bet.
class CBTSpacialPayFeatureController : public BetFeature {
    OBJECT(CBTSpacialPayFeatureController)

    std::vector<Ref<Meter>> pays;  // from the fewest symbols that pay
    Ref<Particles> foam;           // small bubbles that rise through the scene

    // So many are about to show.
    void Await(int count) const {
        // Counts from 12 up are sent with an index that starts at 0, so 13 sends 1. Counts from 6
        // to 11 pick a meter by their distance from 6, so 8 takes pays[2]. Fewer do nothing.
        if (count >= MIN_COUNT_TRIGGER_JACKPOT)
            MachineEvents::SendContentUIEvent("WinJP", count - MIN_COUNT_TRIGGER_JACKPOT);
        else if (count >= MIN_COUNT_TRIGGER_CASH) pays.at(count - MIN_COUNT_TRIGGER_CASH)->Win();
    }

    Routine PlayBonus() override {
        for (const auto& symbol : flow().reels().FindShown(SymbolAttribute::Scatter3)) symbol->Play("Win");
        GSManager::Play("Special Symbol Blinks");
        foam->Play();
        const Ref<Meter> pay = pays.at(BonusValue<int>("specialSymbolCount") - MIN_COUNT_TRIGGER_CASH);
        pay->Win();
        co_await PauseUnlessPressed(this, 1.2f);
        co_await flow().Collect(pay->sceneObject, BonusValue<int64_t>("earnCredit"));
        foam->Stop();
    }
    // Also covers a turn that ends before PlayBonus has reached its last line.
    void OnTurnEnd() override { foam->Stop(); }

private:
    static constexpr int MIN_COUNT_TRIGGER_CASH = 6, MIN_COUNT_TRIGGER_JACKPOT = 12;

    void OnBetChanged() override {
        const auto bets = BlackboardUtils::FindValue<List<int>>("./game/cashPays");
        const int64_t bet = BlackboardUtils::FindValue<int64_t>("./betCredit");
        // The shorter list sets the limit. A pay of 5 at a bet of 200 gives 1000 to format, and
        // the product is 64 bits wide because the bet is.
        for (size_t i = 0; i < std::min(bets.size(), pays.size()); ++i)
            pays[i]->Show(FormatUtility::SimpleNumberFormat(bets[i] * bet));
    }
};
DESCRIBE(CBTSpacialPayFeatureController, BetFeature, FIELDS(pays, foam))

// Shells open over the spinning reels and blow bubbles onto them. Each brings the cell that it comes to a new symbol,
// and bursts when the reels have stopped.
class CBTShellFeatureController : public MachineFeature {
    OBJECT(CBTShellFeatureController)

    std::vector<Ref<Animator>> shells;
    Ref<SceneObject> bubble;  // the template; each copy that has come to rest covers a cell
    Ref<SceneObject> veil;    // hides the symbols meanwhile
    Ref<Particles> foam;

    // The new symbols stand on the strips for this spin alone.
    Routine OnResult() override {
        // A null result marks a spin without shells, and BeforeStop then leaves at once.
        result = BonusUtils::GetBonusResponse(bonusId);
        if (!result) co_return;
        const ReelWindow& window = flow().reels();
        for (const Cell cell : GetCells()) window.PutOnStrip(cell, window.MakeSymbol(shellType()));
    }

    Routine BeforeStop() override {
        if (!result) co_return;
        // No early return may come after this, or EndBonus below would be left out.
        BonusUtils::BeginBonus1(result);
        ForgetCoveredReels();
        for (const auto& shell : shells) shell->SetTrigger("Open");
        GSManager::Play("Shell Open");
        veil->SetActive(true);
        foam->Play();
        bool isHurried = co_await PauseUnlessPressed(this, 0.6f);
        const auto shellIndexList = result->GetValue<List<int>>("shellIndexList");
        std::vector<Routine> flights;
        for (const Cell cell : GetCells()) {
            // One flight is added for each cell, so the size is the index of the current cell, and
            // shellIndexList has to run parallel to the cells. With {2, 0} the first bubble leaves
            // shell 2 and the second shell 0.
            flights.push_back(Fly(shells.at(shellIndexList.at(flights.size()))->sceneObject, cell));
            GSManager::Play("Bubble from Shell");
            // Once a pause has been cut short, the || leaves out the later ones, and the remaining
            // bubbles follow without a wait.
            isHurried = isHurried || co_await PauseUnlessPressed(this, 0.25f);
        }
        co_await AwaitAll(this, flights);
        if (shellType() == SPECIAL) Ref(Get<CBTSpacialPayFeatureController>())->Await(static_cast<int>(flights.size()));
        if (!isHurried) co_await PauseUnlessPressed(this, 0.5f);
        for (const auto& shell : shells) shell->SetTrigger("Close");
        ShowSymbols();
        BonusUtils::EndBonus();
    }

    Routine AfterStop() override {
        // The bubbles decide here and not the result, so without any there is no sound and no
        // pause.
        if (bubbles.empty()) co_return;
        GSManager::Play("Bubble Pop");
        for (const auto& each : bubbles) each->Get<Animator>()->SetTrigger("Pop");
        co_await PauseUnlessPressed(this, 0.3f);
        Clear();
    }

    void OnTurnEnd() override {
        for (const auto& shell : shells) shell->Play("Closed");
        ShowSymbols();
        Clear();
        // shellType and GetCells dereference the result, so nothing may call them after this until
        // OnResult has found a new one.
        result = nullptr;
    }

private:
    static constexpr int SPECIAL = 2;

    int shellType() const { return result->GetValue<int>("shellType"); }

    std::vector<Cell> GetCells() const {
        std::vector<Cell> cells;
        for (const Ref<Blackboard>& place : result->GetValue<BlackboardList>("shellSymbolsPositionList")) {
            const auto value = place->GetValue<List<int>>("value");
            // The value holds the row first: {2, 4} becomes column 4, row 2.
            cells.push_back({.column = value.at(1), .row = value.at(0)});
        }
        return cells;
    }

    // No scatter can come where bubbles lie.
    void ForgetCoveredReels() const {
        SlotData& slot = flow().reels().data();
        // Counts covered cells by reel, and clears the expectation of a reel when its count
        // reaches the number of rows. With 3 rows, two bubbles on a reel change nothing and the
        // third clears it. A cell that is listed twice would count twice.
        std::vector<int> covered(slot.column);
        for (const Cell cell : GetCells())
            if (++covered.at(cell.column) == slot.row) slot.expectation.expectations.at(cell.column) = false;
    }

    Routine Fly(Ref<SceneObject> shell, Cell cell) {
        const BaseReel& reel = flow().reels().ReelAt(cell);
        // Only the height is taken from the symbol position. It is laid along the up axis of the
        // reel, so that a tilt or scale of the reel is carried over.
        const Vector3 place = reel.CalcSymbolPosition(cell.column, 0, cell.column, cell.row),
                      from = shell->WorldPosition(),
                      to = reel.sceneObject->WorldPosition() + reel.sceneObject->WorldMatrix().y * place.y;
        // The copy is listed at once, so Clear can destroy it even in mid-flight.
        const Ref<SceneObject> flying = bubbles.emplace_back(&Clone(*bubble, bubble->GetParent()));
        Ref(flying->Find("Symbol"))->Get<Image>()->SetPicture(SymbolTable::Current().Of(shellType()).sprites.at(0));
        flying->SetWorldPosition(from);
        flying->SetActive(true);
        co_await Glide(this, 0.6f, [=](float part) { flying->SetWorldPosition(from + (to - from) * part); });
    }

    void ShowSymbols() const {
        veil->SetActive(false);
        foam->Stop();
    }

    void Clear() {
        // The list is emptied before the objects go, so a second call finds nothing to destroy.
        for (const auto& each : std::exchange(bubbles, {})) Destroy(each);
    }

    Ref<Blackboard> result;  // of this spin, if shells open in it
    std::vector<Ref<SceneObject>> bubbles;
};
DESCRIBE(CBTShellFeatureController, MachineFeature, FIELDS(shells, bubble, veil, foam))

}

}
