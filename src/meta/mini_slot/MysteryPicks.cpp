#include <algorithm>

#include "slot/engine/sound/GSManager.h"
#include "slot/engines2/meta/PickMachine.h"
#include "views/PopupView.h"
#include "wire/messages/Reward.h"

namespace Korvane {

// What is in a mystery parcel: the player picks until three are alike. He owns it already, so he may leave at any time.
class MysteryPicksPopup : public PopupView {
    OBJECT(MysteryPicksPopup)

    std::vector<ClientModels::RewardType> kinds;  // as the board's symbols are numbered

    Routine Conclude() {
        co_await Seconds(0.5f);
        machine().Win();
        machine().OpenRemainSymbols();
        GSManager::Play("Win_2");
        co_await Seconds(1.8f);
        Close();
    }

protected:
    void SetUp() override {
        const auto found = std::ranges::find(kinds, Read<ClientModels::RewardType>("rewardType"));
        if (found == kinds.end()) return Close();
        machine().Initialize();
        machine().InitDeck(static_cast<int>(found - kinds.begin()), 0);
        machine().BeginPick();
    }

private:
    BasePickMachine& machine() const { return *Ref(sceneObject->Get<BasePickMachine>()); }
};
DESCRIBE(MysteryPicksPopup, PopupView, FIELDS(kinds), OPERATIONS(Conclude))

}
