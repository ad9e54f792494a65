#include "panels/ComponentViewer.h"

#include "app/downloads/VideoPlayerManager.h"
#include "app/messages/IAMRouter.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/Ask.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "lobby/notices/LobbyBannerGroupController.h"
#include "net/KorvaneClientAPI.h"
#include "panels/PopupDevButtonScroller.h"
#include "panels/TestSuite.h"
#include "state/inbox/Notices.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Session.h"

namespace Korvane {

using namespace ClientModels;

namespace {

constexpr float RELOAD_INTERVAL_SEC = 1;

// What stands on the stage of a preview.
class ComponentPreview : public PopupView {
    OBJECT(ComponentPreview)

    void ShowBanner(const SlotBannerNotice& banner) {
        Blackboard* const info = ClientAPI2Blackboard::ReplaceChild(&Board(), "slbInfo", banner);
        SceneObject& shown = Place("Slot Banner Preview");
        Ref(shown.Get<LobbyBannerGroupController>())->UpdateBannerInfo({info});
    }
    void ShowNotice(const Notice& notice) {
        Blackboard* const info = ClientAPI2Blackboard::ReplaceChild(&Board(), "noticeInfo", notice);
        SceneObject& shown =
            Place(BlackboardQueryUtils::IsBannerType(notice.type) ? "Notice Banner Preview" : "Notice Preview");
        BlackboardUtils::SetOrCreateValue(Blackboard::Of(shown), "noticeInfo", info);
        shown.SetActive(true);
    }
    void ShowVideo(const std::string& url) {
        Ref(Place("Video Preview").Get<VideoPlayerManager>())->Play(url, {760, 428}, VideoFit::Inside);
    }

private:
    SceneObject& Place(const char* name) {
        if (content) Destroy(content);
        content = MetaObjectUtils::MakePrefab(TEST_SUITE, name, Find("Stage").GetObject());
        return *content;
    }

    Ref<SceneObject> content;
};
DESCRIBE(ComponentPreview, PopupView)

const PopupScene PREVIEW{TEST_SUITE, "Component Preview Scene"};

Ref<SceneObject> OpenPreview(const SuperSimulatorInfoResponse& component) {
    SceneObject* const popup =
        component.iamComponent
            ? MetaObjectUtils::MakePrefab("IAM Preview Base", MetaPopupUtils::PopupManagerAreaTransform())
            : MetaPopupUtils::LoadPopup(PREVIEW);
    if (popup) MetaPopupUtils::OpenPopup(popup);
    return popup;
}

void Show(SceneObject& popup, const SuperSimulatorInfoResponse& component) {
    if (component.iamComponent) {
        Blackboard* const info =
            ClientAPI2Blackboard::ReplaceChild(Blackboard::Of(popup), "iamInfo", *component.iamComponent);
        popup.Get<IamViewer>()->LoadIAM(info, 0, IamContentsType::NONE);
    }
    if (component.slbComponent) Ref(popup.Get<ComponentPreview>())->ShowBanner(*component.slbComponent);
    if (component.noticeComponent) Ref(popup.Get<ComponentPreview>())->ShowNotice(*component.noticeComponent);
}

// Until it is closed, it follows the server's revisions.
Routine Preview(int componentId) {
    Ref<SceneObject> popup;
    int64_t lastRevision = 0;
    do {
        const auto answer = co_await Ask(KorvaneClientAPI::RequestSimulatorInfo, {.componentId = componentId},
                                         {.unlisted = Unlisted::GoOn, .showsLoading = !popup});
        if (lastRevision == 0 && answer) popup = OpenPreview(*answer);
        if (answer && popup && answer->revision > std::exchange(lastRevision, answer->revision)) Show(*popup, *answer);
        if (!popup) co_return;
        co_await RealSeconds(RELOAD_INTERVAL_SEC);
    } while (popup);
}

}

Routine ShowComponents() {
    const auto answer = co_await Ask(KorvaneClientAPI::RequestSimulatorList, {}, {.unlisted = Unlisted::GoOn});
    std::vector<PopupDevButtonScroller::Cell> cells;
    if (answer)
        for (const SimulatorComponentInfo& each : answer->componentList)
            cells.push_back({each.name, [id = each.id] { Preview(id).Start(); }, false});
    else cells.push_back({"The server has none."});
    PopupDevButtonScroller::Open("SIMULATOR", std::move(cells));
}

void ShowVideo(const std::string& url) {
    if (SceneObject* const popup = MetaPopupUtils::OpenPopup(PREVIEW, nullptr))
        Ref(popup->Get<ComponentPreview>())->ShowVideo(url);
}

}
