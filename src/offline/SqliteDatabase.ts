import { openDatabase, type Database, type SqlRow, type SqlValue } from '#/device/database'
import { host } from './host'

/** One draft as it passes in and out of the database. */
export interface SavedItemRow {
  id: string
  parentId?: number | null
  title?: string | null
  item?: unknown
  createdTime?: string | null
  updatedTime?: string | null
  orderId?: number | null
  allocationId?: number | null
  /** The tenant and user who made it; none for drafts of earlier versions. */
  ownedBy?: string | null
}

const draftTables = ['digital_docket', 'form_result', 'site_diary'] as const
export type DraftTable = (typeof draftTables)[number]

const COLUMNS = 'id, parent_id, title, item, created_time, updated_time, order_id, allocation_id, owned_by'
const DEFINITIONS =
  'id INTEGER PRIMARY KEY, parent_id INTEGER, title TEXT, item TEXT, ' +
  'created_time TEXT, updated_time TEXT, order_id INTEGER, allocation_id INTEGER, owned_by TEXT'

const toValues = (row: SavedItemRow): SqlValue[] => [
  Number(row.id),
  row.parentId ?? null,
  row.title ?? null,
  row.item === undefined || row.item === null ? null : JSON.stringify(row.item),
  row.createdTime ?? null,
  row.updatedTime ?? null,
  row.orderId ?? null,
  row.allocationId ?? null,
  row.ownedBy ?? null,
]

const toRow = (row: SqlRow): SavedItemRow => ({
  id: String(row.id),
  parentId: row.parent_id as number | null,
  title: row.title as string | null,
  item: row.item === null ? null : JSON.parse(String(row.item)),
  createdTime: row.created_time as string | null,
  updatedTime: row.updated_time as string | null,
  orderId: row.order_id as number | null,
  allocationId: row.allocation_id as number | null,
  ownedBy: row.owned_by as string | null,
})

function logFailure(text: string, error: unknown): void {
  host.logError(new Error(text), { error })
}

/** Open, with its tables; null when this phone can't open it. Shared by all instances. */
let opening: Promise<Database | null> | undefined

/** The drafts' database on a phone. It never fails towards its callers: errors are logged, and a default stands in. */
export class SqliteDatabase {
  private readonly ready: Promise<Database | null>

  constructor() {
    this.ready = opening ??= this.open()
  }

  /** Every row; one that can't be read is logged and left where it is. */
  findAll(table: DraftTable): Promise<SavedItemRow[]> {
    const failure = 'SQLite could not SELECT'
    return this.attempt(failure, [], async (database) =>
      (await database.query(`SELECT ${COLUMNS} FROM ${table}`)).flatMap((row) => {
        try {
          return [toRow(row)]
        } catch (error) {
          logFailure(failure, error)
          return []
        }
      }),
    )
  }

  /** Writes the whole row, in place of one with the same id; gives the id of the row written. */
  insert(table: DraftTable, row: SavedItemRow): Promise<number> {
    const marks = '?, ?, ?, ?, ?, ?, ?, ?, ?'
    return this.attempt('SQLite could not insert', Number(row.id), async (database) => {
      try {
        return await database.run(
          `INSERT OR REPLACE INTO ${table} (${COLUMNS}) VALUES (${marks})`,
          toValues(row),
        )
      } catch (error) {
        host.notKept(true)
        throw error
      }
    })
  }

  /** Drafts of earlier versions belong to whoever works here now. */
  async claim(table: DraftTable, owner: string): Promise<void> {
    await this.attempt('SQLite could not update', 0, (database) =>
      database.run(`UPDATE ${table} SET owned_by = ? WHERE owned_by IS NULL`, [owner]),
    )
  }

  async clear(table: DraftTable): Promise<void> {
    await this.attempt('SQLite could not truncate', 0, (database) => database.run(`DELETE FROM ${table}`))
  }

  async remove(table: DraftTable, id: string | number): Promise<void> {
    await this.attempt('SQLite could not remove', 0, (database) =>
      database.run(`DELETE FROM ${table} WHERE id = ?`, [Number(id)]),
    )
  }

  private async open(): Promise<Database | null> {
    try {
      const database = await openDatabase('groundtally')
      await this.initialiseTables(database)
      return database
    } catch (error) {
      logFailure('SQLite could not open DB', error)
      // The next instance tries again.
      opening = undefined
      return null
    }
  }

  private async initialiseTables(database: Database): Promise<void> {
    await Promise.all(draftTables.map((table) => this.initialiseTable(database, table)))
  }

  private async initialiseTable(database: Database, table: DraftTable): Promise<void> {
    try {
      await database.execute(`CREATE TABLE IF NOT EXISTS ${table} (${DEFINITIONS})`)
      const columns = await database.query(`SELECT name FROM pragma_table_info('${table}')`)
      if (!columns.some(({ name }) => name === 'owned_by'))
        await database.execute(`ALTER TABLE ${table} ADD COLUMN owned_by TEXT`)
    } catch (error) {
      logFailure('SQLite could not create table', error)
    }
  }

  private async attempt<Result>(
    failure: string,
    fallback: Result,
    statement: (database: Database) => Promise<Result>,
  ): Promise<Result> {
    const database = await this.ready
    if (!database) return fallback
    try {
      return await statement(database)
    } catch (error) {
      logFailure(failure, error)
      return fallback
    }
  }
}
