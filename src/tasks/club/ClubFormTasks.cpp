// The club's forms: founding, editing, searching and donating, and the answers to questions.

#include "app/errors/GlobalErrorHandler.h"
#include "tasks/club/ClubTask.h"

namespace Korvane::MetaTasks {

namespace {

// Fills the club's popups with their choices and limits, checks the form for a new club and works
// out donations. The limits come from StateValue paths, which are read by calling them. For
// donations, GetDonateInitValue places the slider, GetDonateInfoBB turns its position into units
// and coins, and UpdateMeDonateInfoBB adds the amount to the player's member entry. The first two
// must agree that the slider includes the donations already made today.
constexpr StateValue<List<int>> WATCHER_DAYS{"/values/club/WATCHER_DAYS"};
constexpr StateValue<List<int>> MIN_PLAYER_LEVELS{"/values/club/MIN_PLAYER_LEVEL"};
constexpr StateValue<int> LONGEST_MOTD{"/values/club/CLUB_MOTD_MAX_LENGTH"};
constexpr StateValue<bool> ALLOWS_RESTRICTION{"/values/misc/ENABLE_CLUB_RESTRICTION"};

// The order counts: the edit popup selects 0 for a public club and 1 for the rest.
List<Text> GetJoinTypeNames() {
    return {GetGlobalText("POPUP_CLUB_JOIN_TEXT_01"), GetGlobalText("POPUP_CLUB_JOIN_TEXT_02")};
}

// Returns the key of the first fault found, or an empty text if there is none, so an empty name is
// reported before an empty message.
Text FindFaultOfForm(const Text& name, const Text& message, const Text& symbol) {
    if (name.empty()) return "POPUP_CLUB_CREATE_ALERT_NAME";
    if (message.empty()) return "POPUP_CLUB_CREATE_ALERT_MESSAGE";
    if (symbol.empty()) return "POPUP_CLUB_CREATE_ALERT_SYMBOL";
    // The name passes only if the word filter gives it back unchanged.
    return StringTable::BadWordFilter(name) == name ? "" : "POPUP_CLUB_CREATE_ALERT_BADWORD";
}

ACTION(CheckCreateClubException, "Check Create Club Exception", Text clubName, Text message, Text symbol,
       Out<bool> isCreatable, Out<Text> alertMessage) {
    // alertMessage receives the key, not the translated text, and is emptied when the form is in
    // order.
    const Text fault = alertMessage = FindFaultOfForm(clubName, message, symbol);
    isCreatable = fault.empty();
    if (!fault.empty()) GlobalErrorHandler::OpenAlertPopup(fault);
    return fault.empty();
};

ACTION(GetClubCreatePopupInfoInfo, "Get Club Create Popup Info BB", Out<List<int>> watcherDayList,
       Out<List<Text>> clubJoinTypeList, Out<List<int>> requiredLevelList, Out<bool> enableClubRestriction,
       Out<int> defaultWatcherIndex, Out<int> clubNameMaxLength, Out<int> clubMessageMaxLegnth) {
    watcherDayList = WATCHER_DAYS();
    requiredLevelList = MIN_PLAYER_LEVELS();
    clubJoinTypeList = GetJoinTypeNames();
    enableClubRestriction = ALLOWS_RESTRICTION();
    defaultWatcherIndex = StateValue<int>{"/values/club/WATCHER_DEFAULT_INDEX"}();
    clubNameMaxLength = StateValue<int>{"/values/club/CLUB_NAME_MAX_LENGTH"}();
    clubMessageMaxLegnth = LONGEST_MOTD();
};

ACTION(GetClubEditPopupInfoBB, "Get Club Edit Info BB", At<Board> clubInfoValue, Out<List<int>> watcherDayList,
       Out<List<Text>> clubJoinTypeList, Out<List<int>> requiredLevelList, Out<bool> enableClubRestriction,
       Out<int> watcherIndex, Out<int> joinTypeIndex, Out<int> requiredLevelIndex, Out<int> clubMessageMaxLegnth) {
    const Board club = *clubInfoValue;
    // The list is filled and searched in one go, so the index fits the list that the popup shows:
    // with 7, 14, 30 and a stored 14 it is 1.
    watcherIndex = (watcherDayList = WATCHER_DAYS()).IndexOf(ReadValue<int>(club, "watcher"));
    requiredLevelIndex = (requiredLevelList = MIN_PLAYER_LEVELS()).IndexOf(ReadValue<int>(club, "minPlayerLevel"));
    clubJoinTypeList = GetJoinTypeNames();
    // Anything but PUBLIC, a missing join type included, selects the second name.
    joinTypeIndex = ReadValue(club, "joinType", ClubJoinType::UNKNOWN) == ClubJoinType::PUBLIC ? 0 : 1;
    enableClubRestriction = ALLOWS_RESTRICTION();
    clubMessageMaxLegnth = LONGEST_MOTD();
};

ACTION(GetClubSearchPopupInfoBB, "Get Club Search Popup Info BB", Out<List<int>> clubLevelList,
       Out<List<int>> clubRestrictionLevelList, Out<List<Text>> clubJoinTypeList, Out<int> clubMaxLevel,
       Out<bool> enableClubRestriction) {
    List<int> levels = List<int>::Empty();
    // Both ends belong to the list: a highest level of 3 gives 1, 2, 3.
    for (int level = 1; level <= ClubUtils::GetMaxLevel(); ++level) levels.push_back(level);
    // Searching has one more choice in front, so the indexes of the other names are one higher
    // than in the edit popup.
    List<Text> joinTypes{GetGlobalText("POPUP_CLUB_JOIN_TEXT_00")};
    for (const Text& name : GetJoinTypeNames()) joinTypes.push_back(name);
    clubMaxLevel = ClubUtils::GetMaxLevel();
    clubLevelList = levels;
    clubRestrictionLevelList = MIN_PLAYER_LEVELS();
    clubJoinTypeList = joinTypes;
    enableClubRestriction = ALLOWS_RESTRICTION();
};

ACTION(GetClubJoinListInfoBB, "Get Club Join List Info BB", Out<int> invitedClubCount) {
    invitedClubCount = static_cast<int>(ReadValue<BlackboardList>(self.board, "invitedClubList").size());
};

ACTION(GetClubFAQAnswerText, "Get Club FAQ Answer Text", int index, Out<Text> saveText) {
    // The index is part of the key. Answers 2 and 4 have a value filled in, the founding cost and
    // the highest level, so reordering the questions means changing the tests below too.
    const Text key = fmt::format("CLUB_FAQ_ANSWER_{}", index);
    if (index == 2) saveText = GetGlobalText(key, {StateValue<int64_t>{"/values/club/CREATION_COST"}()});
    else if (index == 4) saveText = GetGlobalText(key, {ClubUtils::GetMaxLevel()});
    else saveText = GetGlobalText(key);
};

// The slider counts today's donations, with those that are to come. It begins at the most that the player can pay.
ACTION(GetDonateInitValue, "{2} = Get Donate Init Value", Board clubInfo, int dailyDonationCount,
       Out<int> saveDonateValue) {
    if (!clubInfo) return;
    const int64_t cost = ClubUtils::GetDonateUnitCost(ReadValue<int>(clubInfo, "level"));
    const int most = ClubUtils::GetMaxDonateCount();
    // Counts down until the donations beyond today's can be paid. With a most of 10, 2 made today,
    // a cost of 100 and 550 coins, 8 would need 600, so it stops at 7, which needs 500.
    int count = most;
    while (count > dailyDonationCount && GetMyCoin() < cost * (count - dailyDonationCount)) --count;
    // If not even one more can be paid, the slider goes to the most instead; GetDonateInfoBB then
    // keeps the button off.
    saveDonateValue = count > dailyDonationCount ? count : most;
};

ACTION(GetDonateInfoBB, "Get Donate Info BB", Board clubMemberInfoBB, Board clubInfo, float currentDonateValue,
       int dailyDonationCount, int64_t meCoins, ElementRef donateButtonElement, Out<Text> saveDonateCoinText,
       Out<int64_t> saveDonateCoin, Out<int> saveDonateLevel) {
    struct Slider {
        // Kept between runs of the task. It starts below any slider position, so the first run
        // always counts as a change.
        float value = -1;
    };
    // Only a moved slider is worked out anew. Without member info the position is not stored
    // either, so the first run that has it still does the work.
    if (!clubMemberInfoBB || std::exchange(self.Kept<Slider>().value, currentDonateValue) == currentDonateValue) return;
    // The fraction is cut off and today's donations are taken away: 7.0 with 2 made today gives 5
    // units.
    const int units = saveDonateLevel = static_cast<int>(currentDonateValue) - dailyDonationCount;
    const int64_t coins = saveDonateCoin = ClubUtils::GetDonateUnitCost(ReadValue<int>(clubInfo, "level")) * units;
    saveDonateCoinText = GetGlobalText("POPUP_CLUB_DONATE_COIN_TEXT", {coins});
    // The button needs at least one unit and enough coins for all of them.
    Element(donateButtonElement).SetBool(units > 0 && meCoins >= coins);
};

ACTION(UpdateMeDonateInfoBB, "Update Me Donate Info BB", At<BlackboardList> valueA, int64_t donateValue) {
    Blackboard* const me = FindElement(valueA.Or({}), "userId", GetMyUserId());
    // Adds to what the entry holds, 300 and 200 giving 500, so it must run once per donation.
    BlackboardUtils::SetOrCreateValue(me, "donation", ReadValue<int64_t>(me, "donation") + donateValue);
};

}

}
