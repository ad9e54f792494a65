/*
 * Runs the graph tasks of content by name in scenes made for them, and compares what they write
 * with the screens on which the game shows the same data. The pivot is agent, the holder whose
 * blackboard gives the tasks their variables and takes their results; Show replaces it, and In,
 * Out and ClickOn look at it. StartWithScenes has to come before Show, since it registers the
 * bundle that the scenes are made from. Most tests bring the game's screen and their own scene to
 * the same state, run the tasks, and compare texts, buttons and events part by part.
 */
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/MetaPopupUtils.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/bundles/AssetBundleManager.h"
#include "engine/content/BundleOpening.h"
#include "engine/motion/animator/Animator.h"
#include "engine/ui/control/InputField.h"
#include "engine/ui/graphic/Image.h"
#include "events/Trigger.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/scratchers/Scratchers.h"
#include "meta/GraphTour.h"
#include "meta/lucky_five/LuckyFiveCards.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/GemJackpot.h"
#include "state/metagames/Scratchers.h"
#include "views/Element.h"
#include "views/list/RecyclingList.h"
#include "views/rewards/RewardPopups.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// Fills scenes of its own by the tasks that content has for that, and holds them against what the game shows.
class ScenesOfGraphsTour : public GraphTour {
protected:
    // The scenes are copied to the game's data first, and the bundle gets its name once the game
    // has started. The plain copy doesn't descend into subfolders and throws if a file is there
    // already, so this is meant for one call in a test.
    void StartWithScenes() {
        const auto folder = Files::GetFolders().data / "scenes";
        std::filesystem::create_directories(folder);
        std::filesystem::copy(InProject("tests/meta/scenes"), folder);
        Start();
        AssetBundleManager::SetLoadedAssetBundle("scenes", OpenBundle(folder));
    }
    // The agent of what follows.
    void Show(const char* scene) {
        // The previous scene goes first, so that paths don't lead into it any more. Beware after
        // ExpectToRewrite, or wherever else agent was pointed at a part of the game: this would
        // destroy that part.
        if (agent) Destroy(*agent->sceneObject);
        agent = MetaObjectUtils::MakePrefab("scenes", scene, MetaObjectUtils::MainCanvasAreaTransform())
                    ->GetOrAdd<BlackboardHolder>();
        // Lets the new objects live through a few frames before tasks look at them.
        Run(0.1);
    }
    // Its bundle comes with it.
    void VisitCollection() {
        // Goes in and out once. Afterwards prefabs can be made from "mgcollecting0", as the test
        // of the chests does.
        Tap("Event Button/Lobby Button Scene");
        Tap("Popup Common Ok/Button Yes");
        Back();
        WaitUntilGone("Collecting Game");
    }
    // What the lobby doesn't have under that name.
    static void AddToLobby(const char* name, const char* scene) {
        // Has to come after StartWithScenes, which provides the source, and before the task that
        // loads the asset. The result is dereferenced, so the scene must exist in the bundle.
        AssetBundleManager::SetLoadedAsset("lobby0", name,
                                           *AssetBundleManager::LoadAsset<SceneObject>("scenes", scene));
    }
    // Paths begin at the agent's object, unlike those of Text and Find, which begin at the whole
    // screen. An empty path is the object itself.
    Element In(std::string_view path) const { return Element::Of(agent->sceneObject).Find(path); }
    // Of what the game shows there, the tasks are to write these texts again.
    void ExpectToRewrite(const char* place, std::initializer_list<const char*> texts,
                         const std::function<void()>& fill) {
        // Remembers the texts that the game has written, blanks them, lets the tasks run and
        // expects the same again. Without the blanking, a task that does nothing would pass. Agent
        // stays on that part of the game afterwards, and the calls that follow rely on it.
        agent = WaitFor(place).Get<BlackboardHolder>();
        std::map<const char*, std::string> known;
        for (const char* const text : texts) {
            known[text] = In(text).GetText();
            In(text).SetText("");
        }
        fill();
        for (const auto& [text, shown] : known) EXPECT_EQ(In(text).GetText(), shown) << text;
    }
    // Clicks and returns the names of the events that were heard, in the order of the list and not
    // in that of their firing. An int that an event carries follows its name after a space. The
    // result is empty if nothing was heard, so comparing with one name also proves that the others
    // stayed silent.
    std::string ClickOn(std::string_view path, std::initializer_list<const char*> events) {
        std::string heard;
        std::vector<std::unique_ptr<EventTrigger>> triggers;
        // The triggers must exist before the click, as they hear only what is fired from then on.
        for (const char* const event : events)
            triggers.push_back(std::make_unique<EventTrigger>(agent->sceneObject, event));
        In(path).Click();
        for (size_t i = 0; i < triggers.size(); ++i)
            if (triggers[i]->IsTrigger()) {
                const Value& value = triggers[i]->EventData->value;
                heard += std::data(events)[i] + (value.As<int>() ? ' ' + value.Text() : "");
            }
        return heard;
    }
};

TEST_F(ScenesOfGraphsTour, ShowTheCollectionAsTheGameDoes) {
    Begin("collecting_game", "COLLECTING_GAME", R"({"collectingGameId": 1})");
    Amend("ads", R"({"answers": {"LoginResponse": {"values": {"misc": {"INHOUSE_ADS_ENABLED": true}}},
        "LobbyResponseV8": {"inAppMessageList": [{"id": 1, "type": "POPUP", "triggerV2List": [{"type": "INHOUSE_ADS_FOR_COLLECTING_GAME"}]}]}}})");
    StartWithScenes();
    // Gives each shared piece another count, 0, 1, 2 and so on, so that a piece shown in the wrong
    // place gives itself away. It is done before the collection is opened and reads them.
    Prepare([](Local::Call& call) {
        int count = 0;
        for (ClientModels::ScratcherPieceInfo& piece : Local::GetSharedPieces(call)) piece.possessions = count++;
    });
    Tap("Event Button/Lobby Button Scene");
    Tap("Popup Common Ok/Button Yes");
    Show("Collection");
    // Repeated after each change of card or chest, since the scene follows the blackboard only
    // when this task runs.
    const auto update = [&] {
        return Do("UpdateCollectingGame",
                  R"("bundle": "mgcollecting0", "sharedBundle": "scenes", "tableType": "Global")",
                  {"currentScratcherId", "isLoaded"});
    };
    ASSERT_EQ(Do("InitCollectingGame", R"("bundle": "mgcollecting0", "sharedBundle": "scenes")",
                 {"currentScratcherId", "shareItemCount"}),
              Status::Success);
    ASSERT_EQ(update(), Status::Success);
    EXPECT_TRUE(Out<bool>("isLoaded")) << "there is no picture to wait for";
    // The game turns by its arrow and the graph by its task, one card at a time, and each pair of
    // parts is compared before the next step.
    for (int card = 0; card < 5; ++card) {
        for (const char* const part : {"Scratcher Item 01", "Scratcher Item 02", "Scratcher Item 03",
                                       "Scratcher Item 04", "Base/Badge Area", "Top Prize Area"})
            EXPECT_EQ(Text(fmt::format("Collection/{}", part)), Text(fmt::format("Collecting Game/{}", part)))
                << part << " of card " << card;
        // The scene tells by the state of its button what the game tells by letting it be tapped.
        EXPECT_EQ(In("Base/Button Scratch").GetBool(), CanTap("Collecting Game/Base/Button Scratch"));
        Tap("Collecting Game/Base/Button Right");
        Do("UpdateAdjacentScratcherId", R"("right": true)", {"currentScratcherId"});
        update();
    }
    // Five steps to the right have gone full circle, so the current card is the one of index 0
    // again. Its left neighbour is therefore the last one, which the fifth tab has to name.
    const int first = Out<int>("currentScratcherId"), last = GetAdjacentScratcherId(first, false);
    EXPECT_EQ(first, ReadValue<int>(GetScratcherOfIndex(0), "scratcherId"));
    EXPECT_EQ(ClickOn("Tab Base Area/Tab Scratcher 5", {"OnSelectBottomScratcher"}),
              fmt::format("OnSelectBottomScratcher {}", last));
    // Jumps straight to a card instead of going to a neighbour, and reports in "update" that the
    // card has changed.
    Do("UpdateSpecificScratcherId", fmt::format(R"("nextScratcherId": {})", last), {"currentScratcherId", "update"});
    EXPECT_TRUE(Out<bool>("update"));
    // The zoom takes the card's picture from the lobby's bundle, so it has to be put there first.
    AddToLobby("Image Scratcher", "Image Scratcher");
    // The enlarged view must hold one picture in its area, not several on top of each other.
    Do("UpdateCollectingGameScratcherZoom", "", {"currentScratcherId", "isLoaded", "scratcherZoomInElement"});
    EXPECT_EQ(
        Element(Out<Ref<ContextElement>>("scratcherZoomInElement").Get()).Find("Scratcher Area").GetChildren().size(),
        1u);

    EXPECT_TRUE(In("Chest Free/Base On").IsActive());
    // Once the free chest is taken, its place goes to the chest for a video. That one shows
    // because the amendment above switched on ads of our own for the collection.
    Do("RequestFreePack");
    update();
    EXPECT_FALSE(In("Chest Free").IsActive()) << "a video brings one until the next";
    EXPECT_TRUE(In("Chest Bonus AD").IsActive());
    // Begins to listen before the clock is moved, or the event could pass unheard. The two seconds
    // after the skip give the timer time to notice.
    const EventTrigger due(agent->sceneObject, "OnEndTimer");
    Skip(4 * Local::HOUR);
    Run(2);
    EXPECT_TRUE(due.IsTrigger());

    Show("Making");
    // Works with the last card, whose id is still known from above. The number left to make has to
    // agree with the game's own calculation.
    Do("InitCollectingGameCreateScratcher", fmt::format(R"("scratcherId": {}, "bundle": "mgcollecting0")", last),
       {"isLoaded", "remainingCount"});
    EXPECT_EQ(FindAll("Making/Scratcher Item").size(), 4u);
    EXPECT_EQ(Out<int64_t>("remainingCount"), GetMakableScratcherCount(last));
}

TEST_F(ScenesOfGraphsTour, OpenChests) {
    Begin("collecting_game", "COLLECTING_GAME", R"({"collectingGameId": 1})");
    StartWithScenes();
    VisitCollection();
    MetaObjectUtils::MakePrefab("mgcollecting0", "Data", MetaObjectUtils::MainCanvasAreaTransform());
    Show("Chests");
    // The info has to be asked for before the free pack, and the pack before its id can be read
    // from the blackboard.
    ASSERT_EQ(Do("RequestCollectingGameInfo"), Status::Success);
    ASSERT_EQ(Do("RequestFreePack"), Status::Success);
    const int chest = Get<int>("/collectingGameInfo/freePackInfo/packId");

    constexpr const char* BUNDLES = R"("bundle": "mgcollecting0", "sharedBundle": "scenes", "tableType": "Global")";
    // Done twice, because entering a scene again must not add a second set of sounds.
    for (int i = 0; i < 2; ++i) Do("InitCollectingGameSound", R"("bundle": "scenes")");
    EXPECT_EQ(FindAll("Chests/Collecting Game Sounds").size(), 1u);
    ASSERT_EQ(Do("InitCollectingGameChestFree", R"("tableType": "Global")"), Status::Success);
    EXPECT_EQ(In("Text").GetText(), "Wooden chest");
    // Both clicks listen for the same two events, so each button is shown to fire its own and not
    // the other's.
    EXPECT_EQ(ClickOn("Button Collect", {"OnOpenChest", "OnCollect"}), "OnCollect");
    EXPECT_EQ(ClickOn("Full Cover Button", {"OnOpenChest", "OnCollect"}), "OnOpenChest");

    // Of nine chests six are shown, and chestCount is cut to that. The full nine are kept in
    // preservedCount and written on the badge, which stays hidden at first.
    agent->GetBlackboard().SetValue("chestCount", 9);
    const std::string kind = fmt::format(R"("chestId": {}, "sharedBundle": "scenes")", chest);
    ASSERT_EQ(Do("InitCollectingGameChestOpen", kind, {"chestCount", "preservedCount", "badgeElement"}),
              Status::Success);
    EXPECT_EQ(Out<int>("chestCount"), 6) << "as many as are shown";
    EXPECT_EQ(Out<int>("preservedCount"), 9);
    const Element badge(Out<Ref<ContextElement>>("badgeElement").Get());
    EXPECT_FALSE(badge.IsActive());
    EXPECT_EQ(badge.Find("Text").GetText(), "9");
    EXPECT_TRUE(Find("Effect Open/Effect Open Chest Bronze"));
    // Two chests wait their turn, and each call has to add one icon of its own.
    const Value waiting[] = {chest};
    for (int i = 0; i < 2; ++i) Call(*Find("Chests")->Get<EventBehaviour>(), "OnAddShadow", waiting);
    Run(0.3);
    EXPECT_EQ(FindAll("Base Add Shadow Anchor/Icon").size(), 2u);
    ASSERT_EQ(Do("InitCollectingGameBackground", kind, {"effect"}), Status::Success);
    // The effect has to belong to the same kind as the chest that was opened above.
    EXPECT_EQ(Out<Ref<SceneObject>>("effect")->name, "Effect Explosion Bronze");

    ASSERT_EQ(Do("RequestOpenPack", fmt::format(R"("chestId": {})", chest), {"chestCount"}), Status::Success);
    ASSERT_EQ(Do("InitCollectingGameChestResult", BUNDLES), Status::Success);
    // What the chest holds isn't fixed, so the number of cells is compared with the result and not
    // with a constant. It must not be zero, or the checks below would be met by empty lists.
    const size_t pieces = GetResultPieceList().size();
    ASSERT_GT(pieces, 0u);
    EXPECT_EQ(FindAll("Scroll Area/Scratcher Item").size(), pieces);
    EXPECT_EQ(ClickOn("Button Okay", {"OnCollect"}), "OnCollect");

    // The scene that the pieces move to, made from the same prefab under another name so that
    // paths can tell the two apart.
    SceneObject* const goal =
        MetaObjectUtils::MakePrefab("scenes", "Chests", MetaObjectUtils::MainCanvasAreaTransform(), {}, "Goal");
    // One place for each piece, numbered from 0, so that each has somewhere to go.
    for (size_t i = 0; i < pieces; ++i)
        MetaObjectUtils::MakePrefab("scenes", "Scratcher Item Position", goal->FindChild("Scratcher Item Area"), {},
                                    fmt::format("Scratcher Item Position {}", i));
    agent->GetBlackboard().SetValue("resultItemMoveScene", Ref(goal));
    agent->GetBlackboard().SetValue("scratcherItemAreaElement",
                                    Ref<ContextElement>(In("Scroll Area/Scratcher Item Area")));
    ASSERT_EQ(
        Do("MoveCollectingGameResultItem", "", {"resultItemMoveScene", "scratcherItemAreaElement", "itemToMoveCount"}),
        Status::Success);
    // The count of pieces on their way has run down to zero, and they now hang below the goal and
    // not merely above it on the screen.
    EXPECT_EQ(Out<int>("itemToMoveCount"), 0);
    EXPECT_EQ(FindAll("Goal/Scratcher Item").size(), pieces);
    EXPECT_TRUE(goal->Get<Animator>()->GetBool("Active"));

    ASSERT_EQ(Do("InitCollectingGameItemReceive", BUNDLES), Status::Success);
    EXPECT_EQ(In("Title Area/Text").GetText(), "FROM YOUR CLUB");
    EXPECT_EQ(ClickOn("Okay", {"OnCollect"}), "OnCollect");
}

TEST_F(ScenesOfGraphsTour, LeadToTheCollection) {
    Begin("collecting_game", "COLLECTING_GAME", R"({"collectingGameId": 1})");
    StartWithScenes();
    Show("Icons");
    ASSERT_EQ(Do("RequestCollectingGameInfo"), Status::Success);
    // The chest that is requested here is the one that the badges count further down.
    Do("RequestFreePack");
    ASSERT_EQ(Do("InitCollectingGameLobby", "", {"badgeObj"}), Status::Success);
    EXPECT_EQ(ClickOn("", {"OnOpenCollectingGameLoading"}), "OnOpenCollectingGameLoading");
    // The first task prepares the icon without a badge; the number comes with the update.
    EXPECT_FALSE(Find("Icons/Badge"));
    ASSERT_EQ(Do("UpdateCollectingGameLobby"), Status::Success);
    EXPECT_EQ(Text("Icons/Badge"), "1") << "the free chest";

    const std::initializer_list<const char*> areas{"iconAreaElement", "badgeAreaElement", "lockedIconElement",
                                                   "lockedSpeechBalloonElement"};
    // Nothing is locked so far, so the plain icon has to stay and the locked one must not be made.
    ASSERT_EQ(Do("InitCollectingGameLevelLocked", "", areas), Status::Success);
    ASSERT_EQ(Do("UpdateCollectingGameLevelLocked", "", areas), Status::Success);
    EXPECT_TRUE(In("Icon Area").IsActive());
    EXPECT_FALSE(Find("Collecting Game Icon Locked"));
    // The lock needs both the switch among the values and the feature in the list. With the two
    // set, the same task as before has to swap the icons.
    BlackboardUtils::SetOrCreateValue(BlackboardUtils::FindValue<Ref<Blackboard>>("/values/misc"),
                                      "ENABLE_META_EVENT_LEVEL_LOCK", true);
    BlackboardUtils::SetOrCreateValue(
        MainBlackboard::Get(), "lockedFeatureList",
        List<ClientModels::LockedFeatureType>{ClientModels::LockedFeatureType::META_GAME});
    ASSERT_EQ(Do("UpdateCollectingGameLevelLocked", "", areas), Status::Success);
    EXPECT_FALSE(In("Icon Area").IsActive());
    EXPECT_TRUE(Find("Collecting Game Icon Locked"));
    // Another event behind the same kind of lock, here without its speech balloon. Both icons have
    // to give the same text.
    ASSERT_EQ(Do("InitLuckyFiveLevelLocked", R"("ignoreSpeechBalloon": true)", {"lockedIconElement"}), Status::Success);
    EXPECT_EQ(Text("Lucky 5 Icon Locked"), Text("Collecting Game Icon Locked"));

    Enter("golden");
    Show("Beside");
    // The task looks for the spin button around itself, so the scene has to hang below the
    // machine's screen.
    agent->sceneObject->SetParent(Find("In Game"));
    ASSERT_EQ(Do("InitCollectingGameInGame", "",
                 {"speechBalloonElement", "collectingGameButtonElement", "collectingGameBetProgressElement", "button",
                  "badgeObj"}),
              Status::Success);
    EXPECT_EQ(Out<Ref<SceneObject>>("button"), Ref(Find("In Game/Button Spin")));
    ASSERT_EQ(Do("UpdateCollectingGameInGame", "", {"collectingGameButtonElement"}), Status::Success);
    EXPECT_EQ(Text("Beside/Badge"), "1");
    ASSERT_EQ(Do("UpdateCollectingGameInGameGaugeLevel", R"("updateWhileActive": true)", {"gauge"}), Status::Success);
    // The gauge has to be the same in three places: the game's own calculation, the variable and
    // the bar.
    EXPECT_EQ(Out<float>("gauge"), GetCurrentGaugeLevelAsFloat());
    EXPECT_EQ(In("Collecting Game Bet Progress/Bet Progress Bar").GetFloat(), Out<float>("gauge"));

    // The chest that flies is loaded from the lobby under this name. By the time the task succeeds
    // it has arrived and been removed.
    AddToLobby("Collecting Game Chest 03", "Flying Chest");
    BlackboardUtils::GetOrCreateBlackboard(&agent->GetBlackboard(), "earningItemInfo")->SetValue("packId", 7);
    EXPECT_EQ(Do("OnMoveCollectingGamePack", "", {"button"}), Status::Success);
    EXPECT_FALSE(Find("Beside/Flying Chest"));
}

// The popup plays the card by itself; the graph fills it, and goes on from card to card.
TEST_F(ScenesOfGraphsTour, PlayScratchCards) {
    StartWithScenes();
    Show("Chests");
    ClientModels::RewardResult won;
    // The card is granted on the server, so the popup shows a result that exists there. It is
    // copied out because the graph needs it after the call.
    Prepare([&](Local::Call& call) {
        won = Local::Grant(call, Local::PromiseScratcher(call, ClientModels::ScratcherName::RICH_PALACE));
    });
    Blackboard& board = agent->GetBlackboard();
    board.SetValue("scratcherRewardResult", Ref(ClientAPI2Blackboard::ReplaceChild(&board, "card", won)));
    ASSERT_EQ(Do("GetScratcherSceneName", "", {"scratcherRewardResult", "sceneName"}), Status::Success);
    const Ref popup = MetaPopupUtils::LoadPopup(Out<std::string>("sceneName"));
    board.SetValue("scratcher", popup);
    board.SetValue("playedScratcherRewardResult", board.GetValue<Ref<Blackboard>>("scratcherRewardResult"));
    // One of the three cards goes to the popup that is being filled: the task leaves 2 and begins
    // the list of prizes with this one.
    board.SetValue("remainingCount", 3);
    ASSERT_EQ(Do("SetPopupScratcherInformation", "",
                 {"scratcher", "scratcherRewardResult", "playedScratcherRewardResult", "remainingCount", "prizeList"}),
              Status::Success);
    EXPECT_EQ(Out<int>("remainingCount"), 2);
    EXPECT_EQ(Out<List<int64_t>>("prizeList").size(), 1u);
    // Opened after the task has filled it: loading gives the popup without showing it, and its own
    // start already needs the card.
    MetaPopupUtils::OpenPopup(popup);
    Run(0.5);

    // The popup becomes the agent without Show, so the old scene has to be destroyed by hand. The
    // reference board goes with it and isn't used from here on.
    Destroy(*agent->sceneObject);
    agent = popup->Get<BlackboardHolder>();
    // In these parameters {"$": name} stands for the variable of that name on the blackboard,
    // while a plain string is taken literally.
    ASSERT_EQ(Do("InitPopupScratcherGame", R"("scratcherRewardResult": {"$": "_scratcherRewardResult"})",
                 {"booleanTrigger", "isLoaded", "fullCoverButton", "scratcherElement", "winSound", "playCoinSound"}),
              Status::Success);
    EXPECT_TRUE(Out<bool>("isLoaded"));
    const std::string before = Text("Remaining Area");
    // The game has already written the number, so the same number must not change the text. The
    // automatic mode shows on the button.
    ASSERT_EQ(Do("UpdatePopupScratcherGameRemaining", R"("remainingCount": 2, "isAuto": true)"), Status::Success);
    EXPECT_EQ(Text("Remaining Area"), before);
    EXPECT_TRUE(Find("Button Auto Scratch/Auto"));
    Tap("Popup Scratcher Game/Button Scratch");
    WaitFor("Popup Scratcher Game/Collect Board");
    EXPECT_FALSE(Find("Collect Board/Collect")) << "it goes on by itself";
    // Nothing is left, so finishing has to close the card and lead to the popup with the total.
    ASSERT_EQ(Do("UpdatePopupScratcherGameRemaining", R"("remainingCount": 0, "isAuto": false, "isResult": true)"),
              Status::Success);
    EXPECT_EQ(Do("FinishScrathcerGame"), Status::Success);
    WaitUntilGone("Popup Scratcher Game");
    WaitFor("Popup Total Result");
}

TEST_F(ScenesOfGraphsTour, TellWhatCardsHaveWon) {
    Begin("collecting_game", "COLLECTING_GAME", R"({"collectingGameId": 1})");
    StartWithScenes();
    Show("Total");
    ASSERT_EQ(Do("RequestCollectingGameInfo"), Status::Success);
    // Opens the game's own popup with the same prizes, names and kinds of win, fills the scene by
    // the task, and compares the texts. It returns whether the task found that nothing was won.
    const auto show = [&](const List<int64_t>& prizes) {
        auto names = List<std::string>::Empty();
        auto ids = List<int>::Empty();
        for (int i = 0; i < 2; ++i) {
            // The game's popup is given names and the task ids, so both lists have to go through
            // the cards in the same order.
            ids.push_back(ReadValue<int>(GetScratcherOfIndex(i), "scratcherId"));
            names.push_back(i == 0 ? "LUCKY SEVENS" : "CASINO NIGHT");
        }
        const List<int> wins{1, 4};
        const Ref known =
            MetaPopupUtils::OpenPopup("Popup Contents Total Result Scene", nullptr,
                                      {{"_scratcherNameList", names}, {"_prizeList", prizes}, {"_winTypeList", wins}});
        for (const auto& [name, value] :
             PopupValues{{"prizeList", prizes}, {"scratcherIdList", ids}, {"winTypeList", wins}})
            agent->GetBlackboard().SetValue(name, value);
        EXPECT_EQ(Do("InitPopupScratcherTotalResult", R"("tableType": "Global", "waitTime": 0.2)",
                     {"prizeList", "scratcherIdList", "winTypeList", "isBetterLuck"}),
                  Status::Success);
        EXPECT_EQ(Text("Main Canvas/Total"), Text("Popup Total Result"));
        EXPECT_EQ(ClickOn("Button Yellow", {"OnClickButton"}), "OnClickButton");
        // Closed before the next round, or its text would be found in place of the new popup's.
        MetaPopupUtils::ClosePopup(known);
        return Out<bool>("isBetterLuck");
    };
    // One prize of 5,000 among two cards is enough not to be consoled; that takes two zeros. The
    // scene is made anew in between because the first round has filled it.
    EXPECT_FALSE(show({0, 5000}));
    Show("Total");
    EXPECT_TRUE(show({0, 0}));
}

TEST_F(ScenesOfGraphsTour, ExplainPageByPage) {
    StartWithScenes();
    Show("Information");
    const Ref popup = MetaPopupUtils::LoadPopup("Popup Information Scene");
    // What the graph would hand over: the popup and the patterns by which it finds dots, pages and
    // texts. The task copies them into the popup, so they have to be there before it opens.
    for (const auto& [name, value] : PopupValues{{"targetPopupObj", popup},
                                                 {"bundle", "lobby0"},
                                                 {"pageCount", 2},
                                                 {"dotPrefabFormat", "Information Dots"},
                                                 {"infoPrefabFormat", "Club Trophies Information Page {0:00}"},
                                                 {"infoTextFormat", "CLUB_TROPHIES_INFORMATION_TEXT_{0}"}})
        agent->GetBlackboard().SetValue(name, value);
    ASSERT_EQ(Do("SetInformationPopupData", "",
                 {"targetPopupObj", "bundle", "pageCount", "dotPrefabFormat", "infoPrefabFormat", "infoTextFormat"}),
              Status::Success);
    MetaPopupUtils::OpenPopup(popup);
    // The texts are stored under the name given here, and the task for each page reads them from
    // there.
    ASSERT_EQ(Do("InitInformationPopup", R"("saveAsInfoTextList": {"$": "infoTextList"})",
                 {"pageCount", "dotPrefabFormat", "infoTextFormat", "index"}),
              Status::Success);
    // The index is moved by hand, in step with the arrow that is tapped in the game. Of two pages,
    // the right arrow may work on the first alone.
    for (int page = 0; page < 2; ++page) {
        agent->GetBlackboard().SetValue("index", page);
        ASSERT_EQ(Do("UpdateInformationPopup", "",
                     {"bundle", "pageCount", "index", "infoPrefabFormat", "infoTextList", "prevPageObj"}),
                  Status::Success);
        EXPECT_EQ(Text("Main Canvas/Information"), Text("Popup Information"));
        EXPECT_EQ(In("Arrow Right").GetBool(), page == 0);
        if (page == 0) Tap("Popup Information/Arrow Right");
    }
    EXPECT_EQ(ClickOn("Close", {"OnClose"}), "OnClose");
}

TEST_F(ScenesOfGraphsTour, LayHandsOfLuckyFive) {
    Begin("lucky_five", "LUCKY_FIVE");
    // Fixes the five cards that the next spins bring. They have to be set before those spins, and
    // 0 and 1 make the one pair that is expected at the end.
    Prepare([](Local::Call& call) { call.player.Document("luckyFive/nextCards") = Json::Parse("[0, 1, 20, 30, 51]"); });
    StartWithScenes();
    Enter("golden");
    // Begins with a new scene each time, so no card or text of an earlier hand can remain. The
    // request leaves its answer under "response", and the two tasks after it read it from there.
    const auto lay = [&] {
        Show("Hands");
        ASSERT_EQ(Do("RequestLuckyFiveResult"), Status::Success);
        constexpr const char* HAND = R"("responseBB": {"$": "response"})";
        ASSERT_EQ(Do("UpdateLuckyFiveResultStaticValues", HAND, {"cardObjectList"}), Status::Success);
        ASSERT_EQ(Do("UpdateLuckyFiveResultClaimButton", HAND), Status::Success);
    };
    for (int i = 0; i < 3; ++i) Spin();
    lay();
    // Three of five cards are in. Place 2, counted from zero, is covered, while place 3 still
    // shows its background, and the text explains instead of naming a hand.
    EXPECT_EQ(Text("Hands/Result Area/Text Win"), "Spins bring cards. Five make a hand.");
    EXPECT_FALSE(Find("Hands/Background 2"));
    EXPECT_TRUE(Find("Hands/Background 3"));
    for (int i = 0; i < 2; ++i) Spin();
    lay();
    Tap("Meta Icon Group/In Game Button Scene");
    // The popup is there before its text, so it is waited for until the hand has a name.
    WaitUntil("the hand", [&] { return !Text("Lucky Five/Text Hand").empty(); });
    EXPECT_EQ(Text("Hands/Result Area/Text Win"), Text("Lucky Five/Text Hand"));
    const auto cards = Out<List<Ref<SceneObject>>>("cardObjectList");
    for (int i = 0; i < 5; ++i) {
        // The scene lists its cards from 0 and the game names them from 1. Both the card and its
        // mark as part of the hand have to agree.
        const Ref laid = cards[i]->Get<LuckyFiveCardInstance>(),
                  known = Find(fmt::format("Lucky Five/Card {}", i + 1))->GetBelow<LuckyFiveCardInstance>();
        EXPECT_EQ(std::pair(laid->cardInfo, laid->hit), std::pair(known->cardInfo, known->hit)) << i;
    }
    EXPECT_TRUE(Find("Highlight Area 10"));
    EXPECT_FALSE(Find("Highlight Area 9"));

    // The list of wins takes the first record, the hand just made, and the task fills its cell.
    ASSERT_EQ(Do("RequestLuckyFiveWinList"), Status::Success);
    Blackboard& board = agent->GetBlackboard();
    board.SetValue("info", ItemAt(ReadValue<BlackboardList>(&board, "winListResponse/recordList"), 0));
    Do("UpdateLuckyFiveWonInfo", R"("infoBB": {"$": "info"}, "cellIndex": 5)", {"saveAsAniCellIndex"});
    EXPECT_EQ(Out<int>("saveAsAniCellIndex"), 1);
    // The two texts are joined without a space between them, hence the odd spelling.
    EXPECT_EQ(Text("Hands/Text Cards") + Text("Hands/Text Status"), "One pair x0.25TO COLLECT");
    EXPECT_TRUE(In("Unclaimed Wins Chart/Button Claim").GetBool());
    // After the claim the hand is requested once more, so the new label comes from the server's
    // answer and not from the tap.
    ASSERT_EQ(Do("RequestLuckyFiveClaim"), Status::Success);
    lay();
    EXPECT_EQ(Text("Hands/Button Claim"), "COLLECTED");
}

TEST_F(ScenesOfGraphsTour, SellVipDeals) {
    Skip(5 * Local::DAY);  // to a weekend
    // Runs after the skip, because it works with the new day. The daily bonus and bingo are marked
    // as done for that day, so that they don't come between the start and the deal.
    Prepare([](Local::Call& call) {
        Local::EarnPoints(call, 250);
        call.player.me.dailybonusTimestamp = call.now;
        call.player.Number("bingo/day") = call.now / Local::DAY;
    });
    StartWithScenes();
    Tap("Lobby Button VIP Deal Area");
    WaitFor("VIP Deal/Item 01");
    Show("Deal Cards");
    ASSERT_EQ(Do("InitVipDealSelect", "", {"saveAsItemCellList", "saveAsSelectItemList", "saveAsFreeProductIndex"}),
              Status::Success);
    EXPECT_EQ(Text("Deal Cards/Wheel"), Text("VIP Deal/Wheel"));
    // The index has to point at the free product within the list that the same task has saved.
    EXPECT_TRUE(
        ReadValue<bool>(Out<BlackboardList>("saveAsSelectItemList")[Out<int>("saveAsFreeProductIndex")], "isFree"));
    // The lights run for a second and have to stop at index 4. Afterwards the flag may be set on
    // that cell and on none of the other five.
    EXPECT_EQ(
        Do("VipDealSelectFreeDirecting",
           R"("selectItemList": {"$": "saveAsItemCellList"}, "targetIndex": 4, "totalTimeSec": 1, "endDelaySec": 0.2)"),
        Status::Success);
    for (int i = 0; i < 6; ++i)
        EXPECT_EQ(Out<List<Ref<SceneObject>>>("saveAsItemCellList")[i]->Get<Animator>()->GetBool("FreeSelectOn"),
                  i == 4);

    // Three chosen cards open the shop in the game, with one offer for each of them.
    for (const char* const card : {"Item 02", "Item 03", "Item 06"}) Tap(std::string("VIP Deal/") + card);
    WaitFor("Weekend VIP Deal Shop/Shop Item 01/Multiplier");
    Show("Deal Offers");
    ASSERT_EQ(Do("InitVipDealShop", R"("contextID": "weekend")", {"saveAsEndTimestamp"}), Status::Success);
    for (int i = 1; i <= 3; ++i) {
        // Each offer has a blackboard of its own, so the agent moves from one to the next. The
        // first task takes the deal apart into single values, and the second writes those into the
        // texts.
        agent = Find(fmt::format("Deal Offers/0{}/VIP Deal Shop Item", i))->Get<BlackboardHolder>();
        Do("GetVipDealProductInfoBB", R"("vipDealInfoBB": {"$": "dealInfo"})",
           {"totalBaseCredit", "totalCredit", "rewardPoint", "multiplier", "itemPrice", "isFree"});
        Do("UpdateVipShopItem",
           R"("baseCoin": {"$": "totalBaseCredit"}, "totalCoin": {"$": "totalCredit"}, "rp": {"$": "rewardPoint"},
              "price": {"$": "itemPrice"})",
           {"multiplier", "isFree"});
        // The same parts have other names in the scene than in the game's shop.
        const std::pair<const char*, const char*> parts[]{
            {"Offer Text 01", "Base Credit Text"}, {"Offer Text 02", "Total Credit Text"},
            {"Offer Text 03", "VIP Point Text"},   {"Multiplier", "Multiplier/Text"},
            {"Button Buy", "Button Buy"},          {"Button Free", "Button Free"}};
        for (const auto& [part, known] : parts)
            EXPECT_EQ(Text(fmt::format("Deal Offers/0{}/{}", i, part)),
                      Text(fmt::format("Shop Item 0{}/{}", i, known)));
    }
}

TEST_F(ScenesOfGraphsTour, LightTheGoldTower) {
    Begin("gem_jackpot", "GEM_JACKPOT");
    StartWithScenes();
    Show("Making");
    ASSERT_EQ(Do("RequestGemJackpotEnter", "", {"saveAsSuccess"}), Status::Success);
    // Which lamps and which prizes show then.
    const auto climb = [&](int from, int to) {
        std::string shown;
        const std::pair<const char*, int> lists[]{{"goldElementList", 24}, {"rewardControllerList", 8}};
        // Makes 24 lamps and 8 prizes, all switched off, so that what is active afterwards was lit
        // by the task. Any prefab with a ContextElement will do, as nothing but its active state
        // is read.
        for (const auto& [name, count] : lists) {
            auto elements = List<Ref<ContextElement>>::Empty();
            for (int i = 0; i < count; ++i) {
                SceneObject* const made = MetaObjectUtils::MakePrefab("scenes", "Caption", agent->sceneObject);
                made->SetActive(false);
                elements.push_back(made->Get<ContextElement>());
            }
            agent->GetBlackboard().SetValue(name, elements);
        }
        // The task lights the way from the earlier progress to the new one, both of which it reads
        // from the game's info and not from its parameters.
        BlackboardUtils::SetOrCreateValue(GetGemJackpotEnterInfo(), "prevProgress", from);
        BlackboardUtils::SetOrCreateValue(GetGemJackpotEnterInfo(), "nextProgress", to);
        EXPECT_EQ(Do("SetActiveGauge", R"("delayTime": 0.1)", {"goldElementList", "rewardControllerList"}),
                  Status::Success);
        for (const auto& [name, count] : lists) {
            const auto elements = Out<List<Ref<ContextElement>>>(name);
            for (int i = 0; i < count; ++i)
                if (elements[i]->sceneObject->IsActive()) shown += fmt::format("{} ", i);
            shown += "/ ";
        }
        return shown;
    };
    // Lamps count from 0 and progress from 1: from 7 to 10 are the lamps 6 to 9. The part after
    // the slash lists the prizes.
    EXPECT_EQ(climb(7, 10), "6 7 8 9 / 3 / ");
    // From 22 to 26 would be the lamps 21 to 25, but there are 24, so it ends at 23.
    EXPECT_EQ(climb(22, 26), "21 22 23 / / ") << "a jackpot is beyond them";
}

TEST_F(ScenesOfGraphsTour, FillTheClubsScreen) {
    Begin("collecting_game", "COLLECTING_GAME", R"({"collectingGameId": 1})");
    BeMember();
    Prepare([](Local::Call& call) {
        // A numerator of 150 is half as much again, which the screen has to show as 50%. The boost
        // runs out a day later, so it holds throughout the test.
        call.player.Kept<ClientModels::ClubDealLPBoost>("clubs/boost") = {.multiplierNumerator = 150,
                                                                          .expireTimestamp = call.now + Local::DAY};
    });
    StartWithScenes();
    // A request by another member, posted before the club is opened, gives the feed a cell with a
    // button for gifts.
    Prepare([](Local::Call& call) {
        Local::PostToClub(
            call, *Local::FindMyClub(call), ClientModels::ClubFeedType::COLLECTING_GAME_REQUEST,
            ClientModels::ClubFeedContentCollectingGameRequest{.name = "Ada", .pieceId = 1, .capacity = 5});
    });
    Tap("Button Club");
    WaitFor("Gifts Sent");
    EXPECT_NE(Text("Member/Text League Point").find("50%"), std::string::npos);
    // The first task saves these and the second reads them, so both are given the same names.
    const std::initializer_list<const char*> figures{"donationText", "contributionText", "leaguePointText",
                                                     "noticeText"};
    ExpectToRewrite(
        "Club Contents",
        {"Member/Text Donation", "Member/Text Contribution", "Member/Text League Point", "Member/Text Rank",
         "Member/Gifts Sent/Text Gifts Sent"},
        [&] {
            Do("GetClubInfoBB",
               R"("clubInfoValue": "clubInfoResponse/clubInfo", "clubTierValue": "clubInfoResponse/tierInfo",
                              "clubLpBoostValue": "clubInfoResponse/lpBoostInfo")",
               figures);
            Do("UpdateClubMemberInfoMain", R"("enableShare": true)", figures);
            Do("GetClubMemberRank", R"("tableType": "Global")");
            Do("UpdateClubGivingCount", R"("memberListValue": "clubInfoResponse/clubMemberList")");
        });

    Tap("Tab News Feed");
    // The feed is there before its answer, and until then the cells can't be compared.
    WaitUntilGone("Button Request/Loading Area");
    // Ends with a comma so that further parameters can be appended to it.
    const std::string GAME = R"("tableType": "Global", "mgBundleName": "mgcollecting0", )";
    ExpectToRewrite("Club News Feed Share Request",
                    {"Text Name", "Text Context", "Text Time", "Gauge/Text", "Gift Enabled/Text You Have Amount"}, [&] {
                        Do("GetClubFeedRequestShareItemBB",
                           GAME + R"("clubFeedInfoValue": "feedInfo", "mgEventType": "COLLECTING_GAME")");
                    });
    EXPECT_EQ(ClickOn("Gift Enabled/Button Gift", {"OnGift"}), "OnGift");
    Tap("Post Input/Button Request");
    WaitFor("Club Request Share Cell");
    ExpectToRewrite("Club Request Share Cell", {"Gauge/Text", "Button Request/Text"}, [&] {
        Do("UpdateClubShareItem", GAME + R"("itemInfoBB": {"$": "shareItemInfo"}, "eventType": "COLLECTING_GAME")");
    });
    EXPECT_EQ(ClickOn("Button Request", {"OnRequest"}), "OnRequest");
    Back();

    // Goes back from the cell to the whole screen, whose blackboard has the club's response that
    // the next tasks need.
    agent = Find("Club Contents")->Get<BlackboardHolder>();
    ASSERT_EQ(Do("UpdateClubNewsfeed",
                 R"("mgBundleName": "mgcollecting0", "mgEnableShare": true, "mgEventInfoType": "COLLECTING_GAME")",
                 {"mgEventID", "saveAsEnableRequest", "prevRequestButtonIconObj"}),
              Status::Success);
    EXPECT_TRUE(Out<bool>("saveAsEnableRequest"));
    // The first task finds that a request would be possible but leaves the button blocked. The
    // second switches it on, and only then does a click bring the event.
    EXPECT_FALSE(CanTap("Button Request"));
    ASSERT_EQ(
        Do("UpdateClubNewsfeedRequestButton", R"("clubNewsfeedResponse": {"$": "clubInfo"}, "enableRequest": true)"),
        Status::Success);
    EXPECT_EQ(ClickOn("Post Input/Button Layout/Button Request", {"OnRequestClubShare"}), "OnRequestClubShare");
}

TEST_F(ScenesOfGraphsTour, TellTheNewsOfTheClub) {
    BeMember();
    StartWithScenes();
    // The task of each kind of entry.
    const std::pair<std::string, const char*> kinds[] = {
        {"GetClubFeedDidaRuvevozResultInfoBB",
         R"("BOSS_RAIDERS_END_REWARD", "content": {"rank": 3, "reward": {"type": "GEM", "value": {"gem": 12}}})"},
        {"GetClubFeedClubArenaResultInfoBB", R"("CLUB_ARENA_END_REWARD", "content": {"rank": 101, "percentile": 7})"},
        {"GetClubFeedClubArenaHelpInfoBB", R"("CLUB_ARENA_HELP", "content": {"name": "Ada"})"},
        {"GetClubFeedLeagueRewardInfoBB",
         R"("CLUB_LEAGUE_REWARD", "content": {"rank": 0, "reward": {"type": "CREDIT", "value": {"credit": 700}}})"},
        {"GetClubFeedLeagueTierInfoBB", R"("CLUB_TIER_INFO", "content": {"leagueTier": 2, "tierChange": "PROMOTE"})"},
        {"GetClubFeedChallengeCompleteInfoBB", R"("CLUB_CHALLENGE_COMPLETE", "content": {"leaguePoint": 9})"},
        {"GetClubFeedMissionCompleteInfoBB",
         R"("CLUB_MISSION_COMPLETE", "content": {"mission": {"missionType": "WIN_ANY", "info": {}}})"},
        {"GetClubFeedWinBonusInfoBB", R"("WIN_BONUS", "content": {"name": "Ada", "winBonus": 500})"},
        {"GetClubFeedReceiveOfferInfoBB",
         R"("CLUB_OFFER_BONUS", "content": {"name": "Ada", "reward": {"type": "CREDIT", "value": {"credit": 900}}})"}};
    // Posted in reverse because the feed has its newest entry on top, so its rows come in the
    // order of the table.
    Prepare([&](Local::Call& call) {
        for (const auto& [task, entry] : kinds | std::views::reverse) {
            // The entry begins with the value of "type" and brings its content along, so it is put
            // between the opening of the object and its closing brace.
            const auto post =
                Local::FromJson<ClientModels::ClubFeed>(Json::Parse(R"({"type": )" + std::string(entry) + "}"));
            Local::PostToClub(call, *Local::FindMyClub(call), post.type, post.content);
        }
    });
    Tap("Button Club");
    Tap("Tab News Feed");
    WaitFor("Club News Feed Notice");
    const Ref list = Find("News Feed/List")->Get<RecyclingList>();
    // Row 0 isn't one of these entries, so counting begins at 1.
    for (int row = 1; const auto& [task, entry] : kinds) {
        // The list keeps objects for the visible rows alone. It has to scroll there and live
        // through a few frames before the row can be taken.
        list->ScrollTo(row);
        Run(0.1);
        agent = Ref(list->GetRow(row++))->Get<BlackboardHolder>();
        // Gives each row the place where a profile picture would go, so that it shows which task
        // puts one in. Among these kinds it is the call for help alone.
        MetaObjectUtils::MakePrefab("scenes", "Caption", agent->sceneObject, {}, "Profile Picture Area");
        ASSERT_EQ(Do(task, R"("clubFeedInfoValue": "feedInfo")", {"messageText", "likeButtonText", "leftTimeAgoText"}),
                  Status::Success);
        EXPECT_EQ(bool(agent->sceneObject->Find("Profile Picture Area/Profile Picture")),
                  task == "GetClubFeedClubArenaHelpInfoBB");
        EXPECT_EQ(Out<std::string>("messageText"), In("Text Context").GetText()) << task;
        EXPECT_EQ(Out<std::string>("leftTimeAgoText"), In("Text Time").GetText()) << task;
        // Some entries have no button for likes, so this one is looked up as optional and compared
        // where it exists.
        const Element like = Element::Of(agent->sceneObject).Optional("Button Like/Text");
        if (like) EXPECT_EQ(Out<std::string>("likeButtonText"), like.GetText()) << task;
    }
}

TEST_F(ScenesOfGraphsTour, ShowRewardsAsTheirPopupDoes) {
    StartWithScenes();
    Show("Prize");
    ClientModels::MessageList<ClientModels::RewardResult> won;
    Prepare([&](Local::Call& call) {
        // Five kinds of reward, for the five items of the popup. They keep the order in which the
        // server has granted them.
        won = Local::Grant(call, Json::Parse(R"({"coins": 5000, "gems": 30, "points": 10,
            "GAME_SPIN": {"gameId": 1, "spinCount": 10, "bet": 1000},
            "MERGE_CARD_ALBUM_NORMAL_CARD_PACK": {"cardPackType": "SILVER", "count": 1}})"));
    });
    auto rewards = BlackboardList::Empty();
    // Numbered names keep the rewards apart: under the same name each would replace the one before
    // it on the main blackboard.
    for (const ClientModels::RewardResult& each : won)
        rewards.push_back(Ref(
            ClientAPI2Blackboard::ReplaceChild(MainBlackboard::Get(), fmt::format("reward {}", rewards.size()), each)));
    MetaCommonRewardUtils::OpenCommonRewardResultPopup(agent->sceneObject, rewards, false);
    WaitFor("Popup Common Reward/Item 05");
    // A cell is described by its text and the names of the pictures in it, so a wrong or doubled
    // picture shows up just as a wrong text does.
    const auto look = [&](const std::string& cell) {
        std::string shown = Text(cell + "/Text");
        for (const auto& image : Find(cell + "/Image Area")->GetChildren()) shown += " + " + image->name;
        return shown;
    };
    for (int i = 0; i < std::ssize(rewards); ++i) {
        // A new scene for each reward, or the pictures of the previous one would be counted in.
        Show("Prize");
        agent->GetBlackboard().SetValue("reward", rewards[i]);
        ASSERT_EQ(Do("UpdateCommonRewardItem", R"("rewardResponseInfoBB": {"$": "reward"}, "isMultiline": true)"),
                  Status::Success);
        EXPECT_EQ(look("Prize"), look(fmt::format("Popup Common Reward/Item {:02}", i + 1)));
    }
}

TEST_F(ScenesOfGraphsTour, HoldWidgets) {
    StartWithScenes();
    Show("Widgets");
    EXPECT_EQ(Text("Widgets/Named"), "COLLECT");
    const Ref fitted = In("Fitted").Get<Image>();
    // The image has to take the width of its picture.
    EXPECT_EQ(fitted->GetRectangle().GetSize().x, fitted->GetPicture()->GetSize().x);
    // The task ties the icon to the bar through these two variables. Once it has run, filling the
    // bar must take the icon to the right with it.
    agent->GetBlackboard().SetValue("_progressBar", Ref<ContextElement>(In("Loading")));
    agent->GetBlackboard().SetValue("_progressBarIcon", Ref<ContextElement>(In("Fitted")));
    Do("InitCollectingGameLoadingBarHandle");
    const float start = fitted->sceneObject->WorldPosition().x;
    In("Loading").SetFloat(1);
    EXPECT_GT(fitted->sceneObject->WorldPosition().x, start) << "it goes along";
    // The third argument narrows the event down to one kind, so other events of the same widget
    // wouldn't count.
    const EventTrigger pressed(In("Pressed").GetObject(), "OnMetaUIEvent", "OnPressed");
    In("Pressed").Click();
    EXPECT_TRUE(pressed.IsTrigger());
    EXPECT_TRUE(Find("Widgets/Earned"));
    // The object removes itself, and 0.6 seconds have to be enough for that.
    Run(0.6);
    EXPECT_FALSE(Find("Widgets/Earned"));

    const Ref field = In("Input Field").Get<InputField>();
    // The hint gives way while the field is selected and returns when it is left empty. The order
    // matters: the second call needs the selection of the first, or there would be nothing to
    // leave.
    const auto hintAfter = [&](bool isSelected) {
        isSelected ? field->Select() : field->Deselect();
        return field->sceneObject->Find("Area/Hint")->IsActive();
    };
    EXPECT_FALSE(hintAfter(true));
    EXPECT_TRUE(hintAfter(false));
}

}
