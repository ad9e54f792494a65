/*
 * Gathers an application on the blackboard and sends "OnSubmit" once it passes the checks. The
 * choices, the picture and the typed fields are written under their own names, where the graph can
 * read them. Each choice also sends "OnChoose", and ShowTier turns the "tier" on the board into a
 * text. Thank ends the form with a message.
 */
#include "core/text/StringTableUtils.h"
#include "core/text/StringUtility.h"
#include "device/NativeHelper.h"
#include "state/rules/StatusMatch.h"
#include "views/PopupView.h"

namespace Korvane {

namespace {

// The form by which a VIP of another app applies for a tier. Its graph fills the lists, and sends it.
class StatusMatchPopup : public PopupView {
    OBJECT(StatusMatchPopup)

    void ShowTier() const {
        // A negative result means that there is no tier to promise, and the text is emptied.
        // Submit writes its complaints into the same text, so a later call here replaces them.
        const int tier = StatusMatch::GetGivenTier(Read<int>("tier"));
        SetText("Text Tier",
                tier < 0 ? "" : StringTableUtils::GetGlobalText("STATUSMATCH_APPLICATION_FORM_TIER", {tier}));
    }

    Routine Thank() {
        // The navigation menu reads this flag when it opens. It is cleared before the wait, so the
        // entry is withdrawn even while the message is still up.
        BlackboardUtils::GetOrCreateVariable<bool>("/showStatusMatchMenu").Set(false);
        co_await ShowMessage(StringTableUtils::GetGlobalText("STATUSMATCH_APPLICATION_FORM_SENT"));
        Close();
    }

protected:
    void SetUp() override {
        for (const char* const choice : {"Program", "App", "Status"})
            Find(choice).OnChange(Act<int>([this, choice](int index) { Choose(choice, index); }));
        OnClick("Button Proof", [this] {
            NativeHelper::GetImage(PROOF_SIDE, PROOF_SIDE, Act<const std::string&>(&StatusMatchPopup::TakeProof));
        });
        OnClick("Button Detail", [this] { OpenPopup("Popup Status Match Detail Scene"); });
        OnClick("Button Submit", &StatusMatchPopup::Submit);
    }

private:
    static constexpr int PROOF_SIDE = 1024;

    void Choose(std::string_view choice, int index) {
        Write(choice, index);
        // The apps and statuses belong to a program, so both lists go back to their first entry.
        // This comes before "OnChoose", whose listeners then find them reset.
        if (choice == "Program")
            for (const char* const dependent : {"App", "Status"}) Find(dependent).SetInt(0);
        Root().Send({"OnChoose"});
    }

    void TakeProof(const std::string& picture) {
        // An empty picture returns before anything is written, so a proof that was added earlier
        // stays valid.
        if (picture.empty()) {
            ShowMessage(StringTableUtils::GetGlobalText("STATUSMATCH_APPLICATION_FORM_NO_PICTURE"));
            return;
        }
        Write("proof", picture);
        SetGlobalText("Button Proof/Text", "STATUSMATCH_APPLICATION_FORM_PROOF_ADDED");
    }

    void Submit() {
        // Written before the checks, so the board holds what was typed even if the form is
        // refused.
        for (const char* const field : {"Email", "Id", "Other App", "Other Status"}) Write(field, Text(field));
        // Index 0 of the programs counts as no choice.
        if (Read<int>("Program") == 0 || !RegexUtilities::IsValidEmail(Text("Email")))
            return SetGlobalText("Text Tier", "STATUSMATCH_APPLICATION_FORM_INVALID");
        // One proof is enough, and the program and app decide which: if a picture is needed an
        // empty "Id" passes, otherwise the "Id" must be filled.
        const bool needsPicture = StatusMatch::NeedsPicture(Read<int>("Program"), Read<int>("App"));
        if (needsPicture && Read<std::string>("proof", "").empty())
            return SetGlobalText("Text Tier", "STATUSMATCH_APPLICATION_FORM_NEEDS_PICTURE");
        if (!needsPicture && Text("Id").empty())
            return SetGlobalText("Text Tier", "STATUSMATCH_APPLICATION_FORM_NEEDS_ID");
        // Turned off before the form is sent, so that a second tap doesn't send it twice.
        Find("Button Submit").SetBool(false);
        Root().Send({"OnSubmit"});
    }
};
DESCRIBE(StatusMatchPopup, PopupView, OPERATIONS(ShowTier, Thank))

}

}
