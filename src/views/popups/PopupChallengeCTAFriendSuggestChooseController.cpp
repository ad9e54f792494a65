/*
 * Lists suggested players with a toggle each and sends friend requests to the ticked ones. The
 * base class makes the rows, keeps the ids of the ticked players and shows the button while there
 * are some; a press hands the ids to Befriend and closes the popup after it. The two derived
 * popups differ in where the players come from, which request is sent and what follows the answer.
 */
#include "app/requests/FriendRequests.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "state/social/Friends.h"
#include "state/social/SuggestedUsers.h"
#include "views/PopupView.h"
#include "views/effects/CoinShower.h"
#include "views/icons/ProfilePicture.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// Suggests friends. All are ticked at first.
class FriendSuggestions : public PopupView {
    OBJECT(FriendSuggestions)

    Ref<SceneObject> cell;  // the template of a player

protected:
    void SetUp() override {
        // Each row made adds one id, so the size of the list counts the rows too and stops them at
        // MAX_RECOMMENDATION_LIST.
        for (Blackboard* const other : GetSuggested())
            if (targetUserIdList.size() < MAX_RECOMMENDATION_LIST) CreateFriendListItem(other);
        // Sets the button for the start: with nobody to suggest, it is hidden from the beginning.
        OnToggleFriend();
        OnClick("Button Get", &FriendSuggestions::OnClickAddFriend);
    }

    virtual BlackboardList GetSuggested() const = 0;
    // Ends once the player has read what has come of it.
    virtual Routine Befriend(List<std::string> userIds) = 0;

private:
    static constexpr size_t MAX_RECOMMENDATION_LIST = 50;

    // Puts the id in the list without touching the toggle, so the template has to have its toggle
    // on for the two to agree.
    void CreateFriendListItem(Blackboard* other) {
        const auto userId = ReadValue<std::string>(other, "userId");
        const Element row = Element::Of(&Clone(*cell, Find("Scroll/Content").GetObject()));
        row.Find("Profile Picture").Get<ProfilePicture>()->Show(other);
        row.Find("Text Name").SetText(AsLetters(ReadValue<std::string>(other, "name")));
        row.Find("Toggle").OnClick(Act<>([this, row, userId] {
            // Erasing first keeps an id in the list at most once, whatever the toggle was before.
            // A player who is ticked again moves to the end.
            std::erase(targetUserIdList, userId);
            if (row.Find("Toggle").GetBool()) targetUserIdList.push_back(userId);
            OnToggleFriend();
        }));
        targetUserIdList.push_back(userId);
    }

    void OnToggleFriend() const { SetActive("Button Get", !targetUserIdList.empty()); }

    Routine OnClickAddFriend() {
        // Passes a copy, so toggles pressed while the request runs do not change what was sent.
        // The popup closes after a refusal too, once Befriend has ended.
        co_await Befriend(List<std::string>(targetUserIdList));
        Close();
    }

    std::vector<std::string> targetUserIdList;
};
DESCRIBE(FriendSuggestions, PopupView, FIELDS(cell))

// To who needs some for a challenge.
class PopupChallengeCTAFriendSuggestChooseController : public FriendSuggestions {
    OBJECT(PopupChallengeCTAFriendSuggestChooseController)

protected:
    BlackboardList GetSuggested() const override { return GetChallengeFriendRecommendationList(); }
    Routine Befriend(List<std::string> userIds) override {
        // Both outcomes end in the one message below, which is chosen by OK or by the error's
        // code.
        const auto answer = co_await Ask(
            KorvaneClientAPI::FriendAddList, {.targetUserIdList = userIds, .type = "challenge"},
            {.refusals = FriendRequests::ADDING, .unlisted = Unlisted::GoOn, .apply = FriendRequests::AddList});
        // Runs after a refusal as well as after a success.
        UpdateChallengeFriendRecommendationList();
        co_await ShowMessage(FriendRequests::GetOutcome(answer ? ClientModels::Error::OK : answer.error.errorCode));
    }
};
DESCRIBE(PopupChallengeCTAFriendSuggestChooseController, FriendSuggestions)

// Those for whom the server pays.
class FriendEncouragePopup : public FriendSuggestions {
    OBJECT(FriendEncouragePopup)

protected:
    void SetUp() override {
        SetGlobalText("Text Reward", "FRIENDS_ENCOURAGE_REWARD", FriendEncourageReward());
        FriendSuggestions::SetUp();
    }
    BlackboardList GetSuggested() const override { return FriendEncourageList().Copy(); }
    Routine Befriend(List<std::string> userIds) override {
        const auto take = [](const ClientModels::FriendAddEncourageListResponse& answer) {
            UpdateUserSyncInfo(answer.userSyncInfo, answer.serverTime);
            AddCoins(answer.earnCredit);
            FriendRequests::AddEncouraged(answer);
        };
        // Counted before the request, as the answer is applied during it, and the event below is
        // to tell how many friends there were until then.
        const auto friendCount = static_cast<int>(GetFriendList(true).size());
        const auto answer =
            co_await Ask(KorvaneClientAPI::FriendAddEncourage, {.targetUserIdList = userIds},
                         {.refusals = FriendRequests::ADDING, .unlisted = Unlisted::GoOn, .apply = take});
        // A success has no message of its own: the coins show it.
        if (!answer) co_await ShowMessage(FriendRequests::GetOutcome(answer.error.errorCode));
        // An answer that brings no coins ends here without an event or a shower.
        if (!answer || answer->earnCredit <= 0) co_return;
        SendAE("client_friend_suggestion_collect", {{"earn_coin", answer->earnCredit},
                                                    {"friend_request_count", static_cast<int>(userIds.size())},
                                                    {"friend_count", friendCount},
                                                    {"type", "friend"}});
        // Befriend has not ended yet, so the popup is still open and its button can serve as the
        // place where the coins start.
        CoinShower::Start(*Find("Button Get").GetObject());
    }
};
DESCRIBE(FriendEncouragePopup, FriendSuggestions)

}
