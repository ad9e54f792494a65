/*
 * Walks through the settings, the profile and the account popups by taps and typing, and checks
 * the screen, the options on the blackboard and the player. Start opens the game anew with the
 * player kept, so what still holds after a second Start was saved. Amend changes content before a
 * Start, Prepare reaches the player through a local Call, and a Phone object makes the device a
 * phone for as long as it lives. The shared steps at the top begin on a particular screen, which a
 * test has to reach first.
 */
#include <fmt/core.h>

#include "app/links/PendingActionManager.h"
#include "app/popup/MetaPopupUtils.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "device/Phone.h"
#include "engine/files/Preferences.h"
#include "engine/text/Encoding.h"
#include "state/ServerValues.h"
#include "state/social/IgnoredUsers.h"
#include "tours/Tour.h"
#include "views/Element.h"
#include "views/MetaContextElementUtils.h"
#include "views/Profiles.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"

namespace Korvane {

using Local::DAY;

struct AccountTour : Tour {
    void OpenSettings() {
        Tap("Button Menu");
        Tap("Button Settings");
    }
    // Typing goes to the field tapped last, so a further Type adds to the same text, as
    // AskForRemoval does.
    void Fill(std::string_view field, std::string text) {
        Tap(field);
        Type(std::move(text));
    }
    // In frames.
    int TimeASpin() {
        Enter("golden");
        // Fixed stops give the same round each time, so that two timings can be compared.
        NextRound(R"({"stops": [0, 0, 0, 0, 0]})");
        Tap("Button Spin");
        int frames = 0;
        // The home button may still be free before the spin takes hold, so the first ten frames
        // don't count as its end. The result is therefore at least 11.
        WaitUntil("the end of the spin", [&] { return ++frames > 10 && CanTap("Button Home"); });
        Leave();
        return frames;
    }
    // Needs a popup with the e-mail button open. The code comes with blanks, an invisible
    // character, small letters and a wrong last digit. Backspace then has to hit the 3, so the
    // field must have dropped the trailing blank by that time.
    void JoinByEmail() {
        Tap("Button Email Join");
        Fill("Email Join/Frame", "guest@example.org");
        Tap("Email Join/Button Submit");
        Fill("Email Join Code/Frame", " \u200Bbye43 ");
        Tap("Email Join Code/Button Submit");
        WaitForText("That isn't the code");
        Back();
        Tap("Email Join Code/Frame");
        Press(Key::End);
        Press(Key::Backspace);
        Type("2");
        Tap("Email Join Code/Button Submit");
        WaitForText("Your account is linked");
        Tap("Button Yes");
    }
    // Starts in the lobby and ends with the request made. On the way it meets what holds up a
    // removal: half an address or four characters of the code leave the button off, a wrong code
    // is refused, and a last question follows the right one.
    void AskForRemoval() {
        OpenSettings();
        Tap("Settings/Button Delete");
        Stop("warning");
        Tap("Delete Account/Button Delete");
        Fill("Delete Account Email/Frame", "guest@example");
        Stop("address");
        EXPECT_FALSE(CanTap("Button Submit"));
        Type(".org\u200B");
        Tap("Button Submit");
        WaitForText("Please confirm with the code below");
        WaitForText("BYE42");
        Fill("Delete Account Code/Frame", "bye4");
        EXPECT_FALSE(CanTap("Delete Account Code/Button Delete"));
        Type("3");
        Tap("Delete Account Code/Button Delete");
        WaitForText("That isn't the code");
        Tap("Button Yes");
        Tap("Delete Account Code/Frame");
        Press(Key::End);
        Press(Key::Backspace);
        Type("2");
        Stop("code");
        Tap("Delete Account Code/Button Delete");
        WaitForText("ARE YOU SURE?");
        Tap("Delete Account/Button Delete");
        WaitFor("Removal Requested");
        Stop("requested");
    }
};

TEST_F(AccountTour, SettingsTakeEffectAndLast) {
    Start();
    // Turbo is on here; the same spin has to take over ten frames longer once it is off.
    const int turbo = TimeASpin();
    OpenSettings();
    for (const char* const cell : {"BGM", "Turbo Spin", "PUSH"}) Tap(fmt::format("Settings Cell {}/Base", cell));
    Tap("Button Question Mark");
    Stop("settings");
    EXPECT_FALSE(Find("Settings Cell PIP"));

    Start();
    // The fallback of 1 makes the check fail if nothing was saved.
    EXPECT_EQ(Preferences::Current().GetInt("MUTE_MUSIC", 1), 0);
    EXPECT_FALSE(Get<bool>("/userOptions/pushNotification"));
    EXPECT_TRUE(Get<bool>("/userOptions/kudoJackpot"));
    EXPECT_GT(TimeASpin(), turbo + 10);

    Phone phone;  // which doesn't allow notifications
    OpenSettings();
    Tap("Settings Cell PUSH/Base");
    EXPECT_NE(phone.calls.find("OpenAppNotificationSettings"), std::string::npos);
    EXPECT_TRUE(Get<bool>("/userOptions/pushNotification"));
}

TEST_F(AccountTour, TheCornersOfThePictureLeadToTheNextGiftAndToAPhoto) {
    Amend("mystery_gifts", R"({"everyLevels": 5})");
    Start();
    const Phone phone;
    // Setting an address that is already there would change nothing, so another one comes before
    // the empty one.
    for (const std::string url : {"https://localhost/none.png", ""})  // it looks again at each change
        ::Test::SetState(*MainBlackboard::Get(), "/me/profileUrl", url);
    Tap("Navigation Profile/Mystery Gift");
    WaitForText("gift waits for you");
    Run(0.5);
    Stop("gift");
    Tap("Profile Change Click Event Area");
    WaitFor("Button Change Photo");
    Back();
    Enter("golden");
    WaitFor("Navigation Profile/Mystery Gift");
    EXPECT_FALSE(Find("Profile Change Click Event Area"));
    Stop("machine");
}

TEST_F(AccountTour, ThePlayerChoosesWhatIsAnnounced) {
    Start();
    OpenSettings();
    Tap("Settings Cell Announcements/Button Choose");
    // The second tap on Off must not switch it on again.
    for (int taps = 0; taps < 2; ++taps) Tap("Jackpot Winner Cell/Button Off");
    Tap("New User Alarm Cell/Base");
    Tap("Tournament Winner Cell/Button Off");
    Tap("Tournament Winner Cell/Button On");
    Stop("announcements");
    Back();
    Start();
    const auto isOn = [&](const std::string& option) { return Get<bool>("/userOptions/" + option); };
    EXPECT_TRUE(isOn("globalChat") && isOn("kudoTournament") && isOn("pushNotification"));
    EXPECT_FALSE(isOn("kudoJackpot") || isOn("kudoNewUserWelcome"));
}

TEST_F(AccountTour, AMessageMayAskBeforeNotificationsAreSwitchedOff) {
    // A message with a single button is added to the lobby's answer. Its trigger is the switching
    // off of notifications, which then waits for that button.
    Amend("tour", R"({"answers": {"LobbyResponseV8": {"inAppMessageList": [{"id": 99001, "type": "POPUP",
        "triggerV2List": [{"type": "SET_PUSH_OFF_AT_SETTINGS"}], "componentList": [
            {"type": "BUTTON", "posX": 450, "posY": 300, "data": {"text": "OFF", "action": {"type": "PUSH_OFF"}}}]}]}}})");
    Start();
    Phone phone;
    phone.results["areNotificationsEnabled"] = true;
    OpenSettings();
    Tap("Settings Cell PUSH/Base");
    WaitFor("IAM Button Green");
    EXPECT_TRUE(Get<bool>("/userOptions/pushNotification"));
    Tap("IAM Button Green");
    WaitUntil("they are off", [&] { return !Get<bool>("/userOptions/pushNotification"); });
}

TEST_F(AccountTour, TheTermsAreAgreedToOnceForEachVersion) {
    // Doubled braces are single ones after formatting, and the one pair left takes the version.
    // The second of running gives the popup time to appear, without which its absence would prove
    // little.
    const auto publish = [&](int version) {
        Amend("account", fmt::format(R"({{"answers": {{"LoginResponse": {{"values": {{"misc":
            {{"ENABLE_TERMS_OF_USE": true, "TERMS_OF_USE_VERSION": {}}}}}}}}}}})",
                                     version));
        Start();
        Run(1);
    };
    publish(1);
    // Back must not get round the terms; they still wait for the answer.
    Back();
    Stop("terms");
    Tap("Button Agree");
    Run(1);
    publish(1);
    EXPECT_FALSE(Find("Terms Of Use"));
    publish(2);
    WaitForText("OUR TERMS HAVE CHANGED");
}

TEST_F(AccountTour, AnAccountIsRemovedUnlessThePlayerComesBackInTime) {
    Prepare([](Local::Call& call) { call.player.me.name = "Leaver"; });
    Start();
    AskForRemoval();
    Start();
    WaitForText("deleted: <style=coin>6");
    Stop("welcome back");
    // Continue takes the request back, so the next removal has to be asked for from the start.
    Tap("Button Continue");
    WaitUntilGone("Account Welcome Back");

    AskForRemoval();
    // Eight days after the second request the account is still found, and one day later a new
    // player takes its place.
    Skip(8 * DAY);
    Start();
    EXPECT_EQ(Get<std::string>("/me/name"), "Leaver") << "the date may be wrong once";
    Skip(DAY);
    Start();
    EXPECT_EQ(Get<std::string>("/me/name"), "Guest");
}

TEST_F(AccountTour, ThePlayerEditsHisProfileAndJoins) {
    Start();
    Enter("golden");
    NextRound(R"({"feature": 0})");
    Spin();
    Leave();
    Tap("Navigation Profile");
    WaitFor("Record List/Record");
    Stop("profile");

    Tap("Button Edit");
    Fill("Comment/Input Field", "<size=90>Big</size> wins 🎉");
    Tap("Button Country");
    Stop("countries");
    WaitForText("Uruguay");
    // The cells share one name, so the right one is found by the country it shows.
    for (SceneObject* const cell : FindAll("Select Country Cell"))
        if (Element::Of(cell).Find("Text Country").GetText() == "Uruguay") Element::Of(cell).Click();
    EXPECT_FALSE(Find("Button Change Photo")) << "only a phone gives one";
    Stop("edit");
    Tap("Button Save");
    // An invisible character behind the bracket keeps the tag from acting as markup, so it shows
    // as typed.
    WaitForText("Big<\u200B/size> wins");
    EXPECT_EQ(Me().countrySelected, "UY");
    EXPECT_EQ(Me().name, "Guest");

    const int64_t before = Me().credit;
    Tap("Button VIP Join Big");
    Stop("join");
    EXPECT_FALSE(Find("Button Account Join")) << "a desktop has no Facebook";
    JoinByEmail();
    WaitUntilGone("Account Join");
    Stop("joined");
    EXPECT_FALSE(Find("Button Facebook Connect Big"));
    // Joining pays 500'000, and the figure on the blackboard must follow the player's.
    EXPECT_EQ(Me().credit, before + 500'000);
    EXPECT_EQ(Get("/me/credit"), Me().credit);

    Back();
    OpenSettings();
    Tap("Settings/Button Delete");
    Tap("Delete Account/Button Delete");
    // Not the address that the account was linked with a moment ago, so the removal is refused.
    Fill("Delete Account Email/Frame", "other@example.org");
    Tap("Button Submit");
    WaitForText("isn't the e-mail address of this account");
}

TEST_F(AccountTour, WhoeverJoinsWithAKnownAddressGetsItsAccountAndLeavesNone) {
    const auto join = [&] {
        Tap("Navigation Profile");
        Tap("Button VIP Join Big");
        Tap("Button Email Join");
        Fill("Email Join/Frame", "Guest@Example.org");
        Tap("Email Join/Button Submit");
        Fill("Email Join Code/Frame", "BYE42");
        Tap("Email Join Code/Button Submit");
    };
    // The name can change while the lobby still loads, so the button has to be free as well before
    // the next tap. Until the variable exists, an empty name stands in for it.
    const auto waitForPlayer = [&](const std::string& name) {
        WaitUntil("the lobby of " + name,
                  [&] { return BlackboardUtils::FindVariable<std::string>("/me/name").Or("") == name; });
        WaitUntil("its calm", [&] { return CanTap("Navigation Profile"); });
    };
    Prepare([](Local::Call& call) { call.player.me.name = "Veteran"; });
    Start();
    join();
    WaitForText("Your account is linked");
    Tap("Button Yes");
    WaitUntilGone("Account Join");
    const int64_t coins = Me().credit;
    Tap("Button Log Out");
    Stop("log out");
    Tap("Button Yes");
    waitForPlayer("Guest");
    EXPECT_EQ(Me().credit, 1'000'000);

    Prepare([](Local::Call& call) { call.player.me.name = "Newcomer"; });
    join();
    WaitForText("Welcome back, Veteran");
    Stop("known");
    // A No leaves the player where he was, with the popup and its address still open for another
    // try.
    Tap("Button No");
    EXPECT_EQ(Me().name, "Newcomer");
    Tap("Email Join/Button Submit");
    Fill("Email Join Code/Frame", "BYE42");
    Tap("Email Join Code/Button Submit");
    WaitForText("Welcome back, Veteran");
    Tap("Button Yes");
    waitForPlayer("Veteran");
    EXPECT_EQ(Me().credit, coins);

    Tap("Navigation Profile");
    Tap("Button Log Out");
    Tap("Button Yes");
    // Logging out goes back to the player from before the switch, not to a new Guest.
    waitForPlayer("Newcomer");
}

TEST_F(AccountTour, AnotherPlayerIsBlockedUntilHeIsUnblocked) {
    Start();
    Enter("golden");
    const auto seeFace = [this] {
        return MetaContextElementUtils::GetSprite(Element::Of(Find("Seat 1/Button Seat/Profile/Face")));
    };
    const auto face = seeFace();
    Tap("Seat 1/Button Seat");
    Tap("Button Report");
    const auto other = Blackboard::Of(*Find("Profile Popup"))->GetValue<std::string>("_userId");
    Tap("Radio Button 2/Toggle");
    Stop("block");
    Tap("Button Block");
    WaitForText("UNBLOCK");
    EXPECT_NE(seeFace(), face);
    Stop("blocked");

    Start();
    EXPECT_TRUE(BlackboardQueryUtils::IsBlockedUserId(other));
    OpenProfile(other);
    WaitForText("UNBLOCK");
    // For a blocked player the same button lifts the block.
    Tap("Button Report");
    WaitUntil("he is unblocked", [&] { return !BlackboardQueryUtils::IsBlockedUserId(other); });
}

TEST_F(AccountTour, InvitationsAreSentAndTaken) {
    using namespace ClientModels;
    Start();
    MetaPopupUtils::OpenPopup("Popup Invite Link Scene", nullptr);
    Stop("invite");
    // Without a phone the link goes to the clipboard; with one, in the block below, it goes to the
    // phone's sharing.
    Tap("Button Invite Plus");
    WaitForText("on the clipboard");
    Tap("Button Yes");
    Tap("Invite Link/Button Close");
    {
        Phone phone;
        phone.results["GetAvailableFacebookMessengerFB"] = true;
        BlackboardUtils::FindVariable<std::string>("/inviteInstallInfo/fbMessageUrl").Set("https://a.b/?c=1&app_id=2");
        MetaPopupUtils::OpenPopup("Popup Invite Link Scene", nullptr);
        phone.results["shareText"] = true;
        Tap("Button Invite Plus");
        EXPECT_NE(phone.calls.find("shareText Come and spin with me!\n\nkorvane://adjust?action="), std::string::npos);
        Tap("Button Invite Facebook");
        // The link is escaped as a whole, so that its own question mark and ampersand aren't taken
        // for parts of the outer one.
        EXPECT_EQ(device.opened, "fb-messenger://share?link=https%3A%2F%2Fa.b%2F%3Fc%3D1%26app_id%3D2");
        Tap("Invite Link/Button Close");
    }

    const Action invitation{.type = ActionType::SNS_INVITE,
                            .data = ActionDataSnsInvite{.inviterUserId = "resident-ada"}};
    // As if the game were opened by such a link: the action travels as Base64 text in the query.
    PendingActionManager::Instance()->OnOpenUrl("korvane://adjust?action=" + ToBase64(invitation.Serialize()));
    WaitUntil("the inviter",
              [&] { return Find("Install Link") && Text("Install Link").find("Ada") != std::string::npos; });
    Stop("invited");
    JoinByEmail();
    WaitUntilGone("Install Link");
    // Joining from the invitation has to mark the player as invited.
    Prepare([](Local::Call& call) { EXPECT_TRUE(call.player.Number("account/isInvited")); });

    Blackboard* const reward = BlackboardUtils::CreateBlackboard("reward");
    reward->SetValue("targetTier", 4);
    reward->SetValue("snsRewardCredit", int64_t{2'000'000});
    MetaPopupUtils::OpenPopup("Popup VIP Invitation Scene", nullptr, {{"_rewardInfo", Ref(reward)}});
    Stop("vip");
    Tap("Button Ok");
}

}
