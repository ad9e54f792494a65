/*
 * The count changes before the bump plays, so the plate bumps with its new number.
 */
#include "slot/machine/show/Meter.h"

namespace ZaruDovido::Slot {

void Meter::Update(std::string count) const {
    Show(std::move(count));
    animator->SetTrigger("Update");
}

DESCRIBE(Meter, Component, FIELDS(text, animator))

}
