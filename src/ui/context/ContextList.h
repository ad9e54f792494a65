#pragma once

#include "ui/context/ContextElement.h"

namespace RedoDoror {

// An element with others below it in their order, such as rows, which may have the same name.
class ContextList : public ContextElement {
    OBJECT(ContextList)

    bool isRoot = false;

    bool IsRoot() const override { return isRoot; }
    void AddContextElement(ContextElement& element) override;
    void RemoveContextElement(ContextElement* element) override;
    ContextElement* Find(std::string_view name, bool deepSearch) override;
    int ChildCount() const override { return static_cast<int>(elementList.size()); }
    ContextElement* GetChildElement(int index) const override;
    std::vector<ContextElement*> GetChildren() const override;
    std::string ToString() const override;

protected:
    void ForgetChildren() override { elementList.clear(); }

private:
    std::vector<Ref<ContextElement>> elementList;
};

}
