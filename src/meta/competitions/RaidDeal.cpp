/*
 * Plays out a deal of boss fights that the server decides spin by spin. The loading screen fetches
 * the contents and the deal, puts both deal and uuid into the fight's popup, and only then opens
 * it. There, a tap starts a loop of spins: each asks the server for a result, turns the wheel to
 * it, and lets a hit or a bonus update the local copy of the deal, from which the coins, gems,
 * spins and boss are drawn. When an answer carries the end of the deal, the totals go to a last
 * popup through named values, and the fight closes after it.
 */
#include "app/objects/MetaObjectUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/files/Preferences.h"
#include "meta/competitions/RaidBoss.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "views/PopupView.h"
#include "views/effects/Busy.h"
#include "views/effects/LabelledWheel.h"
#include "views/effects/MetaIncreaseNumber.h"
#include "views/effects/Suspense.h"
#include "views/icons/ProfilePicture.h"
#include "views/loading/MetaGameSceneLoadingControllerBase.h"
#include "views/metagames/CardPick.h"
#include "views/metagames/CommonMetaGamePlayButton.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Session.h"

namespace Korvane {

using namespace ClientModels;
using StringTableUtils::GetGlobalText;

namespace {

// The device remembers the deal that is played. The server brings it back to the inbox if it isn't finished.
constexpr const char* NOT_FINISHED_BOSS_RAIDERS_DEAL = "NOT_FINISHED_BOSS_RAIDERS_DEAL";
// The bundle that holds both the fight and the popup with its totals, so it must be loaded before
// either is opened.
constexpr const char* DEAL_CONTENTS = "mgbossraiderssharedcontents";

// Used for entering and for each spin, since the deal can be refused at either point. Both errors
// tell the player the same thing.
const std::vector<GlobalErrorHandler::Refusal> DEAL_IS_GONE{
    {Error::BOSS_RAIDERS_DEAL_NOT_EXIST_ERROR, "POPUP_BOSS_RAIDERS_DEAL_GONE"},
    {Error::BOSS_RAIDERS_DEAL_UUID_MISMATCH_ERROR, "POPUP_BOSS_RAIDERS_DEAL_GONE"}};

}

// A boss raid that the player fights alone, with so many spins. Each hit brings coins, and so does each boss that
// falls. It may be left at any time: what is won is his, and the deal waits in his inbox.
class DidaRuvevozDealSceneController : public PopupView {
    OBJECT(DidaRuvevozDealSceneController)

    DidaRuvevozDealEnterResponse deal;
    // Filled in by the loading screen before the popup opens. It is sent with each spin and is
    // what the preference remembers.
    std::string dealUuid;

protected:
    void SetUp() override {
        Preferences::Current().SetText(NOT_FINISHED_BOSS_RAIDERS_DEAL, dealUuid);
        std::vector<std::string> fields;
        // A field whose info is not an attack gets the gift sprite in place of a damage number.
        // The labels keep the order of the candidates, because the server's wheelResultIndex later
        // picks a field by its place.
        for (const DidaRuvevozWheelCandidate& field : deal.wheelCandidateList) {
            const auto* const attack = field.info.As<DidaRuvevozAttackWheelCandidateInfo>();
            fields.push_back(attack ? GetGlobalText("SHORT_NUMBER", {attack->baseAttackDamage}) : "<sprite name=Gift>");
        }
        Find("Wheel").Get<LabelledWheel>()->SetLabels(fields);
        playButton = Find("Button Spin").Get<CommonMetaGamePlayButton>();
        playButton->Init(sceneObject, "OnClickStartSpin");
        // The button works when nothing goes on, and also while the wheel turns, as a tap then
        // hurries it. In between, while a hit or a bonus is shown, busy is set and turning is not,
        // so the button rests.
        busy.onChanged = turning.onChanged = Act<>([this] { playButton->SetReady(!busy || turning); });
        OnEvent("OnClickStartSpin", &DidaRuvevozDealSceneController::Play);
        OnClick("Button Close", [this] {
            // A tap while the question is still open is ignored, so there is one question at a
            // time.
            if (!leaving.IsRunning()) leaving = Leave();
        });
        Find("Battle Area/Character Area/Profile").Get<ProfilePicture>()->Show(Read<Ref<Blackboard>>("/me", nullptr));
        SetGlobalText("Text Power", "POPUP_BOSS_RAIDERS_DEAL_POWER", deal.expectedDamage);
        SetNumber("Score Area/Text Coins", deal.credit);
        ShowSpins();
        ShowGems();
        ShowBoss(false);
        GSManager::Play("Meta_DidaRuvevoz_Start");
    }
    // Any way of closing clears the memory, whether the deal is finished or left.
    void OnClose() override { Preferences::Current().SetText(NOT_FINISHED_BOSS_RAIDERS_DEAL, ""); }

private:
    RaidBoss& Boss() const { return *Find("Battle Area").Get<RaidBoss>(); }

    void ShowSpins() const {
        SetGlobalText("Text Spins",
                      deal.spinCount == 1 ? "POPUP_BOSS_RAIDERS_DEAL_DESCRIPTION_SPIN"
                                          : "POPUP_BOSS_RAIDERS_DEAL_DESCRIPTION_SPINS",
                      deal.spinCount);
    }
    // The gems stay hidden until the first one is won.
    void ShowGems() const {
        SetActive("Score Area/Gems", deal.gem > 0);
        SetNumber("Score Area/Gems/Text", deal.gem);
    }
    // A deal names only the number of its boss. Of each four, the last one is large.
    void ShowBoss(bool isNew) const {
        // The number is split into a type and a colour, both counted from 1. Boss 6 gives type 6 %
        // 4 + 1 = 3 and colour 6 / 4 + 1 = 2; boss 3 gives type 4, the large one, in colour 1.
        constexpr int KINDS = 4;
        Boss().Appear({.theme = deal.themeId,
                       .index = deal.bossIndex,
                       .type = static_cast<DidaRuvevozBossType>(deal.bossIndex % KINDS + 1),
                       .color = static_cast<DidaRuvevozBossColorType>(deal.bossIndex / KINDS + 1),
                       .round = deal.roundBalanceInfo->round + 1,
                       .hp = deal.remainingHp,
                       .fullHp = deal.roundBalanceInfo->hpCoin},
                      isNew);
        SetGlobalText("Battle Area/Text Reward", "POPUP_BOSS_RAIDERS_DEAL_CLEAR_BONUS",
                      deal.roundBalanceInfo->clearBonus);
    }
    // Stores the new total and runs the text up from the old one, which std::exchange hands back.
    // With 2000 in the deal and 2500 passed in, it counts from 2000 to 2500, and the next call
    // starts at 2500.
    void CountCoins(int64_t coins) {
        const Element text = Find("Score Area/Text Coins");
        text.Get<MetaIncreaseNumber>()->Reset(
            text, {.from = std::exchange(deal.credit, coins), .to = coins, .seconds = 0.5f});
    }

    // What fails ends the spin, and lets the player leave.
    Routine Play() {
        // The same event starts the loop and hurries the wheel. While a loop runs, a tap must not
        // start a second one, which would spend another spin.
        if (busy) co_return Find("Wheel").Get<LabelledWheel>()->Hurry();
        // Held for the whole loop, the pauses between automatic spins included, and released
        // however the loop ends.
        const Busy::With playing(busy);
        while (co_await PlayOnce(playButton->IsAutoPlay()) && playButton->PlaysOn()) co_await Seconds(0.3f);
        // Automatic play is switched off whenever the loop ends, so that the next tap does not go
        // on by itself after a failure.
        playButton->SetAutoPlay(false);
    }

    // Tells whether another spin may follow. It is false when the request fails, when the answer
    // has no wheel result, and when the deal is over; the caller then leaves its loop.
    Task<bool> PlayOnce(bool isAuto) {
        const Suspense suspense;
        // Optional so that it can be released before the method ends: the wheel counts as turning
        // from the request until it stops, but not while the result is shown.
        std::optional<Busy::With> turn(turning);
        const auto answer = co_await Ask(
            KorvaneClientAPI::RequestDidaRuvevozDealSpin, {.dealUuid = dealUuid, .isAutoSpin = isAuto},
            {.refusals = DEAL_IS_GONE, .showsLoading = false, .apply = BlackboardQueryUtils::TakeUserSync});
        // Without an answer the fight closes. An answer that lacks a wheel result ends the play
        // but leaves the popup open.
        if (!answer || !answer->wheelResultInfo) {
            if (!answer) Close();
            co_return false;
        }
        // Taken off at once so the text changes as the wheel starts. The result then brings the
        // server's own count: from 5 it shows 4 during the turn, and 6 afterwards if a bonus says
        // so.
        --deal.spinCount;
        ShowSpins();
        GSManager::Play("Meta_DidaRuvevoz_WheelStart");
        co_await Find("Wheel").Get<LabelledWheel>()->Turn(answer->wheelResultIndex);
        turn.reset();
        GSManager::Play("Meta_DidaRuvevoz_WheelStop");
        const AnyMessage result = answer->wheelResultInfo->info;
        if (const auto* const hit = result.As<DidaRuvevozDealAttackWheelResultInfo>()) co_await TakeHit(*hit);
        else if (const auto* const bonus = result.As<DidaRuvevozDealBonusWheelResultInfo>())
            co_await ShowBonus(*bonus, isAuto);
        ShowSpins();
        // The end is looked at after the hit or bonus has been shown, so the last result is seen
        // before the totals.
        if (!answer->endInfo) co_return true;
        co_await ShowTotal(*answer->endInfo);
        Close();
        co_return false;
    }

    // Shows a hit in two steps if the boss falls: first the coins of the blow, then the bonus for
    // the fall. The messages are taken by value, so the coroutine keeps its own copy while it
    // waits.
    Routine TakeHit(DidaRuvevozDealAttackWheelResultInfo hit) {
        // A next round in the answer means that this boss has fallen. The bonus is that of the
        // round being left, so it is read before deal.roundBalanceInfo changes. If earnCredit is
        // 1500 and the bonus 1000, the blow shows 500 and the remaining 1000 are counted in
        // afterwards.
        const int64_t clearBonus = hit.nextRoundBalanceInfo ? deal.roundBalanceInfo->clearBonus : 0;
        co_await Boss().TakeHit(hit.hitType, hit.earnCredit - clearBonus, hit.remainingHp);
        GSManager::Play("Meta_DidaRuvevoz_Deal_Score_Coin");
        CountCoins(hit.totalCredit - clearBonus);
        deal.spinCount = hit.spinCount;
        deal.remainingHp = hit.remainingHp;
        // Slightly longer than the half second in which the coins count up, so the bonus starts
        // from a finished number.
        co_await Seconds(0.6f);
        if (!hit.nextRoundBalanceInfo) co_return;
        GSManager::Play("Meta_DidaRuvevoz_Popup");
        CountCoins(hit.totalCredit);
        co_await Boss().Announce(GetGlobalText("POPUP_BOSS_RAIDERS_DEAL_BOSS_FALLEN", {clearBonus}));
        // Round, health and number must all be replaced before ShowBoss, which draws from them.
        // With no spins left no new boss appears.
        deal.roundBalanceInfo = hit.nextRoundBalanceInfo;
        deal.remainingHp = deal.roundBalanceInfo->hpCoin;
        deal.bossIndex = hit.nextRoundBossIndex;
        if (deal.spinCount > 0) ShowBoss(true);
    }

    Routine ShowBonus(DidaRuvevozDealBonusWheelResultInfo bonus, bool isAuto) {
        // The prizes are listed in the order of bonusInfoList, alongside the index of the one won.
        // Automatic play gets half the patience, 1.5 instead of 3.
        CardPick pick{.won = bonus.bonusIndex,
                      .patience = isAuto ? 1.5f : 3.0f,
                      .openSound = "Meta_DidaRuvevoz_Bonus",
                      .pickSound = "Meta_DidaRuvevoz_BonusCard",
                      .othersSound = "Meta_DidaRuvevoz_Bonus_RewardCard",
                      .collectSound = "Meta_DidaRuvevoz_Bonus_Collect"};
        for (const DidaRuvevozDealBonusInfo& card : bonus.bonusInfoList)
            pick.prizes.push_back({card.type, card.amount});
        co_await ShowCardPick(sceneObject, std::move(pick));
        // Compared with the old totals, so this must come before they are replaced below. Gems
        // take precedence over coins, and if neither has grown there is no sound.
        if (bonus.totalGem > deal.gem) GSManager::Play("Meta_DidaRuvevoz_Deal_Score_Gem");
        else if (bonus.totalCredit > deal.credit) GSManager::Play("Meta_DidaRuvevoz_Deal_Score_Coin");
        deal.spinCount = bonus.spinCount;
        deal.gem = bonus.totalGem;
        ShowGems();
        CountCoins(bonus.totalCredit);
    }

    Routine ShowTotal(DidaRuvevozDealEndInfo end) {
        // The result popup reads these values by the same three names, so a change here needs one
        // there.
        co_await ShowPopup({DEAL_CONTENTS, "Popup Boss Raiders Deal Result Scene"},
                           {{"coins", end.totalEarnCredit}, {"gems", end.totalEarnGem}, {"tier", end.jackpotType}});
    }

    Routine Leave() {
        if (co_await Confirm(GetGlobalText("POPUP_BOSS_RAIDERS_DEAL_LEAVE"))) Close();
    }

    Ref<CommonMetaGamePlayButton> playButton;
    Busy busy, turning;  // the wheel, which a tap stops
    SoleRoutine leaving;
};
DESCRIBE(DidaRuvevozDealSceneController, PopupView)

// What a whole deal has brought. The player has it already.
class DidaRuvevozDealPopupTotalResultController : public PopupView {
    OBJECT(DidaRuvevozDealPopupTotalResultController)

protected:
    void SetUp() override {
        const auto tier = Read<DidaRuvevozDealJackpotType>("tier", DidaRuvevozDealJackpotType::NONE);
        // Tiers outside BIG to EPIC get neither banner nor grade. The distance from BIG picks the
        // entry in GRADES, so BIG gives 0, "Big"; the enum must keep the order of that table.
        const bool isBigWin = tier >= DidaRuvevozDealJackpotType::BIG && tier <= DidaRuvevozDealJackpotType::EPIC;
        SetActive("Top Win Area", isBigWin);
        if (isBigWin) ShowGrade(static_cast<int>(tier) - static_cast<int>(DidaRuvevozDealJackpotType::BIG));
        std::string text = GetGlobalText("POPUP_BOSS_RAIDERS_DEAL_TOTAL_RESULT_TEXT_0", {Read<int64_t>("coins")});
        if (const auto gems = Read<int64_t>("gems"); gems > 0)
            text += GetGlobalText("POPUP_BOSS_RAIDERS_DEAL_TOTAL_RESULT_TEXT_1", {gems});
        SetText("Text", text);
        OnClick("Button Collect", &PopupView::Close);
        // A graded win has a fanfare from ShowGrade, so the plain sound is left for the others.
        if (!isBigWin) GSManager::Play("Meta_DidaRuvevoz_Deal_Popup_Default");
    }
    void OnBack() override { Close(); }

private:
    // Each has a banner and a fanfare of its own.
    Routine ShowGrade(int grade) {
        static constexpr const char* GRADES[] = {"Big", "SuperBig", "Mega", "SuperMega", "Epic"};
        SetActive(std::string("Top Win Area/") + GRADES[grade], true);
        GSManager::Play(std::string("Meta_DidaRuvevoz_Deal_Popup_") + GRADES[grade]);
        co_await Seconds(0.8f);
        GSManager::Play("Meta_DidaRuvevoz_Deal_Popup_Effect");
    }
};
DESCRIBE(DidaRuvevozDealPopupTotalResultController, PopupView)

// Between the inbox and a deal. Its caller hears from it once, when the deal has begun or has failed to, and from the
// deal when that is over.
class DidaRuvevozDealLoadingController : public MetaGameSceneLoadingControllerBase {
    OBJECT(DidaRuvevozDealLoadingController)

protected:
    void SetUp() override { loading = Load(); }
    // The back key does nothing here: the screen leaves by itself, when the deal opens or when
    // loading fails.
    void OnBack() override {}
    void OnClose() override { loading.Stop(); }

    List<std::string> InitializeBundleList() override { return {DEAL_CONTENTS}; }
    Element FindProgressBarElement() override { return Root().FindDeep("Progress Bar"); }
    void SetPassiveEventData() override { metaType = "boss_raiders_deal"; }

private:
    Routine Load() {
        // Half of the bar is for the deal's data and half for its scene.
        AddProgress(KEY_WEIGHT_PROGRESS_INFO, 0.5f);
        AddProgress(KEY_WEIGHT_PROGRESS_SCENE, 0.5f);
        if (!co_await LoadBundleCoroutine()) co_return Fail();
        // Not awaited, so the request below goes out while this half of the bar fills.
        const auto filling = UpdateLoadingProgressCoroutine(KEY_WEIGHT_PROGRESS_INFO, DummyLoadingTime());
        const auto dealUuid = Read<std::string>("dealUuid", "");
        const auto answer = co_await Ask(KorvaneClientAPI::RequestDidaRuvevozDealEnter, {.dealUuid = dealUuid},
                                         {.refusals = DEAL_IS_GONE, .showsLoading = false});
        // The fight reads roundBalanceInfo without a check as soon as it draws the boss, so an
        // answer without it counts as a failure.
        if (!answer || !answer->roundBalanceInfo) co_return Fail();
        const Ref scene = MetaPopupUtils::LoadPopup({DEAL_CONTENTS, "Boss Raiders Deal Scene"});
        if (!scene) co_return Fail();
        auto& controller = *scene->Get<DidaRuvevozDealSceneController>();
        // Handed over before OpenPopup, as the fight's SetUp draws from the deal and stores the
        // uuid.
        controller.deal = *answer;
        controller.dealUuid = dealUuid;
        MetaObjectUtils::SetCalleeCaller(*scene, GetCaller());
        co_await UpdateLoadingProgressCoroutine(KEY_WEIGHT_PROGRESS_SCENE, MinSceneLoadingTime());
        SendAE("client_boss_raiders_enter", {{"type", "inbox"},
                                             {"energy", Value()},
                                             {"theme_id", answer->themeId},
                                             {"boss_raiders_type", "boss_raiders_deal"}});
        MetaPopupUtils::OpenPopup(scene);
        Close();
    }

    // Every failed step of Load ends here. The caller is told first, and then the screen closes.
    void Fail() {
        EventSender::SendCalleeCallback(sceneObject, {"OnLoadingFail"});
        Close();
    }

    SoleRoutine loading;
};
DESCRIBE(DidaRuvevozDealLoadingController, MetaGameSceneLoadingControllerBase)

}
