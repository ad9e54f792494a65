/*
 * Lets task graphs show in-app messages, look them up and carry them across a change of scene.
 * Showing goes through IAMRouter, with the calling scene object passed along if the graph wants a
 * callback. Lookups write the message and its details to output variables. A backup on the main
 * blackboard holds a trigger and a text for each kind of scene change until a task removes it.
 */
#include <algorithm>
#include "app/messages/IAMRouter.h"
#include "app/messages/MessageRules.h"
#include "app/objects/MetaObjectUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "events/EventSender.h"
#include "state/inbox/InAppMessages.h"
#include "tasks/MetaTask.h"
#include "wire/enums/Notice.h"

// Showing the server's messages, and looking them up.
namespace Korvane::MetaTasks {

namespace {

using Trigger = InAppMessageTriggerType;

// The caller is null unless a callback was asked for, and it is this caller that TellIfNone
// reports back to.
IamOpening OpenedBy(const TaskCall& task, bool setCallback, const Text& contextID) {
    return {setCallback ? task.sceneObject : nullptr, contextID};
}

// A graph that waits for the message goes on at once when there is none.
bool TellIfNone(bool isShown, const IamOpening& opening) {
    if (!isShown) IAMRouter::Instance()->OnCalleeCallback(opening.caller);
    return isShown;
}

// Takes the first message of the type when several run, and gives null when none does. The warning
// appears only with system logging on.
Blackboard* FindRunningMessage(InAppMessageType type) {
    const BlackboardList running = GetIAMListFromType(type);
    if (running.empty() && ApplicationSettings::LogSystem()) Log::Warning("[IAM]{} is not exist", NameOf(type));
    return running.empty() ? nullptr : running[0];
}

// Leaves the output as it was when no message runs, so callers should go by the returned bool.
bool SaveRunningMessage(InAppMessageType type, const Out<Board>& out) {
    Blackboard* const message = FindRunningMessage(type);
    if (message) out = message;
    return message;
}

// Created on first use, so reading a backup before one was ever set finds an empty board.
Blackboard* GetSceneBackups() {
    return BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "iamBackupChangeScene");
}

}

namespace ContentsConditions {

CONDITION(CheckIAMTrigger, "Check IAM Trigger {0}", Trigger triggerType) {
    return IAMRouter::Instance()->CheckTriggerIAM(triggerType);
};

}

namespace TaskActions {

ACTION(TriggerIAM, "Trigger {0}", Trigger type, int iamId, bool setCallback, Text contextID, Out<bool> isTriggered) {
    const IamOpening opening = OpenedBy(self, setCallback, contextID);
    const auto& router = IAMRouter::Instance();
    // An id of 0 lets the router choose a message by trigger type; another id asks for that very
    // message.
    isTriggered = TellIfNone(
        iamId != 0 ? router->TriggerIAMByID(type, iamId, opening) : router->TriggerIAM(type, opening), opening);
};

ACTION(TriggerIAMByID, "Trigger By ID {0}", int iamId, Trigger type, bool usingCoolTime, bool usingExposureCount,
       bool refresh, bool setCallback, Text contextID, Out<bool> isTriggered) {
    const IamOpening opening = OpenedBy(self, setCallback, contextID);
    // These switches reach the router only through this task; TriggerIAM asks for a message by id
    // without them.
    const IamById how{usingCoolTime, usingExposureCount, refresh};
    isTriggered = iamId != 0 && TellIfNone(IAMRouter::Instance()->TriggerIAMByID(type, iamId, opening, how), opening);
};

ACTION(GetIAMByID, "{0} = Get IAM Info by ID : {1}", Out<Board> saveIamInfo, int iamID, Out<bool> saveIsExist,
       Out<Trigger> saveAstype) {
    const Board message = saveIamInfo = GetIAMBlackboard(iamID);
    // The message output is written even when it is null, but saveAstype keeps its old value in
    // that case. Check saveIsExist before using the type.
    if (!(saveIsExist = bool(message))) return;
    const auto triggers = ReadValue<BlackboardList>(message, "triggerV2List");
    // Only the first trigger is reported, even if the message has several.
    saveAstype = triggers.empty() ? Trigger::UNKNOWN : ReadValue<Trigger>(triggers[0], "type");
};

ACTION(GetIAMFromType, "Get {0} IAM Info", InAppMessageType iamType, Out<Board> saveIamInfo, Out<int> saveIamID,
       Out<bool> saveIsExist) {
    // Unlike the two legacy tasks below, this one overwrites saveIamInfo with null when nothing
    // runs.
    const Board message = saveIamInfo = FindRunningMessage(iamType);
    saveIamID = ReadValue<int>(message, "id");
    saveIsExist = bool(message);
};

ACTION(GetStatusMatchIAM, "Get StatusMatch IAM Info(Legacy. using to GetIAMFromType !!)", Out<Board> saveIamInfo) {
    return SaveRunningMessage(InAppMessageType::STATUS_MATCH_POPUP, saveIamInfo);
};

ACTION(GetSurveyIAM, "Get Survey IAM Info(Legacy. using to GetIAMFromType !!)", Out<Board> saveIamInfo) {
    return SaveRunningMessage(InAppMessageType::SURVEY_POPUP, saveIamInfo);
};

// Switches on the game's button for the bonus that is on sale, in place of that for the highest bet.
ACTION(GetBonusIAM, "Get Buy a Bonus IAM Info({0})", At<int> gameIDValue, Out<bool> isExist, Out<Board> saveIamInfo) {
    const auto offers = GetBonusIAMDict();
    // An unset game id is treated like a game without an offer.
    const Board* const found = gameIDValue ? offers.Find(*gameIDValue) : nullptr;
    const Board offer = saveIamInfo = found ? *found : nullptr;
    // Returns before any state changes, so a game without an offer keeps its button for the
    // highest bet.
    if (!(isExist = bool(offer))) return;
    StateValue<bool>{"./enabledMaxBet"}.Set(false);
    switch (ReadValue<InAppMessageType>(offer, "type")) {
    case InAppMessageType::INSTANT_BONUS_PURCHASE_POPUP: StateValue<bool>{"./enabledInstantBonus"}.Set(true); break;
    case InAppMessageType::BUY_A_BONUS_PURCHASE_POPUP: StateValue<bool>{"./enabledBuyABonus"}.Set(true); break;
    case InAppMessageType::SUPER_BONUS_PURCHASE_POPUP: StateValue<bool>{"./enabledSuperBonus"}.Set(true); break;
    // Any other type counts as a coin bonus, whose button also needs at least one base bet in the
    // list.
    default:
        if (!StateValue<List<int64_t>>{"./coinBonusBaseBetList"}().empty())
            StateValue<bool>{"./enabledCoinBonus"}.Set(true);
    }
    StateValue<Board>{"./bonusIamInfo"}.Set(offer);
};

ACTION(GetIAMDeal, "Get IAM Deal Info ", Out<int> saveAsID, Out<int64_t> saveAsRemainingTimestamp) {
    Blackboard* const deal = IAMUtils::FindDeal();
    // The second output takes the deal's end timestamp, or 0 without a deal.
    saveAsID = ReadValue<int>(deal, "id");
    saveAsRemainingTimestamp = deal ? GetEndTimestamp(deal) : 0;
};

// What a change of scene has put off is kept by the kind of that change: a trigger, and a text.
ACTION(SetIAMBackupChangeScene, "Set {0} IAM Change Scene Backup", ActionChangeSceneType changeSceneType,
       Trigger triggerType, List<Trigger> checkTriggerTypes, Text saveMessage, bool isRemove) {
    // Removal comes before the checks, so a call with isRemove and a trigger outside the list just
    // clears the old backup.
    if (isRemove) BlackboardUtils::DestroyBlackboard(GetSceneBackups(), NameOf(changeSceneType));
    if (changeSceneType == ActionChangeSceneType::UNKNOWN || triggerType == Trigger::UNKNOWN ||
        !checkTriggerTypes.Contains(triggerType))
        return;
    // One backup exists for each kind of scene change; a later one of the same kind overwrites its
    // trigger and message.
    Blackboard* const backup = BlackboardUtils::GetOrCreateBlackboard(GetSceneBackups(), NameOf(changeSceneType));
    BlackboardUtils::SetOrCreateValue(backup, "trigger", triggerType);
    BlackboardUtils::SetOrCreateValue(backup, "message", saveMessage);
};

ACTION(GetIAMBackupChangeScene, "Get {0} IAM Change Scene Backup", ActionChangeSceneType changeSceneType,
       List<Trigger> checkTriggerTypes, bool isRemove, Out<Text> saveValue, Out<Text> saveMessage) {
    const auto backup = ReadValue<Board>(GetSceneBackups(), NameOf(changeSceneType));
    const auto trigger = ReadValue<Trigger>(backup, "trigger");
    // A backup whose trigger is not in the caller's list is treated as absent, and both texts come
    // out empty.
    const bool matches = backup && checkTriggerTypes.Contains(trigger);
    saveValue = matches ? ReadValue<Text>(backup, "message") : "";
    // The stored message goes to saveValue; saveMessage only marks the one trigger that leads to
    // the club arena.
    saveMessage = matches && trigger == Trigger::INHOUSE_ADS_FOR_CLUB_ARENA ? "club_arena" : "";
    // Comes last because the values above are read from this backup. It is removed even when its
    // trigger did not match.
    if (isRemove) BlackboardUtils::DestroyBlackboard(GetSceneBackups(), NameOf(changeSceneType));
};

// Takes the trigger that has brought the player to the lobby, so that it fires once.
ACTION(SetIamTriggerTypeForEnterLobby, "SetIamTriggerTypeForEnterLobby", Text typeName, Out<Trigger> saveAs) {
    const auto waiting = BlackboardUtils::GetOrCreateVariable<Trigger>(self.board, typeName);
    // With nothing waiting, saveAs keeps its value. The variable is then reset, so a second run
    // finds UNKNOWN.
    if (*waiting != Trigger::UNKNOWN) saveAs = *waiting;
    waiting.Set(Trigger::UNKNOWN);
};

}

ACTION(LoadIAM, "Load InAppMessage Object", Text bundleName, Text parentName, bool combineApplicationType,
       Out<Ref<SceneObject>> saveAs) {
    const auto message = BlackboardUtils::FindValue<Board>(self.board, "_iamInfo");
    // Cleared first, so that a message that is not loaded leaves no reference to an earlier
    // object.
    saveAs = nullptr;
    // A negative end timestamp stops the loading before the prefab is made.
    if (IAMUtils::GetEndTimestamp(message) < 0) return;
    const Text bundle = MetaObjectUtils::GetBundleName(combineApplicationType, bundleName);
    // The object is stored in saveAs and then filled with the message in the same step, through
    // the Reload that RefreshIAM also uses.
    IAMRouter::Reload(saveAs = MetaObjectUtils::MakePrefab(bundle, "IAM Base", nullptr, parentName, "IAM Base"),
                      message, IamContentsType::NONE);
};

ACTION(RefreshIAM, "Refresh InAppMessage Object", Out<bool> success) {
    // Works on the object and the message that the board already holds under these names, and
    // reports whether the reload succeeded.
    success = IAMRouter::Reload(ReadValue<Ref<SceneObject>>(self.board, "_iam"),
                                ReadValue<Board>(self.board, "_iamInfo"), IamContentsType::NONE);
};

ACTION(SetIamListUserTimer, "", At<BlackboardList> iamList) {
    for (Blackboard* const message : iamList.Or({})) SetIAMUserTimer(message);
};

ACTION(CheckInhouseAdsTrigger, "Check Inhouse Ads IAM") {
    if (!IAMUtils::IsFollowedInHouseAds(ReadValue(self.board, "triggerType", Trigger::UNKNOWN))) return;
    // Looks for a follow-up only after a trigger that counts as followed. If none is valid,
    // closeTriggerIAMId is not touched.
    if (Blackboard* const next = IAMRouter::Instance()->GetValidTriggerIAMInfo(Trigger::CLOSE_INHOUSE_ADS))
        BlackboardUtils::SetOrCreateValue(self.board, "closeTriggerIAMId", ReadValue<int>(next, "id"));
};

}
