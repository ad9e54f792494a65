/*
 * Follows which jackpots the total bet has opened. Init turns the jackpots' minimum bets into
 * steps, each with the index of the first bet that is high enough. UpdateBet then moves reached to
 * the last step that the bet covers and decides whether that is worth a note. UpdateAll names
 * either the jackpot just opened or the next one to aim for.
 */
#include "core/text/StringTableUtils.h"
#include "lobby/ingame/eligible/EligibleBetItem.h"
#include "state/games/Bets.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

// Tells which of the machine's jackpots a bet has opened, or opens next: at a step, and on leaving one.
class EligibleBetJackpot : public EligibleBetItem {
    OBJECT(EligibleBetJackpot)

    bool Init() override {
        const auto types = GetJackpotTypeList();
        const auto listed = GetJackpotMinBetList();
        if (types.IsNone() || listed.IsNone() || types.size() != listed.size()) return false;
        std::vector<int64_t> minBets(listed.begin(), listed.end());
        std::ranges::sort(minBets);
        const auto bets = GetBetList();
        for (size_t i = 0; i < minBets.size(); ++i) {
            // types[i] goes with the i-th lowest minimum. With bets of 100, 200, 500 and 1000 and
            // minimums of 100, 300, 300 and 5000, the first and the last are dropped and both of
            // 300 become steps at index 2.
            const auto bet = std::ranges::find_if(bets, [&](int64_t each) { return each >= minBets[i]; });
            // One that every bet or none can win needs no note.
            if (bet != bets.begin() && bet != bets.end())
                steps.push_back({types[i], static_cast<int>(bet - bets.begin())});
        }
        return true;
    }

    bool UpdateBet(int64_t total) override {
        const int before = std::exchange(reached, -1);
        while (reached + 1 < std::ssize(steps) && total >= GetTotalAt(reached + 1)) ++reached;
        // Stored before the check for a spin, so that the next change is compared with the bet
        // just before it.
        const int64_t totalBefore = std::exchange(prevTotalBet, total);
        if (IsGameSpin()) return false;
        if (reached != before) return true;
        if (reached < 0) return false;
        // With steps at 500 and 2000, going from 500 to 1000 leaves a step and is reported, from
        // 1000 to 1500 isn't, and from 1500 back to 500 lands on the step and is.
        return totalBefore < total ? !IsLast() && totalBefore == GetTotalAt(reached) : total == GetTotalAt(reached);
    }

protected:
    bool IsAvailableInternal() const override { return !steps.empty(); }
    int64_t GetThreshold() const override { return IsLast() ? -1 : GetTotalAt(reached + 1); }

    void UpdateAll() override {
        using StringTableUtils::GetGlobalText;
        if (IsLast() || (reached >= 0 && GetTotalBet() == GetTotalAt(reached)))
            return SetTexts(GetNameAt(reached), GetGlobalText("META_JACKPOT_ELIGIBLE_QUALIFIED"));
        // Of several steps at the same total the last is named, which is also where reached will
        // stop once the bet gets there.
        int next = reached + 1;
        while (next + 1 < std::ssize(steps) && GetTotalAt(next + 1) == GetTotalAt(next)) ++next;
        SetTexts(GetGlobalText("META_JACKPOT_ELIGIBLE_UNLOCK_RAISE"), GetNameAt(next));
    }

private:
    struct Step {
        ClientModels::JackpotType type;
        int betIndex;
    };

    // Also true without any steps, but then UpdateBet returns false, so UpdateAll isn't asked to
    // name step -1.
    bool IsLast() const { return reached + 1 == std::ssize(steps); }
    int64_t GetTotalAt(int step) const { return GetTotalBet(steps[step].betIndex); }
    std::string GetNameAt(int step) const {
        return StringTableUtils::GetGlobalText("META_JACKPOT_ELIGIBLE_UNLOCK_TITLE_" + Value(steps[step].type).Text());
    }

    std::vector<Step> steps;
    int reached = -1;
    int64_t prevTotalBet = 0;
};
DESCRIBE(EligibleBetJackpot, EligibleBetItem)

}

}
