/*
 * Turns the text of a template into the values of a component's fields, and fills references when
 * a template is read or a node is cloned. Each Parse either takes the whole text or throws through
 * Unfit, so a slip in a template shows up at loading. The float, Vec2 and Vec4 forms share
 * Numbers, and colours go through Byte.
 */
#include "engine/Fields.h"

#include <charconv>
#include <sstream>

#include "engine/GameObject.h"

namespace {
[[noreturn]] void Unfit(const std::string& text, const char* kind) { throw std::runtime_error("\"" + text + "\" is no " + kind); }

template <std::size_t Count>
void Numbers(const std::string& text, float* (&targets)[Count]) {
    // The classic locale keeps the dot as the decimal sign whatever the program's own locale is.
    std::istringstream in(text);
    in.imbue(std::locale::classic());
    for (float* target : targets)
        if (!(in >> *target)) Unfit(text, "list of numbers");
    // Anything left over is refused: as a Vec2, "120 40" fits, "120" fails at the second number
    // and "120 40 7" fails here.
    if (std::string rest; in >> rest) Unfit(text, "list of that many numbers");
}

// Reads two hex digits at the given place, which the caller has checked to lie within the text.
// "80" gives 128 / 255, about 0.5.
float Byte(const std::string& text, std::size_t at) {
    int value = 0;
    const char* begin = text.data() + at;
    if (std::from_chars(begin, begin + 2, value, 16).ptr != begin + 2) Unfit(text, "colour");
    return static_cast<float>(value) / 255;
}
}  // namespace

void FieldText::Parse(const std::string& text, bool& value) {
    if (text != "yes" && text != "no") Unfit(text, "yes or no");
    value = text == "yes";
}
void FieldText::Parse(const std::string& text, int& value) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // A number too large for an int sets the error, while "12px" stops before the end of the text.
    if (error != std::errc() || end != text.data() + text.size()) Unfit(text, "whole number");
}
void FieldText::Parse(const std::string& text, float& value) {
    float* targets[] = {&value};
    Numbers(text, targets);
}
void FieldText::Parse(const std::string& text, std::string& value) { value = text; }
void FieldText::Parse(const std::string& text, Vec2& value) {
    float* targets[] = {&value.x, &value.y};
    Numbers(text, targets);
}
void FieldText::Parse(const std::string& text, Vec4& value) {
    float* targets[] = {&value.x, &value.y, &value.z, &value.w};
    Numbers(text, targets);
}
void FieldText::Parse(const std::string& text, Color& value) {
    if (text.empty() || text[0] != '#' || (text.size() != 7 && text.size() != 9)) Unfit(text, "colour");
    value = {Byte(text, 1), Byte(text, 3), Byte(text, 5), text.size() == 9 ? Byte(text, 7) : 1};
}
std::vector<std::string> FieldText::List(const std::string& text) {
    std::vector<std::string> items;
    std::istringstream in(text);
    for (std::string item; std::getline(in, item, ',');) {
        const auto begin = item.find_first_not_of(' ');
        // Blank items drop out, so "a, b,,c " gives a, b and c. Spaces inside an item stay.
        if (begin != std::string::npos) items.push_back(item.substr(begin, item.find_last_not_of(' ') - begin + 1));
    }
    return items;
}

void FieldKind<Ref<GameObject>>::Read(Ref<GameObject>& value, const std::string& text, FieldContext& context) {
    value = context.Node(text);
    // A path that leads nowhere stops the reading; the reference is not left empty in silence.
    if (!value) throw std::runtime_error("no node \"" + text + "\"");
}
void FieldKind<Ref<GameObject>>::Copy(Ref<GameObject>& to, const Ref<GameObject>& from, FieldContext& context) {
    // An empty reference stays empty. Otherwise the context decides whether the clone points at a
    // copied node or at the original.
    to = from ? context.Copied(from.Get()) : nullptr;
}
