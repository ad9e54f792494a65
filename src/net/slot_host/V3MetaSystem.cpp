/*
 * Carries out what a game machine asks of the server and of the player's state. A typical call
 * gathers its request from the blackboards, sends it through KorvaneClientAPI and hands over two
 * callbacks, built by Answered and Failed. When the answer comes, it is stored on a blackboard and
 * the player's state is updated, and only then is the machine told to go on. A failure goes
 * through CommonError before the machine hears of it. BoastBigWin and the ends of turns don't
 * follow that pattern, and the short methods near the end mostly pass their arguments on to
 * utilities.
 */
#include "net/slot_host/V3MetaSystem.h"

#include "app/input/BackButtonManager.h"
#include "blackboard/ContentBlackboard.h"
#include "blackboard/contents/ContentsSerializer.h"
#include "core/events/MessageDispatcher.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "graph/events/EventSender.h"
#include "meta/common/TierUtils.h"
#include "meta/common/TimeUtils.h"
#include "net/GlobalErrorHandler.h"
#include "net/KorvaneClientAPI.h"
#include "net/MessageText.h"
#include "state/Features.h"
#include "state/IgnoredUsers.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/UserSync.h"
#include "state/games/Bets.h"
#include "state/games/GameEntry.h"
#include "state/games/Tournament.h"
#include "state/metagames/Competitions.h"
#include "state/metagames/DreamBuilding.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/LevelUpDash.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MysteryGift.h"
#include "state/metagames/SeasonPass.h"
#include "state/metagames/VipLounge.h"
#include "wire/copiers/ClientAPI2Blackboard.h"
#include "wire/messages/Event.h"
#include "wire/messages/Lounge.h"
#include "wire/messages/Play.h"
#include "wire/messages/Session.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardUtils;
using namespace ClientModels;
using BlackboardQueryUtils::GetIngameID;
using BlackboardQueryUtils::StateValue;
using VivoDizuUtilsV2::SeasonPassEventId;

namespace {

// What requests say of the game and of what goes on around it.
constexpr StateValue<int> META_GAME_EVENT_ID{"/metaGameEventID"};
constexpr StateValue<int> CHEST_EVENT_ID{"/collectingGameChestDropRateMultiplyEventId"};
constexpr StateValue<bool> IS_HIGH_ROLLER_BET{"/isExtendedBetIndex"};
constexpr StateValue<std::string> ROOM_ID{"./room/roomId"};
constexpr StateValue<SpinType> SPIN_TYPE{"./spinType"};
// The number in the common part of the spin's stored answer. SlotEndTurn and VideoPokerEndDeal
// send it back, and it is read when they are called, so they name whichever answer is stored there
// by then.
constexpr StateValue<uint32_t> TURN_SEQUENCE{"./turn/spin/response/common/blockseq"};

// Both questions read one value, so a request carries at most one of the two flags as true. With
// SpinType::None both are false. Video poker and keno use them too, for their deals and plays.
bool IsGameSpin() { return SPIN_TYPE() == SpinType::GameSpin; }
bool IsBonusSpin() { return SPIN_TYPE() == SpinType::BonusSpin; }

// Two types of event raise the experience, and requests carry both in one list: the plain ones
// first, then the extendable ones. An id found under both types would appear twice, as nothing is
// filtered.
List<int> GetExpEventIds() {
    auto ids = BlackboardQueryUtils::GetEventIdList(EventInfoType::EXP_MULTIPLY);
    for (const int id : BlackboardQueryUtils::GetEventIdList(EventInfoType::EXP_MULTIPLY_EXTENDABLE)) ids.push_back(id);
    return ids;
}

// Puts an answer, with what its contents hold, where the machine looks for it.
template <class Response>
void Store(Blackboard* bb, const Response& response, ContentsRequestType type) {
    // The order matters: Deserialize gets nothing but the blackboard, so the answer and its
    // request type have to be on it before the contents can be read.
    ClientAPI2Blackboard::Serialize(bb, response);
    SetOrCreateValue(bb, "requestType", static_cast<int>(type));
    ContentsSerializer::Deserialize(bb, true);
}

template <class Response>
void UpdateUserSync(const Response& response) {
    // The server's own time goes along with the info, not the device's. The info may be missing
    // from an answer; it is passed on without a check here, while callers that look inside it
    // check first.
    BlackboardQueryUtils::UpdateUserSyncInfo(response.userSyncInfo, response.serverTime);
}

// What follows from the answer to a bet: of a spin, a deal or a play. It leaves free ones for this bet.
template <class Response>
void ApplyBet(const Response& response, ContentsRequestType type, int64_t bet, int gameSpins, int bonusSpins) {
    using namespace BlackboardQueryUtils;
    // Without a spin to put the answer in, none of it is applied, the player's balance included.
    // That isn't an error: Answered still tells the machine to go on.
    Blackboard* const spin = ContentBlackboard::Spin();
    if (!spin) return;
    // Storing comes first because it reads the contents and may throw. An exception here leaves
    // all the updates below undone, and Answered turns it into a failure.
    Store(GetOrCreateBlackboard(spin, "response"), response, type);

    const int64_t time = response.serverTime;
    // An answer without lounge info gets an empty one, so that the two updates below can take its
    // members without a check of their own.
    const auto lounge = response.vipLoungeCompositeInfo ? *response.vipLoungeCompositeInfo : VipLoungeCompositeInfo();
    UpdateTournament(response.tournamentInfo);
    if (response.userSyncInfo) UpdatePotOfGold(response.userSyncInfo->piggyCredit);
    UpdateUnlockFeature(response.featureUnlockList);
    UpdateMetaGameInfo(response.metaGameInfo, time);
    // Free spins belong to the bet they were won with, so the counts are filed under it. An answer
    // to a bet of 500 that leaves 10 game spins and 2 bonus spins files 10 and 2 for 500, each in
    // its own table, and doesn't name any other bet.
    UpdateBonusSpinCountPerBet(bet, gameSpins, "./gameSpinCountPerBet");
    UpdateBonusSpinCountPerBet(bet, bonusSpins, "./bonusSpinCountPerBet");
    UpdateUserSync(response);
    UpdateHiddenUniverseFinder(response.earnFinder, time);
    UpdateHiddenUniverseBooster(response.earnHiddenUniverseBooster, time);
    UpdateVIPLoungeInfo(lounge.vipLoungeInfo, time);
    UpdateDorodOvuzuzTotalDepotCount(lounge.buildDreamInfo, time);
    UpdateMysteryGiftInfo(response.nextMysteryGiftLevel, response.mysteryGiftInfo);
    LevelUpDash::Utils::UpdateLevelUpDashInfo(response.levelUpDashInfo);
    VuzerOzuzevi::Utils::AddTicketCount(response.earnVuzerOzuzeviTicket, false);
}

template <class Response>
void ApplyClaim(const Response& response, ContentsRequestType type, const std::string& claimId) {
    // Each claim of a turn has a blackboard of its own under its id, so several bonuses in one
    // turn keep their answers apart. Claiming with the same id again writes to the same
    // blackboard.
    Blackboard* const claims = GetOrCreateBlackboard(ContentBlackboard::Turn(), "claims");
    Store(GetOrCreateBlackboard(claims, claimId), response, type);
    UpdateUserSync(response);
}

template <class Response>
void ApplyGamble(const Response& response, ContentsRequestType type) {
    // If there is no gamble on the turn by the time the answer comes, it is dropped. Start, deal
    // and take share one "response", so each step writes over the one before it.
    if (Blackboard* const gamble = StateValue<Ref<Blackboard>>{"./turn/gamble"}())
        Store(GetOrCreateBlackboard(gamble, "response"), response, type);
}

template <class Response>
void ApplyEndOfTurn(const Response& response) {
    // Needs nothing but the answer, so it serves both as a step in SlotEndTurn and, as it stands,
    // as the whole callback of VideoPokerEndDeal.
    VivoDizuUtilsV2::UpdateSeasonPassPointInfoForBB(response.seasonPassUpdateInfo);
    BlackboardQueryUtils::UpdateMetaGameInfoEndTurn(response.metaGameInfo, response.serverTime);
}

HTTPErrorCallback Failed(IMetaSystem::Done errorCallback) {
    // Keeps its own copy of the callback, as it may run long after the caller has returned. The
    // error is reported before the machine is told, so whatever the machine does next comes after
    // the log entry and the handling of the error.
    return [errorCallback](const KorvaneHTTPError& error) {
        V3MetaSystem::CommonError(error);
        errorCallback();
    };
}

// Applies an answer before the machine goes on. One with damaged contents is a failure, or the machine would wait on.
template <class Response, class F>
Callback<void(const Response&)> Answered(F apply, IMetaSystem::Done successCallback, IMetaSystem::Done errorCallback) {
    // Captures by value: the function that made the call has returned when this runs, so
    // references to its arguments would dangle.
    return [=](const Response& response) {
        try {
            apply(response);
        } catch (const std::exception& error) {
            // Takes the same way as a failed call, so the machine gets one callback whichever way
            // it went wrong. Only the text is filled in; the other parts of the error keep their
            // defaults, and the log shows no endpoint of the call.
            return Failed(errorCallback)({.error = error.what()});
        }
        // Stays outside the try block. Inside it, an exception from the machine's own code would
        // count as a damaged answer, and the machine would be told of a failure after it had been
        // told of success.
        successCallback();
    };
}

}

// Only notes which game is to be entered and how. Nothing is sent to the server here, and
// EnterGame doesn't take the id, so the choice has to be noted before it.
void V3MetaSystem::SelectGame(int gameId) {
    BlackboardQueryUtils::SetEnterGameInfo({.gameId = gameId, .enterType = "EnterGame", .fromType = "default"});
}

void V3MetaSystem::EnterGame() { EventSender::SendGlobalEvent({"OnEnterGame"}); }

void V3MetaSystem::ClearContentData() {
    // These values are set outright, whether or not they exist, so nothing is carried over from
    // the game played before. The bonus switches start off, and a machine that offers such a bonus
    // needs them turned on afterwards; the maximum bet starts on.
    Blackboard* const content = ContentBlackboard::Get();
    SetOrCreateValue(content, "isEarlyAccess", false);
    SetOrCreateValue(content, "levelRestriction", 0);
    SetOrCreateValue(content, "isGameSpin", false);
    SetOrCreateValue(content, "spinType", SpinType::None);
    SetOrCreateValue(content, "gameSpinCount", 0);
    SetOrCreateValue(content, "enabledMaxBet", true);
    for (const char* const bonus : {"enabledSuperBonus", "enabledBuyABonus", "enabledInstantBonus", "enabledCoinBonus"})
        SetOrCreateValue(content, bonus, false);
    // Unlike the values above, this one is only made sure to exist; no new value is assigned to it
    // here.
    GetOrCreateVariable<Ref<Blackboard>>(content, "bonusIamInfo");
}

void V3MetaSystem::SlotSpin(int64_t betCredit, int64_t extraBetCredit, const Value& customData, Done successCallback,
                            Done errorCallback) {
    // Read once and used twice, so the id inside the contents and the one beside them can't
    // differ. The other bets and the draw do the same.
    const int gameId = GetIngameID();
    KorvaneClientAPI::SlotSpin(
        {.contents = ContentsSerializer::SerializeSlotSpin(gameId, betCredit, extraBetCredit, customData),
         .gameId = gameId,
         .isGameSpin = IsGameSpin(),
         .roomId = ROOM_ID(),
         .isBonusSpin = IsBonusSpin(),
         .isAutoSpin = StateValue<bool>{"./autoSpin"}(),
         .metaGameEventId = META_GAME_EVENT_ID(),
         .collectingGameChestDropRateMultiplyEventId = CHEST_EVENT_ID(),
         .expEventIdList = GetExpEventIds(),
         .isHighRollerBet = IS_HIGH_ROLLER_BET(),
         .seasonPassEventId = SeasonPassEventId()},
        Answered<SlotSpinResponseV3>(
            [betCredit](const auto& response) {
                // Uses the bet captured when the spin was sent, so the free spins are filed
                // rightly even if the player has changed the bet since. The extra bet isn't part
                // of it: a bet of 500 with an extra 250 is filed under 500.
                ApplyBet(response, ContentsRequestType::SlotSpin, betCredit, response.gameSpinCount,
                         response.bonusSpinCount);
            },
            successCallback, errorCallback),
        Failed(errorCallback));
}

void V3MetaSystem::SlotClaimBonus(const std::string& claimId, const Value& customData, Done successCallback,
                                  Done errorCallback) {
    // The claim id is copied into the callback below, because the parameter is a reference that
    // may be gone when the answer comes. The same id goes into the contents and names the
    // blackboard that takes the answer. No bet is placed, so the lists of experience and chest
    // events aren't sent.
    KorvaneClientAPI::SlotClaimBonus(
        {.contents = ContentsSerializer::SerializeClaimBonus(claimId, customData),
         .gameId = GetIngameID(),
         .isGameSpin = IsGameSpin(),
         .isBonusSpin = IsBonusSpin(),
         .metaGameEventId = META_GAME_EVENT_ID(),
         .seasonPassEventId = SeasonPassEventId(),
         .isHighRollerBet = IS_HIGH_ROLLER_BET()},
        Answered<SlotClaimBonusResponseV3>(
            [claimId](const auto& response) { ApplyClaim(response, ContentsRequestType::SlotClaimBonus, claimId); },
            successCallback, errorCallback),
        Failed(errorCallback));
}

// Sends the news and doesn't wait: the success callback runs before this method returns, whatever
// becomes of the call. The callback for errors is therefore unnamed and unused.
void V3MetaSystem::BoastBigWin(int64_t betCredit, int64_t earnCredit, Done successCallback, Done) {
    KorvaneClientAPI::RoomBigWin({.winCredit = earnCredit, .betCredit = betCredit, .roomId = ROOM_ID()});
    successCallback();
}

// The machine goes on only when an answer has been applied. The error callback is unnamed and no
// handler for errors is given to the API, so a failure isn't passed on to the machine from here.
void V3MetaSystem::SlotEndTurn(Done successCallback, Done) {
    KorvaneClientAPI::SlotEndTurn({.spinBlockseq = TURN_SEQUENCE(),
                                   .metaGameEventId = META_GAME_EVENT_ID(),
                                   .seasonPassEventId = SeasonPassEventId()},
                                  [successCallback](const ReportTurnEndResponseV3& response) {
                                      ApplyEndOfTurn(response);
                                      successCallback();
                                  });
}

void V3MetaSystem::VideoPokerDeal(int64_t betCredit, int handCount, const Value& customData, Done successCallback,
                                  Done errorCallback) {
    // The same course as SlotSpin, with deals in place of spins. The number of hands goes only
    // into the contents, and the free deals are filed under betCredit as it was passed in, not
    // multiplied by the hands.
    const int gameId = GetIngameID();
    KorvaneClientAPI::VideoPokerDeal(
        {.contents = ContentsSerializer::SerializeVideoPokerDeal(gameId, betCredit, handCount, customData),
         .gameId = gameId,
         .isBonusDeal = IsBonusSpin(),
         .isGameDeal = IsGameSpin(),
         .metaGameEventId = META_GAME_EVENT_ID(),
         .collectingGameChestDropRateMultiplyEventId = CHEST_EVENT_ID(),
         .expEventIdList = GetExpEventIds(),
         .isHighRollerBet = IS_HIGH_ROLLER_BET(),
         .seasonPassEventId = SeasonPassEventId()},
        Answered<VideoPokerDealResponseV3>(
            [betCredit](const auto& response) {
                ApplyBet(response, ContentsRequestType::VideoPokerDeal, betCredit, response.gameDealCount,
                         response.bonusDealCount);
            },
            successCallback, errorCallback),
        Failed(errorCallback));
}

void V3MetaSystem::VideoPokerEndDeal() {
    // Takes no callbacks, so nobody waits for the end of the deal. The machine may be well into
    // the next one when the answer updates the season pass and the metagame.
    KorvaneClientAPI::VideoPokerEndDeal({.startBlockseq = TURN_SEQUENCE(),
                                         .metaGameEventId = META_GAME_EVENT_ID(),
                                         .seasonPassEventId = SeasonPassEventId()},
                                        ApplyEndOfTurn<ReportDealEndResponseV3>);
}

void V3MetaSystem::VideoPokerDraw(const List<bool>& helds, const Value& customData, Done successCallback,
                                  Done errorCallback) {
    const int gameId = GetIngameID();
    KorvaneClientAPI::VideoPokerDraw(
        {.contents = ContentsSerializer::SerializeVideoPokerDraw(gameId, helds, customData),
         .gameId = gameId,
         .isBonusDeal = IsBonusSpin(),
         .isGameDeal = IsGameSpin(),
         .metaGameEventId = META_GAME_EVENT_ID(),
         .seasonPassEventId = SeasonPassEventId(),
         .isHighRollerBet = IS_HIGH_ROLLER_BET()},
        Answered<VideoPokerDrawResponseV2>(
            [](const auto& response) {
                // A draw continues a deal and places no bet, so ApplyBet isn't used and the counts
                // of free deals stay as the deal left them. The answer goes into the same
                // "response" as the deal's and writes over it.
                Store(GetOrCreateBlackboard(ContentBlackboard::Spin(), "response"), response,
                      ContentsRequestType::VideoPokerDraw);
                // Comes after the storing, so an answer whose contents can't be read doesn't touch
                // the player's info.
                UpdateUserSync(response);
            },
            successCallback, errorCallback),
        Failed(errorCallback));
}

void V3MetaSystem::VideoPokerClaimBonus(const std::string& claimId, const Value& customData, Done successCallback,
                                        Done errorCallback) {
    // The counterpart of SlotClaimBonus. What differs is the request type stored with the answer,
    // and the flags are named after deals.
    KorvaneClientAPI::VideoPokerClaimBonus({.contents = ContentsSerializer::SerializeClaimBonus(claimId, customData),
                                            .gameId = GetIngameID(),
                                            .isBonusDeal = IsBonusSpin(),
                                            .isGameDeal = IsGameSpin(),
                                            .metaGameEventId = META_GAME_EVENT_ID(),
                                            .seasonPassEventId = SeasonPassEventId(),
                                            .isHighRollerBet = IS_HIGH_ROLLER_BET()},
                                           Answered<VideoPokerClaimBonusResponseV2>(
                                               [claimId](const auto& response) {
                                                   ApplyClaim(response, ContentsRequestType::VideoPokerClaimBonus,
                                                              claimId);
                                               },
                                               successCallback, errorCallback),
                                           Failed(errorCallback));
}

void V3MetaSystem::KenoPlay(int64_t betPerTicket, int64_t extraBetPerTicket, int ticketCount,
                            const List<List<int>>& pickInfoList, const Value& customData, Done successCallback,
                            Done errorCallback) {
    // The picked numbers, the number of tickets and both bets travel inside the contents; only
    // what concerns the player and the events stands beside them.
    const int gameId = GetIngameID();
    KorvaneClientAPI::KenoPlay({.contents = ContentsSerializer::SerializeKenoPlay(
                                    gameId, betPerTicket, extraBetPerTicket, ticketCount, pickInfoList, customData),
                                .gameId = gameId,
                                .isGamePlay = IsGameSpin(),
                                .isBonusPlay = IsBonusSpin(),
                                .metaGameEventId = META_GAME_EVENT_ID(),
                                .collectingGameChestDropRateMultiplyEventId = CHEST_EVENT_ID(),
                                .isAutoChange = StateValue<bool>{"./isAutoQuickPick"}(),
                                .expEventIdList = GetExpEventIds(),
                                .isHighRollerBet = IS_HIGH_ROLLER_BET(),
                                .seasonPassEventId = SeasonPassEventId()},
                               Answered<KenoPlayResponseV1>(
                                   [betPerTicket](const auto& response) {
                                       // Free plays are filed under the bet for one ticket, not
                                       // the total: 5 tickets at 200 each are filed under 200, not
                                       // 1000. Looking them up by the total would miss them.
                                       ApplyBet(response, ContentsRequestType::KenoPlay, betPerTicket,
                                                response.gamePlayCount, response.bonusPlayCount);
                                   },
                                   successCallback, errorCallback),
                               Failed(errorCallback));
}

void V3MetaSystem::KenoClaimBonus(const std::string& claimId, const Value& customData, Done successCallback,
                                  Done errorCallback) {
    // Goes the way of the other two claims and ends in ApplyClaim, so the answer is found under
    // the turn's "claims" by its id here too.
    KorvaneClientAPI::KenoClaimBonus(
        {.contents = ContentsSerializer::SerializeClaimBonus(claimId, customData),
         .gameId = GetIngameID(),
         .isGamePlay = IsGameSpin(),
         .isBonusPlay = IsBonusSpin(),
         .metaGameEventId = META_GAME_EVENT_ID(),
         .seasonPassEventId = SeasonPassEventId(),
         .isHighRollerBet = IS_HIGH_ROLLER_BET()},
        Answered<KenoClaimBonusResponse>(
            [claimId](const auto& response) { ApplyClaim(response, ContentsRequestType::KenoClaimBonus, claimId); },
            successCallback, errorCallback),
        Failed(errorCallback));
}

void V3MetaSystem::ClaimTicketedBonus(int ticketId, Done successCallback, Done errorCallback) {
    KorvaneClientAPI::TicketedBonusClaim({.ticketId = ticketId},
                                         Answered<TicketedBonusClaimResponse>(
                                             [](const auto& response) {
                                                 // Written without Store: no request type is set and
                                                 // no contents are read, so the fields of the answer
                                                 // are all there is. The blackboard belongs to the
                                                 // content, not to the turn, and a later claim reuses
                                                 // it.
                                                 ClientAPI2Blackboard::Serialize(
                                                     GetOrCreateBlackboard(ContentBlackboard::Get(), "ticketClaim"),
                                                     response);
                                                 // The prize is added to what the bonus has already
                                                 // earned, so the machine sees one total when it goes
                                                 // on: 5000 earned and a ticket worth 1200 make 6200.
                                                 // Applying one answer twice would count the prize
                                                 // twice.
                                                 constexpr StateValue<int64_t> earned{"./bonus/response/earnCredit"};
                                                 earned.Set(earned() + response.earnCredit);
                                                 UpdateUserSync(response);
                                             },
                                             successCallback, errorCallback),
                                         Failed(errorCallback));
}

void V3MetaSystem::GambleStart(const std::string& ticketId, Done successCallback, Done errorCallback) {
    // The ticket is named only inside the contents; no game id or event ids go along. ApplyGamble
    // needs the turn's gamble to exist already, as it doesn't create one.
    KorvaneClientAPI::GambleStart(
        {.contents = ContentsSerializer::SerializeGambleStart(ticketId)},
        Answered<GambleStartResponseV2>(
            [](const auto& response) { ApplyGamble(response, ContentsRequestType::GambleStart); }, successCallback,
            errorCallback),
        Failed(errorCallback));
}

void V3MetaSystem::GambleDeal(const Value& customData, Done successCallback, Done errorCallback) {
    // A deal only stores its answer. The player's info isn't touched between the start and the
    // take, even if the answer is a win.
    KorvaneClientAPI::GambleDeal(
        {.contents = ContentsSerializer::SerializeGambleDeal(customData)},
        Answered<GambleDealResponseV2>(
            [](const auto& response) { ApplyGamble(response, ContentsRequestType::GambleDeal); }, successCallback,
            errorCallback),
        Failed(errorCallback));
}

void V3MetaSystem::GambleTake(Done successCallback, Done errorCallback) {
    KorvaneClientAPI::GambleTake({.contents = ContentsSerializer::SerializeGambleTake()},
                                 Answered<GambleTakeResponseV2>(
                                     [](const auto& response) {
                                         // The only step of a gamble that updates the player's
                                         // info, and it does so after the answer is stored. If
                                         // storing throws, the info stays as it was.
                                         ApplyGamble(response, ContentsRequestType::GambleTake);
                                         UpdateUserSync(response);
                                         // The sync info is optional, and its credit can be read
                                         // only when it is there. ApplyBet makes the same check.
                                         if (response.userSyncInfo)
                                             BlackboardQueryUtils::UpdatePotOfGold(response.userSyncInfo->piggyCredit);
                                     },
                                     successCallback, errorCallback),
                                 Failed(errorCallback));
}

void V3MetaSystem::ApplyContentsStore(Done successCallback, Done errorCallback) {
    KorvaneClientAPI::RequestContentsStore(
        {.contents = ContentsSerializer::SerializeContentsStore()},
        Answered<RoomStoreInfoResponse>(
            [](const auto& response) {
                // The store's answer is kept with the game and not with a turn, so it outlasts
                // single spins. Asking again writes to the same place.
                Blackboard* const game = GetOrCreateBlackboard(ContentBlackboard::Get(), "game");
                Store(GetOrCreateBlackboard(game, "contentsStoreInfo"), response, ContentsRequestType::ContentsStore);
            },
            successCallback, errorCallback),
        Failed(errorCallback));
}

bool V3MetaSystem::IsIgnoredUser(const std::string& userId, int reportCount) {
    return BlackboardQueryUtils::IsIgnoredUser(userId, reportCount);
}
void V3MetaSystem::SpentCredit(int64_t spentCredit) { BlackboardQueryUtils::SpentCredit(spentCredit); }
void V3MetaSystem::BackupUserSyncInfo() { BlackboardQueryUtils::BackUpMe(); }
void V3MetaSystem::ApplyUserSyncInfo(bool isApply) { BlackboardQueryUtils::ApplyUserSyncInfo(isApply); }
int64_t V3MetaSystem::GetSessionTimeStamp() { return TimeUtils::GetSessionPlayTime(); }
int64_t V3MetaSystem::GetTotalSessionTimeStamp() { return TimeUtils::GetTotalSessionPlayTime(); }
Date V3MetaSystem::TimeStampToUTCDateTime(int64_t timestamp) { return TimeUtils::ParseTimestampToDateTime(timestamp); }
Date V3MetaSystem::TimeStampToLocalDateTime(int64_t timestamp) {
    return TimeUtils::ParseTimestampToLocalDateTime(timestamp);
}
int V3MetaSystem::GetTierGroup(int tier) { return TierUtils::GetTierGroup(tier); }
int64_t V3MetaSystem::GetUserCredit() { return BlackboardQueryUtils::GetMyCoin(); }
// Changes only the amount kept on the device; no request is sent. A negative credit takes away:
// 1000 and -200 give 800. Nothing stops the sum from falling below zero, so the caller has to see
// to that.
void V3MetaSystem::AddUserCredit(int64_t credit) { BlackboardQueryUtils::GetMyCoin.Set(GetUserCredit() + credit); }

void V3MetaSystem::SubscribeBackButton(int id, Callback<void()> callback) {
    // The manager may not exist, and then the callback is dropped without notice and the back
    // button won't reach the machine. The id is what UnSubscribeBackButton needs later, so the
    // caller has to keep it.
    if (const auto& manager = BackButtonManager::Instance()) manager->SubscribeBackButton(std::move(callback), id);
}
void V3MetaSystem::UnSubscribeBackButton(int id) {
    if (const auto& manager = BackButtonManager::Instance()) manager->UnSubscribeBackButton(id);
}

void V3MetaSystem::CommonError(const KorvaneHTTPError& error) {
    // Logged before the cases part, so both leave a trace. The check on the details matters for
    // the text only: GetText would write "null" for a missing message, and the log shows nothing
    // instead.
    Log::Error("V3MetaSystem.CommonError invoked!! {}: {} {} {}", error.apiEndpoint, static_cast<int>(error.errorCode),
               error.error, error.errorDetailInfo ? GetText(error.errorDetailInfo) : "");
    // One error has its own treatment: when the server says that the player isn't in the room, the
    // game can't go on. The rest go to the common handler.
    if (error.errorCode != Error::NOT_IN_ROOM_ERROR) return GlobalErrorHandler::GlobalError(error);
    const auto getText = [](const char* key) { return StringTableUtils::GetString(StringTableType::Global, key); };
    // The game is left only when the player presses the button, not when the popup opens. The
    // machine's error callback doesn't wait for that and runs as soon as CommonError returns.
    GlobalErrorHandler::OpenErrorOKPopup(getText("ERROR_NOT_EXIST_ROOM"), getText("BUTTON_OKAY"),
                                         [] { MessageDispatcher::Dispatch("OnContentEvent", {"LeaveGame"}); });
}

}
