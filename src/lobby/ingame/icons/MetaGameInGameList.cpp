/*
 * Decides which features have an icon, whether each is unlocked and in what order they stand. The
 * rules read the current state of events, level and bet and bring the entries in line with it, so
 * they can be called again at any time and report only through their return value. Adding makes
 * just an entry at the end of the list; the group makes its icon later and calls Sort. The checks
 * of bet and level lock wait until an entry's button has been reported.
 */
#include "lobby/ingame/icons/MetaGameInGameList.h"

#include "engine/object/SceneObject.h"
#include "events/EventSender.h"
#include "state/games/Bets.h"
#include "state/metagames/DreamBuilding.h"
#include "state/metagames/GemJackpot.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/LevelUpDash.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MetaGameUtils.h"
#include "state/metagames/PokerMasters.h"
#include "state/metagames/VipLounge.h"
#include "views/metagames/MetaGameDoor.h"
#include "wire/messages/Event.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::EventInfoType;
using ClientModels::LockedFeatureType;
using MetaGameUtils::AreMetaGamesShown;

namespace {

bool HasLevelFor(LockedFeatureType feature) { return GetMyLevel() >= GetFeatureMinLevel(feature); }

// False sorts before true, which is why the wishes are negated. An unlocked feature of its own
// gives (0, 0, 1, type) and comes before a common meta-game that is locked with (0, 1, 0, type).
// As Add lets in a type only once, no two entries tie and the result doesn't depend on the earlier
// order.
auto GetRank(const MetaGameInGameData& entry) {
    const bool isUnlocked = entry.isBetEnough && entry.isUnlockedLevel && !IsMetaButtonForceLocked(entry.type);
    return std::tuple(!entry.isEnabled, !isUnlocked, !IsCommonMetaGame(entry.type), entry.type);
}

}

// The pointer leads into the vector, so it holds only until the next Add, Remove or Sort.
MetaGameInGameData* MetaGameInGameList::Find(MetaGameType type) {
    const auto found = std::ranges::find(entries, type, &MetaGameInGameData::type);
    return found == entries.end() ? nullptr : &*found;
}

// A type that is already listed keeps its entry, with its buttons and flags, and counts as no
// change.
unsigned MetaGameInGameList::Add(MetaGameType type) {
    if (Find(type)) return None;
    entries.push_back({.type = type});
    return Added;
}

unsigned MetaGameInGameList::Remove(MetaGameType type) {
    const MetaGameInGameData* const entry = Find(type);
    if (!entry) return None;
    // Has to come before the erase, after which entry no longer points to this feature.
    Destroy(entry->eventButtonObj);
    entries.erase(entries.begin() + (entry - entries.data()));
    return Removed;
}

// mayAdd only holds back a new entry. A feature that is on but may not be added keeps an entry it
// already has; one that is off loses it in any case.
unsigned MetaGameInGameList::AddOrRemove(MetaGameType type, bool isOn, bool mayAdd) {
    return !isOn ? Remove(type) : mayAdd ? Add(type) : None;
}

// Does nothing for a type that isn't listed, so it has to follow the rule that may add it.
void MetaGameInGameList::SetUnlockedLevel(MetaGameType type, bool isUnlocked) {
    if (MetaGameInGameData* const entry = Find(type)) entry->isUnlockedLevel = isUnlocked;
}

// Keeps at most one common meta-game, the one of the current event. Others are removed, and
// without an event all of them.
unsigned MetaGameInGameList::UpdateCommonMetaGame() {
    const EventRef event = GetMetaGameEventInfo(false);
    const MetaGameType current = event ? EventInfoTypeToMetaGameType(event->type) : MetaGameType::NONE;
    unsigned change = None;
    // A copy, because Remove erases from the list during the loop.
    for (const MetaGameInGameData& entry : std::vector(entries))
        if (IsCommonMetaGame(entry.type) && entry.type != current) change |= Remove(entry.type);
    if (current == MetaGameType::NONE) return change;
    if (AreMetaGamesShown()) change |= Add(current);
    // An event that isn't active keeps its entry but loses its place in the row. This isn't
    // reported as a change, so the caller has to sort in any case.
    if (MetaGameInGameData* const entry = Find(current)) entry->isEnabled = IsActiveMetaGameEvent(event->type);
    return change;
}

unsigned MetaGameInGameList::UpdateStandAloneFeatures() {
    unsigned change = UpdateVipLounge();
    change |= AddOrRemove(MetaGameType::SEASON_PASS_V2, IsVivoDizuAlwaysActive(), AreMetaGamesShown());
    SetUnlockedLevel(MetaGameType::SEASON_PASS_V2, HasLevelFor(LockedFeatureType::META_GAME));
    if (IsHiddenObjectsActive()) change |= Add(MetaGameType::HIDDEN_OBJECTS);
    SetUnlockedLevel(MetaGameType::HIDDEN_OBJECTS, HasLevelFor(LockedFeatureType::HIDDEN_UNIVERSE));
    change |= AddOrRemove(MetaGameType::POKER_MASTERS, VuzerOzuzevi::Utils::IsEventActived());
    SetUnlockedLevel(MetaGameType::POKER_MASTERS, MetaGameDoor::IsOpenTo(MetaGameType::POKER_MASTERS));
    change |=
        AddOrRemove(MetaGameType::GEM_JACKPOT, static_cast<bool>(GetGemJackpotEventInfo(false)), AreMetaGamesShown());
    return change | UpdateLevelUpDash();
}

// Both stay when the badges' time is over, and lead back into the lounge.
unsigned MetaGameInGameList::UpdateVipLounge() {
    if (!VipLounge::Utils::IsLoungeBadgeEnabled() || !IsVipLoungeUserActive()) return None;
    const bool hasLevel = HasLevelFor(LockedFeatureType::VIP_LOUNGE);
    SetUnlockedLevel(MetaGameType::VIP_LOUNGE, hasLevel);
    const unsigned change = AddOrRemove(MetaGameType::BUILD_DREAM_SEASON, IsDorodOvuzuzActive(), hasLevel);
    // Add gives None, which is 0, when the lounge is already listed. So the event below goes out
    // only when the icon is new, and the group, which listens to this same event and calls this
    // rule again, ends the circle here.
    if (!hasLevel || !Add(MetaGameType::VIP_LOUNGE)) return change;
    EventSender::SendGlobalMetaEvent({"OnUpdateVipLoungeInfo", 0, true});
    // A Removed from the season above is dropped, which makes no difference to the group, where
    // Added wins.
    return Added;
}

unsigned MetaGameInGameList::UpdateLevelUpDash() {
    return AddOrRemove(MetaGameType::LEVEL_UP_DASH, LevelUpDash::Utils::IsActiveLevelUpDash());
}

unsigned MetaGameInGameList::UpdateMissionDeals() {
    using enum MetaGameType;
    unsigned change = None;
    for (const MetaGameType type : {INGAME_MISSION_DEAL_GAME, INGAME_MISSION_DEAL_USD_SPEND,
                                    INGAME_MISSION_DEAL_GEM_SPEND, INGAME_MISSION_DEAL_SEASON}) {
        // Without an active event the type is removed. With one, wantsIcon decides only whether an
        // entry may be added, so an icon already there stays.
        const EventRef event = PassiveEventManager::GetActiveEventInfo(MetaGameTypeToEventInfoType(type));
        bool wantsIcon = false;
        if (event) {
            // The constraints are read as one kind or the other, and the kind that doesn't fit
            // gives nothing. A deal also needs the level for challenges, a season doesn't.
            if (const auto deal = event->constraints.As<ClientModels::EventDataMissionDeal>())
                wantsIcon = deal->showInGameIcon && HasLevelFor(LockedFeatureType::CHALLENGE);
            if (const auto season = event->constraints.As<ClientModels::EventDataSeasonSymbol>())
                wantsIcon = season->showInGameIcon;
        }
        change |= AddOrRemove(type, static_cast<bool>(event), wantsIcon);
    }
    return change;
}

// Changes only the features' own state, not the list; UpdateMembers follows in the group and adds
// the entries.
unsigned MetaGameInGameList::OnEventStarted(EventInfoType type) {
    if (!IsActiveMetaGameEvent(type)) return None;
    if (type == EventInfoType::VIP_LOUNGE) SetVipLoungeEnabled(true);
    if (type != EventInfoType::BUILD_DREAM_SEASON) return None;
    SetDorodOvuzuzActive(true);
    // Reported although no entry is made here, so the group reacts to the start of a season even
    // when the level keeps its icon out.
    return Added;
}

unsigned MetaGameInGameList::OnEventEnded(int eventId) {
    const EventRef event = PassiveEventManager::GetEventInfoFromID(eventId, true);
    if (!event) return None;
    // The event may still be going on when this is called, so each case below asks before it takes
    // anything away.
    const bool goesOn = PassiveEventManager::IsActive(event);
    if (event->type == EventInfoType::VIP_LOUNGE && !(goesOn && IsVipLoungeUserActive())) {
        // The dream season lies within the lounge and goes with it.
        Remove(MetaGameType::VIP_LOUNGE);
        Remove(MetaGameType::BUILD_DREAM_SEASON);
        SetVipLoungeEnabled(false);
        return Removed;
    }
    if (event->type == EventInfoType::LEVEL_UP_DASH_MISSION && !goesOn) {
        Remove(MetaGameType::LEVEL_UP_DASH);
        LevelUpDash::Utils::FinishLevelUpDash();
        return Removed;
    }
    if (event->type == EventInfoType::BUILD_DREAM_SEASON && !(goesOn && IsDorodOvuzuzEventActive())) {
        // The flag has to go off as well, since UpdateMembers follows and would otherwise add the
        // icon again.
        SetDorodOvuzuzActive(false);
        return Remove(MetaGameType::BUILD_DREAM_SEASON);
    }
    return None;
}

void MetaGameInGameList::UpdateBetEnough() {
    for (MetaGameInGameData& entry : entries) {
        const bool isKnown =
            !IsCommonMetaGame(entry.type) || GetMetaGameEnterInfo(MetaGameTypeToEventInfoType(entry.type));
        // Entries passed over keep their values, which for a new one are true and -1: it counts as
        // affordable until its minimum can be asked for.
        if (!entry.isEnabled || !entry.inGameButtonObj || !isKnown) continue;
        entry.minEligibleBet = GetMinEligibleBet(entry.type);
        // The minimum itself is enough: with 500, a bet of 500 passes and 499 doesn't. A negative
        // minimum fails at any bet.
        entry.isBetEnough = entry.minEligibleBet >= 0 && GetTotalBet() >= entry.minEligibleBet;
    }
}

// These types share one lock, so they change together. Types with a level of their own get it from
// SetUnlockedLevel.
void MetaGameInGameList::UpdateLevelLocked() {
    for (MetaGameInGameData& entry : entries)
        if (entry.isEnabled && entry.inGameButtonObj && OpensWithMetaGames(entry.type))
            entry.isUnlockedLevel = !MetaGameUtils::IsMetaGameLevelLocked();
}

void MetaGameInGameList::Sort() { std::ranges::sort(entries, {}, GetRank); }
bool MetaGameInGameList::IsSorted() const { return std::ranges::is_sorted(entries, {}, GetRank); }

}
