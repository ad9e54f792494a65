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

// Their names as the texts and the sounds have them. A plain hit has none.
const char* GetHitName(DidaRuvevozHitType type) {
    switch (type) {
    case DidaRuvevozHitType::BIG: return "BigHit";
    case DidaRuvevozHitType::MEGA: return "MegaHit";
    case DidaRuvevozHitType::EPIC: return "EpicHit";
    default: return nullptr;
    }
}

}

void RaidBoss::Appear(const Looks& newLooks, bool isNew) {
    InitProperty();
    looks = newLooks;
    Destroy(monster);
    constexpr const char* BUNDLE = "mgbossraiderssharedcontents";
    std::string name = fmt::format("Raid Monster {}-{}", looks.theme, looks.index);
    if (!MetaObjectUtils::ExistPrefab(BUNDLE, name)) name = "Raid Monster 1-0";
    monster = MetaObjectUtils::MakePrefab(BUNDLE, name, Find("Monster Area/Looks/Monster").GetObject());
    Find("Monster Area/Looks").GetObject()->transform.scale = {looks.scale, looks.scale, 1};
    DressUp();
    SetGlobalText("Text Level", "BOSS_RAIDERS_MONSTER_LEVEL_TEXT", looks.round);
    ShowHp();
    Find("Monster Area").Get<Animator>()->SetTrigger("Appear");
    if (isNew) PlayOwnSound("New{}Boss");
}

// His rank shows in what he wears, and his colour in all of that. One of a kind unknown wears nothing.
void RaidBoss::DressUp() const {
    const DidaRuvevozBossType type = looks.type;
    const Element parts = Find("Monster Area/Looks/Parts"), halo = Find("Monster Area/Looks/Halo");
    const bool hasManyFeathers = type == DidaRuvevozBossType::SMALL_2;
    parts.Find("Feather F").SetActive(hasManyFeathers || type == DidaRuvevozBossType::SMALL_1);
    parts.Find("Feather L").SetActive(hasManyFeathers);
    parts.Find("Feather R").SetActive(hasManyFeathers);
    parts.Find("Crown").SetActive(type == DidaRuvevozBossType::SMALL_3);
    parts.Find("Collar").SetActive(type == DidaRuvevozBossType::BIG_1);
    const int color = static_cast<int>(looks.color) - 1;
    halo.SetActive(color >= 0 && color < std::ssize(colors));
    if (!halo.IsActive()) return;
    halo.SetColor(colors[color]);
    for (const Element& part : parts.GetChildren()) part.SetColor(colors[color]);
}

void RaidBoss::PlayOwnSound(const char* format) const {
    const char* const size = looks.type == DidaRuvevozBossType::BIG_1 ? "Big" : "Small";
    GSManager::Play("Meta_DidaRuvevoz_" + fmt::format(fmt::runtime(format), size));
}

// The last fifth is urgent.
void RaidBoss::ShowHp() const {
    const float share = std::clamp(NumberUtils::GetShare(looks.hp, looks.fullHp), 0.0f, 1.0f);
    Find("Gauge").SetFloat(share);
    SetGlobalText("Gauge/Text", "BOSS_RAIDERS_BOSS_HP_TEXT", looks.hp, looks.fullHp);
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
    co_await Seconds(0.3f);
    Find("Monster Area").Get<Animator>()->SetTrigger(hpLeft > 0 ? "Hit" : "Disappear");
    if (hpLeft <= 0) PlayOwnSound("Disappear_{}_Boss");
    else if (name) PlayOwnSound("Hit_{}_Boss");
    GSManager::Play(std::string("Meta_DidaRuvevoz_Battle_Injured_") + (name ? name : "Normal"));
    looks.hp = hpLeft;
    ShowHp();
    if (damageOfOthers > 0) {
        GSManager::Play("Meta_DidaRuvevoz_Battle_Injured_Multi");
        ShowDamage("Text Club Damage", damageOfOthers);
    }
    co_await ShowDamage("Text Damage", damage);
    SetActive("Text Hit", false);
}

Routine RaidBoss::ShowDamage(const char* text, int64_t damage) {
    SetText(text, "-" + FormatUtility::CommaNumberFormat(damage));
    SetActive(text, true);
    co_await Seconds(1);
    SetActive(text, false);
}

Routine RaidBoss::Announce(std::string text) {
    SetText("Text Hit", text);
    SetActive("Text Hit", true);
    co_await Seconds(1.4f);
    SetActive("Text Hit", false);
}

DESCRIBE(RaidBoss, View, FIELDS(colors))

}
