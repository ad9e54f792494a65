#include "views/PopupView.h"
#include "views/effects/MetaIncreaseNumber.h"

namespace Korvane {

// Counts up the coins that the player has won: the "credit" that whoever opens it has given it.
class PrizePopup : public PopupView {
    OBJECT(PrizePopup)

protected:
    void SetUp() override {
        MetaIncreaseNumber::CountUp(Find("Prize"), Read<int64_t>("credit"));
        OnClick("Button Collect", [this] {
            if (!MetaIncreaseNumber::EndAll(*sceneObject)) Close();
        });
    }
};
DESCRIBE(PrizePopup, PopupView)

}
