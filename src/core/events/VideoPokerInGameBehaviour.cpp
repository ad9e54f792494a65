/*
 * Ties two events of the content channel to scene events that carry a number. InGameBehaviour
 * listens to the same channel for other names, so a new name should clash with neither table.
 */
#include "core/events/ChannelBehaviour.h"

namespace RedoDoror {

// Calls what content has bound to the choice of video-poker hands.
class VideoPokerInGameBehaviour : public ChannelBehaviour {
    OBJECT(VideoPokerInGameBehaviour)

    SceneEvent<int> onUpdateHandsGroup, onUpdateHandsCount;

    VideoPokerInGameBehaviour()
        : ChannelBehaviour("OnContentEvent", {{"UpdateHandsGroup", Raise(onUpdateHandsGroup)},
                                              {"UpdateHandsCount", Raise(onUpdateHandsCount)}}) {}
};

DESCRIBE(VideoPokerInGameBehaviour, ChannelBehaviour, FIELDS(onUpdateHandsGroup, onUpdateHandsCount))

}
