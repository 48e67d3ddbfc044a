// Writes values into a buffer and reads them back: numbers, texts, collections, records by the names of their fields, and values whose
// type is known only at run time. What types there are and how each is written stands in Serder.h.
//
//     BinarySerdeSupport().Ser(record, buffer);
//     BinarySerdeSupport().De(record, buffer);         // throws when the bytes are damaged, and leaves the record and the buffer alone
//
// A support serves one value at a time, since it remembers what it has met: a text or a shared value is written once.
#pragma once
#include <cstring>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>

#include "lib/serde/SerdeBuffer.h"

class SerSup;

// Of names: fields and types are found by it.
template <class Character>
constexpr std::int64_t GetStringHash64(std::basic_string_view<Character> text) {
    std::int64_t hash = 0;
    for (const Character unit : text) hash = (hash * 127 + static_cast<std::make_unsigned_t<Character>>(unit)) % 0x9D9B0670A817C5;
    return hash;
}
constexpr std::int64_t GetStringHash64(const char* name) { return GetStringHash64(std::string_view(name)); }

// What a value says of its type when whoever reads it can't know it.
struct SerdeType {
    enum class Category : std::uint8_t { Null, Normal, GenericDefinition, GenericInstance, ArrayInstance };
    std::string name;
    Category category = Category::Normal;
    std::uint8_t parameters = 0;                        // of a definition
    std::vector<const SerdeType*> parts{};              // an array's element; an instance's definition and its arguments
    void (*ser)(const void* value, SerdeBuffer& buffer, SerSup& sup) = nullptr;
    std::shared_ptr<void> (*de)(SerdeBuffer& buffer, SerSup& sup) = nullptr;
    std::int64_t Tag() const { return GetStringHash64(std::string_view(name)); }

    static const SerdeType* Find(std::int64_t tag);     // null for one that this program never makes an object of
    static const SerdeType& Add(const SerdeType& type); // before main
};

// A value of any type, or none.
class SerdeObject {
public:
    SerdeObject() = default;
    template <class T>
    explicit SerdeObject(std::shared_ptr<T> value);
    template <class T>
    std::shared_ptr<T> As() const;                      // null when it is of another type

private:
    friend SerSup;
    const SerdeType* type_ = nullptr;
    std::shared_ptr<void> value_;
};

class SerSup {
public:
    virtual ~SerSup() = default;

    template <class T>
    void Ser(const T& value, SerdeBuffer& buffer);
    template <class T>
    void De(T& value, SerdeBuffer& buffer);

    // By the types' own serders, of what lies within a value.
    template <class T>
    void Write(const T& value, SerdeBuffer& buffer);
    template <class T>
    void Read(T& value, SerdeBuffer& buffer);
    template <class T>
    void WriteShared(const T* value, SerdeBuffer& buffer);
    template <class T>
    std::shared_ptr<T> ReadShared(SerdeBuffer& buffer);
    void SerDyn(const SerdeObject& value, SerdeBuffer& buffer);
    void DeDyn(SerdeObject& value, SerdeBuffer& buffer);
    void WriteType(const SerdeType* type, SerdeBuffer& buffer);
    const SerdeType* ReadType(SerdeBuffer& buffer);     // null for none, and for one that isn't known here

    virtual bool ReadBool(SerdeBuffer& buffer) = 0;
    virtual void WriteBool(bool value, SerdeBuffer& buffer) = 0;
    virtual std::uint8_t ReadByte(SerdeBuffer& buffer) = 0;
    virtual void WriteByte(std::uint8_t value, SerdeBuffer& buffer) = 0;
    virtual char16_t ReadChar(SerdeBuffer& buffer) = 0;
    virtual void WriteChar(char16_t value, SerdeBuffer& buffer) = 0;
    virtual std::int16_t ReadI16(SerdeBuffer& buffer) = 0;
    virtual void WriteI16(std::int16_t value, SerdeBuffer& buffer) = 0;
    virtual std::int32_t ReadI32(SerdeBuffer& buffer) = 0;
    virtual void WriteI32(std::int32_t value, SerdeBuffer& buffer) = 0;
    virtual std::int64_t ReadI64(SerdeBuffer& buffer) = 0;
    virtual void WriteI64(std::int64_t value, SerdeBuffer& buffer) = 0;
    virtual float ReadF32(SerdeBuffer& buffer) = 0;
    virtual void WriteF32(float value, SerdeBuffer& buffer) = 0;
    virtual double ReadF64(SerdeBuffer& buffer) = 0;
    virtual void WriteF64(double value, SerdeBuffer& buffer) = 0;
    virtual std::string ReadString(SerdeBuffer& buffer) = 0;
    virtual void WriteString(std::string_view value, SerdeBuffer& buffer) = 0;
    // A number whose place is kept free until it is known: a length, or where something lies.
    virtual void ReserveIntFixed(SerdeBuffer& buffer) = 0;
    virtual void WriteIntFixed(std::int32_t value, const SerdeBuffer& buffer, std::int32_t index) = 0;
    virtual std::int32_t ReadIntFixed(const SerdeBuffer& buffer, std::int32_t index) = 0;
    virtual std::int64_t ReadTag(SerdeBuffer& buffer) = 0;
    virtual void WriteTag(const char* name, std::int64_t tag, SerdeBuffer& buffer) = 0;

    std::int32_t ReadCount(SerdeBuffer& buffer);        // of things that take a byte at least
    std::int32_t ReadEnd(SerdeBuffer& buffer);          // where what begins here with its length ends

private:
    static constexpr int deepest = 100;                 // of values within values
    enum Reference { Absent = 0, Inline = 1, Dynamic = 2 };  // or how far back the value lies
    bool WriteKnown(std::int32_t& place, SerdeBuffer& buffer);
    std::int32_t& PlaceOf(std::string_view text) { return texts_.try_emplace(text, -1).first->second; }
    std::int32_t& PlaceOf(const void* value, const SerdeType& type) { return serGraph_.try_emplace({value, &type}, -1).first->second; }

    std::map<std::pair<const void*, const SerdeType*>, std::int32_t> serGraph_;  // by their places in the buffer
    std::unordered_map<std::string_view, std::int32_t> texts_;
    std::unordered_map<std::int32_t, SerdeObject> deGraph_;
    int depth_ = 0;
};

// Little-endian, without marks: who reads must ask for what was written.
class BinarySerdeSupport : public SerSup {
public:
    bool ReadBool(SerdeBuffer& buffer) override { return ReadByte(buffer) != 0; }
    void WriteBool(bool value, SerdeBuffer& buffer) override { WriteByte(value, buffer); }
    std::uint8_t ReadByte(SerdeBuffer& buffer) override { return Number<std::uint8_t>(buffer); }
    void WriteByte(std::uint8_t value, SerdeBuffer& buffer) override { Put(value, buffer); }
    char16_t ReadChar(SerdeBuffer& buffer) override { return Number<char16_t>(buffer); }
    void WriteChar(char16_t value, SerdeBuffer& buffer) override { Put(value, buffer); }
    std::int16_t ReadI16(SerdeBuffer& buffer) override { return Number<std::int16_t>(buffer); }
    void WriteI16(std::int16_t value, SerdeBuffer& buffer) override { Put(value, buffer); }
    std::int32_t ReadI32(SerdeBuffer& buffer) override { return Number<std::int32_t>(buffer); }
    void WriteI32(std::int32_t value, SerdeBuffer& buffer) override { Put(value, buffer); }
    std::int64_t ReadI64(SerdeBuffer& buffer) override { return Number<std::int64_t>(buffer); }
    void WriteI64(std::int64_t value, SerdeBuffer& buffer) override { Put(value, buffer); }
    float ReadF32(SerdeBuffer& buffer) override { return Number<float>(buffer); }
    void WriteF32(float value, SerdeBuffer& buffer) override { Put(value, buffer); }
    double ReadF64(SerdeBuffer& buffer) override { return Number<double>(buffer); }
    void WriteF64(double value, SerdeBuffer& buffer) override { Put(value, buffer); }
    std::string ReadString(SerdeBuffer& buffer) override;
    void WriteString(std::string_view value, SerdeBuffer& buffer) override;
    void ReserveIntFixed(SerdeBuffer& buffer) override { buffer.Put(4); }
    void WriteIntFixed(std::int32_t value, const SerdeBuffer& buffer, std::int32_t index) override;
    std::int32_t ReadIntFixed(const SerdeBuffer& buffer, std::int32_t index) override;
    std::int64_t ReadTag(SerdeBuffer& buffer) override { return ReadI64(buffer); }
    void WriteTag(const char*, std::int64_t tag, SerdeBuffer& buffer) override { WriteI64(tag, buffer); }

private:
    template <class T>
    static T Number(SerdeBuffer& buffer) {
        T value;
        std::memcpy(&value, buffer.Take(sizeof value).data(), sizeof value);
        return value;
    }
    template <class T>
    static void Put(T value, SerdeBuffer& buffer) {
        std::memcpy(buffer.Put(sizeof value).data(), &value, sizeof value);
    }
};
