#pragma once

#include "engine/content/Bundle.h"

namespace Engine {

// A bundle that is being opened beside the frames. Dropping it abandons that.
class BundleOpening {
public:
    ~BundleOpening() { routine.Stop(); }

    bool IsDone() const { return !routine.IsRunning(); }
    float GetProgress() const { return IsDone() ? 1 : progress; }
    // Why there is no bundle; empty while it is under way and after a success.
    const std::string& GetError() const { return error; }

    std::unique_ptr<Bundle> bundle;  // once it is done

private:
    friend std::unique_ptr<BundleOpening> StartOpening(const std::filesystem::path& path);
    friend std::unique_ptr<BundleOpening> StartDownload(std::string url, std::string hash);

    // Opens the file; downloads it before when there is a URL.
    Routine Run(std::string name, std::filesystem::path file, std::string url, std::string hash);

    float progress = 0;
    std::string error;
    SoleRoutine routine;
};

// The archive or folder of a path, see Archive::Open. The bundle has the name of the file without its ending.
std::unique_ptr<Bundle> OpenBundle(const std::filesystem::path& path);
// Makes "resources" of the content folder the built-in assets, where there is one.
void OpenBuiltIn();
// A bundle, opened beside the frames.
std::unique_ptr<BundleOpening> StartOpening(const std::filesystem::path& path);

// The bundle at a URL, whose file must have that SHA-256 digest, in hexadecimal. The cache keeps it in place of other
// versions of it. Without a digest it is downloaded each time.
std::unique_ptr<BundleOpening> StartDownload(std::string url, std::string hash = "");

}
