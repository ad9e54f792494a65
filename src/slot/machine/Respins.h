#pragma once

#include "engine/object/SceneEvent.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFeature.h"
#include "slot/machine/ReelWindow.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/Lamps.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/show/RowLocks.h"
#include "slot/machine/show/WindowZoom.h"

namespace ZaruDovido::Slot {

// How it looks when a symbol that has landed does something to itself, to others or to the board.
struct RespinEffect {
    RECORD(RespinEffect)

    std::string caption;      // keys of texts: the title meanwhile,
    std::string flight;       // and what flies: its {0} is the gift of the act, else the credit of the symbol there
    Ref<Picture> picture;     // that flies in place of a coin with its credit
    bool collects = false;    // it flies to the symbol that acts, not from it, and is added up there
    bool takesTurns = false;  // each target is reached before the next one,
    bool hops = false;        // and what flies goes on from there
    bool reveals = false;     // the symbol doesn't tell before that it brings respins
    std::string sound = "Whoosh", hit, end;         // as the act begins, as something arrives, and as it is over
    std::string act = "Act", reaction = "Changed";  // the states of the symbol that acts, and of those that it changes
    Ref<Meter> meter;                               // cheers as the act begins,
    std::vector<double> ladder;                     // and climbs these coins up to that which the symbol wins
    Ref<Lamps> table;                               // where what flies lights the next place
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
    bool keepsCount = false;              // coins that land don't reset it
    bool laysFirst = false;               // the first entry lies there before the respins begin
    bool coinsAppear = false;             // there, and only what is worth nothing by itself lies there
    float layGap = 0.2f, payGap = 0.35f;  // seconds between those that are laid, and between those that pay
    std::string laySound;                 // of each that is laid, where symbols have none of their own
    SymbolAttribute trigger = SymbolAttribute::Scatter1;
    std::string caption = "RESPINS", detail = "RESPINS_DETAIL";  // keys of texts
    Ref<MachinePopup> banner;                                    // that begins them, if not the common one
    std::vector<RespinEffect> effects;                           // of the acts, by their number
    Ref<WindowZoom> zoom;                                        // of a board that opens row by row,
    Ref<RowLocks> locks;                                         // or what covers its rows until then
    Ref<Lamps> lamps;                                            // light up for the respins that are left
    std::vector<Ref<Meter>> counters;                            // and a number beside each of several boards
    Ref<JackpotBonus> jackpots;                                  // shows those that coins pay
    bool paysJackpotsFirst = false;                              // else they come last
    Ref<SceneObject> hidden;                                     // meanwhile: what is only for the base game
    SceneEvent<bool> onChanged;                                  // whether they are under way,
    SceneEvent<bool> onActing;                                   // and a symbol acts

    Respins() { music = "Bonus_Music"; }

    Routine OnEnter() override;
    Routine PlayBonus() override;
    void OnTurnEnd() override;

protected:
    struct Coin {
        Cell cell;
        int symbol;
        int64_t credit = 0;
        int jackpot = -1;  // that it is
        int coin = -1;     // its place among those of its symbol, where that has several
        int waits = 0;     // so many respins, until it acts
        int times = 1;     // by which a jackpot is multiplied
        int spins = 0;     // that it will bring
    };

    // The banner, and what comes before the board shows.
    virtual Routine Introduce();
    // The board shows, and nothing has landed yet.
    virtual Routine Begin() { co_return; }
    // Puts them there, and holds them.
    virtual Routine Lay(std::vector<Coin> coins);
    // Those of one respin have landed; one is about to pay.
    virtual Routine OnLanded(std::vector<Coin>) { co_return; }
    virtual Routine OnPay(Coin coin);
    // What is held has changed.
    virtual void OnHeld() {}
    virtual Routine PlayAct(Ref<Blackboard> act);
    // All that is held, one by one, and the jackpots of a full board.
    virtual Routine Pay();
    virtual void SetPlaying(bool isPlaying);

    int FirstRow() const { return openRows > 0 ? board->data().row - openRows : 0; }
    bool IsOpen(Cell cell) const;
    // How many respins follow a coin that lands.
    int CountMost() const { return most; }
    void SetMost(int respins);
    // Whether none are left.
    bool IsOver() const {
        return std::ranges::all_of(left, [](int each) { return each == 0; });
    }
    Shared<SymbolInfo> SymbolOf(const Coin& coin) const;
    // What it is worth, as it is read on what flies: the name of a jackpot, or a sum.
    static std::string TextOf(const Coin& coin);
    void ShowLeft();
    static std::vector<Coin> ReadCoins(const BlackboardList& told);
    void Change(const Coin& changed, const std::string& reaction = "Changed");

    std::vector<Coin> held;

private:
    static Coin ReadCoin(const Blackboard& told);
    // That a coin which lands will bring, unless only its act reveals them.
    int FindSpins(const BlackboardList& acts, int respin, Cell cell) const;
    void ShowRows();
    Routine OpenRows(int rows);
    Routine Respin(std::vector<Coin> landing);
    std::vector<bool> CountSpin();
    Routine Climb(RespinEffect effect, Coin won);
    Routine Fly(Coin changed, Cell actor, RespinEffect effect, int64_t gift, Patience patience);
    Routine LightNext(Cell actor, RespinEffect effect, Patience patience);
    Routine GrantSpins(Cell actor, RespinEffect effect, int spins);
    void AddTo(Cell collector, int64_t credit);
    std::string CountHeld() const;
    Routine PayCoin(Coin coin, Patience patience);

    std::vector<int> left{0};    // respins of each board
    int most = 0, openRows = 0;  // respins after a coin has landed; 0 rows are all
    List<int> heights;           // of the columns; none where they are all alike
    std::vector<Coin> covered;   // by the locks
    SoleRoutine lighting;
};

}
