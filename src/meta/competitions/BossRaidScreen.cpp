/*
 * Runs the raid on top of CompetitionScreen: AskForSpin keeps the server's answer in result, and
 * PlayResult turns it into a hit on the boss or a pick of cards. The figures come from the raid's
 * state, which the callbacks given with the requests bring up to date. What the standing boss is
 * worth is copied into fallen when he appears, so that it can still be told after his fall. The
 * popup at the end shows a message and counts up its gems.
 */
#include "core/files/PlayerPrefsUtils.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "meta/competitions/CompetitionScreen.h"
#include "meta/competitions/RaidBoss.h"
#include "net/KorvaneClientAPI.h"
#include "social/Social.h"
#include "state/PlayerRecord.h"
#include "state/rules/NumberUtils.h"
#include "views/effects/MetaIncreaseNumber.h"
#include "views/icons/MetaIconUtils.h"
#include "views/icons/ProfilePicture.h"
#include "views/metagames/CardPick.h"
#include "wire/enums/Session.h"
#include "wire/messages/Game.h"
#include "wire/messages/Reward.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;
using StringTableUtils::GetGlobalText;

// All members of the club fight the same boss. The wheel says how hard the player hits.
class DidaRuvevozSceneController : public CompetitionScreen {
    OBJECT(DidaRuvevozSceneController)

protected:
    const CompetitionLook& GetLook() const override { return CompetitionLook::RAID; }

    void SetUp() override {
        CompetitionScreen::SetUp();
        // Held as a member, so it lasts until the screen is destroyed.
        ownNews.emplace(PollType::BOSS_RAIDERS_END);
        Find("Battle Area/Character Area/Profile").Get<ProfilePicture>()->Show(Read<Ref<Blackboard>>("/me", nullptr));
        Blackboard* const club = ReadValue<Ref<Blackboard>>(State().GetInfo(), "clubInfo");
        SetActive("Battle Area/Club", true);
        SetText("Battle Area/Club/Text Club Name", AsLetters(ReadValue<std::string>(club, "name")));
        MetaIconUtils::MakeClubSymbolIconObject(ReadValue<std::string>(club, "symbol"),
                                                Find("Battle Area/Club/Club Symbol Area").GetObject());
        // Also fills fallen, which PlayResult needs when the boss falls. False, as this boss isn't
        // a new one that follows another.
        ShowBoss(false);
        GetLook().Report("client_{}_enter", {{"context_id", GetContextId()},
                                             {"type", Read<std::string>("enterType", "")},
                                             {"boss_raiders_type", "default"}});
    }

    // An attack field shows its base damage raised by the current bet, so its text is right only
    // for the bet at the time of the call. Fields of other types, unknown ones included, show a
    // gift.
    std::vector<std::string> DescribeWheel() const override {
        std::vector<std::string> fields;
        for (Blackboard* const field : ReadValue<BlackboardList>(State().GetInfo(), "wheelCandidateList"))
            fields.push_back(ReadValue(field, "type", DidaRuvevozWheelType::UNKNOWN) == DidaRuvevozWheelType::ATTACK
                                 ? GetGlobalText("TEXT_COMMA_NUMBER",
                                                 {NumberUtils::GetMultiplierNumeratorValue(
                                                     ReadValue<int64_t>(field, "baseAttackDamage"), State().GetBet())})
                                 : "<sprite name=Gift>");
        return fields;
    }

    // The explanation comes on the first visit and is waited for, so the message about rounds
    // completed meanwhile can't cover it. With 0 such rounds there is no message.
    Routine Greet() override {
        constexpr const char* VISITED = "BOSS_RAIDERS_FIRST_VISIT";
        if (PlayerPrefsUtils::IsFirstTime(VISITED)) co_await Explain();
        if (const int64_t rounds = State().Get("updatedTotalCompletedRound"); rounds > 0)
            co_await Tell("rounds_gone", GetGlobalText("BOSS_RAIDERS_POPUP_COMMON_GONE_TEXT", {rounds}));
    }

    Task<std::optional<int>> AskForSpin(bool isAuto) override {
        const auto answer = co_await AskHere(
            KorvaneClientAPI::RequestDidaRuvevozSpin,
            {.eventId = State().GetEventId(), .maxBetMultiplyNumerator = State().GetBet(), .isAutoSpin = isAuto},
            Callback<void(const DidaRuvevozSpinResponseV1&)>(DidaRuvevozUtils::TakeSpin));
        // Without an answer or a wheel result there is no field to stop at. The result of the spin
        // before then stays in place, so a caller must not play it after nullopt.
        if (!answer || !answer->wheelResultInfo) co_return std::nullopt;
        result = *answer->wheelResultInfo;
        co_return answer->wheelResultIndex;
    }

    // A result without an attack goes to ShowBonus. A hit is played first, and what follows it
    // happens only when the answer brings the next round.
    Routine PlayResult(bool isAuto) override {
        const auto* const hit = result.info.As<DidaRuvevozAttackWheelResultInfo>();
        if (!hit) co_return co_await ShowBonus(isAuto);
        // The health on show is compared with what the server says is left. From 1000, with an
        // attack of 200 and 700 left, the other members have taken 100. The maximum keeps this
        // from falling below 0 when the display is behind.
        const int64_t others = std::max<int64_t>(Boss().GetHp() - hit->attack - hit->hp, 0);
        // At 0 health the difference would no longer tell what others did: from 50, an attack of
        // 20 that leaves 0 would give them 30. So 0 is passed for a beaten boss.
        co_await Boss().TakeHit(hit->hitType, hit->attack, hit->hp, hit->hp > 0 ? others : 0);
        if (!hit->nextRoundBalanceInfo) co_return;
        co_await SpillGems();
        PlaySound("Popup");
        // Built before ShowBoss, which overwrites fallen with the next boss's round, gems and
        // points.
        const std::string text =
            GetGlobalText("BOSS_RAIDERS_POPUP_COMMON_COMPLETED_TEXT", {fallen.round, fallen.gems, fallen.points});
        // An automatic spin has the gems announced at the boss; after one by hand the popup has to
        // be closed first.
        if (isAuto) co_await Boss().Announce(GetGlobalText("COMPETITION_GEMS", {fallen.gems}));
        else co_await Tell("boss_completed", text, fallen.gems);
        ShowBoss(true);
        co_await UpdateStandings();
    }

    // Asks for the raid's whole info again and lets the competition take it. PlayResult calls it
    // after a fallen boss.
    Routine UpdateStandings() override {
        const auto take = [](const DidaRuvevozInfoResponse& answer) { Competition::RAID.Take(answer); };
        co_await AskHere(KorvaneClientAPI::RequestDidaRuvevozInfo, {.eventId = State().GetEventId()},
                         Callback<void(const DidaRuvevozInfoResponse&)>(take));
    }

    // True means that the server has answered; the new energy itself reaches the state through the
    // callback.
    Task<bool> AskForFreeEnergy() override {
        const auto take = [](const DidaRuvevozAdsClaimResponseV1& answer) { Competition::RAID.Take(answer); };
        co_return bool(co_await AskHere(KorvaneClientAPI::RequestDidaRuvevozVideoAdsClaim,
                                        {.eventId = State().GetEventId(), .contextId = GetContextId()},
                                        Callback<void(const DidaRuvevozAdsClaimResponseV1&)>(take)));
    }

private:
    RaidBoss& Boss() const { return *Find("Battle Area").Get<RaidBoss>(); }
    // Themes count from 1, so a 0 is raised to 1.
    int GetTheme() const { return std::max(static_cast<int>(State().Get("roundBossInfo/variationInfo/themeId")), 1); }

    // Waits until the popup is closed, and then reports that. Without gems the popup hides its
    // prize.
    Routine Tell(const char* type, std::string text, int64_t gems = 0) {
        co_await ShowOwnPopup("Popup Boss Raiders Common Scene", type, {{"text", text}, {"gems", gems}});
        ReportAnswer("close");
    }

    // Out of the boss, to the club.
    Routine SpillGems() {
        constexpr int GEMS = 7;
        // The flights aren't waited for, so they overlap. Their arcs run through 0.3, 0.45, 0.6
        // and 0.75 and then begin again, which spreads the seven gems.
        for (int gem = 0; gem < GEMS; ++gem) {
            Fly("Raid Gem", Find("Battle Area/Monster Area"), Find("Battle Area/Club/Club Symbol Area"),
                {.arc = 0.3f + 0.15f * static_cast<float>(gem % 4)});
            co_await Seconds(0.08f);
        }
        // The last gem left 0.08 seconds ago, so the sound comes 0.78 seconds after its start.
        co_await Seconds(0.7f);
        PlaySound("Bonus_CollectGem");
    }

    // Reads everything from the state, so that must hold the boss to be shown before the call. The
    // health comes from the boss and the full health from the round's balance, so who enters in
    // mid-fight sees a boss already hurt.
    void ShowBoss(bool isNew) {
        const Competition& raid = State();
        fallen = {raid.Get("roundBalanceInfo/round"), raid.Get("roundBalanceInfo/reward/gem"),
                  raid.Get("roundBalanceInfo/leaguePoint")};
        Blackboard* const variation = ReadValue<Ref<Blackboard>>(raid.GetInfo(), "roundBossInfo/variationInfo");
        Boss().Appear({.theme = GetTheme(),
                       .index = ReadValue<int>(variation, "bossIndex"),
                       .type = ReadValue(variation, "type", DidaRuvevozBossType::UNKNOWN),
                       .color = ReadValue(variation, "color", DidaRuvevozBossColorType::UNKNOWN),
                       .scale = static_cast<float>(ReadValue<double>(variation, "scale", 1)),
                       .round = static_cast<int>(fallen.round),
                       .hp = raid.Get("roundBossInfo/hp"),
                       .fullHp = raid.Get("roundBalanceInfo/hp")},
                      isNew);
        SetGlobalText("Battle Area/Text Reward", "BOSS_RAIDERS_LEAGUE_POINT", fallen.gems, fallen.points);
    }

    // With three cards the index may be 0 to 2; -1 or 3 gives 0, as do a hit and a card that isn't
    // energy. The amount is taken as it stands, without the bet.
    int64_t GetWonEnergy() const override {
        const auto* const bonus = result.info.As<DidaRuvevozBonusWheelResultInfo>();
        if (!bonus || bonus->bonusIndex < 0 || bonus->bonusIndex >= std::ssize(bonus->bonusInfoList)) return 0;
        const DidaRuvevozBonusInfo& won = bonus->bonusInfoList[bonus->bonusIndex];
        return won.type == RewardType::BOSS_RAIDERS_ENERGY ? won.amount : 0;
    }

    Routine ShowBonus(bool isAuto) {
        const auto* const bonus = result.info.As<DidaRuvevozBonusWheelResultInfo>();
        if (!bonus) co_return;
        CardPick pick{.won = bonus->bonusIndex,
                      .patience = isAuto ? 1.5f : 0,
                      .openSound = "Meta_DidaRuvevoz_Bonus",
                      .pickSound = "Meta_DidaRuvevoz_BonusCard",
                      .othersSound = "Meta_DidaRuvevoz_Bonus_RewardCard",
                      .collectSound = "Meta_DidaRuvevoz_Bonus_Collect"};
        // The cards keep the order of the answer, since won is an index into that same list.
        for (const DidaRuvevozBonusInfo& card : bonus->bonusInfoList) pick.prizes.push_back({card.type, card.amount});
        co_await ShowCardPick(sceneObject, std::move(pick));
    }

    std::optional<KudoSilence> ownNews;
    DidaRuvevozWheelResultInfo result;
    // Written by ShowBoss alone. After a fall it still describes the beaten boss until the next
    // one is shown.
    struct {
        int64_t round, gems, points;
    } fallen{};  // what the boss that stands there is worth
};
DESCRIBE(DidaRuvevozSceneController, CompetitionScreen)

// One message with a button, for the raid and its deals.
class DidaRuvevozPopupCommonController : public PopupView {
    OBJECT(DidaRuvevozPopupCommonController)

protected:
    void SetUp() override {
        SetText("Text", Read<std::string>("text"));
        const auto gems = Read<int64_t>("gems", 0);
        const Element prize = Find("Text Prize");
        prize.SetActive(gems > 0);
        // The number runs from its start to the gems in 0.8 seconds, and isn't set up for a prize
        // that is hidden.
        if (gems > 0)
            prize.Get<MetaIncreaseNumber>()->Reset(prize,
                                                   {.formatText = "COMPETITION_GEMS", .to = gems, .seconds = 0.8f});
        OnClick("Button Purchase", [this] {
            // A press while the number still runs ends the counting and leaves the popup open; the
            // next one closes it.
            if (!MetaIncreaseNumber::EndAll(*sceneObject)) Close();
        });
    }
};
DESCRIBE(DidaRuvevozPopupCommonController, PopupView)

}
