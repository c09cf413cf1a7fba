#pragma once

#include <algorithm>
#include <list>
#include <memory>
#include <span>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace Corvane::Engine {

/// All registered implementations of an interface, sorted by type name.
template <class Interface>
class Registry {
public:
    static std::span<Interface* const> All() { return Instances(); }

    /// The first implementation for which `condition` returns true, or nullptr.
    template <class Condition>
    static Interface* Find(Condition&& condition) {
        const auto found = std::ranges::find_if(Instances(), [&](Interface* instance) { return condition(*instance); });
        return found == Instances().end() ? nullptr : *found;
    }

private:
    template <class, class>
    friend class Registration;

    static std::vector<Interface*>& Instances() {
        static std::vector<Interface*> instances;
        return instances;
    }
    static void Add(Interface& instance) {
        const auto isBefore = [](const Interface* a, const Interface* b) {
            return std::string_view(typeid(*a).name()) < typeid(*b).name();
        };
        Instances().insert(std::upper_bound(Instances().begin(), Instances().end(), &instance, isBefore), &instance);
    }
    static void Remove(const Interface& instance) { std::erase(Instances(), &instance); }
};

/// Registers an implementation of an interface from its own source file, so that no other code has to refer to it:
///
///     const Registration<MenuMode, SeasonMenu> kSeason;
///
/// The implementation is destroyed together with this object, so tests can register one temporarily.
template <class Interface, class Implementation>
class Registration {
public:
    template <class... Arguments>
    explicit Registration(const Arguments&... arguments) : instance(new Implementation(arguments...)) {
        Registry<Interface>::Add(*instance);
    }
    ~Registration() { Registry<Interface>::Remove(*instance); }
    Registration(const Registration&) = delete;
    Registration& operator=(const Registration&) = delete;

    Implementation& operator*() const { return *instance; }
    Implementation* operator->() const { return instance.get(); }

private:
    std::unique_ptr<Implementation> instance;
};

/// Registers one instance of T for each record in `Record::All()`, for implementations that differ only in their data.
/// `Record::All()` is called during static initialisation, and its records must stay valid.
///
///     const Registration<MenuMode, Each<CupMenu, Cup>> kCupMenus;
template <class T, class Record>
struct Each;

template <class Interface, class T, class Record>
class Registration<Interface, Each<T, Record>> {
public:
    Registration() {
        for (const Record& record : Record::All()) members.emplace_back(record);
    }

private:
    std::list<Registration<Interface, T>> members;
};

}  // namespace Corvane::Engine
