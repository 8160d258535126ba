#pragma once
#include <string>
#include <string_view>

#include "engine/base/chance.hpp"

/// One way to play that somebody never leaves, because it works. As text: "lane=20 shoots=12 shot=2", the rest as here.
struct Habit {
    enum Shot { Plain, Instant, Curled };
    enum Help { None, LowPass, HighPass, Cross, Leap };
    enum Defence { Tackles, TacklesAtOnce, OnlyFollows, Steers, Times };   // all but who steers hold D
    enum Mate { Anyone, InTheBox, Ahead, Aside };

    float lane = 0;        ///< m beside the middle, where he runs
    float cutsIn = 30;     ///< m from their line, where he leaves the lane for the goal
    float dodges = 0;      ///< 1: he runs round opponents
    float sprints = 1;     ///< 0: he never does
    float shoots = 24;     ///< so near to the goal, in m
    float aside = 0;       ///< aims so far from its middle, away from the keeper, in m
    float shot = Plain;    ///< its button
    float hold = 0.3f;     ///< s on that button
    float longer = 0;      ///< s by which he holds each next shot longer, and every fourth as the first
    float inwards = 0;     ///< m by which he aims each next shot nearer to the middle, and every third as the first
    float help = None;     ///< what else he does with the ball
    float pressed = 100;   ///< m: only with an opponent so near
    float beyond = -60;    ///< only in front of that line, m from the middle
    float again = 1;       ///< s between two of these
    float defence = Tackles;
    float keepsLead = 0;   ///< 1: once he leads, he only runs away from opponents, and passes when one is near
    float forward = 0;     ///< 1: he passes to a free man before their goal, and aside when pressed

    float passesTo = Anyone;   ///< whom he looks for, and means by the stick
    float atOnce = 0;          ///< so near to the goal, in m, he shoots at once when his pass has arrived
    float toLine = 0;          ///< 1: down the lane to the goal line and a pass from there; before the goal a shot

    static Habit Read(std::string_view text);   ///< fails on a word that it does not know
    static Habit Invented(Chance& dice);
    std::string Text() const;
};
