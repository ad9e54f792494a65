/*
 * Fills the popup with the club's place, points and gems, reports it, and only then sees to the
 * picture. The texts are written while "Contents" waits, and it is turned on once the picture has
 * come, has failed, or turns out not to exist. The same code serves both kinds of event: the two
 * fields choose the text and the value for the points, and "metaGameType" chooses the report.
 */
#include "analytics/AEUtils.h"
#include "club/leagues/LeagueViews.h"
#include "core/text/PlayerText.h"
#include "state/rules/ClubUtils.h"
#include "views/PopupView.h"

namespace Korvane {

// Where the club of its "clubInfo" has ended a boss raid or an arena, by its "rewardInfo". It shows together with the
// event's picture, if that can be had.
class PopupMetaGameEndNoticeMyController : public PopupView {
    OBJECT(PopupMetaGameEndNoticeMyController)

    std::string pointKey = "CLUB_ARENA_POPUP_END_NOTICE_MY_FINAL_POINT";
    // Put behind "rewardInfo/", so "point" reads "rewardInfo/point". It has to fit pointKey, which
    // words the same value.
    std::string pointName = "point";  // among the fields of the result

protected:
    void SetUp() override {
        // Without a result the popup closes before anything is read or reported.
        if (!Read<Ref<Blackboard>>("rewardInfo", nullptr)) return Close();
        const int rank = Read<int>("rewardInfo/rank");
        ShowClubSymbol(Find("Contents/Club Symbol Area"), Read<std::string>("clubInfo/symbol"));
        SetText("Contents/Text Club Name", AsLetters(Read<std::string>("clubInfo/name")));
        SetGlobalText("Contents/Text Final Point", pointKey, Read<int64_t>("rewardInfo/" + pointName));
        SetGlobalText("Contents/Text Reward", "CLUB_ARENA_POPUP_END_NOTICE_MY_REWARD", Read<int64_t>("rewardInfo/gem"));
        // The rank goes in twice, which makes the percentile the third value for the text.
        SetGlobalText("Contents/Text Final Rank", "CLUB_ARENA_POPUP_END_NOTICE_MY_RANK", rank, rank,
                      Read<int>("rewardInfo/percentile"));
        Report();
        LoadBackground();
    }

private:
    void LoadBackground() {
        const auto url = Read<std::string>("rewardInfo/backgroundImageUrl", "");
        // Each way out ends here, a failed picture too, so the popup can't stay on "Waiting" once
        // the request has ended.
        const auto show = [this](bool hasPicture) {
            SetActive("Waiting", false);
            SetActive("Base Image Area", hasPicture);
            SetActive("Contents", true);
        };
        if (url.empty()) return show(false);
        Find("Base Image Area").SetWebImage(url, Act<>([show] { show(true); }), Act<>([show] { show(false); }));
    }

    void Report() const {
        using Game = ClubUtils::ResultPopupMetaGameName;
        // These columns are common to both reports.
        Columns columns{{"type", "in_club"},
                        {"rank", int64_t{Read<int>("rewardInfo/rank")}},
                        {"percentile", Read<int>("rewardInfo/percentile")},
                        {"reward_type", "gem"},
                        {"amount_of_reward", Read<int64_t>("rewardInfo/gem")}};
        // An arena is done with the common columns. Any other game counts as a boss raid and adds
        // its total attack and theme, so a third kind would need a branch of its own.
        if (Read<Game>("metaGameType") == Game::CLUB_ARENA)
            return AEUtils::SendAE("client_club_arena_result_popup", columns);
        columns["club_boss_raiders_point"] = Read<int64_t>("rewardInfo/totalAttack");
        columns["theme_id"] = Read<int>("rewardInfo/themeId");
        AEUtils::SendAE("client_club_boss_raiders_result_popup", columns);
    }
};
DESCRIBE(PopupMetaGameEndNoticeMyController, PopupView, FIELDS(pointKey, pointName))

}
