/*
 * Fills a row of the news feed from its entry and handles the like. UpdateCellData runs from base
 * to derived: first time, background, picture and name, then the text and the state of the like
 * button, which subclasses shape through virtual methods. A like claims the reward, marks the
 * entry and redraws the list, so the row's new look comes from the record and not from the cell.
 */
#include "club/feed/ClubNewsFeedCellController.h"

#include "app/requests/ChallengeRequests.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Lists.h"
#include "state/rules/ClubUtils.h"
#include "state/social/ClubNews.h"
#include "views/Profiles.h"

namespace Korvane {

using BlackboardQueryUtils::ReadValue;

void ClubNewsFeedCellController::UpdateCellData() {
    SetText("Text Time", GetAgeOfNews(GetEntry()));
    ShowBackground();
    ShowPicture("feedInfo");
    Optional("Text Name").SetText(AsLetters(ReadValue<std::string>(GetEntry(), "name")));
    Optional("Button Profile").OnClick(Act<>([this] {
        OpenProfile(ReadValue<std::string>(GetEntry(), "userId"), sceneObject, "club");
    }));
}

DESCRIBE(ClubNewsFeedCellController, ClubRow)

void ClubNewsFeedLikableCellController::SetUp() {
    Optional("Button Like").OnClick(Act<>(&ClubNewsFeedLikableCellController::OnLikeCoroutine));
}

void ClubNewsFeedLikableCellController::UpdateCellData() {
    ClubNewsFeedCellController::UpdateCellData();
    SetText("Text Context", GetContextText());
    // A template without the button ends here, and its other like elements are left alone.
    if (!Optional("Button Like")) return;
    const bool isLiked = ReadValue<bool>(GetEntry(), "userLiked");
    const int likes = ReadValue<int>(GetEntry(), "like");
    // At most one of the two is shown, and neither if the entry isn't likable.
    SetActive("Liked", IsLikable() && isLiked);
    SetActive("Button Like", IsLikable() && !isLiked);
    SetText("Button Like/Text", GetLikeText());
    SetActive("Icon Like", likes > 0);
    SetActive("Text Like", likes > 0);
    SetGlobalText("Text Like", "CLUB_NEWS_FEED_LIKE", likes);
}

std::string ClubNewsFeedLikableCellController::GetLikeText() const {
    return StringTableUtils::GetGlobalText("BUTTON_LIKE");
}

Routine ClubNewsFeedLikableCellController::OnLikeCoroutine() {
    // The lambda captures nothing and takes both as parameters, which the coroutine keeps for
    // itself. The cell can be given another entry while the claim waits, so it must not be read
    // after that; captures would die with the lambda.
    const auto claim = +[](Ref<View> list, Ref<Blackboard> entry) -> Routine {
        // Covers the screen until this routine ends, however it ends.
        const MetaPopupUtils::LoadingCover cover;
        const ClubUtils::FeedClaim result =
            co_await ClubUtils::ClaimClubFeedCoroutine(&list->Board(), ReadValue<int64_t>(entry, "id"), false);
        if (result.claimReward && GSManager::Instance()) GSManager::Instance()->GetHandler("UI_Coin_Add").Play();
        // Sent without a reward as well; only the sound depends on one.
        EventSender::SendGlobalMetaEvent({"OnClubFeedClaimed", 0, result.bonusCredit});
        OnLiked(*list, entry);
    };
    return claim(GetList(), GetEntry());
}

void ClubNewsFeedLikableCellController::OnLiked(View& list, Blackboard* entry) {
    BlackboardUtils::SetOrCreateValue(entry, "userLiked", true);
    // Counts up locally, from 4 to 5 for example, without asking for the feed again. It doesn't
    // look at userLiked, so it must run once for each like.
    BlackboardUtils::SetOrCreateValue(entry, "like", ReadValue<int>(entry, "like") + 1);
    list.Get<RecyclingList>()->Redraw();
}

DESCRIBE(ClubNewsFeedLikableCellController, ClubNewsFeedCellController)

}
