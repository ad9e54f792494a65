// The life of the app, and the player's account.

#include "analytics/BICustomEvents.h"
#include "analytics/TutorialType.h"
#include "analytics/VipClubFunnel.h"
#include "core/settings/ApplicationSettings.h"
#include "device/NativeHelper.h"
#include "engine/app/Screen.h"
#include "engine/device/Device.h"
#include "engine/draw/gl/GlContext.h"
#include "net/RequestState.h"
#include "tasks/analytics/EventTask.h"

namespace Korvane::MetaTasks::BI {

// Declares an enumeration and its names from one list, so that the two can't drift apart. Some of
// the names end up in events through NameOf and LowerName, so renaming a value changes what is
// reported: BIPolicyType::trigger is sent as "trigger".
#define NAMED_ENUM(name_, ...)        \
    enum class name_ { __VA_ARGS__ }; \
    ENUM_NAMES(name_, __VA_ARGS__)
NAMED_ENUM(FasType, Pause, Resume)
NAMED_ENUM(BIPolicyType, trigger, agree)
NAMED_ENUM(BITutorialStep, TRIGGER, CLICK, CLOSE)
NAMED_ENUM(BIFirstLoginType, GUEST, FACEBOOK, APPLE)
NAMED_ENUM(SSOConnectType, EMAIL, FACEBOOK, APPLE)
#undef NAMED_ENUM

namespace {

ACTION(BI_install, "") {
    // SendClientInstall is handed over as the receiver of the referrer, so the event depends on
    // that answer and may go out after this task has ended. Without the flag the referrer isn't
    // even asked for.
    if (STATE.Flag("/deviceFirstInstalled")) NativeHelper::GetReferrerUrl(SendClientInstall);
};

ACTION(BI_login, "", bool isfirstLogin) {
    // Only the presence of /pushInfo decides click_pn; what it holds isn't looked at. Without it
    // the column is still sent, as an empty text.
    Columns dict{{"distance_from_last_login", STATE.Long("/distanceFromLastLoginTimestamp")},
                 {"click_pn", STATE.Child("/pushInfo") ? "click_pn" : ""}};
    STATE.CopyTo(dict, "ip_address", "/clientIp");
    STATE.CopyTo(dict, "country", "/clientCountry");
    STATE.CopyTo(dict, "state", "/clientState");
    STATE.CopyTo(dict, "city", "/clientCity");
    Append(dict, {{"coin", STATE.Long("/creditBeforeReward")},
                  {"os_version", ApplicationSettings::GetOperatingSystem()},
                  {"locale", ApplicationSettings::GetDeviceLanguage()},
                  {"device_name", ApplicationSettings::GetDeviceModel()},
                  {"device_push_setting", GetDevicePushSetting()}});
    SendAE("client_login", dict);
    // At the very first login this reports the coins the player had apart from the daily bonus, so
    // the bonus is taken off again: a credit of 1500 with a bonus of 500 gives 1000.
    if (STATE.Int("/me/loginCount") == 1)
        SendAE("client_initial_coin",
               {{"earn_coin", STATE.Long("/me/credit") - STATE.Long("/dailyBonusResult/earnCredit")}});
    // This flag comes from the graph and isn't derived from loginCount, so either condition can
    // hold without the other.
    if (isfirstLogin) BICustomEvents::FAS(false);
    Track("login");
};

// Where there is no graphics card, the processor paints on all its cores.
ACTION(BI_client_device_info, "") {
    const Device::Info device = Device::Current().GetInfo();
    const GlContext::Card card = GlContext::GetCard();
    // An empty version text stands for having no card, and three columns follow from it. With 8
    // processors and no card they are "Software", true and 0; with a card they are "OpenGLES3",
    // false and 30. A single processor without a card gives false for the threads.
    const bool hasCard = !card.version.empty();
    SendAE("client_device_info", {{"device_model", ApplicationSettings::GetDeviceModel()},
                                  {"device_type", "Desktop"},
                                  {"os_version", ApplicationSettings::GetOperatingSystem()},
                                  {"cpu_count", device.processors},
                                  {"cpu_frequency", device.processorSpeed},
                                  {"cpu_type", device.processor},
                                  {"memory", device.memory},
                                  {"gpu_type", hasCard ? "OpenGLES3" : "Software"},
                                  {"gpu_vendor", card.vendor},
                                  {"gpu_version", card.version},
                                  {"gpu_memory", 0},
                                  {"gpu_multi_threaded", !hasCard && device.processors > 1},
                                  {"gpu_shader_level", hasCard ? 30 : 0},
                                  {"screen_width", Screen::Current().width},
                                  {"screen_height", Screen::Current().height},
                                  {"device_push_setting", GetDevicePushSetting()}});
};

// The context id is what ties the steps together. The first step finds the variable empty and
// fills it; steps that are given the same variable then send the same id. Optional columns that
// have no value go out as null, and a passiveEventID of 0 counts as no value.
ACTION(BI_client_loading_funnel, "BI client_loading_funnel({0}, {1})", Text step, Text loadingType, Out<Text> contextID,
       Text metaType, Text metaDBID, int64_t passiveEventID) {
    SendAE("client_loading_funnel", {{"type", loadingType},
                                     {"step", step},
                                     {"context_id", Filled(contextID)},
                                     {"meta_type", NullIfEmpty(metaType)},
                                     {"passive_event_id", NullUnless(passiveEventID != 0, passiveEventID)},
                                     {"meta_db_id", NullIfEmpty(metaDBID)}});
};

ACTION(BI_fas, "", FasType fasType) { SendAE("fas", {{"sub_event_id", LowerName(fasType)}}); };

// Reports, once, an answer that was left in the device's preferences under KEY. Where none is
// waiting, the task ends without an event, so a graph may run it at any time.
ACTION(BI_push_allow, "") {
    constexpr std::string_view KEY = "AE_PUSH_ALLOW_DATA";
    if (ApplicationSettings::LogSystem()) Log::Info("Check push allow event");
    Preferences& preferences = Preferences::Current();
    if (!preferences.Has(KEY)) return;
    // The answer is stored as a number: 0 is a refusal, and any other value counts as agreement.
    SendAE("client_native_push_allow_popup", {{"action_type", preferences.GetInt(KEY) ? "agree" : "disagree"}});
    // The key goes away only after the event has been handed over, and is saved at once. Without
    // this the next run, or the next start of the app, would report the same answer again.
    preferences.Remove(KEY);
    preferences.Save();
};

ACTION(BI_privacy_policy, "", BIPolicyType type) {
    const Value version = STATE.Any("/values/misc/POLICY_VERSION");
    if (!version.IsNone()) SendAE("client_privacy_policy_popup", {{"type", NameOf(type)}, {"version", version}});
    // Unlike the other tasks here, this one returns a result: false when the state holds no policy
    // version, in which case nothing was sent.
    return !version.IsNone();
};

ACTION(BI_client_age_gate, "", int age, Text type) {
    // The age counts only once the player has answered: with "trigger" and 25 the column is null,
    // with any other type it is 25.
    BICustomEvents::SendAgeGate(type, NullUnless(type != "trigger", age));
};

ACTION(BI_tutorial, "", TutorialType tutorialType, BITutorialStep type) {
    SendAE("client_tutorial_progress", {{"tutorial_type", LowerName(tutorialType)}, {"type", LowerName(type)}});
};

// The funnel's state lives outside the tasks. This sets its type, ClearVIPFunnelInfo clears it,
// and the events below ask for its context id at the moment they run. Clearing between two of them
// therefore breaks the tie between their reports.
ACTION(GenerateVIPFunnelInfo, "Generate VIP Funnel Info : {0}", BIVIPClubFunnelType type) {
    SetVIPClubFunnelType(type);
};
ACTION(ClearVIPFunnelInfo, "Clear VIP Funnel Info") { ClearVIPClubFunnel(); };
ACTION(BI_client_vip_club_funnel, "client_vip_club_funnel({0})", BIVIPClubFunnelStep step, bool isAutoFill) {
    SendVIPClubFunnel(step, isAutoFill);
};
ACTION(BI_first_login_option, "BI_first_login_option({0})", BIFirstLoginType loginOption) {
    // The enumeration's number is the index: GUEST is 0 and gives "guest", FACEBOOK is 1, APPLE is
    // 2. The list and BIFirstLoginType have to keep the same order, and a new value needs a new
    // entry.
    const List<Text> loginOptionList{"guest", "fb_connect", "apple_connect"};
    SendAE("client_first_login_option", {{"selected_option", ItemAt(loginOptionList, static_cast<int>(loginOption))},
                                         {"context_id", GetVIPClubFunnelContextID()}});
};
ACTION(BI_client_click_email_popup, "") {
    SendAE("client_click_email_popup", {{"context_id", GetVIPClubFunnelContextID()}});
};
ACTION(BI_client_click_fb_popup, "") {
    SendAE("client_click_fb_popup", {{"context_id", GetVIPClubFunnelContextID()}});
};

ACTION(BI_sso_connect, "adjust_sso_connect({0})", SSOConnectType type) {
    // The same indexing as above, but SSOConnectType begins with EMAIL, so 0 is "email_connect"
    // here. Only the trackers hear of it; no event goes to the stream.
    Track(ItemAt(List<Text>{"email_connect", "fb_connect", "apple_connect"}, static_cast<int>(type)));
};
// BI_sso_connect with FACEBOOK tracks this same name, so a graph that runs both for one connection
// counts it twice.
ACTION(BI_fb_connect, "") { Track("fb_connect"); };
ACTION(BI_email_connect, "") { Track("email_connect"); };

ACTION(BI_client_click_update_nudge, "") {
    SendAE("client_click_update_nudge", {{"nudge_client_version", STATE.Text("/recentClientNumberVersion")}});
};
ACTION(BI_client_click_update_meta_icon, "client_click_update_meta_icon(type : {0})", bool isInGame) {
    SendAE("client_click_update_meta_icon", {{"type", isInGame ? "in_game" : "lobby"}});
};
ACTION(BI_update_reward, "") {
    constexpr StateValue<int64_t> REWARD{"/versionUpdateRewardCredit"};
    // The reward has to be read before it is set to 0 below, or earn_coin would be 0. Afterwards a
    // second run reports 0 until something sets the reward again.
    SendAE("client_update_reward", {{"earn_coin", REWARD()}});
    REWARD.Set(0);
};
ACTION(BI_change_photo_reward, "", int64_t earnCoin) {
    SendAE("client_change_photo_reward", {{"earn_coin", earnCoin}});
};

ACTION(BI_level_up, "", int level) { BICustomEvents::SendLevelUp(level); };
ACTION(BI_tier_up, "", int tier) { BICustomEvents::SendTierUp(tier); };

}

}
