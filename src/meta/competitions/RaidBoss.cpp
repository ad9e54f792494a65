/*
 * Shows one boss and plays the blows against him. Appear stores the looks, which the private
 * methods then read to choose his picture, finery, hurts, gauge and music, so it has to come
 * before TakeHit. TakeHit runs through a blow in timed steps, and the stored hit points change
 * only when it lands. Animations, texts and sounds are addressed by name, several of them put
 * together from the boss's size or the kind of hit.
 */
#include "meta/competitions/RaidBoss.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/text/FormatUtility.h"
#include "slot/engine/sound/GSManager.h"
#include "state/rules/NumberUtils.h"
#include "views/effects/ScreenMusic.h"
#include "wire/messages/Game.h"

namespace Korvane {

using ClientModels::DidaRuvevozBossType;
using ClientModels::DidaRuvevozHitType;

namespace {

// The same bundle that CompetitionLook::RAID names; the two have to agree for both to find their
// templates.
constexpr const char* BUNDLE = "mgbossraiderssharedcontents";

// Their names as the texts and the sounds have them. A plain hit has none.
const char* GetHitName(DidaRuvevozHitType type) {
    switch (type) {
    case DidaRuvevozHitType::BIG: return "BigHit";
    case DidaRuvevozHitType::MEGA: return "MegaHit";
    case DidaRuvevozHitType::EPIC: return "EpicHit";
    // Null also tells TakeHit to leave out the announcement and its wait.
    default: return nullptr;
    }
}

}

void RaidBoss::Appear(const Looks& newLooks, bool isNew) {
    InitProperty();
    // Stored before anything else is drawn, since FindMonster, DressUp and ShowHp take their
    // values from here. The old monster is destroyed before its Ref is overwritten, or it would
    // stay on the stage beside the new one.
    looks = newLooks;
    Destroy(monster);
    monster = MetaObjectUtils::MakePrefab(BUNDLE, FindMonster(), Find("Monster Area/Looks/Monster").GetObject());
    Find("Monster Area/Looks").GetObject()->transform.scale = {looks.scale, looks.scale, 1};
    DressUp();
    SetGlobalText("Text Level", "BOSS_RAIDERS_MONSTER_LEVEL_TEXT", looks.round);
    ShowHp();
    for (const char* const part : {"Monster Area", "Scenery"}) Find(part).Get<Animator>()->SetTrigger("Appear");
    if (isNew) PlayOwnSound("New{}Boss");
}

std::string RaidBoss::FindMonster() const {
    // For theme 4 and index 2 it tries "Raid Monster 4-2", then "Raid Monster 1-2"; if neither
    // exists, "Raid Monster 1-0" is returned unchecked.
    for (const int theme : {looks.theme, 1})
        if (std::string name = fmt::format("Raid Monster {}-{}", theme, looks.index);
            MetaObjectUtils::ExistPrefab(BUNDLE, name))
            return name;
    return "Raid Monster 1-0";
}

// His rank shows in what he wears, and his colour in all of that. One of a kind unknown wears nothing.
void RaidBoss::DressUp() const {
    const DidaRuvevozBossType type = looks.type;
    const Element parts = Find("Monster Area/Looks/Parts"), halo = Find("Monster Area/Looks/Halo");
    // This kind wears all three feathers and the eye patch, while SMALL_1 has just the front
    // feather and SMALL_3 the crown.
    const bool hasManyFeathers = type == DidaRuvevozBossType::SMALL_2;
    parts.Find("Feather F").SetActive(hasManyFeathers || type == DidaRuvevozBossType::SMALL_1);
    parts.Find("Feather L").SetActive(hasManyFeathers);
    parts.Find("Feather R").SetActive(hasManyFeathers);
    parts.Find("Crown").SetActive(type == DidaRuvevozBossType::SMALL_3);
    parts.Find("Eye Patch").SetActive(hasManyFeathers);
    const bool isLarge = type == DidaRuvevozBossType::BIG_1;
    for (const char* const part : {"Poncho", "Poncho Pattern", "Poncho Border", "Hand L", "Hand R"})
        parts.Find(part).SetActive(isLarge);
    // Colours count from 1 and ranks from 0, so the first colour takes ranks[0]. Anything outside
    // the list turns the halo off and returns before ranks is read.
    const int rank = static_cast<int>(looks.color) - 1;
    halo.SetActive(rank >= 0 && rank < std::ssize(ranks));
    if (!halo.IsActive()) return;
    const Finery& finery = ranks[rank];
    halo.SetColor(finery.main);
    // Every part gets the main colour first, and the lines below then replace it on the large
    // boss's pieces. In the reverse order they would lose their own colours.
    for (const Element& part : parts.GetChildren()) part.SetColor(finery.main);
    parts.Find("Poncho Pattern").SetColor(finery.pattern);
    parts.Find("Poncho Border").SetColor(finery.border);
    for (const char* const part : {"Poncho", "Hand L"}) parts.Find(part).SetColor(finery.poncho);
    parts.Find("Hand R").SetColor(finery.rightHand);
}

void RaidBoss::PlayOwnSound(const char* format) const {
    // Each kind but BIG_1 counts as small, an unknown one too. "New{}Boss" thus becomes
    // "Meta_DidaRuvevoz_NewSmallBoss".
    const char* const size = looks.type == DidaRuvevozBossType::BIG_1 ? "Big" : "Small";
    GSManager::Play("Meta_DidaRuvevoz_" + fmt::format(fmt::runtime(format), size));
}

// The last fifth is urgent.
void RaidBoss::ShowHp() const {
    const float share = std::clamp(NumberUtils::GetShare(looks.hp, looks.fullHp), 0.0f, 1.0f);
    Find("Gauge").SetFloat(share);
    SetGlobalText("Gauge/Text", "BOSS_RAIDERS_BOSS_HP_TEXT", looks.hp, looks.fullHp);
    const std::vector<Element> hurts = Find("Monster Area/Looks/Hurts").GetChildren();
    for (size_t i = 0; i < hurts.size(); ++i)
        hurts[i].SetActive(share < 1 - static_cast<float>(i + 1) / static_cast<float>(hurts.size() + 1));
    // A beaten boss leaves the music as it is.
    if (looks.hp <= 0) return;
    Find("Music").Get<ScreenMusic>()->Change(share > 0.2f ? "Meta_DidaRuvevoz_BGM" : "Meta_DidaRuvevoz_UrgentBGM");
}

Routine RaidBoss::TakeHit(DidaRuvevozHitType type, int64_t damage, int64_t hpLeft, int64_t damageOfOthers) {
    const char* const name = GetHitName(type);
    if (name) {
        GSManager::Play(std::string("Meta_DidaRuvevoz_") + name);
        SetGlobalText("Text Hit", std::string("BOSS_RAIDERS_HIT_") + Value(type).Text());
        SetActive("Text Hit", true);
        co_await Seconds(0.7f);
    }
    Find("Character Area").Get<Animator>()->SetTrigger("Attack");
    GSManager::Play("Meta_DidaRuvevoz_Battle_Attack");
    co_await Seconds(attackWaitTime);
    Find("Monster Area").Get<Animator>()->SetTrigger(hpLeft > 0 ? "Hit" : "Disappear");
    Find("Scenery").Get<Animator>()->SetTrigger(hpLeft > 0 ? "Attack" : "Quake");
    // A deadly blow plays his farewell in place of the cry for a special hit. A plain hit that he
    // survives has neither, just the "Normal" sound below.
    if (hpLeft <= 0) PlayOwnSound("Disappear_{}_Boss");
    else if (name) PlayOwnSound("Hit_{}_Boss");
    GSManager::Play(std::string("Meta_DidaRuvevoz_Battle_Injured_") + (name ? name : "Normal"));
    if (hitWaitTime > 0) co_await Seconds(hitWaitTime);
    // Until here GetHp still gives the amount from before the blow, and the gauge drops together
    // with the damage texts.
    looks.hp = hpLeft;
    ShowHp();
    if (damageOfOthers > 0) {
        GSManager::Play("Meta_DidaRuvevoz_Battle_Injured_Multi");
        // Not awaited, so the others' damage shows at the same time as the player's own, which the
        // routine does wait for.
        ShowDamage("Text Club Damage", damageOfOthers);
    }
    co_await ShowDamage("Text Damage", damage);
    SetActive("Text Hit", false);
}

// The name is kept as a bare pointer across the wait, so it has to outlive the second, as string
// literals do.
Routine RaidBoss::ShowDamage(const char* text, int64_t damage) {
    SetText(text, "-" + FormatUtility::CommaNumberFormat(damage));
    SetActive(text, true);
    co_await Seconds(1);
    SetActive(text, false);
}

// Writes to the same text as TakeHit, and whichever ends first hides it for both, so one should be
// awaited before the other starts.
Routine RaidBoss::Announce(std::string text) {
    SetText("Text Hit", text);
    SetActive("Text Hit", true);
    co_await Seconds(1.4f);
    SetActive("Text Hit", false);
}

DESCRIBE_RECORD(Finery, FIELDS(main, poncho, pattern, border, rightHand))
DESCRIBE(RaidBoss, View, FIELDS(ranks, attackWaitTime, hitWaitTime))

}
