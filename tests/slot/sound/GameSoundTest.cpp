/*
 * Checks the sound system from single sources up to the player's settings. The fixture SoundSystem
 * supplies the manager, the world and the registration of sounds by Add; Heard lets time pass and
 * names what can be heard then. Handlers hold the rules of a sound, while GameSound, LoopedSound
 * and SoundScene are handles with which game code plays it or chooses a mix. Since time only moves
 * in Heard or in a frame, calls in between happen at the same moment.
 */
#include <set>

#include "SoundSystem.h"
#include "engine/files/Preferences.h"
#include "engine/sound/SoundSource.h"
#include "slot/engine/sound/GameSound.h"
#include "slot/engine/sound/LoopedSound.h"
#include "slot/engine/sound/SoundScene.h"

using namespace Test;

using GameSoundTest = SoundSystem;

TEST_F(GameSoundTest, PlaysAsOftenAsItsKindAllows) {
    using enum GSPlayingType;
    const std::pair<GSPlayingType, const char*> cases[] = {
        {Independent, "Tone Tone Tone Tone"}, {FirstOnly, "Tone"}, {LastOnly, "Tone"}, {CountLimit, "Tone Tone Tone"}};
    GSHandler& tone = Add("Tone");
    tone.countLimit = 3;
    // Four plays at the same moment show the rule: Independent sounds four times, FirstOnly and
    // LastOnly once, and CountLimit as often as countLimit says, three times.
    for (const auto& [type, heard] : cases) {
        tone.playingType = type;
        for (int i = 0; i < 4; ++i) GSManager::Play("Tone");
        EXPECT_EQ(Heard(), heard) << int(type);
        EXPECT_EQ(Heard(1), "") << "sources come back when they are done";
    }
    // Four sources were the most at one time, so the pool must not have grown beyond that over the
    // four rounds.
    EXPECT_EQ(root.Find("Pool")->GetChildren().size(), 4u);

    // One that is stopped doesn't hold up the next, though it still fades.
    tone.playingType = FirstOnly;
    tone.fadeOut = {GSEaseType::Linear, 0.1f};
    for (int i = 0; i < 2; ++i) {
        // Ends with the scope, so each round starts the sound and at once lets it fade.
        const LoopedSound sound("Tone");
    }
    tone.Play();
    tone.Play();
    // Two that fade and the first of the two plays. The second play is refused, as one that isn't
    // stopped is running. After 0.1 s more the fades are over and one is left.
    EXPECT_EQ(Heard(0.05f), "Tone Tone Tone");
    EXPECT_EQ(Heard(0.1f), "Tone");
    tone.fadeOut = {};
    Heard(1);

    tone.playingType = Independent;
    // The second play comes 0.15 s after the first, within the interval of 0.2 s, and is dropped.
    // The third comes at 0.25 s and sounds beside the first.
    tone.intervalTime = 0.2f;
    tone.Play();
    Heard(0.15f);
    tone.Play();
    EXPECT_EQ(Heard(0.1f), "Tone");
    tone.Play();
    EXPECT_EQ(Heard(), "Tone Tone");
    // The latest one is over before the one before it: that doesn't hold up the next.
    tone.intervalTime = 0;
    tone.loop = true;
    tone.Play();
    // The source that was started keeps looping; the change counts for the next play only.
    tone.loop = false;
    tone.Play();
    EXPECT_EQ(Heard(1), "Tone");
    tone.intervalTime = 0.2f;
    tone.Play();
    EXPECT_EQ(Heard(), "Tone Tone");
}

TEST_F(GameSoundTest, ALoopEndsWithTheLastWhoPlaysIt) {
    GSHandler& tone = Add("Tone");
    tone.loop = true;
    tone.playingType = GSPlayingType::LastOnly;
    // Optionals let the test choose when each player ends. The sound allows one source at a time,
    // and that one must go on until both players are gone.
    std::optional<LoopedSound> one("Tone"), other("Tone");
    one.reset();
    EXPECT_EQ(Heard(1), "Tone");
    other.reset();
    EXPECT_EQ(Heard(), "");
}

TEST_F(GameSoundTest, ALoopMayOutlastItsMachine) {
    Add("Tone");
    std::optional<LoopedSound> sound("Tone");
    // Replaces the registered handler with nothing while the loop still runs. Ending the loop
    // afterwards must neither touch the old handler nor log an error.
    Blackboard::Of(*root.Find("First"))->SetValue("Tone", Value(Owned<GSHandler>()));
    sound.reset();
    EXPECT_TRUE(log.lines.empty());
}

TEST_F(GameSoundTest, TheLatestSceneSaysHowLoudMusicIs) {
    SoundMixer mixer;
    Content content("Mixer");
    mixer.Load(R"({"groups": [{"name": "Music"}], "snapshots": [
        {"name": "Content_Main"}, {"name": "Popup", "levels": {"Music": -20}}, {"name": "Suspense", "levels": {"Music": -40}}]})",
               content);
    // Snapshots are looked up by name on a blackboard, so they are stored there before the manager
    // gets its holder.
    for (const char* const name : {"Content_Main", "Popup", "Suspense"})
        Blackboard::Of(*root.Find("Second"))->SetValue(name, Value(Ref(mixer.FindPart(name)->Cast<SoundSnapshot>())));
    manager.snapshots = root.Find("Second")->Get<BlackboardHolder>();
    const auto gain = [&] {
        // Gives the change of levels a second to finish before the gain is read.
        world.Frame(1);
        return mixer.FindPart("Music")->Cast<SoundGroup>()->gain->value.load();
    };
    std::optional<SoundScene> popup("Popup");
    {
        const SoundScene suspense("Suspense");
        // Levels are in decibels: -40 is a gain of 10^(-40 / 20) = 0.01, and -20 is 0.1.
        EXPECT_NEAR(gain(), 0.01, 1e-4);
    }
    EXPECT_NEAR(gain(), 0.1, 1e-4);
    std::optional<SoundScene> suspense("Suspense");
    // The scene that began earlier ends first, so scenes needn't end in reverse order. Only when
    // both are gone does the music return to the full level of Content_Main.
    popup.reset();
    EXPECT_NEAR(gain(), 0.01, 1e-4) << "the other one has ended";
    suspense.reset();
    EXPECT_NEAR(gain(), 1, 1e-4);
}

TEST_F(GameSoundTest, VariantsTakeTurnsByChance) {
    SoundClip other{SoundOutput::RATE, 1, std::vector<int16_t>(SoundOutput::RATE, 1000)};
    GSHandler& tone = Add("Tone");
    tone.variants = {&other};
    std::set<const SoundClip*> heard;
    // Collects clips by address. If both are equally likely, 20 draws miss one of them about twice
    // in a million runs.
    for (int i = 0; i < 20; ++i) heard.insert(tone.GetSource()->Get<SoundSource>()->clip);
    EXPECT_EQ(heard, (std::set<const SoundClip*>{&clip, &other}));
}

TEST_F(GameSoundTest, FadesFromWhereItIs) {
    GSHandler& tone = Add("Tone");
    tone.volume = 0.5f;
    tone.loop = true;
    tone.fadeIn = {GSEaseType::Linear, 1};
    tone.fadeOut = {GSEaseType::Linear, 2};
    GameSound sound{"Tone"};
    sound.Play();
    Heard(0.5f);
    // Volume is told as a share of the handler's 0.5, so full is 1. Playing again fades in from
    // the present volume and not from silence.
    EXPECT_EQ(sound.GetVolume(), 1) << "it was loud already";
    sound.SetVolume(0.2f);
    sound.Play();
    Heard(0.5f);
    // Half of the one-second fade leads from 0.2 halfway to 1, which is 0.6. The fade out of 2 s
    // then starts from there and has reached 0.3 after one second.
    EXPECT_NEAR(sound.GetVolume(), 0.6f, 0.01f);
    tone.Stop();
    EXPECT_TRUE(sound.IsFading());
    Heard(1);
    EXPECT_NEAR(sound.GetVolume(), 0.3f, 0.01f);
    EXPECT_EQ(Heard(1.1f), "");
    EXPECT_FALSE(sound.IsPlaying());

    tone.playingType = GSPlayingType::LastOnly;
    // The sound still loops, so the first source can only go silent through its fade of 2 s: it is
    // there after 1 s and gone 1.1 s later.
    tone.Play();
    Heard();
    tone.Play();
    EXPECT_EQ(Heard(1), "Tone Tone") << "the first one fades out";
    EXPECT_EQ(Heard(1.1f), "Tone");
}

TEST_F(GameSoundTest, ControlsAllSourcesOfASound) {
    GSHandler& tone = Add("Tone");
    GameSound first{"Tone"}, second{"Tone"};
    first.Play();
    second.Play(0.5f);
    // Too large a volume is limited to 1. Volume and mute set on the handler reach the sources
    // that are already playing.
    tone.SetVolume(3);
    tone.SetMuted(true);
    EXPECT_EQ(first.GetVolume(), 1);
    EXPECT_TRUE(second.IsMuted());
    tone.Pause();
    EXPECT_EQ(Heard(5), "Tone Tone") << "paused sounds stay";
    EXPECT_FALSE(first.IsPlaying());
    tone.UnPause();
    EXPECT_TRUE(first.IsPlaying());
    tone.Clear();
    EXPECT_EQ(tone.GetUseCount(), 0);
    // Without the automatic release a source stays with its sound after the clip is over. It is
    // still listed after 2 s, and playing again uses the same one until Clear gives it back.
    tone.autoRelease = false;
    tone.SetMuted(false);
    first.Play();
    EXPECT_EQ(Heard(2), "Tone");
    GSSource* const kept = first.GetSource();
    first.Play();
    EXPECT_EQ(first.GetSource(), kept);
    first.Clear();
    EXPECT_EQ(Heard(), "");
    Add("Other").Play();
    first.Stop();
    EXPECT_EQ(Heard(), "Other") << "its old source belongs to another sound";
}

TEST_F(GameSoundTest, FindsSoundsInTheOrderOfTheirRegistration) {
    GSHandler& first = Add("Tone");
    Add("Tone", "Second");
    GSHandler& other = Add("Other", "Second");
    // Both holders have a "Tone", and the one registered first wins. "Other" is found although
    // only the second holder has it.
    EXPECT_EQ(&manager.GetHandler("Tone"), &first);
    EXPECT_EQ(&manager.GetHandler("Other"), &other);
    GSManager::Play("None");
    EXPECT_TRUE(log.Has("Do not found GSHander(None)!"));

    // Nothing is compared from here on. The test passes if playing by name gets through the loss
    // of a holder, and then of the manager too, without a crash.
    Destroy(*root.Find("Second"));
    other.Play();
    world.Frame(0.01);
    world.Frame(0.01);
    GSManager::Play("Other");
    Destroy(root);
    world.Frame(0.01);
    GSManager::Play("Tone");
    GameSound{"Tone"}.Play();
}

TEST_F(GameSoundTest, ThePlayerTurnsMusicAndEffectsOff) {
    Content content("Mixer");
    SoundMixer music, meta, sfx;
    music.Load(R"({"groups": [{"name": "Music", "parameter": "musicVol"}]})", content);
    meta.Load(R"({"groups": [{"name": "Music", "parameter": "musicVol"}]})", content);
    sfx.Load(R"({"groups": [{"name": "Effects", "parameter": "sfxVol"}]})", content);
    manager.musicMixer = &music;
    manager.metaMusicMixer = &meta;
    manager.sfxMixer = &sfx;
    // Despite its name, 0 means that the music is off: both music mixers go to -80 decibels while
    // the effects stay at 0. It has to be set before OnCreate, which applies it.
    Preferences::Current().SetInt("MUTE_MUSIC", 0);
    manager.OnCreate();
    EXPECT_EQ(music.GetParameter("musicVol"), -80);
    EXPECT_EQ(meta.GetParameter("musicVol"), -80);
    EXPECT_EQ(sfx.GetParameter("sfxVol"), 0);
    manager.SetMusicVolume(0.5f);
    EXPECT_EQ(manager.GetMusicVolume(), 0.5f);
    manager.sfxMixer = nullptr;
    // Without a mixer the volume is told as full.
    EXPECT_EQ(manager.GetSfxVolume(), 1);
    // The preferences are shared by the whole process, so the entry is removed again for the tests
    // that follow.
    Preferences::Current().Remove("MUTE_MUSIC");
}
