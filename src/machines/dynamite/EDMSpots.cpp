/*
 * Shows a grid of spots above the reels, whose finds are kept for each bet. BeforeSpin rolls the
 * empty spots, OnResult reads what the answer fills and upgrades, and StopColumn lands the spots
 * of a column on their finds. AfterStop stops whatever still rolls, waits for all landings and
 * then lets the dwarf throw his dynamite at the upgraded spots. When the turn ends or the bet
 * changes, the spots are drawn again from the kept values. OnEnter has to come first, because the
 * answer names spots by their place in the list that it fills.
 */
#include "core/objects/RedoDororSceneObject.h"
#include "core/random/RandomUtils.h"
#include "core/text/FormatUtility.h"
#include "engine/base/Random.h"
#include "engine/motion/animator/Animator.h"
#include "engine/object/World.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "engine/ui/layout/Rectangle.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot::EDM {  // dynamite

using namespace BlackboardUtils;

namespace {

// These are indices into the symbol table, which SetContent asks for sprites. The chests run from
// LOW_CHEST to HIGH_CHEST without a gap, and IsChest relies on that.
constexpr int EMPTY = 11, CREDIT = 12, LOW_CHEST = 15, HIGH_CHEST = 17, DYNAMITE = 21;

// What one place above the reels has found.
struct Find {
    bool IsChest() const { return symbol >= LOW_CHEST && symbol <= HIGH_CHEST; }

    int symbol = EMPTY;
    int64_t credit = 0;
};

// Reads a symbol and its credit, which stand side by side from first on: at 0 for a kept spot, at
// 1 for a change, where the place comes before them. A list that is too short or a symbol of
// another kind throws out_of_range.
Find ReadFind(const List<int64_t>& told, int first) {
    const Find find{static_cast<int>(told.at(first)), told.at(first + 1)};
    if (find.symbol != EMPTY && find.symbol != CREDIT && !find.IsChest())
        throw std::out_of_range("no such thing is found");
    return find;
}

// A place above the reels, which rolls like a small reel.
class EDMSpot : public Component {
    OBJECT(EDMSpot)

    Ref<Rectangle> content;  // what rolls
    Ref<Image> icon;
    Ref<Label> text;

    // Rolling has to stop before the content is set, or the routine would go on moving and
    // replacing it.
    void Show(Find find) {
        rolling.Stop();
        SetContent(find);
        content->SetAnchoredPosition({});
    }
    void Roll(std::function<Find()> draw) { rolling = KeepRolling(std::move(draw)); }
    bool IsRolling() const { return rolling.IsRunning(); }
    // The find drops in from one HEIGHT above: at a quarter of the glide it is at 40 * 0.75 = 30,
    // at the end at 0. From here on the spot no longer counts as rolling, which is how StopColumn
    // passes over it.
    Routine StopOn(Find find) {
        rolling.Stop();
        SetContent(find);
        GSManager::Play("Spot Stop");
        co_await Glide(this, 0.12f, [this](float part) { content->SetAnchoredPosition({0, HEIGHT * (1 - part)}); });
    }
    void Bump() const { Ref(Get<Animator>())->SetTrigger("Update"); }

private:
    static constexpr float HEIGHT = 40;

    Routine KeepRolling(std::function<Find()> draw) {
        constexpr float SPEED = 420;
        // The random start keeps the spots from rolling in step.
        for (float place = Random::Range(-HEIGHT, HEIGHT);; place -= SPEED * World::Current().clock.delta) {
            // Below -40 the content jumps up by 80 and becomes something new, so -41 turns into
            // 39. At a speed of 420 that happens about five times a second.
            if (place < -HEIGHT) {
                place += 2 * HEIGHT;
                SetContent(draw());
            }
            content->SetAnchoredPosition({0, place});
            co_await NextFrame();
        }
    }

    void SetContent(Find find) const {
        icon->sceneObject->SetActive(find.symbol != EMPTY);
        if (find.symbol != EMPTY) icon->SetPicture(SymbolTable::Current().GetSprite(find.symbol, 0));
        // Chests 15, 16 and 17 pass -1, -2 and -3 to TextOf, while a nugget shows its credit as a
        // number.
        text->SetText(find.symbol == EMPTY ? ""
                      : find.IsChest()     ? CoinSymbolBehaviour::TextOf(LOW_CHEST - find.symbol - 1)
                                           : FormatUtility::SimpleNumberFormat(find.credit));
    }

    SoleRoutine rolling;
};
DESCRIBE(EDMSpot, Component, FIELDS(content, icon, text))

// The spots above the reels, which keep what has been found at each bet. Those that are free spin with the reels below
// them, and a dwarf upgrades the others with dynamite.
class EDMBonusReelController : public BetFeature {
    OBJECT(EDMBonusReelController)

    Ref<EDMSpot> spot;  // the template: its copies stand beside it, row by row
    int count = 15, columns = 5;
    Ref<Animator> character;              // with "Throw" and "Leave"
    Ref<SceneObject> hand;                // his, which the sticks leave
    float throwSeconds = 0.24f;           // until a stick leaves his hand
    std::vector<double> creditValueList;  // in bets, of nuggets that pass by

    Routine OnEnter() override {
        // Entering again adds no copies, as the list is full by then. The template itself is not
        // in the list.
        while (std::ssize(spots) < count)
            spots.emplace_back(RedoDororSceneObject::ShowCopy(*spot->sceneObject).Get<EDMSpot>());
        UpdateBonusReel();
        co_return;
    }
    Routine BeforeSpin() override {
        // A spot with a find stays as it is; the others roll things that are drawn for show alone.
        for (int i = 0; i < count; ++i)
            if (KeptAt(i).symbol == EMPTY) spots[i]->Roll([this] { return DrawPassing(); });
        co_return;
    }
    Routine OnResult() override {
        filled = ReadChanges("filled");
        upgraded = ReadChanges("upgraded");
        co_return;
    }
    // Each column stops with its reel.
    void StopColumn(int column) {
        // Places count row by row, so with five columns, column 2 has the places 2, 7 and 12. A
        // spot that has stopped is skipped, which lets AfterStop go over all columns again.
        for (int i = column; i < std::ssize(spots); i += columns)
            if (spots[i]->IsRolling()) stops.push_back(Stop(spots[i]));
    }
    Routine AfterStop() override {
        for (int column = 0; column < columns; ++column) StopColumn(column);
        // The exchange leaves stops empty for the next spin. Upgrades wait for this, so no stick
        // flies while a spot is landing.
        co_await AwaitAll(this, std::exchange(stops, {}));
        if (!upgraded.empty()) co_await Upgrade();
    }
    void OnTurnEnd() override {
        character->sceneObject->SetActive(false);
        stops.clear();
        UpdateBonusReel();
    }
    void UpdateBonusReel() {
        for (int i = 0; i < std::ssize(spots); ++i) spots[i]->Show(KeptAt(i));
    }

private:
    void OnBetChanged() override { UpdateBonusReel(); }

    static constexpr float COMING_AND_GOING = 0.3f;  // seconds, which nobody can hurry

    struct Change {
        Ref<EDMSpot> spot;
        Find find;
    };
    // The answer names the place, its symbol and its credit.
    std::vector<Change> ReadChanges(std::string_view name) const {
        std::vector<Change> changes;
        for (const Ref<Blackboard>& entry : SpinValue<BlackboardList>(name)) {
            const auto told = InnerList<int64_t>(entry);
            changes.push_back({spots.at(told.at(0)), ReadFind(told, 1)});
        }
        return changes;
    }
    // Read afresh at each call, so it follows the bet. A place beyond the end of the kept list
    // counts as empty, and so does every place when nothing is kept.
    static Find KeptAt(int place) {
        const auto kept = BetValue<BlackboardList>("spots");
        return place < std::ssize(kept) ? ReadFind(InnerList<int64_t>(kept[place]), 0) : Find();
    }

    Find DrawPassing() const {
        // Of twelve equal chances one shows a low chest, four a nugget and seven nothing. The
        // nugget's value is rounded to whole credits: 2.5 bets of 50 make 125.
        const int chance = Random::Range(0, 12);
        if (chance == 0) return {LOW_CHEST};
        if (chance > 4) return {};
        const double bets = creditValueList.at(Random::Range(0, static_cast<int>(creditValueList.size())));
        return {CREDIT, std::llround(bets * static_cast<double>(FindValue<int64_t>("./betCredit")))};
    }

    Routine Stop(Ref<EDMSpot> stopping) {
        // A spot that the answer does not name lands empty, without bump or sound.
        const auto found = std::ranges::find(filled, stopping, &Change::spot);
        const Find find = found == filled.end() ? Find() : found->find;
        co_await stopping->StopOn(find);
        if (find.symbol == EMPTY) co_return;
        stopping->Bump();
        GSManager::Play(SymbolTable::Current().Of(find.symbol).sound);
    }

    Routine Upgrade() {
        const Patience patience;
        character->sceneObject->SetActive(true);
        GSManager::Play("Dwarf Appear");
        co_await patience.Pause(this, 0.7f, COMING_AND_GOING);
        std::vector<Routine> flights;
        // The order is shuffled in a copy. A throw is not awaited here: the next begins 0.24 + 0.3
        // = 0.54 seconds later with the defaults, so sticks can be in the air together until
        // AwaitAll gathers them.
        for (const Change& change : RandomUtils::Shuffle(List(upgraded))) {
            character->SetTrigger("Throw");
            co_await patience.Pause(this, throwSeconds);
            flights.push_back(Throw(change, patience));
            co_await patience.Pause(this, 0.3f);
        }
        co_await AwaitAll(this, flights);
        co_await patience.Pause(this, 0.6f);
        character->SetTrigger("Leave");
        GSManager::Play("Dwarf Leave");
        co_await patience.Pause(this, COMING_AND_GOING, COMING_AND_GOING);
        character->sceneObject->SetActive(false);
    }

    // The change is taken by value, because the flight may outlast the shuffled list that it came
    // from.
    Routine Throw(Change change, Patience patience) {
        GSManager::Play("Dynamite Throw");
        co_await flow().flights->Fly(hand, change.spot->sceneObject, "", SymbolTable::Current().GetSprite(DYNAMITE, 0),
                                     patience, "Chest Upgrade");
        // The spot changes when the stick arrives. For a nugget that now holds 200, the gain that
        // rises is 200 / 2 = 100; a chest shows no gain.
        change.spot->Show(change.find);
        change.spot->Bump();
        if (change.find.symbol == CREDIT)  // which it has doubled
            flow().gains->Rise(change.spot->sceneObject, MachineText("GAIN", {change.find.credit / 2}));
    }

    std::vector<Change> filled, upgraded;
    std::vector<Ref<EDMSpot>> spots;
    std::vector<Routine> stops;
};
DESCRIBE(EDMBonusReelController, BetFeature,
         FIELDS(spot, count, columns, character, hand, throwSeconds, creditValueList),
         OPERATIONS(StopColumn, UpdateBonusReel))

}

}
