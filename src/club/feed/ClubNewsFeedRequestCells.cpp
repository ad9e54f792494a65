// The kinds of entries in which a member asks the others for something.

#include "app/requests/AskAsMember.h"
#include "app/requests/ClubRequests.h"
#include "club/feed/ClubNewsFeedCellController.h"
#include "club/feed/NewsExtras.h"
#include "core/text/PlayerText.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/metagames/HiddenObjects.h"
#include "views/effects/ProgressEffect.h"
#include "wire/enums/Event.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"

namespace Korvane {

using BlackboardQueryUtils::ReadValue;

namespace {

// Its gauge runs on from where it stood before a gift.
class ClubNewsFeedRequestCellController : public ClubNewsFeedCellController {
protected:
    // Runs the gauge only if the same entry was shown before with less. For one entry going from
    // 0.4 to 0.6, it is set to 0.4 and runs to 0.6 in half a second. A cell that now shows another
    // entry, or a value that has not risen, is set at once.
    void ShowGiven(const Element& gauge, float fill) {
        const float before = std::exchange(shownFill, fill);
        // The exchange stands first in the condition, so the entry is remembered even when the
        // fill hasn't grown.
        const bool hasGrown = std::exchange(shownEntry, GetEntry()) == GetEntry() && fill > before;
        // A run that is still going would write its own values over the one set next.
        filling.Stop();
        gauge.SetFloat(hasGrown ? before : fill);
        if (!hasGrown) return;
        filling = MetaContextElementUtils::IncreaseProgressEffect(
            Ref<ContextElement>(gauge), {.fromDelta = before, .toDelta = fill, .increaseEffectTime = 0.5f});
        filling.Start(this);
    }

private:
    // Compared by identity: a reload that builds new entries makes the gauge jump rather than run.
    Ref<Blackboard> shownEntry;
    float shownFill = 0;
    SoleRoutine filling;
};

}

// For a piece of the collecting game.
class ClubNewsFeedRequestShareCellController : public ClubNewsFeedRequestCellController {
    OBJECT(ClubNewsFeedRequestShareCellController)

    void UpdateCellData() override {
        ClubNewsFeedCellController::UpdateCellData();
        using ClientModels::EventInfoType;
        // InitSlotItem writes the type of the current game into each row. For any other type the
        // piece is passed as null below, though the entry itself is still shown.
        const bool isOn = Read<EventInfoType>("mgEventType", EventInfoType::UNKNOWN) == EventInfoType::COLLECTING_GAME;
        ShowPieceRequest(Root(), GetEntry(), isOn ? GetEntry() : nullptr, Read<std::string>("mgBundleName", ""));
        // ShowPieceRequest has already set the gauge to its final value. It is read back here, and
        // ShowGiven may then start it from the older one.
        ShowGiven(Find("Gauge"), Find("Gauge").GetFloat());
    }

protected:
    void SetUp() override {
        // Everything is read at the moment of the click and passed on by value, because the cell
        // can show another entry before the answer comes.
        OnClick("Gift Enabled/Button Gift",
                [this] { Give(GetList(), GetEntry(), Blackboard::Of(*GetCaller()), Read<int>("mgEventID")); });
    }

private:
    static Routine Give(Ref<View> list, Ref<Blackboard> entry, Ref<Blackboard> screen, int eventId) {
        // Runs when the answer is applied, and brings the loaded entries up to date without
        // reading the news again.
        const auto count = [=](const auto&) { CountGivenPiece(entry, screen, ReadValue<int>(entry, "pieceId")); };
        const auto answer = co_await AskAsMember(
            KorvaneClientAPI::GiftClubFeed, {.feedId = ReadValue<int64_t>(entry, "id"), .metaGameEventId = eventId},
            {.refusals = ClubRequests::GIVING, .apply = count});
        // When sharing has ended, the page is told to read the news again, since the requests
        // shown are out of date.
        if (ClubRequests::TellIfSharingIsOver(answer.error.errorCode))
            EventSender::SendGlobalMetaEvent({"OnClubFeedRefresh"});
        // The whole list is redrawn, not just this cell, because other requests for the same piece
        // now show one fewer in the player's possession.
        list->Get<RecyclingList>()->Redraw();
    }
};
DESCRIBE(ClubNewsFeedRequestShareCellController, ClubNewsFeedCellController)

// For finders of the hidden-objects game.
class ClubNewsFeedRequestFinderCellController : public ClubNewsFeedRequestCellController {
    OBJECT(ClubNewsFeedRequestFinderCellController)

    void UpdateCellData() override {
        ClubNewsFeedCellController::UpdateCellData();
        const Ref<Blackboard> entry = GetEntry();
        const bool isMine = ReadValue<std::string>(entry, "userId") == BlackboardQueryUtils::GetMyUserId();
        // Gifts beyond the wanted number are cut off: 7 of 5 shows as 5 of 5 and closes the
        // request. A capacity of 0 also counts as closed, which keeps the division below from
        // having 0 as its divisor.
        const int wanted = ReadValue<int>(entry, "capacity"), given = std::min(ReadValue<int>(entry, "like"), wanted);
        const bool isOpen = given < wanted;
        SetGlobalText("Text Name", isMine ? "HIDDEN_OBJECTS_NEWS_FEED_ME" : "HIDDEN_OBJECTS_NEWS_FEED_NICKNAME",
                      AsLetters(ReadValue<std::string>(entry, "name")));
        ShowGiven(Find("Progress Bar"), isOpen ? static_cast<float>(given) / static_cast<float>(wanted) : 1);
        SetGlobalText("Progress Bar/Text", "A_PER_B", given, wanted);
        SetActive("Received Area/Text Received All", !isOpen);
        SetActive("Received Area/Text My Request", isOpen && isMine);

        const Element anchor = Find("Received Area/Button Gift Anchor");
        const int finders = HiddenObjects::Utils::FinderCount(), requirement = ReadValue<int>(entry, "requirement");
        // An open request shows the gift button to others and a note to its owner; a closed one
        // shows neither, only that all has been received.
        anchor.SetActive(isOpen && !isMine);
        anchor.Find("Button Gift").SetBool(finders >= 1 && requirement > 0);
        anchor.Find("Text Gift Remain").SetGlobalText("HIDDEN_OBJECTS_NEWS_FEED_GIFT_REMAIN", finders, requirement);
    }

protected:
    void SetUp() override {
        OnClick("Received Area/Button Gift Anchor/Button Gift", [this] { SendGiftCoroutine(GetList(), GetEntry()); });
        // The number of finders decides whether the gift button can be pressed, so the cell is
        // filled again when it changes.
        OnMetaEvent("OnUpdateFinderCount", &ClubNewsFeedRequestFinderCellController::UpdateCellData);
    }

private:
    static Routine SendGiftCoroutine(Ref<View>, Ref<Blackboard> entry) {
        using namespace ClientModels;
        // The answer may come without a changed entry, and then only the number of finders is
        // updated. The requirement is taken over only if the content is a finder request.
        const auto take = [entry](const HiddenUniverseGiftFinderResponse& answer) {
            if (const auto& changed = answer.clubFeed) {
                BlackboardUtils::SetOrCreateValue(entry, "like", changed->like);
                if (const auto* const request = changed->content.As<ClubFeedHiddenUniverseFinderRequest>())
                    BlackboardUtils::SetOrCreateValue(entry, "requirement", request->requirement);
            }
            // Done after the entry is changed, so a cell that is filled again because of the new
            // count already reads the new "like".
            HiddenObjects::Utils::UpdateFinderCount(answer.finder);
        };
        co_await AskAsMember(
            KorvaneClientAPI::RequestHiddenObjectsFinderGift,
            {.clubId = BlackboardQueryUtils::GetMyClubId(), .clubFeedId = ReadValue<int64_t>(entry, "id")},
            {.apply = take});
    }
};
DESCRIBE(ClubNewsFeedRequestFinderCellController, ClubNewsFeedCellController)

}
