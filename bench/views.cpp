// What views cost: long lists, countdowns, popups that come and go, and a long chat.
#include <malloc.h>

#include "Figures.h"
#include "TestFolders.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/CommonPopups.h"
#include "club/ClubTour.h"
#include "club/chat/screen/ChattingArea.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/text/StringTableUtils.h"
#include "engine/app/App.h"
#include "engine/content/BundleOpening.h"
#include "engine/content/SceneFile.h"
#include "engine/files/Preferences.h"
#include "engine/object/World.h"
#include "engine/ui/Ui.h"
#include "local/features/Inbox.h"
#include "local/features/Rewards.h"
#include "state/metagames/Competitions.h"
#include "tours/Tour.h"
#include "views/MetaContextElementUtils.h"
#include "views/PopupView.h"
#include "views/list/RecyclingList.h"
#include "views/metagames/MetaGameDoor.h"
#include "wire/messages/Season.h"

using namespace Korvane;

namespace Bench {

constexpr double FRAME = 1.0 / 60;

// As much of the app as views need, with the lobby's own content.
struct Stage {
    // Members are initialised in the order of their declaration, so world comes first, then
    // canvas, and both exist before this body runs. The "TIME" text is registered last, once the
    // object that holds the string table has been built; MeasureCountdowns formats with it.
    Stage() {
        Ui::Join(world);
        AssetBundleManager::SetLoadedAssetBundle("lobby0", OpenBundle("lobby0"));
        Build(R"({"name": "Texts", "BlackboardHolder": {}, "StringTable": {"globalBlackboard": "."}})");
        StringTableUtils::UpdateString(StringTableType::Global, {{"TIME", "{4:00}:{2:00}:{3:00}"}});
    }

    // The content lives only for this call, and the caller gets a reference to an object that it
    // doesn't own. Without a parent a null one is passed on, as for canvas.
    static SceneObject& Build(std::string_view json, SceneObject* parent = nullptr) {
        Content content("bench");
        return BuildSceneObject(Json::Parse(json), parent, content);
    }
    // Counts by Rectangle, so an object without one doesn't show here. MeasurePopups uses the
    // difference of two such counts, not the count itself.
    int CountObjects() const { return static_cast<int>(world.FindAll<Rectangle>(true).size()); }

    World world;
    SceneObject& canvas = Build(R"({"name": "Popup Manager", "Canvas": {}, "PopupManager": {}, "BackButtonManager": {},
                                    "children": [{"name": "Area", "anchor": "Fill"}]})");
};

void MeasureList(Figures& figures) {
    Stage stage;
    // The count must be at least 100, as the list starts at count - 100: at 99,900 for the long
    // one and at 0 for the short. Both then have 100 rows from there to the end, and index % 100
    // gives them equal labels: row 99,905 shows 5, as row 5 does. So the two runs do the same work
    // but for the length of the list.
    const auto make = [&](int count) -> RecyclingList& {
        auto& list = *Stage::Build(R"({"name": "List", "size": [600, 500], "RecyclingList": {"content": "Content",
            "spacing": 8, "templates": ["Row"]}, "children": [{"name": "Content", "anchor": "Fill"},
            {"name": "Row", "active": false, "size": [0, 72], "Label": {}, "ContextRichText": {"richText": "."}}]})",
                                   &stage.canvas)
                          .Get<RecyclingList>();
        list.SetItems(count, [](SceneObject& row, int index) { Element::Of(&row).SetNumber(index % 100); });
        list.MoveToIndex(count - 100);
        return list;
    };
    // Down through ninety rows and up again, a notch of the wheel a frame.
    const auto scroll = [&](RecyclingList& list) {
        // The 120 notches down and 120 up cancel out, so a run ends where it began and can be
        // repeated over the same rows.
        for (int frame = 0; frame < 240; ++frame) {
            PointerEvent wheel{.scroll = {0, frame < 120 ? -1.0f : 1.0f}};
            list.OnScroll(wheel);
            stage.world.Frame(FRAME);
        }
    };
    RecyclingList &many = make(100'000), &few = make(100);
    // This untimed run fills the window of the long list first. The rows counted after it are the
    // baseline for the last figure.
    scroll(many);
    const size_t rows = many.content->sceneObject->GetChildren().size();
    const auto [ofMany, ofFew] = QuickestOfTwo(200, [&] { scroll(many); }, [&] { scroll(few); });
    figures.AtMost("scrolling a list of 100,000 rows, times one of 100", ofMany / ofFew, 1.2);
    // The limit of 0 means that rows have to be reused: a single child added to the content during
    // the timed runs breaks it.
    figures.AtMost("rows made once its window is full",
                   static_cast<double>(many.content->sceneObject->GetChildren().size() - rows), 0);
}

void MeasureCountdowns(Figures& figures) {
    Stage stage;
    // Captured by reference below, so time runs on from one run to the next. A run adds 600 * 17 =
    // 10,200 ms, and a day holds more than 8,000 of those, so the countdowns don't reach their
    // target while they are measured.
    int64_t now = 1'800'000'000'000;
    HeldClock calendar(now);
    const auto makeHundred = [&](SceneObject& below) {
        std::vector<Element> timers;
        for (int i = 0; i < 100; ++i)
            timers.push_back(Element::Of(MetaObjectUtils::MakePrefab("Remaining Timer", &below)));
        return timers;
    };
    SceneObject& running = SceneObject::Create("Running", &stage.canvas);
    for (const Element& timer : makeHundred(running))
        MetaContextElementUtils::SetCommonRemainingTimer(
            timer, {.targetTimestamp = now + TimeUtils::ONE_DAY_MS, .textFormatKey = "TIME"});
    std::vector<Element> labels;
    // These hundred hang directly below the canvas and not below "Running", so switching that off
    // leaves them active. They have no target time; their text changes only when runTenSeconds
    // sets it.
    for (const Element& timer : makeHundred(stage.canvas)) labels.push_back(timer.Find("Text"));

    int64_t shown = 0;
    const auto runTenSeconds = [&](bool counts) {
        // Either the countdowns are active or the plain labels are set by hand, so each run pays
        // for one way of updating a hundred texts.
        running.SetActive(counts);
        for (int frame = 0; frame < 600; ++frame) {
            calendar.Set(now += 17);
            ++shown;
            // The values go by their index into "{4:00}:{2:00}:{3:00}": with shown at 125 the
            // label reads 23:02:05. As shown grows every frame, the text differs from the one
            // before and can't be skipped as unchanged.
            if (!counts)
                for (const Element& label : labels) label.SetGlobalText("TIME", 0, 0, shown / 60 % 60, shown % 60, 23);
            stage.world.Frame(FRAME);
        }
    };
    const auto [counting, setting] = QuickestOfTwo(20, [&] { runTenSeconds(true); }, [&] { runTenSeconds(false); });
    // A text in whole seconds changes about 10 times in the 600 frames, while the labels change
    // 600 times. That is about a sixtieth, and the limit of a tenth leaves room for checking the
    // time each frame.
    figures.AtMost("a frame with 100 countdowns, times one that sets 100 labels anew", counting / setting, 0.1);
}

void MeasurePopups(Figures& figures) {
    Stage stage;
    // The popup gets three frames of a tenth of a second before it is closed. The last loop runs
    // until the reference turns null, so a visit ends only when the popup is really gone, not
    // merely told to close.
    const auto visit = [&] {
        const Ref popup = MetaPopupUtils::OpenYesNo("Once more?", [] {});
        for (int frame = 0; frame < 3; ++frame) stage.world.Frame(0.1);
        popup->Get<PopupView>()->Close();
        while (popup) stage.world.Frame(0.1);
    };
    // The first visit pays for whatever is made once and kept, so that it counts in the baseline.
    // The loop below starts at 1 and adds 999 visits, which makes 1,000.
    visit();
    const int objects = stage.CountObjects();
    const size_t memory = mallinfo2().uordblks;
    for (int i = 1; i < 1000; ++i) visit();
    figures.AtMost("objects left by 1,000 popups, over those left by one", stage.CountObjects() - objects, 0);
    // The limit allows growth by a thousandth: with 100,000,000 bytes in use after the first
    // popup, 100,000 more, or about 100 bytes for each of the other 999.
    figures.AtMost("memory in use after 1,000 popups, times that after one",
                   static_cast<double>(mallinfo2().uordblks) / static_cast<double>(memory), 1.001);
}

// The open chat of the real program, from a poll's answer to the balloons in their places.
struct LongChat : Tour {
    // The test framework demands a body; an empty one lets main create the fixture and call its
    // measuring method directly.
    void TestBody() override {}

    void Measure(Figures& figures) {
        Start();
        Chat::ChattingController& screen = *Chat::ChattingController::Open(nullptr);
        // Well above the 10,000 lines of the longer chat and those added while timing, so that
        // this limit doesn't cut the chat short.
        screen.maxDataCount = 100'000;
        WaitFor("Chatting/Text Balloon System");
        channel = Chat::ChatMessenger::Instance()->GetChatMessengerChannel(screen.GetCurrentChannelID());
        double ofFew = 1e9, ofMany = 1e9;
        // Short and long chats take turns, so a slow spell of the machine is unlikely to hit only
        // one of them, and the best of five rounds counts.
        for (int round = 0; round < 5; ++round) {
            ofFew = std::min(ofFew, TimeNewLine(screen, 100));
            ofMany = std::min(ofMany, TimeNewLine(screen, 10'000));
        }
        figures.AtMost("a new line in a chat of 10,000, times one in a chat of 100", ofMany / ofFew, 1.2);
    }

    // Empties the channel and fills it anew before timing, so rounds don't build on each other.
    // Each timed delivery adds a line itself, so the chat grows slightly meanwhile. The channel
    // must have been set by Measure.
    double TimeNewLine(Chat::ChattingController& screen, int lines) {
        channel->OnRemoveChatPolls(SIZE_MAX);
        screen.ChangeChannelType(Chat::ChannelType::Global);
        Deliver(lines);
        return Quickest(20, [&] { Deliver(1); });
    }

    // Hands over all lines in one batch and then runs the layout, which therefore is part of the
    // time. Ids keep rising across calls, so none comes twice. Initialisers in braces run from
    // left to right, so userId already sees the raised id: odd ones are Ada's, even ones Emi's.
    void Deliver(int count) {
        Chat::ChatPolls polls;
        for (int i = 0; i < count; ++i) {
            Chat::ChatPoll poll{.id = ++lastId, .channelId = channel->channelID, .userId = lastId % 2 ? "Ada" : "Emi"};
            Chat::ChatPollExtension::ApplyData(poll, ClientModels::ChatDataMessage{.message = "Good luck, everyone!"});
            polls.push_back(poll);
        }
        channel->OnAddChatPolls(polls);
        Layout::Run();
    }

    Ref<Chat::ChatMessengerChannel> channel;
    int64_t lastId = BEGINNING + Local::DAY;
};

// From the tap to the first picture with rows, the local server's answer included.
struct FullInbox : Tour {
    void TestBody() override {}

    // The inbox is emptied and filled before Start. Only Open is timed; going back and waiting
    // until the popup is gone happen outside, so that each visit opens it afresh.
    double TimeOpening(int items) {
        Amend("inbox", R"({"mail": null, "banners": null, "ads": null})");
        Prepare([&](Local::Call& call) {
            const auto coins = Local::DescribeRewards(Json::Object{{"coins", 1000}})[0];
            for (int i = 0; i < items; ++i)
                Local::SendToInbox(call, coins, ClientModels::RewardCauseType::GM_GIFT, "A gift", "With best wishes.");
        });
        Start();
        double quickest = 1e9;
        for (int visit = 0; visit < 20; ++visit) {
            quickest = std::min(quickest, Quickest(1, [&] { Open(); }));
            Back();
            WaitUntilGone("Inbox");
        }
        return quickest;
    }

    // Runs frames until the list has a visible row, so the inbox must not be empty. The painting
    // at the end belongs to the time too.
    void Open() {
        const Ref list = MetaPopupUtils::OpenPopup("Inbox Scene", nullptr)->GetAllBelow<RecyclingList>(true).at(0);
        while (list->GetVisibleRows().empty()) Frame();
        app->Paint();
    }
};

// The card album, opened through its door, and its list scrolled down and up.
struct FullCardAlbum : Tour {
    void TestBody() override {}

    explicit FullCardAlbum(int cards) {
        Prepare([&](Local::Call& call) {
            auto& held = call.player.Kept<ClientModels::MergeCardAlbumInfo>("cardAlbum").inventoryCardList;
            // Ids stay within 0 to 71 and repeat: 20 cards are all different, while of 2,000 the
            // ids 0 to 55 come 28 times and the rest 27 times.
            for (int card = 0; card < cards; ++card) held.push_back(card % 72);
        });
        Start();
        Preferences::Current().SetInt("MERGE_CARD_ALBUM_TUTORIAL_TAB_CARDS", 1);
    }
    void Open() {
        MetaGameDoor::Find(MetaGameType::MERGE_CARD)->Open(nullptr);
        while (!Find("Card Album/Cards/Card Row")) Frame();
        app->Paint();
    }
    void Close() {
        Back();
        WaitUntilGone("Card Album");
    }
    // Four rounds of 15 notches down and 15 up. The album must be open, as the list is looked up
    // anew on each call.
    void Scroll() {
        auto& list = *Find("Card Album/Cards")->Get<RecyclingList>();
        for (int frame = 0; frame < 120; ++frame) {
            PointerEvent wheel{.scroll = {0, frame % 30 < 15 ? -1.0f : 1.0f}};
            list.OnScroll(wheel);
            Frame();
        }
    }
};

// The people of the arena, scrolled down and up.
struct FullArena : ClubTour {
    void TestBody() override {}

    double TimeScrolling(size_t people) {
        Amend("club_arena",
              R"({"events": [{"hours": 24, "info": {"id": 303, "type": "CLUB_ARENA", "constraints": {}}}]})");
        BeMember();
        Start();
        MetaGameDoor::Find(MetaGameType::CLUB_ARENA)->Open(nullptr);
        Tap("Popup Information/Button Close");
        WaitFor("Club Arena/Opponent Player Area");
        const BlackboardList members = Competition::ARENA.GetMembers();
        // Appends the list's own entries in turn until it is long enough: three members A, B, C
        // become A, B, C, A, B and so on. It needs one entry to begin with, and then i stays below
        // the size, as both grow by one. This happens before the leaders are opened, so that they
        // show the long list.
        for (size_t i = 0; members.size() < people; ++i) members->push_back(members[i]);
        Tap("Button Leaders");
        WaitFor("Popup Leaders/Leader Row");
        auto& list = *Find("Popup Leaders")->GetAllBelow<RecyclingList>(true).at(0);
        // At least 100 people are needed: 100 give index 0, 10,000 give 9,900, so both runs scroll
        // through the last hundred.
        list.MoveToIndex(static_cast<int>(people) - 100);
        return Quickest(10, [&] {
            for (int frame = 0; frame < 120; ++frame) {
                PointerEvent wheel{.scroll = {0, frame < 60 ? -1.0f : 1.0f}};
                list.OnScroll(wheel);
                Frame();
            }
        });
    }
};

void MeasureCardAlbum(Figures& figures) {
    const auto measure = [](int cards) {
        FullCardAlbum album(cards);
        double opening = 1e9;
        for (int visit = 0; visit < 20; ++visit) {
            opening = std::min(opening, Quickest(1, [&] { album.Open(); }));
            // The album stays open after the last visit, because Scroll needs its list.
            if (visit < 19) album.Close();
        }
        return std::pair(opening, Quickest(10, [&] { album.Scroll(); }));
    };
    const auto [openingFew, scrollingFew] = measure(20);
    const auto [openingMany, scrollingMany] = measure(2000);
    // The difference in seconds is turned into frames: 0.12 s against 0.10 s would be 1.2 frames,
    // over the limit of 1.
    figures.AtMost("frames that an album of 2,000 cards opens later than one of 20", (openingMany - openingFew) / FRAME,
                   1);
    figures.AtMost("scrolling it, times that of 20", scrollingMany / scrollingFew, 1.2);
}

}

int main() {
    Figures figures;
    Bench::LongChat().Measure(figures);
    Bench::MeasureCardAlbum(figures);
    // Each fixture is a temporary that is destroyed at the end of its statement, so the arena of
    // 100 is gone before that of 10,000 starts.
    const double ofFewPeople = Bench::FullArena().TimeScrolling(100);
    figures.AtMost("scrolling 10,000 people of the arena, times 100",
                   Bench::FullArena().TimeScrolling(10'000) / ofFewPeople, 1.2);
    const double ofFewItems = Bench::FullInbox().TimeOpening(20);
    figures.AtMost("opening an inbox of 1,000 items, times one of 20",
                   Bench::FullInbox().TimeOpening(1000) / ofFewItems, 3);

    // The stages below don't call a tour's Start, so folders and built-in content are set up here
    // first. The variable must outlive them, as its root holds their data and cache.
    const TestFolders folders;
    Files::SetFolders({InProject("content"), folders.root / "data", folders.root / "cache"});
    OpenBuiltIn();
    Bench::MeasureList(figures);
    Bench::MeasureCountdowns(figures);
    Bench::MeasurePopups(figures);
    // No test runner is at work here, so failed checks within the tours have to be asked for.
    // Either kind of failure makes the exit code 1.
    return figures.GetExitCode() || testing::Test::HasFailure();
}
