/*
 * Runs the page of a season pass: its track of levels, progress bar, free points, purchase and
 * restart. Refresh draws the page from the pass as it is known locally, and Load asks the pass to
 * load before it does the same. Player actions are coroutines that call SeasonPass, then show the
 * outcome, and mostly fall back to Load when the pass returns nothing. Because popups and requests
 * take time, the season on show is copied before a wait and handed on, so that a purchase or
 * restart concerns the season the player saw. ShowGain plays the move from the earlier to the
 * present state, and must back up the info afterwards.
 */
#include "analytics/BiEventUtils.h"
#include "analytics/GameEvents.h"
#include "app/ads/AdsUtils.h"
#include "app/popup/CommonPopups.h"
#include "app/popup/InputCover.h"
#include "app/popup/ShopScene.h"
#include "core/text/StringTableUtils.h"
#include "meta/season_pass/SeasonPass.h"
#include "meta/season_pass/SeasonPassStep.h"
#include "shop/Shop.h"
#include "slot/engine/sound/GSManager.h"
#include "state/PlayerRecord.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/ProductUtils.h"
#include "state/shop/Shops.h"
#include "views/MetaContextElementUtils.h"
#include "views/PopupView.h"
#include "views/effects/PointFlight.h"
#include "views/effects/ProgressEffect.h"
#include "views/list/RecyclingList.h"
#include "views/metagames/MetaGameTimer.h"
#include "wire/messages/Event.h"
#include "wire/messages/Inbox.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using StringTableUtils::GetGlobalText;

namespace {

const AdsUtils::Offer VIDEO{.placementVariableName = "seasonPass",
                            .triggerType = ClientModels::InAppMessageTriggerType::INHOUSE_ADS_FOR_SEASON_PASS,
                            .rewardType = "season_pass_point"};

// Those that the server names for the season.
constexpr std::pair<const char*, const char*> PICTURES[] = {{"Background", "backgroundImageUrl"},
                                                            {"Logo Web Image", "titleImageUrl"},
                                                            {"Left Deco Web Image", "decorationLeftImageUrl"},
                                                            {"Right Deco Web Image", "decorationRightImageUrl"}};

constexpr int LEVELS_BEFORE = 3;  // that show before the player's own

}

// The track of a season pass, and all that the player can do there. Each pass has one: in a screen of its own, or as a
// tab among the challenges.
class SeasonPassPage : public View {
    OBJECT(SeasonPassPage)

    MetaGameType game = MetaGameType::SEASON_PASS;
    // Count and gap also time the sounds in SoundArrivals, so changing them keeps sight and sound
    // together.
    int flyEffectCount = 5;  // points that fly to the next gift
    float flyEffectGapDelay = 0.1f, effectMovementTime = POINT_FLIGHT_SECONDS, increaseEffectTime = 1;

protected:
    void SetUp() override;

private:
    // Due means a video was watched but its points not yet taken, ForVideo that one can be watched
    // now, and Resting that the next has to wait. None hides the button.
    enum class FreePoints { None, Due, ForVideo, Resting };

    const SeasonPass& GetPass() const { return SeasonPass::Of(game); }
    int64_t ReadPass(const char* key) const { return ReadValue<int64_t>(GetPass().getBoard(), key); }
    double ReadPrice() const { return ReadValue<double>(GetPass().getBoard(), "vivoDizuProduct/price"); }
    FreePoints GetFreePoints() const;

    void Refresh();
    void ShowProgress() const;
    void ShowFill(float fill, int level) const;
    void ShowTrack();
    void ShowButtons();
    void ShowFreePoints();

    Routine Load();
    Routine Claim(int level, bool isPaid);
    Routine ClaimAll();
    Routine ShowRewards(SeasonPassRewards rewards, bool isLevelUp = false);
    Routine TakeFreePoints();
    Routine ShowGain();
    Routine SoundArrivals();
    Routine Buy(EventRef offered);
    Routine Restart();
    Task<bool> BuyGems();
    Routine ShowInformation();
    Routine PointAtPass();
    void ReportClick(const char* button) const { SendAE("client_click_button", {{"button_name", button}}); }

    // Set by Refresh alone. Actions copy it before they wait, since a Refresh in between may
    // replace it.
    EventRef season;                 // that shows
    std::pair<int, int> shownPlace;  // its id, and the level
    // Not reset by a refresh or a new season, so the hint shows at most once in the life of this
    // page.
    bool hasPointedAtPass = false;
};
DESCRIBE(SeasonPassPage, View, FIELDS(game, flyEffectCount, flyEffectGapDelay, effectMovementTime, increaseEffectTime))

void SeasonPassPage::SetUp() {
    OnClick("Button Collect", &SeasonPassPage::ClaimAll);
    OnClick("Button Buy", [this] { Buy(season); });
    OnClick("Button Restart", &SeasonPassPage::Restart);
    OnClick("Button Free Point", &SeasonPassPage::TakeFreePoints);
    OnClick("Button Question", &SeasonPassPage::ShowInformation);
    OnClick("Coming Soon/Button Play", [this] {
        ReportClick("SEASON_PASS_COMING_SOON");
        Ref(sceneObject->GetAbove<PopupView>())->Close();
    });
    // Sent by the timer that ShowFreePoints starts, when the rest is over.
    OnEvent("OnFreePointsRested", &SeasonPassPage::Load);
    OnEvent("OnShow", &SeasonPassPage::Load);
    FollowChanges(&SeasonPassPage::Load);  // perhaps its season has begun or ended
    // A scene may lack some of these pictures, and those are skipped.
    for (const auto& [picture, key] : PICTURES)
        if (const Element shown = Optional(picture))
            shown.SetWebImage(
                ReadValue<std::string>(GetPass().getBoard(), key), Act<>([this, shown] {
                    // Shown once its image has arrived. The title check follows, so that the
                    // logo's own arrival already counts it as active.
                    shown.SetActive(true);
                    if (Optional("Logo Web Image").IsActive())  // it takes the title's place
                        Ref(sceneObject->GetAbove<PopupView>())->Root().Find("Title Area").SetActive(false);
                }));
    // Draws what is already known at once, without waiting for the load.
    Refresh();
    if (IsCommonMetaGame(game)) PointAtPass();  // its door has just asked
    else Load();
}

// The season is set first because the timer and the track read it.
void SeasonPassPage::Refresh() {
    season = GetPass().GetEvent();
    SetActive("Coming Soon", !season);
    const Element timer = Find("Event Timer");
    timer.SetActive(EndOf(season) > 0);
    // The season is dereferenced just when the timer is on, which took an end above 0.
    if (timer.IsActive())
        MetaGameUtils::UpdateMetaGameRemainingTimer(timer, timer.Find("Remaining Timer"), season->endTimestamp);
    ShowProgress();
    ShowButtons();
    ShowTrack();
}

// From near the player's level on, where another season or level takes him again.
void SeasonPassPage::ShowTrack() {
    const auto levels = ReadValue<BlackboardList>(GetPass().getBoard(), "rewardInfoList");
    const Ref list = Find("Pass Scroll Area").Get<RecyclingList>();
    const std::pair place(IdOf(season), GetPass().GetInfo().now.number);
    // The exchange stores the new place while comparing the old one. A refresh at the same season
    // and level therefore leaves the remembered scroll place alone.
    if (std::exchange(shownPlace, place) != place) list->ForgetPlace();
    // Rows count from 0 and levels from 1. The level list is captured by value, but the pass info
    // is read at each drawing, so a Redraw after a claim shows the new state.
    list->SetItems<SeasonPassStep>(levels.size(), [this, levels](SeasonPassStep& step, int index) {
        step.onClaim = Act<int, bool>(&SeasonPassPage::Claim);
        step.Show(GetPass().GetInfo(), index + 1, levels[index]);
    });
    // At level 10 this opens at row 6, which is level 7, so that 7, 8 and 9 come before it. Levels
    // 1 to 4 open at row 0.
    list->OpenAt(std::max(place.second - 1 - LEVELS_BEFORE, 0));
}

void SeasonPassPage::ShowProgress() const {
    const SeasonPassInfo pass = GetPass().GetInfo();
    ShowFill(pass.GetFill(pass.now), pass.now.number);
    // Has to follow ShowFill, which writes a percentage into the same text.
    if (pass.IsMaxLevel()) SetGlobalText("Progress Bar/Text", "EPIC_PASS_PROGRESS_BAR_MAX_TEXT");
    SetActive("Point Gift", !pass.IsMaxLevel());
}

void SeasonPassPage::ShowFill(float fill, int level) const {
    Find("Progress Bar").SetFloat(fill);
    // Rounded down, so a fill of 0.999 reads 99 and a level does not look complete too early.
    SetGlobalText("Progress Bar/Text", "EPIC_PASS_PROGRESS_PERCENT_TEXT", std::floor(fill * 100.0));
    SetGlobalText("Text Level", "EPIC_PASS_LEVEL_TEXT", level);
    SetGlobalText("Point Gift/Text Level", "EPIC_PASS_NEXT_GIFT_LEVEL_TEXT", level + 1);
}

void SeasonPassPage::ShowButtons() {
    const SeasonPassInfo pass = GetPass().GetInfo();
    Blackboard* const board = GetPass().getBoard();
    const bool mayCollectAll = ReadValue<bool>(board, "collectAllEnabled");
    SetActive("Button Collect", ReadValue<bool>(board, "collectAllButtonDisplayed") && pass.unclaimedRewardCount > 0);
    // A locked button can still be pressed: ClaimAll then offers the purchase.
    SetActive("Button Collect/Lock", !mayCollectAll);
    SetGlobalText("Button Collect/Text",
                  mayCollectAll ? "EPIC_PASS_COLLECT_ALL_TEXT" : "EPIC_PASS_COLLECT_ALL_LOCKED_TEXT");
    // Without a product there is nothing to sell, so the button stays hidden even for an unpaid
    // pass.
    SetActive("Button Buy", !pass.isPaid && ReadValue<Ref<Blackboard>>(board, "vivoDizuProduct"));
    SetGlobalText("Button Buy/Text", "EPIC_PASS_PURCHASE_BUTTON_TEXT", ReadPrice());
    SetActive("Button Restart", pass.IsMaxLevel() && ReadPass("resetGemPrice") > 0);
    SetGlobalText("Button Restart/Text", "EPIC_PASS_RESET_BUTTON_TEXT", ReadPass("resetGemPrice"));
    ShowFreePoints();
    // SeasonPassButton listens to this and updates itself, so each redraw of these buttons reaches
    // it too.
    EventSender::SendGlobalMetaEvent({"OnVivoDizuPointRefresh"});
}

// The order of the tests decides. Points owed for a watched video come before the rest time, so a
// view at 200 after a claim at 100 gives Due even while the next reset lies ahead. With equal
// timestamps nothing is owed. Whether an ad can be had is asked last.
SeasonPassPage::FreePoints SeasonPassPage::GetFreePoints() const {
    if (GetPass().GetInfo().IsMaxLevel()) return FreePoints::None;
    if (ReadPass("lastAdsClaimTimestamp") < ReadPass("lastAdsViewTimestamp")) return FreePoints::Due;
    if (ReadPass("nextAdsResetTimestamp") > TimeUtils::GetTimeStamp()) return FreePoints::Resting;
    return AdsUtils::CheckAds(VIDEO.placementVariableName, VIDEO.triggerType).isAdsEnabled ? FreePoints::ForVideo
                                                                                           : FreePoints::None;
}

void SeasonPassPage::ShowFreePoints() {
    const FreePoints points = GetFreePoints();
    const Element button = Find("Button Free Point");
    button.SetActive(points != FreePoints::None);
    // While resting, the button stays in view but in its other state, and the timer takes the
    // place of the text.
    button.SetBool(points != FreePoints::Resting);
    button.Find("Text").SetActive(points != FreePoints::Resting);
    button.Find("Text").SetGlobalText(
        points == FreePoints::ForVideo ? "EPIC_PASS_ADS_VIDEO_POINT_TEXT" : "EPIC_PASS_ADS_FREE_POINT_TEXT",
        ReadPass("adsFreePoint"));
    const Element timer = button.Find("Remaining Timer");
    if (points == FreePoints::Resting)
        MetaContextElementUtils::SetCommonRemainingTimer(timer,
                                                         {.targetTimestamp = ReadPass("nextAdsResetTimestamp"),
                                                          .textFormatKey = "TIME_FORMAT_HHMMSS_TOTALHOUR",
                                                          .outputFormatKey = "EPIC_PASS_ADS_TIMER_OUT_FORMAT_TEXT",
                                                          .caller = sceneObject,
                                                          .endEvent = "OnFreePointsRested"});
    timer.SetActive(points == FreePoints::Resting);  // once it has its end, or it would tell of the last one again
}

// The page is redrawn whatever the load brought. PointAtPass comes last because it depends on
// whether Refresh has left the collect button showing.
Routine SeasonPassPage::Load() {
    co_await GetPass().Load();
    Refresh();
    PointAtPass();
}

// Once, when rewards wait that the pass would collect at one press.
Routine SeasonPassPage::PointAtPass() {
    constexpr float DISPLAY_TIME = 4;
    const Element balloon = Find("Button Collect/Speech Balloon");
    // The exchange stands last on purpose: the hint is used up only when the earlier tests let it
    // show. Placed first, a visit with nothing to collect would spend it.
    if (ReadValue<bool>(GetPass().getBoard(), "collectAllEnabled") || !Find("Button Collect").IsActive() ||
        std::exchange(hasPointedAtPass, true))
        co_return;
    balloon.Find("Text").SetGlobalText("EPIC_PASS_COLLECT_ALL_HINT", ReadPrice());
    balloon.SetBool(true);
    co_await Seconds(DISPLAY_TIME);
    balloon.SetBool(false);
}

Routine SeasonPassPage::Claim(int level, bool isPaid) {
    const InputCover cover;  // until its rewards are told
    const auto rewards = co_await GetPass().Claim(level, isPaid);
    // Nothing was granted, so the track is loaded again to show how things stand.
    if (!rewards) co_return co_await Load();
    const Ref track = Find("Pass Scroll Area").Get<RecyclingList>();
    track->Redraw();
    // The step may be scrolled out of view and have no row; then there is nothing to celebrate on.
    // Level 1 is row 0.
    if (SceneObject* const step = track->GetRow(level - 1)) step->Get<SeasonPassStep>()->Celebrate(isPaid);
    // Leaves the step a moment to celebrate before the popup covers it.
    co_await Seconds(0.5f);
    co_await ShowRewards(*rewards);
}

Routine SeasonPassPage::ClaimAll() {
    if (!ReadValue<bool>(GetPass().getBoard(), "collectAllEnabled")) {
        // Copied before the question, as a Refresh while it is open may put another season in its
        // place.
        const EventRef offered = season;
        if (co_await Confirm(GetGlobalText("EPIC_PASS_COLLECT_ALL_BALLOON"))) co_await Buy(offered);
        co_return;
    }
    if (const auto rewards = co_await GetPass().ClaimAll()) co_await ShowRewards(*rewards);
    else co_await Load();
}

// The buttons are redrawn before the popup opens, so the page behind it already shows the claim.
// The routine lasts until the popup is answered and any purchase that follows is over, which also
// holds the cover of Claim or ShowGain until then.
Routine SeasonPassPage::ShowRewards(SeasonPassRewards rewards, bool isLevelUp) {
    ShowButtons();
    if (!isLevelUp) Find("Pass Scroll Area").Get<RecyclingList>()->Redraw();  // else it has just been filled
    const EventRef offered = season;
    const Ref popup =
        OpenPopup("Popup Vivo Dizu Always Rewards Scene", {{"metaGameType", game}, {"isLevelUp", isLevelUp}});
    // The popup reads these lists in its SetUp, so they must be on its board by then. A popup that
    // did not open is skipped.
    if (popup) rewards.CopyTo(Blackboard::Of(*popup));
    const Value answer = co_await PopupView::AnswerOf(popup);
    if (IsVipLoungeEnabled()) EventSender::SendGlobalMetaEvent({"CheckVipLoungeOpen", 0, Ref(sceneObject)});
    // Just the unlock button answers true; closing the popup in another way buys nothing.
    if (answer == Value(true)) co_await Buy(offered);
}

Routine SeasonPassPage::TakeFreePoints() {
    // Reported before the video, because watching it changes what GetFreePoints returns.
    BiEventUtils::SendSeasonPassFreePoint(GetPass().GetEvent(),
                                          GetFreePoints() == FreePoints::ForVideo ? "video" : "free");
    // Points that are due skip the video and go straight to the claim. Otherwise the video must be
    // watched and then reported before the claim; leaving it early ends the routine with nothing
    // changed here, and a failed report loads the pass again.
    if (GetFreePoints() == FreePoints::ForVideo) {
        AdsUtils::Offer video = VIDEO;
        video.rewardAmount = static_cast<int>(ReadPass("adsFreePoint"));
        video.contextId = GetContextId();
        if (!co_await AdsUtils::ShowPreferredAdsCoroutine(this, video)) co_return;
        if (!co_await GetPass().ReportVideo()) co_return co_await Load();
    }
    if (co_await GetPass().ClaimFreePoints()) co_await ShowGain();
    else co_await Load();
}

Routine SeasonPassPage::SoundArrivals() {
    // One sound for each point, at the gap with which they set off: with the defaults, at 0, 0.1,
    // 0.2, 0.3 and 0.4 seconds after the first arrival.
    for (int i = 0; i < flyEffectCount; ++i) {
        GSManager::Play("VivoDizuAlways_GetPointScene");
        co_await Seconds(flyEffectGapDelay);
    }
}

// The points fly to the next gift, and the gauge runs on from where it was.
Routine SeasonPassPage::ShowGain() {
    // Optional, because a gain within the same level leaves the page usable. Once made, it lasts
    // to the end of the routine, the level popup included.
    std::optional<InputCover> cover;
    if (const SeasonPassInfo reached = GetPass().GetInfo(); reached.now.number > reached.before.number)
        cover.emplace();  // until that level is told
    ShowFreePoints();
    GSManager::Play("VivoDizuAlways_FlyPointScene");
    FlyPoints(*this, Find("Button Free Point").GetObject()->WorldPosition(),
              Find("Point Gift/Emoji").GetObject()->WorldPosition(),
              {.count = flyEffectCount, .seconds = effectMovementTime, .gap = flyEffectGapDelay});
    co_await Seconds(effectMovementTime);
    // Not awaited, so the sounds play while the gauge is already moving.
    SoundArrivals();
    // A copy, which still holds the earlier level after the backup below; the last line of this
    // routine depends on that.
    const SeasonPassInfo pass = GetPass().GetInfo();
    const float from = pass.GetFill(pass.before);
    // The way is counted in levels from the starting fill, and each whole one passed raises the
    // level. From level 3 at 0.5, a way of 0.75 makes 1.25: level 4 with a fill of 0.25.
    const auto show = [this, from, level = pass.before.number](float way) {
        const float levels = std::floor(from + way);
        ShowFill(from + way - levels, level + static_cast<int>(levels));
    };
    co_await MetaContextElementUtils::IncreaseProgressEffect({.fromDelta = from,
                                                              .toDelta = pass.GetFill(pass.now),
                                                              .overflow = pass.CountFills(),
                                                              .increaseEffectTime = increaseEffectTime},
                                                             Act<float>(show));
    // Comes after the gauge has run, since the run needs the earlier state, and before the page is
    // drawn anew.
    SeasonPassUtils::BackUpInfo(GetPass().getBoard());
    Refresh();
    // A new level has no claimed rewards to list, so the popup gets none and tells the level
    // alone.
    if (pass.now.number > pass.before.number) co_await ShowRewards({}, true);
}

// The pass of the season in which it was offered: the server refuses it once that is over.
Routine SeasonPassPage::Buy(EventRef offered) {
    ReportClick("SEASON_PASS_UPGRADE");
    BiEventUtils::SendSeasonPassUpgrade(offered, GetPass().GetInfo().now, GetContextId());
    const auto product = ReadValue<Ref<Blackboard>>(GetPass().getBoard(), "vivoDizuProduct");
    // The season may have gone or the product been withdrawn since the offer was made; the page is
    // then just drawn again.
    if (!offered || !product) co_return Refresh();
    // The event id goes into one field, according to the kind of pass, and the other stays 0.
    co_await ShopUtils::Buy({.product = product,
                             .caller = sceneObject,
                             .terms = {.metaGameEventId = IsCommonMetaGame(game) ? offered->id : 0,
                                       .seasonPassEventId = IsCommonMetaGame(game) ? 0 : offered->id}});
    Refresh();
}

// Gems come first, then the question, then the season check, and only then the restart itself. An
// unpaid pass is warned of the rewards it would lose and offered the purchase instead; a paid one
// gets a plain question about the price.
Routine SeasonPassPage::Restart() {
    ReportClick("SEASON_PASS_RESET");
    BiEventUtils::SendOfSeasonPass("client_click_season_pass_reset", GetPass().GetEvent(),
                                   {{"context_id", GetContextId()}});
    const EventRef asked = season;
    if (!IsMyGemEnough(ReadPass("resetGemPrice")) && !co_await BuyGems()) co_return;
    if (!GetPass().GetInfo().isPaid) {
        const Value choice =
            co_await ShowPopup("Popup Vivo Dizu Always Reward Lost Scene",
                               {{"buyText", GetGlobalText("EPIC_PASS_REWARD_LOST_BUTTON_TEXT_1", {ReadPrice()})}});
        // Three answers are possible: none leaves everything as it is, true buys the pass in place
        // of a restart, and false goes on to restart without it.
        if (choice.IsNone()) co_return;
        SendAE("client_season_pass_upgrade_popup", {{"action_type", choice == Value(true) ? "upgrade" : "give_up"}});
        if (choice == Value(true)) co_return co_await Buy(asked);
    } else if (!co_await Confirm(GetGlobalText("EPIC_PASS_RESET_QUESTION", {ReadPass("resetGemPrice")}))) {
        co_return;
    }
    // The popups may have stayed open past the end of the season, and a restart agreed to for one
    // must not be spent on another.
    if (IdOf(GetPass().GetEvent()) != IdOf(asked)) co_return co_await Load();
    // The click, the transaction and the acquisition are all reported with this one product, so
    // that they can be matched.
    const Ref reported = ProductUtils::MakeGemProduct(
        &Board(), fmt::format("season_pass_reset|{}", IdOf(GetPass().GetEvent())), "season_pass_reset");
    BiEventUtils::ItemClick(reported, GetContextId(), false);
    const auto left = co_await GetPass().Restart();
    // Sent for a failed restart as well, with the outcome in it; the acquisition below is reported
    // for success alone.
    BiEventUtils::GemTransaction(reported, GetContextId(), left.has_value(), false);
    if (left) {
        BiEventUtils::ItemAcquired(reported, GetContextId(), false);
        // Rewards that the restart hands back are announced as sent to the inbox, and the inbox is
        // told to update. With both lists empty, the message is left out.
        if (!left->free.empty() || !left->paid.empty()) {
            EventSender::SendGlobalMetaEvent({"OnCollectCommonRewards"});
            co_await ShowMessage(GetGlobalText("EPIC_PASS_REWARD_INBOX_TITLE_TEXT"));
        }
        co_await ShowPopup("Popup Vivo Dizu Always Unlock Scene", {{"isUnlock", false}});
    }
    co_await Load();
}

// A pack that is enough for the restart, or else all that the shop has.
Task<bool> SeasonPassPage::BuyGems() {
    const Ref product = SeasonPassUtils::GetResetProduct(GetPass().getBoard());
    if (!product) {
        co_await MetaPopupUtils::OpenYieldingShopSceneCoroutine({.caller = sceneObject, .isCoinShop = false});
        // Visiting the shop does not count as having bought enough, so the restart ends here and
        // has to be pressed again.
        co_return false;
    }
    // The amount shown includes what the player's tier makes of the pack's gems, not the bare
    // figure in the product.
    const int64_t gems = TierUtils::GetTierFractionCoin(
        ReadValue<int64_t>(GetItemFromProduct(product, ClientModels::ItemType::GEM), "gem"), TierUtils::GetMeTier());
    const Value choice = co_await ShowPopup(
        "Popup Vivo Dizu Always Gem Shop Scene",
        {{"text", GetGlobalText("EPIC_PASS_GEM_SHOP_CONTENTS_TEXT", {gems})},
         {"buyText", GetGlobalText("EPIC_PASS_GEM_SHOP_BUTTON_TEXT", {ReadValue<double>(product, "price")})}});
    // The purchase is tried on a yes alone, and its success decides whether Restart goes on.
    co_return choice == Value(true) && co_await ShopUtils::Buy({.product = product, .caller = sceneObject});
}

Routine SeasonPassPage::ShowInformation() {
    ReportClick("SEASON_PASS_INFORMATION");
    co_await MetaPopupUtils::OpenCommonInformationPopupCoroutine(
        sceneObject, {.pageCount = 2,
                      .infoTemplateFormat = "Vivo Dizu Always Information Page {0:00}",
                      .infoTextFormat = "EPIC_PASS_INFORMATION_TEXT_{0}"});
}

}
