/*
 * Shows the symbols that the spin's answer removes as pictures on a notice, then hands the same
 * sorted list to the cascades. An empty list ends the step before anything is shown. The notice is
 * hidden before the removal starts, and again when the turn ends.
 */
#include "engine/ui/graphic/Image.h"
#include "machines/common/Cascades.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot {

namespace {

// Some symbols leave the reels before the wins are counted. The notice shows which.
class RemovedSymbols : public MachineFeature {
    OBJECT(RemovedSymbols)

    Ref<Cascades> cascades;
    Ref<SceneObject> notice;
    std::vector<Ref<Image>> pictures;

    Routine AfterStop() override {
        // The copy keeps the sort below from reordering the answer's own list.
        const auto symbols = SpinValue<List<int>>("removeSymbolList").Copy();
        std::ranges::sort(symbols);
        if (symbols.empty()) co_return;
        // Checked before the notice appears, as symbols beyond the last picture would be removed
        // without being shown.
        if (symbols.size() > pictures.size()) throw std::out_of_range("the answer removes too many symbols");
        // Goes over all pictures to switch off those left from a longer list: with 2 symbols and 5
        // pictures, the last 3 are hidden.
        for (size_t i = 0; i < pictures.size(); ++i) {
            pictures[i]->sceneObject->SetActive(i < symbols.size());
            if (i < symbols.size()) pictures[i]->SetPicture(SymbolTable::Current().GetSprite(symbols[i], 0));
        }
        GSManager::Play("Remove Popup");
        notice->SetActive(true);
        co_await PauseUnlessPressed(this, 1.8f);
        notice->SetActive(false);
        co_await cascades->Remove(symbols);
    }
    void OnTurnEnd() override { notice->SetActive(false); }
};
DESCRIBE(RemovedSymbols, MachineFeature, FIELDS(cascades, notice, pictures))

}

}
