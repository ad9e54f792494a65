/*
 * Makes and removes the scene objects that go with running passive events. Init notes the prefab
 * for a kind, and Ready listens for the two event names that lead to an update. The update
 * compares each kind's active event with the id noted for it. Where they differ, the old object is
 * finalized, and a routine waits for the bundle before it makes the next.
 */
#include <map>

#include "app/objects/MetaObjectUtils.h"
#include "core/bundles/AssetBundleManager.h"
#include "state/PassiveEventManager.h"
#include "views/metagames/PassiveMetaSystemInstance.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"

namespace Korvane {

using ClientModels::EventInfoType;

// Keeps one PassiveMetaSystemInstance for each kind of event that has one, as long as that event is on.
class PassiveMetaSystemManager : public WeakComponentSingleton<PassiveMetaSystemManager, EventBehaviour> {
    OBJECT(PassiveMetaSystemManager)

    void Init() { AddMetaSystemInfoToDict(EventInfoType::POKER_MASTERS, "Meta System Vuzer Ozuzevi"); }
    // A kind keeps its first template.
    void AddMetaSystemInfoToDict(EventInfoType type, std::string assetName) {
        passiveMetaSystemInfoDict.emplace(type, MetaSystemInfo{std::move(assetName)});
    }

    // From the next event that begins or ends on.
    void Ready() {
        // A second call would register both names again.
        if (std::exchange(isReady, true)) return;
        RegisterHandleEventType("OnPassiveEvent");
        for (const char* const name : {"StartPassive", "RefreshPassive"})
            Register("OnPassiveEvent", name,
                     Callback<void()>(Bind(this, &PassiveMetaSystemManager::UpdatePassiveMetaSystems)));
    }
    // Those that it has stay.
    void UnReady() {
        isReady = false;
        UnRegisterAll();
    }

    void UpdatePassiveMetaSystems() {
        if (!isReady) return;
        for (auto& [type, info] : passiveMetaSystemInfoDict) {
            const EventRef event = PassiveEventManager::GetActiveEventInfo(type);
            const auto eventId = event ? std::optional(event->id) : std::nullopt;
            // This notes the new id too. An event that goes on, or a kind still without one, needs
            // nothing more.
            if (std::exchange(info.eventId, eventId) == eventId) continue;
            // The entry is emptied at once, as Make fills only an empty one and the old object may
            // take a while to finish.
            ExpireCoroutine(std::exchange(info.metaSystemObj, nullptr));
            if (event) Make(type, event->id);
        }
    }

private:
    struct MetaSystemInfo {
        std::string assetName;
        std::optional<int> eventId;
        Ref<SceneObject> metaSystemObj;
    };

    // The first events begin before the lobby's bundle is there.
    Routine Make(EventInfoType type, int eventId) {
        const std::string bundle = MetaStringDefine::LOBBY_BUNDLE_NAME();
        while (!AssetBundleManager::GetLoadedAssetBundle(bundle)) co_await NextFrame();
        MetaSystemInfo& info = passiveMetaSystemInfoDict.at(type);
        // The event may have changed during the wait: if 7 gave way to 8, the routine for 7 finds
        // 8 here and makes nothing. If 7 ended and came back, two routines wait for it, and the
        // second finds the object there.
        if (info.eventId == eventId && !info.metaSystemObj)
            info.metaSystemObj = MetaObjectUtils::MakePrefab(bundle, info.assetName, sceneObject);
    }

    Routine ExpireCoroutine(Ref<SceneObject> expired) {
        if (auto* const instance = expired ? expired->Get<PassiveMetaSystemInstance>() : nullptr)
            co_await instance->FinalizeMetaSystemCoroutine();
        Destroy(expired);
    }

    std::map<EventInfoType, MetaSystemInfo> passiveMetaSystemInfoDict;
    bool isReady = false;
};
DESCRIBE(PassiveMetaSystemManager, EventBehaviour,
         OPERATIONS(Init, AddMetaSystemInfoToDict, Ready, UnReady, UpdatePassiveMetaSystems))

}
