/*
 * Opens the chat screen from a button in the lobby, the club or a game. The channel to open isn't
 * passed along: it is left in the screenMemory of ChatMetaManager, which has to be set before the
 * screen opens. Both the click and, in a game, the OnClickChat event lead to OpenController.
 */
#include "analytics/BiEventUtils.h"
#include "club/chat/screen/ChattingController.h"
#include "engine/ui/canvas/CanvasGroup.h"

namespace Korvane::Chat {

// The values index PLACES below, so both must keep the same order.
enum class PlaceType { Lobby, Club, InGame };
ENUM_NAMES(PlaceType, Lobby, Club, InGame)

// Opens the chat: the first time on the channel that goes with its place, later on the one that was last shown.
class ButtonChatController : public View {
    OBJECT(ButtonChatController)

    PlaceType placeType = PlaceType::Lobby;

    void ChangeLastChannelType(ChannelType channelType) {
        ChatMetaManager::Instance()->screenMemory.lastChannelType = channelType;
    }

protected:
    void SetUp() override {
        OnClick("", &ButtonChatController::OpenController);
        // The return key of a room.
        OnEvent("OnClickChat", [this] {
            // The event doesn't pass through the canvas as a click does, so whether input is
            // allowed is checked by hand.
            if (placeType == PlaceType::InGame && CanvasGroup::AllowsInput(*sceneObject)) OpenController();
        });
    }

private:
    struct Place {
        const char* name;
        ChannelType channelType;
    };
    static constexpr Place PLACES[] = {
        {"lobby", ChannelType::Global}, {"club", ChannelType::Club}, {"in-game", ChannelType::Game}};

    void OpenController() {
        const Place& place = PLACES[static_cast<int>(placeType)];
        // The exchange gives false the first time and true from then on, so the place's channel is
        // set once for this button. Later clicks leave the last channel alone.
        if (!std::exchange(isInitLastChannelType, true)) ChangeLastChannelType(place.channelType);
        BiEventUtils::ClickChatButton(place.name);
        ChattingController::Open(sceneObject);
    }

    bool isInitLastChannelType = false;
};
DESCRIBE(ButtonChatController, View, FIELDS(placeType), OPERATIONS(ChangeLastChannelType))

}
