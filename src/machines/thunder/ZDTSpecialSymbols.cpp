/*
 * Carries the looks of the special symbols of the base game over the free spins. The behaviour
 * keeps a symbol's coin as "_type" in its blackboard and shows the text for it. The state
 * controller copies such variables into the custom data of the symbol's record and back again, and
 * ZDTFreeSpins calls it before and after the bonus.
 */
#include "blackboard/BlackboardUtils.h"
#include "engine/base/Random.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/symbols/SymbolEventHandler.h"
#include "slot/machine/FreeSpins.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

namespace ZaruDovido::Slot::ZDT {  // thunder

namespace {

// What it shows stands in the blackboard of its symbol, whose "_type" is its coin.
class ZDTSpecialSymbolBehaviour : public CoinSymbolBehaviour {
    OBJECT(ZDTSpecialSymbolBehaviour)

    void ShowWorth() override { RestoreSymbol(); }
    void RestoreSymbol() {
        // As a size_t, a negative type becomes a huge number, so it fails the test below like one
        // past the end, and the text stays empty.
        const size_t type = board().GetValue<int>("_type");
        look().text->SetText(type < coinValues.size() ? TextOf(coinValues[type]) : "");
    }

protected:
    void OnEntry() override {
        // A kept "_type" goes before the "index", so a symbol that is restored finds its old coin
        // again. With neither, one of the coins is drawn by chance.
        const Value* const known = FindCustomData("_type") ? FindCustomData("_type") : FindCustomData("index");
        const int type = known ? known->To<int>() : Random::Range(0, static_cast<int>(coinValues.size()));
        BlackboardUtils::SetOrCreateValue(&board(), "_type", type);
        RestoreSymbol();
    }

private:
    Blackboard& board() const { return *Ref(Blackboard::Of(*symbol().sceneObject)); }
};
DESCRIBE(ZDTSpecialSymbolBehaviour, CoinSymbolBehaviour, OPERATIONS(RestoreSymbol))

// Keeps what the blackboards of the special symbols hold in their records, where it outlasts a new start of their
// looks.
class ZDTSpecialSymbolStateController : public MachineFeature {
    OBJECT(ZDTSpecialSymbolStateController)

    std::vector<std::string> variableNames = {"animIndex", "cachedContextIndex", "specialTwoStrings",
                                              "_value",    "_jpIndex",           "_type"};

    // Copies the variables that a symbol has and skips the others. The list returned tells the
    // caller which symbols to restore later.
    std::vector<Ref<BaseSymbol>> Save() const {
        const auto symbols = FindSpecialSymbols();
        for (const auto& symbol : symbols)
            for (const std::string& name : variableNames)
                if (const Variable* const variable = Ref(Blackboard::Of(*symbol->sceneObject))->GetVariable(name))
                    symbol->symbolInfo->customData[name] = variable->GetValue();
        return symbols;
    }

    void Restore(BaseSymbol& symbol) const {
        if (symbol.symbolInfo->customData.IsNone()) return;
        for (const std::string& name : variableNames)
            if (const Value* const kept = symbol.symbolInfo->customData.Find(name))
                Ref(Blackboard::Of(*symbol.sceneObject))->SetValue(name, *kept);
        // The blackboard is filled before this, as RestoreSymbol reads "_type" from it.
        symbol.Play(SymbolEventHandler::ENTRY_ANIMATION_NAME);
        symbol.sceneObject->name = "ModifiedSpecialSymbol";
        symbol.Play("RestoreSymbol");
    }

private:
    std::vector<Ref<BaseSymbol>> FindSpecialSymbols() const {
        auto symbols = flow().baseReels->machine().GetSymbols();
        // The symbols 12 and 13 are the special ones; all others are dropped from the list.
        std::erase_if(symbols,
                      [](const auto& symbol) { return symbol->symbolIndex() != 12 && symbol->symbolIndex() != 13; });
        return symbols;
    }
};
DESCRIBE(ZDTSpecialSymbolStateController, MachineFeature, FIELDS(variableNames))

// On reels of their own. The special symbols of the base game wait for their end.
class ZDTFreeSpins : public FreeSpins {
    OBJECT(ZDTFreeSpins)

    Routine PlayBonus() override {
        const Ref<ZDTSpecialSymbolStateController> states = Get<ZDTSpecialSymbolStateController>();
        // Saved before the cached objects are cleared and the bonus starts, while the blackboards
        // still hold what the symbols show.
        const auto symbols = states->Save();
        for (const auto& symbol : symbols) Ref(symbol->Get<SymbolEventHandler>())->ClearCachedObjects();
        co_await FreeSpins::PlayBonus();
        for (const auto& symbol : symbols) states->Restore(*symbol);
    }
};
DESCRIBE(ZDTFreeSpins, FreeSpins)

}

}
