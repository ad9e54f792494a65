/*
 * Tries small popups that depend on something outside them: pictures from a web server run by the
 * test itself, and friends who are suggested. For the pictures the lobby's answer is made to point
 * at that server before each start. For the friends the chooser is opened twice, so that the
 * second time shows what the first has changed.
 */
#include "HttpServer.h"
#include "app/popup/MetaPopupUtils.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/Texture.h"
#include "shop/deals/OffersTour.h"
#include "state/social/Friends.h"

namespace Korvane {

namespace {

using SmallPopupsTour = OffersTour;

}

TEST_F(SmallPopupsTour, ShowsWhatItCanOfPicturesFromTheWeb) {
    const std::string picture = EncodePng(Texture(8, 8));
    HttpServer web([&](const HttpServer::Request& request) {
        // The picture is sent with the 404 too, so the status alone decides whether it may be
        // used.
        return HttpServer::Answer{.status = request.target == "/good.png" ? 200 : 404, .body = picture};
    });
    const auto announce = [&](const char* target) {
        Amend("season", R"({"answers": {"LobbyResponseV8": {"clubArenaRankingPopupInfo": {"backgroundImageUrl": ")" +
                            web.GetUrl(target) +
                            R"(", "clubRanking": [{"clubName": "<b>Aces"}, {"clubName": "Kings"}]}}}})");
        Start();
        MetaPopupUtils::OpenPopup("Popup Meta Game End Notice Scene", nullptr);
    };
    announce("/missing.png");
    // The ranks have to appear even though their picture cannot be had.
    WaitUntil("the ranks without a picture", [&] { return Shows("", "Kings"); }, 600);
    announce("/good.png");
    WaitUntil("the ranks", [&] { return Shows("", "Kings"); }, 600);
    Stop("end notice");
    Back();
    WaitUntilGone("Popup Meta Game End Notice");

    const Ref image =
        MetaPopupUtils::OpenPopup("Popup Simple Image Scene", nullptr, {{"imageUrl", web.GetUrl("/good.png")}});
    Tap("Button Image");
    // The reference turns false once the popup is destroyed.
    WaitUntil("it closes", [&] { return !image; });
}

TEST_F(SmallPopupsTour, BefriendsThoseWhoAreTicked) {
    Start();
    const size_t before = BlackboardQueryUtils::GetFriendList(true).size();
    MetaPopupUtils::OpenPopup("Popup Challenge CTA Friend Suggest Choose Scene", nullptr);
    Tap("Friend Suggest Choose Cell/Toggle");
    Stop("chooser");
    Tap("Button Get");
    WaitForText("request sent");
    Back();
    WaitUntilGone("Popup Friend Suggest Choose");
    // The tap took away one of three ticks, so two requests were sent. The third person is the
    // single cell left when the chooser opens again.
    EXPECT_EQ(BlackboardQueryUtils::GetFriendList(true).size(), before + 2);

    MetaPopupUtils::OpenPopup("Popup Challenge CTA Friend Suggest Choose Scene", nullptr);
    Tap("Friend Suggest Choose Cell/Toggle");
    EXPECT_EQ(FindAll("Friend Suggest Choose Cell").size(), 1u);
    // With the last tick gone nobody is chosen, and the button disappears.
    EXPECT_FALSE(Find("Button Get"));
}

}
