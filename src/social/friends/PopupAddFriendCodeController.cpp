/*
 * Puts the player's own friend code on screen, ready to copy, and sends a code that he types to
 * the server. A refusal found here or named by the server's error shows a text with a sound and
 * leaves the popup open, while a new friend closes it. BefriendByCode goes along with the request
 * as its apply step and brings the friend list in the state up to date.
 */
#include "app/requests/FriendRequests.h"
#include "device/NativeHelper.h"
#include "engine/text/Trim.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/social/Friends.h"
#include "views/PopupView.h"
#include "wire/messages/Social.h"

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
        using namespace BlackboardQueryUtils;
        const std::string code = TrimCode(Text("Input Field"));
        if (code.empty()) co_return Refuse("ERROR_NEED_INPUT_FRIEND_CODE");
        // Taken before the request, because BefriendByCode may add the answered user to the state.
        // Read afterwards, the list could make a new friend look like an old one.
        const BlackboardList friends = GetFriendList(true);
        const auto answer =
            co_await Ask(KorvaneClientAPI::FriendCodeAdd, {.targetFriendCode = code},
                         {.refusals = FriendRequests::ADDING, .showsLoading = false, .apply = BefriendByCode});
        if (answer) {
            const auto& other = answer->friendInfo;
            // A successful answer can still name someone who was a friend before. An answer
            // without friendInfo closes the popup.
            if (other && IsContainsUser(other->userId, friends)) Refuse("ERROR_TARGET_ALREADY_FRIEND");
            else Close();
        } else if (const char* const key = GetFriendCodeRefusal(code, answer.error.errorCode)) {
            // An error for which GetFriendCodeRefusal gives null brings no text and no sound, and
            // the popup stays open.
            Refuse(key);
        }
    }

    static void BefriendByCode(const ClientModels::FriendAddByCodeResponse& answer) {
        // Someone who is already a friend isn't handed to Befriend a second time.
        if (answer.friendInfo && BlackboardQueryUtils::IsMyFriend(answer.friendInfo->userId)) return;
        BlackboardQueryUtils::Befriend(answer.friendInfo);
    }

    void Refuse(const char* key) const {
        SetGlobalText("Text Refusal", key);
        GSManager::Play("UI_Refused");
    }
};
DESCRIBE(PopupAddFriendCodeController, PopupView)

}
