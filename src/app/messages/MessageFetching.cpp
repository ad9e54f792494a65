/*
 * Fetches a message by its id and waits, frame by frame, until its images have loaded or failed.
 */
#include "app/messages/MessageFetching.h"

#include "app/messages/IAMRouter.h"
#include "app/popup/Ask.h"
#include "net/KorvaneClientAPI.h"
#include "state/LayoutImages.h"
#include "state/inbox/InAppMessages.h"
#include "wire/messages/Inbox.h"

namespace Korvane::IAMUtils {

Task<bool> FetchImagesOf(Ref<Blackboard> message) {
    struct Count {
        size_t left;
        bool isWhole = true;
    };
    const auto urls = GetImageUrlList(message);
    // The callbacks share the counter, as one may come after the coroutine is gone. Without images
    // it starts at 0 and the wait is skipped.
    const auto count = std::make_shared<Count>(urls.size());
    for (const std::string& url : urls)
        WebImageDownloader::Instance()->LoadWebImage(
            url, CacheType::FileCache, true, [count](const std::string&) { --count->left; }, {}, {},
            [count](const auto&) { --count->left, count->isWhole = false; });
    while (count->left > 0) co_await NextFrame();
    co_return count->isWhole;
}

Task<bool> FetchMessage(int iamId) {
    const auto answer = co_await Ask(KorvaneClientAPI::InAppMessageInfoRequest, {.iamId = iamId});
    if (!answer || !answer->inAppMessage) co_return false;
    BlackboardQueryUtils::AddInAppMessage(*answer->inAppMessage);
    // Files the new message under its triggers, so that it can open by those as well as by its id.
    IAMRouter::Instance()->UpdateIAMInfo();
    co_return co_await FetchImagesOf(BlackboardQueryUtils::GetIAMBlackboard(iamId));
}

}
