/*
 * Loads the images that in-app messages will need, in two manners. The background tasks hand the
 * URLs to the download manager's file cache and finish without waiting, while the preload tasks
 * are coroutines that wait for the fetch to end.
 */
#include "app/messages/MessageFetching.h"
#include "core/images/WebImageDownloadManager.h"
#include "state/LayoutImages.h"
#include "state/inbox/InAppMessages.h"
#include "tasks/MetaTask.h"

// Fetching the images of the server's messages before they are to show.
namespace Korvane::MetaTasks::TaskActions {

ACTION(BackgroundLoadImages, "Background Load IAM Images") {
    for (const Text& url : GetLobbyImageUrlList())
        WebImageDownloadManager::Instance()->LoadWebImage(url, CacheType::FileCache, true);
};

ACTION(BackgroundLoadImagesFromIAM, "Background Load IAM Images({0})", At<Board> iamInfoValue) {
    for (const Text& url : IAMUtils::GetImageUrlList(iamInfoValue.Or({})))
        WebImageDownloadManager::Instance()->LoadWebImage(url, CacheType::FileCache, true);
};

ACTION(PreloadImagesFromIAM, "Preload IAM Images({0})", At<Board> iamInfoValue)->Routine {
    co_await IAMUtils::FetchImagesOf(iamInfoValue.Or({}));
};

ACTION(PreloadImagesFromIAMById, "Preload IAM Images(id = {0})", int iamId, Out<bool> saveAsIsSuccess)->Routine {
    // Reads true while the fetch is still running; the next line replaces it with the real result
    // once that ends.
    saveAsIsSuccess = true;
    saveAsIsSuccess = co_await IAMUtils::FetchImagesOf(GetIAMBlackboard(iamId));
};

}
