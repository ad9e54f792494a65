/*
 * Plays the respin bonus from the list of steps in its response. PlayBonus prepares the counters
 * and the board. PlayStep then spins, moves the landed eggs into the nest, lets them fall,
 * collects the winners and lets the rest fall again. Collected eggs fly on their own and report by
 * event, so Collect and the listeners share the counts of what is in flight and the credit owed.
 * Collect settles whatever hasn't arrived when its wait ends. The notes canFlySymbol and
 * respinExpandType and the values in Animator_BB carry its state to the symbols.
 */
#include "blackboard/ContentBlackboardUtils.h"
#include "engine/object/World.h"
#include "machines/dragon/SVDNest.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/show/Meter.h"

namespace ZaruDovido::Slot::SVD {  // dragon

using namespace BlackboardUtils;

namespace {

constexpr int BLANK = 13, RESPIN_COUNT = 3, PROGRESSIVE = 3, SILVER_EGGS_FOR_A_ROW = 15;
constexpr float TIME_BETWEEN_EGGS = 0.25f, HURRIED_GAP = 0.06f;

struct LandingEgg {
    int type() const { return coin < 0 ? Silver : Gold; }

    Cell cell;
    int coin;  // -1 for silver
};

struct WinningEgg {
    explicit WinningEgg(const Blackboard& entry)
        : cell{entry.GetValue<int>("column"), entry.GetValue<int>("row")},
          type(entry.GetValue<int>("symbolType")),
          isJackpot(type == Gold && entry.GetValue<bool>("isJackpot")),
          jackpotIndex(entry.GetValue<int>("jackpotIndex")),
          coin(entry.GetValue<double>("coin")) {}

    Cell cell;
    // Has to stand before isJackpot: members are initialised in the order of their declaration,
    // and that one reads it. A silver entry isn't asked for isJackpot.
    int type;
    bool isJackpot;
    int jackpotIndex;
    double coin;  // in bets; of a jackpot in credits
};

std::vector<WinningEgg> ReadWinners(const BlackboardList& entries) {
    std::vector<WinningEgg> eggs;
    for (const Blackboard* const entry : entries) eggs.emplace_back(*entry);
    return eggs;
}

// Takes the board through the steps of the bonus: eggs land, drop, and are collected where they fill whole rows. So
// many rows multiply them. Silver eggs open further rows.
class SVDRespins : public MachineFeature {
    OBJECT(SVDRespins)

    int jackpotBonusId = 0;
    Ref<ReelWindow> board;
    Ref<SVDNest> nest;
    Ref<Rectangle> cover;  // over the rows that aren't open
    Ref<Animator> dragon;  // sits on it, and burns it away: "Burn"
    Ref<SceneObject> fire;
    Ref<Meter> silverMeter;
    Ref<JackpotBonus> jackpots;
    SceneEvent<bool> onChanged;  // whether they are under way

    SVDRespins() {
        // The counts stop at 0, so an egg that arrives after Collect has settled them can't make
        // them negative.
        Listen("OnContentUIEvent",
               {{GOLD_ARRIVED, [this](const EventData& event) { Book(event.value.To<int64_t>()); }},
                {JACKPOT_ARRIVED, [this](const EventData&) { jackpotsInFlight = std::max(0, jackpotsInFlight - 1); }},
                {SILVER_ARRIVED, [this](const EventData&) {
                     if (silverInFlight > 0) --silverInFlight, ShowSilverNeeded();
                 }}});
    }

    Routine OnEnter() override {
        // The eggs look up where to fly under these two names: gold ones go to the win spot,
        // silver ones to the meter. Both have to be set before the first egg flies.
        SetOrCreateValue(GetAnimatorBB(), "tooltipCoinRectTransform", flow().winSpot);
        SetOrCreateValue(GetAnimatorBB(), "tooltipRectTransform", silverMeter->sceneObject);
        co_return;
    }

    Routine PlayBonus() override {
        co_await flow().Announce(SymbolAttribute::Scatter1, RESPIN_COUNT, MachineText("RESPINS"),
                                 MachineText("RESPINS_DETAIL"));
        Prepare();
        int index = 0;
        for (const Ref<Blackboard>& step : FindValue<BlackboardList>("./bonus/response/steps"))
            co_await PlayStep(step, index++);
        co_await flow().popups->ShowTotal();
    }

    void OnTurnEnd() override {
        SetPlaying(false);
        nest->Clear();
    }

private:
    // Of what the eggs that were collected are worth. Jackpots count once they are told.
    void Book(int64_t credit) {
        // Pays no more than is still owed, so the arriving eggs and the last call in Collect
        // together pay each price once. With 300 owed, an egg of 200 leaves 100. Collect books
        // those, and the egg of 100 that arrives late adds nothing.
        credit = std::min(credit, owed);
        owed -= credit;
        if (credit > 0) BonusUtils::AddBonusEarnCredit(credit);
    }

    void SetPlaying(bool isPlaying) {
        SetOrCreateValue(GetAnimatorBB(), "isRespinBonus", isPlaying);
        onChanged(isPlaying);
    }

    void Prepare() {
        const auto results = ContentBlackboardUtils::GetBonusResponseList(ContentBlackboard::Spin(), jackpotBonusId);
        // PayJackpot takes them out of this list one by one as they are claimed.
        unclaimed.assign(results.begin(), results.end());
        for (Blackboard* const jackpot : results) SetOrCreateValue(jackpot, "used", true);
        isProgressivePaid = false;
        left = RESPIN_COUNT;
        SetPlaying(true);
        MachineEvents::SendContentUIEvent("PlayBonusBGM");
        const auto leastBets = FindValue<List<int64_t>>("./game/jackpotInfo/eligibleMinBetPerJackpot");
        const auto open = std::ranges::count_if(leastBets, [bet = GetBet()](int64_t least) { return least <= bet; });
        // Counts on least bets in rising order. With 100, 200, 500 and 1000, a bet of 500 opens
        // three jackpots, so the highest index is 2. If none is open it is -1.
        SetOrCreateValue(GetAnimatorBB(), "globalMaxJPIndex", static_cast<int>(open) - 1);
        Expand(0);
        silverNeeded = BonusValue<int>("silverEggsNeeded");
        silverInFlight = jackpotsInFlight = 0;
        owed = 0;
        ShowSilverNeeded();
        flow().ShowReels(board);
        board->Fill(BLANK);
    }

    // One press hurries all that follows of a step, once its reels rest.
    Task<bool> Pause(float seconds, float least = 0) { return patience->Pause(this, seconds, least); }

    static int64_t GetBet() { return FindValue<int64_t>("./betCredit"); }

    // The first step is a gift, and costs no respin.
    Routine PlayStep(Ref<Blackboard> step, int index) {
        const bool isFirst = index == 0;
        const int before = step->GetValue<int>("initialExpandType"), after = step->GetValue<int>("finalExpandType");
        if (!isFirst) left = std::max(0, left - 1);
        ShowRespins();
        // Sets the rows with which the step begins. Those that it wins are opened by Collect.
        Expand(before);
        const std::vector<LandingEgg> eggs = ReadEggs(*step);
        const SymbolList symbols = SymbolsOf(eggs);
        // Picks the covered cells and those where an egg lies. With three open rows the covered
        // ones are rows 0 to 3. OpenRows has to be right by now, so Expand comes first.
        board->Spin([this](Cell cell) { return cell.row < RowCount - OpenRows() || nest->Has(cell); });
        if (OpenRows() == RowCount) BlankPassingSilver();
        board->SetSymbols(symbols);
        co_await board->Stop();
        // Pause and FinishFlights use patience without asking whether it is set, so neither may
        // run before the first step gets here.
        patience.emplace();
        // A cell that already has an egg keeps it. Taking a second one would drop the nest's hold
        // on the first.
        for (const LandingEgg& egg : eggs)
            if (!nest->Has(egg.cell)) nest->Take(board->SymbolAt(egg.cell), egg.cell, egg.coin);
        if (!eggs.empty()) co_await Pause(1.2f, 0.4f);
        co_await Fall(isFirst);
        // The winners of the first step stand in the bonus itself, not in the step, and they open
        // no row.
        if (isFirst) co_await Collect(ReadWinners(BonusValue<BlackboardList>("initialWinSymbolPositions")), 0);
        else co_await Collect(ReadWinners(step->GetValue<BlackboardList>("winSymbolPositions")), after - before);
        co_await Fall(isFirst);
    }

    static std::vector<LandingEgg> ReadEggs(const Blackboard& step) {
        std::vector<LandingEgg> eggs;
        for (const Ref<Blackboard>& entry : step.GetValue<BlackboardList>("eggs")) {
            const auto egg = InnerList(entry);
            eggs.push_back({{egg.at(0), egg.at(1)}, egg.at(2)});
            // The coin is an index into the values and pictures of the eggs, so one that is too
            // high stops the step before its symbols are made. Silver passes with -1.
            if (eggs.back().coin >= COIN_COUNT) throw std::out_of_range("no egg has such a coin");
        }
        return eggs;
    }

    SymbolList SymbolsOf(const std::vector<LandingEgg>& eggs) const {
        // One symbol for each reel, and each cell has a reel of its own. What no egg replaces
        // stays blank.
        SymbolList symbols = SymbolList::Empty();
        while (symbols.size() < board->machine().reels.size()) symbols.push_back(board->MakeSymbol(BLANK));
        for (const LandingEgg& egg : eggs)
            symbols[board->ReelAt(egg.cell).reelIndex] = board->MakeSymbol(egg.type(), egg.coin);
        return symbols;
    }

    // A board that can't grow any more has no use for them.
    void BlankPassingSilver() const {
        for (const auto& reel : board->machine().reels)
            reel->Visit([&](BaseSymbol& symbol) {
                // Spares the symbol at beginRow. Silver eggs that enter later blank themselves in
                // their OnEntry.
                if (symbol.row != reel->beginRow && symbol.symbolIndex() == Silver) symbol.Play("SetBlankState");
            });
    }

    Routine Fall(bool isFirst) {
        const bool isMoving = nest->Sink();
        // The eggs are already falling during the pause. Awaiting them after it keeps a hurried
        // pause from cutting the fall short.
        const Routine falling = nest->Fall(board);
        if (isMoving && isFirst) co_await Pause(1);
        co_await falling;
        if (!isMoving) co_return;
        GSManager::Play("Reel_Stop_1");
        co_await Pause(0.3f);
    }

    Routine Collect(std::vector<WinningEgg> eggs, int newRows) {
        if (eggs.empty()) co_return;
        // Ten eggs make two full rows, so each of them pays double.
        const int fullRows = static_cast<int>(eggs.size()) / ColumnCount;
        flow().title->SetText(MachineText("ROWS_PAY", {fullRows}));
        bool wasTooHigh = false;
        // The |= still makes the call after the first hit, so each jackpot egg is lowered where
        // needed. The symbols made below then take the lowered coin.
        for (const WinningEgg& egg : eggs)
            if (egg.isJackpot) wasTooHigh |= nest->At(egg.cell).ShowWinnableJackpot();
        if (wasTooHigh) co_await Pause(1.5f, 0.6f);

        Noted<int>("goldSymbolWinCollectCount").Set(0);
        Noted<bool>("canFlySymbol").Set(true);
        for (WinningEgg& egg : eggs) {
            BaseSymbol& symbol = board->Replace(egg.cell, board->MakeSymbol(egg.type, nest->At(egg.cell).GetCoin()));
            if (egg.type == Gold) {
                // Has to come before DropSymbolWin, which reads what Price writes on the symbol
                // and may start the flight at once. Price may also raise egg.coin, and PayJackpot
                // needs the raised value, hence the loop by reference.
                const int64_t price = Price(egg, *Blackboard::Of(*symbol.sceneObject), fullRows);
                if (egg.isJackpot) ++jackpotsInFlight;
                else owed += price;
            } else {
                // The sum of both stays the same until the egg arrives, so the meter doesn't count
                // it early.
                --silverNeeded, ++silverInFlight;
            }
            nest->Remove(egg.cell);
            symbol.Play("DropSymbolWin");
            co_await Pause(TIME_BETWEEN_EGGS, HURRIED_GAP);
            // A row opens when the count reaches 0 and the step still has one to give. With 2
            // needed and three silver eggs, the second opens the row and sets the count to 15, and
            // the third leaves 14. Eggs shown after that stay on their reels until FinishFlights
            // lets them go.
            if (silverNeeded > 0 || newRows < 1) continue;
            silverNeeded += SILVER_EGGS_FOR_A_ROW;
            --newRows;
            Noted<bool>("canFlySymbol").Set(false);
            burning = OpenRow(burning);
        }
        GSManager::Play("Full Row Special Symbol");
        co_await FinishFlights(eggs);
        // Covers the eggs that are still in the air when the wait ends, so the credit is complete
        // before the jackpots are told.
        Book(owed);
        silverInFlight = jackpotsInFlight = 0;
        ShowSilverNeeded();
        for (const WinningEgg& egg : eggs) board->SymbolAt(egg.cell).Play("DropResult");
        for (const WinningEgg& egg : eggs)
            if (egg.isJackpot) co_await PayJackpot(egg.jackpotIndex, egg.coin * fullRows);
        // A collection gives back all respins. A step without winners has returned above and
        // doesn't get here.
        left = RESPIN_COUNT;
        ShowRespins();
        co_await Pause(1);
    }

    // Tells the symbol what it is worth, and returns that.
    int64_t Price(WinningEgg& egg, Blackboard& symbol, int fullRows) {
        if (egg.isJackpot && egg.jackpotIndex == PROGRESSIVE && !std::exchange(isProgressivePaid, true)) {
            // The award is for all rows together, so it is divided here and multiplied again
            // later. If the egg names 1000 with two rows and the award is 2500, the coin becomes
            // 1250, which pays 2500. An award of 2000 is a whole multiple, so the coin stays 1000.
            // Only the first progressive egg of a bonus is raised.
            egg.coin = std::max(egg.coin, FindGrownAward(egg.coin) / std::max(1, fullRows));
            MachineEvents::SendMetaUIEvent("UpdateJackpotInfo");
        }
        // At a bet of 200 an egg of 2.5 bets has a pay of 500, and two full rows make its price
        // 1000.
        const double pay = egg.isJackpot ? egg.coin : egg.coin * static_cast<double>(GetBet());
        SetOrCreateValue(&symbol, "isJackpot", egg.isJackpot);
        SetOrCreateValue(&symbol, "jpIndex", egg.jackpotIndex);
        SetOrCreateValue(&symbol, "applyCoinValue", pay);
        SetOrCreateValue(&symbol, "coinMultiplier", static_cast<double>(fullRows));
        return std::llrint(pay * fullRows);
    }

    static double AwardOf(const Blackboard& jackpot) {
        return static_cast<double>(jackpot.GetValue<int64_t>("jackpotAwardAmount"));
    }
    // It is no whole multiple of the pay that the egg names.
    double FindGrownAward(double pay) const {
        for (const auto& jackpot : unclaimed)
            if (jackpot->GetValue<int>("jackpotIndex") == PROGRESSIVE && std::fmod(AwardOf(*jackpot), pay) != 0)
                return AwardOf(*jackpot);
        return 0;
    }

    // Flights are held back while the board grows.
    Routine FinishFlights(std::vector<WinningEgg> eggs) {
        constexpr double LONGEST_FLIGHTS = 4;
        if (!*Noted<bool>("canFlySymbol")) {
            // Waiting for the last burning is enough, since each one waits for the one before.
            co_await burning;
            Noted<bool>("canFlySymbol").Set(true);
            for (const WinningEgg& egg : eggs) {
                BaseSymbol& symbol = board->SymbolAt(egg.cell);
                // These flew before the row began to burn.
                if (Blackboard::Of(*symbol.sceneObject)->GetValue<bool>("_finishedFly")) continue;
                symbol.Play("RetryFly");
                co_await Pause(TIME_BETWEEN_EGGS, HURRIED_GAP);
            }
        }
        const Clock& clock = World::Current().clock;
        const double end = clock.time + LONGEST_FLIGHTS;
        // Ends when everything has arrived, when patience is over, or after four seconds. Collect
        // books the rest, so no credit hangs on a flight.
        while ((owed > 0 || silverInFlight > 0 || jackpotsInFlight > 0) && !patience->IsOver() && clock.time < end)
            co_await NextFrame();
        co_await Pause(0.5f, 0.5f);
    }

    Routine PayJackpot(int jackpotIndex, double prize) {
        MachineEvents::SendContentEvent("OnBGMSoundMute");
        co_await Seconds(0.5f);
        co_await jackpots->Present(jackpotIndex, std::llrint(prize));
        BonusUtils::AddBonusEarnCredit(std::llrint(prize));
        MachineEvents::UpdateTurnCredit(true);  // its banner has counted
        // The prize holds the multiplier already, as the award does. The small tolerance takes up
        // what dividing and multiplying by the rows may change. Erasing the entry makes a second
        // egg with the same jackpot claim another one.
        const auto won = std::ranges::find_if(unclaimed, [&](const auto& jackpot) {
            return jackpot->template GetValue<int>("jackpotIndex") == jackpotIndex &&
                   std::abs(AwardOf(*jackpot) - prize) <= 0.05;
        });
        if (won != unclaimed.end()) {
            BonusUtils::ClaimBonusV1((*won)->GetValue<std::string>("uid"));
            BonusUtils::Report(jackpotBonusId, (*won)->GetValue<int64_t>("earnCredit"));
            unclaimed.erase(won);
        }
        MachineEvents::SendContentEvent("OnBGMSoundUnMute");
    }

    void Expand(int expandType) const {
        // Types 0 to 4 stand for three to seven open rows.
        Noted<int>("respinExpandType").Set(std::clamp(expandType, 0, RowCount - FIRST_ROWS));
        Cover(static_cast<float>(OpenRows()));
        for (const auto& object : {cover->sceneObject, silverMeter->sceneObject})
            object->SetActive(OpenRows() < RowCount);
    }
    // The open rows are at the bottom, so with three of them the cover begins at 3/7 of the
    // height. OpenRow passes fractions to make it glide.
    void Cover(float openRows) const { cover->SetAnchors({0, openRows / RowCount}, {1, 1}); }

    // The dragon burns the wall away from its lowest row, once it has done so with the one before.
    Routine OpenRow(Routine before) {
        if (before.IsRunning()) co_await before;
        flow().title->SetText(MachineText("NEW_ROW"));
        silverMeter->Win();
        GSManager::Play("Dragon Burn");
        dragon->SetTrigger("Burn");
        co_await Pause(0.4f, 0.1f);
        fire->SetActive(true);
        co_await Pause(0.4f, 0.2f);
        // OpenRows is read only here, after the wait, because the burning before has raised it by
        // then. The glide moves just the cover; the new row counts from Expand on.
        co_await Glide(this, 0.8f, [this, rows = OpenRows()](float part) { Cover(static_cast<float>(rows) + part); });
        fire->SetActive(false);
        Expand(*Noted<int>("respinExpandType") + 1);
        ShowSilverNeeded();
    }

    void ShowRespins() const { flow().title->SetText(MachineText("RESPINS_LEFT", {left})); }

    // Those in flight don't count yet.
    void ShowSilverNeeded() const {
        // With 4 needed and two eggs collected, 2 + 2 still shows 4 until the first arrives. Just
        // after an egg has filled the count, 15 + 1 is held at 15. Without a row left to win the
        // count can fall below 0, and 0 is shown.
        const int missing = std::clamp(silverNeeded + silverInFlight, 0, SILVER_EGGS_FOR_A_ROW);
        silverMeter->Update(std::to_string(missing));
    }

    int left = 0, silverNeeded = 0, silverInFlight = 0, jackpotsInFlight = 0;
    // Credits of collected gold eggs that aren't booked yet, without the jackpots.
    int64_t owed = 0;
    Routine burning{};  // each waits for the one before
    std::optional<Patience> patience;
    std::vector<Ref<Blackboard>> unclaimed;  // jackpots
    bool isProgressivePaid = false;
};
DESCRIBE(SVDRespins, MachineFeature,
         FIELDS(jackpotBonusId, board, nest, cover, dragon, fire, silverMeter, jackpots, onChanged))

}

}
