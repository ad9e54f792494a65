/*
 * Loads a rig and turns the names by which its parts refer to each other into indexes, so that
 * drawing needn't search for them. Bones are linked to their parents first, then slots to bones,
 * and last the animations to both. The indexes hold only as long as bones and slots keep their
 * order.
 */
#include "engine/motion/skeleton/SkeletonRig.h"

namespace Engine {

namespace {

template <class T>
const T* Find(const std::vector<T>& list, std::string_view name) {
    // Where a name occurs twice the first one counts.
    const auto found = std::find_if(list.begin(), list.end(), [&](const T& each) { return each.name == name; });
    return found == list.end() ? nullptr : &*found;
}

// What names something that isn't there is reported and left out.
template <class T, class Named>
void Resolve(std::vector<T>& list, std::string T::* name, int T::* place, const std::vector<Named>& named,
             Content& content) {
    std::erase_if(list, [&](T& each) {
        const Named* const found = Find(named, each.*name);
        // The distance from the start of the list is the index: the third entry gives 2.
        if (found) each.*place = static_cast<int>(found - named.data());
        else content.Fault("there is no \"" + each.*name + '"');
        return !found;
    });
}

}

void SkeletonRig::Load(std::string_view data, Content& content) {
    Asset::Load(data, content);
    for (SkeletonBone& bone : bones) {
        if (bone.parent.empty()) continue;
        const SkeletonBone* const parent = Find(bones, bone.parent);
        // Addresses within one vector follow its order, so this also turns down a bone that is its
        // own parent. A bone turned down stays in the list with -1, like one without a parent, and
        // no index shifts.
        if (parent && parent < &bone) bone.parentPlace = static_cast<int>(parent - bones.data());
        else content.Fault(bone.name + ": its parent \"" + bone.parent + "\" doesn't come before it");
    }
    // Has to come before the changes are resolved, since slots dropped here shift the indexes of
    // those after them.
    Resolve(slots, &SkeletonSlot::bone, &SkeletonSlot::bonePlace, bones, content);
    for (SkeletonAnimation& animation : animations) {
        const Place place(content, animation.name);
        Resolve(animation.moves, &SkeletonMove::bone, &SkeletonMove::bonePlace, bones, content);
        Resolve(animation.changes, &SkeletonChange::slot, &SkeletonChange::slotPlace, slots, content);
    }
}

const SkeletonAnimation* SkeletonRig::FindAnimation(std::string_view name) const { return Find(animations, name); }
const SkeletonSkin* SkeletonRig::FindSkin(std::string_view name) const { return Find(skins, name); }

// The indexes aren't among the fields: Load works them out from the names.
DESCRIBE_RECORD(SkeletonBone, FIELDS(name, parent, at, turn, scale))
DESCRIBE_RECORD(SkeletonPicture, FIELDS(picture, at, turn, scale))
DESCRIBE_RECORD(SkeletonSlot, FIELDS(name, bone, shows, color))
DESCRIBE_RECORD(SkeletonSkin, FIELDS(name, slots))
DESCRIBE_RECORD(SkeletonMove, FIELDS(bone, x, y, turn, scaleX, scaleY))
DESCRIBE_RECORD(SkeletonChange::Step, FIELDS(at, picture))
DESCRIBE_RECORD(SkeletonChange, FIELDS(slot, opacity, pictures))
DESCRIBE_RECORD(SkeletonAnimation, FIELDS(name, length, moves, changes, events))
DESCRIBE(SkeletonRig, Asset, FIELDS(bones, slots, skins, animations))

}
