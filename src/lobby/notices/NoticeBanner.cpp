/*
 * Shows a notice as a banner and tells its caller how that went. UpdateBanner starts the loading
 * of the components and waits on isLoading, which their callback clears, before it sends
 * "OnBannerShown". A tap is reported and then carried out by NoticeView, except that the inbox
 * variant hands some actions to its caller.
 */
#include "lobby/notices/NoticeView.h"
#include "state/Lists.h"
#include "wire/enums/Notice.h"

namespace Korvane {

// A notice among the friends or in the inbox: that of its blackboard's "noticeInfo". Its caller hears whether its
// pictures could be loaded.
class NoticeBannerBase : public NoticeView {
    OBJECT(NoticeBannerBase)

    Routine UpdateBanner() {
        Blackboard* const notice = GetNotice();
        // Without a notice the routine ends at once, and the caller gets neither event.
        if (!notice) co_return;
        // Set before SetComponents, because a callback that came during that call would otherwise
        // be overwritten. A notice without components has nothing to wait for.
        isLoading = !BlackboardQueryUtils::ReadValue<BlackboardList>(notice, "commonComponentList").empty();
        SetComponents(notice, {.type = IAMUtils::ComponentViewerType::NOTICE,
                               .componentAnchor = sceneObject->Find("Anchor"),
                               .loadingArea = sceneObject->Find("LoadingArea"),
                               .onLoaded = Act<>([this] { isLoading = false; }),
                               .onFailed = Act<>([this] { OnFailed(); })});
        while (isLoading) co_await NextFrame();
        OnShown();
    }
    // This name hides the one of the base, so the call needs its qualifier.
    void SetClickable() { NoticeView::SetClickable(GetNotice(), Root()); }

    void SendAE(bool isAction) {
        if (GetNotice()) Report(isAction);
    }

protected:
    void DoAction() override {
        SendAE(true);
        NoticeView::DoAction();
    }

private:
    void OnShown() { EventSender::SendCalleeCallback(sceneObject, {"OnBannerShown"}); }
    void OnFailed() { EventSender::SendCalleeCallback(sceneObject, {"OnBannerFailed"}); }
    Blackboard* GetNotice() const { return Read<Ref<Blackboard>>("noticeInfo", nullptr); }

    bool isLoading = false;
};
DESCRIBE(NoticeBannerBase, NoticeView, OPERATIONS(UpdateBanner, SetClickable, SendAE))

class NoticeFriendsBannerController : public NoticeBannerBase {
    OBJECT(NoticeFriendsBannerController)
};
DESCRIBE(NoticeFriendsBannerController, NoticeBannerBase)

class NoticeInboxBannerController : public NoticeBannerBase {
    OBJECT(NoticeInboxBannerController)

protected:
    // What has to do with Facebook is left to the inbox.
    void DoAction() override {
        using enum ClientModels::ActionType;
        // The "_action" is the one that NoticeView wrote at the tap, just before it sent
        // "DoAction".
        const auto type = Read<ClientModels::ActionType>("_action/type");
        if (type != FACEBOOK_CONNECT && type != FACEBOOK_INVITE) return NoticeBannerBase::DoAction();
        // This path skips the base, which would have reported the tap, so it has to do so itself.
        // Either way it is reported once.
        SendAE(true);
        EventSender::SendCalleeCallback(sceneObject, {"OnClickBanner", 0, Read<Ref<Blackboard>>("_action")});
    }
};
DESCRIBE(NoticeInboxBannerController, NoticeBannerBase)

}
