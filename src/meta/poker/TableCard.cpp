/*
 * Shows one card of the poker table and changes its face. Turn() is the part that takes time: it
 * starts the animation, has Draw() set the face, then plays what belongs to it. Close(), SetMark()
 * and TakeBadge() act at once, so the caller has to time them against a card that is still
 * turning.
 */
#include "meta/poker/TableCard.h"

#include "slot/engine/sound/GSManager.h"

namespace Korvane {

using ClientModels::PokerRank;
using ClientModels::PokerSuit;

// The face is taken by value because callers may start this without waiting, and their own copy is
// gone by then.
Routine TableCard::Turn(Face face, bool isSlow) {
    InitProperty();
    SetMark(Mark::None);
    if (isSlow) {
        GetAnimator()->SetTrigger("Suspense");
        co_await Seconds(SLOW_SECONDS);
    }
    GetAnimator()->SetTrigger("Open");
    // The face changes 0.12 seconds into the opening, so a slow card shows it after 0.92 seconds
    // in all.
    co_await Seconds(0.12f);
    Draw(face);
    GSManager::Play(isSlow ? "Meta_VuzerOzuzevi_Flip_Final" : "Meta_VuzerOzuzevi_Flip");
    if (face.hasBadge) GSManager::Play("Meta_VuzerOzuzevi_Reflip_Badge_Appear");
    if (face.card.rank != PokerRank::JOKER && face.card.rank != PokerRank::BONUS) co_return;
    GetAnimator()->SetTrigger("Hit");
    GSManager::Play(face.card.rank == PokerRank::JOKER ? "Meta_VuzerOzuzevi_Hit_Joker" : "Meta_VuzerOzuzevi_Hit_Bonus");
    if (face.card.rank == PokerRank::BONUS) GSManager::Play("Meta_VuzerOzuzevi_Bonus_Appear_Card");
}

void TableCard::Draw(const Face& face) const {
    static constexpr const char* NUMBERS[] = {"", "A", "2", "3", "4", "5", "6", "7", "8", "9", "10", "J", "Q", "K"};
    const auto rank = static_cast<size_t>(face.card.rank);
    // The rank is also the index into NUMBERS, so 11 gives "J". Whatever lies outside 1 to 13, or
    // has no suit, isn't drawn as a plain card.
    const bool isPlain = rank >= 1 && rank < std::size(NUMBERS) && face.card.suit >= PokerSuit::CLUB;
    SetActive("Back", false);
    SetActive("Front", true);
    SetActive("Front/Plain", isPlain);
    SetActive("Front/Joker", face.card.rank == PokerRank::JOKER);
    SetActive("Front/Bonus", face.card.rank == PokerRank::BONUS);
    SetText("Front/Bonus/Text", face.bonus);
    SetActive("Badge", face.hasBadge);
    if (!isPlain) return;
    const auto& tables = World::Current().FindAll<RedoDoror::VuzerOzuzeviCustomCardAssets>();
    const RedoDoror::CardAssets& assets = *tables.at(0)->cardAssets;
    // Suits count from one, the assets from zero.
    const auto suit = static_cast<size_t>(face.card.suit) - 1;
    SetText("Front/Plain/Number", NUMBERS[rank]);
    Find("Front/Plain/Number").SetColor(assets.suitColors.at(suit));
    for (const char* const sign : {"Front/Plain/Small Suit", "Front/Plain/Large Suit"})
        Find(sign).SetSprite(assets.suitSprites.at(suit));
    // Jack, queen and king have a picture in place of the large sign.
    constexpr size_t JACK = 11;
    // Rank 12 takes the second picture. If the assets have too few, the card keeps its large suit.
    const bool isCourt = rank >= JACK && rank - JACK < assets.imageSprites.size();
    SetActive("Front/Plain/Large Suit", !isCourt);
    SetActive("Front/Plain/Picture", isCourt);
    if (isCourt) Find("Front/Plain/Picture").SetSprite(assets.imageSprites[rank - JACK]);
}

void TableCard::Close() {
    SetMark(Mark::None);
    SetActive("Back", true);
    SetActive("Front", false);
    TakeBadge();
}

bool TableCard::TakeBadge() const {
    // Read before it is hidden, so a second call returns false.
    const bool hadBadge = Find("Badge").IsActive();
    SetActive("Badge", false);
    return hadBadge;
}

void TableCard::SetMark(Mark mark) const {
    // Each mark has its own object, and setting one switches the others off.
    SetActive("Held", mark == Mark::Held);
    SetActive("Light", mark == Mark::Win);
    SetActive("Gold Light", mark == Mark::GreatWin);
    SetActive("Shade", mark == Mark::Dim);
}

DESCRIBE(TableCard, View)

}
