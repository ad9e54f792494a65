/*
 * Reports notices, banners and the ranking message, and describes the action behind a notice or
 * banner. The senders for notices and banners run alike: they find the source under its owner, add
 * columns for its action, texts and image, and let AppendTimes write the timer columns last. The
 * caller passes in an end timestamp and gets back the one that was sent, or its own unchanged when
 * there was nothing to report.
 */
#include <fmt/ranges.h>

#include "analytics/BiEventUtils.h"
#include "state/LayoutImages.h"
#include "state/rules/TimeUtils.h"
#include "wire/enums/Notice.h"

namespace Korvane::BiEventUtils {

using namespace ClientModels;

namespace {

// Each type of action keeps its target in a different variable. An empty result means that there
// is none, and AppendCommonActionData then leaves the target column out.
std::string GetActionTarget(ColumnSource action) {
    switch (action.Enum<ActionType>("type")) {
    case ActionType::OPEN_LINK: return action.TextOrEmpty("url");
    case ActionType::OPEN_POPUP: return action.TextOrEmpty("popupType");
    case ActionType::OPEN_PROFILE_POPUP: return action.TextOrEmpty("targetUserId");
    case ActionType::COUPON_REDEEM: return action.TextOrEmpty("code");
    case ActionType::TRIGGER_IAM:
    case ActionType::OPEN_NOTICE_ACTION_POPUP: return action.TextOrEmpty("id");
    case ActionType::CHANGE_SCENE: return action.TextOrEmpty("sceneType");
    // The first favorite is the target: a list of 12 and 7 gives "12". With no favorites the case
    // falls through to the action's own gameId.
    case ActionType::ENTER_GAME_FAVORITE:
        if (const auto favorites = STATE.Any("/favoriteSlotIdList").To<List<int>>(); !favorites.empty())
            return std::to_string(favorites[0]);
        [[fallthrough]];
    case ActionType::ENTER_GAME: return action.TextOrEmpty("gameId");
    default: return "";
    }
}

// The last columns of a notice or a banner. Returns the end.
int64_t AppendTimes(Columns& dict, ColumnSource notice, int64_t endTimestamp) {
    // Without constraints the timer columns are left out, and the caller's end is sent as it came.
    if (const ColumnSource constraints = notice.Child("constraints")) {
        dict["show_end_timer"] = constraints.Flag("showEndTimer");
        dict["use_user_timer"] = constraints.Flag("useUserTimer");
        constraints.CopyTo(dict, "user_timer_min", "userTimer");
        // A user timer in use keeps the caller's end and counts the start back from it. An end of
        // 1000000 and a userTimer of 5 give 1000000 - 5 * 60000 = 700000. The start is written
        // into the notice itself, where the Append below reads it, so this must come first. In
        // other cases the notice's own endTimestamp replaces the caller's.
        if (constraints.Has("userTimer") && constraints.Flag("useUserTimer"))
            notice.Get()->SetValue("startTimestamp",
                                   endTimestamp - constraints.Int("userTimer") * TimeUtils::ONE_MIN_MS);
        else endTimestamp = notice.Long("endTimestamp");
    }
    Append(dict, {{"start_timestamp", notice.Long("startTimestamp")}, {"end_timestamp", endTimestamp}});
    return endTimestamp;
}

}

void AppendCommonActionData(Columns& dict, Blackboard* action, const char* typeColumn, const char* targetColumn) {
    // Without an action neither column is added. With one, the type column is set even if no
    // target is found.
    if (!action) return;
    dict[typeColumn] = ColumnSource(action).Text("type");
    if (const std::string target = GetActionTarget(action); !target.empty()) dict[targetColumn] = target;
}

int64_t SendBiClientNotice(Blackboard* owner, bool isClick, std::string_view noticePath, int64_t endTimestamp,
                           std::string& contextId) {
    // Done before the notice is looked up, so the context id is handled even when no notice is
    // there and nothing is sent. SendBiClientSLB does it only once the banner is found.
    FillContextID(contextId);
    const ColumnSource notice = ColumnSource(owner).Child(noticePath);
    if (!notice) return endTimestamp;
    Columns dict{{"type", isClick ? "click" : "trigger"},
                 {"notice_id", notice.Int("id")},
                 {"context_id", contextId},
                 {"notice_type", notice.Text("type")}};
    AppendNoticeActionData(dict, notice.Child("action").Get());
    Append(dict, {{"priority", notice.Int("priority")},
                  {"ab_test_tag", notice.Int("abTestTag")},
                  {"title", notice.Text("title")},
                  {"message", notice.Text("message")},
                  {"image_url", IAMUtils::GetImageUrlFromComponentViewer(notice.Get())}});
    // The column is there only with constraints; constraints that lack cooltimeSec send 0.
    if (notice.Child("constraints")) dict["cooltime_sec"] = notice.Int("constraints/cooltimeSec");
    endTimestamp = AppendTimes(dict, notice, endTimestamp);
    SendAE("client_notice", dict);
    return endTimestamp;
}

int64_t SendBiClientSLB(Blackboard* owner, std::string_view bannerPath, int64_t endTimestamp, std::string& contextId) {
    const ColumnSource banner = ColumnSource(owner).Child(bannerPath);
    if (!banner) return endTimestamp;
    Columns dict{{"slb_id", banner.Text("id")}, {"context_id", FillContextID(contextId)}};
    AppendSLBActionData(dict, banner.Child("action").Get());
    Append(dict, {{"priority", banner.Int("priority")},
                  {"comment", banner.Text("comment")},
                  {"image_url", IAMUtils::GetImageUrlFromComponentViewer(banner.Get())}});
    endTimestamp = AppendTimes(dict, banner, endTimestamp);
    SendAE("client_click_slb", dict);
    return endTimestamp;
}

void SendClientRankingIAMStatus(Blackboard* message, Blackboard* messageInfo) {
    std::vector<std::string> users;
    // A rank without a userId adds an empty text, so the list keeps one entry for each rank.
    for (const ColumnSource rank : ColumnSource(messageInfo).Children("rankList"))
        users.push_back(rank.TextOrEmpty("userId"));
    // The doubled braces in the format print as single ones: users "a" and "b" give "{a, b}", and
    // an empty rankList gives "{}". The columns set to Value() have nothing to tell here and go
    // out as null.
    SendAE("client_ranking_iam_status", {{"type", "top_winners"},
                                         {"meta_session_id", ColumnSource(message).TextOrEmpty("_biContextID")},
                                         {"passive_event_id", Value()},
                                         {"meta_db_id", Value()},
                                         {"start_timestamp", Value()},
                                         {"end_timestamp", Value()},
                                         {"user_list", fmt::format("{{{}}}", fmt::join(users, ", "))}});
}

}
