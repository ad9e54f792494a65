/*
 * Carries out what an Element is asked to do by casting the context element that it holds to the
 * role the task needs, such as a text, an image or something clickable. Where the role is missing,
 * As reports a fault and the call does nothing more, while an empty Element passes in silence.
 * Searches go through SearchAnew, which refreshes the tree before it looks, and Expect turns a
 * failed one into a fault. Colours, clicks, web images and activity are handed on to
 * MetaContextElementUtils.
 */
#include "views/Element.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/text/FormatUtility.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "events/EventSender.h"
#include "views/MetaContextElementUtils.h"

namespace Korvane {

namespace {

// The elements learn of new ones only when they are told to look, so a search that fails tries once more.
ContextElement* SearchAnew(ContextElement* root, const auto& search) {
    if (!root) return nullptr;
    // The second round, with the wider refresh, runs only when the first has found nothing or
    // something already destroyed.
    for (const bool looksEverywhere : {false, true}) {
        root->UpdateContext(looksEverywhere);
        ContextElement* const found = search(*root);
        if (found && !found->sceneObject->IsDestroyed()) return found;
    }
    return nullptr;
}

}

Element Element::Of(const SceneObject* object) {
    // A view may still hear of something in the frame in which it is destroyed.
    if (!object || object->IsDestroyed()) return {};
    ContextElement* const element = object->Get<ContextElement>();
    // The null element makes an empty Element if the fault lets the code go on.
    if (!element) Fault("missing element", "{} is no element", object->Path());
    return element;
}

// An empty path gives this element itself, so Expect has nothing to report then.
Element Element::Find(std::string_view path) const { return Expect(Optional(path), path); }

Element Element::Optional(std::string_view path) const {
    if (path.empty()) return *this;
    return SearchAnew(element, [&](ContextElement& root) { return root.FindWithFullName(path); });
}

Element Element::FindDeep(std::string_view name) const {
    return Expect(SearchAnew(element, [&](ContextElement& root) { return root.Find(name, true); }), name);
}

std::vector<Element> Element::GetChildren() const {
    if (!element) return {};
    // A list that lacks a new child looks like any other, so there is no failure to retry on as in
    // SearchAnew. Hence the wide refresh at once.
    element->UpdateContext(true);
    const auto children = element->GetChildren();
    return {children.begin(), children.end()};
}

Element Element::Expect(Element found, std::string_view name) const {
    // A view that is being destroyed may still look for its parts, and an empty element has none,
    // so neither is a fault.
    if (element && !found && !GetObject()->IsDestroyed())
        Fault("missing element", "{} has no \"{}\"", GetObject()->Path(), name);
    return found;
}

// Needs an element, because the path is read from its object. As and SetValue make sure of that
// before they call it.
void Element::ReportUnable(std::string_view ability) const {
    Fault("wrong element", "{} can't {}", GetObject()->Path(), ability);
}

Component* Element::GetComponent(const Class& type) const {
    if (!element) return nullptr;
    // The first match in the order of the components wins. The test by class is what lets Get cast
    // the result statically.
    for (const auto& component : GetObject()->GetComponents())
        if (component->GetClass().IsA(type)) return component.get();
    Fault("missing component", "{} has no {}", GetObject()->Path(), type.name);
    return nullptr;
}

bool Element::IsActive() const { return element && GetObject()->IsActive(); }

void Element::SetActive(bool active) const { MetaContextElementUtils::SetActive(element, active); }

std::string Element::GetText() const {
    // The words given to As end the sentence of the fault, as in "Rows/First can't show a text".
    const auto* const shown = As<IContextText>("show a text");
    return shown ? shown->GetText() : std::string();
}

void Element::SetText(const std::string& text) const {
    if (auto* const shown = As<IContextText>("show a text")) shown->SetText(text);
}

void Element::SetTextByKey(std::string_view key, std::initializer_list<Value> arguments) const {
    // Saves looking up a text that nothing would show.
    if (!element) return;
    using StringTableUtils::GetGlobalText;
    SetText(arguments.size() == 0 ? GetGlobalText(key) : GetGlobalText(key, arguments));
}

void Element::SetNumber(int64_t number) const { SetText(FormatUtility::CommaNumberFormat(number)); }

bool Element::GetBool() const {
    const auto* const property = As<IContextBooleanProperty>("hold a flag");
    return property && property->GetBooleanProperty();
}

int Element::GetInt() const {
    const auto* const property = As<IContextIntProperty>("hold a whole number");
    // A 0 can thus be the stored value or mean that there was none to read.
    return property ? property->GetIntProperty() : 0;
}

float Element::GetFloat() const {
    const auto* const property = As<IContextFloatProperty>("hold a fraction");
    return property ? property->GetFloatProperty() : 0;
}

void Element::SetBool(bool value) const {
    if (auto* const property = As<IContextBooleanProperty>("hold a flag")) property->SetBooleanProperty(value);
}

void Element::SetInt(int value) const {
    if (auto* const property = As<IContextIntProperty>("hold a whole number")) property->SetIntProperty(value);
}

void Element::SetFloat(float value) const {
    if (auto* const property = As<IContextFloatProperty>("hold a fraction")) property->SetFloatProperty(value);
}

void Element::SetSprite(Picture* picture) const {
    auto* const image = As<IContextImage>("show a picture");
    if (!image) return;
    image->SetHash("");  // a web image that is still on its way is no longer wanted
    image->SetSprite(picture);
}

void Element::SetSprite(const std::string& bundleName, const std::string& assetName) const {
    if (!element) return;
    // When no picture can be made, the fault is reported and SetSprite isn't called, so the
    // present picture isn't replaced by null.
    if (Picture* const picture = MetaObjectUtils::MakeSprite(bundleName, assetName)) SetSprite(picture);
    else Fault("missing asset", "{} has no picture \"{}\" for {}", bundleName, assetName, GetObject()->Path());
}

void Element::SetWebImage(const std::string& url, Callback<void()> onLoaded, Callback<void()> onFailed) const {
    auto* const image = As<IContextImage>("show a picture");
    if (!image) return;
    // Only the pending request is dropped; neither callback is called from here.
    if (url.empty()) return image->SetHash("");
    MetaContextElementUtils::SetWebImage(element, url,
                                         {.onLoad = std::move(onLoaded), .onFailed = std::move(onFailed)});
}

void Element::SetColor(Color color) const {
    // A text is tried with a plain cast, since As would report it as a fault. The report comes
    // only when the element is neither a text nor an image.
    if (element && (element->Cast<IContextText>() || As<IContextImage>("have a colour")))
        MetaContextElementUtils::SetColor(element, color);
}

void Element::SetValue(std::string_view key, const Value& value) const {
    if (!element) return;
    if (Blackboard* const board = Blackboard::Of(*GetObject())) board->SetValue(key, value);
    else ReportUnable("keep variables");
}

void Element::Send(const EventData& event) const { EventSender::SendEvent(GetObject(), event); }

void Element::OnClick(Callback<void()> action) const {
    // As serves here only to report an element that can't be clicked; the function called casts
    // once more, but in silence.
    if (As<IContextClickable>("be clicked")) MetaContextElementUtils::SetClickable(element, std::move(action));
}

void Element::Click() const {
    if (auto* const clickable = As<IContextClickable>("be clicked")) clickable->DoClick();
}

}
