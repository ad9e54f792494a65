/*
 * Leads the respin bonus from its announcement to its total. Prepare fills the variables that the
 * step controllers share, then PlayStep takes each step of the response through spin, landing,
 * fall, win and a second fall. The controllers are started by the names of their begin events, and
 * report back through UI events, which OnEvent turns into titles, credits and new rows. SVDDropEgg
 * is the falling egg itself, drawn from the values on its own blackboard. Cells are kept in flat
 * lists, column after column, so the order of the steps decides what each of them finds there.
 */
#include "blackboard/ContentBlackboardUtils.h"
#include "core/pools/PooledObject.h"
#include "engine/object/World.h"
#include "engine/ui/graphic/Image.h"
#include "machines/SVD/SVDBoard.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot::SVD {

using namespace BlackboardUtils;

namespace {

// Three first rows and the highest expand type, 4, make the seven rows of the board.
constexpr int BLANK = 13, FIRST_ROWS = 3, RESPIN_COUNT = 3;

// Shows the egg that its blackboard describes.
class SVDDropEgg : public Component {
    OBJECT(SVDDropEgg)

    Ref<Image> image, plate;
    Ref<Label> text;

    // Pooled objects are used again for other eggs, so the picture is drawn anew each time one is
    // enabled.
    void OnEnable() override { Show(); }

    void Show() const {
        const Blackboard& own = *Blackboard::Of(*sceneObject);
        // Nothing to draw until an egg has been written to the blackboard.
        if (!own.GetVariable("symbolType")) return;
        const SymbolKind& kind = SymbolTable::Current().Of(own.GetValue<int>("symbolType"));
        const auto* const coins = kind.behaviour->Cast<CoinSymbolBehaviour>();
        int coin = own.GetValue<int>("coinIndex");
        // With 1 as the highest jackpot, coin 15 becomes 13, and coin 5 stays. If the bet can win
        // none, the index is -1 and a jackpot egg becomes coin 11, the last plain one.
        if (own.GetValue<bool>("changeJPToEligible")) coin = std::min(coin, FIRST_JACKPOT_COIN + HighestJackpot());
        // Coins 0 to 11 and silver's -1 share picture 0; coins 12 to 15 have pictures 1 to 4.
        image->SetPicture(kind.sprites.at(SpriteOfCoin(coin)));
        text->SetText(coins ? TextOfCoin(*coins, coin) : "");
        const int jackpot = coin - FIRST_JACKPOT_COIN;
        plate->sceneObject->SetActive(jackpot >= 0);
        // The plates follow the egg pictures, so jackpot 0 has picture 5.
        if (jackpot >= 0) plate->SetPicture(kind.sprites.at(PlateOfJackpot(jackpot)));
    }

    Routine FallTo(Vector3 place) {
        // An egg that is already at its place or below returns without waiting for a frame.
        for (float speed = 0; sceneObject->WorldPosition().y > place.y;) {
            co_await NextFrame();
            const float delta = World::Current().clock.delta, height = sceneObject->WorldPosition().y;
            speed += GRAVITY * delta;
            // The lowest result is 0.001 under the place, which ends the loop: for a place at 1
            // the height is held at 1.001 and then lowered to 0.999.
            sceneObject->SetWorldPosition({place.x, std::max(place.y + 0.001f, height - speed * delta) - 0.002f, 0});
        }
    }

private:
    static constexpr float GRAVITY = 25;
};
DESCRIBE(SVDDropEgg, Component, FIELDS(image, plate, text), OPERATIONS(Show))

// Takes the board through the steps of the bonus: spin, drop, and collect the full rows.
class SVDRespins : public OnBoard<MachineFeature> {
    OBJECT(SVDRespins)

    int jackpotBonusId = 0;
    Ref<SceneObject> dropPool;
    Ref<Rectangle> cover;  // over the rows that aren't open
    Ref<Meter> silverMeter;
    SceneEvent<bool> onChanged;  // whether they are under way

    Routine OnEnter() override {
        // SVDUpdateReelsAfterStopController takes its drop objects from the pool under this name.
        SetOrCreateValue(ContentBlackboard::Get(), "DropSymbolsPool", dropPool);
        SetOrCreateValue(GetAnimatorBB(), "tooltipCoinRectTransform", flow().winSpot);
        SetOrCreateValue(GetAnimatorBB(), "tooltipRectTransform", silverMeter->sceneObject);
        co_return;
    }
    void OnEnable() override { Listen(MessageDispatcher::Register); }
    void OnDisable() override { Listen(MessageDispatcher::UnRegister); }

    Routine PlayBonus() override {
        co_await flow().Announce(SymbolAttribute::Scatter1, RESPIN_COUNT, MachineText("RESPINS"),
                                 MachineText("RESPINS_DETAIL"));
        Prepare();
        int index = 0;
        for (const Ref<Blackboard>& step : FindValue<BlackboardList>("./bonus/response/steps"))
            co_await PlayStep(step, index++);
        co_await flow().popups->ShowTotal();
    }

    void OnTurnEnd() override {
        SetPlaying(false);
        // Eggs that never won are still on the board and have to go back for the next bonus.
        for (PooledObject* const drop : dropPool->GetAllBelow<PooledObject>(true))
            if (drop->pool) drop->ReturnToPool();
    }

private:
    // The name must be the begin event that a controller passes to its constructor.
    Routine RunStep(std::string_view beginEvent) const { return FeatureStep::RunBeside(*this, beginEvent); }

    void SetPlaying(bool isPlaying) {
        SetOrCreateValue(GetAnimatorBB(), "isRespinBonus", isPlaying);
        onChanged(isPlaying);
    }

    // Called with Register or UnRegister, so that both channels are joined and left alike.
    void Listen(auto change) {
        for (const char* const channel : {MachineEvents::SendContentUIEvent.name, MachineEvents::SendWinEvent.name})
            change(channel, Bind(this, &SVDRespins::OnEvent));
    }

    void OnEvent(const EventData& event) {
        if (event.name == "UpdateSpinCount") ShowRespins();
        else if (event.name == "ShowMultiplier") flow().title->SetText(MachineText("ROWS_PAY", {event.value}));
        else if (event.name == "DragonBurnDelayed") Burn();
        else if (event.name == "OnJackpotWinPopUp") MachineEvents::SendContentEvent("OnBGMSoundMute");
        else if (event.name == "playDropBGM") MachineEvents::SendContentEvent("OnBGMSoundUnMute");
        else if (event.name == "totalLinesWin") {
            BonusUtils::AddBonusEarnCredit(std::llrint(event.value.To<double>()));
            // Releases the wait in FinishFlights.
            Noted<bool>("collectDone").Set(true);
            // Also stores the count on the Animator blackboard, from which the next CollectEggs
            // starts.
            ShowSilverNeeded(*Main<int>("_currentSilverEggsProgressInt"));
        }
    }

    void Prepare() {
        const auto jackpots = ContentBlackboardUtils::GetBonusResponseList(ContentBlackboard::Spin(), jackpotBonusId);
        for (Blackboard* const jackpot : jackpots) SetOrCreateValue(jackpot, "used", true);
        Main<BlackboardList>("jackpotWinBonusList").Set(jackpots);
        // A fresh list with 35 free cells, so nothing from an earlier bonus locks a cell.
        Main<DropObjects>("listFlatGameObj").Set(DropObjects(std::vector<Ref<SceneObject>>(ColumnCount * RowCount)));
        // Set before the jackpots are counted below, as the count compares with it.
        Main<int64_t>("_betCredit").Set(FindValue<int64_t>("./betCredit"));
        Main<int>("_initialSpinCount").Set(RESPIN_COUNT);
        Main<bool>("_isJackpotReset").Set(false);
        Noted<int>("remainReSpinCount").Set(RESPIN_COUNT);
        Noted<int64_t>("respinTotalWinCredit").Set(0);
        Noted<bool>("canFlySymbol").Set(true);
        SetPlaying(true);
        MachineEvents::SendContentUIEvent("PlayBonusBGM");
        const auto leastBets = FindValue<List<int64_t>>("./game/jackpotInfo/eligibleMinBetPerJackpot");
        const auto open =
            std::ranges::count_if(leastBets, [](int64_t bet) { return bet <= *Main<int64_t>("_betCredit"); });
        // Takes the least bets to rise with the index. For 100, 500, 1000 and 5000, a bet of 1000
        // opens three jackpots, so the highest index is 2; if none is open, it is -1.
        SetOrCreateValue(GetAnimatorBB(), "globalMaxJPIndex", static_cast<int>(open) - 1);
        Expand(0);
        ShowSilverNeeded(BonusValue<int>("silverEggsNeeded"));
        flow().ShowReels(&Board());
        Board().Fill(BLANK);
    }

    // The first step is a gift, and costs no respin.
    Routine PlayStep(Ref<Blackboard> step, int index) {
        // Comes first, because the controllers read the step through this variable.
        Main<Ref<Blackboard>>("_currentStep").Set(step);
        Main<int>("_stepIterator").Set(index);
        Main<bool>("isStart").Set(index == 0);
        const auto left = Noted<int>("remainReSpinCount");
        if (index > 0) left.Set(std::max(0, *left - 1));
        ShowRespins();
        // Has to precede the spin, whose condition depends on the number of open rows.
        Expand(step->GetValue<int>("initialExpandType"));
        const SymbolList symbols = ReadEggs(*step);
        // True for cells above the open rows and for those that hold a drop object. With four rows
        // open, rows 0 to 2 are closed.
        Board().Spin([](Cell cell) { return cell.row < RowCount - OpenRows() || Drops()[FlatIndex(cell)]; });
        // Run while the reels turn and before the landing symbols are set.
        co_await RunStep("StartSilverEggsController");
        Board().SetSymbols(symbols);
        co_await Board().Stop();
        co_await RunStep("StartUpdateReelsAfterStopSM");
        co_await Fall();
        co_await RunStep("StartEggsWin");
        // Closes the gaps that the collected eggs have left.
        co_await Fall();
    }

    // Each egg is its column, its row, and its coin or -1 for silver. Returns the symbols of all reels.
    static SymbolList ReadEggs(const Blackboard& step) {
        constexpr size_t CELLS = ColumnCount * RowCount;
        std::vector<int> types(CELLS, BLANK), coins(CELLS), jackpots(CELLS, -1);
        const DropObjects drops = Drops();
        // Taken before any new egg is handed over, so it marks just the cells that were occupied
        // before this spin.
        const std::vector<bool> locked(drops.begin(), drops.end());
        SymbolList symbols = SymbolList::Empty();
        while (symbols.size() < CELLS) symbols.push_back(Board().MakeSymbol(BLANK));
        for (const Ref<Blackboard>& entry : step.GetValue<BlackboardList>("eggs")) {
            const auto egg = InnerList(entry);
            const Cell cell{egg.at(0), egg.at(1)};
            const int coin = egg.at(2), type = coin < 0 ? Silver : Gold;
            if (coin >= COIN_COUNT) throw std::out_of_range("no egg has such a coin");
            // This list goes by the index of the reel, unlike the others here, which go by flat
            // index.
            symbols[Board().ReelAt(cell).reelIndex] = Board().MakeSymbol(type, coin);
            types.at(FlatIndex(cell)) = type;
            coins[FlatIndex(cell)] = coin;
            // Coin 14 gives jackpot 2. Plain coins and silver would fall below -1 and are held
            // there.
            jackpots[FlatIndex(cell)] = std::max(-1, coin - FIRST_JACKPOT_COIN);
        }
        Main<List<int>>("_symbolTypesList").Set(List(types));
        Main<List<int>>("_symbolValuesBeforeDropIndexesList").Set(List(coins));
        Main<List<int>>("_originalJackpotIndexesWithoutEligible").Set(List(jackpots));
        Main<List<bool>>("_lockedSymbolsList").Set(List(locked));
        return symbols;
    }

    Routine Fall() {
        // Called first because the loop below takes each egg's place from the sorted list; the
        // step's own pause comes after its sorting.
        std::vector<Routine> falls{RunStep("StartSortDropGameObjectsAfterDrop")};
        // Undoes FlatIndex: 17 is column 2, row 3.
        for (int i = 0; i < ColumnCount * RowCount; ++i)
            if (const Ref<SceneObject> drop = Drops()[i])
                falls.push_back(
                    Ref(drop->Get<SVDDropEgg>())
                        ->FallTo(Board().ReelAt({i / RowCount, i % RowCount}).sceneObject->WorldPosition()));
        for (const Routine& fall : falls) co_await fall;
    }

    static int OpenRows() { return FIRST_ROWS + *Noted<int>("respinExpandType"); }

    void Expand(int expandType) const {
        // Keeps the open rows between 3 and 7, whatever the step says.
        Noted<int>("respinExpandType").Set(std::clamp(expandType, 0, MaxExpandType));
        // The cover reaches from the top of the open rows to the top of the board: with four rows
        // open it starts at 4/7.
        cover->SetAnchors({0, 1.0f * OpenRows() / RowCount}, {1, 1});
        for (const auto& object : {cover->sceneObject, silverMeter->sceneObject})
            object->SetActive(OpenRows() < RowCount);
    }

    Routine Burn() {
        flow().title->SetText(MachineText("NEW_ROW"));
        GSManager::Play("Free_Spins");
        silverMeter->Win();
        co_await Seconds(1.5f);
        // Reads the type after the pause, so two burns that overlap add a row each. FinishFlights
        // waits longer than this pause.
        Expand(*Noted<int>("respinExpandType") + 1);
    }

    void ShowRespins() const { flow().title->SetText(MachineText("RESPINS_LEFT", {*Noted<int>("remainReSpinCount")})); }

    void ShowSilverNeeded(int count) const {
        SetOrCreateValue(GetAnimatorBB(), SILVER_EGGS_NEEDED, count);
        Main<int>("_currentSilverEggsProgressInt").Set(count);
        // The meter stops at 0, though the stored count may be lower.
        silverMeter->Update(std::to_string(std::max(0, count)));
    }
};
DESCRIBE(SVDRespins, MachineFeature, FIELDS(jackpotBonusId, dropPool, cover, silverMeter, onChanged))

}

}
