#include "engine/content/Bundle.h"

#include <array>
#include <chrono>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/content/RawFile.h"
#include "engine/content/SceneFile.h"
#include "engine/content/Template.h"
#include "engine/object/World.h"
#include "engine/time/Background.h"

namespace Engine {

namespace {

// What files hold. The first class is what a file is taken for when any will do.
struct FileKind {
    std::string_view ending;
    std::array<std::string_view, 2> classes;
};
constexpr std::string_view SCENE = ".scene.json", TYPED = ".json";
constexpr FileKind KINDS[] = {
    {".object.json", {"Template"}},
    {SCENE, {}},
    {TYPED, {}},
    {".png", {"Texture", "Picture"}},
    {".jpg", {"Texture", "Picture"}},
    {".jpeg", {"Texture", "Picture"}},
    {".ttf", {"Font"}},
    {".otf", {"Font"}},
    {".wav", {"SoundClip"}},
    {".ogg", {"SoundClip"}},
};

const FileKind* KindOf(std::string_view path) {
    for (const FileKind& kind : KINDS)
        if (path.ends_with(kind.ending)) return &kind;
    return nullptr;
}

// The class that a JSON file names as its first member; one without is a text. Only classes have names with dots.
const Class& TypeOfJson(std::string_view data) {
    const auto skip = [&](std::string_view wanted) {
        data.remove_prefix(std::min(data.find_first_not_of(" \t\r\n"), data.size()));
        if (!data.starts_with(wanted)) return false;
        data.remove_prefix(wanted.size());
        return true;
    };
    const bool typed = skip("{") && skip("\"type\"") && skip(":") && skip("\"");
    const std::string name(data.substr(0, data.find('"')));
    if (!typed || name.find('.') == name.npos) return RawFile::StaticClass();
    const Class* const found = Class::Find(name);
    if (!found || !found->create || !found->IsA(Asset::StaticClass()))
        throw std::runtime_error("there is no kind of asset \"" + name + '"');
    return *found;
}

std::string_view LastPart(std::string_view path) { return path.substr(path.rfind('/') + 1); }

bool IsOfScene(const Class& kind) { return kind.IsA(SceneObject::StaticClass()) || kind.IsA(Component::StaticClass()); }

// Templates stand in their files for the scene objects and components that are asked for.
const Class& FileClass(const Class& kind) { return IsOfScene(kind) ? Template::StaticClass() : kind; }

Object* View(Asset* asset, const Class& kind) {
    if (!asset || !IsOfScene(kind)) return asset;
    SceneObject* const root = static_cast<Template*>(asset)->GetRoot();
    return root ? PartOf(*root, &kind) : nullptr;
}

// The share of a frame that loading may take, all bundles together.
class Share {
public:
    static bool IsUsedUp() { return frame == World::Current().clock.frame && used > std::chrono::milliseconds(4); }

    Share() {
        if (std::exchange(frame, World::Current().clock.frame) != frame) used = {};
    }
    ~Share() { used += std::chrono::steady_clock::now() - begin; }

private:
    inline static int64_t frame = -1;
    inline static std::chrono::steady_clock::duration used{};
    std::chrono::steady_clock::time_point begin = std::chrono::steady_clock::now();
};

std::vector<Bundle*> open;
std::vector<std::unique_ptr<Asset>> left;  // by bundles that were closed without them

}

Bundle::Bundle(std::string name, std::shared_ptr<Archive> opened) : name(std::move(name)), archive(std::move(opened)) {
    const auto& paths = archive->GetFiles();
    files.reserve(paths.size());
    for (size_t i = 0; i < paths.size(); ++i) {
        const FileKind* const kind = KindOf(paths[i]);
        const size_t dot = LastPart(paths[i]).rfind('.');
        const size_t ending = kind                                   ? kind->ending.size()
                              : dot == 0 || dot == std::string::npos ? 0
                                                                     : LastPart(paths[i]).size() - dot;
        files.push_back({i, paths[i].substr(0, paths[i].size() - ending), kind ? kind->ending : ""});
        if (paths[i] != "needs.txt") continue;
        std::istringstream lines(archive->Read(i));
        for (std::string line; lines >> line;) needs.push_back(line);
    }
    for (File& file : files) byName.emplace(LastPart(file.path), &file);
    open.push_back(this);
}

Bundle::~Bundle() { Close(true); }

std::vector<Bundle::File*> Bundle::Find(std::string_view asset) {
    std::vector<File*> found;
    const auto [from, to] = byName.equal_range(LastPart(asset));
    for (auto each = from; each != to; ++each) {
        const std::string& path = each->second->path;
        if (path.ends_with(asset) && (path.size() == asset.size() || path[path.size() - asset.size() - 1] == '/'))
            found.push_back(each->second);
    }
    return found;
}

bool Bundle::MayHold(const File& file, const Class& kind) {
    if (&kind == &RawFile::StaticClass()) return true;
    if (file.ending == TYPED) return !file.typed || file.typed->IsA(kind);
    const FileKind* const known = KindOf(file.ending);
    if (!known) return RawFile::StaticClass().IsA(kind);
    return std::any_of(known->classes.begin(), known->classes.end(), [&](std::string_view name) {
        const Class* const type = Class::Find(name);
        return type && type->IsA(kind);
    });
}

Bundle::Prepared Bundle::Prepare(Archive& archive, size_t number, std::string_view ending, const Class& kind) {
    Prepared prepared;
    try {
        prepared.data = archive.Read(number);
        const Class* type = &RawFile::StaticClass();
        if (&kind == type) {
            // Any file will do.
        } else if (ending == TYPED) {
            prepared.typed = type;  // also when its own type turns out to be none
            prepared.typed = type = &TypeOfJson(prepared.data);
        } else if (const FileKind* const known = KindOf(ending)) {
            for (const std::string_view name : known->classes)
                if (const Class* const each = Class::Find(name);
                    each && each->IsA(kind) && type->IsA(RawFile::StaticClass()))
                    type = each;
        }
        if (!type->IsA(kind)) return prepared;
        prepared.asset.reset(static_cast<Asset*>(type->create().release()));
        prepared.asset->Decode(prepared.data);
    } catch (const std::exception& exception) {
        prepared.asset = nullptr;
        prepared.fault = exception.what();
    }
    return prepared;
}

Asset* Bundle::Take(File& file, Prepared prepared) {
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
        asset->Load(prepared.data, content);
        content.ResolveReferences({});
        return asset;
    } catch (const std::exception& exception) {
        content.Fault(exception.what());
        std::erase_if(file.assets, [&](const auto& each) { return each.get() == asset; });
        return nullptr;
    }
}

Asset* Bundle::File::FindLoaded(const Class& kind) const {
    for (const auto& asset : assets)
        if (asset->GetClass().IsA(kind)) return asset.get();
    return nullptr;
}

Asset* Bundle::LoadFile(File& file, const Class& kind) {
    if (Asset* const loaded = file.FindLoaded(kind)) return loaded;
    if (!archive || !MayHold(file, kind)) return nullptr;
    return Take(file, Prepare(*archive, file.number, file.ending, kind));
}

Asset* Bundle::LoadAsset(const Class& kind, std::string_view asset) {
    if (const size_t sign = asset.find('#'); sign != asset.npos) {
        Asset* const whole = LoadAsset(Asset::StaticClass(), asset.substr(0, sign));
        Asset* const part = whole ? whole->FindPart(asset.substr(sign + 1)) : nullptr;
        return part && part->GetClass().IsA(kind) ? part : nullptr;
    }
    for (File* const file : Find(asset))
        if (Asset* const found = LoadFile(*file, kind)) return found;
    return nullptr;
}

Object* Bundle::Load(const Class& kind, std::string_view asset) {
    return View(LoadAsset(FileClass(kind), asset), kind);
}

Routine Bundle::LoadFiles(AssetLoading* loading, const Class* kind, std::vector<File*> wanted, bool all) {
    const Ref<Bundle> self(this);
    const Class& fileClass = FileClass(*kind);
    std::vector<std::future<Prepared>> jobs(wanted.size());
    for (size_t i = 0; i < wanted.size(); ++i)
        if (!wanted[i]->FindLoaded(fileClass))
            jobs[i] = RunInBackground([from = archive, number = wanted[i]->number, ending = wanted[i]->ending,
                                       &fileClass] { return Prepare(*from, number, ending, fileClass); });
    for (size_t i = 0; i < wanted.size(); ++i) {
        while (jobs[i].valid() && (!IsReady(jobs[i]) || Share::IsUsedUp())) co_await NextFrame();
        if (!self || !archive) co_return;
        const Share share;
        Asset* const asset = jobs[i].valid() ? Take(*wanted[i], jobs[i].get()) : wanted[i]->FindLoaded(fileClass);
        if (Object* const found = View(asset, *kind)) {
            loading->loaded.emplace_back(found);
            if (!all) co_return;
        }
        loading->progress = static_cast<float>(i + 1) / static_cast<float>(wanted.size());
    }
}

std::unique_ptr<AssetLoading> Bundle::StartLoad(const Class& kind, std::string_view asset) {
    auto loading = std::make_unique<AssetLoading>();
    std::vector<File*> wanted = Find(asset);
    std::erase_if(wanted, [&](const File* file) { return !MayHold(*file, FileClass(kind)); });
    loading->routine = LoadFiles(loading.get(), &kind, std::move(wanted), false).Start();
    return loading;
}

std::unique_ptr<AssetLoading> Bundle::StartLoadAll(const Class& kind) {
    auto loading = std::make_unique<AssetLoading>();
    std::vector<File*> wanted;
    for (File& file : files)
        if (MayHold(file, FileClass(kind))) wanted.push_back(&file);
    loading->routine = LoadFiles(loading.get(), &kind, std::move(wanted), true).Start();
    return loading;
}

bool Bundle::BuildScene(std::string_view scene) {
    for (const File* const file : Find(scene)) {
        if (file->ending != SCENE || !archive) continue;
        Content content(name + "/" + archive->GetFiles()[file->number], &references);
        try {
            Engine::BuildScene(Json::Parse(archive->Read(file->number)), content);
        } catch (const std::exception& exception) {
            content.Fault(exception.what());
        }
        return true;
    }
    return false;
}

void Bundle::Close(bool withAssets) {
    archive.reset();
    std::erase(open, this);
    byName.clear();
    for (File& file : std::exchange(files, {}))
        if (!withAssets) std::move(file.assets.begin(), file.assets.end(), std::back_inserter(left));
}

Asset* Bundle::References::Load(const Class& kind, std::string_view asset) {
    if (Asset* const own = bundle.LoadAsset(kind, asset)) return own;
    for (const std::string& needed : bundle.needs)
        for (Bundle* const other : open)
            if (other->name == needed)
                if (Asset* const found = other->LoadAsset(kind, asset)) return found;
    return builtIn && builtIn != this ? builtIn->Load(kind, asset) : nullptr;
}

void ReleaseUnusedAssets() {
    size_t released = 0;
    const auto release = [&](std::vector<std::unique_ptr<Asset>>& assets) {
        released += std::erase_if(assets, [](const auto& asset) { return !asset->IsUsed(); });
    };
    // What one asset refers to may be free once that one is gone.
    do {
        released = 0;
        release(left);
        for (Bundle* const bundle : open)
            for (Bundle::File& file : bundle->files) release(file.assets);
    } while (released > 0);
}

DESCRIBE(Bundle, Object)

}
