/*
 * Builds object trees from XML files and keeps each finished tree as a template to be cloned.
 * Templates::Load asks the cache first; otherwise TemplateLoader reads the file, replaces its "$"
 * values, creates nodes and components, and only then fills in the fields. A template may nest
 * another or be a variant of one, and both lead back to Load. Component kinds come from the
 * registry that Register fills, so a kind must be registered before a file that uses it is loaded.
 */
#include "engine/Template.h"

#include <algorithm>
#include <cstring>
#include <map>
#include <pugixml.hpp>
#include <sstream>
#include <unordered_map>

#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Layout.h"
#include "engine/ObjectTree.h"
#include "engine/Text.h"
#include "lib/Log.h"

namespace {
using AddComponent = std::function<Component&(GameObject&)>;

std::map<std::string, AddComponent>& Registered() {
    static std::map<std::string, AddComponent> components;
    return components;
}
// Owns the templates by path. A null entry means that the template is being built just now or that
// its build failed.
std::unordered_map<std::string, std::unique_ptr<GameObject>>& Loaded() {
    static std::unordered_map<std::string, std::unique_ptr<GameObject>> templates;
    return templates;
}
std::string& Folder() {
    static std::string folder;
    return folder;
}
// The folder is put in front as it stands, so it has to end with its separator. Without one,
// "shop/row" becomes "ui/shop/row.xml" and is read from the content.
std::string PathOf(std::string_view path) { return (Folder().empty() ? "ui/" : Folder()) + std::string(path) + ".xml"; }
std::optional<std::string> TextOf(std::string_view path) { return Folder().empty() ? Files::ReadContent(PathOf(path)) : Files::Read(PathOf(path)); }

// Finds a field's node from the component's own node, then from the root.
class ReadContext : public FieldContext {
public:
    ReadContext(GameObject& own, GameObject& root) : own_(own), root_(root) {}
    GameObject* Node(std::string_view path) override {
        if (path == ".") return &own_;
        // The node's own subtree goes first, so a name that also occurs elsewhere in the template
        // means the nearer one.
        GameObject* found = own_.Find(path);
        return found ? found : root_.Find(path);
    }
    // Fields are read here straight into the tree they belong to, so there is no counterpart to
    // look for.
    GameObject* Copied(GameObject* original) override { return original; }

private:
    GameObject& own_;
    GameObject& root_;
};

// `sprite="$picture"`: who nests the template says it. What nobody says is left out.
void SetGiven(pugi::xml_node element, const pugi::xml_node& given) {
    for (auto attribute = element.first_attribute(); attribute;) {
        // Fetched first, because the attribute may be removed below.
        const auto next = attribute.next_attribute();
        if (attribute.value()[0] == '$') {
            // The value without its "$" is the name to look up: "$picture" takes the attribute
            // `picture` of the nesting element.
            if (const auto value = given.attribute(attribute.value() + 1)) attribute.set_value(value.value());
            else element.remove_attribute(attribute);
        }
        attribute = next;
    }
    for (auto child : element.children()) SetGiven(child, given);
}

// Attributes that the loader deals with itself. Any other one is taken for a field in Bind, and on
// a nested template for a value given to it.
bool IsPlace(const char* name) {
    for (const char* place : {"name", "anchor", "at", "size", "margin", "pivot", "scale", "rotation", "active", "tag", "use", "component", "label"})
        if (std::strcmp(name, place) == 0) return true;
    return false;
}
}  // namespace

class TemplateLoader {
public:
    // `given`: what the one that nests it says about it.
    static std::unique_ptr<GameObject> Read(const std::string& path, const pugi::xml_node& given = {}) {
        const auto text = TextOf(path);
        if (!text) throw std::runtime_error("missing");
        pugi::xml_document document;
        const auto result = document.load_buffer(text->data(), text->size());
        if (!result) throw std::runtime_error(std::string(result.description()) + " at byte " + std::to_string(result.offset));
        // A given value must be used somewhere, which catches misspelt names. The search runs over
        // the raw text: for `sprite` it must contain "$sprite" in double quotes.
        for (const auto& attribute : given.attributes())
            if (!IsPlace(attribute.name()) && text->find("\"$" + std::string(attribute.name()) + "\"") == std::string::npos)
                throw std::runtime_error("\"" + path + "\" has no \"$" + attribute.name() + "\"");
        // Done before the build, so that templates nested further down are handed the real values.
        // With nothing given, all these attributes go, and their fields keep their defaults.
        if (text->find("\"$") != std::string::npos) SetGiven(document.document_element(), given);
        return TemplateLoader().Build(document.document_element(), path);
    }

    std::unique_ptr<GameObject> Build(const pugi::xml_node& element, const std::string& path) {
        if (std::strcmp(element.name(), "Template") == 0) return Variant(element, path);
        // The last part of the path is the name: "shop/row" gives "row". Without a slash, npos + 1
        // wraps to 0 and the whole path is taken.
        std::unique_ptr<GameObject> root = ObjectTree::DetachedRoot(path.substr(path.rfind('/') + 1));
        root_ = root.get();
        Fill(*root, element);
        // Fields are bound once the whole tree stands, since one may refer to a node that comes
        // later in the file.
        for (const auto& [node, attributes, components] : bindings_) Bind(*node, attributes, components);
        return root;
    }

private:
    // What Bind needs later. The element is only a handle into the document, which Read keeps
    // until Build has returned.
    struct Binding {
        GameObject* node;
        pugi::xml_node element;
        std::vector<Component*> components;
    };

    static GameObject& Child(GameObject& parent, const std::string& name) { return ObjectTree::BuildSleeping(name, &parent); }

    void Fill(GameObject& node, const pugi::xml_node& element) {
        if (const auto name = element.attribute("name")) node.name = name.value();
        Place(node, element);
        // Only the components that AddKind adds from here on receive this element's attributes;
        // one added by "With" has a binding of its own.
        const std::size_t before = node.Components().size();
        AddKind(node, element);
        const auto all = node.Components();
        bindings_.push_back({&node, element, {all.begin() + static_cast<std::ptrdiff_t>(before), all.end()}});
        // A scroll view moves its child "Content", and the others stand on it; without one it moves them all.
        GameObject* content = node.Get<ScrollView>() ? &node.Need("Viewport/Content") : nullptr;
        const bool given = content && element.find_child_by_attribute("name", "Content");
        for (const auto& child : element.children()) {
            // The existing content node is filled instead of a second one being made; its
            // stretched anchors give way to what the element says.
            if (given && std::strcmp(child.attribute("name").value(), "Content") == 0) Fill(*content, child);
            else AddChild(node, content && !given ? *content : node, child);
        }
    }

    void AddChild(GameObject& node, GameObject& inside, const pugi::xml_node& child) {
        // Text between the elements is skipped.
        if (child.type() != pugi::node_element) return;
        if (std::strcmp(child.name(), "With") == 0) {
            // Goes to `node` and not to `inside`: in a scroll view the component belongs to the
            // view itself, not to its content.
            bindings_.push_back({&node, child, {&Named(child.attribute("component").value())(node)}});
        } else if (std::strcmp(child.name(), "Template") == 0) {
            Nest(inside, child);
        } else {
            Fill(Child(inside, child.name()), child);
        }
    }

    // All of another template, with other fields.
    std::unique_ptr<GameObject> Variant(const pugi::xml_node& element, const std::string& path) {
        // A template that uses itself gets null here, as its own entry is still empty, and ends
        // with the error below.
        const GameObject* original = Templates::Load(element.attribute("use").value());
        if (!original) throw std::runtime_error("no template \"" + std::string(element.attribute("use").value()) + "\"");
        std::unique_ptr<GameObject> root = ObjectTree::DetachedCopy(*original);
        root->name = path.substr(path.rfind('/') + 1);
        root_ = root.get();
        const auto all = root->Components();
        // The attributes reach the components of the root only; the nodes below stay as they were
        // copied.
        Bind(*root, element, {all.begin(), all.end()});
        return root;
    }

    // Another template within this one.
    void Nest(GameObject& parent, const pugi::xml_node& element) {
        const std::string path = element.attribute("use").value();
        std::unique_ptr<GameObject> copy = Nested(path, element);
        if (const auto name = element.attribute("name")) copy->name = name.value();
        // Without one of these three the template keeps its own place. With one, Place sets
        // everything anew: pivot, scale, rotation and tag fall back to their defaults if the
        // element doesn't name them, while a missing size is taken from the copy.
        if (element.attribute("at") || element.attribute("anchor") || element.attribute("size")) Place(*copy, element);
        if (const auto active = element.attribute("active")) copy->SetActive(std::strcmp(active.value(), "no") != 0);
        // The copy is detached, so both directions of the link are set by hand.
        copy->parent_ = &parent;
        parent.children_.push_back(std::move(copy));
    }

    static std::unique_ptr<GameObject> Nested(const std::string& path, const pugi::xml_node& element) {
        // Loaded even where Read follows: a template nested in itself is stopped here instead of
        // being read without end.
        const GameObject* original = Templates::Load(path);
        if (!original) throw std::runtime_error("no template \"" + path + "\"");
        const bool isSaid = std::ranges::any_of(element.attributes(), [](const auto& attribute) { return !IsPlace(attribute.name()); });
        // Given values change the document before the tree is built, so such a template is read
        // anew each time; otherwise a copy of the cached one will do.
        return isSaid ? Read(path, element) : ObjectTree::DetachedCopy(*original);
    }

    static const AddComponent& Named(const std::string& name) {
        const auto found = Registered().find(name);
        if (found == Registered().end()) throw std::runtime_error("unknown component \"" + name + "\"");
        return found->second;
    }

    static void AddKind(GameObject& node, const pugi::xml_node& element) {
        const std::string kind = element.name();
        if (kind == "Node") return;
        if (kind == "Button") {
            node.Add<Image>();
            // A registered "Button" takes the place of the plain one and is added further down.
            if (!Registered().contains("Button")) node.Add<Button>();
        }
        const auto found = Registered().find(kind);
        if (found == Registered().end() && kind != "Button") throw std::runtime_error("unknown kind or component \"" + kind + "\"");
        // The call in this condition is what adds the component, for every registered kind. Only a
        // scroll view then gets its inner nodes, which Fill expects to find as "Viewport/Content".
        if (found != Registered().end() && dynamic_cast<ScrollView*>(&found->second(node))) {
            GameObject& viewport = Child(node, "Viewport");
            Stretch(viewport);
            viewport.Add<Clip>();
            GameObject& content = Child(viewport, "Content");
            Stretch(content);
            Image& ground = node.Add<Image>();  // catches the drag between the rows
            ground.color.a = 0;
        }
        if (const auto label = element.attribute("label")) {
            Text& text = Child(node, "Text").Add<Text>();
            Stretch(text.Object());
            text.text = label.value();
            // `font` belongs to the child made here and not to a component of this node, which is
            // why Bind is lenient with labelled elements.
            text.font = element.attribute("font").as_float(24);
        }
    }

    static void Stretch(GameObject& node) {
        // Anchors in the parent's corners and no offsets: the node covers its parent at any size.
        node.SetAnchors({0, 0}, {1, 1});
        node.SetOffsets({0, 0}, {0, 0});
    }

    // `anchor` names the side or corner of the parent, `at` the distance from it towards the middle (from the middle: right and up).
    // "wide", "tall" and "fill" stretch, less `margin`: left, bottom, right, top.
    static void Place(GameObject& node, const pugi::xml_node& element) {
        Vec2 at, size = element.attribute("size") ? Vec2{} : node.SizeDelta(), pivot{0.5f, 0.5f}, scale{1, 1};
        Vec4 margin;
        if (const auto value = element.attribute("at")) FieldText::Parse(value.value(), at);
        if (const auto value = element.attribute("size")) FieldText::Parse(value.value(), size);
        if (const auto value = element.attribute("margin")) FieldText::Parse(value.value(), margin);
        if (const auto value = element.attribute("pivot")) FieldText::Parse(value.value(), pivot);
        if (const auto value = element.attribute("scale")) FieldText::Parse(value.value(), scale);
        const std::string anchor = element.attribute("anchor").value();
        // Words are searched for within the text, so "top left" and "left top" mean the same.
        const auto has = [&](const char* word) { return anchor.find(word) != std::string::npos; };
        const bool wide = has("wide") || has("fill"), tall = has("tall") || has("fill");
        const float x = has("left") ? 0 : has("right") ? 1 : 0.5f, y = has("bottom") ? 0 : has("top") ? 1 : 0.5f;
        // Gives the pivot's distance from the anchor. Subtracting the pivot's share of the size
        // afterwards leaves the edge, so the pivot doesn't move the rectangle. With at 10, size
        // 100 and pivot 0.5, "left" gives 60 and then 10 to 110; "right" gives -60 and then -110
        // to -10; the middle gives 10 and then -40 to 60.
        const auto away = [](float side, float distance, float length, float own) {
            return side == 0 ? distance + own * length : side == 1 ? -distance - (1 - own) * length : distance + (own - 0.5f) * length;
        };
        Vec2 low = {away(x, at.x, size.x, pivot.x) - pivot.x * size.x, away(y, at.y, size.y, pivot.y) - pivot.y * size.y};
        Vec2 high = low + size;
        // Offsets count from the anchors, which now lie on opposite sides, so the far margin is
        // negative: a margin of 10,20,30,40 with "fill" gives low (10, 20) and high (-30, -40).
        if (wide) low.x = margin.x, high.x = -margin.z;
        if (tall) low.y = margin.y, high.y = -margin.w;
        node.SetAnchors({wide ? 0 : x, tall ? 0 : y}, {wide ? 1 : x, tall ? 1 : y});
        node.SetPivot(pivot);
        node.SetOffsets(low, high);
        node.SetLocalScale(scale);
        node.SetRotation(element.attribute("rotation").as_float());
        node.tag = element.attribute("tag").value();
        if (std::strcmp(element.attribute("active").value(), "no") == 0) node.SetActive(false);
    }

    // Every attribute that is no place must be a field of one of the node's components.
    void Bind(GameObject& node, const pugi::xml_node& element, const std::vector<Component*>& components) const {
        // Looks for one attribute among the fields that a component shows it, and reads the value
        // into the field of that name.
        class Reader : public FieldVisitor {
        public:
            Reader(const pugi::xml_attribute& attribute, FieldContext& context) : attribute_(attribute), context_(context) {}
            bool found = false;

        protected:
            void Visit(const char* name, void* field, const Kind& kind) override {
                if (std::strcmp(name, attribute_.name()) != 0) return;
                kind.read(field, attribute_.value(), context_);
                found = true;
            }

        private:
            const pugi::xml_attribute& attribute_;
            FieldContext& context_;
        };
        ReadContext context(node, *root_);
        for (const auto& attribute : element.attributes()) {
            if (IsPlace(attribute.name())) continue;
            Reader reader(attribute, context);
            // All components are asked, even after a hit: a name that two of them share sets both.
            for (Component* component : components) component->Fields(reader);
            if (!reader.found && !element.attribute("label"))
                throw std::runtime_error("\"" + node.Path() + "\" has no field \"" + attribute.name() + "\"");
        }
    }

    // Must be set before Bind, which looks up nodes from it.
    GameObject* root_ = nullptr;
    std::vector<Binding> bindings_;
};

const GameObject* Templates::Load(std::string_view path) {
    const std::string key(path);
    if (const auto found = Loaded().find(key); found != Loaded().end()) return found->second.get();
    Loaded()[key];  // one that uses itself finds nothing there
    std::unique_ptr<GameObject> built;
    const std::string file = PathOf(path);
    Guard("Template " + file, [&] { built = TemplateLoader::Read(key); });
    // If the build failed, null is stored: later calls return it without reading the file again,
    // until Clear. The entry is looked up anew because nested templates may have added theirs
    // meanwhile.
    return (Loaded()[key] = std::move(built)).get();
}

// Only asks whether the file can be read; Load may still fail on what is in it.
bool Templates::Exists(std::string_view path) { return TextOf(path).has_value(); }

GameObject* Templates::Instantiate(std::string_view path, GameObject* parent) {
    const GameObject* original = Load(path);
    // Callers get a clone, so the cached tree stays as it was read; null if there is none.
    return original ? &GameObject::Clone(*original, parent) : nullptr;
}
// Destroys the templates, and with them whatever pointers Load has handed out.
void Templates::Clear() { Loaded().clear(); }
void Templates::SetFolder(std::string folder) {
    Folder() = std::move(folder);
    // The cache is keyed by the path without the folder, so its entries would otherwise still
    // answer for the old one.
    Clear();
}
// A second registration under the same name replaces the first; templates already in the cache
// keep what they were built with.
void Templates::Register(std::string name, std::function<Component&(GameObject&)> add) { Registered()[std::move(name)] = std::move(add); }
