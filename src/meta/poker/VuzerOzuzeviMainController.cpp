/*
 * Runs the event's main screen: a match page, a record page for a chosen day and a club ranking
 * page, with the way to the tables. SetUp wires the buttons, starts the countdown to the event's
 * end and draws the match page from the state Utils already holds. Later changes go through a
 * request, and a page is redrawn after its answer. Match data is read back from Utils::SetInfo(),
 * while a day's record is kept on this screen's own board. Since the event can run out during a
 * wait, the tab, day and table routines check for it afterwards and go through Leave.
 */
#include "app/objects/MetaObjectUtils.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "meta/poker/AskPoker.h"
#include "meta/poker/MatchViews.h"
#include "net/KorvaneClientAPI.h"
#include "social/Social.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/rules/TimeUtils.h"
#include "state/social/Club.h"
#include "views/effects/ScreenMusic.h"
#include "views/icons/ProfilePicture.h"
#include "views/list/RecyclingList.h"
#include "views/metagames/MetaGameScreen.h"
#include "views/timers/Countdown.h"
#include "wire/enums/Session.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace VuzerOzuzevi;
using ClientModels::VuzerOzuzeviCasinoKey;
using ClientModels::VuzerOzuzeviCasinoType;

// Today's match with the ways to its tables, the matches of each day, and how the clubs of the group stand.
class VuzerOzuzeviMainController : public MetaGameScreen {
    OBJECT(VuzerOzuzeviMainController)

    std::vector<Ref<Picture>> casinoImages;  // by their types, from the first one on
    std::vector<Ref<Picture>> titleImages;   // on the cups of the MEGA, GRAND and EPIC championships

protected:
    void SetUp() override {
        MetaGameScreen::SetUp();
        // Built here and not reset anywhere in the class, so it lasts as long as the controller
        // does.
        ownNews.emplace(ClientModels::PollType::POKER_MASTERS_END);
        OnClick("Button Question", &VuzerOzuzeviMainController::ShowInformation);
        OnClick("Tabs", [this] { SelectTab(Find("Tabs").GetInt()); });
        for (int table = 0; table < TABLE_COUNT; ++table) {
            const Element cell = MatchCell(table), record = RecordCell(table);
            // The table number is captured by value, so each button keeps its own after the loop
            // has moved on.
            cell.Find("Button Play").OnClick(Act<>([this, table] { EnterTable(table); }));
            for (const Element& each : {cell, record}) {
                each.Find("Text Title").SetText(Utils::GetCasinoName(CasinoOf(table)));
                each.Find("Image").SetSprite(GetCasinoImage(table));
            }
        }
        OnMetaEvent(ON_START_POINT_BOOSTER, [this] {
            ShowMatchPage();
            ChooseMusic();
        });
        OnMetaEvent(ON_UPDATE_TICKET_COUNT, &VuzerOzuzeviMainController::ShowTickets);
        // With no end time, given as 0, no countdown is started and so none calls EndEvent.
        if (const int64_t end = Utils::GetEventEndTimestamp())
            untilEnd.Start(*this, end, ShowTimeIn(Find("Event Timer"), "POKER_MASTERS_ENDS_IN"),
                           Act<>(&VuzerOzuzeviMainController::EndEvent));
        ShowTickets();
        ShowMatchPage();
        ShowRankingBadge();
        Greet();
    }

private:
    // The order must match PAGES and the numbers that "Tabs" gives, because SelectTab compares a
    // page's index with the tab directly.
    enum Tab { MATCH, RECORD, RANKING };
    static constexpr const char* PAGES[] = {"Contents Match", "Contents Record", "Contents Ranking"};

    // Tables count from 0 in the code and from 1 in the scene and on the board: table 0 is "Casino
    // Cell 01" and reads casino_1Type.
    Element MatchCell(int table) const { return Find(fmt::format("Contents Match/Casino Cell {:02}", table + 1)); }
    Element RecordCell(int table) const { return Find(fmt::format("Contents Record/Record Cell {:02}", table + 1)); }
    VuzerOzuzeviCasinoType CasinoOf(int table) const {
        return Read<VuzerOzuzeviCasinoType>(fmt::format("casino_{}Type", table + 1));
    }
    Picture* GetCasinoImage(int table) const {
        // Type 1 takes image 0. A type of 0 wraps round to the largest size_t, so the one bound
        // check below turns away both that and types beyond the list, and the caller gets null.
        const auto index = static_cast<size_t>(CasinoOf(table)) - 1;
        return index < casinoImages.size() ? casinoImages[index].Get() : nullptr;
    }

    // The tables have their own, and another one for the last part of a match.
    void ChooseMusic() const {
        // Works from isAtTable and the booster state, so it has to be called after either of them
        // changes. The booster matters only at a table.
        Find("Music").Get<ScreenMusic>()->Change(!isAtTable ? "Meta_VuzerOzuzevi_Main_BGM"
                                                 : Utils::IsPointBoosterEventEnabled()
                                                     ? "Meta_VuzerOzuzevi_InGame_Booster_BGM"
                                                     : "Meta_VuzerOzuzevi_InGame_BGM");
    }

    void ShowTickets() const { SetNumber("My Chips/Text", Utils::OwnTicketCount()); }

    // Each page is asked for anew. One that doesn't come leaves the player where he is.
    Routine SelectTab(int tab) {
        if (tab == currentTab) co_return;
        // currentTab stays as it was until the page has loaded, so that a failed request can set
        // the tabs back to it.
        const bool isLoaded = tab == MATCH ? co_await LoadMatch() : tab == RECORD
        ? co_await LoadRecord(Match::Of(Utils::SetInfo()).day) : co_await LoadRanking();
        if (!Utils::IsEventAvailable()) co_return Leave();
        if (!isLoaded) co_return Find("Tabs").SetInt(currentTab);
        currentTab = tab;
        for (int page = 0; page < std::ssize(PAGES); ++page) SetActive(PAGES[page], page == tab);
    }

    auto AskForRecord(int day, Callback<void(const ClientModels::VuzerOzuzeviRecordResponse&)> apply) const {
        // LoadMatch passes Utils::TakeMatch to take in the answer. LoadRecord passes no callback
        // and stores the answer itself, so looking at an earlier day doesn't go through TakeMatch.
        return AskPoker(KorvaneClientAPI::RequestVuzerOzuzeviRecord, {.eventId = Utils::EventID(), .day = day}, apply);
    }

    // Between two match days the last one stays, with the time until the next.
    Task<bool> LoadMatch() {
        // Without a current match there is nothing to ask for. Drawing what is already held counts
        // as success, so SelectTab can still change to this page.
        if (Utils::GetMatchEndTimestamp() == 0) {
            ShowMatchPage();
            co_return true;
        }
        const auto answer = co_await AskForRecord(Utils::CurrnetMatchDayBySchedule(), Utils::TakeMatch);
        // Drawn even when the request failed, because the booster signs and the timer depend on
        // the clock and not just on the answer.
        ShowMatchPage();
        co_return bool(answer);
    }

    void ShowMatchPage() {
        const Match match = Match::Of(Utils::SetInfo());
        const bool isBoosted = Utils::IsPointBoosterEventEnabled();
        ShowMatch(Find("Contents Match/Match Info"), match);
        SetActive("Contents Match/2X Chips Tag Area", isBoosted);
        for (int table = 0; table < TABLE_COUNT; ++table) {
            ShowPoints(MatchCell(table), match, table);
            MatchCell(table)
                .Find("Button Play/Text")
                .SetGlobalText(isBoosted ? "POKER_MASTERS_PLAY_2X" : "BUTTON_PLAY");
        }
        const int64_t end = Utils::GetMatchEndTimestamp(match.day);
        // If the match ends at 1000, then at 900 the timer counts to 1000 as the end. At exactly
        // 1000 the match is over, and the timer counts to the next start instead, say 1600. A
        // strict comparison would pick 1000 again at that moment.
        const bool isOver = TimeUtils::GetTimeStamp() >= end;
        const int64_t next = isOver ? Utils::GetNextMatchStartTimestamp() : end;
        // No later match is left, so a fixed text takes the place of the countdown.
        if (next == 0) return SetGlobalText("Contents Match/Text Timer", "POKER_MASTERS_MATCH_OVER");
        untilNextMatch.Start(*this, next,
                             ShowTimeIn(Find("Contents Match/Text Timer"),
                                        isOver ? "POKER_MASTERS_MATCH_BEGINS_IN" : "POKER_MASTERS_MATCH_ENDS_IN"),
                             Act<>(&VuzerOzuzeviMainController::FollowMatch));
    }

    // One has ended, or the next one has begun. The records that show tell of it too.
    Routine FollowMatch() {
        // At the end of the whole event the other countdown takes over with EndEvent, so nothing
        // is asked for here.
        if (TimeUtils::GetTimeStamp() >= Utils::GetEventEndTimestamp()) co_return;
        co_await LoadMatch();
        // Reloads the day on view, which needn't be today's.
        if (currentTab == RECORD) co_await LoadRecord(recordDay);
    }

    Task<bool> LoadRecord(int day) {
        const auto answer = co_await AskForRecord(day, {});
        // Returning before anything is touched keeps the earlier record on screen and recordDay in
        // step with it.
        if (!answer) co_return false;
        recordDay = day;
        // Must come before the read below, which takes the match from this new "record" child.
        ClientAPI2Blackboard::ReplaceChild(&Board(), "record", *answer);
        const Match match = Match::Of(Read<Ref<Blackboard>>("record/setInfo", nullptr));
        ShowMatch(Find("Contents Record/Match Info"), match);
        for (int table = 0; table < TABLE_COUNT; ++table) ShowRecordCell(RecordCell(table), match, table);
        ShowDays(day);
        co_return true;
    }

    static void ShowRecordCell(const Element& cell, const Match& match, int table) {
        ShowPoints(cell, match, table);
        const int64_t mine = match.mine.points[table], theirs = match.theirs.points[table];
        // Until the match is over, none of the three signs shows. Afterwards exactly one does:
        // 1200 against 900 is a win, and 0 against 0 is a draw.
        const bool isOver = TimeUtils::GetTimeStamp() >= Utils::GetMatchEndTimestamp(match.day);
        cell.Find("Win").SetActive(isOver && mine > theirs);
        cell.Find("Lose").SetActive(isOver && mine < theirs);
        cell.Find("Draw").SetActive(isOver && mine == theirs);
        const auto& best = match.bestPlayers[table];
        for (int place = 0; place < 3; ++place) {
            // These cells count from 0, unlike the table cells. With two best players, cells 0 and
            // 1 are filled and cell 2 is hidden.
            const Element picture = cell.Find(fmt::format("MVP Cell {}", place));
            picture.SetActive(place < std::ssize(best));
            if (place < std::ssize(best)) picture.Get<ProfilePicture>()->Show(best[place]);
        }
    }

    // Those to come can't be chosen.
    void ShowDays(int chosen) {
        const int today = Match::Of(Utils::SetInfo()).day;
        const Ref days = Find("Contents Record/Days").Get<RecyclingList>();
        // Days count from 0, so day 0 is labelled 1. The row callback holds copies of chosen and
        // today, and so doesn't depend on this call still running.
        days->SetItems(Utils::GetTotalMatchCount(), [this, chosen, today](SceneObject& row, int day) {
            const Element tab = Element::Of(&row);
            tab.Find("Text Day").SetGlobalText("POKER_MASTERS_MAIN_RECORD_DAY", day + 1);
            tab.Find("On").SetActive(day == chosen);
            tab.SetBool(day <= today);
            tab.OnClick(Act<>([this, day] { SelectDay(day); }));
        });
        days->ScrollTo(chosen, 0.5f, 0.5f);
    }
    Routine SelectDay(int day) {
        // The result isn't needed: after a failure the earlier day simply stays on view.
        co_await LoadRecord(day);
        if (!Utils::IsEventAvailable()) Leave();
    }

    // On the first day nobody has any points yet, so it only tells what there is to win.
    Task<bool> LoadRanking() {
        const auto answer = co_await AskPoker(KorvaneClientAPI::RequestVuzerOzuzeviRanking, {}, {});
        if (!answer) co_return false;
        const int tier = Read<int>("tier");
        SetGlobalText("Contents Ranking/Text Title", "POKER_MASTERS_MAIN_RANKING_CHAMPIONSHIP", tier);
        for (const char* const cup : {"Cup Left", "Cup Right"}) Adorn(Find("Contents Ranking").Find(cup), tier);
        const auto clubs = answer->rankList;
        const auto rewards = Read<BlackboardList>("rewardList");
        // Day 0 is the first, so the standings are shown from day 1 on.
        const bool hasBegun = Utils::CurrnetMatchDayBySchedule() > 0;
        // Captures by value, because rows may be drawn after this coroutine has finished and its
        // locals are gone.
        const auto showRank = [=, this](SceneObject& object, int index) {
            const Element row = Element::Of(&object);
            ShowRank(row, clubs[index], index, ReadValue<int64_t>(ItemAt(rewards, index), "reward/gem"), hasBegun);
            if (index < 3) Adorn(row.Find(fmt::format("Trophy {}", index + 1)), tier);
        };
        Find("Contents Ranking/List").Get<RecyclingList>()->SetItems(clubs.size(), showRank);
        // The time must be stored before the badge is worked out from it. A failed request returns
        // earlier and leaves the badge alone.
        PlayerPrefsUtils::SetInt64(RANKING_SEEN, TimeUtils::GetTimeStamp());
        ShowRankingBadge();
        co_return true;
    }

    static void ShowRank(const Element& row, const ClientModels::VuzerOzuzeviLeaguePoint& club, int index, int64_t gems,
                         bool hasBegun) {
        // Before the standings count, the own club's mark, the names and the points are held back,
        // but places and prizes still show.
        row.Find("Base Mine").SetActive(hasBegun && club.clubId == GetMyClubId());
        row.Find("Text Rank").SetText(std::to_string(index + 1));
        // Sets all three trophies each time, so a row used again for another place doesn't keep
        // its old one. Index 1 shows "Trophy 2" alone.
        for (int medal = 0; medal < 3; ++medal) row.Find(fmt::format("Trophy {}", medal + 1)).SetActive(index == medal);
        row.Find("Text Name").SetText(hasBegun && club.clubInfo ? AsLetters(club.clubInfo->name) : "");
        if (hasBegun) row.Find("Text CTP").SetGlobalText("POKER_MASTERS_LEAGUE_POINTS", club.leaguePoint);
        else row.Find("Text CTP").SetGlobalText("POKER_MASTERS_RANKING_BLANK");
        row.Find("Text Gem").SetGlobalText("POKER_MASTERS_MAIN_RANKING_REWARD_GEM", gems);
    }

    // The higher the championship, the richer its cups.
    void Adorn(const Element& cup, int tier) const {
        // The order must match titleImages: "Grand" gives place 1 and so the second image. An
        // unknown name gives 3, one past the end, and the ornament is hidden unless an image
        // exists there.
        static constexpr std::string_view CLASSES[] = {"Mega", "Grand", "Epic"};
        const auto found = std::ranges::find(CLASSES, GetTierGroupName(tier));
        const auto place = static_cast<size_t>(found - CLASSES);
        cup.Find("Ornament").SetActive(place < titleImages.size());
        if (place < titleImages.size()) cup.Find("Ornament").SetSprite(titleImages[place]);
    }

    // Since the match began, the ranking has changed.
    void ShowRankingBadge() const {
        SetActive("Tabs/Tab Ranking/Badge",
                  PlayerPrefsUtils::GetInt64(RANKING_SEEN, 0) < Utils::GetMatchStartTimestamp());
    }

    Routine EnterTable(int table) {
        // Casino keys count from 1, so table 0 sends key 1.
        const auto key = static_cast<VuzerOzuzeviCasinoKey>(table + 1);
        const auto answer =
            co_await AskPoker(KorvaneClientAPI::RequestVuzerOzuzeviEnterCasino, {.casinoKey = key}, Utils::TakeTable);
        // Checked before the answer, so that an event that is over leads out of the screen whether
        // or not the request succeeded.
        if (!Utils::IsEventAvailable()) co_return Leave();
        if (!answer) co_return;
        // The server's day may end a moment after the client's.
        if (Match::Of(Utils::SetInfo()).day < Utils::CurrnetMatchDayBySchedule()) {
            co_await ShowMessage(StringTableUtils::GetGlobalText("POKER_MASTERS_WAIT_NEXT_MATCH_TEXT"));
            co_return;
        }
        const Ref scene = MetaPopupUtils::LoadPopup({CONTENTS_BUNDLE_NAME, "Vuzer Ozuzevi In Game Scene"});
        if (!scene) co_return;
        Blackboard& board = *Blackboard::Of(*scene);
        // The board is filled between loading and opening, so the table's data is there when the
        // scene opens. The single values come after the answer and so have the last word on their
        // keys.
        ClientAPI2Blackboard::Serialize(&board, *answer);
        board.SetValue("casinoKey", key);
        board.SetValue("casinoType", CasinoOf(table));
        board.SetValue("_biContextID", GetContextId());
        MetaObjectUtils::SetCalleeCaller(*scene, sceneObject);
        MetaPopupUtils::OpenPopup(scene);
        isAtTable = true;
        ChooseMusic();
        // Waits here for as long as the table is open, so much may have changed by the next line,
        // even this screen's own state.
        const Value leaves = co_await AnswerOf(scene);
        isAtTable = false;
        ChooseMusic();
        if (IsEnding()) co_return;
        if (!Utils::IsEventAvailable()) co_return Leave();
        // Any value from the table means that this screen should close as well. None means the
        // player is back among the tables, and tickets and match are brought up to date.
        if (!leaves.IsNone()) co_return Close();
        ShowTickets();
        co_await LoadMatch();
    }

    // The first visit begins with the rules.
    Routine Greet() {
        constexpr const char* IS_FIRST = "POKER_MASTERS_IS_FIRST_ENTER";
        if (PlayerPrefsUtils::IsFirstTime(IS_FIRST, 1)) co_await ShowInformation();
    }
    // The inner wait opens the rules and the outer one waits for their answer.
    Routine ShowInformation() { co_await AnswerOf(co_await OpenRules(sceneObject)); }

    void EndEvent() {
        // The end time is read afresh. If it now lies ahead, for instance because it has moved
        // since SetUp started the countdown, the state isn't marked as ended, but this screen
        // still ends with the message.
        const bool hasNext = TimeUtils::GetTimeStamp() < Utils::GetEventEndTimestamp();
        if (!hasNext) Utils::SetEventStateEnded();
        End(StringTableUtils::GetGlobalText("POKER_MASTERS_EVENT_ENDED_TEXT"));
    }
    // Who has lost his club has been told of that.
    void Leave() {
        // An event that is still active closes the screen without the message about its end;
        // otherwise EndEvent gives it.
        if (Utils::IsEventActived()) Close();
        else EndEvent();
    }

    // Written by LoadRanking and read by ShowRankingBadge.
    static constexpr const char* RANKING_SEEN = "PLAYER_PREFS_LAST_RANKING_CHECKED_TIMESTAMP";

    int currentTab = MATCH, recordDay = 0;
    bool isAtTable = false;
    std::optional<KudoSilence> ownNews;
    // The first is started once in SetUp, the second by each ShowMatchPage that finds a time to
    // count to.
    Countdown untilEnd, untilNextMatch;
};
DESCRIBE(VuzerOzuzeviMainController, MetaGameScreen, FIELDS(casinoImages, titleImages))

}
