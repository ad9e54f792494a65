#include "app/popup/MetaInterruptionManager.h"

#include "core/events/MessageDispatcher.h"
#include "events/EventSender.h"
#include "state/Screens.h"
#include "ui/popup/PopupManager.h"

namespace Korvane {

bool MetaInterruptionManager::MayOpenUnasked() {
    using namespace BlackboardQueryUtils;
    return !IsInterrupting() && !PopupManager::IsAnyOpen() && !(IsIngame() && IsSpin());
}

void MetaInterruptionManager::Interrupt(std::string key) {
    if (keywords.empty()) EventSender::SendGlobalMetaEvent({"OnBeginMetaInterrupting"});
    keywords.insert(std::move(key));
}

void MetaInterruptionManager::Release(std::string key) {
    keywords.erase(key);
    if (keywords.empty()) EventSender::SendGlobalMetaEvent({"OnRelaseMetaInterrupting"});
}

void MetaInterruptionManager::ReleaseAll() {
    if (!std::exchange(keywords, {}).empty()) EventSender::SendGlobalMetaEvent({"OnRelaseMetaInterrupting"});
}

void MetaInterruptionManager::OnEnable() {
    MessageDispatcher::Register("OnSystemEvent", Bind(this, &MetaInterruptionManager::OnSystemEvent));
}

void MetaInterruptionManager::OnDisable() {
    MessageDispatcher::UnRegister("OnSystemEvent", Bind(this, &MetaInterruptionManager::OnSystemEvent));
}

void MetaInterruptionManager::OnSystemEvent(const EventData& event) {
    if (event.name == "SystemReset") ReleaseAll();
}

MetaInterruption::MetaInterruption(std::string reason) : reason(std::move(reason)) {
    if (const auto manager = MetaInterruptionManager::Instance()) manager->Interrupt(this->reason);
}

MetaInterruption::~MetaInterruption() {
    if (const auto manager = MetaInterruptionManager::Instance()) manager->Release(std::move(reason));
}

DESCRIBE(MetaInterruptionManager, Component, OPERATIONS(Interrupt, Release, ReleaseAll))

}
