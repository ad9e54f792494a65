/*
 * Keeps the player's best win in each game, the album categories built on those records, and the
 * badges that mark them as new or shared. Records and albums live on the main blackboard, while
 * badges are integers in the device's preferences. A registered win passes from KeepEpicWin
 * through the record check to the badges, and only then into the stored list. Collecting a reward
 * changes its album and the count over all albums together.
 */
#include "state/games/EpicAlbum.h"

#include <algorithm>
#include <map>

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "state/games/EarlyAccess.h"
#include "state/games/Games.h"
#include "state/rules/NumberUtils.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Social.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;
using ClientModels::CategoryType;

namespace {

constexpr int STARS_PER_REWARD = 3;

// Patterns of the string table, which the record's id completes.
constexpr const char* NEW = "EPIC_ALBUM_NEW_WOE_KEY";
constexpr const char* NEW_IN_CATEGORY = "EPIC_ALBUM_NEW_WOE_KEY_FOR_CATEGORY";
constexpr const char* SHARED = "EPIC_ALBUM_SHARED_WOE_KEY";
// This one is itself the preference key, and doesn't go through GetKey.
constexpr const char* BUTTON_BADGE = "EPIC_ALBUM_NEW_BUTTON_BADGE";

// The text that the table returns is the preference key. Changing those entries would cut off the
// badges that are already stored under the old text.
std::string GetKey(const char* pattern, int woeId) { return StringTableUtils::GetGlobalText(pattern, {woeId}); }
bool HasBadge(const std::string& key) { return Preferences::Current().GetInt(key) == 1; }
void SetBadge(const std::string& key, bool flag) { Preferences::Current().SetInt(key, flag); }

bool HasNew(const BlackboardList& records) {
    return std::any_of(records.begin(), records.end(), [](Blackboard* record) {
        // Either badge is enough, so a record seen in one place still counts as new until the
        // other badge is cleared too.
        const auto id = ReadValue<int>(record, "id");
        return CheckIfNewWOEForCategory(id) || CheckIfNewWOE(id);
    });
}

}

void UpdateWOEInfo(const ClientModels::WallOfEpicInfo& woeInfo) {
    if (!CheckUsableEpicAlbum(woeInfo.gameId)) return Log::Error("Not Usable Game");
    // Looking the record up by game keeps the list at one entry per game: a known one is
    // overwritten in place, and an entry is added only for a game that has none.
    Blackboard* record = GetWOEInfo(woeInfo.gameId);
    if (!record) {
        record = CreateBlackboard("WallOfEpicInfo");
        AddToBlackboardList(MainBlackboard::Get(), "woeInfoList", record);
    }
    ClientAPI2Blackboard::Serialize(record, woeInfo);
}

void KeepEpicWin(const ClientModels::WallOfEpicRegisterResponseV1& answer, int64_t winCredit) {
    const ClientModels::WallOfEpicInfo& record = *answer.woeInfo;
    if (!CheckUsableEpicAlbum(record.gameId)) return;
    // This has to come before UpdateWOEInfo, because it compares with the stored win. With 500
    // stored, a win of 800 is new; once 800 is stored, the same check fails and no badge is set.
    if (CheckIfNewEpicRecord(record.gameId, winCredit)) {
        SetNewWOE(record.id, true);
        SetNewWOEForCategory(record.id, true);
    }
    UpdateWOEInfo(record);
}

void KeepEpicPicture(int woeId, const std::string& screenshotUrl) {
    if (Blackboard* const record = FindElement(GetWOEInfoList(), "id", woeId))
        SetOrCreateValue(record, "screenshotUrl", screenshotUrl);
}

void KeepWallOfEpic(const ClientModels::WallOfEpicRecentListResponse& answer) {
    ClientAPI2Blackboard::ReplaceChild(MainBlackboard::Get(), "wallOfEpic", answer);
    // Remembers the first entry for the preview. An empty answer leaves the former id in place,
    // though the list on the blackboard is replaced.
    if (!answer.recordList.empty()) Preferences::Current().SetInt("PREVIEW_WALL_OF_EPIC_ID", answer.recordList[0].id);
}

// The -1 tells a game without a record from one whose stored win is 0.
int64_t GetWinCreditOfGame(int gameId) { return ReadValue<int64_t>(GetWOEInfo(gameId), "winCredit", -1); }
int GetStarCountOfGame(int gameId) { return ReadValue<int>(GetWOEInfo(gameId), "starCount"); }

bool CheckIfNewEpicRecord(int gameId, int64_t earnCredit) {
    // While the list itself is absent nothing counts as a record, as there is nothing to compare
    // with. Once it is there, a game without an entry passes with any win, and a known one must be
    // beaten: 500 against 500 is not new.
    return !GetWOEInfoList().IsNone() && (!GetWOEInfo(gameId) || GetWinCreditOfGame(gameId) < earnCredit);
}

bool CheckUsableEpicAlbum(int gameID) {
    return StateValue<bool>{"/values/misc/ENABLE_EPIC_ALBUM"}() && !GetEarlyAccessSlotInfo(gameID) &&
           CheckIfGameExistInEpicAlbum(gameID);
}

Blackboard* GetEpicAlbumInfo(CategoryType categoryType) {
    for (Blackboard* const album : GetEpicAlbumInfoList())
        if (GetCategoryType(album) == categoryType) return album;
    return nullptr;
}

CategoryType GetCategoryType(Blackboard* epicAlbumInfo) {
    return ReadValue(epicAlbumInfo, "categoryInfo/categoryType", CategoryType::UNKNOWN);
}

bool IsEmptyAlbum(Blackboard* epicAlbumInfo) {
    return ReadValue<List<int>>(epicAlbumInfo, "categoryInfo/gameIdList").empty();
}

BlackboardList GetWOEInfoList(CategoryType categoryType) {
    return ReadValue<BlackboardList>(GetEpicAlbumInfo(categoryType), "woeInfoList");
}

List<int> GetGameIdList(CategoryType categoryType) {
    const auto games = ReadValue<List<int>>(GetEpicAlbumInfo(categoryType), "categoryInfo/gameIdList");
    // Hands the absent list on as it is, so that the caller can tell it from a category with no
    // game to show.
    if (games.IsNone()) return games;
    // The key is whether the game is still to come, then its level. False sorts before true, so an
    // open game for level 50 stands before a coming one for level 5.
    std::multimap<std::pair<bool, int>, int> ordered;  // equal ones stay in their order
    for (const int game : games) {
        Blackboard* const slot = GetSlotInfoBB(game);
        // A game without a slot can't be shown. One in early access appears only if this category
        // already has a record of it.
        if (!slot || (GetEarlyAccessSlotInfo(game) && !GetWOEInfo(categoryType, game))) continue;
        const bool isComing = GetSlotStatus(slot) == ClientModels::SlotFlagStatusType::COMING_SOON;
        ordered.emplace(std::pair(isComing, GetGameMinLevelRestriction(game)), game);
    }
    auto shown = List<int>::Empty();
    for (const auto& [_, game] : ordered) shown.push_back(game);
    return shown;
}

int GetEpicAlbumRewardCount(CategoryType categoryType) {
    Blackboard* const album = GetEpicAlbumInfo(categoryType);
    const int collected = ReadValue<int>(album, "collectedRewardStage") * STARS_PER_REWARD;
    // With 13 stars and 2 stages collected, 13 - 6 leaves 7 stars, which make 2 rewards; the odd
    // star waits for the next. The maximum with 0 prevents a negative count when the stars fall
    // short of the collected stages.
    return std::max(ReadValue<int>(album, "totalStarCount") - collected, 0) / STARS_PER_REWARD;
}

void KeepEpicAlbumReward(CategoryType categoryType, const ClientModels::EpicAlbumCollectRewardResponse& answer) {
    Blackboard* const album = GetEpicAlbumInfo(categoryType);
    if (!album) return;
    SetOrCreateValue(album, "collectedRewardStage", answer.rewardStage);
    SetOrCreateValue(album, "nextRequiredStarCount", answer.nextRequiredStarCount);
    // One answer stands for one collected stage, so the total over all albums drops by one. An
    // unknown category has returned before this and leaves the total alone.
    EnabledEpicAlbumRewardCount.Set(EnabledEpicAlbumRewardCount() - 1);
}

float GetStarProgress(Blackboard* record) {
    constexpr int ALL_STARS = 3;
    const int stars = ReadValue<int>(record, "starCount"), wins = ReadValue<int>(record, "epicWinCount"),
              from = ReadValue<int>(record, "prevEpicWinCount"),
              to = ReadValue<int>(record, "nextRequiredEpicWinCount");
    if (stars >= ALL_STARS) return 1;
    const float part = NumberUtils::GetShare(wins - from, to - from);
    // Each star is worth a third, and the wins towards the next fill part of one: 1 star and a
    // part of 0.5 give 1.5 / 3 = 0.5. The clamp keeps wins outside the range from taking away a
    // star or passing the next one.
    return (static_cast<float>(stars) + std::clamp(part, 0.0f, 1.0f)) / ALL_STARS;
}

bool CheckIfNewWOE(int woeId) { return HasBadge(GetKey(NEW, woeId)); }
void SetNewWOE(int woeId, bool flag) { SetBadge(GetKey(NEW, woeId), flag); }
bool CheckIfNewWOEForCategory(int woeId) { return HasBadge(GetKey(NEW_IN_CATEGORY, woeId)); }
void SetNewWOEForCategory(int woeId, bool flag) { SetBadge(GetKey(NEW_IN_CATEGORY, woeId), flag); }
bool CheckIfSharedWOE(int woeId) { return HasBadge(GetKey(SHARED, woeId)); }
void SetSharedWOE(int woeId) { SetBadge(GetKey(SHARED, woeId), true); }
bool CheckIfEpicAlbumMigrationNewBadge() { return HasBadge(BUTTON_BADGE); }
void SetEpicAlbumMigrationNewBadge(bool isNew) { SetBadge(BUTTON_BADGE, isNew); }

bool CheckIfNewExistInEpicAlbum() { return CheckIfEpicAlbumMigrationNewBadge() || HasNew(GetWOEInfoList()); }
bool CheckIfNewExistInCategory(CategoryType categoryType) { return HasNew(GetWOEInfoList(categoryType)); }

}
