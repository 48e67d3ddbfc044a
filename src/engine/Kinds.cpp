// The kinds of node that templates know without the game.
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Layout.h"
#include "engine/Particles.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "engine/World.h"

// Ties each name that templates use to the component it adds. Several names differ from the class,
// as Group does for CanvasGroup, so renaming a class and renaming a kind are separate changes.
void RegisterEngineKinds() {
    using Templates::Register;
    Register<Canvas>("Canvas");
    Register<CanvasGroup>("Group");
    Register<Image>("Image");
    Register<Text>("Text");
    Register<SkeletonGraphic>("Figure");
    Register<Clip>("Clip");
    Register<Toggle>("Toggle");
    Register<ToggleGroup>("ToggleGroup");
    Register<Slider>("Slider");
    Register<InputField>("Input");
    Register<ScrollView>("Scroll");
    Register<GridLayout>("Grid");
    Register<ContentFit>("Fit");
    Register<IgnoreLayout>("IgnoreLayout");
    Register<PointerTrigger>("PointerTrigger");
    Register<Particles>("Particles");
    Register<Trail>("Trail");
    Register<Camera>("Camera");
    Register<SpriteRenderer>("Sprite");
    Register<SkeletonRenderer>("FigureSprite");
    Register<SortingGroup>("SortingGroup");
    // These kinds share a class with another and need a function that adds the component, sets
    // what differs and returns it: RichText is a Text with rich set.
    Register("RichText", [](GameObject& node) -> Component& {
        Text& text = node.Add<Text>();
        text.rich = true;
        return text;
    });
    Register("Row", [](GameObject& node) -> Component& { return node.Add<LineLayout>(); });
    // Row and Column are both LineLayout; vertical, false by default, is all that tells them
    // apart.
    Register("Column", [](GameObject& node) -> Component& {
        LineLayout& layout = node.Add<LineLayout>();
        layout.vertical = true;
        return layout;
    });
}
