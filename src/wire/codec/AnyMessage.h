#pragma once

#include <cstdint>
#include <iterator>
#include <utility>

#include "engine/base/List.h"

namespace Korvane::ClientModels {

struct MessageTable;

// Holds a message of any class, or none. Its copies hold the same message, as long as one of them lives. Only one
// thread at a time may use them, or the messages of one body.
class AnyMessage {
public:
    AnyMessage() = default;
    explicit AnyMessage(const MessageTable& table);  // a new message
    template <class T>
    requires requires { T::TABLE; }
    AnyMessage(T message) : AnyMessage(T::TABLE) {
        *As<T>() = std::move(message);
    }
    AnyMessage(const AnyMessage& other) : held(other.held) {
        if (held) ++held->holders;
    }
    AnyMessage(AnyMessage&& other) noexcept : held(std::exchange(other.held, nullptr)) {}
    AnyMessage& operator=(AnyMessage other) noexcept {
        std::swap(held, other.held);
        return *this;
    }
    ~AnyMessage() {
        if (held && --held->holders == 0) Destroy();
    }

    explicit operator bool() const { return held; }
    void* Get() const { return held ? held + 1 : nullptr; }
    const MessageTable* GetTable() const { return held ? held->table : nullptr; }
    // The message if it is of that class, else null.
    template <class T>
    T* As() const {
        return GetTable() == &T::TABLE ? static_cast<T*>(Get()) : nullptr;
    }

protected:
    // The message. Where there is none, an empty one is put there.
    void* Made(const MessageTable& table) const {
        if (!held) Make(table);
        return held + 1;
    }

private:
    friend class MessageMaker;

    struct Held {  // the message follows it
        const MessageTable* table;
        int32_t holders;
        uint32_t place;  // in its block
    };
    explicit AnyMessage(Held* held) : held(held) {}
    void Make(const MessageTable& table) const;
    void Destroy();

    mutable Held* held = nullptr;
};

// Holds a message of one class, or none: that reads as an empty message, so what an answer lacks harms nobody.
template <class T>
class Nested : public AnyMessage {
public:
    using AnyMessage::AnyMessage;
    T& operator*() const { return *static_cast<T*>(Made(T::TABLE)); }
    T* operator->() const { return &**this; }
};

// A list of messages of one class, shared by its copies as a List is.
template <class T>
class MessageList {
public:
    class Iterator {
    public:
        using value_type = T;
        using difference_type = std::ptrdiff_t;
        Iterator() = default;
        explicit Iterator(const AnyMessage* at) : at(at) {}
        T& operator*() const { return *static_cast<T*>(at->Get()); }
        T* operator->() const { return static_cast<T*>(at->Get()); }
        Iterator& operator++() { return ++at, *this; }
        Iterator operator++(int) { return Iterator(at++); }
        bool operator==(const Iterator&) const = default;

    private:
        const AnyMessage* at = nullptr;
    };

    size_t size() const { return messages.size(); }
    bool empty() const { return messages.empty(); }
    Iterator begin() const { return Iterator(empty() ? nullptr : &messages[0]); }
    Iterator end() const { return Iterator(empty() ? nullptr : &messages[0] + size()); }
    T& operator[](size_t index) const { return *static_cast<T*>(messages[index].Get()); }
    void push_back(T message) { messages.push_back(std::move(message)); }

private:
    Engine::List<AnyMessage> messages;
};

}
