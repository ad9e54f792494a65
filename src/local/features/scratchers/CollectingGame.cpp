/*
 * Keeps the player's chests and pieces for the running event and turns them into scratch cards. A
 * paid spin, a free claim or a reward adds a chest, opening it adds pieces, and redeeming a
 * complete set uses them up. Requests, spins and rewards work through a Collection, whose
 * references write straight into the player's saved state. SettleEvent changes from one event to
 * the next, sending complete cards and carrying unopened chests over.
 */
#include "local/features/scratchers/CollectingGame.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "local/features/Ends.h"
#include "local/features/Events.h"
#include "local/features/Missions.h"
#include "local/features/Rewards.h"
#include "local/features/Seasons.h"
#include "local/features/Turns.h"
#include "local/features/Wallet.h"
#include "local/features/club/Clubs.h"
#include "local/features/metagames/CommonGame.h"
#include "local/features/scratchers/Scratchers.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Play.h"

// Spins bring chests, chests bring pieces, and four kinds of pieces make a scratch card. Each event has other cards.
// Those that are complete when it ends go to the inbox, and chests wait for the next one. A test may say by
// "/nextChest" what the next bet brings.
namespace Korvane::Local {

namespace {

// PIECES is the number of kinds per card and the stride of the flat piece list: card 2, counted
// from 0, owns indexes 8 to 11, which are piece ids 9 to 12.
constexpr int CHESTS = 4, PIECES = 4;
constexpr int GAME = 1;       // whose pictures there are
// Event 12003 belongs to round 12, and events of one round use the same set of cards.
constexpr int ROUNDS = 1000;  // an event's id without its last three digits is its round

const Json& CollectingRules(const Call& call) { return call.catalogue["collecting_game"]; }
// Chests, free chests, and the pieces that were received. The pieces themselves are where the club gives them too.
CollectingGameInfoResponseV1& KeptChests(Call& call) {
    CollectingGameInfoResponseV1& kept = call.player.Kept<CollectingGameInfoResponseV1>("collectingGame/chests");
    Past(call, kept.lastFreePackCollectTimestamp);
    Past(call, kept.lastFreeChestVideoAdsClaimTimestamp);
    return kept;
}

// A view of saved state and not a copy: the members are references, so even const methods change
// what the player owns, and two Collections in one call see each other's changes. The call member
// has to stay declared first, because the other members are initialized from it.
class Collection {
    Call& call;

public:
    CollectingGameInfoResponseV1& chests = KeptChests(call);

    explicit Collection(Call& call) : call(call) {}
    // For requests that name an event. Code that must also work between events constructs a
    // Collection directly.
    static Collection Need(Call& call, int eventId) {
        NeedEvent(call, EventInfoType::COLLECTING_GAME, eventId);
        return Collection(call);
    }

    void SettleEvent() const {
        const auto event = FindEvent(call, EventInfoType::COLLECTING_GAME);
        // The callback names the cards by eventId, so it gives the right ones only while that
        // still holds the event that ended. Begin then lays out the new one.
        if (Seasons{call, "collectingGame", eventId, [this] { SendCards(); }}.Settle(event)) Begin();
        if (!event) return;
        // Chests that waited move into the list, and the exchange sets the waiting number to zero
        // so that they are not added again at the next settling.
        for (ScratcherPackInfo& chest : chests.packList)
            chest.possessions += static_cast<int>(std::exchange(WaitingChests(chest.packId), 0));
    }

    // Without an event the id is not checked, since there may be no list to check it against. With
    // one, an unknown id is refused by FindChest.
    void AddChests(int id, int count) const {
        if (FindEvent(call, EventInfoType::COLLECTING_GAME)) FindChest(id).possessions += count;
        else WaitingChests(id) += count;
    }

    ScratcherPackInfo& FindChest(int id) const {
        for (ScratcherPackInfo& chest : chests.packList)
            if (chest.packId == id) return chest;
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    }
    int CountChests() const {
        int count = 0;
        for (const ScratcherPackInfo& chest : chests.packList) count += chest.possessions;
        return count;
    }
    int CountCards() const {
        int count = 0;
        for (int card = 0; card < CountKinds(); ++card) count += CountCards(card);
        return count;
    }

    MessageList<CollectingGameScratcherInfo> DescribeCards() const {
        MessageList<CollectingGameScratcherInfo> cards;
        for (int card = 0; card < CountKinds(); ++card) cards.push_back(DescribeCard(card));
        return cards;
    }
    // Takes the index from 0, while the client gets the id from 1.
    CollectingGameScratcherInfo DescribeCard(int card) const {
        CollectingGameScratcherInfo described{.scratcherId = card + 1,
                                              .reward = PromiseGrownScratcher(call, GetName(card))};
        for (int i = 0; i < PIECES; ++i) described.pieceList.push_back(pieces[card * PIECES + i]);
        return described;
    }

    // The better the chest, the more pieces, and the rarer ones.
    MessageList<CollectingGamePackOpenInfo> Open(int chestId) const {
        ScratcherPackInfo& chest = FindChest(chestId);
        // Checked before anything is taken, so a refused request leaves the number of chests as it
        // was.
        if (chest.possessions < 1) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
        --chest.possessions;
        std::map<size_t, int> found;
        // Chest 1 gives 4 pieces and chest 4 gives 7. Equal draws are gathered under one index, so
        // each kind is listed once with its count.
        for (int i = 0; i < PIECES - 1 + chestId; ++i) ++found[DrawPiece(chestId)];
        MessageList<CollectingGamePackOpenInfo> opened;
        for (const auto& [index, count] : found) {
            ScratcherPieceInfo& piece = pieces[index];
            piece.possessions += count;
            opened.push_back({.pieceId = piece.pieceId, .rarity = piece.rarity, .count = count});
        }
        return opened;
    }

    RewardResult Redeem(int cardId) const {
        const int card = cardId - 1;
        // The range is tested before CountCards, which indexes the pieces unchecked. An id of 0
        // becomes -1 and is refused here.
        if (card < 0 || card >= CountKinds() || CountCards(card) < 1) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
        UsePieces(card, 1);
        return Grant(call, PromiseGrownScratcher(call, GetName(card)));
    }

private:
    // For the next event.
    int64_t& WaitingChests(int id) const { return call.player.Number(fmt::format("collectingGame/waiting/{}", id)); }

    // Zero until Begin has filled the pieces, so loops over the cards then do nothing.
    int CountKinds() const { return static_cast<int>(pieces.size()) / PIECES; }
    ScratcherName GetName(int card) const {
        const Json::List& sets = CollectingRules(call)["cards"].Items();
        // The sets take turns by round: with 5 sets, round 12 uses the one at index 2. Each set
        // needs a name for every group of four pieces, or at throws.
        const Json& name = sets.at(eventId / ROUNDS % std::ssize(sets)).Items().at(card);
        return FromJson<RewardInfoValueScratcher>(Json::Object{{"scratcherName", name}}).scratcherName;
    }
    // The scarcest piece decides. With 5, 4, 3 and 2 pieces and requirements of 2, 2, 1 and 1, the
    // quotients are 2, 2, 3 and 2, so two cards are complete. The first piece's possessions only
    // serve as an upper bound to start from, and a requirement of 0 is divided by as 1.
    int CountCards(int card) const {
        int count = pieces[card * PIECES].possessions;
        for (int i = 0; i < PIECES; ++i) {
            const ScratcherPieceInfo& piece = pieces[card * PIECES + i];
            count = std::min(count, piece.possessions / std::max(piece.requirement, 1));
        }
        return count;
    }
    // Does not check the stock: a caller must not ask for more than CountCards gives, or
    // possessions go below zero.
    void UsePieces(int card, int times) const {
        for (int i = 0; i < PIECES; ++i) {
            ScratcherPieceInfo& piece = pieces[card * PIECES + i];
            piece.possessions -= times * piece.requirement;
        }
    }

    void Begin() const {
        // Has to come before the reset, which wipes the list. Two unopened chests of id 3 become
        // two waiting ones, and SettleEvent puts them into the new list right after.
        for (const ScratcherPackInfo& chest : chests.packList) WaitingChests(chest.packId) += chest.possessions;
        // This also resets the free chest times and the list of pieces received from others.
        chests = {};
        pieces = {};
        for (int id = 1; id <= CHESTS; ++id)
            chests.packList.push_back({.packId = id, .collectingGameId = GAME, .packImageId = id});
        int id = 0;
        // The catalogue holds one list of rarities per card, and ids run on through all of them.
        // Each list must have PIECES entries, or the pieces of later cards shift.
        for (const Json& rarities : CollectingRules(call)["pieces"].Items())
            for (const Json& rarity : rarities.Items())
                pieces.push_back({.pieceId = ++id,
                                  .rarity = static_cast<ScratcherPieceRarity>(Whole(rarity)),
                                  .requirement = Whole(rarity) < 3 ? 2 : 1,
                                  .shareCapacity = 3});
    }
    void SendCards() const {
        for (int card = 0; card < CountKinds(); ++card) {
            const int count = CountCards(card);
            // Sent before the pieces are used up. The same count serves both steps, so leftovers
            // stay behind until Begin clears them.
            SendScratchers(call, GetName(card), count, RewardCauseType::COLLECTING_GAME);
            UsePieces(card, count);
        }
    }

    // Rarity 1 weighs 1 for every chest, and each further step multiplies by 0.5 for chest 1 and
    // by 0.95 for chest 4. A piece of rarity 3 thus weighs 0.25 in the first and about 0.9 in the
    // last.
    size_t DrawPiece(int chestId) const {
        std::vector<double> weights;
        for (const ScratcherPieceInfo& piece : pieces)
            weights.push_back(std::pow(0.35 + 0.15 * chestId, static_cast<int>(piece.rarity) - 1));
        return std::discrete_distribution<size_t>(weights.begin(), weights.end())(call.chance);
    }

    int64_t& eventId = call.player.Number("collectingGame/event");
    MessageList<ScratcherPieceInfo>& pieces = GetSharedPieces(call);
};

// The level of a bet says which chests it can bring.
int GetGaugeLevel(const Call& call, int64_t bet) {
    const Json::List& levels = CollectingRules(call)["bets"].Items();
    // Counts the thresholds that the bet reaches, so the list must be in ascending order. With
    // 100, 500 and 1000, a bet of 99 has level 0 and one of 500 has level 2.
    return static_cast<int>(std::ranges::upper_bound(levels, bet, {}, Whole) - levels.begin());
}

CollectingGameEnterInfo DescribeCollection(Call& call) {
    const Collection collection(call);
    CollectingGameEnterInfo info{.totalPossessions = collection.CountChests(),
                                 .completeScratchers = collection.CountCards()};
    // A set, because machines share bets: each is listed once, from the smallest up.
    std::set<int64_t> bets;
    for (const auto& [gameId, machine] : call.catalogue.GetMachines())
        for (const Json& bet : (*machine)["bets"].Items()) bets.insert(Whole(bet));
    for (const int64_t bet : bets) info.gaugeLevelList.push_back({.bet = bet, .gaugeLevel = GetGaugeLevel(call, bet)});
    return info;
}

// 0 for none.
int DrawChest(Call& call, int level) {
    // Reading the wish clears it, so it holds for one draw. It goes before chance and is not
    // limited by the level.
    if (const auto wished = static_cast<int>(std::exchange(call.player.Number("collectingGame/nextChest"), 0)))
        return wished;
    // The chance is the numerator over 100 times oneIn: with 100 and a oneIn of 50 it is 1 in 50,
    // and a numerator of 200 doubles it.
    const int64_t chance = GetEventNumerator(call, EventInfoType::COLLECTING_GAME_CHEST_DROP_RATE_MULTIPLY);
    if (static_cast<int64_t>(call.chance() % (100 * static_cast<uint64_t>(Whole(CollectingRules(call)["oneIn"])))) >=
        chance)
        return 0;
    // Each step up succeeds one time in three and stops at the level. At level 3, chests 1, 2 and
    // 3 come with 2/3, 2/9 and 1/9. More than CHESTS levels in the catalogue could give an id that
    // FindChest refuses.
    int chest = 1;
    while (chest < level && call.chance() % 3 == 0) ++chest;
    return chest;
}

void BringChest(Call& call, SlotSpinResponseV3& spin) {
    // Only a spin that costs something can bring a chest. Returning here also leaves a wish for a
    // later bet.
    if (call.turn.bet <= 0 || !FindEvent(call, EventInfoType::COLLECTING_GAME)) return;
    // The level follows the chosen bet, not the amount checked above. Below the first threshold
    // nothing is drawn.
    const int level = GetGaugeLevel(call, call.turn.chosenBet), chest = level > 0 ? DrawChest(call, level) : 0;
    if (chest == 0) return;
    const Collection collection(call);
    ++collection.FindChest(chest).possessions;
    Tell(call, {Deed::CHEST});
    spin.metaGameInfo =
        MetaGameInfoV1{.type = EventInfoType::COLLECTING_GAME,
                       .info = CollectingGamePackUpdateInfo{.packId = chest,
                                                            .totalPossessions = collection.CountChests(),
                                                            .completeScratchers = collection.CountCards()}};
}

int64_t GetCooltime(const Call& call) { return Whole(CollectingRules(call)["freeChestHours"]) * HOUR; }

void TellCollection(Call& call, const CollectingGameInfoRequest& request, CollectingGameInfoResponseV1& answer) {
    const Collection collection = Collection::Need(call, request.eventId);
    // Assigns the whole answer, so it must precede the fields below, which are filled in for the
    // answer alone.
    answer = collection.chests;
    answer.scratcherList = collection.DescribeCards();
    answer.freeChestCooltime = GetCooltime(call);
    answer.metaGameRequestResetTimestamp = GetNextShareRequest(call);
    // Cleared only after the copy above, so the received pieces are told in this answer and not in
    // the next.
    collection.chests.sharePieceList = {};
}

// One when the time has come, and one more for a video until the next.
template <class Request, class Response>
void GiveFreeChest(Call& call, const Request& request, Response& answer) {
    // The response type selects the rule: the one that has the video time is for videos.
    constexpr bool isForVideo = requires { answer.lastFreeChestVideoAdsClaimTimestamp; };
    const Collection collection = Collection::Need(call, request.eventId);
    CollectingGameInfoResponseV1& chests = collection.chests;
    const bool isDue = call.now >= chests.lastFreePackCollectTimestamp + GetCooltime(call);
    // A video is refused while the ordinary chest is due, and also if one was already claimed
    // since the last ordinary chest. With a wait of 4 hours and a chest taken at 10:00, one video
    // counts before 14:00, and from then on the ordinary chest must be taken first.
    if (isForVideo ? isDue || chests.lastFreeChestVideoAdsClaimTimestamp >= chests.lastFreePackCollectTimestamp
                   : !isDue)
        throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
    // Chest 1 or 2, equally likely.
    ScratcherPackInfo& chest = collection.FindChest(1 + static_cast<int>(call.chance() % 2));
    ++chest.possessions;
    answer.freePackInfo = chest;
    answer.packList = chests.packList;
    if constexpr (isForVideo) {
        answer.lastFreeChestVideoAdsClaimTimestamp = chests.lastFreeChestVideoAdsClaimTimestamp = call.now;
    } else {
        answer.lastFreePackCollectTimestamp = chests.lastFreePackCollectTimestamp = call.now;
    }
}

void OpenChest(Call& call, const CollectingGamePackOpenRequest& request, CollectingGamePackOpenResponse& answer) {
    const Collection collection = Collection::Need(call, request.eventId);
    // Opens first, so that the chests and cards below already show the result.
    answer.packOpenResultList = collection.Open(request.packId);
    answer.packList = collection.chests.packList;
    answer.scratcherList = collection.DescribeCards();
}

void RedeemCard(Call& call, const CollectingGameScratcherRedeemRequest& request,
                CollectingGameScratcherRedeemResponse& answer) {
    const Collection collection = Collection::Need(call, request.eventId);
    answer.rewardResult = collection.Redeem(request.scratcherId);
    Tell(call, {Deed::SCRATCH_CARD});
    // Redeem has refused an id out of range by now, so the index fits. The description shows the
    // pieces that are left.
    answer.updatedScratcherInfo = collection.DescribeCard(request.scratcherId - 1);
}

RewardResultCollectingGamePack GiveChests(Call& call, const RewardInfoCollectingGamePack& promise) {
    // A promise without a count gives one chest. No event is needed, as AddChests keeps the chest
    // for later.
    Collection(call).AddChests(promise.packId, std::max(promise.count, 1));
    return {};
}

const Feature COLLECTING_GAME{
    {"/v1/collecting_game/info", TellCollection},
    {"/v1/collecting_game/pack/free", GiveFreeChest<CollectingGamePackFreeRequest, CollectingGamePackFreeResponseV1>},
    {"/v1/collecting_game/pack/video_acls_free",
     GiveFreeChest<CollectingGamePackFreeVideoAdsRequest, CollectingGamePackFreeVideoAdsResponse>},
    {"/v0/collecting_game/pack/open", OpenChest},
    {"/v0/collecting_game/scratcher/redeem", RedeemCard},
    {BringChest}};
// Built without Need, because settling also has to work when no event is running.
const EndRule COLLECTING_EVENTS{[](Call& call) { Collection(call).SettleEvent(); }};
const RewardKinds CHESTS_AS_REWARDS{{RewardType::COLLECTING_GAME_PACK, GiveChests}};
const CommonGame COLLECTING_GAME_ENTRY{EventInfoType::COLLECTING_GAME, DescribeCollection};

}

// The piece is changed in place. The entry in sharePieceList stays until TellCollection has shown
// it, and a count of zero or less adds none.
void ReceivePieces(Call& call, ScratcherPieceInfo& piece, int count) {
    piece.possessions += count;
    if (count > 0)
        KeptChests(call).sharePieceList.push_back({.pieceId = piece.pieceId, .rarity = piece.rarity, .count = count});
}

}
