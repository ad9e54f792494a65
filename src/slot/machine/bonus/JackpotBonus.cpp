/*
 * Plays a jackpot from a result on the blackboard: trigger symbols are revealed with its name and
 * color, the popup presents it, then the rest of the credit is added and the bonus is claimed if
 * the result asks for that. TakeNext fetches an unused result, and Pay plays a given one through
 * the same PlayBonus.
 */
#include "slot/machine/bonus/JackpotBonus.h"

#include "blackboard/BlackboardUtils.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/symbols/SymbolLook.h"

namespace ZaruDovido::Slot {

using namespace BlackboardUtils;

Routine JackpotBonus::PlayBonus() {
    const auto result = FindValue<Ref<Blackboard>>("./bonus/response");
    const int jackpotIndex = result->GetValue<int>("jackpotIndex");
    (void)popup->ranks.at(jackpotIndex);  // throws for one that the machine lacks, before anything tells of it
    // With the default attribute no symbol is revealed, and the popup comes at once.
    if (trigger != SymbolAttribute())
        for (const auto& symbol : flow().reels().FindShown(trigger)) Reveal(*symbol, jackpotIndex);
    co_await Present(jackpotIndex, result->GetValue<int64_t>("earnCredit"), result->GetValue<int64_t>("laterCredit"));
    BonusUtils::AddRestOfBonusCredit();
    if (result->GetValue<bool>("needsClaim")) BonusUtils::ClaimBonus(bonusId);
}

Ref<Blackboard> JackpotBonus::TakeNext() const {
    Blackboard* const result = BonusUtils::GetNextUnusedBonusResponse(bonusId);
    if (!result) throw std::runtime_error("the answer lacks the result of a jackpot");
    // Marked as it is taken, so that the next call moves on to another result.
    SetOrCreateValue(result, "used", true);
    return result;
}

// PlayBonus takes no argument and reads its result from the blackboard, so it has to run between
// the begin and the end.
Routine JackpotBonus::Pay(Ref<Blackboard> result) {
    BonusUtils::BeginBonus1(result);
    co_await PlayBonus();
    BonusUtils::EndBonus();
}

Routine JackpotBonus::Present(int jackpotIndex, int64_t credit, int64_t later) {
    return PresentJackpot(this, flow().popups, popup, jackpotIndex, credit, later);
}

void JackpotBonus::Reveal(BaseSymbol& symbol, int jackpotIndex) const {
    // A symbol without a SymbolLook gets no name, yet the sound and its animation still play.
    if (const auto* const look = symbol.Get<SymbolLook>()) {
        look->text->SetText(MachineText(fmt::format("JACKPOT_{}", jackpotIndex)));
        look->text->color = popup->ColorOf(jackpotIndex);
    }
    GSManager::Play("Jackpot_Named");
    symbol.Play("Win");
}

std::optional<Color> JackpotBonus::FindColor(const std::string& text) {
    if (text.empty() || !current) return std::nullopt;
    const JackpotPopup& popup = *current->popup;
    // Filled on first use and in the order of the ranks, so the place of a name is the index of
    // its jackpot.
    auto& names = current->names;
    while (names.size() < popup.ranks.size()) names.push_back(MachineText(fmt::format("JACKPOT_{}", names.size())));
    // The space and the X let "MINI X2" match a jackpot named "MINI", while "MINIMUM" does not.
    const auto names_it = [&](const std::string& name) { return text == name || text.starts_with(name + " X"); };
    const auto found = std::ranges::find_if(names, names_it);
    if (found == names.end()) return std::nullopt;
    return popup.ColorOf(static_cast<int>(found - names.begin()));
}

DESCRIBE(JackpotBonus, MachineFeature, FIELDS(popup, trigger))

}
