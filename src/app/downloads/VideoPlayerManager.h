#pragma once

#include "app/downloads/FileDownloader.h"
#include "engine/motion/video/Video.h"

namespace Korvane {

// Shows an MP4 from the web on a canvas, round and round, with its sound.
class VideoPlayerManager : public Component {
    OBJECT(VideoPlayerManager)

    Ref<SceneObject> imageArea;
    Ref<SceneObject> loadingObj;  // may be missing

    // The size and the fit of the first call hold for all.
    void Play(const std::string& url, Vector2 textureSize, VideoFit aspectRatio);

private:
    void Init(Vector2 textureSize, VideoFit aspectRatio);
    void VideoDownloadSuccess(const FileDownloader::FileDownloadedInfo& info);
    void PlayVideo();
    void ForgetBrokenVideo();
    void ShowLoading(bool isLoading) const;

    std::string wantedUrl;
    Ref<Video> video;
    Texture renderTexture;
};

}
