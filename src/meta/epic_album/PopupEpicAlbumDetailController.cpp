/*
 * Shows one machine's greatest win and lets the player share it or go and play there. The game and
 * category come from the album, which opens this popup, and the record is looked up from them;
 * without one the popup still opens, with a notice instead of the win and the date. Looking at a
 * record ends its being new, and the answer on closing tells the album whether to close too.
 */
#include "app/requests/GameEntry.h"
#include "core/text/StringTableUtils.h"
#include "core/text/TextsFrom.h"
#include "engine/text/Date.h"
#include "meta/epic_album/EpicAlbum.h"
#include "state/games/EpicAlbum.h"
#include "state/games/Games.h"
#include "views/PopupView.h"
#include "views/icons/MetaIconUtils.h"
#include "views/icons/ProfilePicture.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// The greatest win in a machine, the way to its next star, and the way into the machine.
class PopupEpicAlbumDetailController : public PopupView {
    OBJECT(PopupEpicAlbumDetailController)

    StringTableType tableType = StringTableType::Global;

protected:
    void SetUp() override {
        const StringTableUtils::TextsFrom texts(tableType);
        const int gameId = Read<int>("gameId");
        Blackboard* const record = GetWOEInfo(Read<ClientModels::CategoryType>("categoryType"), gameId);
        SetGlobalText("Title Area/Text", "EPIC_ALBUM_DETAIL_POPUP_TEXT", GetMetaGameTitle(gameId));
        MetaIconUtils::MakeSlotThumbnailIconObject(gameId, Find("Slot Image Area").GetObject());
        SetActive("Text No Epic Wins", !record);
        SetActive("Text Win", record);
        SetActive("Text Date", record);
        // Stars count from 0 here, so a starCount of 2 lights stars 0 and 1.
        for (int star = 0; star < 3; ++star)
            SetActive(fmt::format("Star {} On", star), star < ReadValue<int>(record, "starCount"));
        // The gauge is empty when there is no win to measure from.
        Find("Gauge").SetFloat(record ? GetStarProgress(record) : 0);
        ShowPlayerPicture(Find("Screenshot"), ReadValue<std::string>(record, "screenshotUrl"));
        if (record) ShowRecord(record);
        // Must follow the title above, since the text is read back from there for sharing.
        EpicAlbum::OfferSharing(Find("Button Share"), gameId, Text("Title Area/Text"));

        const auto status = GetSlotStatus(GetSlotInfoBB(gameId));
        using enum ClientModels::SlotFlagStatusType;
        // Whether the button works depends on the game being open; the slot's status picks only
        // its words.
        Find("Button OK").SetBool(IsGameOpen(gameId));
        SetGlobalText("Button OK/Text", status == UNDER_CONSTRUCTION ? "BUTTON_UNDER_CONSTRUCTION"
                                        : status == NEED_UPDATE      ? "BUTTON_UPDATE_TO_PLAY"
                                                                     : "BUTTON_SPIN");
        const int category = static_cast<int>(Read<ClientModels::CategoryType>("categoryType"));
        SendAE("client_click_epic_album_detail_page",
               {{"type", "open"}, {"category_id", category}, {"game_id", gameId}});
        OnClick("Button OK", [this, gameId] {
            // The popup stays open if the game cannot be entered.
            if (GoIntoGame({.gameId = gameId, .enterType = "EnterGame", .fromType = "epic_album"})) CloseWith(true);
        });
    }

private:
    void ShowRecord(Blackboard* record) {
        // Takes the cover off the tile, which the album draws again when this popup closes.
        SetNewWOE(ReadValue<int>(record, "id"), false);
        SetNumber("Text Win", ReadValue<int64_t>(record, "winCredit"));
        SetText("Text Date", Date::Utc(ReadValue<int64_t>(record, "reportedTimestamp"))
                                 .Text(StringTableUtils::GetGlobalText("EPIC_ALBUM_DETAIL_POPUP_DATE_FORMAT")));
    }
};
DESCRIBE(PopupEpicAlbumDetailController, PopupView, FIELDS(tableType))

}
