/*
 * Answers requests for files from the disk or downloads them, with a limit on how many run at
 * once. LoadFile queues a file, StartNext begins one when there is room, and Download watches it
 * frame by frame and then tells its listeners. A URL has an entry in the listeners from its
 * request until its download ends, so a second request joins the first.
 */
#include "app/downloads/FileDownloader.h"

#include "core/files/FileUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/object/Guard.h"
#include "engine/text/Digest.h"
#include "engine/text/Encoding.h"
#include "engine/text/Pattern.h"
#include "engine/text/Utf8.h"
#include "engine/web/WebTransfer.h"
#include "state/rules/TimeUtils.h"

namespace Korvane {

namespace {

std::filesystem::path GetFileFolder(CacheType cacheType) {
    return FileUtils::GetCachedPath(HasFlags(cacheType, CacheType::MemCache) ? "NotCachedFiles" : "CachedFiles");
}

// A file that can't be deleted is only logged, so that starting up goes on.
void RemoveFromCache(const std::filesystem::path& path) {
    try {
        Files::Remove(path);
    } catch (const std::runtime_error& failure) {
        Log::Warning("the cache keeps what is old: {}", failure.what());
    }
}

// Deletes the web images that nobody has looked at for as many days as the settings say.
class WebImageCacheManager : public Component {
    OBJECT(WebImageCacheManager)

    void OnCreate() override {
        const int days = ApplicationSettings::Instance()->webImageExpireDays;
        // Zero or less turns the cleaning off.
        if (days <= 0) return;
        for (const Files::Entry& file : Files::List(WebImageDownloader::GetCachedFolder(CacheType::FileCache)))
            if (file.lastAccess < Now() - days * TimeUtils::ONE_DAY_MS) RemoveFromCache(file.path);
    }
};
DESCRIBE(WebImageCacheManager, Component)

}

// Files loaded with MemCache last for one run: their folder is emptied at the next start.
void FileDownloader::OnCreate() { RemoveFromCache(GetFileFolder(CacheType::MemCache)); }

std::string FileDownloader::GetExtension(const std::string& url) {
    static const Pattern ending(R"(\.[A-Za-z0-9]{1,5}\z)");
    const auto parts = Url::Parse(url);
    // Only the path is searched, so a query after it does no harm: a path ending in "a.MP4" gives
    // ".mp4" whatever follows the question mark.
    const auto match = parts ? ending.Find(parts->path) : std::nullopt;
    return match ? ToLower(match->groups[0]) : "";
}

std::filesystem::path FileDownloader::GetCachedPath(const std::string& url, CacheType cacheType) {
    return GetFileFolder(cacheType) / (Hex(Md5(url)) + GetExtension(url));
}

bool FileDownloader::CheckCachedFile(const std::string& url, CacheType cacheType) {
    return !url.empty() && Files::Exists(GetCachedPath(url, cacheType));
}

void FileDownloader::LoadFile(const std::string& url, CacheType cacheType, bool priority, Listener listener) {
    const FileDownloadedInfo file{url, GetCachedPath(url, cacheType)};
    if (CheckCachedFile(url, cacheType)) return listener.onLoaded(file);
    // This has to come before the listener is added, because CheckRequestedFileByURL looks at that
    // very entry. A file that already waits keeps its place, even if it is now asked for with
    // priority.
    if (!CheckRequestedFileByURL(url)) (priority ? priorityQueue : queue).push_back(file);
    listeners[url].push_back(std::move(listener));
    StartNext();
}

void FileDownloader::StartNext() {
    auto& waiting = priorityQueue.empty() ? queue : priorityQueue;
    // One call starts at most one file. That is enough, as it is called after each queued request
    // and each finished download.
    if (waiting.empty() || inProgress >= ApplicationSettings::Instance()->asyncLoadWebImageLimit) return;
    FileDownloadedInfo file = std::move(waiting.front());
    waiting.pop_front();
    Download(std::move(file));
}

Routine FileDownloader::Download(FileDownloadedInfo file) {
    ++inProgress;
    std::shared_ptr<WebTransfer> transfer;
    std::string error;
    try {
        transfer = Send({.url = file.url, .timeout = 600, .file = file.path, .sizeLimit = SIZE_LIMIT});
    } catch (const std::exception& failure) {
        // The text is kept for later because a coroutine can't wait inside a catch block.
        error = failure.what();
    }
    // A frame passes even when sending has failed, so the listeners are not told within the call
    // that began the download.
    do {
        co_await NextFrame();
        if (!transfer) break;
        // Goes over a copy, since a listener may ask for the same URL and so lengthen the list.
        for (const Listener& listener : std::vector(listeners[file.url])) listener.onProgress(transfer->GetProgress());
    } while (!transfer->IsDone());

    // Taken out before anyone hears of it: they may ask for the same file again.
    const auto waiting = std::move(listeners[file.url]);
    listeners.Remove(file.url);
    --inProgress;
    StartNext();
    const bool isHere = transfer && transfer->IsSuccess();
    if (!isHere)
        Log::Warning("the download of {} has failed: {}", file.path.filename().string(),
                     transfer ? transfer->GetError() : error);
    for (const Listener& listener : waiting)
        Guarded(*this, [&] {
            if (isHere) listener.onLoaded(file);
            else listener.onFailed({file.url, transfer ? transfer->GetStatus() : 0});
        });
}

DESCRIBE(FileDownloader, Component)

}
