#pragma once

#include "graph/EventData.h"
#include "ui/context/ContextProperties.h"

namespace Korvane {

// A named part of a view, and what can be done with it:
//
//     const Element row = Find("Rows/First");
//     row.Find("Text Prize").SetGlobalText("PRIZE", coins);
//     row.Optional("Crown").SetActive(rank == 1);
//
// To ask for one that isn't there, or for what it can't do, is a fault. The empty element that is left then, like one
// that is optional and missing or one that is gone, takes everything in silence. It is cheap to copy and safe to keep.
class Element {
public:
    Element() = default;
    Element(ContextElement* element) : element(element) {}
    // That of a scene object, which has to have one.
    static Element Of(const SceneObject* object);

    // By the names of the elements on the way: "Button OK/Text". An empty path is itself.
    Element Find(std::string_view path) const;
    Element Optional(std::string_view path) const;
    // The first of that name anywhere below it.
    Element FindDeep(std::string_view name) const;
    std::vector<Element> GetChildren() const;

    explicit operator bool() const { return element; }
    operator ContextElement*() const { return element; }
    SceneObject* GetObject() const { return element ? element->sceneObject : nullptr; }
    // A component beside it.
    template <class T>
    Ref<T> Get() const {
        return static_cast<T*>(GetComponent(T::StaticClass()));
    }

    bool IsActive() const;
    void SetActive(bool active) const;

    std::string GetText() const;
    void SetText(const std::string& text) const;
    // The text of a key of the global table, with the arguments in it.
    template <class... A>
    void SetGlobalText(std::string_view key, const A&... arguments) const {
        SetTextByKey(key, {Value(arguments)...});
    }
    // As "1,234,567".
    void SetNumber(int64_t number) const;

    // Its one value: whether a button can be pressed, a toggle is on, a gauge's fill, an animator's parameter.
    bool GetBool() const;
    int GetInt() const;
    float GetFloat() const;
    void SetBool(bool value) const;
    void SetInt(int value) const;
    void SetFloat(float value) const;

    void SetSprite(Picture* picture) const;
    void SetSprite(const std::string& bundleName, const std::string& assetName) const;
    // Once it has come, unless another was asked for meanwhile. Nothing for an empty address.
    void SetWebImage(const std::string& url, Callback<void()> onLoaded = {}, Callback<void()> onFailed = {}) const;
    // Of an image or a text.
    void SetColor(Color color) const;

    // Writes into the blackboard beside it.
    void SetValue(std::string_view key, const Value& value) const;
    // A custom event for the view and the graphs beside it.
    void Send(const EventData& event) const;

    // In place of what a click did before.
    void OnClick(Callback<void()> action) const;
    void Click() const;
    // Each new text of an input field, or choice of a dropdown.
    template <class T>
    void OnChange(Callback<void(T)> action) const {
        if (auto* const listenable = As<IContextListenable<T>>("tell of changes"))
            listenable->AddListener(std::move(action));
    }

private:
    template <class Role>
    Role* As(std::string_view ability) const {
        Role* const role = element ? element->Cast<Role>() : nullptr;
        if (element && !role) ReportUnable(ability);
        return role;
    }
    void ReportUnable(std::string_view ability) const;
    Element Expect(Element found, std::string_view name) const;
    Component* GetComponent(const Class& type) const;
    void SetTextByKey(std::string_view key, std::initializer_list<Value> arguments) const;

    Ref<ContextElement> element;
};

}
