#pragma once

#include <algorithm>
#include <list>
#include <memory>
#include <span>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace Corvane::Engine {

/// All that have joined an interface, in the order of their types' names.
template <class Interface>
class Joined {
public:
    static std::span<Interface* const> All() { return List(); }

    /// The first that fits; none if nobody does.
    template <class Condition>
    static Interface* Find(Condition&& fits) {
        const auto found = std::ranges::find_if(List(), [&](Interface* each) { return fits(*each); });
        return found == List().end() ? nullptr : *found;
    }

private:
    template <class, class>
    friend class Joins;

    static std::vector<Interface*>& List() {
        static std::vector<Interface*> list;
        return list;
    }
    static void Add(Interface& member) {
        const auto isBefore = [](const Interface* a, const Interface* b) {
            return std::string_view(typeid(*a).name()) < typeid(*b).name();
        };
        List().insert(std::upper_bound(List().begin(), List().end(), &member, isBefore), &member);
    }
    static void Remove(const Interface& member) { std::erase(List(), &member); }
};

/// Lets a type join an interface by itself, from its own source file, so that nobody has to name it:
///
///     const Joins<MenuMode, SeasonMenu> kSeason;
///
/// The one object lives as long as this. A test may join somebody for a while.
template <class Interface, class T>
class Joins {
public:
    template <class... Arguments>
    explicit Joins(const Arguments&... arguments) : member(new T(arguments...)) {
        Joined<Interface>::Add(*member);
    }
    ~Joins() { Joined<Interface>::Remove(*member); }
    Joins(const Joins&) = delete;
    Joins& operator=(const Joins&) = delete;

    T& operator*() const { return *member; }
    T* operator->() const { return member.get(); }

private:
    std::unique_ptr<T> member;
};

/// Stands for a T of each record, in their order: who differs only by his record joins once for all of them.
/// `Record::All()` is asked before the program begins, and its records are kept.
///
///     const Joins<MenuMode, Each<CupMenu, Cup>> kCupMenus;
template <class T, class Record>
struct Each;

template <class Interface, class T, class Record>
class Joins<Interface, Each<T, Record>> {
public:
    Joins() {
        for (const Record& record : Record::All()) members.emplace_back(record);
    }

private:
    std::list<Joins<Interface, T>> members;
};

}  // namespace Corvane::Engine
