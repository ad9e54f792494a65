/*
 * Answers what can be merged, collected or claimed in the album, and marks what is new to the
 * player. The lists come from the lobby info on the blackboard, while what he has seen lies in the
 * preferences as counts by index. The save functions overwrite that memory with the present state,
 * and the badge functions compare the two. Badges must therefore be read before saving, or they
 * are lost. HasNews needs only counts and a stored flag, so it works without the album's lists.
 */
#include "state/metagames/MergeCards.h"

#include <map>

#include "engine/base/Json.h"
#include "events/EventSender.h"
#include "state/Lists.h"
#include "wire/messages/Season.h"

namespace Korvane::MergeCardUtils {

using BlackboardQueryUtils::ReadValue;

namespace {

constexpr const char* SEEN_CARDS_KEY = "MERGE_CARD_INVENTORY_CARD_LIST";
constexpr const char* SEEN_STARS_KEY = "MERGE_CARD_COLLECTED_ALBUM_LIST";
constexpr const char* REWARD_READY_KEY = "MERGE_CARD_SAVE_ALBUM_REWARD_ACQUIRABLE";

using Counts = std::map<int, int>;

// Cards 4, 4, 9 give two copies of 4 and one of 9; an index that doesn't occur has no entry.
Counts CountCopies(const List<int>& cards) {
    Counts copies;
    for (const int card : cards) ++copies[card];
    return copies;
}

// As an object whose keys are the indices.
void Save(const char* key, const Counts& counts) {
    Json::Object seen;
    for (const auto& [index, count] : counts) seen.emplace_back(std::to_string(index), count);
    Preferences::Current().SetText(key, Json(std::move(seen)).Write());
}
// Text that can't be parsed counts as nothing seen, so cards and albums then show as new instead
// of raising an error.
Counts ReadSaved(const char* key) try {
    Counts counts;
    const Json saved = Json::Parse(Preferences::Current().GetText(key));
    for (const auto& [index, count] : saved.Members())
        counts[std::atoi(index.c_str())] = static_cast<int>(count.Number());
    return counts;
} catch (const Json::ParseError&) {
    return {};
}

int ReadStars(Blackboard* album) { return ReadValue<int>(album, "albumStar"); }

}

void AddCardCount(int addCount) {
    InventoryCardCount.Set(InventoryCardCount() + addCount);
    EventSender::SendGlobalMetaEvent({"OnMetaGameChanged"});
}

int64_t NextVideoAdsClaimTimestamp() {
    constexpr StateValue<int64_t> LAST{"/mergeCardAlbumLobbyInfo/lastVideoAdsClaimTimestamp"},
        REST{"/mergeCardAlbumLobbyInfo/videoAdsCooltimeMs"};
    return LAST() + REST();
}

bool IsCollectedCard(int cardIndex) { return CollectedCardList().Contains(cardIndex); }

bool IsCollectibleAllCard() {
    const Counts collected = CountCopies(CollectedCardList());
    // One card of the inventory that isn't collected yet is enough.
    return std::ranges::any_of(InventoryCardList(), [&](int card) { return !collected.contains(card); });
}

bool IsMergeCardAllPossible() {
    return std::ranges::any_of(CountCopies(InventoryCardList()), [](const auto& copies) { return copies.second > 2; });
}

bool HasAcquirableCollectReward(Blackboard* album) {
    const auto collected = ReadValue<List<std::string>>(album, "collectedRewardList");
    // The album must be open, its stars must reach what the reward needs, and the reward's id must
    // not be among the collected ones.
    return ReadValue<bool>(album, "isOpened") &&
           std::ranges::any_of(ReadValue<BlackboardList>(album, "rewardList"), [&](Blackboard* reward) {
               return ReadValue<int>(reward, "starNeed") <= ReadStars(album) &&
                      !collected.Contains(ReadValue<std::string>(reward, "rewardId"));
           });
}

void SaveInventoryCardList() {
    // Until the list has arrived the old memory is kept; saving an empty one would make every card
    // new again.
    if (!InventoryCardList().IsNone()) Save(SEEN_CARDS_KEY, CountCopies(InventoryCardList()));
}

void SaveInventoryCardList(const ClientModels::MergeCardAlbumMergeAllCardsResponse& merged) {
    if (!merged.info) return;
    Counts seen = CountCopies(merged.info->inventoryCardList);
    // The new inventory already holds the added copies, so they are taken off again. If card 7 now
    // has 3 copies and a merge added 1, then 2 are saved and one copy gets a badge.
    for (const auto& merge : merged.mergeInfoList) seen[merge.addedCardIndex] -= merge.addedCardCount;
    Save(SEEN_CARDS_KEY, seen);
}

// An index that was never saved reads as 0 and so counts as unseen.
bool IsNewCard(int cardIndex) { return ReadSaved(SEEN_CARDS_KEY)[cardIndex] <= 0 && !IsCollectedCard(cardIndex); }

List<bool> GetSaveCardNewBadge() {
    Counts seen = ReadSaved(SEEN_CARDS_KEY);
    auto areNew = List<bool>::Empty();
    // Each copy uses up one that was seen. With one copy of 5 saved, an inventory of 5, 5, 8 gives
    // false, true, true.
    for (const int card : InventoryCardList()) areNew.push_back(--seen[card] < 0);
    return areNew;
}

void SaveCollectedCardAlbums() {
    Counts stars;
    for (Blackboard* const album : AlbumInfoList()) stars[ReadValue<int>(album, "albumIndex")] = ReadStars(album);
    // Without albums the stars saved earlier stay.
    if (!stars.empty()) Save(SEEN_STARS_KEY, stars);
}

List<bool> GetSaveAlbumNewBadge() {
    Counts seen = ReadSaved(SEEN_STARS_KEY);
    auto areNew = List<bool>::Empty();
    for (Blackboard* const album : AlbumInfoList())
        areNew.push_back(seen[ReadValue<int>(album, "albumIndex")] < ReadStars(album));
    return areNew;
}

void UpdateSaveAlbumRewardAcquirable() {
    // While the albums aren't known, the flag from the last time stands.
    if (!AlbumInfoList().IsNone())
        Preferences::Current().SetInt(REWARD_READY_KEY,
                                      std::ranges::any_of(AlbumInfoList(), HasAcquirableCollectReward));
}

bool HasNews() {
    const Preferences& seen = Preferences::Current();
    // The second half reads the flag that UpdateSaveAlbumRewardAcquirable has left, so it is only
    // as fresh as that call.
    return seen.GetInt(SEEN_COUNT_KEY) < InventoryCardCount() || seen.GetInt(REWARD_READY_KEY) > 0;
}

}
