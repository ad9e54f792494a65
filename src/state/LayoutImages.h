#pragma once

#include "engine/base/List.h"
#include "state/StateValue.h"

// In-app messages, notices and the banners between the slots have layouts that the server designs. These are their
// images from the web.
namespace Korvane {

namespace IAMUtils {

// Whether bonuses are sold for coins.
inline constexpr BlackboardQueryUtils::StateValue<bool> IsCoinTicketedBonusEnabled{"/values/misc/ENABLE_COIN_BONUS"};

inline constexpr BlackboardQueryUtils::StateValue<bool> IsLevelMultiplierShown{"/showLevelMultiplierText"};
// A layout can have other images for as long as the level multiplier shows. One kind alone shows all the time.
std::vector<Blackboard*> GetVisibleImages(const List<Ref<Blackboard>>& components);
// The first one that shows. Empty without any, or without a layout.
std::string GetImageUrlFromComponentViewer(Blackboard* viewerInfo);
// All of a message that show.
std::vector<std::string> GetImageUrlList(Blackboard* iamInfo);

}

// To be fetched ahead.
namespace BlackboardQueryUtils {

List<std::string> GetSlotBannerImageList();
List<std::string> GetInAppMessageWebImageUrlList();
// All that the lobby is about to show: of shops, notices, banners, messages and the bingo card.
List<std::string> GetLobbyImageUrlList();

}

}
