/*
 * Keeps JSON values as a type and a union, with strings, arrays and objects on the heap, and turns
 * text into such values and back. Reading is lenient: a wrong type, a missing key or an index
 * beyond the end gives a default or a shared null, so that lookups can be chained. Changing is
 * strict: at, items and push make a null into the container they need, but throw for another type.
 * The parser fills values in place and dumpTo writes them, both by recursion.
 */
#include "lib/Json.h"

#include <array>
#include <bit>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <functional>

#include "lib/Log.h"
#include "lib/Utf8.h"

// Members in order of insertion; above kIndexFrom members an open-addressing table of positions is kept.
struct Json::Object {
    const std::string* message = nullptr;  // of which schema it is, and so has all its fields
    static constexpr std::size_t kIndexFrom = 32;
    std::vector<Member> m;
    std::vector<std::uint32_t> slots;  // position + 1, 0 = free; size is a power of two

    static std::size_t hash(std::string_view k) noexcept { return std::hash<std::string_view>{}(k); }
    std::size_t find(std::string_view k) const noexcept {
        // No table is kept for fewer than 32 members; comparing the keys one by one does there.
        if (slots.empty()) {
            for (std::size_t i = 0; i < m.size(); ++i)
                if (m[i].key == k) return i;
            return SIZE_MAX;
        }
        const std::size_t mask = slots.size() - 1;
        // Linear probing, ended by a free slot. There is always one, because append and rebuild
        // keep the table at most half full.
        for (std::size_t h = hash(k) & mask; slots[h]; h = (h + 1) & mask)
            if (m[slots[h] - 1].key == k) return slots[h] - 1;
        return SIZE_MAX;
    }
    // Doesn't look for an equal key: the member must already be in m and not yet in the table.
    void link(std::size_t i) noexcept {
        const std::size_t mask = slots.size() - 1;
        std::size_t h = hash(m[i].key) & mask;
        while (slots[h]) h = (h + 1) & mask;
        slots[h] = static_cast<std::uint32_t>(i + 1);
    }
    void rebuild() {
        slots.clear();
        if (m.size() < kIndexFrom) return;
        // 32 members get 128 slots. The 65th is the first to need more than half of them, and
        // brings 512.
        slots.assign(std::bit_ceil(m.size() * 4), 0);
        for (std::size_t i = 0; i < m.size(); ++i) link(i);
    }
    // The key must be new, so callers use find first. The reference returned points into m and is
    // good only until the members move, as a later append may make them.
    Json& append(std::string k) {
        if (m.empty()) m.reserve(8);
        m.push_back({std::move(k), Json()});
        if (m.size() >= kIndexFrom) {
            if (m.size() * 2 > slots.size())
                rebuild();
            else
                link(m.size() - 1);
        }
        return m.back().value;
    }
};

namespace {
// What lookups return by reference when there is nothing to find. Constant initialisation has them
// ready before any static object's constructor could ask.
constinit const Json kNull;
constinit const Json::Array kNoItems;
constinit const std::vector<Json::Member> kNoMembers;
// a local static: clang 14 can't constant-initialise libstdc++'s std::string
const std::string& emptyString() noexcept {
    static const std::string s;
    return s;
}
}  // namespace

Json::Json(std::string s) : type_(Type::String) { u_.s = new std::string(std::move(s)); }
// For strings, arrays and objects only: the last branch takes any other type for an object. The
// copy is deep.
void Json::copyFrom(const Json& o) {
    type_ = Type::Null;  // stays safe if new throws
    if (o.type_ == Type::String)
        u_.s = new std::string(*o.u_.s);
    else if (o.type_ == Type::Array)
        u_.a = new Array(*o.u_.a);
    else
        u_.o = new Object(*o.u_.o);
    type_ = o.type_;
}
// Frees the heap part and leaves type_ as it was, so the value must get a new content or end. As
// in copyFrom, the last branch expects an object.
void Json::destroy() noexcept {
    if (type_ == Type::String)
        delete u_.s;
    else if (type_ == Type::Array)
        delete u_.a;
    else
        delete u_.o;
}
Json Json::array(std::initializer_list<Json> v) {
    Json j;
    j.u_.a = new Array(v);
    j.type_ = Type::Array;
    return j;
}
Json Json::object(std::initializer_list<Pair> v) {
    Json j;
    j.u_.o = new Object;
    j.type_ = Type::Object;
    j.u_.o->m.reserve(v.size());
    // Going through at keeps keys unique: a repeated key replaces the value but stays in its first
    // place.
    for (auto& p : v) j.at(p.key) = std::move(p.value);
    return j;
}

bool Json::boolean(bool def) const noexcept {
    // Bool, Int and Uint share the same 64 bits. Doubles and texts give the default, even 1.0 and
    // "true".
    return type_ == Type::Bool || type_ == Type::Int || type_ == Type::Uint ? u_.i != 0 : def;
}
std::int64_t Json::i64(std::int64_t def) const noexcept {
    if (type_ == Type::Int || type_ == Type::Uint || type_ == Type::Bool) return u_.i;
    // The limits lie just inside the signed 64-bit range, as casting a double from beyond it is
    // undefined. 2.9 gives 2; NaN fails both comparisons and ends at the default.
    if (type_ == Type::Double && u_.d > -9.2e18 && u_.d < 9.2e18) return static_cast<std::int64_t>(u_.d);
    if (type_ != Type::String) return def;
    std::int64_t number = 0;  // messages carry the large ones as texts
    const char* end = u_.s->data() + u_.s->size();
    const auto read = std::from_chars(u_.s->data(), end, number);
    // The whole text must be a number: "12" gives 12, but "12a", " 12" and an empty text give the
    // default.
    return read.ec == std::errc() && read.ptr == end ? number : def;
}
double Json::f64(double def) const noexcept {
    if (type_ == Type::Double) return u_.d;
    if (type_ == Type::Int) return static_cast<double>(u_.i);
    if (type_ == Type::Uint) return static_cast<double>(u_.u);
    // Unlike i64, this takes neither a Bool nor a number written as text.
    return def;
}
const std::string& Json::str() const noexcept { return type_ == Type::String ? *u_.s : emptyString(); }
std::string Json::str(std::string_view def) const { return type_ == Type::String ? *u_.s : std::string(def); }

const Json* Json::find(std::string_view key) const noexcept {
    if (type_ != Type::Object) return nullptr;
    const std::size_t i = u_.o->find(key);
    return i == SIZE_MAX ? nullptr : &u_.o->m[i].value;
}
const Json& Json::operator[](std::string_view key) const noexcept {
    const Json* p = find(key);
#ifndef NDEBUG
    // Debug builds report a field that a marked message lacks, since a mistyped name would
    // otherwise only read as null.
    if (!p && type_ == Type::Object && u_.o->message) Log::Error("message " + *u_.o->message + " has no field \"" + std::string(key) + "\"");
#endif
    return p ? *p : kNull;
}
const Json& Json::operator[](std::size_t i) const noexcept {
    return type_ == Type::Array && i < u_.a->size() ? (*u_.a)[i] : kNull;
}
std::size_t Json::size() const noexcept {
    return type_ == Type::Array ? u_.a->size() : type_ == Type::Object ? u_.o->m.size() : 0;
}
// A missing key is added with a null value, so at("a").at("b") on a null builds both objects. The
// reference is good until the object next grows or shrinks.
Json& Json::at(std::string_view key) {
    if (type_ == Type::Null) {
        // Allocated before the type changes: if new throws, the value is still a null.
        u_.o = new Object;
        type_ = Type::Object;
    }
    if (type_ != Type::Object) throw std::logic_error("Json::at: not an object");
    const std::size_t i = u_.o->find(key);
    return i == SIZE_MAX ? u_.o->append(std::string(key)) : u_.o->m[i].value;
}
// An index beyond the end throws std::out_of_range, unlike operator[], which gives null.
Json& Json::at(std::size_t i) { return items().at(i); }
Json& Json::push(Json v) {
    auto& a = items();
    a.push_back(std::move(v));
    return a.back();
}
bool Json::erase(std::string_view key) {
    if (type_ != Type::Object) return false;
    const std::size_t i = u_.o->find(key);
    if (i == SIZE_MAX) return false;
    u_.o->m.erase(u_.o->m.begin() + static_cast<std::ptrdiff_t>(i));
    // The members behind the erased one have moved up by one, so every position in the table would
    // be wrong. Their order stays.
    u_.o->rebuild();
    return true;
}
const Json::Array& Json::items() const noexcept { return type_ == Type::Array ? *u_.a : kNoItems; }
Json::Array& Json::items() {
    if (type_ == Type::Null) {
        u_.a = new Array;
        type_ = Type::Array;
    }
    if (type_ != Type::Array) throw std::logic_error("Json::items: not an array");
    return *u_.a;
}
const std::vector<Json::Member>& Json::members() const noexcept { return type_ == Type::Object ? u_.o->m : kNoMembers; }

bool operator==(const Json& a, const Json& b) noexcept {
    // Numbers of different types are compared as doubles: 1 equals 1.0.
    if (a.isNumber() && b.isNumber() && a.type_ != b.type_) return a.f64() == b.f64();
    if (a.type_ != b.type_) return false;
    switch (a.type_) {
        case Json::Type::Null:
            return true;
        case Json::Type::Double:
            return a.u_.d == b.u_.d;
        case Json::Type::String:
            return *a.u_.s == *b.u_.s;
        case Json::Type::Array:
            return *a.u_.a == *b.u_.a;
        case Json::Type::Object: {
            // The order of members doesn't matter. As keys are unique, equal sizes and finding
            // each member of one in the other are enough.
            if (a.size() != b.size()) return false;
            for (auto& [k, v] : a.u_.o->m) {
                const Json* o = b.find(k);
                if (!o || !(v == *o)) return false;
            }
            return true;
        }
        default:
            // Bool, Int and Uint of the same type are equal when their 64 bits are.
            return a.u_.i == b.u_.i;
    }
}

// ---- text ----
struct JsonParser {
    // The text needn't end in a zero, so end is checked before reading on; start only serves to
    // give the position of an error.
    const char *p, *end, *start;
    int depth = 0;

    [[noreturn]] void fail(const char* what) const {
        throw Json::ParseError(std::string("JSON: ") + what + " at byte " + std::to_string(p - start));
    }
    void ws() {
        while (p < end && (*p == ' ' || *p == '\n' || *p == '\t' || *p == '\r')) ++p;
    }
    // Skips white space and shows the next character without taking it.
    char peek() {
        ws();
        if (p == end) fail("unexpected end");
        return *p;
    }
    void lit(std::string_view s) {
        if (static_cast<std::size_t>(end - p) < s.size() || std::memcmp(p, s.data(), s.size())) fail("bad literal");
        p += s.size();
    }
    unsigned hex4() {
        unsigned v = 0;
        // from_chars stops at the first character that is no hexadecimal digit, so "12g4" would
        // pass as 0x12 if the end weren't compared.
        if (end - p < 4 || std::from_chars(p, p + 4, v, 16).ptr != p + 4) fail("bad \\u escape");
        p += 4;
        return v;
    }
    // Expects p on the opening quote and leaves it behind the closing one.
    std::string string() {
        ++p;  // opening quote
        std::string s;
        for (;;) {
            const char* q = p;
            while (q < end && *q != '"' && *q != '\\' && static_cast<unsigned char>(*q) >= 0x20) ++q;
            // Plain characters are copied a run at a time. Bytes from 0x80 up pass as they are,
            // without a check of their UTF-8.
            s.append(p, q);
            p = q;
            if (p == end) fail("unterminated string");
            if (*p == '"') {
                ++p;
                return s;
            }
            if (*p != '\\') fail("control character in string");
            if (++p == end) fail("unterminated string");
            switch (*p++) {
                case '"':
                    s += '"';
                    break;
                case '\\':
                    s += '\\';
                    break;
                case '/':
                    s += '/';
                    break;
                case 'b':
                    s += '\b';
                    break;
                case 'f':
                    s += '\f';
                    break;
                case 'n':
                    s += '\n';
                    break;
                case 'r':
                    s += '\r';
                    break;
                case 't':
                    s += '\t';
                    break;
                case 'u': {
                    unsigned c = hex4();
                    if (c >= 0xD800 && c < 0xDC00 && end - p >= 6 && p[0] == '\\' && p[1] == 'u') {
                        p += 2;
                        const unsigned lo = hex4();
                        if (lo < 0xDC00 || lo > 0xDFFF) fail("bad surrogate pair");
                        c = 0x10000 + ((c - 0xD800) << 10) + (lo - 0xDC00);
                    } else if (c >= 0xD800 && c < 0xE000)
                        fail("lone surrogate");
                    s += Utf8::Encode(c);
                    break;
                }
                default:
                    // The switch has already stepped past the letter; going back lets the message
                    // name its position.
                    --p;
                    fail("bad escape");
            }
        }
    }
    Json number() {
        const char* q = p;
        if (q < end && *q == '-') ++q;
        const char* digits = q;
        while (q < end && *q >= '0' && *q <= '9') ++q;
        // At least one digit, and no leading zero: "-" and "01" fail, "0" and "-0" pass.
        if (q == digits || (*digits == '0' && q - digits > 1)) fail("bad number");
        const bool integral = q == end || (*q != '.' && *q != 'e' && *q != 'E');
        if (integral) {
            std::int64_t i;
            // Integers try the signed type first, then, if not negative, the unsigned one:
            // 9223372036854775808 becomes a Uint. What fits neither goes on as a double.
            if (std::from_chars(p, q, i).ec == std::errc()) {
                p = q;
                return i;
            }
            std::uint64_t u;
            if (*p != '-' && std::from_chars(p, q, u).ec == std::errc()) {
                p = q;
                return u;
            }
        }
        // from_chars would accept "1.", which JSON doesn't allow. In "1e" it stops before the e,
        // which then fails as a stray character.
        if (!integral && *q == '.' && (end - q < 2 || q[1] < '0' || q[1] > '9')) fail("bad number");
        double d = 0;
        const auto r = std::from_chars(p, end, d);
        // from_chars reports too large and too small alike and leaves d untouched. strtod tells
        // them apart: 1e-400 becomes 0, while 1e400 becomes infinity and is refused below.
        if (r.ec == std::errc::result_out_of_range) d = std::strtod(std::string(p, r.ptr).c_str(), nullptr);  // 0 or infinity
        if (r.ec == std::errc::invalid_argument || std::isinf(d)) fail("bad number");
        p = r.ptr;
        return d;
    }
    void value(Json& out) {  // out is null; filled in place
        // Bounds the recursion, and so the stack used by hostile nesting. Each value counts, a
        // plain number too: the 513th level fails.
        if (++depth > 512) fail("nested too deeply");
        switch (peek()) {
            case '{': {
                out = Json::object();
                auto& o = *out.u_.o;
                ++p;
                if (peek() == '}') {
                    ++p;
                    break;
                }
                for (;;) {
                    if (peek() != '"') fail("key expected");
                    std::string k = string();
                    if (peek() != ':') fail("':' expected");
                    ++p;
                    const std::size_t i = o.find(k);
                    // A repeated key has its old value reset first, since value expects a null and
                    // the literal null writes nothing: {"a":1,"a":null} must end as null.
                    Json& slot = i == SIZE_MAX ? o.append(std::move(k)) : (o.m[i].value = Json());  // the last one wins
                    value(slot);
                    const char c = peek();
                    ++p;
                    if (c == '}') break;
                    if (c != ',') {
                        --p;
                        fail("',' or '}' expected");
                    }
                }
                break;
            }
            case '[': {
                out = Json::array();
                auto& a = *out.u_.a;
                ++p;
                if (peek() == ']') {
                    ++p;
                    break;
                }
                for (;;) {
                    // The reference holds while the element is parsed, because the array grows
                    // only after the call returns.
                    value(a.emplace_back());
                    const char c = peek();
                    ++p;
                    if (c == ']') break;
                    if (c != ',') {
                        --p;
                        fail("',' or ']' expected");
                    }
                }
                break;
            }
            case '"':
                out = Json(string());
                break;
            case 't':
                lit("true");
                out = true;
                break;
            case 'f':
                lit("false");
                out = false;
                break;
            case 'n':
                // Nothing to assign, as out is null already.
                lit("null");
                break;
            default:
                // Any other character is tried as a number, so a stray letter is reported as "bad
                // number".
                out = number();
        }
        --depth;
    }
};
Json Json::parse(std::string_view t) {
    // A UTF-8 byte order mark is dropped, and positions in errors count from behind it.
    if (t.substr(0, 3) == "\xEF\xBB\xBF") t.remove_prefix(3);
    JsonParser ps{t.data(), t.data() + t.size(), t.data()};
    Json j;
    ps.value(j);
    ps.ws();
    if (ps.p != ps.end) ps.fail("text after the value");
    return j;
}

// the bytes that end a plain run of characters inside a string
static constexpr auto kSpecial = [] {
    std::array<bool, 256> t{};
    for (int i = 0; i < 0x20; ++i) t[static_cast<std::size_t>(i)] = true;
    t['"'] = t['\\'] = true;
    return t;
}();
static void quote(std::string& out, std::string_view s) {
    out += '"';
    std::size_t from = 0;
    for (std::size_t i = 0; i < s.size(); ++i) {
        const auto c = static_cast<unsigned char>(s[i]);
        if (!kSpecial[c]) continue;
        // Copies the plain run before the special byte in one piece; from then marks where the
        // next run starts.
        out.append(s, from, i - from);
        from = i + 1;
        switch (c) {
            case '"':
                out += "\\\"";
                break;
            case '\\':
                out += "\\\\";
                break;
            case '\n':
                out += "\\n";
                break;
            case '\r':
                out += "\\r";
                break;
            case '\t':
                out += "\\t";
                break;
            default: {
                const char* h = "0123456789abcdef";
                out += "\\u00";
                out += h[c >> 4];
                out += h[c & 15];
            }
        }
    }
    out.append(s, from);
    out += '"';
}
void Json::dumpTo(std::string& out, int indent, int depth) const {
    // Room enough: a 64-bit integer takes up to 20 characters and a double in its shortest form up
    // to 24.
    char b[40];
    auto num = [&](auto v) { out.append(b, std::to_chars(b, b + sizeof b, v).ptr); };
    auto line = [&](int d) {
        // A negative indent keeps everything on one line, 0 breaks lines without spaces, and 2
        // puts six spaces at depth 3.
        if (indent >= 0) {
            out += '\n';
            out.append(static_cast<std::size_t>(indent * d), ' ');
        }
    };
    switch (type_) {
        case Type::Null:
            out += "null";
            break;
        case Type::Bool:
            out += u_.i ? "true" : "false";
            break;
        case Type::Int:
            num(u_.i);
            break;
        case Type::Uint:
            num(u_.u);
            break;
        case Type::Double: {
            // JSON has no notation for NaN or infinity.
            if (!std::isfinite(u_.d)) {
                out += "null";
                break;
            }
            const std::size_t at = out.size();
            num(u_.d);
            // The search begins at this number, as earlier output may hold a point. 3.0 is printed
            // as "3" and becomes "3.0", so that parsing gives a Double again, not an Int.
            if (out.find_first_of(".e", at) == std::string::npos) out += ".0";  // a double stays a double
            break;
        }
        case Type::String:
            quote(out, *u_.s);
            break;
        case Type::Array: {
            out += '[';
            bool first = true;
            for (auto& v : *u_.a) {
                if (!first) out += ',';
                first = false;
                line(depth + 1);
                v.dumpTo(out, indent, depth + 1);
            }
            // Only after at least one element, so that an empty array stays "[]"; objects do the
            // same.
            if (!first) line(depth);
            out += ']';
            break;
        }
        case Type::Object: {
            out += '{';
            bool first = true;
            for (auto& [k, v] : u_.o->m) {
                if (!first) out += ',';
                first = false;
                line(depth + 1);
                quote(out, k);
                out += indent >= 0 ? ": " : ":";
                v.dumpTo(out, indent, depth + 1);
            }
            if (!first) line(depth);
            out += '}';
        }
    }
}
void Json::setMessage(const std::string* name) {
    // Only the pointer is kept, and copies of the object share it, so the name must outlive them
    // all. Other types are left unmarked.
    if (type_ == Type::Object) u_.o->message = name;
}
std::string Json::dump(int indent) const {
    std::string s;
    dumpTo(s, indent);
    return s;
}
