/*
 * Checks what views share: finding elements, hearing clicks and events, opening popups and waiting
 * for their answers, the back button, and telling errors of the server. The fixture builds a view
 * from WINDOW and offers the same window as a popup through a bundle, so the popups are views of
 * this kind too. A request goes to the server of the base fixture, and its error reaches the
 * blackboard of the app, where TakeTold reads and clears it. Frames must run before routines go on
 * or destroyed objects are gone.
 */
#include "AddBundle.h"
#include "BuildScene.h"
#include "TestFolders.h"
#include "app/errors/ErrorPopupHandler.h"
#include "app/input/BackButtonManager.h"
#include "app/objects/MetaObjectUtils.h"
#include "engine/ui/control/Button.h"
#include "net/KorvaneClientAPI.h"
#include "net/ServerFixture.h"
#include "ui/context/ContextCompositor.h"
#include "ui/popup/PopupManager.h"
#include "views/MetaContextElementUtils.h"
#include "views/PopupView.h"
#include "wire/messages/Shop.h"

using namespace Korvane;
using ClientModels::Error;

namespace Test {

// Shows what a test needs of a view.
class OpenView : public PopupView {
    OBJECT(OpenView)
    using PopupView::Act, PopupView::Find, PopupView::Optional, PopupView::OnBack, PopupView::OnClick,
        PopupView::OnMetaEvent, PopupView::ShowPopup;

    void SetUp() override { ++setUps; }
    // Waits until the popup closes, so the answer stays empty while it is open.
    Routine Question() { answer = co_await ShowPopup("Window Scene", {{"coin", 5}}); }
    Routine Redeem(Asking<ClientModels::CouponResponse> how) {
        const auto response = co_await Ask(KorvaneClientAPI::CouponRedeem, {.code = "A"}, how);
        // A response that counts as false carries its error, so the answer holds the code whether
        // the request succeeded or was refused.
        answer = response ? Error::OK : response.error.errorCode;
    }
    Routine Fail() {
        // Without this the exception would be thrown during the call itself; so it comes out of a
        // routine that a frame has resumed.
        co_await NextFrame();
        throw std::runtime_error("the answer lacks a part");
    }
    // Bound to a view that is destroyed before the answer arrives, so hearing it at all is a
    // failure.
    void OnError(const KorvaneHTTPError&) { ADD_FAILURE(); }

    int setUps = 0;
    // Empty means that the routine never got this far. A Value without content means that the
    // popup closed without an answer.
    std::optional<Value> answer;
};
DESCRIBE(OpenView, PopupView)

struct ViewTest : ServerTest {
    // The Frame has no context component, so paths leave it out: the button is found as "Button
    // Close", not "Frame/Button Close".
    static constexpr const char* WINDOW = R"({"name": "Window", "Canvas": {}, "CanvasGroup": {}, "BlackboardHolder": {},
        "ContextCompositor": {"isRoot": true}, "OpenView": {}, "children": [{"name": "Frame", "children": [
            {"name": "Button Close", "Button": {}, "ContextButton": {"button": "."}, "children": [
                {"name": "Text", "Label": {}, "ContextRichText": {"richText": "."}}]}]}]})";

    ViewTest() {
        app.Get<ErrorPopupHandler>()->handlerBB = Blackboard::Of(app);
        // Both scenes lead to the same window, so the one shown during a request is an OpenView as
        // well.
        const char* const scene = R"({"type": "RedoDoror.SceneInfoObject", "serializableSceneInfos": [
            {"bundleName": "lobby0", "assetName": "Window", "uniqueName": "Window"}]})";
        AddBundle("lobby0", {{"Window.object.json", WINDOW},
                             {"Window Scene.json", scene},
                             {"Loading Full Scene.json", scene},
                             {"Badge.object.json", R"({"name": "Badge", "ContextAnimator": {"animator": "."},
                                 "Animator": {"graph": {"parameters": {"value": 0}, "states": {"Idle": 0}}},
                                 "children": [{"name": "Text", "Label": {}, "ContextRichText": {"richText": "."}}]})"}});
    }

    // Needs an open popup, as what Peek returns is used without a check.
    OpenView& Top() const { return *popups.Peek()->Get<OpenView>(); }
    void Refuse(Error error) {
        // The status is 200 for every error, since the refusal is told in the body of the
        // response.
        Answer("/api/v0/main/coupon", {200, ClientModels::CouponResponse{.error = error}.Serialize()});
    }
    // Clears the text and the list of errors too, so that what one case has told can't be found by
    // the next.
    std::string TakeTold() {
        const std::string text = Blackboard::Of(app)->GetValue<std::string>("popupText");
        Blackboard::Of(app)->SetValue("popupText", "");
        app.Get<ErrorPopupHandler>()->ClearErrorList();
        return text;
    }

    TestFolders folders;
    SceneObject& app = ::Build(R"({"name": "Popup Manager", "PopupManager": {}, "BackButtonManager": {},
        "BlackboardHolder": {}, "GraphOwner": {}, "ErrorPopupHandler": {"handlerOwner": "."},
        "children": [{"name": "Area"}]})");
    PopupManager& popups = *app.Get<PopupManager>();
    // A Ref rather than a reference, because several tests destroy the view.
    Ref<OpenView> view = ::Build(WINDOW).Get<OpenView>();
};

}

using namespace Test;

TEST_F(ViewTest, WhatIsMissingIsAFaultUnlessItMayBe) {
    view->Find("Button Close/Text").SetNumber(1234567);
    EXPECT_EQ(view->Root().FindDeep("Text").GetText(), "1,234,567");
    // What is missing from an optional element is silent as well, all along the chain.
    view->Optional("Crown").Find("Text").SetText("nothing");
    EXPECT_FALSE(log.Has("[Fault")) << log.lines.back().text;

    view->Find("Crown").SetText("nothing");
    EXPECT_TRUE(log.Has("[Fault: missing element] Window has no \"Crown\""));
    view->Find("Button Close").SetText("nothing");
    EXPECT_TRUE(log.Has("[Fault: wrong element] Window/Frame/Button Close can't show a text"));

    // The earlier misses must not be remembered: the same name is looked up again and now found.
    SceneObject::Create("Crown", view->sceneObject->Find("Frame")).Add<ContextCompositor>();
    EXPECT_TRUE(view->Optional("Crown")) << "it came later, below an object that is no element";
}

TEST_F(ViewTest, NothingIsMissingFromOneThatIsBeingDestroyed) {
    // Taken before the destruction. No frame runs afterwards in this test, so the object is still
    // on its way out while it is used.
    const auto& dying = *view;
    const Element button = dying.Find("Button Close");
    bool hears = false;
    // Act ties the function to the view: calling it later does nothing once the view is being
    // destroyed.
    const Callback<void()> answer = view->Act<>([&] { hears = true; });
    Destroy(dying.sceneObject);
    answer();
    EXPECT_FALSE(hears);
    dying.Find("Button Close/Text").SetText("too late");
    button.Find("Text").SetText("too late");
    EXPECT_FALSE(log.Has("[Fault")) << log.lines.back().text;
}

TEST_F(ViewTest, ActionsReplaceEachOtherAndEndWithTheView) {
    world.Frame(0.01);
    // Asks for the setup once more after a frame has run; it must still have happened just once.
    view->InitProperty();
    EXPECT_EQ(view->setUps, 1);

    std::string heard;
    view->OnClick("Button Close", [&] { heard += "first"; });
    // Takes the place of the first action on the same button, so a click is heard once.
    view->OnClick("Button Close", [&] { heard += "click "; });
    view->OnMetaEvent("Gift", [&](const EventData& event) { heard += event.value.Text(); });
    const Element button = view->Find("Button Close");
    button.Click();
    EventSender::SendGlobalMetaEvent({"Gift", 0, 7});
    EXPECT_EQ(heard, "click 7");

    Destroy(*view);
    world.Frame(0.01);
    // The element was kept from before, so this click reaches for a button that has gone with its
    // view.
    button.Click();
    EventSender::SendGlobalMetaEvent({"Gift", 0, 7});
    EXPECT_EQ(heard, "click 7");
}

TEST_F(ViewTest, APopupAnswersWhoHasOpenedIt) {
    int callbacks = 0;
    view->Register("OnCalleeCallback", Callback<void()>([&] { ++callbacks; }));
    view->Question();
    // The popup is on top as soon as the call returns, before any frame, and knows its caller and
    // the values it was given.
    EXPECT_EQ(Top().GetCaller(), view->sceneObject);
    EXPECT_EQ(Top().Board().GetValue<int>("coin"), 5);
    OpenView& asked = Top();
    asked.CloseWith(3);
    // The first answer stands: neither the 4 nor a second callback may arrive.
    asked.CloseWith(4);
    world.Frame(0.01);
    EXPECT_EQ(view->answer, Value(3));
    EXPECT_EQ(callbacks, 1);
    EXPECT_FALSE(popups.Exist());

    view->Question();
    // Closed from outside, without an answer. The routine must go on all the same, with an empty
    // Value in place of the 3 from before.
    MetaPopupUtils::ClosePopup(Top().sceneObject);
    world.Frame(0.01);
    EXPECT_EQ(view->answer, Value()) << "nobody waits for ever for one that was swept away";
}

TEST_F(ViewTest, TheBackButtonClosesWhatIsOnTop) {
    view->Question();
    OpenView& lower = Top();
    lower.Question();
    OpenView& upper = Top();
    // Comes in the same frame as the opening, so it is ignored. After 0.6 seconds the popup would
    // take it.
    app.Get<BackButtonManager>()->OnBackButtonDown();
    EXPECT_EQ(popups.popupCount(), 2) << "that was meant for what lay there before";
    for (int frame = 0; frame < 3; ++frame) world.Frame(0.2);
    upper.Find("Button Close").SetActive(false);
    app.Get<BackButtonManager>()->OnBackButtonDown();
    EXPECT_EQ(popups.popupCount(), 2) << "it can't be closed, and what is below it isn't";
    upper.Close();
    // The lower window has been there long enough, so this press counts at once.
    app.Get<BackButtonManager>()->OnBackButtonDown();
    EXPECT_TRUE(lower.IsClosed());
}

TEST_F(ViewTest, APopupInWhichSomethingHasFailedCanBeLeft) {
    // Hides the log of the fixture while an exception escapes from a routine.
    const CapturedLog log;
    view->Question();
    OpenView& wheel = Top();
    const Element close = wheel.Find("Button Close");
    close.SetActive(false);
    wheel.Fail();
    for (int frame = 0; frame < 3; ++frame) world.Frame(0.01);
    // The failure itself brings the hidden button back, and with it the back button works again.
    EXPECT_TRUE(close.IsActive());
    app.Get<BackButtonManager>()->OnBackButtonDown();
    EXPECT_TRUE(wheel.IsClosed());
}

TEST_F(ViewTest, TheBackButtonPressesTheOnlyOneThatAWindowHas) {
    std::string window = WINDOW;
    // 12 is the length of "Button Close". The window now has one button, and none with the name
    // that closes.
    window.replace(window.find("Button Close"), 12, "Button Collect");
    OpenView& prize = *::Build(window).Get<OpenView>();
    int presses = 0;
    prize.OnClick("Button Collect", [&] { ++presses; });
    prize.OnBack();
    EXPECT_EQ(presses, 1);
    // With a second button there is no single one to press, so the back button does nothing.
    SceneObject::Create("Button Share", prize.sceneObject).Add<Button>();
    prize.OnBack();
    EXPECT_EQ(presses, 1) << "the player has a choice";
}

TEST_F(ViewTest, AnErrorIsToldOnceWhetherTheViewIsThereOrNot) {
    using Asked = Asking<ClientModels::CouponResponse>;
    // A listed refusal has its own text. For the others, Tell changes the words for some errors
    // and GoOn keeps silent, though never about the end of the session.
    const Asked refusing{.refusals = {{Error::COUPON_EXPIRED_ERROR, "TOO_LATE"}}}, telling{.unlisted = Unlisted::Tell},
        goingOn{.unlisted = Unlisted::GoOn};
    const struct {
        Asked how;
        Error error;
        std::string told;
    } cases[] = {
        {{}, Error::OK, ""},
        {{}, Error::COOLTIME_NOT_YET_ERROR, "ERROR_COOLTIME_NOT_YET"},
        {{}, Error::COUPON_EXPIRED_ERROR, "ERROR_NOT_POSSIBLE"},
        {{}, Error::INTERNAL_ERROR, "ERROR_UNEXPECTED"},
        {refusing, Error::COUPON_EXPIRED_ERROR, "TOO_LATE"},
        {telling, Error::COOLTIME_NOT_YET_ERROR, "ERROR_COOLTIME_NOT_YET"},
        {telling, Error::INTERNAL_ERROR, "ERROR_SOMETHING_WRONG"},
        {goingOn, Error::COUPON_EXPIRED_ERROR, ""},
        {goingOn, Error::SESSION_EXPIRED_ERROR, "ERROR_SESSION_EXPIRED"},
    };
    for (const bool stays : {true, false})
        for (auto [how, error, told] : cases) {
            bool applied = false;
            how.apply = [&](const auto&) { applied = true; };
            Refuse(error);
            view->answer.reset();
            view->sceneObject->SetActive(true);
            view->Redeem(how);
            // A popup covers the screen while the request is under way; its closing below marks
            // that the answer has been dealt with.
            EXPECT_TRUE(popups.Exist());
            // Switching the view off ends its routine, so the answer stays empty. The error is
            // told and a success applied nevertheless.
            view->sceneObject->SetActive(stays);
            ASSERT_TRUE(RunFramesUntil(world, [&] { return !popups.Exist(); }));
            world.Frame(0.01);
            const std::string text = TakeTold();
            EXPECT_TRUE(told.empty() ? text.empty() : text.find(told) != text.npos) << text;
            EXPECT_EQ(applied, error == Error::OK);
            EXPECT_EQ(view->answer, stays ? std::optional<Value>(error) : std::nullopt);
        }
}

TEST_F(ViewTest, TheEndOfTheSessionIsToldWhenWhoHasAskedIsGone) {
    Refuse(Error::SESSION_MULTI_LOGIN_ERROR);
    {
        // Held until the view is destroyed and a frame has passed, so that the server can't answer
        // any sooner.
        const std::lock_guard noAnswerYet(mutex);
        KorvaneClientAPI::CouponRedeem({}, nullptr, Bind(view.Get(), &OpenView::OnError));
        Destroy(*view);
        world.Frame(0.01);
    }
    // TakeTold clears what it reads, but the search runs on the same text, so nothing is lost
    // between two checks.
    EXPECT_TRUE(RunFramesUntil(world, [&] { return TakeTold().find("MULTI_LOGIN") != std::string::npos; }));
}

TEST_F(ViewTest, ABadgeIsMadeOnceAndCountsUpTo99) {
    const Element area = Element::Of(&::Build(R"({"name": "Area", "ContextCompositor": {}})"));
    // The text stops at 99+, but the animator receives the full 100. A new one shows N and the
    // value 1 even with a count of 0.
    for (const auto& [isNew, count, text, value] :
         {std::tuple(false, 99, "99", 99), std::tuple(false, 100, "99+", 100), std::tuple(true, 0, "N", 1)}) {
        MetaObjectUtils::UpdateBadge(area, isNew, count);
        EXPECT_EQ(area.Find("Badge/Text").GetText(), text);
        EXPECT_EQ(area.Find("Badge").GetInt(), value);
    }
    // The first update makes the badge and the other two reuse it.
    EXPECT_EQ(area.GetObject()->GetChildren().size(), 1u);
}

TEST(MetaContextElementUtilsTest, ALongTextIsCutBetweenLetters) {
    using MetaContextElementUtils::GetMaximumLengthExceededChangeText;
    // The length counts letters, not bytes: these four take 1, 1, 2 and 4 bytes, and a cut after 4
    // bytes would lose the cherry.
    EXPECT_EQ(GetMaximumLengthExceededChangeText("Zoë🍒Smith", 4), "Zoë🍒...");
    // A text that just fits gets no dots, and a length of 0 sets no limit.
    for (const int length : {0, 3, 4}) EXPECT_EQ(GetMaximumLengthExceededChangeText("Zoë", length), "Zoë");
}
