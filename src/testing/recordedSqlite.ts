/*
 * Answers the calls of an SQLite plug-in from sql.js databases held in memory. A name has to go
 * through `createConnection` and then `open` before `execute`, `run` and `query` can use it; `get`
 * throws until then. Databases are kept apart from connections and opened names, so that data
 * outlives a lost connection.
 */
import initSqlJs from 'sql.js'
import type { RecordedOptions } from './recording'

/**
 * The phone's SQLite for a recorded phone: a real database in memory behind the plug-in's calls, which refuses
 * what the native half refuses. `playPhone({}, { CapacitorSQLite: await recordedSqlite() })`. For tests only.
 */
export async function recordedSqlite() {
  const { Database } = await initSqlJs()
  const databases = new Map<string, InstanceType<typeof Database>>()
  const connections = new Set<string>()
  const opened = new Set<string>()

  const get = (name: string) => {
    const database = databases.get(name)
    if (!database || !opened.has(name)) throw new Error(`Database ${name} is not open`)
    return database
  }

  return {
    checkConnectionsConsistency: () => {
      // Connections and opened names go, the databases stay: after connecting and opening again,
      // the earlier rows are there.
      connections.clear()
      opened.clear()
      return { result: false }
    },
    isDatabase: ({ database }: RecordedOptions) => ({ result: databases.has(database) }),
    moveDatabasesAndAddSuffix: () => undefined,
    createConnection: ({ database }: RecordedOptions) => {
      if (connections.has(database)) throw new Error(`Connection ${database} already exists`)
      connections.add(database)
    },
    open: ({ database }: RecordedOptions) => {
      if (!connections.has(database)) throw new Error(`No connection ${database}`)
      // Made at the first opening only; a later one must not replace the stored data.
      if (!databases.has(database)) databases.set(database, new Database())
      opened.add(database)
    },
    execute: ({ database, statements }: RecordedOptions) => {
      get(database).run(statements)
      return { changes: { changes: 0 } }
    },
    run: ({ database, statement, values }: RecordedOptions) => {
      const its = get(database)
      its.run(statement, values)
      // This SELECT leaves the count of changed rows alone, so `getRowsModified` still speaks of
      // the statement above.
      const [lastId] = its.exec('SELECT last_insert_rowid()')[0]?.values[0] ?? []
      return { changes: { changes: its.getRowsModified(), lastId } }
    },
    query: ({ database, statement, values }: RecordedOptions) => {
      const prepared = get(database).prepare(statement, values)
      const rows: object[] = []
      while (prepared.step()) rows.push(prepared.getAsObject())
      prepared.free()
      return { values: rows }
    },
  }
}
