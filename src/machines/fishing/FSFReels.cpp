#include "blackboard/ContentBlackboard.h"
#include "core/text/FormatUtility.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/control/Slider.h"
#include "machines/fishing/FSFFrame.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/LoopedSound.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/symbols/SymbolTable.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::FSF {  // fishing

using namespace BlackboardUtils;

namespace {

// A fish that shows its worth: the credit that it pays at this bet, or what it multiplies by.
class FSFFishBehaviour : public TableSymbolBehaviour {
    OBJECT(FSFFishBehaviour)

protected:
    void OnEntry() override {
        const int index = symbol().symbolIndex();
        if (const int64_t multiplier = GetMultiplierOf(index); multiplier > 0)
            look().text->SetText(MachineText("TIMES", {multiplier * symbol().symbolInfo->multiplier}));
        else look().text->SetText(FormatUtility::SimpleNumberFormat(GetPay(index)));
        TableSymbolBehaviour::OnEntry();
    }

private:
    static int64_t GetPay(int index) {
        const auto wager = FindValue<int64_t>("./game/baseWager");
        const auto pays = FindValue<List<int64_t>>(fmt::format("./game/paytables/0/value/{}/value", index));
        return wager == 0 ? 0 : pays.at(0) * (FindValue<int64_t>("./betCredit") / wager);
    }
};
DESCRIBE(FSFFishBehaviour, TableSymbolBehaviour)

// Moves the frame to where the server has put it, while the reels spin. What pays there lands with an effect, and
// nothing else does.
class FSFFrameOrder : public BetFeature {
    OBJECT(FSFFrameOrder)

    Ref<FSFWinFrame> frame;

    FSFFrameOrder() {
        ListenToSlot("OnSlotDetailEvent", {{"PrepareStoppedReel", [this](const EventData& event) {
                                                if (covered) LandFrame(event.value.To<int>());
                                            }}});
    }

    Routine BeforeStop() override {
        if (ContentBlackboard::Bonus()) co_return;
        GSManager::Play("Frame Move");
        moving = frame->Move(covered.emplace(SpinValue<Ref<Blackboard>>("frame")));
        frame->SetWaiting(true);
        for (List<Cell>& spots : flow().reels().data().expectation.expectationSpots)
            std::erase_if(*spots, [&](Cell cell) { return !covered->Covers(cell); });
    }
    Routine AfterStop() override {
        frame->SetWaiting(false);
        if (covered) co_await moving;  // where the player has hurried the reels
    }
    void OnTurnEnd() override {
        frame->SetWaiting(false);
        covered.reset();
    }

protected:
    // The fish tell what they pay now.
    void OnBetChanged() override {
        flow().baseReels->machine().Visit([](BaseSymbol& symbol) {
            symbol.Change(symbol.symbolInfo);
            symbol.Apply();
        });
    }

private:
    void LandFrame(int column) const {
        for (const Cell cell : covered->GetCells()) {
            BaseSymbol& symbol = flow().reels().SymbolAt(cell);
            if (cell.column == column && !SymbolTable::Current().Of(symbol.symbolIndex()).lands)
                symbol.Play("Stop Effect");
        }
    }

    std::optional<Frame> covered;  // in this spin
    SoleRoutine moving;
};
DESCRIBE(FSFFrameOrder, BetFeature, FIELDS(frame))

// Each trophy in the frame names the jackpot that it has won, column by column and from the top, as the results come.
class FSFJackpotBonus : public JackpotBonus {
    OBJECT(FSFJackpotBonus)

    Routine PlayBonus() override {
        std::vector<BaseSymbol*> trophies;
        for (const Cell cell : Frame(SpinValue<Ref<Blackboard>>("frame")).GetCells()) {
            BaseSymbol& symbol = flow().reels().SymbolAt(cell);
            if (SymbolMask::HasAttribute(*symbol.symbolInfo, SymbolAttribute::Scatter2)) trophies.push_back(&symbol);
        }
        Reveal(*trophies.at(shown++), BonusValue<int>("jackpotIndex"));
        co_await JackpotBonus::PlayBonus();
    }
    void OnTurnEnd() override { shown = 0; }

private:
    size_t shown = 0;
};
DESCRIBE(FSFJackpotBonus, JackpotBonus)

// The tickets of the room, and what the player's own are worth as his stake in its game.
class FSFTopBoard : public MachineFeature {
    OBJECT(FSFTopBoard)

    int communityId = 0;
    Ref<Meter> room, stake;
    Ref<Slider> gauge;
    Ref<FlightPool> tickets;
    Ref<SceneObject> door;  // from where those of the others come: it is copied to their seats

    FSFTopBoard() {
        Listen("OnContentUIEvent", {{"OnCommunityTicketEarn", [this](const EventData& event) {
                                         if (!ContentBlackboard::Bonus())
                                             ReceiveTicket(event.value.To<Ref<SceneObject>>());
                                     }}});
    }

    Routine OnEnter() override {
        most = FindValue<int>("./game/roomCommunityTicketMaxCount");
        inRoom = FindValue<int>("./game/roomCommunityTicketCount");
        mine = GetStake(FindValue<int64_t>("./game/myCommunityTicketCount"));
        Show(inRoom, mine);
        co_return;
    }

    Routine AfterStop() override {
        if (ContentBlackboard::Bonus()) co_return;
        inRoom = SpinValue<int>("roomCommunityTicketCount");
        mine = GetStake(SpinValue<int64_t>("myCommunityTicketCount"));
        const Frame frame(SpinValue<Ref<Blackboard>>("frame"));
        std::vector<Routine> arrivals;
        for (const auto& symbol : flow().reels().FindShown(SymbolAttribute::Scatter1)) {
            if (!frame.Covers({symbol->column, symbol->row})) continue;
            symbol->Play("Win");
            arrivals.push_back(tickets->Fly(symbol->sceneObject, stake->sceneObject, ""));
        }
        if (!arrivals.empty()) GSManager::Play("Ticket Fly");
        // Until the game has been played, its stake and the full room show.
        const Ref game = BonusUtils::GetBonusResponse(communityId);
        isFull = game;
        counting = isFull ? CountTo(most, GetEnterBet(*game), arrivals) : CountTo(inRoom, mine, arrivals);
        if (isFull) co_await counting;  // it is why the game follows
        co_return;
    }

    // Of the room's game, which says so before this shows again.
    void SetPlaying(bool isPlaying) {
        if (isPlaying || !std::exchange(isFull, false)) return;
        counting.Stop();
        Show(inRoom, mine);
    }

private:
    // It is counted with the player's next spin.
    Routine ReceiveTicket(Ref<SceneObject> seat) {
        const Ref<SceneObject> from = &Clone(*door, door->GetParent());
        const auto place = Canvas::ScreenToLocal(*door->GetParent(), Canvas::LocalToScreen(*seat, {}));
        if (place) from->transform.position = *place;
        co_await tickets->Fly(from, room->sceneObject, "");
        Destroy(*from);
        room->Win();
    }

    static int64_t GetStake(int64_t tickets) {
        const auto divider = FindValue<int64_t>("./game/myCommunityTicketDivider");
        return divider == 0 ? 0 : tickets / divider;
    }
    static int64_t GetEnterBet(const Blackboard& game) {
        return game.GetValue<BlackboardList>("userGameResultList").at(0)->GetValue<int64_t>("enterBet");
    }
    // Beside the wins, once the tickets have arrived.
    Routine CountTo(int count, int64_t credit, std::vector<Routine> arrivals) {
        co_await AwaitAll(this, arrivals);
        if (arrivals.empty()) co_return Show(count, credit);
        if (credit > shownCredit)
            flow().gains->Rise(stake->sceneObject, "+" + FormatUtility::SimpleNumberFormat(credit - shownCredit));
        co_await CountUp(count, credit);
        GSManager::Play("Ticket Count End");
        stake->Win();
    }
    Routine CountUp(int count, int64_t credit) {
        const LoopedSound sound("Ticket Count");
        const int countBefore = shownCount;
        const int64_t creditBefore = shownCredit;
        co_await Glide(this, 1, [=, this](float part) {
            Show(countBefore + static_cast<int>(part * static_cast<float>(count - countBefore)),
                 creditBefore + static_cast<int64_t>(part * static_cast<double>(credit - creditBefore)));
        });
    }
    void Show(int count, int64_t credit) {
        shownCount = count;
        shownCredit = credit;
        room->Show(MachineText("PROGRESS", {count, most}));
        gauge->SetValue(most > 0 ? static_cast<float>(count) / static_cast<float>(most) : 0);
        stake->Show(FormatUtility::SimpleNumberFormat(credit));
    }

    int inRoom = 0, most = 0, shownCount = 0;
    int64_t mine = 0, shownCredit = 0;
    bool isFull = false;  // the room, whose game follows
    SoleRoutine counting;
};
DESCRIBE(FSFTopBoard, MachineFeature, FIELDS(communityId, room, stake, gauge, tickets, door), OPERATIONS(SetPlaying))

}

}
