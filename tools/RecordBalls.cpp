// Lets balls fall over the board of the machine "splash" until each goal has enough of them, and writes the paths that
// the game replays:
//
//     JOBS=6 tools/build --quick record-balls && build-quick/record-balls content/machines/splash/paths
#include <array>
#include <cmath>
#include <fstream>

#include <fmt/format.h>

#include "engine/base/Random.h"
#include "engine/motion/physics/Body.h"
#include "engine/motion/physics/Collider.h"
#include "engine/motion/physics/Physics.h"
#include "engine/object/World.h"
#include "machines/splash/BoardLayout.h"

using namespace Engine;
using namespace ZaruDovido::Slot::PLK::BoardLayout;

namespace {

constexpr float UNIT = 0.01f;  // of the stage, in that of bodies
constexpr size_t WANTED = 12;  // for each goal
// BALLS is a collision layer, not a count. With a release every 10 steps, the step limit caps a
// run at 300,000 balls.
constexpr int BALLS = 1, MOST_STEPS = 3'000'000, STEPS_BETWEEN_BALLS = 10;

using Path = std::vector<Vector2>;
// The ball belongs to the world, so a recording must go in the same pass that destroys its object.
struct Recording {
    Body* ball;
    Path path;
};

// Takes position and full size in stage units and scales both to body units; size.z is ignored, as
// the depth is fixed at 1.
SceneObject& Make(Vector2 at, Vector3 size, ColliderForm::Shape shape, int layer = 0) {
    SceneObject& object = SceneObject::Create("Part");
    object.layer = layer;
    object.transform.position = {at.x * UNIT, at.y * UNIT, 0};
    object.Add<Collider>([&](Collider& collider) {
        collider.shape = shape;
        collider.size = {size.x * UNIT, size.y * UNIT, 1};
        collider.bounce = 0.7f;
        collider.friction = 0.1f;
    });
    return object;
}

void BuildBoard() {
    for (const Vector2 peg : Pegs()) Make(peg, {2 * PEG_RADIUS, 2 * PEG_RADIUS, 1}, ColliderForm::Shape::Circle);
    // Each wall is 40 wide and centred 20 beyond the outermost goal, which puts its inner face
    // flush with that goal's edge.
    for (const int side : {-1, 1})
        Make({side * (GOAL_WIDTH * GOALS / 2 + 20), 0}, {40, 1000, 1}, ColliderForm::Shape::Rectangle);
}

// The random offset and sideways push make the paths differ from ball to ball.
Recording Release() {
    constexpr float SPREAD = 60, PUSH = 5;
    Body& ball = Make({Random::Range(-SPREAD, SPREAD), RELEASE}, {2 * BALL_RADIUS, 2 * BALL_RADIUS, 1},
                      ColliderForm::Shape::Circle, BALLS)
                     .Add<Body>();
    ball.AddForce({Random::Range(-PUSH, PUSH), 0, 0});
    return {&ball, {}};
}

void Write(const std::string& folder, int goal, const std::vector<Path>& paths) {
    std::ofstream file(fmt::format("{}/target {}.json", folder, goal));
    // If the file could not be opened, this call throws at once, since the fail bit is already
    // set.
    file.exceptions(std::ios::failbit | std::ios::badbit);
    file << R"({"type": "ZaruDovido.Slot.PLK.CaseData", "caseData": [)";
    for (size_t i = 0; i < paths.size(); ++i) {
        file << (i > 0 ? ",\n" : "\n") << R"({"ballSimData": [)";
        // Doubled braces are literal ones to fmt, and coordinates are rounded to whole stage
        // units.
        for (size_t point = 0; point < paths[i].size(); ++point)
            file << (point > 0 ? ", " : "")
                 << fmt::format(R"({{"x": {:.0f}, "y": {:.0f}}})", paths[i][point].x, paths[i][point].y);
        file << "]}";
    }
    file << "]}\n";
}

}

int main(int count, char** arguments) {
    if (count != 2) return fmt::print(stderr, "record-balls FOLDER\n"), 2;
    World world;
    // Many balls fall at once, so they must pass through each other or a recorded path would show
    // bumps from balls that are absent on replay.
    Physics::SetLayersTouch(BALLS, BALLS, false);
    BuildBoard();
    std::array<std::vector<Path>, GOALS> kept;
    std::vector<Recording> falling;
    const auto isComplete = [](const auto& paths) { return paths.size() == WANTED; };
    for (int step = 0; step < MOST_STEPS && !std::ranges::all_of(kept, isComplete); ++step) {
        if (step % STEPS_BETWEEN_BALLS == 0) falling.push_back(Release());
        world.Frame(world.clock.fixedDelta);
        // The predicate also records: it runs once per ball and step, adding one point to each
        // path.
        std::erase_if(falling, [&](Recording& each) {
            const Vector3 at = each.ball->sceneObject->WorldPosition(), velocity = each.ball->GetVelocity();
            each.path.push_back({at.x / UNIT, at.y / UNIT});
            const float speed = std::hypot(velocity.x, velocity.y);
            // The first five points are exempt because a ball starts out slow. Too high a speed
            // also counts as stuck, and such a path is dropped.
            const bool isStuck = each.path.size() > 5 && (speed <= 0.1f || speed >= 4.5f),
                       hasLanded = each.path.back().y <= GOAL_TOP;
            if (!isStuck && !hasLanded) return false;
            // Rounding centres the goals on their multiples of GOAL_WIDTH: x within half a width
            // of 0 gives GOALS / 2, one width further left gives one less.
            const auto goal = std::lround(each.path.back().x / GOAL_WIDTH) + GOALS / 2;
            // Paths for a full goal are discarded, so no list outgrows WANTED and the equality
            // test in isComplete holds.
            if (hasLanded && !isStuck && goal >= 0 && goal < GOALS && kept[goal].size() < WANTED)
                kept[goal].push_back(std::move(each.path));
            Destroy(*each.ball->sceneObject);
            return true;
        });
    }
    // Files are written even when the step limit ended the run early; exit code 1 then tells that
    // some goal is short of paths.
    for (int goal = 0; goal < GOALS; ++goal) {
        Write(arguments[1], goal, kept[goal]);
        fmt::print("goal {}: {} paths\n", goal, kept[goal].size());
    }
    return std::ranges::all_of(kept, isComplete) ? 0 : 1;
}
