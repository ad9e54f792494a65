/*
 * Checks the tasks that give an image element its picture, size and colour, with pictures from an
 * asset bundle and then from a test HTTP server. Bundle pictures are there when the task returns,
 * while web pictures arrive in later frames, so those tests call Wait before they look at the
 * result. The web tests mostly ask for several pictures in a row, because the last request has to
 * decide what is shown whatever order the answers come in. Pictures differ in width, which is how
 * a test knows which one it sees.
 */
#include <fstream>

#include "HttpServer.h"
#include "RunFrames.h"
#include "core/TestHost.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/host/MetaSystem.h"
#include "core/images/WebImageDownloader.h"
#include "engine/content/BundleOpening.h"
#include "engine/draw/ImageFile.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/layout/Rectangle.h"
#include "ui/ElementTasks.h"

using namespace RedoDoror;

namespace {

// Build returns the first element of the list, so Face has to stay in front. The member image is
// taken from face and must be declared after it.
struct ImageTasksTest : ElementTasks {
    SceneObject& face = Build(R"([{"name": "Face", "components": [{"type": "Rectangle"}, {"type": "Image"},
            {"type": "RedoDoror.ContextImage", "image": "."}]},
        {"name": "Plain", "components": [{"type": "RedoDoror.ContextCompositor"}]}])");
    const Image& image = *face.Get<Image>();
};

}

TEST_F(ImageTasksTest, PicturesComeOutOfBundles) {
    // The type is appended to the bundle name when combineApplicationType is set: "faces" becomes
    // "faces2", the name under which the bundle is registered.
    boards.settings.applicationType = 2;
    std::filesystem::create_directories(Files::GetFolders().content / "faces2");
    // The temporary stream closes at the end of the statement, so the file is complete before the
    // bundle is opened. A picture of 40 by 10 makes a mix-up of width and height visible.
    std::ofstream(Files::GetFolders().content / "faces2" / "Ann.png") << EncodePng(Texture(40, 10));
    AssetBundleManager::SetLoadedAssetBundle("faces2", OpenBundle("faces2"));
    EXPECT_EQ(
        DoOn("Face", "SetContextImage", R"("bundleName": "faces", "assetName": "Ann", "combineApplicationType": true)"),
        Status::Success);
    ASSERT_TRUE(image.GetPicture());
    // This reference keeps the picture at hand for putting it back after the image has been
    // emptied.
    const Ref<Picture> picture = image.GetPicture();

    const auto size = [&](const char* fields) {
        EXPECT_EQ(DoOn("Face", "SetContextImageScaler", fields), Status::Success);
        return face.Get<Rectangle>()->GetSize();
    };
    // The width becomes 20 and the height follows the picture: 20 * 10 / 40 = 5. Without a scale
    // type, as in the next line, the factor multiplies both sides, giving 80 by 20.
    EXPECT_EQ(size(R"("scaleType": "FixedWidth", "scaleFactor": 20)"), Vector2(20, 5));
    EXPECT_EQ(size(R"("scaleFactor": 2)"), Vector2(80, 20));
    // An asset that the bundle lacks is no failure, but the image loses its picture.
    EXPECT_EQ(DoOn("Face", "SetContextTextureImage", R"("bundleName": "faces2", "assetName": "Bob")"), Status::Success);
    EXPECT_FALSE(image.GetPicture());
    EXPECT_EQ(size(R"("scaleFactor": 3)"), Vector2(80, 20)) << "there is nothing to measure";
    main.SetValue("picture", picture);
    Do("SimpleSetContextImage", R"("elementName": "Face", "sprite": {"$": "picture"})");
    EXPECT_EQ(image.GetPicture(), picture);
    // Here the height is fixed at 5, and the width follows as 5 * 40 / 10 = 20.
    Do("SimpleSetContextImageScaler", R"("elementName": "Face", "scaleType": "FixedHeight", "scaleFactor": 5)");
    EXPECT_EQ(face.Get<Rectangle>()->GetSize(), Vector2(20, 5));
    EXPECT_EQ(Logged(), "");

    EXPECT_EQ(Do("SimpleSetContextImage", R"("elementName": "Gone")"), Status::Failure);
    EXPECT_EQ(Do("SimpleSetContextImageScaler", R"("elementName": "Plain")"), Status::Failure);
    EXPECT_EQ(DoOn("Plain", "SetContextImage"), Status::Failure);
    EXPECT_EQ(Logged(),
              "[Context] Gone is not found\n[Context] Plain is not IContextImage\n"
              "[Context] Plain is not IContextImage\n");
}

TEST_F(ImageTasksTest, ColoursStandAsTexts) {
    main.SetValue("element", Ref<ContextElement>(face.Get<ContextElement>()));
    // Two hex digits make one channel, so "ff0000" is full red, and the alpha that isn't given
    // becomes 1.
    for (const auto& [text, color] : {std::pair("ff0000", Color{1, 0, 0, 1}), {"", Color{1, 1, 1, 1}}}) {
        main.SetValue("color", std::string(text));
        EXPECT_EQ(Do("SetContextImageHexColor", R"("element": {"$": "element"}, "valueA": "/color")"), Status::Success);
        EXPECT_EQ(image.color, color);
    }
    main.SetValue("color", std::string("00ff00"));
    Do("SimpleSetContextImageHexColor", R"("elementName": "Face", "valueA": "color")");
    EXPECT_EQ(image.color, (Color{0, 1, 0, 1}));
    // A text that is no hex number makes the task fail. Its log lines are dropped below so that
    // the last check sees just the lost element.
    main.SetValue("color", std::string("green"));
    EXPECT_EQ(Do("SimpleSetContextImageHexColor", R"("elementName": "Face", "valueA": "color")"), Status::Failure);
    Logged();
    EXPECT_EQ(Do("SetContextImageHexColor", R"("element": {"$": "lost"}, "valueA": "color")"), Status::Failure);
    EXPECT_EQ(Logged(), "[Context] $lost is not IContextImage\n");
}

namespace {

// Stands in for the application's own rule on ignored users: three reports are still accepted, the
// fourth is not.
struct Host : Test::TestHost {
    bool IsIgnoredUser(const std::string& userId, int reportCount) override {
        return userId == "rude" || reportCount > 3;
    }
};

// The constructor can use server although it is declared further down, since all members are set
// up before the body runs. The tasks get the names of variables that hold the addresses, not the
// addresses themselves.
struct WebImageTasksTest : ImageTasksTest {
    WebImageTasksTest() {
        boards.settings.asyncLoadWebImageLimit = 4;
        MetaSystem::InitializeMetaSystem(std::make_unique<Host>());
        for (const char* name : {"a", "b", "missing"}) main.SetValue(name, server.GetUrl(std::string("/") + name));
        main.SetValue("empty", std::string());
        main.SetValue("reports", 0);
        main.SetValue("polite", std::string("polite"));
        main.SetValue("rude", std::string("rude"));
    }
    // Runs frames until the downloader has no open request for the three addresses, whether they
    // ended well or not. The expectation reports a wait that ends without this.
    void Wait() {
        EXPECT_TRUE(RunFramesUntil(boards.world, [&] {
            return std::ranges::none_of(std::array{"a", "b", "missing"}, [&](const char* name) {
                return downloader.CheckRequestedImageByURL(server.GetUrl(std::string("/") + name));
            });
        }));
    }
    // Both arguments are names of variables. The variable "reports" holds 0, so in these calls the
    // user alone decides whether the profile is ignored.
    Status ShowProfile(const std::string& url, const std::string& user) {
        return Do(
            "SimpleSetContextWebImageProfile",
            fmt::format(R"("elementName": "Face", "imageUrl": "{}", "targetUserId": "{}", "cachingType": "MemCache",
                                 "reportCount": "reports", "isIgnored": {{"$": "ignored"}})",
                        url, user));
    }
    float Width() const { return image.GetPicture() ? image.GetPicture()->GetSize().x : 0; }

    // Width 10 means "/a" and width 20 means "/b", while "/missing" answers with a 404 to bring
    // about a failed load.
    HttpServer server{[](const HttpServer::Request& request) -> HttpServer::Answer {
        if (request.target == "/missing") return {404, "no"};
        return {200, EncodePng(Texture(request.target == "/a" ? 10 : 20, 5))};
    }};
    WebImageDownloader& downloader = SceneObject::Create("Downloader").Add<WebImageDownloader>();
};

}

TEST_F(WebImageTasksTest, TheImageAskedForLastIsShown) {
    const auto show = [&](const char* url) {
        return Do("SimpleSetContextWebImage",
                  fmt::format(R"("elementName": "Face", "imageUrl": "{}", "cachingType": "MemCache",
                                 "isLoaded": {{"$": "loaded"}}, "isLoadFailed": {{"$": "failed"}})",
                              url));
    };
    EXPECT_EQ(show("b"), Status::Success);
    // Success means that the request was accepted, not that the picture is there: the width is
    // still 0 until Wait. The picture of "b" must not replace "a", even if it comes later.
    EXPECT_EQ(show("a"), Status::Success);
    EXPECT_EQ(Width(), 0);
    Wait();
    EXPECT_EQ(Width(), 10);
    EXPECT_EQ(DoOn("Face", "SetContextWebImage", R"("imageUrl": {"$": "b"}, "isLoaded": {"$": "loaded"})"),
              Status::Success);
    EXPECT_EQ(Width(), 20) << "at once, as it is here already";
    // An empty address succeeds and leaves the picture in place, unlike the profile task, which
    // hides the element.
    EXPECT_EQ(show("empty"), Status::Success);
    EXPECT_EQ(Width(), 20);
    EXPECT_EQ(At("failed"), "none");
    Logged();

    // A variable that doesn't exist fails at once and sets "failed" in the same run, with no
    // request to wait for.
    EXPECT_EQ(show("lost"), Status::Failure);
    EXPECT_EQ(At("failed"), "true");
    main.SetValue("failed", false);
    const auto task = Read<ActionTask>("SimpleSetContextWebImage", R"("elementName": "Face", "imageUrl": "missing",
        "isLoadFailed": {"$": "failed"})");
    // The run itself succeeds, and "failed" changes later, when the 404 has come in.
    EXPECT_EQ(task->Execute(&owner, &main), Status::Success);
    EXPECT_EQ(At("failed"), "false");
    Wait();
    EXPECT_EQ(At("failed"), "true");
}

TEST_F(WebImageTasksTest, APlayerIsSeenOnlyWithAPicture) {
    // The element stays visible while the request is open and is hidden when it has failed.
    EXPECT_EQ(ShowProfile("missing", "polite"), Status::Success);
    EXPECT_TRUE(face.IsActive());
    Wait();
    EXPECT_FALSE(face.IsActive());
    ShowProfile("a", "polite");
    Wait();
    EXPECT_TRUE(face.IsActive());
    EXPECT_EQ(Width(), 10);

    // The request for "b" is still open when the ignored user hides the element, so its answer
    // comes too late and must have no effect.
    ShowProfile("b", "polite");
    EXPECT_EQ(ShowProfile("a", "rude"), Status::Success);
    EXPECT_EQ(At("ignored"), "true");
    Wait();
    EXPECT_FALSE(face.IsActive()) << "an earlier picture that comes late doesn't bring it back";
    ShowProfile("missing", "polite");
    ShowProfile("a", "polite");
    Wait();
    EXPECT_TRUE(face.IsActive()) << "nor does an earlier failure hide it";
    EXPECT_EQ(ShowProfile("empty", "polite"), Status::Success);
    EXPECT_FALSE(face.IsActive());
    EXPECT_EQ(At("ignored"), "false");
    // No user is given here; the report count of 4 is above the host's limit of 3 and is enough by
    // itself.
    EXPECT_EQ(DoOn("Face", "SetContextWebImageProfile",
                   R"("imageUrl": {"$": "a"}, "reportCount": 4, "isIgnored": {"$": "ignored"})"),
              Status::Success);
    EXPECT_EQ(At("ignored"), "true");
    Logged();
    EXPECT_EQ(ShowProfile("lost", "polite"), Status::Failure);
    EXPECT_TRUE(Logged().ends_with("[Blackbaord]Null variable Found in lost\n"));
}
