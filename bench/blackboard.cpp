// What the state of the game costs: to read it, to fill it with answers of the server, and to tell who listens.
#include <nlohmann/json.hpp>
#include <unordered_map>

#include "Allocations.h"
#include "Figures.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "blackboard/json/BlackboardJson.h"
#include "core/events/MessageDispatcher.h"
#include "engine/object/World.h"

using namespace RedoDoror;
using namespace RedoDoror::BlackboardUtils;

namespace {

// Blackboards and maps as full as those of a session: the main one, the player's, and a record below it.
void MeasureReads(Figures& figures) {
    // The world comes first among the locals, so it is destroyed last, after all that is made
    // below it.
    World world;
    auto& holder = SceneObject::Create("Main").Add<BlackboardHolder>();
    holder.sceneObject->Add<MainBlackboard>([&](MainBlackboard& root) { root.blackboard = &holder; });
    std::unordered_map<std::string, int64_t> maps[3];
    // The segments of the path that is read. On the boards the first two lead to boards and the
    // last to a number, while each map holds a plain number under its segment.
    const std::string names[] = {"me", "tournamentInfo", "earnCredit"};
    Blackboard* board = &holder.GetBlackboard();
    for (int level = 0; level < 3; ++level) {
        for (int i = 0; i < 30; ++i) {
            const std::string name = "variable" + std::to_string(i);
            SetOrCreateValue(board, name, int64_t{i});
            maps[level][name] = i;
        }
        // Every level ends up with 31 entries: 30 fillers and the one segment that is looked for.
        maps[level][names[level]] = 7;
        // Goes down one board for each segment: "me" in the main one, "tournamentInfo" in that,
        // and at the bottom the number itself.
        if (level < 2) board = GetOrCreateBlackboard(board, names[level]);
        else SetOrCreateValue(board, names[level], int64_t{7});
    }
    constexpr int MANY = 10000;
    // Both sides add to it and it is tested at the end, so that the compiler can't drop reads
    // whose results nobody uses.
    int64_t sum = 0;
    // Each run does the same 10,000 rounds on either side, so the number cancels out in the ratio.
    const auto [path, bare] = QuickestOfTwo(
        300,
        [&] {
            for (int i = 0; i < MANY; ++i) sum += FindValue<int64_t>("/me/tournamentInfo/earnCredit");
        },
        [&] {
            for (int i = 0; i < MANY; ++i)
                for (int level = 0; level < 3; ++level) sum += maps[level].find(names[level])->second;
        });
    if (sum == 0) std::puts("nothing was read");
    figures.AtMost("a typed read by a path of three segments, times three look-ups in maps", path / bare, 2);
}

// Registers ten handlers, then looks at how far this thread's count of allocations moves while
// events go out.
void MeasureDispatch(Figures& figures) {
    World world;
    int calls = 0;
    for (int i = 0; i < 10; ++i) MessageDispatcher::Register("OnBenchEvent", [&calls](const EventData&) { ++calls; });
    const EventData event{"Event", 1, int64_t{5}};
    // Taken after the handlers and the event are made, so that what those allocate stays out of
    // the figure.
    const size_t before = allocations;
    // 100 events to ten handlers make 1,000 calls, and calls / 10 gives back the 100 events. A
    // single allocation among them gives 0.01 and misses the bound of 0. If no handler were
    // reached, the division by zero would give no number within the bound, so that misses too.
    for (int i = 0; i < 100; ++i) MessageDispatcher::Dispatch("OnBenchEvent", event);
    figures.AtMost("allocations of an event that reaches ten handlers",
                   static_cast<double>(allocations - before) / (calls / 10), 0);
}

// A spin's answer of some 20 KB: a deck, its wins, and the bonuses that it gives.
nlohmann::json Answer() {
    nlohmann::json answer{{"bet_credit", 10000}, {"spin_type", "FREE_SPIN"}, {"uid", "5f2d7c3e9a1b4c6d8e0f1a2b"}};
    // Indexing a null value makes it an array that grows to the index. The symbols stay within 0
    // to 12: the last is (4 * 7 + 7 * 3) % 13 = 10.
    for (int reel = 0; reel < 5; ++reel)
        for (int row = 0; row < 8; ++row) answer["deck"][reel][row] = (reel * 7 + row * 3) % 13;
    // The credits are beyond 32 bits, which is why the schema has them as long.
    for (int i = 0; i < 105; ++i)
        answer["wins"].push_back({{"symbol_index", i % 13},
                                  {"hit_count", 3 + i % 3},
                                  {"way_count", i},
                                  {"earn_credit", 1234567890123 + i},
                                  {"is_wild", i % 2 == 0},
                                  {"positions", {i % 3, 3, 6, 9, 12}},
                                  {"name", "SYMBOL_NAME_" + std::to_string(i)}});
    for (int i = 0; i < 25; ++i)
        answer["bonus_result"].push_back({{"bonus_id", 23103 + i},
                                          {"uid", "bonus-uid-0123456789-" + std::to_string(i)},
                                          {"ratio", 0.25 * i},
                                          {"info", {{"reel_index", i}, {"jackpot_index", i % 5}}}});
    return answer;
}

// The names are in camel case where the answer has them in snake case: "betCredit" stands for
// "bet_credit". The naming strategy that is handed to the decoder bridges the two, so a field that
// is added to one has to be added to the other.
constexpr const char* SCHEMA = R"({"name": "Spin", "schema": {"type": "object", "properties": {
    "betCredit": {"type": "long"}, "spinType": {"type": "string"}, "uid": {"type": "string"},
    "deck": {"type": "array", "items": {"type": "array", "items": {"type": "int"}}},
    "wins": {"type": "array", "items": {"type": "object", "properties": {
        "symbolIndex": {"type": "int"}, "hitCount": {"type": "int"}, "wayCount": {"type": "int"},
        "earnCredit": {"type": "long"}, "isWild": {"type": "bool"}, "name": {"type": "string"},
        "positions": {"type": "array", "items": {"type": "int"}}}}},
    "bonusResult": {"type": "array", "items": {"type": "object", "properties": {
        "bonusId": {"type": "int"}, "uid": {"type": "string"}, "ratio": {"type": "double"},
        "info": {"type": "object", "properties": {
            "reelIndex": {"type": "int"}, "jackpotIndex": {"type": "int"}}}}}}}}})";

void MeasureAnswers(Figures& figures) {
    World world;
    // Written out before the clock starts, so that both sides begin with the same finished text.
    const std::string text = Answer().dump();
    BlackboardJson::LoadSchema(SCHEMA, true);
    const SnakeToCamelCaseNamingStrategy naming;
    Blackboard* const spin = CreateBlackboard("Spin");
    const auto [decoded, parsed] = QuickestOfTwo(
        300,
        [&] {
            // Clearing and the frame are timed as well, and each run starts with an empty board
            // again. The other side likewise destroys its tree before its run ends.
            BlackboardJson::DeserializeObject(spin, text, "Spin", &naming);
            ClearBlackboard(spin);
            world.Frame(0.01);
        },
        [&] { const nlohmann::json tree = nlohmann::json::parse(text); });
    figures.AtMost("decoding contents of 20 KB into blackboards, times parsing them", decoded / parsed, 2);
}

// 400 records of 12 fields, as in the answer that fills the lobby.
void MeasureTree(Figures& figures) {
    World world;
    Blackboard* const lobby = CreateBlackboard("Lobby");
    const std::string names[] = {"uid",       "credit",    "requiredExp", "gameId",  "slotTitle", "isNew",
                                 "bannerUrl", "startTime", "endTime",     "weights", "kind",      "level"};
    // Longer than what the usual standard libraries keep inside a string, so a copy of it takes
    // memory from the heap.
    const std::string text = "a text of 26 letters or so";
    // Made once outside the timed part, so that making names out of strings doesn't count.
    std::vector<Name> keys;
    for (const std::string& name : names) keys.emplace_back(name);
    constexpr int RECORDS = 400;
    const auto [ours, theirs] = QuickestOfTwo(
        300,
        [&] {
            SetOrCreateList(lobby, Name("games"), "Game", RECORDS, [&](Blackboard& game, size_t i) {
                // Keys 0, 4 and 8 get the text and the other nine a number, here as in the JSON
                // below.
                for (size_t key = 0; key < keys.size(); ++key)
                    if (key % 4 == 0) SetOrCreateValue(&game, keys[key], text);
                    else SetOrCreateValue(&game, keys[key], static_cast<int64_t>(i));
            });
            world.Frame(0.01);  // destroys the list before
        },
        [&, games = nlohmann::json()]() mutable {
            // The array outlives the run, so this assignment destroys the one of the run before,
            // as the frame does with the list above.
            games = nlohmann::json::array();
            for (int i = 0; i < RECORDS; ++i) {
                nlohmann::json& game = games.emplace_back();
                for (size_t key = 0; key < keys.size(); ++key)
                    if (key % 4 == 0) game[names[key]] = text;
                    else game[names[key]] = i;
            }
        });
    figures.AtMost("making and destroying 400 blackboards of 12 variables, times the same in JSON", ours / theirs, 1);
}

}

int main() {
    // One object gathers the figures of all four, so a single miss makes the program end with 1.
    Figures figures;
    MeasureReads(figures);
    MeasureDispatch(figures);
    MeasureAnswers(figures);
    MeasureTree(figures);
    return figures.GetExitCode();
}
