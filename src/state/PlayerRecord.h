#pragma once

#include "core/Namespaces.h"
#include "state/StateValue.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// The player's own record, "/me": as the server gave it at login, with what the client adds until the next sync.
namespace Korvane::BlackboardQueryUtils {

inline constexpr StateValue<std::string> GetMyUserId{"/me/userId"};
inline constexpr StateValue<int64_t> GetMyCoin{"/me/credit"};
inline constexpr StateValue<int64_t> GetMyGem{"/me/gem"};
inline constexpr StateValue<int> GetMyLevel{"/me/level"};
inline constexpr StateValue<int> GetMyTier{"/me/tier"};
inline constexpr StateValue<int64_t> GetMyClubId{"/clubId"};
inline constexpr StateValue<int> GetGlobalChatSpeakerCount{"/me/speaker"};
inline constexpr StateValue<List<int64_t>> GetRequiredExpTable{"/values/level/REQUIRED_EXP_TABLE"};

inline bool IsMyGemEnough(int64_t gemPrice) { return GetMyGem() >= gemPrice; }
void SetMyClubId(int64_t clubId);
ClientModels::Nested<ClientModels::UserProfile> GetMyProfile();

// Nothing below 1 is added, and no more than nothing is spent; the next sync puts right what becomes negative.
void AddCoins(int64_t earnCoins);
void AddGems(int64_t earnGems);
void AddRP(int64_t earnRP);
void SpentGems(int64_t spentGems);
// Takes the coins, and gives experience for them.
void SpentCredit(int64_t spentCredit);
// Undoes the last SpentCredit, which the server has refused.
void RefundCredit(int64_t spentCredit);
void UpdatePotOfGold(int64_t updateCoin);
void UpdatePiggyBankCoin(int64_t piggyCoin);
void UpdatePurchaseErrorCode(const std::string& errorCode);

// Experience, with the levels that it reaches. Until the turn ends, "/me/beforeLevel" is the level before.
void AddExp(int64_t spentCredit);
void SettleLevel();
void LevelUp(int value);
int64_t GetRequiredExp(int level);
int64_t GetRequiredExp(int fromLevel, int toLevel);
int64_t GetCurrentExp();     // since the level began
float GetCurrentExpRatio();  // never so small that a bar would look empty

// How often the player can still speak in the global chat. The server's count holds unless it is older than the last.
void UpdateGlobalChatSpeaker(int speakerCount, int64_t serverTimestamp);
void SpendGlobalChatSpeaker(int count);

// Keeps the record as it is now, for the reports: what a game pays only counts there once it has been applied.
void BackUpMe();
// Adds who the player is to a report. False before the login.
bool AppendBackUpMeInfo(Dictionary<std::string, Value>& dict);

}
