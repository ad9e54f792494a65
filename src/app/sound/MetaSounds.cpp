#include "core/bundles/AssetBundleManager.h"
#include "core/events/ChannelBehaviour.h"
#include "graph/BlackboardHolder.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/sound/GSManager.h"

// The sounds that a feature brings with its bundle.
namespace Korvane {

namespace {

// Keeps a copy of each template of sounds that a graph asks for by its bundle and its name, until it is no longer
// wanted.
class MetaSoundsViewController : public ChannelBehaviour {
    OBJECT(MetaSoundsViewController)

    MetaSoundsViewController() {
        Listen("OnMetaUIEvent", {{"OnMakeSound", Bind(this, &Self::MakeSound)},
                                 {"OnRemoveSound", Bind(this, &Self::RemoveSound)},
                                 {"OnRemoveAllSounds", Bind(this, &Self::RemoveAllSounds)}});
        Listen("OnSystemEvent", {{"SystemReset", Bind(this, &Self::RemoveAllSounds)}});
    }

private:
    using Names = std::pair<std::string, std::string>;
    static std::string GetUniqueKey(const Names& names) { return names.first + "/" + names.second; }

    void MakeSound(const EventData& event) {
        const Names* const names = event.value.As<Names>();
        if (!names || soundsDict.Contains(GetUniqueKey(*names))) return;
        const SceneObject* const original = AssetBundleManager::LoadAsset<SceneObject>(names->first, names->second);
        if (!original) return Fault("missing asset", "there are no sounds {}", GetUniqueKey(*names));
        SceneObject& made = Clone(*original, sceneObject);
        made.name = GetUniqueKey(*names);
        soundsDict[made.name] = &made;
    }
    void RemoveSound(const EventData& event) {
        const Names* const names = event.value.As<Names>();
        if (!names) return;
        Destroy(soundsDict[GetUniqueKey(*names)].Get());
        soundsDict.Remove(GetUniqueKey(*names));
    }
    void RemoveAllSounds(const EventData&) {
        for (const auto& [key, sounds] : soundsDict) Destroy(sounds.Get());
        soundsDict.clear();
    }

    OrderedMap<std::string, Ref<SceneObject>> soundsDict;
};
DESCRIBE(MetaSoundsViewController, ChannelBehaviour)

// Lends the sounds of a blackboard to the game for as long as it lives.
class MetaCustomSoundData : public Component {
    OBJECT(MetaCustomSoundData)

    Ref<BlackboardHolder> gsHandler;

    void OnCreate() override { GSManager::Instance()->handlers.push_back(gsHandler); }
    void OnDestroy() override {
        ClearSounds(gsHandler);
        if (const auto& manager = GSManager::Instance()) std::erase(*manager->handlers, gsHandler);
    }
};
DESCRIBE(MetaCustomSoundData, Component, FIELDS(gsHandler))

}

}
