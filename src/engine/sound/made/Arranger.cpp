#include "engine/sound/made/Arranger.h"

#include <algorithm>
#include <cmath>

#include "engine/sound/SoundOutput.h"

namespace Engine {

int64_t Score::FrameAt(double beat) const {
    // Swing: what falls on half a beat comes later.
    const double within = beat - std::floor(beat);
    const double moved = std::abs(within - 0.5) < 0.01 ? beat + swing / 2 : beat;
    return std::llround(moved * 60 / tempo * SoundOutput::RATE);
}

Score Arranger::Arrange(Mood mood) {
    Score score = mood == Mood::Bonus ? Suspend() : Play(mood);
    score.tempo = choice.beat.tempo * (mood == Mood::FreeSpins ? 1.2 : 1);
    score.swing = choice.beat.swing;
    score.loops = mood != Mood::Win;
    std::erase_if(score.parts, [](const Score::Part& part) { return part.notes.empty(); });
    return score;
}

void Arranger::AddDrums(Score::Part& part, const Dictionary<std::string, std::string>& rows, double begin) const {
    for (const auto& [drum, pattern] : rows)
        for (const BarNote& hit : NotesOf(pattern))
            part.notes.push_back({begin + InBar(hit.at), 0.2, *choice.book.drums.Find(drum),
                                  hit.word == "X"   ? 115
                                  : hit.word == "x" ? 92
                                                    : 60});
}

void Arranger::AddChords(Score::Part& part, int root, double begin) const {
    const int octave = 12 * choice.harmony.octave;
    for (const BarNote& note : NotesOf(choice.beat.harmony)) {
        const double at = begin + InBar(note.at), length = InBar(note.length);
        if (note.word != "c") {
            const int key = choice.key.Member(root, *StepOf(note.word)) - 12 + octave;
            part.notes.push_back({at, std::max(length, 1.0), key, 80});
            continue;
        }
        for (const int member : {1, 3, 5})
            part.notes.push_back({at, length, choice.key.Member(root, member) + octave, 84});
    }
}

void Arranger::AddBass(Score::Part& part, int root, double begin, bool isFast) const {
    const int octave = 12 * choice.book.instruments.Find(choice.beat.bassist)->octave;
    for (const BarNote& note : NotesOf(choice.beat.bass)) {
        const double length = InBar(note.length);
        const int times = isFast ? std::max(1, static_cast<int>(length * 2)) : 1;
        for (int i = 0; i < times; ++i)
            part.notes.push_back({begin + InBar(note.at) + i * length / times, length / times * 0.9,
                                  choice.key.Member(root, *StepOf(note.word)) + octave, i ? 84 : 100});
    }
}

Score Arranger::Play(Mood mood) const {
    const auto& [book, tune, beat, leader, accompanist, key, shift] = choice;
    const bool isFast = mood == Mood::FreeSpins;
    Score::Part lead = PartOf(leader, 0), second = PartOf(accompanist, SECOND), chords = PartOf(accompanist, CHORDS),
                bass = PartOf(*book.instruments.Find(beat.bassist), BASS), drums{0, true, DRUMS, {}};
    Score score;
    for (const std::string_view name : SplitWords(tune.form)) {
        const Songbook::Phrase& phrase = *tune.phrases.Find(name);
        const auto roots = SplitWords(phrase.chords), bars = SplitWords(phrase.melody, '|');
        for (size_t bar = 0; bar < bars.size(); ++bar, score.beats += tune.beats) {
            const int written = *StepOf(roots[bar]) + shift, root = written > 4 ? written - 7 : written;
            for (const BarNote& note : NotesOf(bars[bar])) {
                const int step = *StepOf(note.word) + shift, pitch = key.Note(step) + 12 * leader.octave,
                          accent = note.at == 0 ? 112 : 98;
                const double at = score.beats + InBar(note.at), length = InBar(note.length);
                if (isFast && length >= 1) {
                    // Its upper neighbour sounds between.
                    const double quarter = length / 4;
                    lead.notes.push_back({at, 2 * quarter, pitch, accent});
                    lead.notes.push_back({at + 2 * quarter, quarter, key.Note(step + 1) + 12 * leader.octave, 84});
                    lead.notes.push_back({at + 3 * quarter, quarter, pitch, 90});
                } else {
                    lead.notes.push_back({at, length, pitch, accent});
                }
                if (mood != Mood::Base) second.notes.push_back({at, length, key.Note(step) + 12, 90});
            }
            AddChords(chords, root, score.beats);
            AddBass(bass, root, score.beats, isFast);
            AddDrums(drums, beat.drums, score.beats);
            if (isFast) AddDrums(drums, beat.more, score.beats);
        }
    }
    score.parts = {lead, chords, bass, drums, second};
    return score;
}

// The head of the tune goes round in the rhythm of the beat, in the minor of the same key. The chords of its second
// phrase lie over a bass that stays.
Score Arranger::Suspend() const {
    constexpr int BARS = 8, LOW_TOM = 45, CLOCK = 76;
    const auto& [book, tune, beat, leader, accompanist, bright, shift] = choice;
    const MusicalKey key = bright.Darkened();
    const auto phrases = tune.phrases.begin();
    std::vector<int> head;
    for (const BarNote& note : NotesOf(SplitWords(phrases->second.melody, '|')[0])) {
        const int step = (*StepOf(note.word) + 6) % 7 + 1;
        if (head.empty() || head.back() != step) head.push_back(step);
    }
    if (head.empty()) head = {1};
    const auto over = SplitWords((phrases + (tune.phrases.size() > 1 ? 1 : 0))->second.chords);
    const auto tremolo = book.instruments.Find("Tremolo"), bassist = book.instruments.Find(beat.bassist);

    Score::Part figure = PartOf(accompanist, 0), sigh = PartOf(leader, 0),
                strings = PartOf(tremolo ? *tremolo : accompanist, CHORDS), bass = PartOf(*bassist, -4),
                drums{0, true, -6, {}};
    const int figureOctave = std::min(12 * accompanist.octave, 0), leadOctave = 12 * leader.octave;
    Score score;
    size_t next = 0;
    for (int bar = 0; bar < BARS; ++bar, score.beats += tune.beats) {
        const double begin = score.beats;
        for (const BarNote& note : NotesOf(beat.harmony))
            figure.notes.push_back({begin + InBar(note.at), 0.4, key.Note(head[next++ % head.size()]) + figureOctave,
                                    note.at == 0 ? 100 : 82});
        for (const BarNote& note : NotesOf(beat.bass))
            bass.notes.push_back({begin + InBar(note.at), InBar(note.length), key.Note(1) + 12 * bassist->octave,
                                  note.at == 0 ? 104 : 80});
        if (bar % 2 == 0)
            for (const int above : {0, 2})
                strings.notes.push_back({begin, 2 * tune.beats - 0.1,
                                         key.Note(*StepOf(over[bar / 2 % over.size()]) + above), 70 + 5 * bar});
        AddDrums(drums, beat.drums, begin);
        for (int i = 0; i < tune.beats; ++i) drums.notes.push_back({begin + i, 0.2, CLOCK + i % 2, 90});
        if (bar % 4 < 3) continue;
        // A roll that grows, and a sigh over it.
        const int hits = 4 * tune.beats;
        for (int i = 0; i < hits; ++i) drums.notes.push_back({begin + i / 4.0, 0.2, LOW_TOM, 40 + 60 * i / hits});
        sigh.notes.push_back({begin, InBar(0.25), key.Note(6) + leadOctave, 96});
        sigh.notes.push_back({begin + InBar(0.25), InBar(0.7), key.Note(5) + leadOctave, 84});
    }
    score.parts = {figure, strings, bass, drums, sigh};
    return score;
}

}
