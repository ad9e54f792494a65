/*
 * Lets a slot game run in a test without the real app around it. SlotWorld builds the two root
 * blackboards, fills in credit, bets and the extra bet, and then installs a TestHost as the meta
 * system. The host has no balance of its own: it works through a reference on the credit that
 * SlotWorld holds, so a test can read the outcome there. Turn ends and big wins are confirmed at
 * once, while requests such as SlotSpin or KenoPlay fail the test.
 */
#pragma once

#include <gtest/gtest.h>

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "blackboard/MainBlackboard.h"
#include "core/host/MetaSystem.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"

// An app around the slot machines that only keeps the player's credit. What a test doesn't need fails it.
class TestHost : public RedoDoror::IMetaSystem {
public:
    explicit TestHost(int64_t& credit) : credit(credit) {}

    // The balance is not checked first. From 10,000, ten bets of 1,000 leave 0 and an eleventh
    // leaves -1,000.
    void SpentCredit(int64_t spent) override { credit -= spent; }
    int64_t GetUserCredit() override { return credit; }
    void AddUserCredit(int64_t added) override { credit += added; }
    void SlotSpin(int64_t, int64_t, const Engine::Value&, Done, Done) override { Unexpected(); }
    void SlotClaimBonus(const std::string&, const Engine::Value&, Done, Done) override { Unexpected(); }
    // Success is reported inside the call, before it returns, so the caller already goes on while
    // it is still in this call. The failure callback is not used.
    void SlotEndTurn(Done success, Done) override { success(); }
    void SelectGame(int) override { Unexpected(); }
    void EnterGame() override { Unexpected(); }
    void ClearContentData() override {}
    void BoastBigWin(int64_t, int64_t, Done success, Done) override { success(); }
    void VideoPokerDeal(int64_t, int, const Engine::Value&, Done, Done) override { Unexpected(); }
    void VideoPokerEndDeal() override { Unexpected(); }
    void VideoPokerDraw(const Engine::List<bool>&, const Engine::Value&, Done, Done) override { Unexpected(); }
    void VideoPokerClaimBonus(const std::string&, const Engine::Value&, Done, Done) override { Unexpected(); }
    void KenoPlay(int64_t, int64_t, int, const Engine::List<Engine::List<int>>&, const Engine::Value&, Done,
                  Done) override {
        Unexpected();
    }
    void KenoClaimBonus(const std::string&, const Engine::Value&, Done, Done) override { Unexpected(); }
    void ClaimTicketedBonus(int, Done, Done) override { Unexpected(); }
    void GambleStart(const std::string&, Done, Done) override { Unexpected(); }
    void GambleDeal(const Engine::Value&, Done, Done) override { Unexpected(); }
    void GambleTake(Done, Done) override { Unexpected(); }
    void ApplyContentsStore(Done, Done) override { Unexpected(); }
    bool IsIgnoredUser(const std::string&, int) override { return false; }
    void BackupUserSyncInfo() override {}
    void ApplyUserSyncInfo(bool) override {}
    int64_t GetSessionTimeStamp() override { return 0; }
    int64_t GetTotalSessionTimeStamp() override { return 0; }
    Engine::Date TimeStampToUTCDateTime(int64_t) override { return {}; }
    Engine::Date TimeStampToLocalDateTime(int64_t) override { return {}; }
    int GetTierGroup(int) override { return 0; }
    void SubscribeBackButton(int, Engine::Callback<void()>) override {}
    void UnSubscribeBackButton(int) override {}

private:
    // ADD_FAILURE marks the test as failed but lets it run on. The callers above drop their
    // callbacks, so a machine that waits for an answer keeps waiting.
    static void Unexpected() { ADD_FAILURE() << "the machine asked the host for something unexpected"; }
    int64_t& credit;
};

// A world with a game that has just been entered: 10,000 credits, and bets of 100 and 1,000 with a quarter of extra
// bet.
struct SlotWorld : testing::Test {
    // The roots come first, because the Get calls below need them to fill in the values.
    SlotWorld() {
        using namespace RedoDoror;
        using namespace RedoDoror::BlackboardUtils;
        AddRoot<MainBlackboard>("Main");
        AddRoot<ContentBlackboard>("Content");
        SetOrCreateValue(GetOrCreateBlackboard(MainBlackboard::Get(), "me"), "credit", host.credit);
        Blackboard* const content = ContentBlackboard::Get();
        SetOrCreateValue(content, "betList", List<int64_t>{100, 1000});
        SetOrCreateValue(content, "totalBetCredit", int64_t{100});
        // Index 0 picks the one ratio added to extraBetRatioList below, 1/4, so a bet of 100 has
        // 25 on top.
        SetOrCreateValue(content, "extraBetRatioIndex", 0);
        Blackboard* const ratio = CreateBlackboard("ratio");
        SetOrCreateValue(ratio, "numerator", 1);
        SetOrCreateValue(ratio, "denominator", 4);
        AddToBlackboardList(GetOrCreateBlackboard(content, "game"), "extraBetRatioList", ratio);
        MetaSystem::InitializeMetaSystem(std::make_unique<TestHost>(host.credit));
    }

    template <class Root>
    static void AddRoot(std::string name) {
        // The holder is added before the root because the root is given its address.
        Engine::SceneObject& object = Engine::SceneObject::Create(std::move(name));
        auto& holder = object.Add<Engine::BlackboardHolder>();
        object.Add<Root>([&](Root& root) { root.blackboard = &holder; });
    }

    // Declared first, so that it exists before the constructor creates objects and outlives the
    // other members.
    Engine::World world;
    Engine::CapturedLog log;
    struct {
        int64_t credit = 10'000;
    } host;
};
