/*
 * Works out what the status match form shows for the program and app picked in it, which tier a
 * picked status is worth, and which texts tell the outcome. The form and the tier share one lookup
 * of the picked list place, so they agree on what counts as a known program. The outcome depends
 * instead on the state at /statusMatchResult. Where an input has no match, some Out parameters
 * keep their earlier value.
 */
#include "state/PlayerRecord.h"
#include "state/rules/StatusMatch.h"
#include "tasks/MetaTask.h"
#include "wire/enums/Session.h"

// A player who has a status in another firm's app applies for the tier that matches it here.
namespace Korvane::MetaTasks {

namespace {

using StatusMatch::VIP_PROGRAM_COUNT, StatusMatch::VIP_PROGRAMS, StatusMatch::VipProgram;

// Apps with a higher number share the caution of app 9: number 12 is cut down to 9 before its name
// goes into the key.
constexpr int LAST_APP_WITH_OWN_CAUTION = 9;

// By its place in the form's list, whose first entry asks for a choice and whose last is any other program.
const VipProgram* FindVipProgram(int index) {
    // Place 1 gives VIP_PROGRAMS[0]. Null stands for place 0 as well as for places outside the
    // known programs, and the form tells these apart by the index.
    return index >= 1 && index <= VIP_PROGRAM_COUNT ? &VIP_PROGRAMS[index - 1] : nullptr;
}

Text GetFormText(const Text& key) { return GetGlobalText("STATUSMATCH_APPLICATION_FORM_" + key); }

template <class E>
List<Text> GetFormTexts(const Text& key, int first, int count) {
    auto texts = List<Text>::Empty();
    // The enum's values for one program must be consecutive: first 4 and count 3 give the texts of
    // values 4, 5 and 6.
    for (int i = first; i < first + count; ++i) texts.push_back(GetFormText(key + '_' + NameOf(E(i))));
    return texts;
}

}

ACTION(GetStatusMatchApplicationBB, "Get StatusMatch Application BB", int vipProgramIndex, int vipAppIndex,
       [[maybe_unused]] int vipStatusIndex, Out<List<Text>> vipProgramTextList, Out<List<Text>> vipAppTextList,
       Out<List<Text>> vipStatusTextList, Out<bool> vipAppInputBool, Out<bool> vipStatusInputBool,
       Out<bool> vipAppDropdownBool, Out<bool> vipStatusDropdownBool, Out<bool> vipAppDropdownInteractiveBool,
       Out<bool> vipStatusDropdownInteractiveBool, Out<Text> vipIdText, Out<Text> vipTipText,
       Out<Text> vipCautionText) {
    List<Text> programs{GetFormText("SELECT_VIP_PROGRAM_TEXT")};
    // Starting at 1 after the prompt puts the text of program n at place n, which is the index
    // that FindVipProgram expects back.
    for (const Text& text : GetFormTexts<StatusMatchVipProgram>("SELECT_VIP_PROGRAM_TEXT", 1, VIP_PROGRAM_COUNT))
        programs.push_back(text);
    programs.push_back(GetFormText("SELECT_VIP_PROGRAM_TEXT_OTHER"));
    vipProgramTextList = programs;

    const VipProgram* const program = FindVipProgram(vipProgramIndex);
    // An index other than 0 without a program counts as the last entry, so the player types app
    // and status instead of using the dropdowns. At 0 the dropdowns show but can't be used.
    const bool isChosen = vipProgramIndex != 0, isOther = isChosen && !program;
    vipAppInputBool = vipStatusInputBool = isOther;
    vipAppDropdownBool = vipStatusDropdownBool = !isOther;
    vipAppDropdownInteractiveBool = vipStatusDropdownInteractiveBool = isChosen;

    const auto help = [&](const Text& id, const Text& tip, const Text& caution) {
        vipIdText = GetFormText("SELECT_VIP_ID_TEXT" + id);
        vipTipText = GetFormText("SELECT_VIP_TIP_TEXT" + tip);
        vipCautionText = GetFormText("ATTENTION_TEXT" + caution);
    };
    if (!program) {
        vipAppTextList = isOther ? List<Text>::Empty() : List<Text>{GetFormText("SELECT_VIP_APP_TEXT")};
        vipStatusTextList = isOther ? List<Text>::Empty() : List<Text>{GetFormText("SELECT_VIP_STATUS_TEXT")};
        return help("", isOther ? "_OTHER" : "", isOther ? "_OTHER" : "");
    }
    vipAppTextList = GetFormTexts<StatusMatchVipProgramApp>("SELECT_VIP_APP_TEXT", program->firstApp, program->apps);
    vipStatusTextList = GetFormTexts<StatusMatchVipProgramStatus>("SELECT_VIP_STATUS_TEXT", program->firstStatus,
                                                                  static_cast<int>(program->tiers.size()));
    // The lists are already set by now, but id, tip and caution keep their earlier texts until an
    // app of this program is picked.
    if (vipAppIndex < 0 || vipAppIndex >= program->apps) return;
    const int app = program->firstApp + vipAppIndex;
    help(app == StatusMatch::APP_WITHOUT_ID ? "_NOT_REQUIRED" : "", '_' + NameOf(StatusMatchVipProgramApp(app)),
         '_' + NameOf(StatusMatchVipProgramApp(std::min(app, LAST_APP_WITH_OWN_CAUTION))));
};

ACTION(GetTierByOtherProgram, "Get Tier by Other Program Status", int vipProgramIndex, int vipStatusIndex,
       Out<int> calculatedTier) {
    const VipProgram* const program = FindVipProgram(vipProgramIndex);
    const bool isKnown = program && vipStatusIndex >= 0 && vipStatusIndex < std::ssize(program->tiers);
    calculatedTier = isKnown ? program->tiers[vipStatusIndex] : -1;
};

ACTION(GetStatusMatchResultBB, "Get StatusMatch Result BB", Out<Text> titleText, Out<Text> contentText,
       Out<Text> buttonText) {
    using enum StatusMatchResult;
    const StatusMatchResult result = StateValue<StatusMatchResult>{"/statusMatchResult"}();
    if (result != PASS && result != FAIL && result != FAIL_ID && result != FAIL_IMAGE) return;
    // Title and button know just pass or fail, while the content has a text for each kind of
    // failure: FAIL_ID takes the FAIL title but the FAIL_ID content.
    const Text key = "STATUSMATCH_RESULT_POPUP_", outcome = result == PASS ? "PASS" : "FAIL";
    titleText = GetGlobalText(key + outcome + "_TITLE_TEXT");
    contentText = GetGlobalText(key + NameOf(result) + "_CONTENT_TEXT", {GetMyTier()});
    buttonText = GetGlobalText(key + outcome + "_BUTTON_TEXT");
};

}
