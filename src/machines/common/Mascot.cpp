#include "core/events/ChannelBehaviour.h"
#include "engine/base/Random.h"
#include "engine/motion/animator/Animator.h"
#include "engine/ui/graphic/Image.h"

namespace ZaruDovido::Slot {

namespace {

// Someone who stands beside the reels. He stirs now and then as they spin, holds his breath while one of them keeps the
// player waiting, and dresses up the further a feature comes. His animator has "Random", "Idle Swap", "Win", "Change"
// and the flag "Expectation".
class Mascot : public ChannelBehaviour {
    OBJECT(Mascot)

    Ref<Image> image;
    Ref<Animator> animator;
    float randomAnimationProbability = 0.5f;
    std::vector<int> stages;  // what has to be reached for each look after the first
    std::vector<Ref<Picture>> looks;

    Mascot() {
        Listen("OnSlotEvent", {{"SpinSlotMachine", [this](const EventData& event) {
                                    if (event.id == 0 && Random::Value() <= randomAnimationProbability)
                                        animator->SetTrigger(Random::Value() < 0.5f ? "Random" : "Idle Swap");
                                }}});
        Listen("OnSlotDetailEvent",
               {{"BeginExpectation", [this](const EventData&) { animator->SetBool("Expectation", true); }},
                {"EndExpectation", [this](const EventData&) { animator->SetBool("Expectation", false); }}});
    }

    void OnCreate() override { Wear(0); }

    void Cheer() { animator->SetTrigger("Win"); }
    // Whether the feature is under way.
    void SetPlaying(bool isOn) {
        if (std::exchange(isPlaying, isOn) == isOn) return;
        Wear(0);
        Cheer();
    }
    // One stage at a time.
    void Reach(int value) {
        const auto reached =
            static_cast<size_t>(std::ranges::count_if(stages, [=](int each) { return each <= value; }));
        if (reached <= worn) return Cheer();
        Wear(worn + 1);
        animator->SetTrigger("Change");
    }

private:
    void Wear(size_t look) {
        worn = look;
        image->SetPicture(looks.at(look));
    }

    bool isPlaying = false;
    size_t worn = 0;
};
DESCRIBE(Mascot, ChannelBehaviour, FIELDS(image, animator, randomAnimationProbability, stages, looks),
         OPERATIONS(Cheer, SetPlaying, Reach))

}

}
