// The event bus: messages by number (JSON) and by name (any object). Sending is a plain call: every listener has run when it returns.
#pragma once
#include <any>
#include <functional>
#include <list>
#include <memory>
#include <string>
#include <type_traits>
#include <unordered_map>

#include "lib/Json.h"
#include "lib/Life.h"
#include "lib/Log.h"

class QEventSystem {
public:
    using OnEvent = std::function<void(int key, const Json& baseMessage)>;
    using OnEvent_Obj = std::function<void(const std::string& key, const std::any& baseMessage)>;
    static QEventSystem& GetInstance();

    // False when the owner listens there already with the same code. A listener ends with its owner, or with UnRegister; one that fails
    // is logged, and the others hear the message.
    template <class Key>
    bool Register(Key key, const Owner& owner, OnEvent listener) { return Add(numbers_[Number(key)], owner, std::move(listener)); }
    template <class Key>
    void UnRegister(Key key, const Owner& owner) { Drop(numbers_, Number(key), owner); }
    template <class Key>
    bool Send(Key key, const Json& message = Json()) { return Walk(numbers_, Number(key), message); }

    bool Register_Obj(const std::string& key, const Owner& owner, OnEvent_Obj listener) { return Add(names_[key], owner, std::move(listener)); }
    void UnRegister_Obj(const std::string& key, const Owner& owner) { Drop(names_, key, owner); }
    bool Send_Obj(const std::string& key, const std::any& message) { return Walk(names_, key, message); }

    std::size_t ListenerCount() const;  // living ones, on both channels

private:
    template <class Listener>
    struct Entry {
        Owner owner;
        Listener listener;
        bool removed = false;
    };
    // Entries are shared, so that one which is removed while it runs stays valid until it returns.
    template <class Listener>
    using List = std::list<std::shared_ptr<Entry<Listener>>>;

    template <class Key>
    static int Number(Key key) {
        static_assert(std::is_enum_v<Key> || std::is_integral_v<Key>);
        return static_cast<int>(key);
    }
    template <class Listener>
    static bool Add(List<Listener>& list, const Owner& owner, Listener listener) {
        for (const auto& entry : list)
            if (!entry->removed && entry->owner.Alive() && entry->owner.Identity() == owner.Identity() && entry->listener.target_type() == listener.target_type())
                return false;
        list.push_back(std::make_shared<Entry<Listener>>(Entry<Listener>{owner, std::move(listener)}));
        return true;
    }
    template <class Map, class Key>
    void Drop(Map& map, const Key& key, const Owner& owner) {
        const auto found = map.find(key);
        if (found == map.end()) return;
        for (const auto& entry : found->second)
            if (entry->owner.Identity() == owner.Identity()) entry->removed = true;
        const auto ended = Sweep(found->second);
    }
    // Listeners added during the walk are called in it; removed ones are not.
    template <class Map, class Key, class Message>
    bool Walk(Map& map, const Key& key, const Message& message) {
        const auto found = map.find(key);
        if (found == map.end()) return false;
        auto& list = found->second;  // stays in the map for the whole run
        std::decay_t<decltype(list)> ended;
        ++walking_;
        const struct Leave {
            int& walking;
            ~Leave() { --walking; }
        } leave{walking_};
        for (auto place = list.begin(); place != list.end(); ++place) {
            const auto entry = *place;
            if (!entry->removed && entry->owner.Alive()) Guard([&] { return "event " + Named(key); }, [&] { entry->listener(key, message); });
        }
        if (walking_ == 1) ended = Sweep(list, true);
        return true;
    }
    // Takes the ended ones out. They are destroyed after that, since what a listener holds may come back here when it is let go.
    template <class ListType>
    ListType Sweep(ListType& list, bool lastWalk = false) {
        ListType ended;
        if (walking_ > 0 && !lastWalk) return ended;
        for (auto place = list.begin(); place != list.end();)
            if (const auto one = place++; (*one)->removed || !(*one)->owner.Alive()) ended.splice(ended.end(), list, one);
        return ended;
    }
    static std::string Named(int key) { return std::to_string(key); }
    static std::string Named(const std::string& key) { return key; }

    std::unordered_map<int, List<OnEvent>> numbers_;
    std::unordered_map<std::string, List<OnEvent_Obj>> names_;
    int walking_ = 0;
};
