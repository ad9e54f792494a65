#pragma once

namespace ZaruDovido::Slot {

// How quick a spin is: its place among the timings that a machine has.
enum SpinKind { BY_HAND, BY_ITSELF, TURBO };
SpinKind KindOfSpin();

}
