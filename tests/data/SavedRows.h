#pragma once

#include "data/database/DatabaseHelperService.h"
#include "data/database/DatabaseService.h"
#include "data/stores/GeneralDao.h"
#include "engine/platform/Files.h"

/// Returns the rows of the player's tables as a game that is killed at this moment leaves them on the disk, in one
/// string.
inline std::string SavedRows(const std::vector<std::string>& tables) {
    const std::string path = DatabaseHelperService::GetDatabasePath(
        DatabaseHelperService::GetUserDatabaseName(GeneralDao::Instance().CurrentUserId()));
    const std::string folder = Files::PersistentFolder() + "/killed";
    for (const char* part : {"", "-wal"}) Files::Copy(path + part, folder + "/save" + part);

    std::string rows;
    {
        DatabaseService copy(folder + "/save", "copy");
        for (const std::string& name : tables) {
            const DataTable table = copy.ExecuteSimpleQuery("SELECT * FROM " + name);
            for (const DataRow& row : table.Rows) {
                rows += name + ":";
                for (const std::string& column : table.Columns) rows += " " + row[column].Text();
                rows += "\n";
            }
        }
    }
    Files::Delete(folder);
    return rows;
}
