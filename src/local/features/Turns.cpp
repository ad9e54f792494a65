/*
 * Gathers a bet and the wins that follow it into one turn, kept in the player's record so that it
 * outlasts the call. CountPlay adds to it and runs the onPlay rules; EndTurn empties it and runs
 * the onEnd rules with the totals. The client's report or the next bet ends it, whichever comes
 * first.
 */
#include "local/features/Turns.h"

#include <fmt/core.h>

#include "local/features/Inbox.h"
#include "wire/messages/Play.h"
#include "wire/messages/Session.h"

namespace Korvane::Local {

namespace {

struct Rule {
    void (*onPlay)(Call&);
    void (*onEnd)(Call&);
};

std::vector<Rule>& AllTurnRules() {
    static std::vector<Rule> rules;
    return rules;
}

int64_t& OpenTurn(Call& call, const char* what) { return call.player.Number(std::string("turn/") + what); }
int64_t TakeOpen(Call& call, const char* what) { return std::exchange(OpenTurn(call, what), 0); }

void ReportEnd(Call& call, const ReportTurnEndRequestV3&, ReportTurnEndResponseV3&) { EndTurn(call); }

void ReportDealEnd(Call& call, const VideoPokerReportDealEndRequestV3&, ReportDealEndResponseV3& answer) {
    // The turn ends first, so that the shares collected next already include what its rules did.
    // They are written for ReportTurnEndResponseV3, from which this answer borrows two fields.
    EndTurn(call);
    const auto end = Feature::Share(call, ReportTurnEndResponseV3());
    answer.metaGameInfo = end.metaGameInfo;
    answer.seasonPassUpdateInfo = end.seasonPassUpdateInfo;
}

std::string InThousands(int64_t number) {
    std::string text = std::to_string(number);
    // 1234567 gets commas at 4 and then at 1, which gives 1,234,567. Going from the back keeps the
    // places still to come valid.
    for (auto place = std::ssize(text) - 3; place > 0; place -= 3) text.insert(place, ",");
    return text;
}

// Who has closed the game in the middle of a turn learns what that has won. It ends as he leaves the room, which may
// still pay for it.
void TellOfLastTurn(Call& call, LoginResponse&) {
    int64_t& told = OpenTurn(call, "told");
    // If 500 was told at one login and the open turn has won 800 by the next, only 300 is told
    // then.
    const int64_t win = OpenTurn(call, "bet") == 0 ? 0 : OpenTurn(call, "win") - told;
    told += win;
    if (win == 0) return;
    AddToInbox(call, {.title = "Your last turn went on",
                      .message = fmt::format("It has won {} coins, and they are yours already.", InThousands(win)),
                      .type = InboxTypes::MESSAGE,
                      .rewardCauseType = RewardCauseType::GM_MESSAGE});
}

const Feature TURNS{
    {"/v3/report/turn_end", ReportEnd}, {"/v3/video_poker/report/deal_end", ReportDealEnd}, {TellOfLastTurn}};

}

TurnRule::TurnRule(void (*onPlay)(Call&), void (*onEnd)(Call&)) { AllTurnRules().push_back({onPlay, onEnd}); }

void CountPlay(Call& call) {
    if (call.turn.bet > 0) {
        EndTurn(call);
        OpenTurn(call, "game") = call.turn.gameId;
        OpenTurn(call, "bet") = call.turn.bet;
    }
    OpenTurn(call, "win") += call.turn.win;
    OpenTurn(call, "freeSpinSeries") += call.turn.freeSpinSeries;
    OpenTurn(call, "freeSpinWin") += call.turn.freeSpinWin;
    OpenTurn(call, "bonusWin") += call.turn.bonusWin;
    for (const Rule& rule : AllTurnRules())
        if (rule.onPlay) rule.onPlay(call);
}

void CountLateWin(Call& call, Call::Turn late) {
    if (late.win <= 0) return;
    late.gameId = static_cast<int>(OpenTurn(call, "game"));
    // Rules read call.turn, so the late win takes its place while they run.
    const Call::Turn turn = std::exchange(call.turn, late);
    CountPlay(call);
    call.turn = turn;
}

void EndTurn(Call& call) {
    // The game is read but not cleared, so a late win can still name it. The sums are cleared
    // before any rule runs, so a rule that ends the turn again finds no bet.
    const Call::Turn ended{.gameId = static_cast<int>(OpenTurn(call, "game")),
                           .bet = TakeOpen(call, "bet"),
                           .win = TakeOpen(call, "win"),
                           .levelBefore = call.player.me.level,
                           .freeSpinSeries = static_cast<int>(TakeOpen(call, "freeSpinSeries")),
                           .freeSpinWin = TakeOpen(call, "freeSpinWin"),
                           .bonusWin = TakeOpen(call, "bonusWin")};
    TakeOpen(call, "told");
    // Wins counted after the end have no bet beside them; they are cleared without an onEnd.
    if (ended.bet == 0) return;
    const Call::Turn turn = std::exchange(call.turn, ended);
    for (const Rule& rule : AllTurnRules())
        if (rule.onEnd) rule.onEnd(call);
    call.turn = turn;
}

}
