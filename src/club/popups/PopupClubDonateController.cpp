#include "engine/ui/control/Slider.h"
#include "state/PlayerRecord.h"
#include "state/rules/ClubUtils.h"
#include "views/Performing.h"
#include "views/PopupView.h"
#include "views/timers/EventTags.h"

namespace Korvane {

// Gives coins to the club of its "clubInfoResponse", a few units a day. Closes with true when it has.
class PopupClubDonateController : public PopupView {
    OBJECT(PopupClubDonateController)

    void OnSlide(float units) {
        Perform(*this, "GetDonateInfoBB",
                {{"clubMemberInfoBB", Read<Ref<Blackboard>>("clubMemberInfo")},
                 {"currentDonateValue", units},
                 {"meCoins", BlackboardQueryUtils::GetMyCoin()},
                 {"donateButtonElement", Ref<ContextElement>(Find("Choice/Button Donate"))}});
        SetText("Choice/Text Coins", Read<std::string>("saveDonateCoinText"));
        SetGlobalText("Choice/Text Count", "POPUP_CLUB_DONATE_COUNT", static_cast<int>(units),
                      ClubUtils::GetMaxDonateCount());
    }

protected:
    void SetUp() override {
        const int given = Read<int>("clubInfoResponse/myClubInfo/dailyDonationCount");
        const bool hasMore = given < ClubUtils::GetMaxDonateCount();
        Write("clubInfo", Read<Ref<Blackboard>>("clubInfoResponse/clubInfo"));
        Write("clubMemberInfo", Read<Ref<Blackboard>>("clubInfoResponse/myClubInfo"));
        Write("dailyDonationCount", given);
        SetActive("Choice", hasMore);
        SetActive("Done", !hasMore);
        if (hasMore) return OfferChoice(given);
        MetaContextElementUtils::SetCommonRemainingTimer(
            *static_cast<ContextElement*>(Find("Done/Remaining Timer")),
            CountdownTo(Read<int64_t>("clubInfoResponse/donationResetTimestamp")));
    }

private:
    void OfferChoice(int given) {
        Perform(*this, "GetDonateInitValue");
        Slider& slider = *Find("Choice/Slider").Get<Slider>();
        slider.min = static_cast<float>(given);
        slider.max = static_cast<float>(ClubUtils::GetMaxDonateCount());
        slider.SetQuietly(static_cast<float>(Read<int>("saveDonateValue")));
        OnSlide(slider.GetValue());
        OnClick("Choice/Button Donate", &PopupClubDonateController::Donate);
    }

    Routine Donate() {
        co_await Request(this, "DonateClub", {{"donateLevel", Read<int>("saveDonateLevel")}});
        if (Read<int>("clubMemberInfo/dailyDonationCount") != Read<int>("dailyDonationCount"))
            Perform(*this, "UpdateMeDonateInfoBB",
                    {{"valueA", "clubInfoResponse/clubMemberList"}, {"donateValue", Read<int64_t>("saveDonateCoin")}});
        CloseWith(true);
    }
};
DESCRIBE(PopupClubDonateController, PopupView, OPERATIONS(OnSlide))

}
