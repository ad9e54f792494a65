/*
 * Fills three pages about the tournament, of which one at a time is visible. Opening shows a
 * loading page and asks the server. The answer is stored on the main blackboard, from where the
 * rules and prizes are drawn, and then the last chosen tab appears. The best three come from the
 * room's own tournament instead, or during a turn from a copy made when the turn began. The owner
 * therefore has to report the beginning and end of each turn through OnSpinEvent.
 */
#include "lobby/ingame/tournament/IngameTournamentInfoController.h"

#include <fmt/core.h>

#include "analytics/AEUtils.h"
#include "app/errors/GlobalErrorHandler.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "core/text/TextsFrom.h"
#include "net/KorvaneClientAPI.h"
#include "state/games/Bets.h"
#include "views/Profiles.h"
#include "views/icons/ProfilePicture.h"
#include "wire/messages/Play.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using InfoTab = IngameTournamentInfoController;

namespace {

// The values from 0 on are also the numbers of the Tabs control and the indices of NAMES in
// OnSelectTab, so all three must keep the same order. Loading lies outside at -1, as it can't be
// chosen.
enum TournamentPage { LOADING_PAGE = -1, RULES_PAGE, PRIZES_PAGE, TOP_PAGE };
constexpr int TOP_CELLS = 3, ROUND_CELLS = 10;
constexpr StateValue<BlackboardList> PRIZE_LIST{"/responseTournamentInfo/prizeList"};

int lastSelectTab = RULES_PAGE;  // in whatever room

// Both ends of a range count: a prize from rank 2 to 5 holds for 2, 3, 4 and 5. The first range
// that fits wins, and a rank outside all of them gets 0.
int64_t GetRankToPrize(int rank) {
    for (Blackboard* const prize : PRIZE_LIST())
        if (ReadValue<int>(prize, "fromRank") <= rank && rank <= ReadValue<int>(prize, "toRank"))
            return ReadValue<int64_t>(prize, "actualPrize");
    return 0;
}

}

void InfoTab::ReportClick(std::string type) { AEUtils::SendAE("client_click_tournament_ui", {{"type", type}}); }

void InfoTab::SetUp() {
    const StringTableUtils::TextsFrom texts(tableType);
    SetGlobalText("Top 3/Refresh Button/Text", "TOURNAMENT_TOP_USER_REFRESH_BUTTON_TEXT");
    OnClick("Top 3/Refresh Button", &InfoTab::OnUpdateTournamentInfo);
    // Puts the control on the tab chosen last, even if that was in another room, so that it agrees
    // with the page OnSetActive will show.
    Find("Tabs").SetInt(lastSelectTab);
    OnClick("Tabs", &InfoTab::OnSelectTab);
    // Each handler keeps its own copy of rank. A reference to the loop variable would no longer be
    // valid at the click.
    for (int rank = 1; rank <= TOP_CELLS; ++rank)
        OnClick(fmt::format("Top 3/Cell {}/Button Profile", rank), [this, rank] { OpenProfileOf(rank); });
}

void InfoTab::OnSetActive(bool active) {
    isActive = active;
    // Each opening waits for its own answer. Until then OnSelectTab only notes the choice, so the
    // pages of an earlier answer don't come up in place of the loading page.
    isReady = false;
    GetAnimator()->SetBool("Active", active);
    GetAnimator()->SetBool("TabContentsOpen", active);
    if (!active) return;
    UpdateTab(LOADING_PAGE);
    using Answer = const ClientModels::TournamentInfoResponse&;
    const auto show = [this](Answer answer) {
        // Stored before the check below, because the drawing methods take nothing from the answer
        // itself but read this blackboard. It is stored even if the pages have been closed
        // meanwhile.
        ClientAPI2Blackboard::Serialize(
            BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "responseTournamentInfo"), answer.info);
        // The player may have closed the pages while the request was under way. Drawing then waits
        // for the next opening, which asks anew.
        if (!isActive) return;
        UpdateInfos();
        UpdateAllPrizes();
        // Has to follow the storing of the answer, since the prizes of the best three are looked
        // up in its prize list.
        OnUpdateTournamentInfo();
        // Takes the tab as it is now, which may have been changed while loading.
        UpdateTab(lastSelectTab);
        isReady = true;
    };
    Ask(KorvaneClientAPI::TournamentInfo, {}, {.showsLoading = false, .apply = Act<Answer>(show)}).Start();
}

void InfoTab::OnSelectTab() {
    static constexpr const char* NAMES[] = {"info", "prize", "top3"};
    // The clamp keeps the number within the three pages, and so within NAMES, whatever the control
    // returns.
    lastSelectTab = std::clamp<int>(Find("Tabs").GetInt(), RULES_PAGE, TOP_PAGE);
    ReportClick(NAMES[lastSelectTab]);
    // While the answer is missing, the loading page stays. The choice isn't lost, as the answer
    // shows lastSelectTab.
    if (isReady) UpdateTab(lastSelectTab);
}

// Sets every part at each call, so the page before needn't be known. The bottom info belongs to
// the rules and the prizes only.
void InfoTab::UpdateTab(int page) const {
    SetActive("Bottom Info", page == RULES_PAGE || page == PRIZES_PAGE);
    SetActive("Info", page == RULES_PAGE);
    SetActive("Prizes", page == PRIZES_PAGE);
    SetActive("Top 3", page == TOP_PAGE);
    SetActive("Loading", page == LOADING_PAGE);
}

void InfoTab::UpdateInfos() const {
    const StringTableUtils::TextsFrom texts(tableType);
    const auto info = Read<Ref<Blackboard>>("/responseTournamentInfo");
    SetGlobalText("Info/Current Round Info/Text Round", "TOURNAMENT_INFO_ROUND_TEXT",
                  ReadValue<int>(info, "serialWinCount") + 1);
    SetGlobalText("Info/Current Round Info/Text Prize", "TOURNAMENT_INFO_MULTIPLIER_TEXT",
                  ReadValue<double>(info, "serialWinBonus"));
    SetGlobalText("Info/Top Text", "TOURNAMENT_INFO_DESCRIPTION_TEXT", ReadValue<int>(info, "maxRankToAdvance"));
    const auto multipliers = ReadValue<List<double>>(info, "serialWinBonusList");
    const int count = static_cast<int>(multipliers.size());
    // With 5 multipliers, cells 1 to 5 are shown, cell 5 reads as round 5 with a plus, and cells 6
    // to 10 are hidden.
    for (int round = 1; round <= ROUND_CELLS; ++round) {
        const Element cell = Optional(fmt::format("Info/Round Info Anchor/Cell {}", round));
        cell.SetActive(round <= count);
        // Also guards the index below, which would reach past the end of the list for these
        // rounds.
        if (round > count) continue;
        // The last one holds for all later rounds.
        cell.Find("Text Round")
            .SetText(StringTableUtils::GetGlobalText("TOURNAMENT_INFO_CELL_ROUND_TEXT", {round}) +
                     (round == count ? "+" : ""));
        cell.Find("Text Multiplier").SetGlobalText("TOURNAMENT_INFO_CELL_MULTIPLIER_TEXT", multipliers[round - 1]);
    }
}

void InfoTab::UpdateAllPrizes() const {
    const StringTableUtils::TextsFrom texts(tableType);
    for (int number = 0; Blackboard* const prize : PRIZE_LIST()) {
        const int from = ReadValue<int>(prize, "fromRank"), to = ReadValue<int>(prize, "toRank");
        // number is raised here and reused for the second text, so this statement has to stay
        // first. The cells count from 1, in the order of the list.
        Optional(fmt::format("Prizes/Cell {} Text Rank", ++number))
            .SetGlobalText(from == to ? "TOURNAMENT_PRIZE_RANK_SINGLE" : "TOURNAMENT_PRIZE_RANK_DOUBLE", from, to);
        Optional(fmt::format("Prizes/Cell {} Text Prizes", number))
            .SetGlobalText("TOURNAMENT_PRIZE_RANK_PRIZE", ReadValue<int64_t>(prize, "actualPrize"));
    }
}

// Draws places 1 to 3, filled or not. An empty place gets a dash for a name, the empty texts for
// score and prize, and no profile button.
void InfoTab::OnUpdateTournamentInfo() {
    if (!isActive) return;
    const StringTableUtils::TextsFrom texts(tableType);
    // During a turn the copy is read, so that opening the pages or pressing refresh doesn't give
    // the result away. If there was no list when the turn began, the places stay empty.
    const auto best = Read<BlackboardList>(isInTurn ? TOLD : "./tournamentInfo/topRankList", {});
    for (int rank = 1; rank <= TOP_CELLS; ++rank) {
        const Element cell = Find(fmt::format("Top 3/Cell {}", rank));
        Blackboard* const entry = ItemAt(best, rank - 1);
        Blackboard* const profile = ReadValue<Ref<Blackboard>>(entry, "profile");
        cell.Find("Profile Area/Profile").Get<ProfilePicture>()->Show(profile);
        // Kept on the cell for OpenProfileOf, which is called only at a click.
        cell.SetValue("userID", ReadValue<std::string>(profile, "userId"));
        cell.Find("Button Profile").SetActive(entry);
        cell.Find("Text Name")
            .SetGlobalText("TOURNAMENT_TOP_USER_NAME_TEXT", AsLetters(ReadValue<std::string>(profile, "name", "-")));
        cell.Find("Text Score")
            .SetGlobalText(entry ? "TOURNAMENT_TOP_USER_SCORE_TEXT" : "TOURNAMENT_TOP_USER_SCORE_EMPTY_TEXT",
                           ReadValue<int64_t>(entry, "score"));
        cell.Find("Text Prize")
            .SetGlobalText(entry ? "TOURNAMENT_TOP_USER_PRIZE_TEXT" : "TOURNAMENT_TOP_USER_PRIZE_EMPTY_TEXT",
                           GetRankToPrize(rank));
    }
}

// Takes the user from the cell and not from the present ranking. That way the profile is that of
// the player shown there, even if the ranking has changed since it was drawn.
void InfoTab::OpenProfileOf(int rank) const {
    const Ref cell = Blackboard::Of(*Find(fmt::format("Top 3/Cell {}", rank)).GetObject());
    OpenProfile(ReadValue<std::string>(cell, "userID"), sceneObject, "tournament");
}

void InfoTab::OnSpinEvent(bool isSpinning) {
    isInTurn = isSpinning;
    // The old copy goes at the beginning of a turn as well as at its end, so a turn never shows
    // the ranking of the one before. This doesn't redraw anything; the next OnUpdateTournamentInfo
    // does.
    BlackboardUtils::DestroyBlackboardList(&Board(), TOLD);
    const Variable* const best =
        isSpinning ? BlackboardUtils::FindVariable(nullptr, "./tournamentInfo/topRankList") : nullptr;
    // A true copy is needed, as the room's own list may change while the turn is still playing.
    if (best) BlackboardUtils::CopyVariable(*best, &Board(), TOLD);
}

DESCRIBE(IngameTournamentInfoController, View, FIELDS(tableType),
         OPERATIONS(OnInitTournament, OnSetActive, OnUpdateTournamentInfo, OnSelectTab, OnSpinEvent))

}
