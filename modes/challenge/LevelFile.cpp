// Reads the <level> elements of assets/levels; README.md there tells how they are written.
#include <pugixml.hpp>

#include "engine/scene/loader.hpp"
#include "match/engine/MatchBasics.hpp"
#include "modes/ChallengeLevel_Script.hpp"
#include "modes/challenge/ActionNames.hpp"

namespace {
// Turns a level element into a ChallengeLevel_Script with marks for the men and the ball. The
// element is made known to SceneFile while the program's constants are set up, and a LevelReader
// then does the reading. Read makes the two team parents first, because the men are hung under
// them, then goes through the places. What depends on all of them comes last: a ball that was not
// given, and the targets left open.
constexpr float kBallBeforeFoot_m = 0.7f;

// Meant for a single element: it holds references to the object and its level and a mere view of
// the file's name, so it must not outlive the call that made it.
class LevelReader {
public:
    LevelReader(Object& object, std::string_view file)
        : object_(object), level_(object.add<ChallengeLevel_Script>()), file_(file) {}

    void Read(const pugi::xml_node& node) {
        object_.name(text("level_", object_.parent()->children().size()));
        level_.about = node.attribute("about").value();
        level_.kita = world.create("kita", &object_);
        level_.lawan = world.create("lawan", &object_);
        ReadShot(node);
        for (const auto& inner : node.children()) ReadPlace(inner);
        // Nothing after this can do without the owner, since PutBallAtFoot starts from his
        // position.
        if (!level_.owner) return Report("a level needs an <owner>");
        // Has to come before the open targets are filled, for they are set to the ball's object.
        if (!level_.sphere) PutBallAtFoot();
        for (const auto& place : findAll<ChallengePosisi>(object_))   // who is given no target turns to the ball
            if (!place->aksiPemainTarget) place->aksiPemainTarget = level_.sphere->object();
    }

private:
    void Report(std::string_view problem) const { SceneFile::report(file_, &object_, problem); }

    // A value that cannot be parsed is reported, and the reading goes on with what the pair then
    // holds.
    Vec2 Pair(const pugi::xml_attribute& attribute) const {
        Vec2 pair;
        if (!exposed::parse(attribute.value(), pair)) Report(text("\"", attribute.value(), "\" is not two numbers"));
        return pair;
    }

    // The second number of the pair is the depth: 3 and 8 become x 3 and z 8, at kStandingHeight.
    static Object& MarkAt(std::string name, Object& parent, Vec2 ground) {
        Object& mark = world.create(std::move(name), &parent);
        mark.place({ground.x, kStandingHeight, ground.y});
        return mark;
    }

    // Without the attribute the target is null. Read later fills aksiPemainTarget, but the two Duo
    // targets stay null, so the actions that use them have to ask.
    Ref<Object> Target(const pugi::xml_attribute& attribute) {
        return attribute ? &MarkAt("target", object_, Pair(attribute)) : nullptr;
    }

    void ReadShot(const pugi::xml_node& node) {
        if (node.attribute("curled").as_bool()) level_.tipeArahBola = ChallengeLevel_Script::TIPE_BANANA;
        if (!node.attribute("lift")) return;
        const Vec2 lift = Pair(node.attribute("lift"));
        level_.passYDistMin = lift.x, level_.passYDistMax = lift.y;
    }

    ChallengePosisi& MakePlace(const pugi::xml_node& node, Object& parent, ChallengePosisi::Tipe whose) {
        auto& place = MarkAt(node.name(), parent, Pair(node.attribute("at"))).add<ChallengePosisi>();
        place.tipePosisi = whose;
        place.aksiPemainTarget = Target(node.attribute("to"));
        place.aksiPemainTargetDuo1 = Target(node.attribute("first"));
        place.aksiPemainTargetDuo2 = Target(node.attribute("second"));
        const std::string_view action = node.attribute("does").as_string("REST");
        // The place in the table is turned straight into the enum's value, so kActionNames must
        // keep the order of ChallengePosisi::Aksi. An unknown name is reported and leaves
        // aksiPemain as it was.
        const auto known = std::ranges::find(kActionNames, action);
        if (known == std::end(kActionNames)) Report(text("there is no action ", action));
        else place.aksiPemain = ChallengePosisi::Aksi(known - kActionNames);
        return place;
    }

    /// Places go by the men's numbers. Those whom `no` passes over wait in midfield.
    void MakePlaceInTeam(const pugi::xml_node& node, Object& team, ChallengePosisi::Tipe whose) {
        // Numbers count from 0. If the first man of kita has number 3, three waiting marks are
        // made at x -3, -6 and -9, and he becomes child 3. A number already passed adds no waiting
        // marks, and he simply comes next.
        const float side = whose == ChallengePosisi::TIPE_KITA ? -1 : 1;
        for (size_t no = team.children().size(); no < node.attribute("no").as_uint(); ++no)
            MarkAt("waiting", team, {side * 3 * float(no + 1), -4}).add<ChallengePosisi>().tipePosisi = whose;
        MakePlace(node, team, whose);
    }

    void ReadPlace(const pugi::xml_node& node) {
        const std::string_view kind = node.name();
        if (kind == "owner") level_.owner = MakePlace(node, object_, ChallengePosisi::TIPE_OWNER);
        else if (kind == "passer") level_.pengumpan = MakePlace(node, object_, ChallengePosisi::TIPE_PENGUMPAN);
        else if (kind == "ball") level_.sphere = MakePlace(node, object_, ChallengePosisi::TIPE_SHPERE);
        else if (kind == "kita") MakePlaceInTeam(node, *level_.kita, ChallengePosisi::TIPE_KITA);
        else if (kind == "lawan") MakePlaceInTeam(node, *level_.lawan, ChallengePosisi::TIPE_LAWAN);
        else Report(text("a level has no <", kind, ">"));
    }

    /// Before the passer, towards his receiver; without one before the owner, towards the nearer goal.
    void PutBallAtFoot() {
        // The nearer goal has the sign of the owner's z: for an owner at z -20 it is taken to be
        // at z -55.
        const Vec3 owner = level_.owner->position(), goal{0, owner.y, std::copysign(55.0f, owner.z)};
        const Vec3 ball = level_.pengumpan ? towards(level_.pengumpan->position(), owner, kBallBeforeFoot_m)
                                           : towards(owner, goal, kBallBeforeFoot_m);
        level_.sphere = MarkAt("ball", object_, {ball.x, ball.z}).add<ChallengePosisi>();
        level_.sphere->tipePosisi = ChallengePosisi::TIPE_SHPERE;
    }

    Object& object_;
    ChallengeLevel_Script& level_;
    std::string_view file_;
};

[[maybe_unused]] const bool levelElementKnown = [] {
    SceneFile::element("level", [](Object& object, const pugi::xml_node& node, std::string_view file) {
        LevelReader(object, file).Read(node);
        return false;
    });
    return true;
}();
}   // namespace
