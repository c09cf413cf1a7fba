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
    explicit Joins(const Arguments&... arguments) : member(std::make_unique<T>(arguments...)) {
        auto& list = Joined<Interface>::List();
        const auto name = [](Interface* each) { return std::string_view(typeid(*each).name()); };
        list.insert(std::ranges::upper_bound(list, name(member.get()), {}, name), member.get());
    }
    ~Joins() { std::erase(Joined<Interface>::List(), member.get()); }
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
