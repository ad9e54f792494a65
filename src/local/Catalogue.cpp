/*
 * Reads a folder of JSON files into one map and derives lookups from it: the machines by id, and
 * the answers and events of all files together. The constructor passes each file through Amend, as
 * later changes do, so that these keep up. Pointers to machines and products lead into the map's
 * own values, which std::map doesn't move as files are added.
 */
#include "local/Catalogue.h"

#include <fmt/core.h>

#include <algorithm>
#include <fstream>
#include <set>
#include <sstream>

#include "engine/text/Digest.h"

namespace Korvane::Local {

namespace {

// Goes depth first, so an object comes before those inside it, and a product within another is
// found too.
void AddProducts(const Json& json, std::vector<const Json*>& products) {
    if (json.Find("itemList")) products.push_back(&json);
    for (const Json& item : json.Items()) AddProducts(item, products);
    for (const auto& [name, member] : json.Members()) AddProducts(member, products);
}

std::string ReadText(const std::filesystem::path& file) {
    return (std::ostringstream() << std::ifstream(file).rdbuf()).str();
}

Json Parse(const std::filesystem::path& file, const std::string& text) try {
    return Json::Parse(text);
} catch (const Json::ParseError& error) {
    throw std::runtime_error(fmt::format("{}: {}", file.string(), error.what()));
}

// Whoever has seen a picture never asks for it again, so a drawing has another address once it is another one.
void AddressDrawings(std::string& text, const Json& drawings) {
    constexpr std::string_view HOUSE = "/picture/house/";
    for (size_t at = 0; (at = text.find(HOUSE, at)) != text.npos;) {
        at += HOUSE.size();
        // The text isn't parsed yet, so the closing quote ends the name. "/picture/house/cat" gets
        // a slash and eight hex digits, from four bytes of the digest; a name without a drawing
        // stays as it is.
        const size_t end = text.find('"', at);
        if (const Json* const drawing = drawings.Find(text.substr(at, end - at)))
            text.insert(end, "/" + Engine::Hex(Engine::Sha256(drawing->Text()).substr(0, 4)));
    }
}

}

Catalogue::Catalogue(const std::filesystem::path& folder) {
    const std::filesystem::path pictures = folder / "pictures.json";
    const Json drawings = exists(pictures) ? Parse(pictures, ReadText(pictures)) : Json();
    // Sorted, as a directory is listed in no certain order, and the files are merged in this one.
    const std::set<std::filesystem::path> paths(std::filesystem::recursive_directory_iterator(folder), {});
    for (const std::filesystem::path& path : paths) {
        if (path.extension() != ".json") continue;
        std::string text = ReadText(path);
        AddressDrawings(text, drawings);
        Amend(path.lexically_relative(folder).replace_extension(), Parse(path, text));
    }
    for (const auto& [name, file] : files)
        if (name.starts_with("machines/") && name != "machines/" + file["game"]["gameTitle"].Text())
            throw std::runtime_error(
                fmt::format("{}.json has another \"gameTitle\": {}", name, file["game"]["gameTitle"].Write()));
}

const Json& Catalogue::operator[](std::string_view file) const {
    const auto found = files.find(file);
    if (found == files.end()) throw std::runtime_error(fmt::format("the catalogue has no {}.json", file));
    return found->second;
}

std::vector<const Json*> Catalogue::GetProducts() const {
    std::vector<const Json*> products;
    for (const auto& [name, file] : files) AddProducts(file, products);
    return products;
}

const Json* Catalogue::FindProduct(int id) const {
    const auto products = GetProducts();
    // Where two products share an id, the first by file name wins.
    const auto found = std::ranges::find(products, id, [](const Json* product) { return Whole((*product)["id"]); });
    return found == products.end() ? nullptr : *found;
}

void Catalogue::Amend(const std::string& file, const Json& more) {
    // A copy, as the merge may change these very bets, and ShareBets has to know the old ones.
    const Json bets = files["bets"]["bets"];
    Json& whole = files[file];
    Merge(whole, more);
    ShareBets(bets);
    // Takes only the addition, as shared has the file's earlier members already.
    for (const char* const member : {"answers", "events"})
        if (more.Find(member)) Merge(shared, Json::Object{{member, more[member]}});
    if (!file.starts_with("machines/")) return;
    const Json& game = whole["game"];
    const Json*& machine = machines[static_cast<int>(Whole(game["gameId"]))];
    // A file that is amended again finds itself here; only another file with the same id is
    // refused.
    if (machine && machine != &whole)
        throw std::runtime_error(fmt::format("{}.json has the \"gameId\" {} of machines/{}.json", file,
                                             game["gameId"].Write(), (*machine)["game"]["gameTitle"].Text()));
    machine = &whole;
}

// Bets equal to the old common ones count as shared: when [1, 2] becomes [1, 5], a machine with
// [1, 2] follows, and one with [10] keeps its own.
void Catalogue::ShareBets(const Json& before) {
    for (auto& [name, file] : files)
        if (name.starts_with("machines/") && (file["bets"].IsNull() || file["bets"] == before))
            file.Set("bets", files["bets"]["bets"]);
}

}
