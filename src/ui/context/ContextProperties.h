#pragma once

#include <string>

#include "engine/base/Math.h"
#include "engine/object/Callback.h"
#include "ui/context/ContextElement.h"

// What an element can do, whatever control is behind it. Ask it:
//
//     if (auto* text = element->Cast<IContextText>()) text->SetText("10,000");
namespace Engine {
class Picture;
enum class ContentType;
}

namespace RedoDoror {

class IContextText {
public:
    virtual ~IContextText() = default;
    virtual void SetText(const std::string& text) = 0;
    virtual std::string GetText() const = 0;
};

class IContextImage {
public:
    virtual ~IContextImage() = default;
    virtual void SetSprite(const Ref<Picture>& sprite) = 0;
    virtual void SetColor(Color color) = 0;
    // Where its picture comes from. Who loads one notes it before, and drops the result when it is no longer the one
    // that is wanted.
    virtual void SetHash(const std::string& hashCode) = 0;
    virtual bool CheckHash(const std::string& hashCode) const = 0;
};

class IContextBooleanProperty {
public:
    virtual ~IContextBooleanProperty() = default;
    virtual void SetBooleanProperty(bool value) = 0;
    virtual bool GetBooleanProperty() const = 0;
};

class IContextIntProperty {
public:
    virtual ~IContextIntProperty() = default;
    virtual void SetIntProperty(int value) = 0;
    virtual int GetIntProperty() const = 0;
};

class IContextFloatProperty {
public:
    virtual ~IContextFloatProperty() = default;
    virtual void SetFloatProperty(float value) = 0;
    virtual float GetFloatProperty() const = 0;
};

// Hears with which element the player has done something.
using ContextAction = Callback<void(ContextElement&)>;

class IContextClickable {
public:
    virtual ~IContextClickable() = default;
    virtual void AddListenerOnClick(ContextAction action) = 0;
    // Those that code has added; what content has bound stays.
    virtual void RemoveAllListener() = 0;
    virtual void DoClick() = 0;
};

class IContextPressable {
public:
    virtual ~IContextPressable() = default;
    virtual void AddListenerOnPress(ContextAction action) = 0;
    virtual void DoPress() = 0;
};

// Tells of each new value.
template <class T>
class IContextListenable {
public:
    virtual ~IContextListenable() = default;
    virtual void AddListener(Callback<void(T)> action) = 0;
};

class IContextInputField {
public:
    virtual ~IContextInputField() = default;
    virtual int GetCharacterLimit() const = 0;
    virtual void SetCharacterLimit(int value) = 0;
    virtual ContentType GetContentType() const = 0;
    virtual void SetContentType(ContentType value) = 0;
};

class IContextPlayer {
public:
    virtual ~IContextPlayer() = default;
    virtual void Play() = 0;
};

}
