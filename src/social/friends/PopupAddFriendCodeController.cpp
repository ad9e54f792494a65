#include "core/text/StringTableUtils.h"
#include "device/NativeHelper.h"
#include "slot/engine/sound/GSManager.h"
#include "social/friends/FriendRequests.h"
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
    }

private:
    Routine Add() {
        const std::string refusal = co_await FriendRequests::AddByCode(Text("Input Field"));
        if (refusal.empty()) co_return Close();
        SetGlobalText("Text Refusal", refusal);
        GSManager::Play("UI_Refused");
    }
};
DESCRIBE(PopupAddFriendCodeController, PopupView)

}
