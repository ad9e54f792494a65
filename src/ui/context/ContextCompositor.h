#pragma once

#include "engine/base/Dictionary.h"
#include "ui/context/ContextElement.h"

namespace RedoDoror {

// An element with others below it that have each a name of their own. Almost every kind of element is one.
class ContextCompositor : public ContextElement {
    OBJECT(ContextCompositor)

    bool isRoot = false;
    bool isLeaf = false;

    bool IsRoot() const override { return isRoot; }
    bool IsLeaf() const override { return isLeaf; }
    // Takes the place of an earlier one of the same name.
    void AddContextElement(ContextElement& element) override;
    void RemoveContextElement(ContextElement* element) override;
    ContextElement* Find(std::string_view name, bool deepSearch) override;
    int ChildCount() const override { return static_cast<int>(elementDic.size()); }
    ContextElement* GetChildElement(int index) const override;
    std::vector<ContextElement*> GetChildren() const override;
    std::string ToString() const override;

protected:
    void ForgetChildren() override { elementDic.clear(); }

private:
    OrderedMap<std::string, Ref<ContextElement>> elementDic;
};

}
