/*
 * Turns taps on a notice or on its component buttons into one action. Both ways write "_action" to
 * the blackboard and send "DoAction", which ends in the virtual DoAction that subclasses extend
 * with reports and closing. In a preview the background isn't made clickable and nothing is
 * reported.
 */
#include "lobby/notices/NoticeView.h"

#include "analytics/BiEventUtils.h"
#include "shop/iam/Actions.h"
#include "state/Lists.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

using IAMUtils::GetActionOf;

void NoticeView::SetUp() {
    OnEvent("DoAction", [this] { DoAction(); });
    OnEvent("OnClickButton", &NoticeView::OnClickButton);
}

void NoticeView::SetComponents(Blackboard* notice, IAMUtils::ComponentViewer viewer) {
    // The earlier components go first, so a second call replaces them instead of adding to them.
    for (SceneObject* const component : componentObjList) Destroy(component);
    // These three are set here for every caller, and whatever the caller put in them is
    // overwritten.
    viewer.owner = sceneObject;
    viewer.viewerInfo = notice;
    viewer.isPreview = isPreview;
    componentObjList = IAMUtils::MakeComponents(viewer, ReadValue<BlackboardList>(notice, "commonComponentList"));
}

void NoticeView::SetClickable(Blackboard* notice, Element background) {
    const Ref action = GetActionOf(notice);
    if (isPreview || !action) return;
    Write("_action", action);
    background.OnClick(Act<>([this, action, background] {
        // Written again at the tap, because a component button may have put its own action there
        // since.
        Write("_action", action);
        Root().Send({"DoAction", 0, Ref<ContextElement>(background)});
    }));
}

void NoticeView::OnClickButton(const EventData& event) {
    const auto button = event.value.To<Ref<ContextElement>>();
    // The action is that of the button's own component, not that of the notice. Without one the
    // tap does nothing.
    Blackboard* const action =
        GetActionOf(ReadValue<Ref<Blackboard>>(Blackboard::Of(*button->sceneObject), "componentBB"));
    if (!action) return;
    Write("_action", action);
    Root().Send({"DoAction", 0, button});
}

void NoticeView::DoAction() {
    IAMUtils::DoAction(sceneObject, Read<Ref<Blackboard>>("_action"),
                       {.fromType = Read<std::string>("_fromType", "notice"),
                        .noticeId = Read<int>("_noticeID", 0),
                        .slbId = Read<std::string>("_slbID", "")});
}

void NoticeView::Report(bool isTap) const {
    if (isPreview) return;
    // Showing starts a new context and a tap reuses it, so the two reports can be matched. Hence
    // the showing must be reported first.
    if (!isTap) Write("_biContextID", BiEventUtils::GenerateContextID());
    std::string contextId = GetContextId();
    BiEventUtils::SendBiClientNotice(&Board(), isTap, "noticeInfo", Read<int64_t>("endTimestamp", 0), contextId);
}

DESCRIBE(NoticeView, View, FIELDS(isPreview))

}
