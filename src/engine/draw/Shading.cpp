/*
 * Draws shapes with the effects of a material by cutting and moving polygons and by using the
 * painter's filters and masks. The constructor reads the material and opens the masks; each Add
 * sends a shape through tiling, swaying and clipping, and gathers the resulting triangles. They
 * are flushed when the texture or filter changes, and the destructor draws the rest before it
 * resets the filter and closes the masks. The working lists are shared by all Shadings, so one
 * must be finished before another gathers.
 */
#include "engine/draw/Shading.h"

#include "engine/draw/Filters.h"
#include "engine/draw/Picture.h"

namespace Engine {

namespace {

using Point = Shading::Point;
using Shape = std::vector<Point>;

// Kept from one use to the next, so that a frame allocates nothing.
std::vector<Corner> corners;
std::vector<int> triangles;
// Each step reads pieces, writes cutPieces and then swaps the two. Only the first pieceCount or
// cutCount shapes are valid; those behind them stay so that their memory is used again.
std::vector<Shape> pieces, cutPieces;
size_t pieceCount = 0, cutCount = 0;

Shape& NextOf(std::vector<Shape>& shapes, size_t& count) {
    if (count == shapes.size()) shapes.emplace_back();
    // The reference holds until the list grows, so it mustn't be kept across another call for the
    // same list.
    shapes[count].clear();
    return shapes[count++];
}

// The part of a shape on which a distance, which is linear over it, isn't negative.
template <class F>
void CutAlong(const Shape& shape, F&& distance, Shape& inside) {
    for (size_t i = 0; i < shape.size(); ++i) {
        const Point &from = shape[i], &to = shape[(i + 1) % shape.size()];
        const float a = distance(from), b = distance(to);
        if (a >= 0) inside.push_back(from);
        // Both ends on the same side means no crossing, and also rules out dividing by zero below.
        if ((a < 0) == (b < 0)) continue;
        // Distances of 3 and -1 cross at 3 / (3 + 1) = 0.75 of the way. World place, uv and colour
        // are all taken from there, so the cut doesn't shift the texture.
        const float t = a / (a - b);
        inside.push_back({Lerp(from.world, to.world, t), Lerp(from.uv, to.uv, t), Lerp(from.color, to.color, t)});
    }
}

// Adds the part of a shape on which a place, which is linear over it, lies between two others: null where there is
// none.
template <class F>
Shape* AddBetween(const Shape& shape, float from, float to, F&& place) {
    static Shape half;
    half.clear();
    CutAlong(shape, [&](const Point& point) { return place(point) - from; }, half);
    // The shape must not lie in cutPieces itself, because this may move that list's contents.
    Shape& part = NextOf(cutPieces, cutCount);
    CutAlong(half, [&](const Point& point) { return to - place(point); }, part);
    if (part.size() >= 3) return &part;
    // Fewer than three points cover nothing, so the slot is given back.
    --cutCount;
    return nullptr;
}

// The colour of a texture at a place that is counted from its lower left, from 0 to 1.
Color ColorAt(const Texture& texture, float u, float v) {
    // Without the limit, u = 1 would give the column behind the last: in a width of 4 it is 4 and
    // becomes 3. Rows are stored from the top, hence 1 - v.
    const int column = std::min(static_cast<int>(Clamp01(u) * texture.GetWidth()), texture.GetWidth() - 1),
              row = std::min(static_cast<int>(Clamp01(1 - v) * texture.GetHeight()), texture.GetHeight() - 1);
    return ToColor(texture.GetPixels()[static_cast<size_t>(row) * texture.GetWidth() + column]);
}

constexpr float HARD = 500;  // a sharpness from which on an edge doesn't fade

}

Shading::Shading(const View& view, const Material* material, const MaterialValues& values)
    : view(view), material(material) {
    static const int COLOR = MaterialValues::IdOf("_Color"), GREY = MaterialValues::IdOf("_EffectAmount"),
                     LEVEL = MaterialValues::IdOf("_Level");
    // The renderer's values go before the material's. This holds for the tint, the grey and the
    // level; windows, textures and the ramp come from the material alone.
    const auto number = [&](int id) { return values.GetFloat(id, material ? material->GetFloat(id) : 0); };
    tint = values.GetColor(COLOR, material ? material->GetColor(COLOR) : Color());
    tint.a *= view.opacity;
    if (const float grey = number(GREY); grey > 0) SetFilter(Greyed(grey));
    dissolved = number(LEVEL);
    if (!material) return;
    blend = material->blend;
    // After the filter for grey, because AddWindow puts the current filter back once its mask is
    // drawn. The waves come last, as they are measured in the first window.
    ReadWindows();
    ReadTextures();
    ReadRamp();
    if (windowCount > 0 && material->HasKeyword("_ENABLE_DISTORTION")) ReadWaves(values);
}

Shading::~Shading() {
    // What is gathered still belongs under the current filter and masks, so it has to be drawn
    // before they end.
    Flush();
    SetFilter({});
    for (; masks > 0; --masks) view.painter.EndMask();
}

void Shading::SetFilter(const Filter& wanted) {
    if (wanted == filter) return;
    // The painter applies a filter to what is drawn afterwards, so what was gathered under the old
    // one must go first. An equal filter returns above and leaves the batch whole.
    Flush();
    filter = wanted;
    view.painter.SetFilter(filter);
}

void Shading::ReadWindows() {
    static const auto RANGES = MaterialValues::IdsOf("_ClipRange", true),
                      PIVOTS = MaterialValues::IdsOf("_ClipPivot", true),
                      ROTATIONS = MaterialValues::IdsOf("_ClipRotation", true),
                      ARGUMENTS = MaterialValues::IdsOf("_ClipArgs", true),
                      TEXTURES = MaterialValues::IdsOf("_ClipTex", true),
                      CUTOFFS = MaterialValues::IdsOf("_Cutoff", true),
                      SHARPNESSES = MaterialValues::IdsOf("_CutoffSharpness", true),
                      MATRICES = MaterialValues::IdsOf("_ClipMatrix", false),
                      MATRIX_ARGUMENTS = MaterialValues::IdsOf("_ClipArgs", false);
    static const int TEXTURE_MASK = MaterialValues::IdOf("_TextureMask");
    static constexpr std::string_view DEPTHS[] = {"_CLIP_DEPTH1", "_CLIP_DEPTH2", "_CLIP_DEPTH3"};

    // Windows come in one of two forms: as a matrix and a pivot, or as a range with its own pivot and rotation. A
    // range leads from its pivot to the middle of the window.
    const auto add = [&](Matrix turn, Vector3 scale, Vector3 pivot, Vector3 offset, Vector2 sharpness,
                         const Stencil& stencil) {
        // Turns around the pivot, then scales and shifts, so that the window reaches from -1 to 1
        // on both axes. Without a turn, a pivot at x = 10, a scale of 0.02 and no offset, world x
        // = 60 becomes (60 - 10) * 0.02 = 1, the right edge.
        turn.origin = turn.Direction(pivot) * -1;
        AddWindow({{turn.x * scale, turn.y * scale, turn.z * scale, turn.origin * scale + offset}, sharpness}, stencil);
    };
    // Counts down, so the deepest keyword decides how many matrix windows there are. If one is
    // found, ranges aren't looked at.
    for (int count = 3; count > 0; --count) {
        if (!material->HasKeyword(DEPTHS[count - 1])) continue;
        for (int i = 0; i < count; ++i) {
            const Vector4 arguments = material->GetVector(MATRIX_ARGUMENTS[i]);
            const bool masked = i == 0 && material->HasKeyword("_ENABLE_TEXTURE_MASK");
            // The last two arguments have two meanings: the sharpness of the edges, or for the
            // masked window the cutoff and the inverse of the mask's sharpness. There, 0.25 gives
            // a sharpness of 4, and 0 gives 1 instead of a division by zero.
            add(material->GetMatrix(MATRICES[i]), {1, 1, 1}, {arguments.x, arguments.y}, {},
                masked ? Vector2{HARD, HARD} : Vector2{arguments.z, arguments.w},
                {masked ? material->GetTexture(TEXTURE_MASK) : nullptr, arguments.z,
                 arguments.w > 0 ? 1 / arguments.w : 1});
        }
        return;
    }
    // Stops at the first missing range, so a gap in the numbering hides the windows after it.
    for (int depth = 0; depth < 4 && material->Has(RANGES[depth]); ++depth) {
        const Vector4 range = material->GetVector(RANGES[depth]), pivot = material->GetVector(PIVOTS[depth]),
                      arguments = material->GetVector(ARGUMENTS[depth], {HARD, HARD});
        add(material->GetMatrix(ROTATIONS[depth]), {range.z, range.w, 1}, {pivot.x, pivot.y, pivot.z},
            {-range.x, -range.y},
            material->shader == Shader::SoftClip ? Vector2{arguments.x, arguments.y} : Vector2{HARD, HARD},
            {material->shader == Shader::TextureMask ? material->GetTexture(TEXTURES[depth]) : nullptr,
             material->GetFloat(CUTOFFS[depth]), material->GetFloat(SHARPNESSES[depth], 1)});
    }
}

void Shading::ReadTextures() {
    static const int TILING = MaterialValues::IdOf("_MainTex_ST"), OVER = MaterialValues::IdOf("_BlendTex"),
                     OVER_TILING = MaterialValues::IdOf("_BlendTex_ST"),
                     OVER_COLOR = MaterialValues::IdOf("_BlendColor"),
                     OVER_WEIGHT = MaterialValues::IdOf("_BlendWeight");
    if (material->Has(TILING)) tiling = material->GetVector(TILING);
    over = material->GetTexture(OVER);
    if (over) {
        overTiling = material->GetVector(OVER_TILING, WHOLE);
        overColor = material->GetColor(OVER_COLOR);
        // The weight is part of the alpha, so without one the second layer is fully transparent
        // and Add leaves it out.
        overColor.a *= Clamp01(material->GetFloat(OVER_WEIGHT));
    }
}

void Shading::ReadRamp() {
    static const int RAMP = MaterialValues::IdOf("_RampTex"), FROM = MaterialValues::IdOf("_RampV1"),
                     TO = MaterialValues::IdOf("_RampV2"), FACTOR = MaterialValues::IdOf("_BlendFactor");
    const Texture* const ramp = material->GetTexture(RAMP);
    if (!ramp || ramp->GetPixels().empty()) return;
    const auto at = [&](float u) {
        return Lerp(ColorAt(*ramp, u, material->GetFloat(FROM)), ColorAt(*ramp, u, material->GetFloat(TO)),
                    Clamp01(material->GetFloat(FACTOR)));
    };
    // Only the left and right ends of the ramp count: they become the colours of black and white,
    // each blended between two rows of it. This takes the place of the grey filter, as there is
    // one filter at a time.
    SetFilter(Graded(at(0), at(1)));
}

void Shading::ReadWaves(const MaterialValues& values) {
    static const int ARGUMENTS = MaterialValues::IdOf("_ClipArgs"), SCALE = MaterialValues::IdOf("_Scale"),
                     OFFSET = MaterialValues::IdOf("_CenterOffset");
    waves = material->GetVector(ARGUMENTS);
    // An infinite value would make the sine in Sway NaN, and with it the places of the corners.
    if (!std::isfinite(waves.x)) waves.x = 0;  // of a panel that names no wavelength
    waves.y += values.GetFloat(OFFSET);
    if (!material->HasKeyword("_ENABLE_VERTEX_SCALING")) return;
    const Vector4 scale = material->GetVector(SCALE, {1, 1});
    swelling = {scale.x, scale.y};
}

void Shading::AddWindow(const Window& window, const Stencil& stencil) {
    windows[windowCount++] = window;
    if (!stencil.texture) return;
    // Leads from the window's -1 to 1 back to the world and on to pixels, so the mask's texture
    // fills exactly the window: corner (-1, 1) gets the uv (0, 0).
    const Matrix toPixels = view.toPixels * window.toWindow.Inverse();
    const auto corner = [&](float x, float y) {
        return Corner{toPixels.Point({x, y}), {(x + 1) / 2, (1 - y) / 2}, {}};
    };
    view.painter.BeginMask();
    // Set on the painter directly, so that the filter field keeps the one that is put back below.
    view.painter.SetFilter(CutOff(stencil.cutoff, stencil.sharpness));
    view.painter.Draw(stencil.texture, std::array{corner(-1, 1), corner(1, 1), corner(1, -1), corner(-1, -1)},
                      std::array{0, 1, 2, 0, 2, 3});
    view.painter.SetFilter(filter);
    view.painter.UseMask();
    // The mask stays open for all that this Shading draws; the destructor closes as many as are
    // counted here.
    ++masks;
}

void Shading::Add(const Texture* wanted, std::span<const Point> shape) {
    AddLayer(wanted, shape, tiling);
    if (!over || overColor.a <= 0) return;
    static Shape upper;
    upper.assign(shape.begin(), shape.end());
    // The second texture has a colour of its own, but fades together with the shape.
    for (Point& point : upper) point.color = {overColor.r, overColor.g, overColor.b, overColor.a * point.color.a};
    AddLayer(over, upper, overTiling);
}

void Shading::AddLayer(const Texture* wanted, std::span<const Point> shape, const Vector4& turns) {
    if (wanted != texture) Flush();
    texture = wanted;
    Color shade = tint;
    const bool shifts = material && material->shader == Shader::HslShift && !shape.empty();
    if (shifts) {
        // A colour says how far: from 0 to 1 stands for a turn of 720 degrees, and from none to twice as much.
        const Color by = shape[0].color * tint;
        // One shift counts for the whole shape, taken from its first corner. A red of 0.75 turns
        // by (0.75 - 0.5) * 720 = 180 degrees, and a green or blue of 0.5 gives 0.
        SetFilter(Shifted((by.r - 0.5f) * 720, by.g * 2 - 1, by.b * 2 - 1));
        shade = {1, 1, 1, tint.a};
    }
    const auto gather = [&](std::span<const Point> piece) {
        const int first = static_cast<int>(corners.size());
        for (const Point& point : piece) {
            const Color own = shifts ? Color{1, 1, 1, point.color.a} : point.color;
            corners.push_back({view.toPixels.Point(point.world), point.uv, own * shade});
        }
        // A fan around the first point, which needs a convex piece. Five points from index 10 on
        // give 10, 11, 12, then 10, 12, 13, then 10, 13, 14.
        for (int corner = 2; corner < static_cast<int>(piece.size()); ++corner)
            triangles.insert(triangles.end(), {first, first + corner - 1, first + corner});
    };
    const bool sways = waves.z != 0 || swelling != Vector2{1, 1};
    // Nothing has to be cut, so the shape is gathered as it is.
    if (turns == WHOLE && !sways && windowCount == 0) {
        gather(shape);
    } else {
        pieceCount = 0;
        NextOf(pieces, pieceCount).assign(shape.begin(), shape.end());
        // Tiling goes first because it expects the single, uncut shape in pieces[0]. Swaying goes
        // before the windows, so that what it moves across an edge is still clipped.
        if (turns != WHOLE) Tile(turns);
        if (sways) Sway();
        for (size_t i = 0; i < windowCount; ++i) Cut(windows[i]);
        for (size_t i = 0; i < pieceCount; ++i) gather(pieces[i]);
    }
    if (dissolved > 0) Dissolve();
}

void Shading::Tile(const Vector4& by) {
    constexpr float MOST = 100;
    // Tiling counts v from the bottom and corners count it from the top, hence the two flips. With
    // two repetitions upwards, v from 0 to 1 becomes -1 to 1.
    for (Point& point : pieces[0]) point.uv = {point.uv.x * by.x + by.z, 1 - ((1 - point.uv.y) * by.y + by.w)};
    for (float Vector2::* along : {&Vector2::x, &Vector2::y}) {
        cutCount = 0;
        for (size_t i = 0; i < pieceCount; ++i) {
            const auto [least, most] =
                std::minmax_element(pieces[i].begin(), pieces[i].end(),
                                    [&](const Point& a, const Point& b) { return a.uv.*along < b.uv.*along; });
            // The small margins keep rounding from opening a sliver of another repetition: u from
            // 0 to 2 gives the turns 0 and 1, but no turn 2.
            const float from = std::floor(least->uv.*along + 1e-4f), to = most->uv.*along - 1e-4f;
            // At most 100 repetitions along each axis are made; what lies beyond them isn't drawn.
            for (float done = 0; done < MOST && from + done < to; ++done) {
                const float turn = from + done;
                // Each repetition becomes a piece of its own with coordinates moved back to 0 to
                // 1, so the texture needn't repeat when it is drawn. The limit catches rounding at
                // the seams.
                if (Shape* const part =
                        AddBetween(pieces[i], turn, turn + 1, [&](const Point& point) { return point.uv.*along; }))
                    for (Point& point : *part) point.uv.*along = Clamp01(point.uv.*along - turn);
            }
        }
        std::swap(pieces, cutPieces);
        std::swap(pieceCount, cutCount);
    }
}

// What is gathered shows through holes that grow with the level, until at 1 nothing is left.
void Shading::Dissolve() {
    constexpr float SHARPNESS = 8;
    static std::vector<Corner> whole;
    whole = corners;
    for (Corner& corner : whole) corner.color = {};
    view.painter.BeginMask();
    // At level 1 the cutoff is 1, which no cloud exceeds. Near level 0 it is close to -0.125, an
    // eighth below the faintest cloud. Level 0.5 gives 0.4375.
    view.painter.SetFilter(CutOff(dissolved * (1 + 1 / SHARPNESS) - 1 / SHARPNESS, SHARPNESS));
    view.painter.Draw(&GetNoise(), whole, triangles);
    view.painter.SetFilter(filter);
    view.painter.UseMask();
    // Has to come between UseMask and EndMask for the holes to show, so a dissolving layer is
    // drawn at once and not together with later ones.
    Flush();
    view.painter.EndMask();
}

// Along each axis: the middle, and where it fades the two edges, each a piece of its own so that the corners alone tell
// how strong it is.
void Shading::Cut(const Window& window) {
    for (const bool vertical : {false, true}) {
        const auto place = [&](const Point& point) {
            const Vector3 at = window.toWindow.Point(point.world);
            return vertical ? at.y : at.x;
        };
        const float sharpness = vertical ? window.sharpness.y : window.sharpness.x;
        // The edge fades over 1 / sharpness of the half width: a sharpness of 4 fades from 0.75 to
        // 1, and a point at 0.9 keeps (1 - 0.9) * 4 = 0.4 of its alpha. A hard window gives 1, so
        // both edge pieces are empty and only the middle is cut.
        const float inner = sharpness >= HARD ? 1 : 1 - 1 / std::max(sharpness, 1.0f);
        cutCount = 0;
        for (size_t i = 0; i < pieceCount; ++i) {
            const auto cut = [&](float from, float to) {
                Shape* const part = from < to ? AddBetween(pieces[i], from, to, place) : nullptr;
                if (part && inner < 1)
                    for (Point& point : *part) point.color.a *= Clamp01((1 - std::abs(place(point))) * sharpness);
            };
            cut(-1, -inner);
            cut(-inner, inner);
            cut(inner, 1);
        }
        // The second axis works on the pieces of the first, so the two fades multiply in the
        // corners.
        std::swap(pieces, cutPieces);
        std::swap(pieceCount, cutCount);
    }
}

// In strips that are low enough for a wave to look round.
void Shading::Sway() {
    constexpr int STRIPS = 24;
    const Matrix &toWindow = windows[0].toWindow, toWorld = toWindow.Inverse();
    cutCount = 0;
    for (size_t i = 0; i < pieceCount; ++i)
        for (int strip = 0; strip < STRIPS; ++strip) {
            // Strip 0 starts at -1 and strip 23 ends at 1, the height of the first window. What
            // lies above or below falls into no strip and is dropped.
            const auto edge = [](int below) { return 2.0f * below / STRIPS - 1; };
            Shape* const part = AddBetween(pieces[i], edge(strip), edge(strip + 1),
                                           [&](const Point& point) { return toWindow.Point(point.world).y; });
            if (!part) continue;
            for (Point& point : *part) {
                Vector3 at = toWindow.Point(point.world);
                const float turn = 2 * std::numbers::pi_v<float> * (at.y * waves.x + waves.y);
                // The wave runs along y and pushes along x, by waves.z at most where waves.w is 0.
                // With waves of {0.5, 0, 0.1, 0}, y = 0.5 is a quarter turn and moves x by 0.1, a
                // twentieth of the window's width. This needs y before it is scaled below.
                at.x = (at.x + std::sin(turn) * waves.z * (1 + at.y * waves.w)) * swelling.x;
                at.y *= swelling.y;
                // Back to the world, because the windows are cut and the corners placed from
                // there.
                point.world = toWorld.Point(at);
            }
        }
    std::swap(pieces, cutPieces);
    std::swap(pieceCount, cutCount);
}

void Shading::Flush() {
    // Clearing keeps the memory of both lists for the next batch.
    if (!triangles.empty()) view.painter.Draw(texture, corners, triangles, blend);
    corners.clear();
    triangles.clear();
}

void Shading::Add(const Texture* wanted, const Matrix& toWorld, const Rect& place, const Rect& uv, Color color) {
    // From the upper left clockwise. The place has y upwards and the uv downwards, so Top() of the
    // one meets y of the other.
    const Point corners[] = {{toWorld.Point({place.x, place.Top()}), {uv.x, uv.y}, color},
                             {toWorld.Point({place.Right(), place.Top()}), {uv.Right(), uv.y}, color},
                             {toWorld.Point({place.Right(), place.y}), {uv.Right(), uv.Top()}, color},
                             {toWorld.Point({place.x, place.y}), {uv.x, uv.Top()}, color}};
    Add(wanted, corners);
}

void Shading::Add(const Picture& picture, const Matrix& toWorld, Color color) {
    // The place is in the picture's own pixels, so the matrix has to bring the scale from them to
    // the world.
    Add(picture.texture, toWorld, picture.GetPlace(), picture.GetUV(), color);
}

}
