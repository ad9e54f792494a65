/*
 * Works out the name of the template that pictures a thing and makes it below the given place.
 * Names come from fixed strings, a table of missions, numbered patterns or the string table, and
 * nearly all of them end in MakeIcon. Where a template may be missing, a second attempt follows
 * with a default, and for tiles with an image from the web. Moving tiles come from a bundle of
 * their own, which a controller on the icon loads. A null result tells the caller that there is
 * nothing to show.
 */
#include "views/icons/MetaIconUtils.h"

#include <fmt/format.h>

#include "app/objects/MetaObjectUtils.h"
#include "core/settings/ProductSettings.h"
#include "core/text/StringTableUtils.h"
#include "state/games/Games.h"
#include "state/metagames/MetaGames.h"
#include "state/rewards/RewardKinds.h"
#include "state/rules/ClubUtils.h"
#include "state/text/TextDecoUtils.h"
#include "views/Element.h"
#include "views/icons/SlotImageDLCController.h"
#include "views/icons/WebImageController.h"
#include "wire/enums/Club.h"
#include "wire/enums/Event.h"
#include "wire/enums/Play.h"
#include "wire/enums/Reward.h"

namespace Korvane::MetaIconUtils {

using namespace ClientModels;
using BlackboardQueryUtils::ReadValue;
using MetaStringDefine::LOBBY_BUNDLE_NAME;
using StringTableUtils::GetGlobalText;

namespace {

const std::string THUMBNAIL_BUNDLE = "slotthumb1";

SceneObject* MakeIcon(const std::string& bundle, const std::string& assetName, const Place& place) {
    return MetaObjectUtils::MakePrefab(bundle, assetName, place.root, place.parentName);
}

// Tries the wanted template first and the fallback only when that gave null. The result is still
// null if the lobby's bundle has neither.
SceneObject* MakeOr(const std::string& assetName, const char* fallback, const Place& place) {
    SceneObject* const made = MakeIcon(LOBBY_BUNDLE_NAME(), assetName, place);
    return made ? made : MakeIcon(LOBBY_BUNDLE_NAME(), fallback, place);
}

// What follows "Challenge Icon ", where {0} is the kind of win. The missions of players and of clubs go by the same
// names, and those that only clubs have stand here too.
struct MissionIcon {
    std::string_view mission, icon;
    // Such an icon is given only when the mission counts in any game, that is for a game id of -1.
    // The other entries serve missions in a single game too.
    bool needsAnyGame = false;
};
// Searched by the mission's name as text, which lets two different enums share it. A mission
// without a line here gets no icon.
constexpr MissionIcon MISSION_ICONS[] = {
    {"WIN_ANY", "Spin Count"},
    {"SPIN_ANY", "Spin", true},
    {"ACHIEVE_TOTAL_LP_ANY", "Spin", true},
    {"ACHIEVE_TOTAL_LP_BY_FREE_SPIN_ANY", "Spin", true},
    {"SPIN_WITH_BET_LIMIT", "Spin"},
    {"WIN_BIG_WIN_ANY", "Get {0} Win"},
    {"ACHIEVE_TOTAL_LP_BY_BIG_WIN_ANY", "Get {0} Win"},
    {"ENTER_FREE_SPIN_ANY", "Bonus Game", true},
    {"ACHIEVE_TOTAL_WIN_CREDIT_BY_FREE_SPIN_ANY", "Bonus Game", true},
    {"WIN_CREDIT_MORE_THAN_ANY", "Spin Win"},
    {"ACHIEVE_TOTAL_WIN_CREDIT_ANY", "Spin Win"},
    {"ACHIEVE_TOTAL_WIN_CREDIT_ANY_WITH_BET_LIMIT", "Spin Win"},
    {"ACHIEVE_TOTAL_WIN_CREDIT_BY_BIG_WIN_ANY", "Total {0} Win"},
    {"ACHIEVE_TOTAL_WAGER_CREDIT_ANY", "Bet"},
    {"ACHIEVE_TOTAL_WAGER_CREDIT_ANY_WITH_BET_LIMIT", "Bet"},
    {"COLLECT_TIMEBONUS", "Collect Time Bonus"},
    {"COLLECT_LUCKY_SPINS", "Lucky Spin"},
    {"PURCHASE_ANY", "Purchase"},
    {"PURCHASE_PRICE_MORE_THAN", "Purchase"},
    {"ACHIEVE_TOTAL_PURCHASE_PRICE", "Purchase"},
    {"WATCH_VIDEO_ADS", "Ad"},
    {"CONNECT_FACEBOOK", "Facebook"},
    {"ADD_FRIENDS", "Friend"},
    {"JOIN_CLUB", "Epic Club"},
    {"CONNECT_EMAIL", "Email"},
    {"VIP_CLUB", "Vip Club"},
    {"USE_GEM_MORE_THAN", "Gem"},
    {"LUCKY_FIVE_COLLECT_CARDS", "Lucky 5"},
    {"LUCKY_FIVE_COLLECT_WILD_CARDS", "Lucky 5"},
    {"HIDDEN_UNIVERSE_COLLECT_FINDERS", "Hidden Universe"},
    {"GEM_JACKPOT_SPIN", "Gold Tower"},
};

// Takes the type as a Value, so that missions of players and of clubs can both be looked up by
// name.
SceneObject* MakeMissionIcon(const Value& type, Blackboard* missionInfo, int gameID, const Place& place) {
    const auto found = std::ranges::find(MISSION_ICONS, type.Text(), &MissionIcon::mission);
    if (found == std::end(MISSION_ICONS) || (found->needsAnyGame && gameID != -1)) return nullptr;
    std::string name(found->icon);
    // Only some icons have the placeholder, and the 3 is its length. In "Get {0} Win" it stands at
    // 4, so a win text of "Big" would give "Challenge Icon Get Big Win". The win type is read for
    // these alone.
    if (const size_t at = name.find("{0}"); at != name.npos)
        name.replace(at, 3, BlackboardQueryUtils::GetWinText(ReadValue<std::string>(missionInfo, "winType")));
    return MakeIcon(LOBBY_BUNDLE_NAME(), "Challenge Icon " + name, place);
}

// The long and the short tile have separate patterns in the string table, each filled with the
// game's title. The result serves both as a template's name and as the key into the settings.
std::string GetTileName(const std::string& gameTitle, bool isLong) {
    return GetGlobalText(isLong ? SLOT_THUMBNAIL_BIG : SLOT_THUMBNAIL_SMALL, {gameTitle});
}

}

SceneObject* MakeChallengeImageIcon(ChallengeType type, const Place& place) {
    switch (type) {
    case ChallengeType::DAILY: return MakeIcon(LOBBY_BUNDLE_NAME(), "Image Challenge Daily", place);
    case ChallengeType::EXPERT: return MakeIcon(LOBBY_BUNDLE_NAME(), "Image Challenge Expert", place);
    case ChallengeType::MASTER: return MakeIcon(LOBBY_BUNDLE_NAME(), "Image Challenge Master", place);
    case ChallengeType::EVENT: return MakeIcon(LOBBY_BUNDLE_NAME(), "Image Challenge Event Personal", place);
    // The remaining types have no image, and the caller gets null.
    default: return nullptr;
    }
}

SceneObject* MakeChallengeMissionIconObject(Blackboard* missionInfo, int gameID, const Place& place) {
    using enum ChallengeMissionType;
    const auto type = ReadValue(missionInfo, "missionType", UNKNOWN);
    // These two missions are pictured by the collecting game that they belong to, so they skip the
    // table. All others go through it.
    if (type != COLLECTING_GAME_COLLECT_CHESTS && type != COLLECTING_GAME_SCRATCH_SCRATCHER)
        return MakeMissionIcon(type, missionInfo, gameID, place);
    const int game = ReadValue<int>(missionInfo, "collectingGameId");
    if (game < 0) return nullptr;
    // The number becomes the game's name in words with spaces between, since the templates are
    // named that way.
    const std::string name =
        TextDecoUtils::EnumTypeToText(static_cast<MetaGameType>(game), TextDecoUtils::TextFormat::PASCAL_CASE, " ");
    return MakeIcon(LOBBY_BUNDLE_NAME(), "Challenge Icon Scratcher " + name, place);
}

SceneObject* MakeClubChallengeMissionIconObject(Blackboard* missionInfo, int gameID, const Place& place) {
    const auto type = ReadValue(missionInfo, "missionType", ClubChallengeMissionType::UNKNOWN);
    // Refused before the lookup, because the shared table does have a line for this name, which is
    // meant for the missions of players here. Without this check clubs would get "Spin Win".
    if (type == ClubChallengeMissionType::WIN_CREDIT_MORE_THAN_ANY) return nullptr;
    return MakeMissionIcon(type, missionInfo, gameID, place);
}

SceneObject* MakeCommonRewardIconObject(RewardType type, const Place& place) {
    // A kind of reward may have no icon, and then no template is asked for.
    const char* const icon = RewardKind::Of(type).look.icon;
    return icon ? MakeIcon(LOBBY_BUNDLE_NAME(), icon, place) : nullptr;
}

SceneObject* MakeJackpotIconObject(JackpotAssetType type, const Place& place) {
    if (type == JackpotAssetType::UNKNOWN || type == JackpotAssetType::NONE) return nullptr;
    // The type's name as text fills the pattern of the string table, so a new type needs a
    // template of the matching name.
    return MakeIcon(THUMBNAIL_BUNDLE, GetGlobalText("SLOT_JACKPOT_ICON", {Value(type).Text()}), place);
}

SceneObject* MakeSlotThumbnailIconObject(int gameID, const Place& place) {
    const std::string gameTitle = BlackboardQueryUtils::GetGameTitle(gameID);
    // An unknown title means no icon at all, not even the default thumbnail, which is for games
    // that have a title but no picture.
    return gameTitle.empty() ? nullptr : MakeSlotThumbnailIconObjectFromGameTitle(gameTitle, place);
}

// Takes the template's name as it is, with no default behind it: null if the bundle lacks it.
SceneObject* MakeSlotThumbnailIconObject(const std::string& assetName, const Place& place) {
    return MakeIcon(THUMBNAIL_BUNDLE, assetName, place);
}

SceneObject* MakeSlotThumbnailIconObjectFromGameTitle(const std::string& gameTitle, const Place& place) {
    SceneObject* const made = MakeIcon(THUMBNAIL_BUNDLE, GetGlobalText("SLOT_THUMBNAIL_NORMAL", {gameTitle}), place);
    // The default's text takes no title, so one template serves all games without their own.
    return made ? made : MakeIcon(THUMBNAIL_BUNDLE, GetGlobalText("SLOT_THUMBNAIL_DEFAULT"), place);
}

SceneObject* MakeSlotThumbnailEAIconObjectFromGameTitle(const std::string& gameTitle, const Place& place) {
    SceneObject* const made = MakeIcon(THUMBNAIL_BUNDLE, GetGlobalText("SLOT_THUMBNAIL_EA", {gameTitle}), place);
    // Falls back in steps: the early access thumbnail, then the game's normal one, then the
    // default.
    return made ? made : MakeSlotThumbnailIconObjectFromGameTitle(gameTitle, place);
}

// Looks for the tile in three steps: a template with the very name, one that the settings give for
// that name, and last an icon that loads the picture from the server. The title finds the first
// two, while the id is needed only for the address of the last.
SceneObject* MakeSlotImageObject(int gameID, const std::string& gameTitle, bool isLong, bool useBG,
                                 const Place& place) {
    using BlackboardQueryUtils::LobbySlotImageType;
    // A tile that is called as it is asked for needs no line in the settings.
    const std::string name = GetTileName(gameTitle, isLong);
    const std::string asset =
        MetaObjectUtils::ExistPrefab(THUMBNAIL_BUNDLE, name) ? name : ProductSettings::GetThumbnailName(name);
    // Ends here when the app has the tile, so useBG matters only for an image from the web.
    if (SceneObject* const tile = MakeIcon(THUMBNAIL_BUNDLE, asset, place)) return tile;
    SceneObject* const icon = MakeIcon("lobby0", "Web Image Icon", place);
    const auto size = isLong ? LobbySlotImageType::BIG : LobbySlotImageType::SMALL;
    // Asked for by size, so that the long tile doesn't get the small tile's picture stretched.
    const std::string url = BlackboardQueryUtils::GetGameWebImageURL(gameID, size);
    if (url.empty()) Fault("missing tile", "{} has no \"{}\", and the server no picture of it", THUMBNAIL_BUNDLE, name);
    if (icon) Ref(icon->Get<WebImageController>())->SetWebImage(url, useBG);
    return icon;
}

SceneObject* MakeAnimSlotImageObjectFromGameTitle(const std::string& gameTitle, bool isLong, bool useBG,
                                                  const Place& place) {
    const std::string asset = GetTileName(gameTitle, isLong) + " Anim";
    // A moving tile that the thumbnail bundle already has is taken from there; otherwise the
    // settings name the bundle that holds it. The tile's name is the still one's with " Anim"
    // added.
    const std::string bundle = MetaObjectUtils::ExistPrefab(THUMBNAIL_BUNDLE, asset)
                                   ? THUMBNAIL_BUNDLE
                                   : ProductSettings::GetAnimationThumbnailAssetBundleName(asset);
    // No bundle means that the game has no moving tile, and the caller gets null. Otherwise this
    // makes just the frame, and the tile itself appears in it once its bundle is loaded.
    SceneObject* const icon = bundle.empty() ? nullptr : MakeIcon("lobby0", "Slot Image DLC", place);
    if (icon) Ref(icon->Get<SlotImageDLCController>())->SetSlotImage(bundle, asset, useBG);
    return icon;
}

SceneObject* MakeClubSymbolIconObject(const std::string& assetName, const Place& place) {
    // A player has chosen the name, which mustn't make any other template.
    return MakeOr(assetName.starts_with("Club Symbol ") ? assetName : CLUB_DEFAULT_SYMBOL, CLUB_DEFAULT_SYMBOL, place);
}

SceneObject* MakeClubTierIconObject(int clubTierValue, const Place& place) {
    // Tiers count from 0 and templates from 01: tier 0 gives "Club Tier Icon 01" and tier 11 gives
    // "Club Tier Icon 12". A tier beyond the last template gets the default.
    return MakeOr(fmt::format("Club Tier Icon {:02}", clubTierValue + 1), CLUB_DEFAULT_TIER_ICON, place);
}

SceneObject* MakeClubTierIconSmallObject(int clubTierValue, const Place& place) {
    return MakeOr(fmt::format("Club Tier Icon Small {:02}", clubTierValue + 1), CLUB_DEFAULT_TIER_ICON_SMALL, place);
}

SceneObject* MakeClubTierSmallBadgeObject(int clubTierValue, const Place& place) {
    // Badges go by group and not by single tier, so tiers of one group share a badge. The group
    // counts from 0 too, hence the 1 added.
    return MakeOr(fmt::format("Club Tier Icon Small Badge {:02}", ClubUtils::GetClubTierGroup(clubTierValue) + 1),
                  CLUB_DEFAULT_TIER_SMALL_BADGE, place);
}

SceneObject* MakeInboxIconObjectFromName(const std::string& assetName, const Place& place) {
    return MakeOr(assetName, "Inbox Icon Default", place);
}

// Unlike MakeInboxIconObjectFromName this has no default, so a caller can tell by null that the
// icon is missing.
SceneObject* MakeInboxIconObject(const std::string& assetName, const Place& place) {
    return MakeIcon(LOBBY_BUNDLE_NAME(), assetName, place);
}

SceneObject* MakeDailyListCellObject(int day, const Place& place) {
    // The object's own name keeps the day as given while the text counts from 1: day 0 is "Daily
    // List Cell 0" and shows "1".
    SceneObject* const cell = MetaObjectUtils::MakePrefab(LOBBY_BUNDLE_NAME(), "Popup Daily Delivery Cell", place.root,
                                                          place.parentName, fmt::format("Daily List Cell {}", day));
    Element::Of(cell).Find("Day Text").SetText(std::to_string(day + 1));
    return cell;
}

}
