#include "analytics/BiEventUtils.h"
#include "analytics/ChallengeEvents.h"
#include "app/messages/IAMRouter.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/requests/GameEntry.h"
#include "blackboard/MainBlackboard.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "core/text/StringTableUtils.h"
#include "engine/files/Preferences.h"
#include "engine/ui/layout/Rectangle.h"
#include "events/Trigger.h"
#include "lobby/main/LevelUpController.h"
#include "lobby/main/MainController.h"
#include "lobby/notices/NoticeList.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/StateValue.h"
#include "state/Tutorials.h"
#include "state/games/Games.h"
#include "state/metagames/LevelUpDash.h"
#include "state/metagames/Scratchers.h"
#include "state/metagames/VipLounge.h"
#include "state/rewards/Rewards.h"
#include "state/rules/AccountUtils.h"
#include "state/rules/TimeUtils.h"
#include "ui/popup/PopupManager.h"
#include "views/PopupView.h"
#include "wire/enums/Inbox.h"

namespace Korvane {

// Shows what waits for who comes into the lobby, one after the other as its graph says. Of what only asks for his
// attention there is one thing in each lobby, and the rest has its turn later.
class LobbyGreeting : public View {
    OBJECT(LobbyGreeting)

    Ref<SceneObject> tutorials;  // whose blackboard lists them

    Routine Show(std::string scene) {
        co_await Greet(scene);
        HoldBack();
    }
    Routine Remind(std::string scene) {
        hasCalled = true;
        co_await Greet(scene);
    }
    bool MayCall() const { return !hasCalled; }
    Routine ShowAgeGate() {
        constexpr const char* PASSED = "AGE_GATE_PASSED";
        if (!Read<bool>("/values/misc/AGE_GATE_OCCUR", false) || Preferences::Current().GetInt(PASSED) > 0) co_return;
        if (!(co_await Greet("Popup Age Gate Scene")).IsNone()) Preferences::Current().SetInt(PASSED, 1);
    }
    Routine ShowWelcomeBack() {
        if (Read<bool>("/accountRemovalInfo/accountRemovalRequested", false))
            co_await Greet("Popup Delete Account Welcome Back Scene");
    }
    // Leaves the context id of the consent in "contextId".
    Routine ShowTerms() {
        const PopupValues values{{"_biContextID", BiEventUtils::GenerateContextID()}};
        Write("contextId", values[0].second);
        co_await Greet("Popup Terms Of Use Scene", values);
    }
    // Who wants to see it is led there, and greeted on when he comes back.
    Routine ShowNewFeature(ClientModels::LockedFeatureType feature) {
        using enum ClientModels::LockedFeatureType;
        const PopupValues values{{"featureType", feature}};
        hasCalled = true;
        if (feature == CLUB) BlackboardQueryUtils::RememberTutorial("club");  // which would say the same
        if ((co_await Greet("Popup New Feature Unlocked Scene", values)).IsNone()) co_return;
        if (feature == CHALLENGE) co_await Greet("Popup Challenge Scene");
        if (feature == CLUB) co_await Greet("Club Scene");
        if (feature == EARLY_ACCESS) co_await Greet("Early Access Scene");
        if (feature != TOURNAMENT) co_return;
        const int last = Read<int>("/enterGameInfo/gameId", 0);  // none since the login: all have one
        const int gameId =
            last > 0 ? last : BlackboardQueryUtils::GetRandomGameID(0, BlackboardQueryUtils::GetMyLevel());
        GoIntoGame({.gameId = gameId, .enterType = "EnterGame", .fromType = "tournament"});
    }
    Routine ShowDailyBonus() {
        if (!Read<Ref<Blackboard>>("/dailyBonusResult", nullptr)) co_return;
        co_await Greet("Daily Bonus Scene");
        BlackboardUtils::DestroyBlackboard(MainBlackboard::Get(), "dailyBonusResult");
        HoldBack();
        const PopupValues fromLogin{{"fromLogin", true}};
        if (Read<bool>("/dailyBonusNeedMorePopupEnabled", false))
            co_await Greet("Popup Daily Bonus Shop Scene", fromLogin);
    }
    // What the login has done about earlier purchases.
    Routine ShowPurchaseNews() {
        using BlackboardQueryUtils::StateValue;
        constexpr StateValue<bool> IS_RECOVERED{"/enableRecoverProduct"}, NEEDS_SUPPORT{"/needPurchaseCS"};
        if (IS_RECOVERED()) co_await Tell(Read<std::string>("/recoverProductMessage"));
        if (NEEDS_SUPPORT()) co_await Tell(StringTableUtils::GetGlobalText("PURCHASE_NEEDS_SUPPORT"));
        IS_RECOVERED.Set(false);
        NEEDS_SUPPORT.Set(false);
        if (Read<int64_t>(BAD_BEAT_COINS, 0) > 0) co_await Greet("Popup BBB Reward Scene");
        HoldBack();
    }
    // Coins for a newer version of the app, which the server has promised.
    Routine ShowUpdateReward() {
        constexpr BlackboardQueryUtils::StateValue<int64_t> REWARD{"/versionUpdateRewardCredit"};
        if (REWARD() == 0) co_return;
        co_await Tell(StringTableUtils::GetGlobalText("VERSION_UPDATE_REWARD", {REWARD()}));
        AEUtils::SendAE("client_update_reward", {{"earn_coin", REWARD()}});
        REWARD.Set(0);
        HoldBack();
    }
    Routine ShowUnfinishedScratcher() {
        if (const std::string told = TakeUnfinishedScratcher(); !told.empty()) co_await Tell(told);
    }
    Routine ShowStatusMatchResult() {
        using enum ClientModels::StatusMatchResult;
        if (Read<ClientModels::StatusMatchResult>("/statusMatchResult", NO_RESULT) < PASS) co_return;
        co_await Greet("Popup Status Match Result Scene");
        BlackboardUtils::SetOrCreateValue(MainBlackboard::Get(), "statusMatchResult", NO_RESULT);
    }
    // What meta-games have made good, and how a season of theirs has ended.
    Routine ShowMetaGameNews() {
        using namespace BlackboardQueryUtils;
        for (const auto tell : {&MainController::MetaGameCompensation, &MainController::MetaGameRewardPopup}) {
            co_await LetHimLook();
            const Routine telling = (*MainController::Instance().*tell)();
            hasGreeted |= PopupManager::IsAnyOpen();
            co_await telling;
        }
        HoldBack();
        // What his last turns have brought, if he was gone before it could be told.
        const Routine telling = LevelUpController::Instance()->TellRest();
        hasGreeted |= telling.IsRunning();
        co_await telling;
        if (isFromGame && IsVipLoungeEnabled() && IsVipLoungeUserActive() && IsVipLoungeBadgeEarned(false)) {
            hasGreeted = true;
            co_await LetHimLook();
            EventTrigger welcomed(this, "OnCloseWelcomePopup");
            EventSender::SendGlobalMetaEvent({"CheckVipLoungeOpen", 0, Ref(sceneObject)});
            co_await WaitUntilTrigger(&welcomed);
        }
        if (LevelUpDash::Utils::GetCurrentMissionRewardResultList().empty()) co_return;
        hasGreeted = true;
        co_await LetHimLook();
        EventSender::SendGlobalMetaEvent({"OpenLevelUpDash"});
        while (PopupManager::IsAnyOpen()) co_await NextFrame();
    }
    // How the clubs have ended a season, which the lobby goes on telling for a while.
    Routine ShowFinalRankings() {
        struct Ranking {
            const char *info, *shownAt, *scene;
        };
        static constexpr Ranking RANKINGS[] = {
            {"clubArenaRankingPopupInfo", "CLUBARENA_NOTICE_COOLTIME", "Popup Meta Game End Notice Scene"},
            {"didaRuvevozRankingPopupInfo", "BOSSRAIDERS_NOTICE_COOLTIME", "Popup Boss Raiders End Notice Scene"}};
        for (const Ranking& each : RANKINGS) {
            if (Read<BlackboardList>(std::string("/") + each.info + "/clubRanking", {}).empty()) continue;
            if (TimeUtils::HasPassed(TimeUtils::ONE_DAY_MS, PlayerPrefsUtils::GetInt64(each.shownAt, 0) * 1000))
                co_await Greet(each.scene);
            BlackboardUtils::DestroyBlackboard(MainBlackboard::Get(), each.info);
        }
    }
    // The first lobby after a login has its own.
    Routine ShowMessages() {
        using enum ClientModels::InAppMessageTriggerType;
        co_await LetHimLook();
        if (!hasCalled)
            hasCalled =
                co_await IAMRouter::ShowMessages(this, isFromGame ? ENTER_LOBBY_FROM_GAME : ENTER_LOBBY_FROM_LOGIN);
    }
    // By themselves the offers come last, where nothing else was to be seen.
    Routine ShowOffers() {
        if (!hasGreeted && !hasCalled && !PopupManager::IsAnyOpen())
            co_await MainController::Instance()->OpenEventOfferPopupCoroutine();
    }
    // Once for each version, after a game.
    Routine ShowRating() {
        constexpr const char* ASKED_VERSION = "RATE_US_ASKED_VERSION";
        constexpr int LEAST_LEVEL = 10;
        const int version = ApplicationSettings::GetClientVersionNumber();
        if (hasCalled || !isFromGame || Read<int>("/me/level") < LEAST_LEVEL ||
            AccountUtils::GetLinkReward("RATE") == 0 || Preferences::Current().GetInt(ASKED_VERSION) >= version ||
            Read<int>("/me/lastRatedClientNumberVersion", 0) >= version)
            co_return;
        Preferences::Current().SetInt(ASKED_VERSION, version);
        co_await Remind("Popup Rate Us Scene");
    }
    // Points at what the player's level has opened, one thing in each lobby. What doesn't show now has its turn later.
    Routine ShowTutorial() {
        using BlackboardQueryUtils::ReadValue;
        if (hasCalled || PopupManager::Instance()->Exist()) co_return;
        for (Blackboard* const step : ReadValue<BlackboardList>(Blackboard::Of(*tutorials), "lobby_tutorials")) {
            const auto target = step->GetValue<Ref<Rectangle>>("rectTransform");
            if (!target || !target->sceneObject->IsActive() || Length(target->sceneObject->WorldMatrix().y) == 0)
                continue;
            BlackboardQueryUtils::RememberTutorial(ReadValue<std::string>(step, "tutorialBB/key"));
            hasCalled = true;
            co_await Greet("Lobby Tutorial Scene",
                           {{"marked", target}, {"text", ReadValue<std::string>(step, "text")}});
            while (PopupManager::Instance()->Exist()) co_await NextFrame();  // who has pressed it looks there first
            co_return;
        }
    }
    Routine ShowNotices() {
        co_await LetHimLook();
        if (hasCalled || Read<BlackboardList>("/noticeList", {}).empty()) co_return;
        if (auto* const notices = MetaObjectUtils::MakeScene<NoticeList>("Notice List Scene",
                                                                         MetaPopupUtils::PopupManagerAreaTransform()))
            notices->Initialize();
    }

    // Before the bars show the balance.
    void OnCreate() override {
        View::OnCreate();
        HoldBack();
    }

protected:
    void SetUp() override {
        isFromGame = Read<bool>("/isGreeted", false);
        BlackboardUtils::SetOrCreateValue(MainBlackboard::Get(), "isGreeted", true);
        if (!isFromGame) BiEventUtils::SendChallengeStart();
    }

private:
    static constexpr const char* BAD_BEAT_COINS = "/bbbRewardInfo/credit";

    // What the login and the lobby have given, until its popup has told of it.
    void HoldBack() {
        const auto stamped = Read<BlackboardList>("/dailyBingoInfo/rewardList", {});
        int64_t coins = BlackboardQueryUtils::GetRewardCoin(stamped);
        for (const char* const bonus : {"/dailyBonusResult/earnCredit", "/welcomeBackRewardInfo/totalEarnCredit",
                                        BAD_BEAT_COINS, "/versionUpdateRewardCredit"})
            coins += Read<int64_t>(bonus, 0);
        const auto rivodGems = Read<int64_t>("/rivodFinalReward/rewardGem", 0);
        MainController::Instance()->untold.Set(coins, BlackboardQueryUtils::GetRewardGem(stamped) + rivodGems);
    }

    // Nobody passes by one to a machine, as some need an answer.
    Task<Value> Greet(PopupScene scene, PopupValues values = {}) {
        hasGreeted = true;
        co_await LetHimLook();
        const Ref popup = OpenPopup(scene, values);
        if (popup) Ref(popup->Get<Popup>())->IgnoreFirstClicks();
        co_return co_await PopupView::AnswerOf(popup);
    }
    Routine Tell(std::string text) {
        hasGreeted = true;
        co_await LetHimLook();
        co_await ShowMessage(text);
    }
    // Nothing opens over what the player has opened by himself.
    static Routine LetHimLook() {
        while (PopupManager::IsAnyOpen()) co_await NextFrame();
    }

    bool isFromGame = false;
    bool hasGreeted = false;  // with anything
    bool hasCalled = false;   // for his attention
};
DESCRIBE(LobbyGreeting, View, FIELDS(tutorials),
         OPERATIONS(Show, ShowAgeGate, ShowRating, ShowWelcomeBack, ShowTerms, ShowNewFeature, ShowDailyBonus,
                    ShowPurchaseNews, ShowUnfinishedScratcher, ShowStatusMatchResult, ShowMetaGameNews,
                    ShowFinalRankings, ShowMessages, ShowOffers, Remind, MayCall, ShowTutorial, ShowNotices,
                    ShowUpdateReward))

}
