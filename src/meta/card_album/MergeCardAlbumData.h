#pragma once

#include "blackboard/stored/SharedDataAsset.h"
#include "engine/content/Asset.h"

namespace Korvane {

struct MergeCardAlbumCardData {
    RECORD(MergeCardAlbumCardData)

    int album_card_no = 0;
    int card_album_num = 0;  // the index of its album
    int card_step = 0;       // how often it was merged
    std::string card_name;
    int card_star = 0;
};

// The table of all cards. The server knows a card by its place in it.
class MergeCardAlbumDataAssets : public Asset {
    OBJECT(MergeCardAlbumDataAssets)

    std::vector<MergeCardAlbumCardData> mergeCardAlbumCardDataList;
};

class MergeCardAlbumData : public SharedDataAsset<MergeCardAlbumData> {
    OBJECT(MergeCardAlbumData)

    Ref<MergeCardAlbumDataAssets> data;
};

namespace MergeCardUtils {
// None while the table isn't loaded.
List<MergeCardAlbumCardData> GetMergeCardAlbumCardDataList(int albumIndex);
}

}
