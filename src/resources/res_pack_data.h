#pragma once

#include "resources/res_pack_file_based.h"

#include <map>
#include <memory>
#include <string>

namespace quintfell {

// A pack with texts, sounds, fonts, animations and other data. It is one value with a table for each locale, from
// resource name to content.
class ResPackData final : public ResPackFileBased {
public:
    explicit ResPackData(const Archive& record);

    RawRes getResByName(const std::string& name, const std::string& locale) const override;
    void unloadSourceData() override;

protected:
    void startReadingData(const Value& file) override;

private:
    // The file after the worker has read it. The worker also reads the records, because a skeleton takes longer than a
    // frame lasts.
    struct Tables {
        Value byLocale;
        std::map<const std::uint8_t*, std::shared_ptr<const ResContent>> records; // the keys are their bytes' addresses
        std::string error;

        static Tables read(const Value& file);
    };

    void take(Tables tables);

    std::string m_tablePrefix; // precedes the locale in the names of the tables
    Tables m_tables;
};

// The pack that is compiled into the program and is always available.
class ResPackStatic final : public ResPack {
public:
    // Returns a pack index for this pack alone, for use until the real one has loaded.
    static Value index();

    explicit ResPackStatic(const Archive& record);

    RawRes getResByName(const std::string& name, const std::string& locale) const override;

protected:
    void fetch() override { fetchComplete(); }
};

} // namespace quintfell
