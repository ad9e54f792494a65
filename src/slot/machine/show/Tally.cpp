/*
 * Shows the running total and lets it climb to each new sum.
 */
#include "slot/machine/show/Tally.h"

#include "core/text/FormatUtility.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot {

void Tally::Open() {
    sceneObject->SetActive(true);
    Show(BonusUtils::GetTotal());
}

void Tally::Update() {
    MachineEvents::UpdateTurnCredit(true);
    animator->SetTrigger("Update");
    // From what is on display, as Show keeps it in `shown`, so an update amid a run goes on from
    // there.
    running = Run(shown, BonusUtils::GetTotal());
}

Routine Tally::Run(int64_t from, int64_t to) {
    constexpr float SECONDS = 0.3f;
    return Glide(this, SECONDS, [=, this](float part) {
        // The end is shown as `to` itself, free of rounding.
        Show(part < 1 ? from + static_cast<int64_t>(static_cast<double>(to - from) * part) : to);
    });
}

void Tally::Show(int64_t credit) { text->SetText(FormatUtility::CommaNumberFormat(shown = credit)); }

DESCRIBE(Tally, Component, FIELDS(text, animator))

}
