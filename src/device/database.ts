import { hasNativePlugin } from './platform'

export type SqlValue = string | number | null
export type SqlRow = Record<string, SqlValue>

export interface Database {
  execute(statement: string): Promise<void>
  /** Runs one writing statement in a transaction of its own; gives the id of the last row written. */
  run(statement: string, values?: SqlValue[]): Promise<number>
  query(statement: string, values?: SqlValue[]): Promise<SqlRow[]>
}

/** Browsers have no SQLite; what they keep goes to the key-value store. */
export const hasDatabase = () => hasNativePlugin('CapacitorSQLite')

const opened = new Map<string, Promise<Database>>()

/** Opens the phone's database of that name, once for the whole run. */
export function openDatabase(name: string): Promise<Database> {
  const known = opened.get(name)
  if (known) return known
  const opening = open(name)
  opened.set(name, opening)
  opening.catch(() => opened.delete(name))
  return opening
}

async function open(database: string): Promise<Database> {
  const { CapacitorSQLite } = await import('@capacitor-community/sqlite')
  // A reloaded page finds the connections of its former life still open, and could not open its own.
  await CapacitorSQLite.checkConnectionsConsistency({ dbNames: [], openModes: [] })
  // The plug-in adds "SQLite" to file names: a database made by the app's former plug-in takes the new name once.
  if (!(await CapacitorSQLite.isDatabase({ database })).result)
    await CapacitorSQLite.moveDatabasesAndAddSuffix({ folderPath: 'default', dbNameList: [`${database}.db`] })
  await CapacitorSQLite.createConnection({ database, version: 1, encrypted: false, mode: 'no-encryption' })
  await CapacitorSQLite.open({ database })
  return {
    async execute(statements) {
      await CapacitorSQLite.execute({ database, statements })
    },
    async run(statement, values = []) {
      const { changes } = await CapacitorSQLite.run({ database, statement, values })
      return changes?.lastId ?? 0
    },
    async query(statement, values = []) {
      const rows = ((await CapacitorSQLite.query({ database, statement, values })).values ?? []) as SqlRow[]
      // On iOS the first entry names the columns.
      return rows.filter((row) => !('ios_columns' in row))
    },
  }
}
