// The game server's entity definitions as the client mirrors them: the data types, and the entity types with their properties
// and methods. Every name, id and flag is the server's.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "lib/Bytes.h"
#include "lib/Json.h"

// How a value of one type lies in a stream: little-endian, without gaps, headers or tags. A record's fields and a list's elements
// follow one another; lists and texts begin with their count.
class EntityDataType {
public:
    virtual ~EntityDataType() = default;
    virtual Json createFromStreamEx(ByteReader& stream) const = 0;                // throws when the stream ends too early
    virtual void addToStreamEx(ByteWriter& message, const Json& value) const = 0;  // what `value` lacks is written as 0 or empty
};

struct EntityProperty {
    std::string name;
    std::uint16_t id;
    std::uint32_t flags;
    std::int16_t alias;                                                           // its number in updates
    std::shared_ptr<const EntityDataType> type;
    bool IsBase() const { return flags == 32 || flags == 64; }
    bool IsOwnerOnly() const { return flags == 8 || flags == 16; }
};

struct EntityMethod {
    std::string name;
    std::uint16_t id;
    std::int16_t alias;                                                           // -1: called by its id
    std::vector<std::shared_ptr<const EntityDataType>> arguments;
};

struct EntityModule {
    std::string name;
    std::uint16_t id;
    std::vector<EntityProperty> properties;
    std::vector<EntityMethod> clientMethods, baseMethods;
    const EntityProperty* Property(int alias) const;                              // null when there is none, as below
    const EntityProperty* Property(std::string_view name) const;
    const EntityMethod* ClientMethod(int alias) const;
    const EntityMethod* ClientMethod(std::string_view name) const;
    const EntityMethod* BaseMethod(int id) const;
    const EntityMethod* BaseMethod(std::string_view name) const;
};

class EntityDef {
public:
    using Type = std::shared_ptr<const EntityDataType>;                           // null for a name that the client has no type for
    static const EntityDef& Instance();
    EntityDef();

    std::map<std::string, std::uint16_t, std::less<>> datatype2id;
    std::map<std::string, Type, std::less<>> datatypes;
    std::map<std::uint16_t, Type> id2datatypes;
    std::map<std::string, EntityModule, std::less<>> moduledefs;
    std::map<std::uint16_t, const EntityModule*> idmoduledefs;

private:
    void initDataTypes();
    void initDefTypes();
    void initScriptModules();
};
