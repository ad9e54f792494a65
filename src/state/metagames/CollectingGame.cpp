/*
 * Answers questions about the player's packs, pieces and scratchers in "/collectingGameInfo" and
 * keeps the sums derived from them. How many scratchers can be made comes from each piece's
 * possessions and requirement. The sums stand apart, in the game's enter info: AddPackPossessions
 * and AddTotalPossessions move one along by a difference, while UpdateCollectingGameStatus counts
 * both anew and overwrites them, so the lists have to be up to date before it runs. The remaining
 * functions turn the bet into a gauge level, and ids into names and pictures.
 */
#include "state/metagames/CollectingGame.h"

#include <algorithm>
#include <array>
#include <limits>

#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "engine/describe/Value.h"
#include "engine/text/Format.h"
#include "state/metagames/CollectingGameAssets.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MetaGameUtils.h"
#include "wire/enums/Reward.h"
#include "wire/messages/Game.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;
using ClientModels::EventInfoType;

namespace {

Blackboard* GetEnterInfo() { return GetMetaGameEnterInfo(EventInfoType::COLLECTING_GAME); }
BlackboardList GetGaugeLevels() { return ReadValue<BlackboardList>(GetMetaGameEnterInfo(), "gaugeLevelList"); }

// The scarcest piece decides: 5 pieces where 2 are needed and 3 where 1 is needed give min(2, 3) =
// 2. A requirement of 0 counts as 0 instead of dividing by it. Without any pieces the largest int
// comes back, which callers that add up have to expect.
int GetMakableCount(Blackboard* scratcher) {
    int count = std::numeric_limits<int>::max();
    for (Blackboard* const piece : GetPieces(scratcher)) {
        const int requirement = ReadValue<int>(piece, "requirement");
        count = std::min(count, requirement == 0 ? 0 : ReadValue<int>(piece, "possessions") / requirement);
    }
    return count;
}

int64_t GetBet() {
    using ClientModels::GameType;
    const auto game = StateValue<GameType>{"/enterGameInfo/gameType", GameType::UNKNOWN}();
    return StateValue<int64_t>{game == GameType::VIDEO_POKER ? "./betPerHand" : "./betCredit"}();
}

std::string GetChestText(std::string_view key, int chestId) {
    // The ids go round the four kinds: id 6 has index (6 - 1) % 4 = 1 and takes the text with
    // number 2. Id 0 has index -1 and gets an empty text.
    const int index = GetChestIndex(chestId);
    if (index < 0) return "";
    return StringTableUtils::GetGlobalText(FormatText(key, std::array{Value(index + 1)}));
}

}

void SetCollectingGameRequestResetTimestamp(int64_t resetTimestamp) {
    // Sets the time only where the variable exists already. Before the game's info has come, the
    // call does nothing.
    if (const auto known = FindVariable<int64_t>(GetCollectingGameRequestResetTimestamp.path))
        known.Set(resetTimestamp);
}

// Of several scratchers that need the piece, the first in the list is returned, the same one whose
// counts GetPieceInfo reads.
Blackboard* GetScratcherByItem(int id) {
    for (Blackboard* const scratcher : GetScratcherList())
        if (FindElement(GetPieces(scratcher), "pieceId", id)) return scratcher;
    return nullptr;
}

int GetScratcherCount() {
    const auto scratchers = GetScratcherList();
    // No list at all gives -1, an empty one 0.
    return scratchers.IsNone() ? -1 : static_cast<int>(scratchers.size());
}

int GetScratcherFirstPieceId() { return ReadValue(ItemAt(GetPieces(ItemAt(GetScratcherList(), 0)), 0), "pieceId", -1); }

int GetIndexOfScratcher(int id) {
    Blackboard* const scratcher = GetScratcher(id);
    return scratcher ? GetScratcherList().IndexOf(scratcher) : -1;
}

int GetAdjacentScratcherId(int id, bool next) {
    const int index = GetIndexOfScratcher(id), count = GetScratcherCount();
    // Going back adds count - 1 instead of taking 1 away, so the remainder can't be negative: of
    // five, index 0 leads to (0 + 4) % 5 = 4, and index 4 goes on to 5 % 5 = 0. A scratcher that
    // isn't found returns before the division, so the count isn't 0 there.
    return index < 0 ? -1
                     : ReadValue<int>(GetScratcherOfIndex((index + (next ? 1 : count - 1)) % count), "scratcherId");
}

int GetAllPackPossessions() {
    int sum = 0;
    for (Blackboard* const pack : GetChestList()) sum += ReadValue<int>(pack, "possessions");
    return sum;
}

int GetMakableScratcherCount(int scratcherId) {
    Blackboard* const scratcher = GetScratcher(scratcherId);
    return scratcher ? GetMakableCount(scratcher) : -1;
}

int GetAllMakableScratcherCount() {
    int64_t sum = 0;  // a scratcher without pieces counts as often as an int can tell
    for (Blackboard* const scratcher : GetScratcherList()) sum += GetMakableCount(scratcher);
    // Two scratchers without pieces are already more than an int holds, hence the wide sum and the
    // cut at the end.
    return static_cast<int>(std::min<int64_t>(sum, std::numeric_limits<int>::max()));
}

List<std::string> GetCollectingGameImageUrlList() {
    auto urls = List<std::string>::Empty();
    for (Blackboard* const scratcher : GetScratcherList())
        for (const char* const path : {"scratcherSimpleImageUrl", "reward/backgroundImageUrl", "reward/sampleImageUrl"})
            urls.push_back(ReadValue<std::string>(scratcher, path));
    return urls;
}

void UpdateCollectingGameScratcher(int scratcherId,
                                   const ClientModels::CollectingGameScratcherInfo& updatedScratcherInfo) {
    Blackboard* const scratcher = GetScratcher(scratcherId);
    if (!scratcher) return;
    ClientAPI2Blackboard::Serialize(scratcher, updatedScratcherInfo);
    // The answer changes this scratcher only, but the counts of a shared piece are read from the
    // first scratcher that has it. They are copied there, or GetPieceInfo would give old ones.
    for (Blackboard* const piece : GetPieces(scratcher))
        UpdatePiecePossessions(ReadValue<int>(piece, "pieceId"), piece);
}

void UpdatePiecePossessions(int pieceId, Blackboard* pieceInfo) {
    SetOrCreateValue(GetPieceInfo(pieceId), "possessions", ReadValue<int>(pieceInfo, "possessions"));
}

void AddPackPossessions(int packId, int count) {
    Blackboard* const pack = GetPackInfo(packId);
    SetOrCreateValue(pack, "possessions", ReadValue<int>(pack, "possessions") + count);
    // The total moves by the same count as the pack, so it stays in step without counting all
    // packs again.
    AddTotalPossessions(count);
}

void AddTotalPossessions(int count) {
    Blackboard* const info = GetEnterInfo();
    SetOrCreateValue(info, "totalPossessions", ReadValue<int>(info, "totalPossessions") + count);
}

void UpdateCollectingGameStatus() {
    SetOrCreateValue(GetEnterInfo(), "totalPossessions", GetAllPackPossessions());
    SetOrCreateValue(GetEnterInfo(), "completeScratchers", GetAllMakableScratcherCount());
}

// Finds the last entry that the bet reaches and gives its level plus its step divided by the steps
// of that level. With bets of 100 and 200 in level 1 and 500 in level 2, a bet of 200 stops at the
// second entry: step 1 of 2, so 1.5. This relies on entries that are sorted by bet, with those of
// one level side by side.
float GetCurrentGaugeLevelAsFloat() {
    const int64_t bet = GetBet();
    const auto entries = GetGaugeLevels();
    const auto isReached = [&](size_t i) { return ReadValue<int64_t>(entries[i], "bet") <= bet; };
    int level = 0, step = 0;
    for (size_t i = 0; i < entries.size(); ++i) {
        const int next = ReadValue<int>(entries[i], "gaugeLevel");
        // The first entry is always step 0. Without the test of i, one of level 0 would match the
        // starting level and count as a second step.
        step = i > 0 && next == level ? step + 1 : 0;
        level = next;
        if (isReached(i) && (i + 1 == entries.size() || !isReached(i + 1))) break;
    }
    const int steps = GetCountOfGaugeLevel(level);
    // An empty list has no steps for level 0, and gives 0 instead of a division by zero.
    return steps > 0 ? static_cast<float>(step) / static_cast<float>(steps) + static_cast<float>(level) : 0;
}

int GetCountOfGaugeLevel(int gaugeLevel) {
    const auto entries = GetGaugeLevels();
    return static_cast<int>(std::count_if(entries.begin(), entries.end(), [gaugeLevel](Blackboard* entry) {
        return ReadValue<int>(entry, "gaugeLevel") == gaugeLevel;
    }));
}

std::string GetScratcherName(ClientModels::ScratcherName scratcherName) {
    if (scratcherName == ClientModels::ScratcherName::UNKNOWN) return "";
    return StringTableUtils::GetGlobalText("COLLECTING_GAME_SCRATCHER_NAME_" + Value(scratcherName).Text());
}

std::string GetChestName(int chestId) { return GetChestText("COLLECTING_GAME_CHEST_NAME_{0}", chestId); }
std::string GetChestNameForReward(int chestId) {
    return GetChestText("POPUP_COMMON_REWARD_RESULT_CHEST_NAME_{0}_TEXT", chestId);
}

// Takes the pieces of all earlier games off the id. If the event is game 2 and game 1 had 40
// pieces, id 45 has index 44 - 40 = 4. A piece of an earlier game comes out below 0, as id 40 does
// with -1, and so does any id when there is no event.
int GetIndexOfItem(int pieceId) {
    const EventRef event = GetMetaGameEventInfo(EventInfoType::COLLECTING_GAME, true);
    if (!event) return -1;
    int index = pieceId - 1;
    for (int game = 1; game < GetMetaGameId(event); ++game) {
        const auto type = static_cast<MetaGameType>(game);
        if (type > MetaGameType::ROLLER_GHOSTER)
            Log::Warning(
                "Warning in BlackboardQueryUtilsCollectingGame.GetIndexOfItem. {} is undefined in "
                "<CollectingGameType>.",
                game);
        index -= MetaGameUtils::CollectingGamePieceTypeCount(type);
    }
    return index;
}

Picture* GetAssetOfItem(int pieceId) {
    const auto* const data = CollectingGameCustomData::Instance();
    const int index = GetIndexOfItem(pieceId);
    // A negative index has to stop here, because as a size_t it would become a huge number.
    if (!data || !data->collectingGameAssets || index < 0) return nullptr;
    const auto& items = data->collectingGameAssets->itemAssets;
    // Four pictures belong to each scratcher: index 6 is piece 2 of item 1. Both places are
    // checked, so a piece without a picture gives null.
    const size_t item = index / 4, piece = index % 4;
    return item < items.size() && piece < items[item].assets.size() ? items[item].assets[piece].Get() : nullptr;
}

}
