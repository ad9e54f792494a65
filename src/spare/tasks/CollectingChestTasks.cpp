/*
 * Drives the scenes in which a collecting game's chests are opened, and the lobby and in-game
 * buttons that lead to the game. The chest scenes take a chest id or a list of pieces, build
 * prefabs into named places and turn clicks into graph events. Cards laid out under numbered
 * places are found again by those numbers when they fly into another scene. The buttons work in
 * pairs: an Init task makes the badge or hands out references, and the matching Update task fills
 * them from the current state, so Init has to run first.
 */
#include "core/math/TweenUtils.h"
#include "engine/motion/animator/Animator.h"
#include "events/AsyncActionUtils.h"
#include "meta/scratchers/collecting/CollectingPieces.h"
#include "slot/engine/sound/GSManager.h"
#include "spare/tasks/LevelLock.h"
#include "spare/tasks/ScratcherTasks.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MetaGameUtils.h"
#include "ui/effects/WeightControllers.h"

// The chests of the collecting game for graphs: how they open, what comes out, and the buttons that lead to them.
namespace Korvane::Scratcher::Tasks::Actions {

namespace {

// The order follows GetChestIndex, so index 2 is Gold, and the words are part of the effect
// prefabs' names. The length also sets how many packs the bet gauge draws.
constexpr const char* METALS[] = {"Bronze", "Silver", "Gold", "Diamond"};

// None for a chest of no known kind.
ObjectRef MakeEffect(const Text& bundle, const char* kind, int chestId, const Element& area) {
    const int metal = GetChestIndex(chestId);
    if (metal < 0 || metal >= std::ssize(METALS)) return nullptr;
    return MetaObjectUtils::MakePrefab(bundle, fmt::format("Effect {} {}", kind, METALS[metal]), area.GetObject());
}

Element FindPlace(const Element& area, int index) {
    return area.Find(fmt::format("Scratcher Item Position {}/Anchor", index));
}
void MakePieces(const Element& area, const BlackboardList& pieces, const Text& bundle, const Text& sharedBundle) {
    // Each place is made under a number counted from 0 and then found again by it.
    // MoveCollectingGameResultItem looks the cards up by the same numbers, so the naming has to
    // stay alike in both.
    for (int i = 0; i < std::ssize(pieces); ++i) {
        MetaObjectUtils::MakePrefab(sharedBundle, "Scratcher Item Position", area.GetObject(), {},
                                    fmt::format("Scratcher Item Position {}", i));
        MakePiece(FindPlace(area, i), pieces[i], ReadValue<int>(pieces[i], "count"), bundle);
    }
}

ACTION(InitCollectingGameChestFree, "Init Collecting Game Chest Free Scene", StringTableType tableType) {
    const Element root = RootOf(self);
    const int chest = ReadValue<int>(GetCollectingGameInfo(), "freePackInfo/packId");
    ShowChest(root.Find("Anchor/Base"), chest);
    TellAgentOfClick(self, root.Find("Full Cover Button"), "OnOpenChest");
    TellAgentOfClick(self, root.Find("Button Collect"), "OnCollect");
    root.Find("Button Collect/Text").SetText(GetString(tableType, "COLLECTING_GAME_COLLECT_BUTTON_TEXT"));
    root.Find("Text").SetText(GetChestName(chest));
    for (const char* const key : {"Active", "TabActive"}) root.Get<Animator>()->SetBool(key, true);
};

// With those of its kind behind it, up to six.
ACTION(InitCollectingGameChestOpen, "Init Collecting Game Chest Open Scene", Out<int> chestCount,
       Out<int> preservedCount, int chestId, Text sharedBundle, Out<ElementRef> badgeElement) {
    constexpr int MOST = 6;
    const Element root = RootOf(self);
    // chestCount comes in as the number held and goes out as the number to show. With 8 held,
    // preservedCount and the badge get 8 while chestCount leaves as 6.
    const int count = preservedCount = chestCount.Get();
    ShowChest(root.Find("Anchor/Base"), chestId);
    TellAgentOfClick(self, root.Find("Full Cover Button"), "OnOpenChest");
    root.Get<Animator>()->SetBool("Active", true);
    MakeEffect(sharedBundle, "Open Chest", chestId, root.Find("Anchor/Effect Open"));
    if (count > 1) {
        const Element area = root.Find("Anchor/Badge Area");
        MetaObjectUtils::UpdateBadge(area, false, count);
        badgeElement = ElementRef(area.Find("Badge"));
        area.Find("Badge").SetActive(false);
    }
    chestCount = std::min(count, MOST);
};

ACTION(InitCollectingGameBackground, "Init Collecting Game Background Scene", int chestId, Text sharedBundle,
       Out<ObjectRef> effect) {
    const ObjectRef made = MakeEffect(sharedBundle, "Explosion", chestId, RootOf(self).Find("Effect Area"));
    if (!made) return;
    // Left inactive, so the explosion doesn't show until the holder of the effect variable
    // switches it on.
    made->SetActive(false);
    effect = made;
};

ACTION(InitCollectingGameChestResult, "Init Collecting Game Chest Result Scene", Text bundle, Text sharedBundle,
       StringTableType tableType) {
    const Element root = RootOf(self);
    MakePieces(root.Find("Scroll Area/Scratcher Item Area"), GetResultPieceList(), bundle, sharedBundle);
    TellAgentOfClick(self, root.Find("Button Okay"), "OnCollect");
    root.Find("Button Okay/Text").SetText(GetString(tableType, "BUTTON_COLLECT"));
    root.Get<Animator>()->SetBool("Active", true);
};

ACTION(InitCollectingGameItemReceive, "Init Collecting Game Item Receive", Text bundle, Text sharedBundle,
       StringTableType tableType) {
    const Element root = RootOf(self);
    MakePieces(root.Find("Scratcher Item Area"), GetSharePieceList(), bundle, sharedBundle);
    root.Find("Title Area/Text").SetText(GetString(tableType, "COLLECTING_GAME_ITEM_RECEIVE_TITLE"));
    root.Find("Text").SetText(GetString(tableType, "COLLECTING_GAME_ITEM_RECEIVE_CONTENT"));
    TellAgentOfClick(self, root.Find("Okay"), "OnCollect");
    root.Find("Okay/Text").SetText(GetString(tableType, "COLLECTING_GAME_COLLECT_BUTTON_TEXT"));
    root.Get<Animator>()->SetBool("Active", true);
};

// From the list of results to the view in which they find their cards. The last one flies first.
ACTION(MoveCollectingGameResultItem, "Start Move Collecting Game Result Item Scene", ObjectRef resultItemMoveScene,
       ElementRef scratcherItemAreaElement, bool isShareItem, Out<int> itemToMoveCount)
    ->Routine {
    // For three cards the starts are delayed by 0.2, 0.1 and 0, so the whole move takes 0.7.
    constexpr float FLIGHT = 0.5f, NEXT = 0.1f;
    // isShareItem has to match the scene that filled the area: the count comes from that scene's
    // list, and each number below it must have a card waiting.
    const int count = static_cast<int>((isShareItem ? GetSharePieceList() : GetResultPieceList()).size());
    const Element scene = Element::Of(resultItemMoveScene), from(scratcherItemAreaElement.Get());
    // Set to the full count before the flights begin, since each landing takes one off; it reaches
    // 0 when all have arrived.
    itemToMoveCount = count;
    GSManager::Play("Collecting_Game_Item_Move");
    std::vector<Routine> flights;
    for (int i = 0; i < count; ++i) {
        SceneObject* const goal = FindPlace(scene.Find("Scratcher Item Area"), i).GetObject();
        SceneObject* const item = FindPlace(from, i).GetChildren().at(0).GetObject();
        // Read before SetParent, which hangs the card under its goal and could move it; the flight
        // would then lose its starting point.
        const Vector3 start = item->WorldPosition();
        item->SetParent(goal);
        flights.push_back(AsyncActionUtils::ApplyMovement(
            item->Get<ContextElement>(), item, start, goal->WorldPosition(), FLIGHT, TweenUtils::VectorTweenCollectMove,
            static_cast<float>(count - 1 - i) * NEXT,
            [itemToMoveCount] { itemToMoveCount = itemToMoveCount.Get() - 1; }));
    }
    // Every flight is awaited before the scene turns active, so the cards are in place by then. An
    // empty list skips the switch.
    for (Routine& flight : flights) co_await flight;
    if (count > 0) scene.Get<Animator>()->SetBool("Active", true);
};

// What the player can open or scratch.
int CountPossessions(Blackboard* game) {
    return ReadValue<int>(game, "totalPossessions") + ReadValue<int>(game, "completeScratchers");
}

ACTION(InitCollectingGameLobby, "Init Collecting Game Lobby", Out<ObjectRef> badgeObj) {
    const Element area = RootOf(self).Find("Badge Area");
    // The earlier badge is let go first, so running this again doesn't leave two in the area. The
    // new one stays hidden until UpdateCollectingGameLobby finds the game's info.
    Discard(badgeObj);
    badgeObj = ObjectRef(MetaObjectUtils::MakePrefab("Badge", area.GetObject()));
    area.SetActive(false);
    TellAgentOfClick(self, RootOf(self), "OnOpenCollectingGameLoading");
};
ACTION(UpdateCollectingGameLobby, "Update Collecting Game Lobby") {
    Blackboard* const game = GetMetaGameEnterInfo(EventInfoType::COLLECTING_GAME);
    const Element area = RootOf(self).Find("Badge Area");
    area.SetActive(game);
    MetaObjectUtils::UpdateBadge(area, false, CountPossessions(game));
};

constexpr const char* BUTTON = "Collecting Game Button";
constexpr const char* PROGRESS = "Collecting Game Bet Progress";

void ShowLock(const Element& root) {
    // Below level 1 the bet reaches no chest: 0.9 shows the lock and 1.0 removes it.
    root.Find(BUTTON)
        .Find("Icon Area/Collecting Game Icon")
        .Get<Animator>()
        ->SetBool("IsLocked", GetCurrentGaugeLevelAsFloat() < 1);
}

ACTION(InitCollectingGameInGame, "Init Collecting Game In Game Buton", Out<ElementRef> speechBalloonElement,
       Out<ElementRef> collectingGameButtonElement, Out<ElementRef> collectingGameBetProgressElement,
       Out<ObjectRef> button, Out<ObjectRef> badgeObj) {
    const Element root = RootOf(self), own = root.Find(BUTTON);
    Discard(badgeObj);
    collectingGameButtonElement = ElementRef(own);
    speechBalloonElement = ElementRef(root.Find("Collecting Game Info Speech Balloon"));
    collectingGameBetProgressElement = ElementRef(root.Find(PROGRESS));
    own.Get<Animator>()->SetBool("IsActive", true);
    own.Get<Animator>()->SetBool("IsBadge", false);
    TellAgentOfClick(self, own, "OnOpenCollectingGameLoading");
    badgeObj = ObjectRef(MetaObjectUtils::MakePrefab("Badge", own.Find("Badge Area").GetObject()));
    // Climbs to the ancestor named In Game, as the deal and spin buttons are looked up from there.
    // If there is none, the loop ends at null and button isn't written.
    SceneObject* bar = self.sceneObject;
    while (bar && bar->name != "In Game") bar = bar->GetParent();
    // Both names are tried and a later match replaces an earlier one, so Spin wins where both
    // exist.
    if (bar)
        for (const char* const name : {"In Game Bottom/Button Deal", "In Game Bottom/Button Spin"})
            if (const Element spin = Element::Of(bar).Optional(name)) button = ObjectRef(spin.GetObject());
    ShowLock(root);
};
ACTION(UpdateCollectingGameInGame, "Update Collecting Game In Game", ElementRef collectingGameButtonElement) {
    Blackboard* const game = GetMetaGameEnterInfo();
    if (!game) return;
    const Element own(collectingGameButtonElement.Get());
    MetaObjectUtils::UpdateBadge(own.Find("Badge Area"), false, CountPossessions(game));
    own.Get<Animator>()->SetBool("IsBadge", true);
};

// Chests below the bet's level are lit, and its own grows as the bet does.
ACTION(UpdateCollectingGameInGameGaugeLevel, "Update Collecting Game In Game Gauge Level", bool updateWhileActive,
       Out<float> gauge)
    ->Routine {
    constexpr float WAIT_TIME = 0.1f, SMALL = 0.8f, GROWTH = 0.4f, DIM = 0.39f;
    const Element root = RootOf(self), progress = root.Find(PROGRESS);
    const float level = GetCurrentGaugeLevelAsFloat(), before = gauge.Get();
    progress.Get<Animator>()->SetBool("IsActive", true);
    for (int pack = 1; pack <= std::ssize(METALS); ++pack) {
        const Element picture = progress.Find(fmt::format("Pack {:02}", pack));
        const float light = static_cast<float>(pack) <= level ? 1 : DIM;
        const bool isOwn = pack == static_cast<int>(level);
        // At level 2.5 the second chest is the bet's own and gets 0.8 + 0.4 * 0.5 = 1.0, while the
        // others stay at 0.8. Below level 1 no chest matches, and all stay small and dim.
        const float scale = SMALL + (isOwn ? GROWTH * std::min(level - static_cast<float>(pack), 1.f) : 0);
        picture.SetColor({light, light, light, 1});
        picture.GetObject()->transform.scale = {scale, scale, scale};
    }
    ShowLock(root);
    progress.Find("Text").SetGlobalText(level < 1 ? "COLLECTING_GAME_IN_GAME_INACTIVE_TEXT"
                                                  : "COLLECTING_GAME_IN_GAME_ACTIVE_TEXT");
    // Writes the variable along with the bar, so if a run is cut short the next one starts from
    // the value last shown.
    const auto show = [gauge, bar = progress.Find("Bet Progress Bar")](float value) {
        gauge = value;
        bar.SetFloat(value);
    };
    if (!updateWhileActive) co_return show(level);
    // Only the bar glides; chests, lock and text have already jumped to the new level. From 1 to
    // 2, half the time gives 1.5, and a part beyond 1 is cut so that the bar ends exactly on the
    // level.
    co_await AsyncActionUtils::ProgressiveActionCoroutine(
        WAIT_TIME, {}, [=](float part) { show(std::lerp(before, level, std::min(part, 1.f))); }, {});
};

// Gone with its task, however that ends.
struct FlyingChest {
    // Runs on a normal end, on an exception and when the waiting coroutine is dropped, so no chest
    // is left hanging in the scene. Each copy would run this too, so keep a single owner.
    ~FlyingChest() {
        if (object) Destroy(*object);
    }
    const ObjectRef object;
};

// The chest that a spin has brought flies from the spin button.
ACTION(OnMoveCollectingGamePack, "On Move Collecting Game Pack", ObjectRef button, [[maybe_unused]] Text bundle)
    ->Routine {
    constexpr float LEAST = 0.5f, NEAR = 0.05f;
    // A spin without a chest leaves the default of -1, which ends the task before anything is
    // made.
    const int chest = ReadValue(self.board, "earningItemInfo/packId", -1);
    if (chest == -1 || !button) co_return;
    const FlyingChest pack{MetaObjectUtils::MakePrefab(
        fmt::format("Collecting Game Chest {:02}", GetChestIndex(chest) + 1), self.sceneObject)};
    const Ref flight = pack.object->Get<DirectionalWeightPositionController>();
    flight->from = button;
    flight->to = self.sceneObject;
    pack.object->SetActive(true);
    // Half a second passes before the distance is looked at; after that the chest stays until it
    // is within 0.05 of this object.
    co_await Seconds(LEAST);
    while (Length(pack.object->WorldPosition() - self.sceneObject->WorldPosition()) > NEAR) co_await NextFrame();
};

ACTION(InitCollectingGameLevelLocked, "", Out<ElementRef> iconAreaElement, Out<ElementRef> badgeAreaElement,
       Out<ElementRef> lockedIconElement, Out<ElementRef> lockedSpeechBalloonElement, bool ignoreSpeechBalloon) {
    const Element root = RootOf(self), icon = root.Find("Locked Area/Collecting Game Icon Locked"),
                  balloon = root.Optional("Locked Area/Collecting Game Locked Info Speech Balloon");
    iconAreaElement = ElementRef(root.FindDeep("Icon Area"));
    badgeAreaElement = ElementRef(root.FindDeep("Badge Area"));
    lockedIconElement = ElementRef(icon);
    lockedSpeechBalloonElement = ElementRef(balloon);
    // An empty Element takes the balloon's place when it is to be ignored.
    // UpdateCollectingGameLevelLocked has a flag of its own for this, so both tasks need the same
    // value.
    TellUnlockLevel(icon, ignoreSpeechBalloon ? Element() : balloon);
};
ACTION(UpdateCollectingGameLevelLocked, "", ElementRef iconAreaElement, ElementRef badgeAreaElement,
       ElementRef lockedIconElement, ElementRef lockedSpeechBalloonElement, bool ignoreSpeechBalloon) {
    ShowLevelLock({iconAreaElement, badgeAreaElement},
                  {lockedIconElement, ignoreSpeechBalloon ? ElementRef() : lockedSpeechBalloonElement});
};
// Whether the player is below it, in spite of its name.
ACTION(GetMetaUnlockedLevel, "", Out<bool> saveAs) { saveAs = MetaGameUtils::IsMetaGameLevelLocked(); };

}

}
