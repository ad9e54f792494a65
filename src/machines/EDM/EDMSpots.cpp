/*
 * Keeps a row of spots in step with the list stored for the current bet. Before a spin the empty
 * spots join the spinning list, and OnUpdate flashes random finds on them until the reels have
 * stopped. Then the results of the spin are played in order, new finds first and upgrades after
 * them. The end of the turn redraws everything from the stored list, so that list and not the
 * animation has the last word.
 */
#include "core/objects/RedoDororSceneObject.h"
#include "core/text/FormatUtility.h"
#include "engine/base/Random.h"
#include "engine/motion/animator/Animator.h"
#include "engine/object/World.h"
#include "engine/ui/graphic/Image.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot::EDM {

using namespace BlackboardUtils;

namespace {

// The chests run from 15 to 17, and their distance from the lowest picks the jackpot's text: 16
// shows JACKPOT_1.
constexpr int EMPTY = 11, CREDIT = 12, LOW_CHEST = 15, HIGH_CHEST = 17;

// The spots above the reels, which keep what has been found at each bet. Those that are free spin with the reels, and a
// dwarf upgrades the others with dynamite.
class EDMBonusReelController : public BetFeature {
    OBJECT(EDMBonusReelController)

    Ref<Meter> spot;  // the template: its copies stand beside it, row by row
    int count = 15;
    Ref<SceneObject> character;
    std::vector<double> creditValueList;  // in bets, of nuggets that pass by

    Routine OnEnter() override {
        // Only the missing copies are made, so entering again adds none. The template itself is
        // not among the spots.
        while (std::ssize(spots) < count)
            spots.emplace_back(RedoDororSceneObject::ShowCopy(*spot->sceneObject).Get<Meter>());
        UpdateBonusReel();
        co_return;
    }
    void OnUpdate() override {
        constexpr float INTERVAL = 0.09f;
        // Time is counted only while something spins, since an empty list ends the test before the
        // addition.
        if (spinning.empty() || (sinceLast += World::Current().clock.delta) < INTERVAL) return;
        sinceLast = 0;
        for (const auto& each : spinning) ShowPassing(*each);
    }
    Routine BeforeSpin() override {
        const auto kept = BetValue<BlackboardList>("spots");
        // A spot beyond the end of the stored list counts as empty, just as in UpdateBonusReel.
        for (size_t i = 0; i < spots.size(); ++i)
            if (i >= kept.size() || InnerList<int64_t>(kept[i]).at(0) == EMPTY) spinning.push_back(spots[i]);
        co_return;
    }
    Routine AfterStop() override {
        // Emptying the list first stops OnUpdate from flashing over the results during the pauses
        // below. Each spot that spun is blanked, and the filled ones then appear one by one.
        for (const auto& each : std::exchange(spinning, {})) Show(*each, EMPTY, 0);
        for (const Ref<Blackboard>& entry : SpinValue<BlackboardList>("filled")) {
            Change(InnerList<int64_t>(entry));
            GSManager::Play("Nugget Land");
            co_await PauseUnlessPressed(this, 0.25f);
        }
        if (const auto upgraded = SpinValue<BlackboardList>("upgraded"); !upgraded.empty()) co_await Upgrade(upgraded);
    }
    void OnTurnEnd() override {
        character->SetActive(false);
        spinning.clear();
        UpdateBonusReel();
    }

private:
    void OnBetChanged() override { UpdateBonusReel(); }

    void UpdateBonusReel() {
        const auto kept = BetValue<BlackboardList>("spots");
        for (size_t i = 0; i < spots.size(); ++i) {
            const auto entry = i < kept.size() ? InnerList<int64_t>(kept[i]) : List<int64_t>{EMPTY, 0};
            Show(*spots[i], static_cast<int>(entry.at(0)), entry.at(1));
        }
    }

    static void Show(const Meter& spot, int symbol, int64_t credit) {
        // The numbers between credit and the lowest chest, 13 and 14, are refused too, before
        // anything on the spot has changed.
        if (symbol != EMPTY && symbol != CREDIT && (symbol < LOW_CHEST || symbol > HIGH_CHEST))
            throw std::out_of_range("no such thing is found");
        Image& icon = *Ref(Ref(spot.sceneObject->Find("Icon"))->Get<Image>());
        icon.sceneObject->SetActive(symbol != EMPTY);
        if (symbol != EMPTY) icon.SetPicture(SymbolTable::Current().GetSprite(symbol, 0));
        spot.Show(symbol == CREDIT  ? FormatUtility::SimpleNumberFormat(credit)
                  : symbol == EMPTY ? ""
                                    : MachineText(fmt::format("JACKPOT_{}", symbol - LOW_CHEST)));
    }

    void ShowPassing(const Meter& spot) const {
        const int chance = Random::Range(0, 12);
        // The list must hold at least one value, since one is drawn even when the spot will show a
        // chest or nothing.
        const double bets = creditValueList.at(Random::Range(0, static_cast<int>(creditValueList.size())));
        // A chance of 0 shows the lowest chest, 1 to 4 a nugget and the rest nothing. The credit
        // scales with the bet: 2.5 bets at 40 show 100.
        Show(spot,
             chance == 0  ? LOW_CHEST
             : chance < 5 ? CREDIT
                          : EMPTY,
             std::llround(bets * static_cast<double>(FindValue<int64_t>("./betCredit"))));
    }

    // The spot, its new symbol and credit.
    void Change(const List<int64_t>& change) const {
        const Meter& spot = *spots.at(change.at(0));
        Show(spot, static_cast<int>(change.at(1)), change.at(2));
        spot.animator->SetTrigger("Update");
    }

    // The list is taken by value, so that the routine holds its own copy across its waits. Each
    // spot changes only after the flight to it has been awaited, and the dwarf stays until the
    // last one is done.
    Routine Upgrade(BlackboardList changes) {
        constexpr int DYNAMITE = 21;
        character->SetActive(true);
        GSManager::Play("Dwarf Appear");
        co_await PauseUnlessPressed(this, 0.7f);
        for (const Ref<Blackboard>& entry : changes) {
            const auto change = InnerList<int64_t>(entry);
            GSManager::Play("Dynamite Throw");
            co_await flow().flights->Fly(character, spots.at(change.at(0))->sceneObject, "",
                                         SymbolTable::Current().GetSprite(DYNAMITE, 0));
            Change(change);
            GSManager::Play("Chest Upgrade");
        }
        co_await PauseUnlessPressed(this, 0.4f);
        character->SetActive(false);
    }

    std::vector<Ref<Meter>> spots, spinning;
    float sinceLast = 0;
};
DESCRIBE(EDMBonusReelController, BetFeature, FIELDS(spot, count, character, creditValueList))

}

}
