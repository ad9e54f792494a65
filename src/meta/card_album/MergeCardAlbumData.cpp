/*
 * Describes the fields of the card table to the engine and picks the cards of one album from it,
 * in table order.
 */
#include "meta/card_album/MergeCardAlbumData.h"

namespace Korvane {

DESCRIBE_RECORD(MergeCardAlbumCardData, FIELDS(album_card_no, card_album_num, card_step, card_name, card_star))
DESCRIBE(MergeCardAlbumDataAssets, Asset, FIELDS(mergeCardAlbumCardDataList))
DESCRIBE(MergeCardAlbumData, Component, FIELDS(data))

List<MergeCardAlbumCardData> MergeCardUtils::GetMergeCardAlbumCardDataList(int albumIndex) {
    const MergeCardAlbumData* const table = MergeCardAlbumData::Instance();
    // A missing component and a missing asset both give an empty list, which looks the same as an
    // album without cards.
    if (!table || !table->data) return {};
    List<MergeCardAlbumCardData> cards;
    for (const MergeCardAlbumCardData& card : table->data->mergeCardAlbumCardDataList)
        if (card.card_album_num == albumIndex) cards.push_back(card);
    return cards;
}

}
