#pragma once

#include "engine/object/SceneEvent.h"
#include "slot/machine/MachineFeature.h"
#include "slot/machine/ReelWindow.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/show/PrizeWheel.h"
#include "slot/machine/show/WindowZoom.h"

namespace ZaruDovido::Slot {

// How it looks when a symbol that has landed does something to itself, to others or to the board.
struct RespinEffect {
    RECORD(RespinEffect)

    std::string caption;    // keys of texts: the title meanwhile,
    std::string flight;     // and what flies: its {0} is the gift of the act, else the credit of the symbol there
    bool collects = false;  // it flies to the symbol that acts, not from it
    std::string sound = "Whoosh";
    Ref<PrizeWheel> wheel;       // turns before, on a stage that shows meanwhile, and tells what all targets get
    Ref<Meter> meter;            // cheers,
    std::vector<double> ladder;  // and climbs these coins up to that which the symbol wins
};

// Plays the "respins" of a bonus on a board: coins that land are held and reset the count, and all pay at the end.
// Between the respins follow their "acts". The board may open row by row, from the lowest on, or have columns of other
// heights. It may also be several "boards", one above the other, each with respins of its own.
// "./customData/isRespin" tells that they are under way.
class Respins : public MachineFeature {
    OBJECT(Respins)

    Ref<ReelWindow> board;
    std::vector<int> blanks;  // the symbols of which one stops where no coin does
    int count = 3;
    bool keepsCount = false;  // coins that land don't reset it
    bool laysFirst = false;   // the first entry lies there before the respins begin
    SymbolAttribute trigger = SymbolAttribute::Scatter1;
    std::string caption = "RESPINS", detail = "RESPINS_DETAIL";  // keys of texts
    std::vector<RespinEffect> effects;                           // of the acts, by their number
    Ref<WindowZoom> zoom;                                        // of a board that opens row by row
    Ref<JackpotBonus> jackpots;                                  // shows those that coins pay
    Ref<SceneObject> hidden;                                     // meanwhile: what is only for the base game
    SceneEvent<bool> onChanged;                                  // whether they are under way

    Respins() { music = "Bonus_Music"; }

    Routine OnEnter() override;
    Routine PlayBonus() override;
    void OnTurnEnd() override;

protected:
    // Its index is that of the symbol's own table, -1 for what has only its credit, and -2 and below for a jackpot. For
    // what is worth nothing yet it is the number of respins after which it acts.
    struct Coin {
        bool waits() const { return index > 0 && credit == 0; }

        Cell cell;
        int symbol, index;
        int64_t credit;
    };

    virtual Routine Lay(std::vector<Coin> coins);
    // Those of one respin have landed; one is about to pay.
    virtual Routine OnLanded(std::vector<Coin>) { co_return; }
    virtual Routine OnPay(Coin coin);
    // What is held has changed.
    virtual void OnHeld() {}
    // All that is held, one by one.
    virtual Routine Pay();
    virtual void SetPlaying(bool isPlaying);

    int FirstRow() const { return openRows > 0 ? board->data().row - openRows : 0; }
    bool IsOpen(Cell cell) const;

    std::vector<Coin> held;

private:
    static Coin ReadCoin(const List<int64_t>& numbers);
    static std::vector<Coin> ReadCoins(const Blackboard& respin, std::string_view name);
    Shared<SymbolInfo> SymbolOf(const Coin& coin) const;
    Routine Respin(std::vector<Coin> landing);
    std::vector<bool> CountSpin();
    Routine PlayAct(Ref<Blackboard> act);
    Routine PlayWheel(Ref<Blackboard> act, RespinEffect effect);
    Routine Climb(RespinEffect effect, Coin won);
    Routine Fly(Coin changed, Cell actor, RespinEffect effect, int64_t gift);
    void Change(const Coin& changed);
    void ShowLeft() const;

    std::vector<int> left{0};    // respins of each board
    int most = 0, openRows = 0;  // respins after a coin has landed; 0 rows are all
    List<int> heights;           // of the columns; none where they are all alike
};

}
