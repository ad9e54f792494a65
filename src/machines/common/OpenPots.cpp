#include "slot/machine/Answers.h"

namespace ZaruDovido::Slot {

namespace {

// Shows for which pots the bonus plays.
class OpenPots : public Component {
    OBJECT(OpenPots)

    std::vector<Ref<SceneObject>> pots;
    Ref<SceneObject> several;  // in place of more than one, where there is such

    void OnEnable() override {
        const auto open = BonusValue<List<bool>>("openPots");
        const bool isOne = !several || std::ranges::count(open, true) < 2;
        for (size_t pot = 0; pot < pots.size(); ++pot) pots[pot]->SetActive(isOne && pot < open.size() && open[pot]);
        if (several) several->SetActive(!isOne);
    }
};
DESCRIBE(OpenPots, Component, FIELDS(pots, several))

}

}
