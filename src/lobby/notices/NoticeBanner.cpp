#include "analytics/BiEventUtils.h"
#include "core/host/Analytics.h"
#include "lobby/notices/NoticeView.h"
#include "state/LayoutImages.h"
#include "state/rules/TimeUtils.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// A notice among the friends or in the inbox: that of its blackboard's "noticeInfo".
class NoticeBannerBase : public NoticeView {
    OBJECT(NoticeBannerBase)

    void UpdateBanner() {
        if (!GetNotice()) return;
        SetComponents(GetNotice(), {.type = IAMUtils::ComponentViewerType::NOTICE,
                                    .componentAnchor = sceneObject->Find("Anchor"),
                                    .loadingArea = sceneObject->Find("LoadingArea")});
    }
    void SetClickable() { NoticeView::SetClickable(GetNotice(), Root()); }

    // Reports that it was shown, or tapped. All its taps have one context.
    void SendAE(bool isAction) {
        Blackboard* const notice = GetNotice();
        if (isPreview || !notice) return;
        if (isAction && GetContextId().empty()) Write("_biContextID", BiEventUtils::GenerateContextID());
        BiEventUtils::Columns columns{{"type", isAction ? "click" : "trigger"},
                                      {"notice_id", Field("id")},
                                      {"context_id", isAction ? GetContextId() : BiEventUtils::GenerateContextID()},
                                      {"notice_type", Field("type").Text()}};
        BiEventUtils::AppendNoticeActionData(columns, Read<Ref<Blackboard>>("noticeInfo/action", nullptr));
        columns["priority"] = Field("priority");
        columns["ab_test_tag"] = Field("abTestTag");
        columns["title"] = Field("title");
        columns["message"] = Field("message");
        columns["image_url"] = IAMUtils::GetImageUrlFromComponentViewer(notice);
        AppendTimes(columns);
        Analytics::CustomEvent("client_notice", columns);
    }

protected:
    void DoAction() override {
        SendAE(true);
        NoticeView::DoAction();
    }

private:
    Blackboard* GetNotice() const { return Read<Ref<Blackboard>>("noticeInfo", nullptr); }
    Value Field(std::string_view path) const { return BlackboardUtils::FindValue(GetNotice(), path); }

    // A timer of the player's own is told as a start before 0.
    void AppendTimes(BiEventUtils::Columns& columns) const {
        const bool hasConstraints = Read<Ref<Blackboard>>("noticeInfo/constraints", nullptr);
        if (hasConstraints) {
            columns["cooltime_sec"] = Field("constraints/cooltimeSec");
            columns["show_end_timer"] = Field("constraints/showEndTimer");
            columns["use_user_timer"] = Field("constraints/useUserTimer");
            columns["user_timer_min"] = Field("constraints/userTimer");
        }
        const bool hasOwnTimer = Read<bool>("noticeInfo/constraints/useUserTimer", false);
        columns["start_timestamp"] = hasOwnTimer
                                         ? -Read<int>("noticeInfo/constraints/userTimer") * TimeUtils::ONE_MIN_MS
                                         : Read<int64_t>("noticeInfo/startTimestamp");
        columns["end_timestamp"] =
            hasConstraints && !hasOwnTimer ? Read<int64_t>("noticeInfo/endTimestamp") : int64_t{0};
    }
};
DESCRIBE(NoticeBannerBase, NoticeView, OPERATIONS(UpdateBanner, SetClickable, SendAE))

class NoticeFriendsBannerController : public NoticeBannerBase {
    OBJECT(NoticeFriendsBannerController)
};
DESCRIBE(NoticeFriendsBannerController, NoticeBannerBase)

class NoticeInboxBannerController : public NoticeBannerBase {
    OBJECT(NoticeInboxBannerController)
};
DESCRIBE(NoticeInboxBannerController, NoticeBannerBase)

}
