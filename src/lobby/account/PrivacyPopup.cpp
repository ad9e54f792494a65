#include "views/PopupView.h"

namespace Korvane {

// Asks for the player's consent to a policy of which the terms don't speak. The only way out is to agree.
class PrivacyPopup : public PopupView {
    OBJECT(PrivacyPopup)

protected:
    void SetUp() override {
        SetGlobalText("Text Terms", "POPUP_PRIVACY_TEXT", Read<std::string>("/policyUrl", ""));
        OnClick("Button Agree", &PopupView::Close);
    }
    // Nobody agrees by the back button.
    void OnBack() override {}
};
DESCRIBE(PrivacyPopup, PopupView)

}
