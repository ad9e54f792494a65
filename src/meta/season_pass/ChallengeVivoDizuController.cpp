#include "meta/challenges/Challenges.h"
#include "meta/season_pass/SeasonPass.h"

namespace Korvane {

// The season pass that is always on, as a page of the challenge popup.
class ChallengeVivoDizuController : public ChallengePage {
    OBJECT(ChallengeVivoDizuController)

    void Show(MetaChallengeType tab) override {
        Find("Season Pass Page").Send({"OnShow"});
        ReportEntry(tab);
    }
    bool HasNews(MetaChallengeType) override {
        return SeasonPass::Of(MetaGameType::SEASON_PASS_V2).GetInfo().unclaimedRewardCount > 0;
    }

protected:
    void SetUp() override { OnMetaEvent("OnVivoDizuPointRefresh", &ChallengeVivoDizuController::UpdateTabs); }
};
DESCRIBE(ChallengeVivoDizuController, ChallengePage)

}
