/*
 * Decides for several features around the games whether their note has something to say about the
 * current bet, and fills in what it shows. UpdateBet compares the total bet with thresholds that
 * are fetched anew on each call. The league and finder notes keep the outcome for UpdateAll, so
 * UpdateBet has to run first. The league note follows the base class's rule for when to be shown,
 * while the others bring their own. None asks to be shown while its feature is off for the player.
 */
#include <fmt/core.h>

#include "core/text/StringTableUtils.h"
#include "lobby/ingame/eligible/EligibleBetItem.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Features.h"
#include "state/PlayerRecord.h"
#include "state/games/Bets.h"
#include "state/metagames/DreamBuilding.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/ClubUtils.h"
#include "wire/enums/Shop.h"

// The notes of the features around the games.
namespace Korvane {

using namespace BlackboardQueryUtils;
using StringTableUtils::GetGlobalText;

namespace {

constexpr StateValue<int64_t> LEAGUE_BET{"./lpEligibleBet"};
constexpr StateValue<int64_t> LOUNGE_BET{"./metaEligibleBetThreshold/vipLounge/qualifiedBetAmount"};
constexpr StateValue<int64_t> DEPOT_BET{"./metaEligibleBetThreshold/vipLounge/buildDreamBetAmount"};

bool MayBuild() { return IsDorodOvuzuzActive() && !IsLockedFeature(ClientModels::LockedFeatureType::VIP_LOUNGE); }

class EligibleBetClubLeaguePoint : public EligibleBetItem {
    OBJECT(EligibleBetClubLeaguePoint)

protected:
    bool IsAvailableInternal() const override { return ClubUtils::IsClubber(); }
    int64_t GetThreshold() const override { return LEAGUE_BET(); }
    void UpdateAll() override {
        SetTexts(GetGlobalText("CLUB_LEAGUE_POINT_ELIGIBLE_BET_TITLE"),
                 isBetEnough ? GetGlobalText("CLUB_LEAGUE_POINT_ELIGIBLE_BET_TEXT")
                             : GetGlobalText("CLUB_LEAGUE_POINT_ELIGIBLE_BET_LESS_TEXT", {GetThreshold()}));
    }
};
DESCRIBE(EligibleBetClubLeaguePoint, EligibleBetItem)

// Higher bets earn more finders, in up to three steps.
class EligibleBetHiddenUniverseFinder : public EligibleBetItem {
    OBJECT(EligibleBetHiddenUniverseFinder)

    bool UpdateBet(int64_t total) override {
        if (!IsAvailableInternal()) return false;
        const auto steps = GetMinEligibleBetList(FINDER);
        // Counts the steps that the bet reaches: with steps of 100, 500 and 2000, a total of 600
        // gives 2.
        const int before = std::exchange(
            reached, static_cast<int>(std::ranges::count_if(steps, [&](int64_t bet) { return total >= bet; })));
        // While no step is reached, and on reaching the first ones from there, it is reported even
        // during a spin. After that only a changed count is, and only outside a spin.
        return reached == 0 || before == 0 || (reached != before && !IsGameSpin());
    }

protected:
    // An empty list of steps also makes the feature unavailable, so UpdateAll has at least one
    // threshold to name.
    bool IsAvailableInternal() const override {
        return GetMyLevel() >= GetFeatureMinLevel(ClientModels::LockedFeatureType::HIDDEN_UNIVERSE) &&
               IsHiddenObjectsEnabled() && ItemAt(GetMinEligibleBetList(FINDER), 0, -1) != -1;
    }
    // None above the first that the player's level doesn't allow yet.
    int64_t GetThreshold() const override {
        // In a rising list the count of reached steps is also the index of the next one; past the
        // end it is -1.
        const int64_t next = ItemAt(GetMinEligibleBetList(FINDER), reached, -1);
        return reached > 0 && next > StateValue<int64_t>{"./maxBetCredit"}() ? -1 : next;
    }
    void UpdateAll() override {
        static constexpr const char* KEYS[] = {"LESS_TEXT_2", "TEXT_MEGA", "TEXT_EPIC", "TEXT_EPIC_MORE"};
        // With steps of 100, 500 and 2000 and a highest bet of 1000, a total of 200 has reached 1
        // and gives TEXT_MEGA with 500. A total of 600 has reached 2, but 2000 is out of range, so
        // the threshold is -1 and TEXT_EPIC_MORE is used.
        const char* const key = KEYS[GetThreshold() == -1 ? 3 : std::min(reached, 3)];
        SetTexts(GetGlobalText("HIDDEN_OBJECTS_ELIGIBLE_BET_TITLE"),
                 GetGlobalText(fmt::format("HIDDEN_OBJECTS_ELIGIBLE_BET_{}", key), {GetThreshold()}));
    }

private:
    static constexpr auto FINDER = ClientModels::ItemType::HIDDEN_UNIVERSE_FINDER;

    int reached = 0;  // steps
};
DESCRIBE(EligibleBetHiddenUniverseFinder, EligibleBetItem)

// For members of the lounge: a row each for league points, lounge points and depots.
class EligibleBetVipPoint : public EligibleBetItem {
    OBJECT(EligibleBetVipPoint)

    bool UpdateBet(int64_t total) override {
        if (!IsAvailableInternal()) return false;
        // Stored before the check for a spin, so the next call compares with the latest bet even
        // when this one stays quiet.
        const bool wasEnough = std::exchange(isBetEnough, total >= GetThreshold());
        return !IsGameSpin() && !(wasEnough && isBetEnough);
    }

protected:
    bool IsAvailableInternal() const override { return IsVipLoungeEnabled() && IsVipLoungeUserActive(); }
    int64_t GetThreshold() const override {
        // As the highest of the rows that are on, it makes isBetEnough mean that the bet is enough
        // for all of them. It is 0 when none is on.
        int64_t highest = 0;
        for (const Row& row : GetRows())
            if (row.isOn) highest = std::max(highest, row.minBet);
        return highest;
    }
    void UpdateAll() override {
        SetTexts(GetGlobalText("VIP_LOUNGE_ELIGIBLE_ITEM_TITLE"), GetGlobalText("VIP_LOUNGE_ELIGIBLE_ITEM_BET_LESS"));
        for (int i = 0; const Row& row : GetRows()) ShowRow(i++, row);
    }

private:
    // Indexes of the rows, in the order in which GetRows lists them. ShowRow also derives the
    // object's name from them, so LEAGUE is "Item 01".
    enum { LEAGUE, LOUNGE, BUILDING };
    struct Row {
        bool isOn;
        int64_t minBet;
    };

    static std::array<Row, 3> GetRows() {
        return {{{ClubUtils::IsClubber(), LEAGUE_BET()},
                 {IsVipLoungeUserActive(), LOUNGE_BET()},
                 {MayBuild(), DEPOT_BET()}}};
    }

    void ShowRow(int index, const Row& row) const {
        const Element item = Find(fmt::format("Item 0{}", index + 1));
        // The league row stays visible for a player without a club, with the text about joining
        // one; the other rows vanish when they are off.
        item.SetActive(row.isOn || index == LEAGUE);
        if (!item.IsActive()) return;
        const Ref animator = item.Get<Animator>();
        const bool isEnough = row.isOn && GetTotalBet() >= row.minBet;
        // When the lounge's event is over, its row is shown as locked however high the bet is.
        const bool hasEnded = isEnough && index == LOUNGE && !IsVIPLoungeEventActive();
        // Looks at the flags as the last call left them, so it has to come before they are set
        // anew below.
        if (index == LOUNGE && animator->GetBool(isEnough ? NameHash("Locked") : NameHash("Unlock")))
            GSManager::Play(isEnough ? "Bonus_Features_Notice_Open" : "Bonus_Features_Notice_Lock");
        animator->SetBool("Locked", !isEnough || hasEnded);
        animator->SetBool("Unlock", isEnough && !hasEnded);
        item.Find("Text Activated").SetGlobalText("VIP_LOUNGE_ELIGIBLE_ITEM_ACTIVED");
        item.Find("Text Condition")
            .SetGlobalText(hasEnded   ? "VIP_LOUNGE_ELIGIBLE_EVENT_ENDED_LOCKED"
                           : row.isOn ? "VIP_LOUNGE_ELIGIBLE_ITEM_LOCKED"
                                      : "VIP_LOUJNGE_ELIGIBLE_ITEM_JOIN_CLUB",
                           row.minBet);
    }
};
DESCRIBE(EligibleBetVipPoint, EligibleBetItem)

// A gauge of how far the bet is above the lowest that earns depots.
class EligibleBetDepotGauge : public EligibleBetItem {
    OBJECT(EligibleBetDepotGauge)

    bool UpdateBet(int64_t total) override {
        if (!IsAvailableInternal()) return false;
        UpdateAll();  // it may still be shown when the bet falls too low
        return total >= GetThreshold() && !IsGameSpin();
    }

protected:
    bool IsAvailableInternal() const override {
        // Within a grace period it has to be a valid one; outside of it the first two conditions
        // are enough.
        return MayBuild() && IsVipLoungeEnabled() && (IsDorodOvuzuzValidGracePeriod() || !IsDorodOvuzuzIsGracePeriod());
    }
    int64_t GetThreshold() const override { return DEPOT_BET(); }
    void UpdateAll() override {
        const auto bets = GetBetList();
        const int count = static_cast<int>(bets.size());
        // Ends at the first bet above the threshold, or at the last bet if there is none. With
        // bets of 100, 200, 300, 400 and 500 and a threshold of 300, first is 3: a bet of 300
        // shows 0, 400 shows 1/2 and 500 a full gauge.
        int first = 0;
        while (first + 1 < count && bets[first] <= GetThreshold()) ++first;
        Find("Progress Bar")
            .SetFloat(static_cast<float>(std::max(0, GetBetIndex() - first + 1)) / std::max(1, count - first));
    }
};
DESCRIBE(EligibleBetDepotGauge, EligibleBetItem)

}

}
