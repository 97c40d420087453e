#include "data/inbox/InboxDao.h"

std::string InboxEntity::ToString() const {
    return Format("{0} | {1} - {2}", DatabaseValue(Id).Text(), From, SourceType);
}

void InboxEntity::SetDataFromRecord(const DataRecord& record) {
    Id = record.Integer(0);
    From = record.Text(1);
    SourceType = record.Integer(2);
}

void InboxDao::CreateTable() {
    Database.ExecuteUpdate(
        "CREATE TABLE " + GetTableName() +
        " (id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, `from` TEXT NOT NULL, sourceType INTEGER NOT NULL);");
}

int InboxDao::GetCount() {
    return int(Database.ExecuteObjectQuery("SELECT COUNT(*) FROM " + GetTableName()).Integer());
}
