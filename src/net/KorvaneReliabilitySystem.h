#pragma once

#include <cstdint>
#include <vector>

#include "core/Namespaces.h"

namespace Korvane {

// Numbers the requests to the game server and tells it which of them have been answered. Numbers wrap around, so one is
// more recent than another when it is ahead by less than half of them.
class KorvaneReliabilitySystem {
public:
    uint32_t GetSequence() const { return sequence; }
    // The next number. The first one is random, as the server tells sessions apart by it.
    uint32_t FetchBlockSeq();
    // A bit for each answered request before the current one: bit 0 for the last of them, bit 31 for the 32nd.
    int32_t GenerateAckBits() const;
    void ProcessAck(uint32_t ack);
    void Reset();

private:
    void InsertAck(uint32_t ack);

    uint32_t sequence = 0;
    std::vector<uint32_t> ackQueue;  // the answered ones, the oldest first
};

}
