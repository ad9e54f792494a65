/*
 * Checks what a jackpot coin on a slot symbol shows and what it is worth. The fixture builds a
 * three-reel machine with a bet of 7 and hangs coin components on one symbol, together with the
 * text, image and random generator they need. A test gives the symbol a record, calls Change and
 * then Apply, and reads back the visible text or picture and the credit.
 */
#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "core/random/WeightRandomGenerator.h"
#include "slot/TestMachine.h"
#include "slot/engine/symbols/SymbolJackpotCoin.h"

using namespace RedoDoror;

namespace {

struct JackpotCoinTest : TestMachine {
    JackpotCoinTest() {
        for (int reel = 0; reel < 3; ++reel) FillStrip(reel, "0123456789");
        CreateReels();
        ContentBlackboard::Get()->SetValue("betCredit", int64_t{7});
    }
    // On a symbol of the machine, with that coin as the only one that chance can give.
    template <class T>
    T& Add(int drawn) {
        return symbol.sceneObject->Add<T>([&](T& coin) {
            coin.coinText = &SceneObject::Create("Credit", symbol.sceneObject).Add<SceneText>();
            coin.jackpotImage = &SceneObject::Create("Jackpot", symbol.sceneObject).Add<SpriteRenderer>();
            coin.jackpotSprites = {&mini, &major};
            // Coin indices from 2 on stand for jackpots and show a picture: index 3 takes sprite 3
            // - 2 = 1, which is major.
            coin.jackpotIndex = 2;
            coin.randomGenerator = &SceneObject::Create("Chance").Add<WeightRandomGenerator>(
                [&](WeightRandomGenerator& chance) { chance.probabilities = {std::vector<float>(drawn + 1)}; });
        });
    }
    // Joins whatever is active, so an expected "140" also proves that the picture is hidden, and
    // "major" that the text is.
    std::string Seen(const SymbolJackpotCoinBase& coin) {
        std::string seen;
        if (coin.coinText->IsActive()) seen += coin.coinText->GetText();
        if (coin.jackpotImage->IsActive()) seen += coin.jackpotImage->sprite == &major ? "major" : "mini";
        return seen;
    }

    Texture pixel{1, 1};
    // Both pictures use the same texture and are told apart by address; pixel has to be declared
    // before them.
    Picture mini{pixel}, major{pixel};
    Symbol& symbol = SceneObject::Create("Coin", &game).Add<Symbol>();
};

}

TEST_F(JackpotCoinTest, ACoinKeepsItsValueWithItsRecord) {
    auto& coin = Add<SymbolJackpotCoin>(1);
    coin.coinValues = {10, 20, 30, 40};
    const auto show = [&](const SymbolInfo& record) {
        // The symbol gets a copy, so whatever the coin does to its record does not reach the
        // caller's.
        symbol.symbolInfo = record.Clone();
        coin.Change(&symbol);
        coin.Apply(&symbol);
        return Seen(coin);
    };
    SymbolInfo record{.symbol = 5};
    EXPECT_EQ(show(record), "") << "no coin";
    record.mask = SymbolAttribute::Scatter2;
    EXPECT_EQ(show(record), "140") << "a new one, from chance";
    EXPECT_EQ(show(*symbol.symbolInfo->Clone()), "140");
    record.customData = {{"index", 3}};
    EXPECT_EQ(show(record), "major");
    // The credit exists behind the picture too: 40 * 7.
    EXPECT_EQ(coin.coinCredit(), 280);
    record.customData = {{"index", 0}};
    EXPECT_EQ(show(record), "70");

    ContentBlackboard::Get()->SetValue("betCredit", int64_t{50'000});
    coin.Apply(&symbol);
    EXPECT_EQ(coin.coinCredit(), 500'000);
    symbol.symbolInfo->link->rowOffset = 1;
    coin.Apply(&symbol);
    EXPECT_EQ(Seen(coin), "") << "only the pivot shows it";
    coin.Clear(&symbol);
    EXPECT_EQ(Seen(coin), "");
}

TEST_F(JackpotCoinTest, HalvesGoToTheEvenCredit) {
    auto& coin = Add<SymbolJackpotCoinDouble>(0);
    auto& multiple = Add<MultipleSymbolJackpotCoinDouble>(0);
    coin.coinValues = {0.5};
    multiple.coinValues = {{{9}}, {{0.5}}};
    multiple.coinValuesIndex = 1;
    symbol.symbolInfo->mask = SymbolAttribute::Scatter2;
    // A game may have a bet of its own for coins.
    Blackboard* const game = BlackboardUtils::GetOrCreateBlackboard(ContentBlackboard::Get(), "game");
    // Half of 5 is 2.5 and half of 7 is 3.5, which go to their even neighbours 2 and 4. The
    // fixture's betCredit stays 7, so the 2 proves that the game's own bet is used.
    for (const auto& [bet, credit] : {std::pair(5, 2), std::pair(7, 4)}) {
        BlackboardUtils::SetOrCreateValue(game, "symbolCoinBaseBet", int64_t{bet});
        for (SymbolJackpotCoinBase* each :
             {static_cast<SymbolJackpotCoinBase*>(&coin), static_cast<SymbolJackpotCoinBase*>(&multiple)}) {
            each->Change(&symbol);
            each->Apply(&symbol);
            EXPECT_EQ(each->coinCredit(), credit);
        }
    }
    // 1e300 times the bet does not fit into a 64-bit credit, and this has to throw instead of
    // wrapping.
    coin.coinValues = {1e300};
    EXPECT_THROW(coin.Apply(&symbol), std::overflow_error);
}
