/*
 * Fills a cell that shows a reward: its image, its badge and its text. CommonRewardResultSetter
 * chooses the image by the reward's type and the scene it is checked in, leaves the reward on the
 * image's blackboard, and has CellFiller dress the image and return the text.
 * ImageCommonRewardController later reads that blackboard to restore what the animators have lost.
 * Images and badges are looked up by name before they are made, so a cell can be filled again.
 */
#include "views/rewards/RewardCell.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/CollectingGameAssets.h"
#include "state/rewards/RewardAmounts.h"
#include "state/rewards/RewardKinds.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/shop/BonusPrices.h"
#include "state/text/TextDecoUtils.h"
#include "views/MetaContextElementUtils.h"
#include "views/View.h"
#include "views/icons/ProfilePicture.h"

namespace Korvane::MetaCommonRewardUtils {

using ClientModels::RewardType;
using MetaStringDefine::LOBBY_BUNDLE_NAME;
using StringTableUtils::GetGlobalText;

namespace {

// Shared by the code that makes the profiles and the code that restores their looks, so both go
// through the same areas.
constexpr int MOST_PROFILES = 5;

// The name of an enumeration's value that the reward holds, as it stands or as "Grand Jackpot".
std::string NameAt(const ShownReward& shown, std::string_view key) { return shown.Get<Value>(key).Text(); }
std::string WordsAt(const ShownReward& shown, std::string_view key) {
    return TextDecoUtils::EnumTypeToText(shown.Get<Value>(key), TextDecoUtils::TextFormat::PASCAL_CASE, " ");
}

// A reward without a numerator is read as 100.
double MultiplierOf(const ShownReward& shown) {
    return NumberUtils::GetMultiplierFromNumerator(shown.Get("multiplierNumerator", 100));
}

// Looks for a child of that name first, the asset's name if no other is given, so a second filling
// reuses it instead of adding a copy. An empty area gives an empty element.
Element MakeBelow(Element area, const std::string& assetName, const std::string& objectName = {}) {
    if (const Element there = area.Optional(objectName.empty() ? assetName : objectName)) return there;
    if (!area) return {};
    return Element::Of(MetaObjectUtils::MakePrefab(LOBBY_BUNDLE_NAME(), assetName, area.GetObject(), {}, objectName));
}

// For the looks that not every image has.
void Animate(Element element, const char* parameter, int value) {
    // An empty element, a missing animator or an unknown parameter is passed over, so callers can
    // hand in the result of Optional unchecked.
    auto* const animator = element ? element.GetObject()->Get<Animator>() : nullptr;
    if (animator && animator->HasParameter(parameter)) animator->SetInt(parameter, value);
}

// Shows a count from the least on, and says "99+" above the most.
void ShowCount(Element badge, int64_t count, int64_t least, int64_t most) {
    badge.SetActive(count >= least);
    // Every count above the most gives the animator the same value: with a most of 99, a count of
    // 250 sets 100 and the text "99+".
    Animate(badge, "value", static_cast<int>(std::min(count, most + 1)));
    badge.Find("Text").SetText(count > most ? fmt::format("{}+", most) : std::to_string(count));
}

// Fills the image of one cell, and knows its text.
class CellFiller {
public:
    // Keeps references to the cell and the reward, so it must not outlive the call that makes it.
    CellFiller(const RewardCell& cell, const ShownReward& shown, Element image)
        : cell(cell), shown(shown), image(image), amount(GetRewardAmount(shown)) {}

    // Returns the cell's text and dresses the image on the way. Cases that break share the kind's
    // own text at the end; the others return theirs. Although const, it changes the scene, and for
    // GAME_SPIN the reward too.
    std::string Fill() const {
        using enum RewardType;
        const RewardKind& kind = RewardKind::Of(shown.GetType());
        switch (kind.type) {
        case CREDIT_WITH_MULTIPLIER:
            MakeBelow(image.Optional("Badge Area"), "Badge Event")
                .Find("Text")
                .SetGlobalText("TEXT_MULTIPLIER", MultiplierOf(shown));
            break;
        case SOCIAL_CREDIT: ShowMembers("friendList"); break;
        case CLUB_CREDIT: ShowMembers("clubMemberProfileList"); break;
        // The count comes from the cell's extra data here, not from the reward.
        case RANDOM: Badge(ShownReward{cell.extraDataBB}.Get("count"), 2); break;
        case HIDDEN_UNIVERSE_FINDER: Badge(amount, 2, 999); break;
        case HOG_DEAL:
        case BOSS_RAIDERS_DEAL:
        case WILD_PUZZLE: Badge(amount); break;

        case GAME_SPIN: return Spins(KeepTotalBet(GetSpinBet()));
        case SPIN_DEAL: return Spins(Bet("baseBet", true));
        case SPIN_DEAL_LEGACY: return Spins(Bet("baseBet", shown.Get<bool>("applyLevelMultiplier")));
        // Here the total is a plain product, without CalculateBet: 10 tickets at 200 give 2000.
        case GAME_PLAY: return Spins(shown.Get("betPerTicket") * shown.Get("ticketCount"));
        case GAME_DEAL:
            SetCommonRewardSlotImage(shown, image);
            return Lines("GAME_DEAL", "", {amount, shown.Get("betPerHand"), shown.Get("handCount")});
        case TICKETED_BONUS_TICKET:
            // Outside the inbox such a ticket has its thumbnail and no text. In the inbox it goes
            // on to the next case and is shown like a ticket for a boost.
            if (!shown.isInbox) return SetCommonRewardSlotImage(shown, image), "";
            [[fallthrough]];
        case TICKETED_BONUS_TICKET_FOR_BOOST: return CommonRewardResultTicketedBonusTicketSetter(shown, image);

        case DAILY_BOOST: return DailyBoost();
        case TIER_UPGRADE: return TierUpgrade();
        case EXP_MULTIPLY:
        case EXP_MULTIPLY_EXTENDABLE: return ExpBoost();
        case LP_BOOST: return LpBoost();
        case SCRATCHER:
        case SCRATCHER_FOR_INBOX: return Scratcher(kind.type == SCRATCHER_FOR_INBOX);
        case COLLECTING_GAME_PACK: return Chest();
        case HIDDEN_UNIVERSE_BOOSTER:
            Badge(amount, 2);
            return GetGlobalText("HIDDEN_OBJECTS_POPUP_BONUS_REWARD_" + NameAt(shown, "boosterType") + "_TEXT",
                                 {amount});
        case DEPOT:
            Badge(amount);
            return GetGlobalText("DOROD_OVUZUZ_COMMON_REWARD_" + NameAt(shown, "depotType"), {amount});
        case MERGE_CARD_ALBUM_NORMAL_CARD_PACK:
        case MERGE_CARD_ALBUM_SELECT_CARD_PACK:
        case MERGE_CARD_ALBUM_NORMAL_CARD_PACK_FOR_INBOX:
        case MERGE_CARD_ALBUM_SELECT_CARD_PACK_FOR_INBOX:
            Badge(amount);
            return GetGlobalText("MERGE_CARD_COMMON_REWARD_CARD_PACK", {amount, WordsAt(shown, "cardPackType")});
        default: break;
        }
        // A kind without a cell text leaves the cell's text empty.
        return kind.texts.cell ? GetGlobalText(kind.texts.cell, {amount}) : "";
    }

private:
    void Badge(int64_t count, int64_t least = 1, int64_t most = 99) const {
        const Element area = image.Optional("Badge Area");
        // Below the least no badge is made, but one left from an earlier filling is still fetched,
        // so that ShowCount hides it.
        ShowCount(count >= least ? MakeBelow(area, "Badge") : area.Optional("Badge"), count, least, most);
    }
    // A text that has another form for cells of several lines.
    std::string Lines(std::string_view what, std::string_view which, std::initializer_list<Value> arguments) const {
        // Joins the key from its parts: "DAILY_BOOST" and "_GEM" in a multiline cell give
        // "POPUP_COMMON_REWARD_RESULT_DAILY_BOOST_LINE_GEM_TEXT". Every combination in use needs
        // an entry with and without "_LINE".
        return GetGlobalText(
            fmt::format("POPUP_COMMON_REWARD_RESULT_{}{}{}_TEXT", what, cell.isMultiline ? "_LINE" : "", which),
            arguments);
    }
    std::string Several(const std::string& name) const {
        // The name "Chest" stays as it is for one and becomes "3 Chests" for three.
        return amount < 2 ? name : fmt::format("{} {}s", amount, name);
    }

    // The caller decides whether the level counts; the tier follows the reward's own flag.
    int64_t Bet(std::string_view key, bool byLevel) const {
        return IAMUtils::CalculateBet(shown.Get(key), shown.Get<int>("gameId"),
                                      {"spinDeal", byLevel, shown.Get<bool>("applyTierMultiplier")});
    }
    // What was given has been multiplied already.
    int64_t GetSpinBet() const {
        // The presence of "addedSpinCount", whatever its value, marks a reward that was given. Its
        // bet is taken as it stands, while one still to come goes through Bet.
        return shown.reward->GetVariable("addedSpinCount") ? shown.Get("bet")
                                                           : Bet("bet", shown.Get<bool>("applyLevelMultiplier"));
    }
    int64_t KeepTotalBet(int64_t bet) const {
        // Written to the reward itself and not to the cell, so whoever reads the same blackboard
        // afterwards finds the total there.
        shown.reward->SetValue("totalBet", bet);
        return bet;
    }
    std::string Spins(int64_t bet) const {
        SetCommonRewardSlotImage(shown, image);
        return Lines("GAME_SPIN", "", {amount, bet});
    }

    void ShowMembers(std::string_view listKey) const {
        const auto members = shown.Get<BlackboardList>(listKey);
        // The general picture stands in when there are no members to show.
        image.Optional("Image Friends").SetActive(members.empty());
        // Members count from 0 and areas from 1, so the first member goes to "Profile Area 1".
        // Those after the fifth are not shown.
        for (int i = 0; i < std::min<int>(MOST_PROFILES, std::ssize(members)); ++i) {
            const Element area = image.Optional(fmt::format("Profile Area {}", i + 1));
            // The object's name matters: ImageCommonRewardController finds it again as "Profile
            // Area 1/Profile" and so on.
            const auto picture = MakeBelow(area, "Profile Picture Small", "Profile").Get<ProfilePicture>();
            if (picture) picture->Show(members[i]);
        }
    }

    std::string DailyBoost() const {
        // Coins are raised by the tier and then by the level, gems by the tier alone.
        const int64_t baseCoins = shown.Get("baseCreditPerDay"), baseGems = shown.Get("baseGemPerDay");
        const int64_t coins = LevelUtils::GetLevelMultiplierDailyBoostCoinNumeratorValue(
            TierUtils::GetTierFractionCoin(baseCoins, TierUtils::GetMeTier()), shown.GetDescription(), "dailyBoost");
        const int64_t gems = TierUtils::GetTierFractionCoin(baseGems, TierUtils::GetMeTier());
        // The base values choose among three texts: coins alone, both, or gems alone. With 0 coins
        // and 5 gems it is "_GEM". The amount is the last argument in each of them, so the
        // positions before it differ.
        if (baseGems < 1) return Lines("DAILY_BOOST", "", {coins, amount});
        return baseCoins > 0 ? Lines("DAILY_BOOST", "_COIN_GEM", {coins, gems, amount})
                             : Lines("DAILY_BOOST", "_GEM", {gems, amount});
    }

    std::string TierUpgrade() const {
        // Does not go below the player's own tier. For a player at tier 3, a reward of 5 shows 5
        // and sets the image; for one at tier 6 the text says 6 and the image stays as it is.
        const int tier = std::max(TierUtils::GetMeTier(), static_cast<int>(amount));
        if (tier > TierUtils::GetMeTier()) Animate(image, "Tier", TierUtils::GetTierGroup(tier));
        return Lines("TIER_UPGRADE", "", {tier});
    }

    std::string ExpBoost() const {
        // Three ways by scene: the pass has no text, the default scene puts the multiplier in the
        // text, and elsewhere the multiplier goes on the image and the text holds the amount.
        if (shown.checkScene == RewardCheckScene::EPIC_PASS_V2) return "";
        if (shown.checkScene == RewardCheckScene::DEFAULT)
            return GetGlobalText("POPUP_COMMON_REWARD_RESULT_EXP_BOOSTER_TEXT", {MultiplierOf(shown)});
        image.Find("Text Exp Multi").SetGlobalText("LEVEL_UP_DASH_MAIN_SCENE_BOOSTER_MULTIPLY", MultiplierOf(shown));
        return GetGlobalText("LEVEL_UP_DASH_COMMON_REWARD_BOOSTER_TIME_TEXT", {amount});
    }

    std::string LpBoost() const {
        const std::string time = TextDecoUtils::MinuteToTimeText(
            shown.Get("minutes"), GetGlobalText("LP_BOOST_COMMON_REWARD_TIME_SEPARATOR"));
        return GetGlobalText("LP_BOOST_COMMON_REWARD_TEXT", {MultiplierOf(shown), time});
    }

    std::string Chest() const {
        const int packId = shown.Get<int>("packId");
        const auto* const data = image ? image.GetObject()->Get<CollectingGameChestData>() : nullptr;
        // A negative index turns into a huge one in the cast, so the check below refuses it as it
        // does one past the end. The image then keeps the sprite of its template.
        const auto chest = static_cast<size_t>(BlackboardQueryUtils::GetChestIndex(packId));
        if (data && chest < data->chestAssets->assets.size())
            image.Find("Image").SetSprite(data->chestAssets->assets[chest]);
        Badge(amount, 2);
        return Several(BlackboardQueryUtils::GetChestNameForReward(packId));
    }

    std::string Scratcher(bool isForInbox) const {
        const auto ownName = shown.Get<std::string>("rewardName");
        // The reward's own name goes before the one that belongs to its scratcherName.
        const std::string name =
            ownName.empty()
                ? BlackboardQueryUtils::GetScratcherName(shown.Get<ClientModels::ScratcherName>("scratcherName"))
                : ownName;
        // Both scenes return before the picture is touched, so nothing is loaded and no prize or
        // badge is set for them.
        if (shown.checkScene == RewardCheckScene::LEVEL_UP_DASH)
            return name + " " + GetGlobalText("TEXT_NUMERABLE", {amount});
        if (shown.checkScene == RewardCheckScene::EPIC_PASS_V2) return "";
        if (isForInbox && !shown.isInbox) return Several(name);  // they wait there, each with its picture

        const Element picture = image.Find("Image");
        // The picture arrives after this method has returned, so the callback holds its own copy
        // of the element.
        picture.SetWebImage(shown.Get<std::string>("rewardImageUrl"), [picture] { Animate(picture, "Active", 1); });
        int64_t prize = shown.Get("version") == 0 ? 0 : shown.Get("maxWinCredit");
        // Counts by level unless the reward says otherwise, as a missing flag reads as true.
        if (shown.Get<bool>("applyLevelMultiplier", true))
            prize = LevelUtils::GetLevelMultiplierNumeratorValue(prize, "scratcher");
        prize = NumberUtils::GetMultiplierNumeratorValue(prize, shown.Get("scratcherMultiplierNumerator", 100));
        // The tier's share comes from two places: a numerator stored in the reward for SCRATCHER,
        // the player's present tier for the inbox kind, and there only if its flag is set.
        if (!isForInbox) prize = NumberUtils::GetMultiplierNumeratorValue(prize, shown.Get("tierMultiplierNumerator"));
        else if (shown.Get<bool>("applyTierMultiplier"))
            prize = TierUtils::GetTierFractionCoin(prize, TierUtils::GetMeTier());
        // Without a prize the whole area is hidden, so the text set below it does not show.
        picture.Find("Top Prize Area").SetActive(prize != 0);
        picture.Find("Top Prize Area/Text").SetGlobalText("COLLECTING_GAME_SIMPLE_IMAGE_PRIZE_TEXT", prize);
        if (isForInbox) Badge(amount);
        return Several(name);
    }

    // These two are borrowed from the caller, while the image is an element of its own.
    const RewardCell& cell;
    const ShownReward& shown;
    const Element image;
    const int64_t amount;
};

}

void CommonRewardResultSetter(const RewardCell& cell, const ShownReward& shown) {
    const std::string assetName = GetRewardImageAssetName(shown);
    // Without an asset name the image stays empty and the cell has its text alone.
    const Element image = assetName.empty() ? Element() : MakeBelow(cell.imageArea, assetName);
    // ImageCommonRewardController reads both values under these names when the image is shown
    // again, and does nothing without "rewardInfo".
    MetaContextElementUtils::SetBlackboardValue(image, "rewardInfo", Ref(shown.reward));
    MetaContextElementUtils::SetBlackboardValue(image, "rewardType", shown.GetType());
    cell.text.SetText(CellFiller(cell, shown, image).Fill());
}

// An empty name means that the reward has no image in this scene. That is normal for some, and
// logged for a kind without a look.
std::string GetRewardImageAssetName(const ShownReward& shown) {
    const RewardKind& kind = RewardKind::Of(shown.GetType());
    if (!kind.look.image) {
        Log::Warning("MetaCommonReward.GetRewardImageAssetName failure. {0} is undefined type.",
                     Value(kind.type).Text());
        return {};
    }
    // The season pass has none for these, and the dash its own.
    static constexpr std::pair<std::string_view, const char*> OF_DASH[] = {
        {"Slot Thumbnail Area", "Image Level Up Dash Reward Ticketed Bonus"},
        {"Exp Boost", "Image Common Reward Level Up Exp Boost"},
        {"Web Image", "LM Shop Reward Scratcher"},
        {"Scratcher", "LM Shop Reward Scratcher"}};
    // Applies outside the default scene alone. "Exp Boost" becomes "Image Common Reward Level Up
    // Exp Boost" in the dash and no image in any other such scene; in the default scene it falls
    // through to the general name.
    for (const auto& [image, ofDash] : OF_DASH)
        if (image == kind.look.image && shown.checkScene != RewardCheckScene::DEFAULT)
            return shown.checkScene == RewardCheckScene::LEVEL_UP_DASH ? ofDash : "";

    const std::string name = std::string("Image Common Reward ") + kind.look.image;
    // A depot's type is added as the enumeration spells it, the types below as separate words.
    if (kind.type == RewardType::DEPOT) return name + NameAt(shown, "depotType");
    // A boosterType of 0 or less has no image.
    if (kind.type == RewardType::HIDDEN_UNIVERSE_BOOSTER)
        return shown.Get<int>("boosterType") > 0 ? name + WordsAt(shown, "boosterType") : "";
    // The space at the end of a look such as "Card Pack " is what asks for the card pack's type;
    // without it the name would be used as it is.
    return name.ends_with("Card Pack ") ? name + WordsAt(shown, "cardPackType") : name;
}

SceneObject* SetCommonRewardSlotImage(const ShownReward& shown, Element image) {
    const char* const kind = RewardKind::Of(shown.GetType()).look.image;
    // Callers use it for any reward with spins, so a kind whose look is not a slot thumbnail is
    // passed over here and gives null.
    if (!image || !kind || std::string_view(kind) != "Slot Thumbnail Area") return nullptr;
    SceneObject* const area = image.Find("Slot Thumbnail Area").GetObject();
    if (!area) return nullptr;
    // An image that is reused still has the thumbnail from its last filling, and a second one
    // would be added beside it.
    for (const auto& earlier : area->GetChildren()) Destroy(*earlier);
    return MetaIconUtils::MakeSlotThumbnailIconObject(shown.Get<int>("gameId"), area);
}

std::string CommonRewardResultTicketedBonusTicketSetter(const ShownReward& shown, Element image) {
    using enum ClientModels::BonusTag;
    SetCommonRewardSlotImage(shown, image);
    const auto tag = shown.Get<ClientModels::BonusTag>("tag", UNKNOWN);
    // The thumbnail is set by now, so a ticket with another tag, or with none, still has its
    // picture and lacks only the text.
    if (tag != BUY_A_BONUS && tag != SUPER_BONUS && tag != INSTANT_BONUS) return "";
    // Only the dash has an icon for the tag, named in words: BUY_A_BONUS gives "Icon Buy A Bonus".
    if (shown.checkScene == RewardCheckScene::LEVEL_UP_DASH)
        MakeBelow(image.Find("Ticketed Bonus Area"), "Icon " + WordsAt(shown, "tag"));
    // The multipliers of the description go into the base bet here. CalculateBet gets false for
    // both flags, so that they do not count twice.
    const int64_t baseBet =
        MultiplierUtils::GetRewardMultiplierValue(shown.Get("baseBet"), shown.GetDescription(), {"ticketedBonus"});
    const int64_t bet = IAMUtils::CalculateBet(baseBet, shown.Get<int>("gameId"), {"ticketedBonus", false, false});
    return GetGlobalText("POPUP_COMMON_REWARD_RESULT_TICKETED_BONUS_TICKET_" + NameAt(shown, "tag") + "_TEXT", {bet});
}

}

namespace Korvane {

// Makes the image alone. It leaves no "rewardInfo" on it, which whoever wants its looks restored
// has to set.
SceneObject* MetaIconUtils::MakeCommonRewardImageObject(const ShownReward& shown, const Place& place) {
    return MetaObjectUtils::MakePrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(),
                                       MetaCommonRewardUtils::GetRewardImageAssetName(shown), place.root,
                                       place.parentName);
}

// An animator forgets its looks while it is inactive: gives them back to the image of a reward each time that it shows.
class ImageCommonRewardController : public View {
    OBJECT(ImageCommonRewardController)

    void OnEnable() override {
        View::OnEnable();
        Finish();
    }

protected:
    void SetUp() override { Finish(); }

private:
    // Called from SetUp and on every enabling, so it has to bear repetition: it sets values again
    // and reuses a badge that is there.
    void Finish() const {
        using namespace MetaCommonRewardUtils;
        const ShownReward shown{Read<Ref<Blackboard>>("rewardInfo", nullptr), Read<bool>("isInbox", false),
                                Read<RewardType>("rewardType", RewardType::UNKNOWN),
                                Read<RewardCheckScene>("rewardCheckScene", RewardCheckScene::DEFAULT)};
        if (!shown.reward) return;
        if (shown.type == RewardType::TIER_UPGRADE)
            Animate(Root(), "Tier", TierUtils::GetTierGroup(shown.Get<int>("targetTier")));
        // The club's members are taken where the reward has no friendList, as in the two kinds
        // that CellFiller shows with profiles.
        const auto members =
            shown.Get<BlackboardList>("friendList", shown.Get<BlackboardList>("clubMemberProfileList"));
        for (int i = 0; i < std::min<int>(MOST_PROFILES, std::ssize(members)); ++i)
            Animate(Optional(fmt::format("Profile Area {}/Profile", i + 1)), "Tier",
                    TierUtils::GetTierGroup(members[i]->GetValue<int>("tier")));
        if (shown.type != RewardType::SCRATCHER && shown.type != RewardType::SCRATCHER_FOR_INBOX) return;
        // A sprite means that the picture has loaded. If it has not, the callback set in
        // CellFiller does this when it arrives.
        if (MetaContextElementUtils::GetSprite(Optional("Image"))) Animate(Optional("Image"), "Active", 1);
        const int64_t count = shown.Get("count");
        // The limit depends on the count: 50 shows "50", 500 shows "99+" and 1500 shows "999+". A
        // count of 0 makes no badge.
        if (count > 0) ShowCount(MakeBelow(Find("Badge Area"), "Badge"), count, 1, count > 999 ? 999 : 99);
    }
};
DESCRIBE(ImageCommonRewardController, View)

}
