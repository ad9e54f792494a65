/*
 * Turns card packs into cards in an inventory of limited size, and cards into albums, stars and
 * gems. A normal pack puts its cards straight into the inventory; a select pack waits open,
 * holding one place, until SelectCard takes one card or the pack goes back to the inbox. Merging
 * and collecting both take cards out through TakeFromInventory. Stars, sizes and open albums
 * aren't stored but worked out by DescribeCards from the collected cards and the catalogue, so
 * handlers that change something call it last for their answer.
 */
#include <fmt/core.h>

#include <algorithm>
#include <map>

#include "local/features/Inbox.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Season.h"

// The card album. Packs bring cards into the inventory, as long as there is room. A card leaves it for the album, or is
// merged: three equal ones make one of the next step. The stars of an album pay gems, and open the next albums.
//
// The client knows a card by its index. All albums are alike: rows of three steps, with the stars that the catalogue
// says. A test may say by "cardAlbum/nextCards" which cards the next packs have.
namespace Korvane::Local {

namespace {

using NormalPack = RewardInfoValueMergeCardAlbumNormalCardPack;
using SelectPack = RewardInfoValueMergeCardAlbumSelectCardPack;
using NormalPackForInbox = RewardInfoValueMergeCardAlbumNormalCardPackForInbox;
using SelectPackForInbox = RewardInfoValueMergeCardAlbumSelectCardPackForInbox;

// A card's index is album * cards in an album + row * STEPS + step. With 9 cards in an album, card
// 14 is 9 + 3 + 2: album 1, row 1, the last step.
constexpr int STEPS = 3, MERGED = 3;

const Json& CardAlbumRules(const Call& call) { return call.catalogue["card_album"]; }
MergeCardAlbumInfo& KeptCards(Call& call) {
    MergeCardAlbumInfo& kept = call.player.Kept<MergeCardAlbumInfo>("cardAlbum");
    Past(call, kept.lastVideoAdsClaimTimestamp);
    return kept;
}

int CountAlbums(const Call& call) { return static_cast<int>(CardAlbumRules(call)["albums"].Items().size()); }
// Has to be a multiple of STEPS, or the rows of the second album would begin in the middle of a
// step and IsLastStep would be wrong for them.
int CountInAlbum(const Call& call) { return static_cast<int>(CardAlbumRules(call)["cardStars"].Items().size()); }
// A file may be older or newer than the catalogue.
bool IsCard(const Call& call, int card) { return card >= 0 && card < CountAlbums(call) * CountInAlbum(call); }
bool IsLastStep(int card) { return card % STEPS == STEPS - 1; }
bool IsCollected(Call& call, int card) { return KeptCards(call).collectedCardList.Contains(card); }

int GetStars(const Call& call, int card) {
    return static_cast<int>(Whole(CardAlbumRules(call)["cardStars"].Items()[card % CountInAlbum(call)]));
}

// One sum for each album. A collected card that the catalogue doesn't have is passed over, as it
// would point to an album behind the end.
std::vector<int> CountStars(Call& call) {
    std::vector<int> stars(CountAlbums(call));
    for (const int card : KeptCards(call).collectedCardList)
        if (IsCard(call, card)) stars[card / CountInAlbum(call)] += GetStars(call, card);
    return stars;
}

// The id is made of positions, and claims are kept under it. To change the order of the rewards or
// albums in the catalogue would move the claims to other rewards.
std::string GetRewardId(int album, int place) { return fmt::format("{}-{}", album, place); }
int64_t& CollectedReward(Call& call, const std::string& id) { return call.player.Number("cardAlbum/reward/" + id); }

MergeCardAlbumAlbumInfo DescribeAlbum(Call& call, int album, int stars, int allStars) {
    const Json& rules = CardAlbumRules(call)["albums"].Items()[album];
    MergeCardAlbumAlbumInfo info{.albumIndex = album,
                                 .albumStar = stars,
                                 .albumUnlockStarNeed = static_cast<int>(Whole(rules["stars"])),
                                 .albumUnlockLevelNeed = static_cast<int>(Whole(rules["level"]))};
    // Opened by the stars of all albums together, not by its own, and by the player's level; both
    // have to be reached.
    info.isOpened = allStars >= info.albumUnlockStarNeed && call.player.me.level >= info.albumUnlockLevelNeed;
    for (const Json& each : CardAlbumRules(call)["cardStars"].Items())
        info.albumStarMax += static_cast<int>(Whole(each));
    for (const Json& reward : CardAlbumRules(call)["rewards"].Items()) {
        // The length of the list so far is the place of this reward, so the id has to be made
        // before the reward is added.
        const std::string id = GetRewardId(album, static_cast<int>(info.rewardList.size()));
        info.rewardList.push_back(
            {.rewardId = id, .starNeed = static_cast<int>(Whole(reward["stars"])), .rewardGem = Whole(reward["gems"])});
        if (CollectedReward(call, id)) info.collectedRewardList.push_back(id);
    }
    return info;
}

// What the client is told.
MergeCardAlbumInfo DescribeCards(Call& call) {
    const Json& rules = CardAlbumRules(call);
    MergeCardAlbumInfo info = KeptCards(call);
    info.mode = MergeCardAlbumMode::ACTIVE;
    const Json::List& prices = rules["placePrices"].Items();
    const auto expansions = static_cast<size_t>(call.player.Number("cardAlbum/expansions"));
    // 30 places and 10 more for each of 2 expansions make 50.
    info.inventorySize = static_cast<int>(Whole(rules["places"]) + Whole(rules["morePlaces"]) * expansions);
    // The number of expansions bought so far is the index of the next price. After the last price
    // comes -1, which ExpandInventory takes for the end.
    info.expandInventoryGemNeed = expansions < prices.size() ? static_cast<int>(Whole(prices[expansions])) : -1;
    info.videoAdsCooltimeMs = Whole(rules["freePackHours"]) * HOUR;
    const std::vector<int> stars = CountStars(call);
    for (const int each : stars) info.totalStar += each;
    info.collectAllEnabled = info.totalStar >= Whole(rules["collectAllStars"]);
    for (int album = 0; album < std::ssize(stars); ++album)
        info.albumInfoList.push_back(DescribeAlbum(call, album, stars[album], info.totalStar));
    return info;
}

std::vector<int> GetOpenAlbums(Call& call) {
    std::vector<int> open;
    for (const MergeCardAlbumAlbumInfo& album : DescribeCards(call).albumInfoList)
        if (album.isOpened) open.push_back(album.albumIndex);
    return open;
}

template <class T>
T Choose(Call& call, const std::vector<T>& from) {
    // The list must not be empty. For albums this means that at least one has to be open from the
    // start, without stars and at the lowest level.
    return from.at(call.chance() % from.size());
}

// The packs out of which the player hasn't chosen yet: {"id", "gift", "type", "cards"}. Those of one gift belong
// together. Each keeps a place for its card.
Json::List GetOpenPacks(Call& call) { return call.player.Document("cardAlbum/packs").Items(); }
void KeepOpenPacks(Call& call, Json::List packs) { call.player.Document("cardAlbum/packs") = std::move(packs); }

// Each open select pack counts as a card, because one will come out of it. With 30 places, 26
// cards and 2 open packs, 2 more fit and 3 are refused.
void NeedRoom(Call& call, int64_t cards) {
    const int64_t taken = std::ssize(KeptCards(call).inventoryCardList) + std::ssize(GetOpenPacks(call));
    if (taken + cards > DescribeCards(call).inventorySize) throw Refusal{Error::MERGE_CARD_ALBUM_INVENTORY_FULL_ERROR};
}

// By the weights of the pack's steps, out of the albums that are open.
int DrawCard(Call& call, const Json& pack, const std::vector<int>& albums) {
    // Wished cards are used up from the front and returned as they are, without weights or open
    // albums. After the last one, chance decides again.
    if (Json& wished = call.player.Document("cardAlbum/nextCards"); !wished.Items().empty()) {
        Json::List cards = wished.Items();
        const auto card = static_cast<int>(Whole(cards.front()));
        cards.erase(cards.begin());
        wished = std::move(cards);
        return card;
    }
    // The weights are parts of 100, taken off one by one. With 70, 25 and 5, a draw of 80 leaves
    // 10 after the first and falls below 0 at the second: step 1. A draw of 96 passes both and
    // gets step 2. The last weight isn't read, as that step takes the rest.
    int64_t drawn = static_cast<int64_t>(call.chance() % 100);
    int step = 0;
    while (step < STEPS - 1 && (drawn -= Whole(pack["steps"].Items().at(step))) >= 0) ++step;
    // Each row of an album is equally likely, whatever its stars.
    const uint64_t row = call.chance() % static_cast<uint64_t>(CountInAlbum(call) / STEPS);
    return Choose(call, albums) * CountInAlbum(call) + static_cast<int>(row) * STEPS + step;
}

// The type's number is the index in the catalogue's list, which normal and select packs share. A
// new type needs its row at the same position.
const Json& GetPackRules(Call& call, auto type) {
    return CardAlbumRules(call)["packs"].Items().at(static_cast<size_t>(type));
}

RewardResultMergeCardAlbumNormalCardPack OpenPacks(Call& call, const NormalPack& promise) {
    const Json& pack = GetPackRules(call, promise.cardPackType);
    const int count = std::max(promise.count, 1);
    // Asked once for the cards of all packs together, before the first is drawn, so a gift is
    // opened as a whole or refused as a whole.
    NeedRoom(call, count * Whole(pack["cards"]));
    RewardResultMergeCardAlbumNormalCardPack result;
    const std::vector<int> albums = GetOpenAlbums(call);
    for (int i = 0; i < count; ++i) {
        MergeCardAlbumNormalCardPackResult drawn;
        while (std::ssize(drawn.cardIndexList) < Whole(pack["cards"])) {
            const int card = DrawCard(call, pack, albums);
            KeptCards(call).inventoryCardList.push_back(card);
            drawn.cardIndexList.push_back(card);
            // New means not in the album yet. Copies in the inventory don't count, so a card that
            // is drawn twice can be listed twice.
            if (!IsCollected(call, card)) drawn.newCollectedCardIndexList.push_back(card);
            if (IsLastStep(card)) drawn.maxStepCardIndexList.push_back(card);
        }
        result.earnCardList.push_back(drawn);
    }
    return result;
}

// Takes the offer that was given back first and removes it, so each returned offer serves one
// pack.
Json::List TakeReturnedOffer(Call& call) {
    Json::List offers = call.player.Document("cardAlbum/offers").Items();
    if (offers.empty()) return {};
    const Json::List oldest = offers.front().Items();
    offers.erase(offers.begin());
    call.player.Document("cardAlbum/offers") = std::move(offers);
    return oldest;
}

RewardResultMergeCardAlbumSelectCardPack OfferCards(Call& call, const SelectPack& promise) {
    const Json& pack = GetPackRules(call, promise.cardPackType);
    const int count = std::max(promise.count, 1);
    // A pack needs one place, however many cards it offers, since one of them will be taken.
    NeedRoom(call, count);
    RewardResultMergeCardAlbumSelectCardPack result;
    Json::List packs = GetOpenPacks(call);
    // All packs of this call share the gift number, by which CancelSelection finds them again.
    const int64_t gift = ++call.player.Number("cardAlbum/gifts");
    const std::vector<int> albums = GetOpenAlbums(call);
    for (int i = 0; i < count; ++i) {
        const int64_t id = ++call.player.Number("cardAlbum/packCount");
        Json::List cards = TakeReturnedOffer(call);
        // Cards of one offer differ from each other. The number of tries is bounded because the
        // open albums may have too few cards for that, or too rare ones; the offer then stays
        // shorter. A returned offer that is long enough draws nothing.
        for (int tries = 0; tries < 200 && std::ssize(cards) < Whole(pack["cards"]); ++tries)
            if (const Json card = DrawCard(call, pack, albums); std::ranges::find(cards, card) == cards.end())
                cards.push_back(card);
        packs.push_back(Json::Object{
            {"id", id}, {"gift", gift}, {"type", static_cast<int>(promise.cardPackType)}, {"cards", std::move(cards)}});
        result.selectCardPackIdList.push_back(static_cast<int>(id));
    }
    // The list was changed as a copy, so without this the new packs would be lost.
    KeepOpenPacks(call, std::move(packs));
    return result;
}

// Those of a kind stand together there, and can be opened one after the other.
template <class Pack>
void PutInInbox(Call& call, const auto& promise) {
    // The inbox gets the plain kinds, even for a promise that was meant for the inbox. Opening the
    // letter then opens the pack, instead of sending another letter.
    constexpr RewardType TYPE = std::is_same_v<Pack, SelectPack> ? RewardType::MERGE_CARD_ALBUM_SELECT_CARD_PACK
                                                                 : RewardType::MERGE_CARD_ALBUM_NORMAL_CARD_PACK;
    // A promise without a count is one pack, as in OpenPacks and OfferCards.
    const Pack packs{.cardPackType = promise.cardPackType, .count = std::max(promise.count, 1)};
    AddToInbox(call, {.title = "A card pack",
                      .message = "{merge_card_album_card_pack_type} {merge_card_album_card_pack_count}",
                      .type = InboxTypes::REWARD,
                      .extraData = InboxExtraDataReward{
                          .reward = RewardInfo{.type = TYPE, .value = packs},
                          .groupId = fmt::format("cards-{}", static_cast<int>(promise.cardPackType))}});
}
// A reward holds one kind of value, so at most one of these lines does anything.
void PutPacks(Call& call, const RewardInfo& reward) {
    if (const auto* const packs = reward.value.As<NormalPack>()) PutInInbox<NormalPack>(call, *packs);
    if (const auto* const packs = reward.value.As<SelectPack>()) PutInInbox<SelectPack>(call, *packs);
    if (const auto* const packs = reward.value.As<NormalPackForInbox>()) PutInInbox<NormalPack>(call, *packs);
    if (const auto* const packs = reward.value.As<SelectPackForInbox>()) PutInInbox<SelectPack>(call, *packs);
}
template <class Pack, class Promise, class Result>
Result SendPacks(Call& call, const Promise& promise) {
    PutInInbox<Pack>(call, promise);
    return {.cardPackType = promise.cardPackType, .count = promise.count};
}

// Takes those that fit out of the open packs, and puts them back into the inbox. The next one that is opened has the
// same cards: to put one back brings no better ones.
void ReturnOpenPacks(Call& call, const auto& fits) {
    // Whatever doesn't fit stays open in its old order. For each pack that goes, one offer is
    // remembered and one letter is written; the two must stay in step, or a pack that is opened
    // later would get no remembered cards.
    Json::List left, offers = call.player.Document("cardAlbum/offers").Items();
    for (const Json& pack : GetOpenPacks(call)) {
        if (!fits(pack)) {
            left.push_back(pack);
            continue;
        }
        offers.push_back(pack["cards"]);
        PutInInbox<SelectPack>(
            call, SelectPack{.cardPackType = static_cast<MergeCardAlbumSelectCardPackType>(Whole(pack["type"]))});
    }
    call.player.Document("cardAlbum/offers") = std::move(offers);
    KeepOpenPacks(call, std::move(left));
}

// Nothing is open any more when a lobby begins. Packs that were won before there was an album are in the inbox, too.
void TellCardAlbum(Call& call, LobbyResponseV8& lobby) {
    using enum RewardType;
    // Goes first, since each pack that is still open would hold a place in the inventory.
    ReturnOpenPacks(call, [](const Json&) { return true; });
    for (const RewardType type :
         {MERGE_CARD_ALBUM_NORMAL_CARD_PACK, MERGE_CARD_ALBUM_SELECT_CARD_PACK,
          MERGE_CARD_ALBUM_NORMAL_CARD_PACK_FOR_INBOX, MERGE_CARD_ALBUM_SELECT_CARD_PACK_FOR_INBOX})
        for (const RewardInfo& reward : TakeKeptRewards(call, type)) PutPacks(call, reward);
    const MergeCardAlbumInfo info = DescribeCards(call);
    lobby.mergeCardAlbumLobbyInfo =
        MergeCardAlbumLobbyInfo{.inventorySize = info.inventorySize,
                                .inventoryCardCount = static_cast<int>(info.inventoryCardList.size()),
                                .mode = info.mode};
}

template <class Request, class Response>
void TellCards(Call& call, const Request&, Response& answer) {
    answer.info = DescribeCards(call);
}

// Without so many copies of each. The others keep their order.
void TakeFromInventory(Call& call, std::map<int, int> copies) {
    auto left = Engine::List<int>::Empty();
    for (const int card : KeptCards(call).inventoryCardList)
        if (const auto taken = copies.find(card); taken != copies.end() && taken->second > 0) --taken->second;
        else left.push_back(card);
    // A number above 0 is a copy that wasn't found. The check comes before the new list is stored,
    // so a refusal leaves the inventory as it was.
    if (std::ranges::any_of(copies, [](const auto& each) { return each.second > 0; }))
        throw Refusal{Error::MERGE_CARD_ALBUM_CARD_NOT_IN_INVENTORY_ERROR};
    KeptCards(call).inventoryCardList = left;
}

// The next one of its row. For a last one comes one of another row: one that the player lacks, or else one of the best.
int GetMerged(Call& call, int card) {
    // The steps of a row have neighbouring indices, so the next one is simply the following card.
    if (!IsLastStep(card)) return card + 1;
    std::vector<int> missing, best;
    int most = 0;
    for (const int album : GetOpenAlbums(call))
        for (int place = STEPS - 1; place < CountInAlbum(call); place += STEPS) {
            const int other = album * CountInAlbum(call) + place;
            // Three copies of a card don't bring the same card back.
            if (other == card) continue;
            // A copy that waits in the inventory is as good as collected here, so the player isn't
            // given a second one while another is lacking.
            if (!IsCollected(call, other) && !KeptCards(call).inventoryCardList.Contains(other))
                missing.push_back(other);
            const int stars = GetStars(call, other);
            // Keeps those with the most stars so far: 1, 3, 3, 2 leave the two cards with 3. If
            // the open albums had no other last step than the merged one, the list would be empty,
            // and Choose needs an entry.
            if (stars > most) best.clear();
            if (stars >= most) best.push_back(other);
            most = std::max(most, stars);
        }
    return Choose(call, missing.empty() ? best : missing);
}

// Each kind once: what that makes may be merged by the next request.
void MergeAll(Call& call, const MergeCardAlbumSimpleRequest&, MergeCardAlbumMergeAllCardsResponse& answer) {
    std::map<int, int> copies, used;
    // Counted before anything changes, so cards made here don't take part in the same request.
    for (const int card : KeptCards(call).inventoryCardList) ++copies[card];
    for (const auto& [card, count] : copies) {
        // Cards that the catalogue doesn't have stay where they are.
        if (count < MERGED || !IsCard(call, card)) continue;
        const int made = GetMerged(call, card);
        // Of 7 copies, 7 / 3 * 3 = 6 go and 2 new cards come; one copy stays. Both new ones are of
        // the same kind, as it is chosen once for each merged card.
        used[card] = count / MERGED * MERGED;
        answer.mergeInfoList.push_back({.deletedCardIndex = card,
                                        .deletedCardCount = used[card],
                                        .addedCardIndex = made,
                                        .addedCardCount = count / MERGED,
                                        .isNewCollected = !IsCollected(call, made),
                                        .isMaxStep = IsLastStep(made)});
    }
    if (used.empty()) throw Refusal{Error::MERGE_CARD_ALBUM_CARD_NOT_IN_INVENTORY_ERROR};
    // Takes the old cards out before the new ones come in. Three make one, so the result has room
    // and NeedRoom isn't asked.
    TakeFromInventory(call, used);
    for (const MergeCardAlbumMergeInfo& merge : answer.mergeInfoList)
        for (int i = 0; i < merge.addedCardCount; ++i)
            KeptCards(call).inventoryCardList.push_back(merge.addedCardIndex);
    answer.info = DescribeCards(call);
}

// The two checks come before the card is taken, so a refused card stays in the inventory. A card
// that isn't there is refused by TakeFromInventory, before the album changes.
void CollectOne(Call& call, int card) {
    if (!IsCard(call, card)) throw Refusal{Error::MERGE_CARD_ALBUM_INVALID_CARD_INDEX_ERROR};
    if (IsCollected(call, card)) throw Refusal{Error::MERGE_CARD_ALBUM_ALREADY_COLLECTED_CARD_ERROR};
    TakeFromInventory(call, {{card, 1}});
    KeptCards(call).collectedCardList.push_back(card);
}

void CollectCard(Call& call, const MergeCardAlbumCollectCardRequest& request,
                 MergeCardAlbumCollectCardResponse& answer) {
    CollectOne(call, answer.addedCard = request.cardIndex);
    answer.info = DescribeCards(call);
}

void CollectAll(Call& call, const MergeCardAlbumSimpleRequest&, MergeCardAlbumCollectAllCardsResponse& answer) {
    if (!DescribeCards(call).collectAllEnabled) throw Refusal{Error::FEATURE_NOT_UNLOCKED_ERROR};
    // Runs over a copy, because CollectOne replaces the inventory during the loop. Of several
    // equal cards the first is collected; the others are found collected by then and stay.
    for (const int card : KeptCards(call).inventoryCardList.Copy()) {
        if (!IsCard(call, card) || IsCollected(call, card)) continue;
        CollectOne(call, card);
        answer.addedCollectedCardList.push_back(card);
    }
    answer.info = DescribeCards(call);
}

void DeleteCards(Call& call, const MergeCardAlbumDeleteCardsRequest& request,
                 MergeCardAlbumDeleteCardsResponse& answer) {
    std::map<int, int> copies;
    // A card that is named twice means two copies. If one of them is missing, none is deleted.
    // There is no check by IsCard, so cards that have left the catalogue can be cleared away here.
    for (const int card : request.cardIndexList) ++copies[card];
    TakeFromInventory(call, copies);
    answer.info = DescribeCards(call);
}

void ExpandInventory(Call& call, const MergeCardAlbumSimpleRequest&, MergeCardAlbumExpandInventoryResponse& answer) {
    // Depends on the number of expansions so far, so it must be read before that goes up.
    const int price = DescribeCards(call).expandInventoryGemNeed;
    if (price < 0) throw Refusal{Error::MERGE_CARD_ALBUM_INVENTORY_EXPAND_ALREADY_MAX_ERROR};
    SpendGems(call, price);
    ++call.player.Number("cardAlbum/expansions");
    answer.info = DescribeCards(call);
}

void ClaimFreePack(Call& call, const MergeCardAlbumSimpleRequest&, MergeCardAlbumClaimVideoAdsResponse& answer) {
    int64_t& last = KeptCards(call).lastVideoAdsClaimTimestamp;
    // The first claim has no time before it and needs no waiting. With 4 hours, a claim is
    // possible again from the moment when exactly 4 hours have passed.
    if (last > 0 && call.now < last + DescribeCards(call).videoAdsCooltimeMs)
        throw Refusal{Error::VIDEO_ADS_COOLTIME_NOT_YET_ERROR};
    last = call.now;
    answer.rewardResult = Grant(call, CardAlbumRules(call)["freePack"])[0];
    answer.info = DescribeCards(call);
}

void CollectAlbumReward(Call& call, const MergeCardAlbumCollectRewardRequest& request,
                        MergeCardAlbumCollectRewardResponse& answer) {
    if (CollectedReward(call, request.rewardId)) throw Refusal{Error::MERGE_CARD_ALBUM_ALREADY_COLLECTED_REWARD_ERROR};
    for (const MergeCardAlbumAlbumInfo& album : DescribeCards(call).albumInfoList)
        for (const MergeCardAlbumRewardInfo& reward : album.rewardList) {
            // Needs the right id, enough stars in this very album, and an album that is open. If
            // one of them fails, the search runs to its end and the request gets the same refusal
            // as an unknown id.
            if (reward.rewardId != request.rewardId || reward.starNeed > album.albumStar || !album.isOpened) continue;
            // Noted before the album is described, so that the answer already shows the reward as
            // collected.
            CollectedReward(call, reward.rewardId) = 1;
            answer.rewardResult = Grant(call, Json::Object{{"gems", reward.rewardGem}})[0];
            answer.info = DescribeCards(call);
            return;
        }
    throw Refusal{Error::MERGE_CARD_ALBUM_INVALID_ALBUM_REWARD_ID_ERROR};
}

// Returns the pack itself and not a reference into the list, so callers can still use it after
// they have changed the open packs.
Json FindOpenPack(Call& call, int id) {
    for (const Json& pack : GetOpenPacks(call))
        if (Whole(pack["id"]) == id) return pack;
    throw Refusal{Error::MERGE_CARD_ALBUM_INVALID_SELECT_CARD_PACK_ID_ERROR};
}

void ListOffer(Call& call, const MergeCardAlbumSelectCardPackCardListRequest& request,
               MergeCardAlbumSelectCardPackCardListResponse& answer) {
    const Json pack = FindOpenPack(call, request.selectCardPackId);
    for (const Json& card : pack["cards"].Items()) answer.cardIndexList.push_back(static_cast<int>(Whole(card)));
}

void SelectCard(Call& call, const MergeCardAlbumSelectSelectCardPackRequest& request,
                MergeCardAlbumSelectSelectCardPackResponse& answer) {
    const Json pack = FindOpenPack(call, request.selectCardPackId);
    // The client may name just a card that this pack offers.
    if (std::ranges::find(pack["cards"].Items(), Json(request.cardIndex)) == pack["cards"].Items().end())
        throw Refusal{Error::MERGE_CARD_ALBUM_INVALID_CARD_INDEX_ERROR};
    Json::List left = GetOpenPacks(call);
    // Compares whole packs. Their ids come from a counter that goes up with each pack, so exactly
    // one is removed.
    std::erase(left, pack);
    KeepOpenPacks(call, std::move(left));
    // Needs no NeedRoom: the pack has held this place since it was opened, and gave it up just
    // above.
    KeptCards(call).inventoryCardList.push_back(request.cardIndex);
    answer.cardIndex = request.cardIndex;
    answer.isNewCollected = !IsCollected(call, request.cardIndex);
    answer.isMaxStep = IsLastStep(request.cardIndex);
}

// The others of the same gift would never be opened.
void CancelSelection(Call& call, const MergeCardAlbumCancelSelectCardPackRequest& request, SimpleResponse&) {
    const Json cancelled = FindOpenPack(call, request.selectCardPackId);
    // The whole gift goes back, the named pack with it, and each pack keeps its cards for the next
    // opening.
    ReturnOpenPacks(call, [&](const Json& pack) { return pack["gift"] == cancelled["gift"]; });
}

// The handlers aren't called by name elsewhere; a new request needs its row here. Entering and
// asking for the information differ in their message types alone, so they share a template.
const Feature CARD_ALBUM{
    {"/v0/merge_card_album/enter", TellCards<MergeCardAlbumEnterRequest, MergeCardAlbumEnterResponse>},
    {"/v0/merge_card_album/info", TellCards<MergeCardAlbumSimpleRequest, MergeCardAlbumInfoResponse>},
    {"/v0/merge_card_album/inventory/expand", ExpandInventory},
    {"/v0/merge_card_album/card/merge/all", MergeAll},
    {"/v0/merge_card_album/card/collect", CollectCard},
    {"/v0/merge_card_album/card/collect/all", CollectAll},
    {"/v0/merge_card_album/card/delete", DeleteCards},
    {"/v0/merge_card_album/claim_video_acls", ClaimFreePack},
    {"/v0/merge_card_album/reward/collect", CollectAlbumReward},
    {"/v0/merge_card_album/select_card_pack/card_list", ListOffer},
    {"/v0/merge_card_album/select_card_pack/select", SelectCard},
    {"/v0/merge_card_album/select_card_pack/cancel", CancelSelection},
    {TellCardAlbum}};

// A plain pack is opened or offered at once and needs room in the inventory. The kinds for the
// inbox just write a letter, so they go through even when the inventory is full.
const RewardKinds CARD_REWARDS{
    {RewardType::MERGE_CARD_ALBUM_NORMAL_CARD_PACK, OpenPacks, PutPacks},
    {RewardType::MERGE_CARD_ALBUM_SELECT_CARD_PACK, OfferCards, PutPacks},
    {RewardType::MERGE_CARD_ALBUM_NORMAL_CARD_PACK_FOR_INBOX,
     SendPacks<NormalPack, NormalPackForInbox, RewardResultMergeCardAlbumNormalCardPackForInbox>, RewardRow::BY_INBOX},
    {RewardType::MERGE_CARD_ALBUM_SELECT_CARD_PACK_FOR_INBOX,
     SendPacks<SelectPack, SelectPackForInbox, RewardResultMergeCardAlbumSelectCardPackForInbox>, RewardRow::BY_INBOX}};

}

}
