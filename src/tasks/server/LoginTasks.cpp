#include "analytics/ThirdPartyAnalyticsManager.h"
#include "app/errors/ErrorPopupHandler.h"
#include "app/errors/GlobalErrorHandler.h"
#include "app/popup/MetaInterruptionManager.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/settings/ApplicationSettings.h"
#include "core/text/StringTableUtils.h"
#include "device/NativeHelper.h"
#include "device/SocialManager.h"
#include "engine/base/Log.h"
#include "engine/device/CrashReport.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "graph/tasks/ActionTask.h"
#include "net/KorvaneClientAPI.h"
#include "state/PassiveEventManager.h"
#include "state/Screens.h"
#include "state/games/Games.h"
#include "state/metagames/LevelUpDash.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/DailyBoost.h"
#include "state/social/IgnoredUsers.h"
#include "tasks/MetaTask.h"
#include "wire/messages/Session.h"
#include "wire/messages/Social.h"

namespace Korvane::Tasks::Actions::ClientAPI {

using namespace ClientModels;
using namespace BlackboardUtils;
using StringTableUtils::GetGlobalText;

namespace {

constexpr BlackboardQueryUtils::StateValue<int> LOGIN_DAY{"/loginDay"};

// Texts that the server has instead of those of the client: {"GLOBAL": {"BUTTON_OK": "Fine"}}.
void UpdateTexts(const std::string& clientString) {
    if (clientString.empty()) return;
    try {
        Dictionary<std::string, std::string> texts;
        const Json tables = Json::Parse(clientString);
        for (const auto& [key, text] : tables["GLOBAL"].Members()) texts[key] = text.Text();
        if (!texts.empty()) StringTableUtils::UpdateString(StringTableType::Global, texts);
    } catch (const Json::ParseError& error) {
        Log::Warning("The login brings texts that can't be read: {}", error.what());
    }
}

// A player who was too young to be let in may try again some hours later.
void ReopenAgeGate() {
    constexpr int64_t WAIT = 6 * TimeUtils::ONE_HOUR_MS;
    auto& preferences = Preferences::Current();
    const auto declined = Date::Parse(preferences.GetText("AGE_GATE_DECLINE_TIME"));
    if (!declined || TimeUtils::GetCurrentLocalTime() - declined->ToMoment() <= WAIT) return;
    preferences.SetInt("AGE_GATE_TRY", 0);
    preferences.SetText("AGE_GATE_DECLINE_TIME", "");
}

// Takes over what the server knows of the player.
void OpenSession(LoginResponse answer) {
    Blackboard* const main = MainBlackboard::Get();
    BlackboardQueryUtils::ClearGameAndSlotInfos();
    BlackboardQueryUtils::ClearBlockedUserList();
    BlackboardQueryUtils::UpdateMuteUserList(std::exchange(answer.muteUserIdList, {}));
    ClientAPI2Blackboard::Serialize(main, answer);
    SetOrCreateValue(main, "fromLogin", true);
    SetOrCreateValue(main, "sessionAlive", true);
    LOGIN_DAY.Set(TimeUtils::TimestampToDays(TimeUtils::GetTimeStamp()));
    BlackboardQueryUtils::UpdateDailyBoostState();
    LevelUpDash::Utils::UpdateLevelUpDashState();

    if (answer.me) {
        TimeUtils::UpdateTotalSessionTime(answer.me->sessionTotalLength);
        NativeHelper::SetExternalUserId(answer.me->userId);
        CrashReport::Note("Meta.userId", answer.me->userId);
    }
    TimeUtils::UpdateSessionBeginTime();
    if (const auto& events = PassiveEventManager::Instance()) {
        events->Clear();
        events->AddEventInfoList(answer.serverTime, answer.ongoingEventList);
    }
    for (const char* list : {"feedEventList", "challengeEventList", "newEpicEventList"})
        GetOrCreateBlackboardList(main, list);
    UpdateTexts(answer.clientString);
    ThirdPartyAnalyticsManager::UpdateRevenueSection(answer.adjustConversionValueTargetRevenue);
    ReopenAgeGate();
}

// The popup stays, as there is nothing else to do than to get the new version.
void TellOfNewVersion(const ErrorDetailInfoDeprecatedVersion& detail) {
    ErrorPopupHandler::Instance()->OpenError(
        {.type = ErrorPopupType::OkWithTitle,
         .title = GetGlobalText("ERROR_DEPRECATED_VERSION_ERROR_WITH_TITLE"),
         .text = GetGlobalText("ERROR_DEPRECATED_VERSION_ERROR_WITH_REWARD", {detail.rewardCredit}),
         .buttonText1 = GetGlobalText("BUTTON_OK"),
         .buttonAutoClose1 = false,
         .callback1 = [url = detail.appDownloadUrl] { Device::Current().OpenUrl(url); }});
}

void TellError(const KorvaneHTTPError& error) {
    // Facebook's token has run out. A new one serves the next login.
    if (error.errorCode == Error::INVALID_ACCESS_TOKEN_ERROR && SocialManager::Instance())
        SocialManager::LoginFB([error](const auto&...) { GlobalErrorHandler::EndSession(error); });
    else if (error.errorCode != Error::DEPRECATED_VERSION_ERROR) GlobalErrorHandler::EndSession(error);
    else if (const auto* const detail = error.errorDetailInfo.As<ErrorDetailInfoDeprecatedVersion>())
        TellOfNewVersion(*detail);
}

// Opens the session. Without one, the popup that tells of the error takes over, and the task never ends.
class Login : public ActionTask {
    OBJECT(Login)

    std::string info() const override { return "Request Login"; }

protected:
    void OnExecute() override {
        constexpr float TIMEOUT = 20;  // seconds, for whatever is under way meanwhile
        if (ApplicationSettings::LogTest()) Log::Info("Request Login");
        float& timeout = ApplicationSettings::Instance()->webRequestTimeout;
        const auto restore = [usual = std::exchange(timeout, TIMEOUT)] {
            ApplicationSettings::Instance()->webRequestTimeout = usual;
        };
        KorvaneClientAPI::Login(
            {},
            [restore, task = Ref(this)](const LoginResponse& answer) {
                restore();
                if (!answer.values || !answer.values->assetBundleInfo) return TellError({});  // nothing could be loaded
                OpenSession(answer);
                if (task) task->EndAction();
            },
            [restore](const KorvaneHTTPError& error) {
                restore();
                TellError(error);
            });
    }
};
DESCRIBE(Login, ActionTask)

}

}

namespace Korvane::MetaTasks {

// Also an earlier one, once a wrong date is set right.
static bool HasDayBegun() {
    return TimeUtils::TimestampToDays(TimeUtils::GetTimeStamp()) != Tasks::Actions::ClientAPI::LOGIN_DAY();
}

// What a day brings comes with its first login, also for who has played on past midnight.
CONDITION(IsNewDay, "A day has begun since the login") { return HasDayBegun(); };

// For a lobby that stays open past midnight. What ends with the day is told first.
class IsNewDayInLobby : public ConditionTask {
    OBJECT(IsNewDayInLobby)

    std::string info() const override { return "A day has begun since the login, and nothing covers the lobby"; }

protected:
    void OnEnable() override { restsSince = World::Current().clock.realTime; }
    bool OnCheck() override {
        constexpr double REST = 5;
        const bool rests = HasDayBegun() && MetaSceneUtils::CheckSceneState(SceneState::LOBBY) &&
                           MetaInterruptionManager::MayCome(Unasked::Popup);
        if (!rests) OnEnable();
        return World::Current().clock.realTime - restsSince >= REST;
    }

private:
    double restsSince = 0;
};
DESCRIBE(IsNewDayInLobby, ConditionTask)

}
