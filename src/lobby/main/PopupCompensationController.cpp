/*
 * Shows the title and text that its opener has left under "_title" and "_content", and closes on
 * its OK button.
 */
#include "views/PopupView.h"

namespace Korvane {

class PopupCompensationController : public PopupView {
    OBJECT(PopupCompensationController)

protected:
    void SetUp() override {
        SetText("Title Area/Text", Read<std::string>("_title"));
        SetText("Text Content", Read<std::string>("_content"));
        OnClick("Button OK", &PopupView::Close);
    }
};

DESCRIBE(PopupCompensationController, PopupView)

}
