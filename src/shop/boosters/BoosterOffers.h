#pragma once

#include "graph/Blackboard.h"
#include "state/PassiveEventManager.h"

// Who has bought coins, gems or a pot of gold is offered a booster of the same price, which multiplies them.
namespace Korvane::Shopping {

struct BoosterKind {
    ClientModels::ItemType boosted, item;
    ClientModels::ShopType shop;
    const char* scene;
    // The events that give it for nothing, multiply all its segments, and raise the low ones.
    ClientModels::EventInfoType free, all, least;

    // Null for an item that has no booster.
    static const BoosterKind* Of(ClientModels::ItemType boosted);
    Blackboard* FindProduct(double price) const;
    // The one that counts: that with which the booster was promised, though it has ended, or one that runs.
    EventRef GetEvent(int promised = 0) const;
};

// For the last purchase.
EventRef GetBoosterEvent();
// After that, with the event of its moment. Ends when the player has taken it or not.
Routine OfferBooster(Ref<SceneObject> caller, Ref<Blackboard> product, EventRef event);

}
