/*
 * Finds, loads and keeps the assets of open bundles. What has been read from a file goes through
 * Take, which stores the asset, fills it and resolves its references; those search this bundle,
 * the ones it needs and the built-in one. LoadFile prepares an asset on the spot, while LoadFiles
 * leaves that to background jobs and takes the results over several frames. The open bundles, the
 * assets left by closed ones and the time spent on loading are shared by all bundles without a
 * lock, so only the preparing may leave the thread of the frames.
 */
#include "engine/content/Bundle.h"

#include <chrono>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/content/Derivation.h"
#include "engine/content/RawFile.h"
#include "engine/content/SceneFile.h"
#include "engine/content/Template.h"
#include "engine/describe/FindClass.h"
#include "engine/files/Files.h"
#include "engine/object/World.h"
#include "engine/time/Background.h"

namespace Engine {

namespace {

// Without a slash, npos + 1 wraps to 0 and the whole path is returned.
std::string_view LastPart(std::string_view path) { return path.substr(path.rfind('/') + 1); }

bool IsOfScene(const Class& kind) { return kind.IsA(SceneObject::StaticClass()) || kind.IsA(Component::StaticClass()); }

// Templates stand in their files for the scene objects and components that are asked for.
const Class& FileClass(const Class& kind) { return IsOfScene(kind) ? Template::StaticClass() : kind; }

Object* View(Asset* asset, const Class& kind) {
    if (!asset || !IsOfScene(kind)) return asset;
    // The cast holds because assets for these kinds are loaded as FileClass, which is Template.
    SceneObject* const root = static_cast<Template*>(asset)->GetRoot();
    return root ? PartOf(*root, &kind) : nullptr;
}

// The share of a frame that loading may take, all bundles together.
class Share {
public:
    // Asked before a step, not during it, so a step may overrun: with steps of 3 ms, two run in a
    // frame, and the third waits because 6 ms are used. Time used in an earlier frame doesn't
    // count.
    static bool IsUsedUp() { return frame == World::Current().clock.frame && used > std::chrono::milliseconds(4); }

    Share() {
        // The first share in a new frame starts the sum anew.
        const int64_t before = std::exchange(frame, World::Current().clock.frame);
        if (frame != before) used = {};
    }
    ~Share() { used += std::chrono::steady_clock::now() - begin; }

private:
    inline static int64_t frame = -1;
    inline static std::chrono::steady_clock::duration used{};
    std::chrono::steady_clock::time_point begin = std::chrono::steady_clock::now();
};

// A cheap search that spares most files a second parsing and writing. It may also hit ordinary
// text that holds a "$", which only costs that work.
bool MayDerive(std::string_view text) { return text.find("\"from\"") != text.npos || text.find('$') != text.npos; }

// Plain pointers: the constructor adds a bundle, and Close takes it out before it is gone.
std::vector<Bundle*> open;
std::vector<std::unique_ptr<Asset>> left;  // by bundles that were closed without them

}

Bundle::Bundle(std::string name, std::shared_ptr<Archive> opened) : name(std::move(name)), archive(std::move(opened)) {
    const auto& paths = archive->GetFiles();
    // The name table keeps pointers to the elements, which would dangle if the vector grew into
    // new memory.
    files.reserve(paths.size());
    for (size_t i = 0; i < paths.size(); ++i) {
        AssetFile& file = files.emplace_back(i, paths[i]);
        byName.emplace(LastPart(file.path), &file);
        // Only the one at the top of the bundle counts; it also stays an ordinary file that can be
        // loaded.
        if (paths[i] != "needs.txt") continue;
        std::istringstream lines(archive->Read(i));
        for (std::string line; lines >> line;) needs.push_back(line);
    }
    open.push_back(this);
}

// After an earlier Close this finds the lists empty, so assets that were left to live on are not
// touched.
Bundle::~Bundle() { Close(true); }

std::vector<AssetFile*> Bundle::Find(std::string_view asset) {
    std::vector<AssetFile*> found;
    const auto [from, to] = byName.equal_range(LastPart(asset));
    for (auto each = from; each != to; ++each)
        if (("/" + std::string(each->second->path)).ends_with("/" + std::string(asset))) found.push_back(each->second);
    // The one that needs no folder to be named comes first.
    std::sort(found.begin(), found.end(), [](const AssetFile* a, const AssetFile* b) {
        return std::pair(a->path.size(), a->path) < std::pair(b->path.size(), b->path);
    });
    return found;
}

Asset* Bundle::Take(AssetFile& file, AssetFile::Prepared prepared) {
    // Kept even when no asset came of it, so that MayHold can turn down other kinds from now on.
    if (prepared.typed) file.typed = prepared.typed;
    Content content(name + "/" + archive->GetFiles()[file.number], &references);
    if (!prepared.fault.empty()) content.Fault(prepared.fault);
    if (!prepared.asset) return nullptr;
    const Class& type = prepared.asset->GetClass();
    for (const auto& asset : file.assets)
        if (&asset->GetClass() == &type) return asset.get();  // loaded by another while this one was on its way

    // There before it is filled, so that what it refers to can refer back to it.
    Asset* const asset = file.assets.emplace_back(std::move(prepared.asset)).get();
    asset->name = LastPart(file.path);
    try {
        if (file.ending == ".json" && &type != &RawFile::StaticClass() && MayDerive(prepared.data))
            prepared.data = DeriveAsset(Json::Parse(prepared.data), content).Write();
        asset->Load(prepared.data, content);
        content.ResolveReferences({});
        return asset;
    } catch (const std::exception& exception) {
        content.Fault(exception.what());
        // Found by its address, not as the last one: resolving references may have loaded another
        // kind from the same file meanwhile.
        std::erase_if(file.assets, [&](const auto& each) { return each.get() == asset; });
        return nullptr;
    }
}

Asset* Bundle::LoadFile(AssetFile& file, const Class& kind) {
    if (Asset* const loaded = file.Find(kind)) return loaded;
    if (!archive || !file.MayHold(kind)) return nullptr;
    return Take(file, AssetFile::Prepare(*archive, file.number, file.ending, kind));
}

Asset* Bundle::LoadAsset(const Class& kind, std::string_view asset) {
    if (const size_t sign = asset.find('#'); sign != asset.npos) {
        // The kind asked for is that of the part, so the whole is loaded as any asset:
        // "Mixer#Music" loads "Mixer" and then looks for "Music".
        Asset* const whole = LoadAsset(Asset::StaticClass(), asset.substr(0, sign));
        Asset* const part = whole ? whole->FindPart(asset.substr(sign + 1)) : nullptr;
        return part && part->GetClass().IsA(kind) ? part : nullptr;
    }
    for (AssetFile* const file : Find(asset))
        if (Asset* const found = LoadFile(*file, kind)) return found;
    // With its ending, where files of one name differ in that alone.
    const AssetFile whole(0, asset);
    if (!whole.ending.empty())
        for (AssetFile* const file : Find(whole.path))
            if (file->ending == whole.ending) return LoadFile(*file, kind);
    return nullptr;
}

Object* Bundle::Load(const Class& kind, std::string_view asset) {
    return View(LoadAsset(FileClass(kind), asset), kind);
}

Routine Bundle::LoadFiles(AssetLoading* loading, const Class* kind, std::vector<AssetFile*> wanted, bool all) {
    // The bundle may be destroyed while the routine waits for a frame; this then becomes null. The
    // loading needs no such guard, as its destructor stops the routine.
    const Ref<Bundle> self(this);
    const Class& fileClass = FileClass(*kind);
    std::vector<std::future<AssetFile::Prepared>> jobs(wanted.size());
    for (size_t i = 0; i < wanted.size(); ++i)
        if (!wanted[i]->Find(fileClass))
            jobs[i] = RunInBackground([from = archive, number = wanted[i]->number, ending = wanted[i]->ending,
                                       &fileClass] { return AssetFile::Prepare(*from, number, ending, fileClass); });
    for (size_t i = 0; i < wanted.size(); ++i) {
        while (jobs[i].valid() && (!IsReady(jobs[i]) || Share::IsUsedUp())) co_await NextFrame();
        // Tested in this order, as the archive is a member of the bundle. Once closed, the wanted
        // pointers lead to files that are gone.
        if (!self || !archive) co_return;
        const Share share;
        // Take may throw the prepared asset away in favour of one that was loaded during the wait.
        Asset* const asset = jobs[i].valid() ? Take(*wanted[i], jobs[i].get()) : wanted[i]->Find(fileClass);
        if (Object* const found = View(asset, *kind)) {
            loading->loaded.emplace_back(found);
            if (!all) co_return;
        }
        loading->progress = static_cast<float>(i + 1) / static_cast<float>(wanted.size());
    }
}

std::unique_ptr<AssetLoading> Bundle::StartLoad(const Class& kind, std::string_view asset) {
    auto loading = std::make_unique<AssetLoading>();
    std::vector<AssetFile*> wanted = Find(asset);
    std::erase_if(wanted, [&](const AssetFile* file) { return !file->MayHold(FileClass(kind)); });
    // The routine keeps the plain pointer, which stays valid when the caller moves the unique_ptr.
    // Files that can't hold the kind were left out above, so no job is spent on them.
    loading->routine = LoadFiles(loading.get(), &kind, std::move(wanted), false).Start();
    return loading;
}

std::unique_ptr<AssetLoading> Bundle::StartLoadAll(const Class& kind) {
    auto loading = std::make_unique<AssetLoading>();
    std::vector<AssetFile*> wanted;
    for (AssetFile& file : files)
        if (file.MayHold(FileClass(kind))) wanted.push_back(&file);
    loading->routine = LoadFiles(loading.get(), &kind, std::move(wanted), true).Start();
    return loading;
}

bool Bundle::BuildScene(std::string_view scene) {
    for (const AssetFile* const file : Find(scene)) {
        if (file->ending != ".scene.json" || !archive) continue;
        Content content(name + "/" + archive->GetFiles()[file->number], &references);
        try {
            Engine::BuildScene(Json::Parse(archive->Read(file->number)), content);
        } catch (const std::exception& exception) {
            content.Fault(exception.what());
        }
        // True also when building failed: the fault is reported, and only a missing file gives
        // false.
        return true;
    }
    return false;
}

void Bundle::Close(bool withAssets) {
    // Out of the list first, so that no other bundle finds it from here on. The name table goes
    // before the files it points to, and the exchanges empty the members before their assets are
    // destroyed.
    std::erase(open, this);
    byName.clear();
    for (AssetFile& file : std::exchange(files, {}))
        if (!withAssets) std::move(file.assets.begin(), file.assets.end(), std::back_inserter(left));
    for (auto& [text, asset] : std::exchange(writtenInPlace, {}))
        if (!withAssets) left.push_back(std::move(asset));
    for (const auto& needed : std::exchange(ownNeeded, {})) needed->Close(withAssets);
    // Having no archive is what marks a bundle as closed for the loading methods. Jobs still
    // running hold a share of their own.
    archive.reset();
}

Bundle* Bundle::FindNeeded(const std::string& needed) {
    const std::string_view wanted = LastPart(needed);
    for (const auto& own : ownNeeded)
        if (own->name == wanted) return own.get();
    // One owned by another bundle is passed over, since it would vanish with its owner. Two
    // bundles may thus each open the same needed one for themselves.
    for (Bundle* const other : open)
        if (other->name == wanted && !other->isOwned) return other;
    if (!archive || !Files::IsFolder(needed)) return nullptr;
    Bundle& opened = *ownNeeded.emplace_back(std::make_unique<Bundle>(std::string(wanted), Archive::Open(needed)));
    opened.isOwned = true;
    return &opened;
}

std::vector<Bundle*> Bundle::GetSearched(std::string_view& asset) {
    // The list grows while it is walked, hence the index. Direct needs come before those of the
    // needed, and names already listed are skipped, which ends circles: two bundles that need each
    // other give a list of two.
    std::vector<Bundle*> searched{this};
    for (size_t i = 0; i < searched.size(); ++i)
        for (const std::string& needed : searched[i]->needs)
            if (std::ranges::find(searched, LastPart(needed), &Bundle::name) == searched.end())
                if (Bundle* const found = searched[i]->FindNeeded(needed)) searched.push_back(found);
    // For "common:Flow" this is "common", and 7 characters are taken off to leave "Flow". Without
    // a colon it equals the whole name. If no bundle has that name, the list is empty and the name
    // stays whole.
    const std::string_view only = asset.substr(0, asset.find(':'));
    if (only == asset) return searched;
    std::erase_if(searched, [&](const Bundle* each) { return each->name != only; });
    if (!searched.empty()) asset.remove_prefix(only.size() + 1);
    return searched;
}

Asset* Bundle::References::Load(const Class& kind, std::string_view asset) {
    // The search runs once, before the first round, so the loop sees the name already freed of its
    // bundle.
    for (Bundle* const each : bundle.GetSearched(asset))
        if (Asset* const found = each->LoadAsset(kind, asset)) return found;
    // The built-in bundle's own references stop here, or they would ask themselves without end.
    return builtIn && builtIn != this ? builtIn->Load(kind, asset) : nullptr;
}

std::optional<Json> Bundle::References::Read(std::string_view name) {
    for (Bundle* const each : bundle.GetSearched(name)) {
        const AssetFile wanted(0, name);
        for (AssetFile* const file : each->Find(wanted.path)) {
            if (file->ending != wanted.ending) continue;
            try {
                // Parsed once and kept. After a failure it stays empty: the caller gets nothing,
                // no other bundle is asked, and the next call tries again.
                if (!file->written) file->written = Json::Parse(each->archive->Read(file->number));
            } catch (const std::exception& exception) {
                Content(each->name + "/" + each->archive->GetFiles()[file->number]).Fault(exception.what());
            }
            return file->written;
        }
    }
    return builtIn && builtIn != this ? builtIn->Read(name) : std::nullopt;
}

Asset* Bundle::References::Make(const Class& kind, const Json& json, Content& content) {
    const Json whole = DeriveAsset(json, content);
    const Class* const type = whole.Find("type") ? FindClass(whole["type"].Text(), kind) : &kind;
    if (!type || !type->create || !type->IsA(kind)) {
        content.Fault("there is no " + kind.name + " \"" + whole["type"].Text() + '"');
        return nullptr;
    }
    // The same text under the same class shares one asset. The class is part of the key because
    // equal fields may describe different kinds.
    const std::string text = whole.Write(), key = type->name + text;
    if (const auto known = bundle.writtenInPlace.find(key); known != bundle.writtenInPlace.end())
        return known->second.get();
    // Stored before it is filled. Unlike an asset from a file, it stays when loading fails, with
    // what it has got by then.
    Asset* const asset =
        (bundle.writtenInPlace[key] = std::unique_ptr<Asset>(static_cast<Asset*>(type->Make().release()))).get();
    asset->name = type->name;
    // Like one in a file of its own, it knows no scene object.
    Content own(content.GetPlace(), this);
    try {
        asset->Load(text, own);
        own.ResolveReferences({});
    } catch (const std::exception& exception) {
        own.Fault(exception.what());
    }
    return asset;
}

void ReleaseUnusedAssets() {
    size_t released = 0;
    const auto release = [&](std::vector<std::unique_ptr<Asset>>& assets) {
        released += std::erase_if(assets, [](const auto& asset) { return !asset->IsUsed(); });
    };
    // What one asset refers to may be free once that one is gone.
    do {
        // Say only a graph refers to a clip: a round that passes the clip first frees just the
        // graph, the next frees the clip, and one more finds nothing and ends the loop.
        released = 0;
        release(left);
        for (Bundle* const bundle : open) {
            for (AssetFile& file : bundle->files) release(file.assets);
            released += std::erase_if(bundle->writtenInPlace, [](const auto& made) { return !made.second->IsUsed(); });
        }
    } while (released > 0);
}

DESCRIBE(Bundle, Object)

}
