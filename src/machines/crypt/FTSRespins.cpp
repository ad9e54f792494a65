/*
 * Runs the crypt feature from the landing of wilds to the payment. After each stop AfterStop flies
 * the wilds to their crypts, and one that triggers opens its side. PlayBonus then plays the
 * respins on a board of its own, lets each side show and pay its prizes into its crypt, and
 * empties the crypts. The symbols learn the game type and the current side through noted values
 * and take their prizes from custom data, so these must be set before an animation is played on
 * them.
 */
#include "blackboard/ContentBlackboard.h"
#include "machines/crypt/FTSCrypts.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/WindowGroup.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot::FTS {  // crypt

namespace {

constexpr int STICKY_WILD = 11, BLANK = 12;  // symbols
// Cell 7 is thus row 2, column 1. RESPIN_COUNT is both the number at the start and what each new
// wild restores.
constexpr int BOARD_COLUMNS = 3, RESPIN_COUNT = 3;
constexpr float HURRIED_GAP = 0.08f;  // between wilds, once the player has pressed

// Wilds fly to their crypts, until one opens its side for respins. Cells are numbered row by row.
class FTSRespins : public MachineFeature {
    OBJECT(FTSRespins)

    Ref<FTSCryptBehaviour> crypts;
    Ref<WindowGroup> rows;  // of the board, each a slot machine
    std::vector<Ref<SceneObject>> bigIcons;
    Ref<FlightPool> wildFlights, boostFlights, winFlights;
    Ref<JackpotBonus> jackpot;

    Routine OnEnter() override {
        crypts->ShowKeptCounts();
        co_return;
    }

    // Only a wild that opens a crypt is waited for.
    Routine AfterStop() override {
        if (ContentBlackboard::Bonus()) co_return;
        // Null when this spin has not won the bonus; then no wild opens anything.
        const Blackboard* const result = BonusUtils::GetBonusResponse(bonusId);
        const auto wilds = flow().reels().FindShown(SymbolAttribute::Wild);
        std::vector<Routine> flights;
        for (auto wild = wilds.begin(); wild != wilds.end(); ++wild) {
            const int side = (*wild)->symbolIndex();
            // Several wilds of one side may land, but the crypt has to open after the others of
            // that side have set off. For sides 0, 1, 0 and a win of type 0, only the third opens.
            const bool isLast =
                std::none_of(wild + 1, wilds.end(), [&](const auto& each) { return each->symbolIndex() == side; });
            const bool opens = isLast && result && IsSideOpened(result->GetValue<int>("initialType"), side);
            flights.push_back(FlyWild((*wild)->sceneObject, side, opens));
        }
        if (!result) co_return;
        // With a bonus to come, the flights must have landed, as the crypt opens at the end of
        // one.
        co_await AwaitAll(this, flights);
        co_await PauseUnlessPressed(this, 1);
    }

    Routine PlayBonus() override {
        respinType = BonusValue<int>("initialType");
        // Checked before isPlaying is set, so a bad type leaves nothing for OnTurnEnd to undo.
        if (respinType < 0 || respinType > BOTH_FEATURE_INDEX) throw std::out_of_range("no such side");
        isPlaying = true;
        co_await flow().Announce(SymbolAttribute::Wild, RESPIN_COUNT,
                                 MachineText(fmt::format("RESPINS_{}", respinType)), MachineText("RESPINS_DETAIL"));
        // The wild symbols look at this when they stop, to sound and act as on the respin board.
        // OnTurnEnd sets it back.
        Noted<int>("gameType").Set(RESPIN_GAME_TYPE);
        rows->Show();
        rows->Fill(BLANK);
        held.clear();
        respinsLeft = RESPIN_COUNT;
        for (const Ref<Blackboard>& respin : BonusValue<BlackboardList>("respinList")) co_await Respin(respin);
        // Sent with the type as it is now: if the other side has opened meanwhile it is 2, and
        // both icons react.
        MachineEvents::SendContentUIEvent("RespinBonusFinish", respinType);
        for (const Ref<Blackboard>& side : BonusValue<BlackboardList>("sideList")) co_await PlaySide(side);
        co_await EmptyCrypts();
    }

    void OnTurnEnd() override {
        // Runs once for each bonus. EmptyCrypts calls it as soon as the payment is done, and the
        // call at the end of the turn then finds the flag down, as it does after a turn without
        // respins.
        if (!std::exchange(isPlaying, false)) return;
        Noted<int>("gameType").Set(0);
        rows->Hide();
        // Puts the stars back in place of the cash, from the counts kept for the bet.
        crypts->ShowKeptCounts();
    }

private:
    Ref<SceneObject> CryptOf(int side) const { return crypts->crypts.at(side)->sceneObject; }
    static Ref<Picture> PictureOf(int side) { return SymbolTable::Current().GetSprite(side, 0); }

    // The choice of a bet calls it back, even of the same one: then the crypts show all that is kept, with this one.
    Routine FlyWild(Ref<SceneObject> from, int side, bool opens) {
        // Must be made before the flight, to hear a choice that falls within it. If the kept count
        // with this wild is 5, the crypts already show 5 by then, and adding it on landing would
        // make 6.
        const EventWatch choice(MachineEvents::SendCreditEvent.name, "UpdatedTotalBetCredit");
        co_await wildFlights->Fly(from, CryptOf(side), {}, PictureOf(side));
        if (opens) crypts->Open(side);
        else if (!choice.heard) crypts->AddWild(side);
    }

    BaseSymbol& WildAt(int cell) const {
        // Every row is a machine of its own with one visible line: the quotient picks the machine,
        // the remainder its column, and the row within is 0.
        return rows->windows.at(cell / BOARD_COLUMNS)->SymbolAt({cell % BOARD_COLUMNS, 0});
    }
    BaseSymbol& WildOf(const Ref<Blackboard>& entry) const { return WildAt(entry->GetValue<int>("cell")); }
    void ShowRespinsLeft(int count) { flow().title->SetText(MachineText("RESPINS_LEFT", {respinsLeft = count})); }

    Routine Respin(Ref<Blackboard> respin) {
        const auto cells = respin->GetValue<List<int>>("cells");
        // Counted down as the spin starts and never below 0: 3 becomes 2, and a new wild below
        // brings it back to 3.
        ShowRespinsLeft(std::max(0, respinsLeft - 1));
        std::vector<WindowGroup::Landing> wilds;
        for (const int cell : cells) wilds.push_back({cell / BOARD_COLUMNS, {cell % BOARD_COLUMNS, 0}, STICKY_WILD});
        // The function tells which cells already have a wild. The new ones are added to the held
        // cells only after the landing, or they would count as held while they are still to land.
        co_await rows->Respin(static_cast<int>(rows->windows.size()), wilds, BLANK, [this](int row, Cell cell) {
            return std::ranges::count(held, row * BOARD_COLUMNS + cell.column) > 0;
        });
        co_await PauseUnlessPressed(this, 0.35f);
        for (const int cell : cells) {
            WildAt(cell).Play("ShowSticky");
            held.push_back(cell);
        }
        if (!cells.empty()) {
            MachineEvents::SendContentUIEvent("AddWildsToPanel", static_cast<int>(cells.size()));
            ShowRespinsLeft(RESPIN_COUNT);
            co_await PauseUnlessPressed(this, 0.5f);
        }
        // Once both sides are open there is nothing left to open, and the sum in OpenOtherSide
        // would no longer give a side.
        if (respin->GetValue<bool>("isRetrigger") && respinType != BOTH_FEATURE_INDEX) co_await OpenOtherSide();
    }

    Routine OpenOtherSide() {
        // Takes the old side and marks both as open in one step: side 0 gives 1, and side 1 gives
        // 0. From here on the payment covers both crypts.
        const int side = 1 - std::exchange(respinType, BOTH_FEATURE_INDEX);
        flow().title->SetText(MachineText("RESPINS_2"));
        GSManager::Play("Whoosh");
        co_await FlyWild(rows->surroundings, side, true);
        // Sent after the flight, so the icon unlocks when the crypt is already open.
        MachineEvents::SendContentUIEvent("OnRespinRetrigger", side);
        co_await PauseUnlessPressed(this, 1.5f);
    }

    // Each wild shows its prize for that side, some get more, and all pay. One press hurries all of it.
    Routine PlaySide(Ref<Blackboard> entry) {
        const int side = entry->GetValue<int>("side");
        const Ref<SceneObject> icon = bigIcons.at(side);
        const auto prizes = entry->GetValue<BlackboardList>("prizeList");
        // The symbols read the side from here in each of their operations, so it has to be set
        // before the first Play.
        Noted<int>("currentSide").Set(side);
        flow().title->SetText(MachineText(fmt::format("PRIZES_{}", side)));
        // One for the whole side, handed on to the payments too, so that a press carries over into
        // the later steps.
        const Patience patience;
        co_await patience.Pause(this, 0.6f);
        for (const Ref<Blackboard>& prize : prizes) {
            // Play passes nothing but a name, so the symbol finds its prize here and it must be in
            // place first.
            WildOf(prize).symbolInfo->customData["prizeBB"] = prize;
            WildOf(prize).Play("ShowSidePrize");
            co_await patience.Pause(this, 0.3f, HURRIED_GAP);
        }
        for (const Ref<Blackboard>& boost : entry->GetValue<BlackboardList>("boostList")) {
            MachineEvents::SendContentUIEvent("OnRespinBoost", side);
            co_await boostFlights->Fly(icon, WildOf(boost).sceneObject, "+", PictureOf(side), patience);
            WildOf(boost).symbolInfo->customData["boostPrize"] = boost->GetValue<double>("boostPrize");
            WildOf(boost).Play("UpdateCoins");
        }
        co_await patience.Pause(this, 0.6f, 0.3f);
        // Only after the boosts: whether a character turns into coins or a jackpot depends on the
        // coins it has got by then.
        for (const Ref<Blackboard>& prize : prizes) WildOf(prize).Play("ConvertCharacter");
        co_await PayPrizes(prizes, side, patience);
    }

    Routine PayPrizes(BlackboardList prizes, int side, Patience patience) {
        std::vector<Routine> payments;
        for (const Ref<Blackboard>& prize : prizes) {
            const int64_t credit = prize->GetValue<int64_t>("credit");
            WildOf(prize).Play("WinPrize");
            if (prize->GetValue<bool>("isJackpot"))
                co_await jackpot->Present(prize->GetValue<int>("jackpotIndex"), credit);
            payments.push_back(FlyCoins(WildOf(prize).sceneObject, side, credit));
            co_await patience.Pause(this, 0.35f, HURRIED_GAP);
            WildOf(prize).Play("LockSticky");
        }
        // The crypt's sum grows as the flights land, so it is complete only after the last of
        // them. EmptyCrypts relies on that.
        co_await AwaitAll(this, payments);
    }

    Routine FlyCoins(Ref<SceneObject> from, int side, int64_t credit) {
        GSManager::Play("Credit Fly");
        co_await winFlights->Fly(from, CryptOf(side), MachineText("CASH_VALUE", {credit}));
        crypts->AddCoins(side, credit);
    }

    Routine EmptyCrypts() {
        for (int side = 0; side < SIDE_COUNT; ++side)
            if (IsSideOpened(respinType, side)) crypts->Reward(side);
        co_await PauseUnlessPressed(this, 1.2f);
        std::vector<Routine> payments;
        // Both open crypts pay at the same time, each with the sum gathered since it was opened.
        for (int side = 0; side < SIDE_COUNT; ++side)
            if (IsSideOpened(respinType, side))
                payments.push_back(flow().Collect(CryptOf(side), crypts->GetCoins(side)));
        co_await AwaitAll(this, payments);
        MachineEvents::SendContentUIEvent("RespinBonusOutro");
        co_await flow().TellTotal();
        for (int side = 0; side < SIDE_COUNT; ++side)
            if (IsSideOpened(respinType, side)) crypts->Reset(side);
        // Closes the board now rather than at the end of the turn.
        OnTurnEnd();
    }

    bool isPlaying = false;
    // The type starts as the side that opened first and becomes 2 when the other joins.
    int respinType = 0, respinsLeft = 0;
    // Cells with a wild, which stay through the respins and are cleared when a bonus starts.
    std::vector<int> held;
};
DESCRIBE(FTSRespins, MachineFeature, FIELDS(crypts, rows, bigIcons, wildFlights, boostFlights, winFlights, jackpot))

}

}
