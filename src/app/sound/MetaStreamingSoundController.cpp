/*
 * Plays the lobby's music from a server-given URL, with the app's own sound filling in when no
 * track is ready. Init and PlayBGM both pass the current URL to Load, whose download callback
 * starts Decode, and Decode starts playback if PlayBGM asked for it meanwhile. The URL kept in
 * bgmURL tells which download still counts.
 */
#include "app/sound/MetaStreamingSoundController.h"

#include "analytics/BiEventUtils.h"
#include "core/host/Analytics.h"
#include "engine/files/Files.h"
#include "engine/time/Background.h"
#include "slot/engine/sound/GSManager.h"
#include "state/StateValue.h"

namespace Korvane {

namespace {

std::string GetBgmURL() {
    using BlackboardQueryUtils::StateValue;
    return StateValue<bool>{"/lobbyBgm/isActive"}() ? StateValue<std::string>{"/lobbyBgm/audioUrl"}() : "";
}

}

void MetaStreamingSoundController::Init() { Load(GetBgmURL()); }

void MetaStreamingSoundController::PlayBGM(bool isPlay) {
    if (isPlay) Load(GetBgmURL());
    // During a download alone this stays false, so the app's own music starts and Decode later
    // leaves it alone. During decoding it is true: neither plays until Decode ends and picks one.
    readyToPlay = isPlay && (track || decoding.IsRunning());
    if (!readyToPlay) GetSource().Stop();
    else if (track) PlayTrack();
    if (isPlay && !readyToPlay) assetBGM.KeepPlaying();
    else assetBGM.Stop();
}

void MetaStreamingSoundController::PauseBGM(bool isPaused) {
    isPaused ? GetSource().Pause() : GetSource().Resume();
    for (const GameSound& own : {assetBGM, assetAmbience}) isPaused ? own.Pause() : own.UnPause();
}

void MetaStreamingSoundController::Load(const std::string& url) {
    if (url != bgmURL) {
        // The source was given a plain pointer to the track's clip, so it has to stop before the
        // track is freed.
        GetSource().Stop();
        decoding.Stop();
        track.reset();
        contextID.clear();
        bgmURL = url;
    }
    if (url.empty() || track || decoding.IsRunning() || FileDownloader::Instance()->CheckRequestedFileByURL(url))
        return;
    if (!FileDownloader::CheckCachedFile(url, CacheType::FileCache)) {
        // Only a file that isn't cached gets an ID. Report sends nothing without one, so cached
        // tracks stay out of the funnel.
        contextID = BiEventUtils::GenerateContextID();
        Report("start_downloading");
    }
    const Ref self(this);
    const auto onLoaded = [self](const FileDownloader::FileDownloadedInfo& file) {
        // The URL may have changed during the download; a file for an earlier one is ignored.
        if (self && file.url == self->bgmURL) self->decoding = self->Decode(file);
    };
    const auto onFailed = [self](const FileDownloader::FileDownloadError& error) {
        if (self && error.url == self->bgmURL) self->Report("error");
    };
    FileDownloader::Instance()->LoadFile(url, CacheType::FileCache, false, {onLoaded, onFailed});
}

Routine MetaStreamingSoundController::Decode(FileDownloader::FileDownloadedInfo file) {
    try {
        track = co_await WhenDone(RunInBackground([path = file.path] {
            auto clip = std::make_unique<SoundClip>();
            clip->Decode(Files::Read(path));
            return clip;
        }));
    } catch (const std::runtime_error& failure) {
        Log::Warning("the lobby's music can't be played: {}", failure.what());
        // The track stays null after a failure, which is what the lines below go by.
        Files::Remove(file.path);
    }
    Report(track ? "complete_downloading" : "error");
    if (readyToPlay && track) PlayTrack();
    else if (readyToPlay) assetBGM.KeepPlaying();
}

void MetaStreamingSoundController::PlayTrack() {
    SoundSource& source = GetSource();
    if (source.IsPlaying()) return;
    Report("start_playing_bgm");
    // Cleared after the report, so that later starts of this track aren't reported again.
    contextID.clear();
    source.clip = track.get();
    source.group = GSManager::Instance()->GetAudioMixerGroup(GSMixerGroup::Music);
    source.SetVolume(0.5f);
    source.SetLooping(true);
    source.Play();
}

void MetaStreamingSoundController::Report(const char* step) const {
    if (!contextID.empty())
        Analytics::CustomEvent("client_bgm_downloading_funnel",
                               {{"url", bgmURL}, {"step", step}, {"context_id", contextID}});
}

void MetaStreamingSoundController::PlayAmbience(bool isPlay) {
    if (isPlay) assetAmbience.KeepPlaying();
    else assetAmbience.Stop();
}

void MetaStreamingSoundController::OnEnterMetaGameInSlot() { GSManager::Stop("Casino Ambience"); }
void MetaStreamingSoundController::OnLeaveMetaGameInSlot() { GSManager::Play("Casino Ambience"); }

void MetaStreamingSoundController::SystemReset() {
    PlayBGM(false);
    PlayAmbience(false);
    // Any URL still held differs from the empty one, so this frees the track and begins no
    // download.
    Load("");
}

DESCRIBE(MetaStreamingSoundController, Component,
         OPERATIONS(Init, PlayBGM, PlayAmbience, OnEnterMetaGameInSlot, OnLeaveMetaGameInSlot, SystemReset))

}
