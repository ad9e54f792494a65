/*
 * Loads pictures by address and puts them on context elements. Run settles the address, then Load
 * marks the element with a hash of it and starts the download, whose callbacks come back to the
 * task and the element. The mark is the shared state: a later request replaces it, and a callback
 * for an older address then leaves the picture alone. Profile tasks go through Show, which either
 * loads or hides the element. The outcome of a download reaches a graph through isLoaded and
 * isLoadFailed, not through the result of Run.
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
    Parameter<bool> isLoaded;

    std::string info() const override {
        return fmt::format("{0}.sprite = {1}", IsOnAgent() ? this->AgentText() : this->ElementText(), imageUrl.Text());
    }

protected:
    virtual void OnFailed() {}

    // With hides, the element is seen only with its image.
    void Load(const std::string& url, bool hides) {
        // The element and its image are used below without a check, so a caller must have tested
        // for them before. The callbacks hold copies of these two references and test them, since
        // either object may be gone by then.
        const Ref<WebImageTask> task = this;
        const Ref<ContextElement> element = this->FindElement();
        const std::string tag = std::to_string(NameHash(url).value);
        // The tag has to be set before the request: a callback that came at once would otherwise
        // find another tag and drop its picture.
        element->Cast<IContextImage>()->SetHash(tag);
        const auto isWanted = [=] { return element && element->Cast<IContextImage>()->CheckHash(tag); };
        WebImageDownloader::Instance()->LoadWebImage(
            url, cachingType, priority, {},
            [=](Picture* picture) {
                // This tells that the picture came and not that it is shown; it is set even when
                // the element wants another by now.
                if (task && element) task->isLoaded = true;
                if (!isWanted()) return;
                element->Cast<IContextImage>()->SetSprite(picture);
                if (hides) element->sceneObject->SetActive(true);
            },
            {},
            [=](const auto&) {
                if (task) task->OnFailed();
                // Without isWanted, a late failure would hide an element that shows a newer
                // picture by now.
                if (hides && isWanted()) element->sceneObject->SetActive(false);
            });
    }

private:
    bool IsOnAgent() const {
        if constexpr (std::is_same_v<Form, AgentElementTask>) return true;
        else return this->searchingType == ContextSearchingType::SelfContext;
    }
};

class SetContextWebImage : public WebImageTask<AgentElementTask> {
    OBJECT(SetContextWebImage)

protected:
    bool Run() override {
        if (!Expect<IContextImage>()) return false;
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
        // An element without an image yields an empty Value, so it goes the same way as a path
        // without a value: isLoadFailed is set and the task fails.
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
    Parameter<bool> isIgnored;

protected:
    void Show(const std::string& url, bool ignored) {
        isIgnored = ignored;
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
    Parameter<std::string> targetUserId;

protected:
    bool Run() override {
        if (!Expect<IContextImage>()) return false;
        // An unset id or count falls back to an empty text or 0, so imageUrl is the one variable
        // that must exist.
        const bool ignored =
            MetaSystem::IsIgnoredUser(At<std::string>(targetUserId).Or(""), At<int>(reportCount).Or(0));
        const auto url = At<std::string>(imageUrl);
        // A variable that exists but is empty goes to Show, which hides the element; a missing
        // variable leaves the element as it was.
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

}

}
