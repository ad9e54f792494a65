/*
 * Serves web images from memory, then from files, and otherwise from the network. LoadWebImage
 * answers at once from either cache or puts a request into one of two waiting queues. OnUpdate
 * moves requests into inProgressQueue up to a limit, steps each through Advance, and passes those
 * that ended to Finish, which stores the result and calls the callbacks. URLs are matched by their
 * hash, which is also the key in memCache and the file name. Updates are switched on only while
 * some queue holds a request.
 */
#include "core/images/WebImageDownloader.h"

#include "core/files/FileUtils.h"
#include "core/images/LoadedPicture.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "engine/text/Digest.h"
#include "engine/time/Background.h"
#include "engine/web/WebTransfer.h"

namespace RedoDoror {

void WebImageDownloader::OnCreate() {
    try {
        Files::Remove(FileUtils::GetCachedPath("CachedImages"));  // of earlier versions
        // Emptying this folder at the start is what limits its files to one run.
        Files::Remove(GetCachedFolder(CacheType::MemCache));
        Files::MakeFolder(GetCachedFolder(CacheType::MemCache));
        Files::MakeFolder(GetCachedFolder(CacheType::FileCache));
    } catch (const std::exception& failure) {
        Log::Warning("{}: works without its files: {}", Path(), failure.what());
        // From here on files are neither looked for nor written, and only memCache serves repeated
        // requests.
        ignoreFileCache = true;
    }
}

// The digest turns a URL of any length and characters into a file name of 32 hex digits.
std::string WebImageDownloader::GetHash(std::string_view source) { return source.empty() ? "" : Hex(Md5(source)); }

std::filesystem::path WebImageDownloader::GetCachedFolder(CacheType cacheType) {
    // The MemCache bit decides alone: MemCache (2) and All (6) share the first folder, None (1)
    // and FileCache (4) the second.
    return FileUtils::GetCachedPath(HasFlags(cacheType, CacheType::MemCache) ? "NotCachedImages" : "CachedImagesV2");
}

bool WebImageDownloader::CheckCachedImage(const std::string& url, CacheType cacheType) const {
    const std::string hashCode = GetHash(url);
    // A picture in memory counts whatever cacheType is asked for; only the file lookup depends on
    // it.
    return !hashCode.empty() &&
           (memCache.contains(hashCode) || (!ignoreFileCache && Files::Exists(GetCachedPath(hashCode, cacheType))));
}

WebImageDownloader::DownloadRequest* WebImageDownloader::FindRequest(std::string_view hashCode) const {
    for (const Queue* const each : {&inProgressQueue, &priorityQueue, &queue})
        for (const auto& request : *each)
            if (request->hashCode == hashCode) return request.get();
    return nullptr;
}

void WebImageDownloader::CancelRequestedImageByURL(const std::string& url) {
    DownloadRequest* const request = FindRequest(GetHash(url));
    if (!request) return;
    // The request keeps its place in the queue, so a later LoadWebImage for the same URL joins it
    // with new callbacks.
    request->onSuccess.Clear();
    request->onLoaded.Clear();
    request->onProgress.Clear();
    request->onFailed.Clear();
}

// An image that has been damaged in the cache is forgotten.
Picture* WebImageDownloader::LoadFromFile(const std::string& hashCode, CacheType cacheType) {
    const std::filesystem::path path = GetCachedPath(hashCode, cacheType);
    try {
        return Keep(hashCode, std::make_unique<LoadedPicture>(FileUtils::Read(path)));
    } catch (const std::exception& failure) {
        Log::Warning("{}: {}: {}", Path(), path.string(), failure.what());
        Files::Remove(path);
        return nullptr;
    }
}

Picture* WebImageDownloader::Keep(const std::string& hashCode, std::unique_ptr<Picture> picture) {
    // One that somebody shows already stays.
    return memCache.try_emplace(hashCode, std::move(picture)).first->second.get();
}

void WebImageDownloader::LoadWebImage(const std::string& url, CacheType cacheType, bool priority, OnSuccess onSuccess,
                                      OnLoaded onLoaded, OnProgress onProgress, OnFailed onFailed) {
    const std::string hashCode = GetHash(url);
    if (hashCode.empty()) return onFailed({url, hashCode});

    const auto cached = memCache.find(hashCode);
    Picture* picture = cached == memCache.end() ? nullptr : cached->second.get();
    bool isHere = picture;
    if (!isHere && !ignoreFileCache && Files::Exists(GetCachedPath(hashCode, cacheType))) {
        // The file is decoded only for a caller who wants the picture; for the others its
        // existence is enough. If decoding fails, LoadFromFile removes the file, isHere stays
        // false and the image is downloaded again.
        if (onLoaded) picture = LoadFromFile(hashCode, cacheType);
        isHere = picture || !onLoaded;
    }
    if (isHere) {
        onLoaded(picture);
        return onSuccess(url);
    }

    // A second call for a waiting or running image only adds its callbacks. The cacheType and
    // priority of the first call stay, so asking again with priority doesn't move it forward.
    DownloadRequest* request = FindRequest(hashCode);
    if (!request) {
        request = (priority ? priorityQueue : queue).emplace_back(std::make_unique<DownloadRequest>()).get();
        request->url = url;
        request->hashCode = hashCode;
        request->cacheType = cacheType;
        SetCalled(Moment::Update, true);
    }
    if (onSuccess) request->onSuccess.Add(std::move(onSuccess));
    if (onLoaded) request->onLoaded.Add(std::move(onLoaded));
    if (onProgress) request->onProgress.Add(std::move(onProgress));
    if (onFailed) request->onFailed.Add(std::move(onFailed));
}

void WebImageDownloader::OnUpdate() {
    const int limit = ApplicationSettings::Instance()->asyncLoadWebImageLimit;
    // Priority requests take the free places first. With a limit of 4 and 3 in progress, one more
    // starts; with a limit of 0 none does.
    for (Queue* const waiting : {&priorityQueue, &queue})
        while (!waiting->empty() && static_cast<int>(inProgressQueue.size()) < limit) {
            inProgressQueue.push_back(std::move(waiting->front()));
            waiting->erase(waiting->begin());
        }
    for (size_t i = 0; i < inProgressQueue.size();) {
        if (!Advance(*inProgressQueue[i])) {
            ++i;
            continue;
        }
        // Taken out before anyone hears of it: they may ask for the same image again.
        const auto ended = std::move(inProgressQueue[i]);
        // The next request slides into position i, so i stays as it is.
        inProgressQueue.erase(inProgressQueue.begin() + static_cast<std::ptrdiff_t>(i));
        Finish(*ended);
    }
    // Asked again after the callbacks, since they may have queued new requests.
    SetCalled(Moment::Update, IsBusy());
}

// Takes one step per update: the first call sends, later ones follow the transfer, and a
// successful body is then decoded in the background until the future is ready. A failed transfer
// ends without decoding.
bool WebImageDownloader::Advance(DownloadRequest& request) {
    const auto& clock = World::Current().clock;
    if (!request.transfer) {
        request.transfer = Send({.url = request.url});
        request.lastChange = clock.realTime;
        return false;
    }
    if (request.decoding.valid()) return IsReady(request.decoding);
    const float progress = request.transfer->GetProgress();
    // The time moves on only when progress changes, so the timeout measures standstill, not the
    // whole download. With a timeout of 30, a transfer of 100 seconds goes on if it never stalls
    // for more than 30.
    if (std::exchange(request.progress, progress) != progress) request.lastChange = clock.realTime;
    request.onProgress(progress);
    const float patience = ApplicationSettings::Instance()->webRequestTimeout;
    if (patience > 0 && clock.realTime - request.lastChange > patience) request.transfer->Abandon();
    if (!request.transfer->IsDone()) return false;
    if (!request.transfer->IsSuccess()) return true;
    // Decoded even when nobody wants the picture, as this shows that the body is an image before
    // it is written to a file.
    request.decoding = RunInBackground([bytes = request.transfer->GetBody()]() -> std::unique_ptr<Picture> {
        return std::make_unique<LoadedPicture>(bytes);
    });
    return false;
}

void WebImageDownloader::Finish(DownloadRequest& request) {
    Picture* picture = nullptr;
    try {
        // Must come before decoding.get(): after a failed transfer there is no decoding, and its
        // future is not valid.
        if (!request.transfer->IsSuccess()) throw std::runtime_error(request.transfer->GetError());
        auto decoded = request.decoding.get();  // throws for what must not come into the cache
        // Without onLoaded the decoded picture is dropped, so fetching ahead fills the file cache
        // but not memory.
        if (!request.onLoaded.IsEmpty()) picture = Keep(request.hashCode, std::move(decoded));
    } catch (const std::exception& failure) {
        Log::Warning("{}: {}: {}", Path(), request.url, failure.what());
        // A body that doesn't decode ends here as well, with the server's status, such as 200,
        // which WebImageDownloadManager counts as a failure to retry.
        return request.onFailed({request.url, request.hashCode, request.transfer->GetStatus()});
    }
    // Written before the callbacks, so that they can already find the file. The original bytes are
    // stored, not the decoded picture.
    if (!ignoreFileCache)
        FileUtils::Write(GetCachedPath(request.hashCode, request.cacheType), request.transfer->GetBody(), false);
    request.onLoaded(picture);
    request.onSuccess(request.url);
}

DESCRIBE(WebImageDownloader, Component)

}
