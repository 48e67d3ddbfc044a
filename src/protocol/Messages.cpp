#include "protocol/Messages.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/descriptor.pb.h>

#include <charconv>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <deque>
#include <limits>
#include <map>
#include <stdexcept>

#include "lib/Base64.h"

extern const unsigned char messageSchema[];  // schema.cpp, made by the build
extern const std::size_t messageSchemaSize;

namespace pb = google::protobuf;
using FD = pb::FieldDescriptor;
using u64 = std::uint64_t;

namespace {
struct Schema;
struct Field {
    std::string name, declared;
    std::uint32_t number;
    FD::Type type;
    bool repeated, map, packed, presence;
    const Schema* sub = nullptr;  // for a map, its entry {key = 1, value = 2}
};
struct Schema {
    std::vector<Field> fields;
    Json blank;  // all defaults, copied to start a decode
    bool hasPresence = false;
    const Field* Find(u64 number) const {
        for (auto& f : fields)
            if (f.number == number) return &f;
        return nullptr;
    }
    const Field* Find(std::string_view name) const {
        for (auto& f : fields)
            if (f.name == name || f.declared == name) return &f;
        return nullptr;
    }
};

[[noreturn]] void Damaged() { throw std::runtime_error("message: damaged bytes"); }
[[noreturn]] void Unfit(const Field& f) { throw std::runtime_error("message: a value does not fit field " + f.declared); }

u64 WireOf(FD::Type t) {
    switch (t) {
        case FD::TYPE_DOUBLE:
        case FD::TYPE_FIXED64:
        case FD::TYPE_SFIXED64:
            return 1;
        case FD::TYPE_FLOAT:
        case FD::TYPE_FIXED32:
        case FD::TYPE_SFIXED32:
            return 5;
        case FD::TYPE_STRING:
        case FD::TYPE_BYTES:
        case FD::TYPE_MESSAGE:
            return 2;
        default:
            return 0;
    }
}

struct Reader {
    std::string_view left;
    std::string_view Take(u64 n) {
        if (n > left.size()) Damaged();
        const auto b = left.substr(0, n);
        left.remove_prefix(n);
        return b;
    }
    u64 Varint() {
        u64 v = 0;
        for (int s = 0; s < 70; s += 7) {
            const auto b = static_cast<unsigned char>(Take(1)[0]);
            v |= u64{b & 0x7fu} << s;
            if (b < 0x80) return v;
        }
        Damaged();
    }
    template <class T>
    T Fixed() {
        T v;
        std::memcpy(&v, Take(sizeof v).data(), sizeof v);
        return v;
    }
    std::string_view Bytes() { return Take(Varint()); }
    void Skip(u64 wire) {
        switch (wire) {
            case 0:
                Varint();
                break;
            case 1:
                Take(8);
                break;
            case 2:
                Bytes();
                break;
            case 5:
                Take(4);
                break;
            default:
                Damaged();  // groups are not used
        }
    }
};

void DecodeInto(const Schema& s, std::string_view in, Json& out, int depth);

// The float 0.1 reads 0.1 in the game, not 0.10000000149.
double Shortest(float v) {
    char text[32];
    double d = v;
    std::from_chars(text, std::to_chars(text, text + sizeof text, v).ptr, d);
    return d;
}

Json ReadValue(const Field& f, Reader& r, int depth) {
    switch (f.type) {
        case FD::TYPE_DOUBLE:
            return r.Fixed<double>();
        case FD::TYPE_FLOAT:
            return Shortest(r.Fixed<float>());
        case FD::TYPE_FIXED64:
            return std::to_string(r.Fixed<u64>());
        case FD::TYPE_SFIXED64:
            return std::to_string(r.Fixed<std::int64_t>());
        case FD::TYPE_FIXED32:
            return r.Fixed<std::uint32_t>();
        case FD::TYPE_SFIXED32:
            return r.Fixed<std::int32_t>();
        case FD::TYPE_INT64:
            return std::to_string(static_cast<std::int64_t>(r.Varint()));
        case FD::TYPE_UINT64:
            return std::to_string(r.Varint());
        case FD::TYPE_UINT32:
            return static_cast<std::uint32_t>(r.Varint());
        case FD::TYPE_SINT32:
        case FD::TYPE_SINT64: {
            const u64 v = r.Varint();
            const auto n = static_cast<std::int64_t>(v >> 1 ^ (~(v & 1) + 1));
            return f.type == FD::TYPE_SINT64 ? Json(std::to_string(n)) : Json(static_cast<std::int32_t>(n));
        }
        case FD::TYPE_BOOL:
            return r.Varint() != 0;
        case FD::TYPE_STRING:
            return r.Bytes();
        case FD::TYPE_BYTES:
            return Base64::Encode(r.Bytes());
        case FD::TYPE_MESSAGE: {
            Json j;
            DecodeInto(*f.sub, r.Bytes(), j, depth + 1);
            return j;
        }
        default:
            return static_cast<std::int32_t>(r.Varint());
    }
}

void ReadMapEntry(const Field& f, Reader& r, Json& slot, int depth) {
    Json e;
    DecodeInto(*f.sub, r.Bytes(), e, depth + 1);
    Json& value = e.at("value");
    if (value.isNull() && f.sub->fields[1].sub) value = f.sub->fields[1].sub->blank;  // an empty message may be left out
    const Json& key = e["key"];
    slot.set(key.isString() ? key.str() : key.dump(), value);
}

// A message that the sender has not set is absent, everything else appears.
void LeaveOutUnset(const Schema& s, Json& out) {
    for (const Field& f : s.fields)
        if (f.presence && out[f.name].isNull()) out.erase(f.name);
}

void DecodeInto(const Schema& s, std::string_view in, Json& out, int depth) {
    if (depth > 100) Damaged();
    if (!out.isObject()) out = s.blank;
    for (Reader r{in}; !r.left.empty();) {
        const u64 tag = r.Varint(), wire = tag & 7;
        const Field* f = s.Find(tag >> 3);
        const bool packed = f && f->repeated && wire == 2 && WireOf(f->type) != 2;
        if (!f || (wire != WireOf(f->type) && !packed)) {
            r.Skip(wire);
            continue;
        }  // of a later version
        Json& slot = out.at(f->name);
        if (f->map)
            ReadMapEntry(*f, r, slot, depth);
        else if (packed)
            for (Reader q{r.Bytes()}; !q.left.empty();) slot.push(ReadValue(*f, q, depth));
        else if (f->repeated)
            slot.push(ReadValue(*f, r, depth));
        else if (f->sub)
            DecodeInto(*f->sub, r.Bytes(), slot, depth + 1);  // a second part is merged
        else
            slot = ReadValue(*f, r, depth);
    }
    if (s.hasPresence) LeaveOutUnset(s, out);
}

void PutVarint(std::string& o, u64 v) {
    for (; v >= 0x80; v >>= 7) o += static_cast<char>(v | 0x80);
    o += static_cast<char>(v);
}
template <class T>
void PutFixed(std::string& o, T v) {
    o.append(reinterpret_cast<const char*>(&v), sizeof v);
}
void PutBytes(std::string& o, std::string_view b) {
    PutVarint(o, b.size());
    o += b;
}

// Numbers may come as numeric strings, and whole numbers as doubles.
template <class T>
T Whole(const Field& f, const Json& v) {
    const std::string text = v.isString() ? v.str() : v.type() == Json::Type::Double ? std::string() : v.dump();
    if (v.type() == Json::Type::Double) {
        const double d = v.f64();
        if (d != std::floor(d) || std::abs(d) > 9e15) Unfit(f);
        return Whole<T>(f, Json(static_cast<std::int64_t>(d)));
    }
    T n{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), n);
    if (error != std::errc() || end != text.data() + text.size()) Unfit(f);
    return n;
}
double Real(const Field& f, const Json& v) {
    if (v.isNumber()) return v.f64();
    char* end = nullptr;
    const double d = std::strtod(v.str().c_str(), &end);
    if (v.str().empty() || *end) Unfit(f);
    return d;
}
const std::string& Text(const Field& f, const Json& v) {
    if (!v.isString()) Unfit(f);
    return v.str();
}

std::string EncodeAll(const Schema& s, const Json& v);

void PutValue(const Field& f, const Json& v, std::string& o) {
    switch (f.type) {
        case FD::TYPE_DOUBLE:
            PutFixed(o, Real(f, v));
            break;
        case FD::TYPE_FLOAT:
            PutFixed(o, static_cast<float>(Real(f, v)));
            break;
        case FD::TYPE_FIXED64:
            PutFixed(o, Whole<u64>(f, v));
            break;
        case FD::TYPE_SFIXED64:
            PutFixed(o, Whole<std::int64_t>(f, v));
            break;
        case FD::TYPE_FIXED32:
            PutFixed(o, Whole<std::uint32_t>(f, v));
            break;
        case FD::TYPE_SFIXED32:
            PutFixed(o, Whole<std::int32_t>(f, v));
            break;
        case FD::TYPE_SINT32:
        case FD::TYPE_SINT64: {
            const auto n = f.type == FD::TYPE_SINT32 ? Whole<std::int32_t>(f, v) : Whole<std::int64_t>(f, v);
            PutVarint(o, static_cast<u64>(n) << 1 ^ static_cast<u64>(n >> 63));
            break;
        }
        case FD::TYPE_UINT32:
            PutVarint(o, Whole<std::uint32_t>(f, v));
            break;
        case FD::TYPE_UINT64:
            PutVarint(o, Whole<u64>(f, v));
            break;
        case FD::TYPE_INT64:
            PutVarint(o, static_cast<u64>(Whole<std::int64_t>(f, v)));
            break;
        case FD::TYPE_BOOL:
            if (v.type() != Json::Type::Bool) Unfit(f);
            PutVarint(o, v.boolean());
            break;
        case FD::TYPE_STRING:
            PutBytes(o, Text(f, v));
            break;
        case FD::TYPE_BYTES:
            PutBytes(o, Base64::Decode(Text(f, v)));
            break;
        case FD::TYPE_MESSAGE:
            PutBytes(o, EncodeAll(*f.sub, v));
            break;
        default:
            PutVarint(o, static_cast<u64>(std::int64_t{Whole<std::int32_t>(f, v)}));
    }
}

void PutMap(const Field& f, const Json& v, std::string& o) {
    if (!v.isObject()) Unfit(f);
    const Field &key = f.sub->fields[0], &value = f.sub->fields[1];
    for (auto& [k, e] : v.members()) {
        std::string b;
        PutVarint(b, 1 << 3 | WireOf(key.type));
        PutValue(key, key.type == FD::TYPE_BOOL ? Json(k == "true") : Json(k), b);
        PutVarint(b, 2 << 3 | WireOf(value.type));
        PutValue(value, e, b);
        PutVarint(o, u64{f.number} << 3 | 2);
        PutBytes(o, b);
    }
}

void PutField(const Field& f, const Json& v, std::string& o) {
    const u64 tag = u64{f.number} << 3;
    if (f.map) return PutMap(f, v, o);
    std::string b;
    if (!f.repeated) {
        PutValue(f, v, b);
        if (!f.presence && b.find_first_not_of('\0') == std::string::npos) return;  // a default is not written
        PutVarint(o, tag | WireOf(f.type));
        o += b;
        return;
    }
    if (!v.isArray()) Unfit(f);
    for (auto& e : v) {
        if (!f.packed) PutVarint(b, tag | WireOf(f.type));
        PutValue(f, e, b);
    }
    if (f.packed && !b.empty()) {
        PutVarint(o, tag | 2);
        PutBytes(o, b);
    } else
        o += b;
}

std::string EncodeAll(const Schema& s, const Json& v) {
    if (!v.isObject()) throw std::runtime_error("message: not an object");
    std::map<std::uint32_t, std::pair<const Field*, const Json*>> given;  // written in the order of their numbers
    for (auto& [name, value] : v.members()) {
        const Field* f = s.Find(name);
        if (!f) throw std::runtime_error("message: no field " + name);
        if (!value.isNull()) given[f->number] = {f, &value};
    }
    std::string o;
    for (auto& [number, g] : given) PutField(*g.first, *g.second, o);
    return o;
}

Json DefaultOf(const FD* f) {
    if (f->is_map()) return Json::object();
    if (f->is_repeated()) return Json::array();
    if (f->has_presence()) return {};
    switch (f->cpp_type()) {
        case FD::CPPTYPE_STRING:
            return "";
        case FD::CPPTYPE_BOOL:
            return false;
        case FD::CPPTYPE_DOUBLE:
        case FD::CPPTYPE_FLOAT:
            return 0.0;
        case FD::CPPTYPE_INT64:
        case FD::CPPTYPE_UINT64:
            return "0";
        default:
            return 0;
    }
}
}  // namespace

struct Messages::Schemas {
    std::map<std::string, Schema, std::less<>> byName;  // a map's elements stay where they are

    void Add(const pb::Descriptor* d) {
        const auto place = byName.try_emplace(d->full_name()).first;
        Schema& s = place->second;
        s.blank = Json::object();
        for (int i = 0; i < d->field_count(); ++i) {
            const FD* f = d->field(i);
            s.blank.set(f->json_name(), DefaultOf(f));
            s.hasPresence |= !f->is_repeated() && f->has_presence();
            s.fields.push_back({f->json_name(), f->name(), static_cast<std::uint32_t>(f->number()), f->type(), f->is_repeated(),
                                f->is_map(), f->is_packed(), !f->is_repeated() && f->has_presence(),
                                f->message_type() ? &byName[f->message_type()->full_name()] : nullptr});
        }
        s.blank.setMessage(&place->first);
        for (int i = 0; i < d->nested_type_count(); ++i) Add(d->nested_type(i));
    }
    const Schema& Get(std::string_view name) const {
        const auto it = byName.find(name);
        if (it == byName.end()) throw std::runtime_error("message: unknown " + std::string(name));
        return it->second;
    }
};

Messages::Messages(const std::string& descriptorSet) : schemas_(std::make_unique<Schemas>()) {
    pb::FileDescriptorSet files;
    if (descriptorSet.empty() || !files.ParseFromString(descriptorSet)) throw std::runtime_error("messages: bad descriptor set");
    pb::DescriptorPool pool;
    for (auto& file : files.file()) {
        const auto* d = pool.BuildFile(file);
        if (!d) throw std::runtime_error("messages: bad schema " + file.name());
        for (int i = 0; i < d->message_type_count(); ++i) schemas_->Add(d->message_type(i));
    }
}
Messages::~Messages() = default;

const Messages& Messages::Instance() {
    static const Messages messages(std::string(reinterpret_cast<const char*>(messageSchema), messageSchemaSize));
    return messages;
}

std::string Messages::NameOf(int number) { return "ProtoBufData.ProtocolType_" + std::to_string(number); }
bool Messages::Has(std::string_view name) const { return schemas_->byName.contains(name); }
Json Messages::Decode(std::string_view name, std::string_view bytes) const {
    Json j;
    DecodeInto(schemas_->Get(name), bytes, j, 0);
    return j;
}
std::string Messages::Encode(std::string_view name, const Json& value) const { return EncodeAll(schemas_->Get(name), value); }
