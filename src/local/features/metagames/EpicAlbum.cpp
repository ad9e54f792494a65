/*
 * Keeps one record for each machine in the player's data, with its greatest win and the number of
 * wins, and pays gems for the stars that follow from that number. A registered win passes through
 * KeepRecord, which updates the record and its stars. DescribeCategories works out the rest anew
 * on each call from the rules, the catalogue's machines and the records; only the records and the
 * last collected stage of a category are stored. Lobby, album page and collecting share that
 * description, so they agree on what is ready.
 */
#include <algorithm>
#include <set>

#include "local/features/Rewards.h"
#include "local/features/account/Pictures.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Social.h"

// The epic album: a record for each machine, whose stars come by the number of great wins there. Every three stars of a
// category pay a stage, of which the last one of a full category pays most.
namespace Korvane::Local {

namespace {

constexpr int MOST_STARS = 3, STARS_PER_STAGE = 3;

const Json& AlbumRules(const Call& call) { return call.catalogue["epic_album"]; }

std::string GetRecordName(int gameId) { return "epicAlbum/record/" + std::to_string(gameId); }

// The machines that the rules name in none of them follow in further ones.
std::vector<std::vector<int>> GetCategories(const Call& call) {
    // The place of a category in this list is its identity, since collected stages are stored by
    // it. Another order of categories in the rules would move the stages to other machines.
    std::vector<std::vector<int>> categories;
    std::set<int> placed;
    for (const Json& category : AlbumRules(call)["categories"].Items()) {
        categories.emplace_back();
        for (const Json& game : category.Items())
            categories.back().push_back(*placed.insert(static_cast<int>(Whole(game))).first);
    }
    const auto most = static_cast<size_t>(Whole(AlbumRules(call)["entryLimit"]));
    const size_t named = categories.size();
    for (const auto& [gameId, machine] : call.catalogue.GetMachines()) {
        if (placed.contains(gameId)) continue;
        // The first test opens a new category after the named ones, and keeps back() from an empty
        // list. With a limit of 10, 23 unnamed machines fill categories of 10, 10 and 3.
        if (categories.size() == named || categories.back().size() == most) categories.emplace_back();
        categories.back().push_back(gameId);
    }
    return categories;
}

int64_t& CollectedStage(Call& call, size_t category) {
    return call.player.Number("epicAlbum/stage/" + std::to_string(category));
}

// Between which numbers of wins the next star lies.
void CountStars(Call& call, WallOfEpicInfo& record) {
    // Needs winsForStars in rising order. With 1, 5 and 10 in it, 6 wins give two stars, 5 as the
    // previous count and 10 as the next; past the last entry both counts stay on it.
    record.starCount = record.prevEpicWinCount = 0;
    for (const Json& needed : AlbumRules(call)["winsForStars"].Items()) {
        record.nextRequiredEpicWinCount = static_cast<int>(Whole(needed));
        if (record.epicWinCount < record.nextRequiredEpicWinCount) break;
        record.prevEpicWinCount = record.nextRequiredEpicWinCount;
        record.starCount = std::min(record.starCount + 1, MOST_STARS);
    }
}

EpicAlbumInfo DescribeCategory(Call& call, size_t category, const std::vector<int>& games) {
    const int stage = static_cast<int>(CollectedStage(call, category));
    EpicAlbumInfo album{.categoryInfo = CategoryInfo{.categoryType = static_cast<CategoryType>(category + 1)},
                        .collectedRewardStage = stage,
                        .nextRequiredStarCount = (stage + 1) * STARS_PER_STAGE};
    for (const int gameId : games) {
        album.categoryInfo->gameIdList.push_back(gameId);
        const auto& record = call.player.Kept<WallOfEpicInfo>(GetRecordName(gameId));
        // A machine without a win is still listed in the category, but has no record to show.
        if (record.epicWinCount == 0) continue;
        album.woeInfoList.push_back(record);
        album.totalStarCount += record.starCount;
    }
    return album;
}

std::vector<EpicAlbumInfo> DescribeCategories(Call& call) {
    std::vector<EpicAlbumInfo> albums;
    for (const std::vector<int>& games : GetCategories(call))
        albums.push_back(DescribeCategory(call, albums.size(), games));
    return albums;
}

// 7 stars make two stages; with one of them collected, one is ready.
int CountReady(const EpicAlbumInfo& album) {
    return album.totalStarCount / STARS_PER_STAGE - album.collectedRewardStage;
}

// The wall has each win, the album the greatest of a machine.
void KeepRecord(Call& call, WallOfEpicRegisterResponseV1& answer) {
    const WallOfEpicInfo win = *answer.woeInfo;
    const std::vector albums = DescribeCategories(call);
    if (std::ranges::none_of(
            albums, [&](const EpicAlbumInfo& album) { return album.categoryInfo->gameIdList.Contains(win.gameId); }))
        return;
    auto& record = call.player.Kept<WallOfEpicInfo>(GetRecordName(win.gameId));
    // Counted before the record may be overwritten by the win, which brings its own count.
    const int wins = record.epicWinCount + 1;
    if (win.winCredit > record.winCredit) record = win;
    // The id of a record is its machine, by which TakePicture finds it again.
    record.id = win.gameId;
    record.epicWinCount = wins;
    CountStars(call, record);
    answer.woeInfo = record;
}

// Of the record that the machine has now.
void TakePicture(Call& call, const WallOfEpicUploadImageRequest& request, WallOfEpicUploadImageResponse& answer) {
    auto& record = call.player.Kept<WallOfEpicInfo>(GetRecordName(request.id));
    if (record.epicWinCount == 0) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    answer.screenshotUrl = record.screenshotUrl =
        KeepPicture(call, "epic-" + std::to_string(request.id), request.screenshot);
}

void TellAlbum(Call& call, LobbyResponseV8& lobby) {
    for (const EpicAlbumInfo& album : DescribeCategories(call)) {
        for (const int game : album.categoryInfo->gameIdList) lobby.epicAlbumGameIdList.push_back(game);
        for (const WallOfEpicInfo& record : album.woeInfoList) lobby.woeInfoList.push_back(record);
        lobby.enabledEpicAlbumRewardCount += CountReady(album);
    }
}

void EnterAlbum(Call& call, const SimpleRequest&, EpicAlbumEnterResponse& answer) {
    answer.albumEntryLimit = static_cast<int>(Whole(AlbumRules(call)["entryLimit"]));
    answer.finalRewardGem = Whole(AlbumRules(call)["finalGems"]);
    for (const EpicAlbumInfo& album : DescribeCategories(call)) answer.epicAlbumInfoList.push_back(album);
}

void CollectStage(Call& call, const EpicAlbumCollectRewardRequest& request, EpicAlbumCollectRewardResponse& answer) {
    const Json& rules = AlbumRules(call);
    // Categories count from 1 in the request and from 0 here. A 0 becomes a huge number and so
    // fails the range check below.
    const auto category = static_cast<size_t>(request.category - 1);
    const std::vector albums = DescribeCategories(call);
    if (category >= albums.size()) throw Refusal{Error::INVALID_EPIC_ALBUM_COLLECT_REWARD_ERROR};
    const EpicAlbumInfo& album = albums[category];
    // Stages are collected one by one in order, so a repeated request is refused.
    if (request.rewardStage != album.collectedRewardStage + 1) throw Refusal{Error::INVALID_REWARD_STAGE_ERROR};
    if (CountReady(album) < 1) throw Refusal{Error::INVALID_EPIC_ALBUM_COLLECT_REWARD_ERROR};
    CollectedStage(call, category) = request.rewardStage;
    // A machine has at most three stars and a stage takes three, so a full category has as many
    // stages as machines.
    const bool isLast = request.rewardStage == Whole(rules["entryLimit"]);
    answer.rewardResultList = Grant(call, Json::Object{{"gems", rules[isLast ? "finalGems" : "stageGems"]}});
    answer.rewardStage = request.rewardStage;
    // The description was made before the stage was stored, so one more stage is added: after
    // stage 2 it says 6 + 3 = 9.
    answer.nextRequiredStarCount = album.nextRequiredStarCount + STARS_PER_STAGE;
}

const Feature EPIC_ALBUM{{"/v0/epic_album/enter", EnterAlbum},
                         {"/v0/epic_album/collect_reward", CollectStage},
                         {"/v0/wall_of_epic/upload_image", TakePicture},
                         {KeepRecord},
                         {TellAlbum}};

}

}
