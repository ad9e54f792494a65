/*
 * Answers the game's requests inside the call itself and keeps the player's credit as a plain
 * number. Spending, refunding and adding change that number, while spins and deals leave it alone,
 * so a test sees only the changes the game makes through the credit calls.
 */
#pragma once

#include "core/host/IMetaSystem.h"

namespace Test {

using namespace RedoDoror;

// An app without a server, for slot machines under test: every request succeeds at once. A test overrides what it looks
// at, and installs it with MetaSystem::InitializeMetaSystem.
struct TestHost : IMetaSystem {
    // Has no lower limit: spending more than there is makes it negative.
    int64_t credit = 0;

    void SelectGame(int) override {}
    void EnterGame() override {}
    void ClearContentData() override {}
    // The callback runs before the call returns, so code after a request already sees its outcome,
    // and a request sent from a callback runs inside the first. The callback for failure is
    // ignored.
    void SlotSpin(int64_t, int64_t, const Value&, Done success, Done) override { success(); }
    void SlotClaimBonus(const std::string&, const Value&, Done success, Done) override { success(); }
    void BoastBigWin(int64_t, int64_t, Done success, Done) override { success(); }
    void SlotEndTurn(Done success, Done) override { success(); }
    void VideoPokerDeal(int64_t, int, const Value&, Done success, Done) override { success(); }
    void VideoPokerEndDeal() override {}
    void VideoPokerDraw(const List<bool>&, const Value&, Done success, Done) override { success(); }
    void VideoPokerClaimBonus(const std::string&, const Value&, Done success, Done) override { success(); }
    void KenoPlay(int64_t, int64_t, int, const List<List<int>>&, const Value&, Done success, Done) override {
        success();
    }
    void KenoClaimBonus(const std::string&, const Value&, Done success, Done) override { success(); }
    void ClaimTicketedBonus(int, Done success, Done) override { success(); }
    void GambleStart(const std::string&, Done success, Done) override { success(); }
    void GambleDeal(const Value&, Done success, Done) override { success(); }
    void GambleTake(Done success, Done) override { success(); }
    void ApplyContentsStore(Done success, Done) override { success(); }
    bool IsIgnoredUser(const std::string&, int) override { return false; }
    void SpentCredit(int64_t spent) override { credit -= spent; }
    void RefundCredit(int64_t spent) override { credit += spent; }
    void BackupUserSyncInfo() override {}
    void ApplyUserSyncInfo(bool) override {}
    // Time stands still at 0; a test that needs it to pass overrides this.
    int64_t GetSessionTimeStamp() override { return 0; }
    int64_t GetTotalSessionTimeStamp() override { return 0; }
    Date TimeStampToUTCDateTime(int64_t timestamp) override { return Date::Utc(timestamp); }
    Date TimeStampToLocalDateTime(int64_t timestamp) override { return Date::Local(timestamp); }
    // Three tiers form a group: 0 to 2 give 0, and 3 to 5 give 1. The check for negative tiers
    // matters from -3 down, where the division would give a negative group.
    int GetTierGroup(int tier) override { return tier < 0 ? 0 : tier / 3; }
    int64_t GetUserCredit() override { return credit; }
    void AddUserCredit(int64_t added) override { credit += added; }
    // The callback is dropped, so a back button never reaches the game here.
    void SubscribeBackButton(int, Callback<void()>) override {}
    void UnSubscribeBackButton(int) override {}
};

}
