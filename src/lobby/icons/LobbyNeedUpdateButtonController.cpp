/*
 * Fills the lobby's update button and opens the download page on a click. Its SetUp also records
 * the announced version as seen, under a preference key, before it sets a plain label and a second
 * text that flips between an announcement and the reward.
 */
#include "core/host/Analytics.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "views/MetaContextElementUtils.h"
#include "views/View.h"

namespace Korvane {

// Tells of a newer version of the game, and of the reward for it. Who has seen this needs no other nudge.
class LobbyNeedUpdateButtonController : public View {
    OBJECT(LobbyNeedUpdateButtonController)

    static constexpr const char* LAST_RECENT_NUDGE_VERSION_KEY = "LAST_RECENT_NUDGE_VERSION";

protected:
    void SetUp() override {
        Preferences& preferences = Preferences::Current();
        // The larger number is kept, so the record never goes back: with 120 stored and 118
        // announced, it stays 120.
        preferences.SetInt(LAST_RECENT_NUDGE_VERSION_KEY, std::max(preferences.GetInt(LAST_RECENT_NUDGE_VERSION_KEY),
                                                                   Read<int>("/recentClientNumberVersion")));
        using StringTableUtils::GetGlobalText;
        const List<std::string> texts{GetGlobalText("META_ICON_RECENT_FLIPPING_TEXT_0"),
                                      GetGlobalText("META_ICON_RECENT_FLIPPING_TEXT_1",
                                                    {Read<int64_t>("/values/misc/VERSION_UPDATE_REWARD_CREDIT")})};
        SetGlobalText("Anchor/Text", "META_ICON_RECENT_UPDATE_BUTTON");
        // Set plainly first, as the starting text of the flipping that follows if the element is
        // found.
        SetText("Anchor/Information Base", texts[0]);
        if (ContextElement* const information = Find("Anchor/Information Base"))
            MetaContextElementUtils::SetFlippingText(*information, texts[0], texts, true, 3);
        OnClick("Anchor", &LobbyNeedUpdateButtonController::OnClickAppDownload);
    }

private:
    void OnClickAppDownload() {
        Log::Info("On Clicked Update");
        Analytics::CustomEvent("client_click_update_meta_icon", Dictionary<std::string, Value>{{"type", "lobby"}});
        // The log entry and the analytics event are sent even when there is no address, in which
        // case nothing is opened.
        if (const auto url = Read<std::string>("/appDownloadUrl"); !url.empty()) Device::Current().OpenUrl(url);
    }
};
DESCRIBE(LobbyNeedUpdateButtonController, View)

}
