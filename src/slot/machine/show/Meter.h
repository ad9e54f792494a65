#pragma once

#include "core/Namespaces.h"
#include "engine/motion/animator/Animator.h"
#include "engine/ui/graphic/Label.h"

namespace ZaruDovido::Slot {

// A plate beside the reels with a picture and a count, to which things fly.
class Meter : public Component {
    OBJECT(Meter)

    Ref<Label> text;
    Ref<Animator> animator;  // with "Update" and "Win"

    void Show(std::string count) const { text->SetText(std::move(count)); }
    // With a bump, with a cheer, and with a droop. One that trembles does so until one of these.
    void Update(std::string count) const;
    void Win() const { animator->SetTrigger("Win"); }
    void Fail() const { animator->SetTrigger("Fail"); }
    void Tremble() const { animator->SetTrigger("Tremble"); }
};

}
