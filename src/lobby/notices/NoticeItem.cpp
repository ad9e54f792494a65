/*
 * Presents one notice in a popup and leads its tap to an action. SetUp takes the notice from the
 * blackboard, and UpdatePopupContext reports it as seen, then either shows a plain text or
 * prepares the timer, the click and the components. The animator becomes "Active" at once for a
 * text, but for a layout only when its contents have loaded. The two subclasses differ in where
 * their parts lie in the scene and in what follows the action: one moves a list on, the other
 * closes its popup.
 */
#include "engine/base/Log.h"
#include "engine/ui/layout/Rectangle.h"
#include "lobby/notices/NoticeView.h"
#include "shop/iam/Actions.h"
#include "state/inbox/Notices.h"
#include "views/timers/EventTags.h"
#include "wire/enums/Notice.h"

namespace Korvane {

// A notice as a popup: a title with a text, or a layout with the time that is left. Its blackboard has the "noticeInfo"
// and its "endTimestamp".
class NoticeItemBase : public NoticeView {
    OBJECT(NoticeItemBase)

    void UpdatePopupContext() {
        InitProperty();
        if (!noticeInfo) return;
        // Comes before any tap can be reported, since showing is what generates the context id
        // that the blackboard keeps for the taps.
        Report(false);
        // A text returns here, so it gets no timer, components or clickable background and is left
        // by its buttons.
        if (Read<ClientModels::NoticeTypes>("_type") == ClientModels::NoticeTypes::TEXT_POPUP) return SetPopupText();
        OnCheckTimer();
        // This and "_fromType" are what NoticeView::DoAction passes along with the action, so that
        // it is known which notice led there.
        Write("_noticeID", Read<int>("noticeInfo/id"));
        Write("_fromType", "notice");
        SetClickable(noticeInfo, GetBackgroundButtonElement());
        SetComponents(noticeInfo, {.type = IAMUtils::ComponentViewerType::NOTICE,
                                   .componentAnchor = GetComponentAnchor(),
                                   .loadingArea = GetLoadingArea(),
                                   .onLoaded = Act<>([this] { OnLoadedDownloadingContents(); })});
    }

protected:
    void DoAction() override {
        Report(true);
        NoticeView::DoAction();
    }
    void SetUp() override {
        NoticeView::SetUp();
        noticeInfo = Read<Ref<Blackboard>>("noticeInfo", nullptr);
        // A notice that has no type is treated as a POPUP, that is, as a layout. The type is
        // stored apart so that UpdatePopupContext can read it without a default.
        if (noticeInfo)
            Write("_type", Read<ClientModels::NoticeTypes>("noticeInfo/type", ClientModels::NoticeTypes::POPUP));
        else Log::Error("NoticeItemController.GetBlackboardValue failure. \"noticeInfo\" is invalid blackboard value.");
    }

    virtual SceneObject* GetComponentAnchor() const { return sceneObject->Find("Anchor"); }
    virtual SceneObject* GetLoadingArea() const { return sceneObject->Find("LoadingArea"); }
    virtual Element GetBackgroundButtonElement() const { return Root(); }
    // Keeps the popup out of its "Active" state until there is something to see. An override
    // should call this too, or the popup won't appear.
    virtual void OnLoadedDownloadingContents() { GetAnimator()->SetBool("Active", true); }

private:
    void SetPopupText() {
        SetText("Urgent/Text Title", Read<std::string>("noticeInfo/title"));
        SetText("Urgent/Text Context", Read<std::string>("noticeInfo/message"));
        SetActive("Urgent", true);
        // There is nothing to load for a text, so nobody else would set this.
        GetAnimator()->SetBool("Active", true);
    }

    // The server tells its place from the upper left corner, downwards.
    void OnCheckTimer() {
        const auto end = Read<int64_t>("endTimestamp", 0);
        const Element timer = Find("Timer");
        // An end of 0 means that the notice doesn't end. One that does still needs "showEndTimer"
        // to show its timer.
        timer.SetActive(end != 0 && Read<bool>("noticeInfo/constraints/showEndTimer", false));
        if (!timer.IsActive()) return;
        const auto place = timer.Get<Rectangle>();
        // Both anchors at {0, 1} make the upper left corner the origin. The y axis points up, so
        // the second value is negated: a timerPosX of 120 and a timerPosY of 40 become (120, -40).
        place->SetAnchors({0, 1}, {0, 1});
        place->SetAnchoredPosition({static_cast<float>(Read<int>("noticeInfo/constraints/timerPosX", 0)),
                                    -static_cast<float>(Read<int>("noticeInfo/constraints/timerPosY", 0))});
        ShowEventTag(timer, end);
    }

    Ref<Blackboard> noticeInfo;
};
DESCRIBE(NoticeItemBase, NoticeView, OPERATIONS(UpdatePopupContext))

// One of those that a NoticeList walks through: it is done with when its action is.
class NoticeItemController : public NoticeItemBase {
    OBJECT(NoticeItemController)

protected:
    void SetUp() override {
        NoticeItemBase::SetUp();
        for (const char* const button : {"Button Close", "Urgent/Button OK"})
            OnClick(button, &NoticeItemController::Next);
    }
    void DoAction() override {
        // Read before the action runs, so that nothing the action does to the board can change the
        // answer.
        const bool leaves = IAMUtils::EntersGame(Read<Ref<Blackboard>>("_action"));
        NoticeItemBase::DoAction();
        // Comes last because NoticeList destroys this item when it hears either "OnNextNotice" or,
        // with the popup, its closing. An action that enters a game ends the whole list, any other
        // one leads to the next notice.
        EventSender::SendGlobalMetaEvent({leaves ? "OnCloseNotice" : "OnNextNotice"});
    }

private:
    void Next() { EventSender::SendGlobalMetaEvent({"OnNextNotice"}); }
};
DESCRIBE(NoticeItemController, NoticeItemBase)

// One that a link has opened, inside a popup of its own.
class NoticeActionController : public NoticeItemBase {
    OBJECT(NoticeActionController)

protected:
    void SetUp() override {
        NoticeItemBase::SetUp();
        OnClick("Button Close", &NoticeActionController::Close);
        HoldBackButton(&NoticeActionController::Close);
    }
    // The notice lies deeper in this scene than the base expects, as it has a popup around it.
    SceneObject* GetComponentAnchor() const override { return sceneObject->Find("Anchor/Notice/Notice Item"); }
    SceneObject* GetLoadingArea() const override { return sceneObject->Find("Anchor/LoadingArea"); }
    // Only the notice itself takes the tap, not the whole popup as in the base.
    Element GetBackgroundButtonElement() const override { return Element::Of(GetComponentAnchor()); }
    void OnLoadedDownloadingContents() override {
        NoticeItemBase::OnLoadedDownloadingContents();
        Write("isLoad", true);
    }
    void DoAction() override {
        // The action runs while the popup is still open, since it uses this scene object as its
        // source.
        NoticeItemBase::DoAction();
        Close();
    }

private:
    void Close() { MetaPopupUtils::ClosePopup(sceneObject); }
};
DESCRIBE(NoticeActionController, NoticeItemBase)

}
