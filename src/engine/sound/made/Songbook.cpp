/*
 * Reads tunes and beats and checks them before anything is arranged from them. SplitWords and
 * NotesOf cut the text of a bar into timed notes, and both the checks and other code can use them.
 * Each phrase and beat checks its own words in OnRead, while Load checks the names by which tunes,
 * beats, instruments and drums refer to each other. Their words are views, so the text they were
 * cut from must outlive them.
 */
#include "engine/sound/made/Songbook.h"

#include "engine/base/Integer.h"

namespace Engine {

namespace {

// NotesOf has already left out "." and "-", so these pass without being in the allowed list.
void CheckWords(std::string_view bar, std::string_view allowed, Content& content) {
    const auto words = SplitWords(allowed);
    for (const BarNote& note : NotesOf(bar))
        if (std::ranges::find(words, note.word) == words.end())
            content.Fault('"' + std::string(note.word) + "\" is none of " + std::string(allowed));
}

}

// Empty pieces are dropped, so several spaces count as one and "||" makes no empty bar. A bar that
// holds only spaces still counts when the text is split by "|".
std::vector<std::string_view> SplitWords(std::string_view text, char by) {
    std::vector<std::string_view> words;
    while (!text.empty()) {
        const size_t end = std::min(text.find(by), text.size());
        if (end > 0) words.push_back(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return words;
}

// "1 - . 5" has four words of a quarter each: "1" lasts from 0 for 0.5, and "5" from 0.75 for
// 0.25. A "-" with no note before it adds to nothing, and a bar without words gives no notes.
std::vector<BarNote> NotesOf(std::string_view bar) {
    std::vector<BarNote> notes;
    const auto words = SplitWords(bar);
    const double length = 1 / static_cast<double>(words.size());
    for (size_t i = 0; i < words.size(); ++i) {
        if (words[i] == "." || words[i] == "-") continue;
        size_t end = i + 1;
        while (end < words.size() && words[end] == "-") ++end;
        notes.push_back({words[i], length * static_cast<double>(i), length * static_cast<double>(end - i)});
    }
    return notes;
}

// "5," becomes 5 - 7 = -2, which MusicalKey::Note reads as the fifth step an octave lower. Zero
// and negative results are therefore valid steps, and only the written number must lie from 1 to
// 29.
std::optional<int> StepOf(std::string_view word) {
    const bool isLow = word.ends_with(',');
    if (isLow) word.remove_suffix(1);
    const auto step = ParseInteger<int>(word);
    return step && *step > 0 && *step < 30 ? std::optional(*step - (isLow ? 7 : 0)) : std::nullopt;
}

// Chords and bars are paired by their position, so their counts must agree.
void Songbook::Phrase::OnRead(Content& content) const {
    const auto roots = SplitWords(chords), bars = SplitWords(melody, '|');
    if (bars.empty() || roots.size() != bars.size()) content.Fault("each bar of the melody needs a chord");
    for (const std::string_view root : roots)
        if (root.size() != 1 || root < "1" || root > "7") content.Fault("there is no chord " + std::string(root));
    for (const std::string_view bar : bars)
        for (const BarNote& note : NotesOf(bar))
            if (!StepOf(note.word)) content.Fault("there is no step " + std::string(note.word));
}

void Songbook::Beat::OnRead(Content& content) const {
    if (tempo < 20) content.Fault("the tempo must be 20 at least");
    CheckWords(bass, "1 3 5 8 10 12", content);
    // Only the harmony may have "c", the whole chord; the bass plays single members.
    CheckWords(harmony, "1 3 5 8 10 12 c", content);
    for (const auto* const rows : {&drums, &more})
        for (const auto& [drum, hits] : *rows) CheckWords(hits, "X x o", content);
}

void Songbook::Load(std::string_view data, Content& content) {
    Asset::Load(data, content);
    for (const auto& [name, tune] : tunes) {
        if (tune.beats < 1 || tune.form.empty()) content.Fault(name + " needs beats and a form");
        for (const std::string_view phrase : SplitWords(tune.form))
            if (!tune.phrases.Find(phrase)) content.Fault(name + " has no phrase " + std::string(phrase));
    }
    for (const auto& [name, beat] : beats) {
        if (!instruments.Find(beat.bassist)) content.Fault(name + ": there is no instrument " + beat.bassist);
        for (const auto* const rows : {&beat.drums, &beat.more})
            for (const auto& [drum, hits] : *rows)
                if (!drums.Find(drum)) content.Fault(name + ": there is no drum " + drum);
    }
    // Who arranges a tune relies on all of this.
    if (content.GetFaults() > 0) tunes = {};
}

DESCRIBE_RECORD(Songbook::Phrase, FIELDS(chords, melody))
DESCRIBE_RECORD(Songbook::Tune, FIELDS(beats, form, phrases))
DESCRIBE_RECORD(Songbook::Beat, FIELDS(beats, tempo, swing, bassist, bass, harmony, drums, more))
DESCRIBE_RECORD(Songbook::Instrument, FIELDS(program, octave))
DESCRIBE(Songbook, Asset, FIELDS(tunes, beats, instruments, drums))

}
