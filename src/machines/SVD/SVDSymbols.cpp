/*
 * Decides what the symbols show as reels enter, land, skip and win. Tables of named states choose
 * between picture and effect, and overridden handlers step in where one state can't serve all
 * symbols or cells. Eggs take a longer path: after a drop, DropSymbolWin shows the win and
 * launches the flight, or leaves it pending for RetryFly while "canFlySymbol" is false. The
 * pending flag lives in the egg, while "_finishedFly" on the symbol's blackboard records the
 * launch.
 */
#include "core/text/FormatUtility.h"
#include "machines/SVD/SVDBoard.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/symbols/SymbolEventHandler.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

namespace ZaruDovido::Slot::SVD {

using namespace BlackboardUtils;

namespace {

constexpr int LANDING = 0, WINNING = 1;  // the cached objects
constexpr const char* DRAGON_SOUND = "Wild Stack Dragon Animation";

class SVDSymbolEventHandler : public DefaultSymbolEventHandler {
    OBJECT(SVDSymbolEventHandler)

    Blackboard* GetSymbolBlackboard() const { return Blackboard::Of(*sceneObject); }
    void ChangeSate(const std::string& stateName) { EnterState(stateName); }
};
DESCRIBE(SVDSymbolEventHandler, DefaultSymbolEventHandler, OPERATIONS(ChangeSate))

// Its effects take the place of its picture.
class SVDCommonSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(SVDCommonSymbolBehaviour)

    SVDCommonSymbolBehaviour() {
        states = {{.name = "Entry", .hidesEffects = true, .picture = true},
                  {.name = "Skip", .hidesEffects = true, .picture = true, .play = "Idle", .border = false},
                  {.name = "Stop Effect", .picture = false, .effect = LANDING},
                  {.name = "Win", .hidesEffects = true, .picture = false, .effect = WINNING}};
    }
};
DESCRIBE(SVDCommonSymbolBehaviour, TableSymbolBehaviour)

class SVDScatterSymbolBehaviour : public SVDCommonSymbolBehaviour {
    OBJECT(SVDScatterSymbolBehaviour)
};
DESCRIBE(SVDScatterSymbolBehaviour, SVDCommonSymbolBehaviour)

class SVDWildSmallSymbolBehaviour : public SVDCommonSymbolBehaviour {
    OBJECT(SVDWildSmallSymbolBehaviour)
};
DESCRIBE(SVDWildSmallSymbolBehaviour, SVDCommonSymbolBehaviour)

class SVDDefaultSymbolBehaviour : public SVDCommonSymbolBehaviour {
    OBJECT(SVDDefaultSymbolBehaviour)

    static bool IsSymbolHigh(int index) { return index == 2; }

protected:
    // Does nothing on landing, so the picture that Entry put up stays in view.
    void OnStopEffect() override {}
    void OnWin() override {
        // Index 2 alone enters the table's Win, where the effect stands in for the picture. Index
        // 3, for one, plays "Win" itself and gets a border.
        if (IsSymbolHigh(symbol().symbolIndex())) Enter("Win");
        else Do({.play = "Win", .border = true});
    }
};
DESCRIBE(SVDDefaultSymbolBehaviour, SVDCommonSymbolBehaviour)

// Three cells, of which the lowest shows it. It roars once, and only where two of them are in the window.
class SVDWildTallSymbolBehaviour : public SVDCommonSymbolBehaviour {
    OBJECT(SVDWildTallSymbolBehaviour)

    Ref<SceneObject> plate;

    // The border has its own operation because OnWin asks for none, and returns early on cells
    // that are not the pivot.
    void LinkOriginWin() { ShowBorder(true); }

protected:
    void OnEntry() override {
        // Armed on entry and spent by the first win, so repeated wins of one stay on the reels
        // don't roar again.
        needPlaySound = true;
        plate->SetActive(symbol().isPivot());
        Do({.hidesEffects = true, .picture = symbol().isPivot()});
    }
    void OnSkip() override {
        Do({.hidesEffects = true, .picture = symbol().isPivot(), .border = false});
        // A skip cuts the roar short but doesn't rearm it.
        GSManager::Stop(DRAGON_SOUND);
    }
    void OnStopEffect() override {}
    void OnWin() override {
        if (!symbol().isPivot()) return;
        Enter("Win");
        // The exchange runs before the row is tested, so a win in row 4 uses up the roar although
        // nothing is played.
        if (std::exchange(needPlaySound, false) && symbol().row >= 1 && symbol().row <= 3)
            GSManager::Play(DRAGON_SOUND);
    }

private:
    bool needPlaySound = false;
};
DESCRIBE(SVDWildTallSymbolBehaviour, SVDCommonSymbolBehaviour, FIELDS(plate), OPERATIONS(LinkOriginWin))

// An egg leaves its reel when it has landed, and comes back to it to be collected: then it flies, as soon as it may.
template <class Base>
class Egg : public Base {
public:
    Egg() {
        // Assigned after Base's constructor has run, so this table replaces the inherited one. It
        // has no Win entry, as an egg's win goes through DropSymbolWin.
        this->states = {{.name = "Entry", .hidesEffects = true, .picture = true},
                        {.name = "Skip", .hidesEffects = true},
                        {.name = "Stop Effect", .picture = false, .effect = LANDING, .sound = "Scatter_Land"}};
    }

    void Drop() { this->Do({.hidesEffects = true, .picture = false}); }
    void DropResult() { Drop(); }
    void DropSymbolWin() {
        // Must come before OnFly: the gold egg works out here the credit that its flight carries.
        Present();
        this->Do({.hidesEffects = true, .picture = false, .effect = WINNING});
        // Set before the permission is read, so that an egg which may not fly yet is found by
        // RetryFly later. RetryFly does nothing for an egg without a pending flight.
        shouldFly = true;
        if (*CustomData<bool>("canFlySymbol")) OnFly();
    }
    void RetryFly() {
        if (shouldFly) OnFly();
    }
    void OnFly() {
        // Cleared first, so a later RetryFly can't send the same egg twice. A direct call of OnFly
        // doesn't look at the flag.
        shouldFly = false;
        // Written as the flight starts, not when it arrives.
        SetOrCreateValue(GetSymbolBB(), "_finishedFly", true);
        Fly();
    }

protected:
    virtual void Present() {}
    virtual void Fly() = 0;

    void OnEntry() override {
        Base::OnEntry();
        // A flight still pending from an earlier stay must not go off after the symbol has entered
        // anew.
        shouldFly = false;
        SetOrCreateValue(GetSymbolBB(), "_finishedFly", false);
    }
    Blackboard* GetSymbolBB() const { return Blackboard::Of(*this->symbol().sceneObject); }
    void FlyTo(std::string_view target, std::string text) const {
        this->sceneObject->template GetAbove<MachineFlow>()->flights->Fly(
            this->sceneObject, GetAnimatorBB()->GetValue<Ref<SceneObject>>(target), std::move(text),
            this->look().picture->sprite);
    }

private:
    bool shouldFly = false;
};

class SVDGoldEggSymbolBehaviour : public Egg<CoinSymbolBehaviour> {
    OBJECT(SVDGoldEggSymbolBehaviour)

    void OnCheckEligibleJPIndex() {
        const int highest = GetAnimatorBB()->GetValue<int>("globalMaxJPIndex");
        // Jackpot i is coded as -1 - i. With a highest index of 2, a jpIndex of 4 is shown as
        // TextOf(-3), while the stored jpIndex stays 4.
        if (GetSymbolBB()->GetValue<int>("jpIndex") > highest) look().text->SetText(TextOf(-1 - highest));
    }

protected:
    void Present() override {
        const Blackboard& own = *GetSymbolBB();
        // Rounded to a whole credit: 1.25 times 3 is 3.75 and gives 4. It is computed for jackpots
        // too, whose label shows the tier while the flight carries this number.
        credit = std::llrint(own.GetValue<double>("applyCoinValue") * own.GetValue<double>("coinMultiplier"));
        look().text->SetText(own.GetValue<bool>("isJackpot") ? TextOf(-1 - own.GetValue<int>("jpIndex"))
                                                             : FormatUtility::SimpleNumberFormat(credit));
    }
    void Fly() override {
        const auto flown = CustomData<int>("goldSymbolWinCollectCount");
        flown.Set(*flown + 1);
        FlyTo("tooltipCoinRectTransform", FormatUtility::SimpleNumberFormat(credit));
    }

private:
    int64_t credit = 0;
};
// Names CoinSymbolBehaviour as the parent, not the Egg template between them, so the operations
// that Egg adds are listed for each kind of egg.
DESCRIBE(SVDGoldEggSymbolBehaviour, CoinSymbolBehaviour,
         OPERATIONS(Drop, DropResult, DropSymbolWin, RetryFly, OnFly, OnCheckEligibleJPIndex))

class SVDSilverEggSymbolBahaviour : public Egg<TableSymbolBehaviour> {
    OBJECT(SVDSilverEggSymbolBahaviour)

    void SetBlankState() { ShowPicture(false); }

protected:
    void Fly() override { FlyTo("tooltipRectTransform", {}); }
};
DESCRIBE(SVDSilverEggSymbolBahaviour, TableSymbolBehaviour,
         OPERATIONS(Drop, DropResult, DropSymbolWin, RetryFly, OnFly, SetBlankState))

}

}
