#pragma once

#include "state/inbox/InboxCellData.h"
#include "views/View.h"
#include "views/timers/Countdown.h"

namespace Korvane {

// A row of the inbox, which shows the first entry of its group.
class InboxCellController : public View {
    OBJECT(InboxCellController)

    Color DEFAULT_COLOR, DEFAULT_GRADIENT_COLOR, WARNING_COLOR, WARNING_GRADIENT_COLOR, WEB_IMAGE_COLOR,
        WEB_IMAGE_GRADIENT_COLOR;
    Ref<Picture> defaultBackgroundImage;

    void UpdateInboxInfoGroup(const std::vector<Ref<Blackboard>>& group, Callback<void()> onAccept);
    void Disappear() const { GetAnimator()->SetTrigger("Disappear"); }

private:
    void ShowBackground(const InboxCellData& cell) const;
    void ShowButton(const InboxCellData& cell, Callback<void()> onAccept) const;
    void ShowIcon(const InboxCellData& cell);
    void ShowGame(int gameId);

    std::vector<Ref<SceneObject>> adornments;  // made for the entry that it shows
    Countdown untilGone;
};

}
