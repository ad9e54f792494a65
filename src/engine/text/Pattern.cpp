/*
 * Compiles, searches and replaces with PCRE2 over UTF-8 bytes. The compiled expression sits behind
 * a shared pointer to void, so the header needs no PCRE2 and copies of a Pattern share it. Errors
 * of the library become a PatternError through Fail.
 */
#include "engine/text/Pattern.h"

// Must come before the header, which takes the width of its functions from it.
#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

namespace Engine {

namespace {

[[noreturn]] void Fail(int error) {
    PCRE2_UCHAR message[256];
    pcre2_get_error_message(error, message, sizeof message);
    throw PatternError(reinterpret_cast<const char*>(message));
}

PCRE2_SPTR Units(std::string_view text) { return reinterpret_cast<PCRE2_SPTR>(text.data()); }

}

Pattern::Pattern(std::string_view expression, Case letters) {
    int error = 0;
    PCRE2_SIZE place = 0;
    // Classes such as \w go by Unicode, and broken bytes in a searched text match nothing instead
    // of failing the search.
    const uint32_t options =
        PCRE2_UTF | PCRE2_UCP | PCRE2_MATCH_INVALID_UTF | (letters == Ignored ? PCRE2_CASELESS : 0);
    pcre2_code* const made = pcre2_compile(Units(expression), expression.size(), options, &error, &place, nullptr);
    if (!made) Fail(error);
    code = std::shared_ptr<void>(made, [](void* old) { pcre2_code_free(static_cast<pcre2_code*>(old)); });
}

std::optional<Pattern::Match> Pattern::Find(std::string_view text, size_t from) const {
    const auto* const compiled = static_cast<const pcre2_code*>(code.get());
    const std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> data(
        pcre2_match_data_create_from_pattern(compiled, nullptr), pcre2_match_data_free);
    const int found = pcre2_match(compiled, Units(text), text.size(), from, 0, data.get(), nullptr);
    // This code is negative too, so it has to be sorted out before the errors.
    if (found == PCRE2_ERROR_NOMATCH) return std::nullopt;
    if (found < 0) Fail(found);
    const PCRE2_SIZE* const places = pcre2_get_ovector_pointer(data.get());
    Match match{places[0], places[1] - places[0], {}};
    // Sized by the groups of the expression, while found ends at the last group that took part.
    // For "(a)|(b)" on "a" there are three entries but found is 2, so the last stays empty.
    match.groups.resize(pcre2_get_ovector_count(data.get()));
    for (int i = 0; i < found; ++i)
        if (places[2 * i] != PCRE2_UNSET)
            match.groups[i] = text.substr(places[2 * i], places[2 * i + 1] - places[2 * i]);
    return match;
}

std::string Pattern::Replace(std::string_view text, std::string_view replacement) const {
    constexpr uint32_t OPTIONS =
        PCRE2_SUBSTITUTE_GLOBAL | PCRE2_SUBSTITUTE_UNSET_EMPTY | PCRE2_SUBSTITUTE_OVERFLOW_LENGTH;
    std::string result(text.size() + replacement.size() + 64, '\0');
    for (;;) {
        // One more for the closing zero, for which a std::string has room behind its size.
        PCRE2_SIZE length = result.size() + 1;
        const int count = pcre2_substitute(static_cast<const pcre2_code*>(code.get()), Units(text), text.size(), 0,
                                           OPTIONS, nullptr, nullptr, Units(replacement), replacement.size(),
                                           reinterpret_cast<PCRE2_UCHAR*>(result.data()), &length);
        // When the room is too small, PCRE2 reports the length it needs, closing zero included,
        // and the next turn fits. On success the length is without that zero.
        result.resize(count == PCRE2_ERROR_NOMEMORY ? length - 1 : count < 0 ? 0 : length);
        if (count == PCRE2_ERROR_NOMEMORY) continue;
        if (count < 0) Fail(count);
        return result;
    }
}

}
