#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"
#include "wire/messages/Forward.h"

// Makes the template that pictures a thing, below a root as MetaObjectUtils::MakePrefab does. Null for a thing that has
// none. Those of rewards are in views/rewards.
namespace Korvane::MetaIconUtils {

inline constexpr const char* CLUB_DEFAULT_SYMBOL = "Club Symbol 01";
inline constexpr const char* CLUB_DEFAULT_TIER_ICON = "Club Tier Icon 01";
inline constexpr const char* CLUB_DEFAULT_TIER_ICON_SMALL = "Club Tier Icon Small 01";
inline constexpr const char* CLUB_DEFAULT_TIER_SMALL_BADGE = "Club Tier Icon Small Badge 01";
inline constexpr const char* SLOT_THUMBNAIL_BIG = "SLOT_THUMBNAIL_BIG";
inline constexpr const char* SLOT_THUMBNAIL_SMALL = "SLOT_THUMBNAIL_SMALL";

// A root, or the object at a path below it.
struct Place {
    Place(SceneObject* root, std::string parentName = {}) : root(root), parentName(std::move(parentName)) {}
    Place(const Ref<SceneObject>& root) : root(root) {}

    SceneObject* root;
    std::string parentName;
};

SceneObject* MakeChallengeImageIcon(ClientModels::ChallengeType type, const Place& place);
// Missions in one game, whose id isn't -1, mostly have none: they show its thumbnail.
SceneObject* MakeChallengeMissionIconObject(Blackboard* missionInfo, int gameID, const Place& place);
SceneObject* MakeClubChallengeMissionIconObject(Blackboard* missionInfo, int gameID, const Place& place);
SceneObject* MakeCommonRewardIconObject(ClientModels::RewardType type, const Place& place);
SceneObject* MakeJackpotIconObject(ClientModels::JackpotAssetType type, const Place& place);

// A game without a thumbnail of its own gets the default one.
SceneObject* MakeSlotThumbnailIconObject(int gameID, const Place& place);
SceneObject* MakeSlotThumbnailIconObject(const std::string& assetName, const Place& place);
SceneObject* MakeSlotThumbnailIconObjectFromGameTitle(const std::string& gameTitle, const Place& place);
SceneObject* MakeSlotThumbnailEAIconObjectFromGameTitle(const std::string& gameTitle, const Place& place);
// A game's tile: the one that the app has, or else its image from the web.
SceneObject* MakeSlotImageObject(int gameID, const std::string& gameTitle, bool isLong, bool useBG, const Place& place);
// The tile that moves, which is downloaded.
SceneObject* MakeAnimSlotImageObjectFromGameTitle(const std::string& gameTitle, bool isLong, bool useBG,
                                                  const Place& place);

// Each with its default in place of one that is missing.
SceneObject* MakeClubSymbolIconObject(const std::string& assetName, const Place& place);
SceneObject* MakeClubTierIconObject(int clubTierValue, const Place& place);
SceneObject* MakeClubTierIconSmallObject(int clubTierValue, const Place& place);
SceneObject* MakeClubTierSmallBadgeObject(int clubTierValue, const Place& place);
SceneObject* MakeInboxIconObjectFromName(const std::string& assetName, const Place& place);

SceneObject* MakeInboxIconObject(const std::string& assetName, const Place& place);
// The first day is 0.
SceneObject* MakeDailyListCellObject(int day, const Place& place);

}
