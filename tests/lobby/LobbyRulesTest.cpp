/*
 * Checks the lobby's rules: how machines and buttons are arranged, which event, nudge or notice is
 * shown, and how the daily bonus adds up. The tests write state or start events, call a rule or
 * run a task, and compare the outcome. For machines there is a notation both ways: ListSlots turns
 * letters into state and Columns prints the arranged result.
 */
#include <fmt/ranges.h>

#include "TestFolders.h"
#include "device/Phone.h"
#include "lobby/bar/AdvertisedEvent.h"
#include "lobby/bar/BottomRow.h"
#include "lobby/slots/LobbyZeradModel.h"
#include "state/rules/TimeUtils.h"
#include "tasks/MetaTasksFixture.h"
#include "wire/enums/Lobby.h"
#include "wire/enums/Notice.h"

namespace Test::OfLobbyRules {

using namespace Korvane;
using namespace ClientModels;

struct LobbyRules : TestFolders, MetaTasksFixture {
    // A letter each, with the ids from 1 up: Long, short, coming soon, or ? for one without a game.
    void ListSlots(std::string_view letters) {
        // Both lists go first, so that the cases don't add up.
        for (const char* const list : {"slotList", "gameInfoList"}) BlackboardUtils::DestroyBlackboardList(&main, list);
        int gameId = 0;
        for (const char letter : letters) {
            const auto status = letter == 'c' ? SlotFlagStatusType::COMING_SOON : SlotFlagStatusType::NONE;
            Child(Append(&main, "slotList", {{"gameId", ++gameId}}), "flags",
                  {{"isLong", letter == 'L'}, {"status", status}});
            if (letter != '?') Append(&main, "gameInfoList", {{"gameId", gameId}});
        }
    }
    // A space opens each column and a star marks one of favorites. A dash is an empty cell, which
    // a column for a single machine leaves unmarked: " 1 23 4-" is a single machine, a full pair
    // and half a pair.
    static std::string Columns() {
        std::string text;
        for (const auto& column : ArrangeSlotList()) {
            text += column.itemType == LobbyZeradItemType::FavoriteDouble ? " *" : " ";
            for (const auto& cell : column.cells)
                if (cell.gameInfo) text += std::to_string(cell.gameInfo->GetValue<int>("gameId"));
                else if (column.itemType != LobbyZeradItemType::SlotSingle) text += '-';
        }
        return text;
    }
};

TEST_F(LobbyRules, ArrangesMachinesAndFavoritesInColumns) {
    const struct {
        const char* slots;
        int place;
        List<int> favorites;
        const char* columns;
    } cases[] = {
        {"LsssL", -1, {1, 2}, " 1 23 4- 5"},          {"s?s", -1, {}, " 13"},        {"Lcss", 1, {9, 2, 3}, " 1 23 4-"},
        {"Lcss", 1, {9, 2, 4, 3, 1}, " 1 *43 23 4-"}, {"LL", 7, {2, 1}, " 1 2 *21"}, {"", 0, {1, 2}, ""},
    };
    // In the fourth case favorites 9, which doesn't exist, and 2, which is coming soon, are
    // skipped, so 4 and 3 make the column at place 1. The third case is left with 3 alone and gets
    // none. Place -1 shows none either, and 7 is past the end, so the column comes last.
    for (const auto& [slots, place, favorites, columns] : cases) {
        ListSlots(slots);
        Set("/favoriteSlotUiIndex", place);
        Set("/favoriteSlotIdList", favorites);
        EXPECT_EQ(Columns(), columns) << slots;
    }
}

TEST_F(LobbyRules, GivesEachShortTileAPartner) {
    // A short machine without a partner takes a long neighbour: in LsLssL 2 is joined by 3, and in
    // Ls by 1 before it. Among short ones only, the odd one keeps its gap.
    for (const auto& [slots, columns] :
         {std::pair{"LsLssL", " 1 23 45 6"}, {"Ls", " 12"}, {"sss", " 12 3-"}, {"s", " 1-"}}) {
        ListSlots(slots);
        board.SetValue("slots", Get<BlackboardList>("/slotList"));
        Run("SetSlotList", R"("targetList": {"$": "slots"})");
        EXPECT_EQ(Columns(), columns) << slots;
    }
    EXPECT_EQ(Run("SetSlotList"), "failed");
}

TEST_F(LobbyRules, FillsThePlacesOfFeaturesThatAreNotOn) {
    using enum BottomIconType;
    const std::pair<std::vector<BottomIconType>, const char*> cases[] = {
        {{HOG, GOLD_TOWER, VIP_LOUNGE, VIP_DEAL}, "Gem Shop, Coin Shop, Shop Deal, +Empty"},
        {{HOG, GEM_SHOP, CHAT}, "Gem Shop, Chat, +Coin Shop"},
        {{CARD_ALBUM, CHAT, CHAT, CHAT, CHAT, CHAT, CHAT, INBOX, FRIENDS},
         "Chat, Chat, Chat, Chat, Chat, Chat, Inbox, +Friend, +Gem Shop"},
        {{EVENT_COLLECTION, EVENT_CHALLENGE}, "Challenge Anchor, Lobby Bottom Button Event Offers Scene"},
        {{CHALLENGE, EVENT_CHALLENGE}, "Challenge Anchor, Challenge Event Anchor"},
    };
    // Features that aren't on make room for shop buttons that the list doesn't have yet: beside
    // GEM_SHOP the place of HOG brings Coin Shop. Of the nine in the third case, seven stay in the
    // row and two go to the extension.
    for (const auto& [types, expected] : cases) {
        std::vector<std::string> names;
        for (auto [type, asset, isInExtension] : ArrangeBottomButtons(types)) {
            if (asset.starts_with("Button Lobby ")) asset.remove_prefix(13);
            names.push_back((isInExtension ? "+" : "") + std::string(asset));
        }
        EXPECT_EQ(fmt::format("{}", fmt::join(names, ", ")), expected);
    }
}

TEST_F(LobbyRules, AdvertisesTheBestEventOfAShop) {
    using enum EventInfoType;
    const auto best = [](ShopType shop) {
        const EventRef event = GetBuyButtonPriorityPassiveEvent(shop);
        return event ? event->type : UNKNOWN;
    };
    StartEvent(CREDIT_MULTIPLIER_WHEEL);
    EXPECT_EQ(best(ShopType::GEM), UNKNOWN);
    StartEvent(GEM_SHOP_EVENT_MULTIPLY);
    StartEvent(COIN_SHOP_EVENT_MULTIPLY);
    EXPECT_EQ(best(ShopType::UNKNOWN), COIN_SHOP_EVENT_MULTIPLY);
    // A hidden badge takes the event out of the choice, so the next in rank follows: the gem event
    // for both shops, the wheel for coins alone.
    PassiveEventManager::GetActiveEventInfo(COIN_SHOP_EVENT_MULTIPLY)->hideBadge = true;
    EXPECT_EQ(best(ShopType::UNKNOWN), GEM_SHOP_EVENT_MULTIPLY);
    EXPECT_EQ(best(ShopType::COIN), CREDIT_MULTIPLIER_WHEEL);
}

TEST_F(LobbyRules, NudgesEverMoreSeldom) {
    // In an optional, so that the phone can be taken away before the test ends.
    std::optional<Phone> phone(std::in_place);
    Set("/me/loginCount", 6);
    Set("/me/level", 12);
    std::vector<int> days;
    for (int day = 0; day < 75; ++day) {
        const HeldClock later(now + day * TimeUtils::ONE_DAY_MS);
        if (Run("InitLobbyNudge", "", {"onShowNudgePopupName"}) == "Popup Facebook Connect Scene") days.push_back(day);
    }
    // The gaps are 3, 7, 30 and then 30 days again.
    EXPECT_EQ(days, (std::vector{0, 3, 10, 40, 70}));

    Set("/ssoAccountInfo/facebookId", std::string("4"));
    EXPECT_EQ(Run("InitLobbyNudge", "", {"onShowNudgePopupName"}), "");
    // At level 12 nothing is left once Facebook is linked; 15 is enough for the e-mail nudge.
    Set("/me/level", 15);
    EXPECT_EQ(Run("InitLobbyNudge", "", {"onShowNudgePopupName"}), "Popup Email Connect Scene");

    // Without a phone Facebook isn't offered, though its id is empty again. Thirty days on, the
    // e-mail nudge is due once more.
    phone.reset();
    Set("/ssoAccountInfo/facebookId", std::string());
    const HeldClock later(now + 30 * TimeUtils::ONE_DAY_MS);
    EXPECT_EQ(Run("InitLobbyNudge", "", {"onShowNudgePopupName"}), "Popup Email Connect Scene");
}

TEST_F(LobbyRules, ListsANoticeUntilItIsWornOut) {
    for (const int limit : {2, 0})
        Child(Append(&main, "noticeList", {{"id", limit}, {"type", NoticeTypes::INBOX}}), "constraints",
              {{"maxExposureCount", limit}});
    // Each round counts one exposure for every notice listed. After two, the one with the limit of
    // 2 is gone, while 0 means no limit.
    for (const size_t expected : {2, 2, 1, 1}) {
        Run("GetNoticeListFromType", R"("noticeType": "INBOX")", {"saveAs"});
        const auto notices = board.GetValue<BlackboardList>("saveAs");
        EXPECT_EQ(notices.size(), expected);
        for (const auto& notice : notices) {
            board.SetValue("notice", notice);
            Run("AddNoticeExposureCount", R"("noticeInfo": {"$": "notice"})");
        }
    }
}

TEST_F(LobbyRules, AddsUpTheDailyBonusWithoutTheTierForAJackpot) {
    Set("/values/tier/TIER_MULTIPLIER_NUMERATOR_TABLE", List<int64_t>{150});
    Set("/dailyBonusResult/wheelBonus/baseCredit", int64_t{1000});
    Set("/dailyBonusResult/extraBonus/consecutiveCredit", int64_t{20});
    Set("/dailyBonusResult/extraBonus/friendBonusCredit", int64_t{3});
    board.SetValue("event", int64_t{200});
    // The event doubles 1000 to 2000, the tier's 150 makes 3000 of it, and the extras 20 and 3
    // give 3023. A jackpot skips the tier, so 2000 ends as 2023.
    for (const auto& [isJackpot, expected] : {std::pair{false, "2000 3000 3023"}, {true, "2000 2000 2023"}}) {
        board.SetValue("jackpot", isJackpot);
        EXPECT_EQ(Run("GetDailyBonusResultInfo", R"("eventMultiplierNumerator": "event", "isJackpot": "jackpot")",
                      {"baseCredit", "wheelBonusTotalCredit", "totalEarnCredit"}),
                  expected);
    }
    // Multiplied once: the second run must not make 4000 of it.
    EXPECT_EQ(Get<int64_t>("/dailyBonusResult/wheelBonus/baseCredit"), 2000);
}

}
