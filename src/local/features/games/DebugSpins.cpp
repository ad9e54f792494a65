/*
 * Turns a tester's tag and codes into wishes laid in the player's documents, where games look for
 * them. ListChoices builds the choices for a tag, from a row of META_GAMES or from a machine of
 * the catalogue. List sends them numbered, and Choose builds them again and takes each code as a
 * place among them, so both need the same choices in the same order. Choose also notes which
 * document it writes to, and by these notes ForgetDebugSpins knows what to clear.
 */
#include "local/features/games/DebugSpins.h"

#include <fmt/core.h>

#include "local/features/games/Seat.h"
#include "wire/messages/Play.h"
#include "wire/messages/Session.h"

// Testers choose what the next rounds bring, of a machine or of a meta-game. It is the wish that a tour can leave
// there.
namespace Korvane::Local {

namespace {

// A choice's code is its place from 1 on. Those of meta-games have the order of their enumerations.
struct Choice {
    std::string title;
    // Its shape depends on who reads it: an object for a round or a hand, a list for stops in a
    // row, or a plain true.
    Json wish;
    std::string description = {};
};
using Choices = std::vector<Choice>;

// Cards are (number - 1) * 4 + suit.
const Json::List JACKS{40, 41, 5, 16, 28};
// The ace is number 1, so the royal flush is 0 with 36, 40, 44 and 48, all of suit 0. The plain
// straight is 5 to 9 with the 6 as 21, of suit 1, since as 20 it would be a straight flush.
const Choices HANDS{
    {"One pair", JACKS},
    {"Two pairs", Json::List{40, 41, 16, 17, 28}},
    {"Three of a kind", Json::List{40, 41, 42, 16, 28}},
    {"Straight", Json::List{16, 21, 24, 28, 32}},
    {"Flush", Json::List{4, 16, 28, 40, 48}},
    {"Full house", Json::List{40, 41, 42, 16, 17}},
    {"Four of a kind", Json::List{40, 41, 42, 43, 16}},
    {"Straight flush", Json::List{16, 20, 24, 28, 32}},
    {"Royal flush", Json::List{0, 36, 40, 44, 48}},
};

// Gives a list of one, the place of the first field that fits, so that further stops can be added
// to it. A wheel without such a field refuses the whole list of choices, not just this one.
Json::List FieldOf(const Json& wheel, const auto& fits) {
    const Json::List& fields = wheel.Items();
    const auto found = std::ranges::find_if(fields, fits);
    if (found == fields.end()) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    return {found - fields.begin()};
}

// ---- Machines

Choices ListHands() {
    Choices choices = HANDS;
    for (Choice& choice : choices) choice.wish = Json::Object{{"cards", choice.wish}};
    return choices;
}

// One that comes by chance may find nothing to work on.
Json WishOf(const Json& feature, int64_t index) {
    // A feature without "one_in" is wished for by its place alone.
    Json wish = Json::Object{{"feature", index}};
    for (const auto& [_, rules] : feature["twists"].Members())
        if (feature.Find("one_in")) wish.Set("brings", rules["bonus_id"]);
    return wish;
}

Choices ListRounds(const Json& machine) {
    if (machine["game"]["gameType"].Text() == "VIDEO_POKER") return ListHands();
    // Without strips there is nothing to choose from, so the list stays empty and Choose refuses
    // every code.
    if (!machine.Find("strips")) return {};
    const Json &pays = machine["pays"], &lines = machine["lines"];
    // A machine can win plainly if some symbol pays and its lines aren't an empty list. Lines that
    // are no list at all count as present.
    const bool hasPlainWins =
        std::ranges::any_of(pays.Items(), [](const Json& each) { return !each.Items().empty(); }) &&
        !(lines.Is<Json::List>() && lines.Items().empty());
    Choices choices{{"Nothing", Json::Object{{"wins", false}, {"brings", 0}}}};
    if (hasPlainWins) choices.push_back({"A plain win", Json::Object{{"wins", true}}});
    if (machine.Find("ticket")) choices.push_back({"The bonus that it sells", machine["ticket"]});
    for (const auto& [name, wish] : machine["wishes"].Members()) choices.push_back({name, wish});
    // Counts the features from 0 for the wish, while the titles count from 1: the third without a
    // "bonus_id" is "Feature 3" and wishes for 2. It has to go up for each feature, whether that
    // adds one choice or several.
    int64_t index = 0;
    for (const Json& feature : machine["features"].Items()) {
        const std::string name = feature.Find("bonus_id") ? fmt::format("Bonus {}", Whole(feature["bonus_id"]))
                                                          : fmt::format("Feature {}", index + 1);
        const Json::List& rounds = feature["rounds"].Items();
        if (rounds.size() < 2) choices.push_back({name, WishOf(feature, index)});
        // Only a feature of two or more rounds is split up, one choice for each; with fewer it has
        // had its single choice above.
        for (int64_t round = 0; rounds.size() > 1 && round < std::ssize(rounds); ++round)
            choices.push_back({fmt::format("{}, round {}", name, round + 1),
                               Json::Object{{"feature", index}, {"round", round}},
                               rounds[round]["win"].Is<std::string>() ? rounds[round]["win"].Text() : ""});
        ++index;
    }
    return choices;
}

// Refuses what the reels are hardly ever to show: a wish that can't come true would fail each spin from then on. What
// they have shown once, they show again.
Json MakeSure(Call& call, const Json& machine, Json wish) {
    if (!machine.Find("strips")) return wish;
    // The trial gets an empty state of its own instead of the player's, and bets the machine's
    // first bet. It does draw from the player's chance.
    Json kept;
    try {
        const Json trial =
            Rounds::Spin({machine, kept, call.chance}, Json::Object{{"bet", machine["bets"].Items().at(0)}}, wish)
                .contents;
        const bool isSteady = std::ranges::all_of(machine["heights"].Items(), &Json::IsNumber);
        // With fixed heights the same stops show the same reels again, so the trial's stops are
        // pinned to the wish. Where heights vary, or the wish names its stops itself, it stays as
        // it came.
        if (isSteady && !wish.Find("stops")) wish.Set("stops", trial["result"]["reel_output_list"]);
        return wish;
    } catch (const std::runtime_error&) {
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    }
}

// ---- Meta-games

Choices ListHits(const Json& wheel) {
    // The order gives the codes: the four attacks are 1 to 4, and the bonus is 5.
    Choices choices;
    for (const char* const hit : {"DEFAULT", "BIG", "MEGA", "EPIC"})
        choices.push_back({fmt::format("Attack {}", hit),
                           FieldOf(wheel, [&](const Json& field) { return field["info"]["hitType"].Text() == hit; })});
    const auto isBonus = [](const Json& field) { return field["type"].Text() == "BONUS"; };
    choices.push_back({"Bonus", FieldOf(wheel, isBonus)});
    return choices;
}

Choices ListArena(const Json& rules) {
    const Json& wheel = rules["answers"]["ClubArenaEnterResponse"]["wheelCandidateList"];
    // Compares only how the type begins, so the first of several kinds of a type is taken.
    const auto find = [&](std::string_view type) {
        return FieldOf(wheel, [&](const Json& field) { return field["type"].Text().starts_with(type); });
    };
    Choices choices{
        {"Points", find("POINT")}, {"Shield", find("SHIELD")}, {"Attack", find("ATTACK")}, {"Steal", find("STEAL")}};
    for (const char* const bonus : {"COIN", "GEM", "ENERGY"}) {
        // Two stops in a row, first the wheel's bonus field and then the prize's place among the
        // bonuses. With the bonus at 4 and the gems at 1, the wish is 4, 1.
        Json::List fields = find("BONUS");
        fields.push_back(
            FieldOf(rules["bonuses"], [&](const Json& prize) { return prize["bonusType"].Text() == bonus; }).front());
        choices.push_back({fmt::format("Bonus {}", bonus), fields});
    }
    return choices;
}

Choices ListFlips() {
    Choices choices = ListHands();
    // Cards 0 to 51 make up the deck, so 52 is one beyond it, which joins the four jacks. After
    // the nine hands this is code 10, the flips are 11 to 14, and the bonuses 15 to 17.
    choices.push_back({"Five of a kind", Json::Object{{"cards", Json::List{40, 41, 42, 43, 52}}}});
    for (int64_t flips = 1; flips <= 4; ++flips)
        choices.push_back({fmt::format("Flips again: {}", flips), Json::Object{{"cards", JACKS}, {"reflips", flips}}});
    for (const char* const bonus : {"MINI", "MAJOR", "GRAND"})
        choices.push_back({fmt::format("Bonus {}", bonus), Json::Object{{"bonus", bonus}}});
    return choices;
}

// A coin on a reel is a step up, and towers on all of them bring the jackpot's reel.
Choices ListTower(const Json& rules) {
    // A strip is a text with one digit for each symbol, and the stop is where the digit first
    // stands: on "0213", symbol 1 is at 2.
    const auto stopAt = [](const Json& strip, int symbol) {
        return static_cast<int64_t>(strip.Text().find(static_cast<char>('0' + symbol)));
    };
    constexpr int COIN = 1, STONE = 2, TOWER = 3;
    const Json::List& reels = rules["reels"].Items();
    const auto stopsWith = [&](size_t coins, int other) {
        Json::List stops;
        // One stop is added per reel, so the size so far is the number of the reel at hand. With
        // coins at 2, the first two reels stop on a coin and the rest on the other symbol.
        for (const Json& reel : reels) stops.push_back(stopAt(reel, stops.size() < coins ? COIN : other));
        return stops;
    };
    Choices choices;
    // Runs up to the number of reels itself, so that both no step and a step on every reel can be
    // chosen. Each spin's stops are wrapped in a list of one, so that they stay together as one
    // entry among several wishes.
    for (size_t steps = 0; steps <= reels.size(); ++steps)
        choices.push_back({fmt::format("Steps up: {}", steps), Json::List(1, stopsWith(steps, STONE))});
    int symbol = 0;
    for (const char* const jackpot : {"Mini", "Minor", "Major", "Grand"}) {
        Json::List stops = stopsWith(0, TOWER);
        // The jackpot's reel comes after the others as one more stop. Its symbols 1 to 4 follow
        // the order of the names above.
        stops.push_back(stopAt(rules["jackpotReel"], ++symbol));
        choices.push_back({fmt::format("{} jackpot", jackpot), Json::List(1, stops)});
    }
    return choices;
}

Choices ListLounge(const Json& rules) {
    Choices choices;
    for (const char* const type : {"CREDIT", "MINI", "MINOR", "MAJOR", "GRAND"})
        choices.push_back(
            {type, FieldOf(rules["wheel"], [&](const Json& field) { return field["winType"].Text() == type; })});
    return choices;
}

// Where a meta-game looks for wishes. Most keep several, one after the other.
struct MetaGame {
    // The tag is what the tester sends, wishes is the path of the player's document, and file is
    // the one of the catalogue that list gets. The path has to be the one where the game looks, or
    // the wish goes unnoticed.
    const char *tag, *wishes, *file;
    Choices (*list)(const Json& rules);
};
constexpr MetaGame META_GAMES[] = {
    {"BOSS_RAIDERS", "boss_raid/next", "boss_raid",
     [](const Json& rules) { return ListHits(rules["answers"]["DidaRuvevozEnterResponseV1"]["wheelCandidateList"]); }},
    {"BOSS_RAIDERS_DEAL", "boss_deal/next", "boss_deal", [](const Json& rules) { return ListHits(rules["wheel"]); }},
    {"CLUB_ARENA", "club_arena/next", "club_arena", ListArena},
    {"GEM_JACKPOT", "gemJackpot/nextStops", "gem_jackpot", ListTower},
    {"VIP_LOUNGE", "vipLounge/next", "vip_lounge", ListLounge},
    {"HIDDEN_OBJECTS", "hiddenUniverse/allOpen", "hidden_objects",
     [](const Json&) { return Choices{{"All stages are open", true}}; }},
    {"POKER_MASTERS", "poker/wish", "poker_masters", [](const Json&) { return ListFlips(); }},
};

// Null means that the tag is to be taken as a machine's title.
const MetaGame* FindMetaGame(const std::string& tag) {
    const auto* const found = std::ranges::find(META_GAMES, tag, &MetaGame::tag);
    return found == std::end(META_GAMES) ? nullptr : found;
}

// Of machines with the same title, the first one found is taken.
const Json& FindMachine(Call& call, const std::string& title) {
    for (const auto& [gameId, machine] : call.catalogue.GetMachines())
        if ((*machine)["game"]["gameTitle"].Text() == title) return *machine;
    throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
}

Choices ListChoices(Call& call, const std::string& tag) {
    // Meta-games go first, so a machine whose title equals one of their tags can't be reached.
    const MetaGame* const game = FindMetaGame(tag);
    return game ? game->list(call.catalogue[game->file]) : ListRounds(FindMachine(call, tag));
}

// By the documents in which choices have been left.
Json& Chosen(Call& call) { return call.player.Document("debugSpins"); }

// Each has its code as the id, and what it pays in place of a type.
void List(Call& call, const SlotSpinRequestV2& request, SuperSimulatorListResponse& answer) {
    int code = 0;
    for (const Choice& choice : ListChoices(call, ReadContents(request.contents)["tag"].Text()))
        answer.componentList.push_back({.id = ++code, .name = choice.title, .type = choice.description});
}

void Choose(Call& call, const SlotSpinRequestV2& request, SimpleResponse&) {
    const Json asked = ReadContents(request.contents);
    const std::string& tag = asked["tag"].Text();
    const Choices choices = ListChoices(call, tag);
    const MetaGame* const game = FindMetaGame(tag);
    const int gameId = game ? 0 : static_cast<int>(Whole(FindMachine(call, tag)["game"]["gameId"]));
    if (!game) UnlockGame(call, gameId);
    // The path is noted before any wish goes there, so that none is left without a note.
    Merge(Chosen(call),
          Json::Object{{game ? std::string(game->wishes) : fmt::format("slots/{}/wishes", gameId), true}});
    for (const Json& each : asked["codes"].Items()) {
        const int64_t code = Whole(each);
        // Codes start at 1, so code 1 is choices[0], and 0 is refused like one past the end.
        if (code < 1 || code > std::ssize(choices)) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
        const Json& wish = choices[code - 1].wish;
        // A list is added to what is there, so several codes can follow one another. Anything else
        // replaces it, so of several poker hands the last one stands. The variable wishes still
        // names the document in the last branch.
        if (!game) WishRound(call, MakeSure(call, FindMachine(call, tag), wish), gameId);
        else if (Json& wishes = call.player.Document(game->wishes); wish.Is<Json::List>()) Merge(wishes, wish);
        else wishes = wish;
    }
}

const Feature DEBUG_SPINS{{"/vd/debug_spin/list", List}, {"/vd/debug_spin/choose", Choose}};

}

void ForgetDebugSpins(Call& call) {
    if (Chosen(call).IsNull()) return;
    // Taken out first, so the notes are gone and the loop runs over a copy of its own while
    // documents change.
    const Json chosen = std::exchange(Chosen(call), Json());
    // Empties the whole document, with wishes that came there some other way. Documents without a
    // note keep theirs.
    for (const auto& [wishes, isChosen] : chosen.Members()) call.player.Document(wishes) = Json();
}

}
