/*
 * Lets graphs attach extra text behaviour to a named element. The shared Run looks the element up
 * and puts the component on its scene object; the concrete tasks only choose the component and the
 * text shown for it.
 */
#include <fmt/format.h>

#include "ui/tasks/ContextTask.h"
#include "ui/widgets/TextAddOns.h"

namespace RedoDoror::Tasks::Actions {

// These give an element a behaviour that its scene object doesn't have yet. Without the element they do nothing.
namespace {

template <class AddOn>
class AddOnTask : public NamedElementTask {
protected:
    // GetOrAdd keeps a component that is there already, so a second run doesn't add another. The
    // result is true even without the element.
    bool Run() override {
        if (ContextElement* const element = FindElement()) element->sceneObject->GetOrAdd<AddOn>();
        return true;
    }
};

enum class LinkTagType { HyperLink };
ENUM_NAMES(LinkTagType, HyperLink)

class SetLinkTagRichText : public AddOnTask<AddOnHyperLinkRichText> {
    OBJECT(SetLinkTagRichText)

    Parameter<LinkTagType> tagType;

    std::string info() const override { return fmt::format("{0} Link Tag Use. {1}", ElementText(), tagType.Text()); }
};
DESCRIBE(SetLinkTagRichText, NamedElementTask, FIELDS(tagType))

class SetInputFieldTrimAddOn : public AddOnTask<InputFieldTrimAddOn> {
    OBJECT(SetInputFieldTrimAddOn)

    std::string info() const override { return fmt::format("{0} Add Input Field Trim Pung in", ElementText()); }
};
DESCRIBE(SetInputFieldTrimAddOn, NamedElementTask)

}

}
