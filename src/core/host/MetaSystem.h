#pragma once

#include "core/host/Forwarded.h"
#include "core/host/IMetaSystem.h"
#include "core/singleton/ComponentSingleton.h"

namespace RedoDoror {

// The way from the slot machines to the app around them, which installs itself here at start-up.
class MetaSystem : public ComponentSingleton<MetaSystem> {
    OBJECT(MetaSystem)

    // Replaces an earlier host.
    static void InitializeMetaSystem(std::unique_ptr<IMetaSystem> metaSystem);
    // Throws std::logic_error while there is none.
    static IMetaSystem& GetHost();

    // All that the host can do.
#define HOST_OPERATION(name_) static constexpr Forwarded<&IMetaSystem::name_, &MetaSystem::GetHost> name_{};
    ENGINE_EACH(HOST_OPERATION, SelectGame, EnterGame, ClearContentData, SlotSpin, SlotClaimBonus, BoastBigWin,
                SlotEndTurn, VideoPokerDeal, VideoPokerEndDeal, VideoPokerDraw, VideoPokerClaimBonus, KenoPlay,
                KenoClaimBonus, ClaimTicketedBonus, GambleStart, GambleDeal, GambleTake, ApplyContentsStore,
                IsIgnoredUser, SpentCredit, RefundCredit, BackupUserSyncInfo, ApplyUserSyncInfo, GetSessionTimeStamp,
                GetTotalSessionTimeStamp, TimeStampToUTCDateTime, TimeStampToLocalDateTime, GetTierGroup, GetUserCredit,
                AddUserCredit)
#undef HOST_OPERATION

    // These two are also used while the app shuts down, and then do nothing.
    static void SubscribeBackButton(int id, Callback<void()> callback);
    static void UnSubscribeBackButton(int id);

    // Milliseconds since 1970 UTC; the local one is what the device's clock shows, taken as UTC.
    static int64_t GetTimeStamp() { return Now(); }
    static int64_t GetLocalTimeStamp() { return Now() + LocalOffset(Now()); }
    // Whole hours ahead of UTC.
    static int GetTimeZoneOffset() { return static_cast<int>(LocalOffset(Now()) / 3'600'000); }

private:
    std::unique_ptr<IMetaSystem> metaSystem;
};

}
