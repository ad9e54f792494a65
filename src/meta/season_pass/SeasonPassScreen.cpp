/*
 * Builds the two doors through which the season passes are entered. Both get their sign from one
 * template, which looks up the pass of its own type. The common pass opens a scene and asks the
 * server for the state of its event, while the constant one hands its caller and values on to a
 * challenge popup.
 */
#include "core/text/StringTableUtils.h"
#include "meta/challenges/Challenges.h"
#include "meta/season_pass/SeasonPass.h"
#include "net/KorvaneClientAPI.h"
#include "state/metagames/MetaGameUtils.h"
#include "views/metagames/MetaGameDoor.h"
#include "views/metagames/MetaGameScreen.h"
#include "wire/messages/Event.h"
#include "wire/messages/Season.h"

namespace Korvane {

namespace {

template <MetaGameType GAME>
MetaGameSign DescribePass() {
    const SeasonPass& pass = SeasonPass::Of(GAME);
    // Until the info is known, the gauge, badge and caption keep their defaults.
    if (!pass.IsKnown()) return {.end = EndOf(pass.GetEvent()), .lockedLevel = MetaGameUtils::GetLockedLevel()};
    const SeasonPassInfo info = pass.GetInfo();
    // At the last level one is taken off the count of fills: if 30 is the last, both 29 and 30
    // give 29, so reaching it doesn't count as another fill.
    return {.end = EndOf(pass.GetEvent()),
            .badge = info.unclaimedRewardCount,
            .gauge = info.GetFill(info.now),
            .fills = info.now.number - info.IsMaxLevel(),  // it stays full at the last one
            .fillKey = info.IsMaxLevel() ? "" : "EPIC_PASS_BUTTON_EXP_PERCENT_TEXT",
            .caption = info.IsMaxLevel() ? StringTableUtils::GetGlobalText("EPIC_PASS_BUTTON_EXP_MAX_TEXT") : "",
            .lockedLevel = MetaGameUtils::GetLockedLevel()};
}

const MetaGameDoor COMMON_PASS{
    MetaGameType::SEASON_PASS, {"mgepicpasscontents", "Vivo Dizu Scene"}, DescribePass<MetaGameType::SEASON_PASS>, [] {
        return Ask(KorvaneClientAPI::SeasonPassInfoRequest,
                   {.eventId = IdOf(SeasonPass::Of(MetaGameType::SEASON_PASS).GetEvent())},
                   {.showsLoading = false, .apply = VivoDizuUtils::UpdateSeasonPassInfo});
    }};
const MetaGameDoor CONSTANT_PASS{MetaGameType::SEASON_PASS_V2, DescribePass<MetaGameType::SEASON_PASS_V2>,
                                 [](SceneObject* caller, const PopupValues& values) {
                                     OpenChallengePopup(caller, Korvane::MetaChallengeType::EPIC_PASS, values);
                                 }};

}

}
