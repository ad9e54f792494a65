#include "engine/ui/graphic/Image.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/PrizeWheel.h"

namespace ZaruDovido::Slot::HOC {  // wildfire

namespace {

// The wheel shows which of the spin's results comes next: free spins or a jackpot.
class HOCWheel : public MachineFeature {
    OBJECT(HOCWheel)

    Ref<SceneObject> stage;
    Ref<PrizeWheel> wheel;
    Ref<SceneObject> rays;            // behind it, in the colour of a jackpot that it wins
    std::vector<std::string> prizes;  // the keys of their texts
    float winSeconds = 1.5f;          // twice for a jackpot

    Routine PlayBonus() override {
        co_await flow().ShowTrigger(SymbolAttribute::Scatter1);
        std::vector<std::string> texts;
        for (const std::string& prize : prizes) texts.push_back(MachineText(prize));
        stage->SetActive(true);
        wheel->SetPrizes(texts);
        co_await PauseUnlessPressed(this, 0.8f);
        GSManager::Play("Wheel Start");
        const int won = BonusValue<int>("wheelSpotIndex");
        co_await wheel->SpinTo(won);
        GSManager::Play("Win_Medium");
        if (const auto color = JackpotBonus::FindColor(texts.at(won))) {
            Ref(rays->GetBelow<Image>(true))->color = *color;
            rays->SetActive(true);
        }
        co_await PauseUnlessPressed(this, winSeconds * (BonusValue<int>("jackpotIndex") < 0 ? 1 : 2));
        Close();
    }
    void OnTurnEnd() override { Close(); }

private:
    void Close() const {
        rays->SetActive(false);
        stage->SetActive(false);
    }
};
DESCRIBE(HOCWheel, MachineFeature, FIELDS(stage, wheel, rays, prizes, winSeconds))

}

}
