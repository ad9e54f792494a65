#pragma once

#include "club/screen/ClubPage.h"
#include "state/metagames/MetaGames.h"
#include "state/social/ClubFigures.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// One club on its pages: the player's own, or with "isPopup" any that he visits. Who makes it writes "clubID" into its
// blackboard. That is also where the pages find "clubInfoResponse", and the club's record as "clubInfo".
class ClubContentsController : public View {
    OBJECT(ClubContentsController)

    // Reads the club anew, and then the page that shows.
    Routine Refresh();
    void OnRefreshClubInfo(float delay) { RefreshAfter(delay); }
    // Shows what "clubInfoResponse" holds now.
    void OnUpdateClubInfo();

    Routine ShowPage(BottomState state);
    BottomState GetBottomState() const { return Read<BottomState>("bottomState", BottomState::NONE); }
    void SetBottomState(BottomState state) { Write("bottomState", state); }
    void SetPageObjActivate();
    // While it is, nothing on the screen can be pressed.
    void SetPageObjLoading(bool isLoading) { SetActive("Loading", isLoading); }
    void UpdateBottomTab();
    void CheckActiveInfoTab();
    // Enters the club's boss raid or arena. False when none is on.
    bool EnterMetaGame();
    void OnTabMetaGame();

    int64_t GetClubId() const { return Read<int64_t>("clubID"); }
    const ClubFigures& GetFigures() const { return figures; }
    bool IsMyClub() const { return figures.isMine; }
    bool IsPopup() const { return Read<bool>("isPopup", false); }
    ClientModels::ClubAuthority GetAuthority() const { return figures.authority; }
    // A record of the server's answer: "leaderPushInfo". Null where it has none.
    Ref<Blackboard> GetInfo(std::string_view path = "") const;

    // The leader may call the members from a certain level on, and then once in a while.
    bool LeaderPushExist() const { return Read<bool>("clubInfoResponse/leaderPushInfo/exist", false); }
    bool LeaderPushAvailable() const { return Read<bool>("clubInfoResponse/leaderPushInfo/available", false); }
    void UpdateLeaderPushState();
    Routine OpenLeaderPushPopupCoroutine();

    // What has happened since the last visit, one popup after the other.
    Routine OpenClubEntryPopupsCoroutine();
    void BIClientClickButton(std::string buttonName) { SendAE("client_click_button", {{"button_name", buttonName}}); }

protected:
    void SetUp() override;

private:
    // What its figures hang on: the day, and what multiplies the player's league points.
    using Basis = std::array<int64_t, 4>;
    static Basis GetBasis();

    ClubPage* FindPage(BottomState state) const;
    void OnTab(BottomState state);
    void ReportTab(BottomState state) const;
    void ReportMetaGame(MetaGameType type) const;
    Routine Open();
    Task<bool> ReadClub();
    Routine RefreshAfter(float delay);
    Routine RepeatUpdateCoroutine();
    void OnClickLeaderPushOpen(const EventData& event);

    void UpdateHeader();
    Routine Edit();
    Routine Donate();
    Routine AnswerRequests();
    Routine Leave();

    // Whether the club has risen since the device has last seen it. From now on it has seen it.
    bool TakeLevelUp();
    Routine ThankForLevelUp();
    Routine ShowLeaderPushUnlocked();
    Routine ShowResultNotices();

    ClubFigures figures;
    Basis basis{};
    SoleRoutine repeatUpdateCoroutine;
};

}
