#include "engine/base/Random.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

namespace {

// Shows itself while the reels spin that bring one of its bonuses: when the server says so, or else every other time.
class Omen : public MachineFeature {
    OBJECT(Omen)

    std::vector<int> bonusIds;
    std::string told;  // the member of the answer that says it
    Ref<SceneObject> picture;
    std::string sound = "Scatter_Land";
    float seconds = 2;
    bool awaitsAll = false;  // then all reels keep the player waiting

    Omen() {
        ListenToSlot("OnSlotDetailEvent", {{"PrepareStoppedReel", [this](const EventData& event) {
                                                if (isAwaiting) Relieve(event.value.To<int>());
                                            }}});
    }

    Routine BeforeStop() override {
        if (!told.empty() ? !SpinValue<bool>(told)
                          : std::ranges::none_of(bonusIds, BonusUtils::CheckBonus) || Random::Range(0, 2) == 0)
            co_return;
        picture->SetActive(true);
        GSManager::Play(sound);
        co_await PauseUnlessPressed(this, seconds);
        picture->SetActive(false);
        if (awaitsAll) Await(true);
    }
    Routine AfterStop() override {
        Await(false);
        co_return;
    }
    void OnTurnEnd() override {
        picture->SetActive(false);
        Await(false);
    }

private:
    void Await(bool awaits) {
        if (std::exchange(isAwaiting, awaits) == awaits) return;
        for (const auto& reel : flow().baseReels->machine().reels) reel->Play(awaits ? "Suspense" : "Relief");
    }
    void Relieve(int reelIndex) const { flow().baseReels->machine().reels.at(reelIndex)->Play("Relief"); }

    bool isAwaiting = false;
};
DESCRIBE(Omen, MachineFeature, FIELDS(bonusIds, told, picture, sound, seconds, awaitsAll))

}

}
