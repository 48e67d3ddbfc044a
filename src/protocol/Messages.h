// Messages <-> JSON by number or full name, from a descriptor set read at run time: no generated classes.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "lib/Json.h"

class Messages {
public:
    // `descriptorSet`: what `protoc --include_imports --descriptor_set_out` wrote.
    explicit Messages(const std::string& descriptorSet);
    ~Messages();
    // By the schema of this build.
    static const Messages& Instance();

    static std::string NameOf(int number);
    bool Has(std::string_view name) const;
    // Every field appears under its JSON name, defaults too; 64-bit integers are strings, bytes are Base64.
    // Both throw std::runtime_error for an unknown message; errors never hold a message's contents.
    Json Decode(std::string_view name, std::string_view bytes) const;
    Json Decode(int number, std::string_view bytes) const { return Decode(NameOf(number), bytes); }
    // Takes JSON names and declared names; a field that the message lacks, or a value that does not fit, throws.
    std::string Encode(std::string_view name, const Json& value) const;
    std::string Encode(int number, const Json& value) const { return Encode(NameOf(number), value); }

private:
    struct Schemas;
    std::unique_ptr<Schemas> schemas_;
};
