#include "blackboard/MainBlackboard.h"
#include "core/images/WebImageDownloader.h"
#include "core/performance/PerformanceAnalyzer.h"
#include "graph/tasks/ActionTask.h"
#include "state/LayoutImages.h"
#include "state/Lists.h"

namespace RedoDoror::Tasks::Actions {

namespace {

using namespace Korvane::BlackboardQueryUtils;

// Fetches what the lobby is about to show, and ends once all of it has come or failed.
class PreloadImages : public ActionTask {
    OBJECT(PreloadImages)

    Parameter<int> requests;

protected:
    void OnExecute() override {
        sample.BeginSample();
        const auto urls = GetUrls();
        requests = static_cast<int>(urls.size());
        for (const std::string& url : urls)
            WebImageDownloader::Instance()->LoadWebImage(url, CacheType::FileCache, true,
                                                         Bind(this, &PreloadImages::OnSuccess), {}, {},
                                                         Bind(this, &PreloadImages::OnFailed));
    }
    void OnUpdate() override {
        if (requests >= 1) return;
        sample.EndSample();
        EndAction();
    }

private:
    static std::vector<std::string> GetUrls() {
        std::vector<std::string> urls;
        const auto add = [&](const std::string& url) {
            if (!url.empty()) urls.push_back(url);
        };
        Blackboard* const main = MainBlackboard::Get();
        for (Blackboard* const shop : ReadValue<BlackboardList>(main, "shopList"))
            add(ReadValue<std::string>(shop, "imageUrl"));
        for (Blackboard* const notice : ReadValue<BlackboardList>(main, "noticeList"))
            add(Korvane::IAMUtils::GetImageUrlFromComponentViewer(notice));
        for (const std::string& url : GetSlotBannerImageList()) add(url);
        for (const std::string& url : GetInAppMessageWebImageUrlList()) add(url);
        add(ReadValue<std::string>(main, "dailyBingoInfo/board/backgroundUrl"));
        return urls;
    }
    void OnSuccess(const std::string&) { requests = requests - 1; }
    void OnFailed(const WebImageDownloader::WebImageDownloadError&) { requests = requests - 1; }

    TimeSample sample{"preload", "webimage"};
};
DESCRIBE(PreloadImages, ActionTask, FIELDS(requests))

}

}
