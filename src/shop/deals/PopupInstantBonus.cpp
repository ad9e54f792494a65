#include "views/PopupView.h"

namespace Korvane {

// The coins that came at once with a claimed ticket. Who has opened it says by "endAction" what follows.
class PopupInstantBonus : public PopupView {
    OBJECT(PopupInstantBonus)

    void SetUp() override {
        SetGlobalText("Text Info", "POPUP_INSTANT_BONUS_TEXT", Read<std::string>("userName", ""),
                      Read<int64_t>("insBbbCredit", 0));
        OnClick("Button Collect", &PopupInstantBonus::Close);
    }
    void OnClose() override {
        if (const auto end = Read<Callback<void()>>("endAction", {})) end();
    }
};
DESCRIBE(PopupInstantBonus, PopupView)

}
