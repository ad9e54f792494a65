#pragma once

#include "core/Namespaces.h"
#include "engine/object/Callback.h"
#include "engine/text/Date.h"

namespace RedoDoror {

// What the slot machines need of the app around them.
//
// An operation with callbacks sends one request. When it is answered, the host applies the answer to the blackboards
// and then calls successCallback; when it fails, the host tells the player and then calls errorCallback. Either may be
// missing. customData is the machine's own part of the request. Time stamps are milliseconds since 1970 UTC.
class IMetaSystem {
public:
    using Done = Callback<void()>;

    virtual ~IMetaSystem() = default;

    virtual void SelectGame(int gameId) = 0;
    virtual void EnterGame() = 0;
    virtual void ClearContentData() = 0;

    virtual void SlotSpin(int64_t betCredit, int64_t extraBetCredit, const Value& customData, Done successCallback,
                          Done errorCallback) = 0;
    virtual void SlotClaimBonus(const std::string& claimId, const Value& customData, Done successCallback,
                                Done errorCallback) = 0;
    // Succeeds at once, without waiting for an answer.
    virtual void BoastBigWin(int64_t betCredit, int64_t earnCredit, Done successCallback, Done errorCallback) = 0;
    // May keep a failure to itself.
    virtual void SlotEndTurn(Done successCallback, Done errorCallback) = 0;

    virtual void VideoPokerDeal(int64_t betCredit, int handCount, const Value& customData, Done successCallback,
                                Done errorCallback) = 0;
    virtual void VideoPokerEndDeal() = 0;
    virtual void VideoPokerDraw(const List<bool>& helds, const Value& customData, Done successCallback,
                                Done errorCallback) = 0;
    virtual void VideoPokerClaimBonus(const std::string& claimId, const Value& customData, Done successCallback,
                                      Done errorCallback) = 0;
    virtual void KenoPlay(int64_t betCredit, int64_t extraBetCredit, int ticketCount,
                          const List<List<int>>& pickInfoList, const Value& customData, Done successCallback,
                          Done errorCallback) = 0;
    virtual void KenoClaimBonus(const std::string& claimId, const Value& customData, Done successCallback,
                                Done errorCallback) = 0;
    virtual void ClaimTicketedBonus(int ticketId, Done successCallback, Done errorCallback) = 0;
    virtual void GambleStart(const std::string& ticketId, Done successCallback, Done errorCallback) = 0;
    virtual void GambleDeal(const Value& customData, Done successCallback, Done errorCallback) = 0;
    virtual void GambleTake(Done successCallback, Done errorCallback) = 0;
    virtual void ApplyContentsStore(Done successCallback, Done errorCallback) = 0;

    // Whether the player doesn't want to see that one.
    virtual bool IsIgnoredUser(const std::string& userId, int reportCount) = 0;
    // Takes the player's coins, and gives him experience and levels for them.
    virtual void SpentCredit(int64_t spentCredit) = 0;
    // Takes the last of these back, with the experience and the levels that it has brought.
    virtual void RefundCredit(int64_t spentCredit) = 0;
    // Copies the player's record for the reports, which tell of him as he was before.
    virtual void BackupUserSyncInfo() = 0;
    // Sets his balance, points and level to what the last answer has said. False does nothing.
    virtual void ApplyUserSyncInfo(bool isApply) = 0;
    // How long the player has played, in this session and in all.
    virtual int64_t GetSessionTimeStamp() = 0;
    virtual int64_t GetTotalSessionTimeStamp() = 0;
    virtual Date TimeStampToUTCDateTime(int64_t timestamp) = 0;
    virtual Date TimeStampToLocalDateTime(int64_t timestamp) = 0;
    virtual int GetTierGroup(int tier) = 0;
    virtual int64_t GetUserCredit() = 0;
    virtual void AddUserCredit(int64_t credit) = 0;
    virtual void SubscribeBackButton(int id, Callback<void()> callback) = 0;
    virtual void UnSubscribeBackButton(int id) = 0;
};

}
