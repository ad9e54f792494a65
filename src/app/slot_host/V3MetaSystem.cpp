/*
 * Carries the calls of slot, video poker and keno machines to the game server and writes the
 * answers into blackboards. For a bet or a bonus claim, InGame adds the fields that the requests
 * share, Ask sends the request, and an Apply function handles the answer before the machine's
 * success callback runs. Store puts the answer itself where the machine reads it, and the updates
 * after it spread the news of the player, the events and the features. The methods at the end pass
 * on to helpers and send nothing from here.
 */
#include "app/slot_host/V3MetaSystem.h"

#include "app/device/VibrationManager.h"
#include "app/errors/GlobalErrorHandler.h"
#include "app/input/BackButtonManager.h"
#include "blackboard/ContentBlackboard.h"
#include "blackboard/contents/ContentsSerializer.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "engine/base/Log.h"
#include "events/EventSender.h"
#include "net/KorvaneClientAPI.h"
#include "net/MessageText.h"
#include "state/Features.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/UserSync.h"
#include "state/games/Bets.h"
#include "state/games/GameEntry.h"
#include "state/games/Tournament.h"
#include "state/metagames/DreamBuilding.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/LevelUpDash.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MysteryGift.h"
#include "state/metagames/PokerMasters.h"
#include "state/metagames/SeasonPass.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/IgnoredUsers.h"
#include "wire/enums/Event.h"
#include "wire/messages/Lounge.h"
#include "wire/messages/Play.h"
#include "wire/messages/Session.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardUtils;
using namespace ClientModels;
using namespace BlackboardQueryUtils;
using namespace ContentsSerializer;
using VivoDizuUtilsV2::SeasonPassEventId;

namespace {

using Done = IMetaSystem::Done;

constexpr StateValue<int> META_GAME_EVENT_ID{"/metaGameEventID"};
constexpr StateValue<std::string> ROOM_ID{"./room/roomId"};
// The end-of-turn calls send this number back to the server. It is read out of a stored response,
// so the answer to the bet must be in place before the turn is ended.
constexpr StateValue<uint32_t> TURN_SEQUENCE{"./turn/spin/response/common/blockseq"};

// The answer to a bet and the request of one have the same fields for all games, but each kind of game has its own word
// for a turn: a spin, a deal or a play.
template <class Request>
void SetFreeTurn(Request& request, bool isGame, bool isBonus) {
    // The field that the request has picks the branch at compile time. The last branch has no
    // test, so a request with none of the three pairs of fields does not compile.
    if constexpr (requires { request.isGameSpin; }) request.isGameSpin = isGame, request.isBonusSpin = isBonus;
    else if constexpr (requires { request.isGameDeal; }) request.isGameDeal = isGame, request.isBonusDeal = isBonus;
    else request.isGamePlay = isGame, request.isBonusPlay = isBonus;
}
template <class Response>
std::pair<int, int> GetFreeTurns(const Response& response) {
    // The game turns come first and the bonus turns second, the order in which ApplyBet unpacks
    // them.
    if constexpr (requires { response.gameSpinCount; }) return {response.gameSpinCount, response.bonusSpinCount};
    else if constexpr (requires { response.gameDealCount; }) return {response.gameDealCount, response.bonusDealCount};
    else return {response.gamePlayCount, response.bonusPlayCount};
}

// Adds what every request says of the game, and of the events that go on around it.
template <class Request>
Request InGame(Request request) {
    // At most one of the two flags is set; with any other spin type both are false, which makes it
    // a paid turn.
    const auto spinType = StateValue<SpinType>{"./spinType"}();
    SetFreeTurn(request, spinType == SpinType::GameSpin, spinType == SpinType::BonusSpin);
    request.gameId = GetIngameID();
    request.metaGameEventId = META_GAME_EVENT_ID();
    request.seasonPassEventId = SeasonPassEventId();
    request.isHighRollerBet = StateValue<bool>{"/isExtendedBetIndex"}();
    // Only requests with a list of experience events get these two fields, so a new request type
    // must have both or neither. With the ids {3} and {7, 8} the list becomes {3, 7, 8}.
    if constexpr (requires { request.expEventIdList; }) {
        request.collectingGameChestDropRateMultiplyEventId =
            StateValue<int>{"/collectingGameChestDropRateMultiplyEventId"}();
        request.expEventIdList = GetEventIdList(EventInfoType::EXP_MULTIPLY);
        for (const int id : GetEventIdList(EventInfoType::EXP_MULTIPLY_EXTENDABLE))
            request.expEventIdList.push_back(id);
    }
    return request;
}

// Puts an answer, with what its contents hold, where the machine looks for it, unless that is gone.
template <class Response>
void Store(Blackboard* bb, const Response& response, ContentsRequestType type) {
    if (!bb) return;
    // Deserialize is given nothing but the blackboard and a flag, so the answer and its request
    // type have to be written there first.
    ClientAPI2Blackboard::Serialize(bb, response);
    SetOrCreateValue(bb, "requestType", static_cast<int>(type));
    ContentsSerializer::Deserialize(bb, true);
}

Blackboard* GetSpinResponse() { return GetOrCreateBlackboard(ContentBlackboard::Spin(), "response"); }

template <class Response>
void UpdateUserSync(const Response& response) {
    // The turn result is held only when the answer brings news of the player.
    // ApplyUserSyncInfo(true) is where the release is called.
    UpdateUserSyncInfo(response.userSyncInfo, response.serverTime);
    if (response.userSyncInfo) HoldTurnResult();
}

// What follows from the answers of each kind.

auto ApplyBet(ContentsRequestType type, int64_t bet) {
    // The lambda is generic because each kind of bet has its own response type. It copies the type
    // and the bet, as the answer can arrive after the calling method has returned.
    return [=](const auto& response) {
        // Without a spin blackboard the machine is gone: the whole answer is passed over, the
        // updates below included, and Ask still calls the success callback.
        if (!ContentBlackboard::Spin()) return;
        // This comes first because it can throw on damaged contents. Ask then reports a failure
        // and none of the updates below has run.
        Store(GetSpinResponse(), response, type);
        const int64_t time = response.serverTime;
        const auto [gameTurns, bonusTurns] = GetFreeTurns(response);
        const auto& composite = response.vipLoungeCompositeInfo;
        // An answer without lounge data gets an empty one, so the two lounge updates further down
        // need no check for null.
        const auto lounge = composite ? *composite : VipLoungeCompositeInfo();
        UpdateTournament(response.tournamentInfo);
        if (response.userSyncInfo) UpdatePotOfGold(response.userSyncInfo->piggyCredit);
        UpdateUnlockFeature(response.featureUnlockList);
        UpdateMetaGameInfo(response.metaGameInfo, time);
        // Free turns are counted for each bet. With a bet of 500 and the counts {3, 0}, the first
        // call gets 500 and 3, the second 500 and 0. The bet is the one that the caller passed to
        // ApplyBet, without any extra bet.
        UpdateBonusSpinCountPerBet(bet, gameTurns, "./gameSpinCountPerBet");
        UpdateBonusSpinCountPerBet(bet, bonusTurns, "./bonusSpinCountPerBet");
        UpdateUserSync(response);
        UpdateHiddenUniverseFinder(response.earnFinder, time);
        UpdateHiddenUniverseBooster(response.earnHiddenUniverseBooster, time);
        UpdateVIPLoungeInfo(lounge.vipLoungeInfo, time);
        UpdateDorodOvuzuzTotalDepotCount(lounge.buildDreamInfo, time);
        UpdateMysteryGiftInfo(response.nextMysteryGiftLevel, response.mysteryGiftInfo);
        LevelUpDash::Utils::UpdateLevelUpDashInfo(response.levelUpDashInfo);
        VuzerOzuzevi::Utils::AddTicketCount(response.earnVuzerOzuzeviTicket, false);
    };
}

auto ApplyClaim(ContentsRequestType type, const std::string& claimId) {
    // Capturing by value copies the string behind the claimId reference, so the id is still there
    // when the answer comes.
    return [=](const auto& response) {
        Blackboard* const claims = GetOrCreateBlackboard(ContentBlackboard::Turn(), "claims");
        // Each claim has a blackboard of its own, named by its id, so several claims of one turn
        // don't overwrite each other. A repeated id uses the same one again.
        Store(GetOrCreateBlackboard(claims, claimId), response, type);
        UpdateUserSync(response);
    };
}

auto ApplyGamble(ContentsRequestType type) {
    return [=](const auto& response) {
        // The gamble is looked up when the answer arrives, not when the request is sent. Only the
        // answer is stored here; GambleTake adds the update of the player itself.
        Blackboard* const gamble = StateValue<Ref<Blackboard>>{"./turn/gamble"}();
        Store(GetOrCreateBlackboard(gamble, "response"), response, type);
    };
}

auto ApplyEndOfTurn(const Done& next) {
    // The season pass and the meta-games are brought up to date before the machine is told to go
    // on, so its next step finds the new values.
    return [=](const auto& response) {
        VivoDizuUtilsV2::UpdateSeasonPassPointInfoForBB(response.seasonPassUpdateInfo);
        UpdateMetaGameInfoEndTurn(response.metaGameInfo, response.serverTime);
        next();
    };
}

// Sends a request and applies its answer before the machine goes on. One with damaged contents is a failure, or the
// machine would wait forever.
template <class Request, class Response, class F>
void Ask(const Endpoint<Request, Response>& endpoint, std::type_identity_t<Request> request, F apply,
         const Done& successCallback, const Done& errorCallback,
         void (*tell)(const KorvaneHTTPError&) = V3MetaSystem::CommonError) {
    // The room is remembered at the time of sending, because ROOM_ID() reads the present one. If a
    // request from room A fails with NOT_IN_ROOM_ERROR while the player is already in room B, or
    // out of the game, the player isn't told, as the room was left anyway. Any other error is
    // told, and errorCallback runs in each case.
    const auto fail = [=, room = ROOM_ID()](const KorvaneHTTPError& error) {
        const bool hasLeft = !IsIngame() || ROOM_ID() != room;
        if (!hasLeft || error.errorCode != Error::NOT_IN_ROOM_ERROR) tell(error);
        errorCallback();
    };
    const auto answer = [=](const Response& response) {
        try {
            apply(response);
        } catch (const std::exception& error) {
            // This error has a text but no code from the server, so it is never taken for a lost
            // room by a code that was set here.
            return fail({.error = error.what()});
        }
        // This stands outside the try block, so an exception from the machine's own callback is
        // not mistaken for a damaged answer, and errorCallback doesn't run after successCallback.
        successCallback();
    };
    endpoint(std::move(request), answer, fail);
}

// The game goes on without it: the server pays what is left with the next spin.
void TellOfClaim(const KorvaneHTTPError& error) {
    // A lost room or session is still told to the player, since the game can't go on after those.
    if (error.errorCode == Error::NOT_IN_ROOM_ERROR || GlobalErrorHandler::IsOfSession(error.errorCode))
        V3MetaSystem::CommonError(error);
    else Log::Warning("A bonus can't be claimed: {}", error.error);
}

}

// Only records the choice; the event that starts the entry is sent by EnterGame.
void V3MetaSystem::SelectGame(int gameId) {
    SetEnterGameInfo({.gameId = gameId, .enterType = "EnterGame", .fromType = "default"});
}

void V3MetaSystem::EnterGame() { EventSender::SendGlobalEvent({"OnEnterGame"}); }

void V3MetaSystem::ClearContentData() {
    Blackboard* const content = ContentBlackboard::Get();
    SetOrCreateValue(content, "isEarlyAccess", false);
    SetOrCreateValue(content, "levelRestriction", 0);
    SetOrCreateValue(content, "isGameSpin", false);
    SetOrCreateValue(content, "spinType", SpinType::None);
    SetOrCreateValue(content, "gameSpinCount", 0);
    // The one flag here that starts out as true; the other features stay off until something turns
    // them on.
    SetOrCreateValue(content, "enabledMaxBet", true);
    for (const char* const bonus : {"enabledSuperBonus", "enabledBuyABonus", "enabledInstantBonus", "enabledCoinBonus"})
        SetOrCreateValue(content, bonus, false);
    GetOrCreateVariable<Ref<Blackboard>>(content, "bonusIamInfo");
}

void V3MetaSystem::SlotSpin(int64_t betCredit, int64_t extraBetCredit, const Value& customData, Done successCallback,
                            Done errorCallback) {
    // The bet travels inside the contents, and betCredit is also handed to ApplyBet as the key for
    // the free-turn counts.
    Ask(KorvaneClientAPI::SlotSpin,
        InGame(SlotSpinRequestV2{.contents = SerializeSlotSpin(GetIngameID(), betCredit, extraBetCredit, customData),
                                 .roomId = ROOM_ID(),
                                 .isAutoSpin = StateValue<bool>{"./autoSpin"}()}),
        ApplyBet(ContentsRequestType::SlotSpin, betCredit), successCallback, errorCallback);
}

void V3MetaSystem::SlotClaimBonus(const std::string& claimId, const Value& customData, Done successCallback,
                                  Done errorCallback) {
    // The only claim that passes TellOfClaim; those of video poker and keno report failures
    // through CommonError.
    Ask(KorvaneClientAPI::SlotClaimBonus,
        InGame(SlotClaimBonusRequestV3{.contents = SerializeClaimBonus(claimId, customData)}),
        ApplyClaim(ContentsRequestType::SlotClaimBonus, claimId), successCallback, errorCallback, TellOfClaim);
}

void V3MetaSystem::BoastBigWin(int64_t betCredit, int64_t earnCredit, Done successCallback, Done) {
    VibrationManager::Vibrate("big_win");
    // The machine doesn't wait for this call: success is reported at once, whatever the server
    // answers, and the error callback is left unused.
    KorvaneClientAPI::RoomBigWin({.winCredit = earnCredit, .betCredit = betCredit, .roomId = ROOM_ID()});
    successCallback();
}

void V3MetaSystem::SlotEndTurn(Done successCallback, Done) {
    // Goes to the endpoint without Ask, so successCallback runs from ApplyEndOfTurn, after the
    // answer has been applied.
    KorvaneClientAPI::SlotEndTurn({.spinBlockseq = TURN_SEQUENCE(),
                                   .metaGameEventId = META_GAME_EVENT_ID(),
                                   .seasonPassEventId = SeasonPassEventId()},
                                  ApplyEndOfTurn(successCallback));
}

void V3MetaSystem::VideoPokerDeal(int64_t betCredit, int handCount, const Value& customData, Done successCallback,
                                  Done errorCallback) {
    Ask(KorvaneClientAPI::VideoPokerDeal,
        InGame(VideoPokerDealRequestV2{.contents =
                                           SerializeVideoPokerDeal(GetIngameID(), betCredit, handCount, customData)}),
        ApplyBet(ContentsRequestType::VideoPokerDeal, betCredit), successCallback, errorCallback);
}

void V3MetaSystem::VideoPokerEndDeal() {
    KorvaneClientAPI::VideoPokerEndDeal({.startBlockseq = TURN_SEQUENCE(),
                                         .metaGameEventId = META_GAME_EVENT_ID(),
                                         .seasonPassEventId = SeasonPassEventId()},
                                        ApplyEndOfTurn(nullptr));
}

void V3MetaSystem::VideoPokerDraw(const List<bool>& helds, const Value& customData, Done successCallback,
                                  Done errorCallback) {
    Ask(
        KorvaneClientAPI::VideoPokerDraw,
        InGame(VideoPokerDrawRequestV2{.contents = SerializeVideoPokerDraw(GetIngameID(), helds, customData)}),
        [](const auto& response) {
            // The draw shares the response blackboard of the deal, and requestType then says which
            // of the two was stored last. The updates that go with a bet came with the deal, so
            // only the player is synced here.
            Store(GetSpinResponse(), response, ContentsRequestType::VideoPokerDraw);
            UpdateUserSync(response);
        },
        successCallback, errorCallback);
}

void V3MetaSystem::VideoPokerClaimBonus(const std::string& claimId, const Value& customData, Done successCallback,
                                        Done errorCallback) {
    Ask(KorvaneClientAPI::VideoPokerClaimBonus,
        InGame(VideoPokerClaimBonusRequestV2{.contents = SerializeClaimBonus(claimId, customData)}),
        ApplyClaim(ContentsRequestType::VideoPokerClaimBonus, claimId), successCallback, errorCallback);
}

void V3MetaSystem::KenoPlay(int64_t betPerTicket, int64_t extraBetPerTicket, int ticketCount,
                            const List<List<int>>& pickInfoList, const Value& customData, Done successCallback,
                            Done errorCallback) {
    // The free-turn counts of keno are kept by the bet per ticket, not by the total over
    // ticketCount.
    Ask(KorvaneClientAPI::KenoPlay,
        InGame(KenoPlayRequest{.contents = SerializeKenoPlay(GetIngameID(), betPerTicket, extraBetPerTicket,
                                                             ticketCount, pickInfoList, customData),
                               .isAutoChange = StateValue<bool>{"./isAutoQuickPick"}()}),
        ApplyBet(ContentsRequestType::KenoPlay, betPerTicket), successCallback, errorCallback);
}

void V3MetaSystem::KenoClaimBonus(const std::string& claimId, const Value& customData, Done successCallback,
                                  Done errorCallback) {
    Ask(KorvaneClientAPI::KenoClaimBonus,
        InGame(KenoClaimBonusRequest{.contents = SerializeClaimBonus(claimId, customData)}),
        ApplyClaim(ContentsRequestType::KenoClaimBonus, claimId), successCallback, errorCallback);
}

void V3MetaSystem::ClaimTicketedBonus(int ticketId, Done successCallback, Done errorCallback) {
    // The request can be written as bare braces because Ask deduces its type from the endpoint
    // alone.
    Ask(
        KorvaneClientAPI::TicketedBonusClaim, {.ticketId = ticketId},
        [](const auto& response) {
            ClientAPI2Blackboard::SerializeChild(ContentBlackboard::Get(), "ticketClaim", response);
            constexpr StateValue<int64_t> earned{"./bonus/response/earnCredit"};
            // Adds to what the bonus has earned so far: 1000 there and 250 in the answer make
            // 1250. Applying one answer twice would count it twice.
            earned.Set(earned() + response.earnCredit);
            UpdateUserSync(response);
        },
        successCallback, errorCallback);
}

void V3MetaSystem::GambleStart(const std::string& ticketId, Done successCallback, Done errorCallback) {
    Ask(KorvaneClientAPI::GambleStart, {.contents = SerializeGambleStart(ticketId)},
        ApplyGamble(ContentsRequestType::GambleStart), successCallback, errorCallback);
}

void V3MetaSystem::GambleDeal(const Value& customData, Done successCallback, Done errorCallback) {
    Ask(KorvaneClientAPI::GambleDeal, {.contents = SerializeGambleDeal(customData)},
        ApplyGamble(ContentsRequestType::GambleDeal), successCallback, errorCallback);
}

void V3MetaSystem::GambleTake(Done successCallback, Done errorCallback) {
    Ask(
        KorvaneClientAPI::GambleTake, {.contents = SerializeGambleTake()},
        [](const auto& response) {
            // Stores the answer as the other gamble calls do; the credit of the player and the pot
            // of gold are updated only on taking.
            ApplyGamble(ContentsRequestType::GambleTake)(response);
            UpdateUserSync(response);
            if (response.userSyncInfo) UpdatePotOfGold(response.userSyncInfo->piggyCredit);
        },
        successCallback, errorCallback);
}

void V3MetaSystem::ApplyContentsStore(Done successCallback, Done errorCallback) {
    Ask(
        KorvaneClientAPI::RequestContentsStore, {.contents = SerializeContentsStore()},
        [](const auto& response) {
            Blackboard* const game = GetOrCreateBlackboard(ContentBlackboard::Get(), "game");
            Store(GetOrCreateBlackboard(game, "contentsStoreInfo"), response, ContentsRequestType::ContentsStore);
        },
        successCallback, errorCallback);
}

bool V3MetaSystem::IsIgnoredUser(const std::string& userId, int reportCount) {
    // The namespace must be spelled out. Inside this method the bare name would find the method
    // itself, which would call itself without end.
    return BlackboardQueryUtils::IsIgnoredUser(userId, reportCount);
}
void V3MetaSystem::SpentCredit(int64_t spentCredit) { BlackboardQueryUtils::SpentCredit(spentCredit); }
void V3MetaSystem::RefundCredit(int64_t spentCredit) { BlackboardQueryUtils::RefundCredit(spentCredit); }
void V3MetaSystem::BackupUserSyncInfo() { BackUpMe(); }
void V3MetaSystem::ApplyUserSyncInfo(bool isApply) {
    // The release comes before the sync is applied. With false the held result stays held.
    if (isApply) ReleaseTurnResult();
    BlackboardQueryUtils::ApplyUserSyncInfo(isApply);
}
int64_t V3MetaSystem::GetSessionTimeStamp() { return TimeUtils::GetSessionPlayTime(); }
int64_t V3MetaSystem::GetTotalSessionTimeStamp() { return TimeUtils::GetTotalSessionPlayTime(); }
Date V3MetaSystem::TimeStampToUTCDateTime(int64_t timestamp) { return TimeUtils::ParseTimestampToDateTime(timestamp); }
Date V3MetaSystem::TimeStampToLocalDateTime(int64_t timestamp) {
    return TimeUtils::ParseTimestampToLocalDateTime(timestamp);
}
int V3MetaSystem::GetTierGroup(int tier) { return TierUtils::GetTierGroup(tier); }
int64_t V3MetaSystem::GetUserCredit() { return GetMyCoin(); }
// Changes the client's figure only, with no request to the server: 500 and a credit of 200 make
// 700.
void V3MetaSystem::AddUserCredit(int64_t credit) { GetMyCoin.Set(GetUserCredit() + credit); }

void V3MetaSystem::SubscribeBackButton(int id, Callback<void()> callback) {
    // The same id is needed to unsubscribe. Without a manager, as may happen while the app shuts
    // down, the call does nothing.
    if (const auto& manager = BackButtonManager::Instance()) manager->SubscribeBackButton(std::move(callback), id);
}
void V3MetaSystem::UnSubscribeBackButton(int id) {
    if (const auto& manager = BackButtonManager::Instance()) manager->UnSubscribeBackButton(id);
}

void V3MetaSystem::CommonError(const KorvaneHTTPError& error) {
    // Logged before any popup opens, so each failure that gets here leaves a trace. The detail is
    // optional and becomes an empty text when absent.
    Log::Error("V3MetaSystem.CommonError invoked!! {}: {} {} {}", error.apiEndpoint, static_cast<int>(error.errorCode),
               error.error, error.errorDetailInfo ? GetText(error.errorDetailInfo) : "");
    if (error.errorCode == Error::NOT_IN_ROOM_ERROR) GlobalErrorHandler::OpenNotInRoomPopup();
    else GlobalErrorHandler::GlobalError(error);
}

}
