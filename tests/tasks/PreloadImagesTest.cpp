/*
 * Checks which images a task fetches ahead of time from what the blackboard says will be shown.
 * The test writes messages into lists through ClientAPI2Blackboard, runs the task over frames
 * until it ends and compares the targets that the server was asked for. The server keeps its
 * requests through the whole test, so later results include earlier ones.
 */
#include <gtest/gtest.h>

#include <set>

#include "HttpServer.h"
#include "RunFrames.h"
#include "blackboard/RunTask.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/images/WebImageDownloader.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/Texture.h"
#include "state/LayoutImages.h"
#include "state/ServerValues.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"

using namespace Korvane;
using namespace Korvane::ClientModels;

namespace {

struct PreloadImagesTest : testing::Test, RunTask {
    // This body runs after the members are built, so the downloader is there when the limit is
    // set, and no task has run yet.
    PreloadImagesTest() { boards.settings.asyncLoadWebImageLimit = 4; }

    // A layout with these images; "+" marks those for the time of the level multiplier.
    template <class Message>
    Message With(MessageList<CommonComponent> Message::* list, std::initializer_list<std::string> images) const {
        Message message;
        for (const std::string& image : images) {
            CommonComponent component;
            // For "+b" the server is asked for "/b": the mark picks the component type and is cut
            // off the address.
            if (image[0] == '+') {
                component.type = InAppMessageComponentType::WEB_IMAGE_LM_ON;
                component.data = InAppMessageComponentWebImageLmOn{.imageUrl = server.GetUrl("/" + image.substr(1))};
            } else {
                component.type = InAppMessageComponentType::WEB_IMAGE;
                component.data = InAppMessageComponentWebImage{.imageUrl = server.GetUrl("/" + image)};
            }
            (message.*list).push_back(component);
        }
        return message;
    }
    template <class Message>
    void Set(const char* list, const List<Message>& messages) {
        BlackboardUtils::SetOrCreateList(&main, list, messages, [](Blackboard& to, const Message& message) {
            ClientAPI2Blackboard::Serialize(&to, message);
        });
    }

    HttpServer server{[](const HttpServer::Request& request) -> HttpServer::Answer {
        if (request.target == "/missing") return {404, "no"};
        return {200, EncodePng(Texture(2, 2))};
    }};
    WebImageDownloader& downloader = SceneObject::Create("Downloader").Add<WebImageDownloader>();
};

}

TEST_F(PreloadImagesTest, FetchesWhatTheLobbyIsAboutToShow) {
    const auto preload = [&] {
        const auto task = Read<ActionTask>("PreloadImages", R"("requests": {"$": "requests"})");
        Status status = Status::Running;
        // The condition executes the task itself, so the task makes one step at each check and the
        // last status is kept.
        EXPECT_TRUE(
            RunFramesUntil(boards.world, [&] { return (status = task->Execute(&owner, &main)) != Status::Running; }));
        EXPECT_EQ(status, Status::Success);
        std::set<std::string> targets;
        for (const auto& request : server.GetRequests()) targets.insert(request.target);
        return targets;
    };
    EXPECT_EQ(preload(), std::set<std::string>());

    ::Test::SetState(main, "/dailyBingoInfo/board/backgroundUrl", server.GetUrl("/missing"));
    // A marked image is passed over while its layout has a plain one, so "b" waits. The third
    // layout has nothing but "c", which is fetched.
    Set("noticeList", List{With(&Notice::commonComponentList, {"a", "+b"}), With(&Notice::commonComponentList, {}),
                           With(&Notice::commonComponentList, {"+c"})});
    auto bonus = With(&InAppMessageInfo::componentList, {"no"});
    bonus.type = InAppMessageType::BUY_A_BONUS_PURCHASE_POPUP;
    Set("inAppMessageList", List{bonus, With(&InAppMessageInfo::componentList, {"d", "e"})});
    SlotBanner banner;
    banner.noticeList.push_back(With(&SlotBannerNotice::commonComponentList, {"f"}));
    SlotBannerGroup group;
    group.slotBannerList.push_back(banner);
    Set("slotBannerGroupList", List{group});
    // One image is fetched for a layout: "d" is taken for its message and "e" is left. The bonus
    // message adds nothing, and the 404 for "/missing" doesn't make the task fail.
    EXPECT_EQ(preload(), (std::set<std::string>{"/a", "/c", "/d", "/f", "/missing"}));

    ::Test::SetState(main, "/showLevelMultiplierText", true);
    // Now the marked image of the first layout is the one that counts.
    EXPECT_TRUE(preload().contains("/b"));
}
