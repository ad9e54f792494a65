/*
 * Decides whether something unasked may show now, from the reasons held against it, open popups,
 * the scene's state and the play. Reasons are a set of keys; global events tell when the first is
 * taken and when none is left. A MetaInterruption takes its key when constructed and gives it back
 * when destroyed, and a system reset drops all keys.
 */
#include "app/popup/MetaInterruptionManager.h"

#include "blackboard/ContentBlackboard.h"
#include "core/events/MessageDispatcher.h"
#include "events/EventSender.h"
#include "slot/machine/show/WinShow.h"
#include "state/Screens.h"
#include "state/Switches.h"
#include "ui/popup/PopupManager.h"

namespace Korvane {

namespace {

// During a turn, a bonus or a big win; FindBigWin's result counts from 0 upwards.
bool HasOwnLuck() {
    return ContentBlackboard::IsInTurn() &&
           (ContentBlackboard::Bonus() || ZaruDovido::Slot::WinShow::FindBigWin() >= 0);
}

}

bool MetaInterruptionManager::MayCome(Unasked what) {
    using namespace BlackboardQueryUtils;
    // Stands before the common checks, so toasts come even during loading or an interruption.
    if (what == Unasked::Toast) return true;
    if (IsInterrupting() || PopupManager::IsAnyOpen() || CurrentSceneState() == SceneState::LOADING) return false;
    switch (what) {
    case Unasked::Offer: return !IsPlaying();
    case Unasked::Popup: return !(IsIngame() && IsSpin());  // also between two turns of auto spin
    case Unasked::Banner: return !IsHideUI();
    // Gossip ends up here.
    default: return !(IsIngame() && HasOwnLuck());
    }
}

Routine MetaInterruptionManager::Await(Unasked what) {
    while (!MayCome(what)) co_await NextFrame();
}

void MetaInterruptionManager::Interrupt(std::string key) {
    if (keywords.empty()) EventSender::SendGlobalMetaEvent({"OnBeginMetaInterrupting"});
    // A key that is held twice is stored once, and a single Release frees it, so reasons that
    // overlap need different keys.
    keywords.insert(std::move(key));
}

void MetaInterruptionManager::Release(std::string key) {
    keywords.erase(key);
    if (keywords.empty()) EventSender::SendGlobalMetaEvent({"OnRelaseMetaInterrupting"});
}

void MetaInterruptionManager::ReleaseAll() {
    // The set is emptied before the event goes out, and without any reason held there is no event.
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
    // The member is meant: the parameter of the same name has already been moved from.
    if (const auto manager = MetaInterruptionManager::Instance()) manager->Interrupt(this->reason);
}

MetaInterruption::~MetaInterruption() {
    // The manager may have gone before this object, so it is looked up anew.
    if (const auto manager = MetaInterruptionManager::Instance()) manager->Release(std::move(reason));
}

DESCRIBE(MetaInterruptionManager, Component, OPERATIONS(Interrupt, Release, ReleaseAll))

}
