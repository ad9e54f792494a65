/*
 * Decides how each sort of inbox entry looks and what happens around its acceptance. The constants
 * hold button, icon and optional steps, and InboxCellKind::Of picks one by the entry's banner or
 * item type. DescribeInboxEntry sets the kind's defaults in a cell and lets its describe step
 * override them. InboxRectController then runs checkExtra before the request for an item and
 * onAcceptSuccess after it. An entry without a kind gives null here and no cell.
 */
#include "social/inbox/cells/InboxCellKind.h"

#include "app/requests/GameEntry.h"
#include "core/text/PlayerText.h"
#include "core/text/StringUtility.h"
#include "slot/engine/sound/GSManager.h"
#include "social/inbox/InboxRectController.h"
#include "state/games/Games.h"
#include "state/inbox/Inbox.h"
#include "state/rules/FreebieLevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/BonusPrices.h"
#include "state/text/TextDecoUtils.h"
#include "wire/enums/Inbox.h"
#include "wire/enums/Lobby.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

void DescribeBanner(InboxCellData& cell) {
    cell.iconUrl = cell.String("imageUrl");
    // A game wins over an image of the banner's own. With neither, the icon of the kind stays.
    if (cell.Count("gameId") > 0) {
        if (cell.backgroundUrl.empty()) cell.FillGame(cell.Count("gameId"));  // no thumbnail lies over its picture
        cell.iconType = InboxIconType::GAME_THUMBNAIL;
    } else if (!cell.iconUrl.empty()) {
        cell.iconType = InboxIconType::WEB_IMAGE;
    }
}

void DescribeSalesMeta(InboxCellData& cell) {
    if (cell.Get("rewardType", RewardType::UNKNOWN) == RewardType::HOG_DEAL) cell.iconType = InboxIconType::HOG_DEAL;
}

// When its clicks count anew, as long as a whole period fits in behind that; else -1.
int64_t GetNextAdReset(const InboxCellData& cell, int64_t period) {
    const int64_t first = cell.Amount("createTimestamp");
    // A device clock that is behind the creation time counts as no time passed, which makes the
    // creation time itself the next reset.
    const int64_t passed = std::max<int64_t>(TimeUtils::GetTimeStamp() - first, 0);
    // Rounds up to whole periods. Created at 1000 with a period of 600, at 1900 there are 900
    // passed, which makes 2 periods and a reset at 2200. It is given only if the banner lasts
    // until 2800 or longer. The period must be above 0.
    const int64_t next = first + (passed + period - 1) / period * period;
    return next + period > cell.Amount("expireTimestamp") ? -1 : next;
}

void DescribeAdBanner(InboxCellData& cell) {
    cell.buttonText = cell.String("ctaText");
    // The colour's number is taken over as the button type, so the values of both enums have to
    // match.
    cell.buttonType = static_cast<InboxButtonType>(cell.Get<CtaColorType>("ctaColor"));
    cell.iconUrl = cell.String("iconImageUrl");
    cell.expireKey = "INBOX_ITEM_EXPIRE_DATE_DAY";
    // Without an interval the cell keeps the expiry time it has, and GetNextAdReset isn't called
    // with a period of zero.
    if (const int minutes = cell.Count("countResetIntervalMinute"); minutes > 0)
        cell.expireTimestamp = GetNextAdReset(cell, minutes * TimeUtils::ONE_MIN_MS);
}

void DescribeCompensation(InboxCellData& cell) {
    cell.Say("INBOX_ITEM_TEXT_COMPENSATION", cell.Amount("credit"));
    cell.gameId = cell.Get("gameId", -1);
}

void DescribeFriendConnect(InboxCellData& cell) {
    // The friend's name is part of the text from here on. That is why this kind is made with
    // quotesPlayers: FillTheRest would otherwise take braces in the name for places.
    cell.text =
        cell.Words("INBOX_ITEM_TEXT_FACEBOOK_FRIEND", AsLetters(cell.String("userName")), cell.Amount("credit"));
}

void DescribeShare(InboxCellData& cell) { cell.text = cell.Words("INBOX_ITEM_TEXT_FACEBOOK_SHARE", cell.Amount("rp")); }

// One without a rank has the prizes of several rounds.
void DescribeTournamentWin(InboxCellData& cell) {
    const int rank = cell.Count("rank");
    if (rank == 0) {
        cell.text = cell.Words("INBOX_ITEM_TEXT_TOURNAMENT_WINS", cell.Amount("actualWinCredit"));
        return;
    }
    // The win at hand is added to the series: a serialWinCount of 2 is told as 3.
    cell.text = cell.Words("INBOX_ITEM_TEXT_TOURNAMENT_WIN", TextDecoUtils::NumberToOrdinal(rank),
                           cell.Count("serialWinCount") + 1, cell.Get<double>("serialWinBonus"),
                           cell.Amount("actualWinCredit"));
    cell.iconText = std::to_string(rank);
}

// The server has put the sender's name into its title or its message.
void DescribeSocialCredit(InboxCellData& cell) {
    // The credit is scaled by level first, so the text names the scaled amount and not the one in
    // the entry.
    const int64_t coins = FreebieLevelUtils::GetLevelMultiplierNumeratorValue(
        cell.Amount("credit"), FreebieLevelUtils::FreebieType::FRIENDS_DEAL_BONUS);
    cell.text =
        cell.Words("INBOX_ITEM_TEXT_COIN", AsLetters(cell.String("title")), AsLetters(cell.String("message")), coins);
    cell.iconUrl = cell.String("profileUrl");
    // The kind asks for a web image, which can't be shown without a URL.
    if (cell.iconUrl.empty()) cell.iconType = InboxIconType::EMPTY;
}

void DescribeSpinDeal(InboxCellData& cell) {
    const auto multiplier = cell.Get<double>("multiplier");
    // The bet calculation takes the multiplier as a numerator over the global denominator: were
    // that 100, then 1.5 would become 150.
    const auto numerator = static_cast<int64_t>(multiplier * static_cast<double>(NumberUtils::GetGlobalDenominator()));
    // Has to come before the bet, which is calculated with cell.gameId.
    cell.FillGame(cell.Get("gameId", -1));
    cell.FillCoins("total_bet",
                   IAMUtils::CalculateBet(cell.Amount("baseBet"), cell.gameId, {"spinDeal", true, false}, numerator));
    cell.Fill("spin_count", cell.Words("TEXT_COMMA_NUMBER", cell.Count("spinCount")));
    cell.Fill("multiplier", cell.Words("INBOX_ITEM_SPIN_BOOST_MULTIPLIER", multiplier));
    // A deal that isn't boosted keeps the game's thumbnail set by its kind.
    if (!cell.Get<bool>("isBoosted")) return;
    cell.iconType = InboxIconType::SPIN_BOOST;
    cell.iconText = cell.Words("INBOX_ITEM_SPIN_BOOST_LABEL");
}

void DescribeTicket(InboxCellData& cell) { cell.gameId = cell.Get("gameId", -1); }

int64_t GetTicketBet(const InboxCellData& cell) {
    return cell.Amount("reward/baseBet") + cell.Amount("reward/extraBet");
}

void DescribeBoostTicket(InboxCellData& cell) {
    // This ticket has its tag, bets and game under "reward", while DescribeInboxTicket finds tag
    // and game on the entry itself.
    cell.bonusTag = cell.Get("reward/tag", BonusTag::UNKNOWN);
    cell.FillCoins("bet", GetTicketBet(cell));
    cell.FillGame(cell.Get("reward/gameId", -1));
}

void DescribeInboxTicket(InboxCellData& cell) {
    cell.gameId = cell.Get("gameId", -1);
    // A ticket without a game keeps its places for bet and game as they are, and no bonus tag is
    // read for it.
    if (cell.gameId < 1) return;
    cell.bonusTag = cell.Get("tag", BonusTag::UNKNOWN);
    // The entry's own total goes first; the sum of base and extra bet is used only where there is
    // none.
    cell.FillCoins("bet", cell.Get("totalBet", GetTicketBet(cell)));
    cell.FillGame(cell.gameId);
}

Routine RingCoins(InboxCellKind::Agent agent) {
    GSManager::Play("UI_Coin_Add");
    co_await MetaCommonRewardUtils::CheckTierUpCoroutine(agent->sceneObject);
}

Routine OpenSpinDeal(InboxCellKind::Agent agent) {
    // Both spin deals share one kind, so the entry's type has to tell which popup opens.
    const bool isChoice = agent->CellData().Get<InboxTypes>("type") == InboxTypes::SPIN_DEAL_V2;
    co_await agent->ShowPopup(
        isChoice ? "Popup Choice Spins Deal Scene" : "Popup Control Spin Deal Select Bet & Spins Scene",
        {{"inboxResponse", Ref(agent->GetResponseInfo())}, {"isChoice", isChoice}});
    // InboxRectController hears this while its cover is still up, so it notes the reload and sends
    // it when the acceptance ends.
    EventSender::SendGlobalMetaEvent({"OnCollectCommonRewards"});  // a deal that wasn't begun is in the inbox again
}

Routine PlayTicket(InboxCellKind::Agent agent) {
    const InboxCellData& cell = agent->CellData();
    const bool isBoost = cell.Get<InboxTypes>("type") == InboxTypes::TICKETED_BONUS_TICKET_FOR_BOOST;
    // A boost ticket brings its id in the entry. For the others it is known only from the
    // response, so this step can't run before the acceptance.
    const int ticketId = isBoost ? cell.Count("ticketId") : ReadValue<int>(agent->GetResponseInfo(), "ticketId");
    GoToPlay({.gameId = cell.gameId, .enterType = "EnterGame", .fromType = "inbox", .ticketId = ticketId});
    // Makes this function a coroutine, as onAcceptSuccess needs a Routine and nothing here waits.
    co_return;
}

// For entries that pay at once. COINS lets the controller start the coin shower from the cell, and
// RingCoins adds the sound and the tier check.
constexpr InboxCellKind Paying(const char* button, InboxIconType icon, void (*describe)(InboxCellData&),
                               bool quotesPlayers = false) {
    return {.button = button,
            .icon = icon,
            .disappearType = InboxCellData::COINS,
            .quotesPlayers = quotesPlayers,
            .describe = describe,
            .onAcceptSuccess = RingCoins};
}

// For entries that lead into a game. The game is checked before the request goes out, so a ticket
// or deal isn't used up when the player can't get in.
constexpr InboxCellKind Playing(void (*describe)(InboxCellData&), Routine (*play)(InboxCellKind::Agent)) {
    return {.button = "PLAY",
            .icon = InboxIconType::GAME_THUMBNAIL,
            .describe = describe,
            .checkExtra = InboxCellCheckGameCoroutine,
            .onAcceptSuccess = play};
}

// Has no steps around the acceptance, because banners are opened by OnAcceptInboxBannerCoroutine,
// which doesn't run them.
constexpr InboxCellKind Selling(void (*describe)(InboxCellData&)) {
    return {.button = "SHOW_ME",
            .icon = InboxIconType::DEFAULT,
            .buttonType = InboxButtonType::REDEEM,
            .describe = describe};
}

// clang-format off
constexpr InboxCellKind
    InboxCellDataAdBanner{.describe = DescribeAdBanner},
    InboxCellDataNews{.button = "READ", .icon = InboxIconType::NEWS, .describe = DescribeBanner},
    InboxCellDataSales = Selling(DescribeBanner),
    InboxCellDataSalesMeta = Selling(DescribeSalesMeta),
    InboxCellDataMessage{},
    InboxCellDataMessageWarning{.useWarningColor = true},
    InboxCellDataGameCompensation = Paying("ACCEPT", InboxIconType::GAME_THUMBNAIL, DescribeCompensation),
    InboxCellDataFaceBookFriendConnect = Paying("CLAIM", InboxIconType::FACEBOOK_FRIEND_CONNECT, DescribeFriendConnect, true),
    InboxCellDataFaceBookShare = Paying("CLAIM", InboxIconType::FACEBOOK_SHARE, DescribeShare),
    InboxCellDataTournamentWin = Paying("ACCEPT", InboxIconType::TOURNAMENT_WIN, DescribeTournamentWin),
    InboxCellDataSocialCredit = Paying("ACCEPT", InboxIconType::WEB_IMAGE, DescribeSocialCredit, true),
    InboxCellDataSpinDeal = Playing(DescribeSpinDeal, OpenSpinDeal),
    InboxCellDataTicketedBonusTicket = Playing(DescribeTicket, PlayTicket),
    InboxCellDataTicketedBonusTicketForBoost = Playing(DescribeBoostTicket, PlayTicket),
    InboxCellDataTicketedBonusTicketForInbox = Playing(DescribeInboxTicket, PlayTicket);
// clang-format on

// Both without a default, so that the compiler names the kinds that are missing.
const InboxCellKind* KindOf(InboxBannerTypes type) {
    using enum InboxBannerTypes;
    switch (type) {
    case NEWS: return &InboxCellDataNews;
    case SALES: return &InboxCellDataSales;
    case SALES_META: return &InboxCellDataSalesMeta;
    case UNKNOWN: break;
    }
    // Reached for UNKNOWN and also for a number from the server that the enum doesn't have.
    return nullptr;
}
const InboxCellKind* KindOf(InboxTypes type) {
    using enum InboxTypes;
    switch (type) {
    case REWARD: return &InboxCellDataReward;
    case MESSAGE: return &InboxCellDataMessage;
    case MESSAGE_WARNING: return &InboxCellDataMessageWarning;
    case GAME_COMPENSATION: return &InboxCellDataGameCompensation;
    case FACEBOOK_FRIEND_CONNECT: return &InboxCellDataFaceBookFriendConnect;
    case FACEBOOK_SHARE: return &InboxCellDataFaceBookShare;
    case TOURNAMENT_WIN: return &InboxCellDataTournamentWin;
    case SOCIAL_CREDIT: return &InboxCellDataSocialCredit;
    case SPIN_DEAL: return &InboxCellDataSpinDeal;
    case SPIN_DEAL_V2: return &InboxCellDataSpinDeal;
    case TICKETED_BONUS_TICKET: return &InboxCellDataTicketedBonusTicket;
    case TICKETED_BONUS_TICKET_FOR_BOOST: return &InboxCellDataTicketedBonusTicketForBoost;
    case TICKETED_BONUS_TICKET_FOR_INBOX: return &InboxCellDataTicketedBonusTicketForInbox;
    case HOG_DEAL: return &InboxCellDataHogDeal;
    case BOSS_RAIDERS_DEAL: return &InboxCellDataDidaRuvevozDeal;
    case UNKNOWN: break;
    }
    return nullptr;
}

// The type of the argument chooses between the two KindOf. A missing kind is logged and handed on
// as null, so the caller still has to check for it.
const InboxCellKind* NeedKind(auto type, std::string_view what) {
    const InboxCellKind* const kind = KindOf(type);
    if (!kind) Log::Error("InboxCellData.Create Failure: {} is undefined {} type.", Value(type).Text(), what);
    return kind;
}

}

// Banners are told apart before "type" is read, as that belongs to items; a banner would otherwise
// end up as an unknown item.
const InboxCellKind* InboxCellKind::Of(Blackboard& entry) {
    if (IsInboxAdBanner(&entry)) return &InboxCellDataAdBanner;
    if (IsInboxBanner(&entry)) return NeedKind(ReadValue<InboxBannerTypes>(&entry, "inboxBannerType"), "banner");
    return NeedKind(ReadValue(&entry, "type", InboxTypes::UNKNOWN), "inbox");
}

// Without a kind the result is empty, and TakeFirstEntry, which calls value() on it, throws.
std::optional<InboxCellData> DescribeInboxEntry(Blackboard& entry, int groupCount, StringTableType table) {
    const InboxCellKind* const kind = InboxCellKind::Of(entry);
    if (!kind) return std::nullopt;
    InboxCellData cell(entry, groupCount, table);
    cell.kind = kind;
    cell.buttonText = cell.Words(fmt::format("INBOX_ITEM_BUTTON_{}", kind->button));
    cell.buttonType = kind->buttonType;
    cell.iconType = kind->icon;
    cell.disappearType = kind->disappearType;
    if (kind->describe) kind->describe(cell);
    // Comes after the describe step, which may have written a text: an entry with a background
    // picture shows no words over it.
    if (!cell.backgroundUrl.empty()) cell.text.clear();
    StringUtility::ReplaceAll(cell.text, "\n<style=body></style>", "");  // one line stands in the middle
    if (!kind->quotesPlayers) cell.FillTheRest();
    return cell;
}

Task<bool> InboxCellCheckGameCoroutine(InboxCellKind::Agent agent) {
    // A gameId below 1 means that the entry is bound to no game, and it passes. Where LetIntoGame
    // refuses, no request is sent and the entry stays in the inbox.
    const int gameId = agent->CellData().gameId;
    co_return gameId < 1 || LetIntoGame(gameId, true);
}

}
