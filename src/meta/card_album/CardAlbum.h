#pragma once

#include "app/errors/GlobalErrorHandler.h"
#include "engine/content/Asset.h"
#include "state/metagames/MergeCards.h"
#include "wire/codec/AnyMessage.h"
#include "wire/enums/Session.h"
#include "wire/messages/Forward.h"

namespace Engine {
class Picture;
}

namespace Korvane {

struct MergeCardAlbumCardData {
    RECORD(MergeCardAlbumCardData)

    int card_album_num = 0;  // the index of its album
    std::string card_name;
    int card_star = 0;
    Ref<Picture> picture;
};

struct MergeCardAlbumAlbumData {
    RECORD(MergeCardAlbumAlbumData)

    std::string card_album_name;
    Ref<Picture> picture;
};

// All cards and albums. The server knows each by its place here.
class MergeCardAlbumData : public Asset {
    OBJECT(MergeCardAlbumData)

    std::vector<MergeCardAlbumCardData> mergeCardAlbumCardDataList;
    std::vector<MergeCardAlbumAlbumData> mergeCardAlbumAlbumDataList;
};

namespace MergeCardUtils {

inline constexpr const char* CONTENT_BUNDLE_NAME = "mgmergecardalbumcontents";

int64_t GetEventId();  // 0 while there is no album

// Null for one that the table doesn't have.
const MergeCardAlbumCardData* GetMergeCardAlbumCardData(int cardIndex);
const MergeCardAlbumAlbumData* GetMergeCardAlbumAlbumData(int albumIndex);
std::vector<int> GetCardsOfAlbum(int albumIndex);
std::string DescribeAlbumLock(Blackboard* album);  // what opens it
// The others, in a list of its own. The log tells of each that is passed over.
List<int> LeaveOutUnknown(const List<int>& cards);

// Keeps what the server tells of the album. Cards and albums that the table doesn't have are left out.
void UpdateMergeCardAlbumInfo(const ClientModels::Nested<ClientModels::MergeCardAlbumInfo>& info);
inline constexpr auto TAKE_CARD_ALBUM = [](const auto& answer) { UpdateMergeCardAlbumInfo(answer.info); };

// Reports a button of the album, and what is done in its popups: "open" and "click".
void SendClickInAlbum(const std::string& button, const std::string& contextId, const std::string& page = "");
void SendClientCardAlbumPopupBiEvent(const std::string& popup, const std::string& button, const std::string& type,
                                     const std::string& contextId);

}

}
