/*
 * Plays one turn of a prize wheel for a ball, from the texts on the slices to the entry in the
 * history. PlayWheel opens the next unused result of the wheel's bonus, spins to the index that it
 * tells, flies the prize and books it; a jackpot slice then leads through a second result in the
 * same way. Begin and Book enclose each result, and its values are read between the two. The texts
 * are worked out from the bet, while the credit that counts comes from the result.
 */
#include "machines/splash/PLKWheel.h"

#include "core/text/FormatUtility.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/GameFlow.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot::PLK {  // splash

using namespace BlackboardUtils;

namespace {

constexpr int WHEEL_ID = 24500, JACKPOT_ID = 24501;
constexpr int64_t HIGHEST_MULTIPLIER = 10;  // of a ball

// Opens the next result of a kind.
void Begin(int bonusId) {
    Blackboard* const result = BonusUtils::GetNextUnusedBonusResponse(bonusId);
    if (!result) throw std::runtime_error(fmt::format("the answer lacks a result of the bonus {}", bonusId));
    BonusUtils::BeginBonus1(result);
}

// Pays the result that is open, and closes it.
void Book(int bonusId) {
    BonusUtils::AddRestOfBonusCredit();
    BonusUtils::ClaimBonus(bonusId);
    BonusUtils::Report(bonusId, BonusValue<int64_t>("earnCredit"));
    // Closing comes last, as the report above still reads the credit of the open result.
    BonusUtils::EndBonus();
}

}

// A prize of 0 stands for a jackpot.
std::vector<std::string> PLKWheel::GetPrizes(int64_t multiplier) {
    std::vector<std::string> texts;
    // The bet is split into balls before it is multiplied. Where one ball is worth 100, a prize of
    // 5 stands for 500, and for 1000 with a multiplier of 2.
    for (const int64_t prize : FindValue<List<int64_t>>("./game/wheelPrizes"))
        texts.push_back(prize == 0 ? MachineText("JACKPOT")
                                   : FormatUtility::SimpleNumberFormat(FindValue<int64_t>("./totalBetCredit") /
                                                                       BALLS_OF_A_BET * prize * multiplier));
    return texts;
}

Routine PLKWheel::PlayWheel(int64_t ballMultiplier) {
    wheel->SetPrizes(GetPrizes(1));
    GSManager::Play("Free_Spins");
    co_await PauseUnlessPressed(this, 1);
    if (ballMultiplier > 1) co_await Upgrade(ballMultiplier);
    Begin(WHEEL_ID);
    GSManager::Play("Wheel Spin");
    const int index = BonusValue<int>("wheelIndex");
    co_await wheel->SpinTo(index);
    GSManager::Play("Wheel Stop");
    co_await PauseUnlessPressed(this, 0.7f);
    auto earned = BonusValue<int64_t>("earnCredit");
    if (earned > 0) {
        const Ref<Label> prize = wheel->SegmentAt(index).GetBelow<Label>();
        co_await flights->Fly(prize->sceneObject, winSpot, prize->GetText());
        BonusUtils::AddBonusEarnCredit(earned);
        onWin();
    }
    Book(WHEEL_ID);
    // The index was read before Book closed the wheel's result, so it still names the slice here.
    if (FindValue<List<int64_t>>("./game/wheelPrizes").at(index) == 0) {
        Begin(JACKPOT_ID);
        const auto credit = BonusValue<int64_t>("earnCredit");
        co_await PresentJackpot(this, popups, jackpot, BonusValue<int>("jackpotIndex"), credit);
        Book(JACKPOT_ID);
        // The history gets one sum for both results: 0 from the wheel and 5000 from the jackpot
        // make 5000.
        earned += credit;
    }
    historyController->AddHistory(ballMultiplier, true, earned);
}

// Sweeps over the wheel, and gives each slice a brighter face.
Routine PLKWheel::Upgrade(int64_t multiplier) {
    const std::vector<std::string> prizes = GetPrizes(multiplier);
    const bool isHighest = multiplier >= HIGHEST_MULTIPLIER;
    const Color& face = isHighest ? highestFace : raisedFace;
    for (size_t i = 0; i < prizes.size(); ++i) {
        SceneObject& slice = wheel->SegmentAt(static_cast<int>(i));
        wheel->SetPrize(static_cast<int>(i), prizes[i]);
        // Even slices take the plain face, odd ones are mixed three tenths of the way to the
        // default color, so that neighbours stay apart.
        slice.Get<Image>()->color = Lerp(face, Color(), i % 2 == 0 ? 0 : 0.3f);
        GSManager::Play(isHighest ? "Wheel Change 2" : "Wheel Change");
        co_await PauseUnlessPressed(this, 0.1f);
    }
    co_await PauseUnlessPressed(this, isHighest ? 1 : 0.5f);
}

DESCRIBE(PLKWheel, Component,
         FIELDS(stage, wheel, raisedFace, highestFace, flights, winSpot, popups, jackpot, historyController, onWin))

}
