/*
 * Lets a slot game run without a server. OnCreate fills the blackboards with the schemas, the
 * credit and the game's description, then installs LocalHost as the MetaSystem. A spin goes
 * through LocalHost to LocalGame::Spin, which draws stops, decides the free spins and writes a
 * JSON answer that Read deserializes into the spin's blackboard. The queue in results is shared: a
 * spin and the free spins that it wins take from it in turn.
 */
#include "app/local/LocalGame.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "blackboard/MainBlackboard.h"
#include "blackboard/contents/ContentsSerializer.h"
#include "blackboard/json/BlackboardJson.h"
#include "core/host/MetaSystem.h"
#include "engine/base/Log.h"
#include "slot/engine/content/ContentEvent.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/reels/strips/ReelStrips.h"

namespace RedoDoror {

using namespace BlackboardUtils;

namespace {

// OnCreate creates this value as "credit" under "me"; where it is missing, GetUserCredit gives 0.
constexpr std::string_view CREDIT = "/me/credit";
constexpr int FREE_SPINS = 1;  // the bonus's id
// Free spins can win further ones, so without a limit a lucky or prepared series might not end.
constexpr size_t MOST_FREE_SPINS = 50;

// The game's side of the local server. Spins are passed to LocalGame, the end of a turn is
// confirmed at once, and the credit is kept in the blackboard. Requests for bonuses, other kinds
// of game and gambles are refused through their failure callback.
class LocalHost : public IMetaSystem {
public:
    explicit LocalHost(LocalGame& game) : game(&game) {}

    void SlotSpin(int64_t bet, int64_t extraBet, const Value&, Done success, Done failure) override {
        // The two bets become one sum, which is also what Spin gives back when it fails.
        game->Spin(bet + extraBet, std::move(success), std::move(failure));
    }
    // Confirmed within the call itself, while a spin is answered a frame later at the earliest.
    void SlotEndTurn(Done success, Done) override { Answer(success); }
    void BoastBigWin(int64_t, int64_t, Done success, Done) override { Answer(success); }

    void SpentCredit(int64_t spent) override { AddUserCredit(-spent); }
    int64_t GetUserCredit() override { return FindVariable<int64_t>(CREDIT).Or(0); }
    void AddUserCredit(int64_t added) override { FindVariable<int64_t>(CREDIT).Set(GetUserCredit() + added); }

    int64_t GetSessionTimeStamp() override { return 0; }
    int64_t GetTotalSessionTimeStamp() override { return 0; }
    Date TimeStampToUTCDateTime(int64_t timestamp) override { return Date::Utc(timestamp); }
    Date TimeStampToLocalDateTime(int64_t timestamp) override { return Date::Local(timestamp); }

    // There is one game, one player, and no state that a server would correct.
    void SelectGame(int) override {}
    void EnterGame() override {}
    void ClearContentData() override {}
    bool IsIgnoredUser(const std::string&, int) override { return false; }
    void BackupUserSyncInfo() override {}
    void ApplyUserSyncInfo(bool) override {}
    int GetTierGroup(int) override { return 0; }
    void SubscribeBackButton(int, Callback<void()>) override {}
    void UnSubscribeBackButton(int) override {}

    void SlotClaimBonus(const std::string&, const Value&, Done, Done failure) override { Refuse(failure); }
    void VideoPokerDeal(int64_t, int, const Value&, Done, Done failure) override { Refuse(failure); }
    // This request brings no callback, so an empty one is passed, which Answer skips.
    void VideoPokerEndDeal() override { Refuse({}); }
    void VideoPokerDraw(const List<bool>&, const Value&, Done, Done failure) override { Refuse(failure); }
    void VideoPokerClaimBonus(const std::string&, const Value&, Done, Done failure) override { Refuse(failure); }
    void KenoPlay(int64_t, int64_t, int, const List<List<int>>&, const Value&, Done, Done failure) override {
        Refuse(failure);
    }
    void KenoClaimBonus(const std::string&, const Value&, Done, Done failure) override { Refuse(failure); }
    void ClaimTicketedBonus(int, Done, Done failure) override { Refuse(failure); }
    void GambleStart(const std::string&, Done, Done failure) override { Refuse(failure); }
    void GambleDeal(const Value&, Done, Done failure) override { Refuse(failure); }
    void GambleTake(Done, Done failure) override { Refuse(failure); }
    void ApplyContentsStore(Done, Done failure) override { Refuse(failure); }

private:
    static void Answer(const Done& done) {
        if (done) done();
    }
    static void Refuse(const Done& failure) {
        Log::Warning("[LocalGame] the game asked for what only a server can do");
        Answer(failure);
    }

    Ref<LocalGame> game;
};

void Read(Blackboard* into, ContentsRequestType type, std::string contents) {
    // Both values must be in place before Deserialize, which gets nothing but the blackboard that
    // holds them.
    SetOrCreateValue(into, "requestType", static_cast<int>(type));
    SetOrCreateValue(into, "contents", std::move(contents));
    ContentsSerializer::Deserialize(into, false);
}

// How many symbols of a kind a result shows.
int Count(int symbol, const List<int>& stops) {
    // Goes through the visible window: the stop of a reel gives its first row, and the others
    // follow on the strip. Five reels with three rows make 15 symbols to compare. There must be a
    // stop for each reel.
    const ReelStrips& strips = *GlobalReelStrips::Instance()->GetReelStrips();
    const int rows = ContentCustomData::GetSlotData(0)->row;
    int count = 0;
    for (int reel = 0; reel < strips.reelCount(); ++reel) {
        const BaseReelStrip& strip = *strips.GetReelStrip(reel);
        // CalcIndex turns the sum into an index of the strip, as a stop near the end plus a row
        // can go beyond it.
        for (int row = 0; row < rows; ++row)
            count += strip.GetSymbol(strip.CalcIndex(stops.at(reel) + row))->symbol == symbol;
    }
    return count;
}

Json ToJson(const List<int>& stops) { return Json::List(stops.begin(), stops.end()); }

}

void LocalGame::OnCreate() {
    // The naming strategy and the schemas come before the first Read, because the description is
    // deserialized with them. Names in JSON such as "strip_indices" are in snake case, while the
    // blackboard's are in camel case.
    BlackboardJson::SetCurrentNamingStrategy(std::make_shared<SnakeToCamelCaseNamingStrategy>());
    BlackboardJson::LoadSchema(schemas->data, true);
    SetOrCreateValue(GetOrCreateBlackboard(MainBlackboard::Get(), "me"), "credit", credit);
    Read(ContentBlackboard::Get(), ContentsRequestType::Enter, description->data);
    // Comes last, so that the host is installed only when the credit and the game's description
    // are in place.
    MetaSystem::InitializeMetaSystem(std::make_unique<LocalHost>(*this));
}

Routine LocalGame::Spin(int64_t bet, IMetaSystem::Done success, IMetaSystem::Done failure) {
    // Lets the call that asked for the spin return before a callback runs.
    co_await NextFrame();
    const List<int> stops = NextResult();
    // An empty entry in results is thus a way to prepare a failed spin: the bet is given back, and
    // the game hears of the failure before the callback runs.
    if (stops.empty()) {
        MetaSystem::AddUserCredit(bet);
        ContentEvent::SendEvent("FailSpin");
        if (failure) failure();
        co_return;
    }
    // The stops of the paid spin are drawn before those of its free spins. If results holds A, B
    // and C, and A wins two free spins, B and C are used for them and the next paid spin is
    // random.
    const Json answer = Json::Object{{"strip_indices", ToJson(stops)}, {"bonus_result", DecideFreeSpins(stops)}};
    // The callback carries no data, so the response has to be in the blackboard before success is
    // called.
    Read(GetOrCreateBlackboard(ContentBlackboard::Spin(), "response"), ContentsRequestType::SlotSpin, answer.Write());
    if (success) success();
}

List<int> LocalGame::NextResult() {
    // Prepared results are used up first, from the front; after that the stops are random. The
    // result is copied before the erase, which would invalidate a reference to the front.
    if (!results.empty()) {
        const List<int> result = results.front();
        results.erase(results.begin());
        return result;
    }
    List<int> stops = List<int>::Empty();
    for (const auto& strip : GlobalReelStrips::Instance()->GetReelStrips()->reelStrips)
        stops.push_back(strip->GetRandomIndex());
    return stops;
}

Json LocalGame::DecideFreeSpins(const List<int>& stops) {
    const int scatter = FindValue<int>("./game/freeSpins/symbol"), needed = FindValue<int>("./game/freeSpins/needed"),
              count = FindValue<int>("./game/freeSpins/count");
    // Too few scatters, or a count of 0 in the description, end in the empty list that stands for
    // no bonus.
    size_t given = Count(scatter, stops) >= needed ? count : 0;
    if (given == 0) return Json::List();
    Json::List spins;
    // The whole series is settled before the paid spin is answered. The limit grows while the loop
    // runs: with a count of 10, one further win makes 20 spins, and five make 50 rather than 60.
    while (spins.size() < given) {
        const List<int> next = NextResult();
        spins.push_back(ToJson(next));
        if (Count(scatter, next) >= needed) given = std::min(given + count, MOST_FREE_SPINS);
    }
    return Json::List{Json::Object{{"bonus_id", FREE_SPINS}, {"spins", std::move(spins)}}};
}

DESCRIBE(LocalGame, Component, FIELDS(credit, schemas, description, results))

}
