#pragma once

#include <array>

#include "core/Namespaces.h"
#include "state/StateValue.h"
#include "wire/messages/Forward.h"

// Poker masters: two clubs a day meet at three tables, where the members stake the tickets that their bets have earned.
// What the server tells of it stands in "/vuzerOzuzeviInfo", with today's match in its "setInfo".
namespace Korvane::VuzerOzuzevi {

constexpr int TABLE_COUNT = 3;
constexpr const char* CONTENTS_BUNDLE_NAME = "mgpokermasterscontents";

// Global ones of the meta channel.
constexpr const char* ON_START_POINT_BOOSTER = "OnStartPointBooster";
constexpr const char* ENTER_POKER_MASTERS = "EnterVuzerOzuzevi";
constexpr const char* ON_UPDATE_TICKET_COUNT = "OnUpdateTicketCount";

// A match of the player's club, as a VuzerOzuzeviSetInfo tells of it.
struct Match {
    struct Side {
        std::string name, symbol;
        int setPoint = 0;
        std::array<int64_t, TABLE_COUNT> points{};
    };
    static Match Of(Blackboard* setInfo);

    // How much of a table is the player's club's, in percent: 50 while nobody has played there.
    int GetShare(int table) const;

    int day = 0;  // from 0
    Side mine, theirs;
    std::array<List<Ref<Blackboard>>, TABLE_COUNT> bestPlayers;
};

// How high the chips stand on both sides of a table, by the answer to who has come to it.
struct Chips {
    static Chips Of(Blackboard* enterAnswer, int64_t myPoints, int64_t theirPoints);
    int mine = 0, theirs = 0;
};

namespace Utils {

using BlackboardQueryUtils::StateValue;

inline constexpr StateValue<Ref<Blackboard>> MainInfo{"/vuzerOzuzeviInfo"};
inline constexpr StateValue<Ref<Blackboard>> SetInfo{"/vuzerOzuzeviInfo/setInfo"};
inline constexpr StateValue<int> EventID{"/vuzerOzuzeviInfo/eventId"};
inline constexpr StateValue<int64_t> OwnTicketCount{"/vuzerOzuzeviInfo/ticketCount"};
inline constexpr StateValue<int64_t> FreeTicketAvailableTimestamp{"/vuzerOzuzeviInfo/freeTicketAvailableTimestamp"};
inline constexpr StateValue<bool> IsClubber{"/vuzerOzuzeviInfo/isClubber"};

bool IsEventActived();
// The player is in a club that takes part.
bool IsEventAvailable();
// These tell the buttons.
void SetEventStateEnded();
void SetEventState(bool isClubber, bool isClubQualified);

// The match days, from 0. Between them, and after the last one, it is the number of all.
int GetTotalMatchCount();
int CurrnetMatchDayBySchedule();
// 0 for a day that there isn't.
int64_t GetMatchEndTimestamp(int day);
int64_t GetMatchStartTimestamp();
inline int64_t GetMatchEndTimestamp() { return GetMatchEndTimestamp(CurrnetMatchDayBySchedule()); }
int64_t GetEventEndTimestamp();
int64_t GetNextMatchStartTimestamp();  // 0 after the last one has begun
// During the last part of each match day points count more.
bool IsPointBoosterEventEnabled();

// Both do nothing while the poker isn't on. The second tells what the last spin has earned.
void UpdateTicketCount(int64_t ticketCount, bool isBroadcast);
void AddTicketCount(int64_t earnTicket, bool isBroadcast);

// How many of the five levels, from which on spins earn more of them, the bet beside a machine has reached. Behind the
// point is how much of the way to the next one is done.
float GetBetLevel();

// Stakes go up by 1, 2, 4, 10, 20, 40 and so on.
int64_t GetNextBetMulti(int64_t multiplier, bool loop);
int64_t GetMaxBetMulti();  // that the tickets allow
int64_t GetDefaultBet();   // about a fifth of them

// What the answers tell counts when they come.
void TakeInfo(const ClientModels::VuzerOzuzeviInfoResponse& answer);
void TakeEnter(const ClientModels::VuzerOzuzeviEnterResponse& answer);
void TakeMatch(const ClientModels::VuzerOzuzeviRecordResponse& answer);
void TakeTable(const ClientModels::VuzerOzuzeviEnterCasinoResponse& answer);
void TakeFlip(const ClientModels::VuzerOzuzeviFlipResponse& answer);
void TakeFreeTickets(const ClientModels::VuzerOzuzeviClaimFreeTicketsResponse& answer);

std::string GetCasinoName(ClientModels::VuzerOzuzeviCasinoType type);

}

}
