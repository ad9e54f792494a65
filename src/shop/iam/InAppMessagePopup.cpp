#include "app/messages/Campaigns.h"
#include "app/messages/IAMRouter.h"
#include "app/messages/MessageRules.h"
#include "app/objects/MetaObjectUtils.h"
#include "net/KorvaneClientAPI.h"
#include "shop/iam/Actions.h"
#include "shop/iam/IAMUtils.h"
#include "state/Lists.h"
#include "views/PopupView.h"
#include "views/timers/CloseButtonTimer.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Session.h"

namespace Korvane {

namespace {

using namespace BlackboardQueryUtils;
using ClientModels::InAppMessageTriggerType;

// One of the server's messages, laid out as the server says. It can be closed once its time of lock is over.
class InAppMessageBase : public PopupView, public IamViewer {
    OBJECT(InAppMessageBase)

    void LoadIAM(Blackboard* iamInfo, int64_t endTimestamp, IamContentsType contentsType) override {
        for (SceneObject* const component : componentObjList) Destroy(component);
        const auto layout = contentsType == IamContentsType::SHOP_HEADER ? "commonComponentList" : "componentList";
        componentObjList = IAMUtils::MakeComponents({.type = IAMUtils::ComponentViewerType::IAM,
                                                     .owner = sceneObject,
                                                     .componentAnchor = Find("Layout").GetObject(),
                                                     .loadingArea = Find("Loading Area").GetObject(),
                                                     .endTimestamp = endTimestamp},
                                                    ReadValue<BlackboardList>(iamInfo, layout));
        const auto timer = Get<CloseButtonTimer>();
        const int lock = ReadValue<int>(iamInfo, "locktimeSec");
        if (contentsType != IamContentsType::NONE || ReadValue<ClientModels::InAppMessageType>(iamInfo, "type") ==
                                                         ClientModels::InAppMessageType::TERMS_OF_USE_POPUP)
            return;
        if (lock < 1) timer->StopTimer();
        else timer->StartTimer(static_cast<float>(lock));
    }

private:
    std::vector<Ref<SceneObject>> componentObjList;
};
DESCRIBE(InAppMessageBase, PopupView)

// The same for the player: the server hears that he has seen it, and its buttons work.
class InAppMessagePopupController : public InAppMessageBase {
    OBJECT(InAppMessagePopupController)

    void LoadIAM(Blackboard* iamInfo, int64_t endTimestamp, IamContentsType contentsType) override {
        InAppMessageBase::LoadIAM(iamInfo, endTimestamp, contentsType);
        const auto key =
            ReadValue<std::string>(iamInfo, IsIngame() ? "behaviorKeyViewFromAll" : "behaviorKeyViewFromLobby");
        KorvaneClientAPI::RequestBehaviorEventTrigger(
            {.behaviorKey = key},
            [](const auto& answer) {
                if (answer.needToReloadCampaign) Campaigns::Reload();
            },
            GlobalErrorHandler::GlobalError);
    }

protected:
    void SetUp() override {
        OnEvent("OnClickButton", [this](const EventData& event) {
            const Ref button = Blackboard::Of(*event.value.To<Ref<ContextElement>>()->sceneObject);
            const Ref action = IAMUtils::GetActionOf(button->GetValue<Ref<Blackboard>>("componentBB"));
            Close();
            if (action) IAMUtils::DoAction(sceneObject, action, {.fromType = "iam"});
        });
    }

    void OnClose() override {
        std::exchange(IAMUtils::onVideoAdsCallback, nullptr)();
        const auto& router = IAMRouter::Instance();
        const auto trigger = Read<InAppMessageTriggerType>("triggerType", InAppMessageTriggerType::UNKNOWN);
        const bool mayBeFollowed =
            trigger == InAppMessageTriggerType::ENTER_LOBBY_FROM_LOGIN || IAMUtils::IsFollowedInHouseAds(trigger);
        if (!mayBeFollowed ||
            !router->TriggerIAM(InAppMessageTriggerType::CLOSE_VIDEO_ADS, {router->sceneObject, GetContextId()}))
            router->OnMessageClosed();
    }
};
DESCRIBE(InAppMessagePopupController, InAppMessageBase)

// A message that shows nothing, and only does its action.
class InAppMessageAction : public PopupView {
    OBJECT(InAppMessageAction)

protected:
    void SetUp() override {
        Close();
        IAMRouter::Instance()->OnMessageClosed();
        IAMUtils::DoAction(sceneObject, Read<Ref<Blackboard>>("_iamComponentBB/action"), {.fromType = "iam"});
    }
};
DESCRIBE(InAppMessageAction, PopupView)

}

}
