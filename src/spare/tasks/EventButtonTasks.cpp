/*
 * Decides which event buttons the lobby shows and with what data. Two actions make a button from a
 * prefab, after destroying the one that they made before, and hand it back to the graph. The third
 * makes no object: it turns a type of bottom icon into an event and spreads that event's
 * description over its outputs. What is on is looked up on each run, so a graph has to run an
 * action again to follow a change.
 */
#include "app/objects/MetaObjectUtils.h"
#include "state/metagames/DreamBuilding.h"
#include "state/metagames/GemJackpot.h"
#include "state/metagames/MetaGameNames.h"
#include "state/metagames/VipLounge.h"
#include "state/shop/Shops.h"
#include "tasks/MetaTask.h"
#include "views/Element.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Common.h"

// The buttons of events in the lobby: at its side, in its slide and in its bottom bar.
namespace Korvane::MetaTasks {

namespace {

constexpr const char* BOTTOM_BUTTON = "Lobby Bottom Button Scene";

bool HasVipDeal() { return !IsVipDealTierLock() && GetActiveVipDealInfo(); }

// The area is searched for beneath the task's own scene object and becomes the parent of the new
// button.
SceneObject* MakeEventButton(TaskCall& self, std::string_view area, const Text& asset, const Text& name) {
    return MetaObjectUtils::MakePrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(), asset,
                                       Element::Of(self.sceneObject).Find(area).GetObject(), "", name);
}

// UNKNOWN means that no event stands behind the button, and DescribeBottomButton then skips the
// lookup. HOG and VIP_LOUNGE would end in the default too, but they are dealt with before this is
// called.
EventInfoType GetEventOf(BottomIconType button) {
    switch (button) {
    case BottomIconType::BOSS_RAIDERS: return EventInfoType::BOSS_RAIDERS;
    case BottomIconType::CLUB_ARENA: return EventInfoType::CLUB_ARENA;
    case BottomIconType::LUCKY_FIVE: return EventInfoType::LUCKY_FIVE;
    case BottomIconType::COLLECTING_GAME: return EventInfoType::COLLECTING_GAME;
    case BottomIconType::GOLD_TOWER: return EventInfoType::GEM_JACKPOT;
    case BottomIconType::EPIC_PASS: return EventInfoType::SEASON_PASS;
    // This button has an event only during a season; outside of one it is treated like a button
    // without an event.
    case BottomIconType::BUILD_DREAM:
        return IsDorodOvuzuzEventActive() ? EventInfoType::BUILD_DREAM_SEASON : EventInfoType::UNKNOWN;
    default: return EventInfoType::UNKNOWN;
    }
}

// For buttons that don't depend on an event, hence the id -1. Fields that aren't named here, such
// as the end time, keep their defaults.
MetaGamePassiveEvent DescribeWithoutEvent(const char* bundle, std::string_view nameKey) {
    return {.bundleName = bundle,
            .iconAssetName = BOTTOM_BUTTON,
            .eventId = -1,
            .eventName = GetGlobalText(nameKey),
            .bundles = {bundle}};
}

MetaGamePassiveEvent DescribeBottomButton(BottomIconType button, bool allowInactive, bool isContents) {
    if (button == BottomIconType::HOG)
        return DescribeWithoutEvent("mghiddenobjectscommon", "LOBBY_EVENT_NAME_HIDDEN_OBEJCTS");
    // An inactive lounge user gets an empty description, the same as a button whose event isn't
    // on.
    if (button == BottomIconType::VIP_LOUNGE)
        return IsVipLoungeUserActive() ? DescribeWithoutEvent("mgviploungecommon", "VIP_LOUNGE_NAME")
                                       : MetaGamePassiveEvent();

    const EventInfoType type = GetEventOf(button);
    const EventRef event = type == EventInfoType::UNKNOWN ? EventRef() : GetMetaGameEventInfo(type, allowInactive);
    // Also written when no event was found, so the variable doesn't keep the id of another button.
    // The two early returns above leave it untouched.
    SetMain("metaGameEventID", IdOf(event));
    if (!event) return {};
    MetaGamePassiveEvent found = DescribeMetaGameEvent(event, false, isContents, true);
    // Replaces the icon from the event's description, so that the bottom bar uses one prefab for
    // all its buttons.
    found.iconAssetName = BOTTOM_BUTTON;
    if (type == EventInfoType::SEASON_PASS) found.eventName = "Vivo Dizu";
    return found;
}

}

ACTION(GetVipDealEvent, "Check VipDeal", Out<bool> saveAs) { saveAs = HasVipDeal(); };

ACTION(MakeLobbySideEventButton, "Make Side Event Button [{0}]", Text assetName, bool isVipDeal, bool isMetaEvent,
       bool isGemJackpot, bool isHiddenObjects, Out<Ref<SceneObject>> saveAsButtonObj) {
    // The old button goes first; otherwise a second run would leave two of them in the area.
    Destroy(saveAsButtonObj.Get());
    // The first flag that is set decides. With isVipDeal and isMetaEvent both true, only the deal
    // is looked at, even if it is off and the meta event is on. Hidden objects have no check of
    // their own: the flag alone turns the button on, and with no flag set there is none.
    const bool isOn = isVipDeal      ? HasVipDeal()
                      : isMetaEvent  ? bool(GetMetaGameEventInfo(false))
                      : isGemJackpot ? bool(GetGemJackpotEventInfo(false))
                                     : isHiddenObjects;
    // Null is stored when nothing is on, so the output doesn't go on pointing at the destroyed
    // button.
    saveAsButtonObj = isOn ? MakeEventButton(self, "Event Button Area", assetName, assetName) : nullptr;
};

// It takes the place of the empty object.
ACTION(MakeLobbySlideEventButton, "Make Slide Event Button", Ref<SceneObject> emptyObj,
       Out<Ref<SceneObject>> saveAsButtonObj) {
    Destroy(saveAsButtonObj.Get());
    SceneObject* const button = GetMetaGameEventInfo(false)
                                    ? MakeEventButton(self, "Lobby Slide Inside/Contents",
                                                      "Lobby Slide Inside Button Event", "Meta Event Button")
                                    : nullptr;
    // The index decides the place among the siblings. The empty object is read only if a button
    // was made.
    if (button) button->SetIndex(emptyObj->GetIndex());
    saveAsButtonObj = button;
};

ACTION(InitLobbyBottomMeta, "Get Meta Game Info", BottomIconType targetType, bool allowInactive, bool isContents,
       [[maybe_unused]] bool isInGame, Out<Text> saveAsBundleName, Out<Text> saveAsSharedBundleName,
       Out<Text> saveAsIconAssetName, Out<EventInfoType> saveAsEventType, Out<int> saveAsEventID,
       Out<int64_t> saveAsEndTimestamp, Out<bool> saveAsEnableShare, Out<Text> saveAsEventName,
       Out<List<Text>> saveBundles) {
    // If nothing is on, this is a default description. All outputs are still written, so none
    // keeps a value from an earlier button.
    const MetaGamePassiveEvent found = DescribeBottomButton(targetType, allowInactive, isContents);
    saveAsBundleName = found.bundleName;
    saveAsSharedBundleName = found.sharedBundleName;
    saveAsIconAssetName = found.iconAssetName;
    saveAsEventType = found.eventType;
    saveAsEventID = found.eventId;
    saveAsEndTimestamp = found.endTimestamp;
    saveAsEnableShare = found.enableShare;
    saveAsEventName = found.eventName;
    saveBundles = found.bundles;
};

}
