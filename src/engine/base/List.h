#pragma once

#include <algorithm>
#include <initializer_list>
#include <memory>
#include <vector>

namespace Engine {

// A list that travels through blackboards, messages and content: copies share one list, as every holder of it expects.
// What a class keeps to itself is a std::vector.
//
// A new List is none: it reads as empty, and its first push_back makes the list.
template <class T>
class List {
public:
    using value_type = T;

    List() = default;
    List(std::initializer_list<T> items) : items(std::make_shared<std::vector<T>>(items)) {}
    explicit List(std::vector<T> items) : items(std::make_shared<std::vector<T>>(std::move(items))) {}

    static List Empty() { return List(std::vector<T>()); }

    bool IsNone() const { return !items; }
    // Another list of its own with the same items.
    List Copy() const { return items ? List(*items) : List(); }

    size_t size() const { return items ? items->size() : 0; }
    bool empty() const { return size() == 0; }
    auto begin() const { return items ? items->begin() : Nothing().begin(); }
    auto end() const { return items ? items->end() : Nothing().end(); }
    decltype(auto) operator[](size_t index) const { return (*items)[index]; }
    decltype(auto) at(size_t index) const { return Made().at(index); }
    decltype(auto) front() const { return Made().at(0); }
    decltype(auto) back() const { return Made().at(size() - 1); }

    void push_back(T item) { Made().push_back(std::move(item)); }
    void clear() {
        if (items) items->clear();
    }
    bool Contains(const T& item) const { return std::find(begin(), end(), item) != end(); }
    int IndexOf(const T& item) const {
        const auto found = std::find(begin(), end(), item);
        return found == end() ? -1 : static_cast<int>(found - begin());
    }

    // The vector itself, for all that a vector can do.
    std::vector<T>& operator*() const { return Made(); }
    std::vector<T>* operator->() const { return &Made(); }

    // Two lists are the same when changes to one show in the other.
    friend bool operator==(const List& a, const List& b) { return a.items == b.items; }

private:
    static std::vector<T>& Nothing() {
        static std::vector<T> nothing;
        return nothing;
    }
    std::vector<T>& Made() const {
        if (!items) items = std::make_shared<std::vector<T>>();
        return *items;
    }

    mutable std::shared_ptr<std::vector<T>> items;
};

}
