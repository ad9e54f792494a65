#include "device/NativeHelper.h"
#include "engine/text/Trim.h"
#include "slot/engine/sound/GSManager.h"
#include "views/Performing.h"
#include "views/PopupView.h"

namespace Korvane {

// Shows the player's own friend code, and takes another's.
class PopupAddFriendCodeController : public PopupView {
    OBJECT(PopupAddFriendCodeController)

protected:
    void SetUp() override {
        const auto mine = Read<std::string>("/me/friendCode");
        SetGlobalText("Text My Code", "FRIEND_CODE_MINE", mine);
        OnClick("Button Copy", [this, mine] {
            NativeHelper::CopyClipboard(mine);
            SetGlobalText("Button Copy/Text", "FRIEND_CODE_COPIED");
        });
        OnClick("Button Add", &PopupAddFriendCodeController::Add);
        OnEvent("OnSuccessAddFriendCode", &PopupView::Close);
        OnEvent("OnExceptAddFriendCode", &PopupAddFriendCodeController::ShowRefusal);
    }

private:
    void Add() { Perform(*this, "FriendCodeAdd", {{"friendCode", std::string(Trim(Text("Input Field")))}}); }

    void ShowRefusal() const {
        SetGlobalText("Text Refusal", Read<std::string>("exceptionText"));
        GSManager::Play("UI_Refused");
    }
};
DESCRIBE(PopupAddFriendCodeController, PopupView)

}
