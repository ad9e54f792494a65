/*
 * Draws winners' ranks in two places: as a single component of a message, and as the rows of a
 * popup list. Both routes end in UpdateCell, which uses the rank as a position in the message's
 * "rankList" and "rankingRewardList". The cell keeps the user ID from its latest update, and the
 * click handler depends on it. The popup checks the message type before it builds any rows.
 */
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "shop/iam/components/ComponentView.h"
#include "state/Lists.h"
#include "views/PopupView.h"
#include "views/Profiles.h"
#include "views/icons/ProfilePicture.h"
#include "views/list/RecyclingList.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Forward.h"

// The greatest winners that a message names, and what their ranks pay.
namespace Korvane {

using BlackboardQueryUtils::ItemAt;
using BlackboardQueryUtils::ReadValue;

// One rank. It may be beyond those that the message has.
class IAMRankingCellController : public ComponentView {
    OBJECT(IAMRankingCellController)

    void Init(const IAMUtils::ComponentViewer& viewer, Blackboard* component) override {
        UpdateCell(viewer.viewerInfo, ReadValue<int>(component, "ranking"), ReadValue<bool>(component, "useKmb"));
        // Must follow UpdateCell, which sets the ID again. An empty ID makes the click do nothing,
        // so a preview opens no profile.
        if (viewer.isPreview) userId.clear();
    }

    void UpdateCell(Blackboard* message, int ranking, bool useKmb) {
        SetRank(ranking);
        // Ranks start at 1 and list positions at 0, so rank 1 reads entry 0 of both lists.
        UpdateUserInfo(ItemAt(ReadValue<BlackboardList>(message, "rankList"), ranking - 1));
        SetGem(ItemAt(ReadValue<BlackboardList>(message, "rankingRewardList"), ranking - 1), useKmb);
    }

protected:
    void SetUp() override {
        OnClick("Cell Click Area", [this] {
            // Tested at the click and not at set-up, because the ID changes with each update of
            // the cell.
            if (!userId.empty()) OpenProfile(userId, sceneObject, "iam_ranking");
        });
    }

private:
    static constexpr int ICON_COUNT = 3;

    // Ranks 1 to 3 have icons of their own. Rank 7 hides all three and shows "7", and a rank below
    // 1 shows "-".
    void SetRank(int ranking) const {
        for (int icon = 1; icon <= ICON_COUNT; ++icon) SetActive(fmt::format("Icon Rank {}", icon), icon == ranking);
        SetActive("Base 1st", ranking == 1);
        SetActive("Text Icon Rank", ranking < 1 || ranking > ICON_COUNT);
        SetText("Text Icon Rank", ranking < 1 ? "-" : std::to_string(ranking));
    }

    void UpdateUserInfo(Blackboard* rankInfo) {
        userId = ReadValue<std::string>(rankInfo, "userId");
        Find("Profile").Get<ProfilePicture>()->Show(rankInfo);
        SetText("Text User Name", AsLetters(ReadValue<std::string>(rankInfo, "name", "-")));
        SetGlobalText("Text Coin", "TEXT_COMMA_NUMBER", ReadValue<int64_t>(rankInfo, "credit"));
    }

    void SetGem(Blackboard* reward, bool useKmb) const {
        using enum ClientModels::RankingIamRewardType;
        SetActive("Text Gem", reward != nullptr);
        const std::string amount = StringTableUtils::GetGlobalText(useKmb ? "SIMPLE_CREDIT" : "TEXT_COMMA_NUMBER",
                                                                   {ReadValue<int64_t>(reward, "amount")});
        // A reward without a type counts as gems, so only an explicit COIN gets the coin wording.
        const bool isCoins = ReadValue(reward, "type", GEM) == COIN;
        SetGlobalText("Text Gem", isCoins ? "POPUP_IAM_RANKING_COIN_TEXT" : "POPUP_IAM_RANKING_GEM_TEXT", amount);
    }

    std::string userId;
};
DESCRIBE(IAMRankingCellController, ComponentView)

// The first ranks of its "_iamInfo".
class PopupIAMRankingController : public PopupView {
    OBJECT(PopupIAMRankingController)

protected:
    void SetUp() override {
        using enum ClientModels::InAppMessageType;
        const auto message = Read<Ref<Blackboard>>("_iamInfo", nullptr);
        if (ReadValue(message, "type", UNKNOWN) != COIN_PURCHASE_POPUP_WITH_RANKING) return Close();
        // A missing count becomes 10, -5 becomes 0 and 20,000 becomes 10,000. The title and the
        // list use the same limited number.
        const int popupCount = std::clamp(ReadValue(message, "popupCount", 10), 0, MOST_RANKS);
        SetGlobalText("Title Area/Text", "POPUP_IAM_RANKING_TITLE_TEXT", popupCount);
        Find("List").Get<RecyclingList>()->SetItems<IAMRankingCellController>(
            popupCount, [message](auto& cell, int index) {
                // Row 0 looks for the component whose "ranking" is 1. That component only decides
                // the number format; the player and the reward come from the message itself. The
                // message is captured by value because rows can be filled after SetUp has
                // returned.
                Blackboard* const component = BlackboardQueryUtils::FindElement(
                    ReadValue<BlackboardList>(message, "componentList"), "ranking", index + 1);
                cell.UpdateCell(message, index + 1, ReadValue<bool>(component, "useKmb"));
            });
    }

private:
    static constexpr int MOST_RANKS = 10'000;
};
DESCRIBE(PopupIAMRankingController, PopupView)

}
