#include "analytics/AEUtils.h"
#include "analytics/ThirdPartyAnalyticsManager.h"
#include "analytics/VipClubFunnel.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "device/NativeHelper.h"
#include "engine/files/Preferences.h"
#include "lobby/account/AccountSwitch.h"
#include "lobby/account/CheckedField.h"
#include "net/KorvaneClientAPI.h"
#include "state/Features.h"
#include "state/Lists.h"
#include "state/rules/AccountUtils.h"
#include "views/PopupView.h"
#include "wire/messages/Account.h"

// The popups that link an account. Their graphs talk to the server.
namespace Korvane {

using BlackboardQueryUtils::ReadValue;
using StringTableUtils::GetGlobalText;

namespace {

using namespace BiEventUtils;

// The address that waits for its code, also from one run to the next.
constexpr const char* VALIDATE_EMAIL = "VALIDATE_EMAIL";

// The owner is who has linked the same before.
constexpr const char* OWNER = "associatedUser/user";
std::string AskToBecome(Blackboard* owner) {
    return GetGlobalText(AccountUtils::HasAccount() ? "POPUP_JOIN_SWITCH_ACCOUNT" : "POPUP_JOIN_SWITCH_GUEST",
                         {AsLetters(ReadValue<std::string>(owner, "name")), ReadValue<int>(owner, "level"),
                          ReadValue<int64_t>(owner, "credit")});
}

class PopupAccountJoin : public PopupView {
    OBJECT(PopupAccountJoin)

    bool isNudge = false;  // it came by itself

    Routine OnTaken(std::string facebookId) {
        if (co_await Confirm(AskToBecome(Read<Ref<Blackboard>>(OWNER))))
            co_await Ask(KorvaneClientAPI::SsoSwitchAccountFacebook, {.facebookId = facebookId}, {.apply = LogInAnew});
    }

    // Again after a link has changed.
    void Refresh() const {
        const bool facebook = AccountUtils::IsLinked("facebookId"), email = AccountUtils::IsEmailConnected();
        const bool joins = facebook || !AccountUtils::HasAccount(), canLink = AccountUtils::CanLinkFacebook();
        SetGlobalText("Text Info", joins ? "POPUP_JOIN_BOTTOM_JOIN_TEXT" : "POPUP_JOIN_BOTTOM_CONNECT_TEXT",
                      AccountUtils::GetLinkReward(canLink ? "FACEBOOK_CONNECT" : "EMAIL_CONNECT"));
        SetActive("Text Info", joins || canLink);
        if (!AccountUtils::CanLinkMore()) {
            SetActive("Text Info", true);
            SetGlobalText("Text Info", "POPUP_JOIN_ALL_LINKED");
        }
        SetActive("Button Account Join", !facebook && canLink);
        SetGlobalText("Button Email Join/Text", email ? "BUTTON_JOIN_JOINED" : "BUTTON_JOIN_EMAIL");
        Find("Button Email Join").SetBool(!email);
    }

protected:
    void SetUp() override {
        if (isNudge)
            SetVIPClubFunnelType(AccountUtils::CanLinkFacebook() && !AccountUtils::IsLinked("facebookId")
                                     ? BIVIPClubFunnelType::FB_CONNECT_NUDGE
                                     : BIVIPClubFunnelType::EMAIL_CONNECT_NUDGE);
        OnClick("Button Account Join", [this] {
            AEUtils::SendAE("client_click_fb_popup", {{"context_id", GetVIPClubFunnelContextID()}});
            SendVIPClubFunnel(BIVIPClubFunnelStep::FB_CONNECT_POPUP);
            Root().Send({"OnFacebookJoin"});
        });
        OnClick("Button Email Join", [this] {
            AEUtils::SendAE("client_click_email_popup", {{"context_id", GetVIPClubFunnelContextID()}});
            OpenPopup("Popup Account Email Join Scene");
        });
        OnClick("Button Question Mark", [this] { ShowMessage(GetGlobalText("POPUP_JOIN_REWARD_TEXT")); });
        OnEvent("Error", [this](const EventData& event) { ShowMessage(GetGlobalText(event.value.To<std::string>())); });
        OnEvent(EventSender::ON_CALLEE_CALLBACK, [this, couldLink = AccountUtils::CanLinkMore()] {
            couldLink && !AccountUtils::CanLinkMore() ? Close() : Refresh();
        });
        SendVIPClubFunnel(BIVIPClubFunnelStep::JOIN_VIP_CLUB_POPUP);
        Refresh();
    }
};
DESCRIBE(PopupAccountJoin, PopupView, FIELDS(isNudge), OPERATIONS(Refresh, OnTaken))

// Asks for the address, and then for the code that was mailed to it.
class PopupAccountEmailJoin : public PopupView {
    OBJECT(PopupAccountEmailJoin)

    Routine OnValidated(std::string refusalKey) {
        if (!refusalKey.empty()) {
            co_await ShowMessage(GetGlobalText(refusalKey));
            co_return;
        }
        Preferences::Current().SetText(VALIDATE_EMAIL, Read<std::string>("email"));
        co_await ShowPopup("Popup Account Email Join Code Scene");
        if (AccountUtils::IsEmailConnected()) Close();
    }

protected:
    void SetUp() override {
        SendVIPClubFunnel(BIVIPClubFunnelStep::EMAIL_CONNECT_POPUP);
        const Ref field = Find("Email").Get<CheckedField>();
        field->Guard(Find("Button Submit"));
        OnClick("Button Submit", [this, field] {
            Write("email", field->GetInput());
            Write("refusal", std::string());
            Root().Send({"OnSubmit"});
        });
    }
};
DESCRIBE(PopupAccountEmailJoin, PopupView, OPERATIONS(OnValidated))

class PopupAccountEmailJoinCode : public PopupView {
    OBJECT(PopupAccountEmailJoinCode)

    // With what the task ConnectEmail has found.
    Routine OnAnswer(std::string result, std::string errorMessage) {
        const bool isJoined = result == "OnNewJoin" || result == "OnSecondsValidate";
        const bool mayRetry = result == "OnRetry";
        if (!mayRetry) Preferences::Current().Remove(VALIDATE_EMAIL);
        if (isJoined) {
            SendVIPClubFunnel(BIVIPClubFunnelStep::EMAIL_CONNECT_DONE);
            ThirdPartyAnalyticsManager::SendEvent("email_connect");
        }
        if (result != "OnExistJoin")
            co_await ShowMessage(isJoined ? GetGlobalText("POPUP_JOIN_SUCCESS", {Read<int64_t>("earnCredit", 0)})
                                          : errorMessage);
        else if (co_await Confirm(AskToBecome(Read<Ref<Blackboard>>(OWNER))))
            co_await Ask(KorvaneClientAPI::SsoSwitchAccountEmail,
                         {.email = Read<std::string>("email"), .validationCode = Read<std::string>("code")},
                         {.apply = LogInAnew});
        if (!mayRetry) Close();
    }

protected:
    void SetUp() override {
        const std::string email = Preferences::Current().GetText(VALIDATE_EMAIL);
        Write("email", email);
        SetGlobalText("Text Top", "POPUP_DELETE_ACCOUNT_INPUT_CODE_SENT", AsLetters(email));
        const std::string domain = email.substr(email.rfind('@') + 1),
                          mailbox = BlackboardQueryUtils::GetEmailDomainUrl(domain);
        SetActive("Button Mailbox", mailbox != domain);
        OnClick("Button Mailbox", [mailbox] { NativeHelper::OpenUrl("https://" + mailbox); });
        SendVIPClubFunnel(BIVIPClubFunnelStep::EMAIL_CONNECT_VERIFICATION);
        const Ref field = Find("Code").Get<CheckedField>();
        field->Guard(Find("Button Submit"));
        OnClick("Button Submit", [this, field] {
            Write("code", field->GetInput());
            Root().Send({"OnSubmit"});
        });
    }
};
DESCRIBE(PopupAccountEmailJoinCode, PopupView, OPERATIONS(OnAnswer))

}

}
