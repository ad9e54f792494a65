/*
 * Owns the single installed sink in a file-local pointer, so a reference from GetSink lasts only
 * until the next install.
 */
#include "core/host/Analytics.h"

namespace RedoDoror {

namespace {

std::unique_ptr<IAnalytics> analytics;

}

void Analytics::InitializeAnalytics(std::unique_ptr<IAnalytics> customAnalytics) {
    analytics = std::move(customAnalytics);
}

IAnalytics& Analytics::GetSink() {
    if (analytics) return *analytics;
    throw std::logic_error("no analytics are installed");
}

}
