#pragma once

#include "engine/content/Content.h"
#include "graph/runtime/GraphElement.h"

namespace Engine {

namespace Detail {
std::unique_ptr<GraphElement> ReadElement(const Class& base, const Json& json, Content& content);
std::unique_ptr<GraphElement> CopyElement(const GraphElement& original);
void DetachElement(GraphElement& element, const CloneMap& clones);
Json WriteElement(const GraphElement& element);
}

// An element that belongs to another: a task in its node, a node in its tree. A copy is an element of its own. In
// content:
// {"type": "Sequencer", ...}; the type may be left out where it is that of the field.
template <class T>
class Owned {
public:
    Owned() = default;
    Owned(std::unique_ptr<T> element) : element(std::move(element)) {}
    Owned(const Owned& other)
        : element(other.element ? static_cast<T*>(Detail::CopyElement(*other.element).release()) : nullptr) {}
    Owned(Owned&&) = default;
    Owned& operator=(Owned other) {
        element = std::move(other.element);
        return *this;
    }

    T* Get() const { return element.get(); }
    T* operator->() const { return element.get(); }
    T& operator*() const { return *element; }
    explicit operator bool() const { return element != nullptr; }
    friend bool operator==(const Owned& a, const Owned& b) { return a.element == b.element; }

private:
    std::unique_ptr<T> element;
};

template <class T, class... A>
Owned<T> Make(A&&... arguments) {
    const GraphElement::Building building(nullptr);
    return std::make_unique<T>(std::forward<A>(arguments)...);
}

template <class T>
struct Kind<Owned<T>> {
    static std::string Name() { return std::string(FullName<T>()); }
    static void Read(Owned<T>& to, const Json& json, Content& content) {
        auto read = json.IsNull() ? nullptr : Detail::ReadElement(T::StaticClass(), json, content);
        to = Owned<T>(std::unique_ptr<T>(static_cast<T*>(read.release())));
    }
    // A list goes on without those that could not be read.
    static bool IsMissing(const Owned<T>& value) { return !value; }
    static Json Write(const Owned<T>& value) { return value ? Detail::WriteElement(*value) : Json(); }
    static void Detach(Owned<T>& value, const CloneMap& clones) {
        if (value) Detail::DetachElement(*value, clones);
    }
};

}
