/*
 * Drives the sound system the way content does: through graph tasks made from JSON, through
 * messages sent to components, and through events on the dispatcher. The fixture adds three
 * looping sounds and a mixer with two snapshots, and hands these to the manager. The results are
 * read back as the ids that Heard lists and as the level of the "Music" group. Tests run as one
 * story, so most expectations depend on what the lines before them left playing.
 */
#include <fmt/format.h>

#include "SoundSystem.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "engine/base/Random.h"
#include "engine/object/SceneEvent.h"
#include "graph/tasks/ActionTask.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/sound/GameSound.h"

using namespace Test;

namespace {

struct SoundTasksTest : SoundSystem {
    SoundTasksTest() {
        // Looped, because the clip lasts one second and some tests listen for longer.
        for (const char* id : {"A", "B", "C"}) Add(id).loop = true;
        Content content("Mixer");
        mixer.Load(R"({"groups": [{"name": "Music"}], "snapshots": [
            {"name": "Main"}, {"name": "Quiet", "levels": {"Music": -20}}]})",
                   content);
        // Tasks name their snapshots by these keys. "None", which tests use too, is left out on
        // purpose as an unknown name.
        for (const char* const name : {"Main", "Quiet"})
            snapshots.GetBlackboard().SetValue(name, Ref(mixer.FindPart(name)->Cast<SoundSnapshot>()));
        manager.snapshots = &snapshots;
        manager.masterMixer = &mixer;
        // ContentBlackboard::Get() needs a game with a blackboard, which the tests fill with what
        // is being played.
        game.Add<ContentBlackboard>([&](auto& content) { content.blackboard = &game.Add<BlackboardHolder>(); });
    }
    // What sounds after the task.
    std::string Run(std::string_view type, const std::string& fields) {
        Content content("graph.json");
        Owned<ActionTask> task;
        // Doubled braces are how fmt writes a single one, so the fields end up inside one JSON
        // object.
        const std::string json = fmt::format(R"({{"type": "RedoDoror.Tasks.Actions.{}", {}}})", type, fields);
        TypeOf<Owned<ActionTask>>().Read(&task, Json::Parse(json), content);
        EXPECT_EQ(content.GetFaults(), 0);
        // The task runs with the snapshots' blackboard as its own, so a variable such as "sound"
        // is kept there between runs.
        EXPECT_EQ(task->Execute(&snapshots, &snapshots.GetBlackboard()), Status::Success);
        return Heard();
    }
    void Silence() {
        for (const char* id : {"A", "B", "C"}) GSManager::Find(id).Clear();
    }
    // How loud the music is, in decibels.
    float Level() { return 20 * std::log10(mixer.FindPart("Music")->Cast<SoundGroup>()->gain->value.load()); }

    SoundMixer mixer;
    SceneObject& game = SceneObject::Create("Game");
    BlackboardHolder& snapshots = SceneObject::Create("Snapshots").Add<BlackboardHolder>();
};

}

TEST_F(SoundTasksTest, GraphsPlayAndStopSounds) {
    const std::string sound = R"("gameSound": {"$": "sound"})";
    EXPECT_EQ(Run("PlayGameSound", sound), "") << "there is none yet";
    // The variable is made by this task, so from here on the other tasks find the same sound
    // through it.
    Run("SetGameSound", R"("valueA": {"$": "sound"}, "valueB": {"id": "A"})");
    EXPECT_EQ(Run("PlayGameSound", sound), "A");
    GSSource* const source = snapshots.GetBlackboard().GetValue<Shared<GameSound>>("sound")->GetSource();
    Heard(0.3f);
    Run("PauseGameSound", sound);
    EXPECT_FALSE(source->IsPlaying());
    Run("UnPauseGameSound", sound);
    EXPECT_TRUE(source->IsPlaying());
    // With excludePlaying a sound that plays already is left alone and keeps its time. Without it,
    // below, the same sound starts again from the beginning.
    Run("PlayGameSound", sound + R"(, "excludePlaying": true)");
    EXPECT_GT(source->GetTime(), 0.2f) << "it goes on";
    Run("PlayGameSound", sound);
    EXPECT_LT(source->GetTime(), 0.2f);
    EXPECT_EQ(Run("StopGameSound", sound), "");

    EXPECT_EQ(Run("SimplePlayGameSound", R"("id": "B")"), "B");
    // B was not stopped, so it is still listed. The list follows the order of adding, not that of
    // playing.
    EXPECT_EQ(Run("SimplePlayGameSoundRandom", R"("idList": ["C"])"), "B C");
    EXPECT_EQ(Run("SimpleStopGameSound", R"("id": "B")"), "C");
    // The text ends where the value of checkType belongs, and each use appends it. As 3 is not
    // greater than 3, the first plays nothing, while the second plays A.
    const std::string compare = R"("id": "A", "valueA": 3, "valueB": 3, "checkType": )";
    EXPECT_EQ(Run("SimplePlayIfIntGameSound", compare + "\"GreaterThan\""), "C");
    EXPECT_EQ(Run("SimplePlayIfIntGameSound", compare + "\"GreaterOrEqualTo\""), "A C");
}

TEST_F(SoundTasksTest, GraphsMoveTheMixerBetweenSnapshots) {
    Run("TransitionToAudioMixerSnapshot", R"("snapshotName": "Quiet", "timeToReach": 1)");
    // Half of the one second has passed, and the level moves evenly in decibels: halfway between 0
    // and -20 is -10.
    Heard(0.5f);
    EXPECT_NEAR(Level(), -10, 0.5f);
    Heard(0.6f);
    EXPECT_NEAR(Level(), -20, 0.1f);
    // The unknown name is dropped together with its weight: (1 * -20 + 3 * 0) / 4 = -5. Had the 9
    // been counted, the result would be about -1.5.
    Run("TransitionToAudioMixerSnapshots", R"("snapshotNames": ["Quiet", "Main", "None"], "weights": [1, 3, 9])");
    EXPECT_NEAR(Level(), -5, 0.1f);
    // An unknown name leaves the mixer where it was.
    Run("TransitionToAudioMixerSnapshot", R"("snapshotName": "None")");
    EXPECT_NEAR(Level(), -5, 0.1f);
}

TEST_F(SoundTasksTest, TheGameThatIsPlayedHasItsMusic) {
    Component& view = *Build(R"({"name": "View", "components": [{"type": "RedoDoror.BgmSoundView", "bonusIds": [7],
        "sounds": [{"id": "A"}, {"id": "B"}]}]})")
                           .Get<Component>();
    // The chosen sound must also be remembered as the last one, even when there is none.
    const auto choose = [&] {
        const auto sound = Call(view, "bgmSound").To<Shared<GameSound>>();
        EXPECT_EQ(sound, Call(view, "lastBgmSound").To<Shared<GameSound>>());
        return sound ? sound->id : "none";
    };
    EXPECT_EQ(choose(), "A");
    Blackboard* const bonus = BlackboardUtils::GetOrCreateBlackboard(ContentBlackboard::Get(), "bonus");
    // The first sound is for the game outside a bonus, and the bonus at index i of bonusIds has
    // the sound at i + 1. So 7 gives B, while 8 is not in the list and gives none.
    BlackboardUtils::SetOrCreateValue(bonus, "bonusId", 7);
    EXPECT_EQ(choose(), "B");
    BlackboardUtils::SetOrCreateValue(bonus, "bonusId", 8);
    EXPECT_EQ(choose(), "none");
}

TEST_F(SoundTasksTest, TheMusicFadesOutWhenNothingHappens) {
    SceneObject& object = Build(R"({"name": "Controller", "components": [
        {"type": "RedoDoror.BGMSoundController", "lastBGM": {"id": "A"}, "transitionName": "Quiet"},
        {"type": "RedoDoror.GameSoundController", "gameSound": {"id": "B"}, "excludePlaying": true}]})");
    Component& controller = *object.Get<Component>();
    const Field& music = *controller.GetClass().FindField("lastBGM");
    (*static_cast<Shared<GameSound>*>(music.at(static_cast<Object*>(&controller))))->Play();
    // 3.8 seconds after the first message the level is still 0, because the second one came at
    // 1.9. Counted from that second message, the music is nearly faded but still playing after 4.9
    // seconds and has stopped after 5.2.
    Send(object, "ActiveAutoMute");
    Heard(1.9f);
    Send(object, "ActiveAutoMute");
    Heard(1.9f);
    EXPECT_NEAR(Level(), 0, 0.1f) << "the wait began anew";
    EXPECT_EQ(Heard(3), "A");
    EXPECT_LT(Level(), -15);
    EXPECT_EQ(Heard(0.3f), "");
    Send(object, "Play");
    // With excludePlaying the second message adds nothing. Otherwise B could be listed twice.
    Send(object, "Play");
    EXPECT_EQ(Heard(), "B");
    Send(object, "Stop");
    EXPECT_EQ(Heard(), "");
}

TEST_F(SoundTasksTest, AButtonPicksAnotherSoundEachTime) {
    const std::pair<const char*, const char*> cases[] = {
        {"SequentialClamped", "ABCCCCC"}, {"SequentialLoop", "ABCABCA"}, {"PingPong", "ABCBABC"}};
    const std::string sounds =
        R"("sfxList": [{"handlerId": "A"}, {"handlerId": "B", "weight": 3}, {"handlerId": "C"}])";
    const auto play = [&](SceneObject& object, int times) {
        std::string heard;
        for (int i = 0; i < times; ++i) {
            // Clearing before each message leaves just the new pick to be heard, so each play adds
            // one letter.
            Silence();
            Send(object, "Play");
            heard += Heard();
        }
        return heard;
    };
    const auto build = [&](std::string_view type, std::string_view fields) -> SceneObject& {
        return Build(fmt::format(R"({{"name": "SFX", "components": [
                {{"type": "RedoDoror.CustomSFXController", "pickType": "{}", {}}}], "children": [
            {{"name": "Source", "active": false, "components": [
                {{"type": "SoundSource"}}, {{"type": "RedoDoror.PooledObject"}}, {{"type": "RedoDoror.GSSource"}}]}},
            {{"name": "Pool", "components": [{{"type": "RedoDoror.ObjectPool", "template": "../Source"}}]}}]}})",
                                 type, fields)
                         .c_str());
    };
    for (const auto& [type, heard] : cases) {
        SceneObject& object = build(type, sounds);
        play(object, 3);
        // The three plays before it move the pick on, so the expected letters also show that a
        // reset goes back to the first sound.
        Send(object, "Reset");
        EXPECT_EQ(play(object, 7), heard);
    }
    // A fixed seed gives the same picks in each run, so the count below cannot fail by chance.
    Random::Seed(1);
    const std::string heard = play(build("Random", sounds), 500);
    // B weighs 3 and the others 1 each, so it is due 500 * 3 / 5 = 300 times.
    EXPECT_NEAR(std::count(heard.begin(), heard.end(), 'B'), 300, 30);
    const std::string different = play(build("RandomWithoutDuplicate", sounds), 100);
    // No two neighbours are equal. With a single sound in the list there is no other to pick, so
    // that one may repeat, as checked next.
    EXPECT_EQ(std::adjacent_find(different.begin(), different.end()), different.end());
    EXPECT_EQ(play(build("RandomWithoutDuplicate", R"("sfxList": [{"handlerId": "A"}])"), 2), "AA");

    // One with a pool of its own.
    SceneObject& pooled = build("Random", R"("sfxList": [{"handlerId": "A", "customPool": "Pool"}])");
    // The source comes from the object's own child pool here, named by customPool, and the sound
    // is heard all the same.
    EXPECT_EQ(play(pooled, 1), "A");
}

TEST_F(SoundTasksTest, SuspenseSoundsUntilTheAwaitedReelsStop) {
    SlotData& slot = game.Add<SlotData>();
    // The events and the view use slot index 1, so the first entry can stay empty.
    game.Add<ContentCustomData>([&](ContentCustomData& data) { data.slotDataList = {nullptr, &slot}; });
    const auto send = [&](bool begins, int reel, int slotIndex = 1) {
        MessageDispatcher::Dispatch("OnSlotDetailEvent",
                                    {begins ? "BeginExpectation" : "EndExpectation", slotIndex, Value(reel)});
        return Heard().empty() ? '.' : 'A';
    };
    // Reels begin and end one by one, as "+2" and "-2".
    const auto follow = [&](const char* type, const List<bool>& reels, std::string_view events) {
        slot.expectation.expectations = reels;
        SceneObject& view = Build(fmt::format(R"({{"name": "View", "components": [
            {{"type": "RedoDoror.{}", "slotIndex": 1, "expectationSound": "A", "expectationSnapshot": "Quiet"}}]}})",
                                              type)
                                      .c_str());
        std::string heard;
        // Each event takes two characters, the sign and the digit of the reel, and adds one
        // character to the result.
        for (size_t i = 0; i < events.size(); i += 2) heard += send(events[i] == '+', events[i + 1] - '0');
        // An inactive view no longer answers, so it cannot mix with the one built next.
        view.SetActive(false);
        return heard;
    };
    Add("A").playingType = GSPlayingType::FirstOnly;
    // Reels 2 to 4 are awaited, and the sound runs on between them until the last has stopped.
    EXPECT_EQ(follow("ExpectationSoundView", {false, false, true, true, true}, "+2-2+3-3+4-4"), "AAAAA.");
    // Here the sound stops after reel 1, since reel 2 is not awaited, but goes on after reel 3,
    // since reel 4 is.
    EXPECT_EQ(follow("ExpectationSoundView_Discrete", {false, true, false, true, true}, "-0+1-1-2+3-3+4-4"),
              ".A..AAA.");
    Heard(1);
    EXPECT_NEAR(Level(), -20, 0.1f);
}
