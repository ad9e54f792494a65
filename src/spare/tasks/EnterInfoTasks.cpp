/*
 * Fetches the data behind meta-game icons and hands graphs the web images to load for them. For
 * the gem jackpot, the current meta-game and the season pass, the server is asked only if there is
 * an event and the state has no matching data; the lounge action asks on each run. Answers are
 * stored before the image list is filled, and the list is emptied at the start, so a failed
 * request leaves no images of an earlier run. Having no event isn't a failure.
 */
#include "app/objects/MetaStringDefine.h"
#include "app/popup/Ask.h"
#include "net/KorvaneClientAPI.h"
#include "state/Screens.h"
#include "state/metagames/DreamBuilding.h"
#include "state/metagames/GemJackpot.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MetaGameNames.h"
#include "state/metagames/SeasonPass.h"
#include "tasks/MetaTask.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"
#include "wire/messages/Lounge.h"
#include "wire/messages/Season.h"

// Makes sure that the state knows of a meta-game before its icon shows, and tells which web images that will need.
namespace Korvane::MetaTasks {

namespace {

List<Text> GetSeasonPassIconUrls() {
    List<Text> urls;
    // Empty addresses are skipped, so the list holds between none and three, in the order of these
    // keys.
    for (const char* const key : {"tabIconImageUrl", "pointIconImageUrl", "bigIconImageUrl"})
        if (const Text url = ReadValue<Text>(VivoDizuUtilsV2::VivoDizuInfo(), key); !url.empty()) urls.push_back(url);
    return urls;
}

// Lets callers pass on a lookup that found nothing: no event gives an empty list.
List<Text> GetWebImagesOf(const EventRef& event) { return event ? GetMetaGameCommonWebImageList(event) : List<Text>(); }

}

ACTION(RequestGemJackpotEnterInfoBB, "Request Gem Jackpot Enter Info", Out<List<Text>> saveAsWebImageUrlList)
    ->Engine::Task<bool> {
    saveAsWebImageUrlList = {};
    const EventRef event = GetGemJackpotEventInfo(false);
    if (event && !GetGemJackpotEnterInfo()) {
        const auto answer = co_await Ask(KorvaneClientAPI::RequestGemJackpotInfo, {}, {.showsLoading = false});
        // The state stays as it was, so the next run asks again.
        if (!answer) co_return false;
        UpdateGemJackpotEnterInfo(answer->gemJackpotEnterInfo);
    }
    // Outside the condition, because the images are wanted even if the data was already there and
    // nothing was asked.
    saveAsWebImageUrlList = GetWebImagesOf(event);
    co_return true;
};

ACTION(RequestMetaGameEnterInfoBB, "Request Meta Game Enter Info", Out<List<Text>> saveAsWebImageUrlList)
    ->Engine::Task<bool> {
    saveAsWebImageUrlList = {};
    const EventRef event = GetMetaGameEventInfo(false);
    // Looked up by the event's type, so stored data of another type of meta-game doesn't stop the
    // request.
    if (event && !GetMetaGameEnterInfo(event->type)) {
        const auto answer = co_await Ask(KorvaneClientAPI::RequestMetaEnterGameInfo, {.gameId = GetIngameID()},
                                         {.showsLoading = false});
        if (!answer) co_return false;
        UpdateMetaGameEnterInfo(answer->metaGameEnterInfo);
    }
    saveAsWebImageUrlList = GetWebImagesOf(event);
    co_return true;
};

// Doesn't look at the state first. The task's result is simply whether Ask came back with an
// answer.
ACTION(RequestVipLoungeMetaGameEnterInfoBB, "Request Meta Game Enter Info(VIP Lounge)")->Engine::Task<bool> {
    const auto apply = [](const BuildDreamInfoResponse& response) { UpdateRequestVizadDreamInfo(response); };
    co_return static_cast<bool>(co_await Ask(KorvaneClientAPI::RequestVizadDreamInfo, {},
                                             {.unlisted = Unlisted::GoOn, .showsLoading = false, .apply = apply}));
};

ACTION(RequestIconVivoDizuAlwaysEnterInfoBB, "Request VivoDizu Always Info(Icon only)",
       Out<List<Text>> saveAsWebImageUrlList, Out<Text> saveAsBundleName)
    ->Engine::Task<bool> {
    saveAsWebImageUrlList = {};
    const EventRef event = GetMetaGameEventInfo(EventInfoType::SEASON_PASS_V2, false);
    // A state without an id reads as -1 and so counts as out of date. If 41 is stored and the
    // event is 42, the data belongs to an earlier season and is asked for again.
    if (event && ReadValue(VivoDizuUtilsV2::VivoDizuInfo(), "eventId", -1) != event->id) {
        const auto answer = co_await Ask(KorvaneClientAPI::RequestSeasonPassEnterInfoV2, {.gameId = GetIngameID()},
                                         {.showsLoading = false});
        if (!answer) co_return false;
        UpdateSeasonPassEnterInfo(answer->seasonPassEnterInfo);
        // This is the id that the check above compares. It is written only after a good answer, so
        // a failed request is tried again on the next run.
        BlackboardUtils::SetOrCreateValue(VivoDizuUtilsV2::VivoDizuInfo(), "eventId", event->id);
    }
    // Must follow the update, since the addresses are read from the season pass data and not from
    // the event.
    saveAsWebImageUrlList = GetSeasonPassIconUrls();
    saveAsBundleName = MetaStringDefine::LOBBY_BUNDLE_NAME();
    co_return true;
};

// Sends no request, whatever its name says: the images come from the event alone.
ACTION(RequestVivoDizuV2EnterInfoBB, "Request Vivo Dizu V2 Enter Info", Out<List<Text>> saveAsWebImageUrlList) {
    saveAsWebImageUrlList = GetWebImagesOf(GetMetaGameEventInfo(EventInfoType::SEASON_PASS_V2, false));
};

}
