/*
 * Plays a turn of the machine: starts the reels, asks the server, then stops them on its answer,
 * shows the wins and plays the bonuses. Between these steps it awaits the features' hooks. The
 * state of the turn lies on the blackboard, where hooks, windows and bonuses read it, so nodes
 * must be opened, filled and closed in order. A bonus can play whole spins through PlaySpin, which
 * takes the same path inside the open bonus. Recover and OnTurnEnd bring reels, music and curtain
 * back when a step has been cut short.
 */
#include "slot/machine/MachineFlow.h"

#include <ranges>

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboardUtils.h"
#include "core/host/MetaSystem.h"
#include "core/pools/PooledObject.h"
#include "core/text/FormatUtility.h"
#include "engine/object/World.h"
#include "slot/engine/content/ContentTurnCredit.h"
#include "slot/engine/content/GameTree.h"
#include "slot/engine/reels/strips/ReelSets.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/show/Tally.h"

namespace ZaruDovido::Slot {

using namespace BlackboardUtils;
using namespace MachineEvents;

namespace {

// Knows how much of the turn's win the bar shows, which counts up to it.
class BarWatch : public Object {
    OBJECT(BarWatch)

    BarWatch() { MessageDispatcher::Register(SendCreditEvent.name, Bind(&shows, &MessageDelegates::Delegate)); }
    // The registration points into a member of this watch, so it has to go before the watch does.
    ~BarWatch() override {
        MessageDispatcher::UnRegister(SendCreditEvent.name, Bind(&shows, &MessageDelegates::Delegate));
    }

    // Compares with the win as it is now: a credit added since the bar last showed it makes the
    // bar late again.
    bool IsBehind() const { return shown < GetWin(); }

private:
    static int64_t GetWin() { return FindValue<int64_t>("./turn/earnCredit"); }

    int64_t shown = 0;
    MessageDelegates shows{WhenTurnCreditShows([this] { shown = GetWin(); })};
};
DESCRIBE(BarWatch, Object)

// What has flown into the bar at last is read there like any other win, before auto spin goes on.
Routine AwaitBar(const BarWatch& bar) {
    constexpr float LONGEST_COUNT = 4.5f;
    const Patience patience;
    // Gives up after the longest count even if the bar never reports. A pass that asks for the
    // whole win at once doesn't wait for a frame, but adds to the time as well.
    for (float time = 0; bar.IsBehind() && time < LONGEST_COUNT; time += World::Current().clock.delta) {
        if (patience.IsOver()) UpdateTurnCredit(true);
        else co_await NextFrame();
    }
}

// An answer for a single window needs no list: it then counts as having no further ones.
BlackboardList FurtherWindows(const Ref<Blackboard>& response) {
    return FindVariable<BlackboardList>(response, "windows").Or(BlackboardList::Empty());
}

}

// The order in which features are found here is the order in which their hooks run, and in which
// they are searched for a bonus.
Routine MachineFlow::Prepare() {
    for (MachineFeature* const feature : sceneObject->GetAllBelow<MachineFeature>()) features.emplace_back(feature);
    ReelSets::Create(baseReels->data().symbolMask);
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
    // Made before the reels start, so that it hears of each win that the bar shows during the
    // round.
    const BarWatch bar;
    // Kept for Recover: a bonus that throws doesn't get to change the music back itself.
    usualMusic = music;
    co_await StartReels(shownReels.size());
    const bool isAnswered = co_await Stake([](auto success, auto failure) {
        MetaSystem::SlotSpin(FindValue<int64_t>("./betCredit"), FindValue<int64_t>("./extraBetCredit"), Value(),
                             success, failure);
    });
    if (isAnswered) {
        co_await PlayResult(1);
        if (!winShow->IsCelebratedNext()) co_await AwaitBar(bar);
    }
    co_return isAnswered;
}

// The count is checked before the spin begins, so an answer that is too long opens none. The
// windows are picked only after the hooks, which may have shown others. With three shown and a
// count of 2, the third stands still.
Routine MachineFlow::StartReels(size_t count, std::function<bool(Cell)> isHeld) {
    if (count > shownReels.size()) throw std::out_of_range("the answer has more windows than are shown");
    BeginSpin();
    co_await Await(&MachineFeature::BeforeSpin);
    spinning.assign(shownReels.begin(), shownReels.begin() + count);
    for (const auto& window : spinning) window->Spin(isHeld);
}

// The multiplier of the caller holds unless the answer names one above 0: called with 3, an answer
// with 5 plays at 5, one with 0 or none at 3. It is stored before the first hook, so that all of
// them can read it.
Routine MachineFlow::PlayResult(int64_t multiplier) {
    const Ref<Blackboard> spin = ContentBlackboard::Spin();
    // An answer may have one of its own.
    if (const auto own = FindVariable<int64_t>(spin, "response/multiplier").Or(0); own > 0) multiplier = own;
    SetOrCreateValue(spin, "multiplier", multiplier);
    ReportSpin(FindVariable<int64_t>(spin, "response/result/earnCredit").Or(0));
    co_await Await(&MachineFeature::OnResult);
    // Only after OnResult, as features may still edit the strips there.
    SetResults(spin->GetValue<Ref<Blackboard>>("response"));
    co_await Await(&MachineFeature::BeforeStop);
    co_await StopReels();
    co_await Await(&MachineFeature::AfterStop);
    std::vector<WinShow::WindowWins> wins;
    for (const auto& window : spinning)
        wins.push_back({window->machine().slotIndex, co_await window->CountWins(multiplier)});
    co_await Await(&MachineFeature::BeforeWins);
    co_await winShow->Show(wins);
    co_await Await(&MachineFeature::AfterWins);
    while (const Ref<Blackboard> result = FindNextBonus(spin)) co_await PlayBonus(result);
}

// Features that come first are asked in their order, each for a result of its own bonus. Only when
// none of them has one is any other unused result taken. PlayResult asks again after each bonus,
// until there is null.
Ref<Blackboard> MachineFlow::FindNextBonus(Ref<Blackboard> spin) const {
    for (const auto& feature : features)
        if (feature->ComesFirst())
            if (const auto result = ContentBlackboardUtils::GetNextUnusedBonusResponse(spin, feature->bonusId))
                return result;
    return ContentBlackboardUtils::GetNextUnusedBonusResponse(spin);
}

// The answer itself is the result of the first window, and its list holds the rest: three spinning
// windows need a list of exactly two.
void MachineFlow::SetResults(Ref<Blackboard> response) {
    const auto further = FurtherWindows(response);
    if (further.size() + 1 != spinning.size()) throw std::out_of_range("the answer has other windows than spin");
    for (size_t i = 1; i < spinning.size(); ++i) spinning[i]->SetResult(further[i - 1]);
    spinning[0]->SetResult(response);  // at last, so that "./spin/deck" is its own
}

// Awaited together, so that the windows stop side by side and not one after the other.
Routine MachineFlow::StopReels() {
    std::vector<Routine> stops;
    for (const auto& window : spinning) stops.push_back(window->Stop());
    co_await AwaitAll(this, stops);
}

// The first feature with that number plays it. The search comes before the result is opened, so an
// unknown bonus throws without leaving one open.
Routine MachineFlow::PlayBonus(Ref<Blackboard> result) {
    const int bonusId = result->GetValue<int>("bonusId");
    const auto feature = std::ranges::find(features, bonusId, [](const auto& each) { return each->bonusId; });
    if (feature == features.end()) throw std::runtime_error(fmt::format("nothing plays the bonus {}", bonusId));
    winShow->Clear();
    BonusUtils::BeginBonus1(result);
    // Not usualMusic, since bonuses can lie inside one another: an inner one has to give back the
    // music of the outer.
    const std::string musicBefore = music;
    if (!(*feature)->music.empty()) ChangeMusic((*feature)->music);
    co_await (*feature)->PlayBonus();
    if (!(*feature)->music.empty()) ChangeMusic(musicBefore);
    if (result->GetValue<bool>("needsClaim") && !BonusUtils::IsClaimed(*result))
        co_await BonusUtils::ClaimBonus(bonusId);
    // The credit is read from the open bonus, so this has to come before it is closed.
    BonusUtils::Report(bonusId, FindValue<int64_t>("./bonus/earnCredit"));
    BonusUtils::EndBonus();
}

// One after the other: a hook begins when the one before it is done, and one that throws keeps the
// rest from running.
Routine MachineFlow::Await(Hook hook) {
    for (const auto& feature : features) co_await (*feature.*hook)();
}

// The end of a turn, after whatever has happened in it.

Routine MachineFlow::Recover() {
    // Closes what an interrupted spin or bonus has left open. All shown windows are halted then,
    // also those that took no part in the last spin.
    GameTree::EndAllInSpin();
    ChangeMusic(usualMusic);
    std::vector<Routine> halts;
    for (const auto& window : shownReels) halts.push_back(window->Halt());
    co_await AwaitAll(this, halts);
}

// The curtain goes first, as a change of scene may have been cut off while it was closed. Each
// feature and window is guarded by itself, so that one that fails doesn't keep the others, or the
// base reels, from coming back. Hidden windows are tidied too.
void MachineFlow::OnTurnEnd() {
    curtain->sceneObject->SetActive(false);
    for (const auto& feature : features) Guarded(*feature, [&] { feature->OnTurnEnd(); });
    ShowReels(baseReels);
    for (const auto& window : windows) Guarded(*window, [&] { window->Tidy(); });
}

// What features do with it.

Routine MachineFlow::PlaySpin(Ref<Blackboard> response, int64_t multiplier, std::function<bool(Cell)> isHeld) {
    // One more than the list, for the answer itself. StartReels opens the new spin, so the
    // response can be stored only after it; stored before, it would land in the spin outside.
    co_await StartReels(1 + FurtherWindows(response).size(), std::move(isHeld));
    SetOrCreateValue(ContentBlackboard::Spin(), "response", response);
    co_await PlayResult(multiplier);
    GameTree::EndSpin();
}

Routine MachineFlow::ShowTrigger(SymbolAttribute trigger) {
    winShow->Clear();
    std::vector<Ref<BaseSymbol>> winners;  // of several windows, those in the one that has most
    // Only a greater number replaces what was found, so the earlier window keeps a tie: with 2, 3
    // and 3 winners the second window shows its own.
    for (const auto& window : shownReels)
        if (auto found = window->FindShown(trigger); found.size() > winners.size()) winners = std::move(found);
    if (winners.empty()) co_return;  // it was bought
    SendWinEvent("TriggerWin", {}, winners[0]->reel->slotMachine->slotIndex);
    for (const auto& symbol : winners) symbol->Play("Win");
    GSManager::Play("Feature_Won");
    co_await PauseUnlessPressed(this, 1.2f);
}

Routine MachineFlow::Announce(SymbolAttribute trigger, std::string sign, std::string caption, std::string detail) {
    co_await ShowTrigger(trigger);
    co_await popups->Announce(sign, caption, detail);
}

// The node and the goal are settled before the flight, because another node may be open or the
// tally closed when it lands. The credit counts only on landing. While other flights are still in
// the air the bar jumps to the new win; the last one lets it count up.
Routine MachineFlow::Collect(Ref<SceneObject> from, int64_t credit, Ref<Picture> picture) {
    const auto node = FindValue<Ref<Blackboard>>("./current");
    const bool isAddedUp = tally->IsOpen();
    const Ref<SceneObject> to = isAddedUp ? Ref<SceneObject>(tally->sceneObject) : winSpot;
    co_await flights->Fly(from, to, FormatUtility::SimpleNumberFormat(credit), picture);
    ContentBlackboardUtils::AddEarnCredit(node, credit);
    const bool isLast = !flights->sceneObject->GetBelow<PooledObject>();
    if (isAddedUp) tally->Update();
    else UpdateTurnCredit(!isLast);  // a count would fall behind those that still follow
}

Routine MachineFlow::TellTotal() {
    UpdateTurnCredit(true);  // it is the total that counts
    co_await PauseUnlessPressed(this, 0.6f);
    co_await popups->ShowTotal();
}

// The change happens while the curtain is fully closed, after 0.2 seconds; it takes as long again
// to open.
Routine MachineFlow::ChangeScene(std::function<void()> change) {
    constexpr float SECONDS = 0.2f;
    curtain->sceneObject->SetActive(true);
    co_await Glide(this, SECONDS, [this](float part) { curtain->color.a = part; });
    change();
    co_await Glide(this, SECONDS, [this](float part) { curtain->color.a = 1 - part; });
    curtain->sceneObject->SetActive(false);
}

// The local list hides the member of the same name, which holds all windows of the machine.
void MachineFlow::ShowReels(Ref<ReelWindow> window) {
    std::vector<Ref<ReelWindow>> windows{window};
    windows.insert(windows.end(), window->partners.begin(), window->partners.end());
    ShowTogether(std::move(windows));
}

// The same windows in the same order change nothing, and wins on them stay shown. Otherwise all
// old ones are hidden before any new one shows, so a window in both lists ends up shown. The
// spinning ones are replaced too, so that spunReels doesn't name hidden windows.
void MachineFlow::ShowTogether(std::vector<Ref<ReelWindow>> windows) {
    if (windows == shownReels) return;
    winShow->Clear();
    for (const auto& window : shownReels) window->SetShown(false);
    shownReels = std::move(windows);
    for (const auto& window : shownReels | std::views::reverse) window->SetShown(true);
    spinning = shownReels;
}

DESCRIBE(MachineFlow, GameFlow, FIELDS(baseReels, popups, flights, gains, tally, curtain, winSpot),
         OPERATIONS(ShowReels))

}
