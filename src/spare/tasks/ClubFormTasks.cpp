// The club's forms: founding, editing, searching and donating, and the answers to questions.

#include "app/errors/GlobalErrorHandler.h"
#include "state/social/ClubForms.h"
#include "tasks/club/ClubTask.h"

namespace Korvane::MetaTasks {

namespace {

using namespace ClubForms;

ACTION(CheckCreateClubException, "Check Create Club Exception", Text clubName, Text message, Text symbol,
       Out<bool> isCreatable, Out<Text> alertMessage) {
    // An empty text means that no fault was found. The same text serves as output, popup message
    // and result.
    const Text fault = alertMessage = FindFault(clubName, message, symbol);
    isCreatable = fault.empty();
    if (!fault.empty()) GlobalErrorHandler::OpenAlertPopup(fault);
    // The action's own result, so a graph can branch on it without reading isCreatable.
    return fault.empty();
};

// These lists come from the same sources as in the edit popup below, so both offer the same
// choices.
ACTION(GetClubCreatePopupInfoInfo, "Get Club Create Popup Info BB", Out<List<int>> watcherDayList,
       Out<List<Text>> clubJoinTypeList, Out<List<int>> requiredLevelList, Out<bool> enableClubRestriction,
       Out<int> defaultWatcherIndex, Out<int> clubNameMaxLength, Out<int> clubMessageMaxLegnth) {
    watcherDayList = WATCHER_DAYS();
    requiredLevelList = MIN_PLAYER_LEVELS();
    clubJoinTypeList = GetJoinTypeNames();
    enableClubRestriction = ALLOWS_RESTRICTION();
    defaultWatcherIndex = DEFAULT_WATCHER();
    clubNameMaxLength = LONGEST_NAME();
    clubMessageMaxLegnth = LONGEST_MESSAGE();
};

ACTION(GetClubEditPopupInfoBB, "Get Club Edit Info BB", At<Board> clubInfoValue, Out<List<int>> watcherDayList,
       Out<List<Text>> clubJoinTypeList, Out<List<int>> requiredLevelList, Out<bool> enableClubRestriction,
       Out<int> watcherIndex, Out<int> joinTypeIndex, Out<int> requiredLevelIndex, Out<int> clubMessageMaxLegnth) {
    // The club must be there, as the path is dereferenced without a fallback.
    const Board club = *clubInfoValue;
    // The index is looked up in the very list that goes out, so the two can't disagree. The
    // required level below works the same way.
    watcherIndex = (watcherDayList = WATCHER_DAYS()).IndexOf(ReadValue<int>(club, "watcher"));
    requiredLevelIndex = (requiredLevelList = MIN_PLAYER_LEVELS()).IndexOf(ReadValue<int>(club, "minPlayerLevel"));
    clubJoinTypeList = GetJoinTypeNames();
    // Every type other than PUBLIC, a missing one included, selects index 1. This relies on the
    // order of GetJoinTypeNames.
    joinTypeIndex = ReadValue(club, "joinType", ClubJoinType::UNKNOWN) == ClubJoinType::PUBLIC ? 0 : 1;
    enableClubRestriction = ALLOWS_RESTRICTION();
    clubMessageMaxLegnth = LONGEST_MESSAGE();
};

ACTION(GetClubSearchPopupInfoBB, "Get Club Search Popup Info BB", Out<List<int>> clubLevelList,
       Out<List<int>> clubRestrictionLevelList, Out<List<Text>> clubJoinTypeList, Out<int> clubMaxLevel,
       Out<bool> enableClubRestriction) {
    clubMaxLevel = ClubUtils::GetMaxLevel();
    clubLevelList = GetClubLevels();
    clubRestrictionLevelList = MIN_PLAYER_LEVELS();
    // Searching has its own list of join types, so indices of the edit popup don't carry over.
    clubJoinTypeList = GetSearchedJoinTypeNames();
    enableClubRestriction = ALLOWS_RESTRICTION();
};

ACTION(GetClubJoinListInfoBB, "Get Club Join List Info BB", Out<int> invitedClubCount) {
    // Counts the list in the task's own blackboard, as the action takes no input.
    invitedClubCount = static_cast<int>(ReadValue<BlackboardList>(self.board, "invitedClubList").size());
};

ACTION(GetClubFAQAnswerText, "Get Club FAQ Answer Text", int index, Out<Text> saveText) {
    saveText = GetAnswer(index);
};

ACTION(GetDonateInitValue, "{2} = Get Donate Init Value", Board clubInfo, int dailyDonationCount,
       Out<int> saveDonateValue) {
    // Without a club the output keeps its value.
    if (clubInfo) saveDonateValue = GetFirstDonation(ReadValue<int>(clubInfo, "level"), dailyDonationCount);
};

ACTION(GetDonateInfoBB, "Get Donate Info BB", Board clubMemberInfoBB, Board clubInfo, float currentDonateValue,
       int dailyDonationCount, int64_t meCoins, ElementRef donateButtonElement, Out<Text> saveDonateCoinText,
       Out<int64_t> saveDonateCoin, Out<int> saveDonateLevel) {
    // Kept between runs to remember the last slider value. It starts at -1 so that a first value
    // of 0 still counts as a change.
    struct Slider {
        float value = -1;
    };
    // Stores the new value while comparing the old one, and stops if the slider hasn't moved. A
    // missing member is tested first, so the value isn't stored then and the next run can still
    // use it.
    if (!clubMemberInfoBB || std::exchange(self.Kept<Slider>().value, currentDonateValue) == currentDonateValue) return;
    // The slider includes what was given today: at 5 with 2 donated, 3 units are left to pay. At a
    // unit cost of 100 that makes 300 coins.
    const int units = saveDonateLevel = static_cast<int>(currentDonateValue) - dailyDonationCount;
    const int64_t coins = saveDonateCoin = ClubUtils::GetDonateUnitCost(ReadValue<int>(clubInfo, "level")) * units;
    saveDonateCoinText = GetGlobalText("POPUP_CLUB_DONATE_COIN_TEXT", {coins});
    // The button needs at least one new unit and enough coins; exactly enough will do.
    Element(donateButtonElement).SetBool(units > 0 && meCoins >= coins);
};

ACTION(UpdateMeDonateInfoBB, "Update Me Donate Info BB", At<BlackboardList> valueA, int64_t donateValue) {
    // With nothing at the path, an empty list is passed.
    AddDonation(valueA.Or({}), donateValue);
};

}

}
