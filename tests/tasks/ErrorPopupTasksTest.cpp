/*
 * Checks that errors raised by graph tasks queue up and are shown one at a time. Each task hands
 * its error to the handler, which writes the texts of the first one left to the blackboard.
 * Closing the popup drops that error, and showing it again brings up the next.
 */
#include <gtest/gtest.h>

#include "app/errors/ErrorPopupHandler.h"
#include "blackboard/RunTask.h"
#include "core/events/MessageDispatcher.h"
#include "core/text/StringTableUtils.h"

using namespace RedoDoror;

namespace {

struct ErrorPopupTasksTest : testing::Test, RunTask {
    ErrorPopupTasksTest() {
        SceneObject::Create("Strings").Add<StringTable>([&](StringTable& table) {
            table.globalBlackboard = &SceneObject::Create("Texts").Add<BlackboardHolder>();
        });
        StringTableUtils::UpdateString(
            StringTableType::Global,
            {{"ERROR_NOT_EXIST_ROOM", "Gone"}, {"ERROR_SESSION_EXPIRED", "Late"}, {"BUTTON_OKAY", "OK"}});
    }
    // What the popup shows of the first error that is left.
    std::string Shown() { return At("popupText") + "/" + At("popupButtonText1"); }

    Korvane::ErrorPopupHandler& handler =
        SceneObject::Create("Errors").Add<Korvane::ErrorPopupHandler>([&](auto& added) {
            // The handler shares the blackboard and owner of the tasks, so Shown can read what it
            // writes.
            added.handlerBB = &main;
            added.handlerOwner = &owner;
        });
};

}

TEST_F(ErrorPopupTasksTest, GraphsTellOfErrors) {
    const auto task = Read<ActionTask>("OpenCommonErrorPopup", R"("textString": "Full", "buttonString": "Well")");
    // The task keeps running until the button of its own popup is pressed, whatever errors arrive
    // meanwhile.
    EXPECT_EQ(task->Execute(&owner, &main), Status::Running);
    EXPECT_EQ(Do("OpenNotInRoomPopup"), Status::Success);
    EXPECT_EQ(Do("OpenLobbySessionExpiredPopup"), Status::Success);
    EXPECT_EQ(Shown(), "Full/Well");
    EXPECT_EQ(task->Execute(&owner, &main), Status::Running);
    handler.ExecuteCallback(0);
    EXPECT_EQ(task->Execute(&owner, &main), Status::Success);

    bool hasLeft = false;
    const MessageDispatcher::EventDelegate leave = [&](const EventData& event) { hasLeft = event.name == "LeaveGame"; };
    MessageDispatcher::Register("OnContentEvent", leave);
    // Closing comes before showing, otherwise the first error would still be the one on display.
    handler.CloseErrorPopup();
    handler.ShowPopup();
    EXPECT_EQ(Shown(), "Gone/OK");
    EXPECT_FALSE(hasLeft);
    handler.ExecuteCallback(0);
    EXPECT_TRUE(hasLeft);
    // The delegate refers to a local variable, so it must not stay registered.
    MessageDispatcher::UnRegister("OnContentEvent", leave);
    handler.CloseErrorPopup();
    handler.ShowPopup();
    EXPECT_EQ(Shown(), "Late/OK");
}
