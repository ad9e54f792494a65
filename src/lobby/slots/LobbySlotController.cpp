/*
 * Fills one machine's tile in the lobby and keeps it up to date. UpdateSlotInfo clears what the
 * last game left, takes over the new blackboards and then picks one of three faces: open with
 * entry and jackpots, locked by level, or out of service. Tag, free spins badge and thumbnail
 * follow for each of these. Events and OnEnable redo parts of it later, and do nothing while
 * gameInfoBB is null.
 */
#include "lobby/slots/LobbySlotController.h"

#include "app/objects/MetaObjectUtils.h"
#include "app/requests/GameEntry.h"
#include "lobby/slots/LobbySlotControllerJackpotBoard.h"
#include "lobby/slots/LobbySlotControllerUnlock.h"
#include "lobby/slots/SlotTags.h"
#include "state/PlayerRecord.h"
#include "state/games/FreeSpins.h"
#include "state/games/Games.h"
#include "state/games/Jackpots.h"
#include "state/shop/Shops.h"
#include "wire/enums/Lobby.h"
#include "wire/enums/Shop.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

// Makes the prefab once and reuses it afterwards. If it can't be made the result is null, and the
// next call tries again.
SceneObject* ShowKept(Ref<SceneObject>& kept, const char* asset, SceneObject* area) {
    if (!kept) kept = MetaObjectUtils::MakePrefab(asset, area);
    if (kept) kept->SetActive(true);
    return kept;
}

}

void LobbySlotController::SetUp() {
    OnMetaEvent("UpdateLobbySlotInfo", [this](const EventData& event) {
        if (gameInfoBB && event.value.To<int>() == gameID) Refresh();
    });
    // Compares the game's status with the copy taken at the last update, so a tile whose machine
    // didn't change isn't redrawn.
    OnMetaEvent("OnUnlockSlot", [this] {
        if (gameInfoBB && ReadValue<GameUnlockStatus>(gameInfoBB, "unlockStatus") != unlockStatus) Refresh();
    });
    // A tag's offer can come from a running passive event, so the tag is made anew whenever one of
    // these changes is told.
    OnEvent("OnPassiveEvent", ANY_EVENT_NAME, [this] {
        if (gameInfoBB) ShowTag();
    });
}

void LobbySlotController::OnEnable() {
    SlotTile::OnEnable();
    // Free spins are counted again each time the tile comes back. Before the first UpdateSlotInfo
    // there is no game to count for.
    if (gameInfoBB) SetGameSpin();
}

void LobbySlotController::UpdateSlotInfo(Blackboard* slot, Blackboard* game, Blackboard* bonusMessage, bool refresh) {
    InitProperty();
    // Also sets the entry's game to 0. SetEntry runs for an open tile only, so a locked one
    // doesn't keep the game that was here before.
    Empty();
    for (SceneObject* const kept : {jackpotBoardObject, lockObject, lockWithOutButtonObject})
        if (kept) kept->SetActive(false);
    // These belong to one game and are made anew, while the kept ones above are just hidden until
    // a branch below shows them.
    for (Ref<SceneObject>* const made : {&subObject, &badgeObject, &slotTagObject})
        Destroy(std::exchange(*made, nullptr));
    slotInfoBB = slot;
    gameInfoBB = game;
    bonusIAMBB = bonusMessage;
    SetActive("Anchor", game);
    // The fields below keep the last game's values after this return, which is why the listeners
    // test gameInfoBB and not gameID.
    if (!game) return;

    gameID = GetGameId(game);
    levelRestriction = ReadValue<int>(game, "minLevel");
    unlockStatus = ReadValue<GameUnlockStatus>(game, "unlockStatus");
    flagStatus = GetSlotStatus(slot);
    // A press on one of early access leads to that, whatever the level.
    const bool isEarly = flagStatus == SlotFlagStatusType::EARLY_ACCESS;
    const bool isOpen = IsInService() && (isEarly || !IsLockedByLevel());
    SetButtonInteractable(isOpen);
    if (isOpen) {
        SetEntry(slot, "default", false);
        SetJackpot();
    } else if (IsInService()) {
        // Gems are offered only if the unlock has a price above 0 and there is a gem shop;
        // otherwise the lock just explains itself.
        ShowLock(LobbySlotControllerUnlock::GemPrice() > 0 && GetShopBB(ShopType::GEM));
    } else {
        ShowStatus();
    }
    ShowTag();
    SetGameSpin();

    const bool isAnimated = isOpen && isLong && ReadValue<bool>(slot, "flags/isAnimated");
    // Has to come before ShowThumbnail, which would otherwise find the kept one of this game and
    // show it again.
    if (refresh && isAnimated) ForgetThumbnail(gameID);
    backgroundObject->SetActive(!ShowThumbnail(game, isAnimated));
}

bool LobbySlotController::IsInService() const {
    return flagStatus == SlotFlagStatusType::NONE || flagStatus == SlotFlagStatusType::EARLY_ACCESS;
}

bool LobbySlotController::IsUnlocked() const {
    return unlockStatus == GameUnlockStatus::TEMP_UNLOCKED || unlockStatus == GameUnlockStatus::UNLOCKED;
}

// Free spins there open it for as long as there are any.
bool LobbySlotController::IsLockedByLevel() const {
    // With a minLevel of 20, level 19 is locked and level 20 is not.
    return !IsUnlocked() && GetMyLevel() < levelRestriction && GetGameSpinTotalCount(gameID) == 0;
}

void LobbySlotController::ShowStatus() {
    const auto show = [this](const char* asset) {
        return Element::Of(subObject = MetaObjectUtils::MakePrefab(asset, lockArea));
    };
    if (flagStatus == SlotFlagStatusType::COMING_SOON) {
        show("Slot Status Coming Soon").Find("Text").SetText(ReadValue<std::string>(slotInfoBB, "comingSoonText"));
    } else if (flagStatus == SlotFlagStatusType::NEED_UPDATE) {
        // A machine can need both a higher level and an update. Then the lock, without its offer,
        // and the update sign share the area.
        if (IsLockedByLevel()) ShowLock(false);
        show("Slot Status Update To Play").OnClick(Bind(this, &LobbySlotController::OpenPopupAppUpdate));
    } else {
        show("Slot Status Under Construction");  // also for a status that this client doesn't know
    }
}

void LobbySlotController::ShowLock(bool offersUnlock) {
    SceneObject* const lock = offersUnlock ? ShowKept(lockObject, "Slot Lock Scene", lockArea)
                                           : ShowKept(lockWithOutButtonObject, "Slot Lock Without Button", lockArea);
    // The kept lock may still be set up for another game, so this runs each time that it is shown.
    if (lock) lock->GetOrAdd<LobbySlotControllerUnlock>()->InitUnlock(gameID, levelRestriction, !offersUnlock);
}

void LobbySlotController::ShowTag() {
    Destroy(std::exchange(slotTagObject, nullptr));
    // Goes by unlockStatus and not by the level: outside early access, a status other than the two
    // unlocked ones means no tag.
    if (IsInService() && (flagStatus == SlotFlagStatusType::EARLY_ACCESS || IsUnlocked()))
        slotTagObject = MakeSlotTag(GetLobbyTagType(flagStatus, ReadValue<SlotFlagTagType>(slotInfoBB, "flags/tag")),
                                    bonusIAMBB, tagArea);
}

void LobbySlotController::SetJackpot() {
    Blackboard* const entry =
        GetJackpotBlackboardForLobby(Read<BlackboardList>("/jackpotInfoForLobbyList", {}), gameID);
    const auto kind = ReadValue(entry, "jackpotAssetType", JackpotAssetType::NONE);
    // The board stays hidden then, as UpdateSlotInfo left it.
    if (kind == JackpotAssetType::NONE || kind == JackpotAssetType::UNKNOWN) return;
    if (const auto board = Element::Of(ShowKept(jackpotBoardObject, "Slot Jackpot Board", topArea))
                               .Get<LobbySlotControllerJackpotBoard>())
        board->SetJackpot(slotInfoBB, entry, ReadValue<BlackboardList>(entry, "jackpots"));
}

void LobbySlotController::SetGameSpin() {
    Destroy(std::exchange(badgeObject, nullptr));
    // Out of service, or with free spins turned off, the count is taken as 0: the old badge goes
    // and no new one comes.
    const int count = IsInService() && GetGameSpinEnabled() ? GetGameSpinTotalCount(gameID) : 0;
    if (count < 1) return;
    const Element badge = Element::Of(badgeObject = MetaObjectUtils::MakePrefab("Badge", badgeArea));
    badge.Find("Text").SetNumber(count);
    badge.SetInt(count);
}

void LobbySlotController::OpenPopupAppUpdate() { OfferAppUpdate(); }

DESCRIBE(LobbySlotController, SlotTile, FIELDS(topArea, badgeArea, lockArea, tagArea, backgroundObject),
         OPERATIONS(SetButtonInteractable, OpenPopupAppUpdate))

}
