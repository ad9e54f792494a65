#include "app/requests/FriendRequests.h"
#include "core/text/PlayerText.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/social/SuggestedUsers.h"
#include "views/PopupView.h"
#include "views/icons/ProfilePicture.h"
#include "wire/messages/Social.h"

namespace Korvane {

// Suggests friends to who needs some for a challenge. All are ticked at first.
class PopupChallengeCTAFriendSuggestChooseController : public PopupView {
    OBJECT(PopupChallengeCTAFriendSuggestChooseController)

    Ref<SceneObject> cell;  // the template of a player

protected:
    void SetUp() override {
        for (Blackboard* const other : BlackboardQueryUtils::GetChallengeFriendRecommendationList())
            if (targetUserIdList.size() < MAX_RECOMMENDATION_LIST) CreateFriendListItem(other);
        OnToggleFriend();
        OnClick("Button Get", &PopupChallengeCTAFriendSuggestChooseController::OnClickAddFriend);
    }

private:
    static constexpr size_t MAX_RECOMMENDATION_LIST = 50;

    void CreateFriendListItem(Blackboard* other) {
        const auto userId = BlackboardQueryUtils::ReadValue<std::string>(other, "userId");
        const Element row = Element::Of(&Clone(*cell, Find("Scroll/Content").GetObject()));
        row.Find("Profile Picture").Get<ProfilePicture>()->Show(other);
        row.Find("Text Name").SetText(AsLetters(BlackboardQueryUtils::ReadValue<std::string>(other, "name")));
        row.Find("Toggle").OnClick(Act<>([this, row, userId] {
            std::erase(targetUserIdList, userId);
            if (row.Find("Toggle").GetBool()) targetUserIdList.push_back(userId);
            OnToggleFriend();
        }));
        targetUserIdList.push_back(userId);
    }

    void OnToggleFriend() const { SetActive("Button Get", !targetUserIdList.empty()); }

    Routine OnClickAddFriend() {
        const auto answer = co_await Ask(KorvaneClientAPI::FriendAddList,
                                         {.targetUserIdList = List<std::string>(targetUserIdList), .type = "challenge"},
                                         {.explainsErrors = true, .apply = FriendRequests::AddList});
        BlackboardQueryUtils::UpdateChallengeFriendRecommendationList();
        co_await ShowMessage(FriendRequests::GetOutcome(answer ? ClientModels::Error::OK : answer.error.errorCode));
        Close();
    }

    std::vector<std::string> targetUserIdList;
};
DESCRIBE(PopupChallengeCTAFriendSuggestChooseController, PopupView, FIELDS(cell))

}
