// The fields of a component that a template sets and a clone copies. A component lists them once:
//
//     void Fields(FieldVisitor& field) override {
//         field("closeButton", closeButton);   // Ref<Button>: the template gives a node's path
//         field("speed", speed);
//     }
//
// Kinds: bool, int, float, string, enum (its number), Vec2, Vec4, Color, Ref<GameObject>, Ref<any component>, and vectors of them.
// A type of one's own becomes a kind by specialising FieldKind.
#pragma once
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/Geometry.h"
#include "lib/Life.h"

class Component;
class GameObject;

// What a field needs to know of its surroundings.
class FieldContext {
public:
    virtual ~FieldContext() = default;
    virtual GameObject* Node(std::string_view path) = 0;            // reading: from the component's own node, then from the root
    virtual GameObject* Copied(GameObject* original) = 0;           // cloning: the copy of a node, or the node itself when outside
};

template <class T, class = void>
struct FieldKind;  // static void Read(T&, const std::string& text, FieldContext&); static void Copy(T& to, const T& from, FieldContext&);

class FieldVisitor {
public:
    virtual ~FieldVisitor() = default;
    template <class T>
    void operator()(const char* name, T& value) {
        static constexpr Kind kind{
            [](void* field, const std::string& text, FieldContext& context) { FieldKind<T>::Read(*static_cast<T*>(field), text, context); },
            [](void* to, const void* from, FieldContext& context) {
                FieldKind<T>::Copy(*static_cast<T*>(to), *static_cast<const T*>(from), context);
            }};
        Visit(name, &value, kind);
    }

protected:
    struct Kind {
        void (*read)(void* field, const std::string& text, FieldContext&);
        void (*copy)(void* to, const void* from, FieldContext&);
    };
    virtual void Visit(const char* name, void* field, const Kind& kind) = 0;
};

namespace FieldText {  // the text forms; each throws std::runtime_error for a text that does not fit
void Parse(const std::string& text, bool& value);     // "yes", "no"
void Parse(const std::string& text, int& value);
void Parse(const std::string& text, float& value);
void Parse(const std::string& text, std::string& value);
void Parse(const std::string& text, Vec2& value);     // "120 40"
void Parse(const std::string& text, Vec4& value);
void Parse(const std::string& text, Color& value);    // "#ffcc00", "#ffcc0080"
std::vector<std::string> List(const std::string& text);  // "a, b, c"
}  // namespace FieldText

template <class T>
struct FieldKind<T, std::void_t<decltype(FieldText::Parse(std::string(), std::declval<T&>()))>> {
    static void Read(T& value, const std::string& text, FieldContext&) { FieldText::Parse(text, value); }
    static void Copy(T& to, const T& from, FieldContext&) { to = from; }
};

template <class T>
struct FieldKind<T, std::enable_if_t<std::is_enum_v<T>>> {
    static void Read(T& value, const std::string& text, FieldContext&) {
        int number = 0;
        FieldText::Parse(text, number);
        value = static_cast<T>(number);
    }
    static void Copy(T& to, const T& from, FieldContext&) { to = from; }
};

template <class T>
struct FieldKind<std::vector<T>> {
    static void Read(std::vector<T>& values, const std::string& text, FieldContext& context) {
        values.clear();
        for (const std::string& item : FieldText::List(text)) FieldKind<T>::Read(values.emplace_back(), item, context);
    }
    static void Copy(std::vector<T>& to, const std::vector<T>& from, FieldContext& context) {
        to.resize(from.size());
        for (std::size_t i = 0; i < from.size(); ++i) FieldKind<T>::Copy(to[i], from[i], context);
    }
};

template <>
struct FieldKind<Ref<GameObject>> {
    static void Read(Ref<GameObject>& value, const std::string& text, FieldContext& context);
    static void Copy(Ref<GameObject>& to, const Ref<GameObject>& from, FieldContext& context);
};
// Ref<SomeComponent> stands in GameObject.h.
