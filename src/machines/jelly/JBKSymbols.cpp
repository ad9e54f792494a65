/*
 * Decides what the symbols of this machine show and how they land. On entry a symbol shows its
 * worth, which is read from its custom data or drawn by weight from a table of the game and then
 * kept there. The functions above turn such a value into credits, and the features use the same
 * ones, so the number on a symbol and the amount paid agree. Symbols of the respins also share
 * noted values with the feature that spins them: whether the player hurries, whether a candy has
 * landed yet, and the sum that a pot displays.
 */
#include "machines/jelly/JBKSymbols.h"

#include "machines/common/PrizeCoins.h"
#include "slot/machine/Answers.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::JBK {  // jelly

using BlackboardUtils::FindValue;

int64_t CreditOfPrize(int prize) {
    const int64_t wager = FindValue<int64_t>("./game/baseWager");
    // Finds the credit of one unit first and then multiplies: a bet of 1000 at a wager of 50 makes
    // 20 a unit, so a prize of 5 is 100. A wager of 0 gives 0 instead of a division by zero.
    return wager == 0 ? 0 : FindValue<int64_t>("./betCredit") / wager * prize;
}

int GetPrize(const BaseSymbol& symbol) { return symbol.symbolInfo->customData["prize"].To<int>(); }

int64_t CreditOfJackpot(int jackpotIndex) {
    return FindValue<List<int>>("./game/jackpotBets").at(jackpotIndex) * FindValue<int64_t>("./betCredit");
}

void JBKSymbolBehaviour::OnEntry() {
    // Brings back a picture that ActiveFalseAnimator may have hidden before.
    ShowPicture(true);
    ShowWorth();
}

int JBKSymbolBehaviour::Generate(const std::string& key, std::string_view table, const List<int>& weights) const {
    // A value that is there is never replaced, so further calls return the same one. The index
    // drawn from the weights is used in the table, which must be at least as long as they are.
    if (!FindCustomData(key))
        symbol().symbolInfo->customData[key] = FindValue<List<int>>(table).at(GetRandomIndexByWeight(*weights));
    return CustomNumber(key);
}

void JBKSymbolBehaviour::ShowPrize(int prize) const {
    // A prize of -1 gives JACKPOT_0, and MEGA, which is -4, gives JACKPOT_3.
    look().text->SetText(prize < 0 ? MachineText(fmt::format("JACKPOT_{}", -prize - 1))
                                   : MachineText("SIMPLE_NUM", {CreditOfPrize(prize)}));
}

// One with a jackpot has a picture for that. The first kind has two such.
void JBKMatchBehaviour::ShowWorth() {
    // There is one list of weights for each kind: symbol 12 takes the first and symbol 15 the
    // fourth.
    const auto weights = FindValue<BlackboardList>("./game/matchPrizeWeight").at(symbol().symbolIndex() - FIRST_MATCH);
    const int prize = Generate("prize", "./game/matchPrizeTable", InnerList(weights));
    ShowPrize(prize);
    // Picture 0 is for plain prizes, 2 for MEGA and 1 for the other jackpots.
    SetSprite(prize >= 0 ? 0 : prize == MEGA ? 2 : 1);
}

void JBKMatchBehaviour::Wrap() {
    // One that is wrapped already is left as it is, so its landing doesn't play twice.
    if (!IsWrapped()) Do({.play = "Land", .effect = WRAP});
}

DESCRIBE(JBKSymbolBehaviour, TableSymbolBehaviour, OPERATIONS(ActiveFalseAnimator))
DESCRIBE(JBKMatchBehaviour, JBKSymbolBehaviour, OPERATIONS(Wrap, Hit, JackpotWin, Explode))

namespace {

// A symbol of the respins, which sounds softer when the player hurries them.
class JBKRespinBehaviour : public JBKSymbolBehaviour {
    OBJECT(JBKRespinBehaviour)

protected:
    // The note is read at the moment of landing. Once it is true, "Candy Symbol Land" becomes
    // "Candy Symbol Land Skip".
    void Land(const std::string& sound) {
        Do({.hidesEffects = true,
            .picture = false,
            .effect = 0,
            .sound = *Noted<bool>("respinSkipped") ? sound + " Skip" : sound});
    }
};
DESCRIBE(JBKRespinBehaviour, JBKSymbolBehaviour)

// The candy. The first one of a spin resets the respins.
class JBKPrizeBehaviour : public JBKRespinBehaviour {
    OBJECT(JBKPrizeBehaviour)

    void Flying() { Do({.hidesEffects = true, .picture = false, .effect = 1}); }
    void ShowWorth() override {
        ShowPrize(Generate("prize", "./game/respinPrizeTable", FindValue<List<int>>("./game/respinPrizeWeight")));
    }

protected:
    void OnSkip() override { Do({.hidesEffects = true, .picture = true}); }
    void OnStopEffect() override {
        Land("Candy Symbol Land");
        // The note is shared by all candies and is cleared by the feature before a spin, so the
        // reset goes out once however many land.
        if (*Noted<bool>("spinInitialized")) return;
        Noted<bool>("spinInitialized").Set(true);
        MachineEvents::SendContentUIDetailEvent("SpinRemain_Reset");
    }
};
DESCRIBE(JBKPrizeBehaviour, JBKRespinBehaviour, OPERATIONS(Flying))

// The lollipop, which pays all candies once more. Its "pot" is the index of a jackpot that it pays too, or -1. It has a
// picture for each, and a plain one throbs until it is filled.
class JBKPotBehaviour : public JBKRespinBehaviour {
    OBJECT(JBKPotBehaviour)

    JBKPotBehaviour() {
        states = {{.name = "JackpotWin", .hidesEffects = true, .picture = false, .effect = JACKPOT},
                  {.name = "Disappear", .hidesEffects = true, .picture = true, .dimmed = true}};
    }

    void AddPay() { ShowAccumulated(LANDING); }
    void JackpotDisappear() {
        // Takes away the jackpot's name and picture. Picture 0 is that of a pot without a jackpot,
        // on which the sum is shown next.
        look().text->SetText("");
        look().text->color = {};
        Do({.hidesEffects = true, .picture = true, .sprite = 0});
    }
    void ForceSkip() {
        // Otherwise Appear could still start "Expect" up to a second after the skip.
        appearing.Stop();
        Do({.hidesEffects = true, .picture = true});
    }
    void ShowWorth() override {
        const int pot =
            Generate("pot", "./game/respinJackpotTable", FindValue<List<int>>("./game/respinJackpotWeight"));
        // Turns the index into a prize, as ShowPrize expects: 2 becomes -3 and reads JACKPOT_2,
        // with picture 3. For -1 no text is set, and the picture is 0.
        if (pot >= 0) ShowPrize(-pot - 1);
        SetSprite(pot + 1);
    }

protected:
    void OnStopEffect() override {
        Land("Lollipop Symbol Land");
        if (CustomNumber("pot", -1) >= 0) Do({.hidesEffects = true, .effect = JACKPOT});
        else appearing = Appear();
    }
    void OnWin() override { ShowAccumulated(WIN); }

private:
    enum Effect { LANDING, WIN, JACKPOT };

    Routine Appear() {
        co_await Seconds(1);
        Do({.hidesEffects = true, .picture = true, .play = "Expect"});
    }
    void ShowAccumulated(int effect) {
        // Comes first, as Appear would otherwise bring the picture back over the sum.
        appearing.Stop();
        look().text->SetText(MachineText("SIMPLE_NUM", {*Noted<int64_t>("respinAccumulated")}));
        Do({.hidesEffects = true, .picture = false, .effect = effect});
    }

    SoleRoutine appearing;
};
DESCRIBE(JBKPotBehaviour, JBKRespinBehaviour, OPERATIONS(AddPay, JackpotDisappear, ForceSkip))

class JBKScatterBehaviour : public JBKSymbolBehaviour {
    OBJECT(JBKScatterBehaviour)

    void Expectation() { OnWin(); }
};
DESCRIBE(JBKScatterBehaviour, JBKSymbolBehaviour, OPERATIONS(Expectation))

}

}
