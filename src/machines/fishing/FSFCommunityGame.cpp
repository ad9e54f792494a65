/*
 * Plays the room's fishing game from start to end: PlayBonus seats the players, goes through the
 * spins that the server has sent, counts the catch of each, and then shows the earnings and the
 * ranking. Around a spin, BeforeSpin, BeforeStop and AfterStop clear the sea, move the frames and
 * mark the cells in them. They share users, which PlayBonus fills before anything else, and spin,
 * which picks the current entry from the players' lists. Whether a game is on is read from fleet,
 * which SitDown turns on and OnTurnEnd turns off.
 */
#include "core/pools/PooledObject.h"
#include "core/text/FormatUtility.h"
#include "core/text/PlayerText.h"
#include "machines/common/community/RoomProfiles.h"
#include "machines/fishing/FSFFrame.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/symbols/SymbolTable.h"
#include "state/PlayerRecord.h"
#include "views/Element.h"

namespace ZaruDovido::Slot::FSF {  // fishing

using namespace BlackboardUtils;
using Korvane::Element;

namespace {

// All who sit in the room fish in one sea, each with a frame of his own. What is in any frame multiplies everybody's
// stake, and more so for whose frame it is in. The server has decided all of it; the first player is the one here.
class FSFCommunityGame : public MachineFeature {
    OBJECT(FSFCommunityGame)

    Ref<ReelWindow> sea;
    // The first is the player's own and stays visible when the sea is cleared. Their number limits
    // how many players can take part.
    std::vector<Ref<FSFWinFrame>> frames;      // on the sea, by player
    // One less than the player's index: neighbours[0] belongs to player 1, as player 0 has no
    // plate.
    std::vector<Ref<SceneObject>> neighbours;  // the plates of the others
    std::vector<Ref<SceneObject>> ranks;       // from the first place
    Ref<SceneObject> fleet, ashore;            // what shows during the game, and what only outside of it
    Ref<SceneObject> cat, ranking;
    Ref<Label> stakeText, stakeCaption;
    Ref<Meter> multiplier;
    Ref<FlightPool> flights, multiplications;  // of what is caught, and from the player's frame to that
    Ref<ObjectPool> marks;                     // of cells that are in a frame
    Ref<RoomProfiles> profiles;
    SceneEvent<bool> onChanged;

    Routine PlayBonus() override {
        users = BonusValue<BlackboardList>("userGameResultList");
        const auto spins = BonusValue<BlackboardList>("spinList");
        const auto stake = users.at(0)->GetValue<int64_t>("enterBet");
        // Feeds the title only. How many spins are played depends on the length of spinList.
        int total = BonusValue<int>("baseSpinCount");
        co_await flow().popups->Announce(std::to_string(total), MachineText("COMMUNITY"),
                                         MachineText("COMMUNITY_DETAIL"));
        // Needs users, and has to come before the first spin, since the hooks do nothing until
        // fleet is active.
        SitDown();
        stakeCaption->SetText(MachineText("STAKE"));
        stakeText->SetText(FormatUtility::CommaNumberFormat(stake));
        co_await PlayCat();
        MachineEvents::SendSoundEvent("StartBonusBGM");
        // The member is the counter, not a local variable, because FrameOf and FrameMultiplierOf
        // read it from within the hooks.
        for (spin = 0; spin < std::ssize(spins); ++spin) {
            ShowSpinsLeft(total - spin - 1);
            co_await flow().PlaySpin(spins[spin], 1);
            // One Patience is handed to the three steps of this spin's catch; the next spin begins
            // with a new one.
            const Patience patience;
            // With 5 spins at first, 8 in the list and 2 caught, the total becomes 7; another 2
            // would give 9, which is cut to 8.
            total = std::min<int>(total + co_await CatchSpins(patience), spins.size());  // there is a most
            ShowSpinsLeft(total - spin - 1);
            // Comes before the count, so that the fish in the player's frame already show their
            // raised worth when they fly off.
            co_await MultiplyOwnCatch(patience);
            co_await CountCatch(patience);
            co_await PauseUnlessPressed(this, 0.6f);
        }
        const auto credit = BonusValue<int64_t>("earnCredit");
        stakeCaption->SetText(MachineText("EARNED"));
        co_await CountCredit(stakeText, credit, 1, stake);
        GSManager::Play("Multiplier Win End");
        BonusUtils::AddRestOfBonusCredit();
        co_await PauseUnlessPressed(this, 1);
        co_await ShowRanking();
        MachineEvents::SendSoundEvent("StopBgm");
        flow().ShowReels(flow().baseReels);
        // Leaves the game by the same cleanup as the end of a turn, so that IsPlaying is false
        // from here on.
        OnTurnEnd();
    }

    Routine BeforeSpin() override {
        if (IsPlaying()) ClearSea();
        co_return;
    }
    Routine BeforeStop() override {
        if (!IsPlaying()) co_return;
        GSManager::Play("Frame Move");
        const Patience patience;
        // The player's own frame glides straight across the sea and shows its multiplier. The
        // others go through SendFrame, which moves them on their plates first and passes no
        // multiplier.
        std::vector<Routine> moves{frames.at(0)->Move(FrameOf(0), FrameMultiplierOf(0))};
        for (int player = 1; player < std::ssize(users); ++player) moves.push_back(SendFrame(player, patience));
        co_await AwaitAll(this, moves);
    }
    // Marks take the place of the others' frames.
    Routine AfterStop() override {
        if (!IsPlaying()) co_return;
        // Hides the other frames and gives back earlier marks before new ones are taken from the
        // pool.
        ClearSea();
        for (const Cell cell : FindCaught()) {
            BaseSymbol& symbol = sea->SymbolAt(cell);
            const Ref<PooledObject> mark = marks->GetObject(true);
            mark->sceneObject->SetWorldPosition(symbol.sceneObject->WorldPosition());
            // Sets the cells of the player's own frame apart from those that only others cover. It
            // is set both ways, since a pooled mark may come with the state of its last use.
            Ref(mark->sceneObject->Find("Own"))->SetActive(FrameOf(0).Covers(cell));
            marked.push_back(mark);
            // Other symbols in a frame get a mark too, but no effect.
            if (IsCatch(symbol.symbolIndex())) symbol.Play("Stop Effect");
        }
        co_await PauseUnlessPressed(this, 0.5f);
    }

    void OnTurnEnd() override {
        ClearSea();
        // ClearSea does not need users, but FrameOf does: with the list empty, FindCaught finds
        // nothing and no old frame is read.
        users = BlackboardList::Empty();
        fleet->SetActive(false);
        ranking->SetActive(false);
        cat->SetActive(false);
        onChanged(false);
        ashore->SetActive(true);
    }

private:
    // There is no separate flag, so whoever switches fleet also switches the hooks on or off.
    bool IsPlaying() const { return fleet->IsActive(); }
    static bool IsBot(const Blackboard& user) { return user.GetValue<bool>("isBot"); }
    // Valid while users is filled and spin lies within the player's list. The Frame itself throws
    // when it would leave the reels.
    Frame FrameOf(int player) const {
        return Frame(users.at(player)->GetValue<BlackboardList>("frameInfoPerSpin").at(spin));
    }
    int64_t FrameMultiplierOf(int player) const {
        return users.at(player)->GetValue<List<int64_t>>("frameMultiplierPerSpin").at(spin);
    }

    void SitDown() {
        // Checked before anything is shown, because users and frames are paired by index from here
        // on.
        if (users.size() > frames.size()) throw std::out_of_range("the room has too many players");
        // One sum for each player, back at 0 for a new game; ShowMultipliers below already reads
        // them.
        multipliers.assign(users.size(), 0);
        ClearSea();
        RoomProfiles::Shown pictures;
        for (size_t i = 0; i < neighbours.size(); ++i) {
            // With three players, i + 1 < 3 holds for the plates 0 and 1, and the rest are hidden.
            neighbours[i]->SetActive(i + 1 < users.size());
            if (i + 1 < users.size()) ShowFace(Element::Of(neighbours[i]), *users[i + 1], pictures);
        }
        ShowMultipliers();
        // ShowFace has only gathered the pictures of those who are no robots; they are requested
        // together here.
        profiles->Show(pictures);
        ashore->SetActive(false);
        fleet->SetActive(true);
        onChanged(true);
        flow().ShowReels(sea);
    }

    // But for the player's own frame.
    void ClearSea() {
        // Starts at 1 to spare the player's frame, which glides on from where it lies.
        for (size_t i = 1; i < frames.size(); ++i) frames[i]->sceneObject->SetActive(false);
        // The list is emptied as it is read, so clearing twice, as between two spins, returns no
        // mark a second time.
        for (const auto& mark : std::exchange(marked, {})) mark->ReturnToPool();
    }

    // It moves on its player's machine, and then over to the sea, one after the other.
    Routine SendFrame(int player, Patience patience) {
        // The same frame has two views: one on the small machine of the plate and one on the large
        // sea.
        const Ref<FSFWinFrame> frame = frames.at(player), there = neighbours.at(player - 1)->GetBelow<FSFWinFrame>();
        co_await there->Move(FrameOf(player));
        // Player 1 goes on without delay, player 2 after 0.35 and player 3 after 0.7 seconds.
        co_await patience.Pause(this, 0.35f * static_cast<float>(player - 1));
        GSManager::Play("Frame Move");
        // Laid over the plate before it becomes visible. Move then glides from there to its place
        // on the sea, as it starts from the anchors that LieOver has set.
        frame->LieOver(*there);
        frame->sceneObject->SetActive(true);
        co_await frame->Move(FrameOf(player));
    }

    void ShowFace(const Element& plate, const Blackboard& user, RoomProfiles::Shown& pictures) const {
        plate.Find("Bot").SetActive(IsBot(user));
        plate.Find("Profile").SetActive(!IsBot(user));
        if (!IsBot(user)) pictures.emplace_back(plate.Find("Profile").Get<Korvane::ProfilePicture>(), UserIdOf(user));
    }
    // The player's own is left out.
    static std::string UserIdOf(const Blackboard& user) {
        // An empty id stands for the player here, whose id has to be looked up before a picture or
        // name can be asked for.
        const auto userId = user.GetValue<std::string>("userId");
        return userId.empty() ? Korvane::BlackboardQueryUtils::GetMyUserId() : userId;
    }

    Routine PlayCat() {
        cat->SetActive(true);
        GSManager::Play("Fishing Cat");
        co_await PauseUnlessPressed(this, 2.2f);
        cat->SetActive(false);
    }

    void ShowSpinsLeft(int left) const {
        // The list may hold more spins than the total so far, which would make the number
        // negative; 0 is shown then.
        flow().title->SetText(MachineText(left == 1 ? "SPIN_LEFT" : "SPINS_LEFT", {std::max(0, left)}));
    }
    void ShowMultipliers() const {
        multiplier->Show(MachineText("TIMES", {multipliers.at(0)}));
        for (size_t i = 1; i < multipliers.size(); ++i)
            Ref(neighbours.at(i - 1)->GetBelow<Meter>())->Update(MachineText("TIMES", {multipliers[i]}));
    }

    // Wider than what CountCatch collects: the symbol that adds a spin belongs to it as well.
    static bool IsCatch(int symbol) { return symbol == PLUS_SPIN || GetMultiplierOf(symbol) > 0; }
    static Ref<Picture> PictureOf(const BaseSymbol& symbol) {
        return SymbolTable::Current().GetSprite(symbol.symbolIndex(), 0);
    }

    // Returns how many spins the catch adds.
    Task<int> CatchSpins(Patience patience) {
        // The number of flights is the result, one more spin for each symbol in any frame, even
        // where several frames cover it.
        std::vector<Routine> arrivals;
        for (const Cell cell : FindCaught()) {
            BaseSymbol& symbol = sea->SymbolAt(cell);
            if (symbol.symbolIndex() != PLUS_SPIN) continue;
            symbol.Play("Win");
            arrivals.push_back(flights->Fly(symbol.sceneObject, flow().title->sceneObject, MachineText("MORE"),
                                            PictureOf(symbol), patience));
        }
        if (!arrivals.empty()) GSManager::Play("Spins Fly");
        co_await AwaitAll(this, arrivals);
        co_return static_cast<int>(arrivals.size());
    }

    // The player's frame makes the fish in it worth more.
    Routine MultiplyOwnCatch(Patience patience) {
        const auto times = static_cast<int>(FrameMultiplierOf(0));
        std::vector<Routine> arrivals;
        // With a multiplier of 1 or less no cell passes, and the method ends without sound or
        // pause.
        for (const Cell cell : FrameOf(0).GetCells())
            if (times > 1 && GetMultiplierOf(sea->SymbolAt(cell).symbolIndex()) > 0)
                arrivals.push_back(MultiplyFish(cell, times, patience));
        if (arrivals.empty()) co_return;
        frames.at(0)->multiplier->Win();
        GSManager::Play("Multiplier Change");
        co_await AwaitAll(this, arrivals);
        co_await patience.Pause(this, 0.5f);
    }
    Routine MultiplyFish(Cell cell, int times, Patience patience) {
        co_await patience.Pause(this, 0.4f);
        co_await multiplications->Fly(frames.at(0)->multiplier->sceneObject, sea->SymbolAt(cell).sceneObject,
                                      MachineText("TIMES", {times}), nullptr, patience);
        // The cell gets a symbol of the same index that carries the frame's multiplier. The fish's
        // text is the product of both: one worth 5 in a frame of 3 reads 15.
        const Shared<SymbolInfo> fish = sea->MakeSymbol(sea->SymbolAt(cell).symbolIndex());
        fish->multiplier = times;
        sea->Replace(cell, fish).Play("Stop Effect");
    }

    Routine CountCatch(Patience patience) {
        // Begins with the sum before this spin, as multipliers is raised only at the end.
        int64_t shown = multipliers.at(0);
        std::vector<Routine> arrivals;
        for (const Cell cell : FindCaught()) {
            BaseSymbol& symbol = sea->SymbolAt(cell);
            // Computed from the tables and not from the replaced symbol. A fish of 4 counts 12 in
            // the player's frame of 3, but 4 where only another player's frame covers it.
            const int64_t worth =
                GetMultiplierOf(symbol.symbolIndex()) * (FrameOf(0).Covers(cell) ? FrameMultiplierOf(0) : 1);
            // Passes over what is no fish, including symbols in a frame that multiply nothing.
            if (worth == 0) continue;
            symbol.Play("Win");
            GSManager::Play(worth >= BIG_FISH ? "Big Fish Win" : "Small Fish Win");
            // Each flight takes the sum as it is after its own fish. From 20, fish of 4 and 12
            // arrive with 24 and 36.
            arrivals.push_back(Collect(&symbol, worth, shown += worth, patience));
            // Leaving early skips the flights of the remaining fish but loses nothing, since the
            // sums below do not come from the flights.
            if (co_await patience.Pause(this, 0.25f)) break;
        }
        co_await AwaitAll(this, arrivals);
        // The server's value for the spin is added for each player, the own one included, and
        // replaces whatever the flights have shown so far.
        for (size_t i = 0; i < users.size(); ++i)
            multipliers[i] += users[i]->GetValue<List<int64_t>>("symbolMultiplierPerSpin").at(spin);
        ShowMultipliers();
    }
    Routine Collect(Ref<BaseSymbol> symbol, int64_t worth, int64_t total, Patience patience) {
        co_await flights->Fly(symbol->sceneObject, multiplier->sceneObject, MachineText("TIMES", {worth}),
                              PictureOf(*symbol), patience);
        multiplier->Update(MachineText("TIMES", {total}));
    }
    // Each cell once, however many frames cover it.
    std::vector<Cell> FindCaught() const {
        // The break below leaves only the loop over the players, so the search goes on with the
        // next row.
        std::vector<Cell> caught;
        for (int column = 0; column < sea->data().column; ++column)
            for (int row = 0; row < sea->data().row; ++row)
                for (int player = 0; player < std::ssize(users); ++player)
                    if (FrameOf(player).Covers({column, row})) {
                        caught.push_back({column, row});
                        break;
                    }
        return caught;
    }

    Routine ShowRanking() {
        // A copy is sorted, because users has to keep the player here at index 0. The entries
        // still refer to the same records, which is how isMe recognises him below.
        std::vector<Ref<Blackboard>> ranked(users.begin(), users.end());
        // Highest credit first. Equal ones keep their order in users, so the player here stands
        // before others with the same credit.
        std::ranges::stable_sort(ranked, std::greater(),
                                 [](const auto& user) { return user->template GetValue<int64_t>("totalEarnCredit"); });
        RoomProfiles::Shown pictures;
        for (size_t i = 0; i < ranks.size(); ++i) {
            ranks[i]->SetActive(i < ranked.size());
            if (i >= ranked.size()) continue;
            const Blackboard& user = *ranked[i];
            const Element row = Element::Of(ranks[i]);
            const bool isMe = ranked[i] == users[0];
            ShowFace(row, user, pictures);
            row.Find("Light").SetActive(isMe);
            row.Find("Text Name")
                .SetText(isMe          ? MachineText("YOU")
                         : IsBot(user) ? MachineText("ROBOT")
                                       : AsLetters(profiles->GetNameOf(UserIdOf(user))));
            row.Find("Text Coins").SetNumber(IsBot(user) ? 0 : user.GetValue<int64_t>("totalEarnCredit"));
        }
        profiles->Show(pictures);
        flow().title->SetText(MachineText("TITLE"));
        ranking->SetActive(true);
        GSManager::Play("Applause");
        co_await Seconds(1);  // presses up to here were meant for the count
        co_await PauseUnlessPressed(this, 4);
    }

    static constexpr int PLUS_SPIN = 16;
    static constexpr int64_t BIG_FISH = 10;

    // Empty outside of the game; in it, index 0 is the player here.
    BlackboardList users = BlackboardList::Empty();
    std::vector<int64_t> multipliers;  // that each player has caught
    std::vector<Ref<PooledObject>> marked;
    // Index into spinList and into the per-spin lists of each player.
    int spin = 0;
};
DESCRIBE(FSFCommunityGame, MachineFeature,
         FIELDS(sea, frames, neighbours, ranks, fleet, ashore, cat, ranking, stakeText, stakeCaption, multiplier,
                flights, multiplications, marks, profiles, onChanged))

}

}
