#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace Engine {

// What the game asks of the device besides drawing, sound and input. This one is a desktop's; what it can't do gives
// false. Another device, or a test, derives its own.
class Device {
public:
    virtual ~Device() = default;

    static Device& Current();
    // Puts another one in place, which must outlive its use; null brings the desktop back.
    static void Use(Device* device);

    // Stays the same as long as the game is installed.
    virtual std::string GetId();
    virtual int64_t GetFreeSpace();  // for the player's data, in bytes
    // The English name of the language that the system speaks; empty when that is not known.
    virtual std::string GetLanguage();

    // Links come from the server and from other players, so only those of the web and of these schemes are opened.
    std::vector<std::string> appSchemes{"fb-messenger"};
    bool MayOpen(const std::string& url) const;
    // Hands a URL to the program that the player has for it.
    virtual bool OpenUrl(const std::string& url);
    // Pauses and pulses in turn, in milliseconds, each with its strength from 0 to 255.
    virtual bool Vibrate(std::span<const int64_t> pattern, std::span<const int> strengths);
    virtual bool StopVibrating();

    // Asks the program to end after this frame.
    virtual void Quit() { quits = true; }
    bool IsQuitting() const { return quits; }

    struct Info {
        std::string model, operatingSystem, processor;  // empty where not known
        int processors = 0;
        int processorSpeed = 0;  // in MHz
        int memory = 0;          // in MB
    };
    virtual Info GetInfo();

private:
    bool quits = false;
};

}
