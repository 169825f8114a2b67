#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

namespace quintfell {

// A folder for one test, which is deleted with this object. Its name is unique, since tests of several checkouts may
// run at the same time.
class TemporaryFolder {
public:
    TemporaryFolder() {
        std::string name = std::filesystem::temp_directory_path() / "quintfell-XXXXXX";
        m_path = mkdtemp(name.data());
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    ~TemporaryFolder() { std::filesystem::remove_all(m_path); }

    const std::filesystem::path& path() const { return m_path; }

private:
    std::filesystem::path m_path;
};

} // namespace quintfell
