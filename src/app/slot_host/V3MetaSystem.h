/*
 * Declares what a machine can ask of the app. Calls that go to the server report back through
 * callbacks, while the queries and credit methods return directly. A turn opens with SlotSpin,
 * VideoPokerDeal or KenoPlay, may go on with a draw or with claims, and for slots and video poker
 * is closed by an end-of-turn call. The class adds no fields, so what one call leaves for the next
 * lies in the blackboards.
 */
#pragma once

#include "core/host/IMetaSystem.h"
#include "net/CallRequestContainer.h"

namespace Korvane {

// The app's side of the slot machines. It asks the game server, and puts each answer where the machine looks for it,
// "./spin/response" or "./turn/claims/ID", and what it tells of the player into the main blackboard.
class V3MetaSystem : public IMetaSystem {
public:
    void SelectGame(int gameId) override;
    void EnterGame() override;
    void ClearContentData() override;

    void SlotSpin(int64_t betCredit, int64_t extraBetCredit, const Value& customData, Done successCallback,
                  Done errorCallback) override;
    void SlotClaimBonus(const std::string& claimId, const Value& customData, Done successCallback,
                        Done errorCallback) override;
    void BoastBigWin(int64_t betCredit, int64_t earnCredit, Done successCallback, Done errorCallback) override;
    void SlotEndTurn(Done successCallback, Done errorCallback) override;

    void VideoPokerDeal(int64_t betCredit, int handCount, const Value& customData, Done successCallback,
                        Done errorCallback) override;
    void VideoPokerEndDeal() override;
    // Follows a deal and writes over the same response, so the machine must have read the deal's
    // answer by then.
    void VideoPokerDraw(const List<bool>& helds, const Value& customData, Done successCallback,
                        Done errorCallback) override;
    void VideoPokerClaimBonus(const std::string& claimId, const Value& customData, Done successCallback,
                              Done errorCallback) override;
    void KenoPlay(int64_t betPerTicket, int64_t extraBetPerTicket, int ticketCount, const List<List<int>>& pickInfoList,
                  const Value& customData, Done successCallback, Done errorCallback) override;
    void KenoClaimBonus(const std::string& claimId, const Value& customData, Done successCallback,
                        Done errorCallback) override;
    void ClaimTicketedBonus(int ticketId, Done successCallback, Done errorCallback) override;
    // The answers of the three gamble calls share one response blackboard, so each has to be read
    // before the next call is made.
    void GambleStart(const std::string& ticketId, Done successCallback, Done errorCallback) override;
    void GambleDeal(const Value& customData, Done successCallback, Done errorCallback) override;
    void GambleTake(Done successCallback, Done errorCallback) override;
    void ApplyContentsStore(Done successCallback, Done errorCallback) override;

    bool IsIgnoredUser(const std::string& userId, int reportCount) override;
    void SpentCredit(int64_t spentCredit) override;
    void RefundCredit(int64_t spentCredit) override;
    void BackupUserSyncInfo() override;
    // To be called with true once the machine has shown the outcome of a turn, as this releases
    // the result that the answer put on hold.
    void ApplyUserSyncInfo(bool isApply) override;
    int64_t GetSessionTimeStamp() override;
    int64_t GetTotalSessionTimeStamp() override;
    Date TimeStampToUTCDateTime(int64_t timestamp) override;
    Date TimeStampToLocalDateTime(int64_t timestamp) override;
    int GetTierGroup(int tier) override;
    int64_t GetUserCredit() override;
    void AddUserCredit(int64_t credit) override;
    void SubscribeBackButton(int id, Callback<void()> callback) override;
    void UnSubscribeBackButton(int id) override;

    // Tells the player that a call has failed. When the room is gone, the game is left too.
    static void CommonError(const KorvaneHTTPError& error);
};

}
