/*
 * Keeps the jackpots of a board at what they are worth for the bet that is set. Credit events lead
 * to Update, which hands an entry of the list and the multiplier to the updater in the same place.
 * After a change of the bet LockByBet runs first, so the updaters have their new lock when their
 * credits change.
 */
#include "slot/machine/show/JackpotBoard.h"

#include "blackboard/BlackboardTree.h"
#include "engine/base/Saturating.h"
#include "engine/ui/graphic/Image.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/GameFlow.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/bonus/JackpotPopup.h"
#include "ui/context/ContextElement.h"

namespace ZaruDovido::Slot {

using namespace BlackboardUtils;

void JackpotUpdater::UpdateCredit(const Blackboard& info, double multiplier, bool isBetChanged) {
    const int64_t worth = info.GetValue<int64_t>("prev"), target = info.GetValue<int64_t>("current"),
                  shown = multipliedCurrentCredit();
    const int deltaMs = info.GetValue<int>("deltaMs");
    const float seconds = deltaMs == 0 ? 60 : deltaMs * 0.001f;
    first = static_cast<double>(info.GetValue<int64_t>("min"));
    // It stands while a turn plays, so one that is lower after it was won.
    const bool wasWon = !isBetChanged && GetMultipliedCredit(static_cast<double>(worth), multiplier) < shown;
    // With 5000 shown, a worth of 1000 and a multiplier of 2 give 2000, so it was won. After a
    // change of the bet a lower amount proves nothing, as the multiplier or the lock may have
    // caused it.
    if (wasWon)
        InitializeTransitionState(static_cast<double>(worth), static_cast<double>(target), multiplier, seconds, 0);
    else Reset(creditText, {}, worth, target, seconds, multiplier, isBetChanged && shown != 0);
}

// Until a bet has set the lock, the status is empty and the full credit counts.
double JackpotUpdater::GetPayable(double credit) const { return lockStatus == true ? first : credit; }

void JackpotUpdater::SetLockStatus(bool isLocked) {
    animator->SetBool("Lock", isLocked);
    // Only a real change sounds: an empty status equals neither value, so the first call is
    // silent. The comparison needs the old status, which is therefore replaced afterwards.
    if (const std::string& sound = isLocked ? jackpotLockSound : jackpotUnlockSound;
        lockStatus == !isLocked && !sound.empty())
        GSManager::Play(sound);
    lockStatus = isLocked;
}

JackpotBoard::JackpotBoard() {
    const auto one = [this](int index) { return [=, this](const EventData&) { UpdateSingleJackpotCredit(index); }; };
    // The greatest two are the last ones, whether or not there is a major one before them.
    const auto last = [this](int place) {
        // The size is read when the event comes, since the list is still empty in the constructor.
        // With five jackpots, places 2 and 1 are the indices 3 and 4.
        return [=, this](const EventData&) {
            UpdateSingleJackpotCredit(static_cast<int>(jackpotUpdaters.size()) - place);
        };
    };
    Listen(MachineEvents::SendCreditEvent.name,
           {{"UpdatedTotalBetCredit", [this](const EventData&) { UpdateAllJackpotCredits(true); }}});
    Listen(MachineEvents::SendMetaUIEvent.name,
           {{"UpdateJackpotInfo", [this](const EventData&) { UpdateAllJackpotCredits(false); }},
            {"UpdateMiniJackpotInfo", one(0)},
            {"UpdateMinorJackpotInfo", one(1)},
            {"UpdateMajorJackpotInfo", one(2)},
            {"UpdateMegaJackpotInfo", last(2)},
            {"UpdateGrandJackpotInfo", last(1)}});
    // The one after the last is all of them.
    const auto mark = [this](bool isWon) {
        return [=, this](const EventData& event) {
            for (int index = 0; index < std::ssize(jackpotUpdaters); ++index)
                if (const int won = event.value.To<int>(); won == index || won == std::ssize(jackpotUpdaters))
                    jackpotUpdaters[index]->animator->SetBool("Won", isWon);
        };
    };
    Listen(MachineEvents::SendContentUIEvent.name, {{"WinJP", mark(true)}, {"ResetJackpot", mark(false)}});
}

// A jackpot has one colour, from here to its celebration.
void JackpotBoard::OnFirstFrame() {
    const auto* const game = sceneObject->GetAbove<GameFlow>();
    const auto* const popup = game ? game->sceneObject->GetBelow<JackpotPopup>(true) : nullptr;
    for (int index = 0; popup && index < std::ssize(jackpotUpdaters); ++index)
        Ref(jackpotUpdaters[index]->Get<Image>())->SetPicture(popup->PlateOf(index));
}

double JackpotBoard::GetJackpotMultiplier() const {
    const int64_t baseBet = FindValue<int64_t>("./game/jackpotInfo/baseBet");
    // The factor 1.0 keeps the fraction: a bet of 150 on a base of 100 gives 1.5. Without a base
    // the multiplier is 0.
    return baseBet > 0 ? 1.0 * FindValue<int64_t>(bet) / baseBet : 0;
}

void JackpotBoard::Update(size_t index, bool isBetChanged) {
    const BlackboardList jackpots = FindVariable<BlackboardList>("./jackpotList").Or({});
    // A negative index, from a place that a short board lacks, becomes huge as size_t and is
    // passed over here.
    if (index < std::min(jackpots.size(), jackpotUpdaters.size()))
        jackpotUpdaters[index]->UpdateCredit(*jackpots[index], GetJackpotMultiplier(), isBetChanged);
}

void JackpotBoard::UpdateAllJackpotCredits(bool isBetChanged) {
    if (isBetChanged) LockByBet();
    for (size_t i = 0; i < jackpotUpdaters.size(); ++i) Update(i, isBetChanged);
}

void JackpotBoard::LockByBet() {
    const auto leastBets = FindValue<List<int64_t>>("./game/jackpotInfo/eligibleMinBetPerJackpot");
    const int64_t now = FindValue<int64_t>(bet);
    const size_t count = std::min(leastBets.size(), jackpotUpdaters.size());
    // Without a list or a bet the locks stay as they are, and nobody is told.
    if (count == 0 || now == 0) return;
    for (size_t i = 0; i < count; ++i) jackpotUpdaters[i]->SetLockStatus(now < leastBets[i]);
    // Counts from the front up to the first that is closed: least bets of 0, 100 and 500 and a bet
    // of 200 give 2.
    size_t open = 0;
    while (open < count && leastBets[open] <= now) ++open;
    // The total bet in proportion: 1000 at a bet of 200 becomes 2500 where 500 is needed. With all
    // open, the index stays on the last one.
    onEligibilityChanged(static_cast<int>(open), Saturating::Share(FindValue<int64_t>("./totalBetCredit"),
                                                                   leastBets[std::min(open, count - 1)], now));
}

DESCRIBE(JackpotUpdater, ContentJackpotCredit, FIELDS(creditText, animator, jackpotLockSound, jackpotUnlockSound))
DESCRIBE(JackpotBoard, ChannelBehaviour, FIELDS(jackpotUpdaters, bet, onEligibilityChanged),
         OPERATIONS(UpdateAllJackpotCredits, UpdateSingleJackpotCredit))

}
