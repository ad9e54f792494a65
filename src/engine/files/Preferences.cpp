/*
 * Keeps values by key in memory and brings them to disk behind the game's back. A change sets a
 * flag and starts a routine that waits, saves and looks again; Save turns the values into text at
 * once and leaves the writing to a background task. The future of that task is the link between
 * them: EndWriting collects it and sets the flag again when it failed.
 */
#include "engine/files/Preferences.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/object/World.h"
#include "engine/time/Background.h"

namespace Engine {

// The older file also helps when the first is missing, as after a crash between the two steps of a
// save.
Preferences::Preferences(std::filesystem::path path) : file(std::move(path)), before(file) {
    before += ".before";
    if (!Load(file)) Load(before);
}

// The order matters. The routine stops first, then a running write is awaited, because its failure
// marks the values as changed and lets Save try once more. The last wait covers that attempt.
Preferences::~Preferences() {
    saving.Stop();
    EndWriting();
    Save();
    EndWriting();
}

Preferences& Preferences::Current() {
    struct OfPlayer : Preferences {
        explicit OfPlayer(World&) : Preferences(Files::GetFolders().data / "preferences.json") {}
    };
    return World::Current().Part<OfPlayer>();
}

bool Preferences::Load(const std::filesystem::path& from) {
    try {
        if (!Files::Exists(from)) return false;
        const Json json = Json::Parse(Files::Read(from));
        if (!json.Is<Json::Object>()) throw std::runtime_error("expected an object");
        // Reached after the whole file was parsed, so a broken one leaves no values behind.
        for (const auto& [key, value] : json.Members()) values[key] = value;
        return true;
    } catch (const std::exception& exception) {
        Log::Error("{}: {}", from.string(), exception.what());
        // Out of the way, so that saving doesn't put it in the place of a good one.
        std::filesystem::path broken = from;
        broken += ".broken";
        std::error_code ignored;
        std::filesystem::rename(from, broken, ignored);
        return false;
    }
}

int Preferences::GetInt(std::string_view key, int other) const {
    const Json* const value = values.Find(key);
    const int64_t* const number = value ? value->As<int64_t>() : nullptr;
    return number ? static_cast<int>(*number) : other;
}

float Preferences::GetFloat(std::string_view key, float other) const {
    const Json* const value = values.Find(key);
    return value && value->IsNumber() ? static_cast<float>(value->Number()) : other;
}

std::string Preferences::GetText(std::string_view key, std::string_view other) const {
    const Json* const value = values.Find(key);
    return value && value->Is<std::string>() ? value->Text() : std::string(other);
}

void Preferences::Set(std::string_view key, Json value) {
    Json& place = values[key];
    // An equal value causes no write.
    if (place == value) return;
    place = std::move(value);
    Change();
}

void Preferences::Remove(std::string_view key) {
    if (values.Remove(key)) Change();
}

void Preferences::Clear() {
    if (values.empty()) return;
    values.clear();
    Change();
}

// A running routine notices the flag by itself. Without a world none is started, and the change
// waits for Save or the destructor.
void Preferences::Change() {
    changed = true;
    if (!saving.IsRunning() && World::Exists()) saving = SaveSoon().Start();
}

// Goes round again when something changed during the write. After a failure it ends instead of
// trying each second; the next change starts it anew.
Routine Preferences::SaveSoon() {
    do {
        co_await RealSeconds(1);
        Save();
        while (writing.valid() && !IsReady(writing)) co_await NextFrame();
    } while (EndWriting() && changed);
}

void Preferences::Save() {
    if (!changed) return;
    // Cleared before the write, so that a change from here on counts as new.
    changed = false;
    const std::string text = Json(Json::Object(values.begin(), values.end())).Write(true);
    // The task owns copies of all it needs and doesn't touch the values. It also takes over the
    // write before it.
    writing = RunInBackground([earlier = std::move(writing), file = file, before = before, text] {
        // Keeps the writes in order. Since it waits without get, a failure of the earlier one
        // doesn't stop this one, whose text is newer.
        if (earlier.valid()) earlier.wait();
        if (Files::Exists(file)) Files::Rename(file, before);
        Files::Write(file, text);
    });
}

// Waits for the disk, and returns whether it has taken all.
bool Preferences::EndWriting() try {
    // Throws here what the task threw, and leaves the future invalid.
    if (writing.valid()) writing.get();
    return true;
} catch (const std::exception& exception) {
    Log::Error("the preferences are not saved: {}", exception.what());
    changed = true;
    return false;
}

}
