/*
 * Hands a context's number straight to a scroll rectangle and back. It keeps no copy, so reading
 * gives the page that the rectangle itself reports.
 */
#include "ui/context/ContextCompositor.h"
#include "ui/context/ContextProperties.h"
#include "ui/scroll/PageScrollRect.h"

namespace RedoDoror {

namespace {

// Its number is the page that shows.
class ContextPage : public ContextCompositor, public IContextIntProperty {
    OBJECT(ContextPage)

    Ref<PageScrollRect> page;

    void SetIntProperty(int value) override { page->SetPageIndex(value); }
    int GetIntProperty() const override { return page->GetPageIndex(); }
};
DESCRIBE(ContextPage, ContextCompositor, FIELDS(page))

}

}
