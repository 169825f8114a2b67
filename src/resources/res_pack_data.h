#pragma once

#include "resources/res_pack_file_based.h"

#include <map>
#include <memory>
#include <string>

namespace quintfell {

// Texts, sounds, fonts, animations and other data in one value: a table for each locale, from resource name to content.
class ResPackData final : public ResPackFileBased {
public:
    explicit ResPackData(const Archive& record);

    RawRes getResByName(const std::string& name, const std::string& locale) const override;
    void unloadSourceData() override;

protected:
    void startReadingData(const Value& file) override;

private:
    // What the worker makes of the file. A skeleton takes longer to read than a frame may last.
    struct Tables {
        Value byLocale;
        std::map<const std::uint8_t*, std::shared_ptr<const ResContent>> records; // by where their bytes lie
        std::string error;

        static Tables read(const Value& file);
    };

    void take(Tables tables);

    std::string m_tablePrefix; // before the locale, in the names of the tables
    Tables m_tables;
};

// The same for what the program carries in itself, which is always there.
class ResPackStatic final : public ResPack {
public:
    // What a pack index would say of it, for the time before there is one.
    static Value index();

    explicit ResPackStatic(const Archive& record);

    RawRes getResByName(const std::string& name, const std::string& locale) const override;

protected:
    void fetch() override { fetchComplete(); }
};

} // namespace quintfell
