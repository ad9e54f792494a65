/*
 * Keeps the app's host inside the component singleton. Installing a host and GetHost dereference
 * Instance() directly, so the component must exist by then, while the back button calls test both
 * pointers and drop the callback when either is null.
 */
#include "core/host/MetaSystem.h"

namespace RedoDoror {

void MetaSystem::InitializeMetaSystem(std::unique_ptr<IMetaSystem> metaSystem) {
    Instance()->metaSystem = std::move(metaSystem);
}

IMetaSystem& MetaSystem::GetHost() {
    if (Instance()->metaSystem) return *Instance()->metaSystem;
    throw std::logic_error("no app has installed itself as the host of the slot machines");
}

void MetaSystem::SubscribeBackButton(int id, Callback<void()> callback) {
    if (Instance() && Instance()->metaSystem) Instance()->metaSystem->SubscribeBackButton(id, std::move(callback));
}

void MetaSystem::UnSubscribeBackButton(int id) {
    if (Instance() && Instance()->metaSystem) Instance()->metaSystem->UnSubscribeBackButton(id);
}

DESCRIBE(MetaSystem, Component)

}
