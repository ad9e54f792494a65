#pragma once

#include "core/images/WebImageDownloader.h"

namespace Korvane {

// Brings files from the web into the cache, a few at a time and each once. A file is there whole or not at all.
class FileDownloader : public WeakComponentSingleton<FileDownloader> {
    OBJECT(FileDownloader)

    static constexpr size_t SIZE_LIMIT = 128 << 20;

    struct FileDownloadedInfo {
        std::string url;
        std::filesystem::path path;
    };
    struct FileDownloadError {
        std::string url;
        int64_t responseCode = 0;  // 0 when no whole answer has come
    };
    struct Listener {
        Callback<void(const FileDownloadedInfo&)> onLoaded;
        Callback<void(const FileDownloadError&)> onFailed;
        Callback<void(float)> onProgress;
    };

    void OnCreate() override;

    // Tells within the call when the file is here already.
    void LoadFile(const std::string& url, CacheType cacheType, bool priority, Listener listener);
    static bool CheckCachedFile(const std::string& url, CacheType cacheType);
    // Whether it waits or is on its way.
    bool CheckRequestedFileByURL(const std::string& url) const { return listeners.Contains(url); }

    // In lower case, with its dot; empty unless it is a few letters and digits.
    static std::string GetExtension(const std::string& url);
    static std::filesystem::path GetCachedPath(const std::string& url, CacheType cacheType);

private:
    void StartNext();
    Routine Download(FileDownloadedInfo file);

    OrderedMap<std::string, std::vector<Listener>> listeners;  // by URL
    std::deque<FileDownloadedInfo> priorityQueue, queue;
    int inProgress = 0;
};

}
