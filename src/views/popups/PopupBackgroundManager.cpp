#include <algorithm>

#include "core/singleton/WeakComponentSingleton.h"
#include "views/View.h"

namespace Korvane {

// Dims the screen behind the popups that count, also while one follows another.
class PopupBackgroundManager : public WeakComponentSingleton<PopupBackgroundManager, View> {
    OBJECT(PopupBackgroundManager)

    Ref<SceneObject> backgroundObject;
    std::vector<Ref<SceneObject>> listenParentsList;  // what the popups stand below; without any, the root of them all

    void ShowBG(bool isActive) {
        const bool shows = isActive && HasPopups();
        backgroundObject->SetActive(shows);
        if (shows && !watching.IsRunning()) watching = WatchChildCount();
    }

protected:
    void SetUp() override {
        if (listenParentsList.empty()) listenParentsList = {MetaPopupUtils::PopupManagerAreaTransform()};
        OnMetaEvent("ChangedPopupCount", [this](const EventData& event) { ShowBG(event.value.To<int>() > 0); });
    }

private:
    bool HasPopups() const {
        return std::ranges::any_of(listenParentsList,
                                   [](const auto& parent) { return parent && !parent->GetChildren().empty(); });
    }

    // A popup may be destroyed without a word.
    Routine WatchChildCount() {
        while (HasPopups()) co_await Seconds(0.1f);
        backgroundObject->SetActive(false);
    }

    SoleRoutine watching;
};
DESCRIBE(PopupBackgroundManager, View, FIELDS(backgroundObject, listenParentsList), OPERATIONS(ShowBG))

}
