#include "meta/competitions/RaidBoss.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/text/FormatUtility.h"
#include "slot/engine/sound/GSManager.h"
#include "state/social/Club.h"
#include "wire/messages/Game.h"

namespace Korvane {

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

void RaidBoss::Appear(const Looks& newLooks) {
    InitProperty();
    looks = newLooks;
    Destroy(monster);
    constexpr const char* BUNDLE = "mgbossraiderssharedcontents";
    std::string name = fmt::format("Raid Monster {}-{}", looks.theme, looks.index);
    if (!MetaObjectUtils::ExistPrefab(BUNDLE, name)) name = "Raid Monster 1-0";
    monster = MetaObjectUtils::MakePrefab(BUNDLE, name, Find("Monster Area").GetObject());
    if (monster) monster->transform.scale = {looks.scale, looks.scale, 1};
    SetGlobalText("Text Level", "BOSS_RAIDERS_MONSTER_LEVEL_TEXT", looks.round);
    ShowHp();
    Find("Monster Area").Get<Animator>()->SetTrigger("Appear");
}

void RaidBoss::ShowHp() const {
    Find("Gauge").SetFloat(std::clamp(BlackboardQueryUtils::GetShare(looks.hp, looks.fullHp), 0.0f, 1.0f));
    SetGlobalText("Gauge/Text", "BOSS_RAIDERS_BOSS_HP_TEXT", looks.hp, looks.fullHp);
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
    GSManager::Play(std::string("Meta_DidaRuvevoz_Battle_Injured_") + (name ? name : "Normal"));
    looks.hp = hpLeft;
    ShowHp();
    if (damageOfOthers > 0) ShowDamage("Text Club Damage", damageOfOthers);
    co_await ShowDamage("Text Damage", damage);
    SetActive("Text Hit", false);
}

Routine RaidBoss::ShowDamage(const char* text, int64_t damage) {
    SetText(text, "-" + FormatUtility::CommaNumberFormat(damage));
    SetActive(text, true);
    co_await Seconds(1);
    SetActive(text, false);
}

DESCRIBE(RaidBoss, View)

}
