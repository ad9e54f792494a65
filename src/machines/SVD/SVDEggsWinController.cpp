/*
 * Pays for the eggs that a step has won. It reads their cells, derives the multiplier from their
 * number, and swaps each drop object for a symbol on the board while the gold ones are priced and
 * summed. The sum goes out as "totalLinesWin", which SVDRespins credits and answers by setting
 * "collectDone"; FinishFlights waits for that, so it must come after CollectEggs. The drop objects
 * then go back to their pool, and jackpots are presented and claimed last. The list of eggs, the
 * collected objects and the multiplier are filled anew for each win and shared by these phases.
 */
#include "core/pools/PooledObject.h"
#include "machines/SVD/SVDBoard.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/bonus/JackpotBonus.h"

namespace ZaruDovido::Slot::SVD {

using namespace BlackboardUtils;
using namespace MachineEvents;

namespace {

constexpr int ProgressiveJpIndex = 3, SILVER_EGGS_FOR_A_ROW = 15;
constexpr float TIME_BETWEEN_EGGS = 0.25f;

struct WinningEgg {
    // The flag "isJackpot" is read for gold eggs alone, as the test of the type comes first.
    explicit WinningEgg(const Blackboard& entry)
        : cell{entry.GetValue<int>("column"), entry.GetValue<int>("row")},
          type(entry.GetValue<int>("symbolType")),
          isJackpot(type == Gold && entry.GetValue<bool>("isJackpot")),
          jackpotIndex(entry.GetValue<int>("jackpotIndex")),
          coin(entry.GetValue<double>("coin")) {}

    Cell cell;
    // Must stay declared before isJackpot, whose initializer reads it: members are set in the
    // order of their declaration.
    int type;
    bool isJackpot;
    int jackpotIndex;
    double coin;  // in bets; of a jackpot in credits
};

// Collects the eggs that have won in one step, and claims the jackpots among them. Each five multiply all once more.
class SVDEggsWinController : public OnBoard<FeatureStep> {
    OBJECT(SVDEggsWinController)

    Ref<JackpotBonus> jackpots;

    SVDEggsWinController() : OnBoard("StartEggsWin", "EggsWinDone") {}

protected:
    Routine OnPlayCoroutine() override {
        const bool isStart = *Main<bool>("isStart");
        // Reset ahead of the early return, so a step without a win leaves 0 here and not the sum
        // of the last one.
        Main<double>("_totalLineWin").Set(0);
        eggs.clear();
        for (const Blackboard* const entry : *Main<BlackboardList>(
                 isStart ? "./bonus/response/initialWinSymbolPositions" : "_currentStep/winSymbolPositions"))
            eggs.emplace_back(*entry);
        // Without a win the respin count isn't refilled either.
        if (eggs.empty()) co_return;

        // Whole division: 5 eggs give 1, 10 give 2.
        winMultiplier = static_cast<int>(eggs.size()) / ColumnCount;
        SendContentUIEvent("ShowMultiplier", winMultiplier);
        if (ChangeJPToEligible()) co_await Seconds(1.5f);
        co_await CollectEggs(isStart);
        co_await FinishFlights();
        ClearEggs();
        for (const WinningEgg& egg : eggs)
            if (egg.isJackpot) co_await PayJackpot(egg);
        // PayJackpot asks for the music. It returns once, after the last jackpot, rather than
        // between two of them.
        if (*Main<bool>("needPlayBGM")) SendContentUIEvent("playDropBGM");
        Main<bool>("needPlayBGM").Set(false);
        // Any win gives the player the full number of respins again.
        Noted<int>("remainReSpinCount").Set(*Main<int>("_initialSpinCount"));
        SendContentUIEvent("UpdateSpinCount");
        SendContentUIEvent("UpdateFlySymbolCount");
        co_await Seconds(1);
    }

private:
    static Blackboard* BoardOf(const WinningEgg& egg) {
        return Blackboard::Of(*Board().SymbolAt(egg.cell).sceneObject);
    }
    static BlackboardList JackpotBonuses() { return *Main<BlackboardList>("jackpotWinBonusList"); }

    // Whether one of them shows a jackpot that the bet can't win.
    bool ChangeJPToEligible() const {
        bool isUneligible = false;
        for (const WinningEgg& egg : eggs) {
            if (!egg.isJackpot) continue;
            SceneObject& drop = *Drops().at(FlatIndex(egg.cell));
            // Set before "Show" is offered, because SVDDropEgg lowers its coin to the highest
            // jackpot of the bet only when it finds this flag.
            SetOrCreateValue(Blackboard::Of(drop), "changeJPToEligible", true);
            // Takes no early exit, since each jackpot egg has to be redrawn. With 1 as the highest
            // jackpot, an egg with index 2 makes the result true.
            isUneligible |= Blackboard::Of(drop)->GetValue<int>("jpIndex") > HighestJackpot();
            Offer(drop, "Show");
        }
        return isUneligible;
    }

    Routine CollectEggs(bool isStart) {
        Noted<int>("goldSymbolWinCount").Set(0);
        Noted<int>("goldSymbolWinCollectCount").Set(0);
        SendContentUIEvent("StartCollectSymbol");
        const auto silverNeeded = Main<int>("_currentSilverEggsProgressInt");
        int expandDiff = 0;
        if (!isStart) {
            // The number of rows this step opens. It stays 0 for the gift step, which therefore
            // opens none.
            expandDiff = *Main<int>("_currentStep/finalExpandType") - *Main<int>("_currentStep/initialExpandType");
            silverNeeded.Set(GetAnimatorBB()->GetValue<int>(SILVER_EGGS_NEEDED));
        }
        collected.clear();
        for (WinningEgg& egg : eggs) {
            BaseSymbol& symbol = Board().Replace(egg.cell, Board().MakeSymbol(egg.type));
            // Passed by reference: a progressive award may raise egg.coin, and PayJackpot later
            // pays from the raised value.
            if (egg.type == Gold) PriceGoldEgg(egg);
            else silverNeeded.Set(*silverNeeded - 1);
            // Emptying the cell lets the next sort move the eggs above it down. The object is kept
            // aside until the flights are over.
            collected.push_back(std::exchange(Drops().at(FlatIndex(egg.cell)), nullptr));
            collected.back()->SetActive(false);
            symbol.Play("DropSymbolWin");
            co_await Seconds(TIME_BETWEEN_EGGS);
            // A row opens when no more silver is needed and the step still has one to give. With 1
            // needed and one row due, a silver egg brings the need to 0; it becomes 15, and no row
            // is left to open.
            if (*silverNeeded > 0 || expandDiff < 1) continue;
            // Holds the flights back until FinishFlights allows them again.
            Noted<bool>("canFlySymbol").Set(false);
            silverNeeded.Set(*silverNeeded + SILVER_EGGS_FOR_A_ROW);
            --expandDiff;
            SendContentUIEvent("DragonBurnDelayed");
        }
        GSManager::Play("Full Row Special Symbol");
        const double win = *Main<double>("_totalLineWin");
        const auto total = Noted<int64_t>("respinTotalWinCredit");
        total.Set(std::llrint(static_cast<double>(*total) + win));
        SendWinEvent("totalLinesWin", win, 1);
    }

    void PriceGoldEgg(WinningEgg& egg) const {
        // Only the first progressive egg of a bonus gets here, as SVDRespins clears this flag
        // once, in Prepare.
        if (egg.isJackpot && egg.jackpotIndex == ProgressiveJpIndex && !*Main<bool>("_isJackpotReset")) {
            Main<bool>("_isJackpotReset").Set(true);
            const double award = FindUnusedProgressiveJpPay(egg.jackpotIndex, egg.coin);
            // The award is for the whole win, but the pay is multiplied below, so it is divided
            // first. An award of 5300 at multiplier 2 gives a coin of 2650, which pays 5300 again.
            // If no award was found, the coin stays as it was.
            egg.coin = std::max(egg.coin, award / std::max(1, winMultiplier));
            SendMetaUIEvent("UpdateJackpotInfo");
        }
        // A plain coin of 2.5 at a bet of 200 pays 500, while a jackpot's coin is in credits
        // already.
        const double pay = egg.isJackpot ? egg.coin : egg.coin * static_cast<double>(*Main<int64_t>("_betCredit"));
        Blackboard* const symbol = BoardOf(egg);
        SetOrCreateValue(symbol, "isJackpot", egg.isJackpot);
        SetOrCreateValue(symbol, "jpIndex", egg.jackpotIndex);
        SetOrCreateValue(symbol, "applyCoinValue", pay);
        SetOrCreateValue(symbol, "coinMultiplier", static_cast<double>(winMultiplier));
        Main<double>("_multipliedCoinValue").Set(pay * winMultiplier);
        Main<double>("_totalLineWin").Set(*Main<double>("_totalLineWin") + pay * winMultiplier);
        Noted<int>("goldSymbolWinCount").Set(*Noted<int>("goldSymbolWinCount") + 1);
    }

    // An award that has grown is no whole multiple of the pay that the egg names.
    static double FindUnusedProgressiveJpPay(int jackpotIndex, double nonProgressivePay) {
        // With a pay of 1000, an award of 3000 leaves no remainder and is passed over; 5300 leaves
        // 300 and is taken.
        for (const Blackboard* const bonus : JackpotBonuses())
            if (IsOpen(*bonus, jackpotIndex) && std::fmod(AwardOf(*bonus), nonProgressivePay) != 0)
                return AwardOf(*bonus);
        return 0;
    }
    static bool IsOpen(const Blackboard& bonus, int jackpotIndex) {
        return bonus.GetValue<int>("jackpotIndex") == jackpotIndex && !bonus.GetValue<bool>("claimed");
    }
    static double AwardOf(const Blackboard& bonus) {
        return static_cast<double>(bonus.GetValue<int64_t>("jackpotAwardAmount"));
    }

    // Flights are held back while the board grows.
    Routine FinishFlights() {
        float rest = 4;
        if (!*Noted<bool>("canFlySymbol")) {
            co_await Seconds(5);
            Noted<bool>("canFlySymbol").Set(true);
            rest = 0;
            for (const WinningEgg& egg : eggs) {
                // An egg whose flight was finished isn't sent a second time.
                if (BoardOf(egg)->GetValue<bool>("_finishedFly")) continue;
                rest = 2;
                Board().SymbolAt(egg.cell).Play("RetryFly");
                co_await Seconds(TIME_BETWEEN_EGGS);
            }
        }
        co_await PauseUnlessPressed(this, rest);
        while (*Noted<int>("goldSymbolWinCount") > 0 && !*Noted<bool>("collectDone")) co_await NextFrame();
        // Cleared for the next win, which would otherwise not wait at all.
        Noted<bool>("collectDone").Set(false);
    }

    void ClearEggs() {
        for (const WinningEgg& egg : eggs) Board().SymbolAt(egg.cell).Play("DropResult");
        // The exchange leaves the member empty, so no object goes back to the pool twice.
        for (const auto& drop : std::exchange(collected, {})) Ref(drop->Get<PooledObject>())->ReturnToPool();
    }

    Routine PayJackpot(WinningEgg egg) {
        const double prize = egg.coin * winMultiplier;
        Noted<double>("totalTicketPrize").Set(prize);
        SendContentUIEvent("OnJackpotWinPopUp");
        co_await Seconds(0.5f);
        // SVDRespins mutes the music on the event above; this has it restored after all jackpots.
        Main<bool>("needPlayBGM").Set(true);
        co_await jackpots->Present(egg.jackpotIndex, std::llrint(prize));
        ClaimJPBonus(egg.jackpotIndex, prize);
    }

    void ClaimJPBonus(int jackpotIndex, double prize) {
        for (Blackboard* const bonus : JackpotBonuses()) {
            // Compared with a tolerance, since a coin that was divided by the multiplier and
            // multiplied again may be off by a fraction.
            if (!IsOpen(*bonus, jackpotIndex) || std::abs(AwardOf(*bonus) - prize) > 0.05f) continue;
            BonusUtils::ClaimBonusV1(bonus->GetValue<std::string>("uid"));
            BonusUtils::Report(bonus->GetValue<int>("bonusId"), bonus->GetValue<int64_t>("earnCredit"));
            // Ends at the first match, so each egg claims one bonus, and the mark keeps a second
            // egg from claiming the same one.
            return SetOrCreateValue(bonus, "claimed", true);
        }
    }

    std::vector<WinningEgg> eggs;
    std::vector<Ref<SceneObject>> collected;
    int winMultiplier = 0;
};
DESCRIBE(SVDEggsWinController, FeatureStep, FIELDS(jackpots))

}

}
