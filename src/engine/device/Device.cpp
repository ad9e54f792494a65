/*
 * Answers for a Linux desktop, from SDL, the system's own files and the folder of the player's
 * data. Callers go through Current, which gives the device that Use put in place, or else one
 * static desktop. Texts that GetInfo and GetLanguage can't find stay empty, while GetId throws
 * when it can't make an id.
 */
#include "engine/device/Device.h"

#include <SDL_cpuinfo.h>
#include <SDL_locale.h>
#include <SDL_misc.h>
#include <SDL_stdinc.h>
#include <openssl/rand.h>
#include <sys/utsname.h>

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <iterator>

#include "engine/files/Files.h"
#include "engine/text/Digest.h"
#include "engine/text/Encoding.h"

namespace Engine {

namespace {

Device* current = nullptr;

constexpr struct {
    std::string_view code, name;
} LANGUAGES[] = {
    {"ar", "Arabic"},    {"bg", "Bulgarian"},  {"ca", "Catalan"},    {"cs", "Czech"},     {"da", "Danish"},
    {"de", "German"},    {"el", "Greek"},      {"en", "English"},    {"es", "Spanish"},   {"et", "Estonian"},
    {"fi", "Finnish"},   {"fr", "French"},     {"he", "Hebrew"},     {"hi", "Hindi"},     {"hr", "Croatian"},
    {"hu", "Hungarian"}, {"id", "Indonesian"}, {"is", "Icelandic"},  {"it", "Italian"},   {"ja", "Japanese"},
    {"ko", "Korean"},    {"lt", "Lithuanian"}, {"lv", "Latvian"},    {"nb", "Norwegian"}, {"nl", "Dutch"},
    {"no", "Norwegian"}, {"pl", "Polish"},     {"pt", "Portuguese"}, {"ro", "Romanian"},  {"ru", "Russian"},
    {"sk", "Slovak"},    {"sl", "Slovenian"},  {"sr", "Serbian"},    {"sv", "Swedish"},   {"th", "Thai"},
    {"tr", "Turkish"},   {"uk", "Ukrainian"},  {"vi", "Vietnamese"}, {"zh", "Chinese"},
};

// The value of the first line "name : value" of a system's file.
std::string ReadLine(const char* file, std::string_view name) {
    // "cpu MHz : 2400.000" gives "2400.000": the cut is two places after the colon, held to the
    // line's length because substr throws beyond the end. A file that can't be opened has no
    // lines, which gives an empty text.
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);)
        if (line.starts_with(name)) return line.substr(std::min(line.size(), line.find(':') + 2));
    return "";
}

}

Device& Device::Current() {
    static Device desktop;
    return current ? *current : desktop;
}

void Device::Use(Device* device) { current = device; }

std::string Device::GetId() {
    const auto file = Files::GetFolders().data / "device";
    // The first call writes the file and later ones read it, so removing it gives the device a new
    // id.
    if (Files::Exists(file)) return Files::Read(file);
    std::string random(16, '\0');
    // Throws before anything is written, so a later call tries again.
    if (RAND_bytes(reinterpret_cast<unsigned char*>(random.data()), static_cast<int>(random.size())) != 1)
        throw std::runtime_error("there is no randomness for the device's id");
    Files::Write(file, Hex(random));
    return Hex(random);
}

int64_t Device::GetFreeSpace() {
    // Counts what this user may still fill, which can be less than all that is free. It throws
    // when the folder can't be asked.
    return static_cast<int64_t>(std::filesystem::space(Files::GetFolders().data).available);
}

std::string Device::GetLanguage() {
    SDL_Locale* const locales = SDL_GetPreferredLocales();
    // Copied before the list is freed. Only the first locale counts, the most preferred one, and
    // its country is a field apart: Canadian French has "fr" here.
    const std::string code = locales && locales->language ? locales->language : "";
    SDL_free(locales);
    for (const auto& language : LANGUAGES)
        if (language.code == code) return std::string(language.name);
    return "";
}

bool Device::MayOpen(const std::string& url) const {
    // A text that doesn't parse is refused, and so is a scheme that isn't exactly one of these.
    const auto parsed = Url::Parse(url);
    return parsed && (parsed->scheme == "https" || parsed->scheme == "http" ||
                      std::ranges::count(appSchemes, parsed->scheme) > 0);
}

// The check comes first, so a refused URL never reaches the system. An override has to ask MayOpen
// itself.
bool Device::OpenUrl(const std::string& url) { return MayOpen(url) && SDL_OpenURL(url.c_str()) == 0; }

bool Device::Vibrate(std::span<const int64_t>, std::span<const int>) { return false; }
bool Device::StopVibrating() { return false; }

Device::Info Device::GetInfo() {
    Info info;
    std::getline(std::ifstream("/sys/devices/virtual/dmi/id/product_name"), info.model);
    if (utsname system{}; uname(&system) == 0)
        info.operatingSystem = std::string(system.sysname) + " " + system.release + " " + system.machine;
    info.processor = ReadLine("/proc/cpuinfo", "model name");
    // Takes the first processor's line alone, and atoi drops the fraction: "2399.998" gives 2399,
    // an empty text 0.
    info.processorSpeed = std::atoi(ReadLine("/proc/cpuinfo", "cpu MHz").c_str());
    info.processors = SDL_GetCPUCount();
    info.memory = SDL_GetSystemRAM();
    return info;
}

}
