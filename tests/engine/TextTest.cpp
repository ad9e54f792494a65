/*
 * Checks the text helpers against tables of input and expected output: digests, Base64, URLs,
 * trimming, JSON, UTF-8, dates, number patterns and regular expressions. The tests are independent
 * and share no state. Most pair what has to be accepted with what has to be refused, and the
 * refusal differs by helper: some throw their own error, while parsing a URL or a date gives back
 * an empty result.
 */
#include <gtest/gtest.h>

#include "engine/describe/Value.h"
#include "engine/text/Date.h"
#include "engine/text/Digest.h"
#include "engine/text/Encoding.h"
#include "engine/text/Format.h"
#include "engine/text/Pattern.h"
#include "engine/text/Trim.h"
#include "engine/text/Utf8.h"

using namespace Engine;

TEST(Digest, MatchesPublishedVectors) {
    EXPECT_EQ(Hex(Sha256("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(Hex(HmacSha256("Jefe", "what do ya want for nothing?")),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
    EXPECT_EQ(Hex(Md5("message digest")), "f96b697d7cb7938d525a2f31aaf161d0");
}

TEST(Base64, ReadsWhatItWritesAndRefusesTheRest) {
    for (const auto& [bytes, text] : {std::pair("", ""),
                                      {"f", "Zg=="},
                                      {"fo", "Zm8="},
                                      {"foo", "Zm9v"},
                                      {"\xfb\xff\xbf", "+/+/"},
                                      {"foobar!", "Zm9vYmFyIQ=="}}) {
        EXPECT_EQ(ToBase64(bytes), text);
        EXPECT_EQ(FromBase64(text), bytes);
    }
    // Line breaks inside the text are skipped, as in mail.
    EXPECT_EQ(FromBase64("Zm9v\r\nYmFy"), "foobar");
    // Padding must be there, exact and at the very end, and the alphabet is the one with + and /,
    // not the one with - and _.
    for (const char* text : {"Zg", "Zg=", "Z", "Zm9v=", "Zg==Zg==", "Zm-_", "Zm8=="})
        EXPECT_THROW(FromBase64(text), std::invalid_argument) << text;
}

TEST(Url, EscapesAndParses) {
    EXPECT_EQ(EscapeUrl("a b/ü~"), "a%20b%2F%C3%BC~");
    // A plus sign stays a plus sign and doesn't become a space. Escapes that are incomplete or not
    // hexadecimal are left as they stand.
    EXPECT_EQ(UnescapeUrl("s%3Aab%2Bc+d%2g%4"), "s:ab+c+d%2g%4");
    // Scheme and authority are put in lower case, the rest keeps its letters. The query begins at
    // the first question mark, may contain another and ends at the hash sign.
    const auto url = Url::Parse("Game://Adjust:8080/x/y?action=a+b/=&c=?#end");
    ASSERT_TRUE(url);
    EXPECT_EQ(url->scheme, "game");
    EXPECT_EQ(url->authority, "adjust:8080");
    EXPECT_EQ(url->path, "/x/y");
    EXPECT_EQ(url->query, "action=a+b/=&c=?");
    EXPECT_EQ(url->fragment, "end");
    for (const char* text : {"", "no scheme", "/path:x", "1a://b", "a://b c"}) EXPECT_FALSE(Url::Parse(text)) << text;
}

TEST(Trim, KnowsWhatNobodySees) {
    // Trim takes invisible characters from the ends, while TrimCode also takes those of no width
    // from within; the plain space in the first row stays. A variation selector after a heart
    // belongs to the heart for Trim, but goes when nothing visible precedes it. Likewise the
    // joiner between two emoji stays for Trim, and the dangling one is cut.
    for (const auto& [text, trimmed, code] : {std::tuple(" a b\r\n", "a b", "a b"),
                                              {"\u00A0\uFEFFWEL\u200BCOME\u3000", "WEL\u200BCOME", "WELCOME"},
                                              {"\u200B \u3164\u2800\uFE0F\U000E0041", "", ""},
                                              {"\u2764\uFE0F ", "\u2764\uFE0F", "\u2764"},
                                              {"👩\u200D🚀\u200D", "👩\u200D🚀", "👩🚀"}}) {
        EXPECT_EQ(Trim(text), trimmed);
        EXPECT_EQ(TrimCode(text), code);
    }
}

TEST(Json, ReadsLettersAndRefusesWhatIsNone) {
    // Two halves of a surrogate pair become one letter. A half alone becomes U+FFFD, and an escape
    // after it is still read for itself, so the A survives.
    for (const auto& [json, text] :
         std::initializer_list<std::pair<const char*, const char*>>{{R"("\u0041\n")", "A\n"},
                                                                    {R"("\ud83d\ude00")", "😀"},
                                                                    {R"("\ud83d\u0041")", "\uFFFDA"},
                                                                    {R"("\ude00")", "\uFFFD"}})
        EXPECT_EQ(Json::Parse(json).Text(), text) << json;
    for (const char* broken : {"", "01", "1.", "-", "1 2", "nul", "[1,]", "{\"a\" 1}", "{a: 1}", "\"a", "\"\\x\"",
                               "\"\\ud83d\\u00\"", "\"\n\"", "1e999"})
        EXPECT_THROW(Json::Parse(broken), Json::ParseError) << broken;
    EXPECT_THROW(Json::Parse(std::string(300, '[')), Json::ParseError);
}

TEST(Utf8, CutsAndConvertsByLetters) {
    // Letters are code points here: these four take 1, 2, 3 and 4 bytes.
    EXPECT_EQ(CountLetters("aé€😀"), 4u);
    EXPECT_EQ(FirstLetters("é€😀x", 3), "é€😀");
    // The sharp s stays, as its capital form would be two letters.
    EXPECT_EQ(ToUpper("straße é"), "STRAßE É");
    EXPECT_EQ(ToLower("ÀB"), "àb");
    // Broken bytes, an overlong form, half a surrogate pair.
    for (const char* text : {"\xff", "\xc3", "\xe2\x82", "\xc0\x80", "\xed\xa0\x80"}) {
        size_t at = 0;
        EXPECT_EQ(ReadUtf8(text, at), U'\xfffd');
        // Only one byte is passed over, even where two belong together, so a reader always moves
        // on and finds the next good letter.
        EXPECT_EQ(at, 1u);
    }
}

TEST(Date, WritesAndReadsCalendarDates) {
    // In milliseconds since 1970, in UTC.
    const int64_t moment = 1797586215123;  // a Friday
    const Date date = Date::Utc(moment);
    EXPECT_EQ(date.ToMoment(), moment);
    for (const auto& [pattern, text] : {std::pair("yyyyMMddTHHmmssZ", "20261218T093015Z"),
                                        {"MMM d, yy h:mm tt", "Dec 18, 26 9:30 AM"},
                                        {"dddd 'd' \\M MMMM", "Friday d M December"},
                                        {"yyyy-MM-ddTHH:mm:ss.fffffffzzz", "2026-12-18T09:30:15.1230000+05:45"}})
        EXPECT_EQ(date.Text(pattern, 20700000), text);
    // Times before 1970 are rounded down, so one millisecond earlier is the last second of the day
    // before, not second 0.
    EXPECT_EQ(Date::Utc(-1).Text("yyyy-MM-dd HH:mm:ss"), "1969-12-31 23:59:59");
    // Weekdays count from Sunday as 0.
    EXPECT_EQ((Date{2026, 3, 1}).GetWeekday(), 0);

    // Noon is the delicate hour: 12 PM stays 12, and 12 AM below becomes 0. The half second in the
    // first text makes no difference.
    const Date noon{2026, 2, 28, 12, 5, 0};
    for (const char* text :
         {"2026-02-28T12:05:00.5", "2026-02-28 12:05", "2/28/2026 12:05:00 PM", "02/28/2026 12:05 pm"})
        EXPECT_EQ(Date::Parse(text), noon) << text;
    EXPECT_EQ(Date::Parse("2/28/2026 12:00 AM"), (Date{2026, 2, 28}));
    // With slashes the month comes first, so 13/13 has no month. Days must exist in their month,
    // and PM doesn't go with hour 13.
    for (const char* text : {"", "2026-02-30", "13/13/2026", "2026-02-28 25:00", "tomorrow", "1/1/2026 13:00 PM"})
        EXPECT_FALSE(Date::Parse(text)) << text;

    // Now() stands still at this value while the object lives.
    HeldClock clock(5);
    EXPECT_EQ(Now(), 5);
}

TEST(Format, WritesNumbersInPatterns) {
    struct Case {
        Value value;
        const char* pattern;
        const char* text;
    };
    // Rounding goes away from zero at a half, so -1234.5 gives -1,235, and a result of zero loses
    // its minus sign. It comes before optional digits are dropped: 9.97 becomes 10.0 and then 10K.
    // A bare percent sign multiplies by 100, an escaped one is mere text. The smallest 64-bit
    // number is there because it has no positive counterpart. Values that aren't numbers ignore
    // the pattern.
    const Case cases[] = {
        {1234567, "N0", "1,234,567"},
        {-1234.5, "N0", "-1,235"},
        {-0.4, "N0", "0"},
        {0, "N2", "0.00"},
        {std::numeric_limits<int64_t>::min(), "N0", "-9,223,372,036,854,775,808"},
        {5, "00", "05"},
        {123, "00", "123"},
        {9.97, "##.#K", "10K"},
        {12.32, "##.#K", "12.3K"},
        {2.599, "#.##M", "2.6M"},
        {456, "###K", "456K"},
        {0.5, "0.00", "0.50"},
        {0, "###", ""},
        {1500.0f, "#,##0.#", "1,500"},
        {2.5f, "#,##0.#", "2.5"},
        {1.005, "0.00", "1.01"},  // by its decimal digits, not by the binary fraction below them
        {2.675f, "F2", "2.68"},
        {0.125, "0.##\\%", "0.13%"},
        {0.125, "0.#%", "12.5%"},
        {1234567, "#,000M", "1,234,567M"},
        {7, "#,000M", "007M"},
        {12.5, ".00", "12.50"},
        {-7, "D3", "-007"},
        {255, "X4", "00FF"},
        {-1, "x", "ffffffff"},
        {1e21, "0", "1000000000000000000000"},
        {"text", "N0", "text"},
        {true, "N0", "true"},
    };
    for (const auto& [value, pattern, text] : cases) EXPECT_EQ(FormatValue(value, pattern), text) << pattern;
}

TEST(Format, FillsTexts) {
    const Value arguments[] = {1234, "é", 0.5, Value()};
    // Doubled braces stand for one. Widths count letters, not bytes, so the two bytes of é get two
    // spaces, in front for 3 and behind for -3. The space after the colon belongs to the pattern,
    // and the empty value writes nothing.
    EXPECT_EQ(FormatText("{0:N0} {{{1}}} [{1,3}] [{1,-3}] {2: 0.00}{3}", arguments), "1,234 {é} [  é] [é  ]  0.50");
    // Whatever follows the first colon reaches the given function unsplit, further semicolons
    // included.
    EXPECT_EQ(
        FormatText("{0:Plural;a;b}", arguments,
                   [](const Value& value, std::string_view pattern) { return value.Text() + std::string(pattern); }),
        "1234Plural;a;b");
    // There are four arguments, so {4} is the first number out of range.
    for (const char* text : {"{", "}", "{0", "{}", "{x}", "{4}", "{-1}", "{0:N0"})
        EXPECT_THROW(FormatText(text, arguments), FormatError) << text;
}

TEST(Pattern, FindsAndReplaces) {
    const Pattern word("\\b(b)ad\\b", Pattern::Ignored);
    // In the replacement $$ is a dollar sign and $1 the first group, which keeps the case it was
    // found in. The word boundaries spare badge, and the dollar sign in the text itself means
    // nothing.
    EXPECT_EQ(word.Replace("bad BAD badge $", "$$$1*"), "$b* $B* badge $");
    EXPECT_EQ(Pattern("x").Replace("xx", std::string(500, 'y')), std::string(1000, 'y'));
    const auto match = Pattern("sid=(.*?);(z)?").Find("a; sid=1%3A; b");
    ASSERT_TRUE(match);
    EXPECT_EQ(match->at, 3u);
    // Group 0 is the whole match. The optional group took no part and is there as an empty text,
    // so the numbers of groups don't shift.
    EXPECT_EQ(match->groups, (std::vector<std::string>{"sid=1%3A;", "1%3A", ""}));
    EXPECT_TRUE(Pattern("^\\w+(?<!x)$").IsIn("é"));
    EXPECT_THROW(Pattern("("), PatternError);
    // A group that doesn't exist is noticed when replacing, not when the pattern is made.
    EXPECT_THROW(word.Replace("bad", "$9"), PatternError);
}
