#pragma once

#include "app/downloads/FileDownloader.h"
#include "engine/sound/SoundSource.h"
#include "slot/engine/sound/GameSound.h"

namespace Korvane {

// The lobby's music: the track that the server names, and the app's own while that isn't here or there is none.
class MetaStreamingSoundController : public WeakComponentSingleton<MetaStreamingSoundController> {
    OBJECT(MetaStreamingSoundController)

    // Fetches the track ahead of its time.
    void Init();
    // One that comes later doesn't break into the app's own: it waits for the next call.
    void PlayBGM(bool isPlay);
    // While another screen has music of its own.
    void PauseBGM(bool isPaused);
    void PlayAmbience(bool isPlay);
    void OnEnterMetaGameInSlot();
    void OnLeaveMetaGameInSlot();
    void SystemReset();

private:
    void Load(const std::string& url);
    Routine Decode(FileDownloader::FileDownloadedInfo file);
    void PlayTrack();
    void Report(const char* step) const;
    SoundSource& GetSource() const { return *sceneObject->GetOrAdd<SoundSource>(); }

    GameSound assetBGM{"BGM_Lobby"}, assetAmbience{"BGM_Lobby_Ambience"};
    std::string bgmURL;
    std::unique_ptr<SoundClip> track;
    SoleRoutine decoding;
    bool readyToPlay = false;  // it is to play once it is decoded
    std::string contextID;     // of the reports, from the download until the track plays
};

namespace BlackboardQueryUtils {

inline void SetBGMPlay(bool isPlay) {
    if (const auto& music = MetaStreamingSoundController::Instance()) music->PlayBGM(isPlay);
}

}

}
