/*
 * Keeps each wanted URL in downloadInfos until its image is here, the server refuses it or its
 * retries run out. One routine goes over the whole list every WAIT_TIME seconds and ends when the
 * list is empty; the next LoadWebImage starts it again.
 */
#include "core/images/WebImageDownloadManager.h"

namespace Korvane {

void WebImageDownloadManager::LoadWebImage(const std::string& url, CacheType cacheType, bool priority) {
    if (!downloadInfos.Contains(url)) downloadInfos[url] = {.cacheType = cacheType, .priority = priority};
    if (!running.IsRunning()) running = DownloadWebImage();
}

Routine WebImageDownloadManager::DownloadWebImage() {
    while (!downloadInfos.empty()) {
        // A copy, because Request removes an entry at once when its image is cached.
        const std::vector pending(downloadInfos.begin(), downloadInfos.end());
        for (auto each = pending.rbegin(); each != pending.rend(); ++each) Request(each->first, each->second);
        co_await Seconds(WAIT_TIME);
    }
}

void WebImageDownloadManager::Request(const std::string& url, const DownloadInfo& info) {
    const auto& downloader = WebImageDownloader::Instance();
    // Skipping URLs already requested keeps each round from adding another callback, which would
    // count one failure several times.
    if (downloader->CheckCachedImage(url, info.cacheType)) OnSuccess(url);
    else if (!downloader->CheckRequestedImageByURL(url))
        downloader->LoadWebImage(url, info.cacheType, info.priority, Bind(this, &WebImageDownloadManager::OnSuccess),
                                 {}, {}, Bind(this, &WebImageDownloadManager::OnFailed));
}

void WebImageDownloadManager::OnFailed(const WebImageDownloader::WebImageDownloadError& error) {
    DownloadInfo* const info = downloadInfos.Find(error.url);
    const bool isRefused = error.responseCode == 403 || error.responseCode == 404 || error.responseCode == 405;
    // A refusal removes the entry without counting; otherwise the tenth failure takes retryCount
    // from 10 to 0 and removes it.
    if (info && (isRefused || --info->retryCount <= 0)) downloadInfos.Remove(error.url);
}

DESCRIBE(WebImageDownloadManager, Component)

}
