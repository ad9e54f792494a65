/*
 * Loads images from the web, either to show them on a UI element or to fill the file cache. The
 * showing tasks check the element, start the download and finish at once; the answer comes later
 * through callbacks, which may find the task gone or the element waiting for another image. A tag
 * made from the address and kept on the element decides whether an answer still counts. The
 * caching task instead stays active and counts its answers until none is outstanding.
 */
#include <fmt/format.h>

#include "core/host/MetaSystem.h"
#include "core/images/WebImageDownloader.h"
#include "engine/base/Log.h"
#include "engine/motion/animator/NameHash.h"
#include "ui/tasks/ContextTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// Shows an image from the web on an element once it has come, even when the graph is gone by then, but not when the
// element is to show another one by then.
template <class Form>
class WebImageTask : public Form {
public:
    Parameter<std::string> imageUrl;
    Parameter<CacheType> cachingType;
    Parameter<bool> priority;
    // Set when a picture arrives while task and element still exist, even if the element wants
    // another one by then.
    Parameter<bool> isLoaded;

    std::string info() const override {
        return fmt::format("{0}.sprite = {1}", IsOnAgent() ? this->AgentText() : this->ElementText(), imageUrl.Text());
    }

protected:
    // Called for a failed download if the task still exists, also when the element no longer wants
    // that image.
    virtual void OnFailed() {}

    // With hides, the element is seen only with its image.
    void Load(const std::string& url, bool hides) {
        // The callbacks may run long after this method, so they hold references that they test
        // before use. Callers must have checked the element with Expect, as it is used here
        // without a test.
        const Ref<WebImageTask> task = this;
        const Ref<ContextElement> element = this->FindElement();
        const std::string tag = std::to_string(NameHash(url).value);
        // The tag is set before the request, so that it is in place however soon the answer comes.
        element->Cast<IContextImage>()->SetHash(tag);
        // If A is asked for and then B, the element carries the tag of B. A late answer for A
        // doesn't match and leaves the element alone.
        const auto isWanted = [=] { return element && element->Cast<IContextImage>()->CheckHash(tag); };
        WebImageDownloader::Instance()->LoadWebImage(
            url, cachingType, priority, {},
            [=](Picture* picture) {
                if (task && element) task->isLoaded = true;
                if (!isWanted()) return;
                element->Cast<IContextImage>()->SetSprite(picture);
                if (hides) element->sceneObject->SetActive(true);
            },
            {},
            [=](const auto&) {
                if (task) task->OnFailed();
                // Hidden only while this image is still the wanted one; otherwise a late failure
                // would hide an element that shows its successor.
                if (hides && isWanted()) element->sceneObject->SetActive(false);
            });
    }

private:
    bool IsOnAgent() const {
        // The other branch isn't compiled for the agent form, so only the other form needs a
        // searchingType.
        if constexpr (std::is_same_v<Form, AgentElementTask>) return true;
        else return this->searchingType == ContextSearchingType::SelfContext;
    }
};

class SetContextWebImage : public WebImageTask<AgentElementTask> {
    OBJECT(SetContextWebImage)

protected:
    bool Run() override {
        if (!Expect<IContextImage>()) return false;
        // An empty address counts as success and leaves the element as it is, with its tag.
        if (const std::string url = imageUrl; !url.empty()) Load(url, false);
        return true;
    }
};
DESCRIBE(SetContextWebImage, AgentElementTask, FIELDS(imageUrl, cachingType, priority, isLoaded))

// The address of the image stands at a path.
class SimpleSetContextWebImage : public WebImageTask<NamedElementTask> {
    OBJECT(SimpleSetContextWebImage)

    Parameter<bool> isLoadFailed;

protected:
    void OnFailed() override { isLoadFailed = true; }
    bool Run() override {
        // A missing element and a path without a value both end up as no value, so one test covers
        // both: the load counts as failed, and so does the task. An empty text is a value, so it
        // succeeds without a download.
        const Value url = Expect<IContextImage>() ? FindArgument(imageUrl) : Value();
        if (url.IsNone()) isLoadFailed = true;
        else if (const std::string text = url.Text(); !text.empty()) Load(text, false);
        return !url.IsNone();
    }
};
DESCRIBE(SimpleSetContextWebImage, NamedElementTask, FIELDS(imageUrl, cachingType, priority, isLoaded, isLoadFailed))

// Shows the picture of a player, unless this player is not to be seen.
template <class Form>
class ProfileTask : public WebImageTask<Form> {
public:
    // Written by Show with the verdict on this player, for the graph to read.
    Parameter<bool> isIgnored;

protected:
    void Show(const std::string& url, bool ignored) {
        isIgnored = ignored;
        // With hides set, the element appears when the picture comes and disappears when the
        // download fails.
        if (!ignored && !url.empty()) return this->Load(url, true);
        ContextElement& element = *this->FindElement();
        element.Cast<IContextImage>()->SetHash("");  // what is still on its way is no longer wanted
        element.sceneObject->SetActive(false);
    }
};

class SetContextWebImageProfile : public ProfileTask<AgentElementTask> {
    OBJECT(SetContextWebImageProfile)

    Parameter<int> reportCount;
    Parameter<std::string> targetUserId;

protected:
    bool Run() override {
        if (!Expect<IContextImage>()) return false;
        Show(imageUrl, MetaSystem::IsIgnoredUser(targetUserId, reportCount));
        return true;
    }
};
DESCRIBE(SetContextWebImageProfile, AgentElementTask,
         FIELDS(imageUrl, cachingType, priority, isLoaded, reportCount, targetUserId, isIgnored))

// All that it needs to know stands at paths.
class SimpleSetContextWebImageProfile : public ProfileTask<NamedElementTask> {
    OBJECT(SimpleSetContextWebImageProfile)

    Parameter<std::string> reportCount;
    // Like reportCount, holds a path in the agent's blackboard and not the value itself.
    Parameter<std::string> targetUserId;

protected:
    bool Run() override {
        if (!Expect<IContextImage>()) return false;
        // A missing user becomes an empty id and a missing count 0, so only a missing address
        // makes the task fail.
        const bool ignored =
            MetaSystem::IsIgnoredUser(At<std::string>(targetUserId).Or(""), At<int>(reportCount).Or(0));
        const auto url = At<std::string>(imageUrl);
        // Without the address Show isn't called, so the element and isIgnored stay as they were.
        if (url) Show(*url, ignored);
        else Log::Error("[Blackbaord]Null variable Found in {}", imageUrl.Get());
        return bool(url);
    }

private:
    template <class T>
    VariableOf<T> At(const std::string& path) const {
        return BlackboardUtils::FindVariable<T>(GetAgentBlackboard(), path);
    }
};
DESCRIBE(SimpleSetContextWebImageProfile, NamedElementTask,
         FIELDS(imageUrl, cachingType, priority, isLoaded, reportCount, targetUserId, isIgnored))

// Fetches images from the web into the file cache.
class DownloadImages : public ActionTask {
    OBJECT(DownloadImages)

    Parameter<List<std::string>> imageUrlList;
    Parameter<bool> alwaysSuccess;
    Parameter<int> requests, downloadCompleteCount;  // under way, and here
    Parameter<float> saveAsProgress;
    Parameter<bool> saveAsSuccess;

    std::string info() const override {
        return fmt::format("DownloadImages({0}), Always Success {1}", imageUrlList.Text(), alwaysSuccess.Text());
    }

protected:
    void OnExecute() override {
        requests = 0;
        downloadCompleteCount = 0;
        saveAsProgress = 0.0f;
        saveAsSuccess = false;
        // Gives this run its own number. Each callback remembers the number it was asked under, so
        // answers to an earlier run don't disturb the fresh counters.
        ++run;
        bool isRequest = false;
        const auto urls = imageUrlList.Get();
        for (const std::string& url : urls) {
            if (url.empty()) continue;
            isRequest = true;
            // Counted before the request goes out, so that an answer that comes at once has
            // something to take away from.
            requests = requests + 1;
            // What an earlier run has asked for may still come.
            const auto end = [task = Ref(this), asked = run](bool success) {
                if (task && task->run == asked) task->OnImage(success);
            };
            WebImageDownloader::Instance()->LoadWebImage(
                url, CacheType::FileCache, true, [=](const std::string&) { end(true); }, {}, {},
                [=](const auto&) { end(false); });
        }
        // From here OnUpdate ends the task. If nothing was asked for, there is nothing to wait
        // for, and the task succeeds at once with full progress.
        if (isRequest) return;
        saveAsProgress = 1.0f;
        saveAsSuccess = true;
        EndAction();
    }
    void OnUpdate() override {
        if (requests != 0) return;
        // If 3 of 4 images come, progress stays at 0.75 and saveAsSuccess is false. With
        // alwaysSuccess the task still ends as successful, but saveAsSuccess keeps telling the
        // truth.
        const bool success = downloadCompleteCount == GetCount();
        if (success) saveAsProgress = 1.0f;
        saveAsSuccess = success;
        EndAction(success || alwaysSuccess);
    }

private:
    // An empty entry counts, and never comes.
    int GetCount() const { return static_cast<int>(imageUrlList.Get().size()); }
    void OnImage(bool success) {
        // Failures count down too, otherwise OnUpdate would wait forever.
        requests = requests - 1;
        if (!success) return;
        downloadCompleteCount = downloadCompleteCount + 1;
        // Cast to float because whole numbers would give 0 until the last image; 1 of 4 gives
        // 0.25.
        saveAsProgress = static_cast<float>(downloadCompleteCount) / static_cast<float>(GetCount());
    }

    int run = 0;
};
DESCRIBE(DownloadImages, ActionTask,
         FIELDS(imageUrlList, alwaysSuccess, requests, downloadCompleteCount, saveAsProgress, saveAsSuccess))

}

}
