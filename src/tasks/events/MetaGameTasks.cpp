/*
 * Graph actions that describe the running meta-game to the lobby and look after the bundles it
 * uses. The three info actions work alike: they find an event, drop it if meta-games aren't shown,
 * have DescribeMetaGameEvent turn it into a description, and spread that over graph variables
 * through MetaGameOutputs. Two of them also put the event's id on the main blackboard. Bundle
 * names are gathered by the AddUsing actions until UnloadMetaAssetBundles releases them and clears
 * the list.
 */
#include "core/bundles/AssetBundleManager.h"
#include "engine/text/Utf8.h"
#include "state/Screens.h"
#include "state/games/Jackpots.h"
#include "state/metagames/Competitions.h"
#include "state/metagames/GemJackpot.h"
#include "state/metagames/LuckyFive.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MetaGameNames.h"
#include "state/metagames/MetaGameUtils.h"
#include "tasks/MetaTask.h"
#include "wire/messages/Common.h"

// Which meta-game is on, what it is called, and which bundles it needs.
namespace Korvane::MetaTasks {

namespace {

// What the icon of a meta-game needs. All of it is empty without an event.
struct MetaGameOutputs {
    // Assigns every output, so values of an earlier event don't survive a call that finds none.
    void Write(const MetaGamePassiveEvent& found) const {
        bundle = found.bundleName;
        sharedBundle = found.sharedBundleName;
        icon = found.iconAssetName;
        eventName = found.eventName;
        id = found.eventId;
        end = found.endTimestamp;
        enableShare = found.enableShare;
        bundles = found.bundles;
    }

    // The actions fill these by position, so the order here has to match their braces. Swapping
    // two of the Text fields would still compile and mix up the results.
    Out<Text> bundle, sharedBundle, icon, eventName;
    Out<int> id;
    Out<int64_t> end;
    Out<bool> enableShare;
    Out<List<Text>> bundles;
};

// enterInfo only decides whether there is something to report. Without it, or while meta-games
// aren't shown, saveAsName keeps its value.
void ReportMetaGame(Blackboard* enterInfo, const Out<Text>& saveAsName) {
    if (enterInfo && MetaGameUtils::AreMetaGamesShown()) MetaGameCrashReport(saveAsName = GetMetaGameEventName());
}

}

ACTION(GetMetaGamePassiveEventBB, "Get Meta Game Info", bool isInGame, bool isContents, bool allowInactive,
       Out<Text> saveAsBundleName, Out<Text> saveAsSharedBundleName, Out<Text> saveAsIconAssetName,
       Out<Text> saveAsEventName, Out<int> saveAsEventID, Out<int64_t> saveAsEndTimestamp, Out<bool> saveAsEnableShare,
       Out<List<Text>> saveBundles, Out<Text> saveAsMetaType, Out<EventInfoType> saveAsEventType) {
    // While meta-games aren't shown the event stays empty, and everything below then writes its
    // empty values.
    const EventRef event = MetaGameUtils::AreMetaGamesShown() ? GetMetaGameEventInfo(allowInactive) : EventRef();
    MetaGameOutputs{saveAsBundleName, saveAsSharedBundleName, saveAsIconAssetName, saveAsEventName,
                    saveAsEventID,    saveAsEndTimestamp,     saveAsEnableShare,   saveBundles}
        .Write(DescribeMetaGameEvent(event, isInGame, isContents, true));
    // Has to follow Write, which fills the same variable with the name from the description.
    if (event) saveAsEventName = ToUpper(GetMetaGameEventName());
    saveAsEventType = event ? event->type : EventInfoType::UNKNOWN;
    // The event's type is mapped to a meta-game type first, and the lowercase name of that is
    // stored.
    saveAsMetaType = event ? ToLower(NameOf(EventInfoTypeToMetaGameType(event->type))) : "";
    // Read back after Write has stored it, and set without an event too, so that the id of a past
    // event doesn't stay on the main blackboard.
    SetMain("metaGameEventID", saveAsEventID.Get());
};

ACTION(GetTargetMetaGamePassiveEventBB, "Get Meta Game Info", bool isInGame, bool isContents, bool isOtherMetaGame,
       Out<Text> saveAsBundleName, Out<Text> saveAsSharedBundleName, Out<Text> saveAsIconAssetName,
       Out<Text> saveAsEventName, Out<int> saveAsEventID, Out<int64_t> saveAsEndTimestamp, Out<bool> saveAsEnableShare,
       Out<List<Text>> saveBundles, EventInfoType type = EventInfoType::UNKNOWN) {
    // Looked up before the check for shown meta-games, so that the warning can tell a missing
    // event from one that is held back.
    const EventRef active = PassiveEventManager::GetActiveEventInfo(type),
                   event = MetaGameUtils::AreMetaGamesShown() ? active : EventRef();
    if (!event)
        Log::Warning(
            "GetTargetMetaGamePassiveEventBB failure. eventInfo != null:{0}, isLockedFeature:{1}, "
            "IsMetaEventLevelLock:{2}",
            static_cast<bool>(active), IsLockedFeature(LockedFeatureType::META_GAME),
            MetaGameUtils::IsMetaEventLevelLock());
    // The event name stays as described here; it isn't replaced by an uppercase one.
    MetaGameOutputs{saveAsBundleName, saveAsSharedBundleName, saveAsIconAssetName, saveAsEventName,
                    saveAsEventID,    saveAsEndTimestamp,     saveAsEnableShare,   saveBundles}
        .Write(DescribeMetaGameEvent(event, isInGame, isContents, false));
    // A second meta-game gets a key of its own, so it doesn't overwrite the id of the first.
    SetMain(isOtherMetaGame ? "otherMetaGameEventID" : "metaGameEventID", saveAsEventID.Get());
};

ACTION(GetGemJackpotEventInfo, "Get Gem jackpot Info", bool isContents, bool allowInactive, Out<Text> saveAsBundleName,
       Out<Text> saveAsSharedBundleName, Out<Text> saveAsIconAssetName, Out<Text> saveAsEventName,
       Out<int> saveAsEventID, Out<int64_t> saveAsEndTimestamp, Out<bool> saveAsEnableShare,
       Out<List<Text>> saveBundles) {
    // Works like GetMetaGamePassiveEventBB for the gem jackpot, but leaves the ids on the main
    // blackboard alone.
    const EventRef event = MetaGameUtils::AreMetaGamesShown() ? GetGemJackpotEventInfo(allowInactive) : EventRef();
    MetaGameOutputs{saveAsBundleName, saveAsSharedBundleName, saveAsIconAssetName, saveAsEventName,
                    saveAsEventID,    saveAsEndTimestamp,     saveAsEnableShare,   saveBundles}
        .Write(DescribeMetaGameEvent(event, false, isContents, true));
    // Replaces the name Write has just stored, so it can't move above it.
    if (event) saveAsEventName = ToUpper(GetMetaGameEventName(MetaGameType::GEM_JACKPOT));
};

ACTION(GetMetaGameAssetBundleName, "Get Meta Game Asset Bundle Name({0})", MetaGameType metaGameType, bool isContents,
       Out<Text> saveAsAssetBundleName) {
    saveAsAssetBundleName = GetMetaBundleName(metaGameType, isContents);
};

ACTION(GetMetaGameEventNameByType, "Get Meta Game Event Name({0})", MetaGameType metaGameType,
       Out<Text> saveAsEventName) {
    saveAsEventName = GetMetaGameEventName(metaGameType);
};

ACTION(GetMetaGameEventNameByData, "Get Meta Game Event Name({0}, {1})", At<EventInfoType> eventInfoTypeValue,
       At<int> seasonIndexValue, Out<Text> saveAsEventName) {
    saveAsEventName = GetMetaGameEventName(*eventInfoTypeValue, *seasonIndexValue);
};

ACTION(GetDidaRuvevozEnergy, "", Out<int64_t> saveAs) {
    saveAs = ReadValue<int64_t>(DidaRuvevozUtils::DidaRuvevozInfo(), "energy");
};

// Both reports differ in the enter info they pass, which is null when there is nothing to report.
ACTION(MetaGameCrashReport, "", Out<Text> saveAsName) { ReportMetaGame(GetMetaGameEnterInfo(), saveAsName); };
ACTION(GemJackpotCrashReport, "", Out<Text> saveAsName) { ReportMetaGame(GetGemJackpotEnterInfo(), saveAsName); };

// Bundles named here or in the list form below are the ones UnloadMetaAssetBundles goes through.
ACTION(AddUsingMetaAssetBundle, "", Text bundleName) { AddUsingMetaBundle(bundleName); };
ACTION(AddUsingMetaAssetBundles, "", List<Text> bundleNames) { AddUsingMetaBundles(bundleNames); };

ACTION(UnloadMetaAssetBundles, "", bool unloadAllLoadedObjects) {
    // For each bundle the loaded assets are dropped from the manager before the bundle itself is
    // unloaded.
    for (const Text& bundle : GetUsingMetaBundles()) {
        AssetBundleManager::RemoveLoadedAssets(bundle);
        AssetBundleManager::UnloadAssetBundle(bundle, unloadAllLoadedObjects);
    }
    // Cleared after the loop, which still reads the list. A second run then finds nothing to
    // unload until new names are added.
    ClearUsingMetaBundles();
};

}

namespace Korvane::MetaTasks::TaskCondition {

CONDITION(CheckLuckyFiveClaimable, "Check Lucky Five Claimable") { return IsLuckyFiveClaimable(); };

}
