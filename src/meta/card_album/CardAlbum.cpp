/*
 * Looks up cards and albums in the table of the lobby's bundle, takes over what the server tells
 * of the player's album, and reports clicks. The lookups return null for an index that the table
 * lacks, and the rest builds on that: GetCardsOfAlbum ends its walk there, and
 * UpdateMergeCardAlbumInfo filters with it. What is left goes to the album's blackboard, where
 * views can read it.
 */
#include "meta/card_album/CardAlbum.h"

#include "analytics/BiEventUtils.h"
#include "app/objects/MetaStringDefine.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "engine/draw/Picture.h"
#include "state/PassiveEventManager.h"
#include "state/PlayerRecord.h"
#include "wire/messages/Common.h"
#include "wire/messages/Season.h"

namespace Korvane {

DESCRIBE_RECORD(MergeCardAlbumCardData, FIELDS(card_album_num, card_name, card_star, picture))
DESCRIBE_RECORD(MergeCardAlbumAlbumData, FIELDS(card_album_name, picture))
DESCRIBE(MergeCardAlbumData, Asset, FIELDS(mergeCardAlbumCardDataList, mergeCardAlbumAlbumDataList))

namespace MergeCardUtils {

namespace {

template <class T>
const T* FindRecord(std::vector<T> MergeCardAlbumData::* list, int index) {
    // The table is asked for at each lookup. If it can't be had, the result is null as for an
    // index out of range, so callers have a single case to check.
    const auto* const table =
        AssetBundleManager::LoadAsset<MergeCardAlbumData>(MetaStringDefine::LOBBY_BUNDLE_NAME(), "Card Table");
    return table && index >= 0 && index < std::ssize(table->*list) ? &(table->*list)[index] : nullptr;
}

}

int64_t GetEventId() { return IdOf(GetAlbumEvent()); }

const MergeCardAlbumCardData* GetMergeCardAlbumCardData(int cardIndex) {
    return FindRecord(&MergeCardAlbumData::mergeCardAlbumCardDataList, cardIndex);
}
const MergeCardAlbumAlbumData* GetMergeCardAlbumAlbumData(int albumIndex) {
    return FindRecord(&MergeCardAlbumData::mergeCardAlbumAlbumDataList, albumIndex);
}

std::vector<int> GetCardsOfAlbum(int albumIndex) {
    std::vector<int> cards;
    // The walk goes up from 0 to the first index without a record, so the cards come in the
    // table's order. Without a table the list is empty.
    for (int card = 0; const auto* const data = GetMergeCardAlbumCardData(card); ++card)
        if (data->card_album_num == albumIndex) cards.push_back(card);
    return cards;
}

std::string DescribeAlbumLock(Blackboard* album) {
    const int stars = BlackboardQueryUtils::ReadValue<int>(album, "albumUnlockStarNeed"),
              level = BlackboardQueryUtils::ReadValue<int>(album, "albumUnlockLevelNeed");
    // The level is named only while the player is below it. With a need of 20, a player at level
    // 19 reads of stars and level, one at level 20 of the stars alone.
    return BlackboardQueryUtils::GetMyLevel() < level
               ? StringTableUtils::GetGlobalText("MERGE_CARD_ALBUM_UNLOCK_TEXT_1", {stars, level})
               : StringTableUtils::GetGlobalText("MERGE_CARD_ALBUM_UNLOCK_TEXT_0", {stars});
}

List<int> LeaveOutUnknown(const List<int>& cards) {
    auto known = List<int>::Empty();
    for (const int card : cards)
        if (GetMergeCardAlbumCardData(card)) known.push_back(card);
        else Log::Warning("The card {} isn't known, and passed over.", card);
    return known;
}

void UpdateMergeCardAlbumInfo(const ClientModels::Nested<ClientModels::MergeCardAlbumInfo>& info) {
    // An answer without album data changes nothing, and what was known before stays.
    if (!info) return;
    ClientModels::MergeCardAlbumInfo known = *info;
    known.inventoryCardList = LeaveOutUnknown(info->inventoryCardList);
    known.collectedCardList = LeaveOutUnknown(info->collectedCardList);
    // The copy brought all albums along, so its list is emptied before the known ones are added
    // one by one.
    known.albumInfoList = {};
    for (const auto& album : info->albumInfoList)
        if (GetMergeCardAlbumAlbumData(album.albumIndex)) known.albumInfoList.push_back(album);
        else Log::Warning("The album {} isn't known, and passed over.", album.albumIndex);
    ClientAPI2Blackboard::Serialize(MergeCardAlbumInfo(), known);
    // Counted from the answer itself, so cards that were left out above still count here.
    InventoryCardCount.Set(static_cast<int>(info->inventoryCardList.size()));
}

void SendClickInAlbum(const std::string& button, const std::string& contextId, const std::string& page) {
    BiEventUtils::SendClientClickButtonInMeta("merge_card", button, contextId, GetEventId(), page, "");
}

void SendClientCardAlbumPopupBiEvent(const std::string& popup, const std::string& button, const std::string& type,
                                     const std::string& contextId) {
    // An event id of 0 means that there is no album, and it is reported as an empty value instead
    // of a number.
    const int64_t event = GetEventId();
    AEUtils::SendAE("client_card_album_popup", {{"popup_name", popup},
                                                {"button_name", button},
                                                {"type", type},
                                                {"meta_session_id", contextId},
                                                {"passive_event_id", event > 0 ? Value(event) : Value()},
                                                {"meta_db_id", Value()}});
}

}

}
