/*
 * Writes the requests for game contents as JSON, and decodes the answers into blackboards. Each
 * Serialize method lists its members and passes them to Request, which adds the contents version.
 * Deserialize goes the other way: it takes the request type from the answer, picks schema and
 * updates from a table by that number, decodes the text and then runs the updates. These carry
 * bonus results, gamble tickets and hand infos from the answer over to the spin, turn and game in
 * the content blackboard.
 */
#include "blackboard/contents/ContentsSerializer.h"

#include "blackboard/ContentBlackboard.h"
#include "blackboard/contents/ContentKeys.h"
#include "blackboard/contents/ContentsVersionManager.h"
#include "blackboard/json/BlackboardJson.h"
#include "wire/Scramble.h"

namespace RedoDoror {

using namespace BlackboardUtils;

namespace {

// Every request ends with the version of the contents.
std::string Request(Members members) {
    // The members are a copy of the caller's, so appending is local. A request without members of
    // its own, such as that of SerializeGambleTake, still carries the version.
    members.emplace_back("contentsVersion", ContentsVersionManager::GetContentsVersion());
    return BlackboardJson::SerializeObject(members);
}

// An int becomes an object with that one member, everything else stays.
Value Wrapped(std::string_view name, const Value& customData) {
    // In a slot spin, for example, a customData of 3 goes out as an object whose extraInt is 3.
    return customData.As<int>() ? Members{{name, customData}} : customData;
}

// The bonus results of a claim pile up beside the spin that gave them.
void UpdateBonusResult(Blackboard& bb) {
    // The loop runs over a copy, so that appending to the response's list can't disturb it.
    const auto results = bb.GetValue<BlackboardList>("bonusResult").Copy();
    if (results.empty()) return;
    Blackboard* const response = GetOrCreateBlackboard(ContentBlackboard::Spin(), "response");
    for (Blackboard* const result : results) AddToBlackboardList(response, "bonusResult", result);
}

void UpdateGambleTicket(Blackboard& bb) {
    const Variable* const ticket = bb.GetVariable("gambleTicket");
    // The turn refers to the same blackboard as the answer, not to a copy. Without a turn nothing
    // is stored.
    if (ticket && ticket->Is<Ref<Blackboard>>())
        SetOrCreateValue(ContentBlackboard::Turn(), "gambleTicket", ticket->Get<Ref<Blackboard>>());
}

// Keeps what the answer tells of hands at its bet.
void UpdateHandMetaInfoForBet(Blackboard& bb) {
    const Blackboard* const info = bb.GetValue<Ref<Blackboard>>("handMetaInfoForBet");
    const auto known = FindVariable<BlackboardList>("./game/handMetaInfoPerBet");
    // The list in the game must exist already; without it nothing is kept.
    if (!info || !known) return;
    const auto bet = info->GetValue<int64_t>("betPerHand");
    // One entry for each bet: with entries for 5 and 10, an answer for 10 is written into the
    // second, and one for 25 adds a third.
    for (Blackboard* const each : *known)
        if (each && each->GetValue<int64_t>("betPerHand") == bet) return CopyBlackboard(info, each);
    Blackboard* const added = CreateBlackboard("handMetaInfo");
    // Copied with its lists of blackboards, so that the game's entry shares none of them with the
    // answer.
    CopyBlackboard(info, added);
    AddToBlackboardList(FindValue<Ref<Blackboard>>("./game"), "handMetaInfoPerBet", added);
}

// How the contents of each kind of answer are decoded: by which schema, and what follows.
struct Decoder {
    std::string_view schema;
    std::vector<void (*)(Blackboard&)> next;
};
// Must be defined before the table, which copies it while statics are initialized in order of
// definition.
const Decoder CLAIM{"ClaimBonus", {UpdateBonusResult, UpdateGambleTicket}};
// Indexed by the number of the request type, so the order of the entries is fixed: 0 is Enter, 4
// is VideoPokerDraw, and the claims stand at 2, 5 and 12. A new kind needs its entry at the
// position of its number.
const Decoder deserializer[] = {
    {"Enter"},
    {"SlotSpin"},
    CLAIM,
    {"VideoPokerDeal", {UpdateHandMetaInfoForBet}},
    {"VideoPokerDraw", {UpdateHandMetaInfoForBet, UpdateGambleTicket}},
    CLAIM,
    {"GambleStart"},
    {"GambleDeal"},
    {"GambleTake"},
    {"TicketedBonus"},
    {"TicketedBonusClaim"},
    {"KenoPlay"},
    CLAIM,
    {"ContentsStoreInfo"},
};

}

std::string ContentsSerializer::SerializeEnter(int gameId) {
    return Request({{"gameId", gameId}, {"gameVersion", ContentsVersionManager::GetCurrentGameVersion()}});
}

std::string ContentsSerializer::SerializeSlotSpin(int gameId, int64_t betCredit, int64_t extraBetCredit,
                                                  const Value& customData) {
    return Request({{"gameId", gameId},
                    {"bet", betCredit},
                    {"extraBet", extraBetCredit},
                    {"customData", Wrapped("extraInt", customData)}});
}

std::string ContentsSerializer::SerializeClaimBonus(const std::string& claimId, const Value& customData) {
    return Request({{"uid", claimId}, {"decisionInfo", Wrapped("selectedIndex", customData)}});
}

std::string ContentsSerializer::SerializeVideoPokerDeal(int gameId, int64_t betCredit, int handCount,
                                                        const Value& customData) {
    // Unlike in a slot spin or a claim, a plain int stays as it is in customData.
    return Request(
        {{"gameId", gameId}, {"betPerHand", betCredit}, {"handCount", handCount}, {"customData", customData}});
}

std::string ContentsSerializer::SerializeVideoPokerDraw(int gameId, const List<bool>& helds, const Value& customData) {
    return Request({{"gameId", gameId}, {"helds", helds}, {"customData", customData}});
}

std::string ContentsSerializer::SerializeKenoPlay(int gameId, int64_t betPerTicket, int64_t extraBetPerTicket,
                                                  int ticketCount, const List<List<int>>& pickInfoList,
                                                  const Value& customData) {
    return Request({{"gameId", gameId},
                    {"betPerTicket", betPerTicket},
                    {"extraBetPerTicket", extraBetPerTicket},
                    {"ticketCount", ticketCount},
                    {"pickInfoList", pickInfoList},
                    {"customData", customData}});
}

std::string ContentsSerializer::SerializeGambleStart(const std::string& ticketId) {
    return Request({{"ticketId", ticketId}});
}

std::string ContentsSerializer::SerializeGambleDeal(const Value& customData) {
    // The value goes out directly as selectedIndex, so anything but an int is refused before a
    // request is made.
    if (!customData.As<int>()) throw std::runtime_error("a gamble needs the int that was selected");
    return Request({{"selectedIndex", customData}});
}

std::string ContentsSerializer::SerializeGambleTake() { return Request({}); }

std::string ContentsSerializer::SerializeTicketedBonusStart(const std::string& ticketId) {
    return Request({{"ticketId", ticketId}});
}

std::string ContentsSerializer::SerializeTicketedBonusClaim(const std::string& ticketId) {
    return Request({{"ticketId", ticketId}});
}

std::string ContentsSerializer::SerializeContentsStore() { return Request({}); }

void ContentsSerializer::Deserialize(Blackboard* bb, bool withDecryption) {
    const Variable* const type = bb ? bb->GetVariable("requestType") : nullptr;
    const Variable* const contents = bb ? bb->GetVariable("contents") : nullptr;
    if (!type || !contents || !contents->Is<std::string>())
        throw std::runtime_error("an answer needs its requestType and contents");
    const int request = type->GetValue().To<int>();
    if (request < 0 || request >= static_cast<int>(std::size(deserializer)))
        throw std::runtime_error("there is no request type " + std::to_string(request));

    // A copy, because the decoded fields are usually written into the same blackboard that holds
    // the contents.
    const std::string scrambled = contents->Get<std::string>();
    const std::string text = withDecryption ? XOR(scrambled) : scrambled;
    const auto& [schema, next] = deserializer[request];
    Blackboard* target = bb;
    if (request == static_cast<int>(ContentsRequestType::Enter)) {
        // This pass is given no blackboard to fill. If it throws, "game" hasn't been created or
        // touched yet.
        BlackboardJson::DeserializeObject(nullptr, text, schema);  // before the game gets its blackboard
        target = GetOrCreateBlackboard(bb, "game");
    }
    BlackboardJson::DeserializeObject(target, text, schema);
    // Runs after decoding, since the updates read the decoded fields. They get bb, which is also
    // the target for every type that has updates, as only Enter decodes into a child.
    for (const auto update : next) update(*bb);
}

std::string ContentsSerializer::XOR(std::string_view text) {
    // The key follows the contents version held at the time of the call, not one named in the
    // answer. Throws when there are no keys.
    return Korvane::Scramble(text, ContentKeys::For(ContentsVersionManager::GetContentsVersion()));
}

}
