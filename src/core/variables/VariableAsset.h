#pragma once

#include "core/Namespaces.h"
#include "core/graph/FieldAs.h"
#include "engine/content/Asset.h"
#include "engine/content/RawFile.h"
#include "engine/motion/curve/Gradient.h"
#include "engine/object/Callback.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

// A named value among the content, which scenes and components share and whose changes they hear. It begins as the
// content has it each time the asset is loaded.
class VariableAsset : public Asset {
    OBJECT(VariableAsset)

    bool isProtected = false;  // ignores new values

    Callbacks<VariableAsset&> onValueChanged;

    virtual const Type& GetValueType() const = 0;
    virtual Value GetObjectValue() const = 0;
    // Nothing for the value that it has, or when it is protected. Throws std::invalid_argument for one of another kind.
    void SetObjectValue(const Value& newValue);

    // Tells the listeners, though nothing changed.
    void Dispatch() { onValueChanged(*this); }
    // Takes the value and tells them, whatever it was and even when it is protected.
    void Dispatch(const Value& newValue);

protected:
    // Throws that.
    virtual void Store(const Value& newValue) = 0;
    [[noreturn]] void Refuse(const Value& newValue) const;
};

template <class T>
class VariableAssetOf : public VariableAsset {
    OBJECT_TEMPLATE(VariableAssetOf, VariableAsset, FIELD_AS(value, overridenValue))

    T value{};

    const Type& GetValueType() const override { return TypeOf<T>(); }
    Value GetObjectValue() const override { return Value(value); }
    const T& GetValue() const { return value; }
    void SetValue(const T& newValue) {
        if (isProtected || value == newValue) return;
        value = newValue;
        Dispatch();
    }

protected:
    void Store(const Value& newValue) override {
        if (const T* const taken = newValue.As<T>()) value = *taken;
        else this->Refuse(newValue);
    }
};

template <class T>
class VariableListOf : public VariableAssetOf<List<T>> {
    OBJECT_TEMPLATE(VariableListOf, VariableAssetOf<List<T>>)

    // What is done to the list itself tells nobody.
    void SetItem(int index, const T& newItem) {
        if (this->isProtected || this->value.at(index) == newItem) return;
        this->value.at(index) = newItem;
        this->Dispatch();
    }
};

// Takes its value from a text asset with JSON, if it names one.
template <class T>
class VariableJson : public VariableAssetOf<T> {
    OBJECT_TEMPLATE(VariableJson, VariableAssetOf<T>, FIELDS(json))

    Ref<RawFile> json;

    void Load(std::string_view data, Content& content) override {
        VariableAssetOf<T>::Load(data, content);
        if (json) TypeOf<T>().Read(&this->value, Json::Parse(json->data), content);
    }
};

#define VARIABLE(Self_, ...)           \
    class Self_ : public __VA_ARGS__ { \
        OBJECT(Self_)                  \
    };
#include "core/variables/Variables.def"
#undef VARIABLE

// Has no value: something to dispatch.
class VariableVoid : public VariableAsset {
    OBJECT(VariableVoid)

    const Type& GetValueType() const override { return TypeOf<std::nullptr_t>(); }
    Value GetObjectValue() const override { return {}; }

protected:
    void Store(const Value&) override {}
};

}
