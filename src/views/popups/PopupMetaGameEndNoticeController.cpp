/*
 * Shows the final club ranking of a season: symbols for the first places, a row of name and rank
 * for each place, and an optional picture from the web behind them. SetUp reads the ranking below
 * infoName, fills symbols and rows, then notes the time, plays the sound and sends the event. The
 * background comes last, because it may hide the finished contents until its picture has loaded or
 * failed.
 */
#include "analytics/AEUtils.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/text/PlayerText.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Lists.h"
#include "state/rules/TimeUtils.h"
#include "views/PopupView.h"
#include "views/icons/MetaIconUtils.h"

namespace Korvane {

// The last ranking of the clubs in a season that is over. It shows together with its background, if that can be had.
class PopupMetaGameEndNoticeController : public PopupView {
    OBJECT(PopupMetaGameEndNoticeController)

    std::string infoName = "/clubArenaRankingPopupInfo";
    std::string cooltimePrefsKey = "CLUBARENA_NOTICE_COOLTIME";  // holds the second in which it last showed
    std::string biClientResultPopupName = "client_club_arena_result_popup";
    Ref<SceneObject> nameRow;  // the template of a rank
    int TOP_SYMBOL_COUNT = 3, RANKING_COUNT = 20;

protected:
    void SetUp() override {
        const auto ranking = Read<BlackboardList>(infoName + "/clubRanking", {});
        InitSymbols(ranking);
        InitText(ranking);
        // Written when the popup shows and not when it closes, so the time is kept even if it is
        // never closed properly.
        PlayerPrefsUtils::SetInt64(cooltimePrefsKey, TimeUtils::GetCurrentTime());
        GSManager::Play("Meta_Club_End_Notice");
        BIClientMetaGameResultPopup();
        InitBackground();
    }

private:
    static constexpr const char* SYMBOL_AREAS[] = {"1st Club Symbol Area", "2nd Club Symbol Area",
                                                   "3rd Club Symbol Area"};

    void InitSymbols(const BlackboardList& ranking) const {
        // The least of three limits: the clubs there are, the areas named above and the configured
        // count. Two clubs give two symbols, and a TOP_SYMBOL_COUNT of 5 still gives three, so
        // SYMBOL_AREAS is not read past its end.
        const auto count = std::min({std::ssize(ranking), std::ssize(SYMBOL_AREAS), ptrdiff_t{TOP_SYMBOL_COUNT}});
        for (ptrdiff_t rank = 0; rank < count; ++rank)
            MetaIconUtils::MakeClubSymbolIconObject(
                BlackboardQueryUtils::ReadValue<std::string>(ranking[rank], "clubSymbol"),
                Find("Contents").Find(SYMBOL_AREAS[rank]).GetObject());
    }

    void InitText(const BlackboardList& ranking) const {
        using namespace BlackboardQueryUtils;
        // Makes RANKING_COUNT rows however many clubs there are; a rank without a club name shows
        // "-".
        for (int rank = 0; rank < RANKING_COUNT; ++rank) {
            const Element row = Element::Of(&Clone(*nameRow, Find("Contents/Names").GetObject()));
            row.Find("Text Rank").SetNumber(rank + 1);
            row.Find("Text Name").SetText(AsLetters(ReadValue<std::string>(ItemAt(ranking, rank), "clubName", "-")));
        }
    }

    void InitBackground() {
        const auto url = Read<std::string>(infoName + "/backgroundImageUrl", "");
        if (url.empty()) return SetActive("Base Image Area", false);
        // Hidden until one of the two callbacks below shows it again. Both have to do so, or a
        // picture that fails would leave the popup empty.
        SetActive("Contents", false);
        const auto show = [this](bool hasPicture) {
            SetActive("Base Image Area", hasPicture);
            SetActive("Contents", true);
        };
        // Each callback holds its own copy of show, which is a local and gone by the time a
        // picture arrives.
        Find("Base Image Area").SetWebImage(url, Act<>([show] { show(true); }), Act<>([show] { show(false); }));
    }

    void BIClientMetaGameResultPopup() const {
        const Dictionary<std::string, Value> columns{
            {"type", "lobby"}, {"rank", {}}, {"percentile", {}}, {"reward_type", {}}, {"amount_of_reward", {}}};
        // Added only if the theme is known, unlike the columns above, which are sent even when
        // they are empty.
        if (const auto theme = BlackboardUtils::FindVariable<int>(infoName + "/themeId")) columns["theme_id"] = *theme;
        AEUtils::SendAE(biClientResultPopupName, columns);
    }
};
DESCRIBE(PopupMetaGameEndNoticeController, PopupView,
         FIELDS(infoName, cooltimePrefsKey, biClientResultPopupName, nameRow, TOP_SYMBOL_COUNT, RANKING_COUNT))

}
