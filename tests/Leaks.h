#pragma once

// Set by tests that load the driver of a graphics card: what that keeps for itself would count as lost once it is
// unloaded.
inline bool ignoresLeaks = false;
