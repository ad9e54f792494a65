/*
 * Lets a club leader choose one of up to three prepared messages and sends the index of the choice
 * to the server. SetUp finds the push record first, fills the choices from it and selects the
 * first. After a successful send the time is written into that record, and events tell the feed
 * and the club screen to catch up. A separate button opens a two-page explanation, whose asset
 * bundle is loaded on first use.
 */
#include "analytics/BiEventUtils.h"
#include "app/messages/IAMRouter.h"
#include "app/popup/CommonPopups.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/text/PlayerText.h"
#include "engine/base/Log.h"
#include "net/KorvaneClientAPI.h"
#include "state/Features.h"
#include "state/Lists.h"
#include "state/rules/TimeUtils.h"
#include "views/PopupView.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"

namespace Korvane {

// The leader picks one of the server's messages, which all members get. The club's screen hands over
// "leaderPushInfo"; an in-app message that opens it says "fromIam", and then the screen is that message's caller.
class PopupLeaderPushController : public PopupView {
    OBJECT(PopupLeaderPushController)

    void Select(int index) {
        // Counts from zero and is sent as messageIndex, so the choices must keep the order of
        // "messageList".
        select = index;
        for (int each = 0; each < MESSAGE_LIST_COUNT; ++each) {
            GetChoice(each).Find("Base").SetActive(each != index);
            GetChoice(each).Find("Select").SetActive(each == index);
            // The chosen one gets false and the others true, the reverse of its "Select" picture.
            GetChoice(each).SetBool(each != index);
        }
    }

protected:
    void SetUp() override {
        // Must come first: the messages and the later timestamp both use this record. Without it
        // the popup closes before any button is connected.
        leaderPushInfo = FindLeaderPushInfo();
        if (!leaderPushInfo) {
            Log::Warning("PopupLeaderPushController initializing failue. leaderPushInfo is null.");
            return Close();
        }
        const auto messages = BlackboardQueryUtils::ReadValue<List<std::string>>(leaderPushInfo, "messageList");
        for (int index = 0; index < MESSAGE_LIST_COUNT; ++index) {
            const Element choice = GetChoice(index);
            // Two messages show choices 0 and 1 and hide choice 2. A fourth message would have no
            // place and is not shown.
            choice.SetActive(index < std::ssize(messages));
            choice.OnClick(Act<>([this, index] { Select(index); }));
            for (const char* const text : {"Base/Text", "Select/Text"})
                choice.Find(text).SetText(AsLetters(BlackboardQueryUtils::ItemAt(messages, index)));
        }
        // Runs after the loop so that the pictures and the stored index agree from the start.
        Select(0);
        OnClick("Button Send", &PopupLeaderPushController::SendCoroutine);
        OnClick("Button Question", &PopupLeaderPushController::OpenInfomationPopupCoroutine);
    }

    void OnClose() override {
        // Only an in-app message waits for this callback; a popup opened by the club's screen
        // sends nothing.
        if (Read<bool>("fromIam", false)) EventSender::SendEvent(GetCaller(), {IAMRouter::ON_IAM_CALLBACK});
    }

private:
    static constexpr int MESSAGE_LIST_COUNT = 3;
    static constexpr const char* CAPTAINSCALL_STREAMING_ASSET_NAME = "captainscall";

    Element GetChoice(int index) const {
        // The scene counts from one, so index 0 is "Push Text Area 1".
        return Find(fmt::format("Captain's Call Push List/Push Text Area {}/Button Push", index + 1));
    }

    Ref<Blackboard> FindLeaderPushInfo() const {
        if (!Read<bool>("fromIam", false)) return Read<Ref<Blackboard>>("leaderPushInfo", nullptr);
        const Ref screen = IAMUtils::GetIamCaller();
        // Stored on this popup because the in-app way in does not go through the club's screen,
        // which would otherwise hand over its data.
        Write("caller", screen);
        return BlackboardQueryUtils::ReadValue<Ref<Blackboard>>(screen ? Blackboard::Of(*screen) : nullptr,
                                                                "clubInfoResponse/leaderPushInfo");
    }

    Routine SendCoroutine() {
        const auto answer =
            co_await Ask(KorvaneClientAPI::RequestClubLeaderPush,
                         {.messageIndex = select, .contextId = BiEventUtils::GenerateContextID()},
                         {.refusals = {{ClientModels::Error::NOT_ENOUGH_CLUB_LEVEL_ERROR, "ERROR_SOMETHING_WRONG"}}});
        if (answer) {
            // The time goes in before "UpdateLeaderPushState" is sent, because the club screen
            // works out the remaining wait from its push record when it hears that event.
            BlackboardUtils::SetOrCreateValue(leaderPushInfo, "lastPushTimestamp", TimeUtils::GetTimeStamp());
            EventSender::SendGlobalMetaEvent({"OnClubFeedRefresh"});
            EventSender::SendGlobalMetaEvent({"UpdateLeaderPushState"});
        }
        // Reached after a refusal too, so each attempt ends the popup.
        Close();
    }

    Routine OpenInfomationPopupCoroutine() {
        const std::string bundle = CAPTAINSCALL_STREAMING_ASSET_NAME;
        if (!AssetBundleManager::GetLoadedAssetBundle(bundle)) {
            // Covers the screen until the end of this block, so it is gone before the information
            // popup opens. The loop looks once a frame whether the bundle is there.
            const MetaPopupUtils::LoadingCover cover;
            for (const auto load = AssetBundleManager::LoadAssetBundleInternal(bundle); !load->IsDone();)
                co_await NextFrame();
            BlackboardQueryUtils::AddUsingMetaBundle(bundle);
        }
        co_await MetaPopupUtils::OpenCommonInformationPopupCoroutine(
            sceneObject, {.pageCount = 2,
                          .infoTemplateFormat = "Captain's Call Information Page {0:00}",
                          .infoTextFormat = "POPUP_LEADER_PUSH_INFORMATION_TEXT_{0}",
                          .bundle = bundle});
    }

    Ref<Blackboard> leaderPushInfo;
    int select = 0;
};
DESCRIBE(PopupLeaderPushController, PopupView, OPERATIONS(Select))

}
