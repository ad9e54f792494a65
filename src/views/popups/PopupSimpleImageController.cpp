/*
 * Shows one picture from the web and closes on a tap, on going back, or by itself if the picture
 * cannot be loaded, so that no empty popup stays.
 */
#include "views/PopupView.h"

namespace Korvane {

// The picture at its "imageUrl", until it is tapped.
class PopupSimpleImageController : public PopupView {
    OBJECT(PopupSimpleImageController)

    void OnClickImage() { Close(); }

protected:
    void SetUp() override {
        Find("Image").SetWebImage(Read<std::string>("imageUrl", ""), {}, Act<>(&PopupView::Close));
        OnClick("Button Image", &PopupSimpleImageController::OnClickImage);
    }
    void OnBack() override { Close(); }
};
DESCRIBE(PopupSimpleImageController, PopupView, OPERATIONS(OnClickImage))

}
