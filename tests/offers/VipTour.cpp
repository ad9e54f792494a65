/*
 * Plays through the VIP screens: the comparison of tiers, the list of matched statuses and the
 * bonus that can be collected again after a wait. Each test shapes the player or the server's
 * answers before Start and then works through taps and the texts on the screen.
 */
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/MetaPopupUtils.h"
#include "local/features/Wallet.h"
#include "tours/Tour.h"

namespace Korvane {

namespace {

class VipTour : public Tour {
protected:
    void BeSilver() {
        Prepare([](Local::Call& call) { Local::EarnPoints(call, 250); });
    }
    bool Shows(std::string_view path, std::string_view part) const {
        return Text(path).find(part) != std::string::npos;
    }
};

}

TEST_F(VipTour, ComparesTheTiers) {
    BeSilver();
    Start();
    Tap("Button Tier");
    WaitForText("250 / 1,000");
    Stop("tiers");
    EXPECT_TRUE(Shows("Current Tier Text Area", "Silver") && Shows("Next Tier Text Area", "Gold"));
    EXPECT_FALSE(Find("Current Tier Text Area/Cover"));
    EXPECT_TRUE(Find("Next Tier Text Area/Cover"));
    Tap("Arrow Left");
    Stop("the first alone");
    EXPECT_FALSE(Find("Next Tier Text Area") || Find("Benefit 7"));
    // The first page shows one tier alone and the second Silver beside Gold, so three steps from
    // the first lead to the last, where Royal is the next tier and the arrow is dead.
    for (int page = 0; page < 3; ++page) Tap("Arrow Right");
    EXPECT_TRUE(Shows("Next Tier Text Area", "Royal") && Shows("Benefit 0/Next Tier", "8"));
    EXPECT_FALSE(CanTap("Arrow Right"));
    Back();

    Tap("Button Menu");
    Tap("Button Status Match");
    Tap("Button Detail");
    WaitFor("Status Row");
    EXPECT_EQ(FindAll("Status Row").size(), 5u + 34);
    Tap("Status Row/Button Benefits");
    Stop("matched statuses");
    EXPECT_TRUE(Shows("Benefits", "400,000"));
}

TEST_F(VipTour, CollectsTheBonusAfterEachWaitAndOnceForAMessage) {
    Amend("vip", R"({"answers": {
        "LoginResponse": {"ssoAccountInfo": {"email": "a@b.c"}, "values": {"misc": {"INHOUSE_ADS_ENABLED": true}}},
        "LobbyResponseV8": {"inAppMessageList": [{"id": 1, "type": "POPUP", "triggerV2List": [{"type": "INHOUSE_ADS_FOR_SHOP"}]}]}}})");
    Start();
    MetaObjectUtils::MakePrefab("VIP Bonus Button", MetaPopupUtils::PopupManagerInteractionTransform());
    const int64_t before = Me().credit;
    Stop("ready");
    Tap("VIP Collect Button");
    Tap("Bonus AD Button");
    Tap("IAM Base/Button Close");
    WaitForText("in 07:59");
    Stop("waiting");
    // 80,000 is twice the 40,000 that the button offers later: one share for the bonus, one for
    // the message. The client's balance and the server's must agree.
    EXPECT_EQ(std::pair(Me().credit, Get("/me/credit")), std::pair(before + 80'000, before + 80'000));
    Skip(8 * Local::HOUR);
    WaitUntil("the next bonus", [&] { return Shows("VIP Collect Button", "40,000"); });
}

}
