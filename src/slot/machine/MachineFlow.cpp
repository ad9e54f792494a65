#include "slot/machine/MachineFlow.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboardUtils.h"
#include "core/host/MetaSystem.h"
#include "core/text/FormatUtility.h"
#include "slot/engine/content/GameTree.h"
#include "slot/engine/content/Jackpots.h"
#include "slot/engine/reels/strips/ReelSets.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot {

using namespace BlackboardUtils;
using namespace MachineEvents;

Routine MachineFlow::Prepare() {
    for (MachineFeature* const feature : sceneObject->GetAllBelow<MachineFeature>()) features.emplace_back(feature);
    ReelSets::Create(baseReels->data().symbolMask);
    ShowJackpots("./game/jackpotList");
    co_return;
}

Routine MachineFlow::Build() {
    for (ReelWindow* const window : sceneObject->GetAllBelow<ReelWindow>()) windows.emplace_back(window)->Build();
    ShowReels(baseReels);
    co_await Await(&MachineFeature::OnEnter);
}

// A turn, from here to PlayBonus: the reels spin while the server decides, then show what it has decided. Before it the
// flow of all games (GameFlow::PlayTurn) has taken the bet; after it that applies the credit.

Task<bool> MachineFlow::PlayRound() {
    co_await StartReels();
    const bool isAnswered = co_await Stake([](auto success, auto failure) {
        MetaSystem::SlotSpin(FindValue<int64_t>("./betCredit"), FindValue<int64_t>("./extraBetCredit"), Value(),
                             success, failure);
    });
    if (isAnswered) co_await PlayResult(1);
    co_return isAnswered;
}

Routine MachineFlow::StartReels() {
    BeginSpin();
    co_await Await(&MachineFeature::BeforeSpin);
    reels().Spin();
}

Routine MachineFlow::PlayResult(int64_t multiplier) {
    const Ref<Blackboard> spin = ContentBlackboard::Spin();
    SetOrCreateValue(spin, "multiplier", multiplier);
    ReportSpin(FindVariable<int64_t>(spin, "response/result/earnCredit").Or(0));
    co_await Await(&MachineFeature::OnResult);
    reels().SetResult(spin->GetValue<Ref<Blackboard>>("response"));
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
    BonusUtils::Report(bonusId, FindValue<int64_t>("./bonus/earnCredit"));
    BonusUtils::EndBonus();
}

Routine MachineFlow::Await(Hook hook) {
    for (const auto& feature : features) co_await (*feature.*hook)();
}

// The end of a turn, after whatever has happened in it.

Routine MachineFlow::Recover() {
    GameTree::EndAllInSpin();
    co_await reels().Halt();
}

void MachineFlow::OnTurnEnd() {
    for (const auto& feature : features) Guarded(*feature, [&] { feature->OnTurnEnd(); });
    ShowReels(baseReels);
    for (const auto& window : windows) Guarded(*window, [&] { window->Tidy(); });
}

Routine MachineFlow::CloseRound() {
    ShowJackpots("./spin/response/jackpotList");
    co_return;
}

void MachineFlow::ShowJackpots(std::string_view path) {
    const auto jackpots = FindVariable<BlackboardList>(path);
    if (!jackpots) return;
    UpdateJackpots(*jackpots);
    SendMetaUIEvent("UpdateJackpotInfo");
}

// What features do with it.

Routine MachineFlow::PlaySpin(Ref<Blackboard> response, int64_t multiplier) {
    co_await StartReels();
    SetOrCreateValue(ContentBlackboard::Spin(), "response", response);
    co_await PlayResult(multiplier);
    GameTree::EndSpin();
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

void MachineFlow::ShowReels(Ref<ReelWindow> window) {
    if (window == shownReels) return;
    winShow->Clear();
    if (shownReels) shownReels->SetShown(false);
    shownReels = window;
    window->SetShown(true);
}

void MachineFlow::ChangeMusic(const std::string& handlerId) {
    if (handlerId == music) return;
    GSManager::Stop(std::exchange(music, handlerId));
    GSManager::Play(music);
}

DESCRIBE(MachineFlow, GameFlow, FIELDS(baseReels, popups, flights, winSpot), OPERATIONS(ShowReels))

}
