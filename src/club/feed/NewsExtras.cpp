/*
 * Fills the parts of news cells that need more than plain texts: bosses, arena help, pieces of a
 * collecting game and the button to ask for them. Most functions read an entry's blackboard and
 * write to the children of a cell by path, and they set both sides of each choice, because cells
 * are used again for other entries. ProvidePieces comes first for a game, as its result tells
 * whether pieces can be shown at all. CountGivenPiece draws nothing: it changes the blackboards,
 * and the rows have to be redrawn afterwards.
 */
#include "club/feed/NewsExtras.h"

#include "app/objects/MetaObjectUtils.h"
#include "club/leagues/LeagueViews.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/text/StringTableUtils.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/CollectingGameAssets.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/Club.h"
#include "state/social/ClubNews.h"
#include "views/MetaContextElementUtils.h"
#include "views/metagames/MetaGameDoor.h"
#include "wire/enums/Reward.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

// One that is there stays.
SceneObject* ProvidePrefab(const std::string& bundle, const std::string& asset, SceneObject& parent) {
    // A cell is filled many times, and without this look it would get another copy each time.
    SceneObject* const there = parent.Find(asset);
    return there ? there : MetaObjectUtils::MakePrefab(bundle, asset, &parent);
}

// T is the type both read and written back, so it has to match the stored one; "clubGiving"
// therefore gets an int64_t.
template <class T>
void AddToCount(Blackboard* record, const char* key, T more) {
    BlackboardUtils::SetOrCreateValue(record, key, ReadValue<T>(record, key) + more);
}

}

void ShowRaidBoss(const Element& cell, Blackboard* entry) {
    // A cell without this area is left as it is.
    if (const Element area = cell.Optional("Boss Riaders Icon Area"))
        ShowOnly(area, fmt::format("Club News Feed Boss Raiders Icon_{}", ReadValue<int>(entry, "themeId")));
}

void ShowArenaHelp(const Element& cell, Blackboard* entry) {
    const bool canHelp = CanHelpInArena(entry);
    // Three outcomes: the button if help is possible and the arena is open to the player, "Clear"
    // if help isn't possible, and neither if only the arena is closed.
    cell.Find("Button Help").SetActive(canHelp && MetaGameDoor::IsOpenTo(MetaGameType::CLUB_ARENA));
    cell.Find("Clear").SetActive(!canHelp);
}

bool ProvidePieces(const std::string& bundle, SceneObject& agent) {
    // The bundle is checked first, so that nothing is made from one that isn't loaded.
    return AssetBundleManager::GetLoadedAssetBundle(bundle) && ProvidePrefab(bundle, "Data", agent);
}

void ShowSharedPiece(const Element& area, const std::string& bundle, Blackboard* piece) {
    const Element item = Element::Of(ProvidePrefab(bundle, "Share Item", *area.GetObject()));
    const CollectingGameCustomData* const data = CollectingGameCustomData::Instance();
    // Without the game's data the item is there, but its star and image stay as they were.
    if (!data) return;
    using ClientModels::ScratcherPieceRarity;
    const int rarity = static_cast<int>(ReadValue(piece, "rarity", ScratcherPieceRarity::UNKNOWN));
    // Rarities count from 1 and the stars from 0: rarity 3 takes index 2. Anything below 1 takes
    // the first star instead of a negative index.
    item.Find("Star").SetSprite(data->collectingGameAssets->starAssets.at(std::max(rarity - 1, 0)));
    item.Find("Image").SetSprite(GetAssetOfItem(ReadValue<int>(piece, "pieceId")));
}

void ShowPieceToAskFor(const Element& cell, Blackboard* piece, const std::string& bundle, StringTableType table) {
    // The requirement falls back to 1, not 0, so a missing value still gives the gauge something
    // to measure against.
    const int owned = ReadValue<int>(piece, "possessions"), needed = ReadValue(piece, "requirement", 1);
    if (piece) ShowSharedPiece(cell.Find("Item Area"), bundle, piece);
    cell.Find("Gauge").SetFloat(NumberUtils::GetShare(owned, needed));
    cell.Find("Gauge/Text")
        .SetText(StringTableUtils::GetString(table, "POPUP_CLUB_REQUEST_SHARE_CELL_HAVE_COUNT", {owned, needed}));
    cell.Find("Button Request/Text")
        .SetText(StringTableUtils::GetString(table, "POPUP_CLUB_REQUEST_SHARE_CELL_BUTTON",
                                             {ReadValue<int>(piece, "shareCapacity")}));
}

void ShowPieceRequest(const Element& cell, Blackboard* entry, Blackboard* piece, const std::string& bundle,
                      StringTableType table) {
    const int given = ReadValue<int>(entry, "like"), wanted = ReadValue<int>(piece, "capacity"),
              owned = ReadValue<int>(piece, "possessions");
    const auto show = [&](const char* path, const char* key, std::initializer_list<Value> arguments = {}) {
        cell.Find(path).SetText(StringTableUtils::GetString(table, key, arguments));
    };
    if (piece) ShowSharedPiece(cell.Find("Item Area"), bundle, piece);
    // With 2 given and no piece, wanted is 0, so 2 >= 0 counts as full. The player's own request
    // that isn't full can't be given to either, and the last text below tells the two cases apart.
    const bool isFull = given >= wanted, canGive = !isFull && !IsAboutMe(entry);
    cell.Find("Gift Enabled").SetActive(canGive);
    cell.Find("Gift Disabled").SetActive(!canGive);
    // The button stays visible but can't be pressed when the player has none of the piece.
    cell.Find("Gift Enabled/Button Gift").SetBool(owned > 0);
    cell.Find("Gauge").SetFloat(NumberUtils::GetShare(given, wanted));
    show("Text Name", "CLUB_NEWS_FEED_NAME", {ReadLetters(entry, "name")});
    show("Text Context", "CLUB_NEWS_FEED_REQUEST_ITEM_TEXT");
    show("Gauge/Text", "CLUB_NEWS_FEED_REQUEST_GAUGE_PROGRESS_TEXT", {given, wanted});
    show("Gift Enabled/Text You Have Amount", "CLUB_NEWS_FEED_REQUEST_HAVE_PROGRESS_TEXT",
         {owned, ReadValue<int>(piece, "requirement")});
    show("Gift Disabled/Text Disabled",
         isFull ? "CLUB_NEWS_FEED_REQUEST_STATE_TEXT_00" : "CLUB_NEWS_FEED_REQUEST_STATE_TEXT_01");
}

void CountGivenPiece(Blackboard* entry, Blackboard* screen, int pieceId, int count) {
    // The gauge of the request is computed from "like", so it goes up by one for each gift,
    // whatever the count.
    AddToCount(entry, "like", 1);
    // Each entry carries its own copy of how many the player has. If he had 5 and gives one, all
    // loaded requests for that piece must say 4, on the first page and on the further ones.
    for (const char* const page : {"clubNewsFeedResponse/feedList", "AdditionalFeedList"})
        for (Blackboard* const other : ReadValue<BlackboardList>(screen, page))
            if (ReadValue(other, "pieceId", -1) == pieceId) AddToCount(other, "possessions", -count);
    const auto members = ReadValue<BlackboardList>(screen, "clubInfoResponse/clubMemberList");
    AddToCount(FindElement(members, "userId", GetMyUserId()), "clubGiving", int64_t{1});
}

void ShowRequestButton(const Element& button, int64_t resetTimestamp, SceneObject* caller) {
    // A reset time equal to the current one still counts as waiting. 0 means ready at once, which
    // the page uses when the timer has run out.
    const bool isReady = resetTimestamp < TimeUtils::GetTimeStamp();
    button.SetBool(isReady);
    // Ends the loading state in which the page leaves the button until the answer comes.
    button.Find("Loading Area").SetActive(false);
    button.Find("Active").SetActive(isReady);
    button.Find("Inactive").SetActive(!isReady);
    // The timer is started only while waiting, and only if the button has one. At its end it sends
    // the event on which the page shows the button as ready.
    if (ContextElement* const timer = button.Find("Inactive/Remaining Timer"); timer && !isReady)
        MetaContextElementUtils::SetCommonRemainingTimer(
            timer, {.targetTimestamp = resetTimestamp,
                    .textFormatKey = "TIME_FORMAT_HHMMSS_TOTALHOUR",
                    .outputFormatKey = "CLUB_NEWS_FEED_REQUEST_SHARE_ITEM_TIMER_OUTPUT",
                    .expireText = "Ended",
                    .caller = caller,
                    .endEvent = "OnRequestReady"});
}

}
