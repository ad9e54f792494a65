#pragma once

#include <unordered_map>

namespace Engine {

class Object;

// The copy of each object that is being cloned, so that references among them point to the copies.
class CloneMap {
public:
    void Add(const Object* original, Object* clone) { clones[original] = clone; }
    Object* Find(const Object* original) const {
        const auto found = clones.find(original);
        return found == clones.end() ? nullptr : found->second;
    }

private:
    std::unordered_map<const Object*, Object*> clones;
};

// Copies all described fields to an object of the same class. Lists are its own, references point to the clones.
void CopyFields(const Object& from, Object& to, const CloneMap& clones);

}
