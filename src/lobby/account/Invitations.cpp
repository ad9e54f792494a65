#include "analytics/BiEventUtils.h"
#include "analytics/VipClubFunnel.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "device/NativeHelper.h"
#include "device/SocialManager.h"
#include "engine/text/Encoding.h"
#include "state/Lists.h"
#include "state/rules/AccountUtils.h"
#include "state/rules/MetaActionUtils.h"
#include "state/rules/TierUtils.h"
#include "state/text/TextDecoUtils.h"
#include "views/PopupView.h"
#include "views/icons/ProfilePicture.h"
#include "wire/enums/Reward.h"
#include "wire/enums/Social.h"

namespace Korvane {

namespace {

// Hands the player's link to the ways that the device has of sending it.
class PopupInviteLinkController : public PopupView {
    OBJECT(PopupInviteLinkController)

    void OnClickInvitePlus() const {
        BIClientFriendsInvitePopup("click_sns_invite", RewardType::CREDIT, Info<int64_t>("snsRewardCredit"));
        const auto message = Info<std::string>("shareMessage");
        const std::string text = (message.empty() ? "" : message + "\n\n") + Info<std::string>("snsUrl");
        if (NativeHelper::ShareSNSUrl(text)) return;
        NativeHelper::CopyClipboard(text);
        ShowMessage(StringTableUtils::GetGlobalText("POPUP_INVITE_LINK_COPIED"));
    }

    void OnClickInviteFB() const {
        BIClientFriendsInvitePopup("click_fb_message_invite", RewardType::CREDIT,
                                   Info<int64_t>("fbMessageRewardCredit"));
        NativeHelper::OpenUrl("fb-messenger://share?link=" + EscapeUrl(Info<std::string>("fbMessageUrl")));
    }

protected:
    void SetUp() override {
        const auto reward = Info<int64_t>("snsRewardCredit");
        SetGlobalText("Text", "POPUP_INVITE_LINK_DESC_TEXT", reward);
        SetGlobalText("Speech Balloon/Text", "POPUP_INVITE_LINK_SPEECH_BALLOON", reward);
        SetGlobalText("Text Bottom", "POPUP_INVITE_LINK_BOTTOM_TEXT", reward);
        SetUpButton("Button Invite Plus", reward, &PopupInviteLinkController::OnClickInvitePlus);
        SetUpButton("Button Invite Facebook", Info<int64_t>("fbMessageRewardCredit"),
                    &PopupInviteLinkController::OnClickInviteFB);
        SetActive("Button Invite Facebook",
                  SocialManager::GetAvailableFacebookMessenger(Info<std::string>("fbMessageUrl")));
        BIClientFriendsInvitePopup("trigger", RewardType::UNKNOWN, 0);
    }

private:
    using RewardType = ClientModels::RewardType;

    template <class T>
    T Info(const std::string& name) const {
        return Read<T>("/inviteInstallInfo/" + name, T());
    }
    void SetUpButton(std::string_view name, int64_t reward, auto action) {
        Find(name).Find("Text 02").SetGlobalText("POPUP_INVITE_LINK_BUTTON_REWARD_TEXT", reward);
        OnClick(name, action);
    }
    void BIClientFriendsInvitePopup(const char* type, RewardType rewardType, int64_t value) const {
        SendAE("client_friends_invite_popup",
               {{"type", type}, {"reward", BiEventUtils::GetRewardJsonString(rewardType, value)}});
    }
};
DESCRIBE(PopupInviteLinkController, PopupView, OPERATIONS(OnClickInvitePlus, OnClickInviteFB))

// Greets who has come by a friend's link, "_inviterUserId". Its graph fetches that friend, and tells the server of the
// invitation once the player has linked an account.
class PopupInstallLinkController : public PopupView {
    OBJECT(PopupInstallLinkController)

    void InitData() {
        using namespace ClientModels;
        const Ref inviter = Read<Ref<Blackboard>>("_userInfo");
        Find("Profile").Get<ProfilePicture>()->Show(inviter);
        SetText("Text Username", AsLetters(BlackboardQueryUtils::ReadValue<std::string>(inviter, "name")));
        const auto actionType = Read<ActionType>("_actionType");
        Write("_installType", actionType == ActionType::SNS_INVITE          ? InviteInstallType::SNS
                              : actionType == ActionType::FB_MESSAGE_INVITE ? InviteInstallType::FB_MESSAGE
                                                                            : InviteInstallType::UNKNOWN);
    }

    // Whether an account has been linked since the last look.
    bool CheckSsoAcount() {
        for (auto& [account, wasLinked] : links)
            if (AccountUtils::IsLinked(account) != wasLinked) return wasLinked = !wasLinked;
        return false;
    }

protected:
    void SetUp() override {
        for (auto& [account, wasLinked] : links) wasLinked = AccountUtils::IsLinked(account);
        OnClick("Button Account Join", [this] { Join("click_facebook", "Popup Account Join Scene"); });
        OnClick("Button Email Join", [this] { Join("click_email", "Popup Account Email Join Scene"); });
        SetActive("Button Account Join", AccountUtils::CanLinkFacebook());
        Find("Button Email Join").SetBool(!AccountUtils::IsEmailConnected());
        BIClientFriendsInviteWelcomePopup("trigger", {});
    }

private:
    Routine Join(const char* type, const char* scene) {
        const std::string contextId =
            BiEventUtils::SetVIPClubFunnelType(BiEventUtils::BIVIPClubFunnelType::FRIENDS_INVITE);
        Write("_biContextID", contextId);
        BIClientFriendsInviteWelcomePopup(type, contextId);
        co_await ShowPopup(scene);
        if (CheckSsoAcount())
            Root().Send({Read<int>("_inviteInstallWithTierId") == 0 ? "OnLinked" : "OnLinkedWithTier"});
    }
    void BIClientFriendsInviteWelcomePopup(const char* type, const Value& contextId) const {
        AEUtils::SendAE(
            "client_friends_invite_welcome_popup",
            {{"invite_user_id", Read<std::string>("_inviterUserId")}, {"type", type}, {"context_id", contextId}});
    }

    std::pair<const char*, bool> links[3] = {{"facebookId", false}, {"email", false}, {"appleId", false}};
};
DESCRIBE(PopupInstallLinkController, PopupView, OPERATIONS(InitData, CheckSsoAcount))

// Takes the invitations from among the links that wait for the lobby.
class InvitationArrivals : public View {
    OBJECT(InvitationArrivals)

protected:
    void SetUp() override { OnMetaEvent("OnPendingAction", &InvitationArrivals::Greet); }

private:
    void Greet() const {
        using BlackboardQueryUtils::ReadValue;
        const auto pending = Read<BlackboardList>("/pendingAction", {});
        for (int i = 0; i < std::ssize(pending); ++i) {
            Blackboard* const action = ReadValue<Ref<Blackboard>>(pending[i], "action");
            const auto type = ReadValue<ClientModels::ActionType>(action, "type");
            if (!MetaActionUtils::IsRedeemReward(type)) continue;
            const auto inviter = ReadValue<std::string>(action, "inviterUserId");
            if (!inviter.empty() && inviter != Read<std::string>("/me/userId"))
                OpenPopup("Popup Install Link Scene",
                          {{"_inviterUserId", inviter},
                           {"_actionType", type},
                           {"_inviteInstallWithTierId", ReadValue<int>(action, "inviteInstallWithTierId")}});
            return BlackboardUtils::RemoveAtBlackboardList(MainBlackboard::Get(), "pendingAction", i);
        }
    }
};
DESCRIBE(InvitationArrivals, View)

// Tells of the tier at which an invited friend begins. Its caller hears "OnSuccessInvite" or "OnCancelInvite".
class PopupVIPInvitationController : public PopupView {
    OBJECT(PopupVIPInvitationController)

protected:
    void SetUp() override {
        const int tier = Read<int>("_rewardInfo/targetTier");
        SetText("Text Tier After", TextDecoUtils::ConvertTierStyleText(tier));
        Find("Image Tier").SetInt(tier);
        SetGlobalText("Button Ok/Text", "VIP_INVITATION_INVITE_BUTTON", Read<int64_t>("_rewardInfo/snsRewardCredit"));
        OnClick("Button Ok", [this] {
            invites = true;
            Close();
        });
    }
    void OnClose() override { EventSender::SendEvent(GetCaller(), {invites ? "OnSuccessInvite" : "OnCancelInvite"}); }

private:
    bool invites = false;
};
DESCRIBE(PopupVIPInvitationController, PopupView)

}

}
