/*
 * Lets the player choose with a slider how many units to donate today, shows the price and sends
 * the donation. Show compares today's count with the daily limit and offers either the slider or a
 * countdown to the reset. The slider stands for the day's total, so what was already given is
 * subtracted before the price is worked out. After the answer the shared club records are brought
 * up to date and the popup closes.
 */
#include "app/requests/ClubRequests.h"
#include "engine/ui/control/Slider.h"
#include "net/KorvaneClientAPI.h"
#include "state/PlayerRecord.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/ClubForms.h"
#include "views/PopupView.h"
#include "views/timers/EventTags.h"
#include "wire/messages/Club.h"

namespace Korvane {

// Gives coins to the club of its "clubInfoResponse", a few units a day. Closes with true when it has.
class PopupClubDonateController : public PopupView {
    OBJECT(PopupClubDonateController)

    void OnSlide(float units) {
        // With 2 given and the slider at 5, donations is 3. At a unit cost of 100 that makes 300
        // coins, while the count text shows 5.
        donations = static_cast<int>(units) - given;
        coins = ClubUtils::GetDonateUnitCost(Read<int>("clubInfoResponse/clubInfo/level")) * donations;
        Find("Choice/Button Donate").SetBool(donations > 0 && BlackboardQueryUtils::GetMyCoin() >= coins);
        SetGlobalText("Choice/Text Coins", "POPUP_CLUB_DONATE_COIN_TEXT", coins);
        SetGlobalText("Choice/Text Count", "POPUP_CLUB_DONATE_COUNT", static_cast<int>(units),
                      ClubUtils::GetMaxDonateCount());
    }

protected:
    void SetUp() override {
        OnClick("Choice/Button Donate", &PopupClubDonateController::Donate);
        FollowChanges([this] {
            // Show puts the slider back to its start, so it runs only when the count has really
            // changed and not on every change. Passing the reset time counts as well, since
            // GetGiven then falls to 0.
            if (GetGiven() != given) Show();
        });
        Show();
    }

private:
    // Those of today.
    int GetGiven() const {
        // After the reset time the record may still hold the old count, so it is read as 0.
        const bool isToday = TimeUtils::GetTimeStamp() < Read<int64_t>("clubInfoResponse/donationResetTimestamp");
        return isToday ? Read<int>("clubInfoResponse/myClubInfo/dailyDonationCount") : 0;
    }

    void Show() {
        // Set before OfferChoice, because the slider's lower end and the subtraction in OnSlide
        // both rest on it.
        given = GetGiven();
        const bool hasMore = given < ClubUtils::GetMaxDonateCount();
        SetActive("Choice", hasMore);
        SetActive("Done", !hasMore);
        if (hasMore) return OfferChoice();
        MetaContextElementUtils::SetCommonRemainingTimer(
            Find("Done/Remaining Timer"), CountdownTo(Read<int64_t>("clubInfoResponse/donationResetTimestamp")));
    }

    void OfferChoice() {
        const int start = ClubForms::GetFirstDonation(Read<int>("clubInfoResponse/clubInfo/level"), given);
        Slider& slider = *Find("Choice/Slider").Get<Slider>();
        slider.min = static_cast<float>(given);
        slider.max = static_cast<float>(ClubUtils::GetMaxDonateCount());
        // Set quietly and followed by one direct call, so price, texts and button are worked out
        // from the value the slider really holds.
        slider.SetQuietly(static_cast<float>(start));
        OnSlide(slider.GetValue());
    }

    Routine Donate() {
        const auto page = Read<Ref<Blackboard>>("clubInfoResponse");
        const auto club = Read<Ref<Blackboard>>("clubInfoResponse/clubInfo");
        // The records are captured by value, so applying the answer does not read them from the
        // popup again.
        const auto take = [=, mine = Read<Ref<Blackboard>>("clubInfoResponse/myClubInfo")](const auto& answer) {
            ClubForms::TakeDonation(answer, club, mine, page);
        };
        // Kept apart from coins, which OnSlide may overwrite if a change redraws the popup during
        // the wait.
        const int64_t paid = coins;
        const auto answer =
            co_await Ask(KorvaneClientAPI::DonateClub,
                         {.clubId = BlackboardQueryUtils::ReadValue<int64_t>(club, "id"), .donateLevel = donations},
                         {.refusals = ClubRequests::DONATING, .apply = take});
        if (answer) ClubForms::AddDonation(Read<BlackboardList>("clubInfoResponse/clubMemberList", {}), paid);
        else if (answer.error.errorCode == ClientModels::Error::CLUB_REACHED_MAX_LEVEL_ERROR)
            BlackboardUtils::SetOrCreateValue(club, "level", ClubUtils::GetMaxLevel());
        // Also reached after a refusal, so the club screen reads the club again in both cases.
        CloseWith(true);
    }

    int given = 0;
    int donations = 0;  // that are to come, and what they cost
    int64_t coins = 0;
};
DESCRIBE(PopupClubDonateController, PopupView, OPERATIONS(OnSlide))

}
