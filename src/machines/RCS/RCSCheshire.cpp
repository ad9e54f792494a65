/*
 * Runs a bonus that adds coins to a spin, grows the reels by a row a level and then pays the
 * coins. OnResult notes whether the answer holds the bonus, and the hooks around the stop act on
 * that note until OnTurnEnd clears it. PlayBonus works through named steps that read the level,
 * the board and the merged reels from the feature, so their order matters. The free spins at the
 * end save coins and deck first and put them back afterwards.
 */
#include "machines/RCS/RCSCheshire.h"

#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/FreeSpins.h"
#include "slot/machine/show/WindowZoom.h"

namespace ZaruDovido::Slot::RCS {

namespace {

bool IsLink(const BaseSymbol& symbol) { return symbol.symbolIndex() == PRIZE || symbol.symbolIndex() == WILD; }

}

Blackboard& RCSCheshireFeature::result() const { return *Ref(BonusUtils::GetBonusResponse(bonusId)); }

int RCSCheshireFeature::GetFinalLevel() const {
    // Levels 1 to 4 pass, while 0 or 5 throws, because the level later indexes the table and
    // counts board rows.
    const int finalLevel = result().GetValue<int>("level");
    if (finalLevel < 1 || finalLevel > MOST_LEVEL) throw std::out_of_range("no such level");
    return finalLevel;
}

std::vector<RCSCheshireFeature::Prize> RCSCheshireFeature::GetPrizes() const {
    // Types and places are two lists matched by position: the third place takes types.at(2). Too
    // few types throw, and surplus ones are ignored.
    const auto types = result().GetValue<List<int>>("prizeSymbolTypeList");
    std::vector<Prize> prizes;
    for (const auto& place : result().GetValue<BlackboardList>("prizeSymbolRowColumnList"))
        prizes.push_back({{place->GetValue<int>("column"), place->GetValue<int>("row")}, types.at(prizes.size())});
    return prizes;
}

List<int> RCSCheshireFeature::GetRow(int ofLevel) const {
    // Levels count from 1 and the table from 0, so level 1 reads entry 0.
    return InnerList(result().GetValue<BlackboardList>("cheshireOutputTable").at(ofLevel - 1));
}

int RCSCheshireFeature::CountLinkedColumns() const {
    // With links in columns 0, 1 and 3 the count is 2: column 2 ends the run, and column 3 no
    // longer matters.
    for (int column = 0; column < COLUMNS; ++column) {
        bool hasLink = false;
        merged->machine().GetReel(column).VisitVisible([&](const BaseSymbol& symbol) { hasLink |= IsLink(symbol); });
        if (!hasLink) return column;
    }
    return COLUMNS;
}

Routine RCSCheshireFeature::Step(std::string_view controller, std::string_view action) {
    return FeatureStep::RunBeside(*this, RCSCheshireStep::NameOf(controller, action) + "Begin");
}

Routine RCSCheshireFeature::OnResult() {
    isExpected = BonusUtils::CheckBonus(bonusId);
    if (isExpected) co_await Step("Replace", "Replace");
}

Routine RCSCheshireFeature::BeforeStop() {
    if (isExpected) co_await Step("Add", "Add");
}

void RCSCheshireFeature::OnNextColumn(int column) {
    if (!isExpected) return;
    // The step started below reads the column from this note, so it must be set first. Above level
    // 0 single cells spin on the board, and the frame takes a cell instead of a whole reel.
    Noted<int>("reelIndex").Set(column);
    expectation->SetActive(true);
    Step(level > 0 ? "SplitExpectation" : "Expectation", "Expectation");
}

Routine RCSCheshireFeature::AfterStop() {
    expectation->SetActive(false);
    if (!isExpected) co_return;
    flow().reels().machine().VisitVisible([](BaseSymbol& symbol) {
        if (IsLink(symbol)) symbol.Play("Expectation");
    });
}

Routine RCSCheshireFeature::PlayBonus() {
    SetPlaying(true);
    flow().title->SetText(MachineText("CHESHIRE"));
    co_await Step("Change", "ChangeCheshire");
    co_await Step("SplitReel", "Split");
    // PlayLevel and its steps read the member level, so the loop counts with it. It ends one past
    // the final level, at 4 after three levels, and must be set back, or the deck would begin a
    // row too high.
    for (level = 1; level <= GetFinalLevel(); ++level) co_await PlayLevel();
    level = GetFinalLevel();
    co_await Step("Deck", "UpdateDeck");
    co_await Step("Merge", "Merge");
    co_await Step("ReelPosition", "SetPosition");
    co_await Step("Dimmed", "Dimmed");
    co_await Pay();
    co_await Step("INSChange", "Change");
    co_await flow().popups->ShowTotal();
    OnTurnEnd();
}

Routine RCSCheshireFeature::PlayLevel() {
    flow().title->SetText(MachineText("LEVEL", {level}));
    GSManager::Play("Whoosh");
    // The top row in view moves to 3 at level 1 and to 0 at level 4, while the end stays at 8.
    co_await Ref(board->Get<WindowZoom>())->GrowTo(MOST_LEVEL - level, MOST_LEVEL + MAIN_ROWS);
    co_await Step("UndoAndReplace", "UndoAndReplace");
    co_await Step("Spin", "Spin");
    co_await board->Stop();
    expectation->SetActive(false);
    StirNewRow();
    co_await Step("UI", "UI");
    co_await Step("Wait", "Wait");
}

// What has landed waits for the next row, if one comes.
void RCSCheshireFeature::StirNewRow() const {
    for (int column = 0; column < COLUMNS; ++column) {
        BaseSymbol& symbol = board->SymbolAt({column, MOST_LEVEL - level});
        // On the final level a wild gets neither animation, as only coins go to "Idle".
        if (level < GetFinalLevel() && IsLink(symbol)) symbol.Play("Expectation");
        else if (symbol.symbolIndex() == PRIZE) symbol.Play("Idle");
    }
}

Routine RCSCheshireFeature::Pay() {
    flow().title->SetText(MachineText("COINS_PAY"));
    for (const auto& wild : merged->FindShown(SymbolAttribute::Wild))
        if (wild->column < CountLinkedColumns()) wild->Play("Hit");
    co_await PauseUnlessPressed(this, 1);
    std::vector<Routine> payments;
    for (const auto& symbol : merged->FindShown(SymbolAttribute::Scatter2)) {
        const Ref<RCSPrizeSymbolBehaviour> prize = &RCSPrizeSymbolBehaviour::Of(*symbol);
        if (prize->coinDimmed) continue;
        symbol->Play("Hit");
        if (prize->isGold()) {
            co_await AwaitAll(this, payments);  // they belong to this bonus, not to the jackpot's
            co_await jackpot->Pay(jackpot->TakeNext());
        } else {
            payments.push_back(flow().Collect(symbol->sceneObject, prize->coinDatas.value));
            co_await PauseUnlessPressed(this, 0.3f);
        }
        symbol->Play("Still");
    }
    co_await AwaitAll(this, payments);
}

void RCSCheshireFeature::OnTurnEnd() {
    isExpected = false;
    level = 0;
    expectation->SetActive(false);
    // A spin without the bonus ends here, and so does a second call after it, since
    // SetPlaying(false) clears the note.
    if (!*Noted<bool>("isCheshire")) return;
    SetPlaying(false);
    // Both steps below work on whatever reels the flow shows, so the base reels must be back
    // first.
    flow().ShowReels(flow().baseReels);
    Step("ForceSkip", "Skip");
    Step("INSChange", "Change");
}

void RCSCheshireFeature::SetPlaying(bool isPlaying) {
    Noted<bool>("isCheshire").Set(isPlaying);
    onChanged(isPlaying);
}

DESCRIBE(RCSCheshireFeature, MachineFeature, FIELDS(board, merged, expectation, jackpot, onChanged),
         OPERATIONS(OnNextColumn))
DESCRIBE(RCSCheshireStep, FeatureStep)

namespace {

// Afterwards the reels show again what has won them, with the same coins.
class RCSFreeSpins : public FreeSpins {
    OBJECT(RCSFreeSpins)

    Routine PlayBonus() override {
        // The types have to be saved while the coins that won the free spins are still on the
        // reels.
        co_await FeatureStep::RunBeside(*this, "CheshireSaveController_SaveBegin");
        const List<SymbolList> deck = flow().reels().data().deck->deck;
        co_await FreeSpins::PlayBonus();
        flow().reels().SetDeck(deck);
        flow().reels().ShowDeck();
        // Loading goes through the coins on show, so the old deck must be shown before it.
        co_await FeatureStep::RunBeside(*this, "CheshireLoadController_LoadBegin");
    }
};
DESCRIBE(RCSFreeSpins, FreeSpins)

}

}
