#pragma once

#include "engine/motion/animator/Animator.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "slot/engines2/cards/Cards.h"

namespace ZaruDovido::Slot::VPK {  // poker

// What the states of the card beside it look like.
class CardFace : public Component {
    OBJECT(CardFace)

    Ref<Label> number;
    std::vector<Ref<Image>> suits;
    Ref<SceneObject> heldMark;

    // By its index among the game's cards. False for what is none of them.
    bool ShowCard(int index);
    void Open() { Turn("Open"); }
    // Without a turn.
    void Set() { Turn("Set"); }
    void Close();
    void Hold() const { heldMark->SetActive(card().held); }
    void Tap() const;

private:
    CardInstance& card() const { return *Ref(Get<CardInstance>()); }
    void Turn(const char* motion);
};

}
