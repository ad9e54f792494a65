// The kinds of entries in which a member asks the others for something.

#include "app/requests/AskAsMember.h"
#include "club/feed/ClubNewsFeedCellController.h"
#include "core/text/PlayerText.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/metagames/HiddenObjects.h"
#include "views/Performing.h"
#include "wire/messages/Club.h"
#include "wire/messages/Game.h"

namespace Korvane {

using BlackboardQueryUtils::ReadValue;

// For a piece of the collecting game.
class ClubNewsFeedRequestShareCellController : public ClubNewsFeedCellController {
    OBJECT(ClubNewsFeedRequestShareCellController)

    void UpdateCellData() override {
        ClubNewsFeedCellController::UpdateCellData();
        Perform(*this, "GetClubFeedRequestShareItemBB", {{"clubFeedInfoValue", "feedInfo"}});
    }

protected:
    void SetUp() override {
        OnEvent("OnGift", [this] {
            Give(GetList(), GetEntry(), Blackboard::Of(*GetCaller()), Read<int>("mgEventID"),
                 Read<int>("saveAsItemID"));
        });
    }

private:
    static Routine Give(Ref<View> list, Ref<Blackboard> entry, Ref<Blackboard> screen, int eventId, int pieceId) {
        Blackboard* const board = &list->Board();
        BlackboardUtils::SetOrCreateValue(board, "feedId", ReadValue<int64_t>(entry, "id"));
        BlackboardUtils::SetOrCreateValue(board, "eventId", eventId);
        co_await Request(list, "GiftClubFeed", {{"feedIDValue", "feedId"}, {"mgEventIDValue", "eventId"}});
        if (ReadValue<bool>(board, "saveAsIsRefreshFeed")) EventSender::SendGlobalMetaEvent({"OnClubFeedRefresh"});
        if (!ReadValue<bool>(board, "saveAsIsSuccess")) co_return;
        Perform(*list, "UpdateClubShareNewsfeedGiveItem",
                {{"feedInfoBB", entry},
                 {"ownerInfoBB", screen},
                 {"mgEventType", ClientModels::EventInfoType::COLLECTING_GAME},
                 {"itemID", pieceId},
                 {"subtractCount", 1}});
        list->Get<RecyclingList>()->Redraw();
    }
};
DESCRIBE(ClubNewsFeedRequestShareCellController, ClubNewsFeedCellController)

// For finders of the hidden-objects game.
class ClubNewsFeedRequestFinderCellController : public ClubNewsFeedCellController {
    OBJECT(ClubNewsFeedRequestFinderCellController)

    void UpdateCellData() override {
        ClubNewsFeedCellController::UpdateCellData();
        const Ref<Blackboard> entry = GetEntry();
        const bool isMine = ReadValue<std::string>(entry, "userId") == BlackboardQueryUtils::GetMyUserId();
        const int wanted = ReadValue<int>(entry, "capacity"), given = std::min(ReadValue<int>(entry, "like"), wanted);
        const bool isOpen = given < wanted;
        SetGlobalText("Text Name", isMine ? "HIDDEN_OBJECTS_NEWS_FEED_ME" : "HIDDEN_OBJECTS_NEWS_FEED_NICKNAME",
                      AsLetters(ReadValue<std::string>(entry, "name")));
        Find("Progress Bar").SetFloat(isOpen ? static_cast<float>(given) / static_cast<float>(wanted) : 1);
        SetGlobalText("Progress Bar/Text", "A_PER_B", given, wanted);
        SetActive("Received Area/Text Received All", !isOpen);
        SetActive("Received Area/Text My Request", isOpen && isMine);

        const Element anchor = Find("Received Area/Button Gift Anchor");
        const int finders = HiddenObjects::Utils::FinderCount(), requirement = ReadValue<int>(entry, "requirement");
        anchor.SetActive(isOpen && !isMine);
        anchor.Find("Button Gift").SetBool(finders >= 1 && requirement > 0);
        anchor.Find("Text Gift Remain").SetGlobalText("HIDDEN_OBJECTS_NEWS_FEED_GIFT_REMAIN", finders, requirement);
    }

protected:
    void SetUp() override {
        OnClick("Received Area/Button Gift Anchor/Button Gift", [this] { SendGiftCoroutine(GetList(), GetEntry()); });
        OnMetaEvent("OnUpdateFinderCount", &ClubNewsFeedRequestFinderCellController::UpdateCellData);
    }

private:
    static Routine SendGiftCoroutine(Ref<View>, Ref<Blackboard> entry) {
        using namespace ClientModels;
        const auto take = [entry](const HiddenUniverseGiftFinderResponse& answer) {
            if (const auto& changed = answer.clubFeed) {
                BlackboardUtils::SetOrCreateValue(entry, "like", changed->like);
                if (const auto* const request = changed->content.As<ClubFeedHiddenUniverseFinderRequest>())
                    BlackboardUtils::SetOrCreateValue(entry, "requirement", request->requirement);
            }
            if (answer.finder == -1) return;
            HiddenObjects::Utils::FinderCount.Set(answer.finder);
            EventSender::SendGlobalMetaEvent({"OnUpdateFinderCount"});
        };
        const MetaPopupUtils::LoadingCover cover;
        co_await AskAsMember(
            KorvaneClientAPI::RequestHiddenObjectsFinderGift,
            {.clubId = BlackboardQueryUtils::GetMyClubId(), .clubFeedId = ReadValue<int64_t>(entry, "id")}, take);
    }
};
DESCRIBE(ClubNewsFeedRequestFinderCellController, ClubNewsFeedCellController)

}
