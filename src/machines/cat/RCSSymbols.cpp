/*
 * Gives the coin, wild and scatter symbols of the cat machine their looks, landing sounds and win
 * effects. A coin takes its type on entry, from the symbol's custom data or by a draw for its
 * column, and ForceGiveCoin then redraws text, sprite and plate from that type whenever something
 * changes. The coins share one static column number, which keeps a whole reel from sounding once
 * per coin. The "isCheshire" note switches sprites, sounds and the border of wins.
 */
#include "machines/cat/RCSSymbols.h"

#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"

namespace ZaruDovido::Slot::RCS {  // cat

namespace {

bool IsCheshireFeature() { return *Noted<bool>("isCheshire"); }

}

Coin RCSCoinController::OfType(int type) {
    // With a bet of 2000, type 50 is worth 50 * (2000 / 100) = 1000.
    return {type, type * (BlackboardUtils::FindValue<int64_t>("./betCredit") / 100)};
}

Coin RCSCoinController::ApplyRandomCoin(int currentColumn) {
    static constexpr int coinTypes[COIN_TYPE_COUNT] = {-5, -4, -3, -2, -1, 1000, 500, 400, 300, 200, 150, 100, 50};
    // The drawn index is a position in this table, so its order and length must stay in step with
    // DrawCoinIndex.
    return OfType(coinTypes[DrawCoinIndex(currentColumn)]);
}

RCSPrizeSymbolBehaviour& RCSPrizeSymbolBehaviour::Of(const BaseSymbol& symbol) {
    // Expects a symbol that has this behaviour below its object; IsGoldCheshireInColumn therefore
    // tests for PRIZE first.
    return *Ref(symbol.sceneObject->GetBelow<RCSPrizeSymbolBehaviour>());
}

void RCSPrizeSymbolBehaviour::OnEntry() {
    coinDatas = FindCustomData("index") ? RCSCoinController::OfType(CustomNumber("index"))
                                        : RCSCoinController::ApplyRandomCoin(symbol().column);
    coinDimmed = false;
    // Shared by the coins, so an entering coin lets the columns sound anew.
    lastSoundColumn = -1;
    ShowPicture(true);
    ForceGiveCoin();
}

void RCSPrizeSymbolBehaviour::ShowWorth() {
    // Keeps the type and works out its value again from the present bet.
    coinDatas = RCSCoinController::OfType(coinDatas.type);
    ForceGiveCoin();
}

void RCSPrizeSymbolBehaviour::ForceGiveCoin() {
    look().text->SetText(coinDatas.GetText());
    SetSprite(IsCheshireFeature() ? 1 : 0);
    // Dimming goes before gold and pink, so a jackpot coin that is dimmed turns grey too.
    plate->color = coinDimmed ? Color{0.3f, 0.3f, 0.35f} : isGold() ? gold : pink;
    FitPlate();
}

void RCSPrizeSymbolBehaviour::FitPlate() const {
    constexpr float MARGIN = 8;
    // The anchor's scale is divided out: a cell 200 wide at scale 0.5 gives 400 - 8 = 392.
    plate->size.x = symbol().reel->cellSize().x / symbol().anchor().transform.scale.x - MARGIN;
}

void RCSPrizeSymbolBehaviour::ForceSkip() {
    ForceGiveCoin();
    LandingSymbolBehaviour::ForceSkip();
}

void RCSPrizeSymbolBehaviour::Change() {
    ForceGiveCoin();
    Show({.picture = false, .effect = LANDING});
}

void RCSPrizeSymbolBehaviour::CoinDimmed() {
    coinDimmed = true;
    ForceGiveCoin();
    Show({.picture = true, .dimmed = true});
}

// On whole reels each sounds once, and for gold if it has any.
void RCSPrizeSymbolBehaviour::OnStopEffect() {
    LandingSymbolBehaviour::OnStopEffect();
    if (IsCheshireFeature()) return GSManager::Play(isGold() ? "BG Jackpot Land" : "BG Cheshire Land");
    // Leaves before lastSoundColumn is touched, so that the gold coin of this column can still
    // sound.
    if (!isGold() && IsGoldCheshireInColumn()) return;
    // Of two pink coins in column 2, the first finds another number here and sounds, the second
    // finds 2 and stays silent.
    if (std::exchange(lastSoundColumn, symbol().column) != symbol().column)
        GSManager::Play(isGold() ? "Jackpot Land" : "Cheshire Land");
}

bool RCSPrizeSymbolBehaviour::IsGoldCheshireInColumn() const {
    bool isFound = false;
    symbol().reel->VisitVisible(
        [&](const BaseSymbol& each) { isFound |= each.symbolIndex() == PRIZE && Of(each).isGold(); });
    return isFound;
}

DESCRIBE(RCSPrizeSymbolBehaviour, LandingSymbolBehaviour, FIELDS(plate, pink, gold),
         OPERATIONS(Change, Expectation, Hit, Still, Idle, ForceGiveCoin, ForceSkip, CoinDimmed))

namespace {

class RCSWildSymbolBehaviour : public LandingSymbolBehaviour {
    OBJECT(RCSWildSymbolBehaviour)

    void Expectation() { ShowAfterLanding({.picture = false, .effect = WAITING}); }
    void Hit() { Show({.picture = false, .effect = WINNING}); }

protected:
    void OnStopEffect() override {
        LandingSymbolBehaviour::OnStopEffect();
        if (IsCheshireFeature()) GSManager::Play("Wild Land");
    }
    void OnWin() override { Show({.picture = false, .effect = WINNING, .border = !IsCheshireFeature()}); }
};
DESCRIBE(RCSWildSymbolBehaviour, LandingSymbolBehaviour, OPERATIONS(Expectation, Hit))

class RCSScatterSymbolBehaviour : public LandingSymbolBehaviour {
    OBJECT(RCSScatterSymbolBehaviour)

    void Expectation() { ShowAfterLanding({.picture = false, .effect = WAITING}); }

protected:
    void OnWin() override { Show({.picture = false, .effect = WINNING}); }
};
DESCRIBE(RCSScatterSymbolBehaviour, LandingSymbolBehaviour, OPERATIONS(Expectation))

}

}
