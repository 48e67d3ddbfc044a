// How each type is written: numbers, enumerations, texts, collections, objects, and records, which list their fields once:
//
//     struct FrameStatus {
//         double dt = 0;
//         int fps = 0;
//         static constexpr auto serde = SerdeFields("Logging.FrameStatus", SerdeField("dt", &FrameStatus::dt), SerdeField("fps", &FrameStatus::fps));
//     };
//
// Fields are found by their names: a reader passes over those that it doesn't know and leaves those that are missing as they are.
// A `std::shared_ptr` may be null, and one that occurs twice is the same value afterwards, too.
#pragma once
#include <list>
#include <stdexcept>
#include <tuple>
#include <unordered_set>

#include "lib/RingBuffer.h"
#include "lib/serde/SerSup.h"

// Tagged and Ids put a table in front of the values that says where each field lies, so the reader
// may know other fields than the writer. Compact has neither table nor length: both sides must
// list the same fields in the same order, and nothing can be passed over.
enum class SerdeForm {
    Tagged,
    Ids,      // each field has a number below 256 in the place of its name
    Compact,  // the values alone, one after the other: for what never changes
};

// Names one member and the tag it is found by: the hash of the name, or a number given outright,
// as Ids needs. The name is kept as a pointer, so it must outlive the field, as a literal does.
template <class Record, class Value>
struct SerdeField {
    constexpr SerdeField(const char* name, Value Record::*member) : SerdeField(name, member, GetStringHash64(name)) {}
    constexpr SerdeField(const char* name, Value Record::*member, std::int64_t tag) : name(name), member(member), tag(tag) {}
    const char* name;
    Value Record::*member;
    std::int64_t tag;
};

template <SerdeForm kind, class... Fields>
struct SerdeRecord {
    static constexpr SerdeForm form = kind;
    const char* name;
    std::tuple<Fields...> fields;
};
template <SerdeForm form = SerdeForm::Tagged, class... Fields>
constexpr SerdeRecord<form, Fields...> SerdeFields(const char* name, Fields... fields) {
    const std::int64_t tags[] = {fields.tag..., -1};
    // Each tag is compared with those before it. In a constexpr serde the throw is a compile
    // error. Compact writes no tags, so there they may be alike.
    for (std::size_t i = 0; form != SerdeForm::Compact && i < sizeof...(fields); ++i)
        for (std::size_t k = 0; k < i; ++k)
            if (tags[i] == tags[k]) throw std::logic_error("two fields have one tag");
    return {name, {fields...}};
}
template <class T>
constexpr const auto& serdeOf = T::serde;               // specialised for types that don't say it themselves

// Records. The others follow as specialisations.
template <class T>
struct Serder {
    static constexpr bool byReference = false;          // what a value may share with another, or lack
    static constexpr SerdeForm form = std::remove_cvref_t<decltype(serdeOf<T>)>::form;
    static SerdeType Type() { return {serdeOf<T>.name}; }

    // Writes the record's length, the number of fields, a tag and a place for each, then the
    // values. In binary a Tagged record with a double and an int has 4 + 4 + 2 * 12 = 32 bytes
    // before its values; these lie at 32 and 40, and the length is 44.
    static void Ser(const T& value, SerdeBuffer& buffer, SerSup& sup) {
        std::apply([&](const auto&... field) {
            if constexpr (form == SerdeForm::Compact) {
                (sup.Write(value.*field.member, buffer), ...);
            } else {
                const std::int32_t start = buffer.offset;
                sup.ReserveIntFixed(buffer);
                sup.WriteI32(sizeof...(field), buffer);
                // Remembers where each place was reserved, to be filled in when its value's turn
                // comes; the extra one avoids an array of none.
                std::int32_t slots[sizeof...(field) + 1], *slot = slots;
                const auto list = [&](const auto& one) {
                    if constexpr (form == SerdeForm::Ids) sup.WriteByte(static_cast<std::uint8_t>(one.tag), buffer);
                    else sup.WriteTag(one.name, one.tag, buffer);
                    *slot++ = buffer.offset;
                    sup.ReserveIntFixed(buffer);
                };
                (list(field), ...);
                // Back to the first: the comma runs over the fields in the same order as before,
                // so each place meets its own value. Places count from the record's start, so they
                // hold wherever the record lies.
                slot = slots;
                ((sup.WriteIntFixed(buffer.offset - start, buffer, *slot++), sup.Write(value.*field.member, buffer)), ...);
                sup.WriteIntFixed(buffer.offset - start, buffer, start);
            }
        }, serdeOf<T>.fields);
    }
    // Reads the whole table first, then the known fields in the order of this program, whatever
    // order they were written in.
    static void De(T& value, SerdeBuffer& buffer, SerSup& sup) {
        std::apply([&](const auto&... field) {
            if constexpr (form == SerdeForm::Compact) {
                (sup.Read(value.*field.member, buffer), ...);
            } else {
                const std::int32_t start = buffer.offset, end = sup.ReadEnd(buffer);
                // -1 stands for a field that the table hasn't named.
                std::int32_t places[] = {(static_cast<void>(field), -1)..., -1}, *place = places;
                for (std::int32_t left = sup.ReadCount(buffer); left > 0; --left) {
                    const std::int64_t tag = form == SerdeForm::Ids ? sup.ReadByte(buffer) : sup.ReadTag(buffer);
                    const std::int32_t at = sup.ReadIntFixed(buffer, buffer.offset);
                    sup.ReserveIntFixed(buffer);
                    // Checked for unknown fields as well, before a place is ever used as an
                    // offset.
                    if (at < 0 || at > end - start) throw std::out_of_range("a field lies outside its record");
                    // Every field compares its tag with this entry. An unknown tag matches none;
                    // of two entries with one tag the later counts.
                    place = places;
                    ((*place = field.tag == tag ? at : *place, ++place), ...);
                }
                place = places;
                // Takes its place before it may return, so that a missing field doesn't shift
                // those behind it.
                const auto read = [&](auto& member) {
                    const std::int32_t at = *place++;
                    if (at < 0) return;
                    buffer.offset = start + at;
                    sup.Read(member, buffer);
                };
                (read(value.*field.member), ...);
                // Past the unread values, too; the last field read needn't be the last in the
                // data.
                buffer.offset = end;
            }
        }, serdeOf<T>.fields);
    }
};

// There is one object for each type, and its address stands for the type: As and the places of
// shared values compare by it.
template <class T>
const SerdeType& SerdeTypeOf() {
    static const SerdeType type = [] {
        SerdeType made = Serder<T>::Type();
        made.ser = [](const void* value, SerdeBuffer& buffer, SerSup& sup) { sup.Write(*static_cast<const T*>(value), buffer); };
        made.de = [](SerdeBuffer& buffer, SerSup& sup) -> std::shared_ptr<void> {
            // Write makes a reference of such a value, so it must be read as one; the others are
            // read straight into a new object.
            if constexpr (Serder<T>::byReference) return sup.ReadShared<T>(buffer);
            const auto value = std::make_shared<T>();
            sup.Read(*value, buffer);
            return value;
        };
        return made;
    }();
    return type;
}
// A type made of others: an array's element, or a definition ("Dictionary`2") and its arguments.
template <class... Parts>
SerdeType SerdeTypeFrom(SerdeType::Category category, std::string name, const SerdeType* definition = nullptr) {
    // The name is hashed into the tag, so its spelling belongs to the data: a vector of int is
    // i32[], a map from text to int is Dictionary`2[text,i32,] with the comma at the end.
    SerdeType made{definition ? definition->name + "[" : "", category};
    if (definition) made.parts.push_back(definition);
    ((made.parts.push_back(&SerdeTypeOf<Parts>()), made.name += SerdeTypeOf<Parts>().name + (definition ? "," : "")), ...);
    made.name += name;
    return made;
}
template <class... Arguments>
SerdeType SerdeInstance(const SerdeType& definition) { return SerdeTypeFrom<Arguments...>(SerdeType::Category::GenericInstance, "]", &definition); }

template <class T>
    requires std::is_arithmetic_v<T>
struct Serder<T> {
    static constexpr bool byReference = false;
    // bool and char16_t come first, since by size they would be named u8 and u16; an int is i32, a
    // double f64.
    static SerdeType Type() {
        if constexpr (std::is_same_v<T, bool>) return {"bool"};
        if constexpr (std::is_same_v<T, char16_t>) return {"char"};
        return {(std::is_floating_point_v<T> ? "f" : std::is_signed_v<T> ? "i" : "u") + std::to_string(sizeof(T) * 8)};
    }
    // Unsigned numbers go through the signed one of their size and keep their bits: 4294967295 is
    // written as -1 and cast back by De.
    static void Ser(T value, SerdeBuffer& buffer, SerSup& sup) {
        if constexpr (std::is_same_v<T, bool>) sup.WriteBool(value, buffer);
        else if constexpr (std::is_same_v<T, char16_t>) sup.WriteChar(value, buffer);
        else if constexpr (std::is_same_v<T, float>) sup.WriteF32(value, buffer);
        else if constexpr (std::is_same_v<T, double>) sup.WriteF64(value, buffer);
        else if constexpr (sizeof(T) == 1) sup.WriteByte(static_cast<std::uint8_t>(value), buffer);
        else if constexpr (sizeof(T) == 2) sup.WriteI16(static_cast<std::int16_t>(value), buffer);
        else if constexpr (sizeof(T) == 4) sup.WriteI32(static_cast<std::int32_t>(value), buffer);
        else sup.WriteI64(static_cast<std::int64_t>(value), buffer);
    }
    static void De(T& value, SerdeBuffer& buffer, SerSup& sup) {
        if constexpr (std::is_same_v<T, bool>) value = sup.ReadBool(buffer);
        else if constexpr (std::is_same_v<T, char16_t>) value = sup.ReadChar(buffer);
        else if constexpr (std::is_same_v<T, float>) value = sup.ReadF32(buffer);
        else if constexpr (std::is_same_v<T, double>) value = sup.ReadF64(buffer);
        else if constexpr (sizeof(T) == 1) value = static_cast<T>(sup.ReadByte(buffer));
        else if constexpr (sizeof(T) == 2) value = static_cast<T>(sup.ReadI16(buffer));
        else if constexpr (sizeof(T) == 4) value = static_cast<T>(sup.ReadI32(buffer));
        else value = static_cast<T>(sup.ReadI64(buffer));
    }
};

// In eight bytes, whatever the program keeps it in, unless this is specialised.
template <class T>
struct SerdeEnumSize { using Number = std::int64_t; };
template <class T>
    requires std::is_enum_v<T>
struct Serder<T> {
    using Number = typename SerdeEnumSize<T>::Number;
    static constexpr bool byReference = false;
    static void Ser(T value, SerdeBuffer& buffer, SerSup& sup) { sup.Write(static_cast<Number>(value), buffer); }
    static void De(T& value, SerdeBuffer& buffer, SerSup& sup) {
        Number number{};
        sup.Read(number, buffer);
        value = static_cast<T>(number);
    }
};

template <>
struct Serder<std::string> {
    static constexpr bool byReference = true;
    static SerdeType Type() { return {"text"}; }
    static void Ser(const std::string& value, SerdeBuffer& buffer, SerSup& sup) { sup.WriteString(value, buffer); }
    static void De(std::string& value, SerdeBuffer& buffer, SerSup& sup) { value = sup.ReadString(buffer); }
};

template <class Key, class Value>
struct Serder<std::pair<Key, Value>> {
    static constexpr bool byReference = false;
    static SerdeType Type() {
        // Static, because the instance keeps its address in parts.
        static const SerdeType definition{"KeyValuePair`2", SerdeType::Category::GenericDefinition, 2};
        // A map's own pairs have a const key; taking that off gives them the type that is read
        // back.
        return SerdeInstance<std::remove_const_t<Key>, Value>(definition);
    }
    static void Ser(const std::pair<Key, Value>& value, SerdeBuffer& buffer, SerSup& sup) {
        sup.Write(value.first, buffer);
        sup.Write(value.second, buffer);
    }
    static void De(std::pair<Key, Value>& value, SerdeBuffer& buffer, SerSup& sup) {
        sup.Read(value.first, buffer);
        sup.Read(value.second, buffer);
    }
};

// Whatever takes one element after the other.
template <class Collection, class Element>
struct SerdeCollection {
    static constexpr bool byReference = true;
    static void Ser(const Collection& values, SerdeBuffer& buffer, SerSup& sup) {
        sup.WriteI32(static_cast<std::int32_t>(std::size(values)), buffer);
        for (const auto& value : values) sup.Write(value, buffer);
    }
    // Adds to what the collection holds; ReadShared hands in an empty one.
    static void De(Collection& values, SerdeBuffer& buffer, SerSup& sup) {
        for (std::int32_t left = sup.ReadCount(buffer); left > 0; --left) {
            // New each time, so a field missing from one record doesn't take over that of the one
            // before.
            Element value{};
            sup.Read(value, buffer);
            // Picks by what the collection offers: push_back for vectors and lists, at for maps,
            // where a second key throws, then Add, and else insert, which drops what a set already
            // has.
            if constexpr (requires { values.push_back(value); }) values.push_back(std::move(value));
            else if constexpr (requires { values.at(value.first); }) Insert(values, std::move(value));
            else if constexpr (requires { values.Add(value); }) values.Add(std::move(value));
            else values.insert(std::move(value));
        }
    }

private:
    static void Insert(Collection& values, Element value) {
        if (!values.insert(std::move(value)).second) throw std::runtime_error("a key occurs twice");
    }
};
template <class T>
struct Serder<std::vector<T>> : SerdeCollection<std::vector<T>, T> {
    static SerdeType Type() { return SerdeTypeFrom<T>(SerdeType::Category::ArrayInstance, "[]"); }
};
template <class T>
struct Serder<std::list<T>> : SerdeCollection<std::list<T>, T> {
    // Written like a vector, yet of another type: a SerdeObject that holds one doesn't give out
    // the other.
    static SerdeType Type() {
        static const SerdeType definition{"List`1", SerdeType::Category::GenericDefinition, 1};
        return SerdeInstance<T>(definition);
    }
};
template <class T>
struct Serder<std::unordered_set<T>> : SerdeCollection<std::unordered_set<T>, T> {
    static SerdeType Type() {
        static const SerdeType definition{"HashSet`1", SerdeType::Category::GenericDefinition, 1};
        return SerdeInstance<T>(definition);
    }
};
template <class T>
struct Serder<RingBuffer<T>> : SerdeCollection<RingBuffer<T>, T> {
    static SerdeType Type() {
        static const SerdeType definition{"Tarvik.Collections.RingBuffer`1", SerdeType::Category::GenericDefinition, 1};
        return SerdeInstance<T>(definition);
    }
};
template <class Key, class Value>
struct Serder<std::unordered_map<Key, Value>> : SerdeCollection<std::unordered_map<Key, Value>, std::pair<Key, Value>> {
    static SerdeType Type() {
        static const SerdeType definition{"Dictionary`2", SerdeType::Category::GenericDefinition, 2};
        return SerdeInstance<Key, Value>(definition);
    }
};

// T's type is used as its own, so a vector is written alike whether it is held directly or by
// pointer. A record isn't: behind a pointer it has a reference in front.
template <class T>
struct Serder<std::shared_ptr<T>> {
    static constexpr bool byReference = false;          // it is the reference
    static SerdeType Type() { return Serder<T>::Type(); }
    static void Ser(const std::shared_ptr<T>& value, SerdeBuffer& buffer, SerSup& sup) { sup.WriteShared(value.get(), buffer); }
    static void De(std::shared_ptr<T>& value, SerdeBuffer& buffer, SerSup& sup) { value = sup.ReadShared<T>(buffer); }
};
template <>
struct Serder<SerdeObject> {
    static constexpr bool byReference = false;
    static SerdeType Type() { return {"object"}; }
    static void Ser(const SerdeObject& value, SerdeBuffer& buffer, SerSup& sup) { sup.SerDyn(value, buffer); }
    static void De(SerdeObject& value, SerdeBuffer& buffer, SerSup& sup) { sup.DeDyn(value, buffer); }
};

// Known before main begins, by being used anywhere in the program.
template <class T>
struct SerdeKnown { static inline const SerdeType& type = SerdeType::Add(SerdeTypeOf<T>()); };
// Naming SerdeKnown here is what registers T, so Find knows it when data is read. A null pointer
// makes an empty object.
template <class T>
SerdeObject::SerdeObject(std::shared_ptr<T> value) : type_(value ? &SerdeKnown<T>::type : nullptr), value_(std::move(value)) {}
// Compares the exact type: asking for a base class of what was put in gives null, too.
template <class T>
std::shared_ptr<T> SerdeObject::As() const { return type_ == &SerdeKnown<T>::type ? std::static_pointer_cast<T>(value_) : nullptr; }

// The places hold for one buffer, so they are forgotten first. The maps keep views of the texts
// and addresses of the values, so nothing within value may change or move meanwhile.
template <class T>
void SerSup::Ser(const T& value, SerdeBuffer& buffer) {
    serGraph_.clear();
    texts_.clear();
    Write(value, buffer);
}
template <class T>
void SerSup::De(T& value, SerdeBuffer& buffer) {
    deGraph_.clear();
    depth_ = 0;
    // Starting from value and not from T() lets fields missing in the data keep what they had;
    // reading into a copy keeps a throw from leaving a half-read value.
    T read = value;
    SerdeBuffer behind = buffer;
    Read(read, behind);
    value = std::move(read);
    buffer = std::move(behind);
}
template <class T>
void SerSup::Write(const T& value, SerdeBuffer& buffer) {
    if constexpr (Serder<T>::byReference) WriteShared(&value, buffer);
    else Serder<T>::Ser(value, buffer, *this);
}
template <class T>
void SerSup::Read(T& value, SerdeBuffer& buffer) {
    if constexpr (Serder<T>::byReference) {
        const std::shared_ptr<T> shared = ReadShared<T>(buffer);
        // Copied, since deGraph_ keeps the object for references still to come; a null becomes a
        // default value.
        value = shared ? *shared : T();
    } else {
        Serder<T>::De(value, buffer, *this);
    }
}
template <class T>
void SerSup::WriteShared(const T* value, SerdeBuffer& buffer) {
    if (!value) return WriteI32(Absent, buffer);
    std::int32_t* place = nullptr;
    // Texts are known by content, so equal ones in different places are written once. All else
    // needs address and type, because a record and its first member can share an address.
    if constexpr (std::is_same_v<T, std::string>) place = &PlaceOf(*value);
    else place = &PlaceOf(value, SerdeTypeOf<T>());
    // WriteKnown has noted the place by now, so a value that leads back to itself ends in a
    // reference instead of an endless descent.
    if (!WriteKnown(*place, buffer)) Serder<T>::Ser(*value, buffer, *this);
}
template <class T>
std::shared_ptr<T> SerSup::ReadShared(SerdeBuffer& buffer) {
    // The start is taken before the code is read, since ways back count from there: a code of -30
    // at 50 means the value at 20.
    const std::int32_t start = buffer.offset, code = ReadI32(buffer);
    if (code == Absent) return nullptr;
    if (code > Dynamic) throw std::runtime_error("unreachable offset: " + std::to_string(code));
    SerdeObject found;
    if (code == Inline) {
        const auto value = std::make_shared<T>();
        found = deGraph_[start] = SerdeObject(value);   // before it is read: what lies in it may lead back here
        // Bounds the recursion, to keep deeply nested data from using up the stack: the 100th
        // level passes, the 101st throws.
        if (++depth_ > deepest) throw std::out_of_range("values lie too deep within each other");
        Serder<T>::De(*value, buffer, *this);
        --depth_;
    } else if (code == Dynamic) {
        DeDyn(found, buffer);
        deGraph_[start] = found;
    } else if (const auto known = deGraph_.find(start + code); known != deGraph_.end()) {
        found = known->second;
    }
    // Null both when nothing was found and when the type is another; either way the reference is
    // refused.
    if (auto value = found.As<T>()) return value;
    throw std::runtime_error("a reference doesn't lead to a value of its type");
}
