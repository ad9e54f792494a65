/*
 * Plays the phone's side of ads, vibration, the small window and the question about tracking. A
 * test sets what the phone answers in results, reads with TakeCalls what it was asked, and sends
 * events back by name through Phone::Tell. StartWith comes first in each test: it shapes the login
 * and lobby answers, starts the game, and only then creates the phone and empties the reports, so
 * that what the start itself reported doesn't count.
 */
#include "AwaitInto.h"
#include "app/ads/AdsUtils.h"
#include "app/device/IDFAHelper.h"
#include "app/device/PIPManager.h"
#include "app/device/VibrationManager.h"
#include "core/NotingAnalytics.h"
#include "device/Phone.h"
#include "engine/files/Preferences.h"
#include "graph/GraphOwner.h"
#include "state/ServerValues.h"
#include "tours/Tour.h"
#include "wire/messages/Inbox.h"

namespace Korvane {

// The game on a phone, with what is reported from the lobby on.
struct PhoneTour : Tour {
    // Both arguments are the members of a JSON object without its braces, so an empty one becomes
    // {}. They have to be amended before Start, which brings the game through login to the lobby.
    void StartWith(std::string_view login, std::string_view lobby = "") {
        Amend("tour",
              fmt::format(R"({{"answers": {{"LoginResponse": {{{}}}, "LobbyResponseV8": {{{}}}}}}})", login, lobby));
        Start();
        phone.emplace();
        reports.clear();
        Analytics::InitializeAnalytics(std::make_unique<::Test::NotingAnalytics>(reports));
    }
    // The outcome lands in isEarned: empty while the offer still runs, then whether the reward is
    // due. A second offer counts on the value of the first being cleared.
    void OfferAnAd() {
        auto& agent = SceneObject::Create("Offer").Add<GraphOwner>();
        const AdsUtils::Offer offer{"shopBonus", ClientModels::InAppMessageTriggerType::INHOUSE_ADS_FOR_SHOP, "gem", 5};
        AwaitInto(AdsUtils::ShowPreferredAdsCoroutine(&agent, offer), isEarned).Start(&agent);
        Run(1);
    }
    static std::string MessageAt(std::string_view trigger) {
        return fmt::format(R"("inAppMessageList": [{{"id": 1, "type": "POPUP", "maxExposureCount": 1,
            "triggerV2List": [{{"type": "{}"}}],
            "componentList": [{{"type": "TEXT", "posX": 450, "posY": 200, "data": {{"text": "Our own"}}}}]}}])",
                           trigger);
    }
    // Takes the calls away with the question, also those that it didn't look for, so a second
    // question hears only of later calls.
    bool WasCalled(std::string_view call) { return phone->TakeCalls().find(call) != std::string::npos; }
    bool WasReported(std::string_view part) const { return reports.find(part) != std::string::npos; }

    std::optional<Phone> phone;
    static inline std::string reports;  // the app reports to its very end
    std::optional<bool> isEarned;
};

TEST_F(PhoneTour, AVideoIsRewardedAfterTheMessageBehindIt) {
    StartWith(R"("values": {"misc": {"VIDEO_ADS_ENABLED": true}}, "videoAdsPlacementNames": {"shopBonus": "shop"})",
              MessageAt("CLOSE_VIDEO_ADS"));
    OfferAnAd();
    EXPECT_EQ(isEarned, false) << "the phone has no video";

    phone->results["IsVideoAdsAvailable"] = true;
    OfferAnAd();
    EXPECT_TRUE(WasCalled("ShowRewardedVideo shop OnVideoAdsEnd;"));
    Phone::Tell("OnVideoAdsEnd", "");
    WaitForText("Our own");
    // The video is over, but the message that its end has triggered holds the reward back until it
    // is closed.
    EXPECT_EQ(isEarned, std::nullopt);
    EXPECT_FALSE(WasReported("action=complete"));
    Tap("IAM Base/Button Close");
    Run(1);
    EXPECT_EQ(isEarned, true);
    EXPECT_TRUE(WasReported("action=complete type_of_reward=gem amount_of_reward=5 placement=shop")) << reports;
}

TEST_F(PhoneTour, AnAdOfOurOwnTakesThePlaceOfTheVideo) {
    StartWith(R"("values": {"misc": {"VIDEO_ADS_ENABLED": true, "INHOUSE_ADS_ENABLED": true}},
                 "videoAdsPlacementNames": {"shopBonus": "shop"})",
              MessageAt("INHOUSE_ADS_FOR_SHOP"));
    phone->results["IsVideoAdsAvailable"] = true;
    OfferAnAd();
    WaitForText("Our own");
    EXPECT_EQ(isEarned, std::nullopt);
    Tap("IAM Base/Button Close");
    Run(1);
    EXPECT_EQ(isEarned, true);
    EXPECT_TRUE(WasReported("type_of_ad=inhouse"));

    // The message may show once, and the second offer doesn't fall back on the video, though the
    // phone has one.
    OfferAnAd();
    EXPECT_EQ(isEarned, false) << "it shows only once";
    EXPECT_FALSE(WasCalled("ShowRewardedVideo"));
}

TEST_F(PhoneTour, VibratesAsOftenAsTheServerAndThePlayerAllow) {
    StartWith(R"("vibrationList": [{"key": "big", "timePattern": [10, 20], "intensity": [-1, 300], "repeatCount": 2},
                                   {"key": "coin_loop", "timePattern": [5], "intensity": [9]}])");
    const auto count = [&](const char* key) {
        for (int i = 0; i < 3; ++i) VibrationManager::Vibrate(key);
        // Each call ends with a semicolon, so their number is that of the calls.
        return std::ranges::count(phone->TakeCalls(), ';');
    };
    EXPECT_EQ(count("unknown"), 0);
    EXPECT_EQ(count("coin_loop"), 3);
    EXPECT_EQ(reports, "");
    VibrationManager::Vibrate("big");
    // The intensities -1 and 300 arrive cut to the range from 0 to 255.
    EXPECT_EQ(phone->TakeCalls(),
              fmt::format("vibrate {} {};", Value(List<int64_t>{10, 20}).Text(), Value(List<int>{0, 255}).Text()));
    EXPECT_TRUE(WasReported("boom_type=big"));
    // With the one above that makes four attempts, of which repeatCount lets two through;
    // coin_loop has no such limit and got all three.
    EXPECT_EQ(count("big"), 1);
    Preferences::Current().SetInt("WIN_VIBRATION", 0);
    EXPECT_EQ(count("coin_loop"), 0);
}

TEST_F(PhoneTour, GoesOnInASmallWindowOnlyWhileItSpinsByItself) {
    StartWith(R"("isPipModeEnabled": true)");
    Enter("golden");
    const auto allow = [](bool isAllowed) {
        ::Test::SetState(*MainBlackboard::Get(), "/userOptions/enablePipMode", isAllowed);
        PIPManager::Instance()->UpdatePipState();
    };
    allow(true);
    EXPECT_FALSE(WasCalled("SetPIP true"));
    // The long press starts the automatic spins; the permission alone was not enough.
    Hold("In Game/Button Spin", 1.5);
    EXPECT_TRUE(WasCalled("SetPIP true"));
    Phone::Tell("OnChangePipMode", "True");
    EXPECT_TRUE(WasReported(fmt::format("client_pip_mode game_id=1 bet={} action=pip", Get("./totalBetCredit"))));
    allow(false);
    EXPECT_TRUE(WasCalled("SetPIP false"));
    allow(true);
    // Emptied so that the last check hears only what the tap brings, which ends the automatic
    // spins.
    phone->TakeCalls();
    Tap("In Game/Button Spin");
    Run(1);
    EXPECT_TRUE(WasCalled("SetPIP false"));
}

TEST_F(PhoneTour, ReportsWhetherThePlayerMayBeFollowed) {
    StartWith("");
    IDFAHelper::Instance()->GetIDFAResult("asked");
    for (const auto& [status, action] : {std::pair{"Denied", "disallow"}, {"Authorized", "allow"}}) {
        const std::string answer = std::string("ATTrackingManagerAuthorizationStatus") + status;
        Phone::Tell("OnIDFAResult", answer);
        EXPECT_EQ(Get<std::string>("/idfaConsentResult"), answer);
        EXPECT_TRUE(WasReported(fmt::format("client_idfa_allow action={} context_id=asked", action)));
    }
}

}
