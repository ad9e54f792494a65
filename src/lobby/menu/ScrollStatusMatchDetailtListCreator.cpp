/*
 * Builds a list once, in SetUp: two header lines, then a heading for each program with its
 * statuses, and a closing comment. Comment lines are clones of a template, while headings,
 * statuses and their benefits are taken from two pools. AddProgram walks a program's tiers and
 * gives each to AddStatus, which adds a row and a hidden one that its button unfolds.
 */
#include "core/pools/ObjectPool.h"
#include "core/pools/PooledObject.h"
#include "core/text/StringTableUtils.h"
#include "state/PlayerRecord.h"
#include "state/rules/StatusMatch.h"
#include "state/rules/TierUtils.h"
#include "views/View.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// Lists the statuses of other apps' programs, each with the tier that it is matched to and what that brings.
class ScrollStatusMatchDetailtListCreator : public View {
    OBJECT(ScrollStatusMatchDetailtListCreator)

    Ref<SceneObject> rootContent;
    Ref<SceneObject> commentCell;  // the template of a line
    Ref<ObjectPool> cellPool, benefitsPool;

protected:
    void SetUp() override {
        AddComment("STATUSMATCH_DETAIL_POPUP_CELL_HEADER_TITLE_TEXT");
        AddComment("STATUSMATCH_DETAIL_POPUP_CELL_HEADER_CONTENT_TEXT");
        // Programs are numbered from 1, as the enum is cast from this number, but their table
        // starts at 0: program 1 reads VIP_PROGRAMS[0].
        for (int program = 1; program <= StatusMatch::VIP_PROGRAM_COUNT; ++program) AddProgram(program);
        AddComment("STATUSMATCH_DETAIL_POPUP_CELL_COMMENT_TEXT");
    }

private:
    static constexpr const char* PROGRAM_TEXT = "STATUSMATCH_APPLICATION_FORM_SELECT_VIP_PROGRAM_TEXT_";
    static constexpr const char* STATUS_TEXT = "STATUSMATCH_APPLICATION_FORM_SELECT_VIP_STATUS_TEXT_";

    Element PushBack(ObjectPool& pool) const {
        SceneObject* const cell = pool.GetObject(true)->sceneObject;
        cell->SetParent(rootContent, false);
        return Element::Of(cell);
    }
    void AddComment(std::string_view key) const { Element::Of(&Clone(*commentCell, rootContent)).SetGlobalText(key); }

    void AddProgram(int number) const {
        using StringTableUtils::GetGlobalText;
        const auto heading = [](const std::string& key) { return "<style=coin>" + GetGlobalText(key) + "</style>"; };
        const Element row = PushBack(*cellPool);
        row.Find("Text Left")
            .SetText(heading(PROGRAM_TEXT + Value(ClientModels::StatusMatchVipProgram(number)).Text()));
        row.Find("Text Right").SetText(heading("STATUSMATCH_DETAIL_POPUP_CELL_VELMORA_TEXT"));
        // A heading uses the same kind of cell as a status, so the parts that belong to a status
        // have to be hidden.
        for (const char* const part : {"Stripe", "Button Benefits"}) row.Find(part).SetActive(false);

        const StatusMatch::VipProgram& program = StatusMatch::VIP_PROGRAMS[number - 1];
        // The statuses of a program must be consecutive and in the order of its tiers. With a
        // firstStatus of 4 and three tiers, the rows get the statuses 4, 5 and 6.
        for (int status = program.firstStatus; const int tier : program.tiers)
            AddStatus(status++, StatusMatch::GetGivenTier(tier));
    }

    void AddStatus(int status, int tier) const {
        // The declarators are initialised from left to right, so the row is added before its
        // benefits. Swapping them would put the benefits ahead of the status they belong to.
        const Element row = PushBack(*cellPool), benefits = PushBack(*benefitsPool);
        row.Find("Text Left")
            .SetGlobalText(STATUS_TEXT + Value(ClientModels::StatusMatchVipProgramStatus(status)).Text());
        row.Find("Text Right").SetGlobalText("TEXT_TIER_STYLE", tier);
        // Goes by the number of the status, not by its place under the heading: status 5 has a
        // stripe and status 6 has none, whichever comes first.
        row.Find("Stripe").SetActive(status % 2 == 1);
        // The lambda keeps its own copy of the element, since the local one ends with this call.
        row.Find("Button Benefits").OnClick([benefits] { benefits.SetActive(!benefits.IsActive()); });
        const double multiplier = TierUtils::GetTierMultiplier(tier);
        // The multiplier is passed twice because the text takes it as its first and its third
        // value, with the coins between.
        benefits.SetGlobalText("STATUSMATCH_DETAIL_POPUP_CELL_BENEFITS_TEXT", multiplier,
                               TierUtils::GetTimeBonusCoins(tier, BlackboardQueryUtils::GetMyLevel()), multiplier);
        benefits.SetActive(false);
    }
};
DESCRIBE(ScrollStatusMatchDetailtListCreator, View, FIELDS(rootContent, commentCell, cellPool, benefitsPool))

}
