#include "slot/machine/MachineFlow.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboardUtils.h"
#include "core/host/Analytics.h"
#include "core/host/MetaSystem.h"
#include "core/text/FormatUtility.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/tasks/content/ContentNode.h"

namespace ZaruDovido::Slot {

using namespace BlackboardUtils;
using namespace MachineEvents;

namespace {

constexpr float AUTO_SPIN_PAUSE = 0.4f;

bool IsAutoSpin() { return FindValue<bool>("./autoSpin"); }

bool CanPay() {
    return FindValue<bool>("./isGameSpin") || MetaSystem::GetUserCredit() >= FindValue<int64_t>("./totalBetCredit");
}

}

std::string MachineText(std::string_view key, std::initializer_list<Value> arguments) {
    return StringTableUtils::GetString(StringTableType::Content, key, arguments);
}

MachineFlow::MachineFlow()
    : ChannelBehaviour(SendContentEvent.name, {{"LeaveGame", [this](const EventData&) { Leave(); }}}) {}

void MachineFlow::OnCreate() {
    StringTableUtils::UpdateString(StringTableType::Content, texts);
    for (const char* const name : {"ContentFSM", "contentFSM"})
        SetOrCreateValue(ContentBlackboard::Get(), name, sceneObject);
}

void MachineFlow::OnDisable() {
    ChannelBehaviour::OnDisable();
    if (isOpen) GSManager::Stop(music);
    GSManager::TransitionTo("Content_Main", 0);
}

void MachineFlow::Leave() {
    StopRoutines();
    isReady = false;
    if (!std::exchange(isOpen, false)) return;
    GSManager::Stop(music);
    RunTask(this, "Contents.EndGame");
}

Routine MachineFlow::Play() {
    co_await Open();
    for (;;) {
        co_await WaitForPlayer();
        if (CanPay()) co_await PlayTurn();
        else Refuse("NOT_ENOUGH_CREDIT");
    }
}

Routine MachineFlow::Open() {
    for (MachineFeature* const feature : sceneObject->GetAllBelow<MachineFeature>()) features.emplace_back(feature);
    co_await RunTask(this, "Contents.BeginGame");
    isOpen = true;
    co_await RunTask(this, "Contents.CreateReelStripsManager");
    UpdateJackpots("./game/jackpotList");
    SendContentEvent("InitGame");
    for (ReelWindow* const window : sceneObject->GetAllBelow<ReelWindow>()) window->Build();
    ShowReels(baseReels);
    title->SetText(MachineText("TITLE"));
    co_await Await(&MachineFeature::OnEnter);
    SetOrCreateValue(ContentBlackboard::Get(), "initializedContent", true);
    GSManager::Play(music);
    SendContentUIEvent("ShowUI");
    SendContentEvent("ReadyGame");
}

Routine MachineFlow::WaitForPlayer() {
    EventWatch press(SPIN_BUTTON, SPIN_BUTTON);
    isReady = true;
    if (IsAutoSpin()) co_await PauseUnlessPressed(this, AUTO_SPIN_PAUSE);
    while (!press.heard && !IsAutoSpin()) co_await NextFrame();
    isReady = false;
}

void MachineFlow::Refuse(std::string_view why) {
    SetOrCreateValue(ContentBlackboard::Get(), "autoSpin", false);
    winShow->Notify(MachineText(why));
    SendContentEvent("FailSpin");
}

Routine MachineFlow::PlayTurn() {
    MetaSystem::BackupUserSyncInfo();
    co_await RunTask(this, "Contents.BeginTurn", {{"historyLimit", 1}});
    UpdateTurnCredit(true);
    bool isPlayed = false;
    try {
        co_await BeginSpin();
        if (co_await AskForSpin()) {
            Analytics::spin_funnel(FindValue<int>("./game/gameId"));
            co_await FinishSpin(1);
            isPlayed = true;
        }
    } catch (const Cancelled&) {
        throw;
    } catch (const std::exception& failure) {
        Log::Error("[Machine] The turn ends early: {}", failure.what());
    }
    if (!isPlayed) co_await Recover();
    co_await EndTurn();
}

Routine MachineFlow::BeginSpin() {
    co_await RunTask(this, "Contents.BeginSpin");
    winShow->Clear();
    co_await Await(&MachineFeature::BeforeSpin);
    reels().Spin();
}

Task<bool> MachineFlow::AskForSpin() {
    const auto isAnswered = std::make_shared<std::optional<bool>>();
    MetaSystem::SlotSpin(
        FindValue<int64_t>("./betCredit"), FindValue<int64_t>("./extraBetCredit"), Value(), [=] { *isAnswered = true; },
        [=] { *isAnswered = false; });
    while (!*isAnswered) co_await NextFrame();
    if (**isAnswered) co_return true;
    MetaSystem::AddUserCredit(FindValue<int64_t>("./turn/spentCredit"));
    Refuse("SPIN_FAILED");
    co_return false;
}

Routine MachineFlow::PlaySpin(Ref<Blackboard> response, int64_t multiplier) {
    co_await BeginSpin();
    SetOrCreateValue(ContentBlackboard::Spin(), "response", response);
    co_await FinishSpin(multiplier);
    co_await RunTask(this, "Contents.EndSpin");
}

Routine MachineFlow::FinishSpin(int64_t multiplier) {
    const Ref<Blackboard> spin = ContentBlackboard::Spin();
    SetOrCreateValue(spin, "multiplier", multiplier);
    Analytics::spin(FindValue<int>("./game/gameId"), FindValue<int64_t>("./turn/totalBetCredit"),
                    FindVariable<int64_t>(spin, "response/result/earnCredit").Or(0),
                    ContentBlackboard::Bonus() != nullptr, IsAutoSpin());
    co_await Await(&MachineFeature::OnResult);
    co_await reels().SetResult(spin->GetValue<Ref<Blackboard>>("response"));
    co_await Await(&MachineFeature::BeforeStop);
    co_await reels().Stop();
    co_await Await(&MachineFeature::AfterStop);
    const List<SymbolWin> wins = co_await reels().CountWins(multiplier);
    co_await Await(&MachineFeature::BeforeWins);
    co_await winShow->Show(wins, reels().machine().slotIndex);
    co_await Await(&MachineFeature::AfterWins);
    while (Blackboard* const result = ContentBlackboardUtils::GetNextUnusedBonusResponse(spin))
        co_await PlayBonus(result);
}

Routine MachineFlow::PlayBonus(Ref<Blackboard> result) {
    const int bonusId = result->GetValue<int>("bonusId");
    const auto feature = std::ranges::find(features, bonusId, [](const auto& each) { return each->bonusId; });
    if (feature == features.end()) throw std::runtime_error(fmt::format("nothing plays the bonus {}", bonusId));
    winShow->Clear();
    BonusUtils::BeginBonus1(result);
    co_await (*feature)->PlayBonus();
    if (result->GetValue<bool>("needsClaim") && !BonusUtils::IsClaimed(*result))
        co_await BonusUtils::ClaimBonus(bonusId);
    Analytics::bonus(FindValue<int>("./game/gameId"), FindValue<int64_t>("./turn/totalBetCredit"), bonusId,
                     FindValue<int64_t>("./bonus/earnCredit"));
    BonusUtils::EndBonus();
}

// Closes all that is open inside the turn's own spin, and brings the reels to rest.
Routine MachineFlow::Recover() {
    using namespace Korvane::Tasks::Actions::Contents;
    while (GetNode(OpenNode("current"), "parent") != ContentBlackboard::Turn())
        if (OpenNode("current") == ContentBlackboard::Bonus()) BonusUtils::EndBonus();
        else co_await RunTask(this, "Contents.EndSpin");
    co_await reels().Halt();
}

Routine MachineFlow::EndTurn() {
    for (const auto& feature : features) Guarded(*feature, [&] { feature->OnTurnEnd(); });
    GSManager::TransitionTo("Content_Main", 0);
    ShowReels(baseReels);
    title->SetText(MachineText("TITLE"));
    co_await winShow->Celebrate();
    UpdateJackpots("./spin/response/jackpotList");
    co_await RunTask(this, "Contents.EndSpin");
    while (!BonusUtils::AreClaimsAnswered()) co_await NextFrame();
    co_await RunTask(this, "Contents.ApplyTurnCredit");
    MetaSystem::ApplyUserSyncInfo(true);
    MetaSystem::SlotEndTurn(nullptr, nullptr);
    co_await RunTask(this, "Contents.EndTurn");
}

Routine MachineFlow::Announce(SymbolAttribute trigger, int count, std::string caption, std::string detail) {
    winShow->Clear();
    for (const auto& symbol : reels().FindShown(trigger)) symbol->Play("Win");
    GSManager::Play("Scatter_Land");
    co_await PauseUnlessPressed(this, 1.2f);
    GSManager::Play("Free_Spins");
    co_await popups->Announce(std::to_string(count), caption, detail);
}

Routine MachineFlow::Collect(Ref<SceneObject> from, int64_t credit) {
    const auto node = FindValue<Ref<Blackboard>>("./current");
    co_await flights->Fly(from, winSpot, FormatUtility::SimpleNumberFormat(credit));
    ContentBlackboardUtils::AddEarnCredit(node, credit);
    UpdateTurnCredit(false);
}

Routine MachineFlow::Await(Hook hook) {
    for (const auto& feature : features) co_await (*feature.*hook)();
}

void MachineFlow::ShowReels(Ref<ReelWindow> window) {
    if (window == shownReels) return;
    winShow->Clear();
    if (shownReels) shownReels->SetShown(false);
    shownReels = window;
    window->SetShown(true);
}

void MachineFlow::UpdateJackpots(std::string_view path) {
    if (!FindVariable(nullptr, path)) return;
    RunTask(this, "Contents.UpdateJackpotInfo", {{"jackpotList", path}});
    SendMetaUIEvent("UpdateJackpotInfo");
}

DESCRIBE(MachineFlow, ChannelBehaviour, FIELDS(texts, baseReels, winShow, popups, flights, winSpot, title, music),
         OPERATIONS(ShowReels))

}
