#include <regex>
#include <set>
#include <span>

#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "engine/app/App.h"
#include "engine/time/Background.h"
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
#include "tours/Tour.h"
#include "ui/popup/PopupManager.h"
#include "views/effects/ChaseTypeLong.h"
#include "wire/enums/Event.h"
#include "wire/enums/Inbox.h"
#include "wire/enums/Reward.h"
#include "wire/messages/Account.h"
#include "wire/messages/Club.h"
#include "wire/messages/Lounge.h"
#include "wire/messages/Reward.h"

namespace Korvane {

// Whatever changes what amounts are multiplied by, an open screen then says what it would say if it were opened anew.
struct FactorsTour : Tour {
    using Lines = std::set<std::string>;

    struct Place {
        std::string_view name;
        std::vector<const char*> taps;                         // on the way there from the lobby
        std::vector<const char*> shown{"Popup Manager/Area"};  // what is read there
    };
    struct Change {
        std::string_view name;
        void (FactorsTour::*make)();
    };

    void SetUp() override {
        Amend("vip_lounge", R"({"isOn": true, "communityCoinsPerHour": 0})");
        Amend("hidden_objects", R"({"isOn": true, "finders": {"first": 30}})");
        Amend("kudos", R"({"minutesBetween": 100000})");
        Amend("chat", R"({"scripts": null})");
        Amend("wheel_jackpots",
              R"({"jackpots": {"DAILY_BONUS": {"most": 1000000}, "DAILY_MEGA_WHEEL": {"most": 20000000}}})");
        Amend("season_pass",
              R"({"answers": {"LoginResponse": {"values": {"misc": {"ENABLE_SEASON_PASS_V2": true}}}}})");
        Amend("tour", R"({"events": [
            {"hours": 336, "info": {"id": 901, "type": "BUILD_DREAM_SEASON", "constraints": {"seasonThemeId": 1}}},
            {"hours": 336, "info": {"id": 902, "type": "GEM_JACKPOT", "constraints": {}}},
            {"hours": 336, "info": {"id": 903, "type": "PERSONAL_EVENT_CHALLENGE", "constraints": {}}},
            {"hours": 336, "info": {"id": 904, "type": "COLLECTING_GAME", "constraints": {"collectingGameId": 1}}}]})");
        Prepare([](Local::Call& call) {
            Local::SetLevel(call, 30);
            call.player.Number("badBeat/thanked") = 1;
            const Json& voucher = call.catalogue["inbox"]["mail"]["voucher"]["item"];
            Local::SendToInbox(call, Local::FromJson<ClientModels::InboxInfoV1>(voucher));
        });
    }

    void EventsBegin() {
        Prepare([](Local::Call& call) {
            for (const Json& rota : call.catalogue["promotions"]["rotas"].Items())
                for (const Json& turn : rota["turns"].Items()) {
                    const Json& terms = turn["constraints"];
                    if (terms["multiplierNumerator"].IsNull() && terms["saleNumerator"].IsNull()) continue;
                    auto event = Local::FromJson<ClientModels::EventInfo>(turn);
                    event.endTimestamp = call.now + 10 * Local::MINUTE;
                    Local::StartEvent(call, event);
                }
        });
        KorvaneClientAPI::Ping({});
        WaitUntil("the events", [] {
            using enum ClientModels::EventInfoType;
            return bool(PassiveEventManager::GetActiveEventInfo(COIN_SHOP_EVENT_MULTIPLY));
        });
    }

    void BadgeComes() {
        ClientModels::VipLoungeInfo told;
        Prepare([&](Local::Call& call) {
            call.player.Number("vipLounge/benefitEnd") = call.now + 10 * Local::MINUTE;
            told = Local::DescribeLounge(call);
        });
        BlackboardQueryUtils::UpdateVIPLoungeInfo(told, Now());
    }
    void AllEnds() { Skip(10 * Local::MINUTE); }

    void TierIsReached() {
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
        ClientModels::MessageList<ClientModels::RewardResult> told;
        told.push_back({.isSentToInbox = true});
        BlackboardQueryUtils::ApplyRewardResult(told);
    }

    void JoinsAClub() { Join(OPEN_CLUB); }
    void IsLetIntoAClub() {
        Join(PRIVATE_CLUB);
        Skip(Local::MINUTE);
        KorvaneClientAPI::ClubListRequest({});  // with which the server looks whether he has waited long enough
        WaitUntil("the club",
                  [] { return BlackboardQueryUtils::StateValue<int64_t>{"/clubInfo/id"}() == PRIVATE_CLUB; });
    }
    void LeavesHisClub() {
        KorvaneClientAPI::LeaveClub({}, BlackboardQueryUtils::LeaveClub);
        WaitUntil("the end", [] { return BlackboardQueryUtils::GetMyClubId() == 0; });
    }
    void Join(int64_t clubId) {
        if (BlackboardQueryUtils::GetMyClubId() > 0) LeavesHisClub();
        KorvaneClientAPI::JoinClub({.clubId = clubId}, [clubId](const ClientModels::ClubJoinResponse& answer) {
            BlackboardQueryUtils::EnterClub(answer, clubId, 1);
        });
        Run(0.5);
    }
    void LinksAnAccount() {
        const std::string email = "a@b.c";
        Prepare(
            [&](Local::Call& call) { call.player.Kept<ClientModels::SsoAccountInfo>("account/links").email = email; });
        BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "ssoAccountInfo")->SetValue("email", email);
        Changes::Tell();
    }
    void ForgetAccount() {
        Prepare([](Local::Call& call) { call.player.Kept<ClientModels::SsoAccountInfo>("account/links") = {}; });
        BlackboardUtils::DestroyBlackboard(MainBlackboard::Get(), "ssoAccountInfo");
    }

    // In large frames, as nobody watches.
    void Pass(double seconds) {
        constexpr double LARGE_FRAME = 0.25;
        for (double passed = 0; passed < seconds; passed += LARGE_FRAME) {
            Skip(static_cast<int64_t>(LARGE_FRAME * 1000));
            app->Frame(LARGE_FRAME);
            FinishBackgroundJobs();
            FinishTransfers();
        }
    }
    void Open(const Place& place) {
        for (const char* const path : place.taps) {
            for (const char* const arrow : {"Button Down", "Button Up"})
                for (int i = 0; i < 8 && !CanTap(path) && TryTap(arrow); ++i) Pass(0.5);
            Tap(path);
        }
        Pass(REST);
    }
    void Close(const Place& place) {
        ClosePopups(0);
        if (!place.taps.empty()) return;
        Enter("golden");
        Leave();
    }
    void ClosePopups(int butFor) {
        while (PopupManager::Instance()->popupCount() > butFor) {
            if (!TryTap("Popup Manager/Button Yes")) Back();
            Pass(0.3);
        }
    }
    static std::string GetScreen() {
        const auto* const top = PopupManager::Instance()->Peek();
        return top ? top->sceneObject->name : "";
    }
    // Without clocks, and of what grows by itself only its size. Of texts that take turns, all.
    Lines Read(const Place& place) {
        static const std::regex CLOCK("[0-9]+(:[0-9][0-9])+"), GROWTH("(,[0-9]+)+");
        Lines lines;
        for (int i = 0; i < 10; ++i) {
            for (const char* const root : place.shown)
                for (const SceneObject* const object : FindAll(root))
                    for (const Label* const label : object->GetAllBelow<Label>()) {
                        const bool grows = label->Get<ChaseTypeLong>();
                        const std::string text = std::regex_replace(label->GetText(), CLOCK, "0:00");
                        lines.insert(label->sceneObject->GetParent()->name + ": " +
                                     (grows ? std::regex_replace(text, GROWTH, "...") : text));
                    }
            Pass(1);
        }
        return lines;
    }
    static std::string Without(const Lines& lines, const Lines& others) {
        std::string text;
        for (const std::string& line : lines)
            if (!others.contains(line)) text += "\n    " + line;
        return text;
    }
    // Whatever has changed, each place then reads like the same one opened anew.
    void Compare(std::span<const Place> places, std::span<const Change> changes) {
        for (const Place& place : places) {
            ForgetAccount();
            Open(place);  // the first visit may explain it
            Close(place);
            Open(place);
            for (const Change& change : changes) {
                const int popups = PopupManager::Instance()->popupCount();
                (this->*change.make)();
                Pass(REST);
                ClosePopups(popups);  // which have told of it
                const std::string screen = GetScreen();
                const Lines followed = Read(place);
                Close(place);
                Open(place);
                if (GetScreen() != screen) continue;  // the way there leads elsewhere now
                const Lines anew = Read(place);
                EXPECT_TRUE(followed == anew) << place.name << ", once " << change.name << "\nit still says"
                                              << Without(followed, anew) << "\nin place of" << Without(anew, followed);
            }
            Close(place);
        }
    }
    static constexpr int64_t OPEN_CLUB = 1, PRIVATE_CLUB = 2;
    static constexpr double REST = 3;  // until amounts have counted up, and cells have flipped
};

TEST_F(FactorsTour, WhatAnOpenScreenPromisesMovesWithWhatItHangsOn) {
    const Place places[] = {
        {"lobby", {}, {"Navigation Pot Of Gold", "Navigation Buy Button", "Lobby Meta Icons", "Lobby Bottom"}},
        {"coin shop", {"Navigation Buy Button"}},
        {"gem shop", {"Navigation Buy Button", "Tab Gem"}},
        {"gem sale", {"Navigation Buy Button", "Button Item Sale"}},
        {"tiers", {"Navigation Buy Button", "Tier Bonus Area"}},
        {"pot", {"Navigation Pot Of Gold"}},
        {"daily wheel", {"Button Daily Spin"}},
        {"inbox", {"Button Lobby Inbox"}},
        {"event challenge", {"Button Lobby Challenge"}},
        {"daily challenge", {"Button Lobby Challenge", "Tab Daily"}},
        {"pass", {"Button Lobby Challenge", "Tab Vivo Dizu"}},
        {"lounge", {"VIP Lounge Event Button"}},
        {"building", {"Dorod Ovuzuz Event Button"}},
        {"scratchers", {"Event Button/Lobby Button Scene"}},
        {"hidden objects", {"Hidden Objects Event Button"}},
    };
    const Change changes[] = {
        {"events have begun", &FactorsTour::EventsBegin}, {"a tier is reached", &FactorsTour::TierIsReached},
        {"a letter has come", &FactorsTour::LetterComes}, {"badge and events are over", &FactorsTour::AllEnds},
        {"a badge has come", &FactorsTour::BadgeComes},
    };
    Start();
    BadgeComes();
    Compare(places, changes);
}

TEST_F(FactorsTour, WhatAnOpenScreenSaysFollowsWhoThePlayerIs) {
    const Place places[] = {
        {"lobby", {}, {"Lobby Meta Icons", "Lobby Bottom"}},
        {"friends", {"Button Lobby Friend"}},
        {"shop", {"Navigation Buy Button"}},
        {"club challenge", {"Button Lobby Challenge", "Tab Club"}},
        {"lounge", {"VIP Lounge Event Button"}},
        {"scratchers", {"Event Button/Lobby Button Scene"}},
    };
    const Change changes[] = {
        {"he has joined a club", &FactorsTour::JoinsAClub},
        {"he has left it", &FactorsTour::LeavesHisClub},
        {"another one has let him in", &FactorsTour::IsLetIntoAClub},
        {"he has linked an account", &FactorsTour::LinksAnAccount},
    };
    Start();
    BadgeComes();
    Compare(places, changes);
}

}
