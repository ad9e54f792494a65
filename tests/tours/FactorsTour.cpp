/*
 * Compares an open screen with the same screen opened afresh, once something has changed around
 * it. Follow is the core: at each place it makes a change, reads the labels, closes and opens the
 * screen, reads again and expects both readings to be equal. Places and changes are tables, so
 * most tests are little more than ways through the menus and methods to call. Changes build on
 * each other and last from place to place, so their order matters. What moves by itself is held
 * still in SetUp or left out by Read.
 */
#include <fmt/core.h>

#include <regex>
#include <set>

#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "club/ClubTour.h"
#include "engine/app/App.h"
#include "engine/time/Background.h"
#include "engine/ui/control/Control.h"
#include "engine/ui/graphic/Label.h"
#include "engine/web/WebTransfer.h"
#include "local/features/Events.h"
#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/metagames/VipLounge.h"
#include "net/KorvaneClientAPI.h"
#include "state/Changes.h"
#include "state/PassiveEventManager.h"
#include "state/PlayerRecord.h"
#include "state/metagames/VipLounge.h"
#include "state/rewards/Rewards.h"
#include "state/rules/AccountUtils.h"
#include "state/rules/TierUtils.h"
#include "state/social/ClubMembership.h"
#include "ui/popup/PopupManager.h"
#include "views/effects/ChaseTypeLong.h"
#include "views/list/RecyclingList.h"
#include "wire/enums/Event.h"
#include "wire/enums/Inbox.h"
#include "wire/enums/Reward.h"
#include "wire/messages/Account.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Club.h"
#include "wire/messages/Event.h"
#include "wire/messages/Lounge.h"
#include "wire/messages/Reward.h"

namespace Korvane {

using ClientModels::EventInfoType;

// Whatever changes (what amounts are multiplied by, what is on, the day), an open screen then says what it would say if
// it were opened anew. Each test has a part of the places and changes, as one after the other they would take long.
struct FactorsTour : ClubTour {
    using Lines = std::set<std::string>;

    // Two kinds have no taps: the lobby itself, and a place beside a machine, which isIngame
    // marks. Close goes by this to choose how to leave.
    struct Place {
        std::string_view name;
        std::vector<const char*> taps;                         // on the way there
        std::vector<const char*> shown{"Popup Manager/Area"};  // what is read there
        bool isIngame = false;                                 // the way begins beside a machine, not in the lobby
        // A plain function pointer, so a lambda fits as long as it captures nothing.
        void (*prepare)(Local::Call& call) = nullptr;          // what the player has, before he starts
    };
    // Holds a pointer to a method, so that a table can name a change which Follow then calls on
    // its own fixture.
    struct Change {
        std::string_view name;
        void (FactorsTour::*make)();
    };

    // Quiets what would move between two readings without any change. With 100,000 minutes between
    // kudos, for example, the next one is some 69 days away, longer than a test here skips.
    void SetUp() override {
        Amend("vip_lounge", R"({"isOn": true, "communityCoinsPerHour": 0})");
        Amend("hidden_objects", R"({"isOn": true, "finders": {"first": 30}})");
        Amend("kudos", R"({"minutesBetween": 100000})");
        Amend("chat", R"({"scripts": null})");
        Amend("wheel_jackpots",
              R"({"jackpots": {"DAILY_BONUS": {"most": 1000000}, "DAILY_MEGA_WHEEL": {"most": 20000000}}})");
        Amend("season_pass",
              R"({"answers": {"LoginResponse": {"values": {"misc": {"ENABLE_SEASON_PASS_V2": true}}}}})");
        Prepare([](Local::Call& call) {
            Local::SetLevel(call, 30);
            call.player.Number("badBeat/thanked") = 1;
            // Takes a voucher from the catalogue, so that the inbox has a letter from the start.
            const Json& voucher = call.catalogue["inbox"]["mail"]["voucher"]["item"];
            Local::SendToInbox(call, Local::FromJson<ClientModels::InboxInfoV1>(voucher));
        });
    }
    // For as long as the tour takes.
    void HoldGames() {
        // 9,000 hours are 375 days, so these games outlast both the ten minutes of AllEnds and the
        // days that DayBegins skips.
        Amend("tour", R"({"events": [
            {"hours": 9000, "info": {"id": 901, "type": "BUILD_DREAM_SEASON", "constraints": {"seasonThemeId": 1}}},
            {"hours": 9000, "info": {"id": 902, "type": "GEM_JACKPOT", "constraints": {}}},
            {"hours": 9000, "info": {"id": 903, "type": "PERSONAL_EVENT_CHALLENGE", "constraints": {}}},
            {"hours": 9000, "info": {"id": 904, "type": "COLLECTING_GAME", "constraints": {"collectingGameId": 1}}}]})");
    }

    void EventsBegin() {
        Prepare([](Local::Call& call) {
            // Goes through whatever rotas the catalogue holds, so a promotion added there is tried
            // without a change here.
            for (const Json& rota : call.catalogue["promotions"]["rotas"].Items())
                for (const Json& turn : rota["turns"].Items()) {
                    const Json& terms = turn["constraints"];
                    // Turns with neither a multiplier nor a sale move no amounts, and are left
                    // out.
                    if (terms["multiplierNumerator"].IsNull() && terms["saleNumerator"].IsNull()) continue;
                    auto event = Local::FromJson<ClientModels::EventInfo>(turn);
                    // Set in place of the turn's own end, so that all of these are over together
                    // when AllEnds skips ten minutes.
                    event.endTimestamp = call.now + 10 * Local::MINUTE;
                    Local::StartEvent(call, event);
                }
        });
        // One of the started events is waited for as the sign that the client has heard of them.
        LearnOf(EventInfoType::COIN_SHOP_EVENT_MULTIPLY);
    }
    // HoldGames has these three types running already, so a test that wants to see them come and
    // go must not call it.
    void GamesBegin() {
        Prepare([](Local::Call& call) {
            for (const char* const game : {R"({"type": "GEM_JACKPOT", "constraints": {}})",
                                           R"({"type": "PERSONAL_EVENT_CHALLENGE", "constraints": {}})",
                                           R"({"type": "COLLECTING_GAME", "constraints": {"collectingGameId": 1}})"}) {
                auto event = Local::FromJson<ClientModels::EventInfo>(Json::Parse(game));
                event.endTimestamp = call.now + 10 * Local::MINUTE;
                Local::StartEvent(call, event);
            }
        });
        LearnOf(EventInfoType::GEM_JACKPOT);
    }
    void LearnOf(EventInfoType event) {
        // The events were started on the server behind the client's back. The ping makes the
        // client ask, and the wait lasts until it counts the event as active.
        KorvaneClientAPI::Ping({});
        WaitUntil("the events", [=] { return bool(PassiveEventManager::GetActiveEventInfo(event)); });
    }

    void BadgeComes() {
        ClientModels::VipLoungeInfo told;
        // The lambda writes to told by reference and the update below reads it, so this relies on
        // Prepare running it before it returns.
        Prepare([&](Local::Call& call) {
            call.player.Number("vipLounge/benefitEnd") = call.now + 10 * Local::MINUTE;
            told = Local::DescribeLounge(call);
        });
        // The client gets the server's own description, so both agree that the badge ends in ten
        // minutes, which is when AllEnds takes it away.
        BlackboardQueryUtils::UpdateVIPLoungeInfo(told, Now());
    }
    void AllEnds() { Skip(10 * Local::MINUTE); }
    // Now() % DAY is the time gone since the day began. At 18 hours, 6 are skipped; exactly at the
    // beginning of a day, a whole one.
    void DayBegins() { Skip(Local::DAY - Now() % Local::DAY); }

    void TierIsReached() {
        // Takes as many points as the present tier asks for, and gives them to the server and the
        // client alike. Given to one alone, the two would disagree about his tier.
        const int64_t points = TierUtils::GetRequireRP(TierUtils::GetMeTier());
        Prepare([=](Local::Call& call) { Local::EarnPoints(call, points); });
        BlackboardQueryUtils::AddRP(points);
    }

    void LetterComes() {
        const ClientModels::RewardInfo coins{.type = ClientModels::RewardType::CREDIT,
                                             .value = ClientModels::RewardInfoValueCredit{.credit = 1000}};
        Prepare([&](Local::Call& call) {
            Local::SendToInbox(call, coins, ClientModels::RewardCauseType::UNKNOWN, "Coins for you");
        });
        // The letter lies on the server already. This result, marked as sent to the inbox, is how
        // the client hears of it; without it the open screen would have nothing to follow.
        ClientModels::MessageList<ClientModels::RewardResult> told;
        told.push_back({.isSentToInbox = true});
        BlackboardQueryUtils::ApplyRewardResult(told);
    }

    void JoinsAClub() { Join(OPEN_CLUB); }
    void IsLetIntoAClub() {
        // Here Join merely asks. The private club lets him in after a wait, so a minute is skipped
        // before the server is made to look.
        Join(PRIVATE_CLUB);
        Skip(Local::MINUTE);
        KorvaneClientAPI::ClubListRequest({});  // with which the server looks whether he has waited long enough
        WaitUntil("the club",
                  [] { return BlackboardQueryUtils::StateValue<int64_t>{"/clubInfo/id"}() == PRIVATE_CLUB; });
    }
    void LeavesHisClub() {
        KorvaneClientAPI::LeaveClub({}, BlackboardQueryUtils::LeaveClub);
        // 0 means that he has no club. Join needs this to be settled before it asks for another
        // one.
        WaitUntil("the end", [] { return BlackboardQueryUtils::GetMyClubId() == 0; });
    }
    void Join(int64_t clubId) {
        // A member leaves first, so the same changes can run at the next place, where he still has
        // the club from the last one.
        if (BlackboardQueryUtils::GetMyClubId() > 0) LeavesHisClub();
        KorvaneClientAPI::JoinClub({.clubId = clubId}, [clubId](const ClientModels::ClubJoinResponse& answer) {
            BlackboardQueryUtils::EnterClub(answer, clubId, 1);
        });
        Run(0.5);
    }
    void LinksAnAccount() {
        const std::string email = "a@b.c";
        // Writes the email on both sides by hand, first for the server, then for the client. Tell
        // comes last, so that whoever listens finds the new value already there.
        Prepare(
            [&](Local::Call& call) { call.player.Kept<ClientModels::SsoAccountInfo>("account/links").email = email; });
        BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "ssoAccountInfo")->SetValue("email", email);
        Changes::Tell();
    }
    // Undoes LinksAnAccount on both sides. Follow calls it before each place, or the link made at
    // the first one would leave nothing to change at the others.
    void ForgetAccount() {
        Prepare([](Local::Call& call) { call.player.Kept<ClientModels::SsoAccountInfo>("account/links") = {}; });
        BlackboardUtils::DestroyBlackboard(MainBlackboard::Get(), "ssoAccountInfo");
    }

    // In large frames, as nobody watches.
    void Pass(double seconds) {
        // A quarter is exact in binary, so the steps add up without error. Other lengths are
        // rounded up to whole frames: 3 seconds make 12 frames, and 0.3 make 2.
        constexpr double LARGE_FRAME = 0.25;
        for (double passed = 0; passed < seconds; passed += LARGE_FRAME) {
            // Skip counts in milliseconds, here 250. The clock has to move along with the frame,
            // or countdowns would lag behind the animations.
            Skip(static_cast<int64_t>(LARGE_FRAME * 1000));
            app->Frame(LARGE_FRAME);
            // Jobs and transfers take real time, which large frames outrun. Finishing them in each
            // frame keeps a reading from hanging on how fast the computer is.
            FinishBackgroundJobs();
            FinishTransfers();
        }
    }
    void Open(const Place& place) {
        if (place.isIngame) Enter("golden");
        for (const char* const path : place.taps) {
            // What can't be tapped yet is looked for with the arrows, up to 8 steps down and then
            // up to 8 up. Each search ends early once the path can be tapped or the arrow no
            // longer can.
            for (const char* const arrow : {"Button Down", "Button Up"})
                for (int i = 0; i < 8 && !CanTap(path) && TryTap(arrow); ++i) Pass(0.5);
            Tap(path);
        }
        Pass(REST);
    }
    void Close(const Place& place) {
        ClosePopups(0);
        if (place.isIngame) Leave();
        else if (place.taps.empty()) {
            // The lobby has no popup to close, so going to a machine and back is what has it shown
            // anew.
            Enter("golden");
            Leave();
        }
        // After a skipped day the login has to be over before the next way begins, or it would
        // break in on the taps.
        GreetDay();
    }
    // The lobby logs in anew then.
    void GreetDay() {
        const auto isGreeted = [] {
            // Where no day is stored, 0 counts, which is not the present day, so the login is
            // waited for.
            return BlackboardUtils::FindVariable<int>("/loginDay").Or(0) == Now() / Local::DAY;
        };
        if (isGreeted()) return;
        WaitUntil("the new day's login", isGreeted);
        // The new day can be known before the lobby is ready for taps, so the lobby and the
        // curtain are waited for as well.
        WaitFor("Main Canvas/Lobby");
        WaitUntilGone("Curtain");
        PassGreeting();
    }
    void PassGreeting() {
        // Greetings may come one after another, so this ends only after a whole rest that leaves
        // no popup open.
        for (Pass(REST); PopupManager::Instance()->popupCount() > 0; Pass(REST)) ClosePopups(0);
    }
    // Closes from the top until butFor are left. A button that says yes is tried first, and Back
    // is for popups without one.
    void ClosePopups(int butFor) {
        while (PopupManager::Instance()->popupCount() > butFor) {
            if (!TryTap("Popup Manager/Button Yes")) Back();
            Pass(0.3);
        }
    }
    static std::string GetScreen() {
        // The topmost popup names the screen. An empty name means that none is open, as in the
        // lobby or beside a machine.
        const auto* const top = PopupManager::Instance()->Peek();
        return top ? top->sceneObject->name : "";
    }
    // Without clocks, and of what grows by itself only its size. Of texts that take turns, all.
    Lines Read(const Place& place) {
        // CLOCK turns 1:05:09 into 0:00, so running time makes no difference. GROWTH turns
        // 1,234,567 into 1..., so a growing amount may move on between two readings, while a jump
        // to 2,000,000 is still seen.
        static const std::regex CLOCK("[0-9]+(:[0-9][0-9])+"), GROWTH("(,[0-9]+)+");
        Lines lines;
        // Ten looks, a second apart, catch texts that take turns. As a set keeps one copy of each,
        // it doesn't matter how often or in which order they came.
        for (int i = 0; i < 10; ++i) {
            for (const char* const root : place.shown)
                for (const SceneObject* const object : FindAll(root))
                    for (const Label* const label : object->GetAllBelow<Label>()) {
                        const bool grows = label->Get<ChaseTypeLong>();
                        const auto* const control = label->sceneObject->GetAbove<Control>();
                        const std::string text = std::regex_replace(label->GetText(), CLOCK, "0:00");
                        // With the parent's name in front, equal texts under different parents
                        // stay apart. The mark for a control that can't be used makes a button
                        // that is wrongly on or off count as a difference.
                        lines.insert(label->sceneObject->GetParent()->name + ": " +
                                     (grows ? std::regex_replace(text, GROWTH, "...") : text) +
                                     (control && !control->GetInteractable() ? " (dark)" : ""));
                    }
            Pass(1);
        }
        return lines;
    }
    // Gives the lines that the others lack, each on a line of its own. Follow calls it both ways
    // round, for what is out of date and for what is missing.
    static std::string Without(const Lines& lines, const Lines& others) {
        std::string text;
        for (const std::string& line : lines)
            if (!others.contains(line)) text += "\n    " + line;
        return text;
    }

    void Follow(const std::vector<Place>& places, const std::vector<Change>& changes) {
        for (const Place& place : places) {
            ForgetAccount();
            if (place.prepare) {
                // Comes before Start, as the login is what brings the prepared state to the
                // client. The greetings that follow it have to be gone before the first tap.
                Prepare(place.prepare);
                Start();
                PassGreeting();
            }
            Open(place);  // the first visit may explain it
            Close(place);
            Open(place);
            for (const Change& change : changes) {
                // Counted before the change, so that the notices which it brings can be closed
                // without closing the place itself.
                const int popups = PopupManager::Instance()->popupCount();
                (this->*change.make)();
                Pass(REST);
                ClosePopups(popups);  // which have told of it
                const std::string screen = GetScreen();
                const Lines followed = Read(place);
                Close(place);
                Open(place);
                // Two different screens can't be compared. The place has been opened again by now,
                // so the next change can still begin from it.
                if (GetScreen() != screen) continue;  // the way there leads elsewhere now
                const Lines anew = Read(place);
                // The first reading is of the screen that stayed open, the second of the one
                // opened anew, which is taken as right.
                EXPECT_TRUE(followed == anew) << place.name << ", once " << change.name << "\nit still says"
                                              << Without(followed, anew) << "\nin place of" << Without(anew, followed);
            }
            Close(place);
        }
    }
    void FollowFactors(const std::vector<Place>& places) {
        HoldGames();
        Start();
        // The badge is there from the start, so that AllEnds has something to end. The last change
        // brings it back, and the next place begins with a badge too.
        BadgeComes();
        Follow(places, {{"events have begun", &FactorsTour::EventsBegin},
                        {"a tier is reached", &FactorsTour::TierIsReached},
                        {"a letter has come", &FactorsTour::LetterComes},
                        {"badge and events are over", &FactorsTour::AllEnds},
                        {"a badge has come", &FactorsTour::BadgeComes}});
    }
    // Ids of two clubs on the local server: the first takes him at once, the second after a wait.
    static constexpr int64_t OPEN_CLUB = 1, PRIVATE_CLUB = 2;
    static constexpr double REST = 3;  // until amounts have counted up, and cells have flipped
};

TEST_F(FactorsTour, WhatIsSoldMovesWithWhatItHangsOn) {
    FollowFactors({{"coin shop", {"Navigation Buy Button"}},
                   {"gem shop", {"Navigation Buy Button", "Tab Gem"}},
                   {"gem sale", {"Navigation Buy Button", "Button Item Sale"}},
                   {"tiers", {"Navigation Buy Button", "Tier Bonus Area"}},
                   {"pot", {"Navigation Pot Of Gold"}}});
}

TEST_F(FactorsTour, WhatIsGivenMovesWithWhatItHangsOn) {
    // Done before the start, as the place called club reads a label that belongs to its members.
    BeMember();
    FollowFactors(
        {{"lobby", {}, {"Navigation Pot Of Gold", "Navigation Buy Button", "Lobby Meta Icons", "Lobby Bottom"}},
         {"daily wheel", {"Button Daily Spin"}},
         {"inbox", {"Button Lobby Inbox"}},
         {"club", {"Button Club"}, {"Club/Member/Text League Point"}},
         {"event challenge", {"Button Lobby Challenge"}},
         {"daily challenge", {"Button Lobby Challenge", "Tab Daily"}}});
}

TEST_F(FactorsTour, WhatIsPlayedMovesWithWhatItHangsOn) {
    // Some of these ways begin at the icon of a running game, which HoldGames keeps in the lobby
    // even after AllEnds.
    FollowFactors({{"pass", {"Button Lobby Challenge", "Tab Vivo Dizu"}},
                   {"lounge", {"VIP Lounge Event Button"}},
                   {"building", {"Dorod Ovuzuz Event Button"}},
                   {"scratchers", {"Event Button/Lobby Button Scene"}},
                   {"hidden objects", {"Hidden Objects Event Button"}}});
}

// The changes can be gone through again at each place. He ends up in the private club with an
// account linked; at the next place Follow forgets the account, and Join has him leave that club
// before he enters the open one.
TEST_F(FactorsTour, WhatAnOpenScreenSaysFollowsWhoThePlayerIs) {
    HoldGames();
    Start();
    BadgeComes();
    Follow({{"lobby", {}, {"Lobby Meta Icons", "Lobby Bottom"}},
            {"friends", {"Button Lobby Friend"}},
            {"shop", {"Navigation Buy Button"}},
            {"club challenge", {"Button Lobby Challenge", "Tab Club"}},
            {"lounge", {"VIP Lounge Event Button"}},
            {"scratchers", {"Event Button/Lobby Button Scene"}}},
           {{"he has joined a club", &FactorsTour::JoinsAClub},
            {"he has left it", &FactorsTour::LeavesHisClub},
            {"another one has let him in", &FactorsTour::IsLetIntoAClub},
            {"he has linked an account", &FactorsTour::LinksAnAccount}});
}

TEST_F(FactorsTour, GamesComeAndGo) {
    // The banner ends 8 minutes after the beginning, within the 10 that AllEnds skips. This is why
    // the lobby is the first place: at a later one the banner would be gone already. The doubled
    // braces are fmt's way to write single ones.
    Amend("lobby", fmt::format(R"({{"banners": [{{"banner": {{"id": "short", "endTimestamp": {}, "constraints": {{}},
        "commonComponentList": [{{"type": "TEXT", "data": {{"text": "ONLY FOR MINUTES"}}}}]}}}}]}})",
                               BEGINNING + 8 * Local::MINUTE));
    Start();
    WaitForText("ONLY FOR MINUTES");
    Follow({{"lobby", {}, {"Lobby Meta Icons", "Lobby Bottom", "Banner Group"}},
            {.name = "machine", .shown = {"Meta Icon Group/Timer Area", "In Game Challenge Button"}, .isIngame = true},
            {"challenges", {"Button Lobby Challenge", "Tab Daily"}}},
           {{"games have begun", &FactorsTour::GamesBegin}, {"they are over", &FactorsTour::AllEnds}});
}

TEST_F(FactorsTour, ListsStayWhereThePlayerHasScrolledTo) {
    HoldGames();
    Start();
    for (const Place& place : {Place{"pass", {"Button Lobby Challenge", "Tab Vivo Dizu"}},
                               {"event challenge", {"Button Lobby Challenge"}},
                               {"inbox", {"Button Lobby Inbox"}}}) {
        Open(place);
        const auto lists = Find("Popup Manager/Area")->GetAllBelow<RecyclingList>();
        // Takes a list with more than 100 left to scroll. In one that fits its frame the wheel
        // would move nothing, and an unchanged position would prove nothing.
        const auto list = std::ranges::find_if(lists, [](RecyclingList* each) { return each->GetRemaining() > 100; });
        ASSERT_NE(list, lists.end()) << place.name;
        PointerEvent wheel{.scroll = {0, -1}};
        (*list)->OnScroll(wheel);
        // Measured after the wheel and before the events, whose new amounts reach the list while
        // he is in the midst of it.
        const double scrolled = (*list)->GetScrolled();
        EventsBegin();
        Pass(REST);
        EXPECT_EQ((*list)->GetScrolled(), scrolled) << place.name;
        Close(place);
        // Ends the events, so that they can begin anew at the next place.
        AllEnds();
    }
}

TEST_F(FactorsTour, ADayBegins) {
    // Has to come first, as useUpDonations reaches through his club to his own entry in it.
    BeMember();
    HoldGames();
    Start();
    const auto finishChallenge = [](Local::Call& call) {  // the next one begins tomorrow
        auto& daily = call.player.Kept<ClientModels::ChallengeInfoV1>("challenges/DAILY");
        daily.startTimestamp += Local::DAY;
        daily.endTimestamp += Local::DAY;
    };
    const auto useUpDonations = [](Local::Call& call) {
        ClientModels::ClubMember& mine = *Local::FindMyClub(call)->myClubInfo;
        // Count and time belong together: ten donations made today leave none for today, and the
        // new day has to open them again.
        mine.dailyDonationCount = 10;
        mine.dailyDonationTimestamp = call.now;
    };
    const auto useUpSpins = [](Local::Call& call) { call.player.Number("dailySpin/left") = 0; };
    const auto beginLastDayOfBoost = [](Local::Call& call) {
        // Today gives the number of the day, and times DAY its beginning. The boost thus began
        // yesterday and ends when the present day does, which is the very moment DayBegins skips
        // to.
        const int64_t today = Local::Today(call) * Local::DAY, yesterday = today - Local::DAY;
        call.player.Kept<ClientModels::DailyBoost>("dailyBoost") = {
            .credit = 1000, .start = yesterday, .end = today + Local::DAY, .lastCollect = yesterday};
    };
    // Each place moves the clock on to another day. What a place needs is therefore prepared just
    // before it is opened, by the server's time at that moment, and not once for all of them.
    Follow({{.name = "donations",
             .taps = {"Button Club", "Bottom Tab/Button Donate"},
             .shown = {"Club Donate"},
             .prepare = useUpDonations},
            {.name = "daily wheel", .taps = {"Button Daily Spin"}, .prepare = useUpSpins},
            {.name = "shop", .taps = {"Navigation Buy Button"}, .prepare = beginLastDayOfBoost},
            {.name = "daily challenge", .taps = {"Button Lobby Challenge", "Tab Daily"}},
            {.name = "finished challenge", .taps = {"Button Lobby Challenge", "Tab Daily"}, .prepare = finishChallenge},
            {.name = "machine", .shown = {"Meta Icon Group/Timer Area", "In Game Challenge Button"}, .isIngame = true},
            {.name = "inbox", .taps = {"Button Lobby Inbox"}},
            {.name = "pass", .taps = {"Button Lobby Challenge", "Tab Vivo Dizu"}}},
           {{"a day has begun", &FactorsTour::DayBegins}});
}

}
