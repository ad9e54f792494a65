#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/PlayerText.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "views/PopupView.h"
#include "views/Profiles.h"
#include "views/icons/ProfilePicture.h"
#include "views/list/RecyclingList.h"
#include "wire/messages/Session.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

// The best players, below a first row of its own kind that tells where the player stands.
class DynamicScrollLeaderboardCreator : public RecyclingList {
    OBJECT(DynamicScrollLeaderboardCreator)

    void Show(Blackboard* newResponse, SortTypes newSortType) {
        response = newResponse;
        sortType = newSortType;
        const size_t count = GetUserList().size();
        SetItems(count == 0 ? 0 : count + 1, Bind(this, &DynamicScrollLeaderboardCreator::InitSlotItem),
                 [](int index) -> int { return index > 0; });
    }

private:
    BlackboardList GetUserList() const { return ReadValue<BlackboardList>(response, "userList"); }

    void InitSlotItem(SceneObject& object, int index) {
        static constexpr const char* MEASURES[] = {"maxWin", "totalWin", "coin"};
        const Ref user = index == 0 ? StateValue<Ref<Blackboard>>{"/me"}() : GetUserList()[index - 1];
        const Element row = Element::Of(&object);
        row.Find("Profile").Get<ProfilePicture>()->Show(user);
        row.Find("Text Name").SetText(AsLetters(ReadValue<std::string>(user, "name")));
        row.Find("Text Value")
            .SetGlobalText("LEADERBOARD_VALUE", index == 0
                                                    ? ReadValue<int64_t>(response, "userValue")
                                                    : ReadValue<int64_t>(user, MEASURES[static_cast<int>(sortType)]));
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
        const int rank = index == 0 ? ReadValue<int>(response, "userRank") : index;
        if (rank >= 1 && rank <= 3) text.SetGlobalText(fmt::format("LEADERBOARD_MEDAL_{}", rank));
        else text.SetNumber(rank);
    }

    Ref<Blackboard> response;
    SortTypes sortType = SortTypes::TYPE_MAX_WIN;
};
DESCRIBE(DynamicScrollLeaderboardCreator, RecyclingList)

class LeaderboardController : public PopupView {
    OBJECT(LeaderboardController)

    Ref<DynamicScrollLeaderboardCreator> list;

protected:
    void SetUp() override {
        for (const char* const tabs : {"Sort Tabs", "Period Tabs"})
            for (const Element& tab : Find(tabs).GetChildren()) tab.OnClick(Act<>(&LeaderboardController::Load));
        Load();
    }

private:
    // Of several questions only the last is shown.
    Routine Load() {
        const int asked = ++questions;
        co_await EndOfFrame();  // by when the other tabs are off
        const auto sort = static_cast<SortTypes>(Find("Sort Tabs").GetInt());
        const auto period = static_cast<PeriodTypes>(Find("Period Tabs").GetInt());
        const auto answer = co_await Ask(KorvaneClientAPI::Leaderboard, {.periodType = period, .sortType = sort});
        if (answer && asked == questions)
            list->Show(ClientAPI2Blackboard::SerializeChild(&Board(), "response", *answer), sort);
    }

    int questions = 0;
};
DESCRIBE(LeaderboardController, PopupView, FIELDS(list))

}
