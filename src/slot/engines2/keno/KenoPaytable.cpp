/*
 * Works out what a ticket wins, and shows and sounds it. FindWin collects the spots that are hit
 * and prices them with GetPay. KenoPayoutTable fills its Payout rows from the same GetPay and then
 * lights the row of the current hits, so the rows must be filled before a count can match one.
 * KenoWinSoundController keeps one flag, isPlaying, that its methods share.
 */
#include "slot/engines2/keno/KenoPaytable.h"

#include "core/events/ChannelBehaviour.h"
#include "core/graph/FieldAs.h"
#include "core/text/FormatUtility.h"
#include "slot/engine/content/ContentTurnCredit.h"
#include "slot/engine/sound/GSManager.h"
#include "ui/context/ContextUtils.h"

namespace RedoDoror::Keno {

int64_t KenoPaytable::GetPay(int picks, int hits) const {
    // Counts start at 1 and the vectors at 0: GetPay(3, 2) reads paytable[2].pay[1].
    if (picks < 1 || picks > std::ssize(paytable)) return 0;
    const std::vector<int64_t>& pay = paytable[picks - 1].pay;
    return hits >= 1 && hits <= std::ssize(pay) ? pay[hits - 1] : 0;
}

KenoWin KenoPaytable::FindWin(const KenoMediator& game, int64_t betCredit, int64_t multiplier) const {
    KenoWin win;
    win.spots.reserve(game.hitCount());
    std::ranges::copy_if(game.GetSpots(), std::back_inserter(win.spots), &SpotInstance::IsHit);
    // Without a hit the defaults stay: earnCredit 0 and multiplier 1, whatever multiplier was
    // passed in.
    if (win.spots.empty()) return win;
    win.multiplier = multiplier;
    // A pay of 3 with a bet of 50 and a multiplier of 2 earns 300. Hits for which the table pays 0
    // still come back in spots, with an earnCredit of 0.
    win.earnCredit = GetPay(game.pickCount(), static_cast<int>(win.spots.size())) * betCredit * multiplier;
    return win;
}

DESCRIBE_RECORD(KenoPay, FIELDS(pay))
DESCRIBE_RECORD(KenoWin, FIELDS(earnCredit, multiplier, spots))
REGISTER_TYPE(KenoWin)
DESCRIBE(KenoPaytable, Asset, FIELDS(paytable))

namespace {

// A row of the table beside the board.
class Payout : public Component {
    OBJECT(Payout)

    Ref<SceneObject> normal, win;  // its two looks
    std::vector<Ref<ContextElement>> hitCountTextList, payTextList;
    int hits = 0;

    void SetText(int hitCounts, int64_t payAmout) {
        hits = hitCounts;
        for (const auto& text : hitCountTextList) ContextUtils::SetText(text, std::to_string(hitCounts));
        for (const auto& text : payTextList) ContextUtils::SetText(text, FormatUtility::CommaNumberFormat(payAmout));
    }
    void DisplayWin() { Display(true); }
    void DisplayNormal() { Display(false); }
    void Display(bool wins) {
        win->SetActive(wins);
        normal->SetActive(!wins);
    }
};
DESCRIBE(Payout, Component, FIELDS(normal, win, hitCountTextList, payTextList),
         OPERATIONS(SetText, DisplayWin, DisplayNormal))

// What the ticket can win, with the row of its hits lit.
class KenoPayoutTable : public Component {
    OBJECT(KenoPayoutTable)

    Ref<ContextElement> pickedCountText, hitCountText;
    Ref<SceneObject> hint;  // in place of the rows while there are none
    Ref<KenoMediator> mediator;
    std::vector<Ref<Payout>> payoutList;
    Ref<KenoPaytable> paytable;

    void CreatePayoutTable() { ShowRows(mediator->pickCount()); }
    void DisplayMaxCount() { ShowRows(mediator->maxPickCount()); }
    // Keeps its own count, one more for each hit, without asking the mediator, so ResetWin has to
    // come before the catches of a new round. A caught spot that isn't marked changes nothing.
    void Catch(Ref<SpotInstance> spot) {
        if (spot->IsHit()) ShowHits(++hitCounts);
    }
    void ResetWin() { ShowHits(hitCounts = 0); }
    // Shows the ticket's count but leaves hitCounts alone, so a later Catch goes on from its own
    // number.
    void UpdatePayoutTable() { ShowHits(mediator->hitCount()); }

private:
    void ShowRows(int picks) {
        ContextUtils::SetText(pickedCountText, std::to_string(picks));
        size_t used = 0;
        // Hit counts that pay 0 take no row, so the rows close up: if 4 picks pay 0, 1, 5 and 50,
        // the first three rows show 2, 3 and 4 hits. The loop also ends when the rows run out.
        for (int hits = 1; hits <= picks && used < payoutList.size(); ++hits)
            if (const int64_t pay = paytable->GetPay(picks, hits)) payoutList[used++]->SetText(hits, pay);
        for (size_t i = 0; i < payoutList.size(); ++i) {
            payoutList[i]->sceneObject->SetActive(i < used);
            // Back to the normal look, or a row lit for earlier hits would stay lit with its new
            // text.
            payoutList[i]->DisplayNormal();
        }
        if (hint) hint->SetActive(used == 0);
    }
    void ShowHits(int hits) {
        ContextUtils::SetText(hitCountText, std::to_string(hits));
        // A row that was never filled still has 0 hits; the first test keeps it from lighting up
        // when the count is 0.
        for (const auto& row : payoutList) row->Display(hits > 0 && row->hits == hits);
    }

    int hitCounts = 0;
};
DESCRIBE(KenoPayoutTable, Component,
         FIELD_AS(paytable, KenoPaytable, pickedCountText, hitCountText, hint, mediator, payoutList),
         OPERATIONS(CreatePayoutTable, DisplayMaxCount, Catch, ResetWin, UpdatePayoutTable))

struct CreditSound {
    RECORD(CreditSound)

    std::string creditSound, creditEndSound;  // without the second, the first ends by itself
    int64_t maximumCreditRate = 0;
};
DESCRIBE_RECORD(CreditSound, FIELDS(creditSound, creditEndSound, maximumCreditRate))

// Sounds from Play until the bar has counted the win.
class KenoWinSoundController : public ChannelBehaviour {
    OBJECT(KenoWinSoundController)

    std::vector<CreditSound> creditSounds;  // the first one counts

    KenoWinSoundController() : ChannelBehaviour("OnCreditEvent", WhenTurnCreditShows([this] { Stop(); })) {
        // Bound to Hush because Stop would play the end sound.
        Listen("OnCreditEvent", {{"CelebrateTurnCredit", [this](const EventData&) { Hush(); }}});
    }

    void Play() {
        // The flag is set only if there is a sound, and a second Play before Stop doesn't start it
        // again.
        if (!creditSounds.empty() && !std::exchange(isPlaying, true)) GSManager::Play(creditSounds[0].creditSound);
    }
    void Stop() {
        // The flag is tested before the list is indexed: with no sounds it was never set, and the
        // method returns there. It is cleared even without an end sound, so a later Play starts
        // anew.
        if (!std::exchange(isPlaying, false) || creditSounds[0].creditEndSound.empty()) return;
        GSManager::Stop(creditSounds[0].creditSound);
        GSManager::Play(creditSounds[0].creditEndSound);
    }
    // For the fanfare of a great win.
    void Hush() {
        isPlaying = false;
        // Goes through all the sounds whatever the flag was, so an end sound that Stop has just
        // started is silenced too.
        for (const CreditSound& each : creditSounds)
            for (const std::string& sound : {each.creditSound, each.creditEndSound})
                if (!sound.empty()) GSManager::Stop(sound);
    }

private:
    bool isPlaying = false;
};
DESCRIBE(KenoWinSoundController, ChannelBehaviour, FIELDS(creditSounds), OPERATIONS(Play, Stop))

}

}
