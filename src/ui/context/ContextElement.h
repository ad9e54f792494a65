#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"

namespace RedoDoror {

// Makes a control known by the name of its scene object, so that graphs and views reach it without a reference: they
// start from an element that they know and search those below it, see ContextUtils. What they can do with one that they
// found is in ContextProperties.h.
//
// The elements of a scene are a tree that skips all scene objects without one. It is built when someone who is about
// to search it calls UpdateContext.
class ContextElement : public Component {
    OBJECT(ContextElement)

    const std::string& ContextName() const;
    ContextElement* Parent() const { return parent; }
    // The topmost one above it, or itself.
    ContextElement* Root();

    // Not seen from above, with all that is below it.
    virtual bool IsRoot() const { return false; }
    // Doesn't look for elements below it.
    virtual bool IsLeaf() const { return false; }

    virtual void AddContextElement(ContextElement&) {}
    // Destroys its scene object too.
    virtual void RemoveContextElement(ContextElement*) {}
    void DestroyElement();

    // Null where there is none. A deep search looks through all below each child before it comes to the next one.
    virtual ContextElement* Find(std::string_view, bool /*deepSearch*/) { return nullptr; }
    // A path with the names of all elements on the way: "Rows/Row/Title".
    ContextElement* FindWithFullName(std::string_view fullName);
    virtual int ChildCount() const { return 0; }
    virtual ContextElement* GetChildElement(int /*index*/) const { return nullptr; }
    virtual std::vector<ContextElement*> GetChildren() const { return {}; }

    // Whether elements may have come that it doesn't know yet.
    bool IsDirty() const { return dirty; }
    void SetDirty(bool value) { dirty = value; }
    // Looks for new elements, here and below, where scene objects have come or gone. Forced, it does so everywhere, and
    // forgets those that are no longer there.
    virtual void UpdateContext(bool forceUpdate);

    // The names of the elements below it, for the log.
    virtual std::string ToString() const { return ContextName(); }

    // Nobody told it of changes while it was inactive.
    void OnEnable() override { dirty = true; }
    void OnChildrenChanged() override { dirty = true; }

    static constexpr char SPLIT_CHARACTER = '/';

protected:
    ContextElement() = default;

    void SetParent(ContextElement& element, ContextElement* value) { element.parent = value; }
    virtual void ForgetChildren() {}

private:
    void Scan(const SceneObject& searchObject, bool forceUpdate);

    Ref<ContextElement> parent;
    bool dirty = true;
};

}
