/*
 * Gets a video through FileDownloader and plays it into a texture. Play starts the request,
 * VideoDownloadSuccess gives the file to the player, and PlayVideo runs once that is prepared. The
 * last URL asked for decides which download is used.
 */
#include "app/downloads/VideoPlayerManager.h"

#include "engine/files/Files.h"
#include "engine/sound/SoundSource.h"
#include "engine/ui/graphic/Image.h"
#include "slot/engine/sound/GSManager.h"

namespace Korvane {

void VideoPlayerManager::Play(const std::string& url, Vector2 textureSize, VideoFit aspectRatio) {
    if (FileDownloader::GetExtension(url) != ".mp4") return;
    // The player and the wanted URL must be set before LoadFile, which calls VideoDownloadSuccess
    // at once when the file is in the cache.
    if (!video) Init(textureSize, aspectRatio);
    wantedUrl = url;
    ShowLoading(true);
    FileDownloader::Instance()->LoadFile(
        url, CacheType::FileCache, false,
        {Bind(this, &VideoPlayerManager::VideoDownloadSuccess), [self = Ref(this)](const auto&) {
             if (self) self->ShowLoading(false);
         }});
}

void VideoPlayerManager::Init(Vector2 textureSize, VideoFit aspectRatio) {
    renderTexture.Resize(static_cast<int>(textureSize.x), static_cast<int>(textureSize.y));
    imageArea->Add<TextureImage>().texture = &renderTexture;
    video = &sceneObject->Add<Video>();
    video->loops = true;
    video->target = &renderTexture;
    video->fit = aspectRatio;
    video->speaker = &sceneObject->Add<SoundSource>();
    if (const auto& sounds = GSManager::Instance())
        video->speaker->group = sounds->GetAudioMixerGroup(GSMixerGroup::Meta);
    video->onPrepared.listeners.Add(Bind(this, &VideoPlayerManager::PlayVideo));
    video->onFailed.listeners.Add(Bind(this, &VideoPlayerManager::ForgetBrokenVideo));
}

void VideoPlayerManager::VideoDownloadSuccess(const FileDownloader::FileDownloadedInfo& info) {
    // An earlier request that arrives late is dropped here; its file stays in the cache.
    if (info.url != wantedUrl) return;
    video->Stop();
    video->url = info.path;
    video->Prepare();
}

void VideoPlayerManager::PlayVideo() {
    constexpr float FIRST_FRAME = 60;  // those before it are a lead-in
    ShowLoading(false);
    imageArea->SetActive(true);
    // At 30 frames a second this starts at 2 seconds. A video of 1.5 seconds would wrap round to
    // 0.5 instead of starting past its end.
    video->SetTime(std::fmod(FIRST_FRAME / video->GetFrameRate(), video->GetDuration()));
    video->Play();
}

void VideoPlayerManager::ForgetBrokenVideo() {
    ShowLoading(false);
    // Otherwise the next Play would find the same broken file in the cache instead of downloading
    // it again.
    Files::Remove(video->url);
}

void VideoPlayerManager::ShowLoading(bool isLoading) const {
    if (loadingObj) loadingObj->SetActive(isLoading);
}

DESCRIBE(VideoPlayerManager, Component, FIELDS(imageArea, loadingObj), OPERATIONS(Play))

}
