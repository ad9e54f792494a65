// The kinds of entries that tell something.

#include "app/messages/IAMRouter.h"
#include "app/requests/AskAsMember.h"
#include "app/requests/ChallengeRequests.h"
#include "club/feed/ClubNewsFeedCellController.h"
#include "club/feed/NewsExtras.h"
#include "club/screen/ClubContentsController.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTable.h"
#include "core/text/StringTableUtils.h"
#include "device/NativeHelper.h"
#include "engine/text/Trim.h"
#include "engine/ui/control/InputField.h"
#include "net/KorvaneClientAPI.h"
#include "state/Features.h"
#include "state/Lists.h"
#include "state/social/ClubFigures.h"
#include "state/social/ClubNews.h"
#include "state/text/TextDecoUtils.h"
#include "views/MetaContextElementUtils.h"
#include "views/PopupView.h"
#include "views/icons/MetaIconUtils.h"
#include "views/rewards/MysteryGiftType.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Club.h"

namespace Korvane {

using BlackboardQueryUtils::ReadValue;
using StringTableUtils::GetGlobalText;

// Most kinds: they have no more than their texts, or a picture that their template has room for.
class ClubNewsFeedTextCellController : public ClubNewsFeedLikableCellController {
    OBJECT(ClubNewsFeedTextCellController)

    void UpdateCellData() override {
        // Has to come before the base update, which calls GetLikeText and GetContextText. Those
        // return fields of news, so in the other order the row would show the texts of the entry
        // it held before.
        news = ClubNews::Of(GetEntry());
        ClubNewsFeedLikableCellController::UpdateCellData();
        ShowRaidBoss(Root(), GetEntry());
        // Help and mission parts exist in some templates only, so each is filled just where its
        // element is found.
        if (Optional("Button Help")) ShowArenaHelp(Root(), GetEntry());
        if (Optional("Slot Icon")) ShowMission(ReadValue<Ref<Blackboard>>(GetEntry(), "mission"));
    }

protected:
    void SetUp() override {
        // The base hooks up the like button; without this call it would do nothing.
        ClubNewsFeedLikableCellController::SetUp();
        Optional("Button Help").OnClick(Act<>(&ClubNewsFeedTextCellController::Help));
    }
    std::string GetLikeText() const override { return news.likeButton; }
    std::string GetContextText() const override { return news.message; }

private:
    // A mission that is bound to a machine shows that one.
    void ShowMission(Blackboard* mission) {
        // The cell is filled again for other entries and on each redraw, so the icon of the last
        // time goes first. Otherwise icons would pile up, or stay on an entry without a mission.
        Destroy(missionIcon);
        missionIcon = nullptr;
        if (mission) {
            const MetaIconUtils::Place place{sceneObject, "Anchor/Contents/Club Symbol Area"};
            const int game = GetGameOfMission(mission);
            missionIcon = MetaIconUtils::MakeClubChallengeMissionIconObject(mission, game, place);
            // The thumbnail of the machine steps in only if the mission has no icon of its own and
            // names a game.
            if (!missionIcon && game > 0) missionIcon = MetaIconUtils::MakeSlotThumbnailIconObject(game, place);
        }
        // The template's own picture is the last resort: on only for a mission for which no icon
        // could be made, and off when there is no mission.
        SetActive("Slot Icon", mission && !missionIcon);
    }

    void Help() {
        const bool isOn = ChooseOpponentOf(GetEntry());
        // EnterMetaGame is tried only after an opponent could be chosen. If either step fails the
        // player stays here, and the row is filled again to match the present state.
        if (!isOn || !GetCaller()->Get<ClubContentsController>()->EnterMetaGame()) UpdateCellData();
    }

    ClubNews news;
    Ref<SceneObject> missionIcon;
};
DESCRIBE(ClubNewsFeedTextCellController, ClubNewsFeedLikableCellController)

// The leader's call has a gift for the others. Who has switched notifications off is asked to switch them on first.
class ClubNewsFeedLeaderPushCellController : public ClubNewsFeedLikableCellController {
    OBJECT(ClubNewsFeedLeaderPushCellController)

protected:
    bool IsLikable() const override {
        // The leader sees neither the button nor the liked mark on his own call.
        return Read<ClientModels::ClubAuthority>("myAuthority") != ClientModels::ClubAuthority::LEADER;
    }
    std::string GetLikeText() const override { return GetGlobalText("BUTTON_LIKE_WITH_LEADER_PUSH_REWARD"); }
    std::string GetContextText() const override {
        // The message is the leader's own wording, so it goes through AsLetters and then the word
        // filter before it is put into the text.
        return GetGlobalText("CLUB_NEWS_FEED_LEADER_PUSH",
                             {StringTable::BadWordFilter(AsLetters(ReadValue<std::string>(GetEntry(), "message")))});
    }
    // The list and the entry are handed over because the routine is static and outlasts what this
    // cell shows.
    Routine OnLikeCoroutine() override { return OpenGift(GetList(), GetEntry()); }

private:
    // True means that a message was brought up and the gift has to wait. With both switches on, or
    // without a router, it is false and the claim goes ahead.
    static bool AskForNotifications(SceneObject* caller) {
        using enum ClientModels::InAppMessageTriggerType;
        const bool onDevice = NativeHelper::GetPushNotificationSubscribed();
        const bool inGame = BlackboardQueryUtils::UserOptionsPushNotification();
        if ((onDevice && inGame) || !IAMRouter::Instance()) return false;
        // At least one switch is off here. On for the device but off in the game asks for the
        // game's settings, the reverse asks for the device's, and both off asks for both.
        return IAMRouter::Instance()->TriggerIAM(onDevice ? SET_PUSH_ON_AT_SETTINGS_TO_GET_REWARD
                                                 : inGame ? SET_PUSH_ON_AT_DEVICE_TO_GET_REWARD
                                                          : SET_PUSH_ON_TO_GET_REWARD,
                                                 {.caller = caller});
    }

    static Task<Ref<Blackboard>> Claim(Ref<View> list, int64_t feedId) {
        // The claim is a task of its own so that the cover is gone when it returns, before the
        // gift popup opens.
        const MetaPopupUtils::LoadingCover cover;
        co_return (co_await ClubUtils::ClaimClubFeedCoroutine(&list->Board(), feedId, false)).claimReward;
    }

    static Routine OpenGift(Ref<View> list, Ref<Blackboard> entry) {
        // Nothing is claimed or marked yet, so the button stays and the player can press it again.
        if (AskForNotifications(list->sceneObject)) co_return;
        const Ref<Blackboard> reward = co_await Claim(list, ReadValue<int64_t>(entry, "id"));
        // Marked before the reward is looked at, so a claim that brings nothing also uses up the
        // like; only the popup needs a reward.
        OnLiked(*list, entry);
        if (!reward) co_return;
        MetaPopupUtils::OpenPopup(
            "Popup Mystery Gift Scene", list->sceneObject,
            {{"_mysteryGiftList", BlackboardList{reward}}, {"giftType", MysteryGiftType::LEADER_PUSH}});
    }
};
DESCRIBE(ClubNewsFeedLeaderPushCellController, ClubNewsFeedLikableCellController)

class ClubNewsFeedVuzerOzuzeviEndRewardCellController : public ClubNewsFeedLikableCellController {
    // An entry with a rank and a gem reward. The button and the text both take the amount from
    // GetGems, so they can't differ, and the like itself runs through the inherited routine.
    OBJECT(ClubNewsFeedVuzerOzuzeviEndRewardCellController)

protected:
    std::string GetLikeText() const override { return GetGlobalText("BUTTON_LIKE_WITH_GEM", {GetGems()}); }
    std::string GetContextText() const override {
        return GetGlobalText("POKER_MASTERS_NEWS_FEED_END_REWARD_TITLE",
                             {TextDecoUtils::NumberToOrdinal(ReadValue<int>(GetEntry(), "rank")), GetGems()});
    }

private:
    int64_t GetGems() const { return ReadValue<int64_t>(GetEntry(), "gemReward/gem"); }
};
DESCRIBE(ClubNewsFeedVuzerOzuzeviEndRewardCellController, ClubNewsFeedLikableCellController)

// The first row, whose record is the club itself.
class ClubNewsFeedNoticeCellController : public ClubRow {
    OBJECT(ClubNewsFeedNoticeCellController)

    void UpdateCellData() override {
        using ClientModels::ClubAuthority;
        SetActive("Button Edit Area", Read<ClubAuthority>("myAuthority") == ClubAuthority::LEADER);
        SetText("Text Context", GetClubNotice(GetRecord("feedInfo")));
    }

protected:
    void SetUp() override {
        // The popup gets this row's own club record, the one Save writes the new notice into.
        OnClick("Button Edit Area",
                [this] { OpenPopup("Popup Club Notice Scene", {{"clubInfo", GetRecord("feedInfo")}}); });
        // When the popup reports back, the row reads its record again and so shows the changed
        // notice without a reload of the feed.
        OnEvent(EventSender::ON_CALLEE_CALLBACK, &ClubNewsFeedNoticeCellController::UpdateCellData);
    }
};
DESCRIBE(ClubNewsFeedNoticeCellController, ClubRow)

// The leader writes the notice of its "clubInfo".
class PopupClubNoticeController : public PopupView {
    OBJECT(PopupClubNoticeController)

protected:
    void SetUp() override {
        // The length limit is in place before the present notice is filled in.
        MetaContextElementUtils::SetInputFieldAttrribute(
            Find("Input Field"), Read<int>("/values/club/CLUB_NOTICE_MAX_LENGTH"), ContentType::Standard);
        SetText("Input Field", Read<std::string>("clubInfo/notice"));
        OnClick("Button OK", &PopupClubNoticeController::Save);
        // If the club is removed while the leader is writing, there is nothing left to save to.
        OnMetaEvent("OnRemovedClub", &PopupClubNoticeController::Close);
    }

private:
    Routine Save() {
        // Keeps a reference to the club's record, so the handler needs nothing from the popup. It
        // stores the notice as the server returns it, which can differ from what was typed.
        const auto change = [club = Read<Ref<Blackboard>>("clubInfo")](const ClientModels::ClubUpdateResponse& answer) {
            BlackboardUtils::SetOrCreateValue(club, "notice", answer.clubInfo->notice);
        };
        co_await AskAsMember(KorvaneClientAPI::UpdateClubNotice,
                             {.clubId = Read<int64_t>("clubInfo/id"), .notice = Trim(Text("Input Field"))},
                             {.apply = change});
        // The result of the request isn't looked at, so the popup also closes after a failure and
        // the typed text is lost.
        Close();
    }
};
DESCRIBE(PopupClubNoticeController, PopupView)

}
