#include "data/inbox/InboxDao.h"

InboxDao::InboxDao(DatabaseService& database)
    : AutoIncrementDao(
          database, "inbox",
          "(id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, `from` TEXT NOT NULL, sourceType INTEGER NOT NULL);") {}

int InboxDao::GetCount() {
    return int(Database.ExecuteObjectQuery("SELECT COUNT(*) FROM " + GetTableName()).Integer());
}
