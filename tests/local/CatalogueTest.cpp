/*
 * Writes small catalogues as JSON files and checks what loading them and running the event, reward
 * and shop checks have to say. RefusalOf returns the text of the std::runtime_error that comes, or
 * an empty string if none does, so a case is just two files and a part of the expected message.
 * The first test needs no files: it turns JSON straight into messages and checks which JSON is
 * refused.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "TestFolders.h"
#include "local/features/Events.h"
#include "local/features/Rewards.h"
#include "local/features/shop/Products.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Session.h"

namespace Korvane::Local {

namespace {

// What is said of a catalogue of these two files.
std::string RefusalOf(const std::string& first, const std::string& second) try {
    const TestFolders folders;
    // A string is a path without its extension, a space and the JSON: "machines/golden {...}"
    // becomes server/machines/golden.json. The empty shop comes first, so a case with a shop of
    // its own overwrites it.
    for (const std::string& file : {std::string("shop {}"), first, second}) {
        const size_t space = file.find(' ');
        const auto path = folders.root / "server" / (file.substr(0, space) + ".json");
        create_directories(path.parent_path());
        std::ofstream(path) << file.substr(space);
    }
    // The try spans the whole function, so a refusal while loading is returned like one from the
    // checks below.
    const Catalogue catalogue(folders.root / "server");
    CheckEvents(catalogue);
    CheckRewards(catalogue);
    CheckShops(catalogue);
    return "";
} catch (const std::runtime_error& refusal) {
    return refusal.what();
}

std::string Rota(const std::string& turns) {
    return R"(promotions {"isOn": true, "rotas": [{"hours": 2, "turns": [)" + turns + "]}]}";
}

}

TEST(CatalogueTest, MakesMessagesOfJsonAndNamesWhatDoesNotFit) {
    const auto lobby = FromJson<LobbyResponseV8>(Json::Parse(R"({"favoriteSlotUiIndex": -2, "baseWagerDict": {"7": 20},
        "slotList": [{"gameId": 7, "flags": {"tag": "NEW", "isLong": true}}]})"));
    EXPECT_EQ(lobby.favoriteSlotUiIndex, -2);
    EXPECT_EQ(*lobby.baseWagerDict.Find(7), 20);
    EXPECT_EQ(lobby.slotList[0].flags->tag, SlotFlagTagType::NEW);
    const auto news = FromJson<PollV1>(Json::Parse(R"({"data": {"userId": "ann"}, "__event__": "LIKE"})"));
    EXPECT_EQ(news.data.As<PollDataLike>()->userId, "ann");

    // A key in the wrong case, a fraction for a whole number, an unknown tag and an array in place
    // of an object must throw, not leave a default behind.
    for (const char* const wrong : {R"({"gameID": 7})", R"({"gameId": 1.5})", R"({"flags": {"tag": "OLD"}})", "[]"})
        EXPECT_THROW(FromJson<Slot>(Json::Parse(wrong)), std::runtime_error) << wrong;
}

TEST(CatalogueTest, NamesWhatWouldShowAtPlayOnly) {
    const std::string golden = R"(machines/golden {"game": {"gameId": 1, "gameTitle": "golden"}})",
                      bonus = R"({"id": 7, "type": "TIME_BONUS", "constraints": {"multiplierNumerator": 200}})";
    const std::string cases[][3] = {
        {golden, R"(machines/tiger {"game": {"gameId": 2, "gameTitle": "golden"}})",
         "tiger.json has another \"gameTitle\""},
        {golden, R"(machines/tiger {"game": {"gameId": 1, "gameTitle": "tiger"}})",
         "\"gameId\" 1 of machines/golden.json"},
        {golden, Rota(R"({"id": 7, "type": "TIME_BONUS", "constraints": {}})"), "lacks \"multiplierNumerator\""},
        {golden, Rota(R"({"id": 7, "type": "BOSS_RAIDERS"})"), "lacks \"themeId\""},
        {golden, Rota(R"({"id": 7, "type": "LUCKY_SIX"})"), "type can't be \"LUCKY_SIX\""},
        {golden, Rota(R"({"id": 7000, "type": "LUCKY_FIVE", "constraints": {}})"), "needs an id below 1000"},
        {golden, Rota(bonus + R"(, {"id": 7, "type": "LUCKY_FIVE", "constraints": {}})"), "has the id of another one"},
        {R"(lucky_five {"events": [{"info": {"id": 7, "type": "LUCKY_FIVE", "constraints": {}}}]})", Rota(bonus),
         "has the id of another one"},
        {Rota(""), R"(coupons {"SPRING": {"coins": 5, "PL": {"count": 2}}})",
         "coupons.json has a reward that no feature"},
        {Rota(""), R"(shop {"shops": [{"products": [{"rewardList": [{"type": "PL"}]}]}]})",
         "that no feature gives: PL"},
        {Rota(""), R"(shop {"shops": [{"type": "GEM", "room": 1, "products": [{}, {}]}]})",
         "\"GEM\" has room for 1 pro"},
    };
    // An accepted catalogue gives an empty string, in which no expected part is found, so a
    // missing refusal fails as well.
    for (const auto& [first, second, said] : cases)
        EXPECT_NE(RefusalOf(first, second).find(said), std::string::npos) << RefusalOf(first, second);
    // A turn may come twice under one id, with a null between: above, id 7 is refused where a
    // TIME_BONUS and a LUCKY_FIVE share it.
    EXPECT_EQ(RefusalOf(golden, Rota(bonus + ", null, " + bonus)), "");
}

}
