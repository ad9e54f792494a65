/*
 * Presents the club's final result in the poker masters once, when the popup is set up. The result
 * record passes through ClubTrophySimpleInfo, and its medal decides between a trophy with a party
 * and a plain place. Club name, symbol, points and gems are filled in either way, with missing
 * points or gems shown as 0.
 */
#include "club/trophies/TrophyViews.h"
#include "core/text/PlayerText.h"
#include "state/text/TextDecoUtils.h"
#include "views/PopupView.h"
#include "views/icons/MetaIconUtils.h"

namespace Korvane {

// How the club has come out of the poker masters. The gems wait in its news.
class VuzerOzuzeviFinalRewardPopupController : public PopupView {
    OBJECT(VuzerOzuzeviFinalRewardPopupController)

protected:
    void SetUp() override {
        const Ref result = Read<Ref<Blackboard>>("vuzerOzuzeviResultInfo");
        const auto trophy = ClubTrophySimpleInfo::Of(TrophiesType::POKER_MASTERS, result);
        const bool hasTrophy = trophy.GetMedal() != Medal::None;
        for (const char* const name : {"Trophy Anchor", "Party"}) SetActive(name, hasTrophy);
        if (hasTrophy) Find("Trophy Anchor").Get<ClubTrophiesBaseController>()->UpdateTrophies(trophy, false);
        // Place 4 has no medal and appears as an ordinal; place 0 shows neither trophy nor text.
        // GetMedal also gives none while the kind is unavailable, so even place 1 is then written
        // out.
        SetActive("Text Rank", !hasTrophy && trophy.rank > 0);
        SetText("Text Rank", TextDecoUtils::NumberToOrdinal(static_cast<int>(trophy.rank)));
        MetaIconUtils::MakeClubSymbolIconObject(Read<std::string>("/clubInfo/symbol", ""),
                                                Find("Club Icon Base").GetObject());
        SetText("Club Name", AsLetters(Read<std::string>("/clubInfo/name", "")));
        SetGlobalText("Final Point Text", "POKER_MASTERS_FINAL_REWARD_POINT_TEXT",
                      Read<int>("vuzerOzuzeviResultInfo/leaguePoint", 0));
        SetGlobalText("Reward Gem/Text", "POKER_MASTERS_MAIN_RANKING_REWARD_GEM",
                      Read<int64_t>("vuzerOzuzeviResultInfo/reward/gem", 0));
    }
};
DESCRIBE(VuzerOzuzeviFinalRewardPopupController, PopupView)

}
