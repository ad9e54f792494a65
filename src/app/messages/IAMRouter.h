#pragma once

#include <map>

#include "blackboard/BlackboardTree.h"
#include "core/singleton/WeakComponentSingleton.h"
#include "engine/object/Callback.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// Where a message shows: as a popup, as a page of the event offers, or above the shop.
enum class IamContentsType { NONE, EVENT_OFFERS, SHOP_HEADER };
ENUM_NAMES(IamContentsType, NONE, EVENT_OFFERS, SHOP_HEADER)

// The view of a message.
class IamViewer {
public:
    virtual void LoadIAM(Blackboard* iamInfo, int64_t endTimestamp, IamContentsType contentsType) = 0;

protected:
    ~IamViewer() = default;
};

struct IamOpening {
    Ref<SceneObject> caller;  // hears "OnIAMCallback" once the message, and those that follow it, are closed
    std::string contextID;
    IamContentsType contentsType = IamContentsType::NONE;
    Ref<SceneObject> iamAnchor;  // to stand below, instead of on top of the popups
};

// Whether a message that is asked for by its id has to keep its limits, and counts against them.
struct IamById {
    bool usingCoolTime = false, usingExposureCount = false;
    bool refresh = false;  // it takes the place of the message that is open
};

// Shows the server's messages, "/inAppMessageList", at the moments of the game that they name.
class IAMRouter : public WeakComponentSingleton<IAMRouter> {
    OBJECT(IAMRouter)

    using Trigger = ClientModels::InAppMessageTriggerType;
    static constexpr const char* ON_IAM_CALLBACK = "OnIAMCallback";

    void OnCreate() override { bb = Blackboard::Of(*sceneObject); }

    // After the messages have changed.
    void UpdateIAMInfo();
    // Puts those first that promote the game, then those of higher priority. Holds until the next update.
    void SortTrigger(Trigger targetTrigger, int gameID);

    // Both tell whether there was a message to show. When there was none, the caller hears nothing.
    bool TriggerIAM(Trigger triggerType, const IamOpening& opening = {});
    // The same for who waits until they are closed, or gone with their screen.
    static Task<bool> ShowMessages(Component* caller, Trigger moment, std::string contextId = {});
    static Task<bool> AwaitMessages(Component* caller, std::function<bool(const IamOpening&)> open,
                                    std::string contextId = {});
    bool TriggerIAMByID(Trigger triggerType, int iamId, const IamOpening& opening = {}, IamById how = {});
    // Whatever its limits say.
    void TriggerTargetIam(Blackboard* iamInfo, Trigger triggerType, const IamOpening& opening = {});
    // Loads another message into one that is open. False when there is none, or the message is over.
    static bool Reload(SceneObject* iam, Blackboard* iamInfo, IamContentsType contentsType);

    bool CheckTriggerIAM(Trigger triggerType) const { return GetValidTriggerIAMInfo(triggerType); }
    Blackboard* GetValidTriggerIAMInfo(Trigger triggerType) const;

    // An open message is done with: the one that follows it shows, or else its caller is told.
    void OnMessageClosed(SceneObject* message, bool mayBeFollowed = false);
    void OnCalleeCallback(SceneObject* caller) const;

    // That of its scene object. Has "triggerType" and "reservedIamList", and of the last opening "_iam", "caller",
    // "biContextID" and "iamAnchor".
    Ref<Blackboard> bb;
    std::map<Trigger, std::vector<Ref<Blackboard>>> inAppMessageInfoDict;

private:
    // One may open over another: each has a caller of its own, or none.
    struct OpenMessage {
        Ref<SceneObject> message, caller;
    };
    std::vector<OpenMessage> openMessages;

    void ShowIAM(Blackboard* iamInfo, Trigger triggerType, const IamOpening& opening);
    void RefreshIAM(Blackboard* iamInfo, Trigger triggerType, const IamOpening& opening);
    void Record(Blackboard* iamInfo, Trigger triggerType, IamById limits = {true, true});
};

namespace IAMUtils {

SceneObject* GetIamCaller();

// Shows the message that follows a video, if there is one, and calls back when that is gone.
bool OnVideoAdsEnd(Callback<void()> callback);
inline Callback<void()> onVideoAdsCallback;

}

}
