/*
 * Fills the popup of an epic win, offers to share it and plays the growth of its stars. The
 * EpicAlbum functions work on the elements they are given; the controller calls them from SetUp,
 * first for the texts and then for sharing. SetUp draws the old stars and gauge from the popup's
 * blackboard, and Grow then moves them to the new values and closes the popup. A tap on share goes
 * through SocialManager, whose answer decides whether the win is marked as shared and the server
 * told.
 */
#include "analytics/AEUtils.h"
#include "core/text/StringTableUtils.h"
#include "core/text/TextsFrom.h"
#include "device/SocialManager.h"
#include "engine/text/Date.h"
#include "events/AsyncActionUtils.h"
#include "meta/epic_album/EpicAlbum.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/games/EpicAlbum.h"
#include "state/games/Games.h"
#include "state/rules/TimeUtils.h"
#include "views/PopupView.h"
#include "wire/messages/Common.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using StringTableUtils::GetGlobalText;

namespace {

constexpr StateValue<std::string> SHARED_LINK{"/values/misc/FACEBOOK_APP_LINK_URL"};
constexpr StateValue<int64_t> SHARE_REWARD{"/values/misc/FACEBOOK_SHARE_REWARD_MAX_CREDIT"};

void NameShareReward(const Element& button) {
    button.Find("Text").SetGlobalText("BUTTON_SHARE_GET_MYSTERY_NEW", SHARE_REWARD());
}

}

void EpicAlbum::DescribeRecord(const Element& popup, bool isNewRecord) {
    popup.Find("Title Area/Title Text")
        .SetGlobalText(isNewRecord ? "POPUP_EPIC_RECORD_NEW_TITLE_TEXT" : "POPUP_EPIC_RECORD_DEFAULT_TITLE_TEXT");
    popup.Find("Title Area/Text").SetGlobalText("POPUP_EPIC_RECORD_WIN_COUNT_TEXT");
    popup.Find("Sub Text").SetGlobalText("POPUP_EPIC_RECORD_BOTTOM_TEXT");
    NameShareReward(popup.Find("Button Share"));
    popup.Find("Day Tag Base/Text")
        .SetText(Date::Utc(TimeUtils::GetTimeStamp()).Text(GetGlobalText("EPIC_ALBUM_DETAIL_POPUP_DATE_FORMAT")));
}

void EpicAlbum::OfferSharing(const Element& button, int gameId, const std::string& title) {
    Blackboard* const record = GetWOEInfo(gameId);
    // Without a record or a link there is nothing to share, so the button is hidden and the click
    // below, which reads the record, can't be reached.
    button.SetActive(record && !SHARED_LINK().empty());
    NameShareReward(button);
    button.OnClick([=] {
        button.SetBool(false);
        const Columns shared{{"share_type", "epic_album"},
                             {"bet", ReadValue<int64_t>(record, "betCredit")},
                             {"win", ReadValue<int64_t>(record, "winCredit")},
                             {"is_jackpot", 0},
                             {"context_id", button.GetObject()->GetAbove<PopupView>()->GetContextId()},
                             {"win_type", "epic"}};
        // The answer may come when the popup is gone, so this carries copies of the id and the
        // columns and needs neither the button nor the record.
        const auto thank = [id = ReadValue<int>(record, "id"), shared](const std::string& answer) {
            // Any other answer counts as shared.
            if (answer == "Error") return;
            AEUtils::SendAE("client_fb_screenshot_share", shared);
            SetSharedWOE(id);
            Ask(KorvaneClientAPI::ShareFacebook, {}, {.unlisted = Unlisted::GoOn, .showsLoading = false}).Start();
        };
        SocialManager::ShareFB(SHARED_LINK(), title, GetMetaGameTitle(gameId),
                               ReadValue<std::string>(record, "screenshotUrl"), "", thank);
    });
}

// Celebrates a great win that the server has put on the wall: the stars that the machine had before grow to those that
// it has now. It knows the former by its blackboard.
class PopupEpicAlbumRecordController : public PopupView {
    OBJECT(PopupEpicAlbumRecordController)

    static constexpr float GAUGE_TIME = 0.5f, SHOW_TIME = 4;

    StringTableType tableType = StringTableType::Global;

protected:
    void SetUp() override {
        const StringTableUtils::TextsFrom texts(tableType);
        EpicAlbum::DescribeRecord(Root(), Read<bool>("isNewRecord"));
        SetNumber("Text Win", Read<int64_t>("earnCredit"));
        SetText("Text Slot Name", GetMetaGameTitle(Read<int>("gameId")));
        // The title is read back from the popup, so DescribeRecord must have set it before.
        EpicAlbum::OfferSharing(Find("Button Share"), Read<int>("gameId"), Text("Title Area/Title Text"));
        // With a starCount of 2, stars 0 and 1 are lit and star 2 is left for Grow to light.
        for (int star = 0; star < 3; ++star) FindStar(star).SetActive(star < Read<int>("starCount"));
        Find("Title Area/Gauge").SetFloat(Read<float>("starProgress"));
        Grow();
    }

private:
    Element FindStar(int star) const { return Find(fmt::format("Title Area/Star Base/Star {} On", star)); }

    Routine Grow() {
        const float from = Read<float>("starProgress"), to = Read<float>("newStarProgress");
        const int before = Read<int>("starCount"), stars = Read<int>("newStarCount");
        co_await Seconds(0.5f);
        // Without a gain the gauge neither sounds nor moves.
        if (to > from) {
            GSManager::Play("UI_Epic_Album_Gauge");
            const auto fill = [gauge = Find("Title Area/Gauge"), from, to](float part) {
                // The last part may lie past the end: 1.1 counts as 1, so the gauge stops at the
                // new value.
                gauge.SetFloat(Lerp(from, to, std::min(part, 1.0f)));
            };
            co_await AsyncActionUtils::ProgressiveActionCoroutine(GAUGE_TIME, {}, fill, {});
        }
        // From 1 star to 3 this lights stars 1 and 2 together, as nothing waits between them;
        // without a new star it does nothing.
        for (int star = before; star < stars; ++star) {
            GSManager::Play("UI_Epic_Album_Star");
            FindStar(star).SetActive(true);
            FindStar(star).Get<Animator>()->SetTrigger("Appear");
        }
        co_await Seconds(SHOW_TIME);
        Close();
    }
};
DESCRIBE(PopupEpicAlbumRecordController, PopupView, FIELDS(tableType))

}
