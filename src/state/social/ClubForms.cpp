/*
 * Supplies the club forms with their choices, input checks and texts, and brings a donation into
 * the records on show. The checks return string keys or a bool and change nothing. TakeDonation
 * copies the server's answer into the caller's records, while AddDonation raises the sum in the
 * player's own row of the member list.
 */
#include "state/social/ClubForms.h"

#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/StringTableUtils.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "state/rules/ClubUtils.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"

namespace Korvane::ClubForms {

using namespace BlackboardQueryUtils;
using StringTableUtils::GetGlobalText;

List<std::string> GetJoinTypeNames() {
    return {GetGlobalText("POPUP_CLUB_JOIN_TEXT_01"), GetGlobalText("POPUP_CLUB_JOIN_TEXT_02")};
}

List<std::string> GetSearchedJoinTypeNames() {
    List<std::string> names{GetGlobalText("POPUP_CLUB_JOIN_TEXT_00")};
    for (const std::string& name : GetJoinTypeNames()) names.push_back(name);
    return names;
}

List<int> GetClubLevels() {
    List<int> levels = List<int>::Empty();
    for (int level = 1; level <= ClubUtils::GetMaxLevel(); ++level) levels.push_back(level);
    return levels;
}

std::string FindFault(const std::string& name, const std::string& message, const std::string& symbol) {
    if (name.empty()) return "POPUP_CLUB_CREATE_ALERT_NAME";
    if (message.empty()) return "POPUP_CLUB_CREATE_ALERT_MESSAGE";
    if (symbol.empty()) return "POPUP_CLUB_CREATE_ALERT_SYMBOL";
    // The name passes only if the filter gives it back unchanged; the message and symbol are just
    // checked for being empty.
    return StringTable::BadWordFilter(name) == name ? "" : "POPUP_CLUB_CREATE_ALERT_BADWORD";
}

bool IsLongEnoughForSearch(const std::string& name) {
    // Bytes of the form 10xxxxxx continue a UTF-8 letter, so the count is of letters. "ab" passes
    // with two, a single four-byte letter passes by its size, and a single three-byte letter fails
    // both tests.
    return name.size() >= 4 || std::ranges::count_if(name, [](char byte) { return (byte & 0xc0) != 0x80; }) >= 2;
}

std::string GetAnswer(int question) {
    const std::string key = fmt::format("CLUB_FAQ_ANSWER_{}", question);
    if (question == 2) return GetGlobalText(key, {CREATION_COST()});
    if (question == 4) return GetGlobalText(key, {ClubUtils::GetMaxLevel()});
    return GetGlobalText(key);
}

int GetFirstDonation(int clubLevel, int givenToday) {
    const int64_t cost = ClubUtils::GetDonateUnitCost(clubLevel);
    const int most = ClubUtils::GetMaxDonateCount();
    // At a cost of 100, a most of 5, 2 given today and 250 coins, 5 would take 300, so the slider
    // begins at 4. If not even one more can be paid, the loop ends at givenToday and the slider
    // shows the most instead.
    int count = most;
    while (count > givenToday && GetMyCoin() < cost * (count - givenToday)) --count;
    return count > givenToday ? count : most;
}

void TakeDonation(const ClientModels::ClubDonateResponse& answer, Ref<Blackboard> club, Ref<Blackboard> mine,
                  Ref<Blackboard> page) {
    // The page may have moved to another club, so the records change only if the ids match. The
    // user sync below concerns the player and is taken either way.
    if (club && answer.clubInfo && ReadValue<int64_t>(club, "id") == answer.clubInfo->id) {
        ClientAPI2Blackboard::Serialize(club, answer.clubInfo);
        if (mine) ClientAPI2Blackboard::Serialize(mine, answer.myClubInfo);
        BlackboardUtils::SetOrCreateValue(page, "donationResetTimestamp", answer.donationResetTimestamp);
    }
    TakeUserSync(answer);
}

void AddDonation(const BlackboardList& members, int64_t coins) {
    Blackboard* const me = FindElement(members, "userId", GetMyUserId());
    BlackboardUtils::SetOrCreateValue(me, "donation", ReadValue<int64_t>(me, "donation") + coins);
}

}
