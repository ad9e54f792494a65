#pragma once

#include "core/images/WebImageDownloader.h"

namespace Korvane {

// Fetches web images before they are shown, and tries again when that fails.
class WebImageDownloadManager : public WeakComponentSingleton<WebImageDownloadManager> {
    OBJECT(WebImageDownloadManager)

    static constexpr float WAIT_TIME = 1;
    static constexpr int MAX_RETRY_COUNT = 10;

    void LoadWebImage(const std::string& url, CacheType cacheType, bool priority);

private:
    struct DownloadInfo {
        int retryCount = MAX_RETRY_COUNT;  // that it may still fail
        CacheType cacheType = CacheType::FileCache;
        bool priority = false;
    };

    Routine DownloadWebImage();
    void Request(const std::string& url, const DownloadInfo& info);
    void OnSuccess(const std::string& url) { downloadInfos.Remove(url); }
    void OnFailed(const WebImageDownloader::WebImageDownloadError& error);

    OrderedMap<std::string, DownloadInfo> downloadInfos;
    SoleRoutine running;
};

}
