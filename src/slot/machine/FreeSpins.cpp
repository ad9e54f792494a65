/*
 * Plays the spins listed in a bonus response one after the other through the flow, between an
 * introduction and a total. The counts on the bonus node feed the title, and the noted
 * "isFreeSpin" tells spins won inside others from those that start a series. The flag therefore
 * has to be read before SetPlaying(true).
 */
#include "slot/machine/FreeSpins.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "core/host/Analytics.h"
#include "slot/engine/content/GameTree.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/MachinePopups.h"

namespace ZaruDovido::Slot {

using namespace BlackboardUtils;

namespace {

// With those around them, which go on afterwards.
int CountLeft() {
    int left = 0;
    // With 2 left here and 6 in the free spins around it, the title says 8.
    for (const Blackboard* node = ContentBlackboard::Bonus(); node; node = GameTree::GetNode(node, "parent"))
        left += std::max(0, node->GetValue<int>("totalSpinCount") - node->GetValue<int>("spinCount"));
    return left;
}

}

Routine FreeSpins::OnEnter() {
    SetPlaying(false);
    co_return;
}

Routine FreeSpins::PlayBonus() {
    const Ref<Blackboard> bonus = ContentBlackboard::Bonus(), result = bonus->GetValue<Ref<Blackboard>>("response");
    const int64_t multiplier = result->GetValue<int64_t>("multiplier");
    int total = result->GetValue<int>("spinCount"), played = 0;
    SetOrCreateValue(bonus, "initialSpinCount", total);
    SetOrCreateValue(bonus, "multiplier", multiplier);
    // Captures by reference, so each call reports the total and the played count of that moment.
    const auto tell = [&](int added) {
        Analytics::freespin_trigger(FindValue<int>("./game/gameId"), FindValue<int64_t>("./turn/totalBetCredit"),
                                    bonusId, total, played, added);
    };
    tell(total);
    const bool isInside = *Noted<bool>("isFreeSpin");
    co_await Introduce(total, multiplier);

    // Taken before ShowReels replaces them, so that the end can put them back.
    const Ref<ReelWindow> before = &flow().reels();
    SetPlaying(true);
    if (reels) flow().ShowReels(reels);
    for (const Ref<Blackboard>& spin : result->GetValue<BlackboardList>("spins")) {
        SetOrCreateValue(bonus, "totalSpinCount", total);
        SetOrCreateValue(bonus, "spinCount", ++played);
        flow().title->SetText(MachineText("FREE_SPINS_LEFT", {CountLeft()}));
        co_await flow().PlaySpin(spin, multiplier);
        co_await PauseUnlessPressed(this, 0.4f);
        // This raises only the count that is told, from 10 to 13 for 3 more. How many are played
        // depends on the list alone.
        if (const int added = spin->GetValue<int>("addedSpinCount"); added > 0) {
            total += added;
            tell(added);
            co_await AnnounceMore(added, multiplier);
        }
    }
    flow().winShow->Clear();
    // The flag stays set, as the outer spins are still under way and bring the total themselves.
    if (isInside) co_return flow().ShowReels(before);
    co_await Conclude();
    // Copies what it needs, and runs within the scene change if these spins had reels of their
    // own.
    const auto leave = [=, this] {
        SetPlaying(false);
        flow().title->SetText(MachineText("TITLE"));
        flow().ShowReels(before);
    };
    if (reels) co_await flow().ChangeScene(leave);
    else leave();
}

Routine FreeSpins::Introduce(int count, int64_t multiplier) {
    return Announce(count, MachineText(detail, {multiplier}));
}

Routine FreeSpins::Announce(int count, std::string details) {
    // Introduce runs before the flag is set for these spins, so a set flag means that others are
    // already playing.
    const char* const caption = *Noted<bool>("isFreeSpin") ? "MORE_FREE_SPINS" : "FREE_SPINS";
    if (!isAnnounced) co_await flow().ShowTrigger(trigger);
    co_await flow().popups->Announce(std::to_string(count), MachineText(caption, {count}), details);
}

Routine FreeSpins::AnnounceMore(int count, int64_t multiplier) {
    return flow().Announce(trigger, count, MachineText("MORE_FREE_SPINS", {count}), MachineText(detail, {multiplier}));
}

Routine FreeSpins::Conclude() { return flow().popups->ShowTotal(); }

void FreeSpins::SetPlaying(bool isPlaying) {
    // Also reached from OnTurnEnd, which clears the flag when a turn has broken off between the
    // spins.
    Noted<bool>("isFreeSpin").Set(isPlaying);
    onChanged(isPlaying);
}

DESCRIBE(FreeSpins, MachineFeature, FIELDS(trigger, isAnnounced, reels, detail, onChanged))

}
