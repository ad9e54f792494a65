/*
 * Keeps the small Life record that can outlive an object, so references can tell that it is gone,
 * and copies described fields between objects. The record is made on the first request and freed
 * by whichever ends last, the object or its references.
 */
#include "engine/object/Object.h"

#include "engine/object/CloneMap.h"
#include "engine/object/Ref.h"

namespace Engine {

Object::~Object() { Life::End(*this); }

const Class& Object::StaticClass() {
    static const Class description = [] {
        Class object;
        object.name = FullName<Object>();
        return object;
    }();
    return description;
}

std::string Object::Path() const { return GetClass().name; }

bool Object::IsReferred() const { return life && life->IsTaken(); }

Life* Life::Of(Object* object) {
    if (!object) return nullptr;
    if (!object->life) object->life = new Life;
    return object->life;
}

void Life::End(Object& object) {
    Life* life = object.life;
    if (!life) return;
    life->lasts = false;
    // With 2 references left it stays, and the second Release deletes it.
    if (life->references == 0) delete life;
}

void CopyFields(const Object& from, Object& to, const CloneMap& clones) {
    for (const Class* type = &from.GetClass(); type; type = type->base)
        for (const Field& field : type->fields) {
            // The plain copy still points to the originals; Detach then turns references to cloned
            // objects to their clones.
            field.type->Assign(field.at(&to), field.at(const_cast<Object*>(&from)));
            field.type->Detach(field.at(&to), clones);
        }
}

Object* Detail::CloneOf(Object* original, const CloneMap& clones) { return clones.Find(original); }

Object* Detail::ObjectOf(const Value& value) {
    return value.IsNone() ? nullptr : value.GetType()->Referred(value.Data());
}

bool Detail::IsReference(const Value& value) { return !value.IsNone() && value.GetType()->ReferredClass(); }

std::string Detail::PathOf(Object* object) { return object ? object->Path() : "none"; }

}
