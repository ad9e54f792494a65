/*
 * Functions that read or change a context element after casting it to the role they need. An
 * element that is null or lacks the role is mostly passed over in silence, or answered with the
 * caller's default. The ways to react to a click each build a callback that holds what it will
 * send, and they meet in the one SetClickable that adds the listener. Flipping texts and
 * countdowns are steered by values written to the blackboard beside the element. A web image comes
 * later, so SetWebImage leaves a token on the image and shows the picture only if that token still
 * holds.
 */
#include "views/MetaContextElementUtils.h"

#include "app/objects/MetaObjectUtils.h"
#include "blackboard/BlackboardUtils.h"
#include "core/images/ScreenUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "engine/motion/animator/NameHash.h"
#include "engine/text/Utf8.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "events/EventSender.h"
#include "graph/GraphOwner.h"
#include "slot/engine/content/ContentDispatchers.h"
#include "ui/context/controls/ContextRichDropdown.h"
#include "ui/context/controls/ContextSlider.h"
#include "views/icons/Flags.h"
#include "views/timers/CommonRemainingTimerController.h"

namespace Korvane::MetaContextElementUtils {

namespace {

template <class Role>
Role* As(ContextElement* element) {
    // A null element and a missing role both give null, so callers need only one check.
    return element ? element->Cast<Role>() : nullptr;
}

}

void SetIntProperty(ContextElement* element, int value) {
    if (auto* const property = As<IContextIntProperty>(element)) property->SetIntProperty(value);
}

void SetFloatProperty(ContextElement* element, float value) {
    if (auto* const property = As<IContextFloatProperty>(element)) property->SetFloatProperty(value);
}

void SetBooleanProperty(ContextElement* element, bool value) {
    if (auto* const property = As<IContextBooleanProperty>(element)) property->SetBooleanProperty(value);
}

int GetIntProperty(ContextElement* element, int defaultValue) {
    const auto* const property = As<IContextIntProperty>(element);
    return property ? property->GetIntProperty() : defaultValue;
}

float GetFloatProperty(ContextElement* element, float defaultValue) {
    const auto* const property = As<IContextFloatProperty>(element);
    return property ? property->GetFloatProperty() : defaultValue;
}

bool GetBooleanProperty(ContextElement* element, bool defaultValue) {
    const auto* const property = As<IContextBooleanProperty>(element);
    return property ? property->GetBooleanProperty() : defaultValue;
}

bool ToggleBooleanProperty(ContextElement* element, bool defaultValue) {
    // The default is what comes out when there is no property: with true, the reading falls back
    // to false and is turned into true. That result is returned even though nothing could be
    // stored.
    const bool toggled = !GetBooleanProperty(element, !defaultValue);
    SetBooleanProperty(element, toggled);
    return toggled;
}

// The cast keeps other elements with a fraction, such as a gauge, from being changed. It gives
// null for them, which SetFloatProperty ignores.
void SetSliderValue(ContextElement* element, float value) { SetFloatProperty(As<ContextSlider>(element), value); }

float GetSliderValue(ContextElement* element) { return GetFloatProperty(As<ContextSlider>(element)); }

void SetActive(ContextElement* element, bool setTo) {
    if (element) element->sceneObject->SetActive(setTo);
}

void SetBlackboardValue(ContextElement* element, std::string_view key, const Value& value) {
    if (Blackboard* const board = element ? Blackboard::Of(*element->sceneObject) : nullptr)
        board->SetValue(key, value);
}

std::string GetText(ContextElement* element, const std::string& defaultValue) {
    const auto* const shown = As<IContextText>(element);
    return shown ? shown->GetText() : defaultValue;
}

void SetTextGlobal(ContextElement* element, std::string_view key, std::initializer_list<Value> args) {
    SetText(element, StringTableUtils::GetGlobalText(key, args));
}

void SetInputFieldAttrribute(ContextElement* element, int characterLimit, ContentType contentType) {
    auto* const field = As<IContextInputField>(element);
    if (!field) return;
    // A limit of 0 or less leaves the field's present one alone, while the content type is set in
    // any case.
    if (characterLimit > 0) field->SetCharacterLimit(characterLimit);
    field->SetContentType(contentType);
}

void SetDropdownStringOptions(ContextElement* element, const std::vector<std::string>& options) {
    if (auto* const choice = As<ContextRichDropdown>(element)) choice->dropdown->SetOptions(options);
}

void SetFlippingText(ContextElement& element, const std::string& defaultText, const List<std::string>& flippingTextList,
                     bool isFlip, float intervalTime) {
    // An empty default isn't written, so a value already on the board stays in force.
    if (!defaultText.empty()) SetBlackboardValue(&element, "defaultText", defaultText);
    SetBlackboardValue(&element, "flippingTextList", flippingTextList);
    SetBlackboardValue(&element, "intervalTime", intervalTime);
    // The flag goes by another name on the board than in the parameters.
    SetBlackboardValue(&element, "isQuickStart", isFlip);
    // Written after the texts and the interval, with the element switched on last, so that
    // whatever wakes up then finds the board complete.
    SetBlackboardValue(&element, "isRefresh", true);
    SetActive(&element, true);
}

// The added text doesn't count towards the maximum: "ABCDEFG" with 5 and "..." becomes "ABCDE...",
// 8 letters long.
std::string GetMaximumLengthExceededChangeText(const std::string& baseText, int maximumLength,
                                               const std::string& changeText) {
    // Below 1 there is no limit.
    if (maximumLength < 1) return baseText;
    const std::string_view kept = FirstLetters(baseText, maximumLength);
    // Both sizes are in bytes, and what is kept is the beginning of the text, so equal sizes mean
    // that nothing was cut. A comparison with maximumLength would fail for letters of several
    // bytes.
    return kept.size() == baseText.size() ? baseText : std::string(kept) + changeText;
}

void SetSprite(ContextElement* element, Picture* sprite) {
    if (auto* const image = As<IContextImage>(element)) image->SetSprite(sprite);
}

void SetSprite(ContextElement* element, const std::string& bundleName, const std::string& assetName) {
    // Checked first, so that no picture is made, and no warning written, for an element that
    // couldn't show it.
    if (!As<IContextImage>(element)) return;
    if (Picture* const sprite = MetaObjectUtils::MakeSprite(bundleName, assetName)) SetSprite(element, sprite);
    else Log::Warning("MetaContextElementUtils.SetSprite failure. bundle:{0}, asset:{1}", bundleName, assetName);
}

Picture* GetSprite(ContextElement* element) {
    // Asks the Image component and not the role, so null may mean that there is no Image or that
    // it has no picture.
    const auto* const image = element ? element->Get<Image>() : nullptr;
    return image ? image->GetPicture() : nullptr;
}

void SetColor(ContextElement* element, Color color) {
    // The image role goes first. A text is coloured only if a Label sits beside it, since the
    // colour is written straight into that.
    if (auto* const image = As<IContextImage>(element)) image->SetColor(color);
    else if (auto* const label = As<IContextText>(element) ? element->Get<Label>() : nullptr) label->color = color;
}

void SetContextCountryImage(ContextElement* element, const std::string& countryCode) {
    SetSprite(element, GetFlag(countryCode));
}

void UpdateContextImageOrientationScaler(ContextElement* element, float scaleFactorWidth, float scaleFactorHeight) {
    // A picture can only have come from an Image, so the Get in the next line needs no check.
    if (const Picture* const sprite = GetSprite(element))
        element->Get<Image>()->GetRectangle().SetSize(
            ScreenUtils::GetScaleSize(sprite->GetSize(), {scaleFactorWidth, scaleFactorHeight}));
}

void SetWebImage(ContextElement* element, const std::string& imageUrl, const WebImage& how) {
    // Returns before the token is touched, so a request made earlier can still deliver its
    // picture.
    if (imageUrl.empty()) return Log::Info("SetWebImage Failure: The 'imageUrl' is null or empty.");
    auto* const image = As<IContextImage>(element);
    // Unless forced, only an Image that has no picture yet is filled. In the other cases nothing
    // is loaded and no callback is called.
    if (!image || (!how.forceUpdate && (!element->Get<Image>() || GetSprite(element)))) return;
    // Made from the address alone, so two requests for the same address share a token and either
    // may deliver, while one for another address takes the place of the first.
    const std::string token = std::to_string(NameHash(imageUrl).value);
    image->SetHash(token);
    // The element may be gone when the picture arrives, so it is held by a Ref and cast again
    // then.
    const auto show = [element = Ref(element), token, onLoad = how.onLoad](Picture* sprite) {
        auto* const image = As<IContextImage>(element);
        // A different token means that the image has since been asked to show something else; the
        // late picture must not cover that. onLoad is skipped too.
        if (!image || !sprite || !image->CheckHash(token)) return;
        image->SetSprite(sprite);
        onLoad();
    };
    // The failure of a request that has been replaced is of no interest, so it isn't passed on.
    const auto fail = [element = Ref(element), token, onFailed = how.onFailed](const auto&) {
        const auto* const image = As<IContextImage>(element);
        if (image && image->CheckHash(token)) onFailed();
    };
    WebImageDownloader::Instance()->LoadWebImage(imageUrl, how.cachingType, how.priority, {}, show, how.onProgress,
                                                 fail);
}

// Works without a token: of several calls, the picture that arrives last stays, and one already
// shown is replaced. A failure is passed on whatever has become of the element.
void ApplyWebImage(ContextElement* contextImage, const std::string& imageUrl, Callback<void()> onFailed) {
    WebImageDownloader::Instance()->LoadWebImage(
        imageUrl, CacheType::MemCache, false, {},
        [image = Ref(contextImage)](Picture* sprite) { SetSprite(image, sprite); }, {},
        [onFailed](const auto&) { onFailed(); });
}

void SetClickable(ContextElement* element, Callback<void()> action, bool resetListener) {
    auto* const clickable = As<IContextClickable>(element);
    if (!clickable) return;
    // Without this the new action joins the earlier ones. With it and an empty action, the element
    // is merely left without listeners.
    if (resetListener) clickable->RemoveAllListener();
    if (action) clickable->AddListenerOnClick([action](ContextElement&) { action(); });
}

void SetClickable(ContextElement* element, SceneObject* receiver, std::string_view eventType, EventData eventData,
                  bool sendGlobal, bool resetListener) {
    // The callback outlives this call, so the type is copied out of its view and the receiver is
    // held by a Ref.
    const auto send = [=, receiver = Ref(receiver), type = std::string(eventType)] {
        if (sendGlobal) EventSender::SendGlobalEvent(type, eventData);
        else EventSender::SendEvent(receiver, type, eventData);
    };
    SetClickable(element, send, resetListener);
}

void SetClickableGlobal(ContextElement* element, std::string_view eventType, EventData eventData, bool resetListener) {
    // The receiver can be null because a global event doesn't use it.
    SetClickable(element, nullptr, eventType, std::move(eventData), true, resetListener);
}

// ignoreReset is the opposite of resetListener: true keeps the listeners that are there. Without
// an owner the event goes out globally.
void SetClickableMetaUIEvent(ContextElement* element, EventData eventData, bool ignoreReset, SceneObject* ownerObj) {
    if (!ownerObj) return SetClickableGlobal(element, "OnMetaUIEvent", std::move(eventData), !ignoreReset);
    // The dispatcher is looked up now and not at the click, so one added to the owner later isn't
    // found.
    const auto send = [dispatcher = Ref(ownerObj->Get<MetaUIEventDispatcher>()), eventData] {
        if (dispatcher) dispatcher->Dispatch(eventData);
    };
    SetClickable(element, send, !ignoreReset);
}

void SetClickable(ContextElement* element, EventData eventData, ContextElement* ownerElement, bool resetListener) {
    // Without an owner the element sends to the graph beside itself. SendEvent looks for that
    // graph at each click.
    const auto send = [eventData, owner = Ref(ownerElement ? ownerElement : element)] { SendEvent(owner, eventData); };
    SetClickable(element, send, resetListener);
}

void SetTaskClickable(ContextElement* element, EventData eventData, bool ignoreReset, bool sendGlobal,
                      Callback<void(const EventData&)> sendEvent, SceneObject* agent) {
    // An event without a value of its own carries the element, so the receiver can tell which one
    // was clicked.
    if (eventData.value.IsNone()) eventData.value = Ref(element);
    // Global sending goes before the agent's graph, and the sendEvent passed in is used only when
    // neither applies.
    if (sendGlobal) sendEvent = GraphOwner::SendGlobalEvent;
    else if (auto* const owner = agent ? agent->Get<GraphOwner>() : nullptr)
        sendEvent = Bind(owner, &GraphOwner::SendEvent);
    SetClickable(element, [=] { sendEvent(eventData); }, !ignoreReset);
}

void SendEvent(ContextElement* element, const EventData& eventData, ContextElement* ownerElement) {
    // An empty element stops the event even when there is an owner to send it to.
    if (!element) return;
    if (auto* const owner = (ownerElement ? ownerElement : element)->Get<GraphOwner>()) owner->SendEvent(eventData);
}

Callback<void(const Value&)> Detail::MakeSender(std::string eventType, std::string eventName, SceneObject* listener,
                                                bool global) {
    // The names are copied into the callback for later; the value is the only part that is new
    // with each call.
    return [=, listener = Ref(listener)](const Value& value) {
        if (global) EventSender::SendGlobalEvent(eventType, {eventName, 0, value});
        else EventSender::SendEvent(listener, eventType, {eventName, 0, value});
    };
}

void SetCommonRemainingTimer(ContextElement* element, const CommonRemainingTimer& timer) {
    if (!element) return;
    Blackboard* const board = Blackboard::Of(*element->sceneObject);
// The name of a field is also its key on the board, so timer.expireText is written as
// "expireText". Renaming a field changes the key that readers have to use.
#define WRITE(field_) BlackboardUtils::SetOrCreateValue(board, #field_, timer.field_);
    ENGINE_EACH(WRITE, targetTimestamp, warningTimestamp, textFormatKey, outputFormatKey, outputWarningKey, expireText,
                useCommonTimer)
#undef WRITE
    BlackboardUtils::SetOrCreateValue(board, "_initTimer", true);
    // Without a caller neither key is written, and an empty end event leaves the key for it as it
    // was.
    if (timer.caller) {
        if (!timer.endEvent.empty()) BlackboardUtils::SetOrCreateValue(board, "OnEndTimerEvent", timer.endEvent);
        BlackboardUtils::SetOrCreateValue(board, "caller", timer.caller);
    }
    // Comes after all the writing, so that the restarted timer meets the new values.
    if (auto* const shown = element->Get<CommonRemainingTimerController>()) shown->Restart();
}

void DisableRemainingTimer(ContextElement& element, const std::string& text) {
    SetBlackboardValue(&element, "targetTimestamp", int64_t{0});
    SetBlackboardValue(&element, "expireText", text);
    // An empty reference takes the place of the receiver set by SetCommonRemainingTimer.
    SetBlackboardValue(&element, "caller", Ref<SceneObject>());
    if (auto* const shown = element.Get<CommonRemainingTimerController>()) shown->Restart();
    // Lets the search in the next line know of children added since the last refresh. That line
    // follows the restart, so its text replaces whatever the restart may have put there.
    element.UpdateContext(false);
    SetTextGlobal(element.Find("Text", false), "POPUP_CHALLENGE_EVENT_WAIT_NEXT");
}

}
