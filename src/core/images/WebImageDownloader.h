#pragma once

#include <filesystem>
#include <future>
#include <unordered_map>

#include "core/singleton/WeakComponentSingleton.h"
#include "engine/base/Flags.h"
#include "engine/draw/Picture.h"
#include "engine/object/Callback.h"

namespace Engine {
class WebTransfer;
}

namespace RedoDoror {

// Where a web image is kept. With MemCache its file lasts for this run, without it until the cache is cleared.
enum class CacheType { None = 1, MemCache = 2, FileCache = 4, All = 6 };
ENUM_NAMES(CacheType, None, MemCache, FileCache, All)

// Makes pictures of images on the web. It asks for each once, a few at a time, and keeps what it got.
class WebImageDownloader : public WeakComponentSingleton<WebImageDownloader> {
    OBJECT(WebImageDownloader)

    struct WebImageDownloadError {
        std::string url;
        std::string hashCode;
        int64_t responseCode = 0;  // 0 when the server didn't answer
    };
    using OnSuccess = Callback<void(const std::string& url)>;
    using OnLoaded = Callback<void(Picture* picture)>;
    using OnProgress = Callback<void(float progress)>;
    using OnFailed = Callback<void(const WebImageDownloadError& error)>;

    // Ends with onLoaded and then onSuccess, within the call when the image is here already, or else with onFailed.
    // Without onLoaded the image is only fetched. The picture stays until ClearMemCache.
    void LoadWebImage(const std::string& url, CacheType cacheType, bool priority, OnSuccess onSuccess,
                      OnLoaded onLoaded = {}, OnProgress onProgress = {}, OnFailed onFailed = {});

    bool CheckCachedImage(const std::string& url, CacheType cacheType) const;
    // Whether it waits or is on its way.
    bool CheckRequestedImageByURL(const std::string& url) const { return FindRequest(GetHash(url)); }
    // Nobody hears of it any more, but it still comes into the file cache.
    void CancelRequestedImageByURL(const std::string& url);
    void ClearMemCache() { memCache.clear(); }

    // The name of the image's file. Empty for no URL.
    static std::string GetHash(std::string_view source);
    static std::filesystem::path GetCachedFolder(CacheType cacheType);
    static std::filesystem::path GetCachedPath(std::string_view hashCode, CacheType cacheType) {
        return GetCachedFolder(cacheType) / hashCode;
    }

    void OnCreate() override;
    void OnEnable() override { SetCalled(Moment::Update, IsBusy()); }
    void OnUpdate() override;

private:
    struct DownloadRequest {
        std::string url;
        std::string hashCode;
        CacheType cacheType;
        Callbacks<const std::string&> onSuccess;
        Callbacks<Picture*> onLoaded;
        Callbacks<float> onProgress;
        Callbacks<const WebImageDownloadError&> onFailed;

        std::shared_ptr<WebTransfer> transfer;  // given up when nothing comes for too long
        float progress = 0;
        double lastChange = 0;
        std::future<std::unique_ptr<Picture>> decoding;
    };
    using Queue = std::vector<std::unique_ptr<DownloadRequest>>;

    DownloadRequest* FindRequest(std::string_view hashCode) const;
    bool IsBusy() const { return !priorityQueue.empty() || !queue.empty() || !inProgressQueue.empty(); }
    Picture* Keep(const std::string& hashCode, std::unique_ptr<Picture> picture);
    Picture* LoadFromFile(const std::string& hashCode, CacheType cacheType);
    // Whether it has ended.
    bool Advance(DownloadRequest& request);
    void Finish(DownloadRequest& request);

    std::unordered_map<std::string, std::unique_ptr<Picture>> memCache;
    Queue priorityQueue, queue, inProgressQueue;
    bool ignoreFileCache = false;
};

}
