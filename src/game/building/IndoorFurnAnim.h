// A piece of furniture that somebody lives behind: a knock, and the door shakes and gives an answer.
#pragma once
#include <string>
#include <vector>

#include "engine/Pointer.h"
#include "engine/Tween.h"

class Text;

class IndoorFurnAnim : public Component {
public:
    void Fields(FieldVisitor& field) override { field("dialogs", dialogs); }
    void OnCreate() override;
    void SetEnable(bool v) { SetActive(v); }
    void OnPointerClick(const PointerEvent& event) override;

private:
    void Knock(Vec2 place);
    void Answer();
    void Shake();
    Text& GetADialog();
    std::vector<std::string> dialogs;
    std::vector<Ref<GameObject>> _Texts;           // used again when they have gone
    Sequence seq, door_;
};
