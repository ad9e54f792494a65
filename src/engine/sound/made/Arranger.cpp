/*
 * Writes the chosen tune and beat as a Score for a mood. Arrange sends Bonus to Suspend and the
 * other moods to Play; both write the notes of each part once and repeat them by listing the beats
 * at which the part starts. Notes are timed in beats from the start of their part, and FrameAt
 * turns beats into frames of the sample clock. Names and words of the choice must be known to the
 * songbook and to StepOf, as the results are used without a test.
 */
#include "engine/sound/made/Arranger.h"

#include <algorithm>
#include <cmath>

#include "engine/sound/SoundOutput.h"

namespace Engine {

int64_t Score::FrameAt(double beat) const {
    // Swing: what falls on half a beat comes later.
    const double within = beat - std::floor(beat);
    // The tolerance takes in halves that rounding has moved a little. With a swing of 0.2, beat
    // 1.5 moves to 1.6, which at tempo 120 is frame 35280; quarters of a beat stay.
    const double moved = std::abs(within - 0.5) < 0.01 ? beat + swing / 2 : beat;
    return std::llround(moved * 60 / tempo * SoundOutput::RATE);
}

Score Arranger::Arrange(Mood mood) {
    // A tempo of 100 becomes 120 for the free spins.
    const double tempo = choice.beat.tempo * (mood == Mood::FreeSpins ? 1.2 : 1);
    Score score = mood == Mood::Bonus ? Suspend(tempo) : Play(mood, tempo);
    score.tempo = tempo;
    score.swing = choice.beat.swing;
    score.loops = mood != Mood::Win;
    // Sigh, for instance, has no start when Suspend needs only one round.
    std::erase_if(score.parts, [](const Score::Part& part) { return part.notes.empty() || part.starts.empty(); });
    return score;
}

std::vector<Arranger::Bar> Arranger::GetBars() const {
    std::vector<Bar> bars;
    for (const std::string_view name : SplitWords(choice.tune.form)) {
        const Songbook::Phrase& phrase = *choice.tune.phrases.Find(name);
        // Chords and bars of melody are paired by index, so a phrase needs at least one chord for
        // each bar.
        const auto roots = SplitWords(phrase.chords), melodies = SplitWords(phrase.melody, '|');
        for (size_t i = 0; i < melodies.size(); ++i) {
            // The shift counts steps of the scale, not semitones, so the tune stays in its key.
            const int root = *StepOf(roots[i]) + choice.shift;
            // Roots above 4 go down by the seven steps of an octave: a chord on 4 with a shift of
            // 2 lands on -1. A bar begins where those before it end, the third of a tune in four
            // at beat 8.
            bars.push_back(
                {static_cast<double>(bars.size()) * choice.tune.beats, root > 4 ? root - 7 : root, melodies[i]});
        }
    }
    return bars;
}

Score::Part Arranger::PlayTune(const Songbook::Instrument& instrument, int octave, bool isOrnate) const {
    Score::Part part{.program = instrument.program};
    for (const Bar& bar : GetBars())
        for (const BarNote& note : NotesOf(bar.melody)) {
            const int step = *StepOf(note.word) + choice.shift, pitch = choice.key.Note(step) + 12 * octave,
                      accent = note.at == 0 ? 112 : 98;
            const double at = bar.begin + InBar(note.at), length = InBar(note.length), quarter = length / 4;
            // A note of 2 beats becomes 1 beat of itself, half a beat of its neighbour and half a
            // beat of itself again. What is shorter than a beat stays whole.
            if (!isOrnate || length < 1) {
                part.notes.push_back({at, length, pitch, accent});
                continue;
            }
            // Its upper neighbour sounds between.
            part.notes.push_back({at, 2 * quarter, pitch, accent});
            part.notes.push_back({at + 2 * quarter, quarter, choice.key.Note(step + 1) + 12 * octave, 84});
            part.notes.push_back({at + 3 * quarter, quarter, pitch, 90});
        }
    return part;
}

Score::Part Arranger::PlayChords(const Songbook::Instrument& instrument) const {
    Score::Part part{.program = instrument.program, .level = CHORDS};
    const int octave = 12 * instrument.octave;
    for (const Bar& bar : GetBars())
        for (const BarNote& note : NotesOf(choice.beat.harmony)) {
            const double at = bar.begin + InBar(note.at), length = InBar(note.length);
            // The word "c" strikes the whole chord. Any other names a single member, which sounds
            // an octave lower and for at least one beat.
            if (note.word != "c") {
                const int key = choice.key.Member(bar.root, *StepOf(note.word)) - 12 + octave;
                part.notes.push_back({at, std::max(length, 1.0), key, 80});
                continue;
            }
            for (const int member : {1, 3, 5})
                part.notes.push_back({at, length, choice.key.Member(bar.root, member) + octave, 84});
        }
    return part;
}

Score::Part Arranger::PlayBass(bool isFast) const {
    const Songbook::Instrument& bassist = *choice.book.instruments.Find(choice.beat.bassist);
    Score::Part part{.program = bassist.program, .level = BASS};
    for (const Bar& bar : GetBars())
        for (const BarNote& note : NotesOf(choice.beat.bass)) {
            const double length = InBar(note.length);
            // A note of 1.5 beats becomes three strokes, half a beat apart and 0.45 long. One
            // below half a beat still gets its single stroke.
            const int times = isFast ? std::max(1, static_cast<int>(length * 2)) : 1;
            for (int i = 0; i < times; ++i)
                part.notes.push_back({bar.begin + InBar(note.at) + i * length / times, length / times * 0.9,
                                      choice.key.Member(bar.root, *StepOf(note.word)) + 12 * bassist.octave,
                                      i ? 84 : 100});
        }
    return part;
}

// Writes a single bar, since the patterns don't change with the chords; the callers repeat it.
Score::Part Arranger::PlayDrums(bool isFull) const {
    Score::Part part{.isDrums = true, .level = DRUMS};
    // An "X" is struck hardest, an "x" less so, and any other mark softly.
    const auto add = [&](const Dictionary<std::string, std::string>& rows) {
        for (const auto& [drum, pattern] : rows)
            for (const BarNote& hit : NotesOf(pattern))
                part.notes.push_back({InBar(hit.at), 0.2, *choice.book.drums.Find(drum),
                                      hit.word == "X"   ? 115
                                      : hit.word == "x" ? 92
                                                        : 60});
    };
    add(choice.beat.drums);
    if (isFull) add(choice.beat.more);
    return part;
}

// Music goes round until a minute has passed, each time in other hands: the leader's, the accompanist's, both.
Score Arranger::Play(Mood mood, double tempo) const {
    const bool isFast = mood == Mood::FreeSpins, isPlain = mood == Mood::Base;
    const double beats = static_cast<double>(GetBars().size()) * choice.tune.beats;
    // Only the free spins ornament the lead. The second player keeps the instrument's own octave
    // in the base game and otherwise takes octave 1.
    Score::Part lead = PlayTune(choice.lead, choice.lead.octave, isFast),
                second = PlayTune(choice.harmony, isPlain ? choice.harmony.octave : 1, false),
                chords = PlayChords(choice.harmony), bass = PlayBass(isFast), drums = PlayDrums(isFast);
    Score score;
    // As many beats as the tempo last one minute. At 120, a tune of 32 beats goes round four times
    // and ends at 128, so that no round is cut off; a win has one round.
    for (int round = 0; round == 0 || (mood != Mood::Win && score.beats < tempo); ++round) {
        const double begin = score.beats;
        // The leader has the even rounds. The other player is alone in the odd ones and joins in
        // the even ones, though in the base game not in the first.
        if (round % 2 == 0) lead.starts.push_back({begin});
        if (round > 0) second.starts.push_back({begin, round % 2 == 0 ? SECOND / 3 : 0});
        else if (!isPlain) second.starts.push_back({begin, SECOND});
        for (Score::Part* const part : {&chords, &bass}) part->starts.push_back({begin});
        // This also moves the score to the end of the round, which the condition of the outer loop
        // reads.
        for (; score.beats < begin + beats; score.beats += choice.tune.beats) drums.starts.push_back({score.beats});
    }
    score.parts = {lead, chords, bass, drums, second};
    return score;
}

// The head of the tune goes round in the rhythm of the beat, in the minor of the same key, and later on backwards. The
// chords of the second phrase lie over a bass that stays.
Score Arranger::Suspend(double tempo) const {
    const Songbook::Tune& tune = choice.tune;
    const MusicalKey key = choice.key.Darkened();
    const auto phrases = tune.phrases.begin();
    std::vector<int> head;
    for (const BarNote& note : NotesOf(SplitWords(phrases->second.melody, '|')[0])) {
        // Folds the steps into 1 to 7, so that the figure stays within an octave: 8 becomes 1, and
        // 0 becomes 7.
        const int step = (*StepOf(note.word) + 6) % 7 + 1;
        // A step repeated at once counts once: 1 1 3 gives 1 3.
        if (head.empty() || head.back() != step) head.push_back(step);
    }
    // A first bar without notes would leave nothing to go round, and the remainder by its size
    // would divide by zero.
    if (head.empty()) head = {1};
    // Four times as many bars as cover eight beats: 8 bars of four beats, or 12 of three. The
    // count must be a multiple of four, as the drums are written for four bars.
    const int bars = 4 * ((7 + tune.beats) / tune.beats);
    // The accompanist's octave may lower the figure but doesn't raise it.
    const auto playFigure = [&] {
        Score::Part figure{.program = choice.harmony.program};
        // Runs on across the bars, so the figure shifts against them: three steps over four hits
        // let the second bar begin with the second step.
        size_t next = 0;
        for (int bar = 0; bar < bars; ++bar)
            for (const BarNote& note : NotesOf(choice.beat.harmony))
                figure.notes.push_back({bar * tune.beats + InBar(note.at), 0.4,
                                        key.Note(head[next++ % head.size()]) + std::min(12 * choice.harmony.octave, 0),
                                        note.at == 0 ? 100 : 82});
        return figure;
    };
    Score::Part forwards = playFigure();
    // The lambda refers to head itself, so the reversal has to come between the two calls.
    std::ranges::reverse(head);
    Score::Part backwards = playFigure();

    const auto* const tremolo = choice.book.instruments.Find("Tremolo");
    Score::Part strings{.program = (tremolo ? *tremolo : choice.harmony).program, .level = CHORDS},
        sigh{.program = choice.lead.program};
    // A tune of one phrase lends the chords of that one.
    const auto over = SplitWords((phrases + (tune.phrases.size() > 1 ? 1 : 0))->second.chords);
    // Each chord lasts two bars, and the list starts again when it runs out. Over 8 bars the
    // strings grow through 70, 80, 90 and 100.
    for (int bar = 0; bar < bars; bar += 2) {
        const double begin = bar * tune.beats, end = begin + tune.beats;
        const int root = *StepOf(over[bar / 2 % over.size()]);
        for (const int above : {0, 2})
            strings.notes.push_back({begin, 2 * tune.beats - 0.1, key.Note(root + above), 70 + 40 * bar / bars});
        // Only every other chord gets a sigh, at the beginning of its second bar.
        if (bar % 4 == 0) continue;
        // Down to what the strings hold.
        const int rest = root < 4 ? root + 2 : root, octave = 12 * choice.lead.octave;
        sigh.notes.push_back({end, InBar(0.25), key.Note(rest + 1) + octave, 96});
        sigh.notes.push_back({end + InBar(0.25), InBar(0.7), key.Note(rest) + octave, 84});
    }

    Score::Part bass = PlayTick(key), drums = PlayClock();
    Score score;
    // Two rounds go forwards and two backwards, in turn; the sigh joins each second round.
    for (int round = 0; score.beats < tempo; ++round) {
        (round % 4 < 2 ? forwards : backwards).starts.push_back({score.beats});
        strings.starts.push_back({score.beats});
        if (round % 2 == 1) sigh.starts.push_back({score.beats});
        // The bass is written for one bar and the drums for four, hence their different starts.
        for (int bar = 0; bar < bars; ++bar, score.beats += tune.beats) {
            bass.starts.push_back({score.beats});
            if (bar % 4 == 0) drums.starts.push_back({score.beats});
        }
    }
    score.parts = {forwards, strings, bass, drums, sigh, backwards};
    return score;
}

// Takes the times of the beat's bass but not its words, as each note is the first step of the key.
Score::Part Arranger::PlayTick(const MusicalKey& key) const {
    const Songbook::Instrument& bassist = *choice.book.instruments.Find(choice.beat.bassist);
    Score::Part part{.program = bassist.program, .level = -4};
    for (const BarNote& note : NotesOf(choice.beat.bass))
        part.notes.push_back(
            {InBar(note.at), InBar(note.length), key.Note(1) + 12 * bassist.octave, note.at == 0 ? 104 : 80});
    return part;
}

Score::Part Arranger::PlayClock() const {
    constexpr int LOW_TOM = 45, CLOCK = 76;
    const int beats = choice.tune.beats, hits = 4 * beats;
    const std::vector<Score::Note> bar = PlayDrums(false).notes;
    Score::Part part{.isDrums = true, .level = -6};
    for (int beat = 0; beat < 4 * beats; ++beat) {
        // Two neighbouring sounds alternate and begin anew with each bar: in three beats 76, 77,
        // 76.
        part.notes.push_back({1.0 * beat, 0.2, CLOCK + beat % beats % 2, 90});
        if (beat % beats > 0) continue;
        // Copies the plain bar of drums to the beginning of each of the four bars.
        for (Score::Note hit : bar) {
            hit.at += beat;
            part.notes.push_back(hit);
        }
    }
    // A roll fills the fourth bar with four hits a beat. In a tune of four beats these are 16 hits
    // from beat 12 on, growing from 40 to 96.
    for (int i = 0; i < hits; ++i) part.notes.push_back({3 * beats + i / 4.0, 0.2, LOW_TOM, 40 + 60 * i / hits});
    return part;
}

}
