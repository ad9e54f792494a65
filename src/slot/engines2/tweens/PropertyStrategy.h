#pragma once

#include "core/Namespaces.h"
#include "engine/content/Asset.h"
#include "engine/object/Component.h"

namespace RedoDoror {

// Reads and writes one property of one kind of component, so that one mediator serves them all. A property of another
// type than it has reads as neutral, and isn't written.
class PropertyStrategy : public Asset {
    OBJECT(PropertyStrategy)

    virtual float GetSingle(Component&) const { return 0; }
    virtual void SetSingle(Component&, float) const {}
    virtual Vector2 GetVector2(Component&) const { return {}; }
    virtual void SetVector2(Component&, Vector2) const {}
    virtual Vector3 GetVector3(Component&) const { return {}; }
    virtual void SetVector3(Component&, Vector3) const {}
    virtual Vector4 GetVector4(Component&) const { return {}; }
    virtual void SetVector4(Component&, Vector4) const {}
    virtual Quaternion GetQuaternion(Component&) const { return {}; }
    virtual void SetQuaternion(Component&, Quaternion) const {}
    virtual Color GetColor(Component&) const { return {}; }
    virtual void SetColor(Component&, Color) const {}
    virtual std::string GetString(Component&) const { return {}; }
    virtual void SetString(Component&, std::string) const {}

protected:
    PropertyStrategy() = default;
};

}
