#pragma once

#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

struct PatternError : std::runtime_error {
    using runtime_error::runtime_error;
};

// A regular expression over UTF-8 text.
class Pattern {
public:
    enum Case { Exact, Ignored };

    // Throws PatternError when the expression is none.
    explicit Pattern(std::string_view expression, Case letters = Exact);

    struct Match {
        size_t at = 0, length = 0;        // in bytes
        std::vector<std::string> groups;  // the whole match, then each group; empty for one that took no part
    };
    // The first match that begins there or later.
    std::optional<Match> Find(std::string_view text, size_t from = 0) const;
    bool IsIn(std::string_view text) const { return Find(text).has_value(); }

    // Every match replaced; $1 and ${1} stand for a group, $$ for a dollar. Throws PatternError for any other "$".
    std::string Replace(std::string_view text, std::string_view replacement) const;

private:
    std::shared_ptr<void> code;
};

}
