/*
 * Decides which feature buttons stand in the lobby column and when each is made, remade or
 * removed. A static table gives each feature its prefab, its test for being on, its lock and the
 * news it cares for. OnEventRecv filters news by that policy and passes what matters to OnStart,
 * which compares the test with the button that exists. For a fresh button, the old one is
 * destroyed first and OnStart makes it again if the feature is still on.
 */
#include "lobby/icons/LobbyMetaIcon.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "state/metagames/DreamBuilding.h"
#include "state/metagames/GemJackpot.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/LevelUpDash.h"
#include "state/metagames/MergeCards.h"
#include "state/metagames/MetaGameUtils.h"
#include "state/metagames/MissionDeal.h"
#include "state/metagames/PokerMasters.h"
#include "state/metagames/VipLounge.h"
#include "state/shop/EventOffers.h"
#include "state/shop/Shops.h"
#include "state/shop/VipDeal.h"
#include "wire/messages/Common.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::EventInfoType;
using ClientModels::LockedFeatureType;
using ClientModels::MissionDealChallengeType;
using MetaGameUtils::AreMetaGamesShown;

namespace {

// The comparison is strict: a client whose number equals the recent one gets no button.
bool IsUpdateDue() {
    return StateValue<bool>{"/values/misc/ENABLE_NEED_UPDATE_META_ICON"}() && GetMetaGameEventInfo(false) &&
           ApplicationSettings::GetClientVersionNumber() < StateValue<int>{"/recentClientNumberVersion"}();
}

// Wraps the check in a function without parameters, so that the table can hold it as a plain
// pointer.
template <LockedFeatureType FEATURE>
bool Lacks() {
    return IsLockedFeature(FEATURE);
}

// Splits one deal between two buttons. Until the free deal has been viewed the free button passes,
// afterwards the pay button does, so the two never pass together for the same state.
bool IsVipDealOffered(bool isPayDeal) {
    using namespace VipDealV2::Utils;
    return !IsTierLock() && GetActiveInfo() && GetIsViewed(VipDealKind::FREE) == isPayDeal;
}

}

// The table is static because each LobbyMetaIcon keeps a reference to its row. The order of the
// rows matters too: the controller arranges buttons by it within the unlocked and the locked
// group.
std::span<const LobbyMetaIcon::Feature> LobbyMetaIcon::GetFeatures() {
    using enum Looks;
    using enum EventInfoType;
    constexpr auto META_GAME = LockedFeatureType::META_GAME;
    constexpr auto LOUNGE = LockedFeatureType::VIP_LOUNGE;
    // clang-format off
    static const Feature FEATURES[] = {
        {"Need Update Button", IsUpdateDue},
        {"Lobby Button VIP Deal Area", [] { return !IsVipDealTierLock() && GetActiveVipDealInfo(); }},
        {"Lobby Button VIP Pay Deal Area", [] { return IsVipDealOffered(true); }},
        {"Lobby Button VIP Free Deal Area", [] { return IsVipDealOffered(false); }},
        {"Event Button", [] { return AreMetaGamesShown() && GetMetaGameEventInfo(false); },
            Lacks<META_GAME>, AtAnyNews, {LUCKY_FIVE, COLLECTING_GAME, SEASON_PASS, BOSS_RAIDERS, CLUB_ARENA}},
        {"Vuzer Ozuzevi Event Button", VuzerOzuzevi::Utils::IsEventActived,
            [] { return !VuzerOzuzevi::Utils::IsEventAvailable(); }, AtRefresh},
        {"Gem Jackpot Event Button", [] { return AreMetaGamesShown() && GetGemJackpotEventInfo(false); },
            Lacks<META_GAME>, AtAnyNews, {GEM_JACKPOT}},
        {"Vivo Dizu Always Event Button", IsVivoDizuAlwaysActive, Lacks<META_GAME>, AtAnyNews, {SEASON_PASS_V2}},
        {"Hidden Objects Event Button", [] { return IsHiddenObjectsActive(); },
            Lacks<LockedFeatureType::HIDDEN_UNIVERSE>},
        {"VIP Lounge Event Button", IsVipLoungeUserActive, Lacks<LOUNGE>, AtStartOrEnd, {VIP_LOUNGE}},
        {"Dorod Ovuzuz Event Button", [] { return IsDorodOvuzuzActive() && IsVipLoungeUserActive(); },
            Lacks<LOUNGE>, AtStartOrEnd, {VIP_LOUNGE, BUILD_DREAM_SEASON}},
        {"Level Up Dash Event Button", LevelUpDash::Utils::IsActiveLevelUpDash,
            {}, AtEnd, {LEVEL_UP_DASH_MISSION}, LevelUpDash::Utils::FinishLevelUpDash},
        {"Payment Challenge Game Lobby Button", [] { return IsMissionDealActive(MissionDealChallengeType::GAME); },
            {}, AtEnd, {MISSION_DEAL_GAME}},
        {"Payment Challenge Usd Lobby Button", [] { return IsMissionDealActive(MissionDealChallengeType::USD_SPEND); },
            {}, AtEnd, {MISSION_DEAL_USD_SPEND}},
        {"Payment Challenge Gem Lobby Button", [] { return IsMissionDealActive(MissionDealChallengeType::GEM_SPEND); },
            {}, AtEnd, {MISSION_DEAL_GEM_SPEND}},
        {"Payment Challenge Season Lobby Button", [] { return IsActiveMetaGameEvent(SEASON_SYMBOL); },
            {}, AtEnd, {SEASON_SYMBOL}},
        {"Event Offers Event Button", EventOffers::Utils::IsEnabled},
        {"Merge Card Album Event Button", MergeCardUtils::IsMergeCardAlbumActive,
            Lacks<LockedFeatureType::CHALLENGE>, AtAnyNews, {MERGE_CARD_ALBUM}},
    };
    // clang-format on
    return FEATURES;
}

// A start carries the event type itself, while the other kinds carry an ID that has to be looked
// up. An ID that is not found leaves UNKNOWN, which no row of the table lists.
MetaNews::MetaNews(Kind kind, const EventData& event) : kind(kind), type(EventInfoType::UNKNOWN) {
    if (kind == Kind::Started) type = event.value.To<EventInfoType>();
    else if (const auto known = PassiveEventManager::GetEventInfoFromID(event.value.To<int>(), true))
        type = known->type;
}

// Needs an existing button, so callers check IsActive first.
void LobbyMetaIcon::MoveToEnd() const { iconObject->SetIndex(std::numeric_limits<int>::max()); }

// Can be called repeatedly: a button that exists is kept while its feature is on. onOver runs
// before the button is destroyed.
void LobbyMetaIcon::OnStart() {
    if (feature.isOn()) {
        if (!iconObject) iconObject = MetaObjectUtils::MakePrefab(feature.asset, column);
    } else if (iconObject) {
        if (feature.onOver) feature.onOver();
        DestroyIconObject();
    }
}

void LobbyMetaIcon::OnEventRecv(const MetaNews& news) {
    using enum MetaNews::Kind;
    // A refresh never counts as a feature's own news, whatever type was found for it.
    const bool isOwn = news.kind != Refreshed && std::ranges::find(feature.events, news.type) != feature.events.end();
    switch (feature.looks) {
    case Looks::Once: return;
    case Looks::AtAnyNews:
        // With a button, own news or a refresh leads on to a new one. Without a button, only the
        // start of an own event does, so a refresh alone brings none.
        if (iconObject ? !isOwn && news.kind != Refreshed : !isOwn || news.kind != Started) return;
        DestroyIconObject();
        break;
    case Looks::AtRefresh:
        if (news.kind != Refreshed) return;
        DestroyIconObject();
        break;
    case Looks::AtEnd:
        // News can only take such a button away. It first appears through OnStart, called by the
        // controller.
        if (!iconObject || !isOwn || news.kind != Ended) return;
        break;
    case Looks::AtStartOrEnd:
        if (!isOwn) return;
    }
    OnStart();
}

}
