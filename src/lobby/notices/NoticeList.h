#pragma once

#include "blackboard/BlackboardTree.h"
#include "views/PopupView.h"

namespace Korvane {

// The notices that are due, one after the other in one popup. "OnNextNotice" leads on, and "OnCloseNotice" tells of the
// end, or asks for it.
class NoticeList : public PopupView {
    OBJECT(NoticeList)

    Ref<SceneObject> noticeItemScene;  // inactive

    // Opens itself if there are any.
    void Initialize();

protected:
    void OnBack() override { ShowNext(); }

private:
    void SetNoticeList(const BlackboardList& notices);
    void ShowTop();
    void ShowNext();

    std::vector<Ref<SceneObject>> noticeStack;
};

}
