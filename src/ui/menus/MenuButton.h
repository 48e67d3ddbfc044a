// On a button: a tap opens a menu. Where a later version brings that menu, the button isn't there.
//
//     <Button name="Bag" …><With component="MenuButton" menu="Bag/BagMenu"/></Button>
#pragma once
#include <string>

#include "engine/GameObject.h"

class MenuButton : public Component {
public:
    std::string menu;
    void Fields(FieldVisitor& field) override { field("menu", menu); }
    void OnCreate() override;
};
