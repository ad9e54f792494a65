/*
 * Fills texts, videos, clicks and countdown timers of UI elements for a task graph. Elements come
 * either as a reference or by a name searched from the graph's root. The timer tasks pack their
 * inputs into one set of values for a shared helper or for an EventTagController. Flipping texts
 * work in two ways: SetFlippingText hands over a whole list with an interval, while
 * UpdateFlippingText shows one text per call and keeps its place in currentIndex.
 */
#include "app/downloads/VideoPlayerManager.h"
#include "core/text/StringUtility.h"
#include "state/metagames/MetaGameUtils.h"
#include "tasks/MetaTask.h"
#include "tasks/ViewTask.h"
#include "ui/context/ContextProperties.h"
#include "views/metagames/MetaGameTimer.h"
#include "views/timers/EventTagController.h"

// Texts, clicks and timers of an element.
namespace Korvane::MetaTasks {

ACTION(SimpleSetContextTextMeta, "{0}.text = {4:({1})}{2}", Text elementName, StringTableType tableType, Text key,
       ContextSearchingType searchingType, bool isTableText = true) {
    ContextElement* const element = ContextUtils::FindElement(RootOf(self), elementName, searchingType);
    // Null both when the element is missing and when it cannot show a text, so the same fault
    // message covers both cases.
    auto* const text = element ? element->Cast<IContextText>() : nullptr;
    bool isMissing = false;
    // With isTableText off, the key itself is shown and no lookup can set isMissing.
    if (text) text->SetText(isTableText ? GetString(tableType, key, &isMissing) : key);
    else Fault("missing element", "[Context] {} is not exist", elementName);
    return !isMissing;
};

CONDITION(CheckValidCodeForm, "Check code is valid", Text code) {
    // The length is checked apart from the pattern, so a code of 4 or 6 characters fails whatever
    // IsValidCode says.
    return code.size() == 5 && RegexUtilities::IsValidCode(code);
};
CONDITION(CheckValidEmailForm, "Check email is valid", Text email) { return RegexUtilities::IsValidEmail(email); };

ACTION(SetCommonRemainingTimer, "Set Common Remaining Timer", ElementRef timerElement, int64_t targetTime,
       int64_t warningTime, Text timeFormatKey, Text outputFormatKey, Text warningFormatKey, Text expireText,
       bool useCommonTimer) {
    MetaContextElementUtils::SetCommonRemainingTimer(
        timerElement,
        {targetTime, warningTime, timeFormatKey, outputFormatKey, warningFormatKey, expireText, useCommonTimer});
};

ACTION(SetRemainingTimerFromIAM, "Set Remaining Timer from IAM", Board iamInfoBB, ElementRef timerElement,
       Text timeFormatKey, Text outputFormatKey, bool useWarningTime, int64_t warningGapMS, Text warningFormatKey,
       Text expireText, bool useCommonTimer) {
    const auto end = iamInfoBB->GetValue<int64_t>("endTimestamp");
    // The warning is given as a gap before the end: an end of 100000 with a gap of 30000 warns
    // from 70000. Without useWarningTime the warning time passed is 0.
    MetaContextElementUtils::SetCommonRemainingTimer(
        timerElement, {end, useWarningTime ? end - warningGapMS : 0, timeFormatKey, outputFormatKey, warningFormatKey,
                       expireText, useCommonTimer});
};

ACTION(SetEventTagTimer, "Set Event Tag Timer", ElementRef tagElement, int64_t targetTime, int64_t warningTime,
       Text timeFormatKey, Text outputFormatKey, Text warningFormatKey, Text expireText, bool useCommonTimer,
       bool useCallback, Text eventText) {
    if (!tagElement) return;
    // The element must carry an EventTagController. The scene object is passed along only if the
    // graph wants the callback; otherwise the timer gets null in its place.
    Element(tagElement)
        .Get<EventTagController>()
        ->Initialize({.timer = {targetTime, warningTime, timeFormatKey, outputFormatKey, warningFormatKey, expireText,
                                useCommonTimer, useCallback ? self.sceneObject : nullptr},
                      .defaultText = eventText});
};

ACTION(UpdateMetaGameRemainingTimer, "Update Meta Game Remaining Time", ElementRef timerAreaElement,
       ElementRef timerElement, int64_t targetTime, Out<bool> saveAsIsShow) {
    saveAsIsShow = MetaGameUtils::UpdateMetaGameRemainingTimer(timerAreaElement, timerElement, targetTime);
};

ACTION(SetEnableBackButton, "Enable Back Button {0}", bool isEnable) { MetaObjectUtils::EnableBackButton(isEnable); };

namespace TaskActions {

// Its texts are named by their paths.
ACTION(SetFlippingText, "Set flipping text", ElementRef element, bool isFlip, At<Text> defaultText,
       List<Text> flippingTextList, float intervalTime) {
    // Paths that lead to no text are left out, so the list may be shorter than the one given, or
    // empty. The order of the rest is kept.
    auto texts = List<Text>::Empty();
    for (const Text& path : flippingTextList)
        if (const auto text = BlackboardUtils::FindVariable<Text>(self.board, path)) texts.push_back(*text);
    MetaContextElementUtils::SetFlippingText(*element, defaultText.Or(""), texts, isFlip, intervalTime);
};

ACTION(UpdateFlippingText, "Update flipping text", ElementRef textElement, List<Text> flipTextList,
       Out<int> currentIndex, Out<bool> saveAsDefault) {
    const int count = static_cast<int>(flipTextList.size());
    // An index that is negative or past the end, as after the list has shrunk, starts again at 0.
    const int index = currentIndex.Get() >= 0 && currentIndex.Get() < count ? currentIndex.Get() : 0;
    // With fewer than two texts there is nothing to flip: the element is left alone and the graph
    // is told to use its default.
    saveAsDefault = count < 2;
    // Stores the next index while the text below still uses the present one. With three texts, a
    // stored 2 shows text 2 and leaves 0, and a stored -1 shows text 0 and leaves 1.
    currentIndex = count < 2 ? 0 : (index + 1) % count;
    if (count >= 2) MetaContextElementUtils::SetText(textElement, flipTextList[index]);
};

ACTION(SetClickableMeta, "({5:Additive|Reset}) {0}.onClick += {4:(Global)}{1}", Text elementName, Text eventName,
       Text eventType, ContextSearchingType searchingType, bool sendGlobal, bool ignoreReset) {
    // An empty name is allowed and means that there is nothing to make clickable.
    if (elementName.empty()) return;
    MetaContextElementUtils::SetClickable(ContextUtils::FindElement(RootOf(self), elementName, searchingType),
                                          self.sceneObject, eventType, {eventName}, sendGlobal, !ignoreReset);
};

}

ACTION(SetContextVideo, "Play Video : {0}{1}", Text url, Vector2 textureSize, VideoFit aspectRatio) {
    auto* const player = self.sceneObject->Get<VideoPlayerManager>();
    // Only a missing player makes the task fail. An empty url plays nothing but still gives true.
    if (!player) Log::Error("[Context] {} is not VideoPlayerManager", self.sceneObject->name);
    else if (!url.empty()) player->Play(url, textureSize, aspectRatio);
    return player != nullptr;
};

}
