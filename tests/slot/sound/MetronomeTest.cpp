/*
 * Runs a metronome frame by frame and writes down which beat type it triggers in each tenth of a
 * second, then checks that a listener component passes beats on only while its object is active.
 * In these cases a quarter beat lasts half a second, and a scaler of 2 doubles that.
 */
#include "SoundSystem.h"
#include "core/playable/PlayableObjectRunner.h"
#include "engine/object/SceneEvent.h"
#include "slot/engine/sound/Metronome.h"

using namespace Test;

TEST(MetronomeTest, BeatsFollowTheTempoOfTheMusic) {
    using enum BeatValue;
    struct Case {
        std::vector<BeatDefine> beats;
        float scaler;
        const char* heard;  // each tenth of a second, by the numbers of the beats' types
    };
    // The second value of a beat shifts it, and true shifts it backwards. A half beat lasts 1
    // second, so an eighth earlier it sounds at 0.75, which is first seen in the frame at 0.8. In
    // the last case the two beats take turns: 0, 0.5 and 1.25 seconds.
    const Case cases[] = {
        {{{QuarterBeat}}, 1, "2....2....2....2"},
        {{{QuarterBeat}}, 2, "2.........2....."},
        {{{QuarterBeat, EighthBeat}}, 1, "...2....2....2.."},
        {{{HalfBeat, EighthBeat, true}}, 1, "........2......."},
        {{{QuarterBeat, None, false, BeatType::DownBeat}, {QuarterDottedBeat, None, false, BeatType::UpBeat}},
         1,
         "8....4.......8.."},
    };
    for (const auto& [beats, scaler, heard] : cases) {
        World world;
        Metronome metronome;
        metronome.beats = beats;
        metronome.beatScaler = scaler;
        std::string played;
        metronome.onTrigger.Add([&](int type) { played.back() = static_cast<char>('0' + type); });
        auto& runner = SceneObject::Create("Runner").Add<PlayableObjectRunner>(
            [&](PlayableObjectRunner& runner) { runner.playableObject = &metronome; });
        world.Frame(0.1f);
        // There must be a character before the start, because the trigger overwrites the last one.
        played = ".";
        runner.StartPlayableObject();
        while (played.size() < std::string_view(heard).size()) {
            played += '.';
            // Slightly more than a tenth, so that rounding cannot push a beat into the next frame.
            world.Frame(0.1002f);
        }
        EXPECT_EQ(played, heard);
    }
}

TEST(MetronomeTest, ThingsMoveWithTheBeatWhileTheyAreThere) {
    World world;
    Metronome metronome;
    std::string heard;
    // Gives the bare address of a field, so the caller must cast it to the field's exact type.
    const auto field = [](Component& component, const char* name) {
        return component.GetClass().FindField(name)->at(static_cast<Object*>(&component));
    };
    SceneObject& object = SceneObject::Create("Dancer");
    object.Add(*Class::Find("RedoDoror.MetronomeListener"), [&](Component& listener) {
        *static_cast<Ref<Metronome>*>(field(listener, "metronome")) = &metronome;
        static_cast<SceneEvent<int>*>(field(listener, "onTrigger"))->listeners.Add([&](int type) {
            heard += std::to_string(type);
        });
    });
    metronome.Trigger();
    object.SetActive(false);
    metronome.Trigger();
    object.SetActive(true);
    metronome.Trigger(BeatType::DownBeat);
    EXPECT_EQ(heard, "28");
}
