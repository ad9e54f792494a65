#pragma once

#include "shop/iam/IAMUtils.h"
#include "views/View.h"

namespace Korvane {

// Shows a notice by the layout that the server has designed for it. A click on it, or on one of its buttons, does what
// the server has put behind that.
class NoticeView : public View {
    OBJECT(NoticeView)

    bool isPreview = false;  // for who designs notices: nothing can be clicked

protected:
    void SetUp() override;

    // In place of the layout that it had. The viewer's owner is this one.
    void SetComponents(Blackboard* notice, IAMUtils::ComponentViewer viewer);
    // Nothing for a notice without an action.
    void SetClickable(Blackboard* notice, Element background);
    // Its blackboard tells what, "_action", and for whom: "_fromType", and "_noticeID" or "_slbID".
    virtual void DoAction();
    // That its blackboard's "noticeInfo" was shown, which begins a context, or tapped.
    void Report(bool isTap) const;

private:
    void OnClickButton(const EventData& event);

    std::vector<Ref<SceneObject>> componentObjList;
};

}
