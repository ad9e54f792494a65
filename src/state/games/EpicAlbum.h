#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"
#include "wire/messages/Forward.h"

// The wall of epic, "/woeInfoList", has the player's largest win in each machine, with a number of stars. The epic
// album groups the machines into categories, whose stars bring rewards.
namespace Korvane::BlackboardQueryUtils {

inline BlackboardList GetWOEInfoList() { return StateValue<BlackboardList>{"/woeInfoList"}(); }
inline Blackboard* GetWOEInfo(int gameID) { return FindElement(GetWOEInfoList(), "gameId", gameID); }
void UpdateWOEInfo(const ClientModels::WallOfEpicInfo& woeInfo);
// One that the server has put on the wall.
void KeepEpicWin(const ClientModels::WallOfEpicRegisterResponseV1& answer, int64_t winCredit);
void KeepEpicPicture(int woeId, const std::string& screenshotUrl);
// What others have won lately, as "/wallOfEpic".
void KeepWallOfEpic(const ClientModels::WallOfEpicRecentListResponse& answer);
int64_t GetWinCreditOfGame(int gameId);  // -1 for none
int GetStarCountOfGame(int gameId);
bool CheckIfNewEpicRecord(int gameId, int64_t earnCredit);

// The machines that take part.
inline List<int> GetGameIdList() { return StateValue<List<int>>{"/epicAlbumGameIdList"}(); }
inline bool CheckIfGameExistInEpicAlbum(int gameId) { return GetGameIdList().Contains(gameId); }
bool CheckUsableEpicAlbum(int gameID);  // not in early access

// What coming into the album tells.
inline constexpr StateValue<Ref<Blackboard>> GetEpicAlbumEnterInfo{"/epicAlbumEnterInfo"};
inline constexpr StateValue<BlackboardList> GetEpicAlbumInfoList{"/epicAlbumEnterInfo/epicAlbumInfoList"};
inline constexpr StateValue<int> GetEpicAlbumEntryLimit{"/epicAlbumEnterInfo/albumEntryLimit", 8};
inline constexpr StateValue<int64_t> GetEpicAlbumFianlRewardGem{"/epicAlbumEnterInfo/finalRewardGem"};

Blackboard* GetEpicAlbumInfo(ClientModels::CategoryType categoryType);
ClientModels::CategoryType GetCategoryType(Blackboard* epicAlbumInfo);
bool IsEmptyAlbum(Blackboard* epicAlbumInfo);
BlackboardList GetWOEInfoList(ClientModels::CategoryType categoryType);
inline Blackboard* GetWOEInfo(ClientModels::CategoryType categoryType, int gameId) {
    return FindElement(GetWOEInfoList(categoryType), "gameId", gameId);
}
// As they are shown: by the level that they need, and those that are still to come last.
List<int> GetGameIdList(ClientModels::CategoryType categoryType);
int GetEpicAlbumRewardCount(ClientModels::CategoryType categoryType);                          // ready to be collected
inline constexpr StateValue<int> EnabledEpicAlbumRewardCount{"/enabledEpicAlbumRewardCount"};  // in all of them
void KeepEpicAlbumReward(ClientModels::CategoryType categoryType,
                         const ClientModels::EpicAlbumCollectRewardResponse& answer);
// How near a record is to having all its stars, from 0 to 1.
float GetStarProgress(Blackboard* record);

// Badges, which the device keeps. A record has one on the wall, and one in its category.
bool CheckIfNewWOE(int woeId);
void SetNewWOE(int woeId, bool flag);
bool CheckIfNewWOEForCategory(int woeId);
void SetNewWOEForCategory(int woeId, bool flag);
bool CheckIfSharedWOE(int woeId);
void SetSharedWOE(int woeId);
bool CheckIfEpicAlbumMigrationNewBadge();  // of the album's button
void SetEpicAlbumMigrationNewBadge(bool isNew);
bool CheckIfNewExistInEpicAlbum();
bool CheckIfNewExistInCategory(ClientModels::CategoryType categoryType);

}
