/*
 * Plays a bonus of several boards, each reached by collecting symbols over the spins of the one
 * before. RHKRichHitGame runs the turn: it activates the ladder, plays the spins from the answer
 * one by one and has the controller collect what landed. When CollectSymbols reports a new board,
 * RefreshSpinInfo must follow to show it and renew the spins. The step lives in a blackboard
 * variable, the credits and the collected count in the controller. Activating the ladder during a
 * turn resets them, so it stays active until the winnings are collected.
 */
#include "blackboard/ContentBlackboard.h"
#include "blackboard/ContentBlackboardUtils.h"
#include "core/objects/RedoDororSceneObject.h"
#include "core/text/FormatUtility.h"
#include "machines/ladder/RHKPrize.h"
#include "slot/engine/records/Credits.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot::RHK {  // ladder

using namespace BlackboardUtils;
using namespace MachineEvents;

namespace {

constexpr int JACKPOT_BONUS_ID = 22801, GRAND_JACKPOT_INDEX = 4, PLAIN_SYMBOL_INDEX = 7, BONUS_SYMBOL_INDEX = 9,
              VALUE_SYMBOL_INDEX = 11;

// The ladder of boards, set up whenever it appears in a turn. Collected symbols climb it, and the prizes of value
// symbols go to all boards above the current one. The last board is the grand jackpot.
class RHKBonusGameController : public Component {
    OBJECT(RHKBonusGameController)

    Ref<SceneObject> board;  // the template; its copies stand beside it
    Ref<SceneObject> coverForResultPopup;
    Ref<FlightPool> flyingObjPool;
    Ref<Picture> spinPicture;
    Ref<Meter> spinCount, collectCount;
    Ref<Label> spinCaption;
    Ref<SceneObject> goal;   // with a label that tells what the current board asks for
    Ref<SceneObject> climb;  // with one that tells what a new board pays
    Ref<ReelWindow> slotMachine;
    float collectWaitDelay = 0.5f, extraPrizeUpWaitDelay = 0.15f;

    // The length of the prize list decides how many boards there are, and boards[0] is the lowest.
    // The last entry only makes room for the grand board, whose credit comes from GetGrandCredit
    // instead.
    void OnCreate() override {
        collectThresholdPerStep = FindValue<List<int>>("./game/bonusGameCollectThresholdList");
        multiplierPerStep = FindValue<List<int64_t>>("./game/bonusGamePrizePerStep");
        while (boards.size() < multiplierPerStep.size()) {
            SceneObject& made = RedoDororSceneObject::ShowCopy(*board);
            made.SetIndex(0);
            boards.push_back({made.GetBelow<Animator>(), made.GetBelow<Label>()});
        }
    }

    // Runs whenever the object is switched on, which is how PlayBonus gets a fresh ladder. Without
    // a turn nothing is reset.
    void OnEnable() override {
        if (!ContentBlackboard::Turn()) return;
        accumulatedCollectCount = 0;
        currentBonusStep().Set(0);
        coverForResultPopup->SetActive(false);
        climb->SetActive(false);
        // With a total bet of 1000 and multipliers 5, 10 and 0, the first two boards show 5,000
        // and 10,000, and the third shows the grand credit.
        for (size_t i = 0; i < boards.size(); ++i)
            SetCredit(boards[i], i + 1 < boards.size() ? multiplierPerStep[i] * FindValue<int64_t>("./totalBetCredit")
                                                       : GetGrandCredit());
    }

    bool IsOnLastBoard() const { return *currentBonusStep() + 1 >= std::ssize(boards); }

    // Whether they have reached the next board, which is then the current one.
    Task<bool> CollectSymbols() {
        // GetMissing is 0 on the last board, so without this check the step would be moved past
        // the end of the boards.
        if (IsOnLastBoard()) throw std::out_of_range("the answer has spins beyond the last board");
        std::vector<Routine> flights;
        const Patience patience;
        const std::vector<Ref<BaseSymbol>> collectibles = FindCollectibles();
        int number = 0;
        for (size_t i = 0; i < collectibles.size(); ++i) {
            const Ref<BaseSymbol>& symbol = collectibles[i];
            // Read before the symbol is counted. Once nothing is missing, value symbols still pay,
            // but others are passed over.
            const bool isValue = symbol->symbolIndex() == VALUE_SYMBOL_INDEX, isMissed = GetMissing() > 0;
            if (!isMissed && !isValue) continue;
            symbol->Play("Win");
            // From the fifth symbol on the sound stays the same, so a sixth plays number 5 again.
            GSManager::Play(fmt::format("Symbol Collect {}", std::min(++number, COLLECT_SOUNDS)));
            // Not awaited here, so prizes travel while the next symbols are collected. The step
            // doesn't change during the loop, so each flight of this spin heads for the same
            // board.
            if (isValue) flights.push_back(AddExtraPrizeToBoards(symbol, *currentBonusStep() + 1, patience));
            // Adds 1 or 0. Symbols beyond the goal add nothing, so the count stops exactly at the
            // threshold.
            accumulatedCollectCount += isMissed;
            collectCount->Update(std::to_string(GetMissing()));
            co_await patience.Pause(this, collectWaitDelay, 0.1f);
            // Only the symbol that completes the goal gets past this condition. The loop then goes
            // on, and a late value symbol is lit again when its turn comes.
            if (isMissed && GetMissing() == 0) DimLateOnes(std::span(collectibles).subspan(i + 1));
        }
        // The prizes must have arrived before the step changes, since the climb and the result
        // copy the text of the new board.
        co_await AwaitAll(this, flights);
        const bool isUnlocked = GetMissing() == 0;
        if (isUnlocked) currentBonusStep().Set(*currentBonusStep() + 1);
        co_return isUnlocked;
    }

    void CountSpin() { ShowSpinCount(remainSpinCount - 1); }
    // Each board brings the same spins anew.
    Routine RefreshSpinInfo() {
        const int step = *currentBonusStep(), spins = BonusValue<int>("initialSpinCount");
        if (step > 0) {
            boards[step - 1].animator->SetTrigger("Disappear");
            GSManager::Play("Jackpot Upgrade");
            // Not awaited, so the announcement stays up while the steps below go on.
            ShowClimb();
        }
        boards.at(step).animator->SetTrigger("Win");
        collectCount->Update(std::to_string(GetMissing()));
        Ref(goal->GetBelow<Label>(true))->SetText(MachineText("GOAL", {GetMissing()}));
        goal->SetActive(!IsOnLastBoard());
        if (step > 0 && !IsOnLastBoard())
            co_await flyingObjPool->Fly(CurrentBoard(), spinCount->sceneObject, fmt::format("+{}", spins), spinPicture);
        // Set after the flight, so that the number changes when the new spins arrive. The last
        // board has none.
        ShowSpinCount(IsOnLastBoard() ? 0 : spins);
    }

    void ShowResult() const {
        const Board& won = boards.at(*currentBonusStep());
        Ref(coverForResultPopup->Find("Credit")->Get<Label>())->SetText(won.text->GetText());
        coverForResultPopup->SetActive(true);
        goal->SetActive(false);
        GSManager::Play("Result Popup");
        won.animator->SetTrigger("Result");
    }
    void CloseResult() const {
        // PlayBonus calls this even if the popup has been closed already, and the button sound
        // must not play twice.
        if (!IsResultShown()) return;
        GSManager::Play("UI_Button");
        coverForResultPopup->SetActive(false);
    }
    bool IsResultShown() const { return coverForResultPopup->IsActive(); }
    Ref<SceneObject> CurrentBoard() const { return boards.at(*currentBonusStep()).animator->sceneObject; }

private:
    static constexpr int GRAND_BASE_PAY = 750, COLLECT_SOUNDS = 5;

    struct Board {
        Ref<Animator> animator;
        Ref<Label> text;
        // The number behind the label, kept so that later prizes can be added to it.
        int64_t credit = 0;
    };

    static VariableOf<int> currentBonusStep() { return GetOrCreateVariable<int>("./currentBonusStep"); }
    static void SetCredit(Board& shown, int64_t credit) {
        shown.text->SetText(FormatUtility::CommaNumberFormat(shown.credit = credit));
    }

    // What it will pay if this bonus wins it, else what it is worth at this bet.
    static int64_t GetGrandCredit() {
        // A grand jackpot in this spin's answer has a fixed amount, which goes before the
        // estimates below.
        for (const Blackboard* const won :
             ContentBlackboardUtils::GetBonusResponseList(ContentBlackboard::Spin(), JACKPOT_BONUS_ID))
            if (won->GetValue<int>("jackpotIndex") == GRAND_JACKPOT_INDEX) return won->GetValue<int64_t>("earnCredit");
        const int64_t bet = FindValue<int64_t>("./betCredit");
        // Below the minimum bet for this jackpot the board is worth a fixed multiple: a bet of 200
        // gives 200 * 750 = 150,000.
        if (bet < FindValue<List<int64_t>>("./game/jackpotInfo/eligibleMinBetPerJackpot").at(GRAND_JACKPOT_INDEX))
            return bet * GRAND_BASE_PAY;
        const int64_t worth = FindValue<int64_t>(fmt::format("./jackpotList/{}/prev", GRAND_JACKPOT_INDEX));
        const auto baseBet = FindValue<int64_t>("./game/jackpotInfo/baseBet");
        // A worth of 1,000,000 at a base bet of 100 becomes 2,500,000 at a bet of 250. The 1.0
        // keeps the fraction of 2.5, and a base bet of 0 gives 0 instead of a division by it.
        return baseBet == 0 ? 0 : MultiplyCredit(worth, 1.0 * bet / baseBet);
    }

    Routine ShowClimb() {
        Ref(climb->GetBelow<Label>(true))->SetText(boards.at(*currentBonusStep()).text->GetText());
        climb->SetActive(true);
        co_await PauseUnlessPressed(this, 1.8f);
        climb->SetActive(false);
    }

    int GetMissing() const {
        // Each entry is the total needed to reach the board of that index. With 0, 4 and 9, step 0
        // asks for 4, and once those are in, step 1 asks for 9 - 4 = 5.
        return IsOnLastBoard() ? 0 : collectThresholdPerStep.at(*currentBonusStep() + 1) - accumulatedCollectCount;
    }

    std::vector<Ref<BaseSymbol>> FindCollectibles() const {
        std::vector<Ref<BaseSymbol>> found;
        slotMachine->machine().VisitVisible([&](BaseSymbol& symbol) {
            if (symbol.symbolIndex() >= BONUS_SYMBOL_INDEX) found.emplace_back(&symbol);
        });
        return found;
    }

    // They don't count for the board after the next. Values still go to the ladder.
    static void DimLateOnes(std::span<const Ref<BaseSymbol>> late) {
        for (const auto& symbol : late) symbol->Play("Dim");
        if (std::ranges::any_of(late, [](const auto& symbol) { return symbol->symbolIndex() == BONUS_SYMBOL_INDEX; }))
            GSManager::Play("Rich Hits Overcollect");
    }

    // The arguments are taken by value because the routine goes on after the loop pass that
    // started it, when references to that pass's locals would dangle.
    Routine AddExtraPrizeToBoards(Ref<BaseSymbol> symbol, size_t nextStep, Patience patience) {
        const Value* const tenths = symbol->symbolInfo->customData.Find("index");
        // Tenths of 25 at a bet of 1000 add 2,500. Without an index the prize is 0, and the flight
        // still runs.
        const int64_t addedCredit = PrizeOf(tenths ? tenths->To<int>() : 0);
        GSManager::Play("Collect Fly");
        co_await flyingObjPool->Fly(symbol->sceneObject, boards[nextStep].text->sceneObject,
                                    FormatUtility::SimpleNumberFormat(addedCredit), nullptr, patience, "Collect Land");
        // With five boards and step 1 current, boards 2, 3 and 4 each gain the full prize, the
        // grand one included. The credit is read just as it is raised, so overlapping flights add
        // up.
        for (size_t i = nextStep; i < boards.size(); ++i) {
            SetCredit(boards[i], boards[i].credit + addedCredit);
            boards[i].animator->SetTrigger("Collect");
            co_await patience.Pause(this, extraPrizeUpWaitDelay);
        }
    }

    void ShowSpinCount(int count) {
        spinCount->Update(std::to_string(remainSpinCount = std::max(0, count)));
        spinCaption->SetText(MachineText("SPINS_LEFT", {remainSpinCount}));
    }

    List<int> collectThresholdPerStep;  // counted from the start of the bonus
    List<int64_t> multiplierPerStep;
    std::vector<Board> boards;
    int remainSpinCount = 0, accumulatedCollectCount = 0;
};
DESCRIBE(RHKBonusGameController, Component,
         FIELDS(board, coverForResultPopup, flyingObjPool, spinPicture, spinCount, collectCount, spinCaption, goal,
                climb, slotMachine, collectWaitDelay, extraPrizeUpWaitDelay),
         OPERATIONS(CloseResult))

// Counts the rich hits of the base game, and plays the spins of the ladder.
class RHKRichHitGame : public MachineFeature {
    OBJECT(RHKRichHitGame)

    Ref<RHKBonusGameController> ladder;

    Routine BeforeSpin() override {
        SendContentEvent("InitRichHitCollectCount");
        // Symbols read this as they enter, to decide whether they draw a tail, so it is set before
        // the spin.
        Noted<bool>("turnTailOnSymbol").Set(ContentBlackboard::Bonus() != nullptr);
        co_return;
    }
    Routine BeforeStop() override {
        // Cleared before the watch starts, so that a press during an earlier spin doesn't change
        // the landing sounds of this one.
        Noted<bool>("isBonusSpinSkipped").Set(false);
        if (ContentBlackboard::Bonus()) skipWatch = NoteSkip();
        co_return;
    }
    Routine AfterStop() override {
        skipWatch.Stop();
        flow().reels().machine().VisitVisible([](BaseSymbol& symbol) { symbol.Play("SkipStopEffect"); });
        co_return;
    }

    Routine PlayBonus() override {
        co_await flow().Announce(SymbolAttribute::Scatter1, BonusValue<int>("initialSpinCount"), MachineText("LADDER"),
                                 MachineText("LADDER_DETAIL"));
        SendContentUIEvent("PlayBonusBGM");
        flow().ShowReels(ladder->slotMachine);
        // Must come before HideHits, which replaces only what stands there at that moment.
        ladder->slotMachine->machine().Shuffle();
        HideHits();
        // This runs the controller's OnEnable, which sets the step and the credits that
        // RefreshSpinInfo then shows.
        ladder->sceneObject->SetActive(true);
        co_await ladder->RefreshSpinInfo();
        co_await PauseUnlessPressed(this, 1);
        for (const Ref<Blackboard>& spin : BonusValue<BlackboardList>("ladderSpins")) co_await PlayLadderSpin(spin);

        ladder->ShowResult();
        co_await AwaitReader(this, [&] { return !ladder->IsResultShown(); }, RESULT_SECONDS);
        ladder->CloseResult();
        // The amount comes from the answer, not from the credit on the board. The ladder is hidden
        // only afterwards, as its current board is the starting point here.
        co_await flow().Collect(ladder->CurrentBoard(), BonusValue<int64_t>("earnCredit"));
        SendContentUIEvent("StopBonusBGM");
        OnTurnEnd();
        flow().ShowReels(flow().baseReels);
    }
    void OnTurnEnd() override {
        skipWatch.Stop();
        ladder->sceneObject->SetActive(false);
    }

private:
    static constexpr float RESULT_SECONDS = 12;

    // What stands there before the first spin counts for nothing.
    void HideHits() const {
        const ReelWindow& reels = *ladder->slotMachine;
        reels.machine().VisitVisible([&](const BaseSymbol& symbol) {
            if (SymbolTable::Current().Of(symbol.symbolIndex()).lands)
                reels.Replace({symbol.column, symbol.row}, reels.MakeSymbol(PLAIN_SYMBOL_INDEX));
        });
    }

    Routine NoteSkip() {
        co_await NextEvent(this, SPIN_BUTTON, SPIN_BUTTON);
        Noted<bool>("isBonusSpinSkipped").Set(true);
    }

    Routine PlayLadderSpin(Ref<Blackboard> spin) {
        ladder->CountSpin();
        co_await flow().PlaySpin(spin, 1);
        co_await PauseUnlessPressed(this, 0.5f);
        if (!co_await ladder->CollectSymbols()) co_return;
        co_await ladder->RefreshSpinInfo();
        co_await PauseUnlessPressed(this, 1.5f);
    }

    SoleRoutine skipWatch;
};
DESCRIBE(RHKRichHitGame, MachineFeature, FIELDS(ladder))

}

}
