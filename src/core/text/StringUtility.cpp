/*
 * Cleans typed text and checks addresses and codes. The patterns are built at their first use and
 * then kept, as building one costs far more than keeping it.
 */
#include "core/text/StringUtility.h"

#include <idn2.h>

#include "engine/text/Pattern.h"
#include "engine/text/Trim.h"

namespace Korvane {

bool StringUtility::IsNullOrWhiteSpace(std::string_view text) { return Trim(text).empty(); }

std::string StringUtility::RemoveTrimAndNewline(std::string_view text) {
    std::string line = Trim(text);
    // Spaces within stay, but what a tab or line break kept apart is joined: "a\nb" becomes "ab".
    std::erase_if(line, [](char letter) { return letter == '\t' || letter == '\n' || letter == '\r'; });
    return line;
}

std::string StringUtility::UnFormatColorTags(std::string_view text) {
    // The lazy .*? ends at the first '>'. A greedy one would run on to the last and take the text
    // between the tags with it.
    static const Pattern tags("<color=.*?>|</color>");
    return tags.Replace(text, "");
}

bool StringUtility::ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
    size_t at = from.empty() ? text.npos : text.find(from);
    const bool hasAny = at != text.npos;
    // Goes on behind the inserted text, so a replacement that contains what is sought doesn't loop
    // for ever: "a" to "aa" makes "aaaa" of "aa". An empty search text would be found everywhere
    // and is ruled out above.
    for (; at != text.npos; at = text.find(from, at + to.size())) text.replace(at, from.size(), to);
    return hasAny;
}

bool RegexUtilities::IsValidEmail(std::string_view text) {
    static const Pattern address(
        R"re(^(?:".+?(?<!\\)"|[0-9a-z](?:\.(?!\.)|[-!#$%&'*+/=?^`{}|~\w])*(?<=[0-9a-z]))@)re"
        R"((?:\[(?:\d{1,3}\.){3}\d{1,3}\]|(?:[0-9a-z][-\w]*\.)+[0-9a-z][-0-9a-z]{0,22}[0-9a-z])\z)",
        Pattern::Ignored);
    // The last '@' parts the address, as a quoted name may hold others. A null character is
    // refused because c_str() would end the domain there and hide the rest from the check.
    const size_t at = text.rfind('@');
    if (at == text.npos || text.find('\0') != text.npos) return false;
    char* domain = nullptr;
    if (idn2_to_ascii_8z(std::string(text.substr(at + 1)).c_str(), &domain, IDN2_NONTRANSITIONAL) != IDN2_OK)
        return false;
    // The library allocates the domain, so its own function has to free it.
    const std::unique_ptr<char, decltype(&idn2_free)> owned(domain, idn2_free);
    return address.IsIn(std::string(text.substr(0, at + 1)) + domain);
}

bool RegexUtilities::IsValidCode(std::string_view text) {
    return text.find_first_not_of("aAbBcCdDeEfFgGhHjJkKmMnNpPqQrRsStTuUvVwWxXyYzZ23456789") == text.npos;
}

}
