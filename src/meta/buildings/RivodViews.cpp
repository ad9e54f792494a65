/*
 * Shows the rivod's ranking, the rewards for its places, its opening and the result of a past
 * season. The ranking board alone asks the server: UpdateRanking sends the request, and the answer
 * goes to ShowRanks or TellFailure, which both take the loading sign away. The three popups are
 * filled once in SetUp from values that are on the blackboards or come from the building helpers.
 * The rows of the board and of the rewards are laid out in the scene, so the code only fills or
 * hides them.
 */
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/PlayerText.h"
#include "meta/buildings/Buildings.h"
#include "net/KorvaneClientAPI.h"
#include "state/PlayerRecord.h"
#include "state/metagames/DreamBuilding.h"
#include "views/PopupView.h"
#include "views/Profiles.h"
#include "views/icons/ProfilePicture.h"
#include "wire/messages/Common.h"
#include "wire/messages/Lounge.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace DorodOvuzuz::Utils;
using namespace BlackboardQueryUtils;
using ClientModels::Error;

// The players around this one, by the levels of their rivods. It is asked for each time that the board is shown.
class DorodOvuzuzRivodRankingBoardController : public View {
    OBJECT(DorodOvuzuzRivodRankingBoardController)

    void OnEnable() override {
        View::OnEnable();
        // Before SetUp has run there is nothing to refresh, and SetUp sends the first request
        // itself. Without the flag, an enabling that comes ahead of SetUp would ask a second time.
        if (isSetUp) UpdateRanking();
    }

protected:
    void SetUp() override {
        isSetUp = true;
        OnEvent("OnUpdateRivodRanking", &DorodOvuzuzRivodRankingBoardController::UpdateRanking);
        UpdateRanking();
    }

private:
    using RivodRanks = ClientModels::BuildDreamRivodRankListResponse;

    void UpdateRanking() {
        // Without a rivod, or once the season has ended, no request goes out. The locked text
        // shows instead, and ShowRanks gets an empty answer that hides all rows, so that no
        // earlier ranking stays on the board.
        const bool isOpen = RivodBuilding() && !IsSeasonEnded();
        SetActive("Text Locked", !isOpen);
        // The end of the season goes first: a player who never had a rivod reads then that the
        // ranking is over, not that it is locked.
        SetGlobalText("Text Locked",
                      IsSeasonEnded() ? "DOROD_OVUZUZ_ENDED_RANKING_TEXT_1" : "DOROD_OVUZUZ_RANKING_LOCKED");
        SetActive("Loading", isOpen);
        if (isOpen)
            KorvaneClientAPI::RequestVizadDreamRivodRankingList(
                Act<const RivodRanks&>(&DorodOvuzuzRivodRankingBoardController::ShowRanks),
                Act<const KorvaneHTTPError&>(&DorodOvuzuzRivodRankingBoardController::TellFailure));
        else ShowRanks({});
    }

    void ShowRanks(const RivodRanks& ranks) {
        SetActive("Loading", false);
        const std::vector<Element> rows = Find("Cell Group").GetChildren();
        for (size_t i = 0; i < rows.size(); ++i) {
            // The scene sets how many entries can show. With 10 rows and 7 entries, rows 7 to 9
            // are hidden; with 12 entries, the last two are left out.
            rows[i].SetActive(i < ranks.rivodRankList.size());
            if (i < ranks.rivodRankList.size()) ShowRow(rows[i], ranks.rivodRankList[i]);
        }
    }

    void TellFailure(const KorvaneHTTPError& error) {
        SetActive("Loading", false);
        // This one error is passed over without a message. In either case the rows stay as the
        // last answer left them.
        if (error.errorCode != Error::RIVOD_NOT_ACTIVE_ERROR) GlobalErrorHandler::GlobalError(error);
    }

    void ShowRow(const Element& row, const ClientModels::RivodRankListItem& item) {
        const std::string userId = item.profile->userId;
        row.Find("Glow").SetActive(userId == GetMyUserId());
        constexpr const char* MEDALS[] = {"🥇", "🥈", "🥉"};
        // Ranks 1 to 3 index the medals from 0, so rank 3 takes MEDALS[2], while rank 4 is written
        // as "4". The lower bound keeps a rank of 0 from reading in front of the array.
        row.Find("Text Rank")
            .SetText(item.rank >= 1 && item.rank <= std::ssize(MEDALS) ? MEDALS[item.rank - 1]
                                                                       : std::to_string(item.rank));
        row.Find("Text User Name").SetText(AsLetters(item.profile->name));
        row.Find("Text Level").SetGlobalText("DOROD_OVUZUZ_RIVOD_LEVEL", item.level);
        // The key holds the user's id, so each player has a board of his own below this view's,
        // and a later refresh finds it again instead of adding another.
        const auto profile = Ref(BlackboardUtils::GetOrCreateBlackboard(&Board(), "profile " + userId));
        ClientAPI2Blackboard::Serialize(profile, item.profile);
        row.Find("Profile").Get<ProfilePicture>()->Show(profile);
        // The id is captured as a copy, since item is only a reference into the answer and the
        // click comes later.
        row.OnClick(Act<>([this, userId] { OpenProfile(userId, sceneObject, "metaGame"); }));
    }

    bool isSetUp = false;
};
DESCRIBE(DorodOvuzuzRivodRankingBoardController, View)

// What each place wins at the season's end, with the player's own marked.
class DorodOvuzuzRivodRankingRewardController : public PopupView {
    OBJECT(DorodOvuzuzRivodRankingRewardController)

protected:
    void SetUp() override {
        Find("Profile").Get<ProfilePicture>()->Show(Read<Ref<Blackboard>>("/me"));
        SetText("Text Name", AsLetters(Read<std::string>("/me/name")));
        // A rank of 0 means that the player has none, and the text without numbers is used.
        if (RivodRank() > 0)
            SetGlobalText("Text Current Rank", "DOROD_OVUZUZ_RIVOD_RANKING_REWARD_CURRENT_RANK", RivodRank(),
                          RivodPercentile());
        else SetGlobalText("Text Current Rank", "DOROD_OVUZUZ_RIVOD_RANKING_REWARD_CURRENT_RANK_DISABLE");
        // The rank bands must come first, because their result decides about the percentiles. A
        // player who is marked there passes 0 here, which lies in no band, so only one reward is
        // marked as his.
        const bool isRanked = ShowBands("Ranks", "rivodFinalRewardPreset/rewardByRankList", "rank", RivodRank(),
                                        "DOROD_OVUZUZ_RANK_BAND");
        ShowBands("Percentiles", "rivodFinalRewardPreset/rewardByPercentileList", "percentile",
                  isRanked ? 0 : RivodPercentile(), "DOROD_OVUZUZ_PERCENT_BAND");
    }

private:
    // Each begins behind the one before. Returns whether the place lies in one of them.
    bool ShowBands(std::string_view group, std::string_view list, const char* key, int place, std::string text) const {
        const auto bands = ReadValue<BlackboardList>(MainSceneBlackboard(), list);
        const std::vector<Element> rows = Find(group).GetChildren();
        // A band tells only its last place, and its first follows from the band before, so the
        // list has to ascend. With ends of 1, 3 and 10 the rows read 1, 2 to 3 and 4 to 10. Place
        // 3 marks the second, as 1 < 3 and 3 <= 3.
        int before = 0;
        bool isFound = false;
        for (int i = 0; i < std::ssize(rows); ++i) {
            // Rows beyond the list get no band and are hidden. Bands beyond the rows are not
            // looked at, so a place in one of them counts as not found.
            Blackboard* const band = ItemAt(bands, i, nullptr);
            rows[i].SetActive(band);
            if (!band) continue;
            const int last = ReadValue<int>(band, key);
            if (last == before + 1) rows[i].Find("Text Rank").SetGlobalText(text + "_ONE", last);
            else rows[i].Find("Text Rank").SetGlobalText(text, before + 1, last);
            rows[i].Find("Text Reward").SetGlobalText("COMMA_STYLE_GEM", ReadValue<int64_t>(band, "gem"));
            const bool isOwn = before < place && place <= last;
            rows[i].Find("Glow").SetActive(isOwn);
            isFound |= isOwn;
            before = last;
        }
        return isFound;
    }
};
DESCRIBE(DorodOvuzuzRivodRankingRewardController, PopupView)

// All other buildings are complete, and the rivod is there.
class DorodOvuzuzRivodOpenController : public PopupView {
    OBJECT(DorodOvuzuzRivodOpenController)

protected:
    void SetUp() override {
        const int index = RivodBuildingIndex();
        SetText("Text Building Name", GetBuildingName(index - 1));
        // If no building can be made, the popup still opens with its name and its button.
        if (const Ref building = DorodOvuzuzBuildingController::Make(Find("Building"), SeasonThemeId(), index, 1))
            building->Grow(1);
        OnClick("Button Collect", &DorodOvuzuzRivodOpenController::Close);
    }
};
DESCRIBE(DorodOvuzuzRivodOpenController, PopupView)

// How the last season has ended for the player, as the lobby tells it. The gems are his already.
class DorodOvuzuzRivodEndController : public PopupView {
    OBJECT(DorodOvuzuzRivodEndController)

protected:
    void SetUp() override {
        SetGlobalText("Text Ranking", "DOROD_OVUZUZ_RIVOD_END_TITLE",
                      Read<std::string>("/rivodFinalReward/seasonName"));
        SetGlobalText("Text Rank", "DOROD_OVUZUZ_RIVOD_END_RANK", Read<int>("/rivodFinalReward/rank"));
        SetGlobalText("Text Rivod Point", "DOROD_OVUZUZ_RIVOD_LEVEL", Read<int>("/rivodFinalReward/level"));
        SetGlobalText("Text Gem", "COMMA_STYLE_GEM", Read<int64_t>("/rivodFinalReward/rewardGem"));
        OnClick("Button Collect", &DorodOvuzuzRivodEndController::Close);
    }
    // SetUp has copied the values into the texts by now. Once the board is gone, the popup can't
    // be filled from it again.
    void OnClose() override { BlackboardUtils::DestroyBlackboard(MainBlackboard::Get(), "rivodFinalReward"); }
};
DESCRIBE(DorodOvuzuzRivodEndController, PopupView)

}
