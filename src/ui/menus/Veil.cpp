/*
 * Keeps dark backgrounds that lie over each other from adding up. Find marks a menu's veils and
 * the windows that hold them; a veil is in the shared list from OnEnable to OnDisable, and both
 * Faded methods search that list for veils drawn later, by comparing places in the tree.
 */
#include "ui/menus/Veil.h"

#include <algorithm>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Graphic.h"

namespace {
std::vector<const Veil*> veils;

// The way down to it: what is drawn later compares as greater.
std::vector<int> Place(const GameObject& node) {
    // The third child of the first child under a root with canvas order 5 gives {5, 0, 2}. A
    // parent's place is the start of its child's, so it compares as smaller.
    std::vector<int> place;
    const GameObject* at = &node;
    for (; at->Parent(); at = at->Parent()) place.push_back(at->SiblingIndex());
    const Canvas* canvas = at->Get<Canvas>();
    place.push_back(canvas ? canvas->order : 0);
    std::ranges::reverse(place);
    return place;
}
}  // namespace

void Veil::Find(GameObject& menu) {
    constexpr Color dark = Color::Hex(0x1e1008);
    for (Image* image : menu.GetInChildren<Image>()) {
        const Color& color = image->color;
        const bool isVeil = image->plain && !image->sprite && color.WithAlpha(1) == dark && color.a > 0.5f && color.a < 0.9f;
        const GameObject& node = image->Object();
        if (!isVeil || node.ChildCount() > 0 || node.AnchorMin() != Vec2{0, 0} || node.AnchorMax() != Vec2{1, 1}) continue;
        image->SetAlpha(Dark);
        // The window of such a veil must not become Veiled by it: the veil is its child, so it
        // compares as greater and would fade its own window to nothing.
        if (const Veil* own = image->Get<Veil>(); own && own->alone) return;
        image->Object().Add<Veil>();
        if (GameObject& window = *node.Parent(); !window.Get<Veiled>()) window.Add<Veiled>();
    }
}

void Veil::Fields(FieldVisitor& field) { field("alone", alone); }

void Veil::OnEnable() { veils.push_back(this); }
void Veil::OnDisable() { std::erase(veils, this); }

float Veil::Strength() const {
    const Graphic* graphic = Get<Graphic>();
    float strength = graphic ? graphic->color.a : 0;
    for (const GameObject* at = &Object(); at; at = at->Parent())
        if (const auto* group = at->Get<CanvasGroup>()) {
            strength *= group->alpha;
            if (group->ignoreParents) break;
        }
    return strength;
}

float Veil::Faded(float above) const {
    if (veils.size() < 2) return above;
    const std::vector<int> own = Place(Object());
    const float here = std::max(Strength(), 0.01f);
    float front = 0;
    for (const Veil* other : veils)
        if (other != this && Place(other->Object()) > own) front = std::max(front, other->Strength());
    return above * std::clamp(1 - front / here, 0.0f, 1.0f);
}

float Veiled::Faded(float above) const {
    for (const Veil* veil : veils)
        if (veil->alone && Place(veil->Object()) > Place(Object())) above *= std::clamp(1 - veil->Strength() / Veil::Dark, 0.0f, 1.0f);
    return above;
}
