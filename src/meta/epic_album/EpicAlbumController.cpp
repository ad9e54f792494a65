/*
 * Shows the player's greatest wins as a book that is turned between a cover and one page for each
 * category that has machines. Opening it asks the server for the album, keeps the answer in the
 * main blackboard and builds the list of pages; tiles, tabs and gauge are then redrawn from the
 * state queries whenever a page is shown. The current page, -1 for the cover, decides what is
 * visible and is changed in Turn alone, midway through the animation. Collecting a reward or
 * returning from a win's details redraws what may have changed.
 */
#include "analytics/GameEvents.h"
#include "app/objects/MetaObjectUtils.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/text/StringTableUtils.h"
#include "core/text/TextsFrom.h"
#include "engine/draw/Picture.h"
#include "engine/ui/layout/Rectangle.h"
#include "events/AsyncActionUtils.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "state/games/EpicAlbum.h"
#include "state/games/Games.h"
#include "state/rules/NumberUtils.h"
#include "views/PopupView.h"
#include "views/icons/MetaIconUtils.h"
#include "views/icons/ProfilePicture.h"
#include "views/list/RecyclingList.h"
#include "views/rewards/RewardPopups.h"
#include "wire/messages/Common.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::CategoryType;
using ClientModels::Error;
using StringTableUtils::GetGlobalText;

namespace {

// Every total of stars in the album is a number of machines times this.
constexpr int STARS_PER_MACHINE = 3;

std::string GetCategoryName(CategoryType category) {
    // The categories count from 1 and their texts from 0, so category 1 reads
    // EPIC_ALBUM_CATEGORY_NAME_0.
    return GetGlobalText(fmt::format("EPIC_ALBUM_CATEGORY_NAME_{}", static_cast<int>(category) - 1));
}

}

// A machine in the album, with the player's greatest win there. A new one is covered until he has opened it.
class EpicAlbumCellController : public View {
    OBJECT(EpicAlbumCellController)

    StringTableType tableType = StringTableType::Global;

    // Called again for the same cell on each redraw, possibly with another game, so it sets every
    // part both ways and leaves nothing over from the last one.
    void Show(CategoryType category, int gameId) {
        const StringTableUtils::TextsFrom texts(tableType);
        InitProperty();
        Blackboard* const record = GetWOEInfo(category, gameId);
        // The thumbnail is rebuilt only if the game has changed; a redraw of the same page keeps
        // it.
        if (std::exchange(shownGame, gameId) != gameId) {
            if (thumbnail) thumbnail->SetActive(false);
            Destroy(thumbnail);
            thumbnail = MetaIconUtils::MakeSlotThumbnailIconObject(gameId, Find("Thumbnail Area").GetObject());
        }
        for (const char* const name : {"Text Slot Name", "Epic Win/Text Slot Name"})
            SetText(name, GetMetaGameTitle(gameId));
        const auto id = ReadValue<int>(record, "id");
        // The two exclude each other: a new win needs a record, and a lock needs that there is
        // none. A machine with a win is therefore not shown as locked, whatever the player's
        // level.
        const bool isNew = record && CheckIfNewWOE(id), isLocked = !record && IsLockedByLevel(gameId);
        SetActive("Text Slot Name", !record || isNew);  // a win takes its place, as the tile tells it too
        SetActive("New Epic", isNew);
        SetActive("Text Win", record && !isNew);
        SetNumber("Text Win", ReadValue<int64_t>(record, "winCredit"));
        // A new win is given no screenshot, which would otherwise give it away before it is
        // opened.
        ShowPlayerPicture(Find("Epic Win"), isNew ? "" : ReadValue<std::string>(record, "screenshotUrl"));
        SetActive("Slot Lock", isLocked);
        SetGlobalText("Slot Lock/Text Slot Lock", "EPIC_ALBUM_LOCKED_TEXT", GetGameMinLevelRestriction(gameId));
        Root().SetBool(!isLocked);
        // Stars count from 1 here: a starCount of 2 lights the first two and turns the third off.
        for (int star = 1; star <= STARS_PER_MACHINE; ++star)
            SetActive(fmt::format("Star On {}", star), star <= ReadValue<int>(record, "starCount"));
        MetaObjectUtils::UpdateBadge(Find("Badge Area"), isNew);
        // Being shown on the page settles the win for its category only. The tile stays covered
        // until the detail popup calls SetNewWOE for the win itself.
        if (record) SetNewWOEForCategory(id, false);
    }

private:
    // An unlocked status, even a temporary one, beats the level. With a minimum of 20, a player at
    // level 15 is locked out unless the status says otherwise, and at level 20 he is not.
    static bool IsLockedByLevel(int gameId) {
        const auto status = GetGameUnlockStatus(gameId);
        return status != ClientModels::GameUnlockStatus::TEMP_UNLOCKED &&
               status != ClientModels::GameUnlockStatus::UNLOCKED && GetMyLevel() < GetGameMinLevelRestriction(gameId);
    }

    // No game yet, so that the first Show makes a thumbnail.
    int shownGame = -1;
    Ref<SceneObject> thumbnail;
};
DESCRIBE(EpicAlbumCellController, View, FIELDS(tableType))

// A category on the cover.
class EpicAlbumCategoryCellController : public View {
    OBJECT(EpicAlbumCategoryCellController)

    StringTableType tableType = StringTableType::Global;

    void Show(CategoryType category, Picture* icon) {
        const StringTableUtils::TextsFrom texts(tableType);
        InitProperty();
        Blackboard* const album = GetEpicAlbumInfo(category);
        Find("Icon Category").SetSprite(icon);
        const auto machines = static_cast<int>(ReadValue<List<int>>(album, "categoryInfo/gameIdList").size());
        const int stars = ReadValue<int>(album, "totalStarCount"), rewards = GetEpicAlbumRewardCount(category);
        // Full stars are not enough while machines can still be added. At a limit of 10, a
        // category with 8 machines and all 24 stars is not complete; with 10 machines and 30 stars
        // it is.
        const bool isComplete = machines == GetEpicAlbumEntryLimit() && stars == machines * STARS_PER_MACHINE;
        SetText("Text Category Name", GetCategoryName(category));
        SetActive("Complete Base", isComplete);
        SetActive("Text Stars", !isComplete);
        SetGlobalText("Text Stars", "EPIC_ALBUM_CATEGORY_STAR_COUNT_TEXT", stars, machines * STARS_PER_MACHINE);
        // Waiting rewards come first: the badge then shows their number, and the sign for
        // something new appears only when there are none.
        const bool hasNew = CheckIfNewExistInCategory(category), isNew = rewards == 0 && hasNew;
        MetaObjectUtils::UpdateBadge(Find("Badge Area"), isNew, isNew ? 1 : rewards);
        // Set at the end of each Show for the cover to report on a tap. "Complete" wins even if a
        // reward still waits.
        badge = isComplete ? "Complete" : rewards > 0 || hasNew ? "New" : "Default";
    }
    const char* GetBadge() const { return badge; }  // as reports name it

private:
    const char* badge = "";
};
DESCRIBE(EpicAlbumCategoryCellController, View, FIELDS(tableType))

// The way to a category's page, beside all of them.
class EpicAlbumTabController : public View {
    OBJECT(EpicAlbumTabController)

    void Refresh(CategoryType category, Picture* icon, bool isCurrent) {
        InitProperty();
        Find("Icon Category").SetSprite(icon);
        SetText("Text Category Name", GetCategoryName(category));
        SetActive("Base On", isCurrent);
        // Unlike the cover's badge, this one tells only of new wins and not of rewards.
        MetaObjectUtils::UpdateBadge(Find("Badge Area"), CheckIfNewExistInCategory(category));
    }
};
DESCRIBE(EpicAlbumTabController, View)

// The album: a cover with its categories, and their pages, between which the player turns.
class EpicAlbumController : public PopupView {
    OBJECT(EpicAlbumController)

    static constexpr float FLIP_TIME = 0.16f;

    Ref<SceneObject> leaf;  // folds when the player turns it
    // In the order of the categories, with the icon of category 1 in the first place. GetIcon
    // relies on this.
    std::vector<Ref<Picture>> categoryIconAssets;
    StringTableType tableType = StringTableType::Global;  // of the texts on its pages

protected:
    void SetUp() override {
        SetEpicAlbumMigrationNewBadge(false);
        OnClick("Button Cover", [this] { return Turn(-1, 3); });
        OnClick("Button Close", [this] {  // from a page to the cover, and from there out
            if (page >= 0) Turn(-1, 3);
            else Close();
        });
        OnClick("Arrow Right", [this] { return OnClickRight(); });
        OnClick("Arrow Left", [this] { return OnClickLeft(); });
        OnClick("Page/Button Collect", &EpicAlbumController::Collect);
        OnClick("Button Information", [this] { ShowMessage(GetGlobalText("EPIC_ALBUM_INFORMATION")); });
        // Neither side shows until Load has the album; ShowPage then brings up the cover.
        SetActive("Cover", false);
        SetActive("Page", false);
        ShowButtons();
        Load();
    }

private:
    Routine Load() {
        const auto keep = [](const ClientModels::EpicAlbumEnterResponse& answer) {
            ClientAPI2Blackboard::ReplaceChild(MainBlackboard::Get(), "epicAlbumEnterInfo", answer);
        };
        if (!co_await Ask(KorvaneClientAPI::RequestEpicAlbumEnter, {}, {.apply = keep})) co_return Close();
        // Empty categories get no page, so a page number is a place in this list and not a
        // category. If categories 1 and 3 have machines and 2 has none, page 1 is category 3.
        for (Blackboard* const album : GetEpicAlbumInfoList())
            if (!IsEmptyAlbum(album)) categoryList.push_back(GetCategoryType(album));
        ShowPage();
    }

    // Past the last page comes the first again.
    Routine OnClickRight() {
        // Sent before the turn, so the report names the page that is being left.
        SendStep("click_arrow");
        const int last = static_cast<int>(categoryList.size()) - 1;
        // With four pages, page 1 goes to 2 by one leaf, and page 3, the last, goes back to 0 by
        // three.
        return page < last ? Turn(page + 1, 1) : Turn(0, 3);
    }
    Routine OnClickLeft() {
        SendStep("click_arrow");
        const int last = static_cast<int>(categoryList.size()) - 1;
        return page > 0 ? Turn(page - 1, 1) : Turn(last, 3);
    }

    // Turns as many leaves as there are pages between, up to three: from page 1 to 2 it is one,
    // from 1 to 6 three. The current tab does nothing, which also keeps Turn from being called
    // with no leaves.
    Routine OnClickTab(int target) {
        if (target != page) co_await Turn(target, std::min(std::abs(target - page), 3));
    }

    void SendStep(const char* type, int game = 0) const {
        // The cover has no category and is reported as 0; the check also keeps -1 away from the
        // list.
        BiEventUtils::SendAlbumStep({type, page < 0 ? 0 : static_cast<int>(categoryList.at(page)), game});
    }

    // To the cover or to a page, by as many leaves. Nothing else can be done until then.
    Routine Turn(int target, int leaves) {
        // Tests and sets the flag in one step, so a second tap during the animation is dropped. It
        // is cleared only when the last leaf lies flat again.
        if (std::exchange(isTurning, true)) co_return;
        // It folds towards the book's back, and unfolds from its edge; a page before this one does it the other way.
        const float width = leaf->Get<Rectangle>()->GetSize().x, place = leaf->transform.position.x;
        const float way = target < page ? -0.5f : 0.5f;
        // Shrinks the leaf while moving it so that one edge seems to stay put. Going forward with
        // a width of 800, a scale of 0.25 moves the middle by -0.5 * 800 * 0.75 = -300; the half
        // width is then 100, so the left edge remains 400 from the starting place. Unfolding has
        // the opposite sign and holds the right edge.
        const auto fold = [=, leaf = leaf](float from, float to) {
            return [=](float part) {
                // The part is capped so that a late frame cannot overshoot. At 1 the unfolding
                // ends at full scale with no shift, so the leaf is back where it started.
                const float scale = Lerp(from, to, std::min(part, 1.0f));
                leaf->transform.scale.x = scale;
                leaf->transform.position.x = place + (from > to ? -way : way) * width * (1 - scale);
            };
        };
        // One sound for each number of leaves, so leaves must be from 1 to 3.
        constexpr const char* SOUNDS[] = {"Epic_Album_Page_One", "Epic_Album_Page_Two", "Epic_Album_Page_Three"};
        GSManager::Play(SOUNDS[leaves - 1]);
        for (int i = 0; i < leaves; ++i) {
            // More leaves turn faster, and the whole takes the same time. One leaf folds and
            // unfolds in 2 * 0.16 = 0.32 seconds; three take six steps of about 0.053, again 0.32.
            const float time = FLIP_TIME / static_cast<float>(leaves);
            co_await AsyncActionUtils::ProgressiveActionCoroutine(time, {}, fold(1, 0), {});
            // The contents change while the last leaf is folded to nothing, so the player does not
            // see them swapped. The page is set first because ShowPage draws from it.
            if (i == leaves - 1) {
                page = target;
                ShowPage();
            }
            co_await AsyncActionUtils::ProgressiveActionCoroutine(time, {}, fold(0, 1), {});
        }
        isTurning = false;
    }

    void ShowButtons() const {
        for (const char* const button : {"Button Cover", "Arrow Right", "Arrow Left", "Tabs"})
            SetActive(button, page >= 0);
    }
    Picture* GetIcon(CategoryType category) const {
        // A category of 0 would wrap round to the largest size_t, fail the check below and give no
        // icon, just like one beyond the list.
        const size_t place = static_cast<size_t>(category) - 1;
        return place < categoryIconAssets.size() ? categoryIconAssets[place].Get() : nullptr;
    }
    void ShowTabs() {
        // Reads the page when it is called, not when it is made, so a later Redraw marks the right
        // tab as current.
        const auto draw = [this](EpicAlbumTabController& tab, int index) {
            const CategoryType category = categoryList.at(index);
            tab.Refresh(category, GetIcon(category), index == page);
            Element::Of(tab.sceneObject).OnClick(Act<>([this, index] { return OnClickTab(index); }));
        };
        const auto& tabs = Find("Tabs").Get<RecyclingList>();
        // The list is filled on the first page shown and only redrawn after that, as the
        // categories stay the same while the album is open.
        if (tabs->GetItemCount() > 0) tabs->Redraw();
        else tabs->SetItems<EpicAlbumTabController>(categoryList.size(), draw);
        tabs->ScrollTo(page, 0.5f, 0.5f);
    }

    // Each is explained when the player first comes there.
    void Explain(const char* known, const char* tutorial) const {
        if (PlayerPrefsUtils::IsFirstTime(known)) OpenPopup(tutorial);
    }

    // Draws whatever the page number says. It runs after loading, in the middle of a turn, and
    // when the details of a win are closed.
    void ShowPage() {
        const StringTableUtils::TextsFrom texts(tableType);
        ShowButtons();
        SetActive("Cover", page < 0);
        SetActive("Page", page >= 0);
        if (page < 0) {
            ShowCover();
            return Explain("EPIC_ALBUM_COVER_TUTORIAL", "Epic Album Cover Tutorial");
        }
        const CategoryType category = categoryList.at(page);
        const List<int> games = GetGameIdList(category);
        SetGlobalText("Page/Text Category Name", "EPIC_ALBUM_CATEGORY_NAME_FORMAT", GetCategoryName(category),
                      std::ranges::count_if(games, [&](int game) { return GetWOEInfo(category, game) != nullptr; }),
                      static_cast<int>(games.size()));
        Find("Page/Icon Category").SetSprite(GetIcon(category));
        const auto cells = Find("Page/Cells").GetChildren();
        for (size_t i = 0; i < cells.size(); ++i) {
            // Tiles beyond the category's machines are hidden, as the page before may have used
            // them.
            cells[i].SetActive(i < games.size());
            if (i >= games.size()) continue;
            cells[i].Get<EpicAlbumCellController>()->Show(category, games[i]);
            cells[i].OnClick(Act<>([this, game = games[i]] { return ShowDetail(game); }));
        }
        // Comes after the tiles, because showing them marks their wins as seen in this category,
        // and the tabs' badges ask for just that.
        ShowTabs();
        ShowProgress();
        Explain("EPIC_ALBUM_TUTORIAL", "Epic Album Tutorial");
    }

    void ShowCover() {
        Find("Cover").Get<RecyclingList>()->SetItems<EpicAlbumCategoryCellController>(
            categoryList.size(), [this](EpicAlbumCategoryCellController& cell, int index) {
                cell.Show(categoryList.at(index), GetIcon(categoryList[index]));
                // The badge is captured as it was drawn, so the report tells what the player saw.
                // SendStep would not do here: on the cover it sends 0 as the category.
                Element::Of(cell.sceneObject).OnClick(Act<>([this, index, badge = cell.GetBadge()] {
                    BiEventUtils::SendAlbumStep({"category_click", static_cast<int>(categoryList.at(index)), 0, badge});
                    return Turn(index, 3);
                }));
            });
    }

    void ShowProgress() const {
        const CategoryType category = categoryList.at(page);
        Blackboard* const album = GetEpicAlbumInfo(category);
        const int machines = static_cast<int>(GetGameIdList(category).size()), all = machines * STARS_PER_MACHINE,
                  stars = ReadValue<int>(album, "totalStarCount"),
                  stage = ReadValue<int>(album, "collectedRewardStage");
        const bool isReady = GetEpicAlbumRewardCount(category) > 0, isFull = machines == GetEpicAlbumEntryLimit();
        Find("Page/Gauge").SetFloat(NumberUtils::GetShare(stars, all));
        SetGlobalText("Page/Gauge/Text", "EPIC_ALBUM_CATEGORY_STAR_COUNT_TEXT", stars, all);
        // There are as many reward stages as machines, so the gift and the button go away once the
        // stage has reached that number.
        SetActive("Page/Gauge/Gift", stage < machines);  // where the next reward is ready
        // Places the gift along the gauge at the share of stars it needs: 9 of 15 puts it at 0.6.
        // If the next reward needs more stars than the present machines can give, it stays at the
        // right end.
        const float ready = std::min(NumberUtils::GetShare(ReadValue<int>(album, "nextRequiredStarCount"), all), 1.0f);
        const Ref gift = Find("Page/Gauge/Gift").Get<Rectangle>();
        gift->SetAnchors({ready, 0.5f}, {ready, 0.5f});
        // With no offset left, the anchors alone decide where the gift stands.
        gift->SetAnchoredPosition({});
        SetActive("Page/Text Final", isFull);
        SetGlobalText(
            "Page/Text Final",
            stage == machines ? "EPIC_ALBUM_FINAL_REWARD_VALUE_COLLECT_TEXT" : "EPIC_ALBUM_FINAL_REWARD_VALUE_TEXT",
            GetEpicAlbumFianlRewardGem());
        SetActive("Page/Button Collect", stage < machines);
        Find("Page/Button Collect").SetBool(isReady);
        // The button either offers the reward or shows how far it is, with the stars needed for
        // the next stage and not those of the whole category.
        if (isReady) SetGlobalText("Page/Button Collect/Text", "EPIC_ALBUM_COLLECT");
        else
            SetGlobalText("Page/Button Collect/Text", "EPIC_ALBUM_CATEGORY_STAR_COUNT_TEXT", stars,
                          ReadValue<int>(album, "nextRequiredStarCount"));
    }

    Routine Collect() {
        const CategoryType category = categoryList.at(page);
        // Asks for the stage after the last one collected: with 2 collected, it is 3. The category
        // is fixed before the wait too, so the answer is kept and reported for the one that was
        // asked for.
        const int stage = ReadValue<int>(GetEpicAlbumInfo(category), "collectedRewardStage") + 1;
        const auto answer =
            co_await Ask(KorvaneClientAPI::RequestEpicAlbumCollectReward,
                         {.category = static_cast<int>(category), .rewardStage = stage},
                         {.refusals = {{Error::INVALID_EPIC_ALBUM_COLLECT_REWARD_ERROR, "EPIC_ALBUM_COLLECTED"},
                                       {Error::INVALID_REWARD_STAGE_ERROR, "EPIC_ALBUM_COLLECTED"}},
                          .apply = [category](const auto& answer) {
                              KeepEpicAlbumReward(category, answer);
                              TakeUserSync(answer);
                          }});
        if (!answer) co_return;
        // The answer has been applied by now, so the gauge already shows the next stage behind the
        // reward popup.
        ShowProgress();
        // Put on this popup's own board, from where both the report and the reward popup read it.
        // The report takes the first reward only.
        ClientAPI2Blackboard::SerializeList(&Board(), "rewardResultList", answer->rewardResultList);
        BiEventUtils::SendAlbumReward(static_cast<int>(category), stage,
                                      ItemAt(Read<BlackboardList>("rewardResultList"), 0));
        co_await AnswerOf(MetaCommonRewardUtils::OpenCommonRewardResultPopup(
            sceneObject, Read<BlackboardList>("rewardResultList"), false));
    }

    Routine ShowDetail(int game) {
        // The page number changes during a turn, so a tile tapped then could be looked up in the
        // wrong category.
        if (isTurning) co_return;
        const CategoryType category = categoryList.at(page);
        SendStep("click_album", game);
        const Value answer =
            co_await ShowPopup("Popup Epic Album Detail Scene", {{"categoryType", category}, {"gameId", game}});
        // True means that the player is on his way into the machine, so the album closes as well.
        // Otherwise the page is drawn again, since a new win may have been uncovered in the
        // details.
        if (answer == Value(true)) Close();
        else if (page >= 0) ShowPage();
    }

    std::vector<CategoryType> categoryList;  // those with machines, one a page
    int page = -1;                           // the cover
    bool isTurning = false;
};
DESCRIBE(EpicAlbumController, PopupView, FIELDS(leaf, categoryIconAssets, tableType))

}
