#include "lobby/notices/NoticeView.h"

#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "slot/engine/sound/GSManager.h"
#include "state/PlayerRecord.h"
#include "state/games/GameEntry.h"
#include "state/games/Games.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

Blackboard* GetActionOf(Blackboard* holder) {
    Blackboard* const action = ReadValue<Ref<Blackboard>>(holder, "action");
    return ReadValue(action, "type", ActionType::NONE) > ActionType::NONE ? action : nullptr;
}

bool MayEnter(int gameId) {
    return IsPlayableSlot(gameId) && (GetGameUnlockStatus(gameId) > GameUnlockStatus::LOCKED ||
                                      GetMyLevel() >= GetGameMinLevelRestriction(gameId));
}

}

void NoticeView::SetUp() {
    OnEvent("DoAction", [this] { DoAction(); });
    OnEvent("OnClickButton", &NoticeView::OnClickButton);
}

void NoticeView::SetComponents(Blackboard* notice, IAMUtils::ComponentViewer viewer) {
    for (SceneObject* const component : componentObjList) Destroy(component);
    viewer.owner = sceneObject;
    viewer.isPreview = isPreview;
    componentObjList = IAMUtils::MakeComponents(viewer, ReadValue<BlackboardList>(notice, "commonComponentList"));
}

void NoticeView::SetClickable(Blackboard* notice, Element background) {
    const Ref action = GetActionOf(notice);
    if (isPreview || !action) return;
    Write("_action", action);
    background.OnClick(Act<>([this, action, background] {
        Write("_action", action);
        Root().Send({"DoAction", 0, Ref<ContextElement>(background)});
    }));
}

void NoticeView::OnClickButton(const EventData& event) {
    const auto button = event.value.To<Ref<ContextElement>>();
    Blackboard* const action =
        GetActionOf(ReadValue<Ref<Blackboard>>(Blackboard::Of(*button->sceneObject), "componentBB"));
    if (!action) return;
    Write("_action", action);
    Root().Send({"DoAction", 0, button});
}

void NoticeView::DoAction() {
    const auto type = Read<ActionType>("_action/type");
    if (type == ActionType::OPEN_LINK) {
        Device::Current().OpenUrl(Read<std::string>("_action/url"));
    } else if (type != ActionType::ENTER_GAME) {
        Log::Warning("{}: a notice can't {}", Path(), Value(type).Text());
    } else if (const int gameId = Read<int>("_action/gameId"); MayEnter(gameId)) {
        SetEnterGameInfo({.gameId = gameId,
                          .enterType = "EnterGame",
                          .fromType = Read<std::string>("_fromType", "notice"),
                          .noticeId = Read<int>("_noticeID", 0),
                          .slbId = Read<std::string>("_slbID", "")});
        EventSender::SendGlobalEvent({"OnEnterGame"});
    } else {
        GSManager::Play("UI_Refused");
    }
}

DESCRIBE(NoticeView, View, FIELDS(isPreview))

}
