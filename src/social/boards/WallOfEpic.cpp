/*
 * Shows the wall of great wins and adds the player's own to it. WallOfEpicController loads the
 * records, the list creator spreads them over rows, and each WallOfEpicCell draws one record and
 * handles its like. EpicWinSharer works apart from the popup: at the end of a turn it registers a
 * win that is big enough, sends a picture of it and tells of the stars. Likes are remembered in
 * the preferences, so the button stays off when the wall is opened again.
 */
#include "analytics/SocialEvents.h"
#include "app/popup/MetaInterruptionManager.h"
#include "core/images/ScreenCapture.h"
#include "core/text/PlayerText.h"
#include "engine/draw/ImageFile.h"
#include "engine/files/Preferences.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/games/EpicAlbum.h"
#include "views/PopupView.h"
#include "views/Profiles.h"
#include "views/icons/MetaIconUtils.h"
#include "views/icons/ProfilePicture.h"
#include "views/list/RecyclingList.h"
#include "wire/messages/Common.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// Somebody's great win: its screenshot, or else the game's thumbnail, and a button to like it once.
class WallOfEpicCell : public View {
    OBJECT(WallOfEpicCell)

    void Show(Blackboard* shown) {
        InitProperty();
        record = shown;
        // A cell is shown again with other records as its row is reused, so the former thumbnail
        // has to go first.
        if (thumbnail) thumbnail->SetActive(false);
        Destroy(thumbnail);
        thumbnail = MetaIconUtils::MakeSlotThumbnailIconObject(ReadValue<int>(record, "gameId"),
                                                               Find("Thumbnail Area").GetObject());
        ShowPlayerPicture(Find("Screenshot"), ReadValue<std::string>(record, "screenshotUrl"));
        Find("Button Player/Profile").Get<ProfilePicture>()->Show(ReadValue<Ref<Blackboard>>(record, "profile"));
        SetText("Button Player/Text Name", AsLetters(ReadValue<std::string>(record, "profile/name")));
        SetGlobalText("Text Win", "WALL_OF_EPIC_WIN", ReadValue<int64_t>(record, "winCredit"),
                      ReadValue<int64_t>(record, "winRatio"));
        ShowLikes();
    }

protected:
    void SetUp() override {
        OnClick("Button Player", [this] { OpenProfile(GetWinner(), sceneObject, "woe"); });
        OnClick("Button Like", &WallOfEpicCell::Like);
    }

private:
    std::string GetWinner() const { return ReadValue<std::string>(record, "profile/userId"); }
    std::string GetLikedKey() const { return fmt::format("WALL_OF_EPIC_LIKED_{}", ReadValue<int>(record, "id")); }

    void ShowLikes() const {
        SetGlobalText("Button Like/Text", "WALL_OF_EPIC_LIKES", ReadValue<int>(record, "like"));
        // The button works only if this device has no like stored for the record and the win is
        // somebody else's.
        Find("Button Like").SetBool(Preferences::Current().GetInt(GetLikedKey()) == 0 && GetWinner() != GetMyUserId());
    }

    void Like() {
        BiEventUtils::SendLike("woe", GetWinner());
        // Stored before ShowLikes, which reads it to switch the button off.
        Preferences::Current().SetInt(GetLikedKey(), 1);
        // Counted in the record itself, without waiting for the server, so the new number is still
        // there when the row is drawn again.
        record->SetValue("like", ReadValue<int>(record, "like") + 1);
        ShowLikes();
        Ask(KorvaneClientAPI::WallOfEpicLike, {.id = ReadValue<int>(record, "id")},
            {.unlisted = Unlisted::GoOn, .showsLoading = false})
            .Start();
    }

    Ref<Blackboard> record;
    Ref<SceneObject> thumbnail;
};
DESCRIBE(WallOfEpicCell, View)

// The wins, as many to a row as its first template has cells. The second marks their end.
class DynamicScrollWallOfEpicCreator : public RecyclingList {
    OBJECT(DynamicScrollWallOfEpicCreator)

    void InitList(const BlackboardList& records) {
        const int columns = static_cast<int>(templates.at(0)->GetChildren().size());
        // Rounds up: 7 records in 3 columns make (7 + 2) / 3 = 3 rows, the last with one cell in
        // use.
        const int rows = (static_cast<int>(records.size()) + columns - 1) / columns;
        const auto draw = [=](SceneObject& row, int index) {
            // The end row has no record cells to fill.
            if (index == rows) return;
            // Once the records run out, the place no longer moves on, and the remaining cells of
            // the row are switched off.
            for (int at = index * columns; const auto& cell : row.GetChildren()) {
                cell->SetActive(at < std::ssize(records));
                if (cell->IsActive()) cell->Get<WallOfEpicCell>()->Show(records[at++]);
            }
        };
        SetItems(rows + 1, draw, [rows](int index) -> int { return index == rows; });
    }
};
DESCRIBE(DynamicScrollWallOfEpicCreator, RecyclingList)

class WallOfEpicController : public PopupView {
    OBJECT(WallOfEpicController)

    Ref<DynamicScrollWallOfEpicCreator> list;

protected:
    void SetUp() override { Load(); }

private:
    Routine Load() {
        if (co_await Ask(KorvaneClientAPI::WallOfEpicList, {}, {.apply = KeepWallOfEpic}))
            list->InitList(Read<BlackboardList>("/wallOfEpic/recordList", {}));
        else Close();
    }
};
DESCRIBE(WallOfEpicController, PopupView, FIELDS(list))

// Puts the player's own great wins on the wall, unless he has switched that off, and tells him what stars they bring.
class EpicWinSharer : public View {
    OBJECT(EpicWinSharer)

    int leastBets = 50;

protected:
    void SetUp() override { OnEvent("OnContentEvent", "EndTurn", &EpicWinSharer::Share); }

private:
    Routine Share() {
        const auto bet = Read<int64_t>("./turn/totalBetCredit", 0), win = Read<int64_t>("./turn/earnCredit", 0);
        // Without a stored choice the value is 1, so wins are shared until the player switches
        // that off. A private win is still registered, but without a picture.
        const bool isPrivate = Preferences::Current().GetInt("WALL_OF_EPIC_AUTO_UPDATE", 1) <= 0;
        // Whole division: with a bet of 100, a win of 4999 gives 49 and stays out, while 5000
        // gives 50 and goes in. The test for a bet of 0 must come first.
        if (bet == 0 || win / bet < leastBets) co_return;
        const int game = Read<int>("./game/gameId");
        // Taken before the request, while the machine still shows this win.
        const auto picture = TakePicture();
        Blackboard* const record = GetWOEInfo(game);
        // The record and stars as they stand before this win; they must be read before KeepEpicWin
        // runs, or the popup would have no former state to compare with.
        PopupValues values{{"gameId", game},
                           {"earnCredit", win},
                           {"isNewRecord", CheckIfNewEpicRecord(game, win)},
                           {"starCount", GetStarCountOfGame(game)},
                           {"starProgress", record ? GetStarProgress(record) : 0.0f}};
        const auto answer =
            co_await Ask(KorvaneClientAPI::WallOfEpicRegister,
                         {.winCredit = win, .betCredit = bet, .gameId = game, .isPrivate = isPrivate},
                         {.unlisted = Unlisted::GoOn, .showsLoading = false, .apply = [win](const auto& answer) {
                              KeepEpicWin(answer, win);
                          }});
        if (!answer || !CheckUsableEpicAlbum(game)) co_return;
        values.emplace_back("newStarCount", GetStarCountOfGame(game));  // the next win may be there before the popup
        values.emplace_back("newStarProgress", GetStarProgress(GetWOEInfo(game)));
        // The picture belongs to this win, so it is sent only if the registered record holds the
        // same amount. The upload is not awaited and does not hold up the popup.
        if (!isPrivate && answer->woeInfo->winCredit == win) SendPicture(answer->woeInfo->id, picture);
        co_await MetaInterruptionManager::Await(Unasked::Popup);
        // Asked after the wait, during which the player may have left the game.
        if (IsIngame()) co_await PopupView::AnswerOfUnasked(OpenPopup("Popup Epic Album Record Scene", values));
    }

    // Of the machine, with the win that it shows. It is there in the next frame.
    static std::shared_ptr<std::string> TakePicture() {
        constexpr float WIDTH = 640;
        constexpr int QUALITY = 80;
        // Shared by the capture's callback, which fills it later, and the routine that sends it,
        // so it lives as long as either needs it.
        const auto picture = std::make_shared<std::string>();
        if (const Ref capture = ScreenCapture::Instance())
            capture->Capture({.scaleType = ScaleType::FixedWidth, .scaleFactor = WIDTH},
                             [picture](const auto& taken) { *picture = EncodeJpeg(*taken, QUALITY); });
        return picture;
    }
    Routine SendPicture(int id, std::shared_ptr<std::string> picture) {
        co_await NextFrame();
        // Still empty if there was no ScreenCapture or its picture has not come by now; then
        // nothing is uploaded.
        if (picture->empty()) co_return;
        co_await Ask(KorvaneClientAPI::WallOfEpicUploadImage, {.id = id, .screenshot = *picture},
                     {.unlisted = Unlisted::GoOn, .showsLoading = false, .apply = [id](const auto& answer) {
                          KeepEpicPicture(id, answer.screenshotUrl);
                      }});
    }
};
DESCRIBE(EpicWinSharer, View, FIELDS(leastBets))

}
