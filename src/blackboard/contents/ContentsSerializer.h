#pragma once

#include "core/Namespaces.h"
#include "engine/describe/Value.h"

namespace Engine {
class Blackboard;
}

namespace RedoDoror {

// Whose answer the contents of a blackboard are.
enum class ContentsRequestType : int {
    Enter,
    SlotSpin,
    SlotClaimBonus,
    VideoPokerDeal,
    VideoPokerDraw,
    VideoPokerClaimBonus,
    GambleStart,
    GambleDeal,
    GambleTake,
    TicketedBonusStart,
    TicketedBonusClaim,
    KenoPlay,
    KenoClaimBonus,
    ContentsStore,
};

// The part of requests and answers that only a machine's own content understands. It travels as JSON text inside the
// messages.
namespace ContentsSerializer {

std::string SerializeEnter(int gameId);
std::string SerializeSlotSpin(int gameId, int64_t betCredit, int64_t extraBetCredit, const Value& customData);
std::string SerializeClaimBonus(const std::string& claimId, const Value& customData);
std::string SerializeVideoPokerDeal(int gameId, int64_t betCredit, int handCount, const Value& customData);
std::string SerializeVideoPokerDraw(int gameId, const List<bool>& helds, const Value& customData);
std::string SerializeKenoPlay(int gameId, int64_t betPerTicket, int64_t extraBetPerTicket, int ticketCount,
                              const List<List<int>>& pickInfoList, const Value& customData);
std::string SerializeGambleStart(const std::string& ticketId);
// Throws std::runtime_error when the custom data is no int.
std::string SerializeGambleDeal(const Value& customData);
std::string SerializeGambleTake();
std::string SerializeTicketedBonusStart(const std::string& ticketId);
std::string SerializeTicketedBonusClaim(const std::string& ticketId);
std::string SerializeContentsStore();

// Decodes an answer that was copied into a blackboard, with its "requestType" beside it, and writes what it finds in
// its "contents" into the same blackboard. Throws std::runtime_error, and writes nothing, when one of the two is
// missing or the contents are damaged.
void Deserialize(Blackboard* bb, bool withDecryption);

// Scrambles a text, or takes that back.
std::string XOR(std::string_view text);

}

}
