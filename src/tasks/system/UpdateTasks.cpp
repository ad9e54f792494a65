/*
 * Compares the client's version with the recent one in the game state and leads the player to the
 * download. Some tasks just open the offer or attach it to a click. OpenPopupUpdateLink runs its
 * own popup, waits for an answer, reports it to analytics and opens the link, while
 * CheckRecentVersion waits until the offer is closed. The last two tasks decide on and fill the
 * update icon among the meta icons.
 */
#include "analytics/BICustomEvents.h"
#include "app/popup/CommonPopups.h"
#include "app/requests/GameEntry.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "device/NativeHelper.h"
#include "engine/base/Integer.h"
#include "engine/files/Preferences.h"
#include "events/Trigger.h"
#include "state/games/Games.h"
#include "state/rules/TimeUtils.h"
#include "tasks/MetaTask.h"
#include "tasks/ViewTask.h"
#include "ui/context/ContextProperties.h"
#include "ui/popup/CommonPopup.h"

// Asking the player to fetch a newer version of the app.
namespace Korvane::MetaTasks {

namespace {

constexpr StateValue<int> RECENT_VERSION{"/recentClientNumberVersion"};
constexpr StateValue<int64_t> UPDATE_REWARD{"/values/misc/VERSION_UPDATE_REWARD_CREDIT"};
constexpr StateValue<Text> DOWNLOAD_URL{"/appDownloadUrl"};

// Strictly lower: client 120 against recent 121 is outdated, 121 against 121 is not.
bool IsOutdated() { return ApplicationSettings::GetClientVersionNumber() < RECENT_VERSION(); }

// Of the message, notice or banner that has led to the popup.
std::optional<int> FindMessageId(Blackboard* board) {
    // The order decides when several are on the board: _iamInfo wins over noticeInfo, and the
    // banner is asked last.
    for (const char* const key : {"_iamInfo", "noticeInfo"})
        if (const auto message = ReadValue<Board>(board, key)) return message->GetValue<int>("id");
    const auto banner = ReadValue<Board>(board, "bannerInfo");
    // Empty means that no source was found, and OpenPopupUpdateLink then sends no event for "iam".
    if (!banner) return {};
    // A banner holds its id as text. One that is not a number becomes 0, which still counts as
    // found.
    return ParseInteger<int>(banner->GetValue<Text>("id")).value_or(0);
}

}

ACTION(OpenCommonAppUpdate, "Open Popup App Update") { OfferAppUpdate(); };

ACTION(OpenPopupAppUpdate, "Regist Open Popup App", Text elementName, ContextSearchingType searchingType,
       bool ignoreReset) {
    ContextElement* const element = ContextUtils::FindElement(RootOf(self), elementName, searchingType);
    const bool isClickable = element && element->Cast<IContextClickable>();
    if (!isClickable) Fault("missing element", "[Context] {} is not exist or not IContextClickable", elementName);
    MetaContextElementUtils::SetClickable(element, [] { OfferAppUpdate(); }, !ignoreReset);
    return isClickable;
};

ACTION(OpenPopupUpdateLink, "Open Popup Update Link", Text fromType, int gameId, bool isPersonal, Text missionId)
    ->Engine::Task<bool> {
    const ObjectRef popup = MetaPopupUtils::OpenOKPopup();
    // The popup raises its events on this task's scene object, where the triggers below listen.
    // The X and the back button share OnClose, so two triggers cover all three ways out.
    CommonPopup{.owner = self.sceneObject,
                .title = GetGlobalText("POPUP_COMMON_NEED_TO_UPDATE"),
                .eventButtonYes = "OnOkay",
                .buttonYesText = GetGlobalText("BUTTON_OK"),
                .eventButtonX = "OnClose",
                .eventButtonBack = "OnClose",
                .useCloseButton = true,
                .useBackButton = true}
        .SetData(*popup);
    MetaObjectUtils::SetCalleeCaller(*popup, self.sceneObject);
    EventTrigger okay(self.sceneObject.Get(), "OnOkay"), closed(self.sceneObject.Get(), "OnClose");
    co_await WaitUntilTrigger(&okay, &closed);

    // Reached after either answer, so analytics hear of closed popups as well as accepted ones.
    // The values are read after the wait and so are current at that moment.
    const int recent = RECENT_VERSION(), least = ReadValue<int>(GetGameInfo(gameId), "minClientVersion");
    // The mission is a number on the board for a personal challenge but a text for a club one, so
    // the branches read it by different types. A fromType other than "challenge" or "iam" sends
    // just the recent version.
    if (fromType == "challenge" && isPersonal)
        BICustomEvents::SendUpdateAppRecommandAEChallenge(recent, least, gameId,
                                                          ReadValue<int64_t>(self.board, missionId));
    else if (fromType == "challenge")
        BICustomEvents::SendUpdateAppRecommandAEClubChallenge(recent, least, gameId,
                                                              ReadValue<Text>(self.board, missionId));
    else if (fromType != "iam") BICustomEvents::SendUpdateAppRecommandAE(recent);
    else if (const auto id = FindMessageId(self.board))
        BICustomEvents::SendUpdateAppRecommandAEIam(recent, least, gameId, *id);

    // Closing counts as success. After OnOkay the result tells whether there was a link to open,
    // so an empty one gives false.
    if (!okay.IsTrigger()) co_return true;
    if (!DOWNLOAD_URL().empty()) NativeHelper::OpenUrl(DOWNLOAD_URL());
    co_return !DOWNLOAD_URL().empty();
};

// Lasts until the popup is closed.
ACTION(CheckRecentVersion, "Check Client Recent Version.", [[maybe_unused]] Text fromType)->Routine {
    const int version = ApplicationSettings::GetClientVersionNumber();
    const int64_t now = TimeUtils::GetTimeStamp();
    Preferences& preferences = Preferences::Current();
    if (!IsOutdated() || (preferences.GetInt("LAST_RECENT_CLIENT_VERSION") == version &&
                          now < PlayerPrefsUtils::GetInt64("LAST_RECENT_SHOW_TIMESTAMP", 0)))
        co_return;
    preferences.SetInt("LAST_RECENT_CLIENT_VERSION", version);
    PlayerPrefsUtils::SetInt64("LAST_RECENT_SHOW_TIMESTAMP", now);
    // Shared with the popup's callback, which may outlive this routine if the graph leaves it
    // early. A plain local would then be gone when the callback writes to it.
    const auto isClosed = std::make_shared<bool>(false);
    OfferAppUpdate([isClosed] { *isClosed = true; });
    BICustomEvents::SendUpdateAppRecommandAE(RECENT_VERSION());
    while (!*isClosed) co_await NextFrame();
};

ACTION(CheckMetaIconRecentClientVersion, "Check Meta Icon Recent Update", Out<bool> saveAsRecentIcon) {
    // The switch in the game state can hide the icon even from an outdated client.
    saveAsRecentIcon = StateValue<bool>{"/values/misc/ENABLE_NEED_UPDATE_META_ICON"}() && IsOutdated();
};

ACTION(UpdateMetaIconRecentClientVersion, "", ElementRef needUpdateElement, Out<ElementRef> saveAsFlippingTextElement,
       Out<Text> saveAsAppDownloadUrl) {
    // Without an element nothing is written: the outputs, the board and the stored version stay as
    // they are.
    if (!needUpdateElement) return;
    Preferences& preferences = Preferences::Current();
    // The stored version never goes down here: with 12 stored and 10 recent it stays 12.
    preferences.SetInt("LAST_RECENT_NUDGE_VERSION",
                       std::max(RECENT_VERSION(), preferences.GetInt("LAST_RECENT_NUDGE_VERSION")));
    saveAsAppDownloadUrl = DOWNLOAD_URL();
    // Each key serves twice, as the name of the global text and as the board variable that holds
    // the finished text with the reward filled in. The variables are created if the board lacks
    // them.
    for (const char* const key : {"META_ICON_RECENT_FLIPPING_TEXT_0", "META_ICON_RECENT_FLIPPING_TEXT_1"})
        BlackboardUtils::SetOrCreateValue(self.board, key, GetGlobalText(key, {UPDATE_REWARD()}));
    const Element icon(needUpdateElement), information = icon.Find("Information Base");
    icon.Find("Text").SetGlobalText("META_ICON_RECENT_UPDATE_BUTTON");
    saveAsFlippingTextElement = static_cast<ContextElement*>(information);
    // Read back from the board, so this has to follow the loop. The icon starts with text 1, not
    // text 0.
    information.SetText(self.board->GetValue<Text>("META_ICON_RECENT_FLIPPING_TEXT_1"));
    // The click just raises OnAppDownload. Opening the link is left to the graph, which has the
    // address from saveAsAppDownloadUrl.
    MetaContextElementUtils::SetClickable(icon, {"OnAppDownload"}, RootOf(self));
};

}
