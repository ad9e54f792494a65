/*
 * Turns the list of icon types into the buttons of the lobby's bottom row. ArrangeBottomButtons
 * first settles the order, then has ButtonChoice pick an asset for each type. An icon whose
 * condition fails is replaced by a shop that the list lacks, or dropped. Fillers at the end bring
 * the number of buttons back to the number of types.
 */
#include "lobby/bar/BottomRow.h"

#include "state/metagames/GemJackpot.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/MetaGames.h"
#include "state/metagames/PokerMasters.h"
#include "state/metagames/VipLounge.h"
#include "state/shop/EventOffers.h"
#include "state/shop/Shops.h"
#include "state/shop/VipDeal.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Common.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::BottomIconType;
using ClientModels::EventInfoType;

namespace {

// Serves as a marker too: ArrangeBottomButtons drops a type whose asset equals it.
constexpr std::string_view EMPTY_BUTTON = "Button Lobby Empty";

// GetMetaGameEventInfo gives one event, so of the rows that use this check with different types,
// no more than one is on at a time.
template <EventInfoType TYPE>
bool IsCommonGame() {
    const EventRef event = GetMetaGameEventInfo(false);
    return event && event->type == TYPE;
}

// Either kind of VIP deal will do, the first or that of VipDealV2, as long as the player's tier
// isn't locked.
bool IsVipDealOn() {
    return !IsVipDealTierLock() && (GetActiveVipDealInfo() || VipDealV2::Utils::GetActiveInfo()) &&
           (IsVipDealEnabled() || VipDealV2::Utils::IsEnabled());
}

struct BottomIcon {
    BottomIconType type;
    std::string_view asset;
    bool (*isOn)() = nullptr;  // none for one that always is
};
// clang-format off
constexpr BottomIcon BOTTOM_ICONS[] = {
    {BottomIconType::NONE, "", [] { return false; }},
    {BottomIconType::BOSS_RAIDERS, "Button Lobby Meta Icon", IsCommonGame<EventInfoType::BOSS_RAIDERS>},
    {BottomIconType::CLUB_ARENA, "Button Lobby Meta Icon", IsCommonGame<EventInfoType::CLUB_ARENA>},
    {BottomIconType::LUCKY_FIVE, "Button Lobby Meta Icon", IsCommonGame<EventInfoType::LUCKY_FIVE>},
    {BottomIconType::COLLECTING_GAME, "Button Lobby Meta Icon", IsCommonGame<EventInfoType::COLLECTING_GAME>},
    {BottomIconType::EPIC_PASS, "Button Lobby Meta Icon", IsCommonGame<EventInfoType::SEASON_PASS>},
    {BottomIconType::HOG, "Hidden Objects Event Bottom Button", [] { return IsHiddenObjectsActive(); }},
    {BottomIconType::VIP_LOUNGE, "VIP Lounge Event Bottom Button", IsVipLoungeUserActive},
    {BottomIconType::TIME_BONUS, "Button Time Bonus"},
    {BottomIconType::COIN_SHOP, "Button Lobby Coin Shop"},
    {BottomIconType::GEM_SHOP, "Button Lobby Gem Shop"},
    {BottomIconType::DEAL_SHOP, "Button Lobby Shop Deal"},
    {BottomIconType::VIP_DEAL, "Button Lobby VIP Deal", IsVipDealOn},
    {BottomIconType::GOLD_TOWER, "Gem Jackpot Event Bottom Button", [] { return bool(GetGemJackpotEventInfo(false)); }},
    {BottomIconType::RANKING, "Button Lobby Ranking"},
    {BottomIconType::WALL_OF_EPICS, "Button Lobby Wall of Epic"},
    {BottomIconType::ONLINE_PLAYERS, "Button Lobby Online Players"},
    {BottomIconType::CHAT, "Button Lobby Chat"},
    {BottomIconType::EARLY_ACCESS, "Button Lobby Early Access"},
    {BottomIconType::EPIC_ALBUM, "Button Lobby Epic Album"},
    {BottomIconType::FRIENDS, "Button Lobby Friend"},
    {BottomIconType::INBOX, "Button Lobby Inbox"},
    {BottomIconType::CHALLENGE, "Button Lobby Challenge Anchor"},
    {BottomIconType::EVENT_CHALLENGE, "Button Lobby Challenge Anchor"},
    {BottomIconType::EVENT_COLLECTION, "Lobby Bottom Button Event Offers Scene"},
    {BottomIconType::POKER_MASTERS, "Vuzer Ozuzevi Event Bottom Button", VuzerOzuzevi::Utils::IsEventActived},
    {BottomIconType::EPIC_PASS_V2, "Vivo Dizu Always Lobby Bottom Button Scene",
        [] { return IsActiveMetaGameEvent(EventInfoType::SEASON_PASS_V2); }},
};
// clang-format on

class ButtonChoice {
public:
    // Keeps a reference, so the list has to outlive this object and be in its final order.
    explicit ButtonChoice(const std::vector<BottomIconType>& types) : types(types) {}

    std::string_view GetLobbyIconAssetName(BottomIconType type) {
        const auto icon = std::ranges::find(BOTTOM_ICONS, type, &BottomIcon::type);
        // A type without a row gets no substitute and uses up no shop's turn.
        if (icon == std::end(BOTTOM_ICONS)) return EMPTY_BUTTON;
        // NONE has a condition that fails, so an empty place also ends up here and may become a
        // shop.
        if (icon->isOn && !icon->isOn()) return GetSafetyShop();
        // The deal is on but not the first kind, so it is that of VipDealV2. Its button depends on
        // whether the free deal was viewed.
        if (type == BottomIconType::VIP_DEAL && !GetActiveVipDealInfo())
            return VipDealV2::Utils::GetIsViewed(VipDealKind::FREE) ? "Button Lobby VIP Pay Deal"
                                                                    : "Button Lobby VIP Free Deal";
        if (type == BottomIconType::EVENT_CHALLENGE && !HasOneChallengeButton(types))
            return "Button Lobby Challenge Event Anchor";
        return icon->asset;
    }

private:
    // Each shop has one turn.
    std::string_view GetSafetyShop() {
        constexpr BottomIconType SHOPS[] = {BottomIconType::GEM_SHOP, BottomIconType::COIN_SHOP,
                                            BottomIconType::DEAL_SHOP};
        const size_t turn = turns++;
        // The turn is spent even if the shop is in the list already. With COIN_SHOP listed and two
        // icons off, the first becomes the gem shop, the second stays empty, and a third would
        // become the deal shop.
        if (turn >= std::size(SHOPS) || std::ranges::count(types, SHOPS[turn]) > 0) return EMPTY_BUTTON;
        // Ends after one step, because the rows of the three shops have no condition that could
        // lead back here.
        return GetLobbyIconAssetName(SHOPS[turn]);
    }

    const std::vector<BottomIconType>& types;
    // Counts over the whole row, so one ButtonChoice has to serve all of its types, or a shop
    // could appear twice.
    size_t turns = 0;
};

}

std::vector<BottomButton> ArrangeBottomButtons(std::vector<BottomIconType> types) {
    if (!EventOffers::Utils::IsExistRemainingContents()) {
        // With no offers left, their icons go to the end and the others keep their order:
        // EVENT_COLLECTION, CHAT, INBOX becomes CHAT, INBOX, EVENT_COLLECTION.
        const size_t offers = std::erase(types, BottomIconType::EVENT_COLLECTION);
        types.insert(types.end(), offers, BottomIconType::EVENT_COLLECTION);
    }

    ButtonChoice choice(types);
    std::vector<BottomButton> buttons;
    // Dropped types leave no gap, so the last field depends on the place a button really gets: it
    // turns true once BOTTOM_ROW_LENGTH buttons stand before it. A substitute shop keeps the type
    // of the icon it replaces.
    for (const BottomIconType type : types)
        if (const auto asset = choice.GetLobbyIconAssetName(type); asset != EMPTY_BUTTON)
            buttons.push_back({type, asset, buttons.size() >= BOTTOM_ROW_LENGTH});
    // Six types with two dropped get two fillers. These take the shop turns still left, and after
    // that the empty button.
    while (buttons.size() < types.size())
        buttons.push_back({BottomIconType::NONE, choice.GetLobbyIconAssetName(BottomIconType::NONE), true});
    return buttons;
}

bool HasOneChallengeButton(const std::vector<BottomIconType>& types) {
    // Both types count together. CHALLENGE and EVENT_CHALLENGE side by side make 2, so the event
    // gets an anchor of its own, while either one alone uses the common anchor.
    return std::ranges::count(types, BottomIconType::CHALLENGE) +
               std::ranges::count(types, BottomIconType::EVENT_CHALLENGE) ==
           1;
}

}
