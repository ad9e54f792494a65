#pragma once

#include "core/images/WebImageDownloader.h"
#include "graph/Blackboard.h"
#include "graph/EventData.h"
#include "state/rules/TimeUtils.h"
#include "ui/context/ContextProperties.h"
#include "ui/context/ContextUtils.h"

// Fills and binds elements that may be missing or of another kind: then nothing happens, and getters give their
// default. That suits tasks, and code that serves content of many shapes. A view that knows its own uses Element.
namespace Korvane::MetaContextElementUtils {

// Values.
void SetIntProperty(ContextElement* element, int value);
void SetFloatProperty(ContextElement* element, float value);
void SetBooleanProperty(ContextElement* element, bool value);
int GetIntProperty(ContextElement* element, int defaultValue = 0);
float GetFloatProperty(ContextElement* element, float defaultValue = 0);
bool GetBooleanProperty(ContextElement* element, bool defaultValue = false);
// Returns the new value.
bool ToggleBooleanProperty(ContextElement* element, bool defaultValue = false);
void SetSliderValue(ContextElement* element, float value);
float GetSliderValue(ContextElement* element);
void SetActive(ContextElement* element, bool setTo);
void SetBlackboardValue(ContextElement* element, std::string_view key, const Value& value);

// Texts.
using ContextUtils::SetText;
std::string GetText(ContextElement* element, const std::string& defaultValue = {});
void SetTextGlobal(ContextElement* element, std::string_view key, std::initializer_list<Value> args = {});
// A limit of 0 keeps the one that it has.
void SetInputFieldAttrribute(ContextElement* element, int characterLimit, ContentType contentType);
void SetDropdownStringOptions(ContextElement* element, const std::vector<std::string>& options);
// For an element that shows texts in turns, by what its blackboard says.
void SetFlippingText(ContextElement& element, const std::string& defaultText, const List<std::string>& flippingTextList,
                     bool isFlip, float intervalTime);
// Cuts a text after so many letters, and puts the other in place of the rest. Not for a length below 1.
std::string GetMaximumLengthExceededChangeText(const std::string& baseText, int maximumLength,
                                               const std::string& changeText = "...");

// Pictures.
void SetSprite(ContextElement* element, Picture* sprite);
void SetSprite(ContextElement* element, const std::string& bundleName, const std::string& assetName);
Picture* GetSprite(ContextElement* element);
// Of an image or a text.
void SetColor(ContextElement* element, Color color);
inline void ClearProfileImage(ContextElement* element) { SetColor(element, {0, 0, 0, 0}); }
void SetContextCountryImage(ContextElement* element, const std::string& countryCode);
// Gives an image the smallest size of its picture's shape that covers that one.
void UpdateContextImageOrientationScaler(ContextElement* element, float scaleFactorWidth, float scaleFactorHeight);

struct WebImage {
    CacheType cachingType = CacheType::FileCache;
    bool priority = false;
    bool forceUpdate = true;  // else only for an image that shows nothing yet
    Callback<void()> onLoad, onFailed;
    Callback<void(float)> onProgress;
};
// Shows it once it has come, unless the element was given another address meanwhile.
void SetWebImage(ContextElement* element, const std::string& imageUrl, const WebImage& how = {});
// Kept for this run only, and shown whatever the element was given meanwhile.
void ApplyWebImage(ContextElement* contextImage, const std::string& imageUrl, Callback<void()> onFailed = {});

// Clicks. With resetListener they take the place of what a click did before.
void SetClickable(ContextElement* element, Callback<void()> action, bool resetListener = true);
void SetClickable(ContextElement* element, SceneObject* receiver, std::string_view eventType, EventData eventData,
                  bool sendGlobal = false, bool resetListener = true);
void SetClickableGlobal(ContextElement* element, std::string_view eventType, EventData eventData,
                        bool resetListener = true);
// To the graphs of an owner with a MetaUIEventDispatcher; without an owner to everyone.
void SetClickableMetaUIEvent(ContextElement* element, EventData eventData, bool ignoreReset, SceneObject* ownerObj);
// As SendEvent.
void SetClickable(ContextElement* element, EventData eventData, ContextElement* ownerElement,
                  bool resetListener = true);
// For a task: to all graphs, or to those of its agent, or where that has none through the callback. An event without a
// value carries the element.
void SetTaskClickable(ContextElement* element, EventData eventData, bool ignoreReset, bool sendGlobal,
                      Callback<void(const EventData&)> sendEvent, SceneObject* agent = nullptr);
// To the graph beside the owner, or without one beside the element.
void SendEvent(ContextElement* element, const EventData& eventData, ContextElement* ownerElement = nullptr);

// New values of input fields and dropdowns: to an action, or as the value of an event.
template <class T>
void SetListenable(ContextElement* element, std::type_identity_t<Callback<void(T)>> action) {
    if (auto* const listenable = element ? element->Cast<IContextListenable<T>>() : nullptr)
        listenable->AddListener(std::move(action));
}
namespace Detail {
Callback<void(const Value&)> MakeSender(std::string eventType, std::string eventName, SceneObject* listener,
                                        bool global);
}
template <class T>
void SetListenable(ContextElement* element, std::string eventType, std::string eventName, SceneObject* listener) {
    SetListenable<T>(element, Detail::MakeSender(std::move(eventType), std::move(eventName), listener, false));
}
template <class T>
void SetListenableGlobal(ContextElement* element, std::string eventType, std::string eventName) {
    SetListenable<T>(element, Detail::MakeSender(std::move(eventType), std::move(eventName), nullptr, true));
}

// What an element with a countdown of its own has to know: the moments, the keys of TimeUtils::GetRemainingTimeText,
// and who gets which event at the end.
struct CommonRemainingTimer {
    int64_t targetTimestamp = 0, warningTimestamp = 0;
    std::string textFormatKey, outputFormatKey, outputWarningKey;
    std::string expireText;
    bool useCommonTimer = false;
    Ref<SceneObject> caller;
    std::string endEvent;
};
void SetCommonRemainingTimer(ContextElement* element, const CommonRemainingTimer& timer);
// Stops it, and lets it say that the next event is yet to come.
void DisableRemainingTimer(ContextElement& element, const std::string& text);

}
