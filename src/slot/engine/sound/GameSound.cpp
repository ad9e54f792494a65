/*
 * Holds on to one source of a sound so that later calls reach the same play. Play and the volume
 * and mute calls take a source from GSManager when there is none, while the others act only on one
 * that is still there. Pooled sources are handed on to other sounds, so the id is compared before
 * each use.
 */
#include "slot/engine/sound/GameSound.h"

#include "slot/engine/sound/GSManager.h"

namespace RedoDoror {

GSSource* GameSound::Current() const {
    // It may play another sound by now.
    return source && source->handler && source->handler->handlerId == id ? source.Get() : nullptr;
}

GSSource* GameSound::GetSource() {
    // Reusing the source keeps repeated plays from taking a new one each time.
    if (GSSource* const current = Current()) return current;
    source = GSManager::Find(id).GetSource();
    return source;
}

bool GameSound::IsPlaying() const { return Current() && source->IsPlaying(); }
bool GameSound::IsFading() const { return Current() && source->IsFading(); }

void GameSound::Play() {
    if (GetSource()) source->Play();
}
void GameSound::Play(float delay) {
    if (GetSource()) source->Play(delay);
}
void GameSound::KeepPlaying() {
    // Play ends the running fade, so a sound on its way to silence comes back.
    if (!IsPlaying() || IsFading()) Play();
}
void GameSound::Pause() const {
    if (Current()) source->Pause();
}
void GameSound::UnPause() const {
    if (Current()) source->UnPause();
}
void GameSound::Stop() const {
    if (Current()) source->Stop();
}
void GameSound::Clear() const {
    // Returns the source at once, without a fade-out; the next Play takes a new one.
    if (Current()) source->ReturnToPool();
}

float GameSound::GetVolume() { return GetSource() ? source->GetVolume() : 0; }
void GameSound::SetVolume(float volume) {
    if (GetSource()) source->SetVolume(volume);
}
bool GameSound::IsMuted() { return GetSource() && source->IsMuted(); }
void GameSound::SetMuted(bool muted) {
    if (GetSource()) source->SetMuted(muted);
}

DESCRIBE_RECORD(GameSound, FIELDS(id))
REGISTER_TYPE(Shared<GameSound>)

}
