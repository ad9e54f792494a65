/*
 * Shows a player's profile with the actions that fit it, and lets the player choose how far a
 * block reaches. SetUp reads whose profile it is and wires the buttons, then Show fills in the
 * answer. Editing and linking open another popup and afterwards send "OnRefresh" for fresh data.
 * Blocking goes a longer way: the request's success sends a global event, SetBlocked hears it,
 * writes "isBlocked" and redraws the button. ProfileBlockPopupController closes with a BlockType,
 * the kind of answer that ToggleBlock waits for.
 */
#include "analytics/BiEventUtils.h"
#include "analytics/VipClubFunnel.h"
#include "club/chat/messenger/ChatMessenger.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTable.h"
#include "core/text/StringTableUtils.h"
#include "lobby/account/AccountSwitch.h"
#include "net/KorvaneClientAPI.h"
#include "social/boards/DynamicScrollRecordCreator.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/games/Games.h"
#include "state/rules/AccountUtils.h"
#include "state/rules/CountryUtils.h"
#include "state/social/IgnoredUsers.h"
#include "views/MetaContextElementUtils.h"
#include "views/PopupView.h"
#include "views/effects/Suspense.h"
#include "views/icons/MetaIconUtils.h"
#include "views/icons/ProfilePicture.h"
#include "wire/messages/Session.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::BlockType;

namespace {

// One player, "_userId". Its graph asks the server for him, again on "OnRefresh", and then calls Show. All of the
// answer is in "userInfoResponse".
class ProfilePopupController : public PopupView {
    OBJECT(ProfilePopupController)

    void Show() {
        InitProperty();
        const Ref user = Read<Ref<Blackboard>>("_userInfo");
        // The placeholder gives way before the fields are filled. Show runs again after each
        // refresh, so what it calls has to set both the shown and the hidden case.
        SetActive("Loading", false);
        SetActive("Profile", true);
        SetText("Profile/Text Name", Filtered(ReadValue<std::string>(user, "name")));
        SetText("Profile/Text Message", Filtered(ReadValue<std::string>(user, "message")));
        UpdateCountry(ReadValue<std::string>(user, "countrySelected"));
        ShowFacts(user);
        ShowRecords();
        SetActive("Profile/Button Edit", isMe);
        SetActive("Profile/Button Report", !isMe);
        UpdateAcountStatus();
        UpdateBlockButton();
        InitChatToggle();
    }

    // Also the callback of a mute request, so the label follows what IsMuteUserId says once the
    // request is through.
    void InitChatToggle() const {
        SetActive("Profile/Button Chat On Off", !isMe);
        SetGlobalText("Profile/Button Chat On Off/Text",
                      IsMuteUserId(userId) ? "BUTTON_UNMUTE_CHAT" : "BUTTON_MUTE_CHAT");
    }
    void RequestMute() { Mute(true); }
    void RequestMuteCancel() { Mute(false); }

    // Offers to link what isn't linked yet.
    void UpdateAcountStatus() const {
        // The three offers exclude each other, so at most one button shows. Facebook alone leads
        // to the email button, email alone to the Facebook button if linking is possible, neither
        // to the join button, and both to none.
        const bool facebook = AccountUtils::IsLinked("facebookId"), email = AccountUtils::IsEmailConnected();
        const bool canLink = AccountUtils::CanLinkFacebook();
        OfferLink("Button Email Connect", facebook && !email, "EMAIL_CONNECT");
        OfferLink("Button Facebook Connect Big", !facebook && email && canLink, "FACEBOOK_CONNECT");
        // The reward named on the button depends on what can be linked: that for Facebook where
        // linking is possible, otherwise that for email.
        OfferLink("Button VIP Join Big", !facebook && !email, canLink ? "FACEBOOK_CONNECT" : "EMAIL_CONNECT");
        const Element friends = Find("Profile/Facebook Friends");
        friends.SetActive(isMe && facebook);
        friends.Find("Text").SetText(std::to_string(Read<int>("facebookFriendCount", 0)));
        SetActive("Profile/Button Tier", isMe);
        SetActive("Profile/Button Log Out", isMe && (facebook || email));
    }

    void UpdateBlockButton() const {
        const bool isBlocked = Read<bool>("isBlocked", false);
        // The label names what the next press does, so a blocked player gets BUTTON_UNBLOCK.
        SetGlobalText("Profile/Button Report/Text", isBlocked ? "BUTTON_UNBLOCK" : "BUTTON_BLOCK_PHOTO");
        Find("Profile/Profile Picture").Get<ProfilePicture>()->Show(Read<Ref<Blackboard>>("_userInfo", nullptr));
    }

    void UpdateCountry(std::string countryCode) const {
        // A code that CountryUtils doesn't know hides the whole cell, and neither image nor name
        // is looked up for it.
        const bool isKnown = CountryUtils::ExistCountryCode(countryCode);
        SetActive("Profile/Country", isKnown);
        if (!isKnown) return;
        MetaContextElementUtils::SetContextCountryImage(Find("Profile/Country/Icon"), countryCode);
        SetGlobalText("Profile/Country/Text", "POPUP_PROFILE_COUNTRY_TEXT", CountryUtils::GetCountryName(countryCode));
    }

    Routine BlockRequestCoroutine(BlockType blockType) {
        // The id is copied, so the handler needs nothing of this popup when the answer comes. The
        // list is changed before the event goes out, so listeners already find him blocked.
        const auto block = [id = userId](const auto&) {
            AppendBlockedUserID(id);
            EventSender::SendGlobalMetaEvent({"OnBlock", 0, id});
        };
        co_await Ask(KorvaneClientAPI::UserBlock, {.targetUserId = userId, .blockType = blockType},
                     {.unlisted = Unlisted::Tell, .apply = block});
        // Tells whoever opened the profile to refresh too. Unblocking relies on the global event
        // instead.
        EventSender::SendEvent(GetCaller(), {"OnRefreshProfile"});
    }

    Routine UnblockRequestCoroutine() {
        const auto unblock = [id = userId](const auto&) {
            RemoveBlockedUserID(id);
            EventSender::SendGlobalMetaEvent({"OnUnblock", 0, id});
        };
        co_await Ask(KorvaneClientAPI::UserUnblock, {.targetUserId = userId},
                     {.unlisted = Unlisted::Tell, .apply = unblock});
    }

    void PopupOpenVIPReward() const {
        // The click is reported with the new popup's context id, so there is no report if it
        // didn't open.
        if (const Ref popup = OpenPopup("VIP Rewards Scene"))
            BiEventUtils::SendBiClientClickButton("profile_vip_button", BiEventUtils::GetPopupContextId(*popup));
    }

protected:
    void SetUp() override {
        // Both members are read here and not in Show, because the handlers below compare with them
        // and may run before the server's answer is shown.
        userId = Read<std::string>("_userId");
        isMe = Read<bool>("isMe", false);
        // The events are global and may concern another player, so SetBlocked checks the id.
        OnMetaEvent("OnBlock", [this](const EventData& event) { SetBlocked(event, true); });
        OnMetaEvent("OnUnblock", [this](const EventData& event) { SetBlocked(event, false); });
        OnClick("Profile/Button Report", &ProfilePopupController::ToggleBlock);
        // The state is looked up at the click. A value captured here would be out of date after
        // the first toggle.
        OnClick("Profile/Button Chat On Off", [this] { Mute(!IsMuteUserId(userId)); });
        OnClick("Profile/Button Tier", &ProfilePopupController::PopupOpenVIPReward);
        OnClick("Profile/Button Log Out", &ProfilePopupController::LogOut);
        OnClick("Profile/Button Edit", [this] { Change("Popup Profile Edit Scene"); });
        for (const char* const button : {"Profile/Button VIP Join Big", "Profile/Button Facebook Connect Big"})
            OnClick(button, [this] { Link("Popup Account Join Scene"); });
        OnClick("Profile/Button Email Connect", [this] { Link("Popup Account Email Join Scene"); });
    }

private:
    // The word filter goes first, so it sees the text before AsLetters changes it.
    static std::string Filtered(const std::string& text) { return AsLetters(StringTable::BadWordFilter(text)); }

    void ShowFacts(Blackboard* user) const {
        SetNumber("Profile/Level/Text Value", ReadValue<int>(user, "level"));
        SetGlobalText("Profile/Tier/Text Value", "POPUP_PROFILE_TIER_TEXT", ReadValue<int>(user, "tier"));
        // The server knows how a turn ends that still plays.
        SetNumber("Profile/Coins/Text Value",
                  isMe ? GetMyCoin() - Untold::GetCoins() : ReadValue<int64_t>(user, "credit"));
        SetNumber("Profile/Likes/Text Value", ReadValue<int>(user, "like"));
    }

    void ShowRecords() const {
        const auto list = Find("Profile/Record List").Get<DynamicScrollRecordCreator>();
        // The list has to be filled before its items are counted, or the text for an empty list
        // would follow the previous content.
        list->Show(Read<BlackboardList>("recordList", {}));
        SetActive("Profile/Text No Records", list->GetItemCount() == 0);
    }

    // The links looked up by the caller are those of one's own account, so isMe has to be part of
    // the condition here, or another's profile would offer them.
    void OfferLink(std::string_view name, bool isDue, const std::string& reward) const {
        const Element button = Find("Profile").Find(name);
        button.SetActive(isMe && isDue);
        button.Find("Text 02").SetGlobalText("BUTTON_PROFILE_BIG_REWARD_TEXT", AccountUtils::GetLinkReward(reward));
    }

    void Link(const char* scene) {
        // Set before the scene opens, so the funnel type is in place while the player is in it.
        BiEventUtils::SetVIPClubFunnelType(BiEventUtils::BIVIPClubFunnelType::PROFILE_VIP_CLUB);
        Change(scene);
    }
    Routine LogOut() {
        // Without a yes the routine ends here and no request is sent.
        if (co_await Confirm(StringTableUtils::GetGlobalText("POPUP_PROFILE_LOG_OUT")))
            co_await Ask(KorvaneClientAPI::SsoLogout, {}, {.apply = LogInAnew});
    }
    // Refreshes once the popup has closed, whether or not something was changed in it. The pointer
    // is needed only until the scene is opened, and the callers pass literals.
    Routine Change(const char* scene) {
        co_await ShowPopup(scene);
        Root().Send({"OnRefresh"});
    }

    Routine ToggleBlock() {
        // Unblocking needs no question. Blocking asks first how far it is to reach.
        if (Read<bool>("isBlocked", false)) co_return co_await UnblockRequestCoroutine();
        const Value blockType = co_await ShowPopup("Popup Friend Request Block Scene");
        // None means that the popup closed without a choice, so nothing is sent.
        if (!blockType.IsNone()) co_await BlockRequestCoroutine(blockType.To<BlockType>());
    }

    void Mute(bool onOff) {
        // The label isn't changed ahead of the answer. On success InitChatToggle redraws it, and
        // on an error it stays as it was and an alert opens.
        Chat::ChatMessenger::Instance()->RequestMuteAsync(
            onOff, userId, Bind(this, &ProfilePopupController::InitChatToggle),
            [](const KorvaneHTTPError&) { GlobalErrorHandler::OpenAlertPopup("CHAT_ERROR_TRY_AGAIN"); });
    }

    void SetBlocked(const EventData& event, bool isBlocked) const {
        if (event.value.To<std::string>() != userId) return;
        // The value has to be written first, because UpdateBlockButton reads it from the board.
        Write("isBlocked", isBlocked);
        UpdateBlockButton();
    }

    std::string userId;
    bool isMe = false;
};
DESCRIBE(ProfilePopupController, PopupView,
         OPERATIONS(Show, UpdateAcountStatus, UpdateBlockButton, UpdateCountry, BlockRequestCoroutine,
                    UnblockRequestCoroutine, PopupOpenVIPReward, InitChatToggle, RequestMute, RequestMuteCancel))

// Asks how far a block is to reach, and answers with the BlockType. Its caller also hears "OnYes" or "OnNo".
class ProfileBlockPopupController : public PopupView {
    OBJECT(ProfileBlockPopupController)

    void OnBlock() {
        // A second press while the popup is closing would otherwise send the caller another
        // answer.
        if (IsClosed()) return;
        // The ticked toggle stands for the wider block, DEVICE. Unticked, the block is for the
        // USER.
        const Value blockType = Find("Radio Button 1/Toggle").GetBool() ? BlockType::DEVICE : BlockType::USER;
        // The answer goes out twice, as an event and as the popup's result, for callers that
        // listen and for those that wait.
        EventSender::SendEvent(GetCaller(), {"OnYes", 0, blockType});
        CloseWith(blockType);
    }
    void OnCancel() {
        // After OnBlock has closed the popup, a late press on cancel must not add "OnNo" to the
        // "OnYes" already sent.
        if (!IsClosed()) EventSender::SendEvent(GetCaller(), {"OnNo"});
        Close();
    }

protected:
    void SetUp() override {
        OnClick("Button Block", &ProfileBlockPopupController::OnBlock);
        for (const char* const button : {"Button Cancel", "Button Close"})
            OnClick(button, &ProfileBlockPopupController::OnCancel);
    }
};
DESCRIBE(ProfileBlockPopupController, PopupView, OPERATIONS(OnBlock, OnCancel))

}

}
