#include "app/objects/MetaObjectUtils.h"
#include "state/games/EpicAlbum.h"
#include "views/PopupView.h"

namespace Korvane {

// The way into the album, with the rewards that wait there, or a sign that there is something new.
class EpicAlbumButton : public View {
    OBJECT(EpicAlbumButton)

protected:
    void SetUp() override {
        OnClick("", &EpicAlbumButton::Open);
        OnEvent("OnEnterEpicAlbum", &EpicAlbumButton::Open);
        UpdateBadge();
    }

private:
    Routine Open() {
        if (album) co_return;
        album = OpenPopup("Epic Album Scene");
        co_await PopupView::AnswerOf(album);
        UpdateBadge();
    }
    void UpdateBadge() const {
        using namespace BlackboardQueryUtils;
        const int rewards = EnabledEpicAlbumRewardCount();
        const bool isNew = rewards == 0 && CheckIfNewExistInEpicAlbum();
        MetaObjectUtils::UpdateBadge(Find("Badge Area"), isNew, isNew ? 1 : rewards);
    }

    Ref<SceneObject> album;
};
DESCRIBE(EpicAlbumButton, View)

}
