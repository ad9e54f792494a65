/*
 * Hands out request numbers and keeps up to 32 answered ones in ascending order, from which it
 * packs the bits that a request carries. The number has to be fetched first, since the bits count
 * back from the current one.
 */
#include "net/KorvaneReliabilitySystem.h"

#include <algorithm>

#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"

namespace Korvane {

namespace {

constexpr size_t WINDOW = 32;

// The unsigned difference read as signed survives the wrap: from 4294967295 to 1 it is 2.
int32_t GetDistance(uint32_t from, uint32_t to) { return static_cast<int32_t>(to - from); }

}

uint32_t KorvaneReliabilitySystem::FetchBlockSeq() {
    return sequence = sequence == 0 ? Random::Range(1, 10001) : sequence + 1;
}

int32_t KorvaneReliabilitySystem::GenerateAckBits() const {
    uint32_t bits = 0;
    for (const uint32_t ack : ackQueue) {
        // With 105 as the current number, an answered 104 sets bit 0 and 100 sets bit 4.
        const int32_t index = GetDistance(ack, sequence) - 1;
        if (index < static_cast<int32_t>(WINDOW)) bits |= 1u << (index & 31);
    }
    if (ApplicationSettings::LogNetwork()) Log::Info("[KorvaneHTTP] Seq: {}, AckBits: {:b}", sequence, bits);
    return static_cast<int32_t>(bits);
}

void KorvaneReliabilitySystem::ProcessAck(uint32_t ack) {
    if (GetDistance(ack, sequence) < static_cast<int32_t>(WINDOW)) InsertAck(ack);
    else Log::Warning("[KorvaneHTTP] Too old message is received. - message seq({}), current seq({})", ack, sequence);
}

void KorvaneReliabilitySystem::InsertAck(uint32_t ack) {
    // Stops at the first entry not older than ack: either its duplicate or the one to insert it
    // before.
    const auto place =
        std::find_if(ackQueue.begin(), ackQueue.end(), [ack](uint32_t each) { return GetDistance(each, ack) <= 0; });
    if (place != ackQueue.end() && *place == ack) {
        Log::Warning("[KorvaneHTTP] Already received message. - blockseq({})", ack);
        return;
    }
    ackQueue.insert(place, ack);
    if (ackQueue.size() > WINDOW) ackQueue.erase(ackQueue.begin());
}

void KorvaneReliabilitySystem::Reset() {
    sequence = 0;
    ackQueue.clear();
}

}
