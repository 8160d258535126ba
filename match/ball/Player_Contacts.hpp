#pragma once
#include <string>

#include "core/OrderedMap.hpp"
#include "engine/core.hpp"

/// His body against the ball.
struct PlayerContacts {
    bool isDisableCollision = false, isDisableTrigger = false;   ///< for developers: he feels nothing, senses nothing
    bool enableColliderStatus = true;                            ///< his body is solid
    bool matikanColliderAfterKick = false;                       ///< the ball has just changed hands or been kicked
    bool isTackling = false;                                     ///< a tackle is under way
    bool isOnTackleCollidedBola = false;                         ///< this tackle has touched the ball
    bool isOnTackleFinishing = false;                            ///< he is getting up from it
    std::string tackleAnimasi;                                   ///< its clip
    Vec3 targetStoleValidated;                                   ///< a chaser's point, renewed every 0.3 s
};

/// Who stands round him. The maps keep the order in which men came.
struct PlayerDetectors {
    Ref<Object> detektorArah;   ///< carries the eight sectors: 1 ahead, then clockwise; only a carrier's are on
    bool enableDetektorArahStatus = false;
    OrderedMap<int, Ref<Object>> mapMataAngin;   ///< sector: the first opponent who came into it
    Ref<Object> detektorPemain;                  ///< 6 m round him; on while his team has the ball
    bool enableDetektorPemain = false;
    OrderedMap<std::string, int> mapTriggerLain, mapTriggerSesama;   ///< numbers of opponents, of team-mates in it
    OrderedMap<std::string, int> mapTriggerKiper;                    ///< the other keeper's tag while he is at hand
};
