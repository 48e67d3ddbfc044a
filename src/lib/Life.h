// Lifetimes. Whatever calls back later (a click, a reply, a timer, a tween's end) is given its owner, and is dropped when
// the owner has ended. No call takes a callback without one.
#pragma once
#include <memory>
#include <stdexcept>
#include <utility>

// A span of time. Ends when destroyed; Renew ends what was bound before and begins anew (a menu opened again).
class Life {
public:
    Life() : token_(std::make_shared<char>()) {}
    Life(const Life&) = delete;
    Life& operator=(const Life&) = delete;
    void End() { token_.reset(); }
    void Renew() { token_ = std::make_shared<char>(); }
    std::weak_ptr<const char> Token() const { return token_; }

private:
    std::shared_ptr<const char> token_;
};

// Base of all that can own callbacks: objects, components, managers, player-data modules.
class Living {
public:
    Living() = default;
    virtual ~Living() = default;
    const Life& Lifetime() const { return life_; }

protected:
    void EndLife() { life_.End(); }

private:
    Life life_;
};

// Who a callback belongs to: pass `this`, or a Life such as a menu's Showing().
class Owner {
public:
    Owner(const Living* living) : token_(living->Lifetime().Token()), identity_(living) {}
    Owner(const Life& life) : token_(life.Token()), identity_(&life) {}
    bool Alive() const { return !token_.expired(); }
    const void* Identity() const { return identity_; }  // for "remove all of this owner's"; never followed

private:
    std::weak_ptr<const char> token_;
    const void* identity_;
};

// Observes an object that somebody else owns; reads as empty once it is gone.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object_(object) {
        if (object) token_ = object->Lifetime().Token();
    }
    T* Get() const { return token_.expired() ? nullptr : object_; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (T* object = Get()) return *object;
        throw std::runtime_error(object_ ? "the object no longer exists" : "no object is set");
    }
    explicit operator bool() const { return Get() != nullptr; }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

private:
    T* object_ = nullptr;
    std::weak_ptr<const char> token_;
};
