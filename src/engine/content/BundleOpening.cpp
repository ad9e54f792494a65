/*
 * Opens bundles, at once or over several frames, from a path or from the web. Both slower ways go
 * through Run, which checks a file that is already there, downloads it if need be, checks it again
 * and opens the archive; digests and opening run in the background while the routine waits. It
 * ends with either the bundle or the error set.
 */
#include "engine/content/BundleOpening.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/text/Digest.h"
#include "engine/text/Encoding.h"
#include "engine/time/Background.h"
#include "engine/web/WebTransfer.h"

namespace Engine {

namespace {

// What the files of one bundle's versions have in common: "lobby0,".
std::string VersionsOf(const std::filesystem::path& file) {
    const std::string name = file.filename();
    // A name without a comma gives an empty text, as npos + 1 wraps to 0.
    return name.substr(0, name.find(',') + 1);
}

}

Routine BundleOpening::Run(std::string name, std::filesystem::path file, std::string url, std::string hash) {
    const auto isWhole = [&] {
        return WhenDone(RunInBackground([file, hash] { return Hex(Sha256OfFile(file)) == hash; }));
    };
    try {
        bool isThere = false;
        // Without a digest, a file that is there can't be checked, so a download fetches it anew.
        // A plain opening has neither digest nor address and goes straight to the archive.
        if (!hash.empty() && Files::Exists(file)) {
            isThere = co_await isWhole();
            if (!isThere) Log::Warning("{} is damaged and downloaded again", file.string());
        }
        if (!url.empty() && !isThere) {
            const auto transfer = Send({.url = url, .file = file});
            while (!transfer->IsDone()) {
                progress = transfer->GetProgress();
                co_await NextFrame();
            }
            if (!transfer->IsSuccess()) throw std::runtime_error(transfer->GetError());
        }
        if (!hash.empty() && !isThere) {
            if (!co_await isWhole()) {
                Files::Remove(file);
                throw std::runtime_error("the file doesn't have the digest " + hash);
            }
            // Other versions go only after the new one has proved whole, so a failed download
            // leaves the previous one in place.
            for (const Files::Entry& other : Files::List(file.parent_path()))
                if (other.path != file && VersionsOf(other.path) == VersionsOf(file)) Files::Remove(other.path);
        }
        auto opening = RunInBackground([file] { return Archive::Open(file); });
        const auto archive = co_await WhenDone(std::move(opening));
        // Made here and not in the job, because the constructor enters the bundle into the shared
        // list of open ones.
        bundle = std::make_unique<Bundle>(name, archive);
    } catch (const std::exception& exception) {
        error = exception.what();
    }
}

std::unique_ptr<Bundle> OpenBundle(const std::filesystem::path& path) {
    return std::make_unique<Bundle>(path.stem(), Archive::Open(path));
}

void OpenBuiltIn() {
    static std::unique_ptr<Bundle> resources;
    // Cleared first, as it points into the bundle that the next line destroys when this is called
    // again.
    AssetSource::builtIn = nullptr;
    resources = Files::IsFolder("resources") ? OpenBundle("resources") : nullptr;
    if (resources) AssetSource::builtIn = &resources->GetReferences();
}

std::unique_ptr<BundleOpening> StartOpening(const std::filesystem::path& path) {
    auto opening = std::make_unique<BundleOpening>();
    opening->routine = opening->Run(path.stem(), path, "", "").Start();
    return opening;
}

std::unique_ptr<BundleOpening> StartDownload(std::string url, std::string hash) {
    auto opening = std::make_unique<BundleOpening>();
    // A SHA-256 digest has 32 bytes, hence 64 digits. It becomes part of the file's name and is
    // compared as text, so other spellings are refused. The opening then comes back with its error
    // set and no routine started.
    if (!hash.empty() && (hash.size() != 64 || hash.find_first_not_of("0123456789abcdef") != hash.npos)) {
        opening->error = '"' + hash + "\" is no SHA-256 digest";
        return opening;
    }
    const std::string name = url.substr(url.rfind('/') + 1);
    // The digest in the name keeps versions apart, so a new one never overwrites the old.
    const auto file = Files::GetFolders().cache / "bundles" / (EscapeUrl(name) + "," + hash);
    opening->routine = opening->Run(name, file, std::move(url), std::move(hash)).Start();
    return opening;
}

}
