/*
 * Loads the lobby's images into the file cache and holds the graph until each request is answered.
 * Callbacks count the requests down, and OnUpdate ends the action and its time measurement.
 */
#include "core/images/WebImageDownloader.h"
#include "core/performance/PerformanceAnalyzer.h"
#include "graph/tasks/ActionTask.h"
#include "state/LayoutImages.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// Fetches what the lobby is about to show, and ends once all of it has come or failed.
class PreloadImages : public ActionTask {
    OBJECT(PreloadImages)

    Parameter<int> requests;

protected:
    void OnExecute() override {
        sample.BeginSample();
        const auto urls = Korvane::BlackboardQueryUtils::GetLobbyImageUrlList();
        // Set before the first load, or it would overwrite the countdown of a callback that came
        // at once.
        requests = static_cast<int>(urls.size());
        for (const std::string& url : urls)
            WebImageDownloader::Instance()->LoadWebImage(url, CacheType::FileCache, true,
                                                         Bind(this, &PreloadImages::OnSuccess), {}, {},
                                                         Bind(this, &PreloadImages::OnFailed));
    }
    void OnUpdate() override {
        // An empty list ends on the first update. Failures count too: three images with one
        // failure still go from 3 to 0.
        if (requests >= 1) return;
        sample.EndSample();
        EndAction();
    }

private:
    void OnSuccess(const std::string&) { requests = requests - 1; }
    void OnFailed(const WebImageDownloader::WebImageDownloadError&) { requests = requests - 1; }

    TimeSample sample{"preload", "webimage"};
};
DESCRIBE(PreloadImages, ActionTask, FIELDS(requests))

}

}
