/*
 * Runs a game as one endless routine: it opens the game, waits for a press, checks the credit and
 * plays a turn, until Leave stops it. The subclass plays the round and stakes through Stake, while
 * this class opens and closes the turn around it. A round that fails or throws passes through
 * Recover and still reaches EndTurn, so the nodes of the content tree are closed in order. The
 * music follows its own small state, driven by the time spent waiting.
 */
#include "slot/machine/GameFlow.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "core/host/Analytics.h"
#include "core/host/MetaSystem.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "slot/engine/content/GameTree.h"
#include "slot/engine/content/Jackpots.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "ui/popup/PopupManager.h"

namespace ZaruDovido::Slot {

using namespace BlackboardUtils;
using namespace MachineEvents;

namespace {

// What the server tells there of what it keeps for each bet. BetValue reads it. Copies, as a spin's answer goes with
// it.
void KeepBetStates(std::string_view path) {
    const auto told = FindVariable<Dictionary<int64_t, Ref<Blackboard>>>(path);
    if (!told) return;
    Blackboard* const bets = GetOrCreateBlackboard(FindValue<Ref<Blackboard>>("./game"), "bets");
    for (const auto& [bet, state] : *told) {
        // Clears the old state, so that variables missing from the new one don't linger.
        DestroyBlackboard(bets, std::to_string(bet));
        CopyBlackboard(state, GetOrCreateBlackboard(bets, std::to_string(bet)));
    }
}

void ShowJackpots(std::string_view path) {
    const auto jackpots = FindVariable<BlackboardList>(path);
    // Without a list nothing is sent, and the jackpots stay as they were last told.
    if (!jackpots) return;
    UpdateJackpots(*jackpots);
    SendMetaUIEvent("UpdateJackpotInfo");
}

}

std::string MachineText(std::string_view key, std::initializer_list<Value> arguments) {
    return StringTableUtils::GetString(StringTableType::Content, key, arguments);
}

GameFlow::GameFlow()
    : ChannelBehaviour(SendContentEvent.name, {{"LeaveGame", [this](const EventData&) { Leave(); }}}) {}

void GameFlow::OnCreate() {
    StringTableUtils::UpdateString(StringTableType::Content, texts);
    for (const char* const name : {"ContentFSM", "contentFSM"})
        SetOrCreateValue(ContentBlackboard::Get(), name, sceneObject);
}

void GameFlow::ChangeMusic(const std::string& handlerId) {
    if (handlerId == music) return;
    if (!musicLeft) {
        // Remembers only the first track left in a frame. Changing from A to B and back to A ends
        // with both equal, so PlayMusic lets A go on without a restart.
        musicLeft = music;
        World::Current().CallAtLateUpdate(Bind(this, &GameFlow::PlayMusic));
    }
    music = handlerId;
}

void GameFlow::PlayMusic() {
    if (!musicLeft || music == *musicLeft) return musicLeft.reset();
    StopMusic();
    GSManager::Play(music);
}

void GameFlow::StopMusic() {
    // Until PlayMusic has run, the track that sounds is the one left, not the new one. The reset
    // also turns a PlayMusic that is still due into a no-op.
    GSManager::Stop(musicLeft.value_or(music));
    musicLeft.reset();
}

void GameFlow::RestMusic(float waited) {
    constexpr float PATIENCE = 10, FADING = 3;
    if (waited < PATIENCE || musicState == MusicState::Rests) return;
    // Only its own: a screen that has opened over the game has music too.
    IGSHandler& own = GSManager::Find(music);
    // After 11.5 seconds the volume is 0.5; from 13 on the track is cleared and rests.
    const float left = 1 - (waited - PATIENCE) / FADING;
    musicState = left > 0 ? MusicState::Fades : MusicState::Rests;
    left > 0 ? own.SetVolume(left) : own.Clear();
}

void GameFlow::WakeMusic() {
    // A fading track only needs its volume back, while a cleared one has to be played anew.
    const MusicState before = std::exchange(musicState, MusicState::Plays);
    if (before == MusicState::Fades) GSManager::Find(music).SetVolume(1);
    if (before == MusicState::Rests) GSManager::Play(music);
}

void GameFlow::OnDisable() {
    ChannelBehaviour::OnDisable();
    if (isOpen) StopMusic();
}

void GameFlow::Leave() {
    // Comes first, so that no suspended turn goes on in a game that has ended.
    StopRoutines();
    isReady = false;
    // A second call stops here, as does one before the game was opened.
    if (!std::exchange(isOpen, false)) return;
    StopMusic();
    GameTree::EndGame();
}

Routine GameFlow::Play() {
    co_await Open();
    for (;;) {
        isReady = true;
        co_await WaitForPress();
        isReady = false;
        if (const std::string_view obstacle = FindObstacle(); !obstacle.empty()) Refuse(obstacle);
        else co_await PlayTurn();
    }
}

Routine GameFlow::Open() {
    GameTree::BeginGame();
    // Set before the first wait, so that leaving during Prepare or Build still ends the game.
    isOpen = true;
    for (ObjectPool* const pool : sceneObject->GetAllBelow<ObjectPool>(true)) pools.emplace_back(pool);
    co_await Prepare();
    // Stored before "InitGame" goes out, so that its listeners can find them.
    KeepBetStates("./game/betStates");
    ShowJackpots("./game/jackpotList");
    SendContentEvent("InitGame");
    title->SetText(MachineText("TITLE"));
    co_await Build();
    SetOrCreateValue(ContentBlackboard::Get(), "initializedContent", true);
    GSManager::Play(music);
    SendContentUIEvent("ShowUI");
    SendContentUIEvent("Intro");
    SendContentEvent("ReadyGame");
}

bool GameFlow::IsAutoSpin() { return FindValue<bool>("./autoSpin"); }

Routine GameFlow::WaitForPress() {
    constexpr float AUTO_SPIN_PAUSE = 0.4f;
    // Listens from before the pause, so that a press during it isn't lost.
    EventWatch press(SPIN_BUTTON, SPIN_BUTTON);
    if (IsAutoSpin()) co_await PauseUnlessPressed(this, AUTO_SPIN_PAUSE);
    // No turn begins under a popup: not by auto spin, which can't be stopped there, nor by a press from the frame in
    // which one has opened.
    const auto waits = [&] { return PopupManager::IsAnyOpen() || !(press.heard || IsAutoSpin()); };
    for (float waited = 0; waits(); waited += World::Current().clock.delta) {
        RestMusic(waited);
        co_await NextFrame();
    }
    WakeMusic();
}

std::string_view GameFlow::FindObstacle() const {
    // A game spin skips the comparison. Otherwise a credit equal to the bet is enough.
    const bool canPay =
        FindValue<bool>("./isGameSpin") || MetaSystem::GetUserCredit() >= FindValue<int64_t>("./totalBetCredit");
    return canPay ? "" : "NOT_ENOUGH_CREDIT";
}

void GameFlow::Refuse(std::string_view why) {
    // Otherwise WaitForPress would let the next turn through by itself, only to be refused again.
    SetOrCreateValue(ContentBlackboard::Get(), "autoSpin", false);
    winShow->Notify(MachineText(why));
    SendContentEvent("FailSpin");
}

Routine GameFlow::PlayTurn() {
    constexpr int KEPT_TURNS = 1;  // before this one, for the graphs
    MetaSystem::BackupUserSyncInfo();
    GameTree::BeginTurn(KEPT_TURNS);
    UpdateTurnCredit(true);
    bool isPlayed = false;
    try {
        isPlayed = co_await PlayRound();
    } catch (const Cancelled&) {
        // Passed on, so that a cancelled routine unwinds instead of recovering and ending a turn.
        throw;
    } catch (const std::exception& failure) {
        Log::Error("[Machine] The turn ends early: {}", failure.what());
    }
    // Awaited out here because C++ allows no co_await inside a catch handler.
    if (!isPlayed) co_await Recover();
    co_await EndTurn();
}

Routine GameFlow::EndTurn() {
    OnTurnEnd();
    title->SetText(MachineText("TITLE"));
    co_await winShow->Celebrate();
    co_await CloseRound();
    while (!BonusUtils::AreClaimsAnswered()) co_await NextFrame();
    // Has to follow the wait, as an answered claim may have replaced this list, and precede
    // EndSpin, as the path leads through the open spin.
    ShowJackpots("./spin/response/jackpotList");
    GameTree::EndSpin();
    MetaSystem::ApplyUserSyncInfo(true);
    ReportTurnEnd();
    // The pools were gathered on entry, and some may have been destroyed since.
    for (const auto& pool : pools)
        if (pool) pool->Refit();
    GameTree::EndTurn();
}

void GameFlow::ReportTurnEnd() { MetaSystem::SlotEndTurn(nullptr, nullptr); }

void GameFlow::BeginSpin() {
    GameTree::BeginSpin();
    winShow->Clear();
}

Task<bool> GameFlow::AskHost(Request request) {
    // Empty while the host is silent. The callbacks share ownership, so one that comes after this
    // routine was stopped still has somewhere to write.
    const auto isAnswered = std::make_shared<std::optional<bool>>();
    request([=] { *isAnswered = true; }, [=] { *isAnswered = false; });
    while (!*isAnswered) co_await NextFrame();
    co_return **isAnswered;
}

void GameFlow::ReportSpin(int64_t earnCredit) const {
    Analytics::spin(FindValue<int>("./game/gameId"), FindValue<int64_t>("./turn/totalBetCredit"), earnCredit,
                    ContentBlackboard::Bonus() != nullptr, IsAutoSpin());
}

Task<bool> GameFlow::Stake(Request request) {
    if (co_await AskHost(std::move(request))) {
        Analytics::spin_funnel(FindValue<int>("./game/gameId"));
        KeepBetStates("./spin/response/betStates");
        // The jackpots as of the stake; those after the spin are shown by EndTurn.
        ShowJackpots("./spin/response/stakedJackpotList");
        co_return true;
    }
    // Gives back what the turn has noted as spent. The false then sends PlayTurn through Recover,
    // if PlayRound passes it on.
    MetaSystem::RefundCredit(FindValue<int64_t>("./turn/spentCredit"));
    Refuse("SPIN_FAILED");
    co_return false;
}

DESCRIBE(GameFlow, ChannelBehaviour, FIELDS(texts, winShow, title, music))

// The texts that games have alike, whichever flow they have. It stands before that, whose own texts replace them.
class GameTexts : public Component {
    OBJECT(GameTexts)

    Dictionary<std::string, std::string> texts;

    // Fills the same table as GameFlow::OnCreate, so the order of the two decides which text
    // stays.
    void OnCreate() override { StringTableUtils::UpdateString(StringTableType::Content, texts); }
};
DESCRIBE(GameTexts, Component, FIELDS(texts))

}
