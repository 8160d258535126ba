#pragma once
#include <vector>

#include "engine/core.hpp"

class Player_Script;
class Text;
class Widget;

/// Signs on the grass and hints over it. The flag beside each says whether it is shown.
struct MatchMarkers {
    Ref<Object> shuriken;   ///< the ring under the controlled player, in three looks:
    Ref<Object> shurikenOnOwned, shurikenOnNormal, shurikenOnSprint;   ///< with the ball, without it, sprinting
    bool enableShuriken = false, enableShurikenOwned = false, enableShurikenNormal = false,
         enableShurikenSprint = false;
    Ref<Player_Script> shurikenPlayer;   ///< whom it is under: it jumps to another
    Ref<Object> sprintIndikator;         ///< beside the ring while he sprints
    bool enableSprintIndikator = false;
    Ref<Object> shurikenTarget;   ///< under the man whom a pass would go to
    bool enableShurikenTarget = false;
    Ref<Object> shurikenDirection;   ///< arrow in the stick's direction
    bool enableShurikenDirection = false;
    Ref<Object> sasaranPassingPlace;   ///< where the user has tapped
    bool sasaranPassingPlace_Val = false;
    Ref<Object> sasaranCornerPlace;   ///< where a corner is to go
    bool sasaranCornerPlace_Val = false;
    Ref<Object> popupCornerHelp;   ///< hint and buttons of the user's corner
    bool popupCornerHelp_Val = false;
    Ref<Object> dragDistanceObject;   ///< how far a shot's way has been drawn
    bool dragDistanceObject_Val = false;
    Ref<Object> BtnDirectionAutoInfo;   ///< on the stick, while the man finds his way by himself
    bool enableAutoDirection = false;
    Ref<Object> trivial, cubeTester;   ///< unseen, for developers: the stick's target, the aim of the last tackle
};

/// The sight: a picture of the computer's goal that shows where a shot along the carrier's facing would go.
struct MatchShotSight {
    Ref<Object> popupTargetShoot;
    bool EnablePopupArahShoot_Val = false;   ///< it is shown
    bool isInsidePenandaStatic = false;      ///< he faces the goal, or nearly
    float timeToUpdatePenandaShoot = 0;      ///< s since it was drawn

    float widthGawangOnTextureMultiplier_v2 = -12;   ///< units of the picture, to the left, for a metre of x

    Ref<Object> popupTargetShoot_PosisiBola, popupTargetShoot_PosisiKiper;   ///< ball and keeper in the picture
    std::vector<Ref<Object>> arrPenandaGerakanBola;                          ///< dots: the last metres of the way
    Ref<Text> popupTargetShoot_InfoText;
    Ref<Widget> popupTargetShoot_InfoTextBG;

    Ref<Object> arahShootPenanda;              ///< a beam along his facing, which a zone at the goal detects
    Ref<Object> arahShootLocator;              ///< at the shooter, turned to his aim
    Ref<Object> popupTargetShoot_PosisiArah;   ///< on the goal line, turned to the shooter
};
