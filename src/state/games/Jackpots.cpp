/*
 * Keeps the jackpots of the lobby and of the daily wheels as copies of server messages on
 * blackboards. The lobby's are looked up in a list that the caller passes in. The wheels' lie
 * below the main blackboard under the name of their type, where the placeholder and later server
 * updates write the same list. An entry has to be there first, as an update for a type without one
 * is dropped.
 */
#include "state/games/Jackpots.h"

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "state/Recency.h"
#include "state/StateValue.h"
#include "wire/enums/Event.h"
#include "wire/messages/Play.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;
using ClientModels::JackpotInfo;
using ClientModels::MessageList;
using ClientModels::MetaJackpotType;

namespace {

constexpr int DUMMY_DELTA_MS = 300'000;
constexpr const char* META_JACKPOTS = "metaJackpotInfoDict";

std::string GetName(MetaJackpotType type) { return Value(type).Text(); }

void SetJackpots(Blackboard* bb, const MessageList<JackpotInfo>& jackpots) {
    SetOrCreateList(bb, Name(LIST_WRAPPER_KEY), "JackpotInfo", jackpots.size(), [&](Blackboard& element, size_t index) {
        ClientAPI2Blackboard::Serialize(&element, jackpots[index]);
    });
}

}

void InitJackpotInfo(Blackboard* jackpotInfo) { GetOrCreateVariable<int64_t>(jackpotInfo, "progress", true); }

// Both amounts fall back to min, so that no step is left between them: with a min of 1,000, a
// jackpot won at 5,400 has 1,000 in both.
void ResetJackpotInfo(Blackboard* jackpotInfo) {
    const auto min = ReadValue<int64_t>(jackpotInfo, "min");
    SetOrCreateValue(jackpotInfo, "current", min);
    SetOrCreateValue(jackpotInfo, "prev", min);
    SetOrCreateValue(jackpotInfo, "alarm", false);
}

Blackboard* GetJackpotBlackboardForLobby(const BlackboardList& bb, int gameID) {
    // An entry of the right game without a jackpots list is passed over, and the search goes on.
    for (Blackboard* const game : bb)
        if (ReadValue<int>(game, "gameId") == gameID && FindVariable<BlackboardList>(game, "jackpots")) return game;
    return nullptr;
}

BlackboardList GetJackpotListForLobby(const BlackboardList& bb, int gameID) {
    return ReadValue<BlackboardList>(GetJackpotBlackboardForLobby(bb, gameID), "jackpots");
}

Blackboard* GetMetaJackpotInfo(MetaJackpotType type) {
    Blackboard* const jackpots = StateValue<Ref<Blackboard>>{"/metaJackpotInfoDict"}();
    return ReadValue<Ref<Blackboard>>(jackpots, GetName(type));
}

void UpdateMetaJackpotInfo(MetaJackpotType type, const MessageList<JackpotInfo>& updateInfo, int64_t serverTimestamp) {
    Blackboard* const known = GetMetaJackpotInfo(type);
    if (!known || !Recency::IsNews(known, serverTimestamp)) return;
    // Read before the list is rewritten and put back after it, so the new figures don't move how
    // far the first jackpot has run.
    const auto progress = ReadValue<int64_t>(known, "value/0/progress");
    SetJackpots(known, updateInfo);
    SetOrCreateValue(ItemAt(ReadValue<BlackboardList>(known, LIST_WRAPPER_KEY), 0), "progress", progress);
}

void CreateDummyJackpotInfo(MetaJackpotType type) {
    if (type == MetaJackpotType::UNKNOWN) return;
    JackpotInfo jackpot;
    // With the four amounts equal, ResetJackpotInfo would leave them as they are.
    jackpot.current = jackpot.prev = jackpot.min = jackpot.max =
        StateValue<int64_t>{"/values/dailyMegaWheel/jackpotAmount"}();
    jackpot.deltaMs = DUMMY_DELTA_MS;
    MessageList<JackpotInfo> jackpots;
    jackpots.push_back(jackpot);
    SetJackpots(GetOrCreateBlackboard(GetOrCreateBlackboard(MainBlackboard::Get(), META_JACKPOTS), GetName(type)),
                jackpots);
}

}
