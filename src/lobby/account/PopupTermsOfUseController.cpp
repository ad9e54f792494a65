/*
 * Shows the terms of use in one of two wordings and reports when the popup opens and when it
 * closes. SetUp keeps the type and the finished message in members, because both reports send them
 * and the second comes long after the texts were set.
 */
#include "analytics/AEUtils.h"
#include "core/text/StringTableUtils.h"
#include "views/PopupView.h"
#include "wire/enums/Account.h"

namespace Korvane {

namespace {

// The only way out is to agree. Who has opened it tells the server.
class PopupTermsOfUseController : public PopupView {
    OBJECT(PopupTermsOfUseController)

protected:
    void SetUp() override {
        using ClientModels::TermsOfUseType;
        // Without a value on the board the player counts as new. Whatever isn't OLD_USER gets the
        // A texts.
        termsOfUseType = Read<TermsOfUseType>("/termsOfUseType", TermsOfUseType::NEW_USER);
        const bool isNew = termsOfUseType != TermsOfUseType::OLD_USER;
        touMessage = StringTableUtils::GetGlobalText(
            isNew ? "POPUP_TERMS_OF_USE_TEXT_A" : "POPUP_TERMS_OF_USE_TEXT_B",
            {Read<std::string>("/policyUrl", ""), Read<std::string>("/termsOfUseUrl", "")});
        SetGlobalText("Title Area/Text", isNew ? "POPUP_TERMS_OF_USE_TITLE_A" : "POPUP_TERMS_OF_USE_TITLE_B");
        SetText("Text Terms", touMessage);
        SetGlobalText("Button Agree/Text", isNew ? "POPUP_TERMS_OF_USE_OK_BUTTON_A" : "POPUP_TERMS_OF_USE_OK_BUTTON_B");
        OnClick("Button Agree", &PopupView::Close);
        BI_TOU("trigger");
    }
    // Nobody agrees by the back button.
    void OnBack() override {}
    // Closing counts as agreeing, so another way to close this popup would be reported as consent
    // too.
    void OnClose() override { BI_TOU("agree"); }

private:
    void BI_TOU(const char* type) const {
        // Without a version there is nothing to tie the consent to, so no report is sent. The
        // popup itself works as usual.
        const auto version = BlackboardUtils::FindVariable<int>("/values/misc/TERMS_OF_USE_VERSION");
        if (!version) return;
        AEUtils::SendAE("client_terms_of_use_popup", {{"context_id", GetContextId()},
                                                      {"terms_of_use_type", static_cast<int>(termsOfUseType)},
                                                      {"type", type},
                                                      {"version", *version},
                                                      {"message", touMessage}});
    }

    ClientModels::TermsOfUseType termsOfUseType{};
    std::string touMessage;
};
DESCRIBE(PopupTermsOfUseController, PopupView)

}

}
