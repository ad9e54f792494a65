#pragma once

#include "slot/engine/records/SymbolAttribute.h"
#include "slot/engine/symbols/SymbolAssets.h"
#include "slot/engine/symbols/SymbolBehaviour.h"

namespace ZaruDovido::Slot {

// One symbol of a machine.
struct SymbolKind {
    RECORD(SymbolKind)

    std::string emoji;    // on its picture, unless it has sprites,
    std::string sign;     // or one of the "Signs"
    std::string drawing;  // that it stands in, where it isn't the machine's own kind, or that shows all by itself
    std::string hue;
    List<Ref<Picture>> sprites;  // the first is the usual one
    std::string caption;         // keys of texts: across its foot,
    std::string rule;            // and in the pay table
    SymbolAttribute mask{};
    std::string sound;                            // as it lands,
    Dictionary<std::string, std::string> sounds;  // in other states, in place of those that its behaviour has,
    std::string winSound;                         // and when its win is shown alone
    int awaited = 0;      // so many of them win a feature: the reel that may bring the last one spins longer,
    int awaitedMost = 0;  // or one more, where up to so many win more
    int awaitedFrom = 2;  // no reel before this one can bring the last
    bool inARow = false;  // only on reels that follow the first one without a gap
    int reels = INT_MAX;  // no other than the first ones ever bring it
    bool lands = false;   // each that stops plays its "Stop Effect"
    int height = 1;       // so many of them in a row on a strip are one tall symbol
    Ref<SymbolBehaviour> behaviour;
    List<Ref<SceneObject>> effects;  // the templates of its cached objects

    void OnRead(Content& content);
};

// The symbols of a machine by their index, from which the engine's own tables are filled.
class SymbolTable : public GlobalSymbolAssets {
    OBJECT(SymbolTable)

    std::vector<SymbolKind> symbols;
    SymbolKind usual;  // its behaviour and effects are those of the symbols that name none

    void OnCreate() override;

    static SymbolTable& Current() { return *Ref(Instance()->Cast<SymbolTable>()); }
    const SymbolKind& Of(int symbol) const {
        return symbol >= 0 && symbol < std::ssize(symbols) ? symbols[symbol] : usual;
    }

private:
    std::vector<Owned<Asset>> made;
};

}
