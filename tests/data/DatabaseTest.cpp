#include "app/text/TextUtils.h"
#include "data/PlayerData.h"
#include "data/database/DefaultCachedDao.h"
#include "data/inbox/InboxDao.h"
#include "data/rewards/RewardType.h"

namespace {

class NoteEntity final : public EntityBase<int> {
public:
    NoteEntity() = default;
    NoteEntity(int id, std::string text, double share = 0) : Text(std::move(text)), Share(share) { Id = id; }
    std::string Text;
    double Share = 0;
    COLUMNS(Text, Share);
};

class NoteDao final : public DefaultCachedDao<NoteEntity>, public UserDatabaseAccess<NoteDao> {
public:
    explicit NoteDao(DatabaseService& database)
        : DefaultCachedDao(database, "note", "(id INTEGER NOT NULL PRIMARY KEY, text TEXT NOT NULL, share FLOAT)") {}
    using DefaultCachedDao::SelectFirst;
    static inline bool IsBroken = false;

protected:
    void CreateTable() override {
        DefaultCachedDao::CreateTable();
        if (IsBroken) throw std::runtime_error("killed");
        InsertEntity(std::make_shared<NoteEntity>(1, "first"));
    }
};

/// The same table in a later version of the game.
struct LaterNoteEntity final : EntityBase<int> {
    std::string Colour, Text, Author;
    int Stars = 0;
    double Share = 0;
    std::optional<std::string> Remark;
    COLUMNS(Colour, Text, Author, Stars, Share, Remark);
};

struct LaterNoteDao final : DefaultDao<LaterNoteEntity>, UserDatabaseAccess<LaterNoteDao> {
    explicit LaterNoteDao(DatabaseService& database)
        : DefaultDao(
              database, "note",
              "(id INTEGER NOT NULL PRIMARY KEY, colour TEXT NOT NULL DEFAULT ('light ' || 'red'), text TEXT NOT NULL, "
              "author TEXT, stars INTEGER NOT NULL, share FLOAT, remark TEXT DEFAULT NULL)") {}
};

/// A column with a class of its own, stored as NULL when empty.
struct Tags {
    std::string text;
    DatabaseValue ToColumn() const { return text.empty() ? DatabaseValue() : "#" + text; }
    void FromColumn(const DatabaseValue& value) { text = value.IsNull() ? "" : value.Text().substr(1); }
};

struct MixedEntity final : EntityBase<int64_t> {
    RewardType Kind = RewardType::None;
    bool IsSeen = false;
    float Shares[2] = {};
    std::optional<std::string> Remark;
    Tags Labels;
    COLUMNS(Kind, IsSeen, Shares[0], Shares[1], Remark, Labels);
};

struct MixedDao final : DefaultDao<MixedEntity, int64_t>, UserDatabaseAccess<MixedDao> {
    explicit MixedDao(DatabaseService& database)
        : DefaultDao(database, "mixed",
                     "(id INTEGER PRIMARY KEY, `group`, seen, low FLOAT, high FLOAT, remark, tags)") {}
};

DatabaseService& UserDatabase() { return *ScopeManager::UserDataScope()->GetService<DatabaseService>(); }

}  // namespace

using Database = PlayerData;

TEST_F(Database, KeepsValuesAsTheyAre) {
    DatabaseService& database = UserDatabase();
    database.ExecuteUpdate("CREATE TABLE t (a, b, c, d, e)");
    const std::string text = "O'Neil \"; DROP TABLE t; -- \xF0\x9F\x8E\xAC";
    database.ExecuteUpdate("INSERT INTO t VALUES(?,?,?,?,?)",
                           {true, int64_t(1) << 40, 0.123456, text, std::optional<int>()});
    const DataTable table = database.ExecuteSimpleQuery("SELECT * FROM t");
    ASSERT_EQ(table.Rows.size(), 1u);
    EXPECT_EQ(table[0]["a"].Integer(), 1);
    EXPECT_EQ(table[0]["b"].Integer(), int64_t(1) << 40);
    EXPECT_EQ(table[0]["c"].Number(), 0.1235);
    EXPECT_EQ(table[0]["d"].Text(), text);
    EXPECT_TRUE(table[0]["e"].IsNull());
    EXPECT_TRUE(table[0]["none"].IsNull());
    EXPECT_EQ(database.ExecuteSimpleQuery("SELECT a, b FROM t WHERE a=2").Columns,
              (std::vector<std::string>{"a", "b"}));
}

TEST_F(Database, GoesOnAfterAFailedStatement) {
    DatabaseService& database = UserDatabase();
    database.ExecuteUpdate("CREATE TABLE t (id INTEGER PRIMARY KEY, a TEXT NOT NULL)");
    database.BeginTransaction();
    database.BeginTransaction();  // the first one stays
    database.ExecuteUpdate("INSERT INTO t VALUES(1, 'kept')");
    EXPECT_THROW(database.ExecuteUpdate("INSERT INTO t VALUES(?, ?)", {1, "twice"}), DatabaseError);
    EXPECT_THROW(database.ExecuteUpdate("INSERT INTO t VALUES(?, ?)", {2, {}}), DatabaseError);
    EXPECT_THROW(database.ExecuteUpdate("INSERT INTO t VALUES(?, ?)", {2}), DatabaseError);
    EXPECT_THROW(database.ExecuteObjectQuery("SELECT a FROM t WHERE id=3"), DatabaseError);
    EXPECT_THROW(database.ExecuteUpdate("nonsense"), DatabaseError);
    database.CommitTransaction();
    database.CommitTransaction();
    database.RollbackTransaction();
    EXPECT_EQ(database.ExecuteObjectQuery("SELECT group_concat(a) FROM t").Text(), "kept");
    EXPECT_EQ(ReadLog("active transaction").size(), 3u);
}

TEST_F(Database, CreatesATableAtomically) {
    NoteDao::IsBroken = true;
    EXPECT_THROW(NoteDao::Instance(), std::runtime_error);
    NoteDao::IsBroken = false;
    EXPECT_EQ(NoteDao::Instance().GetAllEntries().size(), 1u);
    EXPECT_EQ(ReadLog("'note' table created in ud0").size(), 1u);
    NoteDao::Instance().DeleteByPrimaryKey(1);
    Restart();
    EXPECT_TRUE(NoteDao::Instance().GetAllEntries().empty());  // an existing table gets no initial rows
}

TEST_F(Database, GoesOnWithATableThatHasOtherColumns) {
    struct Case {
        std::string change;
        const char* rows;
    };
    const std::string id = "id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, ";
    const Case cases[] = {
        // By a newer version of the game: added to the table, and in a table that it has made.
        {"ALTER TABLE inbox ADD COLUMN future TEXT", "1 | Ann - 5,2 | Bea - 6,"},
        {"ALTER TABLE inbox RENAME TO old; CREATE TABLE inbox (" + id +
             "future TEXT, `from` TEXT NOT NULL, sourceType INTEGER NOT NULL); "
             "INSERT INTO inbox SELECT id, 'new', `from`, sourceType FROM old; DROP TABLE old",
         "1 | Ann - 5,2 | Bea - 6,"},
        {"ALTER TABLE inbox RENAME COLUMN sourceType TO sourseType", "1 | Ann - 5,2 | Bea - 6,"},  // one damaged letter
        // By an older version, whose table had fewer columns.
        {"ALTER TABLE inbox DROP COLUMN sourceType", "1 | Ann - 0,2 | Bea - 6,"},
        {"ALTER TABLE inbox DROP COLUMN `from`", "1 |  - 5,2 | Bea - 6,"},
        // No row can be found in a table that has lost its key.
        {"DROP TABLE inbox; CREATE TABLE inbox (`from` TEXT NOT NULL, sourceType INTEGER NOT NULL); "
         "INSERT INTO inbox VALUES('Ann', 5)",
         "1 | Bea - 6,"},
    };
    for (const auto& [change, rows] : cases) {
        SCOPED_TRACE(change);
        InboxDao::Instance().DropAndCreateTable();
        InboxDao::Instance().AddEntity("Ann", 5);
        for (const std::string_view statement : TextUtils::Split(change, ';'))
            UserDatabase().ExecuteUpdate(std::string(statement));
        Restart();
        InboxDao::Instance().AddEntity("Bea", 5);
        const auto bea = InboxDao::Instance().GetAllEntries().back();
        bea->SourceType = 6;
        InboxDao::Instance().UpdateEntity(bea);
        std::string found;
        for (const auto& life : InboxDao::Instance().GetAllEntries()) found += life->ToString() + ",";
        EXPECT_EQ(found, rows);
    }
}

TEST_F(Database, AnUpdateThatAddsColumnsKeepsAllRows) {
    NoteDao::Instance();
    Restart();
    const auto first = LaterNoteDao::Instance().FindByPrimaryKey(1);
    ASSERT_TRUE(first);
    EXPECT_EQ(first->ToString(), "1 | light red | first |  | 0 | 0 | ");
    Restart();  // with the older version again
    NoteDao::Instance().InsertEntity(std::make_shared<NoteEntity>(2, "second", 0.5));
    Restart();
    const auto second = LaterNoteDao::Instance().FindByPrimaryKey(2);
    EXPECT_EQ(second->Remark, std::nullopt);
    second->Author = "Ann";
    LaterNoteDao::Instance().UpdateEntity(second);
    EXPECT_EQ(LaterNoteDao::Instance().FindByPrimaryKey(2)->ToString(), "2 | light red | second | Ann | 0 | 0.5 | ");
}

TEST_F(Database, APartOfATransactionCanFailAlone) {
    NoteDao& notes = NoteDao::Instance();
    DatabaseTransaction whole(UserDatabase());
    notes.InsertEntity(std::make_shared<NoteEntity>(2, "kept"));
    {
        DatabaseTransaction part(UserDatabase());
        notes.InsertEntity(std::make_shared<NoteEntity>(3, "undone"));
    }
    {
        DatabaseTransaction part(UserDatabase());
        notes.InsertEntity(std::make_shared<NoteEntity>(4, "kept too"));
        part.Commit();
    }
    whole.Commit();
    Restart();
    EXPECT_EQ(NoteDao::Instance().GetAllEntries().size(), 3u);
    EXPECT_EQ(NoteDao::Instance().FindByPrimaryKey(3), nullptr);
}

TEST_F(Database, CachesTheSameRecordsThatCallersHold) {
    NoteDao& notes = NoteDao::Instance();
    const auto note = std::make_shared<NoteEntity>(7, "a");
    notes.InsertOrUpdateEntity(note);
    note->Text = "b";
    EXPECT_EQ(notes.FindByPrimaryKey(7), note);
    EXPECT_EQ(notes.GetAllEntries().back()->Text, "a");  // not stored yet

    const auto successor = std::make_shared<NoteEntity>(7, "c");
    notes.InsertOrUpdateEntity(successor);
    EXPECT_EQ(notes.FindByPrimaryKey(7), successor);
    EXPECT_EQ(notes.GetAllEntries().back()->Text, "c");
    EXPECT_THROW(notes.InsertEntity(note), DatabaseError);
    EXPECT_EQ(notes.FindByPrimaryKey(7), successor);  // a failed write is not cached

    EXPECT_EQ(notes.FindByPrimaryKey(8), nullptr);
    UserDatabase().ExecuteUpdate("INSERT INTO note VALUES(8, 'late', 0)");
    EXPECT_NE(notes.FindByPrimaryKey(8), nullptr);  // nor is a miss
    notes.DeleteEntity(successor);
    EXPECT_EQ(notes.FindByPrimaryKey(7), nullptr);

    const auto selected = notes.SelectFirst("WHERE text=?", {"late"});
    EXPECT_EQ(notes.FindByPrimaryKey(8), selected);

    notes.DropAndCreateTable();
    EXPECT_EQ(notes.FindByPrimaryKey(8), nullptr);
    EXPECT_EQ(notes.FindByPrimaryKey(1)->Text, "first");
}

TEST_F(Database, AssignsIds) {
    InboxDao& inbox = InboxDao::Instance();
    const auto life = std::make_shared<InboxEntity>("Ann", 5);
    inbox.DeleteEntity(life);  // not stored yet
    inbox.InsertOrUpdateEntity(life);
    EXPECT_EQ(life->Id, 1);
    life->From = "Bea";
    inbox.InsertOrUpdateEntity(life);
    EXPECT_EQ(inbox.GetAllEntries().front()->ToString(), "1 | Bea - 5");
    inbox.DeleteEntity(life);
    inbox.InsertOrUpdateEntity(life);
    EXPECT_EQ(life->Id, 2);  // ids are never reused
    inbox.DropAndCreateTable();
    inbox.AddEntity("Cid", 2);
    EXPECT_EQ(inbox.GetAllEntries().front()->Id, 1);
}

TEST_F(Database, OneListOfColumnsInsertsUpdatesReadsAndPrints) {
    MixedDao& table = MixedDao::Instance();
    const auto row = std::make_shared<MixedEntity>();
    row->Id = int64_t(1) << 40;
    table.InsertEntity(row);
    table.InsertEntity(std::make_shared<MixedEntity>());
    EXPECT_EQ(table.FindByPrimaryKey(row->Id)->Remark, std::nullopt);

    row->Kind = RewardType::Rocket;
    row->IsSeen = true;
    row->Shares[1] = 0.25f;
    row->Remark = "hi";
    row->Labels.text = "new";
    table.UpdateEntity(row);
    EXPECT_EQ(table.FindByPrimaryKey(row->Id)->ToString(), "1099511627776 | 7 | 1 | 0 | 0.25 | hi | #new");
    EXPECT_EQ(table.FindByPrimaryKey(0)->ToString(), "0 | -1 | 0 | 0 | 0 |  | ");
}
