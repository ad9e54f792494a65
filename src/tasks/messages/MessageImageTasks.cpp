#include "core/images/WebImageDownloadManager.h"
#include "state/LayoutImages.h"
#include "state/inbox/InAppMessages.h"
#include "tasks/MetaTask.h"

// Fetching the images of the server's messages before they are to show.
namespace Korvane::MetaTasks::TaskActions {

namespace {

// Ends when each has come or failed, and tells whether all have come.
Task<bool> FetchImagesOf(Board message) {
    struct Count {
        size_t left;
        bool isWhole = true;
    };
    const auto urls = IAMUtils::GetImageUrlList(message);
    const auto count = std::make_shared<Count>(urls.size());
    for (const Text& url : urls)
        WebImageDownloader::Instance()->LoadWebImage(
            url, CacheType::FileCache, true, [count](const Text&) { --count->left; }, {}, {},
            [count](const auto&) { --count->left, count->isWhole = false; });
    while (count->left > 0) co_await NextFrame();
    co_return count->isWhole;
}

}

ACTION(BackgroundLoadImages, "Background Load IAM Images") { LoadInAppMessageWebImages(CacheType::FileCache, true); };

ACTION(BackgroundLoadImagesFromIAM, "Background Load IAM Images({0})", At<Board> iamInfoValue) {
    for (const Text& url : IAMUtils::GetImageUrlList(iamInfoValue.Or({})))
        WebImageDownloadManager::Instance()->LoadWebImage(url, CacheType::FileCache, true);
};

ACTION(PreloadImagesFromIAM, "Preload IAM Images({0})", At<Board> iamInfoValue)->Routine {
    co_await FetchImagesOf(iamInfoValue.Or({}));
};

ACTION(PreloadImagesFromIAMById, "Preload IAM Images(id = {0})", int iamId, Out<bool> saveAsIsSuccess)->Routine {
    saveAsIsSuccess = true;
    saveAsIsSuccess = co_await FetchImagesOf(GetIAMBlackboard(iamId));
};

}
