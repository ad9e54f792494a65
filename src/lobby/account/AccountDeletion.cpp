#include "lobby/account/AccountDeletion.h"

#include "analytics/BiEventUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "engine/text/Utf8.h"
#include "lobby/account/CheckedField.h"
#include "net/KorvaneClientAPI.h"
#include "state/rules/TimeUtils.h"
#include "views/PopupView.h"
#include "wire/messages/Account.h"
#include "wire/messages/Session.h"

namespace Korvane {

namespace {

// Closes with an answer when the player goes on, and without one when he cancels. Each reports to the funnel.
class AccountDeleteStep : public PopupView {
    OBJECT(AccountDeleteStep)

    int nthStep = 0;
    std::string step;

    void OnCancel() { Leave("cancel", {}); }

protected:
    void SetUp() override {
        for (const char* const button : {"Button Cancel", "Button Close"})
            OnClick(button, &AccountDeleteStep::OnCancel);
        Report("enter");
    }
    void Continue(const Value& answer = true) { Leave("continue", answer); }

private:
    void Leave(const char* action, const Value& answer) {
        if (IsClosed()) return;
        Report(action);
        CloseWith(answer);
    }
    void Report(const char* action) const {
        AEUtils::SendAE("client_account_deletion_funnel", {{"nth_step", nthStep},
                                                           {"step", step},
                                                           {"action_type", action},
                                                           {"context_id", Read<std::string>("contextId", "")}});
    }
};
DESCRIBE(AccountDeleteStep, PopupView, FIELDS(nthStep, step), OPERATIONS(OnCancel))

// The first step, and without "isInfo" the last.
class PopupAccountDeleteConfirm : public AccountDeleteStep {
    OBJECT(PopupAccountDeleteConfirm)

    void OnNext() { Continue(); }

protected:
    void SetUp() override {
        const bool isInfo = Read<bool>("isInfo", true);
        nthStep = isInfo ? 0 : 3;
        step = isInfo ? "delete_information" : "final_confirmation";
        SetGlobalText("Title Area/Text",
                      isInfo ? "POPUP_DELETE_ACCOUNT_INFO_TITLE" : "POPUP_DELETE_ACCOUNT_CONFIRM_TITLE");
        SetGlobalText("Delete Info Text",
                      isInfo ? "POPUP_DELETE_ACCOUNT_INFO_INFO" : "POPUP_DELETE_ACCOUNT_CONFIRM_INFO");
        OnClick("Button Delete", &PopupAccountDeleteConfirm::OnNext);
        AccountDeleteStep::SetUp();
    }
};
DESCRIBE(PopupAccountDeleteConfirm, AccountDeleteStep, OPERATIONS(OnNext))

// Answers with the address.
class PopupAccountDeleteVerification : public AccountDeleteStep {
    OBJECT(PopupAccountDeleteVerification)

    void OnNext() { Continue(Find("Email").Get<CheckedField>()->GetInput()); }

protected:
    void SetUp() override {
        Find("Email").Get<CheckedField>()->Guard(Find("Button Submit"));
        OnClick("Button Submit", &PopupAccountDeleteVerification::OnNext);
        AccountDeleteStep::SetUp();
    }
};
DESCRIBE(PopupAccountDeleteVerification, AccountDeleteStep, OPERATIONS(OnNext))

// The server has told which code it has mailed. That stays in this popup alone.
class PopupAccountDeleteInputCode : public AccountDeleteStep {
    OBJECT(PopupAccountDeleteInputCode)

    void OnDelete() {
        const std::string code = Find("Code").Get<CheckedField>()->GetInput();
        if (ToUpper(code) == ToUpper(Read<std::string>("verificationCode"))) Continue();
        else ShowMessage(StringTableUtils::GetGlobalText("POPUP_DELETE_ACCOUNT_INPUT_CODE_FAILED"));
    }

protected:
    void SetUp() override {
        SetGlobalText("Text Top", "POPUP_DELETE_ACCOUNT_INPUT_CODE_SENT", AsLetters(Read<std::string>("email")));
        Find("Code").Get<CheckedField>()->Guard(Find("Button Delete"));
        OnClick("Button Delete", &PopupAccountDeleteInputCode::OnDelete);
        AccountDeleteStep::SetUp();
    }
};
DESCRIBE(PopupAccountDeleteInputCode, AccountDeleteStep, OPERATIONS(OnDelete))

class PopupAccountDeleteRequested : public PopupView {
    OBJECT(PopupAccountDeleteRequested)
};
DESCRIBE(PopupAccountDeleteRequested, PopupView)

// For who logs in while his account waits to be removed: playing on withdraws the request.
class PopupAccountDeleteWelcome : public PopupView {
    OBJECT(PopupAccountDeleteWelcome)

    Routine OnContinue() {
        if (std::exchange(isContinue, true)) co_return;
        std::string actionType = Read<std::string>("/actionType", "");
        if (actionType.empty()) actionType = "device_login";
        const auto answer = co_await Ask(KorvaneClientAPI::RequestDeleteAccountWithdraw, {.actionType = actionType},
                                         {.unlisted = Unlisted::Tell});
        isContinue = false;
        if (!answer) co_return;
        if (ApplicationSettings::LogTest()) Log::Info("RequestDeleteAccountWithdraw called. actionType:{}", actionType);
        BlackboardUtils::GetOrCreateVariable<bool>("/accountRemovalInfo/accountRemovalRequested").Set(false);
        Close();
    }

protected:
    void SetUp() override {
        const int days = TimeUtils::SecondsToDays(Read<int>("/accountRemovalInfo/removalRemainingSec", 0));
        SetGlobalText("Delete Account Welcome Back Text", "POPUP_DELETE_ACCOUNT_WELCOME_BACK_INFO", std::max(days, 1));
        OnClick("Button Continue", &PopupAccountDeleteWelcome::OnContinue);
    }
    void OnBack() override { OnContinue(); }

private:
    bool isContinue = false;
};
DESCRIBE(PopupAccountDeleteWelcome, PopupView, OPERATIONS(OnContinue))

void TellOfFailedRemoval(const KorvaneHTTPError& error) {
    const bool isOtherAddress = error.errorCode == ClientModels::Error::INVALID_PARAM_FORMAT_ERROR;
    if (!GlobalErrorHandler::IsOfSession(error.errorCode))
        GlobalErrorHandler::OpenAlertPopup(isOtherAddress ? "POPUP_DELETE_ACCOUNT_OTHER_EMAIL"
                                                          : "POPUP_DELETE_ACCOUNT_FAILED");
}

}

Routine DeleteAccount(Ref<SceneObject> caller) {
    const std::string contextId = BiEventUtils::GenerateContextID();
    const auto show = [&](const char* scene, PopupValues values = {}) {
        values.emplace_back("contextId", contextId);
        return PopupView::AnswerOf(MetaPopupUtils::OpenPopup(scene, caller, values));
    };

    if ((co_await show("Popup Delete Account Info Scene", {{"isInfo", true}})).IsNone()) co_return;
    const Value email = co_await show("Popup Delete Account Verification Email Scene");
    if (email.IsNone()) co_return;
    const auto mailed =
        co_await Ask(KorvaneClientAPI::RequestDeleteAccountSendVerificationCode, {.email = email.To<std::string>()},
                     {.refusals = {{ClientModels::Error::INVALID_PARAM_FORMAT_ERROR}}, .unlisted = Unlisted::GoOn});
    if (!mailed) co_return TellOfFailedRemoval(mailed.error);

    const PopupValues proof{{"email", email}, {"verificationCode", mailed->verificationCode}};
    if ((co_await show("Popup Delete Account Verification Email Code Scene", proof)).IsNone()) co_return;
    if ((co_await show("Popup Delete Account Info Scene", {{"isInfo", false}})).IsNone()) co_return;
    const auto requested =
        co_await Ask(KorvaneClientAPI::RequestDeleteAccountRequest, {}, {.unlisted = Unlisted::GoOn});
    if (!requested) co_return TellOfFailedRemoval(requested.error);
    MetaPopupUtils::OpenPopup("Popup Delete Account Removal Requested Scene", caller);
}

}
