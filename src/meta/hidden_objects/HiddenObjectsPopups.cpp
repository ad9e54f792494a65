/*
 * Fills the popups around a search: pausing, buying, collecting, learning the boosters and hearing
 * the story. SetUp puts the given values into the view and ties the buttons to handlers, which end
 * in Close or CloseWith. Only the pause and the shop give an answer, and it is true; a plain Close
 * means that nothing was decided. The story and the reward keep state from SetUp for their later
 * taps, so it has to be read before a handler runs.
 */
#include "events/EventSender.h"
#include "meta/hidden_objects/HiddenPicture.h"
#include "meta/hidden_objects/SearchBars.h"
#include "shop/Shop.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Lists.h"
#include "state/metagames/HiddenChapters.h"
#include "state/metagames/HiddenObjects.h"
#include "state/shop/Shops.h"
#include "views/PopupView.h"
#include "wire/messages/Game.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Shop.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::ItemType;

// Stops a search. It is closed with an answer when the player gives up.
class HiddenObjectsPopupPauseController : public PopupView {
    OBJECT(HiddenObjectsPopupPauseController)

protected:
    void SetUp() override {
        SetText("Text Info", Read<std::string>("warning"));
        OnClick("Button Quit", [this] { CloseWith(true); });
        OnClick("Button Resume", [this] { Close(); });
    }
    void OnBack() override { Close(); }
};
DESCRIBE(HiddenObjectsPopupPauseController, PopupView)

// Sells finders, or boosters: the first product of each group of its shop. It is closed with an answer when something
// was bought.
class HiddenObjectsPopupShopController : public PopupView {
    OBJECT(HiddenObjectsPopupShopController)

    ClientModels::ShopType shop = ClientModels::ShopType::HIDDEN_UNIVERSE;

protected:
    void SetUp() override {
        const auto groups = GetShopProductGroups(shop);
        // Hidden before the loop, because ShowPack shows it again as soon as one pack costs gems.
        SetActive("Text Gems", false);
        for (int i = 0; i < PACKS; ++i) ShowPack(i, ItemAt(GetProductList(ItemAt(groups, i)), 0));
    }

private:
    static constexpr int PACKS = 3;

    void ShowPack(int index, Blackboard* product) {
        const Element cell = Find(fmt::format("Packs/Pack {}", index + 1));
        // A null product hides its cell, so a shop with fewer groups than PACKS leaves no empty
        // packs.
        cell.SetActive(product);
        if (!product) return;
        Blackboard* const item = GetItemFromProduct(product, 0);
        // The amount stands under one name or the other, depending on the item. The sum serves
        // both, as long as the absent one reads as zero.
        const int count = ReadValue<int>(item, "finder") + ReadValue<int>(item, "count");
        const auto gems = ReadValue<int64_t>(product, "gemPrice");
        cell.Find("Text Count").SetGlobalText("HIDDEN_OBJECTS_SHOP_ITEM_COUNT", count);
        // A gem price above zero wins; otherwise the pack is sold for money at its "price".
        if (gems > 0) {
            cell.Find("Button Purchase/Text").SetGlobalText("HIDDEN_OBJECTS_BOOSTER_SHOP_ITEM_GEM_PRICE", gems);
            SetActive("Text Gems", true);
            SetGlobalText("Text Gems", "HIDDEN_OBJECTS_CHAPTER_REWARD_POPUP_GEM", Read<int64_t>("/me/gem"));
        } else {
            cell.Find("Button Purchase/Text")
                .SetGlobalText("HIDDEN_OBJECTS_SHOP_ITEM_USD_PRICE", ReadValue<double>(product, "price"));
        }
        const int most = HiddenObjects::Utils::MaxFinder();
        // Tells how many times the pack fills the gauge: 50 finders with a maximum of 20 give
        // "2.5", and 10 with a maximum of 3 give "3.33". The check of the maximum also keeps the
        // division from zero.
        if (shop == ClientModels::ShopType::HIDDEN_UNIVERSE && most > 0)
            cell.Find("Text Info")
                .SetGlobalText("HIDDEN_OBJECTS_FINDER_SHOP_ITEM_CELL_TITLE",
                               fmt::format("{:.3g}", static_cast<double>(count) / most));
        cell.Find("Button Purchase").OnClick(Act<>([this, product = Ref(product)] { return Buy(product); }));
    }
    Routine Buy(Ref<Blackboard> product) {
        // A purchase that isn't made leaves the popup open, so that the player can try again or
        // choose another pack.
        if (co_await ShopUtils::Buy({.product = product, .caller = sceneObject})) CloseWith(true);
    }
};
DESCRIBE(HiddenObjectsPopupShopController, PopupView, FIELDS(shop))

// Finders or boosters that were bought, or given by friends. They are the player's already. Gifts fly from here to
// their gauge, by the caller.
class HiddenObjectsPopupRewardResultController : public PopupView {
    OBJECT(HiddenObjectsPopupRewardResultController)

protected:
    void SetUp() override {
        const bool isFinder = Read<ItemType>("itemType") == ItemType::HIDDEN_UNIVERSE_FINDER;
        // Boosters never count as gifts, even if the flag is given with them.
        isGift = isFinder && Read<bool>("isGift", false);
        // Both the image and the text key are built from this name: SNIPER shows "Image SNIPER"
        // and ends the key of the item's name. A new booster needs an entry in the list of images
        // below.
        const std::string name =
            isFinder ? "FINDER" : Value(Read<ClientModels::HiddenUniverseBoosterType>("boosterType")).Text();
        for (const char* const image : {"FINDER", "SPYGLASS", "SNIPER", "BRUSH"})
            SetActive(fmt::format("Image {}", image), image == name);
        SetGlobalText("Title Area/Text", isGift ? "HIDDEN_OBJECTS_POPUP_RECEIVED_CLUB_SHARE_TITLE"
                                                : "HIDDEN_OBJECTS_POPUP_RECEIVED_PURCHASE_TITLE");
        SetGlobalText("Text Info", isGift ? "HIDDEN_OBJECTS_POPUP_RECEIVED_CLUB_SHARE_TEXT"
                                          : "HIDDEN_OBJECTS_COMMON_REWARD_ITEM_NAME_" + name);
        SetGlobalText("Text Count", "HIDDEN_OBJECTS_SHOP_ITEM_COUNT", Read<int>(isFinder ? "earnFinder" : "count"));
        OnClick("Button Collect", &HiddenObjectsPopupRewardResultController::OnBack);
    }
    void OnBack() override {
        // The button and the back key both come here; without this, a second press while closing
        // would send the gift or play the sound again.
        if (IsClosed()) return;
        if (isGift) {
            // The place is taken and sent before Close, while the image is still there to start
            // the flight from.
            const Vector3 place = Find("Image FINDER").GetObject()->WorldPosition();
            EventSender::SendCalleeCallback(sceneObject, {"OnCollectGiftFinder", 0, Vector2{place.x, place.y}});
        } else {
            GSManager::Play("Meta_HOG_Collect_Finder");
        }
        Close();
    }

private:
    bool isGift = false;
};
DESCRIBE(HiddenObjectsPopupRewardResultController, PopupView)

// The boosters, of which each tells what it does when it is tapped. A tap elsewhere closes.
class HiddenObjectsPopupItemTutorialController : public PopupView {
    OBJECT(HiddenObjectsPopupItemTutorialController)

protected:
    void SetUp() override {
        for (const BoosterButton& button : BOOSTER_BUTTONS) {
            SetGlobalText(fmt::format("Items/{}/Badge/Text", button.name), "HIDDEN_OBJECTS_MAIN_SCENE_BOOSTER_COUNT",
                          GetBoosterItemCount(button.type));
            // The reference is to an entry of the table, not to a copy made by the loop, so it
            // holds when the tap comes later. A new tap replaces the routine of the one before.
            OnClick(fmt::format("Items/{}", button.name), [this, &button] { explaining = Explain(button.name); });
        }
        OnClick("Tap Anywhere", [this] { Close(); });
    }
    void OnBack() override { Close(); }

private:
    // The name is taken by value, since the routine still needs it after the wait, when the
    // caller's string is gone.
    Routine Explain(std::string name) {
        // Sets every balloon, not just the chosen one: a tap within the 2.5 seconds replaces the
        // routine that would have hidden the earlier balloon.
        for (const BoosterButton& button : BOOSTER_BUTTONS)
            Find(fmt::format("Balloons/{}", button.name)).SetBool(button.name == name);
        co_await RealSeconds(2.5f);
        Find("Balloons").Find(name).SetBool(false);
    }

    SoleRoutine explaining;
};
DESCRIBE(HiddenObjectsPopupItemTutorialController, PopupView)

// Tells the story of a chapter or a stage, line by line. Who speaks stands at his side.
class HiddenObjectsPopupStoryController : public PopupView {
    OBJECT(HiddenObjectsPopupStoryController)

protected:
    void SetUp() override {
        const int chapter = Read<int>("chapter");
        // Has to be loaded before the first Tell below. If there are no lines, that call closes
        // the popup at once.
        lines = HiddenObjects::Utils::GetCutSceneData(chapter, Read<int>("stage"));
        Find("Land").SetSprite(HIDDEN_OBJECTS_BUNDLE, "Land " + HiddenObjects::Utils::ChapterNumberToSymbol(chapter));
        OnClick("Tap Anywhere", &HiddenObjectsPopupStoryController::Tell);
        Tell();
    }
    // Back goes on to the next line rather than leaving the story.
    void OnBack() override { Tell(); }

private:
    void Tell() {
        // The tap after the last line closes. With three lines, SetUp tells the first, two taps
        // tell the others and the third tap closes.
        if (next == lines.size()) return Close();
        const CutSceneData& line = lines[next++];
        // Any position but "right" counts as left.
        const bool isRight = line.position == "right";
        for (const char* const side : {"Left", "Right"}) {
            const Element area = Find(fmt::format("{} Character", side));
            // A line without a name belongs to a narrator, and hides both sides.
            const bool speaks = !line.name.empty() && isRight == (side[0] == 'R');
            // Checked before SetActive below, so that only someone who already stood there is
            // triggered, not one who just appears.
            if (speaks && area.IsActive()) area.Get<Animator>()->SetTrigger("Speak");
            area.SetActive(speaks);
            area.Find("Text Name").SetText(line.name);
            area.Find("Icon").SetActive(!line.character.empty());
            if (!line.character.empty()) area.Find("Icon").SetSprite(HIDDEN_OBJECTS_BUNDLE, "Story " + line.character);
            if (speaks) Pose(area, poses[isRight], {line.character, line.triggerAnim});
        }
        SetText("Text Message", line.message);
    }

    struct Posing {
        std::string character, pose;
    };
    // It lasts until someone else takes the place.
    static void Pose(const Element& area, Posing& before, const Posing& now) {
        // Goes by the character alone: a second line of the same one keeps the first pose, even if
        // it names another.
        if (before.character == now.character) return;
        const Ref animator = area.Get<Animator>();
        // The old flag is cleared first, as poses are switches of the animator that would
        // otherwise stay on together. An empty pose has no switch.
        if (!before.pose.empty()) animator->SetBool(before.pose, false);
        if (!now.pose.empty()) animator->SetBool(now.pose, true);
        before = now;
    }

    std::vector<CutSceneData> lines;
    size_t next = 0;
    Posing poses[2];  // to the left and to the right
};
DESCRIBE(HiddenObjectsPopupStoryController, PopupView)

}
