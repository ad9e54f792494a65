#include "slot/machine/symbols/LandingSkip.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::PTA {  // pirate

namespace {

// It stirs from its landing on, for as long as enough of them may come.
class PTAScatterSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(PTAScatterSymbolBehaviour)

    void SkipStopEffect() { OnSkip(); }
};
DESCRIBE(PTAScatterSymbolBehaviour, TableSymbolBehaviour, OPERATIONS(SkipStopEffect))

// A chest that opens when it wins.
class PTAJackpotSymbolBehaviour : public PTAScatterSymbolBehaviour {
    OBJECT(PTAJackpotSymbolBehaviour)

protected:
    void OnWin() override {
        SetSprite(1);
        PTAScatterSymbolBehaviour::OnWin();
    }
};
DESCRIBE(PTAJackpotSymbolBehaviour, PTAScatterSymbolBehaviour)

// Once it has won, it has left its cell.
class PTACollectibleSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(PTACollectibleSymbolBehaviour)

protected:
    void OnWin() override { Do({.hidesEffects = true, .picture = true, .dimmed = true}); }
};
DESCRIBE(PTACollectibleSymbolBehaviour, TableSymbolBehaviour)

// On a sticky reel it stands on a plate.
class PTAWildSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(PTAWildSymbolBehaviour)

    Ref<SceneObject> overlay;

    void SetOverlay() {
        overlay->SetActive(true);
        Do({.sprite = 1, .play = "Land"});
    }

protected:
    void OnEntry() override {
        overlay->SetActive(false);
        TableSymbolBehaviour::OnEntry();
    }
};
DESCRIBE(PTAWildSymbolBehaviour, TableSymbolBehaviour, FIELDS(overlay), OPERATIONS(SetOverlay))

class PTASkipSymbolLanding : public LandingSkip {
    OBJECT(PTASkipSymbolLanding)

    PTASkipSymbolLanding() : LandingSkip("SkipStopEffect") {}
};
DESCRIBE(PTASkipSymbolLanding, LandingSkip)

}

}
