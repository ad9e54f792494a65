/*
 * Reads the files of a bundle from a folder or from a zip archive behind one interface. Opening
 * picks the kind by what the path leads to, and the constructor lists the names; a read then takes
 * the position of a name in that list. The zip kind keeps one handle for its whole life, which its
 * reads take in turn under a lock.
 */
#include "engine/content/Archive.h"

#include <zip.h>

#include <mutex>
#include <stdexcept>

#include "engine/files/Files.h"

namespace Engine {

namespace {

class Folder final : public Archive {
public:
    explicit Folder(const std::filesystem::path& path) : root(Files::ToRead(path)) {
        // Relative and with forward slashes, so that names look the same as those of a zip on
        // every platform.
        for (const Files::Entry& entry : Files::List(root))
            files.push_back(entry.path.lexically_relative(root).generic_string());
    }

    std::string Read(size_t file) override { return Files::Read(root / files[file]); }

private:
    const std::filesystem::path root;
};

class ZipFile final : public Archive {
public:
    explicit ZipFile(const std::filesystem::path& path) {
        int error = 0;
        zip = zip_open(Files::ToRead(path).c_str(), ZIP_RDONLY, &error);
        if (!zip) {
            zip_error_t told;
            zip_error_init_with_code(&told, error);
            const std::string what = zip_error_strerror(&told);
            zip_error_fini(&told);
            throw std::runtime_error("can't open " + path.string() + ": " + what);
        }
        const zip_int64_t count = zip_get_num_entries(zip, 0);
        for (zip_int64_t i = 0; i < count; ++i) {
            const char* const name = zip_get_name(zip, i, 0);
            if (!name || *name == '\0' || std::string_view(name).ends_with('/')) continue;  // a folder
            // Both lists grow together, as skipped folders make the numbers differ: for the
            // entries "a/" and "a/x.png", file 0 is place 1.
            files.emplace_back(name);
            places.push_back(i);
        }
    }
    ~ZipFile() override { zip_discard(zip); }

    std::string Read(size_t file) override {
        // A libzip handle must not be used by two threads at once, and its error text belongs to
        // it too.
        const std::lock_guard lock(mutex);
        zip_stat_t state;
        zip_file_t* const open = zip_fopen_index(zip, places[file], 0);
        if (!open || zip_stat_index(zip, places[file], 0, &state) != 0 || !(state.valid & ZIP_STAT_SIZE))
            throw std::runtime_error("can't read " + files[file] + ": " + zip_strerror(zip));
        std::string data(state.size, '\0');
        char end;
        // The checksum is compared where the file ends.
        const bool whole = zip_fread(open, data.data(), data.size()) == static_cast<zip_int64_t>(data.size()) &&
                           zip_fread(open, &end, 1) == 0;
        if (zip_fclose(open) != 0 || !whole) throw std::runtime_error("can't read " + files[file] + ": it is damaged");
        return data;
    }

private:
    zip_t* zip;
    std::vector<zip_uint64_t> places;
    std::mutex mutex;
};

}

std::shared_ptr<Archive> Archive::Open(const std::filesystem::path& path) {
    if (Files::IsFolder(path)) return std::make_shared<Folder>(path);
    const std::filesystem::path unpacked = path.parent_path() / path.stem();
    // The path itself wins when both are there. With neither, the zip reader below fails and tells
    // why.
    if (!Files::Exists(path) && Files::IsFolder(unpacked)) return std::make_shared<Folder>(unpacked);
    return std::make_shared<ZipFile>(path);
}

}
