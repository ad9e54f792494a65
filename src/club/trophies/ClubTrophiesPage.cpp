/*
 * Loads a club's trophy record, shows it on two tabs, pages back through older weeks and claims
 * rewards. Load replaces the record under TrophyRoom::RECORD on the page's board, and the other
 * methods read it from there through ReadRoom, so what they show depends on a finished Load. The
 * end of the list starts FetchOlderWeeks, which extends the same record, and Claim changes it and
 * has the list redrawn. The week last seen is kept on the device and compared with shared state
 * for the tab's badge.
 */
#include "app/popup/CommonPopups.h"
#include "app/requests/AskAsMember.h"
#include "club/leagues/LeagueViews.h"
#include "club/screen/ClubPage.h"
#include "club/trophies/TrophyPanels.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/files/PlayerPrefsUtils.h"
#include "engine/files/Preferences.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/social/Club.h"
#include "state/social/ClubTrophies.h"
#include "views/PopupView.h"
#include "views/rewards/RewardPopups.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"
#include "wire/messages/Reward.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::ClubTrophyCategory;

enum class TrophiesTabType { THIS_WEEK, BEST_TROPHIES };
ENUM_NAMES(TrophiesTabType, THIS_WEEK, BEST_TROPHIES)

// The trophies of the player's own club: this week's and those of the weeks before on one tab, the best on another. A
// club below the tier that wins any is told so in place of the first.
class ClubTrophiesPage : public ClubPage {
    OBJECT(ClubTrophiesPage)

    Routine Load(Ref<Blackboard> clubInfoResponse) override {
        // A fetch of older weeks still under way would otherwise add them to the new record.
        paging.Stop();
        SetActive("Contents Area", false);
        // The cells read the weeks by index, so the list is emptied before the record under it
        // changes.
        weekList->ResetItems(0);
        clubId = ReadValue<int64_t>(clubInfoResponse, "clubInfo/id");
        tier = ReadValue<int>(clubInfoResponse, "tierInfo/leagueTier", -1);
        const auto answer = co_await AskAboutClub(clubId, KorvaneClientAPI::RequestClubTrophyEnter, {},
                                                  {.unlisted = Unlisted::Tell, .showsLoading = false});
        if (!answer) co_return;
        // Replaces the whole record, along with the weeks that paging has added; FetchOlderWeeks
        // writes into the existing one instead.
        TrophyRoom::Fill(ClientAPI2Blackboard::ReplaceChild(&Board(), TrophyRoom::RECORD, *answer), *answer);
        InitTrophiesData();
        CheckFirstTrophies();
    }

    // With 11 stored and week 12 current there is news, until ShowWeeks stores 12. A device with
    // nothing stored counts as -1.
    bool HasNews() override { return Preferences::Current().GetInt(LAST_WEEK_SEEN, -1) < CURRENT_WEEK(); }

    void OnClickTrophiesTab(TrophiesTabType tab) {
        if (tab != currentTab) GSManager::Play("UI_Button_Tab");
        ShowTab(tab);
    }

    void PopupOpenTrophiesInformation(std::string buttonName) {
        SendAE("client_click_button", {{"button_name", buttonName}});
        MetaPopupUtils::OpenCommonInformationPopupCoroutine(
            sceneObject, {2, "Club Trophies Information Page {0:00}", "CLUB_TROPHIES_INFORMATION_TEXT_{0}"})
            .Start(this);
    }

protected:
    void SetUp() override {
        using enum TrophiesTabType;
        weekList = Find("Contents Area/Tab This Week/Week History Scroll View").Get<RecyclingList>();
        OnListEnd(*weekList, Act<>(&ClubTrophiesPage::AddToTrophyList));
        OnClick("Contents Area/Filter/Tab This Week", [this] { OnClickTrophiesTab(THIS_WEEK); });
        OnClick("Contents Area/Filter/Tab Best Trophies", [this] { OnClickTrophiesTab(BEST_TROPHIES); });
        OnClick("Contents Area/Button Information", [this] { PopupOpenTrophiesInformation("club_trophies_info"); });
        for (const TrophiesType type : TROPHIES_TYPES)
            FindBest(type).Find("Button See All").OnClick(Act<>([this, type] { OpenPopupAllTrophies(type); }));
        OnEvent("OnClickLeagueTrophiesReward", [this] { Claim(ClubTrophyCategory::LEAGUE); });
        OnEvent("OnClickChallengeTrophiesReward", [this] { Claim(ClubTrophyCategory::CHALLENGE); });
    }

private:
    static constexpr const char* LAST_WEEK_SEEN = "LAST_CLUB_TROPHIES_WEEK";
    // Shared state, not the page's own, so HasNews can compare before the page has loaded
    // anything.
    static constexpr StateValue<int> CURRENT_WEEK{"/clubTrophyCurrentWeek"};

    Ref<Blackboard> GetTrophyBlackboard() const { return Read<Ref<Blackboard>>(TrophyRoom::RECORD, nullptr); }
    template <class T = Ref<Blackboard>>
    T ReadRoom(std::string_view path) const {
        return ReadValue<T>(GetTrophyBlackboard(), path);
    }
    BlackboardList GetWeeks() const { return ReadRoom<BlackboardList>(TrophyRoom::WEEKS); }
    bool IsCurrentActiveTier() const { return tier >= GetClubTrophiesMinTier(); }
    // A club below the tier still gets the tabs if it has a history.
    bool HasTabs() const { return IsCurrentActiveTier() || ReadRoom<bool>("hasClubTrophyHistory"); }
    Element FindBest(TrophiesType type) const {
        return Find(fmt::format("Contents Area/Active Base/{} Area", GetTrophyElementName(type)));
    }

    void ShowTab(TrophiesTabType tab) {
        currentTab = tab;
        const bool isBest = tab == TrophiesTabType::BEST_TROPHIES;
        // Exactly one of the three areas is active. Below the tier but with a history, THIS_WEEK
        // gives the inactive base and BEST_TROPHIES the best ones; with no history both give the
        // inactive base, and InitTrophiesData hides the filter as well.
        const bool showsBest = isBest && HasTabs(), showsWeeks = !isBest && IsCurrentActiveTier();
        SetActive("Contents Area/Tab This Week", showsWeeks);
        SetActive("Contents Area/Active Base", showsBest);
        SetActive("Contents Area/Inactive Base", !showsWeeks && !showsBest);
    }

    void InitTrophiesData() {
        SetActive("Contents Area", true);
        SetActive("Contents Area/Filter", HasTabs());
        SetActive("Contents Area/Button Information", HasTabs());
        SetGlobalText("Contents Area/Inactive Base/Text Reach Rank", "CLUB_TROPHIES_REACH_TIER",
                      GetClubTrophiesMinTier());
        ShowTab(IsCurrentActiveTier() ? TrophiesTabType::THIS_WEEK : TrophiesTabType::BEST_TROPHIES);
        // Comes after ShowTab has set currentTab, so if the switch reports back,
        // OnClickTrophiesTab finds no change and plays no sound.
        Find(IsCurrentActiveTier() ? "Contents Area/Filter/Tab This Week" : "Contents Area/Filter/Tab Best Trophies")
            .SetBool(true);

        // Indexed by the value of TrophiesType, so the order has to match that enum.
        constexpr const char* BEST[] = {"bestLeagueTrophy", "bestChallengeCup", "bestVuzerOzuzeviTrophy"};
        for (const TrophiesType type : TROPHIES_TYPES)
            FindBest(type).Get<ClubTrophiesBestTrophyController>()->UpdateTrophies(
                ClubTrophySimpleInfo::Of(type, ReadRoom(BEST[static_cast<int>(type)])));
        // Without "thisWeekInfo" the list stays empty and the week isn't marked as seen.
        if (const auto thisWeek = ReadRoom("thisWeekInfo")) ShowWeeks(thisWeek);
    }

    void ShowWeeks(Blackboard* thisWeek) {
        Find("Contents Area/Tab This Week/This Week Area")
            .Get<ClubTrophiesThisWeekTopItemController>()
            ->UpdateTrophies(tier, ReadRoom<int>("todayDay"), thisWeek);
        // Takes the weeks afresh for each cell, so rows inserted later find what paging has
        // appended.
        weekList->SetItems<ClubTrophiesWeekHistoryCellController>(
            GetWeeks().size(), [this](auto& cell, int index) { cell.UpdateVariables(GetWeeks()[index]); });
        // State and device get the same week, so HasNews is false from here until the state moves
        // on to a later one.
        CURRENT_WEEK.Set(ReadValue<int>(thisWeek, "week"));
        Preferences::Current().SetInt(LAST_WEEK_SEEN, CURRENT_WEEK());
    }

    void CheckFirstTrophies() {
        constexpr const char* EXPLAINED = "CLUB_FIRST_TROPHY_INFO";
        if (PlayerPrefsUtils::IsFirstTime(EXPLAINED)) PopupOpenTrophiesInformation("club_trophies_info");
    }

    void AddToTrophyList() {
        // One fetch at a time, or two would ask for the same weeks. There has to be at least one
        // week, because FetchOlderWeeks takes the minimum, and std::ranges::min needs a range that
        // isn't empty.
        if (!paging.IsRunning() && ReadRoom<bool>("nextExists") && !GetWeeks().empty()) paging = FetchOlderWeeks();
    }

    Routine FetchOlderWeeks() {
        // The lowest week held is where the next request starts: with 12, 11 and 10 on the list,
        // lastSeenWeek is 10.
        const auto weekOf = [](Blackboard* trophy) { return ReadValue<int>(trophy, "week"); };
        const auto answer = co_await AskAboutClub(clubId, KorvaneClientAPI::RequestClubTrophyList,
                                                  {.lastSeenWeek = weekOf(std::ranges::min(GetWeeks(), {}, weekOf))},
                                                  {.unlisted = Unlisted::Tell, .showsLoading = false});
        if (!answer) co_return;
        ClientAPI2Blackboard::Serialize(GetTrophyBlackboard(), *answer);
        TrophyRoom::Append(GetTrophyBlackboard(), *answer);
        // Only the new tail is inserted: with 10 rows shown and 14 weeks held, 4 go in at index
        // 10, and the rows before them stay.
        const int shown = weekList->GetItemCount();
        weekList->InsertItems(shown, static_cast<int>(GetWeeks().size()) - shown);
    }

    Routine Claim(ClubTrophyCategory category) {
        // Holds on to the record from the moment of the tap, so the answer goes there even if Load
        // has put another in its place meanwhile.
        const auto claim = [category, room = GetTrophyBlackboard()](const auto& answer) {
            TrophyRoom::Claim(room, category, answer);
        };
        const auto answer = co_await AskAboutClub(clubId, KorvaneClientAPI::RequestClubTrophyRewardClaim,
                                                  {.trophyCategory = category}, {.apply = claim});
        if (!answer) co_return EventSender::SendGlobalMetaEvent({"OnRefreshClubInfo"});  // another week has begun
        GSManager::Play("UI_Gem_Pouring");
        weekList->Redraw();
        if (const Ref reward = ClientAPI2Blackboard::SerializeChild(&Board(), "rewardResult", answer->rewardResult))
            MetaCommonRewardUtils::OpenCommonRewardResultPopup(sceneObject, {reward}, false);
    }

    void OpenPopupAllTrophies(TrophiesType type) const {
        SendAE("client_click_button", {{"button_name", "club_trophies_all"}});
        OpenPopup("Popup Club All Trophies Scene",
                  {{"type", type}, {"clubId", clubId}, {"_biContextID", GetContextId()}});
    }

    int64_t clubId = 0;
    int tier = -1;
    TrophiesTabType currentTab = TrophiesTabType::THIS_WEEK;
    Ref<RecyclingList> weekList;
    SoleRoutine paging;
};
DESCRIBE(ClubTrophiesPage, ClubPage, OPERATIONS(OnClickTrophiesTab, PopupOpenTrophiesInformation))

}
