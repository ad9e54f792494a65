/*
 * Holds the popups that the arena and the raid share: one for lack of energy, one for the prizes
 * and one for the members' contributions. A single flag in their base class picks the look, and
 * through it the texts and the state, so the popups themselves never ask which competition they
 * serve. They fill themselves once in SetUp from the state of that moment and don't follow later
 * changes.
 */
#include "club/Club.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "meta/competitions/CompetitionScreen.h"
#include "state/Lists.h"
#include "views/icons/MetaIconUtils.h"

namespace Korvane {

using BlackboardQueryUtils::ReadValue;

// The base of those that the arena and the raid share.
class CompetitionPopup : public PopupView {
    OBJECT(CompetitionPopup)

    bool isRaid = false;

protected:
    const CompetitionLook& GetLook() const { return isRaid ? CompetitionLook::RAID : CompetitionLook::ARENA; }
    const Competition& State() const { return GetLook().state; }
};
DESCRIBE(CompetitionPopup, PopupView, FIELDS(isRaid))

// For who can't pay a spin. It is closed with what the player wants: to "spin" at a machine, or to "watch_ad".
class CompetitionEnergyPopup : public CompetitionPopup {
    OBJECT(CompetitionEnergyPopup)

protected:
    void SetUp() override {
        const CompetitionLook& look = GetLook();
        SetGlobalText("Text", look.Text("POPUP_OUT_ENERGY_TEXT"));
        SetGlobalText("Button Purchase/Text", look.Text("POPUP_OUT_ENERGY_SPIN_BUTTON_TEXT"));
        SetGlobalText("Button Ad/Text", look.Text("POPUP_OUT_ENERGY_AD_BUTTON_TEXT"), State().Get("energyForSpin"));
        SetGlobalText("Button Ad/Ad/Free Energy Text", look.Text("POPUP_OUT_ENERGY_AD_FREE_ENERGY_TEXT"),
                      State().Get("energyForSpin"));
        // Hidden unless the opener passes isFree as true.
        SetActive("Button Ad", Read<bool>("isFree", false));
        // The popup neither spins nor plays an ad itself; it hands the word to whoever opened it,
        // so both words must match what the opener expects.
        OnClick("Button Purchase", [this] { CloseWith("spin"); });
        OnClick("Button Ad", [this] { CloseWith("watch_ad"); });
    }
};
DESCRIBE(CompetitionEnergyPopup, CompetitionPopup)

// What the clubs get in the end, by their rank or by their percentile. The better one lights for the player's club.
class CompetitionRankingPopup : public CompetitionPopup {
    OBJECT(CompetitionRankingPopup)

protected:
    void SetUp() override {
        const int64_t rank = State().Get("clubRank"), percentile = State().Get("percentile");
        SetText("Text Club Rank", GetLook().TellClubRank());
        const auto byRank = State().GetPrizesByRank(), byPercentile = State().GetPrizesByPercentile();
        int rankTier = Competition::FindPrize(byRank, rank),
            percentileTier = Competition::FindPrize(byPercentile, percentile);
        // A missing tier counts as a prize of 0. The lesser side loses its light: with 300 by rank
        // and 200 by percentile, percentileTier becomes -1 and the rank's row lights. On a tie
        // rankTier is cleared, so the percentile's row lights. No row has index -1, so at most one
        // light is on in both columns together.
        const int64_t rankPrize = rankTier < 0 ? 0 : byRank[rankTier].second,
                      percentilePrize = percentileTier < 0 ? 0 : byPercentile[percentileTier].second;
        (percentilePrize < rankPrize ? percentileTier : rankTier) = -1;
        Fill("Ranks", "COMPETITION_RANKS", byRank, rankTier);
        Fill("Percentiles", "COMPETITION_PERCENTILES", byPercentile, percentileTier);
    }

private:
    // Each prize holds just the last place it covers, so the first is derived from the row before.
    // Lasts of 1, 3 and 10 give "1", "2 - 3" and "4 - 10", which needs the prizes in ascending
    // order.
    void Fill(const char* column, const char* text, const Competition::Prizes& prizes, int tier) const {
        int first = 1, index = 0;
        for (const Element& row : Find(column).GetChildren()) {
            // Rows beyond the prizes are hidden; prizes beyond the rows in the scene aren't shown.
            row.SetActive(index < std::ssize(prizes));
            if (index >= std::ssize(prizes)) continue;
            const auto& [last, prize] = prizes[index];
            row.Find("Text Place")
                .SetGlobalText(text, first == last ? std::to_string(last) : fmt::format("{} - {}", first, last));
            row.Find("Text Reward").SetGlobalText("COMPETITION_GEMS", prize);
            // The index moves on here, after its last use in the row; reading it further down
            // would give the next row's.
            row.Find("Light").SetActive(index++ == tier);
            first = last + 1;
        }
    }
};
DESCRIBE(CompetitionRankingPopup, CompetitionPopup)

// The members of the player's club by what they have done for it. The list beside it fills itself.
class CompetitionLeadersPopup : public CompetitionPopup {
    OBJECT(CompetitionLeadersPopup)

protected:
    void SetUp() override {
        Blackboard* const club = ReadValue<Ref<Blackboard>>(State().GetInfo(), "clubInfo");
        SetText("Text Name", AsLetters(ReadValue<std::string>(club, "name")));
        MetaIconUtils::MakeClubSymbolIconObject(ReadValue<std::string>(club, "symbol"),
                                                Find("Club Symbol Area").GetObject());
        // The points come from the standings, not from clubInfo. If the player's club isn't among
        // them, the text stays as the scene has it.
        for (Blackboard* const each : State().GetClubs())
            if (const auto place = State().DescribeClub(each); place.isMine)
                SetGlobalText("Text Point", GetLook().Text("POPUP_LEADERS_POINT_TEXT"), place.score);
    }
};
DESCRIBE(CompetitionLeadersPopup, CompetitionPopup)

}
