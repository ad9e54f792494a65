/*
 * Shows the leaderboard popup and fills its list. A tab click or the opening of the popup runs
 * Load, which asks the server for the chosen sort and period and keeps the answer under
 * /leaderboardResponse. SetUpList then reads that state, not the answer itself, so the answer must
 * be kept before the list is built. Redrawing uses the response and users that SetUpList left in
 * the fields.
 */
#include "state/social/Leaderboard.h"
#include "core/text/PlayerText.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/StateValue.h"
#include "views/PopupView.h"
#include "views/Profiles.h"
#include "views/icons/ProfilePicture.h"
#include "views/list/RecyclingList.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// The best players, below a first row of its own kind that tells where the player stands.
class DynamicScrollLeaderboardCreator : public RecyclingList {
    OBJECT(DynamicScrollLeaderboardCreator)

    // From the answer that has come last.
    void SetUpList() {
        sortType = StateValue<int>{"/leaderboardResponse/sortType"}();
        const int period = StateValue<int>{"/leaderboardResponse/priodType"}();
        const auto boards = StateValue<Ref<Blackboard>>{"/leaderboardResponse"}();
        // Each board lies under its sort type and period: 1 and 2 make the key "1_2".
        response = ReadValue<Ref<Blackboard>>(boards, fmt::format("{}_{}", sortType, period));
        userList = ReadValue<BlackboardList>(response, "userList").Copy();
        ForgetPlace();
        // One item more than there are users, for the player's own row at index 0; without users
        // even that row is left out. The last argument picks the template: 0 for the own row, 1
        // for the others.
        SetItems(userList.empty() ? 0 : userList.size() + 1, Bind(this, &DynamicScrollLeaderboardCreator::InitSlotItem),
                 [](int index) -> int { return index > 0; });
    }

private:
    void InitSlotItem(SceneObject& object, int index) {
        static constexpr const char* MEASURES[] = {"maxWin", "totalWin", "coin"};  // by the sort type
        const bool isOwn = index == 0;
        const Ref user = isOwn ? StateValue<Ref<Blackboard>>{"/me"}() : userList[index - 1];
        // The own value comes with the response, as /me does not tell which measure the board is
        // sorted by.
        const auto value =
            isOwn ? ReadValue<int64_t>(response, "userValue") : ReadValue<int64_t>(user, MEASURES[sortType]);
        const Element row = Element::Of(&object);
        row.Find("Profile").Get<ProfilePicture>()->Show(user);
        row.Find("Text Name").SetText(AsLetters(ReadValue<std::string>(user, "name")));
        row.Find("Text Value").SetGlobalText("LEADERBOARD_VALUE", value);
        // The id is copied into the handler, which outlives this call.
        row.OnClick([id = ReadValue<std::string>(user, "userId")] { OpenProfile(id, nullptr, "leaderboard"); });
        ShowRank(row.Find("Text Rank"), index);
    }

    // Far down, the server tells a share in place of a rank.
    void ShowRank(const Element& text, int index) const {
        const auto all = ReadValue<int64_t>(response, "userRankPercentDenominator");
        if (index == 0 && all > 0 && ReadValue<bool>(response, "useRankPercentile"))
            return text.SetGlobalText("LEADERBOARD_TOP_SHARE",
                                      static_cast<double>(ReadValue<int64_t>(response, "userRankPercentNumerator")) /
                                          static_cast<double>(all));
        // Other rows take their rank from their place, which relies on the server sending the best
        // first: userList[0] sits at index 1 and has rank 1.
        const int rank = index == 0 ? ReadValue<int>(response, "userRank") : index;
        if (rank >= 1 && rank <= 3) text.SetGlobalText(fmt::format("LEADERBOARD_MEDAL_{}", rank));
        else text.SetNumber(rank);
    }

    Ref<Blackboard> response;
    BlackboardList userList;
    int sortType = 0;
};
DESCRIBE(DynamicScrollLeaderboardCreator, RecyclingList)

class LeaderboardController : public PopupView {
    OBJECT(LeaderboardController)

    Ref<DynamicScrollLeaderboardCreator> list;

protected:
    void SetUp() override {
        for (const char* const tabs : {"Sort Tabs", "Period Tabs"})
            for (const Element& tab : Find(tabs).GetChildren()) tab.OnClick(Act<>(&LeaderboardController::Load));
        // A redraw runs InitSlotItem again, which reads /me afresh, without asking the server.
        FollowChanges([this] { list->Redraw(); });  // the first row is his own
        Load();
    }

private:
    Routine Load() {
        co_await EndOfFrame();  // by when the other tabs are off
        const int sort = Find("Sort Tabs").GetInt(), period = Find("Period Tabs").GetInt();
        // The sort and period are copied, so the answer is kept under the tabs it was asked for
        // even if others are chosen meanwhile.
        const auto keep = [=](const auto& answer) { KeepLeaderboard(answer, sort, period); };
        if (co_await Ask(KorvaneClientAPI::Leaderboard,
                         {.periodType = ClientModels::PeriodTypes(period), .sortType = ClientModels::SortTypes(sort)},
                         {.unlisted = Unlisted::Tell, .apply = keep}))
            list->SetUpList();
        else Close();
    }
};
DESCRIBE(LeaderboardController, PopupView, FIELDS(list))

}
