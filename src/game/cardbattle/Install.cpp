/*
 * Registers the card battle's components with Templates, each under a string equal to its class
 * name. The string is the key and the template argument is the type, so the two have to be kept in
 * step when a class is renamed.
 */
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/cardbattle/CardBehave.h"
#include "game/cardbattle/CardComboTip.h"
#include "game/cardbattle/CardFightSample.h"
#include "game/cardbattle/CardGamePanel.h"
#include "game/cardbattle/CardSkillBoard.h"
#include "game/cardbattle/CardTouchListener.h"
#include "game/cardbattle/MyCardGroupLayout.h"

void InstallCardBattle() {
    Templates::Register<CardGamePanel>("CardGamePanel");
    Templates::Register<CardSkillBoard>("CardSkillBoard");
    Templates::Register<CardComboTip>("CardComboTip");
    Templates::Register<CardBehave>("CardBehave");
    Templates::Register<CardTouchListener>("CardTouchListener");
    Templates::Register<MyCardGroupLayout>("MyCardGroupLayout");
    Templates::Register<CardFightSample>("CardFightSample");
}
