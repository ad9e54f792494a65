#include "shop/iam/Actions.h"

#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "events/EventSender.h"
#include "shop/iam/FollowUps.h"
#include "slot/engine/sound/GSManager.h"
#include "state/PlayerRecord.h"
#include "state/games/Games.h"

namespace Korvane::IAMUtils {

using namespace BlackboardQueryUtils;
using ClientModels::ActionType;

namespace {

bool MayEnter(int gameId) {
    return IsPlayableSlot(gameId) && (GetGameUnlockStatus(gameId) > ClientModels::GameUnlockStatus::LOCKED ||
                                      GetMyLevel() >= GetGameMinLevelRestriction(gameId));
}

}

Blackboard* GetActionOf(Blackboard* holder) {
    Blackboard* const action = ReadValue<Ref<Blackboard>>(holder, "action");
    return ReadValue(action, "type", ActionType::NONE) > ActionType::NONE ? action : nullptr;
}

bool EntersGame(Blackboard* action) {
    return ReadValue<ActionType>(action, "type") == ActionType::ENTER_GAME &&
           MayEnter(ReadValue<int>(action, "gameId"));
}

void DoAction(SceneObject* owner, Blackboard* action, EnterGame way) {
    const auto type = ReadValue<ActionType>(action, "type");
    if (type == ActionType::OPEN_LINK) {
        Device::Current().OpenUrl(ReadValue<std::string>(action, "url"));
    } else if (type == ActionType::OPEN_POPUP) {
        OpenPopupCoroutine(owner, ReadValue<ClientModels::ActionOpenPopupType>(action, "popupType")).Start();
    } else if (type == ActionType::CHANGE_SCENE) {
        ChangeScene(ReadValue<ClientModels::ActionChangeSceneType>(action, "sceneType"), way.fromType);
    } else if (type != ActionType::ENTER_GAME) {
        Log::Warning("a {} can't {}", way.fromType, Value(type).Text());
    } else if (EntersGame(action)) {
        way.gameId = ReadValue<int>(action, "gameId");
        way.enterType = "EnterGame";
        SetEnterGameInfo(way);
        EventSender::SendGlobalEvent({"OnEnterGame"});
    } else {
        GSManager::Play("UI_Refused");
    }
}

}
